/** How soon the user hears of a find, wherever he is. */
import path from 'node:path';
import type { AutoItem } from '../../app/contract/page.ts';
import type * as telegram from '../../app/src/remote/telegram/index.ts';
import type { PracticeWorld } from '../../practice/world.ts';
import { type RunningApp, startApp, until } from '../app.ts';
import { type Figure, type Measure, wait } from './figure.ts';

const FINDS = 7;
/** By then the last message no longer holds back the next one. */
const APART_MS = 1500;
const TELEGRAM = path.join(import.meta.dirname, '../../app/src/remote/telegram/index.ts');

/** In ms, from the moment when the engine hands it over. */
const alertIn = async (app: RunningApp, { requests }: PracticeWorld, no: string): Promise<number> => {
  const began = await app.inside(
    async (_, module, no) => {
      const { alert }: typeof telegram = await import(module);
      const item = { no, url_i: 0, status: 'pass', at: '', name: '덩크 로우' } as AutoItem;
      const now = Date.now();
      void alert(item, { src: null, shop: '무신사', kream: null, poizon: null, skip: [], via: 'auto' });
      return now;
    },
    TELEGRAM,
    no,
  );
  const left = await until('the alert', () =>
    requests.findLast(({ path, time }) => time >= began && path.endsWith('/sendMessage')),
  );
  return left.time - began;
};

const alerts = async (app: RunningApp, practice: PracticeWorld): Promise<Figure[]> => {
  const { token } = practice.telegram.ownBot;
  practice.telegram.chat(token).write('/start');
  await app.api('tgConnect', token, '');
  const values: number[] = [];
  for (let find = 0; find < FINDS; find++) {
    await wait(APART_MS);
    values.push(await alertIn(app, practice, `find${find}`));
  }
  return [
    { what: 'an alert on its way, the slowest of seven', value: Math.max(...values), most: 1000, unit: 'ms' },
  ];
};

export const measure: Measure = async ({ env, practice }) => {
  const app = await startApp({ practice, env, login: true });
  const figures = await alerts(app, practice);
  await app.quit();
  return figures;
};
