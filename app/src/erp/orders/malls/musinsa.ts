/** Musinsa's list of orders asks for more as it is scrolled; what it is answered says all but what was paid. */
import type { Json } from '../../../mall/index.ts';
import { type CollectFailure, collector, type Paid, type Run } from '../frame.ts';
import { day, type ErpOrderRow, listIn, orderLine, picture, text, won } from '../line-format.ts';
import { growing, readPeriods } from '../listing.ts';
import { yearsBack } from '../periods.ts';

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
/** The mall counts the orders of a period beside its list. */
const COUNT_MS = 1000;
const VIEW_MS = 10_000;

const linesOf = (order: Json): ErpOrderRow[] =>
  listIn(order?.orderOptionList).flatMap((entry: Json) => {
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

const read = async (run: Run): Promise<CollectFailure | null> => {
  const answers = await run.hear(KINDS, { block: false });
  let next: ReturnType<typeof growing<keyof typeof KINDS>>;
  /** The count of the period. */
  let counted = 0;

  const failure = await readPeriods(run, yearsBack(YEARS), async (period, page) => {
    if (page === 1) {
      const lists = answers.of('list').length;
      counted = answers.of('count').length;
      const query = new URLSearchParams({ [PERIOD.start]: period.start, [PERIOD.end]: period.end });
      // The whole first year, too: the page itself would begin with three months.
      await run.go(`${LIST_URL}?${query}`);
      if (!(await run.until(() => answers.of('list').length > lists))) {
        return period.at ? undefined : run.nothing();
      }
      await run.until(() => answers.of('count').length > counted, COUNT_MS);
      next = growing(run, answers, 'list', lists);
    }
    const answer = await next();
    if (!answer) return answer;
    if (!run.takes(period, day(new URL(answer.url).searchParams.get(PERIOD.start)))) return null;
    return {
      lines: listIn(answer.json.data).flatMap(linesOf),
      total: Number(answers.of('count')[counted]?.json.data) || 0,
      renews: true,
    };
  });
  if (failure) return failure;

  await run.details(async orderNo => {
    await run.go(VIEW_URL + encodeURIComponent(orderNo));
    const isAsked = ({ url }: { url: string }) => /\d+/.exec(url.slice(VIEW_URL.length))?.[0] === orderNo;
    const view = await run.within(() => answers.of('view').findLast(isAsked), VIEW_MS);
    return view && viewOf(view.json);
  });
  return null;
};

export const collectMusinsa = collector('musinsa', read);
