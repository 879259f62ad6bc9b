/** How soon an ask follows its market, and the table of watched asks shows what is new and takes what is typed. */
import path from 'node:path';
import { PATHS } from '../../app/contract/server.ts';
import type * as rows from '../../app/src/kream/price/rows.ts';
import { sellerAt } from '../../practice/sites/kream/selling/seller.ts';
import { type RunningApp, startApp, until } from '../app.ts';
import { handsOn } from '../page/hands.ts';
import { logInAt } from '../site-login.ts';
import { type Measure, median, wait } from './figure.ts';

const ROWS = path.join(import.meta.dirname, '../../app/src/kream/price/rows.ts');
/**
 * Rows of each kind, a thousand together. The title of the figure adds them up itself, so it
 * follows a change here.
 */
const FULL = { ask: 300, inv: 300, pask: 400 };
const ROUNDS = 15;
const KEYS = 20;
/**
 * Longer than the 70 ms between two keys, so the news falls now between keys and now upon one.
 */
const NEWS_MS = 120;

const fill = (app: RunningApp) =>
  app.inside(
    async (_, module, full) => {
      const { list, rowOf, emit }: typeof rows = await import(module);
      for (const [kind, count] of Object.entries(full) as [rows.Row['kind'], number][]) {
        for (let n = 0; n < count; n++) {
          const price = 150_000 + n * 1_000;
          // Kind and number together make the id: the first ask is 310000, the first of inv
          // 710000, the first of pask P310000. Without the P, pask would overwrite the asks in the
          // map.
          const id = `${kind === 'pask' ? 'P' : ''}${kind === 'inv' ? 7 : 3}${10_000 + n}`;
          const sales = [0, 1, 2].map(day => ({ price, when: `2026-03-0${day + 1}`, fast: day === 1 }));
          const market = { normal: price, fast: price + 9_000, f95: price - 9_000, bid: price - 20_000 };
          const known = { name: `덩크 로우 레트로 ${n}`, model: 'DD1391-100', brand: 'Nike', size: '270' };
          list.set(id, rowOf({ id, kind, pid: String(n + 1), price, sales, at: 1, ...market, ...known }));
        }
      }
      // Told once, after all rows are in, and not for each of the thousand.
      emit();
    },
    ROWS,
    FULL,
  );

/** A new recommendation for the first ask, until the page has drawn it. */
const planned = async (app: RunningApp, round: number): Promise<number> => {
  // Another amount in each round, from 201,000 to 215,000, so that what the last round left on the
  // screen cannot end the watch.
  const rec = 200_000 + round * 1_000;
  // Once a frame finds the text, done is put off to the next frame, so the one with the text has
  // been painted by then. The watch begins before the change, so that none of the time is lost.
  const drawn = app.ui<number>(`new Promise(done => {
    const look = () => requestAnimationFrame(
      kpRows.querySelector('.rec b').textContent === '${rec.toLocaleString('en')}원' ? () => done(Date.now()) : look);
    look();
  })`);
  const began = await app.inside(
    async (_, module, rec) => {
      const { list, emit }: typeof rows = await import(module);
      // The first row of the map, by order of insertion. The page looks at its first
      // recommendation, so both have to be the same row.
      const [row] = list.values();
      row!.planned = { plan: { change: true, target: rec, rec }, price: row!.price, rival: row!.normal };
      const now = Date.now();
      emit();
      return now;
    },
    ROWS,
    rec,
  );
  return (await drawn) - began;
};

