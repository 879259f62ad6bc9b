/** Gmarket's page asks for five payments at a time, each with its orders; a payment's own page tells what was paid. */
import type { Json } from '../../../mall/index.ts';
import { type CollectFailure, collector, type Run } from '../frame.ts';
import { dayInKorea, digits, type ErpOrderRow, listIn, orderLine, text, won } from '../line-format.ts';
import { readPeriods } from '../listing.ts';
import { withoutShipping } from '../paid.ts';
import { yearsBack } from '../periods.ts';

/**
 * The `view` pattern below ends right after the payment's number, so the number is the last part
 * of the address; paidFor relies on that with `endsWith`.
 */
const BASE = 'https://my.gmarket.co.kr';
const LIST_URL = `${BASE}/ko/pc/list/all`;
const VIEW_URL = `${BASE}/ko/pc/detail/basic/`;
const KINDS = {
  list: /^https:\/\/my\.gmarket\.co\.kr\/api\/pays\/paging\?/,
  view: /^https:\/\/my\.gmarket\.co\.kr\/api\/pay-detail\/\d+$/,
};
const QUERY = { searchRangeEnum: 'All', searchKindEnum: 'All', searchWord: '' };
const KEYS = { page: 'pageNo', start: 'searchStartDate', end: 'searchEndDate' };
/** The names that only an answer would tell; unseen. */
const F = {
  brand: 'brandName',
  option: ['itemOptionValue', 'value'],
  code: 'itemOptionCode',
  price: 'orderPrice',
  amount: 'orderAmount',
  /** In a payment's answer: what was paid, and what of it was not for the goods. */
  paid: 'paymentAmount',
  shipping: 'deliveryFee',
  refund: 'refundAmount',
};
const picturesOf = (item: string) => `https://gdimg.gmarket.co.kr/${item}/still/300`;
const YEARS = 3;

/** An order with the number of its payment. */
interface Picked {
  /**
   * The number of the payment isn't part of an order line, but the order's sum can't be reached
   * without it; read moves it into a map by order number.
   */
  line: ErpOrderRow;
  pay: string;
}

const optionOf = (options: Json[]): string => {
  const valueIn = (option: Json) => text(option?.[F.option[0]!] || option?.[F.option[1]!], 80);
  // An option named as a size wins, so 색상 블랙 with 사이즈 260 gives 260. A single option is taken
  // whatever its name; several without a size are joined, as in `블랙 / 왼쪽`.
  const size =
    options.find(({ itemOptionName }) => /사이즈|size|치수/i.test(text(itemOptionName, 80))) ??
    (options.length === 1 ? options[0] : null);
  return size ? valueIn(size) : options.map(valueIn).filter(Boolean).join(' / ');
};

export const gmPick = (bundle: Json): Picked[] =>
  listIn(bundle?.orderList).flatMap((order: Json) => {
    const item = order.orderItem ?? {};
    const options: Json[] = Array.isArray(item.itemOptionList) ? item.itemOptionList : [];
    const name = text(item.itemName, 300).replace(/^(\([^)]*\)\s*)+/, '');
    // The first option's code is a hint at the model only if it has a digit, is 4 to 30 letters,
    // digits or hyphens long, and also occurs in the name, regardless of case. A shop's internal
    // code would mostly fail the last test.
    const model = text(options[0]?.[F.code], 40);
    const isModel =
      /\d/.test(model) &&
      /^[A-Za-z\d-]{4,30}$/.test(model) &&
      name.toLowerCase().includes(model.toLowerCase());
    const itemNo = digits(item.itemNo);
    const no = digits(order.orderNo);
    // An order here holds a single item, so its number serves as the line's number as well. The
    // day comes from the payment around it, which its orders share.
    const line = orderLine({
      order_no: no,
      option_no: no,
      ordered_at: dayInKorea(bundle.payDate),
      state_text: order.displayOrderStatusName,
      brand: item[F.brand],
      goods_name: name,
      option: optionOf(options),
      qty: digits(order.orderQuantity),
      amount: order[F.price]?.[F.amount],
      thumb: /^\d{5,15}$/.test(itemNo) ? picturesOf(itemNo) : '',
      model_hint: isModel ? model : '',
    });
    // Cut down to digits because paidFor builds the page's address from it and compares it with
    // the end of the answer's address.
    return line ? [{ line, pay: digits(bundle.payNo).slice(0, 20) }] : [];
  });

