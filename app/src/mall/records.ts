/** What the readers of mall pages answer. Failures are answers too: nobody throws. */
import type { OptionRow, StockRow } from '../../contract/page/product.ts';

/** Size, count (below 0: there, without a count; null: none given), full price, option text. */
export type RawStockRow = [size: string, qty: number | null, px?: number | null, opt?: string];

export interface Failure {
  error: string;
  status?: number;
  ms?: number;
  /** It took too long. */
  timeout?: true;
}

/** The mall keeps its visitor out. Callers tell this word apart from all others. */
export const BLOCKED = 'blocked';
export const FETCH_FAILED = 'fetch_failed';
/** A page was there, but what was wanted was not on it. */
export const NOT_READ = 'read_failed';
/** The mall has shown another product. */
export const MOVED = 'moved';

export interface StockRead {
  ok: true;
  sizes: StockRow[];
  optRows?: OptionRow[];
  /** Nike: the mall's own word for how many are left, by size. */
  levels?: Record<string, string>;
  /** LF mall: the options as the page lists them. */
  optNames?: string[];
}
export type StockResult = StockRead | Failure;

/** A benefit price that the page shows. */
export interface ShownAmount {
  label: string;
  /** Won. */
  amount: number;
  /** The line where it stands. */
  text: string;
}

export interface DetailMedia {
  imgs: string[];
  frames: string[];
}
