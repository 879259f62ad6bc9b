/** The price list as its maker writes it: which column is which. The words stand in his own file: noi18n. */
import type { PriceSheet } from '../../contract/page.ts';
import type { PriceListRow } from '../../contract/server.ts';
import {
  type Column,
  findHeadings,
  fits,
  isInOtherUnit,
  NOT_WON,
  outside,
  standElsewhere,
} from '../core/sheet/headings.ts';
import { isCutUp, NO_RESULT, sizeIn } from '../core/sheet/typed.ts';

type Name = Exclude<keyof PriceListRow, 'line'>;

const WHOLESALE = /도매가|공급가|매입가|납품가|사입가|단가|원가|wholesale|cost|^(?:가격)?도매$/;
/** What the shops ask; `혜택가` is another. */
const RETAIL = '소비자|발매|(?<![혜선])택가';
const COLUMNS: Column<Name>[] = [
  {
    name: 'price',
    // Beside a wholesale price, any other is the shops' or a sum.
    words: [WHOLESALE, /^(?:가격|price)$/, /가격|price|^판매가$/],
    last: /공급가액|합계|총|total|판매|정상|retail/,
    // `가격(소비자가의 65%)` is the wholesale price.
    never: new RegExp(`^(?:[^(]*|(?:가격|price)\\((?!.*%).*)(?:${RETAIL})|${NOT_WON}`),
  },
  { name: 'model', words: [/품번|모델|style|article|model|상품코드/] },
  { name: 'size', words: [/사이즈|size|치수/], isOptional: true },
  { name: 'qty', words: [/수량|qty|quantity|개수|재고/], isOptional: true },
];
const WITHOUT_HEADINGS: Record<Name, number> = { model: 0, size: 1, qty: 2, price: 3 };

/** Excel reads Korean letters only behind this mark. */
export const TEMPLATE = '\uFEFF품번,사이즈,수량,도매가\r\n';

const MOST_LINES = 3000;
const LONGEST = 80;
/** No goods, but what those above come to. */
const SUM = /^(?:[합소총]\s*계|(?:sub|grand)?\s*total)$/i;

/** On one line, without what can't be seen. */
export const cut = (value: unknown, most: number) =>
  String(value ?? '')
    .replace(/[\u0000-\u001f]/g, ' ')
    .trim()
    .slice(0, most);

/** The price that is meant has another currency: no other one may stand in for it. */
const isMeantOtherwise = (headings: string[], price: number) =>
  !fits(headings[price]!, WHOLESALE) &&
  headings.some(heading => fits(heading, WHOLESALE) && new RegExp(NOT_WON).test(heading));

/** `240`, `US 7.5`, `XL`: a column that holds how many there are of that size. */
const SIZE = /^(?:[a-z]{0,2}\d{1,3}(?:\.\d)?[a-z]{0,2}|\d?x*[sml]|free)$/;
const haveSizes = (cells: string[] = []) =>
  cells.filter(cell => SIZE.test(cell.replace(/\(.*\)|\s/g, '').toLowerCase())).length > 1;

/** `공급가(VAT별도)`; or a note says it, anywhere in the sheet. */
const UNTAXED =
  /(?:vat|부가(?:가치)?세)[은는이가]?[^가-힣a-z]{0,5}(?:별도|미포함|불포함|제외|excl)|(?:excl[a-z]{0,6}|without|plus|\+)[^가-힣a-z]{0,5}vat/i;

/** As on a tax invoice: what stands under it comes on top of the price beside it. */
const TAX = /^(?:vat|부가(?:가치)?세|세액)(?:금?액)?$/;
const isTaxApart = (headings: string[], price: number, lines: string[][]) => {
  const tax = headings.findIndex(heading => TAX.test(outside(heading)));
  return !headings[price]?.includes('포함') && lines.some(cells => /[1-9]|별도/.test(cells[tax] ?? ''));
};

export type PriceLines = ({ lines: PriceListRow[] } & Omit<PriceSheet, 'hidden'>) | { missing: 'columns' };

/** `numbers` are those of the rows in the sheet, where blank ones were left out. */
export const linesOf = (rows: string[][], numbers = rows.map((_, at) => at + 1)): PriceLines => {
  const headings = findHeadings(rows, COLUMNS);
  const isElsewhere = headings
    ? isMeantOtherwise(headings.texts, headings.places.price)
    : standElsewhere(rows, COLUMNS, WITHOUT_HEADINGS);
  if (isElsewhere || isInOtherUnit(rows, headings?.first)) return { missing: 'columns' };
  const { first, places, texts } = headings ?? { first: 0, places: WITHOUT_HEADINGS, texts: [] };
  const [below = []] = rows.slice(first);
  // One heading may stand over all sizes.
  const isOver = places.size >= 0 && !below[places.model] && !below[places.price];
  const sizesAcross = places.size < 0 ? haveSizes(texts) : isOver && haveSizes(below);
  const others = rows.filter((_, at) => at !== first - 1);
  const width = headings ? rows[first - 1]!.length : Object.keys(places).length;
  const lines = rows.slice(first, first + MOST_LINES).map((cells, at): PriceListRow => {
    const cell = (name: Name) => cut(cells[places[name]], LONGEST);
    return {
      line: numbers[first + at]!,
      model: NO_RESULT.test(cell('model')) ? '' : cell('model'),
      size: sizesAcross ? '' : sizeIn(cell('size')),
      qty: cell('qty'),
      price: isCutUp(cells, width, cell('price')) ? '' : cell('price'),
    };
  });
  return {
    // One model and price may stand in merged cells beside several sizes: those that lack them are told.
    lines: lines.filter(
      ({ model, price, size, qty }) => (model || price || (size && qty)) && !SUM.test(model),
    ),
    capped: rows.length - first > MOST_LINES,
    sizesAcross,
    untaxed:
      isTaxApart(texts, places.price, rows.slice(first)) ||
      [[texts[places.price] ?? ''], ...others].some(cells => cells.some(cell => UNTAXED.test(cell))),
  };
};
