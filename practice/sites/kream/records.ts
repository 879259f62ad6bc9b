/** KREAM's goods in the words of its own interfaces. */
import { goodsOn, type MarketGood } from '../../catalogue.ts';
import { seedOf } from '../../goods.ts';
import { askOf, type Quote, quotesOf, type Trade, totalTrades, tradesOf } from '../../quotes.ts';

export const GOODS = goodsOn('kream');
export const goodOf = (no: string | undefined) => GOODS.find(good => good.no === no);

/** `NEW BALANCE` is New Balance to KREAM. */
export const brandOf = ({ brandEnglish }: MarketGood) =>
  brandEnglish.toLowerCase().replace(/\b[a-z]/g, letter => letter.toUpperCase());
export const nameOf = (good: MarketGood) => `${brandOf(good)} ${good.nameEnglish}`;
export const koreanNameOf = ({ brand, name }: MarketGood) => `${brand} ${name}`;
export const modelOf = ({ modelAtKream, model }: MarketGood) => modelAtKream ?? model;
export const imageOf = ({ no }: MarketGood) =>
  `https://kream-phinf.pstatic.net/practice/a_${no}.png?type=m_webp`;

/** How many wish for it and how many have written about it: a part of those who bought it. */
export const wishesOf = ({ no, trades }: MarketGood) => Math.round(trades / 3 + (seedOf(no) % 900));
export const reviewsOf = ({ no, trades }: MarketGood) => Math.round(trades / 40 + (seedOf(no) % 30));

/** What the good costs at the least, in any size. */
export const lowestAsk = (good: MarketGood, now: number) => {
  const asks = quotesOf('kream', good, now).map(askOf);
  return asks.filter(ask => ask !== null).sort((one, other) => one - other)[0] ?? null;
};

const optionOf = (size: string) => ({ key: size, name: size, name_display: size });

/** Without prices by size: as the product page asks for it. */
export const productRecord = (good: MarketGood, now: number) => ({
  release: {
    id: Number(good.no),
    name: nameOf(good),
    translated_name: koreanNameOf(good),
    style_code: modelOf(good),
    category: good.kind,
    image_urls: [imageOf(good)],
    original_price: good.listPrice,
    local_price: null,
    date_released: good.released,
  },
  brand: { name: brandOf(good), translated_name: good.brand },
  market: { total_sales: totalTrades(good, now) },
  product_options: good.sizes.map(optionOf),
});

/** An offer beside the usual ones: from a seller, from KREAM's storage, from there with a flaw. */
export interface Crowd {
  size: string;
  price: number;
  kind: 'normal' | 'fast' | 'f95';
}

const lowest = (...prices: (number | null)[]) => {
  const known = prices.filter(price => price !== null);
  return known.length ? Math.min(...known) : null;
};
const among = (quote: Quote, crowd: Crowd[]): Quote => {
  const own = crowd.filter(({ size }) => size === quote.size);
  const withOwn = (kind: Crowd['kind']) =>
    lowest(quote[kind], ...own.filter(offer => offer.kind === kind).map(({ price }) => price));
  return own.length
    ? { ...quote, normal: withOwn('normal'), fast: withOwn('fast'), f95: withOwn('f95') }
    : quote;
};

const salesOptions = (good: MarketGood, now: number, only?: string, crowd: Crowd[] = []) =>
  quotesOf('kream', good, now)
    .filter(({ size }) => !only || size === only)
    .map(quote => among(quote, crowd))
    .map(quote => ({
      option: quote.size,
      product_option: optionOf(quote.size),
      lowest_normal: quote.normal,
      lowest_100: quote.fast,
      lowest_95: quote.f95,
      lowest_ask: askOf(quote),
      highest_bid: quote.bid,
    }));

/** What has never been resold has no prices by size at all. */
export const pricedRecord = (good: MarketGood, now: number, size?: string, crowd?: Crowd[]) => ({
  ...productRecord(good, now),
  ...(good.without !== 'trades' && { sales_options: salesOptions(good, now, size, crowd) }),
});

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

/** `5분 전`, `3시간 전`, `2일 전`; after a week `26/03/02`. */
const ago = (time: number, now: number) => {
  const past = now - time;
  if (past < HOUR) return `${Math.max(1, Math.floor(past / MINUTE))}분 전`;
  if (past < DAY) return `${Math.floor(past / HOUR)}시간 전`;
  if (past < 7 * DAY) return `${Math.floor(past / DAY)}일 전`;
  return new Date(time).toLocaleDateString('sv-SE', { timeZone: 'Asia/Seoul' }).slice(2).replaceAll('-', '/');
};

const saleRecord = ({ size, price, time, fast }: Trade, now: number) => ({
  price,
  option: size,
  product_option: optionOf(size),
  quantity: 1,
  date_created: new Date(time).toISOString(),
  date_created_display_text: ago(time, now),
  is_immediate_delivery_item: fast,
});
export type SaleRecord = ReturnType<typeof saleRecord>;

export const salesOf = (good: MarketGood, now: number, range: Parameters<typeof tradesOf>[3] = {}) =>
  tradesOf('kream', good, now, range).map(trade => saleRecord(trade, now));

const offer = (size: string, price: number, fast = false) => ({
  price,
  option: size,
  product_option: optionOf(size),
  quantity: 1 + (seedOf(size + price) % 4),
  is_immediate_delivery_item: fast,
});
export type OfferRecord = ReturnType<typeof offer>;

const SHOWN = 50;
const STEPS = [0, 2_000, 5_000];

/** The cheapest offers over all sizes. */
export const asksOf = (good: MarketGood, now: number, crowd: Crowd[] = []) =>
  [
    // What has a flaw lies in KREAM's storage, too, but is not marked.
    ...crowd.map(({ size, price, kind }) => ({ ...offer(size, price, kind === 'fast'), quantity: 1 })),
    ...usualAsks(good, now),
  ]
    .sort((one, other) => one.price - other.price)
    .slice(0, SHOWN);

const usualAsks = (good: MarketGood, now: number) =>
  quotesOf('kream', good, now).flatMap(({ size, normal, fast, f95, overseas }) => [
    ...[normal, f95, overseas].flatMap(price => (price ? [offer(size, price)] : [])),
    ...STEPS.flatMap(step => (fast ? [offer(size, fast + step, true)] : [])),
  ]);

/** The highest bids over all sizes. */
export const bidsOf = (good: MarketGood, now: number) =>
  quotesOf('kream', good, now)
    .flatMap(({ size, bid }) => (bid ? STEPS.map(step => offer(size, Math.max(1_000, bid - step))) : []))
    .sort((one, other) => other.price - one.price)
    .slice(0, SHOWN);
