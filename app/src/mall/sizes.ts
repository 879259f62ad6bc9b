/** Turns the stock rows of a page or an interface into sizes. */
import type { StockRow } from '../../contract/page/product.ts';
import { finishPx, pricesIn } from './option-price.ts';
import type { RawStockRow } from './records.ts';

export const MAX_SIZES = 60;
/** So many or more: no mall counts further. */
export const MOST_QTY = 9999;
/** The count that stands for goods without limit, where a mall has such. */
export const WITHOUT_LIMIT = 999;

/**
 * The first row of a size stands. Only a sold-out one makes room, for a later row that is there without a count.
 */
export const gatherSizes = (
  rows: unknown,
  rowOf: (code: number | null) => Omit<StockRow, 'size' | 'qty' | 'avail'> | null,
): StockRow[] => {
  const sizes = new Map<string, StockRow>();
  const all: RawStockRow[] = Array.isArray(rows) ? rows : [];
  for (const [label, code = Number.NaN, price, opt] of all) {
    const size = String(label ?? '')
      .trim()
      .slice(0, 30);
    const more = rowOf(code);
    if (!size || !more || (code !== null && !Number.isFinite(code))) continue;
    const isOpen = code === null || code < 0;
    const held = sizes.get(size);
    if (held && (held.avail || !isOpen)) continue;
    const qty = isOpen ? null : Math.min(MOST_QTY, Math.floor(code));
    sizes.set(size, {
      size,
      qty,
      avail: qty !== 0,
      ...more,
      ...(typeof price === 'number' && price >= 0 && { px: price }),
      ...(opt && { opt: opt.slice(0, 60) }),
    });
  }
  return finishPx([...sizes.values()].slice(0, MAX_SIZES), pricesIn(all));
};
