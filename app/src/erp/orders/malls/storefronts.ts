/** Crocs and Puma share a platform: Crocs shows the lines of all orders on one page, Puma on the page of each. */
import { uptime } from '../../../core/clock.ts';
import { inPage } from '../../../core/page-script.ts';
import { type CollectFailure, collector, type Run } from '../frame.ts';
import { day, type ErpOrderRow, orderLine, withOwnKeys, won } from '../line-format.ts';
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

/** Unseen: what an order and its lines look like on either page. The platform's own names stand last; both shops may have others. */
const MARKS = {
  link: 'a[href*="orderID="]',
  no: '.order-number',
  date: '.order-date',
  total: '.order-total, .grand-total-sum',
  state: '.order-status',
  item: '[data-line-item], .product-line-item',
  name: '.item-name, .line-item-name',
  size: '.item-size, .line-item-attributes',
  qty: '수량\\s*:?\\s*(\\d+)',
  price: '₩\\s*[\\d,]+|[\\d,]+\\s*원',
  nothing: '주문 내역이 없',
};

/** In the page of either shop. */
const readOrders = (marks: typeof MARKS) => {
  const textsOf = (within: Element, mark: string) =>
    [...within.querySelectorAll(mark)].map(({ textContent }) => textContent.replace(/\s+/g, ' ').trim());
  /** Each on a line of its own: a count may stand beside a price. */
  const partsOf = (item: Element) => {
    const texts = document.createTreeWalker(item, NodeFilter.SHOW_TEXT);
    const parts: string[] = [];
    while (texts.nextNode()) parts.push(texts.currentNode.textContent ?? '');
    return parts.join('\n');
  };
  /** What belongs to all of an order says the same wherever it stands around its lines. */
  const oneIn = (order: Element, mark: string) => {
    const [text = '', ...others] = new Set(textsOf(order, mark));
    return others.length ? '' : text;
  };
  const orderOf = (item: Element) => {
    let box = item.parentElement;
    while (box?.parentElement && !box.querySelector(marks.date)) box = box.parentElement;
    return box!;
  };
  const items = [...document.querySelectorAll<HTMLElement>(marks.item)].filter(
    item => !item.parentElement!.closest(marks.item),
  );
  const orders = Map.groupBy(items, orderOf);
  const lines = [...orders].flatMap(([order, own]) =>
    own.map((item, at) => {
      const text = partsOf(item);
      const sizes = textsOf(item, marks.size);
      return {
        no: /[A-Za-z]*\d[\w-]{3,}/.exec(oneIn(order, marks.no))?.[0] ?? '',
        day: oneIn(order, marks.date),
        total: oneIn(order, marks.total),
        state: textsOf(item, marks.state)[0] || oneIn(order, marks.state),
        seq: item.dataset.lineItem || String(at + 1),
        code: item.dataset.style ?? '',
        name: textsOf(item, marks.name)[0] ?? '',
        size: (sizes.find(size => /사이즈|size/i.test(size)) ?? sizes.at(-1) ?? '').replace(/^[^:]*:\s*/, ''),
        qty: new RegExp(marks.qty).exec(text)?.[1] ?? '',
        prices: [...(text.match(new RegExp(marks.price, 'g')) ?? [])],
        thumb: item.querySelector('img')?.src ?? '',
      };
    }),
  );
  const ids = [...document.querySelectorAll<HTMLAnchorElement>(marks.link)].flatMap(
    ({ href }) => new URL(href).searchParams.get('orderID') ?? [],
  );
  return {
    lines,
    ids: [...new Set(ids)],
    saysNothing: (document.body?.innerText ?? '').includes(marks.nothing),
    /** It may have lost all its lines. */
    hasOrder: document.readyState === 'complete' && document.querySelector(marks.date) !== null,
    isLogin: /login/i.test(location.pathname) || document.querySelector('input[type=password]') !== null,
  };
};
type Seen = ReturnType<typeof readOrders>;
type Line = Seen['lines'][number];

