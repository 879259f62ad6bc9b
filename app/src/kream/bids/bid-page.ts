/** Deletes one sell bid on its own page, as a seller would by hand. */
import { sleep, uptime } from '../../core/clock.ts';
import { inPage } from '../../core/page-script.ts';
import { glideTo } from '../gliding.ts';
import { BID, pathOf } from '../marks/bid-page.ts';
import { LOGIN } from '../marks/every-page.ts';
import { guard, LOGIN_GONE, load, run, type WorkWindow, waitFor } from '../work-window.ts';
import { isYes } from '../writes.ts';

export type Deletion =
  | { status: 'ok' | 'unsure' | 'skip' | 'fail'; reason: string }
  /** The whole run has to end; nothing was done with this bid. */
  | { status: 'stop'; reason: string };

/** From bid to bid without a reload, for as long as KREAM's page lets itself be led. */
export interface Road {
  glides: boolean;
  misses: number;
}

const NO_PAGE = '입찰 상세 화면이 열리지 않았어요.';
const NOT_PRESSED = {
  'no-link': '[입찰 지우기]를 누르지 못했어요.',
  none: 'KREAM의 삭제 확인 창이 뜨지 않았어요.',
  other: 'KREAM이 이 입찰은 지울 수 없다고 했어요.',
};
const WINDOW_GONE = '작업 창이 닫혔어요.';
const NO_ANSWER = '삭제 요청에 KREAM이 답하지 않았어요.';
export const NOT_A_BID = '판매 입찰 중이 아니에요(이미 지워졌거나 거래됨).';
export const STOPPED = '멈춤 버튼을 눌러 지우지 않았어요.';

// ---- in the page ----------------------------------------------------------------------------------------

const stateOf = (id: string, login: string, { remove, stands }: typeof BID) => {
  if (location.pathname.startsWith(login)) return 'login';
  if (!location.pathname.endsWith(`/${id}`)) return '';
  const text = document.body?.innerText ?? '';
  // An earlier screen is still there.
  if (!text.includes(id)) return '';
  const isBid = new RegExp(stands).test(text);
  if (!isBid) return 'notbid';
  return document.querySelector(remove) ? 'ready' : '';
};

/** The link, then the dialog's button once that is there. */
const pressDelete = async (id: string, { remove, dialogs, confirm }: typeof BID) => {
  const link = document.querySelector<HTMLElement>(remove);
  if (!link || !location.pathname.endsWith(`/${id}`)) return 'no-link';
  link.click();
  let others = 0;
  for (const end = performance.now() + 4000; performance.now() < end; ) {
    const shown = [...document.querySelectorAll<HTMLElement>(dialogs)].filter(one => one.checkVisibility());
    const buttons = shown.flatMap(dialog => [...dialog.querySelectorAll<HTMLElement>('button, a')]);
    const yes = buttons.find(button => new RegExp(confirm).test(button.innerText.trim()));
    if (yes) {
      yes.click();
      return 'ok';
    }
    others = buttons.length;
    await new Promise(done => setTimeout(done, 40));
  }
  return others ? 'other' : 'none';
};

const isGone = (id: string, { stands }: typeof BID) =>
  !location.pathname.endsWith(`/${id}`) || !new RegExp(stands).test(document.body.innerText);

// ---- the deletion ---------------------------------------------------------------------------------------

const GLIDE_MS = 6000;
const LOAD_MS = 9000;
const SCRIPT_MS = 3000;
const ANSWER_MS = 9000;
const ANSWER_GAP_MS = 40;

const show = async (win: WorkWindow, id: string, road: Road, isOver: () => boolean) => {
  const state = inPage(stateOf, id, LOGIN, BID);
  if (road.glides && (await run(win, glideTo(pathOf(id)), SCRIPT_MS))) {
    const found = await waitFor(win, state, GLIDE_MS, { isOver });
    if (found || isOver()) return found;
    road.misses += 1;
  }
  await load(win, pathOf(id));
  return waitFor(win, state, LOAD_MS, { isOver });
};

/** How KREAM answered; nothing when it did not in time. */
const answerTo = async ({ page, writes }: WorkWindow, id: string) => {
  const end = uptime() + ANSWER_MS;
  while (uptime() < end && page.alive && !writes.deletions.has(id)) await sleep(ANSWER_GAP_MS);
  return writes.deletions.get(id);
};

export const deleteBid = async (
  win: WorkWindow,
  id: string,
  road: Road,
  isStopped: () => boolean,
): Promise<Deletion> => {
  const fail = (reason: string): Deletion => ({ status: 'fail', reason: isStopped() ? STOPPED : reason });

  const state = await show(win, id, road, isStopped);
  if (state === 'login') return { status: 'stop', reason: LOGIN_GONE };
  if (state === 'notbid') return { status: 'skip', reason: NOT_A_BID };
  if (state !== 'ready') {
    const halt = await guard(win);
    return halt ? { status: 'stop', reason: halt } : fail(NO_PAGE);
  }

  win.writes.deletions.delete(id);
  const pressed = await run(win, inPage(pressDelete, id, BID));
  // A script that never came back may have pressed.
  if (pressed && pressed !== 'ok') return fail(NOT_PRESSED[pressed]);

  const status = await answerTo(win, id);
  const gone = inPage(isGone, id, BID);
  if (status === undefined) {
    if (!win.page.alive) return { status: 'fail', reason: WINDOW_GONE };
    if (await run(win, gone, 2000)) return { status: 'unsure', reason: '' };
    return { status: 'fail', reason: NO_ANSWER };
  }
  if (!isYes(status)) {
    return { status: 'fail', reason: `KREAM이 삭제를 받아 주지 않았어요(코드 ${status || '없음'}).` };
  }
  await waitFor(win, gone, 4000, { gap: 50, isOver: isStopped });
  return { status: 'ok', reason: '' };
};
