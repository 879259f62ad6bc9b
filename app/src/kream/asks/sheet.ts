/** The sheet of asks as the user fills it: which column is which. The words stand in his own file: noi18n. */
import type { SheetLine } from '../../../contract/server.ts';
import {
  type Column,
  findHeadings,
  fits,
  isInOtherUnit,
  NOT_WON,
  outside,
  plain,
  standElsewhere,
  topRows,
} from '../../core/sheet/headings.ts';
import { asShown, sizeIn } from '../../core/sheet/typed.ts';

type Name = Exclude<keyof SheetLine, 'line'>;

/** What the user has paid himself is no price to ask. */
const PAID = '구입|구매|(?<!판)매입|사입|입고|결제|도매|공급|납품|원가|buy|purchase|paid|cost|wholesale';
const PRICE = '가격?|금액|price';
/** Nothing but these, in any order and language: `즉시판매가` is what another one pays. */
const OWN = `(?:희망|입찰|판매|ask(?:ing)?|sell(?:ing)?|${PRICE}|/)+(?:[-,]?(?:원|won|krw|₩))?$`;
const priceBy = (whose: string) => new RegExp(`^(?=.*(?:${whose}))(?=.*(?:${PRICE}))${OWN}`);
const BARE = priceBy('');
/** In the parentheses behind a price: they say nothing of whose it is. */
const UNIT = '[천만]?원|won|krw|price|[₩.,/\\d]|단위|숫자만?|입력|필수';
/** Behind a bare one. Anything else may say that it is another price: `가격(매입)`. */
const NOTES = `${UNIT}|크림|kream|vat|부가세|수수료|배송비|포함|별도|(?:희망|입찰|판매)가?`;

const COLUMNS: Column<Name>[] = [
  {
    name: 'price',
    words: [/희망가/, priceBy('희망'), priceBy('입찰'), priceBy('판매|ask|sell'), BARE],
    // KREAM takes prices in steps of `천원 단위`.
    never: new RegExp(
      `^[^(]*(?:${PAID})|^(?:가격|금액|price)\\((?!(?:${NOTES})+\\))|(?!천원단위)(?:${NOT_WON})`,
    ),
  },
  { name: 'size', words: [/사이즈|size|옵션/] },
  { name: 'model', words: [/모델|품번|style|model|sku/] },
  { name: 'days', words: [/기한|기간|마감|days|deadline/], isOptional: true },
];
const WITHOUT_HEADINGS: Record<Name, number> = { model: 0, size: 1, price: 2, days: 3 };

/** Excel reads Korean letters only behind this mark. */
export const TEMPLATE = '\uFEFF모델번호,사이즈,판매희망가,입찰기한(일)\r\n';

const MOST_LINES = 10_000;
const LONGEST = 80;

const IS_PAID = new RegExp(`^(?=.*(?:${PAID}))(?:${PAID}|${PRICE}|단가|액|[총실/])+$`);
/** What comes of the price. */
const IS_RECKONED = /^(?:예상|예정)?(?:정산|수수료|합계|총|순?[수이]익)|^(?:total|payout|profit)/;
const IS_PRICE = /[^국평추]가$|가격|금액|시세|price/;
const IS_OTHER_NUMBER =
  /번|코드|일$|일[자시]|날짜|[수량]$|배송|마진|(?<!b)id$|no\.?$|number|s[kp]u|code|date|fee|margin/;

const isPrice = (cell: string) => {
  const won = Number(cell.replace(/[\s,원₩￦]/g, ''));
  return won >= 10_000 && won < 100_000_000;
};

/** `판매가(크림 최저)` is what others ask there. */
const FOR_KREAM = /\((?![^)]*(?:최[저고근]|시세|즉시|평균|체결|정산|제외))[^)]*(?:크림|kream)/;
const ITSELF = new RegExp(`\\((?=[^)]*(?:희망|입찰|판매))(?:${UNIT}|희망|입찰|판매|가격?)+\\)`);
const ONLY_UNIT = new RegExp(`\\((?:${UNIT})+\\)`, 'g');
/** `포이즌 판매희망가` says what `희망가(포이즌)` does. */
const HOPED = /^([^()]+)희망가/;

/**
 * `판매가(최저)` and `판매가(크림)` are prices of different things: the one for KREAM is meant, else the one that says so
 * once more, as in `판매가(희망)`, else the one that says no more, but for its unit. The places of all where that leaves
 * none or several.
 */