/** Puma writes an underscore where the markets have a hyphen. */
const modelOf = (code: string) => {
  const model = code.replace('_', '-').toUpperCase();
  return /^[A-Z\d-]{5,20}$/.test(model) ? model : '';
};

/** The last price is that of one piece, unless it is that of all: then one piece has its own before it. */
const amountOf = (prices: number[], qty: number) => {
  const last = prices.at(-1) ?? 0;
  return prices.some(price => price * qty === last) ? last : last * qty;
};

const linePick = (brand: string, line: Line): ErpOrderRow | null => {
  const qty = Number(line.qty) || 1;
  return orderLine({
    order_no: line.no.replace(/[^A-Za-z\d]/g, ''),
    option_no: `${line.no}-${line.seq}`,
    ordered_at: day(line.day),
    state_text: line.state,
    brand,
    goods_name: line.name,
    option: line.size,
    qty,
    amount: amountOf(
      line.prices.map(price => won(price) ?? 0),
      qty,
    ),
    thumb: line.thumb.startsWith('https://') ? line.thumb.split('?')[0] : '',
    model_hint: modelOf(line.code),
  });
};

const sfccRows = (shop: keyof typeof SFCC, lines: Line[]): ErpOrderRow[] =>
  Object.values(Object.groupBy(lines, ({ no }) => no)).flatMap(order =>
    withOwnKeys(order!.map(line => linePick(SFCC[shop].brand, line)).filter(line => line !== null)),
  );

const totalsOf = (lines: Line[]) =>
  new Map(lines.map(({ no, total }) => [no.replace(/[^A-Za-z\d]/g, ''), won(total) ?? 0]));

/** What the page holds when it has built its list; nothing when it never does. */
const readWhen = (
  run: Run,
  isThere: (seen: Seen) => boolean,
  isEmpty = ({ saysNothing, hasOrder }: Seen) => saysNothing || hasOrder,
) => {
  const opened = uptime();
  return run.within(async () => {
    const seen = await run.look(inPage(readOrders, MARKS), 5000);
    const isOver = seen?.isLogin || (seen && isEmpty(seen) && uptime() - opened > EMPTY_MS);
    return seen && (isOver || isThere(seen)) ? seen : null;
  });
};

const readCrocs = async (run: Run): Promise<CollectFailure | null> => {
  await run.open(SFCC.crocs.url, `${MARKS.item}, ${MARKS.date}, input[type=password], main`);
  const seen = await readWhen(run, ({ lines }) => lines.length > 0);
  if (!seen || seen.isLogin) return run.nothing({ asksLogin: seen?.isLogin });
  await run.weigh({ rows: seen.lines });
  run.take(sfccRows('crocs', seen.lines));
  payTotals(run, totalsOf(seen.lines));
  run.report(0, 0, { pct: 99 });
  return null;
};

const readPuma = async (run: Run): Promise<CollectFailure | null> => {
  await run.open(SFCC.puma.url, `${MARKS.link}, input[type=password], main`);
  const list = await readWhen(
    run,
    ({ ids }) => ids.length > 0,
    ({ saysNothing }) => saysNothing,
  );
  if (!list || list.isLogin) return run.nothing({ asksLogin: list?.isLogin });
  return openOrders(run, list.ids, MOST_ORDERS, NO_ORDER, async id => {
    await run.open(
      PUMA_ORDER.join(encodeURIComponent(id)),
      `${MARKS.item}, ${MARKS.date}, input[type=password]`,
    );
    const order = await readWhen(run, ({ lines }) => lines.length > 0);
    if (order?.isLogin) return run.nothing({ asksLogin: true });
    if (!order) return undefined;
    // Its page may name no number.
    const lines = order.lines.map(line => ({ ...line, no: line.no || id }));
    run.take(sfccRows('puma', lines));
    payTotals(run, totalsOf(lines));
    return true;
  });
};

/** By the shop's key. */
export const collectSfcc = { crocs: collector('crocs', readCrocs), puma: collector('puma', readPuma) };
