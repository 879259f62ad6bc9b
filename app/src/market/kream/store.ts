/**
 * What a KREAM page keeps in memory of its product: the prices of every size by kind of delivery. The buy page has them
 * all; often the product page has them too.
 */

import type { Page } from '../../../../shell/types.ts';
import type { SizeOffers, SizePrice } from '../../../contract/page/product.ts';
import { bySizeAsc } from '../../../contract/size-order.ts';
import { sleep, uptime } from '../../core/clock.ts';
import { amongScripts, evalIn, waitFor, withKit } from '../../core/page-script.ts';
import { valueAt } from '../../core/value-at.ts';
import { HOMES } from '../addresses.ts';
import { isKreamUrl, kreamSizes } from '../choices.ts';
import { checkBlocked, navigate } from '../pages.ts';
import { type Blocked, enqueue, GAP_MS } from '../queue.ts';
import { type Diag, noteWhere, setDiag } from '../records.ts';
import { ensureWindow } from '../slots.ts';
import { STORE } from './marks.ts';
import { KREAM_NUXT } from './page-data.ts';
import { productNumber } from './rules.ts';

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

/** In the buy page: the price from abroad, for the size in its address. */
const priceAbroad = ({ label, other, price }: typeof STORE.abroad): number | null => {
  const lines = document.body.innerText.split('\n').map(line => line.trim());
  const place = lines.findIndex(line => new RegExp(label).test(line));
  const next = lines.slice(place + 1).find(line => new RegExp(`${price}|${other}`).test(line)) ?? '';
  return place >= 0 && new RegExp(price).test(next) ? Number(next.replace(/\D/g, '')) : null;
};

const storeAnswer = (marks: typeof STORE): StoreAnswer | undefined => {
  const product = valueAt(document.querySelector(marks.app), marks.product);
  const sizes = valueAt(product, marks.sizes) as unknown[] | undefined;
  const options = valueAt(product, marks.options) as unknown[] | undefined;
  // Asked for one size alone, KREAM tells only of that one.
  if (!sizes?.length || (sizes.length === 1 && Number(options?.length) > 1)) return;

  const text = (from: unknown, ...paths: string[]) => {
    const found = paths.map(path => valueAt(from, path)).find(value => value && typeof value === 'string');
    return String(found ?? '').trim();
  };
  const number = (from: unknown, path: string) => {
    const value = valueAt(from, path);
    return typeof value === 'number' ? value : null;
  };
  const { ask, fast, f95, normal, bid } = marks.prices;
  const chosen = new URLSearchParams(location.search).get('size');
  return {
    keys: Object.keys(product as object),
    sizes: sizes.map(entry => {
      const price = (path: string) => number(entry, path) || null;
      return {
        size: text(entry, ...marks.size),
        ask: price(ask),
        fast: price(fast),
        f95: price(f95),
        normal: price(normal),
        overseas: chosen && valueAt(entry, marks.key) === chosen ? priceAbroad(marks.abroad) : null,
        bid: price(bid),
      };
    }),
    total_sales: number(product, marks.total),
    style: text(product, marks.style),
    info: {
      thumb: text(product, marks.thumb),
      brand: text(product, marks.brand),
      name: text(product, ...marks.name),
    },
  };
};

/** In the page: whether the site has said that there is none. */
export const isGone = () => {
  const [load] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  return [404, 410].includes(load?.responseStatus ?? 0);
};

const KIT = { valueAt, priceAbroad, storeAnswer, isGone };

/** The product is there, but without any prices by size. */
const HAS_NO_SIZES_YET = withKit(
  KIT,
  amongScripts((marks: typeof STORE) => {
    const product = valueAt(document.querySelector(marks.app), marks.product);
    return Boolean(product) && !(valueAt(product, marks.sizes) as unknown[] | undefined)?.length;
  }, STORE),
);

