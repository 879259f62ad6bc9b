/** The lowest price of a product over all malls, and the stock lookup. */
import { type Convert, optText, text, texts } from './convert.ts';
import { ask, type Loose, type Result } from './row.ts';
import type { MallChoice } from './sourcing.ts';

/** One size's stock. */
export interface StockRow {
  size: string;
  /** 0 when sold out, none when unknown. */
  qty: number | null;
  /** Can be bought although no count is known. */
  avail?: boolean;
  /** The count is a lower bound. */
  cap?: boolean;
}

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
