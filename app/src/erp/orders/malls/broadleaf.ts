/** The North Face and Vans, two shops on one platform, show all orders of a period on one page. */
import { today, uptime } from '../../../core/clock.ts';
import { inPage } from '../../../core/page-script.ts';
import { type CollectFailure, collector, type Run } from '../frame.ts';
import { digits, type ErpOrderRow, orderLine, withOwnKeys, won } from '../line-format.ts';
import { payTotals } from '../paid.ts';

/** The North Face tells what was paid for an order nowhere that is known. */
const SHOPS = {
  northface: {
    list: 'https://www.thenorthfacekorea.co.kr/account/orders?fgType=PHYSICAL_SHIP',
    brand: '노스페이스',
    model: /^[A-Z\d]{5,15}$/,
    hasTotals: false,
  },
  vans: {
    list: 'https://www.vans.co.kr/account/orders',
    brand: '반스',
    model: /^[A-Z\d]{8,15}$/,
    hasTotals: true,
  },
};
type Shop = keyof typeof SHOPS;

/** Dates are written `20260305`. */
const KEYS = { start: 'stdDate', end: 'endDate' };
const KIND = { dateType: 'detail' };
const YEARS = 3;
/** A page may say that there is nothing before it has looked. */
const EMPTY_MS = 3500;

/** Those of Vans; at The North Face unseen. */
const MARKS = {
  order: '.customer-order',
  item: '[data-order-item]',
  id: 'input[name=orderItemId]',
  qty: 'input[name=quantity]',
  name: '.product-name',
  link: '.product-name a',
  options: '.product-options .opt',
  sale: '.product-price .sale',
  price: '.product-price .price',
  nothing: '주문내역이 없',
  states: [
    ...['결제완료', '배송준비중', '상품배송중', '배송중', '배송완료', '구매확정'],
    ...['주문취소', '취소완료', '반품완료', '교환완료', '반품신청', '취소신청'],
  ],
};

