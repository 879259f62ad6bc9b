/** The Hyundai's page asks for its orders, and for more as it is scrolled. */
import { inPage } from '../../core/page-script.ts';
import type { Json } from '../../mall/page-access.ts';
import { type CollectFailure, collector, type Run } from './frame.ts';
import { digits, type ErpOrderRow, listIn, orderLine, text, withOwnKeys } from './lines.ts';
import { findOrders } from './menu.ts';

const KINDS = { list: /^https:\/\/\w+\.thehyundai\.com\/proxy\/v1\/od\/mypage\/myOrderList\?/ };
const PICTURES = 'https://image.thehyundai.com/static/';
/** The names that only an answer would tell; unseen, as they are at Hmall, which belongs to the same house. */
const F = {
  page: 'pageNumber',
  line: 'ordPtcSeq',
  at: 'ordDt',
  state: 'lastOrdStatGbcdNm',
  brand: 'brndNm',
  name: 'slitmNm',
  option: 'uitmTotNm',
  qty: 'ordQty',
  amount: 'stlmAmt',
  price: 'sellPrc',
};
const MAX_PAGES = 15;
const NEXT_MS = 8000;

const num = (value: unknown): number => Math.round(Number(value ?? Number.NaN)) || 0;

/** The first part of an object that has the field. */
const partWith = (field: string, whole: Json): Json =>
  Object.values(whole ?? {}).find(part => typeof part === 'object' && part !== null && field in part);

/** Pages count from 0. */
const pageIn = (json: Json) => {
  const list = partWith('result', json?.data);
  const paging = partWith('totalPages', list);
  return {
    lines: listIn(list?.result),
    page: num(paging?.[F.page]),
    pages: num(paging?.totalPages ?? 1),
  };
};

export const thPick = (entry: Json): ErpOrderRow | null => {
  const [, year, month, date] = /^(\d{4})(\d{2})(\d{2})/.exec(text(entry[F.at], 20)) ?? [];
  const picture = text(entry.imgPath, 400);
  const no = digits(entry.ordNo);
  const line = orderLine({
    order_no: no,
    option_no: `${no}-${digits(entry[F.line]) || 1}`,
    ordered_at: year ? `${year}-${month}-${date}` : '',
    state_text: entry[F.state],
    brand: entry[F.brand],
    goods_name: text(entry[F.name], 400).replace(/^(\([^)]*\)\s*)+/, ''),
    option: text(entry[F.option], 200).split('/').at(-1),
    qty: num(entry[F.qty]),
    amount: Math.max(0, num(entry[F.amount]) || num(entry[F.price]) * (num(entry[F.qty]) || 1)),
    thumb: /^[\w/.-]+\.(jpg|png|webp)$/i.test(picture) ? PICTURES + picture.replace(/^\//, '') : '',
  });
  return line && line.order_no.length >= 8 ? line : null;
};

const linesOf = (entries: Json[]) =>
  Object.values(Object.groupBy(entries, ({ ordNo }) => digits(ordNo))).flatMap(order =>
    withOwnKeys(order!.map(thPick).filter(line => line !== null)),
  );

const toEnd = () => scrollTo(0, document.documentElement.scrollHeight);

const read = async (run: Run): Promise<CollectFailure | null> => {
  const url = await findOrders(run);
  if (typeof url !== 'string') return url;
  const answers = await run.hear(KINDS, { block: false });
  const pageAfter = async (page: number, limit?: number) => {
    const find = () => answers.all.map(({ json }) => pageIn(json)).find(one => one.page > page);
    await run.until(() => find() !== undefined, limit);
    return find();
  };

  await run.go(url);
  let seen = await pageAfter(-1);
  if (!seen) return run.nothing();
  for (let turn = 0; seen && turn < MAX_PAGES; turn++) {
    run.take(linesOf(seen.lines));
    run.report(0, 0, { pct: Math.min(95, 20 + 10 * turn) });
    const { page, pages }: { page: number; pages: number } = seen;
    if ((await run.isDone()) || page + 1 >= pages) break;
    await run.pause();
    await run.look(inPage(toEnd), 2000);
    seen = await pageAfter(page, NEXT_MS);
    if (!seen) run.partial = true;
  }
  return null;
};

export const collectThehyundai = collector('thehyundai', read);
