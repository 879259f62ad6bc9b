/** What the program holds after a day with everything on, beside what it held after the first hours. */
import { globSync, readFileSync, statSync } from 'node:fs';
import path from 'node:path';
import type { OrderMall } from '../../app/contract/page.ts';
import { PATHS } from '../../app/contract/server.ts';
import type * as linkStates from '../../app/src/links/link-states.ts';
import { sellerAt } from '../../practice/sites/kream/selling/seller.ts';
import { DEMO, type PracticeWorld, startPractice } from '../../practice/world.ts';
import { type RunningApp, startApp } from '../app.ts';
import { logInAt } from '../site-login.ts';
import { type Figure, type Measure, wait } from './figure.ts';
import { holdings, leftBehind } from './holdings.ts';
import { hasten, keepPace, LEFT_ALONE, WATCHED } from './pace.ts';

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const HOUR = 60 * MINUTE;
const HOURS = 24;
const TOLD_HOURS = 4;
/** In these the user works too, as he does in the first. */
const AT_WORK = [3, 12];
/** By the clock on the wall: on a busy machine the day ends early. */
const ENOUGH_MS = 9.5 * MINUTE;
/** One round of auto sourcing, its rest, and the beginning of the next. */
const RUN_MS = 6 * MINUTE;
/** What doesn't end by then hangs. */
const LONGEST_MS = 2 * HOUR;

const LINK_STATES = path.join(import.meta.dirname, '../../app/src/links/link-states.ts');
const MALLS = ['musinsa', 'lfmall'] as const;
const SHOPS: OrderMall[] = ['lfmall', 'ssg'];
const SALE = `https://www.lfmall.co.kr/app/search/result/${encodeURIComponent('세일')}`;
const LIST = `https://www.musinsa.com/search/goods?keyword=${encodeURIComponent('나이키')}`;
const PRODUCT = 'https://www.musinsa.com/products/4100371';

// ---- time -----------------------------------------------------------------------------------------------

interface Day {
  app: RunningApp;
  practice: PracticeWorld;
  /** How far the program's clock is ahead of the one on the wall; that of the practice world follows it. */
  time: { ahead: number };
}

const begin = async (): Promise<Day> => {
  const time = { ahead: 0 };
  const clock = {
    now: () => Date.now() + time.ahead,
    // Nobody is held for longer: hours pass meanwhile.
    sleep: (ms: number) => wait(Math.min(ms, 5)),
  };
  const practice = await startPractice({ clock });
  // Hundreds of hidden windows come and go: nobody needs to see that on a display.
  const app = await startApp({ practice, login: true });
  await keepPace(app);
  return { app, practice, time };
};

const pass = async ({ app, time }: Day, ms: number, care = LEFT_ALONE) => {
  for (let left = ms; left > 0; left -= MINUTE) time.ahead = await hasten(app, Math.min(left, MINUTE), care);
};

/** Lets time go by until it is so. */
const untilThen = async (day: Day, what: string, isSo: () => unknown) => {
  for (let passed = 0; !(await isSo()); passed += SECOND) {
    if (passed > LONGEST_MS) throw new Error(`in vain: ${what}`);
    await pass(day, SECOND, WATCHED);
  }
};

/** What comes of it, if it goes well. */
const done = async <T extends { ok: boolean }>(day: Day, what: string, task: Promise<T>): Promise<T> => {
  let isOver = false;
  const end = () => {
    isOver = true;
  };
  task.then(end, end);
  await untilThen(day, what, () => isOver);
  const result = await task;
  if (!result.ok) throw new Error(`${what}: ${JSON.stringify(result)}`);
  return result;
};

// ---- what is on -----------------------------------------------------------------------------------------

/** While nobody uses the phone it has nothing to say. */
const layAside = ({ server }: PracticeWorld) =>
  server.serve(PATHS.phonePoll, { body: { delay: 60, watch: [] } });
const pickUp = ({ server }: PracticeWorld) => {
  server.serve(PATHS.phonePoll, { times: 0 });
  return server.phone(DEMO.email)!;
};

/** Logins, Telegram, the price watch and the live scan. */
const switchOn = async (day: Day) => {
  const { app, practice } = day;
  const limits = { urls_per_job: 27, items_per_url: 3, slow_ms: 120_000 };
  practice.server.serve(PATHS.autoPolicy, { body: { limits } });
  // Short rounds, every two hours.
  const lists = { interval_minutes: 120, lists: [{ url: SALE }] };
  practice.server.serve(PATHS.scanLists.replace(/\?.*/, ''), { body: lists });
  layAside(practice);
  await logInAt(app, 'kream', 'ssg', ...MALLS);
  await app.inside(
    async (_, module, sites) => {
      const { record }: typeof linkStates = await import(module);
      for (const id of sites) record(id, 'linked');
    },
    LINK_STATES,
    ['kream', ...MALLS],
  );

  const { token } = practice.telegram.ownBot;
  practice.telegram.chat(token).write('/start');
  await done(day, 'Telegram', app.api('tgConnect', token, ''));

  const kream = practice.site('kream');
  const seller = sellerAt(kream);
  seller.fillAsks(2);
  // The program reads the page of each, once.
  seller.fillSales(5);
  kream.habits.add('crowded');
  await app.api('kpriceWatch', true, 'ask');
  await untilThen(day, 'the asks', async () => (await app.api('kpriceRows')).some(({ at }) => at));
  await app.api('kpriceSet', `bid:${seller.asks[0]!.id}`, { floor: 20_000, auto: true });
  await app.api('kpriceWatch', false, 'ask');
  await app.api('scanSet', true);
  await app.api('autoAddUrl', LIST, '');
};

