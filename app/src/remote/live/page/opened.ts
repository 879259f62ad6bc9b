/** Runs in the mall's page: menus and choices that the user's own touch has opened stay in their place, too, but are no bars. */
import { inPage, withKit } from '../../../core/page-script.ts';
import { EVERYWHERE, layersAt } from './layers.ts';

interface Touch {
  path: string;
  layers: Map<HTMLElement, number>;
}
interface World {
  /** What stayed in its place when he touched the page last, and the time before. */
  touched?: Touch | undefined;
  earlier?: Touch | undefined;
  /** How much of the view each layer covered before it opened, and in which part he sees it. */
  opened?: Map<HTMLElement, { before: number; part: number }>;
}

export const noteTouch = withKit(
  { layersAt },
  inPage((heights: number[]) => {
    const world = globalThis as unknown as World;
    world.earlier = world.touched;
    world.touched = { path: location.pathname, layers: layersAt(heights) };
  }, EVERYWHERE),
);

/**
 * Nothing was pressed after all: what the touch before has opened is still his. But what he types now was not meant for
 * the field that he has touched then.
 */
export const forgetTouch = inPage(() => {
  const world = globalThis as unknown as World;
  world.touched = world.earlier;
  (document.activeElement as HTMLElement | null)?.blur();
  getSelection()?.removeAllRanges();
});

const note = (heights: number[], part: number) => {
  const world = globalThis as unknown as World;
  world.opened ??= new Map();
  const { touched, opened } = world;
  const layers = layersAt(heights);
  for (const [layer, { before }] of opened) if ((layers.get(layer) ?? 0) <= before) opened.delete(layer);
  // Another page of the mall brings bars of its own.
  if (touched?.path !== location.pathname) return;
  for (const [layer, covers] of layers) {
    const before = touched.layers.get(layer) ?? 0;
    const isOpen = covers > before && getComputedStyle(layer).position === 'fixed';
    if (isOpen && !opened.has(layer)) opened.set(layer, { before, part });
  }
};
export const noteOpened = (part: number) => withKit({ layersAt }, inPage(note, EVERYWHERE, part));

export const isOpened = (layer: Element, part: number) =>
  [...((globalThis as unknown as World).opened ?? [])].some(
    ([one, seen]) => seen.part === part && one.contains(layer),
  );
