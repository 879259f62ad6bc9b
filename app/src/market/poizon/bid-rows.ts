/** The table of a bid page: one row a size, with the price at which buyers in China see it. */
import type { Page } from '../../../../shell/types.ts';
import { evalIn, inPage } from '../../core/page-script.ts';
import { BID } from './marks.ts';

const READ_MS = 3000;

interface RawRow {
  /** What each cell shows, with its line breaks. */
  cells: string[];
  inputs: string[];
}

const rowsOfTable = (rows: string, mark: string): RawRow[] | null => {
  const ofSizes = [...document.querySelectorAll<HTMLTableRowElement>(rows)].filter(row =>
    row.innerText.includes(mark),
  );
  if (!ofSizes.length) return null;
  return ofSizes.map(row => ({
    cells: [...row.cells].map(cell => cell.innerText),
    inputs: [...row.querySelectorAll('input')].map(input => input.ariaValueNow || input.value),
  }));
};

const POIZON_BID_SIZES = inPage(rowsOfTable, BID.rows, BID.sku);

// ---- sizes ----------------------------------------------------------------------------------------------

/** The systems that sizes are named in, and how labels write them. The same names stand on the page's tabs. */
const SIZE_SYS_SRC = [
  ['KR', 'KR'],
  ['JP', 'JP'],
  ['EU', 'EU'],
  ['US', String.raw`US(?!\s*(?:M|W)(?:EN|OMEN)?\b)`],
  ['US Men', String.raw`US\s*M(?:EN)?`],
  ['US Women', String.raw`US\s*W(?:OMEN)?`],
  ['UK', 'UK'],
  ['SIZE', 'SIZE'],
] as const;
export const SIZE_TABS: readonly string[] = SIZE_SYS_SRC.map(([name]) => name);

const SIZE_VAL_SRC = String.raw`(\d{1,3}(?:\.\d)?\s*[⅓⅔½]?|[2-5]?X{0,3}[SL]|M|F|FREE)`;
const SIZE_TAIL_SRC = String.raw`(?:^|\s)${SIZE_VAL_SRC}\s*$`;

const SYSTEMS = SIZE_SYS_SRC.map(([name, label]) => ({
  name,
  pattern: new RegExp(String.raw`(?:^|[\s(/])${label}\s*[:.]?\s*${SIZE_VAL_SRC}(?=$|[\s,)/])`, 'i'),
}));
const TAIL = new RegExp(SIZE_TAIL_SRC, 'i');
const KR = /KR\s*(\d+(?:\.\d+)?)(\s*\(EU\s*[\d.]+\))?/i;
const LONGEST = 30;

const inOneLine = (text: string) => text.replace(/\s+/g, ' ').trim();
const unspaced = (text: string) => text.replace(/\s/g, '');

interface Size {
  size: string;
  /** The system that the label names, if it names one. */
  sys: string;
  kr: boolean;
}

/** `블랙 KR 235 (EU 36.5)` is the size `235 (EU 36.5)`. */
export const sizeOf = (label: string): Size => {
  const [, kr, eu = ''] = KR.exec(label) ?? [];
  if (kr) return { size: inOneLine(`${kr} ${eu}`), sys: 'KR', kr: true };
  for (const { name, pattern } of SYSTEMS) {
    const value = pattern.exec(label)?.[1];
    if (value) return { size: `${name} ${unspaced(value)}`, sys: name, kr: false };
  }
  const bare = TAIL.exec(label)?.[1];
  return { size: bare ? unspaced(bare) : label.slice(-LONGEST), sys: '', kr: false };
};

// ---- prices ---------------------------------------------------------------------------------------------

const PRICE = /^[₩￦]\s*([\d,]+)$/;
const DASH = /^[₩￦]?\s*--$/;
const PRICE_FIRST = /^[₩￦]\s*([\d,]+)/;
const VALUE_FIRST = /^(?:[₩￦]\s*\d|[₩￦]?\s*--)/;
/** Smaller numbers in a row are how many pieces are offered. */
const LEAST_PRICE = 10_000;

interface Price {
  price: number | null;
  /** The page says that buyers see no price for this size. */
  none: boolean;
  /** From the price that is shown, or from the field of the seller's own bid. */
  from: 'box' | 'input' | '';
}

const linesOf = (cell: string) =>
  cell
    .split('\n')
    .map(line => line.trim())
    .filter(line => line);

/** Above the button that takes the price over stand the price itself and captions with other amounts. */
const exposedIn = (cell: string) => {
  const lines = linesOf(cell);
  const end = lines.indexOf(BID.apply);
  return lines
    .slice(0, end < 0 ? lines.length : end)
    .filter((_, at, all) => !all[at - 1]?.endsWith(':'))
    .findLast(line => PRICE.test(line) || DASH.test(line));
};

/** The cell with the price, where one is found, and what stands there. */
const valueIn = (cells: string[], current: boolean): { cell?: string; value?: string } => {
  const exposure = cells.find(cell => BID.exposure.test(cell));
  if (exposure) return { cell: exposure, value: exposedIn(exposure) };
  const applied = cells.filter(cell => cell.includes(BID.apply));
  const priced = applied.find(cell => VALUE_FIRST.test(linesOf(cell)[0] ?? ''));
  if (priced) return { cell: priced, value: linesOf(priced)[0] };
  return current ? { cell: applied[0], value: '--' } : {};
};

const priceOf = ({ cells, inputs }: RawRow, current: boolean): Price => {
  const { cell, value = '' } = valueIn(cells, current);
  const amount = Number(PRICE_FIRST.exec(value)?.[1]?.replaceAll(',', ''));
  if (amount) return { price: amount, none: false, from: 'box' };
  if (cell) return { price: null, none: DASH.test(value), from: '' };
  const typed = inputs.map(text => Number(text.replace(/\D/g, ''))).find(number => number >= LEAST_PRICE);
  return typed ? { price: typed, none: false, from: 'input' } : { price: null, none: false, from: '' };
};

// ---- rows -----------------------------------------------------------------------------------------------

export interface BidRow extends Size, Price {
  /** Tells it from the same size in another colour. */
  sku: string;
  /** How the cells of the first row begin, for finding out why a price was not seen. */
  sample?: string[];
}

const SAMPLE = 24;

export const bidRowsOf = (table: RawRow[]): BidRow[] => {
  const current = table.some(({ cells }) => BID.exposure.test(cells.join('\n')));
  const rows: BidRow[] = [];
  for (const row of table) {
    const sku = row.cells.find(cell => cell.includes(BID.sku)) ?? '';
    const size = sizeOf(inOneLine(sku.split(BID.sku)[0]!));
    if (!size.size) continue;
    const sample = row.cells.map(cell => (linesOf(cell)[0] ?? '').slice(0, SAMPLE));
    rows.push({ sku, ...size, ...priceOf(row, current), ...(!rows.length && { sample }) });
  }
  return rows;
};

export const readBidRows = async (page: Page): Promise<BidRow[]> =>
  bidRowsOf((await evalIn(page, POIZON_BID_SIZES, READ_MS)) ?? []);
