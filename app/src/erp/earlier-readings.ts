/** What earlier readings tell the next one: how far back it has to go, and what it need not look up again. */
import {
  ORDER_PATHS,
  type OrdersCheckAnswer,
  type OrdersNeedAnswer,
  type OrdersSeenAnswer,
} from '../../contract/orders.ts';
import type { OrderMall } from '../../contract/page/erp.ts';
import { today } from '../core/clock.ts';
import { isAway } from '../core/server-client.ts';
import { askAbout } from './order-calls.ts';
import type { Callbacks, Standing } from './orders/frame.ts';
import { type ErpOrderRow, key } from './orders/line-format.ts';
import { GONE, isGuess, isUnderWay } from './orders/paid.ts';
import {
  awaitedLines,
  handledLines,
  leftOutLines,
  offeredLines,
  ownPricedLines,
  type Unfinished,
} from './orders-on-disk.ts';

/** The lines that are done with: handled, and left out by the user. A full reading may have offered them again since. */
export const doneAt = (shop: OrderMall) => {
  const offered = new Set(offeredLines.of(shop).map(({ option_no }) => option_no));
  const doneIn = (lines: typeof handledLines) => new Set(lines.of(shop).filter(id => !offered.has(id)));
  return [doneIn(handledLines), doneIn(leftOutLines)] as const;
};

const dayOf = ({ ordered_at }: ErpOrderRow) => ordered_at.slice(0, 10);
const oldestOf = (lines: ErpOrderRow[]) => lines.map(dayOf).sort()[0] ?? '';

/** A mall may never take a mark such as "교환·반품 중" away. */
const AWAITED_DAYS = 60;
export const isAwaited = (line: ErpOrderRow) => {
  const first = today();
  first.setDate(first.getDate() - AWAITED_DAYS);
  return dayOf(line) > first.toLocaleDateString('sv-SE');
};

/** What readings go back to: it waits for the user, or for what the mall makes of it. */
export const openAt = (shop: OrderMall): ErpOrderRow[] => [
  ...offeredLines.of(shop),
  ...awaitedLines.of(shop).filter(isAwaited),
];

/** The mall has still to say what becomes of it. */
export const isUndecided = (line: ErpOrderRow) => isUnderWay(line.state_text) && isAwaited(line);

/** It may still be cancelled, and change what was paid for the other pieces of its order. */
const mayChange = (line: ErpOrderRow) =>
  !isGuess(line) && (!GONE.test(line.state_text) || isUnderWay(line.state_text));

/** Keeps these, those of before that were not read now, and what was answered of orders that are still on offer. */
export const awaitAgain = (
  shop: OrderMall,
  read: ErpOrderRow[],
  lines: ErpOrderRow[],
  offered: ErpOrderRow[],
) => {
  const ids = new Set(read.map(({ option_no }) => option_no));
  const before = awaitedLines.of(shop).filter(({ option_no }) => !ids.has(option_no));
  const orders = new Set(offered.map(({ order_no }) => order_no));
  const beside = read.filter(line => orders.has(line.order_no) && !offered.includes(line) && mayChange(line));
  const all = new Set([...lines, ...beside, ...before]);
  awaitedLines.set(
    shop,
    [...all].filter(line => isGuess(line) || isAwaited(line)),
  );
};

/**
 * Purchases that were cancelled or sent back after the user had booked them. Whether the ledger has such a line, it tells
 * as for one that was kept: what it lacks, it offers.
 */
export const takenBackIn = async (shop: OrderMall, lines: ErpOrderRow[]): Promise<string[]> => {
  const gone = lines.filter(({ state_text }) => GONE.test(state_text) && !isUnderWay(state_text));
  const asKept = gone.map(({ order_recv, order_paid, ...line }) => ({
    ...line,
    state_text: '',
    amount: line.amount || 1,
  }));
  const answers = await askAbout<OrdersCheckAnswer>(ORDER_PATHS.check, shop, asKept);
  if (!answers.some(({ dup }) => dup)) return [];
  const lacking = new Set(answers.flatMap(({ rows }) => rows.map(({ option_no }) => option_no)));
  return gone
    .filter(({ option_no }) => !lacking.has(option_no))
    .map(line => [dayOf(line), line.goods_name, line.option].join(' '));
};

/** With whom a line may have been paid: at some malls orders with numbers of their own share a payment. */
const paymentsOf = ({ ordered_at, order_recv }: ErpOrderRow) => [ordered_at, `${ordered_at} ${order_recv}`];

/** Payments of which something has been cancelled since, or has gone from the list. */
const changedSince = (shop: OrderMall, lines: ErpOrderRow[]) => {
  const read = new Map(lines.map(line => [line.option_no, line]));
  const changed = openAt(shop).map(before => {
    const [byDay, bySum] = paymentsOf(before);
    const line = read.get(before.option_no);
    if (!line) return bySum;
    const isCancelled =
      GONE.test(line.state_text + before.state_text) && line.state_text !== before.state_text;
    return isCancelled || line.amount !== before.amount ? byDay : undefined;
  });
  return new Set(changed);
};

