/**
 * Places one ask on KREAM, as a seller would by hand: opens the selling page of the size, enters price and deadline,
 * makes sure that the page means just that and wouldn't sell at once, and passes the last look and the agreement.
 */
import { sleep, uptime } from '../../core/clock.ts';
import { pressFinally } from '../final-press.ts';
import { PRODUCT, pathOf, SENT } from '../marks/sell-page.ts';
import { perMinute, type RunSwitch } from '../run-switch.ts';
import { goTo, guard, LOGIN_GONE, run, type WorkWindow, waitFor } from '../work-window.ts';
import { isYes, type Write } from '../writes.ts';
import * as page from './sell-page.ts';
import { trace } from './trace.ts';

export interface AskLine {
  key: string;
  /** For the log. */
  model: string;
  price: number;
  /** 0: KREAM's own deadline. */
  days: number;
  /** The size as KREAM's addresses name it. */
  kreamSize: string;
  /** A selling page that is known already. */
  url?: string;
  /** The page is to change an ask that stands. Where it means to place a second one, nothing is sent. */
  isChange?: boolean;
  /** Asked before the last press: why it isn't to be made any more; empty when it is. */
  objection?: () => string;
  /** Before the last press: from now on the ask may stand. Fails when that can't be kept. */
  pressing?: () => void;
}
export interface AskProduct {
  pid: string;
  sizes: string[];
}

export type AskOutcome =
  | { status: 'ok'; reason: '' }
  /** `pre`: nothing had been sent. */
  | { status: 'fail'; reason: string; pre: boolean; kind?: 'size'; opts?: string[] }
  /** Pressed, and nobody knows what came of it. `halt`: why the run can't go on. */
  | { status: 'unsure'; reason: string; halt: string }
  /** The run has to end; nothing was done with this line. */
  | { status: 'stop'; reason: string };

const MAX_PER_MIN = 150;
export const MOST_SIZES = 120;

export const STOPPED = '멈춤 버튼을 눌러 등록하지 않았어요.';
const SAYS = {
  size: '이 사이즈는 KREAM에 등록할 수 없어요. 사이즈를 골라 주세요.',
  page: 'KREAM 판매 화면이 열리지 않았어요.',
  tab: '[판매 입찰] 탭이 열리지 않았어요.',
  days: '입찰기한이 선택되지 않았어요.',
  field: '판매희망가 칸을 찾지 못했어요.',
  price: '희망가가 제대로 들어가지 않았어요.',
  instant: '이 가격이면 입찰이 아니라 바로 팔려서 등록하지 않았어요.',
  otherPrice: 'KREAM 화면의 희망가가 파일과 달라서 등록하지 않았어요.',
  unconfirmed: 'KREAM 화면이 사이즈·가격·기한을 확인해 주지 않아서 등록하지 않았어요.',
  lastLook: '마지막 확인 화면이 열리지 않았어요.',
  lastButton: '마지막 [입찰하기] 버튼을 누르지 못했어요.',
  agreement: '동의 항목을 체크하지 못했어요.',
  notKept: '등록 기록을 저장하지 못해 등록하지 않았어요. 디스크 공간을 확인해 주세요.',
  second: 'KREAM이 가격 변경이 아니라 새 입찰로 받으려 해서 보내지 않았어요.',
  sheet: '동의 창의 [입찰하기]를 누르지 못했어요.',
  unsent: '[입찰하기]를 눌렀지만 KREAM에 전송되지 않았어요.',
  unsure: '[입찰하기]를 눌렀지만 결과를 확인하지 못했어요. KREAM 판매 내역에서 확인해 주세요.',
};
const noDays = (days: number) => `입찰기한 ${days}일을 고를 수 없어요.`;
const refused = (what: string, status: number) => `KREAM이 ${what} 거절했어요(코드 ${status || '없음'}).`;

const turn = perMinute(MAX_PER_MIN);

/** The first write after that one to such a path that has been answered. */
export const waitWrite = async ({ page, writes }: WorkWindow, after: number, path: RegExp, ms: number) => {
  const end = uptime() + ms;
  while (uptime() < end && page.alive) {
    const found = writes.list.find(
      write => write.n > after && path.test(write.path) && write.status !== null,
    );
    if (found) return found;
    await sleep(40);
  }
  return null;
};

export const isFinalWrite = ({ path }: Write) => SENT.final.test(path);

