/** How soon the finder and the home page show what there is, and that nothing jumps or halts meanwhile. */
import path from 'node:path';
import type { FinderItem } from '../../app/contract/page.ts';
import { PATHS } from '../../app/contract/server.ts';
import type * as requests from '../../app/src/core/requests.ts';
import { DEMO } from '../../practice/world.ts';
import type { Page } from '../../shell/types.ts';
import { type RunningApp, startApp, until } from '../app.ts';
import { type Env, type Figure, type Measure, median, wait } from './figure.ts';
import { calmest, tasksWhile } from './tasks.ts';

const REQUESTS = path.join(import.meta.dirname, '../../app/src/core/requests.ts');
const MODEL = 'DD1391-100';
const OFFERS = 1000;
const RANKINGS = 8;
const HOME_MS = 3000;

const offer = (at: number): FinderItem => ({
  pf: 'musinsa',
  id: String(at),
  brand: '나이키',
  name: `덩크 로우 레트로 ${at}`,
  thumb: '',
  href: `https://www.musinsa.com/products/${at}`,
  price: 100_000 + at,
  final: 100_000 + at,
  how: 'model',
  model_no: MODEL,
});
/**
 * The best are simply the first twenty, so they change as soon as the order of the items does.
 */
const ranking = (items: FinderItem[]) => ({
  kind: 'model' as const,
  items,
  best: items.slice(0, 20),
  sold_out: 0,
  odd: 0,
});

// ---- the finder ---------------------------------------------------------------------------------------------

type Span = [start: number, end: number];

/**
 * From now on it is noted for each of the finder's workers when its pages load and when it waits on purpose. Each begins
 * by opening its window.
 */
const noteWaiting = (app: RunningApp) =>
  app.inside(async ({ app }) => {
    const { AsyncLocalStorage } = await import('node:async_hooks');
    // Tells to which worker a piece of asynchronous code belongs, even when many run at once. Each
    // worker's list of spans is also kept in workers, which lies on globalThis for slowestWorker
    // to fetch later.
    const worker = new AsyncLocalStorage<Span[]>();
    const workers: Span[][] = [];
    Object.assign(globalThis, { workers });

    const set = globalThis.setTimeout;
    globalThis.setTimeout = ((run: (...args: unknown[]) => void, ms = 0, ...args: unknown[]) => {
      // Counts only a timer that is set by the finder's own code and within a worker. The stack
      // names that folder only thanks to the source maps switched on at the start. Every other
      // timer goes to the original untouched.
      const spans = new Error().stack?.includes('/src/finder/') ? worker.getStore() : undefined;
      if (!spans) return set(run, ms, ...args);
      const start = performance.now();
      // The span is noted when the timer fires, with the time that really passed and not the ms
      // asked for. A timer that is cleared before leaves no span.
      const done = () => {
        spans.push([start, performance.now()]);
        run(...args);
      };
      // The real handle goes back, so clearTimeout still works on it.
      return set(done, ms);
    }) as typeof setTimeout;

    const open = app.openWindow.bind(app);
    app.openWindow = options => {
      const spans: Span[] = [];
      workers.push(spans);
      // From here on the store holds for the rest of the caller's asynchronous run, so the worker
      // keeps it after openWindow has returned. With run() it would end together with the
      // callback.
      worker.enterWith(spans);
      const page: Page = open(options);
      const load = page.load.bind(page);
      page.load = async (...to) => {
        const start = performance.now();
        // A load that fails has taken its time too, so it is noted either way, and the error still
        // reaches the worker.
        await load(...to).finally(() => spans.push([start, performance.now()]));
      };
      return page;
    };
  });

