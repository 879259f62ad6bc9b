/** Crocs and Puma share a platform: Crocs shows the lines of all orders on one page, Puma on the page of each. */
import { uptime } from '../../../core/clock.ts';
import { inPage } from '../../../core/page-script.ts';
import { type CollectFailure, collector, type Run } from '../frame.ts';
import { type ErpOrderRow, orderLine, withOwnKeys, won } from '../line-format.ts';
import { openOrders } from '../opened.ts';
import { payTotals } from '../paid.ts';

const ROUTE = '/on/demandware.store/Sites-';
const SFCC = {
  crocs: { brand: '크록스', url: `https://www.crocs.co.kr${ROUTE}crocs_kr-Site/ko_KR/Order-History` },
  puma: { brand: '푸마', url: 'https://kr.puma.com/kr/ko/account/order-history' },
};
/** An order's number stands between these; the end is unseen. */
const PUMA_ORDER = [
  `https://kr.puma.com${ROUTE}KR-Site/ko_KR/Order-Details?orderID=`,
  '&orderFilter=6',
] as const;
const MOST_ORDERS = 40;
/** A page may say that there is nothing before it has looked. */
const EMPTY_MS = 5000;
const NO_ORDER = '푸마 주문 상세를 읽지 못했어요.';

/** Unseen: what an order and its lines look like on either page. */
const MARKS = {
  order: '[data-order-no]',
  link: 'a[href*="orderID="]',
  item: '[data-line-item]',
  name: '.item-name',
  size: '.item-size',
  qty: '.item-quantity',
  price: '.item-price',
  state: '.order-status',
  total: '.order-total',
  date: '.order-date',
  nothing: '주문 내역이 없',
};

/** In the page of either shop. */
const readOrders = (marks: typeof MARKS) => {
  const textOf = (within: Element, mark: string) =>
    (within.querySelector(mark)?.textContent ?? '').replace(/\s+/g, ' ').trim();
  const lines = [...document.querySelectorAll<HTMLElement>(marks.order)].flatMap(order =>
    [...order.querySelectorAll<HTMLElement>(marks.item)].map((item, at) => ({
      no: order.dataset.orderNo ?? '',
      day: /\d{4}[.-]\d{2}[.-]\d{2}/.exec(textOf(order, marks.date))?.[0].replaceAll('.', '-') ?? '',
      total: textOf(order, marks.total),
      state: textOf(item, marks.state) || textOf(order, marks.state),
      seq: item.dataset.lineItem || String(at + 1),
      code: item.dataset.style ?? '',
      name: textOf(item, marks.name),
      size: textOf(item, marks.size),
      qty: textOf(item, marks.qty).replace(/\D/g, ''),
      price: textOf(item, marks.price),
      thumb: item.querySelector('img')?.src ?? '',
    })),
  );
  const ids = [...document.querySelectorAll<HTMLAnchorElement>(marks.link)].flatMap(
    ({ href }) => new URL(href).searchParams.get('orderID') ?? [],
  );
  return {
    lines,
    ids: [...new Set(ids)],
    /** It says so, or shows an order that has lost all its lines. */
    isEmpty:
      (document.body?.innerText ?? '').includes(marks.nothing) ||
      (document.readyState === 'complete' && document.querySelector(marks.order) !== null),
    isLogin: /login/i.test(location.pathname) || document.querySelector('input[type=password]') !== null,
  };
};
type Line = ReturnType<typeof readOrders>['lines'][number];

/** Puma writes an underscore where the markets have a hyphen. */
const modelOf = (code: string) => {
  const model = code.replace('_', '-').toUpperCase();
  return /^[A-Z\d-]{5,20}$/.test(model) ? model : '';
};

/** The price is that of one piece. */
const linePick = (brand: string, line: Line): ErpOrderRow | null => {
  const qty = Number(line.qty) || 1;
  return orderLine({
    order_no: line.no.replace(/[^A-Za-z\d]/g, ''),
    option_no: `${line.no}-${line.seq}`,
    ordered_at: line.day,
    state_text: line.state,
    brand,
    goods_name: line.name,
    option: line.size,
    qty,
    amount: (won(line.price) ?? 0) * qty,
    thumb: line.thumb.startsWith('https://') ? line.thumb.split('?')[0] : '',
    model_hint: modelOf(line.code),
  });
};

export const sfccRows = (shop: keyof typeof SFCC, lines: Line[]): ErpOrderRow[] =>
  Object.values(Object.groupBy(lines, ({ no }) => no)).flatMap(order =>
    withOwnKeys(order!.map(line => linePick(SFCC[shop].brand, line)).filter(line => line !== null)),
  );

const totalsOf = (lines: Line[]) =>
  new Map(lines.map(({ no, total }) => [no.replace(/[^A-Za-z\d]/g, ''), won(total) ?? 0]));

/** What the page holds when it has built its list; nothing when it never does. */
const readWhen = (run: Run, isThere: (seen: ReturnType<typeof readOrders>) => boolean) => {
  const opened = uptime();
  return run.within(async () => {
    const seen = await run.look(inPage(readOrders, MARKS), 5000);
    const isOver = seen?.isLogin || (seen?.isEmpty && uptime() - opened > EMPTY_MS);
    return seen && (isOver || isThere(seen)) ? seen : null;
  });
};

const readCrocs = async (run: Run): Promise<CollectFailure | null> => {
  await run.open(SFCC.crocs.url, `${MARKS.order}, input[type=password], main`);
  const seen = await readWhen(run, ({ lines }) => lines.length > 0);
  if (!seen || seen.isLogin) return run.nothing({ asksLogin: seen?.isLogin });
  run.take(sfccRows('crocs', seen.lines));
  payTotals(run, totalsOf(seen.lines));
  run.report(0, 0, { pct: 99 });
  return null;
};

const readPuma = async (run: Run): Promise<CollectFailure | null> => {
  await run.open(SFCC.puma.url, `${MARKS.link}, input[type=password], main`);
  const list = await readWhen(run, ({ ids }) => ids.length > 0);
  if (!list || list.isLogin) return run.nothing({ asksLogin: list?.isLogin });
  return openOrders(run, list.ids, MOST_ORDERS, NO_ORDER, async id => {
    await run.open(PUMA_ORDER.join(encodeURIComponent(id)), `${MARKS.order}, input[type=password]`);
    const order = await readWhen(run, ({ lines }) => lines.length > 0);
    if (order?.isLogin) return run.nothing({ asksLogin: true });
    if (!order) return undefined;
    run.take(sfccRows('puma', order.lines));
    payTotals(run, totalsOf(order.lines));
    return true;
  });
};

/** By the shop's key. */
export const collectSfcc = { crocs: collector('crocs', readCrocs), puma: collector('puma', readPuma) };
