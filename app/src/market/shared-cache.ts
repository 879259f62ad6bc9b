/** What a lookup has found of a model, for all other users: figures that say nothing of who looked. */
import { PATHS } from '../../contract/server.ts';
import { authed } from '../core/server-client.ts';
import { isPseudo, type Market } from './choices.ts';

/**
 * A null or undefined result means that the field is left out.
 */
type Keep = (value: unknown) => unknown;
const MOST_SIZES = 60;
const OFFERS = ['fast', 'f95', 'normal', 'overseas', 'bid'];

const asIs: Keep = value => value;
const text =
  (most: number): Keep =>
  value =>
    String(value).slice(0, most);
const matching =
  (form: RegExp): Keep =>
  value =>
    form.test(String(value)) ? value : undefined;

/**
 * A price that is not a whole number from 0 to 100,000,000 becomes null instead of failing its
 * row, so a size with 129000 for `fast` and 0.5 for `bid` keeps the first.
 */
const won = (value: unknown) =>
  Number.isInteger(value) && (value as number) >= 0 && (value as number) <= 100_000_000 ? value : null;

const SIZE_OK = /^[0-9A-Za-z가-힣.\-/ ()]{1,16}$/;

/** Sizes with at least one of these prices. */
const sizeRows =
  (...prices: string[]): Keep =>
  rows => {
    if (!Array.isArray(rows)) return undefined;
    // Sizes that don't fit are dropped before the cut, so they use up none of the 60 places. Since
    // `size` is a string by then, the last filter finds numbers only among the prices, and 0
    // counts as one.
    return rows
      .filter(row => SIZE_OK.test(String(row?.size ?? '')))
      .slice(0, MOST_SIZES)
      .map(row => ({
        size: String(row.size),
        ...Object.fromEntries(prices.map(name => [name, won(row[name])])),
      }))
      .filter(row => Object.values(row).some(value => typeof value === 'number'));
  };

/**
 * Only names listed here are sent on. A new field of a lookup stays on this machine until it gets
 * an entry.
 */
const FIELDS: Record<Market, Record<string, Keep>> = {
  kream: {
    instant_sell_price: asIs,
    instant_sell_size: asIs,
    instant_sell_sizes: sizeRows('price'),
    lowest_sizes: sizeRows('price'),
    delivery_sizes: sizeRows(...OFFERS),
    first_thumb_price: asIs,
    total_sales: asIs,
    product_url: matching(/^https:\/\/kream\.co\.kr\/products\/\d{1,12}$/),
    name: text(200),
    brand: text(60),
    thumb: matching(/^https:\/\/\S{1,490}$/),
  },
  poizon: {
    avg_30d: asIs,
    cn_price: asIs,
    sales_30d_global: asIs,
    sales_30d_global_text: asIs,
    sales_30d_kr: asIs,
    sales_30d_kr_text: asIs,
    spu_id: matching(/^\d{1,20}$/),
    bid_closed: asIs,
  },
};

export const putSingleCache = async (key: string, market: Market, data: object): Promise<void> => {
  if (market === 'poizon' && isPseudo(key)) return;
  // Null must go before the keepers run, since `text` would turn it into the word "null". Zero and
  // false stay.
  const given = Object.entries(data).filter(
    ([name, value]) => FIELDS[market][name] && (value ?? null) !== null,
  );
  // A keeper can still turn a value down, such as a `spu_id` with letters in it, so the results
  // are sifted again.
  const kept = given
    .map(([name, value]) => [name, FIELDS[market][name]!(value)] as const)
    .filter(([, value]) => (value ?? null) !== null);
  if (!kept.length) return;
  const body = { [market]: Object.fromEntries(kept) };
  // A failed request is swallowed: sharing is extra, and the lookup that awaits it must not fail
  // with it.
  await authed('PUT', PATHS.marketCache + encodeURIComponent(key), body).catch(() => {});
};
