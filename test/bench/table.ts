/** How the table of auto sourcing bears as many products as a job holds, while more of them arrive. */
import type { AutoItem } from '../../app/contract/page.ts';
import { DEMO } from '../../practice/world.ts';
import { type RunningApp, startApp, until } from '../app.ts';
import { findAt, keepFinds } from '../page/finds.ts';
import { type Measure, quantile, wait } from './figure.ts';
import { calmest, tasksWhile } from './tasks.ts';

const PRODUCTS = 2000;
/** Of which the ranks of so many shift together. */
const RANKED = 600;
const EVERY_MS = 100;
const ARRIVING = 25;
/**
 * 35 turns of 70 ms take 2450 ms, about as long as 25 products at one every 100 ms, so wheel and
 * arrivals overlap nearly to the end.
 */
const TURNS = 35;
const TURN_MS = 70;
const SETTLE_MS = 500;
const ROWS = 20;
/** So many of the rows are opened in a calm moment. */
const CALM = 0.25;
const FRAME_MS = 1000 / 60;

/**
 * From 240 to 280 in steps of 5.
 */
const SIZES = Array.from({ length: 9 }, (_, at) => String(240 + at * 5));

/** As it stands once everything about it has been looked at. */
const withDetails = (item: AutoItem): AutoItem => {
  // The item must come with both market prices and its `buy`: the assertions below do not check,
  // they only quiet the compiler.
  const { kream, poizon, buy } = item;
  const [ask, bid, shown] = [kream!.lowest!, kream!.instant!, poizon!.cn_price!];
  // Mixed on purpose of the index: the first size has no stock, and sizes from 255 up (at 3) count
  // as profitable, so the rows show both kinds.
  const sizes = SIZES.map((size, at) => ({
    size,
    net_margin: 1000 * at,
    profitable: at > 2,
    matched_mm: Number(size),
    stock_qty: at,
    in_stock: at > 0,
  }));
  const judged = { pass: true, notify: true, sizes };
  return {
    ...item,
    stock: SIZES.map((size, qty) => ({ size, qty, avail: qty > 0 })),
    kream: {
      ...kream!,
      lowest_sizes: SIZES.map(size => ({ size, price: ask })),
      instant_sizes: SIZES.map(size => ({ size, price: bid })),
      delivery_sizes: SIZES.map(size => ({ size, fast: ask, f95: null, normal: ask, overseas: null, bid })),
      trades: SIZES.map(size => ({ size, price: ask, date: '26/12/30', fast: true })),
      size_last: SIZES.map(size => ({ size, price: ask, when: '26/12/30', fast: true })),
      vol: {
        mode: 'exact',
        total_30d: 400,
        sizes: SIZES.map((size, count) => ({
          size,
          count,
          last_at: '2026-12-30',
          last_price: ask,
          last_fast: true,
        })),
      },
    },
    poizon: {
      ...poizon!,
      cn_sizes: SIZES.map(size => ({ size, price: shown })),
      size_sales: SIZES.map(size => ({ size, sales: '1,000+', local: '<5' })),
      size_last: SIZES.map(size => ({ size, price: shown, time: '3시간 전', market: '한국' })),
      vol: { mode: 'sku', sizes: SIZES.map(size => ({ size, global_text: '1,000+', kr_text: '<5' })) },
    },
    stage2: { kream: judged, poizon: judged },
    net: { kream: sizes, poizon: sizes, buy: buy!, basis: 'benefit' },
  };
};

interface Target {
  type: string;
  targetId: string;
}

/**
 * The count is compared as plain text, '2000' without a separator, and rows must exist as well.
 */
const allThere = (app: RunningApp) =>
  until('all rows', () => app.ui(`autoRows.rows.length && rowCount.textContent === '${PRODUCTS}'`));

/** Somebody logs in and opens the page. */
const build = async (app: RunningApp) => {
  // Logging out and in again comes before the trace, so each round builds the table anew while the
  // login itself is not measured.
  await app.api('logout');
  await app.api('login', DEMO.email, DEMO.password);
  await wait(SETTLE_MS);
  const tasks = await tasksWhile(app, async () => {
    await openPage(app);
    await allThere(app);
    // Still inside the trace, so that work which follows the last row is caught too.
    await wait(SETTLE_MS);
  });
  return [Math.max(...tasks)];
};
const openPage = (app: RunningApp) => app.ui(`document.querySelector('.nav[data-page=auto]').click()`);

const sort = async (app: RunningApp) => {
  const tasks = await tasksWhile(app, async () => {
    // Ends with 'rank', so every further round starts from the same order and both clicks have
    // something to change.
    for (const order of ['seen', 'rank']) {
      await app.ui(`autoSort.querySelector('[data-order=${order}]').click()`);
      await wait(SETTLE_MS);
    }
  });
  return [Math.max(...tasks)];
};

