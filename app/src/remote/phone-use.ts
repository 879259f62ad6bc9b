/** The user may also work from his phone: the program then counts as in use, though nobody sits in front of it. */
import { uptime } from '../core/clock.ts';
import { features } from '../features.ts';

const IN_USE_MS = 180_000;

let usedAt = Number.NEGATIVE_INFINITY;
let browses = false;

export const phoneInUse = () => browses || uptime() - usedAt < IN_USE_MS;

/** To be called at each step that the user takes on his phone. */
export const phoneUse = async (): Promise<unknown> => {
  usedAt = uptime();
  return features.yieldToUser().catch(() => null);
};

/** Whether the phone shows a mall. */
export const phoneBrowses = (on: boolean) => {
  browses = on;
};
