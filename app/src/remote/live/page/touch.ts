/** Runs in the mall's page: what the user's finger meant. All lengths are CSS pixels, heights count from the page's top. */
import { inPage, withKit } from '../../../core/page-script.ts';
import { inView, VIEW, viewTop } from './state.ts';
import {
  alikeTo,
  lineOf,
  saysSame,
  stepsToLine,
  TAPPABLE,
  THINGS,
  thingAt,
  withoutNumbers,
  wordsOf,
} from './things.ts';

/** A thing as a picture shows it. */
interface Shown extends Box {
  element: Element;
  words: string;
  href: string | null;
  /** Where others say the same: how far up its line of the list begins, and what that says. */
  steps: number;
  line: string;
  /** The line can be told from others without its numbers. */
  isNamed: boolean;
  /** Where it begins, and what of it is in view. */
  left: number;
  top: number;
  /** For each ninth of that, row by row, what lies over its middle. */
  covers: (Box | null)[];
}
interface Box {
  x: number;
  y: number;
  w: number;
  h: number;
}
interface Noted {
  part: number;
  at: number;
  things: Shown[];
}
/** Kept in our own world of the page: by the picture's number. */
type World = { noted?: Map<number, Noted> };

/** Taps may still come for the last pictures of a part. */
const KEPT = 8;

const coverAt = (x: number, y: number, thing: Element): Box | null => {
  let cover = document.elementFromPoint(x, y);
  if (thing.contains(cover)) return null;
  while (cover?.parentElement && !cover.parentElement.contains(thing)) cover = cover.parentElement;
  const box = cover?.getBoundingClientRect();
  return { x: box?.x ?? 0, y: (box?.y ?? 0) + viewTop(), w: box?.width ?? 1e5, h: box?.height ?? 1e5 };
};

const note = (picture: number, part: number, shown: number | null, kept: number) => {
  const things: Shown[] = [];
  const known = new Map();
  const isSeen = ({ w, h }: Box) => w >= 4 && h >= 4;
  const add = (element: Element, box: DOMRect) => {
    const { x, y, w, h } = inView(box);
    const middles = Array.from({ length: 9 }, (_, at) => [(at % 3) * 2 + 1, Math.floor(at / 3) * 2 + 1]);
    const covers = middles.map(([column, row]) =>
      coverAt(x + (w * column!) / 6, y + (h * row!) / 6, element),
    );
    if (!covers.includes(null)) return;
    const { steps, isNamed } = stepsToLine(element, alikeTo(element, known));
    things.push({
      ...{ element, words: wordsOf(element), href: element.getAttribute('href') },
      ...{ steps, isNamed, line: lineOf(element, steps) },
      ...{ left: box.left, top: box.top + viewTop(), x, y: y + viewTop(), w, h, covers },
    });
  };
  for (const element of document.body.querySelectorAll('*')) {
    const box = element.getBoundingClientRect();
    if (!isSeen(inView(box))) continue;
    if (!element.matches(TAPPABLE) && (element.closest(TAPPABLE) || !wordsOf(element))) continue;
    add(element, box);
    // A link in a text goes on in its next line.
    const lines = element.matches('a') ? [...element.getClientRects()] : [];
    if (lines.length > 1) for (const line of lines) if (isSeen(inView(line))) add(element, line);
  }
  const world = globalThis as unknown as World;
  world.noted ??= new Map();
  world.noted.set(picture, { part, at: performance.now(), things });
  const ofPart = [...world.noted].filter(([, one]) => one.part === part).map(([number]) => number);
  for (const old of ofPart.slice(0, -kept)) if (old !== shown) world.noted.delete(old);
};
/** `shown`: the picture of this part that the phone has. */
export const noteThings = (picture: number, part: number, shown: number | null = null) =>
  withKit({ ...VIEW, ...THINGS, coverAt }, inPage(note, picture, part, shown, KEPT));

/** Where to press, if that still is what the picture showed; without `cx` something lies over it now. */
interface Place {
  cx?: number;
  cy?: number;
  /** How far down the page its view begins. */
  sy: number;
}

/** Null: nothing is to be pressed. */
const find = (x: number, y: number, picture: number): Place | null => {
  const noted = (globalThis as unknown as World).noted?.get(picture);
  if (!noted) return null;
  const isIn = (one: Box) => x >= one.x && x < one.x + one.w && y >= one.y && y < one.y + one.h;
  const isFree = (one: Shown) => {
    const [column, row] = [Math.floor((3 * (x - one.x)) / one.w), Math.floor((3 * (y - one.y)) / one.h)];
    const cover = one.covers[row * 3 + column];
    return !cover || !isIn(cover);
  };
  // Of two that cover the same place, like a label and its unseen box, the inner one lies above.
  const here = noted.things
    .filter(isIn)
    .toReversed()
    .sort((a, b) => a.w * a.h - b.w * b.h);
  const shown = here.find(isFree);
  const there = thingAt(x, y - viewTop());
  if (!shown) {
    const hasCome = there && (there.matches(TAPPABLE) || !here.some(({ element }) => element === there));
    return hasCome ? null : { cx: x, cy: y - viewTop(), sy: viewTop() };
  }

  const passed = (performance.now() - noted.at) / 1000;
  const isSame = (before: string, now: string, isNamed: boolean) =>
    saysSame(before, now, passed) || (isNamed && withoutNumbers(before) === withoutNumbers(now));
  // How many look at a product, or have bought it, changes all the time.
  const isInLine = (line: string) =>
    isSame(shown.line, line, shown.isNamed && !noted.things.some(other => other.line === line));
  const leadsOn = /^(?!#|javascript:)./i.test(shown.href ?? '');
  const isStill = (one: Element | null) =>
    one?.checkVisibility({ visibilityProperty: true }) &&
    one.getAttribute('href') === shown.href &&
    isSame(shown.words, wordsOf(one), leadsOn) &&
    isInLine(lineOf(one, shown.steps));
  // Pages like to put up anew what has not changed.
  const thing = [shown.element, there].find(isStill);
  if (!thing) return null;
  shown.element = thing;
  const points = () => {
    const box = thing.getBoundingClientRect();
    const middle = { cx: box.x + box.width / 2, cy: box.y + box.height / 2 };
    const tapped = { cx: box.x + x - shown.left, cy: box.y + y - shown.top };
    return thing.matches(TAPPABLE) ? [middle, tapped] : [tapped];
  };
  const isSeen = ({ cx, cy }: { cx: number; cy: number }) =>
    cx >= 0 && cy >= 0 && cx < innerWidth && cy < innerHeight;
  if (!points().some(isSeen))
    thing.scrollIntoView({ block: 'center', inline: 'nearest', behavior: 'instant' });
  return { ...points().find(({ cx, cy }) => thingAt(cx, cy) === thing), sy: viewTop() };
};
export const findTapped = (x: number, y: number, picture: number) =>
  withKit({ ...VIEW, ...THINGS }, inPage(find, x, y, picture));

/** `moved` 0: nothing there gives way, and the page may want to be dragged itself. */
const slide = (x: number, y: number, dx: number) => {
  const under = document.elementFromPoint(x, y - viewTop());
  if (!under) return null;
  // A row of pictures that its page moves by itself hides what lies beside it: scrolled, it would stand askew.
  const givesWay = (element: Element) =>
    element.scrollWidth > element.clientWidth + 1 && /auto|scroll/.test(getComputedStyle(element).overflowX);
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
export const slideSideways = (x: number, y: number, dx: number) => withKit(VIEW, inPage(slide, x, y, dx));
