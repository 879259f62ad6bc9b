/** The lowest price of a product over all malls, and the stock lookup. */
import { type Convert, optText, text, texts } from './convert.ts';
import type { StockRow } from './product.ts';
import { ask, type Converts, type Loose, type Result } from './row.ts';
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
  /** ISO time at which the mall was read. */
  at: string;
  /** Read just now, known here, or read by another user. */
  from: StockSource;
}
export type StockSource = 'site' | 'local' | 'shared';

export type StockAnswer = Result<{
  row: StockItem;
  /** The whole table. */
  rows: StockItem[];
  from: StockSource;
  /** So many old products had to go. */
  dropped: number;
}> & {
  /** Of a refusal: the same may be asked again in a moment. */
  again?: boolean;
};

/** The table that is left; null when it can't be told, which is not the same as an empty one. */
const stockTable =
  (name: string) =>
  <const C extends Converts>(...converts: C) => ({
    ...ask<StockItem[] | null>(name, [])(...converts),
    broken: null,
  });

const trueUnlessFalse: Convert<boolean, boolean | undefined> = value => value !== false;

export const FINDER = {
  finderMalls: ask<Loose[]>('finder:malls', [])(),
  /** Search words, malls, and whether to read the expected benefit price too. */
  finderRun: ask('finder:run')(text, texts(), trueUnlessFalse),
  finderStop: ask('finder:stop')(),
  stockPlatforms: ask<Omit<MallChoice, 'auto'>[]>('stock:platforms', [])(),
  stockRows: stockTable('stock:rows')(),
  stockCheck: ask<StockAnswer>('stock:check')(optText(1000)),
  stockRemove: stockTable('stock:remove')(optText()),
  stockClear: stockTable('stock:clear')(),
};
