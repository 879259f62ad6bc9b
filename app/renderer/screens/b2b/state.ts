import type { B2bView } from '../../../contract/page.ts';

export const B2 = {
  /** What the program said last of the price list. */
  st: null as B2bView | null,
  /** Counts what it said by itself: an answer that was asked for before is older. */
  heard: 0,
};

const B2_S1_KEY = 'b2Stage1';

/** Only models that sell enough are read in full, unless the user wants all. */
export function b2S1On(): boolean {
  try {
    return localStorage.getItem(B2_S1_KEY) !== 'off';
  } catch {
    return true;
  }
}

export function keepS1(on: boolean): void {
  try {
    localStorage.setItem(B2_S1_KEY, on ? 'on' : 'off');
  } catch {
    // It holds as long as the box is open.
  }
}
