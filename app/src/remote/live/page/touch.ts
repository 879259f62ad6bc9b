/** Runs in the mall's page: what the user's finger meant. All lengths are CSS pixels, heights count from the page's top. */
import { inPage, withKit } from '../../../core/page-script.ts';
import { enter, type FramesWorld, viewOf } from './frames.ts';
import { bringIntoView, isAside, ROWS } from './rows.ts';
import { holdList } from './select.ts';
import { inView, VIEW, viewTop } from './state.ts';
import {
  alikeTo,
  elementAt,
  isFrame,
  lineOf,
  saysSame,
  stepsToLine,
  TAPPABLE,
  THINGS,
  thingAt,
  thingOf,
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
  isPressed?: boolean;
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
  /** How far down the page its view began. */
  top: number;
  things: Shown[];
}
/** Kept in our own world of the page. */
interface World extends FramesWorld {
  /** By the picture's number. */
  noted?: Map<number, Noted>;
  /** The one to be followed. */
  link?: HTMLAnchorElement;
  /** What is about to be pressed. */
  aim?: Element | null;
}

/** Taps may still come for the last pictures of a part, whichever they are. */
const KEPT = 8;

const coverAt = (x: number, y: number, thing: Element): Box | null => {
  let cover = elementAt(x, y);
  if (thing.contains(cover)) return null;
  while (cover?.parentElement && !cover.parentElement.contains(thing)) cover = cover.parentElement;
  const box = cover?.getBoundingClientRect();
  return { x: box?.x ?? 0, y: (box?.y ?? 0) + viewTop(), w: box?.width ?? 1e5, h: box?.height ?? 1e5 };
};

/** Some links lie over their whole card, by a layer of their own. */
const reachOf = (element: Element) => {
  const card = element.matches('a[href]') ? (element as HTMLElement).offsetParent : null;
  const isOver = (layer: string) => {
    const { position, width, height } = getComputedStyle(element, layer);
    const [w, h] = [width, height].map(Number.parseFloat);
    return position === 'absolute' && w! >= card!.clientWidth && h! >= card!.clientHeight;
  };
  const reach = card && ['::before', '::after'].some(isOver) ? card : element;
  return reach.getBoundingClientRect();
};

const note = (picture: number, part: number, wanted: number[], kept: number) => {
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
    // A frame is the same one wherever it stands.
    const { steps, isNamed } = stepsToLine(element, isFrame(element) ? [] : alikeTo(element, known));
    things.push({
      element,
      words: wordsOf(element),
      href: element.getAttribute('href'),
      steps,
      isNamed,
      line: lineOf(element, steps),
      left: box.left,
      top: box.top + viewTop(),
      x,
      y: y + viewTop(),
      w,
      h,
      covers,
    });
  };
  for (const element of document.body.querySelectorAll('*')) {
    const box = reachOf(element);
    if (!isSeen(inView(box)) || thingOf(element) !== element) continue;
    add(element, box);
    // A link in a text goes on in its next line.
    const lines = element.matches('a') ? [...element.getClientRects()] : [];
    if (lines.length > 1) for (const line of lines) if (isSeen(inView(line))) add(element, line);
  }
  const world = globalThis as unknown as World;
  world.noted ??= new Map();
  world.noted.set(picture, { part, at: performance.now(), top: viewTop(), things });
  const ofPart = [...world.noted].filter(([, one]) => one.part === part).map(([number]) => number);
  for (const old of ofPart.slice(0, -kept)) if (!wanted.includes(old)) world.noted.delete(old);
  world.framesShown = things.map(({ element }) => element).filter(isFrame);
  return world.framesShown.length;
};
/** `wanted`: pictures that the phone shows, or that taps wait for. Gives the number of inner frames in it. */
export const noteThings = (picture: number, part: number, wanted: number[] = []) =>
  withKit({ ...VIEW, ...THINGS, coverAt, reachOf }, inPage(note, picture, part, wanted, KEPT));

export interface Point {
  x: number;
  y: number;
}
/** Where to press, if that still is what the picture showed; without a point something lies over it now. */
export interface Place {
  points: Point[];
  /** How far down the page its view begins. */
  sy: number;
  /** An inner frame stands there: it is to be asked what the picture showed at this point of its view. */
  inside?: Point;
  /** A link that can't be pressed any more: its address is to be opened. */
  isLink?: boolean;
  /** A list comes, which is to be shown. */
  hasList?: boolean;
}

const isIn = (box: Box, { x, y }: Point) =>
  x >= box.x && x < box.x + box.w && y >= box.y && y < box.y + box.h;

/** It has kept its place since. */
const stands = ({ element, left, top }: Shown) => {
  const box = element.getBoundingClientRect();
  return Math.abs(box.left - left) < 1 && Math.abs(box.top + viewTop() - top) < 1;
};