const optionsOf = (number: string, marks: typeof STORE) => {
  if (!location.pathname.endsWith(`/products/${number}`)) return;
  const product = valueAt(document.querySelector(marks.app), marks.product);
  const options = valueAt(product, marks.options) as unknown[] | undefined;
  if (!options?.length) return;
  const keyOf = (option: unknown) => String(valueAt(option, marks.optionKey) ?? '');
  return {
    style: String(valueAt(product, marks.style) ?? ''),
    name: String(marks.name.map(path => valueAt(product, path)).find(Boolean) ?? ''),
    sizes: options.map(keyOf).filter(Boolean),
  };
};

/** On a product's own page: what it is, and all its sizes as KREAM's addresses name them. */
export const kreamOptions = (number: string) => withKit(KIT, amongScripts(optionsOf, number, STORE));

interface Found {
  r?: StoreAnswer;
  login?: true;
  /** KREAM has no prices by size of what was never resold. */
  neverSold?: true;
  /** KREAM has nothing at the address. */
  gone?: true;
  /** The product's own page is open, without prices by size: its first size, as KREAM names it in addresses. */
  option?: string;
  /** The page tells of the size in its address alone. */
  single?: true;
}

/** Only of this product: where a load has failed, the window still shows another one. */
const look = (marks: typeof STORE, number: string): Found | undefined => {
  if (location.pathname.startsWith('/login')) return { login: true };
  const [, kind, shown] = /\/(products|buy)\/(\d+)/.exec(location.pathname) ?? [];
  if (shown !== number) return;
  if (isGone()) return { gone: true };
  const r = storeAnswer(marks);
  if (r) return { r };
  const product = valueAt(document.querySelector(marks.app), marks.product);
  if (valueAt(product, marks.total) === 0) return { neverSold: true };
  if (kind === 'buy')
    return (valueAt(product, marks.sizes) as unknown[] | undefined)?.length ? { single: true } : undefined;
  const option = valueAt(product, marks.option);
  return option ? { option: String(option) } : undefined;
};
const storeOf = (number: string) => withKit(KIT, amongScripts(look, STORE, number));

// ---- reading --------------------------------------------------------------------------------------------

/** Empty unless it is the address of a KREAM product. */
export const productAt = (url: string) => (isKreamUrl(url) ? productNumber(url) : '');

const LOADING_MS = 2000;
const POLL_MS = 100;

/** A pause as long as a person needs to choose a size. */
const CHOICE_MS = 500;

const waitBuyStore = async (page: Page, number: string): Promise<Found | undefined> => {
  const found = await waitFor(page, storeOf(number), 9000, POLL_MS);
  if (found || !(await evalIn(page, HAS_NO_SIZES_YET, LOADING_MS))) return found;
  return waitFor(page, storeOf(number), 7000, 250);
};

/** One reload for a page whose product never came. One that came without sizes wouldn't get any by it. */
const buyRetry = async (
  page: Page,
  url: string,
  number: string,
  diag: Diag,
): Promise<Found | Kept | undefined> => {
  if (await evalIn(page, HAS_NO_SIZES_YET, LOADING_MS)) {
    diag.steps.push('store:no-sizes');
    return;
  }
  const blocked = await checkBlocked('kream', page);
  if (blocked) return { blocked };
  diag.steps.push('store:reload');
  await sleep(GAP_MS.kream);
  if (!(await navigate(page, url))) return;
  return waitFor(page, storeOf(number), 8000, 250);
};

/** Opens the buy page. Whoever names no size of the product is sent back to it, and can see there which it has. */
const openBuy = async (
  page: Page,
  number: string,
  diag: Diag,
  size = kreamSizes.get(number),
): Promise<Found | Kept> => {
  const query = size ? `?${new URLSearchParams({ size })}` : '';
  const url = `${HOMES.kream}buy/${number}${query}`;
  await navigate(page, url);
  const blocked = await checkBlocked('kream', page);
  if (blocked) return { blocked };
  const found = (await waitBuyStore(page, number)) ?? (await buyRetry(page, url, number, diag)) ?? {};
  if ('blocked' in found) return found;
  if (found.r && size && size !== kreamSizes.get(number)) kreamSizes.set(number, size);
  if (!found.option || found.option === size) return found;
  diag.steps.push('store:sent-back');
  await sleep(CHOICE_MS);
  return openBuy(page, number, diag, found.option);
};

