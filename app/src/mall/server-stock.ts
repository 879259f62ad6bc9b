/** Stock rows as the maker's server takes them. */
import type { StockRow } from '../../contract/page/product.ts';

export interface ServerStock {
  size: string;
  qty: number | null;
  add?: number;
  opt?: string;
  colors?: { c: string; q: number | null }[];
}

const MOST_ROWS = 60;
const SIZE = 12;
const LAST_SIZE = /(?:^|[\s/_-])(\d{2,3}(?:\.5)?|[2-5]?X{0,3}[SLM]|XXS|FREE|F|ONE ?SIZE|OS)$/i;

const clean = (text: unknown, most: number): string =>
  String(text ?? '')
    .replace(/[\x00-\x1f\x7f<>]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
    .slice(0, most);

const coloursOf = ({ colors = [] }: Partial<StockRow>) =>
  colors
    .slice(0, 12)
    .map(({ c, q }) => ({ c: clean(c, 20), q: Number.isFinite(q) && q! >= 0 && q! <= 100_000 ? q : null }))
    .filter(({ c }) => c);

/** A size that is too long is an option's text; the size stands at its end. */
const named = (row: Partial<StockRow>) => {
  const [long, opt] = [clean(row.size, 60), clean(row.opt, 60)];
  if (long.length <= SIZE) return { size: long, opt };
  return { size: LAST_SIZE.exec(long)?.[1] ?? long.slice(-SIZE).trim(), opt: opt || long };
};

export const toServer = (rows: unknown, withColors = false): ServerStock[] | null => {
  if (!Array.isArray(rows)) return null;
  const sizes = (rows as Partial<StockRow>[]).filter(row => row?.size).slice(0, MOST_ROWS);
  return sizes.map(row => {
    const { size, opt } = named(row);
    const colors = withColors ? coloursOf(row) : [];
    return {
      size,
      qty: row.qty ?? null,
      ...(row.add! >= 1 && row.add! <= 10_000_000 && { add: row.add }),
      ...(opt && { opt }),
      ...(colors.length && { colors }),
    };
  });
};
