/**
 * Runs in the mall's page: bars that stay in their place would stand in every picture of it. What is hidden for the
 * picture of a part is hidden for a tap on that part, too.
 */
import { inPage, withKit } from '../../../core/page-script.ts';
import { layersAt } from './layers.ts';
import { isOpened } from './opened.ts';

interface World {
  /** With what their own style has said. */
  hidden?: Map<HTMLElement, { was: string; priority: string }>;
}

/** Besides a product's photos stay its price and its sizes. */
const HIGHEST_STICKY = 400;

/** Things to be seen there. An inner frame keeps to itself how many it holds. */
const countSeen = (place: HTMLElement) =>
  [place, ...place.querySelectorAll('*')]
    .filter(element => !element.childElementCount && element.checkVisibility({ visibilityProperty: true }))
    .filter(element => element.getBoundingClientRect().height > 1)
    .reduce((sum, { localName }) => sum + (localName === 'iframe' ? 100 : 1), 0);

const showAgain = (element: HTMLElement) => {
  const { hidden } = globalThis as unknown as World;
  const { was, priority } = hidden!.get(element)!;
  hidden!.delete(element);
  const { style } = element;
  // The page itself may have hidden it meanwhile.
  if (style.getPropertyPriority('visibility')) style.setProperty('visibility', was, priority);
};

const hide = (heights: number[], part: number, highestSticky: number) => {
  const world = globalThis as unknown as World;
  world.hidden ??= new Map();
  const { hidden } = world;
  const isColumn = (layer: HTMLElement) =>
    getComputedStyle(layer).position === 'sticky' && layer.offsetHeight > highestSticky;
  const bars = [...layersAt(heights).keys()].filter(layer => !isColumn(layer) && !isOpened(layer, part));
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

export const hideBars = (part: number) =>
  withKit(
    { layersAt, isOpened, countSeen, showAgain },
    inPage(hide, part ? ANYWHERE : AT_FOOT, part, HIGHEST_STICKY),
  );
export const showBars = withKit({ showAgain }, inPage(show));