/** The wheel turns while products arrive and change, and shift the ranks of the others. */
const scroll = async (app: RunningApp, items: AutoItem[]) => {
  const start = performance.now();
  const tasks = await tasksWhile(app, async () => {
    // Not awaited here, so that products arrive while the wheel turns; awaited below, before the
    // trace ends, so that all arrivals are within it.
    const arriving = arrive(app, items);
    await app.inside(
      async ({ app }, turns, every) => {
        const { browser } = app.connection;
        const { targetInfos } = await browser.send<{ targetInfos: Target[] }>('Target.getTargets');
        const page = await browser.attach(targetInfos.find(({ type }) => type === 'app')!.targetId);
        for (let turn = 0; turn < turns; turn++) {
          // 25 turns down, then 10 up.
          const deltaY = turn < 25 ? 100 : -100;
          // The answer comes when the page has time for it.
          void page.send('Input.dispatchMouseEvent', {
            type: 'mouseWheel',
            x: 600,
            y: 500,
            deltaX: 0,
            deltaY,
          });
          await new Promise(done => setTimeout(done, every));
        }
      },
      TURNS,
      TURN_MS,
    );
    await arriving;
  });
  // The whole elapsed time in frames of 60 Hz, starting and ending the trace included.
  const frames = (performance.now() - start) / FRAME_MS;
  // Each task costs the whole frames that fit into it: one of 40 ms costs 2, one of 10 ms none.
  // Over 2500 ms, or 150 frames, those 2 would be 1.3 %.
  const lost = tasks.reduce((sum, ms) => sum + Math.floor(ms / FRAME_MS), 0);
  return [Math.max(...tasks), (lost / frames) * 100];
};

/** Each second one is new and takes a place among the ranked; the others have another price. */
const arrive = (app: RunningApp, items: AutoItem[]) =>
  app.inside(
    async ({ app }, items, products, ranked, every) => {
      // From p1999, in first place, down to p1400 in place 600.
      const places = Array.from({ length: ranked }, (_, place) => `p${products - 1 - place}`);
      for (const [at, item] of items.entries()) {
        // With 25 items the odd positions bring 12 new products; the 13 others keep their number
        // and change only in price.
        const no = at % 2 ? `new-${at}` : item.no;
        app.window.push('auto:item', { ...item, no, price: 100_000 + at });
        // The factor spreads the new ones over the list: position 1 goes to place 37, position 23
        // to 851 % 600 = 251. Everything behind moves down by one.
        if (at % 2) places.splice((at * 37) % ranked, 0, no);
        // Ranks go out after every twentieth item, so once among 25. By then ten new ones have
        // made the list 610 long: the last ten are pushed with a null rank, which takes theirs
        // away, and are then cut off.
        if (at % 20 === 19) {
          const ranks = places.map((no, place) => ({
            no,
            rk: place < ranked ? { rank: place + 1, tier: 'item', tops: [] } : null,
          }));
          app.window.push('auto:ranks', ranks);
          places.length = ranked;
        }
        await new Promise(done => setTimeout(done, every));
      }
    },
    items,
    PRODUCTS,
    RANKED,
    EVERY_MS,
  );

/** Until the sizes of a row are there and have their places. */
const open = (app: RunningApp) =>
  app.ui<number[]>(`(async () => {
    const times = [];
    for (const row of [...autoRows.querySelectorAll('tr[data-no]')].slice(0, ${ROWS})) {
      const start = performance.now();
      row.querySelector('[data-kind=all]').click();
      if (!autoRows.querySelector('.x').offsetHeight) throw new Error('nothing has opened');
      times.push(performance.now() - start);
      autoRows.querySelector('.x .btn').click();
      await new Promise(requestAnimationFrame);
    }
    return times;
  })()`);

/**
 * All measures share one running program and follow each other: sorting, scrolling and opening
 * need the table that the last build left behind.
 */
export const measure: Measure = async ({ env, practice }) => {
  const app = await startApp({ practice, env, login: true });
  const items = Array.from({ length: PRODUCTS }, (_, at) => withDetails(findAt(at, PRODUCTS)));
  // The finds are stored before the page is opened, so the table has its 2000 products to show.
  await keepFinds(app, items);
  await openPage(app);
  await app.ui('btnDrawer.click()');
  await allThere(app);
  const [built] = await calmest(() => build(app));
  const [sorted] = await calmest(() => sort(app));
  const arriving = items.slice(0, ARRIVING);
  // calmest takes the minimum of each position by itself, so the longest hold and the lost frames
  // may come from different rounds.
  const [held, lost] = await calmest(() => scroll(app, arriving));
  // Opening is not repeated in rounds; the lower quartile over 20 rows plays that part.
  const opened = quantile(await open(app), CALM);
  await app.quit();
  const table = `the table of ${PRODUCTS} products`;
  return [
    { what: `longest hold while ${table} is built`, value: built!, most: 50, unit: 'ms' },
    { what: `longest hold while ${table} is sorted`, value: sorted!, most: 50, unit: 'ms' },
    { what: 'longest hold while it scrolls and ten a second arrive', value: held!, most: 50, unit: 'ms' },
    { what: 'frames lost meanwhile', value: lost!, most: 1, unit: '%' },
    { what: 'known details of a row', value: opened, most: 16.7, unit: 'ms' },
  ];
};