/** What was paid for a line that still waits for the user need not be looked up again, unless that may have changed. */
export const withKnownPaid = (shop: OrderMall, lines: ErpOrderRow[], full: boolean): ErpOrderRow[] => {
  const offered = offeredLines.of(shop);
  const changed = changedSince(shop, lines);
  // A full reading sends them to the server along with what is on offer.
  const booked = new Set(full ? handledLines.of(shop) : []);
  return lines.map(line => {
    // What was cancelled has no share in the sum, but all lines of an order name the same.
    const isSame =
      GONE.test(line.state_text) || booked.has(line.option_no)
        ? ({ order_no }: ErpOrderRow) => order_no === line.order_no
        : ({ option_no }: ErpOrderRow) => option_no === line.option_no;
    const known = offered.find(isSame);
    if (!known || line.order_paid !== undefined || known.order_paid === undefined) return line;
    if (isGuess(known) || paymentsOf(known).some(payment => changed.has(payment))) return line;
    const { order_recv, order_paid, pay_info } = known;
    return { ...line, order_recv, order_paid, pay_info };
  });
};

/** Whose paid amount the server says that the ledger lacks. Where it only can't be understood, all that is new lacks it. */
const lackingIn = async (shop: OrderMall, lines: ErpOrderRow[], handled: Set<unknown>): Promise<string[]> => {
  try {
    const answers = await askAbout<Partial<OrdersNeedAnswer> | null>(ORDER_PATHS.needs, shop, lines);
    const told = answers.map(answer => answer?.need);
    if (told.every(Array.isArray)) return told.flat().map(String);
  } catch (error) {
    // Then nothing can be offered, either.
    if (isAway(error)) return [];
  }
  const isNew = ({ option_no, state_text }: ErpOrderRow) => !handled.has(option_no) && !GONE.test(state_text);
  return lines.filter(isNew).map(({ order_no }) => order_no);
};

/**
 * Whose paid amount the ledger lacks; none while the server is away. What isn't offered again needs none, nor what has the
 * user's own price there.
 */
const needDetail = (shop: OrderMall, full: boolean) => async (lines: ErpOrderRow[]) => {
  const [handled, leftOut] = full ? [new Set(), new Set()] : doneAt(shop);
  const ownPriced = new Set(ownPricedLines.of(shop).filter(id => handled.has(id)));
  const unknown = withKnownPaid(shop, lines, full).filter(
    ({ option_no, order_paid }) =>
      order_paid === undefined && !leftOut.has(option_no) && !ownPriced.has(option_no),
  );
  const need = new Set(await lackingIn(shop, unknown, handled));
  // To the server a guess is as good as what was paid.
  for (const { order_no } of awaitedLines.of(shop).filter(isGuess)) {
    if (unknown.some(line => line.order_no === order_no)) need.add(order_no);
  }
  const needed = unknown.filter(({ order_no }) => need.has(order_no));
  // The server knows nothing of what the user has deleted from his ledger, and would ask for it each time.
  const done = needed.filter(({ option_no }) => handled.has(option_no));
  const checks = await askAbout<OrdersCheckAnswer>(ORDER_PATHS.check, shop, done).catch(() => []);
  const deleted = new Set(checks.flatMap(({ rows }) => rows.map(({ order_no }) => order_no)));
  for (const { order_no, option_no } of needed) if (!handled.has(option_no)) deleted.delete(order_no);
  return [...need].filter(no => !deleted.has(no));
};

/**
 * Nobody need read on once a page reaches back to what is done with. But what still waits for the user may have been
 * cancelled since: first the oldest of it must have been passed.
 */
const isSeen = (shop: OrderMall) => {
  const [handled, leftOut] = doneAt(shop);
  const offered = openAt(shop);
  const oldest = oldestOf(offered);
  const waiting = new Set(offered.map(({ option_no }) => option_no));
  /** What was cancelled never comes into the ledger, and doesn't tell whether older orders have. */
  const isKnown = async (lines: ErpOrderRow[]) => {
    const kept = lines.filter(({ state_text }) => !GONE.test(state_text));
    if (!kept.length) return false;
    if (kept.some(({ option_no }) => handled.has(option_no))) return true;
    const open = kept.filter(({ option_no }) => !leftOut.has(option_no));
    const answers = await askAbout<OrdersSeenAnswer>(ORDER_PATHS.seen, shop, open);
    return answers.every(({ done }) => done === true);
  };

  let hasReached = false;
  return async (lines: ErpOrderRow[]) => {
    for (const { option_no } of lines) waiting.delete(option_no);
    const hasPassed = !waiting.size || lines.some(line => dayOf(line) < oldest);
    hasReached ||= await isKnown(lines).catch(() => false);
    return hasReached && hasPassed;
  };
};

/** To whose orders the lines may belong: at malls with a page for each order, a line's key begins with its number. */
export const ordersOf = (ids: string[]): string[] =>
  ids.flatMap(id => [...id.matchAll(/-/g)].map(({ index }) => id.slice(0, index)));

const standingAt = (shop: OrderMall, full: boolean, begun?: Unfinished) => {
  const done = new Set(ordersOf(doneAt(shop).flatMap(ids => [...ids])));
  const offered = new Set(ordersOf(openAt(shop).map(({ option_no }) => option_no)));
  const opened = new Set(begun?.opened);
  return (orderNo: string): Standing => {
    const no = key(orderNo);
    if (opened.has(orderNo)) return offered.has(no) ? 'fresh' : 'done';
    return full || offered.has(no) || !done.has(no) ? 'due' : 'done';
  };
};

/** `begun`: the reading that this one brings to its end. */
export const knownAt = (shop: OrderMall, full: boolean, begun?: Unfinished): Callbacks => ({
  full,
  needDetail: needDetail(shop, full),
  onBatch: full || begun ? null : isSeen(shop),
  since: oldestOf(openAt(shop)),
  standing: standingAt(shop, full, begun),
});
