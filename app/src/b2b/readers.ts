/** What each market knows of a model: from whoever has read it lately, else from the market itself. */
import type { SizeOffers } from '../../contract/page.ts';
import {
  type KnownModelAnswer,
  type KreamReading,
  type MarketCacheAnswer,
  PATHS,
  type PoizonReading,
} from '../../contract/server.ts';
import { UNREAD } from '../../contract/wholesale.ts';
import { authed } from '../core/server-client.ts';
import * as market from '../market/index.ts';
import { cut } from './sheet.ts';
import type { Info } from './state.ts';

/** What the readers need to know of the run that they work for. */
export interface Reading {
  /** Nobody waits for the answer any more. */
  isOver: () => boolean;
  /** Only the market itself will do. */
  isFresh: (model: string) => boolean;
  /** Asks the server once a run. */
  known: (model: string) => Promise<KnownModelAnswer | null>;
  hit: () => void;
}

interface Side<Body> {
  /** None: the market has told nothing. */
  body: Body | null;
  /** For the user; empty when all is well. */
  error: string;
  /** Why there is no answer. That it doesn't have the model is one. */
  why?: 'blocked' | 'login' | 'fail' | 'off';
}
export interface KreamSide extends Side<KreamReading> {
  info?: Info;
  url?: string;
  /** The server knows how often each size was sold. */
  hasVolume?: boolean;
}
export type PoizonSide = Side<PoizonReading>;

const NO_SIZES = '사이즈 시세 없음';
const CLOSED = '입찰 마감';
const ERR_TXT: Record<string, string> = {
  nomatch: '상품 없음',
  nocard: '상품 없음',
  ambiguous: UNREAD.ambiguous,
};

export const failed: Side<never> = { body: null, error: UNREAD.fail, why: 'fail' };
/** The user doesn't sell there: whatever it pays counts for nothing. */
export const switchedOff: Side<never> = { body: null, error: '', why: 'off' };

const sideWithout = (error: string): Side<never> => {
  if (error === 'blocked') return { body: null, error: '', why: 'blocked' };
  if (error === 'not_logged_in') return { body: null, error: UNREAD.login, why: 'login' };
  return error in ERR_TXT ? { body: null, error: ERR_TXT[error]! } : failed;
};

const intOrNull = (value: unknown) => (Number.isInteger(value) && Number(value) >= 0 ? Number(value) : null);
const infoOf = ({ thumb, brand, name }: Record<keyof Info, unknown>): Info => ({
  thumb: /^https:/.test(String(thumb)) ? String(thumb) : '',
  brand: cut(brand, 40),
  name: cut(name, 200),
});

// ---- KREAM ----------------------------------------------------------------------------------------------

const kreamBody = (total: unknown, offers: SizeOffers[] | null): KreamReading => ({
  total_sales: intOrNull(total),
  sizes: market.kreamEntries(offers ?? []),
});

const cachedKream = async (model: string): Promise<KreamSide | null> => {
  const path = PATHS.marketCache + encodeURIComponent(model);
  const { enabled, kream } = (await authed<MarketCacheAnswer>('GET', path).catch(() => null)) ?? {};
  const offers = kream?.delivery_sizes as SizeOffers[] | undefined;
  if (!enabled || !kream || !offers?.length || !kream.product_url || !kream.brand) return null;
  const { thumb, brand, name, total_sales, product_url } = kream;
  const body = kreamBody(total_sales, offers);
  return {
    body,
    error: body.sizes.length ? '' : NO_SIZES,
    info: infoOf({ thumb, brand, name }),
    url: String(product_url),
  };
};

/** What stands on KREAM's cards beside the names. noi18n */
const FIGURE = /원$|^(?:거래|관심|리뷰|빠른배송|브랜드배송|\d)/;

/** KREAM's cards have the Korean name below the English one. */
const koreanName = (card: string, english: string) => {
  const parts = card.split(' | ').map(part => part.trim());
  const below = parts.slice(parts.indexOf(english) + 1);
  return below.find(part => /[가-힣]/.test(part) && !FIGURE.test(part)) ?? english;
};

