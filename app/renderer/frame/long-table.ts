/** For tables of any length: only the rows in sight are there, and the room of the others is kept free. */

import { el } from './state.ts';

/** So many come and go at once: each change of a table costs about the same, however many rows it is about. */
const BATCH = 10;

/** From the first row to behind the last one: what is in sight, with a batch more on both sides for the next turn of the wheel. */
export function rowsAround(
  first: number,
  last: number,
  count: number,
  batch = BATCH,
): [from: number, to: number] {
  const from = (Math.floor(first / batch) - 1) * batch;
  const to = (Math.ceil(last / batch) + 1) * batch;
  return [Math.max(0, Math.min(from, count)), Math.max(0, Math.min(to, count))];
}

/** What stays is not touched: it keeps its pictures and the focus. */
export function putLines(
  body: HTMLTableSectionElement,
  lines: HTMLTableRowElement[],
  gone: (line: HTMLTableRowElement) => void,
): void {
  const stay = new Set(lines);
  for (const line of [...body.rows]) {
    if (stay.has(line)) continue;
    line.remove();
    gone(line);
  }
  const { activeElement } = document;
  let place = body.firstElementChild;
  for (const line of lines) {
    // A moved row would lose the focus: those before it go, and come again at their place.
    if (line.parentElement === body && line.contains(activeElement)) {
      while (place && place !== line) {
        const next: Element | null = place.nextElementSibling;
        place.remove();
        place = next;
      }
    }
    if (line === place) place = place.nextElementSibling;
    else body.insertBefore(line, place);
  }
}

const POINTED_AT = 'tr:is(:hover, :focus-visible, :has(:focus-visible))';
export const pointedAt = (body: HTMLElement) => body.querySelector<HTMLElement>(POINTED_AT);

/** While the user points at a row all that are there keep their places, as they are now, and new ones come last. */
export function inPlace<Item>(
  body: HTMLElement,
  shown: Item[],
  found: Item[],
  keyOf: (item: Item) => string,
): Item[] {
  if (!pointedAt(body)) return found;
  const news = new Map(found.map(item => [keyOf(item), item]));
  const held = shown.map(item => {
    const now = news.get(keyOf(item)) ?? item;
    news.delete(keyOf(item));
    return now;
  });
  return [...held, ...news.values()];
}

/** The one cell above or below all rows takes the room of those that are not there. */
export function setGap(cell: HTMLElement, height: number): void {
  if (cell.style.height !== `${height}px`) cell.style.height = `${height}px`;
  cell.parentElement!.hidden = height === 0;
}

// ---- a whole table of rows of one height ------------------------------------------------------------------

export interface LongTable {
  /** So many rows there are now; those in sight are made anew, and the one at `busy`, wherever it is. */
  show(count: number, busy?: number): void;
}

/** Their rows are made in no time, and many would be slow to lay out. */
const WHOLE_BATCH = 5;
/** Until a row has been seen. */
const USUAL_HEIGHT = 28;

const isInHand = (line: HTMLElement) =>
  line.contains(document.activeElement) || line.classList.contains('drag');

const gap = () => {
  const [part, row, cell] = [el('tbody', 'gap'), el('tr'), el('td')];
  part.ariaHidden = 'true';
  row.append(cell);
  part.append(row);
  return { part, cell };
};

/**
 * `body` lies in an element of the class `scroll`. A row is made when it comes into sight. The one that the user is busy
 * with stays when it leaves: what he has typed there is not lost, and what he drags (of the class `drag`) not let go.
 */
export function longTable(
  body: HTMLTableSectionElement,
  rowAt: (at: number) => HTMLTableRowElement,
): LongTable {
  const scroller = body.closest<HTMLElement>('.scroll')!;
  // The rows that come and go would drag the view along.
  scroller.style.overflowAnchor = 'none';
  const [above, below] = [gap(), gap()];
  body.before(above.part);
  body.after(below.part);
  const lines = new Map<number, HTMLTableRowElement>();
  let count = 0;
  let height = USUAL_HEIGHT;

  const paint = () => {
    const seen = Math.ceil(scroller.clientHeight / height);
    const first = Math.min(Math.floor(scroller.scrollTop / height), Math.max(0, count - seen));
    const [from, to] = rowsAround(first, first + seen, count, WHOLE_BATCH);
    for (const [at, line] of lines) if ((at < from || at >= to) && !isInHand(line)) lines.delete(at);
    for (let at = from; at < to; at++) if (!lines.has(at)) lines.set(at, rowAt(at));
    const places = [...lines.keys()].sort((one, other) => one - other);
    putLines(
      body,
      places.map(at => lines.get(at)!),
      () => {},
    );
    setGap(above.cell, (from - places.indexOf(from)) * height);
    setGap(below.cell, (count - to - (places.length - 1 - places.indexOf(to - 1))) * height);
  };
  const measure = () => {
    height = body.rows[0]?.offsetHeight || height;
    paint();
  };
  scroller.addEventListener('scroll', paint, { passive: true });
  new ResizeObserver(measure).observe(scroller);

  return {
    show(wanted, busy = -1) {
      count = wanted;
      lines.clear();
      if (busy >= 0) lines.set(busy, rowAt(busy));
      paint();
      measure();
    },
  };
}
