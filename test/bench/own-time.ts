/** How much of a job's time is the program's own. */
import path from 'node:path';
import type * as slots from '../../app/src/market/slots.ts';
import type { RunningApp } from '../app.ts';

const ROOM = path.join(import.meta.dirname, '../../app/src/market');

/**
 * From now on the program counts for how long its scripts run in loaded pages. A script that waits there for the site's
 * answer costs the site's time, not ours.
 */
export const countOwnTime = (app: RunningApp) =>
  app.inside(async (_, room) => {
    const { slots: all }: typeof slots = await import(`${room}/slots.ts`);
    const kind = Object.getPrototypeOf(all.kream.win);
    const { run } = kind;
    globalThis.ownMs = 0;
    kind.run = async function (script: unknown, ...more: unknown[]) {
      const counts = !this.loading && !/\basync\b|new Promise/.test(String(script));
      const start = performance.now();
      try {
        return await run.call(this, script, ...more);
      } finally {
        if (counts) globalThis.ownMs += performance.now() - start;
      }
    };
  }, ROOM);
declare global {
  var ownMs: number;
}

/** Of its scripts in loaded pages and of its main process, in ms. */
export const usedTime = (app: RunningApp) =>
  app.inside(() => {
    const { user, system } = process.cpuUsage();
    return globalThis.ownMs + (user + system) / 1000;
  });
