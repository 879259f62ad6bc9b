/** Runs in the mall's page: rows of banners and pictures, which a finger or only the page itself moves to the side. */
import { inPage, withKit } from '../../../core/page-script.ts';
import { inView, VIEW, viewTop } from './state.ts';

/** Whether a finger can move what stands there. */
const givesWay = (row: Element) =>
  row.scrollWidth > row.clientWidth + 1 && /auto|scroll/.test(getComputedStyle(row).overflowX);

const rowsAround = (thing: Element) => {
  const rows: Element[] = [];
  for (let row = thing.parentElement; row; row = row.parentElement) rows.push(row);
  return rows;
};

/** It has moved out to where no finger could bring it back. */
export const isAside = (thing: Element) => {
  const { left, right } = thing.getBoundingClientRect();
  const isBeside = (box: { left: number; right: number }) => right <= box.left + 1 || left >= box.right - 1;
  const row = rowsAround(thing).find(
    one => getComputedStyle(one).overflowX !== 'visible' && isBeside(one.getBoundingClientRect()),
  );
  return row ? !givesWay(row) : isBeside({ left: 0, right: innerWidth });
};

/** A row that its page alone moves would stand askew afterwards. */
export const bringIntoView = (thing: Element) => {
  const fixed = rowsAround(thing)
    .filter(row => !givesWay(row))
    .map(row => ({ row, left: row.scrollLeft }));
  thing.scrollIntoView({ block: 'center', inline: 'nearest', behavior: 'instant' });
  for (const { row, left } of fixed) row.scrollTo({ left, behavior: 'instant' });
};

export const ROWS = { givesWay, rowsAround, isAside, bringIntoView };

/** `moved` 0: nothing there gives way, and the page may want to be dragged itself. */
const slide = (x: number, y: number, dx: number) => {
  const under = document.elementFromPoint(x, y - viewTop());
  if (!under) return null;
  // The next picture often stands only half in view.
  const seen = inView(under.getBoundingClientRect());
  let moved = 0;
  for (let around: Element | null = under; around && !moved; around = around.parentElement) {
    if (!givesWay(around)) continue;
    const before = around.scrollLeft;
    around.scrollBy({ left: dx, behavior: 'instant' });
    moved = around.scrollLeft - before;
  }
  return { moved, cx: seen.x + seen.w / 2, cy: seen.y + seen.h / 2 };
};
export const slideSideways = (x: number, y: number, dx: number) =>
  withKit({ ...VIEW, givesWay }, inPage(slide, x, y, dx));