const PRE = { status: 'fail', pre: true } as const;
type Failed = Extract<AskOutcome, { status: 'fail' | 'stop' }>;

// ---- the form -------------------------------------------------------------------------------------------

interface Work {
  win: WorkWindow;
  line: AskLine;
  product: AskProduct;
  isOver: () => boolean;
  /** How the page took each answer to its last questions. */
  trail: string[];
}

const OPEN_MS = 12_000;

const open = async ({ win, line, product, isOver }: Work): Promise<Failed | null> => {
  const { kreamSize, url = '' } = line;
  const path = /^\/sell\/\d+\?/.test(url) ? url : pathOf(product.pid, kreamSize);
  const isSentBack = () => URL.parse(win.page.url)?.pathname.startsWith(PRODUCT) === true;
  const begun = await goTo(win, path, OPEN_MS);
  const patience = { gap: 40, isOver: () => isOver() || isSentBack() };
  const state = begun && (await waitFor(win, page.sellReady(product.pid, kreamSize), OPEN_MS, patience));
  if (state === 'ready') return null;
  if (state === 'login') return { status: 'stop', reason: LOGIN_GONE };
  if (begun && isSentBack() && !isOver()) {
    return { ...PRE, reason: SAYS.size, kind: 'size', opts: product.sizes.slice(0, MOST_SIZES) };
  }
  const halt = await guard(win);
  return halt ? { status: 'stop', reason: halt } : { ...PRE, reason: SAYS.page };
};

const chooseDays = async ({ win }: Work, days: number, ms: number) => {
  const found = await run(win, page.chooseDays(days, ms), ms + 2000);
  if (found === 'none') return noDays(days);
  return found === 'on' ? '' : SAYS.days;
};

/** Typed, not set: the page takes only what comes as keys do. */
const enterPrice = async ({ win, line, isOver }: Work): Promise<string> => {
  const before = win.writes.count;
  if (!(await waitFor(win, page.focusPrice, 3000, { isOver }))) return SAYS.field;
  await sleep(30);
  await win.page.type(String(line.price));
  await sleep(120);
  if ((await run(win, page.leavePrice, 3000)) !== String(line.price)) return SAYS.price;
  await waitWrite(win, before, SENT.preview, 2000);
  return '';
};

const fillIn = async (work: Work): Promise<string> => {
  const { win, line, isOver } = work;
  const { days } = line;
  if (!(await waitFor(win, page.openBidTab, 5000, { gap: 100, isOver }))) return SAYS.tab;
  const fault = (days && (await chooseDays(work, days, 3000))) || (await enterPrice(work));
  if (fault || !days || (await run(win, page.areDays(days), 2000))) return fault;
  const before = win.writes.count;
  await chooseDays(work, days, 2000);
  await waitWrite(win, before, SENT.preview, 1500);
  return '';
};

/** Some pages take up a change only when something else has been chosen in between. */
const otherDays = (days: number) => (days === 1 ? 3 : 1);

const confirmed = async (work: Work): Promise<string> => {
  const { win, line, isOver } = work;
  const { price, kreamSize, days } = line;
  const look = (ms: number, gap = 40) =>
    waitFor(win, page.confirms(price, kreamSize, days), ms, { gap, isOver });

  let answer = await look(1200);
  if (!answer && days) {
    const before = win.writes.count;
    await chooseDays(work, otherDays(days), 2000);
    await chooseDays(work, days, 2000);
    await waitWrite(win, before, SENT.preview, 1500);
    answer = await look(3000);
  }
  if (!answer && !isOver() && !(await enterPrice(work))) answer = await look(5000, 80);
  if (answer === 'ok') return '';
  if (answer === 'instant') return SAYS.instant;
  return answer === 'price' ? SAYS.otherPrice : SAYS.unconfirmed;
};

// ---- the last look --------------------------------------------------------------------------------------

const ATTEMPTS = 2;

