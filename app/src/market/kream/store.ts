/**
 * What a KREAM page keeps in memory of its product: the prices of every size by kind of delivery. The buy page has them
 * all; often the product page has them too.
 */
import type { Page } from '../../../../shell/types.ts';
import { now, sleep } from '../../core/clock.ts';
import { HOMES } from '../addresses.ts';
import { isKreamUrl } from '../choices.ts';
import { evalIn, type Script, waitFor } from '../page-script.ts';
import { checkBlocked, navigate } from '../pages.ts';
import { type Blocked, enqueue, GAP_MS } from '../queue.ts';
import { type Diag, setDiag } from '../records.ts';
import { ensureWindow } from '../slots.ts';
import { STORE } from './marks.ts';
import { productNumber, type SizePrice, sizeOrder } from './rules.ts';

/** In won; null: nobody offers it. */
export interface SizeOffers {
  size: string;
  /** Fast delivery, the same for an item with a flaw, from the seller, from abroad. */
  fast: number | null;
  f95: number | null;
  normal: number | null;
  overseas: number | null;
  /** The highest bid. */
  bid: number | null;
}

export interface StoreSize extends SizeOffers {
  /** The lowest price at which the size can be had. */
  ask: number | null;
}

export interface StoreAnswer {
  /** How the page names what it knows; for finding out what has changed there. */
  keys: string[];
  sizes: StoreSize[];
  total_sales: number | null;
  /** The model number as KREAM writes it; empty when it has none. */
  style: string;
  info: { thumb: string; brand: string; name: string };
}

/** What the lookups use of it, by size. */
export interface KreamStore {
  sizes: StoreSize[];
  bids: SizePrice[];
  asks: SizePrice[];
  deliv: SizeOffers[];
  total_sales: number | null;
  style: string;
  /** KREAM wants a login first. */
  login?: true;
}

/** Why KREAM keeps its visitor out. */
export interface Kept {
  blocked: string;
}

// ---- in the page ----------------------------------------------------------------------------------------

/** A self-contained function of the product in memory, if the page has one. */
const ofProduct = <T>(run: (product: unknown, marks: typeof STORE) => T): Script<T> => ({
  text: `(${run})(${STORE.product}, ${JSON.stringify(STORE)})`,
  among: true,
});

/** Gives nothing until the page's product is there with its sizes. */
export const KREAM_PINIA_PRODUCT = ofProduct((product, marks): StoreAnswer | undefined => {
  const at = (from: unknown, path: string) =>
    path.split('.').reduce((inner, key) => (inner as Record<string, unknown> | undefined)?.[key], from);
  const text = (from: unknown, ...paths: string[]) => {
    const [first = ''] = paths
      .map(path => at(from, path))
      .filter(value => value && typeof value === 'string');
    return String(first).trim();
  };
  const number = (from: unknown, path: string) => {
    const value = at(from, path);
    return typeof value === 'number' ? value : null;
  };
  const price = (from: unknown, path: string) => number(from, path) || null;

  const sizes = at(product, marks.sizes);
  if (!Array.isArray(sizes) || !sizes.length) return;
  const { ask, fast, f95, normal, overseas, bid } = marks.prices;
  return {
    keys: Object.keys(product as object),
    sizes: sizes.map(entry => ({
      size: text(entry, ...marks.size),
      ask: price(entry, ask),
      fast: price(entry, fast),
      f95: price(entry, f95),
      normal: price(entry, normal),
      overseas: price(entry, overseas),
      bid: price(entry, bid),
    })),
    total_sales: number(product, marks.total),
    style: text(product, marks.style),
    info: {
      thumb: text(product, marks.thumb),
      brand: text(product, marks.brand),
      name: text(product, ...marks.name),
    },
  };
});

/** The product is there, but without any prices by size. */
const KREAM_PINIA_LOADING = ofProduct((product, { sizes }) => {
  const { [sizes]: list } = (product ?? {}) as Record<string, unknown[] | undefined>;
  return Boolean(product) && !list?.length;
});

interface Found {
  r?: StoreAnswer;
  login?: true;
}

/** Only of this product: where a load has failed, the window still shows another one. */
const storeOf = (number: string): Script<Found | undefined> => ({
  text: `(() => {
    if (location.pathname.startsWith('/login')) return { login: true };
    if (!/\\/(products|buy)\\/${number}(?!\\d)/.test(location.pathname)) return;
    const r = ${KREAM_PINIA_PRODUCT.text};
    return r && { r };
  })()`,
  among: true,
});

// ---- reading --------------------------------------------------------------------------------------------

/** Empty unless it is the address of a KREAM product. */
export const productAt = (url: string) => (isKreamUrl(url) ? productNumber(url) : '');

const LOADING_MS = 2000;

