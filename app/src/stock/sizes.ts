/** Sizes as the stock table keeps them, whatever reader or cache they come from. */
import type { StockRow } from '../../contract/page.ts';

const MOST_SIZES = 80;
/**
 * A larger count is lowered to this, while an extra price above `MOST_EXTRA` is left out
 * altogether.
 */
const MOST_QTY = 99_999;
const MOST_EXTRA = 10_000_000;

/** One line of text; anything that is no text is empty. */
export const clean = (value: unknown, most: number): string =>
  typeof value === 'string'
    ? value
        .replace(/<br\s*\/?>/gi, ' ')
        .replace(/\s+/g, ' ')
        .trim()
        .slice(0, most)
    : '';

/**
 * The text is cut to 500 characters before the test, and a blank anywhere in what is left makes
 * the answer empty.
 */
export const httpsOnly = (value: unknown): string => {
  const address = typeof value === 'string' ? value.slice(0, 500) : '';
  return /^https:\/\/\S+$/.test(address) ? address : '';
};

/**
 * Both bounds are included. Text such as "5" is no number here and fails, as do NaN and fractions.
 */
const isWhole = (value: unknown, least: number, most = Number.POSITIVE_INFINITY): value is number =>
  Number.isInteger(value) && (value as number) >= least && (value as number) <= most;

export type KeptSize = Pick<StockRow, 'size' | 'qty' | 'add' | 'opt'> & { avail?: boolean; cap?: true };

/**
 * A quantity that is no whole number from 0 up becomes null, which keeps "unknown" apart from
 * "sold out".
 */
const kept = ({ size, qty, avail, cap, add, opt }: Partial<StockRow>): KeptSize => {
  const count = isWhole(qty, 0) ? Math.min(MOST_QTY, qty) : null;
  // A numeric cap is the most a reader could see: 10 counted with a cap of 10 means at least 10,
  // while 3 with that cap is exact.
  const isLeast = cap === true || (isWhole(cap, 1) && count !== null && count >= cap);
  // The first pass turns `<br>` into a blank while its brackets still stand; the second closes the
  // gaps that removed brackets leave.
  const option = clean(clean(opt, 200).replace(/[<>]/g, ' '), 60);
  return {
    size: clean(size, 30),
    qty: count,
    ...(typeof avail === 'boolean' && { avail }),
    ...(isLeast && { cap: true }),
    ...(isWhole(add, 1, MOST_EXTRA) && { add }),
    ...(option && { opt: option }),
  };
};

/** The first of those that say the same stands. */
export const tidy = (sizes: unknown): KeptSize[] => {
  const found = new Map<string, KeptSize>();
  for (const row of Array.isArray(sizes) ? sizes : []) {
    const size = kept(row ?? {});
    // As a JSON list, size and option can't run into each other, and a missing option has a key of
    // its own.
    const key = JSON.stringify([size.size, size.opt]);
    if (size.size && !found.has(key)) found.set(key, size);
    if (found.size === MOST_SIZES) break;
  }
  return [...found.values()];
};
