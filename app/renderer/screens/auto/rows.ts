/** The rows of the result table. Only those in sight are there; the room of the others is kept free. */
import type { AutoItem } from '../../../contract/page.ts';
import { between } from '../../frame/format.ts';
import { pointedAt, putLines, rowsAround, setGap } from '../../frame/long-table.ts';
import { $, el, S } from '../../frame/state.ts';
import { pictureOf } from '../../product/listing.ts';
import { type Cell, type Highest, highestOf, roomOf } from './cells.ts';
import { COLUMNS, type Column } from './columns.ts';
import { AUTO, isBusy, isListed, isShown } from './job.ts';
import { inOrder } from './order.ts';
import { isGone } from './passed.ts';
import { isTicked } from './ticks.ts';
import { openedAt, openedOf, paintUnder } from './under-row.ts';

/** As the table's style has it. */
const ROW = 28;
/** So many come and go at once: few enough for a frame, since each is laid out by itself. */
const BATCH = 4;
const NEW_MS = 1600;
/** In a list of that length nobody looks for the newest by its colour. */
const MANY = 300;

export interface Row {
  line: HTMLTableRowElement;
  /** What each cell says, to leave alone what stays the same. */
  said: string[];
}
interface ListedRow extends Row {
  /** What it was painted from. */
  from: unknown[];
}

/** The numbers of all products that have a row, as they stand one under the other. */
let order: string[] = [];
const rows = new Map<string, ListedRow>();
const news = new Set<string>();

const box = () => $('drawerBody');

/** What of the list is in sight. Asked while rows change, the browser would have to lay them out at once. */
const view = { top: 0, height: 0 };

function look(): void {
  view.top = box().scrollTop;
  view.height = box().clientHeight;
}

// ---- their places -------------------------------------------------------------------------------------------

/** Where a table is open under its row, and the room that it takes. */
const under = { at: -1, height: 0, line: null as HTMLElement | null };
const measured = new ResizeObserver(([entry]) => {
  // Out of sight it has none.
  under.height = entry!.borderBoxSize[0]!.blockSize || under.height;
});

const underRoom = () => (under.at < 0 ? 0 : under.height);
const topOf = (at: number) => at * ROW + (at > under.at ? underRoom() : 0);
const rowAt = (top: number) =>
  top < (under.at + 1) * ROW
    ? Math.floor(top / ROW)
    : Math.max(under.at, Math.floor((top - underRoom()) / ROW));

function findUnder(): void {
  const no = openedAt();
  under.at = no === undefined ? -1 : order.indexOf(no);
}

function makeUnder(): HTMLTableRowElement {
  const line = paintUnder(COLUMNS.length);
  if (!under.line) measured.observe(line);
  under.line = line;
  return line;
}

function pointedNo(): string | undefined {
  const row = pointedAt($('autoRows'));
  return row ? (row.dataset.no ?? openedAt()) : undefined;
}

/** While the user points at a row, those that go keep their places and new ones come last. */
function arrange(isHeld: boolean): string[] {
  const wanted = inOrder([...AUTO.items.values()].filter(isShown)).map(({ no }) => no);
  if (!isHeld) return wanted;
  const held = order.filter(no => AUTO.items.has(no));
  const known = new Set(held);
  return [...held, ...wanted.filter(no => !known.has(no))];
}

/** Takes in what has come, gone or changed. How many rows are new is answered. */
export function renewRows({ anew = false } = {}): number {
  const pointed = anew ? undefined : pointedNo();
  const known = new Set(order);
  const wanted = arrange(pointed !== undefined);
  makeRoom();
  const come = anew ? [] : wanted.filter(no => !known.has(no));
  if (wanted.length < MANY) for (const no of come) greet(no);
  if (anew) {
    order = wanted;
    view.top = box().scrollTop = 0;
    findUnder();
    paintRows();
  } else put(wanted, pointed);
  return come.length;
}

/** The row that the user is at stays where it is. */
function put(wanted: string[], pointed: string | undefined): void {
  const anchor = pointed ?? (view.top > 0 ? order[rowAt(view.top)] : undefined);
  const before = topOfRow(anchor);
  order = wanted;
  findUnder();
  const after = topOfRow(anchor);
  const shift = before === null || after === null ? 0 : after - before;
  view.top += shift;
  paintRows();
  if (!shift) return;
  box().scrollTop = view.top;
  followScroll();
}

/** Another table is open under a row, or none. */
export function renewUnder(): void {
  put(order, pointedNo());
  const line = $('autoRows').querySelector('.x');
  line?.scrollIntoView({ block: 'nearest' });
  line?.previousElementSibling?.scrollIntoView({ block: 'nearest' });
}

function topOfRow(no: string | undefined): number | null {
  const at = no === undefined ? -1 : order.indexOf(no);
  return at < 0 ? null : topOf(at);
}

function greet(no: string): void {
  news.add(no);
  setTimeout(() => {
    news.delete(no);
    rows.get(no)?.line.classList.remove('new');
  }, NEW_MS);
}

export const rowCount = () => order.length;

// ---- what is in sight ---------------------------------------------------------------------------------------

/** From the first row that is there to behind the last one. */
let laidOut = [0, 0];
let highest: Highest = { kream: 0, poizon: 0 };