const priceAmong = (texts: string[], price: number): number | number[] => {
  const headings = texts.map(text => text.replace('판매희망가', '희망가').replace(HOPED, '희망가($1)'));
  const isTwin = (at: number) =>
    outside(headings[at]!) === outside(headings[price]!) && !COLUMNS[0]!.never!.test(texts[at]!);
  const twins = [...headings.keys()].filter(isTwin);
  const ofKream = twins.filter(at => FOR_KREAM.test(headings[at]!));
  if (twins.length < 2 || (!ofKream.length && ITSELF.test(headings[price]!))) return price;
  const isBare = (heading: string) => !heading.replace(ONLY_UNIT, '').includes('(');
  const bare = twins.filter(at => isBare(headings[at]!));
  // A `희망가` beside a `판매희망가` is no other price by its name: the first counts.
  const isFirst = (at: number) => outside(texts[at]!) === outside(texts[bare[0]!]!);
  const meant = ofKream.length ? ofKream : bare.filter(isFirst);
  return meant.length === 1 ? meant[0]! : twins;
};

/** As they stand in the file. */
const namesOf = (rows: string[][], headings: string[], places: number[]) =>
  places.map(at => {
    const cells = rows.map(row => row[at] ?? '');
    return cells.find(cell => plain(cell) === headings[at]) ?? headings[at]!;
  });

/** A bare `가격` is the one to ask as long as no other stands beside it, whatever that is called, but what was paid. */
const isClear = (headings: string[], places: Record<Name, number>, lines: string[][]) => {
  const own = headings[places.price] ?? '';
  if (FOR_KREAM.test(own)) return true;
  if (COLUMNS[0]!.words.find(word => fits(own, word)) !== BARE) return true;
  const taken = Object.values(places);
  return headings.every((heading, at) => {
    if (taken.includes(at) || [IS_PAID, IS_RECKONED].some(word => fits(heading, word))) return true;
    const cells = lines.flatMap(cells => cells[at] || []);
    const prices = cells.filter(isPrice).length;
    const arePrices = prices > 0 && prices * 2 >= cells.length && !IS_OTHER_NUMBER.test(heading);
    return !arePrices && !fits(heading, IS_PRICE);
  });
};

/** These are headings, but not all that it takes. */
const lacksColumns = (row: string[]) =>
  [/모델|품번|style|model|sku/, /사이즈|size|옵션|희망가|가격|금액|price/].every(words =>
    row.some(cell => words.test(cell)),
  );

/** The row behind the headings, and where each column stands; null where that is not clear. */
const columnsIn = (rows: string[][]): { first: number; places: Record<Name, number> } | Unclear | null => {
  const found = findHeadings(rows, COLUMNS);
  if (isInOtherUnit(rows, found?.first)) return null;
  if (found) {
    const { first, texts } = found;
    const price = priceAmong(texts, found.places.price);
    if (typeof price !== 'number')
      return { missing: 'price', prices: namesOf(rows.slice(0, first), texts, price) };
    const places = { ...found.places, price };
    return isClear(texts, places, rows.slice(first)) ? { first, places } : null;
  }
  const isUsual = (row: string[]) => !lacksColumns(row) && isClear(row, WITHOUT_HEADINGS, rows);
  const areUsual = topRows(rows).every(isUsual) && !standElsewhere(rows, COLUMNS, WITHOUT_HEADINGS);
  return areUsual ? { first: 0, places: WITHOUT_HEADINGS } : null;
};

/** What the price is called; empty where all headings are the template's. */
const sourceOf = (above: string[][], price: number): string => {
  const own = TEMPLATE.split(',').flatMap(text => [plain(text), outside(plain(text))]);
  const headings = above.at(-1) ?? [];
  if (headings.every(heading => !heading || own.includes(plain(heading)))) return '';
  return above.map(row => row[price] ?? '').findLast(Boolean) ?? '';
};

/** Any of these may be the price to ask. */
interface Unclear {
  missing: 'price';
  prices: string[];
}
/** `next` is the first line that had no room; 0 where all had. */
export type SheetLines =
  { lines: SheetLine[]; next: number; source: string } | { missing: 'columns' | 'lines' } | Unclear;

/** `numbers` are those of the rows in the sheet, where blank ones were left out. */
export const linesOf = (rows: string[][], numbers = rows.map((_, at) => at + 1)): SheetLines => {
  const columns = columnsIn(rows);
  if (!columns) return { missing: 'columns' };
  if ('missing' in columns) return columns;
  const { first, places } = columns;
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
  const source = sourceOf(rows.slice(0, first), places.price);
  return { lines, next: numbers[first + MOST_LINES] ?? 0, source };
};
