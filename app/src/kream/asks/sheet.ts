/** The sheet of asks as the user fills it: which column is which. The words stand in his own file: noi18n. */
import type { SheetLine } from '../../../contract/server.ts';
import { type Column, findHeadings, TOP_ROWS } from '../../core/sheet/headings.ts';

type Name = Exclude<keyof SheetLine, 'line'>;

const MODEL = ['모델', '품번', 'style', 'model', 'sku'];
const SIZE = ['사이즈', 'size', '옵션'];
const PRICE = [['희망가'], ['가격', '금액', 'price']];
const COLUMNS: Column<Name>[] = [
  // What the user has paid himself is no price to ask.
  { name: 'price', words: PRICE, never: ['매입', '구매', '도매', '공급', '원가'] },
  { name: 'size', words: [SIZE] },
  { name: 'model', words: [MODEL] },
  { name: 'days', words: [['기한', '기간', '마감', 'days', 'deadline']], isOptional: true },
];
const WITHOUT_HEADINGS: Record<Name, number> = { model: 0, size: 1, price: 2, days: 3 };

/** Excel reads Korean letters only behind this mark. */
export const TEMPLATE = '\uFEFF모델번호,사이즈,판매희망가,입찰기한(일)\r\n';

const MOST_LINES = 10_000;
const LONGEST = 80;

/** These are headings, but not all that it takes. Below the first row, whatever has an amount is a line to be placed. */
const lacksColumns = (row: string[], at: number) => {
  if (at && row.some(cell => /^[\d,.]+원?$/.test(cell))) return false;
  const names = (words: string[]) => row.some(cell => words.some(word => cell.toLowerCase().includes(word)));
  return names(MODEL) && (names(SIZE) || names(PRICE.flat()));
};

export type SheetLines = { lines: SheetLine[]; capped: boolean } | { missing: 'columns' | 'lines' };

/** `numbers` are those of the rows in the sheet, where blank ones were left out. */
export const linesOf = (rows: string[][], numbers = rows.map((_, at) => at + 1)): SheetLines => {
  const headings = findHeadings(rows, COLUMNS);
  // By its place alone, what the user has paid would be taken for the price.
  if (!headings && rows.slice(0, TOP_ROWS).some(lacksColumns)) return { missing: 'columns' };
  const places = headings?.places ?? WITHOUT_HEADINGS;
  const first = headings ? headings.at + 1 : 0;
  const lines = rows.slice(first, first + MOST_LINES).map((cells, at) => {
    const cell = (name: Name) => (cells[places[name]] ?? '').trim().slice(0, LONGEST);
    return {
      line: numbers[first + at]!,
      model: cell('model'),
      size: cell('size'),
      price: cell('price'),
      days: cell('days'),
    };
  });
  if (!lines.length) return { missing: 'lines' };
  return { lines, capped: rows.length - first > MOST_LINES };
};