/** In the page. An item may have a state of its own; else the order's holds for it. */
const readOrders = (marks: typeof MARKS) => {
  const textOf = (element: Element | null | undefined) =>
    (element?.textContent ?? '').replace(/\s+/g, ' ').trim();
  const fieldOf = (item: Element, mark: string) => item.querySelector<HTMLInputElement>(mark)?.value ?? '';
  // Only elements without children whose whole text is a known state count. A container would hold
  // other words too, and `배송중` must not be found within `상품배송중`.
  const stateIn = (part: Element) =>
    textOf(
      [...part.querySelectorAll('*')].find(
        one => !one.childElementCount && marks.states.includes(textOf(one)),
      ),
    );
  const rows = [...document.querySelectorAll(marks.order)].flatMap(order => {
    const text = textOf(order);
    const no = /주문번호\s*:?\s*(\d{10,30})/.exec(text)?.[1] ?? '';
    // `2026. 3. 5` is matched too; month and day are padded below to give `2026-03-05`.
    const date = /(\d{4})\.\s*(\d{1,2})\.\s*(\d{1,2})/.exec(text);
    const [, year = '', month = '', day = ''] = date ?? [];
    // Takes the first sum behind the start of the date, such as `129,000원`. It needs a thousands
    // comma or at least four digits, so `500원` is passed over.
    const total = /(\d{1,3}(?:,\d{3})+|\d{4,9})\s*원/.exec(text.slice((date?.index ?? 0) + 1))?.[1] ?? '';
    return [...order.querySelectorAll(marks.item)].map(item => {
      // Where the name holds no link, any link of the item to a product will do, as it is needed
      // only for the code in its address.
      const link =
        item.querySelector<HTMLAnchorElement>(marks.link) ??
        [...item.querySelectorAll('a')].find(({ href }) => /\/PRODUCT\//i.test(href));
      // Of several options the last is taken, and a sale price goes before the regular one. A
      // missing quantity becomes 1.
      return {
        no,
        day: date ? `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}` : '',
        total,
        state: stateIn(item) || stateIn(order),
        id: fieldOf(item, marks.id),
        qty: fieldOf(item, marks.qty) || '1',
        name: textOf(item.querySelector(marks.name)),
        code: /\/PRODUCT\/([A-Za-z\d]{5,20})/i.exec(link?.href ?? '')?.[1] ?? '',
        option: textOf([...item.querySelectorAll(marks.options)].at(-1)),
        price: textOf(item.querySelector(marks.sale)) || textOf(item.querySelector(marks.price)),
        thumb: item.querySelector('img')?.src ?? '',
      };
    });
  });
  // `hasList` is true for orders as well as for the words that there are none, so the caller must
  // look at `rows` to tell these apart.
  return {
    rows,
    hasList:
      document.querySelector(marks.order) !== null ||
      (document.body?.innerText ?? '').includes(marks.nothing),
    isLogin: /\/login/i.test(location.pathname) || document.querySelector('input[type=password]') !== null,
  };
};
type Row = ReturnType<typeof readOrders>['rows'][number];

const pickAt = (shop: Shop, row: Row): ErpOrderRow | null => {
  const { brand, model } = SHOPS[shop];
  const qty = Number(digits(row.qty)) || 1;
  // The price is taken as that of one piece: `59,000원` and 2 pieces give 118,000. The code counts
  // as a model only if all of it fits the shop's pattern, which is written in capitals, hence the
  // conversion. An item without an id falls back on its order's number.
  const line = orderLine({
    order_no: digits(row.no),
    option_no: digits(row.id || row.no),
    ordered_at: row.day,
    state_text: row.state,
    brand,
    goods_name: row.name,
    option: row.option,
    qty,
    amount: (won(row.price) ?? 0) * qty,
    thumb: row.thumb.startsWith('https://') ? row.thumb.split('?')[0] : '',
    model_hint: model.exec(row.code.toUpperCase())?.[0],
  });
  // Drops a row whose order number wasn't found, as that leaves no digits here.
  return line && line.order_no.length >= 8 ? line : null;
};

/** Vans is asked for three years, The North Face for what it shows by itself. */
const addressOf = (shop: Shop) => {
  const { list } = SHOPS[shop];
  if (shop === 'northface') return list;
  // The Swedish locale writes `2026-03-05`, of which the digits are `20260305`. Unlike
  // `toISOString`, it keeps to the local day.
  const written = (date: Date) => digits(date.toLocaleDateString('sv-SE'));
  const start = today();
  start.setFullYear(start.getFullYear() - YEARS);
  const query = new URLSearchParams({ [KEYS.start]: written(start), [KEYS.end]: written(today()), ...KIND });
  return `${list}?${query}`;
};

/**
 * Makes the reading for one shop: open the single page, wait until it has settled, group its rows
 * by order and hand over their lines. The shops differ here in address, patterns and whether sums
 * are shared out.
 */
const reader =
  (shop: Shop) =>
  async (run: Run): Promise<CollectFailure | null> => {
    await run.open(addressOf(shop), 'body');
    const script = inPage(readOrders, MARKS);
    // Taken once the page is open, so `EMPTY_MS` doesn't include the time it took to open.
    const opened = uptime();
    // A login or a first row ends the wait at once. An empty list is believed only after 3.5
    // seconds, since orders may still appear.
    const seen = await run.within(async () => {
      const answer = await run.look(script, 5000);
      return answer &&
        (answer.isLogin || answer.rows.length || (answer.hasList && uptime() - opened > EMPTY_MS))
        ? answer
        : null;
    });
    if (!seen || seen.isLogin) return run.nothing({ asksLogin: seen !== undefined });

    // Rows of one order carry the same sum, so writing it repeatedly does no harm. The key goes
    // through `digits` just as `order_no` does in `pickAt`, else the two wouldn't meet.
    const totals = new Map(seen.rows.map(({ no, total }) => [digits(no), won(total) ?? 0]));
    // Grouped so that `withOwnKeys` gets the lines of one order at a time; items without an id
    // share their order's number as key until then.
    const orders = Object.values(Object.groupBy(seen.rows, ({ no }) => no));
    run.take(
      orders.flatMap(order =>
        withOwnKeys(order!.map(row => pickAt(shop, row)).filter(line => line !== null)),
      ),
    );
    // Comes after `take`, as it works on the lines of the run. Without totals, the amounts stay at
    // price times pieces.
    if (SHOPS[shop].hasTotals) payTotals(run, totals);
    run.report(0, 0, { pct: 99 });
    return null;
  };

export const collectNorthface = collector('northface', reader('northface'));
export const collectVans = collector('vans', reader('vans'));
