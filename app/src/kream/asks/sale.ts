/**
 * Sells one piece at once to KREAM's highest bidder: it can't be taken back. Nothing is pressed unless the page names the
 * very price that the seller has seen. After the press only KREAM's own refusal counts as a failure; whatever else goes
 * wrong leaves open whether the piece is sold.
 */
import { pressFinally } from '../final-press.ts';
import { pathOf, SENT } from '../marks/sell-page.ts';
import { goTo, guard, LOGIN_GONE, openWork, run, type WorkWindow, waitFor } from '../work-window.ts';
import { isYes } from '../writes.ts';
import { control } from './index.ts';
import { isFinalWrite, waitWrite } from './register.ts';
import * as page from './sell-page.ts';
import { inSingleWindow } from './single.ts';
import { trace } from './trace.ts';

export interface Sale {
  pid: string;
  /** As KREAM's addresses name it. */
  size: string;
  /** What the highest bidder pays, as the seller has seen it. */
  price: number;
}
/** How a developer looks at it without selling anything. */
export interface Trial {
  /** Stops before the last press. */
  dry?: boolean;
  /** A page that plays KREAM's selling page; it is opened in its place. */
  testUrl?: string;
}
export interface SaleOutcome {
  status: 'ok' | 'fail' | 'unsure' | 'stop' | 'dry';
  reason: string;
  /** How the page took each agreement to KREAM's rules. */
  trail?: string[];
  /** What a dry run has come to. */
  shape?: unknown;
}

const SAYS = {
  page: 'KREAM 판매 화면이 열리지 않았어요.',
  tab: '[즉시 판매] 탭이 열리지 않았어요.',
  unready: 'KREAM 즉시 판매 화면이 준비되지 않았어요. 잠시 뒤 다시 해 주세요.',
  next: '[즉시 판매 계속]을 누르지 못했어요.',
  bid: 'KREAM이 즉시 판매가 아니라 입찰로 받으려 해서 판매하지 않았어요.',
  last: '주문/정산 화면이 열리지 않았어요.',
  button: '[판매하기]를 누르지 못했어요.',
  unsure: '[판매하기]를 눌렀지만 결과를 확인하지 못했어요. KREAM 판매 내역에서 꼭 확인해 주세요.',
};
const won = (price: number) => `${price.toLocaleString('ko-KR')}원`;
const moved = (price: number) => `즉시 판매가가 바뀌어서 판매하지 않았어요. 지금 ${won(price)}이에요.`;
const notShown = (price: number) => `주문/정산 화면에 ${won(price)}이 보이지 않아서 판매하지 않았어요.`;
const refused = (status: number) => `KREAM이 판매를 거절했어요(코드 ${status || '없음'}).`;

const fail = (reason: string): SaleOutcome => ({ status: 'fail', reason });

/** Whatever didn't come, perhaps because the login is gone. */
const missing = async (win: WorkWindow, reason: string): Promise<SaleOutcome> => {
  const halt = await guard(win);
  return halt ? { status: 'stop', reason: halt } : fail(reason);
};

/** Up to the last look; nothing is sold yet. */
const prepare = async (
  win: WorkWindow,
  { pid, size, price }: Sale,
  { testUrl }: Trial,
): Promise<SaleOutcome | null> => {
  const isOver = control.isStopped;
  await goTo(win, testUrl ?? pathOf(pid, size), 12_000);
  const opened = testUrl ? 'ready' : await waitFor(win, page.sellReady(pid, size), 12_000, { isOver });
  if (opened === 'login') return { status: 'stop', reason: LOGIN_GONE };
  if (!opened) return missing(win, SAYS.page);
  if (!(await waitFor(win, page.openSaleTab, 6000, { gap: 80, isOver }))) return fail(SAYS.tab);
  const offer = await waitFor(win, page.sellsAtOnce(size, price), 8000, { isOver });
  if (!offer) return fail(SAYS.unready);
  if (offer.price !== price) return fail(moved(offer.price));

  const before = win.writes.count;
  if (!(await run(win, page.pressNextOfSale, 3000))) return fail(SAYS.next);
  const request = testUrl ? null : await waitWrite(win, before, SENT.request, 6000);
  if (request && !isYes(request.status)) return fail(refused(request.status!));
  const last = await waitFor(win, page.isLastLookOfSale, 12_000, { isOver });
  if (last === 'bid') return fail(SAYS.bid);
  if (!last) return missing(win, SAYS.last);
  // The market may have moved since the page was opened.
  const still = await run(win, page.sellsAtOnce(size, price), 2000);
  if (still && still.price !== price) return fail(moved(still.price));
  return (await run(win, page.showsAmount(price), 2000)) ? null : fail(notShown(price));
};

/** Agrees to KREAM's rules once, when it asks. After a stop nothing more is pressed, only watched. */
const agreement = (win: WorkWindow, trail: string[]) => {
  let isDone = false;
  return async (): Promise<undefined> => {
    if (isDone || control.isStopped()) return;
    if ((await waitFor(win, page.questionOfSale(false), 200, { gap: 40 })) !== 'sheet') return;
    const answer = await run(win, page.agreeToSale, 3000);
    trail.push(answer ?? 'no answer');
    // A script that ran out of time has pressed.
    isDone = answer === undefined || answer === 'clicked';
  };
};

const submit = async (win: WorkWindow, trail: string[]): Promise<SaleOutcome> => {
  const result = await pressFinally(win, {
    press: page.pressSale,
    carries: isFinalWrite,
    sendMs: 15_000,
    answerMs: 15_000,
    finished: page.isSold,
    meanwhile: agreement(win, trail),
  });
  if (result.outcome === 'done') return { status: 'ok', reason: '' };
  if (result.outcome === 'fail' && result.why === 'refused') return fail(refused(result.status));
  if (result.outcome === 'fail' && result.why === 'no-button') return fail(SAYS.button);
  return { status: 'unsure', reason: SAYS.unsure };
};

const sell = async (win: WorkWindow, sale: Sale, trial: Trial): Promise<SaleOutcome> => {
  const failed = await prepare(win, sale, trial);
  if (failed) {
    await trace(win, [sale.pid, sale.size, failed.reason]);
    return failed;
  }
  if (trial.dry) return { status: 'dry', reason: '', shape: await run(win, page.whereItStands, 2000) };
  if (control.isStopped()) return fail(SAYS.button);
  const trail: string[] = [];
  const outcome = await submit(win, trail).catch(() => ({ status: 'unsure', reason: SAYS.unsure }) as const);
  return { ...outcome, trail };
};

/** Takes the selling tool for it. */
export const sellAtOnce = (sale: Sale, trial: Trial = {}): Promise<SaleOutcome> =>
  inSingleWindow(async kept => {
    if (!trial.testUrl) return sell(kept, sale, trial);
    const own = await openWork(null, [new URL(trial.testUrl).origin]);
    return sell(own, sale, trial).finally(own.close);
  });
