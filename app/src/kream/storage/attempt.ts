/** One try to get goods into KREAM's storage: what the ways through KREAM and through its partner centre share. */
import type { StorageVerdict, StorageVerdictKind } from '../../../contract/server.ts';
import { BLOCK_DOM, seenBlock } from '../../core/block-pages.ts';
import { sleep, uptime } from '../../core/clock.ts';
import { inPage, type Script } from '../../core/page-script.ts';
import { type FinalPress, type Pressed, pressFinally } from '../final-press.ts';
import { MEANS_HIM } from '../marks/every-page.ts';
import { guard, headOf, KEPT_OUT, OVERLOADED, run, type WorkWindow, waitFor } from '../work-window.ts';
import type { Write } from '../writes.ts';
import { IS_DONE, textsOf } from './said.ts';
import { WHERE } from './storage-page.ts';

export interface Goods {
  pid: string;
  size: string;
  qty: number;
}

export interface Outcome {
  /** `rest`: KREAM has too much to do, and the whole run leaves it alone. */
  kind: StorageVerdictKind | 'nosize' | 'login' | 'unsure' | 'rest';
  message: string;
  /** In seconds: so long this application is left alone. */
  wait?: number;
  /** Why the run can't go on after it. */
  halt?: string;
  /** KREAM has not answered the last press: another one now would be as unsure. */
  isUnanswered?: true;
}

export type Step = 'first' | 'second';
export type Judge = (step: Step, texts: string[], status: number | null) => Promise<StorageVerdict>;

export interface Attempt {
  win: WorkWindow;
  goods: Goods;
  judge: Judge;
  /** Somebody has called it off. Until the last press that ends it. */
  isOver: () => boolean;
  /** KREAM takes the goods. */
  passed: () => void;
  /** Before the last press: from now on nobody knows what becomes of it. Fails when that can't be kept. */
  pressing: () => void;
  /** Stops before anything is paid. */
  dry: boolean;
  /** For finding out what has changed on the pages. */
  note: (at: string, data: unknown) => void;
}

export const none = (message: string, wait?: number): Outcome => ({ kind: 'none', message, wait });
export const stop = (message: string): Outcome => ({ kind: 'stop', message });

/** They may say so without a word. */
const TOO_BUSY = [429, 503];
const FORBIDDEN = 403;
const IS_MEANT = inPage(seenBlock, MEANS_HIM, BLOCK_DOM);
/** Why an application can't begin: its page didn't come as it should. */
export const haltFirst = async (win: WorkWindow) => {
  const { halt, status } = await headOf(win);
  if (TOO_BUSY.includes(status)) return halt || OVERLOADED;
  const isMeant = halt === OVERLOADED && (status === FORBIDDEN || (await run(win, IS_MEANT)));
  return isMeant ? KEPT_OUT : halt;
};

/** On a page that had come, a word to try again later is about the goods: the next try finds out whether it's about KREAM. */
const lasting = (halt: string) => (halt === OVERLOADED ? '' : halt);
export const haltLater = async (win: WorkWindow) => lasting(await guard(win));

const SAYS = {
  done: '보관신청 완료',
  unsure: '결제를 눌렀지만 결과를 확인하지 못했어요. KREAM 보관 판매 내역에서 확인해 주세요.',
  notKept: '신청 기록을 저장하지 못해 결제하지 않았어요. 디스크 공간을 확인해 주세요.',
  closed: '지금은 이 사이즈를 신청할 수 없어요.',
  quantity: (qty: number) => `수량을 ${qty}개로 맞추지 못했어요.`,
};
const ERROR_WAIT_S = 60;

/** Before the deposit is paid nothing can be done: whatever the page's words sound like, there is no more than a next try. */
export const early = (verdict: StorageVerdict, message: string, ...also: StorageVerdictKind[]): Outcome =>
  ['passed', 'done', ...also].includes(verdict.kind) ? none(message, verdict.wait) : verdict;

/** Asks the maker's server only when the page says something new. */
export const listener = ({ win, judge, note }: Attempt, step: Step, where?: 'popups') => {
  let last = '';
  return async (calm: StorageVerdictKind[], status: number | null = null): Promise<Outcome | undefined> => {
    const texts = await textsOf(win, where);
    const all = texts.join('|');
    if (!all || all === last) return;
    last = all;
    const verdict = await judge(step, texts, status);
    if (calm.includes(verdict.kind)) return;
    if (step === 'second') note('2차 거절', { status, kind: verdict.kind, texts });
    return verdict;
  };
};

export const judgeNow = async (
  { win, judge, note }: Attempt,
  step: Step,
  status: number | null = null,
): Promise<StorageVerdict> => {
  const texts = await textsOf(win);
  const verdict = await judge(step, texts, status);
  if (step === 'second') note('확정 응답', { status, kind: verdict.kind, texts });
  return verdict;
};

export const writeAfter = ({ writes }: WorkWindow, n: number, path: RegExp): Write | undefined =>
  writes.list.find(write => write.n > n && path.test(write.path));

// ---- how many -------------------------------------------------------------------------------------------

export interface Count {
  qty: number;
  /** Nothing can be chosen here now. */
  closed: boolean;
}
/** The scripts of a page that counts pieces. */
export interface Counter {
  read: Script<Count | null>;
  /** The page offers other sizes, and not this one. A page that only gives no answer may have it. */
  lacksSize: Script<boolean>;
  more: Script<boolean>;
  less: Script<boolean>;
  focus: Script<boolean>;
  leave: Script<void>;
}