/** What the picture shows there, from the inside out, and what of it was not covered by something else. */
const shownAt = (things: Shown[], tapped: Point) => {
  const isFree = (one: Shown) => {
    const [column, row] = [(tapped.x - one.x) / one.w, (tapped.y - one.y) / one.h].map(at =>
      Math.floor(3 * at),
    );
    const cover = one.covers[row! * 3 + column!];
    return !cover || !isIn(cover, tapped);
  };
  // Of two that cover the same place, like a label and its unseen box, the inner one lies above.
  const here = things
    .filter(one => isIn(one, tapped))
    .toReversed()
    .sort((a, b) => a.w * a.h - b.w * b.h);

  // Of two that overlap at an edge and have both kept their place, the upper one lay above then, too.
  const pile = document.elementsFromPoint(tapped.x, tapped.y - viewTop());
  const depthOf = ({ element }: Shown) => pile.findIndex(one => element.contains(one));
  const isOver = (one: Shown, other: Shown) =>
    depthOf(one) >= 0 &&
    depthOf(one) < depthOf(other) &&
    !one.element.contains(other.element) &&
    stands(one) &&
    stands(other);
  const free = here.filter(isFree);
  return { here, shown: free.find(one => !free.some(other => isOver(other, one))) };
};

const leadsOn = ({ href }: Shown) => /^(?!#|javascript:)./i.test(href ?? '');

const isAsShown = (one: Element, shown: Shown, { things, at }: Noted) => {
  const passed = (performance.now() - at) / 1000;
  const isSame = (before: string, now: string, isNamed: boolean) =>
    saysSame(before, now, passed) || (isNamed && withoutNumbers(before) === withoutNumbers(now));
  // How many look at a product, or have bought it, changes all the time.
  const isInLine = (line: string) =>
    isSame(shown.line, line, shown.isNamed && !things.some(other => other.line === line));
  // Pictures may come late, or take turns: where they lead tells enough.
  const isPicture = leadsOn(shown) && !one.textContent.trim();
  return (
    one.getAttribute('href') === shown.href &&
    (isPicture || isSame(shown.words, wordsOf(one), leadsOn(shown))) &&
    isInLine(lineOf(one, shown.steps))
  );
};

/** A banner has turned on by itself: it stands aside now, or another one stands exactly in its place. */
const hasTurned = (shown: Shown, there: Element | null) => {
  const { element } = shown;
  if (!leadsOn(shown) || !/^https?:/.test((element as HTMLAnchorElement).href)) return false;
  if (element.checkVisibility({ visibilityProperty: true }) && isAside(element)) return true;
  if (!there?.matches('a[href]') || there === element) return false;
  const { x, y, w, h } = inView(there.getBoundingClientRect());
  const apart = [x - shown.x, y + viewTop() - shown.y, w - shown.w, h - shown.h];
  return apart.every(length => Math.abs(length) < 2);
};

/** Its link might send something twice if it were pressed now; what he has pressed himself isn't even followed. */
const canFollow = (shown: Shown, noted: Noted, there: Element | null) =>
  !shown.isPressed &&
  shown.element.isConnected &&
  isAsShown(shown.element, shown, noted) &&
  hasTurned(shown, there);

/** Null: nothing is to be pressed. */
const find = (x: number, height: number, picture: number): Place | null => {
  const world = globalThis as unknown as World;
  const noted = world.noted?.get(picture);
  if (!noted) return null;
  const sy = viewTop();
  // In an inner frame it counts from where its view began then.
  const y = window === top ? height : height + noted.top;
  const { here, shown } = shownAt(noted.things, { x, y });
  const there = thingAt(x, y - sy);
  if (!shown) {
    const hasCome = there && (there.matches(TAPPABLE) || !here.some(({ element }) => element === there));
    if (hasCome) return null;
    world.aim = elementAt(x, y - sy);
    return { points: [{ x, y: y - sy }], sy };
  }

  // Pages like to put up anew what has not changed.
  const thing = [shown.element, there].find(
    one => one?.checkVisibility({ visibilityProperty: true }) && isAsShown(one, shown, noted),
  );
  const points = () => {
    const box = thing!.getBoundingClientRect();
    const middle = { x: box.x + box.width / 2, y: box.y + box.height / 2 };
    const tapped = { x: box.x + x - shown.left, y: box.y + y - shown.top };
    return thing!.matches(TAPPABLE) ? [middle, tapped] : [tapped];
  };
  const pressable = () => points().filter(point => thingAt(point.x, point.y) === thing);
  if (!(thing && pressable().length) && canFollow(shown, noted, there)) {
    shown.isPressed = true;
    world.link = shown.element as HTMLAnchorElement;
    return { points: [], sy, isLink: true };
  }
  if (!thing) return null;

  shown.element = thing;
  world.aim = thing;
  const isSeen = (point: Point) => isIn({ x: 0, y: 0, w: innerWidth, h: innerHeight }, point);
  if (!points().some(isSeen)) bringIntoView(thing);
  if (isFrame(thing)) return { ...enter(thing, points()[0]!), sy: viewTop() };
  const found = pressable();
  shown.isPressed = found.length > 0;
  return { points: found, sy: viewTop(), hasList: shown.isPressed && holdList(thing) };
};
const FIND = { isIn, stands, shownAt, leadsOn, isAsShown, hasTurned, canFollow, enter, viewOf, holdList };
export const findTapped = (x: number, y: number, picture: number) =>
  withKit({ ...VIEW, ...THINGS, ...ROWS, ...FIND }, inPage(find, x, y, picture));

/** Where the mouse can't reach it. */
export const pressAim = inPage(() =>
  (globalThis as unknown as World).aim?.dispatchEvent(
    new MouseEvent('click', { bubbles: true, cancelable: true, composed: true, view: window }),
  ),
);

/** In its own window or frame, or wherever the link leads. */
export const openLink = inPage(() => {
  const { href, target } = (globalThis as unknown as World).link!;
  open(href, target || '_self');
});
