/** What both phone dialogs have in common: a code to scan, and a way to cut all phones off again. */
import type { Pairing, Result } from '../../../contract/page.ts';
import { showMsg, toast } from '../../frame/messages.ts';
import { $, api } from '../../frame/state.ts';
import { whileBusy } from '../../frame/waiting.ts';

/** The dialog's id; its parts begin with it. */
export type PhoneDialog = 'remote' | 'scan';

/** Says whether there is a code now. */
export async function showCode(dialog: PhoneDialog, pairing: Promise<Result<Pairing>>): Promise<boolean> {
  const picture = $<HTMLImageElement>(`${dialog}Qr`);
  picture.hidden = true;
  showMsg(`${dialog}Wait`, 'QR 만드는 중…', 'run');
  showMsg(`${dialog}Until`);
  showMsg(`${dialog}Error`);
  const reply = await pairing;
  if (!reply.ok) {
    showMsg(`${dialog}Wait`, reply.message || 'QR을 만들지 못했어요. 로그인 상태를 확인해 주세요.', 'bad');
    return false;
  }
  // As a picture: what the server draws never becomes part of the page.
  picture.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(reply.svg)}`;
  picture.hidden = false;
  showMsg(`${dialog}Wait`);
  showMsg(`${dialog}Until`, until(reply.expires));
  return true;
}

function until(expires: string): string {
  const end = new Date(expires);
  return Number.isNaN(end.getTime()) ? '' : `${end.toLocaleDateString('ko-KR')}까지 연결돼요`;
}

/** One order ends both the remote link and the scanning, on every phone. The dialog stays until it has worked. */
export async function cutOff(dialog: PhoneDialog, done: string): Promise<void> {
  const { ok, message } = await whileBusy(`${dialog}Unpair`, api.wmsUnpair());
  if (!ok) {
    showMsg(`${dialog}Error`, message || '휴대폰 연결을 끊지 못했어요. 잠시 뒤 다시 눌러 주세요.');
    return;
  }
  $(`${dialog}Close`).click();
  toast(done);
}