/** From the key until the page has drawn what it did, while every row changes again and again. */
const typed = async (app: RunningApp): Promise<number[]> => {
  // The keys lie on window because a later call reads them. A timeout set within a frame runs
  // after that frame is painted, and timeStamp counts from the same start as performance.now() in
  // this page. The braces keep box out of the global scope.
  await app.ui(`{
    window.keys = [];
    const box = kpRows.querySelector('[data-field=price]');
    box.focus();
    box.select();
    box.addEventListener('keypress', ({ timeStamp }) =>
      requestAnimationFrame(() => setTimeout(() => keys.push(performance.now() - timeStamp))));
  }`);
  await app.inside(
    async (_, module, ms) => {
      const { list, emit }: typeof rows = await import(module);
      // The call returns at once and the news goes on while keys are typed. Twenty keys with their
      // pauses take at least 1.4 s, well within the 15 s after which the news ends by itself.
      const news = setInterval(() => {
        for (const row of list.values()) row.normal = (row.normal ?? 0) + 1_000;
        emit();
      }, ms);
      setTimeout(() => clearInterval(news), 15_000);
    },
    ROWS,
    NEWS_MS,
  );
  const { write } = handsOn(app);
  for (let key = 1; key <= KEYS; key++) {
    await write(String(key % 10));
    await wait(70);
    // After six digits the whole text is selected and the next key replaces it. So the field holds
    // 123456, then 789012, and never grows beyond the length of a price.
    if (key % 6 === 0) await app.ui(`document.activeElement.select()`);
  }
  // The time of a key is noted only after its frame, so the last ones may still be missing when
  // typing ends. Null makes until ask again.
  return until('all keys', async () => {
    const keys = await app.ui<number[]>('keys');
    return keys.length >= KEYS ? keys : null;
  });
};

/** Somebody asks for less: from the server's plan until KREAM has the new price. */
const answered = async (app: RunningApp): Promise<number> => {
  const site = app.practice.site('kream');
  const seller = sellerAt(site);
  seller.fillAsks(1);
  const [ask] = seller.asks as [(typeof seller.asks)[0]];
  const { price, good, size } = ask;
  await logInAt(app, 'kream');
  await app.ui(`document.querySelector('.nav[data-page=kbidm]').click()`);
  // How many writes there were before. The one at this index later is the first that the program
  // made in answer to the rival.
  const written = seller.writes.length;
  await until('the ask', async () => (await app.api('kpriceRows')).some(({ id, at }) => id === ask.id && at));
  site.habits.add('crowded');
  // The same product in the same size, 2,000 cheaper than our ask, and on offer without end, so
  // the program has a reason to go lower.
  const less = { no: good.no, size, price: price - 2_000, kind: 'normal' } as const;
  seller.rivals.push({ ...less, until: Number.POSITIVE_INFINITY });
  await app.api('kpriceSet', `bid:${ask.id}`, { floor: 20_000, auto: true });
  await app.api('kpriceNow', ask.id);
  await until('its answer', () => ask.price < price, 120_000);
  const { at } = seller.writes[written]!;
  // Several plans may have been asked for, and only the last one before the write led to it. With
  // that plan at 10,000 ms and the write at 13,500 ms the answer is 3.5 s.
  const plans = app.practice.requests.filter(({ path, time }) => path === PATHS.pricePlan && time < at);
  return (at - plans.at(-1)!.time) / 1000;
};

export const measure: Measure = async ({ env, practice }) => {
  const app = await startApp({ practice, env, login: true });
  // Measured before the table is filled, while the list holds only what came from the site and
  // none of the invented rows.
  const answer = await answered(app);
  await app.resize(1920, 1040);
  await app.ui(`document.querySelector('.nav[data-page=kbidm]').click()`);
  await fill(app);
  await until('the asks', () => app.ui(`kpRows.rows.length > 10`));
  const plans: number[] = [];
  for (let round = 1; round <= ROUNDS; round++) plans.push(await planned(app, round));
  const keys = await typed(app);
  await app.quit();
  const full = Object.values(FULL).reduce((sum, count) => sum + count);
  return [
    { what: 'from a plan to the new price at KREAM', value: answer, most: 10, unit: 's' },
    {
      what: `a recommended price is on the screen, ${full} rows`,
      value: median(plans),
      most: 100,
      unit: 'ms',
    },
    {
      what: 'a key typed into a price while all prices move',
      value: median(keys),
      most: 50,
      unit: 'ms',
    },
  ];
};
