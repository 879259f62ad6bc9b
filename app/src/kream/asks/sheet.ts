/** The sheet of asks as the user fills it: which column is which. The words stand in his own file: noi18n. */
import type { SheetLine } from '../../../contract/server.ts';
import {
  type Column,
  findHeadings,
  names,
  OTHER_MONEY,
  standElsewhere,
  topRows,
} from '../../core/sheet/headings.ts';
import { asShown, sizeIn } from '../../core/sheet/typed.ts';

type Name = Exclude<keyof SheetLine, 'line'>;

/** What the user has paid himself is no price to ask, nor is what he gets in the end or what others take. */
const PAID = '매입|구매|도매|공급|원가|purchase|cost|wholesale';
const OTHERS =
  '(?:정산|수수료|할인|합계|총)금액|(?:발매|정상|소비자|거래|시세|즉시판매|최저)가격|(?:retail|total)price';
const COLUMNS: Column<Name>[] = [
  {
    name: 'price',
    words: [['희망가'], ['가격', '금액', 'price']],
    never: new RegExp(`${PAID}|${OTHERS}|${OTHER_MONEY}`),
  },
  { name: 'size', words: [['사이즈', 'size', '옵션']] },
  { name: 'model', words: [['모델', '품번', 'style', 'model', 'sku']] },
  { name: 'days', words: [['기한', '기간', '마감', 'days', 'deadline']], isOptional: true },
];
const WITHOUT_HEADINGS: Record<Name, number> = { model: 0, size: 1, price: 2, days: 3 };

/** Excel reads Korean letters only behind this mark. */
export const TEMPLATE = '\uFEFF모델번호,사이즈,판매희망가,입찰기한(일)\r\n';

const MOST_LINES = 10_000;
const LONGEST = 80;

/** These are headings, but not all that it takes: by its place alone, what the user has paid would be taken for the price. */
const lacksColumns = (row: string[]) =>
  (names(row, /모델|품번|style|model|sku/) && names(row, /사이즈|size|옵션|희망가|가격|금액|price/)) ||
  standElsewhere(row, COLUMNS, WITHOUT_HEADINGS);

export type SheetLines = { lines: SheetLine[]; capped: boolean } | { missing: 'columns' | 'lines' };

/** `numbers` are those of the rows in the sheet, where blank ones were left out. */
export const linesOf = (rows: string[][], numbers = rows.map((_, at) => at + 1)): SheetLines => {
  const headings = findHeadings(rows, COLUMNS);
  if (!headings && topRows(rows).some(lacksColumns)) return { missing: 'columns' };
  const { first, places } = headings ?? { first: 0, places: WITHOUT_HEADINGS };
  const lines = rows.slice(first, first + MOST_LINES).map((cells, at) => {
    const cell = (name: Name) => (cells[places[name]] ?? '').trim().slice(0, LONGEST);
    return {
      line: numbers[first + at]!,
      model: cell('model'),
      size: sizeIn(cell('size')),
      price: asShown(cell('price')),
      days: cell('days'),
    };
  });
  if (!lines.length) return { missing: 'lines' };
  return { lines, capped: rows.length - first > MOST_LINES };
};
