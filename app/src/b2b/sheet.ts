/** The price list as its maker writes it: which column is which. The words stand in his own file: noi18n. */
import type { PriceListRow } from '../../contract/server.ts';

type Column = Exclude<keyof PriceListRow, 'line'>;

/**
 * A heading names a column when it holds one of these words, in any letter case; the first such heading counts. Words of
 * a later group count only where no heading has one of an earlier group: beside a wholesale price, any other is the shops'.
 */
const WORDS: Record<Column, string[][]> = {
  model: [['품번', '모델', 'style', 'article', 'model', '상품코드']],
  size: [['사이즈', 'size', '치수']],
  qty: [['수량', 'qty', 'quantity', '개수', '재고']],
  price: [
    ['도매가', '공급가', '매입가', '단가', '원가'],
    ['price', '가격'],
  ],
};
const COLUMNS = Object.keys(WORDS) as Column[];
const WITHOUT_HEADINGS: Record<Column, number> = { model: 0, size: 1, qty: 2, price: 3 };

/** Excel reads Korean letters only behind this mark. */
export const TEMPLATE = '\uFEFF품번,사이즈,수량,도매가\r\n';

const MOST_LINES = 3000;
const LONGEST = 80;

const placesIn = (headings: string[]) => {
  const lower = headings.map(heading => heading.toLowerCase());
  const placeOf = (column: Column) =>
    WORDS[column]
      .map(words => lower.findIndex(heading => words.some(word => heading.includes(word))))
      .find(place => place >= 0) ?? -1;
  return Object.fromEntries(COLUMNS.map(column => [column, placeOf(column)])) as Record<Column, number>;
};

/** On one line, without what can't be seen. */
export const cut = (value: unknown, most: number) =>
  String(value ?? '')
    .replace(/[\u0000-\u001f]/g, ' ')
    .trim()
    .slice(0, most);

/** `rows` without blank ones. `capped`: there are more than are taken. */
export const linesOf = (rows: string[][]): { lines: PriceListRow[]; capped: boolean } => {
  const named = placesIn(rows[0] ?? []);
  const hasHeadings = named.model >= 0 && named.price >= 0;
  const places = hasHeadings ? named : WITHOUT_HEADINGS;
  const first = hasHeadings ? 1 : 0;
  const lines = rows.slice(first, first + MOST_LINES).map((cells, at) => {
    const texts = COLUMNS.map(column => [column, cut(cells[places[column]], LONGEST)]);
    return { line: first + at + 1, ...Object.fromEntries(texts) } as PriceListRow;
  });
  return {
    lines: lines.filter(({ model, price }) => model || price),
    capped: rows.length - first > MOST_LINES,
  };
};
