/** What a mall's interface or a page's source says of its stock, as sizes and as options. */
import type { OptionRow, StockRow } from '../../../contract/page/product.ts';
import { finishPx, pricesIn } from '../option-price.ts';
import type { RawStockRow } from '../records.ts';
import { gatherSizes } from '../sizes.ts';

/** Where a count comes from. */
export const COUNTED = 'count';

export const sizesFromRows = (rows: RawStockRow[]): StockRow[] =>
  gatherSizes(rows, code => ({ source: code === null ? 'inventory' : COUNTED }));

/** Runs in pages, too: it uses only its argument. */
export const optionRows = (rows: RawStockRow[]): OptionRow[] =>
  rows.flatMap(([size, code, px, opt]): OptionRow[] => {
    if (!opt || !(code === null || Number.isFinite(code))) return [];
    const price = typeof px === 'number' && px >= 0 ? { px } : {};
    return [{ size, opt, qty: code === null || code < 0 ? null : code, avail: code !== 0, ...price }];
  });

export const optionRowsOf = (rows: RawStockRow[]): OptionRow[] =>
  finishPx(optionRows(rows).slice(0, 200), pricesIn(rows));
