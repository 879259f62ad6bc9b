/** What every size of a model fetches on a market: from what is known of the model already, else by a lookup. */
import type { PricedSize, SizeOffers } from '../../contract/page/product.ts';
import { kream } from './kream/lookup.ts';
import { productAt } from './kream/store.ts';
import { poizonSizes } from './poizon/bid-sizes.ts';
import { poizon } from './poizon/lookup.ts';
import {
  type KreamEntry,
  kreamEntries,
  type PoizonEntry,
  poizonEntries,
  poizonSystem,
} from './size-entries.ts';

/** What an earlier lookup of the model has found. */
export interface KnownProduct {
  delivery_sizes?: SizeOffers[] | null;
  cn_sizes?: PricedSize[] | null;
  spu_id?: string | null;
  /** Who has settled which of several listings it is. */
  match?: string;
  product_url?: string | null;
}

export type SizesRead =
  | { ok: true; sizes: KreamEntry[] }
  | { ok: true; size_system: string; available_systems: string[]; sizes: PoizonEntry[] }
  | { error: string };

const NO_SIZES = { error: 'nosizes' };

const ofKream = async (model: string, known: KnownProduct): Promise<SizesRead> => {
  let offers = known.delivery_sizes;
  if (!offers) {
    // By its model another listing may come up than the one that was settled on.
    const pick = known.match ? productAt(known.product_url ?? '') : '';
    const found = await kream(model, null, null, { pick });
    if (!('ok' in found)) return found;
    offers = found.data.delivery_sizes;
  }
  const sizes = kreamEntries(offers ?? []);
  return sizes.length ? { ok: true, sizes } : NO_SIZES;
};

const poizonPrices = async (model: string, { cn_sizes, spu_id }: KnownProduct) => {
  if (cn_sizes?.length) return { sizes: cn_sizes };
  if (spu_id) return poizonSizes(spu_id, false, model);
  const found = await poizon(model, null, { sizes: true });
  return 'ok' in found ? { sizes: found.data.cn_sizes ?? [] } : found;
};

const ofPoizon = async (model: string, known: KnownProduct): Promise<SizesRead> => {
  const read = await poizonPrices(model, known);
  if ('error' in read) return read;
  const sizes = poizonEntries(read.sizes);
  if (!sizes.length) return NO_SIZES;
  const size_system = poizonSystem(sizes);
  return { ok: true, size_system, available_systems: [size_system], sizes };
};

const READERS = { kream: ofKream, poizon: ofPoizon };
export type SizedMarket = keyof typeof READERS;
export const SIZED_MARKETS = Object.keys(READERS) as SizedMarket[];

export const readSizes = (market: SizedMarket, model: string, known: KnownProduct | null = null) =>
  READERS[market](model, known ?? {});
