/** For tables of any length: only the rows in sight are there, and the room of the others is kept free. */

/** So many come and go at once: each change of a table costs about the same, however many rows it is about. */
const BATCH = 10;

/** From the first row to behind the last one: what is in sight, with a batch more on both sides for the next turn of the wheel. */
export function rowsAround(first: number, last: number, count: number): [from: number, to: number] {
  const from = (Math.floor(first / BATCH) - 1) * BATCH;
  const to = (Math.ceil(last / BATCH) + 1) * BATCH;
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
  let place = body.firstElementChild;
  for (const line of lines) {
    if (line === place) place = place.nextElementSibling;
    else body.insertBefore(line, place);
  }
}

/** The one cell above or below all rows takes the room of those that are not there. */
export function setGap(cell: HTMLElement, height: number): void {
  if (cell.style.height !== `${height}px`) cell.style.height = `${height}px`;
  cell.parentElement!.hidden = height === 0;
}
