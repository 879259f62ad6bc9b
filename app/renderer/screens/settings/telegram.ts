/** The user's own Telegram bot, which tells him of products that leave a margin. */
import type { TelegramStatus } from '../../../contract/page.ts';
import { toast } from '../../frame/messages.ts';
import { decoratePassword } from '../../frame/password.ts';
import { $, api } from '../../frame/state.ts';
import { tbPaintTg } from '../../frame/top-bar.ts';
import { whileBusy } from '../../frame/waiting.ts';

const field = (id: string) => $<HTMLInputElement>(id);

export function bindTelegram(): void {
  decoratePassword(field('tgToken'), '봇 토큰');
  decoratePassword(field('tgId'), '텔레그램 ID');
  $('tgForm').addEventListener('submit', event => {
    event.preventDefault();
    tgConnect();
  });
  // It takes the place of the form: the second press of a double click on its button is not meant for what is here.
  const refuse = (event: MouseEvent) => {
    if (event.detail < 2) return;
    event.preventDefault();
    event.stopPropagation();
  };
  $('tgOn').addEventListener('click', refuse, { capture: true });
  field('tgEnable').addEventListener('change', enable);
  $('tgTest').addEventListener('click', test);
  $('tgDisconnect').addEventListener('click', disconnect);
}

export const renderTg = async () => paintTg(await api.tgStatus());

function paintTg(status: TelegramStatus | null | undefined): void {
  if (!status) return;
  tbPaintTg(status);
  const { available, connected, bot, enabled } = status;
  if (!available) say('이 PC에서 보안 저장소를 쓸 수 없어요', 'warn');
  else if (connected) say(`연결됨 @${bot}${enabled ? '' : ' · 꺼짐'}`, enabled ? 'ok' : 'off');
  else say('연결 안 됨', 'off');
  $('tgForm').hidden = connected;
  $('tgOn').hidden = !connected;
  field('tgEnable').checked = enabled;
}

function say(text: string, tone: 'ok' | 'warn' | 'off' | 'run'): void {
  $('tgState').textContent = text;
  $('tgState').className = `tag ${tone}`;
}

async function tgConnect(): Promise<void> {
  say('확인 중…', 'run');
  const reply = await whileBusy('tgConnect', api.tgConnect(field('tgToken').value, field('tgId').value));
  if (!reply.ok) {
    toast(reply.message || '연결하지 못했어요.', 7000);
    renderTg();
    return;
  }
  field('tgToken').value = '';
  field('tgId').value = '';
  // Says whom his finds go to from now on.
  toast(reply.message || '텔레그램에 연결 메시지를 보냈어요.', 7000);
  paintTg(reply.status);
}

async function enable(): Promise<void> {
  const reply = await api.tgEnable(field('tgEnable').checked);
  if (!reply.ok && reply.message) toast(reply.message);
  if (reply.status) paintTg(reply.status);
  else renderTg();
}

async function test(): Promise<void> {
  const { ok, message } = await whileBusy('tgTest', api.tgTest());
  if (ok) toast('시험 메시지를 보냈어요.', 3000);
  else toast(message || '보내지 못했어요.', 6000);
}

async function disconnect(): Promise<void> {
  const reply = await whileBusy('tgDisconnect', api.tgDisconnect());
  toast(
    reply.ok
      ? '텔레그램 연결을 해제했어요. 저장된 토큰도 지웠어요.'
      : reply.message || '텔레그램 연결을 해제하지 못했어요. 잠시 뒤 다시 눌러 주세요.',
  );
  if (reply.status) paintTg(reply.status);
  else renderTg();
}
