/** The window in which the watched asks and their markets are read. Whoever has the turn has it. */
import { keptWindow } from '../kept-window.ts';
import type { WorkWindow } from '../work-window.ts';

const kept = keptWindow();

export const inLookWindow = async <T>(job: (win: WorkWindow) => Promise<T>): Promise<T> => {
  try {
    return await job(await kept.get());
  } finally {
    kept.rest();
  }
};
export const closeLookWindow = kept.close;
