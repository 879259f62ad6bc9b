/** The rows of the result table. Only those in sight are there; the room of the others is kept free. */
import type { AutoItem } from '../../../contract/page.ts';
import { between } from '../../frame/format.ts';
import { putLines, rowsAround, setGap } from '../../frame/long-table.ts';
import { $, el } from '../../frame/state.ts';
import { pictureOf } from '../../product/listing.ts';
import { type Cell, COLUMNS, type Highest, highestOf, lookAt, roomOf } from './cells.ts';
import { AUTO, isBusy, isShown } from './job.ts';
import { inOrder } from './order.ts';
import { isGone } from './passed.ts';
import { isOpenedAt, openedAt, paintUnder } from './under-row.ts';

/** As the table's style has it. */
const ROW = 28;
const NEW_MS = 1600;
/** In a list of that length nobody looks for the newest by its colour. */
const MANY = 300;

export interface Row {
  line: HTMLTableRowElement;
  /** What each cell says, to leave alone what stays the same. */
  said: string[];
}

/** The numbers of all products that have a row, as they stand one under the other. */
let order: string[] = [];
const rows = new Map<string, Row>();
const news = new Set<string>();

const box = () => $('drawerBody');

// ---- their places -------------------------------------------------------------------------------------------

/** Where a table is open under its row, and the room that it takes. */
const under = { at: -1, height: 0 };

const topOf = (at: number) => at * ROW + (at > under.at ? under.height : 0);
const rowAt = (top: number) =>
  top < (under.at + 1) * ROW
    ? Math.floor(top / ROW)
    : Math.max(under.at, Math.floor((top - under.height) / ROW));

function findUnder(): void {
  const no = openedAt();
  under.at = no === undefined ? -1 : order.indexOf(no);
  if (under.at < 0) under.height = 0;
}

const POINTED_AT = 'tr:is(:hover, :has(:focus-visible))';
function pointedAt(): string | undefined {
  const row = $('autoRows').querySelector<HTMLElement>(POINTED_AT);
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
  const pointed = anew ? undefined : pointedAt();
  const first = order[rowAt(box().scrollTop)];
  const anchor = pointed ?? (box().scrollTop > 0 ? first : undefined);
  const before = topOfRow(anchor);
  const known = new Set(order);
  order = arrange(pointed !== undefined);
  findUnder();

  const come = anew ? [] : order.filter(no => !known.has(no));
  if (order.length < MANY) for (const no of come) greet(no);
  paintRows();

  const after = topOfRow(anchor);
  if (anew) box().scrollTop = 0;
  else if (before !== null && after !== null && before !== after) {
    box().scrollTop += after - before;
    paintRows();
  }
  return come.length;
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

function inSight(): [from: number, to: number] {
  const { scrollTop, clientHeight } = box();
  return rowsAround(rowAt(scrollTop), rowAt(scrollTop + clientHeight), order.length);
}

export function followScroll(): void {
  if (String(inSight()) !== String(laidOut)) paintRows();
}

export function paintRows(): void {
  const [from, to] = (laidOut = inSight());
  const shown = order.slice(from, to);

  setGap($('gapAbove'), topOf(from));
  const highest = highestOf(AUTO.items.values());
  const room = roomOf(AUTO.items.values(), highest);
  $('autoTable').style.setProperty('--won-digits', String(room.won));
  $('autoTable').style.setProperty('--net-digits', String(room.net));
  const lines = shown.flatMap((no, at) => {
    const row = rows.get(no) ?? makeRow(no);
    paintRow(row, AUTO.items.get(no)!, highest);
    row.line.ariaRowIndex = String(from + at + HEAD_ROWS + 1);
    return no === openedAt() ? [row.line, paintUnder(COLUMNS.length)] : [row.line];
  });
  putLines($('autoRows'), lines, ({ dataset }) => rows.delete(dataset.no!));
  if (lines.length > shown.length) under.height = measureUnder();
  setGap($('gapBelow'), topOf(order.length) - topOf(to));
  $('autoTable').ariaRowCount = String(order.length + HEAD_ROWS);
}

const HEAD_ROWS = 2;

const measureUnder = () => $('autoRows').querySelector<HTMLElement>('.x')!.offsetHeight;

/** The opened table comes into sight, and its row with it. */
export function revealUnder(): void {
  const line = $('autoRows').querySelector('.x');
  line?.scrollIntoView({ block: 'nearest' });
  line?.previousElementSibling?.scrollIntoView({ block: 'nearest' });
}

function makeRow(no: string): Row {
  const line = el('tr');
  line.dataset.no = no;
  line.append(...COLUMNS.map(() => el('td')));
  const row = { line, said: [] };
  rows.set(no, row);
  return row;
}

const LOOKS = ['now', 'miss', 'sold', 'new', 'sel'] as const;

function paintRow({ line, said }: Row, item: AutoItem, highest: Highest): void {
  const is = {
    sel: AUTO.pinned === item.no,
    now: !AUTO.pinned && isBusy() && AUTO.job?.current === item.no,
    miss: item.status === 'fail2',
    sold: isGone(item),
    new: news.has(item.no),
  };
  for (const look of LOOKS) line.classList.toggle(look, is[look]);
  for (const [at, column] of COLUMNS.entries()) {
    const cell = column(item, highest);
    const isOpen = cell.kind !== undefined && isOpenedAt(item.no, cell.kind);
    const says = JSON.stringify([cell, isOpen]);
    if (said[at] === says) continue;
    said[at] = says;
    paintCell(line.cells[at]!, cell, lookAt(at), isOpen);
  }
}

export function paintCell(place: HTMLTableCellElement, cell: Cell, look: string, isOpen: boolean): void {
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
  tick,
  title,
}: Cell): (Node | string)[] {
  if (tick !== undefined) return [tickBox(tick, title!)];
  if (picture !== undefined) return [pictureOf(picture)];
  if (tone !== undefined) {
    const tag = el('span', `tag ${tone}`.trim(), text);
    if (small?.length) tag.append(el('small', '', small[0]));
    return rank ? [el('span', rank <= TOP ? 'place top' : 'place', `${rank}위`), ' ', tag] : [tag];
  }
  if (inFull) return [el('span', 'in-10k', text), el('span', 'in-full', inFull)];
  if (small?.length) {
    const notes = el('small');
    notes.append(...between(small, ' · '));
    return [el('span', '', text), notes];
  }
  if (!opens) return [document.createTextNode(text)];
  const link = el('button', 'link', text);
  link.type = 'button';
  link.tabIndex = -1;
  return [link];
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
