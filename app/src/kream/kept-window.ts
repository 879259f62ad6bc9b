/** A hidden work window that stays for the next job, and goes when none comes for a while. */
import { after } from '../core/clock.ts';
import { openWork, type WorkWindow, withoutPictures } from './work-window.ts';

const IDLE_MS = 120_000;

export const keptWindow = (idleMs = IDLE_MS) => {
  let win: WorkWindow | null = null;
  let stopClock = () => {};
  const close = () => {
    stopClock();
    win?.close();
    win = null;
  };
  return {
    close,
    /** One job at a time: who has it gives it back with `rest`. */
    get: async (): Promise<WorkWindow> => {
      stopClock();
      if (!win?.page.alive) {
        win = await openWork();
        await withoutPictures(win);
      }
      return win;
    },
    rest: () => {
      stopClock();
      stopClock = after(idleMs, close, { idle: true });
    },
  };
};
