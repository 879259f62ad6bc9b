/** The Hyundai's page asks for its orders, and for more as it is scrolled. */
import type { Json } from '../../../mall/index.ts';
import { type CollectFailure, collector, type Run } from '../frame.ts';
import { digits, type ErpOrderRow, linesByOrder, listIn, orderLine, text } from '../line-format.ts';
import { growing, readToEnd } from '../listing.ts';
import { findOrders } from '../menu.ts';

/**
 * Turns the answers that the mall's order page receives into rows. read gets the address from
 * findOrders and starts to listen before it goes there, since the first answer could otherwise
 * pass unheard. After that readToEnd calls for one answer at a time; partWith finds the list and
 * its page count inside it, and thPick makes a row of each entry.
 */
const KINDS = { list: /^https:\/\/\w+\.thehyundai\.com\/proxy\/v1\/od\/mypage\/myOrderList\?/ };
const PICTURES = 'https://image.thehyundai.com/static/';
/** The names that only an answer would tell; unseen, as they are at Hmall, which belongs to the same house. */
const F = {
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

/**
 * Missing values and texts that are no plain number, such as `12,000` with its comma, become 0.
 */
const num = (value: unknown): number => Math.round(Number(value ?? Number.NaN)) || 0;

/** The first part of an object that has the field. */
const partWith = (field: string, whole: Json): Json =>
  Object.values(whole ?? {}).find(part => typeof part === 'object' && part !== null && field in part);

export const thPick = (entry: Json): ErpOrderRow | null => {
  // Takes the eight leading digits apart; where they are missing, `year` is undefined and the date
  // stays empty.
  const [, year, month, date] = /^(\d{4})(\d{2})(\d{2})/.exec(text(entry[F.at], 20)) ?? [];
  const picture = text(entry.imgPath, 400);
  const no = digits(entry.ordNo);
  // Without a paid amount the price times the count stands in: 30,000 for 2 pieces is 60,000, and
  // a missing count is reckoned as 1. Bracketed groups before the name are cut, so `(A) (B) Coat`
  // becomes `Coat`. A picture path with anything but plain path characters gives no picture.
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
  // An order number of fewer than eight digits drops the entry.
  return line && line.order_no.length >= 8 ? line : null;
};

const read = async (run: Run): Promise<CollectFailure | null> => {
  const url = await findOrders(run);
  if (typeof url !== 'string') return url;
  const answers = await run.hear(KINDS, { block: false });
  await run.go(url);
  if (!(await run.until(() => answers.all.length > 0))) return run.nothing();
  const next = growing(run, answers, 'list');
  const linesOf = linesByOrder(thPick);
  return readToEnd(run, async page => {
    const answer = await next();
    // An empty answer goes back as it is, so readToEnd gets the same value that `next` gave.
    if (!answer) return answer;
    const list = partWith('result', answer.json?.data);
    const pages = num(partWith('totalPages', list)?.totalPages);
    const lines = linesOf(listIn(list?.result));
    // Page 2 of 4 gives a share of 0.5, and page 4 is the last. A count of 0 must not get here:
    // every page would be the last one, and the share a division by zero.
    return pages ? { lines, isLast: page >= pages, share: page / pages } : { lines };
  });
};

export const collectThehyundai = collector('thehyundai', read);
