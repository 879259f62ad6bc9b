/** Many listings hold several colours, and their options name colour and size together. */
import { change } from '../../contract/change.ts';
import type { OptionRow, StockRow } from '../../contract/page/product.ts';
import { finishPx } from './option-price.ts';
import { COUNTED } from './product-reader/stock-rows.ts';
import type { StockRead } from './records.ts';
import { MOST_QTY } from './sizes.ts';
import { COLOR_WORD } from './words.ts';

const MOST_COLOURS = 12;

/** As the option's text writes it: a colour word, else what stands before the size. */
export const colorOfOpt = ({ opt, size }: Pick<OptionRow, 'opt' | 'size'>): string => {
  const word = COLOR_WORD.exec(opt)?.[1];
  if (word) return word;
  return opt
    .slice(0, Math.max(0, opt.length - size.length))
    .replace(/[/\s]+$/, '')
    .trim();
};

/** The size alone. */
export const stripColor = (label: string): string => {
  const word = COLOR_WORD.exec(label)?.[1];
  if (!word) return label;
  const rest = label
    .replace(word, '')
    .replace(/^[\s/_\-.:·]+|[\s/_\-.:·]+$/g, '')
    .trim();
  return (rest || label).slice(0, 12);
};

const listOf = <T>(value: T[] | null | undefined): T[] => (Array.isArray(value) ? value : []);

export const colorsOf = (rows: OptionRow[] | null | undefined): string[] =>
  [...new Set(listOf(rows).map(colorOfOpt))].filter(Boolean).slice(0, MOST_COLOURS);

/** From sizes that name their colour. */
export const rowsFromLabeled = (sizes: StockRow[] | null | undefined): OptionRow[] =>
  listOf(sizes)
    .filter(({ size }) => COLOR_WORD.test(size))
    .map(({ size, qty, avail, add, cap }) => ({
      size: stripColor(size),
      opt: size.slice(0, 60),
      qty,
      avail,
      ...(cap === true && { cap }),
      ...(add && { add }),
    }));

/** Both counts, or none once one is not known. */
const sum = (one: number | null, other: number | null) =>
  one === null || other === null ? null : one + other;

type ColourCount = { c: string; q: number | null };

/** How many of each colour there are of a size; nothing where there is but one colour. */
export const colorBreak = (rows: OptionRow[] | null | undefined): Record<string, ColourCount[]> | null => {
  if (colorsOf(rows).length < 2) return null;
  const counts: Record<string, ColourCount[]> = {};
  for (const row of listOf(rows)) {
    const colour = colorOfOpt(row).trim().slice(0, 20);
    if (!colour || !row.size) continue;
    const entries = (counts[row.size] ??= []);
    const held = entries.find(({ c }) => c === colour);
    if (held) held.q = sum(held.q, row.qty ?? null);
    else entries.push({ c: colour, q: row.qty ?? null });
  }
  for (const [size, entries] of Object.entries(counts)) {
    counts[size] = entries.sort((a, b) => (b.q ?? -1) - (a.q ?? -1)).slice(0, MOST_COLOURS);
  }
  return counts;
};

type Mergeable = Pick<StockRow, 'size' | 'qty' | 'avail' | 'add' | 'cap'>;

/** One row for all that are called the same: as cheap as the cheapest that is there. */
export const mergeRows = <Row extends Mergeable>(rows: Row[], keyOf: (row: Row) => string): StockRow[] => {
  const merged = new Map<string, StockRow>();
  for (const row of rows) {
    const { qty, avail, add = 0, cap = MOST_QTY } = row;
    const size = keyOf(row);
    const held = merged.get(size);
    if (!held) merged.set(size, { size, qty, avail, add, source: COUNTED, cap });
    else if (avail) {
      const least = held.avail ? Math.min(held.add ?? 0, add) : add;
      change(held, { avail, qty: sum(held.qty, qty), add: least, ...(cap === true && { cap }) });
    }
  }
  return finishPx([...merged.values()]);
};

/** One row for each size, whatever its colours. */
export const mergeBySize = (rows: OptionRow[]) => mergeRows(rows, ({ size }) => stripColor(size));

const withoutRepeats = (rows: OptionRow[]): OptionRow[] => {
  const known = new Set<string>();
  return rows.filter(({ opt, size, qty, avail }) => {
    const key = JSON.stringify([opt, size, qty, avail]);
    if (opt && known.has(key)) return false;
    known.add(key);
    return true;
  });
};

/** The sizes of one colour, or a row for each colour and size. */
export const colorSizes = (stock: Pick<StockRead, 'sizes' | 'optRows'>, colour = ''): StockRow[] => {
  const own = withoutRepeats(listOf(stock.optRows));
  const labelled = own.some(colorOfOpt) ? [] : rowsFromLabeled(stock.sizes);
  const rows = labelled.length ? labelled : own;
  if (colour) {
    const wanted = rows.filter(row => colorOfOpt(row).includes(colour));
    return wanted.length ? mergeBySize(wanted) : stock.sizes;
  }
  if (colorsOf(rows).length < 2) return stock.sizes;
  // Where one chooses the colour first, it stands in the size's place, too.
  return mergeRows(rows, row => [...new Set([colorOfOpt(row), stripColor(row.size)])].join(' ').trim());
};
