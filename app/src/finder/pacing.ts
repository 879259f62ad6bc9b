/**
 * No mall sees a burst of loads from the user's account: whatever the finder opens there, for a search, a price or the
 * phone, counts together.
 */
import { sleep, uptime } from '../core/clock.ts';

const MOST_LOADS = 6;
const WITHIN_MS = 600_000;
const GAP_MS = 8000;

const loads = new Map<string, number[]>();
const lastAt = new Map<string, number>();

/** False: the mall has had its share for now. */
export const spend = (mall: string): boolean => {
  const recent = (loads.get(mall) ?? []).filter(at => uptime() - at < WITHIN_MS);
  const may = recent.length < MOST_LOADS;
  loads.set(mall, may ? [...recent, uptime()] : recent);
  return may;
};

/** Waits until the mall's next page may be loaded. */
export const takeTurn = async (mall: string) => {
  const wait = (lastAt.get(mall) ?? Number.NEGATIVE_INFINITY) + GAP_MS - uptime();
  if (wait > 0) await sleep(wait);
  lastAt.set(mall, uptime());
};
