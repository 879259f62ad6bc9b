/** What the user has sold and offers on POIZON, as the seller portal's own pages ask for it. */
import type { Page } from '../../../shell/types.ts';
import { SITES } from '../../contract/sites.ts';
import { sleep, uptime } from '../core/clock.ts';
import { POIZON_SELLER, SHOP } from '../core/embedded-views.ts';
import { hearAnswers } from '../core/page-answers.ts';
import { inPage } from '../core/page-script.ts';
import { evNow, go, netOn } from './fast-load.ts';
import { hiddenPage, pause } from './orders/frame.ts';
import { asksOf, type Kind, listOf, type PoizonAsk, type PoizonSale, saleOf } from './poizon-answers.ts';
import type { SellerAccount } from './poizon-orders.ts';

const PORTAL = 'https://seller.poizon.com';
const MEMBERS = '/main/';
const SALES_PAGE = '/main/orders/management';
const answerOf = (call: string) => new RegExp(`^${PORTAL}/api/v1/h5/gw/${call}`.replaceAll('.', '\\.'));
const SALES = { sales: answerOf('intl-order/intl/order/merchant/orderPageList') };
const ASKS = { asks: answerOf('adapter/pc/bidding/query/independent/list') };

const ASK_PAGES: [kind: Kind, path: string][] = [
  ['normal', '/main/spot/bid'],
  ['storage', '/main/consign/bid'],
  ['defect', '/main/defect/bid'], // unseen
];

/** Of a list; those of sales are unseen. */
const F = { sales: 'list', total: 'total', page: 'pageNum' };
/** In the page: its pager. */
const PAGER = '.ant-pagination-item';

const MAX_PAGES = 30;
const POLL_MS = 150;
const GAP_MS = 2000;
const FIRST_SALES_MS = 20_000;
const FIRST_ASKS_MS = 12_000;
const NEXT_MS = 10_000;
/** The portal may lead through another page at first. */
const AWAY_MS = 5000;

export type Failure = { ok: false; message: string; login?: boolean };

export const words = {
  salesBusy: '이미 POIZON 주문을 읽고 있어요.',
  asksBusy: '이미 POIZON 입찰 목록을 읽고 있어요.',
  login: 'POIZON 판매자센터 로그인이 풀려 있어요.',
  unread: 'POIZON 주문 목록을 읽지 못했어요. 잠시 뒤 다시 눌러 주세요.',
};

// ---- the portal's pages ---------------------------------------------------------------------------------

const turnTo = (pager: string, page: number) => {
  const entry = [...document.querySelectorAll<HTMLElement>(pager)].find(
    one => one.textContent?.trim() === String(page),
  );
  entry?.scrollIntoView({ block: 'center' });
  (entry?.querySelector<HTMLElement>('a, button') ?? entry)?.click();
  return entry !== undefined;
};

/** In the page, for developers: what it has instead of the number that was wanted. */
const pagerSeen = (pager: string) => ({
  path: location.pathname,
  entries: [...document.querySelectorAll(pager)].map(({ textContent }) => textContent),
  around: document.querySelector('[class*="pagination"]')?.textContent?.slice(0, 200),
});

/** Works in a page of that account, and closes it whatever happens. */
const inPortal = async <T>(account: SellerAccount, work: (portal: Portal) => Promise<T>): Promise<T> => {
  const page = hiddenPage(account === 'partner' ? POIZON_SELLER : SHOP, SITES.poizon.hosts);
  try {
    return await work(new Portal(page));
  } finally {
    page.close().catch(() => {});
  }
};

class Portal {
  readonly page: Page;
  #status = 0;
  /** Since when it has shown another page, or an error. */
  #awayAt = 0;

  constructor(page: Page) {
    this.page = page;
    page.on('navigated', ({ url, status }) => {
      this.#status = status;
      this.#awayAt = status >= 400 || !url.startsWith(PORTAL + MEMBERS) ? uptime() : 0;
    });
  }

  hear = async <Kind extends string>(kinds: Record<Kind, RegExp>) =>
    hearAnswers(await netOn(this.page), kinds);

  open(path: string) {
    this.#status = 0;
    this.#awayAt = 0;
    go(this.page, PORTAL + path);
  }

  async until(happened: () => boolean | Promise<boolean | undefined>, limit: number) {
    const isAway = () => this.#awayAt > 0 && uptime() - this.#awayAt > AWAY_MS;
    for (const end = uptime() + limit; uptime() < end && this.page.alive && !isAway(); await sleep(POLL_MS)) {
      if (await happened()) return true;
    }
    return false;
  }

  /** Presses the number of a page, and waits until it has come. */
  async turn(page: number, hasCome: () => boolean) {
    const isPressed = await this.until(() => evNow(this.page, inPage(turnTo, PAGER, page), 2000), NEXT_MS);
    return isPressed && (await this.until(hasCome, NEXT_MS));
  }

  /** For the log: why a page did not come. */
  pager = async () => JSON.stringify(await evNow(this.page, inPage(pagerSeen, PAGER), 2000));

  /** A portal that answers sends strangers to its front door, or to another site; one that fails says nothing about the login. */
  async isLoggedOut() {
    const url = await evNow(
      this.page,
      inPage(() => location.href),
      2000,
    );
    const { protocol, href = '' } = URL.parse(url ?? '') ?? {};
    const isWhole = protocol === 'https:' && this.#status >= 200 && this.#status < 400;
    return isWhole && !href.startsWith(PORTAL + MEMBERS);
  }
}

