/**
 * Runs in the mall's page: bars that stay in their place would stand in every picture of it. What the picture of a part
 * has left out is hidden for a tap on that part, too, and so is what has come since.
 */
import { inPage, withKit } from '../../../core/page-script.ts';
import { EVERYWHERE, layersAt } from './layers.ts';
import { isOpened } from './opened.ts';
import { inView } from './state.ts';

interface World {
  /** With what their own style has said. */
  hidden?: Map<HTMLElement, { was: string; priority: string }>;
  /** What stays in its place and can be seen in the picture of each part. */
  pictured?: Map<number, HTMLElement[]>;
  /** Nothing but such a bar could be pressed when the page was looked at last. */
  isDeaf?: boolean;
}

/** Besides a product's photos stay its price and its sizes. */
const HIGHEST_STICKY = 400;

/** Things to be seen there. */
const seenIn = (place: HTMLElement) =>
  [place, ...place.querySelectorAll('*')]
    .filter(element => !element.childElementCount && element.checkVisibility({ visibilityProperty: true }))
    .filter(element => element.getBoundingClientRect().height > 1);

/** An inner frame keeps to itself how many it holds. */
const countSeen = (place: HTMLElement) =>
  seenIn(place).reduce((sum, { localName }) => sum + (localName === 'iframe' ? 100 : 1), 0);

/** Shops like to keep their pictures from being dragged away. */
const isUntouchable = (element: Element) => {
  const [own, around] = [element, element.parentElement!].map(one => getComputedStyle(one).pointerEvents);
  return own === 'none' && around !== 'none';
};

/** Behind some popups nothing can be pressed, however much there is. A part that shows nothing doesn't tell. */
const isDeaf = () => {
  const world = globalThis as unknown as World;
  const views = seenIn(document.body).map(element => ({
    element,
    ...inView(element.getBoundingClientRect()),
  }));
  const inSight = views.filter(({ element, w, h }) => w > 1 && h > 1 && !isUntouchable(element));
  const isHit = ({ element, x, y, w, h }: (typeof views)[0]) =>
    element.contains(document.elementFromPoint(x + w / 2, y + h / 2));
  if (inSight.length) world.isDeaf = !inSight.some(isHit);
  return world.isDeaf;
};

const showAgain = (element: HTMLElement) => {
  const { hidden } = globalThis as unknown as World;
  const { was, priority } = hidden!.get(element)!;
  hidden!.delete(element);
  const { style } = element;
  // The page itself may have hidden it meanwhile.
  if (style.getPropertyPriority('visibility')) style.setProperty('visibility', was, priority);
};

/** Pages like to put the same bar up anew. */
const isPictured = (layer: HTMLElement, part: number) => {
  const nameOf = ({ localName, id, className }: HTMLElement) => `${localName}#${id}.${className}`;
  const pictured = (globalThis as unknown as World).pictured?.get(part);
  return !pictured || pictured.some(one => one === layer || nameOf(one) === nameOf(layer));
};

/** They cover nothing there, and are no more often in the picture than they should be. */
const isInOnePart = () => document.documentElement.scrollHeight <= innerHeight;

const barsAt = (heights: number[], part: number, highestSticky: number) => {
  if (isInOnePart()) return [];
  const isColumn = (layer: HTMLElement) =>
    getComputedStyle(layer).position === 'sticky' && layer.offsetHeight > highestSticky;
  return [...layersAt(heights).keys()].filter(layer => !isColumn(layer) && !isOpened(layer, part));
};

const hide = (bars: HTMLElement[]) => {
  const world = globalThis as unknown as World;
  world.hidden ??= new Map();
  const { hidden } = world;
  const isLarge = ({ offsetWidth, offsetHeight }: HTMLElement) =>
    offsetWidth > innerWidth / 2 && offsetHeight > innerHeight / 2;
  const frames = bars.filter(isLarge).map(frame => ({ frame, seen: countSeen(frame) }));

  for (const bar of bars) {
    const { style } = bar;
    const [was, priority] = [style.getPropertyValue('visibility'), style.getPropertyPriority('visibility')];
    if (!hidden.has(bar)) hidden.set(bar, { was, priority });
    style.setProperty('visibility', 'hidden', 'important');
  }
  // Where next to nothing is left, the page itself stands in such a frame.
  for (const { frame, seen } of frames.sort((a, b) => b.seen - a.seen)) {
    if (seen <= 5 * countSeen(document.body)) break;
    showAgain(frame);
  }
  if (hidden.size && isDeaf()) for (const popup of [...hidden.keys()]) showAgain(popup);
  return hidden.size;
};

const show = () => {
  const { hidden } = globalThis as unknown as World;
  for (const element of [...(hidden?.keys() ?? [])]) showAgain(element);
  return 1;
};

/** The page's first part keeps its head; what lies at the foot would cover products. */
const AT_FOOT = [0.55, 0.8, 0.93, 0.985];
const ANYWHERE = [0.01, 0.03, 0.06, 0.12, 0.3, ...AT_FOOT];

const KIT = {
  layersAt,
  isOpened,
  isPictured,
  inView,
  seenIn,
  countSeen,
  isUntouchable,
  isDeaf,
  showAgain,
  isInOnePart,
  barsAt,
  hide,
};

const hideForPicture = (heights: number[], everywhere: number[], part: number, highestSticky: number) => {
  const hidden = hide(barsAt(heights, part, highestSticky));
  const world = globalThis as unknown as World;
  world.pictured ??= new Map();
  world.pictured.set(part, [...layersAt(everywhere).keys()]);
  return hidden;
};
const hideForTap = (heights: number[], everywhere: number[], part: number, highestSticky: number) => {
  const later = [...layersAt(everywhere).keys()].filter(
    layer => !isPictured(layer, part) && !isOpened(layer, part),
  );
  return hide([...new Set([...barsAt(heights, part, highestSticky), ...later])]);
};

const hiding = (how: typeof hideForTap) => (part: number) =>
  withKit(KIT, inPage(how, part ? ANYWHERE : AT_FOOT, EVERYWHERE, part, HIGHEST_STICKY));
export const hideBars = hiding(hideForPicture);
export const hideUnseen = hiding(hideForTap);
export const showBars = withKit({ showAgain }, inPage(show));