/** How long the one took that had to load and to wait for longest. */
const slowestWorker = async (app: RunningApp) => {
  const workers = await app.inside(() => (globalThis as unknown as { workers: Span[][] }).workers);
  // Loads and pauses may overlap, and time that two of them share counts once. From 100 to 300,
  // 200 to 400 and 500 to 600 make 200, then 100, then 100 more: 400 ms. A span within an earlier
  // one adds nothing. Sorting by start is what makes this single pass enough.
  const covered = (spans: Span[]) => {
    let [sum, until] = [0, 0];
    for (const [start, end] of spans.sort(([one], [other]) => one - other)) {
      sum += Math.max(0, end - Math.max(start, until));
      until = Math.max(until, end);
    }
    return sum;
  };
  // No search can end before its longest worker, so this is the least that it could have taken.
  return Math.max(...workers.map(covered));
};

/** From the news of the first mall's offers to the first row that the page has drawn, in ms. */
const firstOffers = (app: RunningApp) =>
  app.ui<number>(`new Promise(done => {
    let first = 0;
    jw.onFinder(({ progress }) => { if (progress?.n) first ||= performance.now(); });
    const look = () => first && fdRows.rows.length ? done(performance.now() - first) : requestAnimationFrame(look);
    look();
  })`);

const search = (app: RunningApp) =>
  app.ui(`{ fdQ.value = '${MODEL}'; fdBen.checked = false; fdForm.requestSubmit(); }`);
/**
 * The button is hidden before a search as well, so this may be asked only once one is known to
 * run.
 */
const ended = (app: RunningApp) => until('the end', () => app.ui(`fdStop.hidden`), 300_000);

/** The page's longest halt while rankings of so many offers come in, and how far what the user looks at has moved. */
const newRankings = async (app: RunningApp) => {
  await app.inside(async (_, module) => {
    const { handle }: typeof requests = await import(module);
    // The search never gets an answer, so it stays open and the page hears only the rankings
    // pushed from here. The real handler is replaced for good, so real searches have to be over by
    // then.
    handle('finderRun', () => new Promise(() => {}));
  }, REQUESTS);
  await search(app);
  await until('a search', () => app.ui(`!fdStop.hidden`));
  const show = (items: FinderItem[]) =>
    app.inside(
      async (_, module, result) => {
        const { push }: typeof requests = await import(module);
        push('onFinder', { result });
      },
      REQUESTS,
      ranking(items),
    );
  const items = Array.from({ length: OFFERS }, (_, at) => offer(at));
  await show(items);
  await until('the list', () => app.ui(`fdRows.rows.length > 0`));
  await app.ui(`void (fdScroll.scrollTop = 12_000)`);
  // The number in the first row that exists passes 100 only when the table has drawn its middle.
  // Measuring earlier would mix the scrolling into the result.
  await until('its middle', () => app.ui(`Number(fdRows.rows[0].cells[0].textContent) > 100`));
  // Where the list begins in the window. If rows are drawn at another height or the scroll
  // position jumps, this value changes.
  const placeOf = () => app.ui<number>(`fdList.getBoundingClientRect().top`);
  const before = await placeOf();
  const [halt] = await calmest(async () => {
    const tasks = await tasksWhile(app, async () => {
      for (let turn = 1; turn <= RANKINGS; turn++) {
        // The same thousand offers in another order: in the first turn the list starts with offer
        // 37, in the eighth with offer 296. Since none is added or lost, nothing gives the table a
        // reason to move.
        await show([...items.slice(turn * 37), ...items.slice(0, turn * 37)]);
        await wait(300);
      }
    });
    return [Math.max(...tasks)];
  });
  return { halt: halt!, moved: Math.abs((await placeOf()) - before) };
};

