/** The sheet of asks as the user fills it: which column is which. The words stand in his own file: noi18n. */
import type { SheetLine } from '../../../contract/server.ts';

type Column = 'model' | 'size' | 'price' | 'days';

/** A heading names a column when it holds one of these words, in any letter case. */
const WORDS: Record<Column, string[]> = {
  model: ['모델', '품번', 'style', 'model', 'sku'],
  size: ['사이즈', 'size', '옵션'],
  price: ['희망가', '가격', '금액', 'price'],
  days: ['기한', '기간', '마감', 'days', 'deadline'],
};
const COLUMNS = Object.keys(WORDS) as Column[];

/** Excel reads Korean letters only behind this mark. */
export const TEMPLATE = '\uFEFF모델번호,사이즈,판매희망가,입찰기한(일)\r\n';

const MOST_LINES = 10_000;
const LONGEST = 80;

const placesIn = (cells: string[]) => {
  const lower = cells.map(cell => cell.toLowerCase());
  const placeOf = (column: Column) =>
    lower.findIndex(cell => WORDS[column].some(word => cell.includes(word)));
  return Object.fromEntries(COLUMNS.map(column => [column, placeOf(column)])) as Record<Column, number>;
};

export type SheetLines = { lines: SheetLine[]; capped: boolean } | { missing: 'columns' | 'lines' };

/** `rows` without blank ones. */
export const linesOf = (rows: string[][]): SheetLines => {
  const named = placesIn(rows[0] ?? []);
  const hasHeader = named.model >= 0 && (named.price >= 0 || named.size >= 0);
  if (hasHeader && (named.price < 0 || named.size < 0)) return { missing: 'columns' };
  const places = hasHeader ? named : { model: 0, size: 1, price: 2, days: 3 };
  const first = hasHeader ? 1 : 0;
  const lines = rows.slice(first, first + MOST_LINES).map((cells, at) => {
    const cell = (column: Column) => (cells[places[column]] ?? '').trim().slice(0, LONGEST);
    return {
      line: first + at + 1,
      model: cell('model'),
      size: cell('size'),
      price: cell('price'),
      days: cell('days'),
    };
  });
  if (!lines.length) return { missing: 'lines' };
  return { lines, capped: rows.length - first > MOST_LINES };
};
