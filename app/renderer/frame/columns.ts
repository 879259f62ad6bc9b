/**
 * The columns of a table, from left to right, in one list: its head, its widths and its rows are made of it, so that none
 * of them can miss a new column.
 */
import { change } from '../../contract/change.ts';
import { el } from './state.ts';

export interface Column<Cell> {
  /**
   * Neighbours of one group share its heading, and a rule ends it; without a name, it keeps that place free. A column
   * without a group has a heading of both heights.
   */
  group?: string;
  /** Several are as many lines. */
  heading: string | string[];
  /** What a short heading stands for. */
  full?: string;
  /** The box in its heading that ticks all rows. */
  all?: { id: string; ariaLabel: string };
  /** Classes of its heading and of its cells. */
  look?: string;
  /** No rule parts it from the group before. */
  follows?: true;
  cell: Cell;
}

/** Of a table whose widths don't go by what stands in it. */
export interface FixedColumn<Cell> extends Column<Cell> {
  /** What depends on the language or the window is a variable of the style. */
  width: string;
  /** It takes what the others leave: its width is the least. */
  grows?: true;
}
type Columns = readonly Column<unknown>[];
type FixedColumns = readonly FixedColumn<unknown>[];

export const withRules = <Own extends Column<unknown>>(table: readonly Own[]): readonly Own[] =>
  table.map((column, at) => {
    const before = table[at - 1]?.group;
    const isBehindGroup = before !== undefined && before !== column.group && !column.follows;
    return isBehindGroup ? { ...column, look: `${column.look ?? ''} edge`.trim() } : column;
  });

const looksOf = ({ look = '' }: Column<unknown>) => look.split(' ').filter(Boolean);

/** Of a row, each with the look of its column. */
export const cellsOf = <Given extends unknown[]>(
  columns: readonly Column<(...given: Given) => HTMLElement>[],
  ...given: Given
): HTMLElement[] =>
  columns.map(column => {
    const cell = column.cell(...given);
    cell.classList.add(...looksOf(column));
    return cell;
  });

// ---- the head -----------------------------------------------------------------------------------------------

function headOf(column: Column<unknown>, at: number): HTMLTableCellElement {
  const { heading, full, all, look } = column;
  const head = el('th', look);
  head.append(...[heading].flat().flatMap((line, at) => (at ? [el('br'), line] : [line])));
  if (all) head.append(change(el('input'), { type: 'checkbox', ...all }));
  if (full) head.title = full;
  head.dataset.column = String(at);
  if ('grows' in column) head.dataset.grows = '';
  return head;
}

/** It looks like its columns, as far as they are alike. */
function groupOf(columns: Columns): HTMLElement {
  const [first] = columns as [Column<unknown>];
  const isShared = (look: string) =>
    look === 'edge' || columns.every(column => looksOf(column).includes(look));
  const head = el('th', [first.group ? 'grp' : '', ...looksOf(first).filter(isShared)].join(' ').trim());
  head.textContent = first.group!;
  head.colSpan = columns.length;
  head.style.gridColumn = `span ${columns.length}`;
  return head;
}

/** Answers the heading of each column: one may hold more than words. */
export function putHead(table: HTMLElement, columns: Columns): HTMLTableCellElement[] {
  const heads = columns.map(headOf);
  const [groups, headings] = [el('tr'), el('tr')];
  if (columns.some(({ heading }) => Array.isArray(heading))) headings.className = 'two';
  const hasGroups = columns.some(({ group }) => group !== undefined);
  for (const [at, { group }] of columns.entries()) {
    const isAlone = hasGroups && group === undefined;
    if (isAlone) heads[at]!.rowSpan = 2;
    (isAlone ? groups : headings).append(heads[at]!);
    if (group === undefined || group === columns[at - 1]?.group) continue;
    const others = columns.slice(at);
    const end = others.findIndex(other => other.group !== group);
    groups.append(groupOf(end < 0 ? others : others.slice(0, end)));
  }
  const part = el('thead');
  part.append(...(hasGroups ? [groups, headings] : [headings]));
  table.prepend(part);
  return heads;
}

// ---- the widths ---------------------------------------------------------------------------------------------

const setLeast = (table: HTMLElement, widths: string[]) =>
  table.style.setProperty('--least', `calc(${widths.join(' + ')})`);

/** For a table that the browser lays out. */
export function putWidths(table: HTMLElement, columns: FixedColumns): void {
  const part = el('colgroup');
  for (const { width, grows } of columns) {
    const track = el('col', grows ? '' : 'w');
    if (!grows) track.style.setProperty('--w', width);
    part.append(track);
  }
  table.prepend(part);
  setLeast(
    table,
    columns.map(({ width }) => width),
  );
}

/** For one whose rows are laid out each by itself. */
export function putGrid(table: HTMLElement, columns: FixedColumns): void {
  // What the frame adds so that no column is cut.
  const widths = columns.map(({ width }, at) => `calc(${width} + var(--more-${at}, 0px))`);
  const tracks = columns.map(({ grows }, at) => (grows ? `minmax(${widths[at]}, 1fr)` : widths[at]));
  table.style.setProperty('--cols', tracks.join(' '));
  setLeast(table, widths);
}
