/** Which column of a sheet is which, by what its maker has written above them. The words stand in his file: noi18n. */

export interface Column<Name extends string> {
  name: Name;
  /**
   * A heading names it when it fits one of these, in any letter case and with any blanks; what stands in parentheses may
   * belong to it or not. A later one counts only behind the earlier.
   */
  words: RegExp[];
  /** With one of these outside of parentheses, a heading counts only where no other names the column. */
  last?: RegExp;
  /** A heading with one of these is about something else. */
  never?: RegExp;
  /** The sheet may lack it. */
  isOptional?: true;
}
type Columns<Name extends string> = Column<Name>[];

/** Titles and notes may stand above the headings. */
const TOP_ROWS = 10;
/** Amounts below these are no won; `3만원` is one itself, and `제주엔 별도` speaks of no yen. */
export const NOT_WON =
  '(?<!\\d)[천만]원|usd|cny|rmb|jpy|eur|달러|위안|유로|엔화|(?<=^|단위|[^가-힣])엔(?![가-힣])|[$¥￥€]';
/** Above the whole list, or below the heading of its amounts. */
const OTHER_UNIT = new RegExp(`단위[^가-힣\\w]*(?:${NOT_WON})|^\\((?:${NOT_WON})\\)$`);
/** Where the maker's number of a model has a heading, neither its name nor the shop's own number is taken for it. */
const MODEL_NAME = /모델명|modelname|상품번호|상품코드/;
const MODEL_NUMBER = /모델번호|(?<!상)품번|style/;

/** `판매가 [원] *` and `Sell_Price（KRW）` are `판매가(원)` and `sellprice(krw)`. */
export const plain = (cell: string) =>
  cell
    .normalize('NFKC')
    .toLowerCase()
    .replace(/[\s*_:]/g, '')
    .replace(/[[{<]/g, '(')
    .replace(/[\]}>]/g, ')');
export const outside = (heading: string) => heading.replace(/\(.*?\)/g, '');
/** With what stands in its parentheses, or without. */
export const fits = (heading: string, word: RegExp) =>
  [heading.replace(/[()]/g, ''), outside(heading)].some(text => word.test(text));

/** The likeliest first. */
const placesOf = (headings: string[], { words, last, never }: Column<string>): number[] => {
  const isFor = (heading: string, word: RegExp) => fits(heading, word) && !never?.test(heading);
  const isLast = (at: number) => Number(last?.test(outside(headings[at]!)) ?? false);
  const found = words
    .flatMap(word => [...headings.keys()].filter(at => isFor(headings[at]!, word)))
    .sort((one, other) => isLast(one) - isLast(other));
  const first = headings[found[0] ?? -1] ?? '';
  if (!MODEL_NAME.test(first) || MODEL_NUMBER.test(first)) return found;
  return [...found.filter(at => MODEL_NUMBER.test(headings[at]!)), ...found];
};

/** One of its places for each, none of them twice. */
const choose = (wishes: number[][], taken: number[] = []): number[] | null => {
  const [wish, ...others] = wishes;
  if (!wish) return taken;
  for (const place of wish) {
    const all = taken.includes(place) ? null : choose(others, [...taken, place]);
    if (all) return all;
  }
  return null;
};

/** Where each column stands: -1 for one that the sheet lacks. Those that it must have choose in their order. */
const placesIn = <Name extends string>(headings: string[], columns: Columns<Name>) => {
  const needed = columns.filter(({ isOptional }) => !isOptional);
  const taken = choose(needed.map(column => placesOf(headings, column)));
  if (!taken) return null;
  const placeOf = (column: Column<Name>) => {
    if (!column.isOptional) return taken[needed.indexOf(column)]!;
    const places = placesOf(headings, column);
    // `사이즈/수량` may be both; what the first one holds, the price, is never anything else.
    return places.find(place => !taken.includes(place)) ?? places.find(place => place !== taken[0]) ?? -1;
  };
  return Object.fromEntries(columns.map(column => [column.name, placeOf(column)])) as Record<Name, number>;
};

