/** A hidden work window that stays for the next job, and goes when none comes for a while. */
import { after } from '../core/clock.ts';
import { openWork, type WorkWindow, withoutPictures } from './work-window.ts';

const IDLE_MS = 120_000;

export const keptWindow = (idleMs = IDLE_MS) => {
  let win: WorkWindow | null = null;
  let stopClock = () => {};
  let users = 0;
  const close = () => {
    stopClock();
    win?.close();
    win = null;
  };
  return {
    close,
    /** Who has it gives it back with `rest`. A long job may let others in between two of its pages. */
    get: async (): Promise<WorkWindow> => {
      users++;
      stopClock();
      if (!win?.page.alive) {
        win = await openWork();
        await withoutPictures(win);
      }
      return win;
    },
    rest: () => {
      if (--users > 0) return;
      stopClock();
      stopClock = after(idleMs, close, { idle: true });
    },
  };
};
