/** What was meant by a cell that a program has changed on its way into the file. */

const DAY_MS = 86_400_000;

/** Spreadsheets count the days from the end of 1899. */
export const dayAt = (count: number): string =>
  new Date(Date.UTC(1899, 11, 30) + count * DAY_MS).toISOString().slice(0, 10);

/** A formula gives 99,000 × 1.1 as `108900.00000000001`, and shows 108,900. */
export const asShown = (cell: string): string =>
  /^\d+\.\d{8,}$/.test(cell) ? String(Number(Number(cell).toPrecision(15))) : cell;

/** The month and the day, where a workbook or a Korean CSV has a date. */
const monthAndDay = (cell: string): string[] | undefined =>
  /^4\d{4}$/.test(cell)
    ? dayAt(Number(cell)).split('-').slice(1)
    : /^(\d\d?)월 (\d\d?)일$/.exec(cell)?.slice(1); // noi18n

/** To a spreadsheet the size `42 2/3` is a number, and `9-10` a day of this year. */
export const sizeIn = (cell: string): string => {
  const [, whole, digit] = /^(\d\d?)\.([36])\2{5,}\d*$/.exec(cell) ?? [];
  if (whole) return `${whole} ${digit === '3' ? 1 : 2}/3`;
  return monthAndDay(cell)?.map(Number).join('-') ?? cell;
};

/** Some programs write `129,000` without quotes into a CSV: there are more cells than headings then, and parts of prices. */
export const isCutUp = (cells: string[], width: number, amount: string): boolean =>
  cells.length > width && /^(?!0$)\d{1,3}$/.test(amount);

/** What a cell shows whose formula has no result, or whose column is too narrow: Excel saves that as CSV, too. */
export const NO_RESULT =
  /^#(?:DIV\/0!|N\/A|REF!|NAME\?|NULL!|NUM!|VALUE!|SPILL!|CALC!|ERROR!|#+)$|^Err:\d+$/i;
