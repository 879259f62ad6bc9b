/** Both markets, for whoever asks by phone. */
import { marketUse } from '../core/store.ts';
import { isLinked } from '../links/index.ts';
import * as market from '../market/index.ts';

export type KreamAnswer = Awaited<ReturnType<typeof market.kream>>;
export type PoizonAnswer = Awaited<ReturnType<typeof market.poizon>>;

/** Which of them the user wants and can use. */
export const marketsInUse = () => {
  const { kream, poizon } = marketUse();
  return { kream, poizon: poizon && isLinked('poizon') };
};

/** What was read of the model spares others the reading; not what rests on the user's own choice. */
export const share = async (model: string, name: 'kream' | 'poizon', answer: KreamAnswer | PoizonAnswer) => {
  if (!('ok' in answer) || ('noShare' in answer && answer.noShare)) return;
  const url = 'product_url' in answer && { product_url: answer.product_url };
  await market.putSingleCache(model, name, { ...answer.data, ...url });
};
