/** What reading the markets costs: time beside that of the sites, what it leaves behind, and the user's own view. */
import path from 'node:path';
import type * as markets from '../../app/src/market/index.ts';
import type * as slots from '../../app/src/market/slots.ts';
import { CATALOGUE } from '../../practice/catalogue.ts';
import { type RunningApp, startApp } from '../app.ts';
import { logInAt } from '../site-login.ts';
import type { Figure, Measure } from './figure.ts';
import { holdings, leftBehind } from './holdings.ts';

const ROOM = path.join(import.meta.dirname, '../../app/src/market');
const MODELS = 20;
const PACE_MS = 60_000;

const models = CATALOGUE.filter(({ model }) => /^[A-Z0-9-]{6,}$/.test(model)).map(({ model }) => model);

/** How long the lookups took together. Time is moved on between two models, so that none waits for its turn. */
const lookUp = async (app: RunningApp, wanted: string[]) => {
  let ms = 0;
  for (const model of wanted) {
    ms += await app.inside(
      async (_, room, model) => {
        const market: typeof markets = await import(`${room}/index.ts`);
        const start = performance.now();
        const took = await Promise.all([
          market.kream(model, null, null, { trades: true }).then(() => performance.now() - start),
          market.poizon(model, null, { sizes: true, skus: true }).then(() => performance.now() - start),
        ]);
        return took[0] + took[1];
      },
      ROOM,
      model,
    );
    await app.clock.advance(PACE_MS);
  }
  return ms;
};

/**
 * From now on the program counts for how long its scripts run in loaded pages. A script that waits there for the site's
 * answer costs the site's time, not ours.
 */
const countOwnTime = (app: RunningApp) =>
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

const ownShare = async (app: RunningApp): Promise<Figure> => {
  const used = () =>
    app.inside(() => {
      const { user, system } = process.cpuUsage();
      return globalThis.ownMs + (user + system) / 1000;
    });
  const before = await used();
  const took = await lookUp(app, models.splice(0, MODELS));
  const share = ((await used()) - before) / took;
  return { what: "a market lookup's own share of its time", value: share * 100, most: 5, unit: '%' };
};

export const measure: Measure = async ({ env, practice }) => {
  const app = await startApp({ practice, env, login: true });
  await logInAt(app, 'kream', 'poizon');
  await countOwnTime(app);
  const share = await ownShare(app);
  const before = await holdings(app);
  await lookUp(app, models.splice(0, MODELS));
  const after = await holdings(app);
  await app.quit();
  return [share, ...leftBehind(`${MODELS} more models`, before, after)];
};

/** Goes on until it is told to stop. */
export const keepLookingUp = async (app: RunningApp) => {
  await logInAt(app, 'kream', 'poizon');
  let on = true;
  const done = (async () => {
    while (on && models.length) await lookUp(app, models.splice(0, 1));
  })();
  return async () => {
    on = false;
    await done;
  };
};
