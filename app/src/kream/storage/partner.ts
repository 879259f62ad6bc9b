/** Gets goods into KREAM's storage through the partner centre: quantity, review, a last question about the deposit. */
import { sleep } from '../../core/clock.ts';
import { PARTNER } from '../marks/every-page.ts';
import { COUNTER, formOf, SENT } from '../marks/partner-storage.ts';
import { goTo, PARTNER_LOGIN_GONE, run, waitFor } from '../work-window.ts';
import { isYes } from '../writes.ts';
import {
  type Attempt,
  early,
  haltFirst,
  haltLater,
  judgeNow,
  listener,
  none,
  type Outcome,
  pay,
  setQuantity,
  stop,
  UNSURE,
  watch,
  whyNoSize,
  writeAfter,
} from './attempt.ts';
import { counterOf } from './counter.ts';
import * as page from './partner-page.ts';
import { listenTo, textsOf } from './said.ts';
import { WHERE } from './storage-page.ts';

/**
 * Handed whole to `whyNoSize`, which takes `page` and `noSize` from it, so these two names must
 * stay.
 */
const SAYS = {
  page: '판매자센터 옵션/수량 선택 창이 열리지 않았어요.',
  noSize: (size: string) => `판매자센터 보관신청 화면에 ${size} 사이즈가 없어요.`,
  quantity: (qty: number) => `수량을 ${qty}개로 맞추지 못했어요.`,
  next: '[보관 판매 신청 계속]을 누르지 못했어요.',
  first: '1차 신청이 통과되지 않았어요.',
  request: '[창고 보관 신청 계속]을 누르지 못했어요.',
  question: '판매자센터 확인 창이 열리지 않았어요.',
  yes: '[확인]을 누르지 못했어요.',
  unregistered: '판매자센터에 상품 정보가 등록되지 않았어요. 판매자센터에서 먼저 등록해 주세요.',
};
const won = (amount: number) => amount.toLocaleString('ko-KR');
const otherCount = (qty: number, count: number) =>
  `신청할 수량 ${qty}개와 확인 창의 수량 ${count}개가 달라서 신청하지 않았어요.`;
const otherAmount = (deposit: number, amount: number) =>
  `보증금 ${won(deposit)}원과 확인 창의 금액 ${won(amount)}원이 달라서 신청하지 않았어요.`;
const dryRun = ({ count, amount }: page.LastQuestion) =>
  `시험: 확인 창까지 열고 멈춤(결제 안 함) — 수량 ${count} · ${won(amount ?? 0)}원`;

const OPEN_MS = 15_000;
const LOOK_MS = 2000;
const STEP_MS = 12_000;
const QUESTION_MS = 8000;

/**
 * Null means the form is open and the next step may begin; any outcome ends the attempt.
 */
const open = async (attempt: Attempt): Promise<Outcome | null> => {
  const { win, goods, isOver, note } = attempt;
  const begun = await goTo(win, PARTNER + formOf(goods.pid), OPEN_MS);
  const state = begun && (await waitFor(win, page.isOpen(goods.pid), OPEN_MS, { gap: 80, isOver }));
  if (state === 'login') return { kind: 'login', message: PARTNER_LOGIN_GONE };
  // Done before the state is looked at, because the failing way below has the page's words judged
  // too.
  await listenTo(win);
  if (state) return null;
  const halt = await haltFirst(win);
  // A lost login is told apart from the other halts, so the caller can ask for a login instead of
  // only stopping.
  if (halt) return halt === PARTNER_LOGIN_GONE ? { kind: 'login', message: halt } : stop(halt);
  note('form', await run(win, WHERE, LOOK_MS));
  // With `none` added, a verdict that explains nothing gets this step's own message, while a clear
  // refusal is passed on as it is.
  return early(await judgeNow(attempt, 'first'), SAYS.page, 'none');
};

const choose = async (attempt: Attempt): Promise<Outcome | null> => {
  const { win, goods, note } = attempt;
  const { size, qty } = goods;
  const counter = counterOf(size, COUNTER);
  // The size is checked first: `setQuantity` could only say that the number can't be set, not that
  // the size is closed or lacking.
  const failed = (await whyNoSize(attempt, counter, SAYS)) ?? (await setQuantity(attempt, counter));
  if (failed) return failed;
  // Compares with all pieces on the page, not just this size's. If 3 are wanted and the total is
  // 5, another row has a number too, and the attempt ends before the first step is sent.
  const total = await run(win, page.TOTAL, LOOK_MS);
  if (total === undefined || total === qty) return null;
  note('total', { total, where: await run(win, WHERE, LOOK_MS) });
  return none(SAYS.quantity(qty));
};

