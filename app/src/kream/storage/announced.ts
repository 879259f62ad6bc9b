/** Applications that went through and whose goods are still at home: the phone can take them back. For the phone: noi18n. */
import { sleep, uptime } from '../../core/clock.ts';
import { type Answers, hearAnswers } from '../../core/page-answers.ts';
import { inPage } from '../../core/page-script.ts';
import { firstAt, valueAt } from '../../core/value-at.ts';
import { pressFinally } from '../final-press.ts';
import { ANSWER, API, ITEM, LIST, PATH, SENT } from '../marks/announced.ts';
import { DIALOG_YES } from '../marks/every-page.ts';
import { guard, load, openWork, run, type WorkWindow, waitFor } from '../work-window.ts';
import { WHERE } from './storage-page.ts';

export interface Announced {
  order: string;
  name: string;
  style: string;
  size: string;
  qty: number;
  at: string;
}
export type AnnouncedList = { ok: true; list: Announced[] } | { ok: false; message: string; diag?: unknown };

const NOT_READ = 'KREAM 보관신청 내역을 읽지 못했습니다. 잠시 뒤 다시 해 주십시오.';
const NOT_THERE = '이미 취소됐거나 발송된 신청입니다.';
const NO_BUTTON = '[신청 취소]를 누르지 못했습니다.';
const REFUSED = 'KREAM이 취소를 받아 주지 않았습니다.';
const UNSURE = '취소됐는지 확인하지 못했습니다. KREAM 보관 판매 내역에서 확인해 주십시오.';
const KEPT = 'KREAM에 신청이 아직 남아 있습니다.';

const ANSWER_MS = 25_000;
const MOST_PAGES = 10;
const GAP_MS = 100;
const LOOK_MS = 3000;

// ---- reading --------------------------------------------------------------------------------------------

const announcedOf = (item: unknown): Announced => {
  const text = (field: keyof typeof ITEM) => String(firstAt(item, ITEM[field]) ?? '');
  // Texts that are missing become empty; a quantity that is missing, zero or not a number becomes
  // 1.
  return {
    order: text('order'),
    name: text('name'),
    style: text('style'),
    size: text('size'),
    qty: Number(firstAt(item, ITEM.qty)) || 1,
    at: text('at'),
  };
};

const scrollOn = () => scrollTo(0, document.documentElement.scrollHeight);

/**
 * Pages are told apart by arrival alone: the second answer heard is taken for page 2. If it has
 * not come after 25 seconds, the result is undefined, which the caller treats as unreadable.
 */
const pageNumber = async (answers: Answers<'items'>, number: number) => {
  for (const end = uptime() + ANSWER_MS; answers.all.length < number && uptime() < end; ) await sleep(GAP_MS);
  return answers.all[number - 1]?.json;
};

const readList = async (win: WorkWindow): Promise<AnnouncedList> => {
  const answers = hearAnswers(win.protocol, { items: API });
  // The answer is all that is needed; the page itself may take longer.
  void load(win, PATH);
  const list: Announced[] = [];
  for (let page = 1; page <= MOST_PAGES; page++) {
    const answer = await pageNumber(answers, page);
    const items = valueAt(answer, ANSWER.items);
    // One unreadable page fails the whole reading, even with earlier pages in hand, so a lost
    // answer cannot pass for a shorter list. What `guard` reports goes before the general message.
    if (!Array.isArray(items)) {
      return { ok: false, message: (await guard(win)) || NOT_READ, diag: await run(win, WHERE) };
    }
    list.push(...items.map(announcedOf));
    if (!valueAt(answer, ANSWER.next)) break;
    await run(win, inPage(scrollOn));
  }
  return { ok: true, list };
};

/**
 * The window is closed whether the job succeeds or fails, so a job must not hand it on for later
 * use.
 */
const inWindow = async <T>(job: (win: WorkWindow) => Promise<T>) => {
  const win = await openWork();
  return job(win).finally(win.close);
};

export const pending = () => inWindow(readList);

// ---- taking back ----------------------------------------------------------------------------------------

/** Only the row that shows the same product and size. */
const askToCancel = (at: number, name: string, size: string, { row, cancel }: typeof LIST) => {
  const line = document.querySelectorAll<HTMLElement>(row)[at];
  // The place comes from the order of the answers, not from the page. If the row there shows
  // another product or size, nothing is pressed and false is returned.
  if (!line?.innerText.includes(name) || !line.innerText.includes(size)) return false;
  const buttons = [...line.querySelectorAll<HTMLElement>('button, a')];
  const button = buttons.find(({ innerText }) => new RegExp(cancel).test(innerText.trim()));
  button?.click();
  return button !== undefined;
};

/**
 * The button can be in the document while its dialog is hidden, so finding it is not enough; it
 * has to be visible.
 */
const isAsked = (yes: string) => document.querySelector<HTMLElement>(yes)?.checkVisibility() === true;
const sayYes = (yes: string) => {
  const button = document.querySelector<HTMLElement>(yes);
  button?.click();
  return button !== null;
};

export const cancel = (order: string) =>
  inWindow(async (win): Promise<AnnouncedList> => {
    // Read in this same window because the row is pressed here afterwards: the scrolling done for
    // the list is also what brings later rows into the page.
    const before = await readList(win);
    if (!before.ok) return before;
    // For an order that is not listed the place is -1, so `found` is undefined and the job ends
    // before anything is pressed.
    const at = before.list.findIndex(one => one.order === order);
    const found = before.list[at];
    if (!found) return { ok: false, message: NOT_THERE };

    const ask = inPage(askToCancel, at, found.name, found.size, LIST);
    // The dialog is looked for only once the row's own button was pressed; each of the two waits
    // gets its own 3 seconds.
    const isOpen =
      (await waitFor(win, ask, LOOK_MS)) && (await waitFor(win, inPage(isAsked, DIALOG_YES), LOOK_MS));
    if (!isOpen) return { ok: false, message: NO_BUTTON, diag: await run(win, WHERE) };
    const pressed = await pressFinally(win, {
      press: inPage(sayYes, DIALOG_YES),
      carries: ({ path }) => SENT.test(path),
      sendMs: 5000,
      answerMs: 15_000,
    });
    // An unsure outcome is reported as such, with no second press, as the first may have gone
    // through.
    if (pressed.outcome === 'unsure') return { ok: false, message: UNSURE };
    if (pressed.outcome === 'fail') return { ok: false, message: REFUSED, diag: await run(win, WHERE) };

    // The list is read afresh in a second window, while the first stays open until this job ends.
    const after = await inWindow(readList);
    // The press has gone through by now, so an unreadable list does not make it a failure: with A,
    // B and C listed before and B cancelled, the answer is A and C. If the list can be read, it
    // decides, and an order still in it gives KEPT.
    if (!after.ok) return { ok: true, list: before.list.filter(one => one !== found) };
    return after.list.some(one => one.order === order) ? { ok: false, message: KEPT } : after;
  });