const measureFinder = async (app: RunningApp, serve: () => void): Promise<Figure[]> => {
  await app.ui(`document.querySelector('.nav[data-page=finder]').click()`);
  await until('the malls', () => app.ui(`fdPickN.textContent === '30/30'`));
  // Has to come before the search, since only windows opened from now on are noted.
  await noteWaiting(app);
  serve();
  // The page listens before the search begins, or the first news could slip by. News without any
  // offers does not start its clock.
  const soon = firstOffers(app);
  const start = performance.now();
  await search(app);
  const first = await soon;
  await ended(app);
  const ms = performance.now() - start;
  // How much longer the search took than its slowest worker had to: 61.5 s against 60 s are 2.5%.
  const over = (ms / (await slowestWorker(app)) - 1) * 100;
  const { halt, moved } = await newRankings(app);
  return [
    { what: "from the first mall's offers to those on the screen", value: first, most: 200, unit: 'ms' },
    { what: 'a search of thirty malls beyond its slowest worker', value: over, most: 5, unit: '%' },
    { what: `longest halt of the page for a ranking of ${OFFERS}`, value: halt, most: 50, unit: 'ms' },
    { what: 'the table moves under the user meanwhile', value: moved, most: 0, unit: 'px' },
  ];
};

// ---- home ---------------------------------------------------------------------------------------------------

/** How soon the page has drawn what was kept from last time, and by how much anything on it shifts until all is there. */
const openHome = async (home: string, env: Env, practice: Parameters<Measure>[0]['practice']) => {
  // Started without a login, so the page stays in front of the home page until the watchers are in
  // place.
  const app = await startApp({ home, env, practice });
  // The clock starts when the view turns to app, not at the login, so the server's answer to it is
  // left out. A shift counts only if something within the home page moved.
  await app.ui(`{
    globalThis.shifts = [];
    const drawn = new Promise(done => {
      const opened = new MutationObserver(() => {
        if (document.body.dataset.view !== 'app') return;
        opened.disconnect();
        const start = performance.now();
        const isOnPage = ({ sources }) => sources.some(({ node }) => document.getElementById('page-home').contains(node));
        new PerformanceObserver(list => shifts.push(...list.getEntries().filter(isOnPage))).observe({ type: 'layout-shift' });
        const look = () => kreamWords.querySelector('.rank-row') ? done(performance.now() - start) : requestAnimationFrame(look);
        look();
      });
      opened.observe(document.body, { attributeFilter: ['data-view'] });
    });
    // In a record, or whoever asks for this would wait for it.
    globalThis.home = { drawn };
  }`);
  await app.api('login', DEMO.email, DEMO.password);
  const ms = await app.ui<number>('home.drawn');
  // What arrives late can still push things around after the first row is drawn, so the shifts are
  // gathered for three more seconds.
  await wait(HOME_MS);
  const shifted = await app.ui<number>(`shifts.reduce((sum, { value }) => sum + value, 0)`);
  // Both rounds use the same home folder, so one program has to be gone before the next opens it.
  await app.quit();
  return { ms, shifted };
};

export const measure: Measure = async ({ env, practice }) => {
  // With the names of its sources: by them the finder's pauses are known.
  const app = await startApp({
    env: { ...env, NODE_OPTIONS: '--enable-source-maps' },
    practice,
    login: true,
  });
  // The later starts use this run's home folder. The rankings have to arrive here first, or
  // nothing would be kept for them to show.
  await until('the rankings', () => app.ui(`kreamWords.querySelector('.rank-row') !== null`));
  const ranked = { body: ranking(Array.from({ length: 40 }, (_, at) => offer(at))) };
  const finder = await measureFinder(app, () => practice.server.serve(PATHS.finderRank, ranked));
  practice.server.serve(PATHS.finderRank, { times: 0 });
  await app.quit();

  const opened = [];
  // One after the other, as they share the folder. For the shifts the worse of the two rounds
  // counts, for the time their median.
  for (let round = 0; round < 2; round++) opened.push(await openHome(app.home, env, practice));
  return [
    ...finder,
    {
      what: 'home with what was kept from last time',
      value: median(opened.map(({ ms }) => ms)),
      most: 50,
      unit: 'ms',
    },
    {
      what: 'home shifts while the rest arrives',
      value: Math.max(...opened.map(({ shifted }) => shifted)),
      most: 0,
      unit: 'of the page',
    },
  ];
};
