/** What the dialog shows of the schedule and of what has been done. */
import { change } from '../../../contract/change.ts';
import type { HometaxFreq, HometaxSchedule, HometaxView, Result } from '../../../contract/page.ts';
import { fmtNum, fmtTime } from '../../frame/format.ts';
import { showMsg } from '../../frame/messages.ts';
import { $, api, el } from '../../frame/state.ts';
import { HTX, HTX_DAY } from './state.ts';

const OFF = '예약이 꺼져 있어요. [켜기]를 체크하고 [예약 저장]을 눌러 주세요.';
/**
 * The values follow Date.getDay, where Sunday is 0; only the order of the buttons begins with
 * Monday.
 */
const MONDAY_FIRST = [1, 2, 3, 4, 5, 6, 0];
/**
 * Dates 1 to 28, which every month has, February included.
 */
const DATES = Array.from({ length: 28 }, (_, at) => at + 1);

export const field = (id: string) => $<HTMLInputElement>(id);

/**
 * An empty text also resets isSaid, which lets htxPaint show the last run's result on this line
 * again.
 */
export function htxSay(text: string, tone?: 'ok' | 'warn' | 'run'): void {
  HTX.isSaid = text !== '';
  showMsg('htxMsg', text, tone);
}

let asked = 0;

/** Shows the answer, unless a later one is on its way. */
export async function htxShow(answer: Promise<Result<HometaxView>> = api.htxGet()): Promise<void> {
  // The number is taken before the wait. When two answers are under way, only the one asked for
  // last is painted, even if the earlier one arrives after it.
  const turn = ++asked;
  const view = await answer;
  if (turn !== asked) return;
  if (view.ok) return htxPaint(view);
  if (view.message) htxSay(view.message, 'warn');
  // A failed answer brings no view, so htxPaint does not run to set this button. Without this line
  // it would stay disabled after run has switched it off.
  field('htxRun').disabled = false;
}

export function htxPaint(view: HometaxView): void {
  HTX.st = view;
  const { cfg, next, last, issued, manual, pending, busy } = view;
  // While the user has unsaved changes, the fields of the schedule are left alone; the counts, the
  // next run and the waiting batch are still brought up to date.
  if (!HTX.isEdited) paintSchedule(cfg);
  $('kslHtxOn').hidden = !cfg.on;
  $('htxCounts').textContent =
    `이미 등록한 판매 ${fmtNum(issued)}건은 늘 빼고, 다운로드로 받은 판매 ${fmtNum(manual)}건은 직접 올렸을 수 있어 기본으로 빼요.`;
  $('htxNext').textContent = cfg.on && next ? `다음 예약: ${whenText(next, true)}` : OFF;
  // The last run is shown only if nothing else has been said, so it cannot overwrite the progress
  // of a run under way.
  if (last && !HTX.isSaid)
    showMsg('htxMsg', [`마지막 실행 ${whenText(last.at)}`, ' · ', last.message], last.ok ? 'ok' : 'warn');
  $('htxWait').hidden = !pending;
  $('htxWaitTxt').textContent =
    `홈택스에서 [일괄발급]을 기다리는 판매 ${fmtNum(pending)}건 — 발급했으면 눌러 주세요`;
  field('htxRun').disabled = busy;
}

function whenText(time: number, withWeekday = false): string {
  const date = new Date(time);
  const [month, day, clock] = [date.getMonth() + 1, date.getDate(), fmtTime(time)];
  if (!withWeekday) return `${month}월 ${day}일 ${clock}`;
  return `${month}월 ${day}일 (${HTX_DAY[date.getDay()]}) ${clock}`;
}

// ---- the schedule -------------------------------------------------------------------------------------------

function paintSchedule({ on, freq, days, dom, time, includeManual }: HometaxSchedule): void {
  // The lists are copied because toggleDay changes them in place. Shared lists would alter
  // HTX.st.cfg as well, and saveManual, which sends that cfg, would then save days the user has
  // not saved.
  change(HTX, { freq, days: [...days], dom: [...dom] });
  field('htxOn').checked = on;
  field('htxTime').value = time || '10:00';
  field('htxManual').checked = includeManual;
  paintFreq();
}

export function paintFreq(): void {
  for (const button of $('htxFreq').querySelectorAll('button')) {
    button.ariaPressed = String(button.value === HTX.freq);
  }
  htxPaintDays();
}

const ROW_LABEL: Record<HometaxFreq, string> = { daily: '', weekly: '요일', monthly: '날짜' };

/**
 * Rebuilds the buttons for the chosen frequency. Days of the week and dates live in separate
 * lists, so switching from weekly to monthly and back keeps both choices.
 */
function htxPaintDays(): void {
  const isMonthly = HTX.freq === 'monthly';
  $('htxDayRow').hidden = HTX.freq === 'daily';
  $('htxDayOf').textContent = ROW_LABEL[HTX.freq];
  const chosen = isMonthly ? HTX.dom : HTX.days;
  const buttons = (isMonthly ? DATES : MONDAY_FIRST).map(day => {
    const button = el('button', `btn sm${isMonthly ? ' date' : ''}`, isMonthly ? day : HTX_DAY[day]);
    change(button, { type: 'button', value: String(day), ariaPressed: String(chosen.includes(day)) });
    return button;
  });
  $('htxDays').replaceChildren(...buttons);
}

/**
 * Works on the list in HTX, so paintFreq finds the choice again. From [1], pressing 5 gives [1, 5]
 * and pressing 1 then leaves [5]: the order is that of the clicks, and the list may become empty.
 */
export function toggleDay(button: HTMLButtonElement): void {
  const chosen = HTX.freq === 'monthly' ? HTX.dom : HTX.days;
  const day = Number(button.value);
  const at = chosen.indexOf(day);
  if (at < 0) chosen.push(day);
  else chosen.splice(at, 1);
  button.ariaPressed = String(at < 0);
}
