/** The portal's tables as its pages draw them: that of the products, and under a product that of its sizes. */
import type { Page } from '../../../../shell/types.ts';
import { amongScripts, evalIn, inPage, withKit } from '../../core/page-script.ts';
import { valueAt } from '../../core/value-at.ts';
import { type Control, HEADS, RECORD, ROW, TABLE } from './marks.ts';

export interface RawRow {
  /** The page's own name for it. */
  key: string;
  /** What each cell shows, with its line breaks. */
  cells: string[];
  thumb: string;
  /** What its controls say that can't be pressed. */
  off: string[];
  /** What the page was given for it, where it still knows. */
  record: Partial<Record<keyof typeof RECORD, unknown>>;
}

export interface RawTable {
  heads: string[];
  rows: RawRow[];
}

// ---- in the page ----------------------------------------------------------------------------------------

/** The table of products or, of the one at this place, that of its sizes. */
const tableIn = (marks: typeof TABLE, place: number | null) => {
  const shown = (element: Element) => element.checkVisibility({ visibilityProperty: true });
  if (place === null) return [...document.querySelectorAll(marks.products)].find(shown);
  return document.querySelectorAll(marks.product)[place]?.nextElementSibling?.querySelector(marks.table);
};

const textIn = (element: Element) => (element as HTMLElement).innerText.trim();

/** React keeps with an element what it has drawn it from, and sometimes with a row what that has shown before. */
const recordIn = (fields: typeof RECORD, row: HTMLElement): RawRow['record'] => {
  const name = Object.keys(row).find(key => key.startsWith('__reactFiber$'));
  // biome-ignore lint/suspicious/noExplicitAny: React's own
  let node = name && (row as any)[name];
  while (node && !node.memoizedProps?.record) node = node.return;
  const at = (path: string) => valueAt(node?.memoizedProps.record, path);
  const shown = `${row.dataset.rowKey} ${row.innerText}`;
  const isShown = (value: unknown) => {
    const parts = value ? shown.split(String(value)) : [];
    return parts.some((part, at) => at && !/^[\w-]/.test(part) && !/[\w-]$/.test(parts[at - 1]!));
  };
  if (![fields.model, fields.spu].some(field => isShown(at(field)))) return {};
  return Object.fromEntries(Object.entries(fields).map(([own, field]) => [own, at(field)]));
};

/** Nothing until rows are there. A search may also find none; sizes are on their way then. */
const readTable = (
  marks: typeof TABLE,
  fields: typeof RECORD,
  tableOf: typeof tableIn,
  textOf: typeof textIn,
  recordOf: typeof recordIn,
  place: number | null,
): RawTable | null => {
  const table = tableOf(marks, place);
  if (!table || table.closest(marks.loading)) return null;
  const own = <E extends Element>(parts: string) =>
    [...table.querySelectorAll<E & HTMLElement>(parts)].filter(part => part.closest(marks.table) === table);
  const rows = own(marks.row);
  if (!rows.length && (place !== null || !own(marks.nothing).length)) return null;
  return {
    heads: own<HTMLTableCellElement>(marks.head).flatMap(head => Array(head.colSpan).fill(textOf(head))),
    rows: rows.map(row => ({
      key: row.dataset.rowKey ?? '',
      cells: [...row.children].map(textOf),
      thumb: row.querySelector('img')?.src ?? '',
      off: [...row.querySelectorAll(marks.off)].map(textOf),
      record: recordOf(fields, row),
    })),
  };
};

/** Every table of a page that has several. */
const readTables = (
  marks: typeof TABLE,
  fields: typeof RECORD,
  read: typeof readTable,
  textOf: typeof textIn,
  recordOf: typeof recordIn,
): RawTable[] =>
  [...document.querySelectorAll(marks.products)]
    .filter(table => table.checkVisibility({ visibilityProperty: true }))
    .flatMap(table => read(marks, fields, () => table, textOf, recordOf, null) ?? []);

/** Brings the next sizes into view, if the page draws only some of them; false at the end. */
const scrollIn = async (marks: typeof TABLE, tableOf: typeof tableIn, place: number) => {
  const boxes = [...(tableOf(marks, place)?.querySelectorAll('div') ?? [])];
  const box = boxes.find(
    box => box.scrollHeight > box.clientHeight + 1 && /auto|scroll/.test(getComputedStyle(box).overflowY),
  );
  if (!box || box.scrollTop + box.clientHeight >= box.scrollHeight - 1) return false;
  box.scrollTop += box.clientHeight / 2;
  for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
  return true;
};

const pressIn = (marks: typeof TABLE, place: number, key: string, control: Control) => {
  const row = document.querySelectorAll<HTMLElement>(marks.product)[place];
  if (!row || (row.dataset.rowKey ?? '') !== key) return 'norow';
  const found = [...row.querySelectorAll<HTMLElement>(control.in)].find(
    ({ innerText }) => !control.says || control.says.includes(innerText.replace(/\s/g, '')),
  );
  if (!found) return 'nocontrol';
  if (control.done && found.matches(control.done)) return 'done';
  found.click();
  return 'clicked';
};

// ---- from outside ---------------------------------------------------------------------------------------

const USE_MS = 3000;

const tableScript = (place: number | null) =>
  withKit({ valueAt }, amongScripts(readTable, TABLE, RECORD, tableIn, textIn, recordIn, place));

export const readProducts = (page: Page, ms: number) => evalIn(page, tableScript(null), ms);

export const readAllTables = (page: Page, ms: number) =>
  evalIn(
    page,
    withKit({ valueAt }, amongScripts(readTables, TABLE, RECORD, readTable, textIn, recordIn)),
    ms,
  );

/** The sizes that are in view under the product at this place. */
export const sizesScript = (place: number) => tableScript(place);
export const scrollSizes = (page: Page, place: number) =>
  evalIn(page, inPage(scrollIn, TABLE, tableIn, place), USE_MS);

export interface PlacedRow {
  place: number;
  row: RawRow;
}

/** Presses a control in the row of a product, if it is still at its place. */
export const press = (page: Page, { place, row }: PlacedRow, control: Control) =>
  evalIn(page, inPage(pressIn, TABLE, place, row.key, control), USE_MS);

// ---- what a row says ------------------------------------------------------------------------------------

/** The row's cell in a column, as one line; null when the table has no such column. */
export const cellOf = ({ heads }: RawTable, { cells }: RawRow, column: keyof typeof HEADS): string | null => {
  const place = heads.findIndex(
    head => HEADS[column].test(head) && (column !== 'sales' || !HEADS.local.test(head)),
  );
  return cells[place]?.replace(/\s+/g, ' ') ?? null;
};

/** False only where the row says that nobody can bid any more. */
export const isOpen = ({ cells, off }: RawRow) =>
  !off.some(text => ROW.bid.test(text)) && !ROW.closed.test(cells.join('\n'));
