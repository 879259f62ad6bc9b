/** What the live scan takes from a user who browses, and what its rounds leave behind. */
import path from 'node:path';
import { PATHS } from '../../app/contract/server.ts';
import type * as linkStates from '../../app/src/links/link-states.ts';
import { type RunningApp, startApp, until } from '../app.ts';
import { logInAt } from '../site-login.ts';
import { type Measure, median, wait } from './figure.ts';
import { holdings, leftBehind } from './holdings.ts';
import { lost, openMall } from './scroll.ts';

const LINK_STATES = path.join(import.meta.dirname, '../../app/src/links/link-states.ts');
const MALLS = ['musinsa', 'lfmall'] as const;
/** The first rounds find what every later one needs. */
const WARM_UP = 2;
const ROUNDS = 10;
const TURNS = 3;
/** A page that closes, or a product that is still being read, takes a moment. */
const STOP_MS = 3000;
const ROUND_MS = 300_000;
/** After a round its pages stay open so long. */
const RESTED_MS = 130_000;

const limits = (items: number) => ({
  body: { limits: { urls_per_job: 27, items_per_url: items, slow_ms: 120_000 } },
});

const phase = async ({ api }: RunningApp) => (await api('scanState'))?.phase;
const begin = async (app: RunningApp) => {
  await app.api('scanSet', true);
  await until('a round', async () => (await phase(app)) === 'run');
};
const stopped = async (app: RunningApp) => {
  await app.api('scanSet', false);
  await until('the end of the scan', async () => (await phase(app)) === 'off');
  await wait(STOP_MS);
};

export const measure: Measure = async ({ env, practice }) => {
  practice.server.serve(PATHS.autoPolicy, limits(200));
  const app = await startApp({ practice, env, login: true });
  await logInAt(app, 'kream', ...MALLS);
  await app.inside(
    async (_, module, malls) => {
      const { record }: typeof linkStates = await import(module);
      for (const id of malls) record(id, 'linked');
    },
    LINK_STATES,
    [...MALLS],
  );
  const frames = await openMall(app);
  const alone: number[] = [];
  const beside: number[] = [];
  for (let turn = 0; turn < TURNS; turn++) {
    alone.push(await frames());
    await begin(app);
    await until('a product', async () => ((await app.api('scanState'))?.checked ?? 0) > 0, ROUND_MS);
    beside.push(await frames());
    await stopped(app);
  }

  practice.server.serve(PATHS.autoPolicy, limits(5));
  /** Some prices have changed since the last round, so that there is something to judge. */
  const round = async () => {
    for (const mall of MALLS) {
      const { habits } = practice.site(mall);
      if (!habits.delete('moved')) habits.add('moved');
    }
    await begin(app);
    await until('its end', async () => (await phase(app)) === 'rest', ROUND_MS);
  };
  const settled = async () => {
    await app.clock.advance(RESTED_MS);
    await wait(STOP_MS);
    return holdings(app);
  };
  for (let turn = 0; turn < WARM_UP; turn++) await round();
  const before = await settled();
  for (let turn = 0; turn < ROUNDS; turn++) await round();
  const after = await settled();
  await app.quit();
  return [
    { what: 'frames lost more while the live scan works', ...lost(median(beside), median(alone)) },
    ...leftBehind(`${ROUNDS} more rounds`, before, after),
  ];
};
