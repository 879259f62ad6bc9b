/** What the user has sold and offers on POIZON, as the seller portal's own pages ask for it. */
import type { Page } from '../../../shell/types.ts';
import { SITES } from '../../contract/sites.ts';
import { sleep, uptime } from '../core/clock.ts';
import { POIZON_SELLER, SHOP } from '../core/embedded-views.ts';
import { hearAnswers } from '../core/page-answers.ts';
import { inPage } from '../core/page-script.ts';
import type { Json } from '../mall/index.ts';
import { evNow, go, netOn } from './fast-load.ts';
import { hiddenPage, pause } from './orders/frame.ts';
import { text } from './orders/line-format.ts';
import type { PoizonOrder, SellerAccount } from './poizon-orders.ts';

const PORTAL = 'https://seller.poizon.com';
const MEMBERS = '/main/';
const SALES_PAGE = '/main/orders/management';
const answerOf = (call: string) => new RegExp(`^${PORTAL}/api/v1/h5/gw/${call}`.replaceAll('.', '\\.'));
const SALES = { sales: answerOf('intl-order/intl/order/merchant/orderPageList') };
const ASKS = { asks: answerOf('adapter/pc/bidding/query/independent/list') };

/** Where the goods are: with the seller, in POIZON's storage, or set apart for a defect. */
export type Kind = 'normal' | 'storage' | 'defect';
const ASK_PAGES: [kind: Kind, path: string][] = [
  ['normal', '/main/spot/bid'],
  ['storage', '/main/consign/bid'],
  ['defect', '/main/defect/bid'], // unseen
];

/** Of a sale; all names are unseen but `spuTitle`, `otherNumber`, `orderItemStatus`, `expressNo` and `fulfillmentInfoResp`. */
const S = {
  list: 'list',
  total: 'total',
  ids: ['subOrderNo', 'orderItemId'],
  no: 'orderNo',
  kind: 'fulfillmentTypeDesc',
  product: 'skuInfoResp',
  article: 'articleNumber',
  brand: 'brandName',
  size: 'sizeDesc',
  otherSize: 'skuProp',
  properties: 'propertyList',
  price: 'price',
  settled: 'settleAmount',
  state: 'orderItemStatusDesc',
  times: 'timeInfoResp',
  created: 'createTime',
  succeeded: 'successTime',
  closed: 'closeTime',
  courier: 'expressName',
};
/** Of an ask; seen are `articleNumber`, `spuTitle`, `totalQuantity`, `globalSkuId` and the two lists. */
const A = { page: 'pageNum', sizes: 'sizeListDesc', picture: 'logoUrl', sku: 'globalSkuId', price: 'price' };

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

export interface PoizonSale extends PoizonOrder {
  order_no: string;
  kind: Kind;
  model: string;
  /** Further article numbers, with commas between them. */
  other: string;
  name: string;
  brand: string;
  size: string;
  price: number | null;
  settle: number | null;
  created: string | null;
  succeed: string | null;
  closed: string | null;
  courier: string;
  invoice: string;
}

/** One size of an ask. */
export interface PoizonAsk {
  platform: 'poizon';
  kind: Kind;
  model: string;
  name: string;
  size: string;
  qty: number;
  price: number | null;
  thumb: string;
}

export type Failure = { ok: false; message: string; login?: boolean };

export const words = {
  salesBusy: '이미 POIZON 주문을 읽고 있어요.',
  asksBusy: '이미 POIZON 입찰 목록을 읽고 있어요.',
  login: 'POIZON 판매자센터 로그인이 풀려 있어요.',
  unread: 'POIZON 주문 목록을 읽지 못했어요. 잠시 뒤 다시 눌러 주세요.',
};

// ---- what an answer holds -------------------------------------------------------------------------------

const money = (value: Json): number | null => {
  const amount = value?.money?.amount;
  return Number.isFinite(Number(amount ?? Number.NaN)) ? Math.round(Number(amount)) : null;
};
const date = (value: unknown): string | null => {
  const [, year, month, day] = /^(\d{4})\/(\d{2})\/(\d{2})/.exec(text(value, 30)) ?? [];
  return year ? `${year}-${month}-${day}` : null;
};
const kindOf = (written: string): Kind => {
  if (written.includes('보관')) return 'storage';
  return written.includes('하자') ? 'defect' : 'normal';
};
const listOf = (value: unknown): Json[] => (Array.isArray(value) ? value : []);

const sizeOf = (product: Json): string =>
  [
    product[S.size],
    listOf(product[S.properties]).find(({ name }) => name === '사이즈')?.value,
    product[S.otherSize],
  ]
    .map(size => text(size, 30))
    .filter(Boolean)
    .join(' / ')
    .slice(0, 60);

export const saleOf = (line: Json): PoizonSale | null => {
  const id = S.ids.map(field => text(line[field], 40)).find(Boolean);
  if (!id) return null;
  const product = line[S.product] ?? {};
  const times = line[S.times] ?? {};
  const invoice = text(line.expressNo, 40);
  return {
    ref: `pz:${id}`.slice(0, 40),
    order_no: text(line[S.no], 40),
    kind: kindOf(text(line.fulfillmentInfoResp?.[S.kind], 20)),
    model: text(product[S.article], 60),
    other: text(product.otherNumber, 120),
    name: text(product.spuTitle, 300),
    brand: text(product[S.brand], 60),
    size: sizeOf(product),
    price: money(line[S.price]),
    settle: money(line[S.settled]),
    status_text: text(line[S.state], 30),
    status_code: Number(line.orderItemStatus) || 0,
    created: date(times[S.created]),
    succeed: date(times[S.succeeded]),
    closed: date(times[S.closed]),
    courier: text(line[S.courier], 20),
    invoice: /^[A-Za-z\d-]{1,30}$/.test(invoice) ? invoice : '',
  };
};

/** Sizes are named in one text, in the order of their stock; prices stand apart from both. */
export const asksOf = (entry: Json, kind: Kind): PoizonAsk[] => {
  const sizes = text(entry[A.sizes], 2000)
    .split(',')
    .map(size => size.trim())
    .filter(Boolean);
  const stock = listOf(entry.skuInventoryInfoList);
  const offers = listOf(entry.skuExtraInfoList);
  const thumb = text(entry[A.picture], 500);
  return stock.slice(0, sizes.length).map((sku, at) => {
    const own = offers.filter(offer => String(offer[A.sku]) === String(sku.globalSkuId));
    const total = stock.length === 1 ? Number.parseInt(entry.totalQuantity, 10) || 0 : 0;
    return {
      platform: 'poizon',
      kind,
      model: text(entry.articleNumber, 60),
      name: text(entry.spuTitle, 300),
      size: sizes[at]!.slice(0, 40),
      qty: Math.max(1, total, own.length),
      price: money(own.at(-1)?.[A.price]),
      thumb: /^https:\/\/[^\s"'<>]+$/.test(thumb) ? thumb : '',
    };
  });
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
export const busy = () => readsSales || readsAsks;

const readSales = async (portal: Portal, { onProgress, onBatch }: SalesCallbacks): Promise<Sales> => {
  const sales = new Map<string, PoizonSale>();
  const started = uptime();
  let [pages, stopped] = [0, false];
  let total: number | null = null;

  const answers = await portal.hear(SALES);
  answers.onAnswer = ({ json }) => {
    const list = json.data?.pageOrderList;
    if (!Array.isArray(list?.[S.list])) return;
    if (typeof list[S.total] === 'number') total = list[S.total];
    const found: PoizonSale[] = listOf(list[S.list])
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
    const page = Number(data[A.page]) || 1;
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