/** For the longest amounts of all rows: columns that changed while the user scrolls would be restless. */
function makeRoom(): void {
  const listed = [...AUTO.items.values()].filter(isListed);
  highest = highestOf(listed);
  const { won, net } = roomOf(listed, highest);
  const { style } = $('autoTable');
  const wanted = { '--won-digits': String(won), '--net-digits': String(net) };
  for (const [name, value] of Object.entries(wanted)) {
    if (style.getPropertyValue(name) !== value) style.setProperty(name, value);
  }
}

function inSight(): [from: number, to: number] {
  return rowsAround(rowAt(view.top), rowAt(view.top + view.height), order.length, BATCH);
}

export function followScroll(): void {
  look();
  if (String(inSight()) !== String(laidOut)) paintRows();
}

export function paintRows(): void {
  const [from, to] = (laidOut = inSight());
  const shown = order.slice(from, to);

  setGap($('gapAbove'), topOf(from));
  const lines = shown.flatMap((no, at) => {
    const row = rows.get(no) ?? makeRow(no);
    const item = AUTO.items.get(no);
    // One that has gone stays until all are put in order.
    if (item) paintRow(row, item);
    const place = String(from + at + HEAD_ROWS + 1);
    if (row.line.ariaRowIndex !== place) row.line.ariaRowIndex = place;
    return item && no === openedAt() ? [row.line, makeUnder()] : [row.line];
  });
  putLines($('autoRows'), lines, ({ dataset }) => rows.delete(dataset.no!));
  setGap($('gapBelow'), topOf(order.length) - topOf(to));
  $('autoTable').ariaRowCount = String(order.length + HEAD_ROWS);
}

const HEAD_ROWS = 2;

function makeRow(no: string): ListedRow {
  const line = el('tr');
  line.dataset.no = no;
  line.append(...COLUMNS.map(() => el('td')));
  const row: ListedRow = { line, from: [], said: [] };
  rows.set(no, row);
  return row;
}

const LOOKS = ['now', 'miss', 'sold', 'new', 'sel'] as const;

function paintRow(row: ListedRow, item: AutoItem): void {
  const { line, said } = row;
  const opened = openedOf(item.no);
  const is = {
    sel: AUTO.pinned === item.no,
    now: !AUTO.pinned && isBusy() && AUTO.job?.current === item.no,
    miss: item.status === 'fail2',
    sold: isGone(item),
    new: news.has(item.no),
  };
  const from = [
    item,
    highest.kream,
    highest.poizon,
    isBusy(),
    S.fees?.settings,
    isTicked(item.no),
    opened,
    ...Object.values(is),
  ];
  if (from.every((value, at) => value === row.from[at])) return;
  row.from = from;
  for (const look of LOOKS) line.classList.toggle(look, is[look]);
  for (const [at, column] of COLUMNS.entries()) {
    const cell = column.cell(item, highest);
    const isOpen = cell.kind !== undefined && cell.kind === opened;
    const says = JSON.stringify([cell, isOpen]);
    if (said[at] === says) continue;
    said[at] = says;
    paintCell(line.cells[at]!, cell, column, isOpen);
  }
}

export function paintCell(
  place: HTMLTableCellElement,
  cell: Cell,
  { look = '' }: Column,
  isOpen: boolean,
): void {
  place.className = `${look} ${cell.look ?? ''}`.trim();
  place.title = isOpen ? (cell.title ?? '').replace('펼치기', '접기') : (cell.title ?? '');
  place.tabIndex = -1;
  place.ariaExpanded = cell.kind ? String(isOpen) : null;
  place.style.setProperty('--v', String(cell.share ?? 0));
  if (cell.kind) place.dataset.kind = cell.kind;
  else delete place.dataset.kind;
  place.toggleAttribute('data-mall', cell.isMall === true);
  place.replaceChildren(...contentOf(cell));
}

function contentOf({
  text,
  picture,
  opens,
  tone,
  inFull,
  rank,
  small,
  heed,
  tick,
  title,
}: Cell): (Node | string)[] {
  if (tick !== undefined) return [tickBox(tick, title!)];
  if (picture !== undefined) return [pictureOf(picture)];
  if (tone !== undefined) {
    const tag = el('span', `tag ${tone}`.trim(), text);
    if (small?.length) tag.append(smallPrint(small, heed));
    return rank ? [el('span', rank <= TOP ? 'place top' : 'place', `${rank}위`), ' ', tag] : [tag];
  }
  if (inFull) return [el('span', 'in-10k', text), el('span', 'in-full', inFull)];
  if (small?.length) return [el('span', '', text), smallPrint(small, heed)];
  if (opens === undefined) return [document.createTextNode(text)];
  const link = el('button', `link ${opens}`.trim(), text);
  link.type = 'button';
  link.tabIndex = -1;
  return [link];
}

function smallPrint(notes: string[], heed: Cell['heed']): HTMLElement {
  const print = el('small');
  if (heed) print.append(el('i', `mark ${heed}`));
  print.append(...between(notes, ' · '));
  return print;
}

const TOP = 3;

function tickBox(isTicked: boolean, name: string): HTMLInputElement {
  const box = el('input');
  box.type = 'checkbox';
  box.tabIndex = -1;
  box.checked = isTicked;
  box.ariaLabel = `${name} 선택`;
  return box;
}
