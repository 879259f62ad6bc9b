import type { B2bView } from '../../../contract/page.ts';
import { recall, remember } from '../../frame/memory.ts';

export const B2 = {
  /** What the program said last of the price list. */
  st: null as B2bView | null,
  /** Counts what it said by itself: an answer that was asked for before is older. */
  heard: 0,
};

const B2_S1_KEY = 'b2Stage1';

/** Only models that sell enough are read in full, unless the user wants all. */
export function b2S1On(): boolean {
  return recall(B2_S1_KEY) !== 'off';
}

export function keepS1(on: boolean): void {
  remember(B2_S1_KEY, on ? 'on' : 'off');
}
