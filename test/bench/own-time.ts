/** How much of a job's time is the program's own. */
import path from 'node:path';
import type * as slots from '../../app/src/market/slots.ts';
import type { RunningApp } from '../app.ts';

const ROOM = path.join(import.meta.dirname, '../../app/src/market');

/**
 * From now on the program counts for how long its scripts run in loaded pages, by the page's own clock: before that they
 * may have waited for the site's. A script that waits there for the site's answer costs the site's time, not ours.
 */
export const countOwnTime = (app: RunningApp) =>
  app.inside(async (_, room) => {
    const { slots: all }: typeof slots = await import(`${room}/slots.ts`);
    const kind = Object.getPrototypeOf(all.kream.win);
    const { run } = kind;
    globalThis.ownMs = 0;
    kind.run = async function (script: unknown, options: { args?: unknown[] } = {}) {
      if (this.loading || typeof script !== 'function' || /\basync\b|new Promise/.test(String(script))) {
        return run.call(this, script, options);
      }
      const args = (options.args ?? []).map(arg => JSON.stringify(arg) ?? 'undefined');
      const timed = `(() => {
        const start = performance.now();
        const value = (${script})(${args});
        return { value, ms: performance.now() - start };
      })()`;
      const { value, ms } = await run.call(this, timed, options);
      globalThis.ownMs += ms;
      return value;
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
