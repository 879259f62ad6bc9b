/**
 * What the goods of the catalogue fetch on a market, and when they were sold: figures that follow from the goods and
 * the hour alone. They move a little from hour to hour, and whoever reads twice in a minute reads the same.
 */
import type { Market, MarketGood } from './catalogue.ts';
import { seedOf } from './goods.ts';

/** In won; null: nobody offers it. */
export interface Quote {
  size: string;
  /** The lowest offer of each kind of delivery: from the seller, from the market's stock, from there with a flaw, from abroad. */
  normal: number | null;
  fast: number | null;
  f95: number | null;
  overseas: number | null;
  /** The highest bid. */
  bid: number | null;
}

export interface Trade {
  size: string;
  price: number;
  time: number;
  fast: boolean;
}

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
/** When the catalogue's trades were counted. */
const COUNTED = Date.parse('2026-01-01T00:00+09:00');

/** From 0 to 1, always the same for the same words. */
export const chance = (...words: (string | number)[]) => {
  let seed = seedOf(words.join('|'));
  seed = Math.imul(seed ^ (seed >>> 15), 0x2c1b3c6d);
  seed = Math.imul(seed ^ (seed >>> 12), 0x297a2d39);
  return ((seed ^ (seed >>> 15)) >>> 0) / 2 ** 32;
};

const inThousands = (amount: number) => Math.max(1_000, Math.round(amount / 1_000) * 1_000);

/** What a size is worth at a time: each size its own, a few percent up and down by the day and by the hour. */
const worth = (market: Market, { no, [market]: price }: MarketGood, size: string, time: number) => {
  const bySize = 0.94 + 0.22 * chance(no, size);
  const byDay = 0.97 + 0.06 * chance(no, Math.floor(time / DAY));
  const byHour = 0.985 + 0.03 * chance(no, size, Math.floor(time / HOUR));
  return price * bySize * byDay * byHour;
};

/** Kind of delivery | how many of ten sizes have it | its price beside the others */
const OFFERS = [
  ['normal', 9, 1],
  ['fast', 7, 1.06],
  ['f95', 3, 0.94],
  ['overseas', 4, 0.98],
] as const;

export const quotesOf = (market: Market, good: MarketGood, now: number): Quote[] =>
  good.sizes.map(size => {
    const price = worth(market, good, size, now);
    const { without } = good;
    const quote: Quote = { size, normal: null, fast: null, f95: null, overseas: null, bid: null };
    if (without === 'trades') return quote;
    if (without !== 'asks') {
      for (const [kind, often, factor] of OFFERS) {
        const offered = good.sizes.length === 1 || chance(market, good.no, size, kind) * 10 < often;
        if (offered) quote[kind] = inThousands(price * factor);
      }
    }
    if (without !== 'bids' && chance(good.no, size, 'bid') < 0.95) quote.bid = inThousands(price * 0.88);
    return quote;
  });

/** The price at which a size can be had at once. */
export const askOf = ({ normal, fast, f95, overseas }: Quote) => {
  const prices = [normal, fast, f95, overseas].filter(price => price !== null);
  return prices.length ? Math.min(...prices) : null;
};

/** On average, from the release on. */
const msBetweenTrades = ({ released, trades }: MarketGood) =>
  (COUNTED - Date.parse(released)) / Math.max(trades, 1);

/** All trades up to now. */
export const totalTrades = (good: MarketGood, now: number) =>
  good.trades && Math.max(0, good.trades + Math.floor((now - COUNTED) / msBetweenTrades(good)));

/** The middle sizes are sold most. */
const sizeSold = ({ no, sizes }: MarketGood, trade: number) => {
  const place = (chance(no, trade, 'size') + chance(no, trade, 'other')) / 2;
  return sizes[Math.floor(place * sizes.length)]!;
};

/** The latest trades, newest first; with a size, of that size alone. */
export const tradesOf = (
  market: Market,
  good: MarketGood,
  now: number,
  { from = 0, count = 50, size }: { from?: number; count?: number; size?: string } = {},
): Trade[] => {
  const between = msBetweenTrades(good);
  const found: Trade[] = [];
  let passed = 0;
  for (let trade = totalTrades(good, now); trade > 0 && found.length < count; trade -= 1) {
    const sold = sizeSold(good, trade);
    if (size && size !== sold) continue;
    passed += 1;
    if (passed <= from) continue;
    const time = COUNTED + (trade - good.trades - chance(good.no, trade)) * between;
    const price = inThousands(
      worth(market, good, sold, time) * (0.95 + 0.08 * chance(good.no, trade, 'price')),
    );
    found.push({ size: sold, price, time, fast: chance(good.no, trade, 'fast') < 0.4 });
  }
  return found;
};
