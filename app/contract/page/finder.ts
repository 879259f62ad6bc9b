/** The lowest price of a product over all malls, and the stock lookup. */
import type { FinderRanking } from '../finder.ts';
import { type Convert, optText, text, texts } from './convert.ts';
import type { StockRow } from './product.ts';
import { ask, type Converts, type Result } from './row.ts';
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
}>;

/** The table that is left; null when it can't be told, which is not the same as an empty one. */
const stockTable =
  (name: string) =>
  <const C extends Converts>(...converts: C) => ({
    ...ask<StockItem[] | null>(name, [])(...converts),
    broken: null,
  });

export type { FinderItem, TrustLevel } from '../finder.ts';

export interface FinderMall {
  id: string;
  label: string;
}

/**
 * `empty`: the mall has answered and has none. `blocked`: it shows a block page. `rest`: the program leaves it alone for
 * a while. `fail`: it could not be read.
 */
export type FinderState = 'wait' | 'reading' | 'done' | 'empty' | 'blocked' | 'rest' | 'fail';

/** How far one mall is, and how many offers it has; or how many of the best offers' own pages are read. */
export type FinderProgress =
  | { mall: string; state: FinderState; n: number; phase?: undefined }
  | { phase: 'benefit'; done: number; total: number };

/** `error` stands alone: there is no ranking. */
export type FinderRank = (FinderRanking & { error?: undefined }) | { error: string; items?: undefined };

export interface FinderRun {
  ms: number;
  stopped: boolean;
  /** The best offers' own pages: how many there were to read, and how many named the user's price. */
  ben: { total: number; ok: number; busy: boolean; list: string[] } | null;
  /** For whoever looks into a slow search. */
  tm: object;
}

const trueUnlessFalse: Convert<boolean, boolean | undefined> = value => value !== false;

export const FINDER = {
  finderMalls: ask<FinderMall[]>('finder:malls', [])(),
  /** Search words, malls, and whether to read the expected benefit price too. */
  finderRun: ask<Result<FinderRun>>('finder:run')(text, texts(), trueUnlessFalse),
  finderStop: ask('finder:stop')(),
  stockPlatforms: ask<Omit<MallChoice, 'auto'>[]>('stock:platforms', [])(),
  stockRows: stockTable('stock:rows')(),
  stockCheck: ask<StockAnswer>('stock:check')(optText(1000)),
  stockRemove: stockTable('stock:remove')(optText()),
  stockClear: stockTable('stock:clear')(),
};
