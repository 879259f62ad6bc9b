/** What auto sourcing costs beside the sites that it reads, with as many products as a job and its memo hold. */
import { globSync, readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import type { AutoItem } from '../../app/contract/page.ts';
import { PATHS } from '../../app/contract/server.ts';
import type * as engines from '../../app/src/auto/engine.ts';
import type * as requests from '../../app/src/core/requests.ts';
import { DEMO } from '../../practice/world.ts';
import { type RunningApp, startApp, until } from '../app.ts';
import { logInAt, logInAtPoizon } from '../site-login.ts';
import { type Figure, type Measure, median, wait } from './figure.ts';
import { holdings } from './holdings.ts';

const SRC = path.join(import.meta.dirname, '../../app/src');
const WORD = encodeURIComponent('나이키');
const LISTS = [
  `https://www.musinsa.com/search/goods?keyword=${WORD}&gf=A`,
  `https://www.lfmall.co.kr/app/search/result/${WORD}`,
  `https://www.29cm.co.kr/store/search?keyword=${WORD}&sort=RECOMMENDED&page=1`,
];
/** Products have the same numbers at all malls of the practice world: whoever came first would take them all. */
const limits = { urls_per_job: 27, items_per_url: 8, slow_ms: 120_000 };
const PRODUCTS = 2000;
const REMEMBERED = 40_000;
const SAMPLES = 3;
const CHANGES = 200;
const RUN_MS = 30_000;
/** What is read and put in order once at the beginning is nothing to a run of hours. */
const BEGINNING_MS = 12_000;

const stopped = async ({ api }: RunningApp) => {
  await api('autoStop');
  await until('the end of the run', async () => !(await api('autoGet'))?.running, 60_000);
};

/** How soon a run reads at all malls, in seconds, and products as it leaves them, with all that was found out. */
const firstRun = async (app: RunningApp) => {
  const { api } = app;
  for (const url of LISTS) await api('autoAddUrl', url, '');
  const start = performance.now();
  await api('autoStart', false);
  await until(
    'a product of each mall',
    async () => {
      const read = (await api('autoItems')).filter(({ ln }) => ln?.h);
      return new Set(read.map(({ platform }) => platform)).size === LISTS.length;
    },
    120_000,
  );
  const soon = (performance.now() - start) / 1000;
  const samples = await until(
    'the first verdicts',
    async () => {
      const found = (await api('autoItems')).filter(({ stage2 }) => stage2?.kream && stage2.poizon);
      return found.length >= SAMPLES ? found : null;
    },
    120_000,
  );
  await stopped(app);
  return { soon, samples };
};

/** The job that the program has left behind becomes as large as one can be; that engine finds it at its next start. */
const fill = (home: string, samples: AutoItem[], engine: 'auto' | 'scan') => {
  const [file] = globSync(path.join(home, '**/auto-job.json'));
  const own = JSON.parse(readFileSync(file!, 'utf8'));
  const old = Array.from({ length: PRODUCTS - own.items.length }, (_, at) => {
    const { grp: _grp, dup: _dup, offers: _offers, ...sample } = samples[at % samples.length]!;
    return { ...sample, no: `7${at}`, model_no: `OLD-${at % (PRODUCTS / 2)}` };
  });
  const job = { ...own, items: [...own.items, ...old] };
  const e = Array.from({ length: REMEMBERED }, (_, at) => [
    `musinsa:9${at}`,
    { p: 129_000, b: 118_300, t: Date.now(), m: `DD1391-${at}`, s: 'fail2' },
  ]);
  writeFileSync(path.join(file!, `../${engine}-job.json`), JSON.stringify(job));
  writeFileSync(path.join(file!, `../${engine}-memo.json`), JSON.stringify({ v: 1, e }));
};

/** From now on it is counted what the main process writes into files. */
const countWriting = (app: RunningApp) =>
  app.inside(async () => {
    const [{ default: fs }, { syncBuiltinESMExports }] = await Promise.all([
      import('node:fs'),
      import('node:module'),
    ]);
    const count = { bytes: 0 };
    Object.assign(globalThis, { written: count });
    const { appendFileSync, writeFileSync } = fs;
    /** They have to become bytes once anyway: so counting costs nothing. */
    const counted = (data: unknown) => {
      const bytes = Buffer.from(data as string);
      count.bytes += bytes.length;
      return bytes;
    };
    fs.appendFileSync = (to, data, ...more) => appendFileSync(to, counted(data), ...more);
    fs.writeFileSync = (to, data, ...more) => writeFileSync(to, counted(data), ...more);
    syncBuiltinESMExports();
    const some = await fs.promises.open(process.execPath);
    const kind = Object.getPrototypeOf(some);
    await some.close();
    const { write } = kind;
    kind.write = function (this: typeof some, data: string, ...more: unknown[]) {
      return write.call(this, counted(data), ...more);
    };
  });

const soFar = (app: RunningApp) =>
  app.inside(() => {
    const { user, system } = process.threadCpuUsage();
    const { written } = globalThis as unknown as { written: { bytes: number } };
    return { ...written, worked: (user + system) / 1000, at: performance.now() };
  });

const running = async (app: RunningApp): Promise<Figure[]> => {
  await countWriting(app);
  const started = await app.api('autoStart', true);
  if (!started.ok) throw new Error(`no run: ${started.message}`);
  await wait(BEGINNING_MS);
  const before = await soFar(app);
  await wait(RUN_MS);
  const after = await soFar(app);
  if (!(await app.api('autoGet'))?.queue_len) throw new Error('the run was over before it was measured');
  const ms = after.at - before.at;
  return [
    { what: 'own work in a run', value: ((after.worked - before.worked) / ms) * 100, most: 5, unit: '%' },
    {
      what: 'written into files in a run',
      value: (after.bytes - before.bytes) / 1024 / (ms / 1000),
      most: 500,
      unit: 'KB a second',
    },
  ];
};

/**
 * What each change costs, and each time the longest that the main process was held up by writing. All in time of the
 * processor: what others do on a busy machine doesn't count.
 */
const changing = (app: RunningApp) =>
  app.inside(
    async (_, src, changes) => {
      const { makeEngine }: typeof engines = await import(`${src}/auto/engine.ts`);
      const { push }: typeof requests = await import(`${src}/core/requests.ts`);
      const engine = makeEngine(
        {
          notify: state => push('onAutoJob', state),
          notifyItem: item => push('onAutoItem', item),
        } as Parameters<typeof makeEngine>[0],
        {},
        'scan',
      );
      const { records } = engine;
      records.load();
      const { items } = engine.job;
      const worked = () => {
        const { user, system } = process.threadCpuUsage();
        return (user + system) / 1000;
      };
      const costs: number[] = [];
      const holds: number[] = [];
      /** The longest turn of the event loop until the task is done. */
      const longest = async (task: Promise<unknown>) => {
        let isDone = false;
        void task.finally(() => {
          isDone = true;
        });
        let most = 0;
        while (!isDone) {
          const start = worked();
          await new Promise(setImmediate);
          most = Math.max(most, worked() - start);
        }
        return most;
      };
      for (let at = 0; at < changes; at++) {
        const item = items[(at * 7) % items.length]!;
        const start = worked();
        item.price = 100_000 + at;
        records.touch(item);
        records.memoPut(item);
        costs.push(worked() - start);
        if (at % 20 === 19) holds.push(await longest(new Promise(done => setTimeout(done, 1200))));
      }
      const whole: number[] = [];
      for (let turn = 0; turn < 5; turn++) {
        records.touch(items[turn]!);
        whole.push(await longest(records.writeWhole()));
      }
      return { costs, holds, whole };
    },
    SRC,
    CHANGES,
  );

export const measure: Measure = async ({ env, practice }) => {
  practice.server.serve(PATHS.autoPolicy, { body: { limits } });
  const first = await startApp({ practice, env, login: true });
  await logInAtPoizon(first);
  await logInAt(first, 'kream', 'musinsa', 'lfmall', 'cm29');
  const { soon, samples } = await firstRun(first);
  await first.quit();
  fill(first.home, samples, 'auto');

  const app = await startApp({ practice, env, home: first.home });
  const before = await holdings(app);
  await app.api('login', DEMO.email, DEMO.password);
  await until('the large job', async () => (await app.api('autoGet'))?.items_len === PRODUCTS);
  const figures = await running(app);
  await stopped(app);
  const after = await holdings(app);
  fill(app.home, samples, 'scan');
  const { costs, holds, whole } = await changing(app);
  await app.quit();
  const full = `${PRODUCTS} products, ${REMEMBERED} remembered`;
  return [
    { what: 'until a run reads at three malls', value: soon, most: 15, unit: 's' },
    ...figures,
    {
      what: `memory of the main process for ${full}`,
      value: after.heap - before.heap,
      most: 150,
      unit: 'MB',
    },
    {
      what: `a change among ${full}`,
      value: costs.reduce((sum, cost) => sum + cost) / costs.length,
      most: 5,
      unit: 'ms',
    },
    { what: 'longest hold while changes are written', value: median(holds), most: 20, unit: 'ms' },
    { what: 'longest hold while all is written', value: median(whole), most: 20, unit: 'ms' },
  ];
};
