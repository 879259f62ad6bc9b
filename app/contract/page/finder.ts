/** The lowest price of a product over all malls, and the stock lookup. */
import { type Convert, optText, text, texts } from './convert.ts';
import type { StockRow } from './product.ts';
import { ask, type Loose, type Result } from './row.ts';
import type { MallChoice } from './sourcing.ts';

/** A product of the stock table. */
export interface StockItem {
  id: string;
  shop: string;
  title: string;
  brand: string;
  model_no: string;
  thumb: string;
  url: string;
  sizes: StockRow[];
}

const trueUnlessFalse: Convert<boolean, boolean | undefined> = value => value !== false;

export const FINDER = {
  finderMalls: ask<Loose[]>('finder:malls', [])(),
  /** Search words, malls, and whether to read the expected benefit price too. */
  finderRun: ask('finder:run')(text, texts(), trueUnlessFalse),
  finderStop: ask('finder:stop')(),
  stockPlatforms: ask<Omit<MallChoice, 'auto'>[]>('stock:platforms', [])(),
  stockRows: ask<StockItem[]>('stock:rows', [])(),
  stockCheck: ask<Result<{ row: StockItem; from: string }>>('stock:check')(optText(1000)),
  /** Both answer the rows that are left. */
  stockRemove: ask<StockItem[]>('stock:remove', [])(optText()),
  stockClear: ask<StockItem[]>('stock:clear', [])(),
};
