/** Runs in the mall's page: bars that stay in their place would stand in every picture of it. */
import { inPage } from '../../../core/page-script.ts';

type World = { hidden?: { element: HTMLElement; was: string }[] };

/** `heights` are shares of the view's own. */
const hide = (heights: number[]) => {
  const world = globalThis as unknown as World;
  world.hidden ??= [];
  const hidden = new Set<Element>();
  const look = (from: Element) => {
    let element: Element | null = from;
    while (element && element !== document.body && element !== document.documentElement) {
      if (hidden.has(element)) return;
      if (/fixed|sticky/.test(getComputedStyle(element).position)) {
        hidden.add(element);
        const { style } = element as HTMLElement;
        world.hidden!.push({ element: element as HTMLElement, was: style.visibility });
        style.setProperty('visibility', 'hidden', 'important');
      }
      element = element.parentElement;
    }
  };
  for (const height of heights) {
    for (const share of [0.08, 0.3, 0.55, 0.8, 0.96]) {
      for (const element of document.elementsFromPoint(innerWidth * share, innerHeight * height))
        look(element);
    }
  }
  return hidden.size;
};

const show = () => {
  const world = globalThis as unknown as World;
  for (const { element, was } of world.hidden ?? []) element.style.visibility = was;
  world.hidden = [];
  return 1;
};

/** The page's first part keeps its head; what lies at the foot would cover products. */
const AT_FOOT = [0.55, 0.8, 0.93, 0.985];
const ANYWHERE = [0.01, 0.03, 0.06, 0.12, 0.3, ...AT_FOOT];

export const hideBars = (isFirst: boolean) => inPage(hide, isFirst ? AT_FOOT : ANYWHERE);
export const showBars = inPage(show);
