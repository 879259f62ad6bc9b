/** What a KREAM product page brings along for its own scripts: the latest trades, offers and bids. */
import type { KreamTrade, SizePrice } from '../../../contract/page/product.ts';
import { inPage } from '../../core/page-script.ts';
import { PAGE_DATA } from './marks.ts';

export interface Offer {
  /** As addresses name it, where the page tells. */
  size: string;
  price: number;
  qty: number;
  /** It lies in KREAM's storage. */
  fast: boolean;
}

export interface PageData {
  /** `ok`, or what was missing. `part`: not all lists are there. */
  state: 'ok' | 'part' | 'no-data' | 'no-product';
  bids: SizePrice[];
  asks: SizePrice[];
  /** The same asks as one needs them who competes there. */
  offers: Offer[];
  /** Newest first. */
  trades: KreamTrade[];
  /** Any size of the product, as KREAM names it in addresses. */
  option: string;
}

/**
 * In the page. The data is one flat list: in its objects and lists, numbers stand for places in it. What the page watches
 * for changes is wrapped, as in `["Reactive", 5]`; a time stands there itself, as in `["Date", "2026-03-02T01:00:00Z"]`.
 */
export const pageData = (marks: typeof PAGE_DATA): PageData => {
  const none = { bids: [], asks: [], offers: [], trades: [], option: '' };
  const text = document.querySelector(marks.element)?.textContent;
  let list: unknown[];
  try {
    list = JSON.parse(text ?? '');
  } catch {
    return { state: 'no-data', ...none };
  }

  const valueAt = (place: unknown): unknown => {
    const value = typeof place === 'number' ? list[place] : undefined;
    if (!Array.isArray(value) || typeof value[0] !== 'string') return value;
    return value[0] === 'Date' ? value[1] : valueAt(value[1]);
  };
  const get = (from: unknown, path: string) =>
    path
      .split('.')
      .reduce((inner, key) => valueAt((inner as Record<string, unknown> | undefined)?.[key]), from);
  const first = (from: unknown, paths: string[]) => paths.map(path => get(from, path)).find(Boolean);
  const items = (from: unknown, path: string) => {
    const places = get(from, path);
    return Array.isArray(places) ? places.map(valueAt) : null;
  };

  const lists = [marks.sales, marks.asks, marks.bids];
  const whole = list.find(entry => lists.every(path => items(entry, path)));
  const product = whole ?? list.find(entry => lists.some(path => items(entry, path)));
  if (!product) return { state: 'no-product', ...none };
  const priced = (path: string) =>
    (items(product, path) ?? []).flatMap(entry => {
      const size = String(first(entry, marks.size) ?? '').trim();
      const price = get(entry, marks.price);
      return size && typeof price === 'number' && price > 0 ? [{ entry, size, price }] : [];
    });
  const offers = (path: string) => priced(path).map(({ size, price }) => ({ size, price }));
  return {
    state: whole ? 'ok' : 'part',
    bids: offers(marks.bids),
    asks: offers(marks.asks),
    offers: priced(marks.asks).map(({ entry, size, price }) => ({
      size: String(get(entry, marks.option) ?? size),
      price,
      qty: Math.max(1, Math.round(Number(get(entry, marks.quantity)) || 1)),
      fast: get(entry, marks.fast) === true,
    })),
    trades: priced(marks.sales).map(({ entry, size, price }) => ({
      size,
      price,
      date: String(first(entry, marks.date) ?? ''),
      fast: get(entry, marks.fast) === true,
    })),
    option: String(
      [marks.asks, marks.bids, marks.sales]
        .flatMap(priced)
        .map(({ entry }) => get(entry, marks.option))
        .find(Boolean) ?? '',
    ),
  };
};

export const KREAM_NUXT = inPage(pageData, PAGE_DATA);

/** Only of this product: where a load has failed, the window still shows another one. */
const marketOf = (product: string, read: typeof pageData, marks: typeof PAGE_DATA) => {
  if (!location.pathname.endsWith(`/products/${product}`)) return;
  const data = read(marks);
  // Of what nobody offers or wants there may be no list.
  return data.state === 'ok' || data.state === 'part' ? data : undefined;
};
export const kreamMarket = (product: string) => inPage(marketOf, product, pageData, PAGE_DATA);