/** Korean midnight, as the mall's own page writes it. */
const midnight = (date: string, daysLater = 0) =>
  new Date(new Date(`${date}T00:00:00+09:00`).getTime() + daysLater * 86_400_000).toISOString();

const read = async (run: Run): Promise<CollectFailure | null> => {
  const answers = await run.hear(KINDS, { block: false });
  /** The payments of the orders. */
  const pays = new Map<string, string>();

  const failure = await readPeriods(run, yearsBack(YEARS), async ({ start, end }, page) => {
    // The end is the midnight after the last day, so that day is included: 2026-03-05 as both
    // start and end runs from 2026-03-04T15:00:00.000Z to 2026-03-05T15:00:00.000Z.
    const period = { [KEYS.start]: midnight(start), [KEYS.end]: midnight(end, 1) };
    const before = answers.all.length;
    // A late answer for another page is none for this one.
    const isAsked = (url: string) => {
      // Compared with the very string that was sent, so the start must be written the same way in
      // both. An address without a page number counts as page 1.
      const { searchParams: query } = new URL(url);
      return query.get(KEYS.start) === period[KEYS.start] && (Number(query.get(KEYS.page)) || 1) === page;
    };
    // Looks just at answers that came after this page was opened, and is called again on each
    // check, since the store grows meanwhile.
    const found = () => answers.all.slice(before).find(({ kind, url }) => kind === 'list' && isAsked(url));
    await run.go(`${LIST_URL}?${new URLSearchParams({ ...QUERY, ...period, [KEYS.page]: `${page}` })}`);
    if (!(await run.until(() => found() !== undefined))) return run.missing();
    const data: Json = found()!.json.data ?? {};
    const bundles = listIn(data.payBundleList);
    const picked = bundles.flatMap(gmPick);
    for (const { line, pay } of picked) pays.set(line.order_no, pay);
    // The pages count payments, and one payment can hold several orders. `counted` therefore names
    // the payments, so that progress towards the total isn't measured in lines.
    return {
      lines: picked.map(({ line }) => line),
      total: Number(data.totalCount) || 0,
      counted: bundles.map(({ payNo }) => String(payNo)),
    };
  });
  if (failure) return failure;

  // Null means that the sum can't be told from what is there; undefined means that the payment's
  // answer didn't come.
  const paidFor = async (orderNo: string) => {
    const pay = pays.get(orderNo);
    if (!pay) return null;
    const view = () => answers.of('view').find(({ url }) => url.endsWith(`/${pay}`));
    // Orders of one payment share its answer: the first opens the page, the others find the answer
    // already in the store.
    if (!view()) {
      await run.go(VIEW_URL + pay);
      await run.until(() => view() !== undefined);
    }
    if (!view()) return undefined;
    const orders: Json[] = view()!.json.data?.orderList ?? [];
    const order = orders.find(one => digits(one.orderNo) === orderNo);
    const line = run.lines.find(one => one.order_no === orderNo);
    const charged = won(order?.[F.paid]);
    // Checked before `order` is read further: an order missing from the answer has no charge
    // either, so it leaves here.
    if (!line || charged === null) return null;
    const shipping = won(order[F.shipping]) ?? 0;
    // A charge of 52,500 with 2,500 for shipping and no refund gives 50,000 paid for the goods;
    // missing parts count as 0, and the result never falls below 0. `recv` comes from the list's
    // line, not from this answer.
    return {
      recv: line.amount,
      paid: Math.max(0, charged - shipping - (won(order[F.refund]) ?? 0)),
      pay: withoutShipping(shipping),
    };
  };
  // `paymentOf` looks in the same map as paidFor, which is complete by now because all periods
  // have been read.
  await run.details(paidFor, { eachMs: 1000, paymentOf: orderNo => pays.get(orderNo) });
  return null;
};

export const collectGmarket = collector('gmarket', read);