/** Auto sourcing, orders of two malls, and the phone, on which a product is looked up and a mall opened. */
const work = async (day: Day) => {
  const { app, practice } = day;
  await done(day, 'auto sourcing', app.api('autoStart', false));
  await pass(day, RUN_MS, WATCHED);
  await app.api('autoStop');
  await untilThen(day, 'the end of the run', async () => !(await app.api('autoGet'))?.running);
  for (const shop of SHOPS) await done(day, shop, app.api('erpOrders', shop, true));

  const phone = pickUp(practice);
  await done(day, 'a product on the phone', phone.ask('single', { url: PRODUCT }));
  const { pictures } = phone;
  phone.look('live', 'auto');
  phone.command({ t: 'open', url: LIST });
  await untilThen(day, 'a mall on the phone', () => phone.pictures > pictures);
  phone.look();
  layAside(practice);
};

// ---- what it holds --------------------------------------------------------------------------------------

const LOOKS = 10;

const pages = (app: RunningApp) =>
  app.inside(async ({ app }) => {
    const { targetInfos } = await app.connection.browser.send<{ targetInfos: object[] }>('Target.getTargets');
    return targetInfos.length;
  });

/** Something is always going on: what counts is a moment with as few pages as there ever are. */
const atRest = async (day: Day) => {
  const counts: number[] = [];
  while (counts.length < LOOKS) {
    await pass(day, MINUTE);
    counts.push(await pages(day.app));
  }
  const least = Math.min(...counts);
  await untilThen(day, 'a quiet moment', async () => (await pages(day.app)) <= least);
  return { ...(await holdings(day.app)), sizes: sizesOf(day.app) };
};

/** So many entries each of these files may have. */
const MOST: Record<string, number> = {
  'speed-log.json': 300,
  'link-trace.json': 80,
  'kprice-log.json': 500,
  'kprice-rows.json': 600,
  'phone-lookups.json': 30,
  'cache-basic.json': 5000,
  'cache-benefit.json': 2000,
  'cache-stock.json': 2000,
  'cache-trades.json': 2000,
  'cache-lookup.json': 1000,
  'cache-volume.json': 2000,
  'scan-found.json': 300,
  'scan-job.json': 2000,
  'auto-job.json': 2000,
  'scan-memo.json': 40_000,
  'auto-memo.json': 40_000,
};

/** All but what its browser keeps, by name. */
const keptFiles = ({ home }: RunningApp) =>
  globSync('{*,users/*/*}', { cwd: home })
    .map(name => path.join(home, name))
    .filter(file => statSync(file).isFile())
    .map(file => ({ name: path.basename(file), file }));

/** In KB, of files without a number of entries. What lies beside the others belongs to them. */
const sizesOf = (app: RunningApp) => {
  const others = keptFiles(app).filter(({ name }) => !(name.replace(/\.(added|merging|new)$/, '') in MOST));
  return new Map(others.map(({ name, file }) => [name, statSync(file).size / 1024]));
};

const files = (app: RunningApp, before: Map<string, number>, after: Map<string, number>): Figure[] => {
  const [fullest] = keptFiles(app)
    .filter(({ name }) => name in MOST)
    .map(({ name, file }) => {
      const kept = JSON.parse(readFileSync(file, 'utf8'));
      return { name, share: (Object.keys(kept.items ?? kept.e ?? kept).length / MOST[name]!) * 100 };
    })
    .sort((a, b) => b.share - a.share);
  const [grown] = [...after]
    .map(([name, size]) => ({ name, more: size - (before.get(name) ?? 0) }))
    .sort((a, b) => b.more - a.more);
  return [
    { what: `of its cap in the fullest file, ${fullest!.name}`, value: fullest!.share, most: 100, unit: '%' },
    { what: `more in any other file, at most in ${grown!.name}`, value: grown!.more, most: 50, unit: 'KB' },
  ];
};

const wholeDay = async (): Promise<Figure[]> => {
  console.log('A day takes nine minutes on a calm machine.');
  const start = performance.now();
  const day = await begin();
  const { app, practice } = day;
  await switchOn(day);
  await work(day);
  await pass(day, HOUR);
  const before = await atRest(day);
  let hour = 1;
  for (let last = 0; hour < HOURS; ) {
    const began = performance.now();
    if (began + last > start + ENOUGH_MS) break;
    if (AT_WORK.includes(hour)) await work(day);
    await pass(day, HOUR);
    hour++;
    last = performance.now() - began;
    if (hour % TOLD_HOURS === 0) console.log(`${hour} hours have passed`);
  }
  const after = await atRest(day);
  const kept = files(app, before.sizes, after.sizes);
  await app.quit();
  await practice.close();
  if (hour < HOURS) console.log(`This machine is too busy: the day ended after ${hour} hours.`);
  const time = hour < HOURS ? `${hour} hours` : 'a day';
  const open = {
    what: `open files that ${time} leave behind`,
    value: after.files - before.files,
    most: 0,
    unit: '',
  };
  return [...leftBehind(time, before, after), ...(after.files ? [open] : []), ...kept];
};

/** After all others: it needs the processors for itself, and a world of its own whose time goes along. */
export const measure: Measure = async () => wholeDay;