// ---- sales ----------------------------------------------------------------------------------------------

export interface SalesProgress {
  pages: number;
  orders: number;
  total: number | null;
}
export interface SalesCallbacks {
  onProgress?: (progress: SalesProgress) => void;
  /** Given the sales of a page; true when older ones need no reading. */
  onBatch?: (sales: PoizonSale[]) => boolean;
}
export type Sales =
  { ok: true; orders: PoizonSale[]; total: number | null; pages: number; stopped: boolean } | Failure;

let readsSales = false;
let readsAsks = false;

const readSales = async (portal: Portal, { onProgress, onBatch }: SalesCallbacks): Promise<Sales> => {
  const sales = new Map<string, PoizonSale>();
  const started = uptime();
  let [pages, stopped] = [0, false];
  let total: number | null = null;

  const answers = await portal.hear(SALES);
  answers.onAnswer = ({ json }) => {
    const list = json.data?.pageOrderList;
    if (!Array.isArray(list?.[F.sales])) return;
    if (typeof list[F.total] === 'number') total = list[F.total];
    const found: PoizonSale[] = listOf(list[F.sales])
      .map(saleOf)
      .filter(sale => sale !== null);
    const before = sales.size;
    for (const sale of found) sales.set(sale.ref, sale);
    // The portal may answer for a page twice.
    if (pages && sales.size === before) return;
    if (found.length && onBatch?.(found)) stopped = true;
    pages++;
    onProgress?.({ pages, orders: sales.size, total });
  };

  portal.open(SALES_PAGE);
  if (!(await portal.until(() => pages > 0, FIRST_SALES_MS))) {
    const login = await portal.isLoggedOut();
    return { ok: false, login, message: login ? words.login : words.unread };
  }
  const firstMs = uptime() - started;
  for (let page = 2; page <= MAX_PAGES && !stopped && (total === null || sales.size < total); page++) {
    await pause(GAP_MS);
    const before = pages;
    if (await portal.turn(page, () => pages > before)) continue;
    const lack = `page ${page} of the sales did not come; ${sales.size} of ${total} are read`;
    console.warn(`poizon: ${lack}`, await portal.pager());
    break;
  }
  const ended = { pages, rows: sales.size, total, stopped, firstMs, ms: uptime() - started };
  console.log('[poizon] sales', JSON.stringify(ended));
  return { ok: true, orders: [...sales.values()], total, pages, stopped };
};

/** The newest first. */
export const collectSales = async (
  account: SellerAccount,
  callbacks: SalesCallbacks = {},
): Promise<Sales> => {
  if (readsSales) return { ok: false, message: words.salesBusy };
  readsSales = true;
  try {
    return await inPortal(account, portal => readSales(portal, callbacks));
  } finally {
    readsSales = false;
  }
};

// ---- asks -----------------------------------------------------------------------------------------------

export type Asks =
  | {
      ok: true;
      listings: PoizonAsk[];
      /** No page is missing. */
      complete: boolean;
    }
  | Failure;

const readAsks = async (portal: Portal, onProgress: (page: string) => void): Promise<Asks> => {
  const listings: PoizonAsk[] = [];
  let complete = true;
  let kind: Kind = 'normal';
  let seen = new Set<number>();
  let pages = 0;
  const started = uptime();
  /** When each list was read. */
  const times: number[] = [];
  let heard = 0;

  const answers = await portal.hear(ASKS);
  answers.onAnswer = ({ json }) => {
    const data = json.data ?? {};
    const page = Number(data[F.page]) || 1;
    if (seen.has(page)) return;
    seen.add(page);
    heard++;
    pages = Math.min(MAX_PAGES, Math.max(0, Number(data.pages) || 0));
    for (const entry of listOf(data.contents)) listings.push(...asksOf(entry, kind));
  };

  for (const [at, [next, path]] of ASK_PAGES.entries()) {
    if (at) await pause(GAP_MS);
    [kind, seen, pages] = [next, new Set(), 0];
    const name = path.replace(MEMBERS, '');
    onProgress(name);
    portal.open(path);
    if (!(await portal.until(() => seen.size > 0, FIRST_ASKS_MS))) {
      if (await portal.isLoggedOut()) return { ok: false, login: true, message: words.login };
      complete = false;
    }
    while (seen.size && seen.size < pages) {
      await pause(GAP_MS);
      const before = seen.size;
      if (!(await portal.turn(before + 1, () => seen.size > before))) {
        const lack = `page ${before + 1} of ${pages} of ${path} did not come`;
        console.warn(`poizon: ${lack}`, await portal.pager());
        complete = false;
        break;
      }
      onProgress(`${name} ${seen.size}/${pages}쪽`);
    }
    times.push(uptime() - started);
  }
  const ended = { pages: heard, rows: listings.length, complete, times, ms: uptime() - started };
  console.log('[poizon] asks', JSON.stringify(ended));
  return { ok: true, listings, complete };
};

/** What the user offers now, from all three lists. */
export const collectAsks = async (
  account: SellerAccount,
  onProgress: (page: string) => void = () => {},
): Promise<Asks> => {
  if (readsAsks) return { ok: false, message: words.asksBusy };
  readsAsks = true;
  try {
    return await inPortal(account, portal => readAsks(portal, onProgress));
  } finally {
    readsAsks = false;
  }
};
