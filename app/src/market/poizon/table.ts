/** The portal's tables as its pages draw them: that of the products, and under a product that of its sizes. */
import type { Page } from '../../../../shell/types.ts';
import { amongScripts, evalIn, inPage } from '../page-script.ts';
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
  /** No further rows below. */
  end: boolean;
}

/** The products or, of the one at this place, the sizes; `more` brings the next of them into view. */
const tableIn = async (
  marks: typeof TABLE,
  fields: typeof RECORD,
  place: number | null,
  more: boolean,
): Promise<RawTable | null> => {
  const shown = (element: Element) => element.checkVisibility({ visibilityProperty: true });
  const below = place === null ? null : document.querySelectorAll(marks.product)[place]?.nextElementSibling;
  const list =
    place === null
      ? [...document.querySelectorAll(marks.products)].find(shown)
      : (below?.querySelector(marks.sizes) ??
        [...document.querySelectorAll(marks.sizesAside)].findLast(shown));
  if (!list || !shown(list) || list.closest(marks.loading)) return null;

  const scrolls = [list, ...list.querySelectorAll('div')].find(
    box => box.scrollHeight > box.clientHeight + 1 && /auto|scroll/.test(getComputedStyle(box).overflowY),
  );
  const atEnd = () => !scrolls || scrolls.scrollTop + scrolls.clientHeight >= scrolls.scrollHeight - 1;
  const end = atEnd();
  if (more && scrolls) {
    scrolls.scrollTop += scrolls.clientHeight / 2;
    for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
  }

  /** React keeps with an element what it has drawn it from. */
  const recordOf = (row: object) => {
    const name = Object.keys(row).find(key => key.startsWith('__reactFiber$'));
    // biome-ignore lint/suspicious/noExplicitAny: React's own
    for (let node = name && (row as any)[name]; node; node = node.return)
      if (node.memoizedProps?.record) return node.memoizedProps.record;
    return {};
  };
  const textOf = (element: Element) => (element as HTMLElement).innerText.trim();
  const rows = [...list.querySelectorAll<HTMLElement>(marks.row)].filter(
    row => row.closest(marks.sizes) === list,
  );
  if (!rows.length && !list.querySelector(marks.nothing)) return null;
  return {
    heads: [...list.querySelectorAll<HTMLTableCellElement>(marks.head)]
      .filter(head => head.closest(marks.sizes) === list)
      .flatMap(head => Array<string>(head.colSpan).fill(textOf(head))),
    rows: rows.map(row => {
      const record = recordOf(row);
      const off = '[disabled], [aria-disabled=true]';
      return {
        key: row.dataset.rowKey ?? '',
        cells: [...row.children].map(textOf),
        thumb: row.querySelector('img')?.src ?? '',
        off: [...row.querySelectorAll(marks.control)].filter(control => control.matches(off)).map(textOf),
        record: Object.fromEntries(Object.entries(fields).map(([name, field]) => [name, record[field]])),
      };
    }),
    end,
  };
};

export const readProducts = (page: Page, ms: number) =>
  evalIn(page, amongScripts(tableIn, TABLE, RECORD, null, false), ms);

export const sizesScript = (place: number, more: boolean) =>
  amongScripts(tableIn, TABLE, RECORD, place, more);

const pressIn = (marks: typeof TABLE, place: number, key: string, control: Control) => {
  const row = document.querySelectorAll<HTMLElement>(marks.product)[place];
  if (!row || (row.dataset.rowKey ?? '') !== key) return 'norow';
  const found = [...row.querySelectorAll<HTMLElement>(control.in)].find(
    ({ innerText }) => !control.says || control.says.includes(innerText.replace(/\s/g, '')),
  );
  if (!found) return 'nocontrol';
  if (!control.done || !found.matches(control.done)) found.click();
  return 'clicked';
};

/** Presses a control in the row at this place, if the row is still there. */
export const press = (page: Page, place: number, { key }: RawRow, control: Control, ms: number) =>
  evalIn(page, inPage(pressIn, TABLE, place, key, control), ms);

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
