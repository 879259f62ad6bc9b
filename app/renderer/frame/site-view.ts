/** The mall view of the sourcing page: its address bar, and the line under it that tells how it fares. */
import type { SiteViewState } from '../../contract/page.ts';
import { toast } from './messages.ts';
import { $, api, S } from './state.ts';

const addressField = () => $<HTMLInputElement>('siteUrl');

type Look = 'plain' | 'warn' | 'bad';

export function bindSiteView(): void {
  $('siteBar').addEventListener('submit', event => {
    event.preventDefault();
    goSite();
  });
  for (const button of document.querySelectorAll<HTMLElement>('[data-bar] [data-cmd]')) {
    button.addEventListener('click', () => navCmd(button));
  }
  api.onSite(renderSite);
}

/** Each browser bar names its view, and each of its buttons its command. */
async function navCmd(button: HTMLElement): Promise<void> {
  const { bar } = button.closest<HTMLElement>('[data-bar]')!.dataset;
  const reply = await api.navCmd(bar as 'site', button.dataset.cmd as 'back');
  if (!reply.ok && reply.message) toast(reply.message);
}

export const goSite = () => openSite(addressField().value);

/** An address or the name of a mall. */
export async function openSite(address: string): Promise<void> {
  addressField().value = address;
  const reply = await api.go(address);
  if (!reply.ok) setFrameState(reply.message ?? '', 'warn');
}

export function setFrameState(text: string, look: Look = 'plain'): void {
  const line = $('siteState');
  line.textContent = text;
  line.className = `slot-state ${look}`;
  line.hidden = !text;
}

export function renderSite(state: SiteViewState): void {
  S.siteUrl = state.url;
  $<HTMLButtonElement>('siteBack').disabled = !state.canGoBack;
  $<HTMLButtonElement>('siteForward').disabled = !state.canGoForward;
  if (!isBlank(state) && document.activeElement !== addressField()) addressField().value = state.url;
  setFrameState(...describe(state));
}

/** Nothing is open, or only a page of the program's own. */
const isBlank = ({ url }: SiteViewState) => !url || url.startsWith('file:') || url.startsWith('about:');

function describe(state: SiteViewState): [text: string, look?: Look] {
  if (state.error) return [`화면을 열지 못했어요: ${state.error}`, 'bad'];
  if (state.state === 'blocked') {
    const reason = state.reason || '접근 제한';
    return [`⚠ ${reason}이 감지되어 읽기를 멈췄어요. 우회하지 않아요. 화면에서 직접 확인해 주세요.`, 'bad'];
  }
  if (state.state === 'login') {
    return ['로그인 화면이에요. 로그인은 직접 해 주세요. 아이디·비밀번호는 앱이 받지 않아요.', 'warn'];
  }
  if (state.loading) return ['불러오는 중…'];
  return [isBlank(state) ? '' : `상품 ${state.cards}개 확인 · 비교 아이콘 ${state.icons}개`];
}
