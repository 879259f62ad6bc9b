/** POIZON prices by size, which the maker's server knows of most models. */
import { PATHS, type PoizonSizesAnswer, type PoizonSizesBody } from '../../app/contract/server.ts';
import { seedOf } from '../goods.ts';
import type { Area, Office } from './call.ts';

const UNKNOWN_OF_TEN = 2;

/** `KR 270 (EU 42.5)` is the Korean size 270; every other system keeps its name. */
const sizeOf = (label: string) => label.replace(/^KR /, '').replace(/ \(.*\)$/, '');

export const marketOffice = ({ clock }: Office) => {
  const asked = new Set<string>();

  const poizonSizes = async ({ model_no }: PoizonSizesBody): Promise<PoizonSizesAnswer> => {
    // The market is large, and a world in which nobody asks for it does without.
    const { PRODUCTS, skusOf, spuOf } = await import('../sites/poizon/market.ts');
    const model = String(model_no).trim().toUpperCase();
    const good = PRODUCTS.find(product => product.model && product.model === model);
    const sizes = good ? skusOf(good, clock.now()) : [];
    const priced = sizes.flatMap(({ label, exposed }) =>
      exposed ? { size: sizeOf(label), price: exposed } : [],
    );
    if (!good || !priced.length || seedOf(model) % 10 < UNKNOWN_OF_TEN)
      return { ok: false, error: 'no_sizes' };
    const cached = asked.has(model);
    asked.add(model);
    return { ok: true, sizes: priced, spu_id: spuOf(good), cached };
  };

  const calls: Area = { own: { [`POST ${PATHS.poizonSizes}`]: ({ body }) => poizonSizes(body ?? {}) } };
  return { calls };
};
