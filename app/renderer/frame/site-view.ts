/** The mall view of the sourcing page: its address bar, and the line under it that tells how it fares. */
import type { SiteViewState } from '../../contract/page.ts';
import { toast } from './messages.ts';
import { $, api, S } from './state.ts';

const addressField = () => $<HTMLInputElement>('siteUrl');
const isTyping = () => document.activeElement === addressField();

let view: SiteViewState | null = null;
/** What the user has typed can't be opened. */
let refused = false;

type Look = 'plain' | 'warn' | 'bad';

export function bindSiteView(): void {
  const bar = $('siteBar');
  bar.addEventListener('submit', event => {
    event.preventDefault();
    goSite();
  });
  bar.addEventListener('focusout', ({ relatedTarget }) => {
    if (bar.contains(relatedTarget as Node | null)) return;
    showAddress();
    showState();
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

/** Here the typing ends, and the field follows the view again. */
function goSite(): void {
  const typed = addressField().value;
  addressField().blur();
  openSite(typed);
}

/** An address or the name of a mall. */
export async function openSite(address: string): Promise<void> {
  addressField().value = address;
  const reply = await api.go(address);
  if (reply.ok) return;
  // What was typed is there to be corrected, and the reason to be read.
  if (!isTyping()) addressField().value = address;
  addressField().focus();
  refused = true;
  setFrameState(reply.message ?? '', 'warn');
}

/** The field shows where the view is, unless the user is typing in it. */
function showAddress(left = ''): void {
  const field = addressField();
  if (isTyping()) return;
  if (!isBlank(S.siteUrl)) field.value = S.siteUrl;
  // The start page has no address to show, so only that of the page before it goes.
  else if (field.value === left) field.value = '';
}

/** How the view fares, unless the user is correcting what was refused. */
function showState(): void {
  refused &&= isTyping();
  if (view && !refused) setFrameState(...describe(view));
}

function setFrameState(text: string, look: Look = 'plain'): void {
  const line = $('siteState');
  line.textContent = text;
  line.className = `slot-state ${look}`;
  line.hidden = !text;
}

export function renderSite(state: SiteViewState): void {
  const left = S.siteUrl;
  view = state;
  S.siteUrl = state.url;
  $<HTMLButtonElement>('siteBack').disabled = !state.canGoBack;
  $<HTMLButtonElement>('siteForward').disabled = !state.canGoForward;
  showAddress(left);
  showState();
}

/** Nothing is open, or only a page of the program's own. */
const isBlank = (url: string) => !url || url.startsWith('file:') || url.startsWith('about:');

function describe(state: SiteViewState): [text: string, look?: Look] {
  // A page whose products were found is there; then the error is about their models.
  if (state.error && !state.cards) return [`화면을 열지 못했어요: ${state.error}`, 'bad'];
  if (state.state === 'blocked') {
    const reason = state.reason.replace(/ 문구$/, '') || '접근 제한';
    return [`⚠ ${reason}이 감지되어 읽기를 멈췄어요. 우회하지 않아요. 화면에서 직접 확인해 주세요.`, 'bad'];
  }
  if (state.state === 'login') {
    return ['로그인 화면이에요. 로그인은 직접 해 주세요. 아이디·비밀번호는 앱이 받지 않아요.', 'warn'];
  }
  if (state.loading) return ['불러오는 중…'];
  if (isBlank(state.url) || !state.searched) return [''];
  const found = `상품 ${state.cards}개 확인 · 비교 아이콘 ${state.icons}개`;
  return state.error ? [`${found} · ${state.error}`, 'warn'] : [found];
}
