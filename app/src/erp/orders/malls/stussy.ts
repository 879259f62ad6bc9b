/** Stussy's list names orders alone; what was bought stands on the page of each. */
import { inPage } from '../../../core/page-script.ts';
import { type CollectFailure, collector, type Run } from '../frame.ts';
import { day, digits, type ErpOrderRow, orderLine, picture, text } from '../line-format.ts';
import { MOST_PAGES } from '../listing.ts';
import { openOrders } from '../opened.ts';

/**
 * Collects orders in two passes: listOrders walks the account's list and maps each order number to
 * its path, then openOrders picks numbers from that map and has openOrder visit their pages.
 * readList and readOrder run in the page and return plain data, with the selectors handed to them
 * as an argument. suPick makes rows from an order's data, and piecesOf works out the count that
 * those rows need. The map must stay in the list's order, because openOrders takes the first
 * finished number in it for the latest.
 */
const ORIGIN = 'https://kr.stussy.com';
const BRAND = '스투시';
const LIST_PATH = '/account';
/**
 * The whole path has to match: `/account?page=2` does, but with a further parameter behind it the
 * list ends there.
 */
const NEXT_PATH = /^\/account\?page=\d{1,3}$/;
/**
 * Checked before a path from the page is put behind ORIGIN; a link of another shape never gets
 * into the map.
 */
const ORDER_PATH = /^\/account\/orders\/[\da-f]{16,64}$/;
const LINKS = {
  order: 'a[href*="/account/orders/"]',
  next: 'a[href*="/account?page="]',
  /** Only a customer's own pages have it. */
  logout: 'a[href*="/account/logout"]',
};
const MARKS = {
  items: '.account-order__items',
  item: '.order-item__info',
  name: '.order-item__title',
  variant: '.order-item__variant-title',
  price: '.order-item__price',
  subtotal: '.order__subtotal',
  day: '.order__date-placed',
  paid: '.order__payment-status',
  sent: '.order__fulfillment-status',
  no: '.order-number',
};
const UNREAD = '스투시 주문 기록을 읽지 못했어요. 잠시 뒤 다시 눌러 주세요.';
/** The list comes without its orders; an empty one stays so. */
const FILL_MS = 3000;
/**
 * Used twice: listOrders stops above it, and openOrders opens no more than this many, apart from
 * one finished order.
 */
const MAX_ORDERS = 60;
/** So much of a reading is the list. */
const LIST_PCT = 30;
/** More pieces of one thing nobody buys there: the sum means something else then. */
const MAX_PIECES = 20;

/** In the page. A list leads to the page behind the one that is shown. */
const readList = (links: typeof LINKS) => {
  // Path and query without the origin, which is the form that NEXT_PATH tests and openList appends
  // to ORIGIN.
  const pathOf = (link: HTMLAnchorElement) => {
    const { pathname, search } = new URL(link.href);
    return pathname + search;
  };
  // Several links to one order fall together under its path. A link whose text has no run of four
  // digits, such as one around a picture, is passed over.
  const byPath = new Map<string, string>();
  for (const link of document.querySelectorAll<HTMLAnchorElement>(links.order)) {
    const no = /\d{4,}/.exec(link.textContent ?? '')?.[0];
    if (no) byPath.set(new URL(link.href).pathname, no);
  }
  // Without a page in the address this is 0 or NaN, and so page 1.
  const shown = Number(new URLSearchParams(location.search).get('page')) || 1;
  // `next` is the link to exactly the following page: on page 2 a path must end in `page=3`, so
  // links back or further ahead don't count. On the last page it is undefined.
  return {
    rows: [...byPath].map(([href, no]) => ({ no, href })),
    isOwn: document.querySelector(links.logout) !== null,
    next: [...document.querySelectorAll<HTMLAnchorElement>(links.next)]
      .map(pathOf)
      .find(path => path.endsWith(`page=${shown + 1}`)),
  };
};

const readOrder = (marks: typeof MARKS) => {
  const textOf = (element: Element | null | undefined) =>
    (element?.textContent ?? '').replace(/\s+/g, ' ').trim();
  /** Behind its caption. */
  const factOf = (mark: string) => {
    // The value is the last span. A lone span may be just the caption, so it gives an empty text.
    const spans = document.querySelector(mark)?.querySelectorAll('span') ?? [];
    return spans.length > 1 ? textOf(spans[spans.length - 1]) : '';
  };
  return {
    no: /\d{4,}/.exec(textOf(document.querySelector(marks.no)))?.[0] ?? '',
    hasItems: document.querySelector(marks.items) !== null,
    items: [...document.querySelectorAll(`${marks.items} ${marks.item}`)].map(item => ({
      name: textOf(item.querySelector(marks.name)),
      variant: textOf(item.querySelector(marks.variant)),
      price: textOf(item.querySelector(marks.price)),
      img: item.querySelector('img')?.getAttribute('src') ?? '',
    })),
    sub: factOf(marks.subtotal),
    day: factOf(marks.day),
    pay: factOf(marks.paid),
    ship: factOf(marks.sent),
    isLogin: location.pathname.includes('/account/login'),
  };
};
/**
 * suPick needs no `hasItems`, since openOrder has tested it before.
 */
type Order = Omit<ReturnType<typeof readOrder>, 'hasItems'>;

