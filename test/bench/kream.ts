/** What the KREAM tools cost a large seller: a long list on the screen, and their own share of a run. */
import path from 'node:path';
import type * as asks from '../../app/src/kream/asks/index.ts';
import type * as bids from '../../app/src/kream/bids/index.ts';
import { CATALOGUE } from '../../practice/catalogue.ts';
import { sellerAt } from '../../practice/sites/kream/selling/seller.ts';
import { type RunningApp, startApp, until } from '../app.ts';
import { logInAt } from '../site-login.ts';
import { type Figure, type Measure, median } from './figure.ts';
import { countOwnTime, usedTime } from './own-time.ts';

const BIDS = 2000;
const ROUNDS = 7;
const DELETED = 60;
const PLACED = 24;
/**
 * An absolute path, since the modules are imported from within the program, where a path relative
 * to this folder would not lead to them.
 */
const ROOM = path.join(import.meta.dirname, '../../app/src/kream');

/** From the server's choice until the page has drawn the bids. */
const shown = async (app: RunningApp): Promise<number> => {
  // The old first row is noted before the click, and each frame compares it with the present one.
  // Once it has changed, one more frame passes before the time is taken. That is Date.now(), as it
  // is compared with a request's time and not with the page's own start.
  const drawn = app.ui<number>(`new Promise(done => {
    const before = kbRows.firstElementChild;
    const look = () => requestAnimationFrame(kbRows.firstElementChild !== before ? () => done(Date.now()) : look);
    kbApply.click();
    look();
  })`);
  const end = await drawn;
  // Each round asks for the same path again, so only the last such request belongs to this one.
  return end - app.practice.requests.findLast(({ path }) => path === '/v1/kream/bids/select')!.time;
};

const longList = async (app: RunningApp): Promise<Figure> => {
  await app.ui(`document.querySelector('.nav[data-page=kbids]').click()`);
  await app.ui('kbLoad.click()');
  await until('all bids', () => app.ui(`kbSum.innerText.includes('${BIDS.toLocaleString('en')}')`), 120_000);
  const values: number[] = [];
  for (let round = 1; round <= ROUNDS; round++) values.push(await shown(app));
  return {
    what: `${BIDS} sell bids on the screen once they are chosen`,
    value: median(values),
    most: 200,
    unit: 'ms',
  };
};

const share = async (app: RunningApp, what: string, run: () => Promise<unknown>): Promise<Figure> => {
  // The used time is asked for first and the clock read after it, so that the question itself does
  // not count as part of the run. 300 ms used in a run of 10 s make 3 %.
  const [before, start] = [await usedTime(app), performance.now()];
  await run();
  const took = performance.now() - start;
  return {
    what: `own share of ${what}`,
    value: (((await usedTime(app)) - before) / took) * 100,
    most: 5,
    unit: '%',
  };
};

export const measure: Measure = async ({ env, practice }) => {
  const seller = sellerAt(practice.site('kream'));
  seller.fillAsks(BIDS);
  const app = await startApp({ practice, env, login: true });
  await logInAt(app, 'kream');
  const list = await longList(app);

  // This has to come before the first share: usedTime adds a sum that starts here, and without it
  // the result would be NaN. The long list is measured before, with scripts that run unchanged.
  await countOwnTime(app);
  // Nothing would be left of the sites' own time on one and the same machine.
  practice.site('kream').face = 'distant';
  const ids = seller.asks.slice(0, DELETED).map(({ id }) => id);
  // The 60 to be deleted stay, with 60 others behind them.
  seller.asks = seller.asks.slice(0, 2 * DELETED);
  const deletion = await share(app, `deleting ${DELETED} bids`, () =>
    app.inside(
      async (_, room, ids) => {
        const { deleteBids }: typeof bids = await import(`${room}/bids/index.ts`);
        return deleteBids(ids, { workers: 1 });
      },
      ROOM,
      ids,
    ),
  );
  const { model, sizes } = CATALOGUE[0]!;
  // Sizes repeat once all have had their turn, while prices differ: from 900,000 for the first to
  // 923,000 for the last.
  const items = Array.from({ length: PLACED }, (_, at) => ({
    key: String(at),
    model,
    size: sizes[at % sizes.length]!,
    price: 900_000 + at * 1000,
    days: 30,
    pickSize: '',
  }));
  const placing = await share(app, `placing ${PLACED} asks`, () =>
    app.inside(
      async (_, room, items) => {
        const { registerAsks }: typeof asks = await import(`${room}/asks/index.ts`);
        return registerAsks(items, {
          workers: 1,
          // Takes each wanted size as it is, so that no planning counts in the share.
          plan: async (_model, _style, _sizes, wants) => ({ ok: true, picks: wants.map(size => ({ size })) }),
        });
      },
      ROOM,
      items,
    ),
  );
  await app.quit();
  // The practice world belongs to the caller and outlasts this program.
  practice.site('kream').face = 'normal';
  return [list, deletion, placing];
};
