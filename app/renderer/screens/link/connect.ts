/** Connects the ticked sites with one account at Kakao or Naver, all at once. */
import type { LinkRow, SocialProvider } from '../../../contract/page.ts';
import { jwDialog } from '../../frame/dialog.ts';
import { between } from '../../frame/format.ts';
import { showMsg, toast } from '../../frame/messages.ts';
import { $, api, S } from '../../frame/state.ts';
import { paintBoard } from './board.ts';
import { overMany } from './over-many.ts';
import { nameOf, wayOf } from './providers.ts';
import { selLinks, untick } from './selection.ts';

const BUTTONS: Record<string, SocialProvider> = { linkKakao: 'kakao', linkNaver: 'naver' };

/** Where the user logs in by his own Chrome, the program can press no provider's button. */
const takes =
  (ids: string[]) =>
  ({ id, autoSupported }: LinkRow) =>
    autoSupported && ids.includes(id);

const labelsOf = (ids: string[]) => S.links.filter(takes(ids)).map(({ label }) => label);

export function bindConnect(): void {
  for (const [id, way] of Object.entries(BUTTONS)) $(id).addEventListener('click', () => connect(way));
}

export function paintConnect(): void {
  for (const [id, way] of Object.entries(BUTTONS)) {
    const button = $<HTMLButtonElement>(id);
    const { sites = [], unsupported = '' } = wayOf(way) ?? {};
    button.title =
      unsupported || `${nameOf(way)} 로그인 버튼이 있는 소싱 플랫폼: ${labelsOf(sites).join(', ')}`;
    button.querySelector('.note')!.textContent = unsupported ? '앱 안 로그인 불가' : `${sites.length}곳`;
  }
}

async function connect(way: SocialProvider): Promise<void> {
  const { sites = [], unsupported } = wayOf(way) ?? {};
  if (unsupported) return showMsg('linkProg', unsupported, 'warn');
  const name = nameOf(way);
  const chosen = selLinks();
  const isServed = takes(sites);
  const ids = chosen.filter(isServed).map(({ id }) => id);
  if (!ids.length) {
    const hint = chosen.length
      ? `체크한 곳에는 ${name} 로그인 버튼이 없어요. ${name} 간편로그인 가능: ${labelsOf(sites).join(', ')}`
      : `아래 목록에서 ${name} 간편로그인할 소싱 플랫폼을 체크한 뒤 눌러 주세요.`;
    return showMsg('linkProg', hint, 'warn');
  }
  if (!(await mayConnect(way, ids))) return;

  const note = (connecting: boolean) => {
    overMany.connecting = connecting;
    paintBoard();
  };
  note(true);
  const { ok, text, message, linked = [], skip = [] } = await api.socialConnect(way, ids);
  // Deleting accounts and unlinking stand right beside: they are not for what has just been connected.
  untick([...linked, ...skip]);
  note(false);
  const others = chosen.filter(row => !isServed(row)).map(({ label }) => label);
  const left = others.length ? [' · ', `${name} 로그인 없음: ${others.join(', ')}`] : [];
  const news = text ? [text, ...left] : [message || '연결하지 못했어요. 잠시 뒤 다시 시도해 주세요.'];
  showMsg('linkProg', news, ok ? 'ok' : 'bad');
  if (ok) toast(news, 7000);
}

/** The provider asks the user himself whether a site may know him. */
async function mayConnect(way: SocialProvider, ids: string[]): Promise<boolean> {
  const first = await api.socialFirst(way, ids);
  if (!first.length) return true;
  const name = nameOf(way);
  const question = [
    `${name}로 처음 연결하는 곳이 있어요:`,
    ' ',
    ...between(labelsOf(first), ', '),
    '\n',
    `이 곳은 최초 1회 로그인 창에서 직접 입력(${name} 계정 연결·약관 동의)을 해야 해요. 앱이 자동으로 못 한 곳은 로그인 창을 차례로 열어 드려요.\n`,
    '계속할까요?',
  ];
  return jwDialog(`${name} 간편로그인`, question, { ok: '연결', cancel: '취소' });
}