const waitBuyStore = async (page: Page, number: string): Promise<Found | undefined> => {
  const found = await waitFor(page, storeOf(number), 9000, 200);
  if (found || !(await evalIn(page, KREAM_PINIA_LOADING, LOADING_MS))) return found;
  return waitFor(page, storeOf(number), 7000, 250);
};

/** One reload for a page whose product never came. One that came without sizes wouldn't get any by it. */
const buyRetry = async (page: Page, number: string, diag: Diag): Promise<Found | Kept | undefined> => {
  if (await evalIn(page, KREAM_PINIA_LOADING, LOADING_MS)) {
    diag.steps.push('store:no-sizes');
    return;
  }
  const blocked = await checkBlocked('kream', page);
  if (blocked) return { blocked };
  diag.steps.push('store:reload');
  await sleep(GAP_MS.kream);
  if (!(await navigate(page, page.url))) return;
  return waitFor(page, storeOf(number), 8000, 250);
};

const openBuy = async (page: Page, number: string, diag: Diag): Promise<Found | Kept> => {
  await navigate(page, `${HOMES.kream}buy/${number}`);
  const blocked = await checkBlocked('kream', page);
  if (blocked) return { blocked };
  return (await waitBuyStore(page, number)) ?? (await buyRetry(page, number, diag)) ?? {};
};

const step = (from: string, { r, login }: Found, started: number) => {
  const what = r ? `${r.sizes.length}${r.style ? '' : ':no-style'}` : login ? 'login' : 'none';
  return `store:${from}:${what}:${now() - started}ms`;
};

export type BuyRead = Kept | { r: StoreAnswer; pn: KreamStore } | { r?: undefined };

/** Opens the product's buy page. Nothing when it doesn't tell of its product. */
export const readBuy = async (page: Page, url: string, diag: Diag): Promise<BuyRead> => {
  const number = productAt(url);
  if (!number) return {};
  const started = now();
  const found = await openBuy(page, number, diag);
  if ('blocked' in found) return found;
  diag.steps.push(step('buy', found, started));
  return found.r ? { r: found.r, pn: piniaOut(found.r, diag) } : {};
};

/** Takes what the open page knows of the product, else opens the buy page. */
export const readPinia = async (page: Page, url: string, diag: Diag): Promise<KreamStore | Kept> => {
  const number = productAt(url);
  if (!number) return piniaOut(null, diag);
  const started = now();
  const open = await waitFor(page, storeOf(number), 700, 300);
  if (open?.r) {
    diag.steps.push(step('open', open, started));
    return piniaOut(open.r, diag);
  }
  await sleep(GAP_MS.kream);
  const found = await openBuy(page, number, diag);
  if ('blocked' in found) return found;
  diag.steps.push(step('buy', found, started));
  return { ...piniaOut(found.r ?? null, diag), ...(found.login && { login: true }) };
};

const priced = (sizes: StoreSize[], kind: 'ask' | 'bid'): SizePrice[] =>
  sizes.flatMap(({ size, [kind]: price }) => (price === null ? [] : [{ size, price }])).sort(sizeOrder);

export const piniaOut = (answer: StoreAnswer | null, diag: Diag): KreamStore => {
  if (!answer) return { sizes: [], bids: [], asks: [], deliv: [], total_sales: null, style: '' };
  const { keys, sizes, total_sales, style } = answer;
  diag.keys = keys;
  const offers = sizes.map(({ ask, ...offers }) => offers);
  return {
    sizes,
    bids: priced(sizes, 'bid'),
    asks: priced(sizes, 'ask'),
    deliv: offers.filter(({ size, ...prices }) => Object.values(prices).some(Boolean)).sort(sizeOrder),
    total_sales,
    style,
  };
};

// ---- a job of its own -----------------------------------------------------------------------------------

export type BuySizes = { ok: true; sizes: SizePrice[] } | { error: 'fail' | 'noread'; diag?: Diag } | Blocked;

const LABEL = 'kream-sizes';

/** The lowest price of each size at which the product can be had. */
export const kreamBuySizes = async (url: string, urgent = true): Promise<BuySizes> => {
  if (!productAt(url)) return { error: 'fail' };
  const read = async (): Promise<BuySizes> => {
    const page = ensureWindow('kream');
    const diag: Diag = { steps: [] };
    if (!(await navigate(page, url))) diag.steps.push('load:failed');
    const reason = await checkBlocked('kream', page);
    if (reason) return { error: 'blocked', reason };
    const store = await readPinia(page, url, diag);
    if ('blocked' in store) return { error: 'blocked', reason: store.blocked };
    setDiag(LABEL, diag);
    return store.asks.length ? { ok: true, sizes: store.asks } : { error: 'noread', diag };
  };
  return enqueue('kream', read, { urgent, label: LABEL });
};
