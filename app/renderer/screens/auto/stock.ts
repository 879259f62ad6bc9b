/** Whether a size is left that is worth buying. */
import type { AutoItem } from '../../../contract/page.ts';

/** There are few labels, and thousands of products that have them. */
const keys = new Map<string, string>();

/** Malls and markets write the same size in other ways: what begins with a number counts by that number. */
export function sizeKey(label: string): string {
  let key = keys.get(label);
  if (key === undefined) {
    key = /^\D*(\d[\d.]*)/.exec(label)?.[1] ?? label.trim().toUpperCase();
    keys.set(label, key);
  }
  return key;
}

/** Of the sizes that pay, once they are known; of all until then. */
export function isSoldOut({ stock = [], stage2 }: AutoItem): boolean {
  const left = new Set(stock.filter(({ qty }) => qty !== 0).map(({ size }) => sizeKey(size)));
  if (!left.size || !stage2) return !left.size;
  const judged = [...(stage2.kream?.sizes ?? []), ...(stage2.poizon?.sizes ?? [])];
  return !judged.some(
    ({ profitable, matched_mm, size, label }) =>
      profitable && left.has(matched_mm ? String(matched_mm) : sizeKey(size ?? label ?? '')),
  );
}