const review = async (attempt: Attempt): Promise<Outcome | null> => {
  const { win, note } = attempt;
  // What the page has said until now has nothing to do with it.
  await textsOf(win);
  // Must be read before the press: only writes with a higher number count as its answer, so an
  // earlier review can't be mistaken for this one.
  const before = win.writes.count;
  const listen = listener(attempt, 'first');
  if (!(await run(win, page.pressNext, LOOK_MS))) return none(SAYS.next);
  const sent = () => writeAfter(win, before, SENT.review);
  const found = await watch<Outcome | 'passed'>(attempt, STEP_MS, async () => {
    // Looked at before the answer's status: once the request button is there, the step has passed
    // whatever else the page says.
    if (await run(win, page.IS_THROUGH, LOOK_MS)) return 'passed';
    const status = sent()?.status ?? null;
    // Null means no answer yet and is no failure. After a refusal the page gets 400 ms to show its
    // words, so that they can be judged along with the status.
    if (status !== null && !isYes(status)) {
      await sleep(400);
      return early(await judgeNow(attempt, 'first', status), SAYS.first);
    }
    // These verdicts don't end the watch; the page may still be on its way to the next step.
    return listen(['none', 'passed', 'done'], status);
  });
  if (found) return found === 'passed' ? null : found;
  const halt = await haltLater(win);
  if (halt) return stop(halt);
  note('first', await run(win, WHERE, LOOK_MS));
  return early(await judgeNow(attempt, 'first', sent()?.status ?? null), SAYS.first, 'none');
};

/**
 * Opens the last question, compares it with what was asked for, and only then hands over to `pay`.
 * Up to there nothing is paid.
 */
const request = async (attempt: Attempt): Promise<Outcome> => {
  const { win, goods, note, dry } = attempt;
  const { qty } = goods;
  if (!dry) attempt.passed();
  // Read before the dialog opens, since it searches the text of the whole page and could otherwise
  // find the dialog's own amount. Without a sum the comparison further down is left out.
  const sum = (await run(win, page.DEPOSIT_SUM, LOOK_MS)) ?? null;
  // One listener serves both the wait for the dialog and the time during the payment, so popup
  // words already judged aren't sent to the server again unless they change.
  const listen = listener(attempt, 'second', 'popups');
  if (!(await run(win, page.pressRequest, LOOK_MS))) return none(SAYS.request);
  const found = await watch<page.LastQuestion | Outcome>(
    attempt,
    QUESTION_MS,
    async () => (await run(win, page.LAST_QUESTION, LOOK_MS)) ?? listen(['none', 'passed', 'done', 'nocard']),
  );
  if (!found) {
    const halt = await haltLater(win);
    if (halt) return stop(halt);
    note('question', await run(win, WHERE, LOOK_MS));
    return early(await judgeNow(attempt, 'second'), SAYS.question, 'none');
  }
  // A question has only `count` and `amount`, so `kind` shows that the listener has given an
  // outcome instead.
  if ('kind' in found) return found;
  const { count, amount } = found;
  // A difference stops the run and isn't tried again: with 3 wanted and 5 in the dialog, yes would
  // pay for the wrong number. A dialog without a count passes.
  if (count !== null && count !== qty) return stop(otherCount(qty, count));
  if (sum !== null && amount !== null && sum !== amount) return stop(otherAmount(sum, amount));
  // Comes after both comparisons, so a trial goes through them as well, and before `pay`, so yes
  // is never pressed.
  if (dry) {
    note('dry-dlg', { ...found, sum });
    return { kind: 'unsure', message: dryRun(found) };
  }
  return pay(attempt, {
    press: page.pressYes,
    confirm: SENT.confirm,
    noButton: SAYS.yes,
    meanwhile: () => listen(['none', 'passed', 'done', 'nocard']),
    // Even if no sending was seen, the press on yes may have counted, so this is unsure and not
    // free for another try.
    unsent: () => UNSURE,
  });
};

/** What the product still lacks is the same for every wording of the centre. */
const named = (outcome: Outcome): Outcome =>
  outcome.kind === 'unregistered' ? { ...outcome, message: SAYS.unregistered } : outcome;

/**
 * Each step gives null to let the next one begin; the first outcome ends the chain. The order is
 * fixed, as every step works on the page that the one before has left.
 */
export const tryPartner = async (attempt: Attempt): Promise<Outcome> =>
  named(
    (await open(attempt)) ?? (await choose(attempt)) ?? (await review(attempt)) ?? (await request(attempt)),
  );
