/** What buyers in China see for each size: from whoever has read it lately, else from the portal. */
import type { PricedSize, SizeSales } from '../../contract/page/product.ts';
import { PATHS, type SizeCacheAnswer } from '../../contract/server.ts';
import { authed, authedOnce } from '../core/server-client.ts';
import { poizonSizes } from './poizon/bid-sizes.ts';
import { poizon } from './poizon/lookup.ts';
import { poizonEntries, poizonSystem } from './size-entries.ts';

interface Wanted {
  model: string;
  /** The listing that is meant, where it is known. */
  spu: string;
  /** Others have read the same listing under the model. */
  isShared: boolean;
  pick?: string;
}
export type ShownSizes =
  | { ok: true; sizes: PricedSize[]; size_sales?: SizeSales[]; spu?: string | null; cached?: true }
  | { error: string; reason?: string };

const pathOf = (model: string) => PATHS.sizeCache + encodeURIComponent(model);

/**
 * A failed request gives an empty list, just like a model nobody has read, and `shownSizes` then
 * goes on to the portal.
 */
const readByOthers = async (model: string): Promise<PricedSize[]> => {
  const held = await authedOnce<SizeCacheAnswer>('GET', pathOf(model)).catch(() => null);
  // Takes off the prefix that `poizonEntries` puts before bare numbers: "KR 270" becomes "270"
  // again, while "EU 42" stays as it is.
  return (held?.poizon?.sizes ?? []).map(({ label, bid }) => ({
    size: label.replace(/^KR\s*/i, ''),
    price: bid,
  }));
};

export const shownSizes = async ({ model, spu, isShared, pick }: Wanted): Promise<ShownSizes> => {
  // The shared sizes are filed under the model alone, so they can't answer for one particular
  // listing. With a `spu` they are passed over.
  const known = isShared && !spu ? await readByOthers(model) : [];
  if (known.length) return { ok: true, sizes: known, cached: true };
  if (spu) return (await poizonSizes(spu, true, model)) as ShownSizes;
  const found = await poizon(model, null, { sizes: true, urgent: true, ...(pick && { pick }) });
  // An answer without `ok` carries the reason for the failure and goes back unchanged.
  if (!('ok' in found)) return found;
  const { cn_sizes: sizes, spu_id } = found.data;
  // Only missing sizes count as a failure; an empty list is still an answer.
  return sizes ? { ok: true, sizes, spu: spu_id } : { error: 'fail' };
};

/**
 * Sizes without a price drop out in `poizonEntries`, and when none is left nothing is sent. The
 * caller doesn't wait for the request, and its failure goes unnoticed.
 */
export const shareShown = (model: string, sizes: PricedSize[]) => {
  const entries = poizonEntries(sizes);
  if (!entries.length) return;
  const poizon = { size_system: poizonSystem(entries), sizes: entries };
  authed('PUT', pathOf(model), { poizon }).catch(() => {});
};
