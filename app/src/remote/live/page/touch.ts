/** Runs in the mall's page: what the user's finger meant. All lengths are CSS pixels, heights count from the page's top. */
import { inPage, withKit } from '../../../core/page-script.ts';
import { VIEW, viewTop } from './state.ts';

interface Tappable {
  element: Element;
  x: number;
  y: number;
  w: number;
  h: number;
}
/** Kept in our own world of the page: by the height at which a picture was taken. */
type World = { tappables?: Map<number, Tappable[]> };

/** What the user can tap on in the picture that is being taken. What something else lies over is not there for him. */
const note = (most: number) => {
  const TAPPABLE =
    'a[href], button, [role=tab], [role=button], [role=link], label, summary, input[type=submit], input[type=button]';
  const middle = (from: number, to: number, size: number) => (Math.max(0, from) + Math.min(size, to)) / 2;
  const tappables: Tappable[] = [];
  for (const element of document.querySelectorAll(TAPPABLE)) {
    const { x, y, width: w, height: h, top, right, bottom, left } = element.getBoundingClientRect();
    const isInView = bottom >= 0 && top <= innerHeight && right > 0 && left < innerWidth;
    if (w < 4 || h < 4 || !isInView) continue;
    const there = document.elementFromPoint(
      middle(left, right, innerWidth),
      middle(top, bottom, innerHeight),
    );
    if (element.contains(there)) tappables.push({ element, x, y: y + viewTop(), w, h });
    if (tappables.length === most) break;
  }
  const world = globalThis as unknown as World;
  world.tappables ??= new Map();
  world.tappables.set(Math.round(viewTop()), tappables);
};
export const noteTappables = withKit(VIEW, inPage(note, 600));

/** The page may have moved since its picture was taken: the thing is found again where it is now. */
const find = (x: number, y: number) => {
  const { tappables } = globalThis as unknown as World;
  let found: Tappable | null = null;
  for (const one of [...(tappables?.values() ?? [])].flat()) {
    const isHit = x >= one.x && x <= one.x + one.w && y >= one.y && y <= one.y + one.h;
    if (!isHit || !one.element.checkVisibility({ visibilityProperty: true })) continue;
    if (!found || one.w * one.h < found.w * found.h) found = one;
  }
  if (!found) return null;
  const { element } = found;
  let box = element.getBoundingClientRect();
  const isWhole = box.top >= 0 && box.left >= 0 && box.bottom <= innerHeight && box.right <= innerWidth;
  if (!isWhole) {
    element.scrollIntoView({ block: 'center', inline: 'nearest', behavior: 'instant' });
    box = element.getBoundingClientRect();
  }
  if (box.width < 1 || box.height < 1) return null;
  return { cx: box.x + box.width / 2, cy: box.y + box.height / 2, sy: viewTop() };
};
export const findTapped = (x: number, y: number) => withKit(VIEW, inPage(find, x, y));

/** `moved` 0: nothing there gives way, and the page may want to be dragged itself. */
const slide = (x: number, y: number, dx: number) => {
  const under = document.elementFromPoint(x, y - viewTop());
  if (!under) return null;
  // A row of pictures that its page moves by itself hides what lies beside it: scrolled, it would stand askew.
  const givesWay = (element: Element) =>
    element.scrollWidth > element.clientWidth + 1 && /auto|scroll/.test(getComputedStyle(element).overflowX);
  const { left, right, top, bottom } = under.getBoundingClientRect();
  let moved = 0;
  for (let around: Element | null = under; around && !moved; around = around.parentElement) {
    if (!givesWay(around)) continue;
    const before = around.scrollLeft;
    around.scrollBy({ left: dx, behavior: 'instant' });
    moved = around.scrollLeft - before;
  }
  /** The next picture often stands only half in view. */
  const middle = (from: number, to: number, size: number) => (Math.max(0, from) + Math.min(size, to)) / 2;
  return { moved, cx: middle(left, right, innerWidth), cy: middle(top, bottom, innerHeight) };
};
export const slideSideways = (x: number, y: number, dx: number) => withKit(VIEW, inPage(slide, x, y, dx));