const noteStep = (diag: Diag, page: Page, from: string, found: Found, started: number) => {
  const { r, login, neverSold, single } = found;
  const without = login ? 'login' : neverSold ? 'never-sold' : single ? 'single' : 'none';
  const what = r ? `${r.sizes.length}${r.style ? '' : ':no-style'}` : without;
  diag.steps.push(`store:${from}:${what}:${uptime() - started}ms`);
  if (what === 'none') noteWhere(diag, page);
};

export type BuyRead =
  | Kept
  | { r: StoreAnswer; pn: KreamStore }
  /** `neverSold`: KREAM has no prices by size, and there are none. */
  | { r?: undefined; neverSold?: true };

/** Whether the buy page can be opened without a look at the product. */
export const hasBuyPage = (url: string) => Boolean(kreamSizes.get(productAt(url)));

/** Opens the product's buy page. Nothing when it doesn't tell of its product. */
export const readBuy = async (page: Page, url: string, diag: Diag): Promise<BuyRead> => {
  const number = productAt(url);
  if (!number) return {};
  const started = uptime();
  const found = await openBuy(page, number, diag);
  if ('blocked' in found) return found;
  noteStep(diag, page, 'buy', found, started);
  const { r, neverSold } = found;
  return r ? { r, pn: piniaOut(r, diag) } : { ...(neverSold && { neverSold }) };
};

const goOnToBuy = async (page: Page, number: string, diag: Diag, started: number, size?: string) => {
  const listed = size ?? (await evalIn(page, KREAM_NUXT))?.option;
  await sleep(Math.max(0, started + CHOICE_MS - uptime()));
  return openBuy(page, number, diag, listed || undefined);
};

/** Takes what the open page knows of the product, else opens the buy page. */
export const readPinia = async (page: Page, url: string, diag: Diag): Promise<KreamStore | Kept> => {
  const number = productAt(url);
  if (!number) return piniaOut(null, diag);
  const started = uptime();
  const open = await waitFor(page, storeOf(number), 700, POLL_MS);
  const isThere = open?.r || open?.neverSold;
  const found = isThere ? open : await goOnToBuy(page, number, diag, started, open?.option);
  if ('blocked' in found) return found;
  noteStep(diag, page, isThere ? 'open' : 'buy', found, started);
  const { r = null, login, neverSold } = found;
  return { ...piniaOut(r, diag), ...(login && { login }), ...(neverSold && { total_sales: 0 }) };
};

const priced = (sizes: StoreSize[], kind: 'ask' | 'bid'): SizePrice[] =>
  sizes.flatMap(({ size, [kind]: price }) => (price === null ? [] : [{ size, price }])).sort(bySizeAsc);

const piniaOut = (answer: StoreAnswer | null, diag: Diag): KreamStore => {
  if (!answer) return { sizes: [], bids: [], asks: [], deliv: [], total_sales: null, style: '' };
  const { keys, sizes, total_sales, style } = answer;
  diag.keys = keys;
  const offers = sizes.map(({ ask, ...offers }) => offers);
  return {
    sizes,
    bids: priced(sizes, 'bid'),
    asks: priced(sizes, 'ask'),
    deliv: offers.filter(({ size, ...prices }) => Object.values(prices).some(Boolean)).sort(bySizeAsc),
    total_sales,
    style,
  };
};

// ---- a job of its own -----------------------------------------------------------------------------------

export type BuySizes = { ok: true; sizes: SizePrice[] } | { error: 'fail' | 'noread'; diag?: Diag } | Blocked;

const LABEL = 'kream-sizes';

/** The lowest price of each size at which the product can be had. */
export const kreamBuySizes = async (url: string): Promise<BuySizes> => {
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
  return enqueue('kream', read, { urgent: true, label: LABEL });
};
