/** Whether a size is left that is worth buying. */
import type { AutoItem } from '../../../contract/page.ts';

/** Malls and markets write the same size in other ways: what begins with a number counts by that number. */
export function sizeKey(label: string): string {
  const [, number] = /^\D*(\d[\d.]*)/.exec(label) ?? [];
  return number ?? label.trim().toUpperCase();
}

/** Of the sizes that pay, once they are known; of all until then. */
export function isSoldOut({ stock = [], stage2 }: AutoItem): boolean {
  const judged = stage2 && [...(stage2.kream?.sizes ?? []), ...(stage2.poizon?.sizes ?? [])];
  const paying =
    judged &&
    new Set(
      judged
        .filter(({ profitable }) => profitable)
        .map(({ size, label, matched_mm }) =>
          matched_mm ? String(matched_mm) : sizeKey(size ?? label ?? ''),
        ),
    );
  return !stock.some(({ size, qty }) => (!paying || paying.has(sizeKey(size))) && qty !== 0);
}