/** Headings may take two lines, where one of the upper ones stands over several of the lower. */
const joined = (upper: string[], lower: string[]): string[] => {
  let above = '';
  return Array.from({ length: Math.max(upper.length, lower.length) }, (_, at) => {
    above = upper[at] || above;
    return lower[at] ? above + lower[at] : (upper[at] ?? '');
  });
};

const hasDigit = (cell: string) => /\d/.test(cell);

/** The row behind the headings, where each column stands, and the headings themselves. */
export const findHeadings = <Name extends string>(rows: string[][], columns: Columns<Name>) => {
  const isKnown = (cell: string) =>
    columns.some(
      ({ words, last, never }) =>
        words.some(word => fits(cell, word)) || last?.test(cell) || never?.test(cell),
    );
  for (const at of rows.slice(0, TOP_ROWS).keys()) {
    const [row = [], below = []] = rows.slice(at, at + 2).map(cells => cells.map(plain));
    const places = placesIn(row, columns);
    if (!places) continue;
    const [count, countBelow] = [row, below].map(cells => cells.filter(Boolean).length) as [number, number];
    // One cell is a note. Under a heading that stands over several, anything may tell them apart.
    const isHeading = (cell: string, place: number) => cell !== '' && (!row[place] || isKnown(cell));
    const goesOn = countBelow > 1 && !below.some(hasDigit) && below.some(isHeading);
    if (!goesOn) return { first: at + 1, places, texts: row };
    const isTitle = count < countBelow && placesIn(below, columns);
    if (isTitle) continue;
    const texts = joined(row, below);
    const both = placesIn(texts, columns);
    return both && { first: at + 2, places: both, texts };
  }
  return null;
};

/** `129,000`, `₩129,000`, `12.9만`. */
const isAmount = (cell: string) => /^(?=.*\d)(?:[\d,.₩만천원]|won|krw)+$/.test(cell);
/** `129,000원(VAT 포함)`. */
const hasAmount = (cell: string) => isAmount(cell) || /\d[\d,]{4}/.test(cell);
const isNumber = (cell = '') => /^(?=.*\d)[\w./-]+$/.test(cell);

/** Whatever begins with a model or has an amount. The first row must do both: `1.Model` and `260` may be headings. */
const isLine = (row: string[], at: number) => {
  const signs = [isNumber(row[0]), row.some(isAmount)];
  return at ? signs.includes(true) : !signs.includes(false);
};

/** Headings that are hidden above the first line that is seen still name its columns. */
export const hiddenHeadings = <Row extends { cells: string[] }>(hidden: Row[], [first = []]: string[][]) =>
  isLine(first.map(plain), 1) ? hidden.filter(({ cells }, at) => !isLine(cells.map(plain), at)) : [];

/** Where headings may stand. */
export const topRows = (rows: string[][]): string[][] =>
  rows
    .slice(0, TOP_ROWS)
    .map(row => row.map(plain))
    .filter((row, at) => !isLine(row, at));

/** All amounts of the list are in another unit or currency. A date may stand beside that, above the `first` line. */
export const isInOtherUnit = (rows: string[][], first = 0): boolean =>
  [...rows.slice(0, first).map(row => row.map(plain)), ...topRows(rows)].some(row =>
    row.some(cell => OTHER_UNIT.test(cell)),
  );

/**
 * Without all of the headings, columns are sought at their usual places. Does one of the upper rows say that something
 * else is there? At the place of the price, which is the first of the columns, no heading may stand but one of its own.
 */
export const standElsewhere = <Name extends string>(
  rows: string[][],
  columns: Columns<Name>,
  usual: Record<Name, number>,
): boolean =>
  topRows(rows).some(row => {
    const named = columns.flatMap(column => {
      const [place] = placesOf(row, column);
      return place === undefined ? [] : [{ place, isUsual: place === usual[column.name] }];
    });
    const areHeadings = new Set(named.map(({ place }) => place)).size > 1;
    const [price] = columns as [Column<Name>];
    const there = row[usual[price.name]] ?? '';
    const isOther = there !== '' && !hasAmount(there) && !placesOf(row, price).includes(usual[price.name]);
    return isOther || (areHeadings && named.some(({ isUsual }) => !isUsual));
  });
