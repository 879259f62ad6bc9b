/** Gets goods into KREAM's storage through the user's own account: quantity, review, deposit. */
import { sleep, uptime } from '../../core/clock.ts';
import { COUNTER, pathOf, SENT } from '../marks/storage-page.ts';
import { goTo, LOGIN_GONE, run, waitFor } from '../work-window.ts';
import { isYes } from '../writes.ts';
import {
  type Attempt,
  early,
  haltFirst,
  haltLater,
  isSet,
  judgeNow,
  listener,
  none,
  type Outcome,
  pay,
  setQuantity,
  stop,
  typeQuantity,
  UNSURE,
  watch,
  whyNoSize,
  writeAfter,
} from './attempt.ts';
import { counterOf } from './counter.ts';
import { listenTo, textsOf } from './said.ts';
import * as page from './storage-page.ts';

const SAYS = {
  page: '보관신청 화면이 열리지 않았어요.',
  noSize: (size: string) => `KREAM 보관신청 화면에 ${size} 사이즈가 없어요.`,
  nextOff: '[신청 계속] 버튼이 켜지지 않았어요.',
  next: '[신청 계속]을 누르지 못했어요.',
  first: '1차 신청이 통과되지 않았어요.',
  payOff: '보증금 결제 버튼이 켜지지 않았어요.',
  pay: '보증금 결제 버튼을 누르지 못했어요.',
  unsent: '결제를 눌렀지만 KREAM에 전송되지 않았어요.',
  dry: '시험: 보증금 결제 전에 멈췄어요.',
};
const otherAmount = (deposit: number, amount: number) =>
  `보증금 ${deposit.toLocaleString('ko-KR')}원과 결제 금액 ${amount.toLocaleString('ko-KR')}원이 달라서 결제하지 않았어요.`;

const OPEN_MS = 12_000;
const LOOK_MS = 2000;

const open = async (attempt: Attempt): Promise<Outcome | null> => {
  const { win, goods, isOver } = attempt;
  const begun = await goTo(win, pathOf(goods.pid), OPEN_MS);
  const state = begun && (await waitFor(win, page.isReady(goods.pid), OPEN_MS, { gap: 80, isOver }));
  if (state === 'login') return { kind: 'login', message: LOGIN_GONE };
  await listenTo(win);
  if (state) return null;
  const halt = await haltFirst(win);
  return halt ? stop(halt) : early(await judgeNow(attempt, 'first'), SAYS.page);
};

const choose = async (attempt: Attempt): Promise<Outcome | null> => {
  const { win, goods, isOver, note } = attempt;
  const { size, qty } = goods;
  const counter = counterOf(size, COUNTER);
  const failed = (await whyNoSize(attempt, counter, SAYS)) ?? (await setQuantity(attempt, counter));
  if (failed) return failed;

  /** Some pages notice the quantity only when it changes once more. */
  const nudges = [
    async () => {},
    () => run(win, counter.leave, LOOK_MS),
    async () => {
      await run(win, counter.less, LOOK_MS);
      await sleep(200);
      await run(win, counter.more, LOOK_MS);
    },
    () => typeQuantity(win, counter, qty),
  ];
  for (const nudge of nudges) {
    await nudge();
    if (await waitFor(win, page.canGoOn, 3000, { isOver })) {
      return (await isSet(win, counter, qty)) ? null : none(SAYS.nextOff);
    }
    if (isOver()) break;
  }
  note('next-off', await run(win, page.WHERE, LOOK_MS));
  return none(SAYS.nextOff);
};

const FIRST_MS = 12_000;
const CALM_MS = 1500;
const MOST_LABELS = 3;

const review = async (attempt: Attempt): Promise<Outcome | null> => {
  const { win } = attempt;
  // What the page has said until now has nothing to do with it.
  await textsOf(win);
  const before = win.writes.count;
  if (!(await run(win, page.goOn, LOOK_MS))) return none(SAYS.next);
  const begun = uptime();
  const listen = listener(attempt, 'first');
  const sent = () => writeAfter(win, before, SENT.review);
  let labels = 0;
  const found = await watch<Outcome | 'passed'>(attempt, FIRST_MS, async () => {
    while (labels < MOST_LABELS && (await run(win, page.confirmLabel, CALM_MS))) {
      labels += 1;
      await sleep(400);
    }
    if (await run(win, page.paymentOn, LOOK_MS)) return 'passed';
    const status = sent()?.status ?? null;
    if (status !== null && !isYes(status)) {
      await sleep(400);
      return early(await judgeNow(attempt, 'first', status), SAYS.first);
    }
    return uptime() - begun > CALM_MS ? listen(['none', 'passed', 'done'], status) : undefined;
  });
  if (found) return found === 'passed' ? null : found;
  const halt = await haltLater(win);
  return halt ? stop(halt) : early(await judgeNow(attempt, 'first', sent()?.status ?? null), SAYS.first);
};

const PAY_MS = 10_000;
const MOST_SHEETS = 12;

const deposit = async (attempt: Attempt, total: number | null): Promise<Outcome> => {
  const { win, isOver, note, dry } = attempt;
  if (dry) {
    note('dry', { total, payment: await run(win, page.paymentOn, LOOK_MS) });
    return { kind: 'unsure', message: SAYS.dry };
  }
  attempt.passed();
  const payment = await watch(attempt, PAY_MS, async () => {
    const found = await run(win, page.paymentOn, LOOK_MS);
    return found?.off === false ? found : undefined;
  });
  if (!payment) {
    const verdict = await judgeNow(attempt, 'second');
    note('pay-off', verdict.kind);
    return ['nocard', 'stop'].includes(verdict.kind) ? verdict : none(SAYS.payOff);
  }
  if (total !== null && payment.amount !== null && total !== payment.amount) {
    return stop(otherAmount(total, payment.amount));
  }

  const listen = listener(attempt, 'second', 'popups');
  let sheets = 0;
  let isPaid = false;
  const meanwhile = async (): Promise<Outcome | undefined> => {
    const said = await listen(['none', 'passed', 'done', 'nocard']);
    if (said || isPaid || isOver() || sheets >= MOST_SHEETS) return said;
    const sheet = await run(win, page.passSheet, LOOK_MS);
    if (sheet !== 'none') sheets += 1;
    // A script that ran out of time has pressed.
    isPaid = sheet === undefined || sheet === 'paid';
    return;
  };
  return pay(attempt, {
    press: page.pressPay,
    confirm: SENT.confirm,
    noButton: SAYS.pay,
    meanwhile,
    unsent: () => (isPaid ? UNSURE : none(SAYS.unsent)),
  });
};

export const tryPersonal = async (attempt: Attempt): Promise<Outcome> => {
  const failed = (await open(attempt)) ?? (await choose(attempt));
  if (failed) return failed;
  const total = (await run(attempt.win, page.depositSum, LOOK_MS)) ?? null;
  return (await review(attempt)) ?? deposit(attempt, total);
};
