/** What collecting the user's orders costs beside the malls' own time, and what twenty malls leave behind. */
import { setTimeout as sleep } from 'node:timers/promises';
import type { OrderMall } from '../../app/contract/page.ts';
import { SITES } from '../../practice/sites/all.ts';
import { type RunningApp, startApp } from '../app.ts';
import { logInAt } from '../site-login.ts';
import type { Measure } from './figure.ts';
import { holdings, leftBehind } from './holdings.ts';

const SHOPS: OrderMall[] = [
  ...([
    'ssg',
    'lotteon',
    'elandmall',
    'wconcept',
    'kolonmall',
    'gsshop',
    'abcmart',
    'ssf',
    'lfmall',
  ] as const),
  ...(['gmarket', 'auction', 'st11', 'hmall', 'cjonstyle', 'yconcepts', 'brickmansion', 'converse'] as const),
  ...(['vans', 'crocs', 'puma'] as const),
];

/** The time between two pages goes by at once; what the answer says it took counts it. */
const collect = async (app: RunningApp, shop: OrderMall) => {
  let isOver = false;
  const answer = app.api('erpOrders', shop, true).finally(() => {
    isOver = true;
  });
  // Not so fast that a page seems late.
  while (!isOver) {
    await app.clock.advance(300);
    await sleep(80);
  }
  const got = await answer;
  if (!got.ok) throw new Error(`${shop}: ${got.message}`);
  return got.ms;
};

const cpu = (app: RunningApp) =>
  app.inside(() => {
    const { user, system } = process.cpuUsage();
    return (user + system) / 1000;
  });

export const measure: Measure = async ({ env, practice }) => {
  const app = await startApp({ practice, env, login: true });
  await logInAt(app, ...SHOPS.filter((shop): shop is OrderMall & keyof typeof SITES => shop in SITES));
  for (const shop of SHOPS.slice(0, 3)) await collect(app, shop);
  const before = await holdings(app);
  const start = await cpu(app);
  let ms = 0;
  for (const shop of SHOPS) ms += await collect(app, shop);
  const own = (await cpu(app)) - start;
  const after = await holdings(app);
  await app.quit();
  return [
    { what: 'own share of collecting orders', value: (own / ms) * 100, most: 5, unit: '%' },
    ...leftBehind('twenty malls', before, after),
  ];
};