export const readKream = async (model: string, reading: Reading): Promise<KreamSide> => {
  const fresh = reading.isFresh(model);
  const hasVolume = async () => Boolean((await reading.known(model))?.kream_vol);
  const shared = fresh ? null : await cachedKream(model);
  if (shared) {
    reading.hit();
    return { ...shared, hasVolume: await hasVolume() };
  }
  const read = await market.kream(model, reading.isOver, null, { fresh });
  if (!('ok' in read)) return sideWithout(read.error);

  const { data, product_url, card, listing, cached, noShare } = read;
  const { thumb, brand } = listing;
  const name = koreanName(card.text, listing.name);
  if (!cached && !noShare)
    void market.putSingleCache(model, 'kream', { ...data, product_url, thumb, brand, name });
  const body = kreamBody(data.total_sales, data.delivery_sizes);
  const side = { body, info: infoOf({ thumb, brand, name }), url: product_url, hasVolume: await hasVolume() };
  if (body.sizes.length) return { ...side, error: '' };
  return data.login_needed ? { ...side, error: UNREAD.login, why: 'login' } : { ...side, error: NO_SIZES };
};

/** The latest trades, as far as one turn of the list shows them. */
export const readHistory = async (url: string, isStale: () => boolean) => {
  const read = await market.kreamHistory(url, { urgent: false, maxLoads: 1, isStale });
  if (!('ok' in read) || !read.rows.length) return null;
  const history = read.rows.slice(0, 1000).map(({ size, when, price }) => ({
    size: size.slice(0, 30),
    when: when.slice(0, 30),
    price: Number.isInteger(price) ? price : null,
  }));
  return { history, history_ended: read.ended };
};

// ---- POIZON ---------------------------------------------------------------------------------------------

const MOST_SIZES = 60;
const MOST_SALES = 80;

interface Figures extends Partial<Pick<PoizonReading, 'size_sales' | 'size_system'>> {
  sales_30d_global?: number | null;
  sales_30d_kr?: number | null;
  bid_closed?: boolean;
}

const poizonSide = (figures: Figures, sizes: PoizonReading['sizes']): PoizonSide => {
  const size_system = figures.size_system || market.poizonSystem(sizes);
  const body: PoizonReading = {
    sales_30d_global: intOrNull(figures.sales_30d_global),
    sales_30d_kr: intOrNull(figures.sales_30d_kr),
    size_system,
    available_systems: [size_system],
    sizes: sizes.slice(0, MOST_SIZES),
    size_sales: (figures.size_sales ?? []).slice(0, MOST_SALES).map(({ size, sales, local }) => ({
      size: cut(size, 30),
      sales: cut(sales, 12),
      local: cut(local, 12),
    })),
  };
  const missing = figures.bid_closed ? CLOSED : NO_SIZES;
  return { body, error: sizes.length ? '' : missing };
};

const shareSizes = (model: string, { size_system, sizes, size_sales }: PoizonReading) => {
  if (!sizes.length && !size_sales.length) return;
  const path = PATHS.sizeCache + encodeURIComponent(model);
  authed('PUT', path, { poizon: { size_system, sizes, size_sales } }).catch(() => {});
};

export const readPoizon = async (model: string, reading: Reading): Promise<PoizonSide> => {
  const fresh = reading.isFresh(model);
  const known = (await reading.known(model))?.poizon;
  if (known) {
    reading.hit();
    return poizonSide(known, known.sizes);
  }
  const read = await market.poizon(model, reading.isOver, { sizes: true, skus: true, fresh });
  if (!('ok' in read)) return sideWithout(read.error);

  const { data, noShare } = read;
  // What the server has served itself is no news to it.
  const isNews = !('via_api' in read) && !read.cached && !noShare;
  if (isNews) void market.putSingleCache(model, 'poizon', data);
  let sizes = data.cn_sizes ?? [];
  if (!sizes.length && data.spu_id && !data.bid_closed && !reading.isOver()) {
    const shown = await market.poizonSizes(data.spu_id, false, model);
    if ('error' in shown && shown.error === 'blocked') return sideWithout('blocked');
    if ('sizes' in shown) sizes = shown.sizes ?? [];
  }
  const side = poizonSide(data, market.poizonEntries(sizes));
  if (isNews) shareSizes(model, side.body!);
  return side;
};
