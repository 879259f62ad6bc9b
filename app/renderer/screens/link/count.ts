/** How many sites are in some state, with its mark. */
import { el } from '../../frame/state.ts';
import type { Tone } from '../../frame/top-bar.ts';

export function count(label: string, number: number, tone: Tone | 'run'): HTMLElement {
  const element = el('span', `tag ${tone}`);
  element.append(label, ` ${number}`);
  return element;
}

/** Nothing when there are none. */
export const countAny = (...given: Parameters<typeof count>) => (given[1] ? [count(...given)] : []);
