/** Whether a size is left that is worth buying. */
import type { AutoItem } from '../../../contract/page.ts';
import { sizeKey } from '../../product/size-key.ts';

export const payingSizes = ({ stage2 }: AutoItem) =>
  [...(stage2?.kream?.sizes ?? []), ...(stage2?.poizon?.sizes ?? [])].filter(({ profitable }) => profitable);

/** Of the sizes that pay, where there are any; else of all. */
export function isSoldOut(item: AutoItem): boolean {
  const left = new Set((item.stock ?? []).filter(({ qty }) => qty !== 0).map(({ size }) => sizeKey(size)));
  const paying = payingSizes(item);
  if (!left.size || !paying.length) return !left.size;
  const listed = new Set(item.stock!.map(({ size }) => sizeKey(size)));
  return !paying.some(({ matched_mm, size, label, in_stock }) => {
    const key = matched_mm ? String(matched_mm) : sizeKey(size ?? label ?? '');
    // The mall may call an M `블랙 M`: the server has found it all the same.
    return left.has(key) || (!matched_mm && !listed.has(key) && in_stock === true);
  });
}
