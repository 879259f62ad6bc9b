/** Answers take time: what was asked for another model or another listing than the item has by now is not its own. */
import type { AutoItem } from '../../contract/page.ts';

interface Asked {
  model: string | null | undefined;
  kream: string | undefined;
  poizon: string | undefined;
}

export const productOf = ({ model_no, picks }: AutoItem): Asked => ({
  model: model_no,
  kream: picks?.kream?.v,
  poizon: picks?.poizon?.v,
});

export const isSameProduct = (item: AutoItem, asked: Asked): boolean => {
  const { model, kream, poizon } = productOf(item);
  return model === asked.model && kream === asked.kream && poizon === asked.poizon;
};
