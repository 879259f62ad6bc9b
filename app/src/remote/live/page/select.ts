/**
 * Runs in the mall's page: the list of a `<select>`. The browser draws it outside of the page, where no picture shows it,
 * so the pictures get one of ours, and the page itself stays as it is.
 */
import { inPage, withKit } from '../../../core/page-script.ts';
import type { Choices } from '../choices.ts';
import { VIEW, viewTop } from './state.ts';

export interface Option {
  label: string;
  /** Its place among the page's own options; none for a heading, and for what is sold out. */
  at: number | null;
  isChosen: boolean;
}

/** Kept in our own world of the page. */
interface World {
  /** The one that was pressed last, unless its page shows a list of its own. */
  select?: HTMLSelectElement | null;
  hold?: (event: Event) => void;
}

/** Whether a press there brings a list; the browser's own one stays away then. */
export const holdList = (thing: Element) => {
  const select = thing as HTMLSelectElement;
  if (!thing.matches('select:enabled') || select.multiple || select.size > 1) return false;
  const world = globalThis as unknown as World;
  world.select = null;
  world.hold ??= event => {
    const pressed = event.currentTarget as HTMLSelectElement;
    world.select = event.defaultPrevented ? null : pressed;
    event.preventDefault();
    pressed.focus({ preventScroll: true });
  };
  select.addEventListener('mousedown', world.hold, { once: true });
  return true;
};

const read = (): Option[] => {
  const { select } = globalThis as unknown as World;
  if (!select?.isConnected) return [];
  const isShown = (element: Element) => getComputedStyle(element).display !== 'none';
  return [...select.querySelectorAll<HTMLOptionElement | HTMLOptGroupElement>('option, optgroup')]
    .filter(one => isShown(one) && isShown(one.parentElement!))
    .map(one => {
      const isOption = one.localName === 'option';
      const { label, index, selected } = one as HTMLOptionElement;
      return {
        label,
        at: isOption && !one.matches(':disabled') ? index : null,
        isChosen: isOption && selected,
      };
    });
};
export const readList = inPage(read);

const take = (at: number, label: string) => {
  const { select } = globalThis as unknown as World;
  if (!select?.isConnected || select.selectedIndex === at || select.options[at]?.label !== label) return;
  select.selectedIndex = at;
  for (const type of ['input', 'change']) select.dispatchEvent(new Event(type, { bubbles: true }));
};
/** As long as that option still stands there. */
export const takeOption = (at: number, label: string) => inPage(take, at, label);

const ID = 'list-for-the-phone';

const show = (id: string, { rows, ...place }: Choices) => {
  const list = document.createElement('div');
  list.id = id;
  // Over whatever the page has opened, and with none of its styles.
  list.popover = 'manual';
  const styleOf = (box: { x: number; y: number; w: number; h: number }) =>
    `all:initial;position:fixed;left:${box.x}px;top:${box.y - viewTop()}px;width:${box.w}px;height:${box.h}px;box-sizing:border-box`;
  const framed = 'border:1px solid #8a938f;border-radius:10px;background:#fff;box-shadow:0 4px 24px #0006';
  list.style.cssText = `${styleOf(place)};${framed}`;
  // What tells two of many apart may stand at their end.
  const text = (w: number) =>
    `display:flex;align-items:safe center;overflow:hidden;overflow-wrap:anywhere;${w < place.w ? 'padding:0 6px;font:12px/14px' : 'padding:0 14px;font:16px/20px'} sans-serif`;
  const inside = list.attachShadow({ mode: 'closed' });
  for (const { label, at, isChosen, ...box } of rows) {
    const row = document.createElement('div');
    row.textContent = label;
    const look = isChosen ? 'color:#0b7a4b;font-weight:bold' : `color:${at === null ? '#98a19d' : '#1d2320'}`;
    row.style.cssText = `${styleOf(box)};${text(box.w)};${look}`;
    inside.append(row);
  }
  document.documentElement.append(list);
  list.showPopover();
  return true;
};
export const showList = (choices: Choices) => withKit(VIEW, inPage(show, ID, choices));
export const hideList = inPage((id: string) => {
  document.getElementById(id)?.remove();
  return true;
}, ID);