const goToLastLook = async ({ win, isOver }: Work): Promise<Failed | null> => {
  for (let attempt = 1; attempt <= ATTEMPTS && !isOver(); attempt++) {
    await sleep(40);
    const before = win.writes.count;
    if (!(await run(win, page.pressNext, 3000))) break;
    const request = await waitWrite(win, before, SENT.request, 5000);
    if (request && !isYes(request.status)) {
      return { ...PRE, reason: refused('입찰 신청을', request.status!) };
    }
    const found = await waitFor(win, page.isLastLook, request ? 12_000 : 2000, { gap: 40, isOver });
    if (found === 'instant') return { ...PRE, reason: SAYS.instant };
    if (found) return null;
  }
  const halt = await guard(win);
  return halt ? { status: 'stop', reason: halt } : { ...PRE, reason: SAYS.lastLook };
};

const MOST_TRIES = 3;

/** Answers the page's last questions, each once. After a stop nothing more is pressed, only watched. */
const agreement = ({ win, line, isOver, trail }: Work) => {
  const done = { again: false, sheet: false, tries: 0 };
  const meanwhile = async (): Promise<string | undefined> => {
    if (isOver() || (done.again && done.sheet)) return;
    const asked = await waitFor(win, page.question(done.sheet), 200, { gap: 40 });
    if (asked === 'again' && line.isChange) return SAYS.second;
    if (asked === 'again' && !done.again) {
      done.again = true;
      trail.push('again');
      await run(win, page.confirmAgain, 1500);
      await sleep(100);
    }
    if (asked !== 'sheet') return;
    const answer = await run(win, page.agreeToSheet, 3000);
    trail.push(answer ?? 'no answer');
    // A script that ran out of time has pressed.
    if (answer === undefined || answer === 'clicked') done.sheet = true;
    if (answer === 'unticked' && ++done.tries >= MOST_TRIES) return SAYS.agreement;
    return;
  };
  return { done, meanwhile };
};

const objected = ({ line }: Work): Failed | null => {
  const reason = line.objection?.();
  return reason ? { ...PRE, reason } : null;
};

const keepPress = ({ line }: Work): Failed | null => {
  try {
    line.pressing?.();
    return null;
  } catch (error) {
    console.error('[kasks]', error);
    return { status: 'stop', reason: SAYS.notKept };
  }
};

const submit = async (work: Work): Promise<AskOutcome> => {
  const { win } = work;
  const { done, meanwhile } = agreement(work);
  const result = await pressFinally<string>(win, {
    press: page.pressLast,
    carries: isFinalWrite,
    sendMs: 10_000,
    answerMs: 10_000,
    gap: 80,
    meanwhile,
  });
  if (result.outcome === 'done') {
    await waitFor(win, page.isDone, 1500, { gap: 50 });
    return { status: 'ok', reason: '' };
  }
  if (result.outcome === 'unsure') return { status: 'unsure', reason: SAYS.unsure, halt: result.halt };
  if (result.why === 'refused') {
    return { status: 'fail', pre: false, reason: refused('등록을', result.status) };
  }
  if (result.why === 'said') return { ...PRE, reason: result.said };
  if (result.why === 'no-button') return { ...PRE, reason: SAYS.lastButton };
  return done.sheet ? { status: 'fail', pre: false, reason: SAYS.unsent } : { ...PRE, reason: SAYS.sheet };
};

// ---- one line -------------------------------------------------------------------------------------------

const steps = async (work: Work): Promise<AskOutcome> => {
  const failed = await open(work);
  if (failed) return failed;
  const fault = (await fillIn(work)) || (await confirmed(work));
  if (fault) return { ...PRE, reason: fault };
  const unsure = { status: 'unsure', reason: SAYS.unsure, halt: '' } as const;
  return (await goToLastLook(work)) ?? objected(work) ?? keepPress(work) ?? submit(work).catch(() => unsure);
};

/** `control` is the run that the line belongs to. */
export const registerOne = async (
  win: WorkWindow,
  line: AskLine,
  product: AskProduct,
  control: RunSwitch,
): Promise<AskOutcome> => {
  await control.whilePaused();
  await turn(control.isStopped);
  if (control.stopped) return { status: 'stop', reason: '' };
  const work: Work = { win, line, product, isOver: control.isStopped, trail: [] };
  const outcome = await steps(work);
  if (outcome.status === 'ok' || outcome.status === 'stop') return outcome;
  await trace(win, [line.key, line.model, line.kreamSize, outcome.reason], work.trail);
  // Whatever step the stop met, the step is not what went wrong.
  if (control.stopped && outcome.status === 'fail' && outcome.pre) {
    return { ...PRE, reason: control.stopReason || STOPPED };
  }
  return outcome;
};
