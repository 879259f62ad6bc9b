/** Which view and which page the user sees. */
import { jwDialog } from './dialog.ts';
import { BUSY_TITLE, busyJobs, busyText } from './jobs.ts';
import { KPRICE, KSTORE, PAGES, type PageId, secOf, WORKBENCHES } from './pages.ts';
import { hidePasswords } from './password.ts';
import { screens } from './screen.ts';
import { syncSlot } from './slot.ts';
import { $, api, S, type ViewName } from './state.ts';

const VIEWS: Record<ViewName, string> = {
  login: 'viewLogin',
  signup: 'viewSignup',
  find: 'viewFind',
  app: 'viewApp',
};

export function showView(name: ViewName): void {
  // The login view, with which the program starts, is there before anybody has opened it.
  const opens = $(VIEWS[name]).hidden || document.activeElement === document.body;
  S.view = name;
  for (const view of document.querySelectorAll<HTMLElement>('.view')) view.hidden = view.id !== VIEWS[name];
  document.body.dataset.view = name;
  syncSlot();
  if (!opens) return;
  hidePasswords();
  if (name !== 'app') focusForm($(VIEWS[name]));
}

/** Where the user goes on typing; a form that is filled in only has to be sent. */
export function focusForm(view: HTMLElement): void {
  const fields = [...view.querySelectorAll<HTMLInputElement>('input.inp')];
  (fields.find(({ value }) => !value) ?? view.querySelector<HTMLElement>('[type=submit]'))?.focus();
}

export function go(page: PageId): void {
  if (!PAGES.includes(page)) return;
  const from = S.page;
  const entersSourcing = page === 'sourcing' && from !== 'sourcing' && S.view === 'app';
  // Whoever comes from the settings wants to see what they made of his product.
  if (entersSourcing && from !== 'settings') emptyList();

  S.page = page;
  showPage(page);
  if (secOf(from) !== secOf(page)) screens[secOf(from)]?.leave?.();
  screens[secOf(page)]?.enter?.(page, from);
  syncSlot();
  if (entersSourcing) remindOfJobs();
}

function emptyList(): void {
  api.clearList();
  S.list = [];
  S.sel = null;
}

function showPage(page: PageId): void {
  const main = $('main');
  main.classList.toggle('full', WORKBENCHES.includes(page));
  for (const section of main.querySelectorAll<HTMLElement>(':scope > section')) {
    section.hidden = section.id !== `page-${secOf(page)}`;
  }
  if (page in KPRICE) $('kpriceTitle').textContent = KPRICE[page]!;
  if (page in KSTORE) $('kstoreTitle').textContent = KSTORE[page]!;
  for (const entry of document.querySelectorAll<HTMLElement>('.nav[data-page]')) {
    const on = entry.dataset.page === page;
    entry.classList.toggle('on', on);
    entry.ariaCurrent = on ? 'page' : null;
    if (on) entry.scrollIntoView({ block: 'nearest' });
  }
  main.scrollTop = 0;
}

const REMIND_MS = 600_000;

/** Browsing by hand goes on beside a job, so this only tells, and not at every visit. */
function remindOfJobs(): void {
  if (performance.now() - S.busyWarnAt <= REMIND_MS) return;
  const jobs = busyJobs('sourcing');
  if (jobs.length === 0) return;
  S.busyWarnAt = performance.now();
  const warning =
    '개별 상품 소싱으로 KREAM·POIZON 시세를 함께 보면 같은 로그인 화면을 동시에 써서 오류가 날 수 있으니 조심하세요.';
  jwDialog(BUSY_TITLE, `${busyText(jobs)}\n${warning}`);
}