/** The page names prices of one piece and no counts: these follow from the sum. */
const piecesOf = (prices: number[], sub: number): number => {
  // For one item at 50,000 and a subtotal of 150,000 this gives 3. For items at 30,000 and 20,000
  // with a subtotal of 100,000 it gives 2, which then holds for both lines.
  const sum = prices.reduce((all, price) => all + price, 0);
  // Also keeps a sum of 0 from being divided by below.
  if (!sum || sub <= sum) return 1;
  if (prices.length === 1) return Math.min(MAX_PIECES, Math.round(sub / sum));
  // With several items nothing tells which was bought more than once, so only an exact multiple
  // counts: 120,000 over 50,000 leaves a rest and stays at 1.
  return sub % sum ? 1 : Math.min(MAX_PIECES, sub / sum);
};

export const suPick = (order: Order): ErpOrderRow[] => {
  // Same positions as `order.items`, which `prices[at]` below relies on.
  const prices = order.items.map(({ price }) => Number(digits(price)));
  const qty = piecesOf(prices, Number(digits(order.sub)));
  // The number of a line comes from its place on the page, counted before unusable lines drop out,
  // so the others keep theirs. A title like `Tee - Black` loses its last part, and the variant
  // `Black/L` leaves `L` as the option.
  return order.items.flatMap(({ name, variant, img }, at) => {
    const line = orderLine({
      order_no: order.no,
      option_no: `${order.no}-${at + 1}`,
      ordered_at: day(/\d{4}\/\d{1,2}\/\d{1,2}/.exec(order.day)?.[0]),
      state_text: [order.pay, order.ship].filter(Boolean).join(' · '),
      brand: BRAND,
      goods_name: name.replace(/\s+-\s+[^-]*$/, ''),
      option: text(variant, 200).split('/').filter(Boolean).at(-1),
      qty,
      amount: prices[at]! * qty,
      thumb: picture(img.split('?')[0]),
      model_hint: /\/files\/(\d{7})_/.exec(img)?.[1],
    });
    return line ? [line] : [];
  });
};

/** A page of the list, once it names its orders. */
const openList = async (run: Run, path: string) => {
  await run.open(ORIGIN + path, 'main, body');
  const look = () => run.look(inPage(readList, LINKS), 4000);
  // A list without rows counts as not there yet, so that the look is repeated until the time is
  // up.
  const filled = await run.within(async () => {
    const list = await look();
    return list?.rows.length ? list : null;
  }, FILL_MS);
  // An account without orders ends here: the last look returns the empty list with its `isOwn`,
  // which the caller needs to tell it from a page that failed.
  return filled ?? (await look());
};

/** Takes the lines of an order; nothing where its page did not come whole. */
const openOrder = async (run: Run, { no, href }: { no: string; href: string }) => {
  await run.open(ORIGIN + href, MARKS.no);
  const order = await run.look(inPage(readOrder, MARKS), 5000);
  if (order?.hasItems) {
    // The number on the order's page goes first; the one from the list fills in where the page
    // shows none.
    run.take(suPick({ ...order, no: order.no || no }));
    return true;
  }
  const failure = await run.nothing();
  // A failure ends the whole reading in openOrders, while undefined only counts this order as
  // missed and lets the next one be tried.
  return !order || order.isLogin || failure.login || failure.blocked ? failure : undefined;
};

/** All orders that the list names, as far as they matter: the latest first. */
const listOrders = async (run: Run) => {
  const orders = new Map<string, { no: string; href: string }>();
  let path = LIST_PATH;
  for (let page = 1; page <= MOST_PAGES; page++) {
    if (page > 1) await run.pause();
    const list = await openList(run, path);
    if (!list?.isOwn) {
      const failure = await run.nothing();
      return {
        failure: failure.login || failure.blocked ? failure : { ok: false as const, message: UNREAD },
      };
    }
    // A page that adds no new number ends the loop, be it empty or a repeat of the one before.
    const before = orders.size;
    for (const row of list.rows) if (ORDER_PATH.test(row.href)) orders.set(row.no, row);
    // Page 1 reports 10, page 5 reaches 30, and later pages stay there.
    run.report(0, 0, { orders: orders.size, pct: Math.min(LIST_PCT, 5 + page * 5) });
    const standings = [...orders.keys()].map(run.standing);
    // One finished order is enough to stop, as those behind it are older; not so when the run
    // reads on or has a `since`.
    const hasAll = !run.readsOn && !run.since && standings.includes('done');
    // Needs one more than the limit: with 61 due, openOrders sees that some are left over and
    // marks the run as partial.
    const hasEnough = standings.filter(standing => standing === 'due').length > MAX_ORDERS;
    if (hasAll || hasEnough || orders.size === before || !NEXT_PATH.test(list.next ?? '')) break;
    path = list.next!;
  }
  return { orders };
};

const read = async (run: Run): Promise<CollectFailure | null> => {
  const { orders, failure } = await listOrders(run);
  if (failure) return failure;
  // The numbers are the map's own keys, so the lookup in the callback always finds its order.
  return openOrders(
    run,
    [...orders.keys()],
    MAX_ORDERS,
    UNREAD,
    no => openOrder(run, orders.get(no)!),
    LIST_PCT,
  );
};

export const collectStussy = collector('stussy', read);