const MOST_PRESSED = 20;
const SPARE_PRESSES = 3;
const LOOK_MS = 2000;

export const typeQuantity = async (win: WorkWindow, { focus, leave }: Counter, qty: number) => {
  if (!(await run(win, focus, LOOK_MS))) return;
  await win.page.type(String(qty));
  await sleep(150);
  await run(win, leave, LOOK_MS);
  await sleep(200);
};

export const isSet = async (win: WorkWindow, { read }: Counter, qty: number) => {
  const count = await run(win, read, LOOK_MS);
  return count?.qty === qty && !count.closed;
};

/** Why nobody can apply for that size on this page now, if so. */
export const whyNoSize = async (
  { win, goods: { size } }: Attempt,
  counter: Counter,
  says: { page: string; noSize: (size: string) => string },
): Promise<Outcome | null> => {
  const count = await run(win, counter.read, LOOK_MS);
  if (count) return count.closed ? none(SAYS.closed) : null;
  const isOther = await run(win, counter.lacksSize, LOOK_MS);
  return isOther ? { kind: 'nosize', message: says.noSize(size) } : none(says.page);
};

/** By pressing as a user would; large numbers, and what presses don't bring about, are typed. */
export const setQuantity = async (
  { win, goods: { qty }, note }: Attempt,
  counter: Counter,
): Promise<Outcome | null> => {
  if (qty <= MOST_PRESSED) {
    let shown = (await run(win, counter.read, LOOK_MS))?.qty ?? qty;
    for (let press = 0; shown < qty && press < qty + SPARE_PRESSES; press++) {
      if (!(await run(win, counter.more, LOOK_MS))) break;
      await sleep(90);
      shown = (await run(win, counter.read, LOOK_MS))?.qty ?? shown;
    }
  }
  if (!(await isSet(win, counter, qty))) await typeQuantity(win, counter, qty);
  if (await isSet(win, counter, qty)) return null;
  note('qty', { shown: await run(win, counter.read, LOOK_MS), where: await run(win, WHERE, LOOK_MS) });
  return none(SAYS.quantity(qty));
};

// ---- the last press -------------------------------------------------------------------------------------

const SEND_MS = 20_000;
const ANSWER_MS = 20_000;
const DONE_MS = 4000;
const SETTLE_MS = 700;

interface LastPress extends Pick<FinalPress<Outcome>, 'press' | 'meanwhile'> {
  confirm: RegExp;
  noButton: string;
  /** Nothing was sent, and the page was sound all the time. */
  unsent: () => Outcome;
}

export const UNSURE: Outcome = { kind: 'unsure', message: SAYS.unsure };

/** Pays. What KREAM doesn't refuse clearly and nobody can confirm is unsure, and is never pressed a second time. */
export const pay = async (attempt: Attempt, last: LastPress): Promise<Outcome> => {
  const { win, isOver, pressing, note } = attempt;
  const { press, meanwhile, confirm, noButton, unsent } = last;
  // What the page has said until now has nothing to do with it.
  await textsOf(win);
  if (isOver()) return none('');
  try {
    pressing();
  } catch (error) {
    console.error('[kstore]', error);
    return stop(SAYS.notKept);
  }
  const result = await pressFinally<Outcome>(win, {
    press,
    meanwhile,
    carries: ({ path }) => confirm.test(path),
    finished: IS_DONE,
    sendMs: SEND_MS,
    answerMs: ANSWER_MS,
    gap: 150,
  });
  note('pressed', result);
  if (result.outcome === 'done') {
    const outcome = await confirmed(attempt, result);
    const { status = null } = result;
    if (outcome.kind === 'done') note('완료', { status, kind: outcome.kind, texts: await textsOf(win) });
    return outcome;
  }
  if (result.outcome === 'unsure') return { ...UNSURE, halt: lasting(result.halt), isUnanswered: true };
  if (result.why === 'refused') return refused(attempt, result.status);
  if (result.why === 'said') return result.said;
  return result.why === 'no-button' ? none(noButton) : unsent();
};

const confirmed = async (attempt: Attempt, { status }: Pressed & { outcome: 'done' }): Promise<Outcome> => {
  const done: Outcome = { kind: 'done', message: SAYS.done };
  const { win } = attempt;
  if (status === undefined || (await waitFor(win, IS_DONE, SETTLE_MS))) return done;
  // KREAM has said yes. Whatever the server makes of the page's words, nobody may pay again for that.
  const isDone = (await judgeNow(attempt, 'second', status)).kind === 'done';
  return isDone || (await waitFor(win, IS_DONE, DONE_MS)) ? done : UNSURE;
};

const refused = async (attempt: Attempt, status: number): Promise<Outcome> => {
  await sleep(SETTLE_MS);
  const verdict = await judgeNow(attempt, 'second', status);
  if (verdict.kind !== 'done') return verdict;
  return { kind: 'error', message: `KREAM이 신청을 받아 주지 않았어요(코드 ${status}).`, wait: ERROR_WAIT_S };
};

/** Again and again until it gives something, the time is over, or somebody has called it off. */
export const watch = async <T>(
  { win, isOver }: Attempt,
  ms: number,
  look: () => Promise<T | undefined>,
): Promise<T | undefined> => {
  const end = uptime() + ms;
  while (uptime() < end && !isOver() && win.page.alive) {
    const found = await look();
    if (found !== undefined) return found;
    await sleep(GAP_MS);
  }
  return;
};
const GAP_MS = 150;
