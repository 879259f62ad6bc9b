/** Musinsa's list of orders asks for more as it is scrolled; what it is answered says all but what was paid. */
import { uptime } from '../../core/clock.ts';
import { inPage } from '../../core/page-script.ts';
import type { Json } from '../../mall/page-access.ts';
import { type CollectFailure, collector, type Paid, type Run } from './frame.ts';
import { day, type ErpOrderRow, listIn, orderLine, picture, text, won } from './lines.ts';
import { yearsBack } from './periods.ts';

const LIST_URL = 'https://www.musinsa.com/order/order-list';
/** An order's own answer; its number follows. */
const VIEW_URL = 'https://www.musinsa.com/order-service/my/order/get_order_view/';
/** The keys of the list's address that hold the period; unseen. */
const PERIOD = { start: 'startDate', end: 'endDate' };
const API = String.raw`^https://api\.musinsa\.com/api2/claim/store/mypage/integration/order`;
const KINDS = {
  view: /^https:\/\/www\.musinsa\.com\/order-service\/my\/order\/get_order_view\/\d+/,
  count: new RegExp(String.raw`${API}/count\?`),
  list: new RegExp(String.raw`${API}\?`),
};

const YEARS = 3;
const MAX_SCROLLS = 30;
const QUIET_MS = 6000;
const MORE_MS = 4000;
const VIEW_MS = 10_000;

const linesOf = (order: Json): ErpOrderRow[] =>
  (order?.orderOptionList ?? []).flatMap((entry: Json) => {
    const line = orderLine({
      order_no: order.orderNo ?? entry.orderNo,
      option_no: entry.orderOptionNo,
      ordered_at: order.orderDatetime,
      state_text: entry.orderStateText,
      brand: entry.brandName,
      goods_name: entry.goodsName,
      option: entry.goodsOption || entry.originGoodsOption,
      qty: entry.quantity,
      amount: entry.receiveAmount,
      thumb: picture(entry.goodsImage),
    });
    return line ? [line] : [];
  });

/** What an order came to, and what was paid after the card's instant discount; nothing where it doesn't say. */
const viewOf = ({ orderInfo: order }: Json): Paid | null => {
  const recv = won(order?.recv_amt);
  if (recv === null) return null;
  const paid =
    won(order.without_recv_amt_promotion_discount_amt) ??
    Math.max(0, recv - (won(order.promotion_discount_amt) ?? 0));
  return { recv, paid: Math.min(paid, recv), pay: text(order.pay_type_nm, 60) }; // the last is unseen
};

const toEnd = () => scrollTo(0, document.documentElement.scrollHeight);

const read = async (run: Run): Promise<CollectFailure | null> => {
  const answers = await run.hear(KINDS, { block: false });
  /** By the numbers of the orders. */
  const views = new Map<string, Paid | null>();
  let [total, orders, lastAt, isOver] = [0, 0, 0, false];
  answers.onAnswer = ({ kind, url, json }) => {
    if (kind === 'count') total = Number(json.data) || 0;
    if (kind === 'view') views.set(/\d+/.exec(url.slice(VIEW_URL.length))![0], viewOf(json));
    if (kind !== 'list') return;
    const list = listIn(json.data);
    if (!list.length) isOver = true;
    orders += list.length;
    lastAt = uptime();
    run.take(list.flatMap(linesOf), { last: true });
    run.report(orders, total);
  };

  for (const [at, { start, end }] of yearsBack(YEARS).entries()) {
    if (at && (await run.isDone())) break;
    if (at) await run.pause();
    [total, orders, isOver] = [0, 0, false];
    const { pages } = run;
    const period = new URLSearchParams({ [PERIOD.start]: start, [PERIOD.end]: end });
    // The whole first year, too: the page itself would begin with three months.
    await run.go(`${LIST_URL}?${period}`);
    const hasCome = await run.until(() => run.pages > pages || isOver);
    if (!hasCome && at === 0) return run.nothing();
    const shown = hasCome && new URL(answers.of('list').at(-1)!.url).searchParams.get(PERIOD.start);
    if (!hasCome) run.partial = true;
    else if (day(shown) !== start) {
      run.isShort = true;
      // It would show the same once more.
      if (at) break;
    }

    // The mall counts the orders of the period: when they are all there, no scrolling brings more.
    const isWhole = () => isOver || run.isKnown || (total > 0 && orders >= total);
    for (let scroll = 0; hasCome && scroll < MAX_SCROLLS && !isWhole(); scroll++) {
      const before = run.pages;
      await run.look(inPage(toEnd), 2000);
      await run.pause();
      const more = await run.until(() => run.pages > before || isOver, MORE_MS);
      if (more || uptime() - lastAt <= QUIET_MS) continue;
      if (orders < total) run.partial = true;
      break;
    }
  }

  await run.details(async orderNo => {
    await run.go(VIEW_URL + encodeURIComponent(orderNo));
    await run.until(() => views.has(orderNo), VIEW_MS);
    return views.get(orderNo);
  });
  return null;
};

export const collectMusinsa = collector('musinsa', read);
