/** What was paid stands at many malls only in each order: which of these pages are opened. */
import type { Paid } from './collection.ts';

/** Behind so many orders in a row that told nothing the others would not, either. */
export const MOST_MISSES = 5;

/** Null where there is nothing to find, `unnamed` on a page that came whole without a sum, undefined where none came. */
export type Found = Paid | null | 'unnamed' | undefined;

/**
 * Opens one order after the other, the latest first. These may all wait for a bank transfer, and name no sum yet: then the
 * oldest tells whether the mall's pages still do.
 */
export const openEach = async (orders: string[], open: (orderNo: string) => Promise<Found>) => {
  const left = [...orders];
  let [misses, hasCome, mayWait] = [0, false, false];
  for (let orderNo = left.shift(); orderNo; orderNo = left.shift()) {
    const found = await open(orderNo);
    const isMiss = found === undefined || (found === 'unnamed' && !mayWait);
    misses = isMiss ? misses + 1 : 0;
    hasCome = isMiss && (hasCome || found === 'unnamed');
    if (misses < MOST_MISSES) continue;
    const oldest = hasCome && left.pop();
    const told = oldest ? await open(oldest) : undefined;
    if (told === undefined || told === 'unnamed') return;
    [misses, hasCome, mayWait] = [0, false, true];
  }
};
