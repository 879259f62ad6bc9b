/** What the readers of mall pages answer. Failures are answers too: nobody throws. */

/** One size of a product. */
export interface StockRow {
  size: string;
  /** Null: the mall names no number. */
  qty: number | null;
  avail: boolean;
  /** Where the count comes from. */
  source?: string;
  /** True: there are at least so many. A number: a count that reaches it means at least so many. */
  cap?: boolean | number;
  /** The option's full price, until `finishPx` has run. */
  px?: number;
  /** What the size costs more than the cheapest, 1 to 10,000,000 won. */
  add?: number;
  opt?: string;
  /** The counts of its colours. */
  colors?: { c: string; q: number | null }[];
}

/** One option behind the sizes, such as a colour in a size. */
export interface OptionRow {
  size: string;
  opt: string;
  qty: number | null;
  avail: boolean;
}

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
