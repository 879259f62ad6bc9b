/** What the markets call the products that were compared with: others share the figures of a listing without its name. */
import type { ListingName } from '../../contract/page.ts';
import { cappedMap } from './capped-map.ts';
import type { Market } from './choices.ts';
import { productNumber } from './kream/rules.ts';

const names = cappedMap('listing-names.json', 500);
const keyOf = (market: Market, number: string) => `${market}:${number}`;

/** By which a market knows the product that the figures are of. */
export const listingNumber = (
  market: Market,
  { product_url, spu_id }: { product_url?: string; spu_id?: string | null },
): string => (market === 'kream' ? productNumber(product_url ?? '') : (spu_id ?? ''));

export const nameOf = (market: Market, number: string): Partial<ListingName> => {
  try {
    return JSON.parse(names.get(keyOf(market, number)) ?? '{}');
  } catch {
    return {};
  }
};

/** What one reading leaves out, an earlier one has told. */
export const rememberName = (market: Market, number: string, told: Partial<ListingName> = {}) => {
  const known = nameOf(market, number);
  const { brand, name: called, thumb, model } = told;
  const name: Partial<ListingName> = {
    ...known,
    ...(brand && { brand }),
    ...(called && { name: called }),
    ...(thumb && { thumb }),
    ...(model && { model }),
  };
  const [before, after] = [known, name].map(value => JSON.stringify(value));
  if (number && before !== after) names.set(keyOf(market, number), after!);
  return name;
};
