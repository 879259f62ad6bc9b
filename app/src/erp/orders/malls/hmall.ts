/** Hmall's page asks for its orders, and for more as it is scrolled; each comes with what was paid for it. */
import { valueAt } from '../../../core/value-at.ts';
import type { Json } from '../../../mall/index.ts';
import { type CollectFailure, collector, type Paid, type Run } from '../frame.ts';
import { dayInKorea, digits, type ErpOrderRow, listIn, orderLine, text } from '../line-format.ts';
import { growing, readToEnd } from '../listing.ts';
import { goodsPaid } from '../paid.ts';

const LIST_URL = 'https://www.hmall.com/mo/mpa/selectOrdDlvCrst';
const KINDS = { list: /^https:\/\/api\.hmall\.com\/api\/hf\/od\/v1\/mypage\/shpg-inf\/list\?/ };
/** The names that only an answer would tell; unseen. */
const F = {
  data: 'respData.data',
  lines: 'ordItemList',
  total: 'totStlmAmt',
  amount: 'ordAmt',
  state: 'lastOrdStatGbcdNm',
  name: 'slitmNm',
  option: 'uitmTotNm',
  qty: 'ordQty',
  model: 'modlNm',
};

/**
 * A missing or unreadable value counts as 0, and fractions are rounded.
 */
const num = (value: unknown): number => Math.round(Number(value ?? Number.NaN)) || 0;
const linesIn = (order: Json) => listIn(order?.[F.lines]);

/**
 * Gives one row for each item of an order, and none where orderLine gives nothing or the order
 * number is shorter than eight characters.
 */
export const hmPick = (order: Json): ErpOrderRow[] =>
  linesIn(order).flatMap(item => {
    const model = text(item[F.model], 40);
    // A remaining count of 0 gives way to the ordered count, and that to 1. Leading tags are cut
    // from the name, so `[A] [B] shoe` becomes `shoe`.
    const line = orderLine({
      order_no: digits(order.ordNo),
      option_no: `${digits(order.ordNo)}-${digits(item.ordPtcSeq) || 1}`,
      ordered_at: dayInKorea(order.ordDtm),
      state_text: item[F.state],
      goods_name: text(item[F.name], 300).replace(/^(\[[^\]]*\]\s*)+/, ''),
      option: item[F.option],
      qty: num(item.rmndQty) || num(item[F.qty]) || 1,
      amount: Math.max(0, num(item[F.amount])),
      model_hint: /\d/.test(model) && /^[A-Za-z\d-]{4,30}$/.test(model) ? model : '',
    });
    return line && line.order_no.length >= 8 ? [line] : [];
  });

/** The order's total counts the shipping, but never more of it than was paid. */
const paidFor = (order: Json, lines: ErpOrderRow[]): Paid | null => {
  // NaN stands for a missing total, so that it isn't taken for an order that came to 0.
  const total = Number(order[F.total] ?? Number.NaN);
  if (!lines.length || !Number.isFinite(total)) return null;
  // Shipping is summed over all items of the order, even those that hmPick left out.
  const shipping = linesIn(order).reduce((sum, item) => sum + num(item.dlvcAmt), 0);
  return goodsPaid(lines, lines[0]!.order_no, total, Math.min(num(order.stlmAmt), shipping));
};

/**
 * Listens before the page is opened, so that its first answer isn't missed, then reads answer
 * after answer and hands over the payments at the end.
 */
const read = async (run: Run): Promise<CollectFailure | null> => {
  const answers = await run.hear(KINDS, { block: false });
  await run.go(LIST_URL);
  if (!(await run.until(() => answers.all.length > 0))) return run.nothing();
  const next = growing(run, answers, 'list');
  const payments = new Map<string, Paid>();
  const failure = await readToEnd(run, async page => {
    const answer = await next();
    if (!answer) return answer;
    const data = valueAt(answer.json, F.data) as Json;
    const lines = listIn(data?.ordNoList).flatMap(order => {
      const picked = hmPick(order);
      const paid = paidFor(order, picked);
      // paidFor gives null for an order without rows, so there is a first row here.
      if (paid) payments.set(picked[0]!.order_no, paid);
      return picked;
    });
    // The share grows by a tenth with each page, 0.2 on the first, and stays at 0.95 from the
    // ninth on.
    return { lines, share: Math.min(0.95, 0.1 + page / 10) };
  });
  // What was gathered before a failure is handed over too.
  for (const [orderNo, paid] of payments) run.pay(orderNo, paid);
  return failure;
};

export const collectHmall = collector('hmall', read);
