/** Which column of a sheet is which, by what its maker has written above them. The words stand in his file: noi18n. */

export interface Column<Name extends string> {
  name: Name;
  /**
   * A heading names it when it holds one of these, in any letter case and with any blanks. A later group counts only
   * behind the earlier.
   */
  words: string[][];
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
/** Amounts below these are no won. */
export const OTHER_MONEY = 'usd|cny|rmb|jpy|eur|달러|위안|유로|엔화|[$¥￥€]';
/** Where the maker's number of a model has a heading, neither its name nor the shop's own number is taken for it. */
const MODEL_NAME = /모델명|modelname|상품번호|상품코드/;
const MODEL_NUMBER = /모델번호|(?<!상)품번|style/;

const plain = (cell: string) => cell.toLowerCase().replace(/\s/g, '');
const holds = (heading: string, words: string[]) => words.some(word => heading.includes(word));

/** The likeliest first. */
const placesOf = (headings: string[], { words, last, never }: Column<string>): number[] => {
  const isFor = (heading: string, group: string[]) => holds(heading, group) && !never?.test(heading);
  const isLast = (at: number) => Number(last?.test(headings[at]!.replace(/\(.*?\)/g, '')) ?? false);
  const found = words
    .flatMap(group => [...headings.keys()].filter(at => isFor(headings[at]!, group)))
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

/** The row behind the headings, and where each column stands. */
export const findHeadings = <Name extends string>(rows: string[][], columns: Columns<Name>) => {
  const isKnown = (cell: string) =>
    columns.some(
      ({ words, last, never }) => holds(cell, words.flat()) || last?.test(cell) || never?.test(cell),
    );
  for (const at of rows.slice(0, TOP_ROWS).keys()) {
    const [row = [], below = []] = rows.slice(at, at + 2).map(cells => cells.map(plain));
    const places = placesIn(row, columns);
    if (!places) continue;
    const [count, countBelow] = [row, below].map(cells => cells.filter(Boolean).length) as [number, number];
    // One cell is a note.
    const goesOn = countBelow > 1 && !below.some(hasDigit) && below.some(isKnown);
    if (!goesOn) return { first: at + 1, places };
    const isTitle = count < countBelow && placesIn(below, columns);
    if (isTitle) continue;
    const both = placesIn(joined(row, below), columns);
    return both && { first: at + 2, places: both };
  }
  return null;
};

/** Does one of the headings hold this? */
export const names = (row: string[], words: RegExp): boolean => row.some(cell => words.test(plain(cell)));

const isAmount = (cell: string) => /^[\d,.]+원?$/.test(cell);

/** Where headings may stand. Below the first row, whatever has an amount is a line of the list. */
export const topRows = (rows: string[][]): string[][] =>
  rows.slice(0, TOP_ROWS).filter((row, at) => !at || !row.some(isAmount));

/** Without all of the headings, columns are sought at their usual places. Does this row say that something else is there? */
export const standElsewhere = <Name extends string>(
  cells: string[],
  columns: Columns<Name>,
  usual: Record<Name, number>,
): boolean => {
  const row = cells.map(plain);
  const named = columns.flatMap(column => {
    const [place] = placesOf(row, column);
    return place === undefined ? [] : [{ place, isUsual: place === usual[column.name] }];
  });
  const areHeadings = new Set(named.map(({ place }) => place)).size > 1;
  const isOther = ({ name, never }: Column<Name>) => {
    const there = row[usual[name]] ?? '';
    return !hasDigit(there) && never?.test(there);
  };
  return (areHeadings && named.some(({ isUsual }) => !isUsual)) || columns.some(isOther);
};
