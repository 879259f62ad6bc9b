/** What reading the markets costs: time beside that of the sites, what it leaves behind, and the user's own view. */
import path from 'node:path';
import type * as markets from '../../app/src/market/index.ts';
import { CATALOGUE } from '../../practice/catalogue.ts';
import { type RunningApp, startApp } from '../app.ts';
import { logInAt } from '../site-login.ts';
import type { Figure, Measure } from './figure.ts';
import { holdings, leftBehind } from './holdings.ts';
import { countOwnTime, usedTime } from './own-time.ts';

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

const ownShare = async (app: RunningApp): Promise<Figure> => {
  const before = await usedTime(app);
  const took = await lookUp(app, models.splice(0, MODELS));
  const share = ((await usedTime(app)) - before) / took;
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
