/** Hmall's page asks for its orders, and for more as it is scrolled; each comes with what was paid for it. */
import { inPage } from '../../core/page-script.ts';
import { valueAt } from '../../core/value-at.ts';
import type { Json } from '../../mall/page-access.ts';
import { type CollectFailure, collector, type Paid, type Run } from './frame.ts';
import { dayInKorea, digits, type ErpOrderRow, listIn, orderLine, text } from './lines.ts';
import { goodsPaid } from './paid.ts';

const LIST_URL = 'https://www.hmall.com/mo/mpa/selectOrdDlvCrst';
const KINDS = { list: /^https:\/\/api\.hmall\.com\/api\/hf\/od\/v1\/mypage\/shpg-inf\/list\?/ };
/** The request's keys; unseen. */
const KEYS = { page: 'pageNo', rows: 'pageSize' };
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
const MAX_PAGES = 15;
const USUAL_ROWS = 20;
const NEXT_MS = 8000;

const num = (value: unknown): number => Math.round(Number(value ?? Number.NaN)) || 0;
const linesIn = (order: Json) => listIn(order?.[F.lines]);

export const hmPick = (order: Json): ErpOrderRow[] =>
  linesIn(order).flatMap(item => {
    const model = text(item[F.model], 40);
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
  const total = Number(order[F.total] ?? Number.NaN);
  if (!lines.length || !Number.isFinite(total)) return null;
  const shipping = linesIn(order).reduce((sum, item) => sum + num(item.dlvcAmt), 0);
  return goodsPaid(lines, lines[0]!.order_no, total, Math.min(num(order.stlmAmt), shipping));
};

const askedFor = (url: string) => {
  const { searchParams: query } = new URL(url);
  return {
    page: Number(query.get(KEYS.page)) || 1,
    rows: Number(query.get(KEYS.rows)) || USUAL_ROWS,
  };
};

const toEnd = () => scrollTo(0, document.documentElement.scrollHeight);

const read = async (run: Run): Promise<CollectFailure | null> => {
  const answers = await run.hear(KINDS, { block: false });
  const next = async (n: number, limit?: number) =>
    (await run.until(() => answers.all.length > n, limit)) ? answers.all.at(-1)! : null;

  await run.go(LIST_URL);
  let answer = await next(0);
  if (!answer) return run.nothing();
  for (let turn = 0; turn < MAX_PAGES; turn++) {
    const data = valueAt(answer.json, F.data) as Json;
    const orders = listIn(data?.ordNoList);
    const picked = orders.map(order => ({ order, lines: hmPick(order) }));
    run.take(picked.flatMap(({ lines }) => lines));
    for (const { order, lines } of picked) {
      const paid = paidFor(order, lines);
      if (paid) run.pay(lines[0]!.order_no, paid);
    }
    run.report(0, 0, { pct: Math.min(95, 20 + 10 * turn) });
    const { page, rows } = askedFor(answer.url);
    if ((await run.isDone()) || orders.length < rows) break;
    const n = answers.all.length;
    await run.pause();
    await run.look(inPage(toEnd), 2000);
    answer = await next(n, NEXT_MS);
    if (!answer) run.partial = true;
    if (!answer || askedFor(answer.url).page <= page) break;
  }
  return null;
};

export const collectHmall = collector('hmall', read);
