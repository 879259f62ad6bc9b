/** The rows of the result table. Only those in sight are there; the room of the others is kept free. */
import type { AutoItem } from '../../../contract/page.ts';
import { $, el } from '../../frame/state.ts';
import { pictureOf } from '../../product/listing.ts';
import { type Cell, COLUMNS, type Highest, highestOf, lookAt } from './cells.ts';
import { AUTO, isBusy, isShown } from './job.ts';

/** As the table's style has it. */
const ROW = 28;
/** So many come and go at once: each change of the table costs about the same, however many rows it is about. */
const BATCH = 10;
const NEW_MS = 1600;
/** In a list of that length nobody looks for the newest by its colour. */
const MANY = 300;

interface Row {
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

const topOf = (at: number) => at * ROW;
const rowAt = (top: number) => Math.floor(top / ROW);

const POINTED_AT = 'tr:is(:hover, :has(:focus-visible))';
const pointedAt = () => $('autoRows').querySelector<HTMLElement>(POINTED_AT)?.dataset.no;

/** While the user points at a row, those that go keep their places and new ones come last. */
function arrange(isHeld: boolean): string[] {
  const wanted = [...AUTO.items.values()].filter(isShown).map(({ no }) => no);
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
  const before = anchor === undefined ? -1 : order.indexOf(anchor);
  const known = new Set(order);
  order = arrange(pointed !== undefined);

  const come = anew ? [] : order.filter(no => !known.has(no));
  if (order.length < MANY) for (const no of come) greet(no);
  paintRows();

  const after = anchor === undefined ? -1 : order.indexOf(anchor);
  if (anew) box().scrollTop = 0;
  else if (before >= 0 && after >= 0 && before !== after) {
    box().scrollTop += topOf(after) - topOf(before);
    paintRows();
  }
  return come.length;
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

/** What is in sight, with a batch more above and below for the next turn of the wheel. */
function inSight(): [from: number, to: number] {
  const { scrollTop, clientHeight } = box();
  const from = Math.floor(rowAt(scrollTop) / BATCH) - 1;
  const to = Math.ceil(rowAt(scrollTop + clientHeight) / BATCH) + 1;
  return [Math.max(0, Math.min(from * BATCH, order.length)), Math.min(order.length, to * BATCH)];
}

export function followScroll(): void {
  if (String(inSight()) !== String(laidOut)) paintRows();
}

export function paintRows(): void {
  const [from, to] = (laidOut = inSight());
  const shown = order.slice(from, to);

  setGap('gapAbove', topOf(from));
  setGap('gapBelow', topOf(order.length) - topOf(to));
  const stay = new Set(shown);
  for (const [no, { line }] of rows) {
    if (stay.has(no)) continue;
    line.remove();
    rows.delete(no);
  }

  const highest = highestOf(AUTO.items.values());
  let place = $('autoRows').firstElementChild;
  for (const [at, no] of shown.entries()) {
    const row = rows.get(no) ?? makeRow(no);
    paintRow(row, AUTO.items.get(no)!, highest);
    row.line.ariaRowIndex = String(from + at + HEAD_ROWS + 1);
    if (row.line === place) place = place.nextElementSibling;
    else $('autoRows').insertBefore(row.line, place);
  }
  $('autoTable').ariaRowCount = String(order.length + HEAD_ROWS);
}

const HEAD_ROWS = 2;

function setGap(id: string, height: number): void {
  $(id).style.height = `${height}px`;
  $(id).parentElement!.hidden = height === 0;
}

function makeRow(no: string): Row {
  const line = el('tr');
  line.dataset.no = no;
  line.append(...COLUMNS.map(() => el('td')));
  const row = { line, said: [] };
  rows.set(no, row);
  return row;
}

const LOOKS = ['now', 'miss', 'new'] as const;

function paintRow({ line, said }: Row, item: AutoItem, highest: Highest): void {
  const is = {
    now: isBusy() && AUTO.job?.current === item.no,
    miss: item.status === 'fail2',
    new: news.has(item.no),
  };
  for (const look of LOOKS) line.classList.toggle(look, is[look]);
  for (const [at, column] of COLUMNS.entries()) {
    const cell = column(item, highest);
    const says = JSON.stringify(cell);
    if (said[at] === says) continue;
    said[at] = says;
    paintCell(line.cells[at]!, cell, lookAt(at));
  }
}

function paintCell(place: HTMLTableCellElement, cell: Cell, look: string): void {
  place.className = `${look} ${cell.look ?? ''}`.trim();
  place.title = cell.title ?? '';
  place.style.setProperty('--v', String(cell.share ?? 0));
  place.replaceChildren(contentOf(cell));
}

function contentOf({ text, picture, opens, tone, inFull }: Cell): Node {
  if (picture !== undefined) return pictureOf(picture);
  if (tone !== undefined) return el('span', `tag ${tone}`.trim(), text);
  if (inFull) {
    const both = document.createDocumentFragment();
    both.append(el('span', 'in-10k', text), el('span', 'in-full', inFull));
    return both;
  }
  if (!opens) return document.createTextNode(text);
  const link = el('button', 'link', text);
  link.type = 'button';
  return link;
}
