/*
 * Reads the latest trades of a product and its sales of a month from KREAM, both through the
 * window named 'ktrade'. For a history, a test first lays out the site's answers with sell, starts
 * the read without awaiting it, waits until the page shows what it was given, and only then lets
 * the clock run with passTime. Some tests alter the page in that window by hand and read it again.
 * The captcha face is set in the last test and stays.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { setTimeout as pause } from 'node:timers/promises';
import type { KreamTrade } from '../../app/contract/page/product.ts';
import { advance } from '../../app/src/core/clock.ts';
import { evalIn } from '../../app/src/core/page-script.ts';
import { type HistoryRow, kreamHistory, reached30 } from '../../app/src/market/kream/history.ts';
import { KREAM_NUXT } from '../../app/src/market/kream/page-data.ts';
import { kreamTrades, kreamTradesJs } from '../../app/src/market/kream/trades.ts';
import { navigate } from '../../app/src/market/pages.ts';
import { ensureWindow } from '../../app/src/market/slots.ts';
import { CATALOGUE, type MarketGood, SPECIAL } from '../../practice/catalogue.ts';
import { tradesOf } from '../../practice/quotes.ts';
import { until } from '../app.ts';
import { world } from './at-markets.ts';

const kream = world.site('kream');
const addressOf = ({ no }: MarketGood) => `https://kream.co.kr/products/${no}`;
const DAY = 86_400_000;
/** Between two lookups, so that none has to wait for its turn. */
const nextTurn = () => advance(60_000);

test('the latest trades come from the page, then from what was kept of them', async () => {
  const good = CATALOGUE.find(({ model }) => model === 'DD1391-103')!;
  const read = await kreamTrades(addressOf(good));
  assert.ok('ok' in read);
  // The practice trades carry a time in milliseconds, the program's rows an ISO date, so the one
  // is turned into the other before comparing.
  const truth = tradesOf('kream', good, Date.now()).map(({ time, ...trade }) => ({
    ...trade,
    date: new Date(time).toISOString(),
  }));
  assert.deepEqual(read.rows, truth);
  // A repeated read gives at most the 20 newest rows and is marked as cached.
  const again = { ok: true, rows: truth.slice(0, 20), cached: true };
  assert.deepEqual(await kreamTrades(addressOf(good)), again);

  // Without the data for its scripts the page still lists a few.
  const page = ensureWindow('ktrade');
  // Removes the script data from the loaded page, so that only its visible list is left to read
  // from.
  await page.run(`document.querySelector('#__NUXT_DATA__').remove()`);
  assert.equal((await evalIn(page, KREAM_NUXT))?.state, 'no-data');
  const listed = await evalIn(page, kreamTradesJs(false));
  assert.equal(listed?.from, 'page');
  // Leaves out the date, so the visible list is compared by size, price and speed only.
  const figures = ({ size, price, fast }: KreamTrade) => ({ size, price, fast });
  assert.deepEqual(listed?.rows.map(figures), truth.slice(0, 5).map(figures));

  await navigate(page, addressOf(SPECIAL.neverTraded));
  // The flag decides what an empty list means. With false it gives no answer yet, so that a caller
  // can ask again; with true the emptiness is taken as final and reported as 'none'.
  assert.equal(await evalIn(page, kreamTradesJs(false)), undefined, 'the list may still be filling');
  assert.deepEqual(await evalIn(page, kreamTradesJs(true)), { from: 'none', rows: [] });
});

// ---- the sales of a month -------------------------------------------------------------------------------

const dateOf = (daysAgo: number) =>
  new Date(Date.now() - daysAgo * DAY).toLocaleDateString('sv-SE').slice(2).replaceAll('-', '/');

test('a history reaches back far enough when its oldest row is more than a month old', () => {
  // dateOf gives the site's short form, for example 2025-03-07 as 25/03/07; the second case has
  // the full year and dots. 33 days are enough and 29 are not. A relative text such as '40일 전'
  // doesn't count as reached, although it names more than a month.
  const cases: [when: string | undefined, reached: boolean][] = [
    [dateOf(33), true],
    [`20${dateOf(33)}`.replaceAll('/', '.'), true],
    [dateOf(29), false],
    ['40일 전', false],
    [undefined, false],
  ];
  // The undefined case stands for a history without rows, not for a row without a date.
  for (const [when, reached] of cases) assert.equal(reached30(when ? [{ when }] : []), reached, when);
});

/** So many sales of one size, a page of the site's own answer at a time. */
const sell = ({ no }: MarketGood, pages: number[], daysAgo = 3) => {
  // The cursor counts from 1 while the index counts from 0: pages [50, 23] serve 50 sales at
  // cursor=1 and 23 at cursor=2.
  for (const [index, count] of pages.entries()) {
    // All sales laid out here are of size M. The test of the further sizes relies on that when it
    // leaves M out.
    const sale = {
      price: 150_000,
      product_option: { name_display: 'M' },
      date_created_display_text: dateOf(daysAgo),
      is_immediate_delivery_item: true,
    };
    const path = `/api/p/products/${no}/sales?cursor=${index + 1}&per_page=50&sort=date_created[desc]`;
    kream.serve(path, { body: { items: Array(count).fill(sale) } });
  }
};

/** The site has answered all it was asked: what the program still waits for is time alone. */
const passTime = async <T>(answer: Promise<T>) => {
  // The flag falls whether the answer succeeds or fails, so the loop ends in both cases.
  let waits = true;
  answer.finally(() => (waits = false));
  while (waits) {
    // The short real pause lets the page and its requests get on between two steps of the clock.
    // Steps of the clock alone could run a time limit out before the page had done anything.
    await pause(20);
    await advance(400);
  }
  return answer;
};

const rowsShown = () =>
  ensureWindow('ktrade').run<number>(`document.querySelectorAll('[role=dialog] [role=listitem]').length`);

test('a history grows page by page to its end', async () => {
  const [some, full] = CATALOGUE.filter(({ kind, trades }) => kind === 'top' && trades > 100);
  // A first page of 50 and a second of 23 make 73 rows with one load, and the short page proves
  // the end. When the page after a full one brings nothing, the 50 rows stand, no load is counted
  // and the history is not called ended.
  const cases: [good: MarketGood, pages: number[], rows: number, loads: number, ended: boolean][] = [
    [some!, [50, 23], 73, 1, true],
    // After a full page the next one may just not have come.
    [full!, [50, 0], 50, 0, false],
  ];
  for (const [good, pages, rows, loads, ended] of cases) {
    await nextTurn();
    sell(good, pages);
    // Not awaited here: the read needs the clock to move, which happens only in passTime below.
    const reading = kreamHistory(addressOf(good));
    // The closing & keeps cursor=1 from also matching cursor=10 and the like.
    const last = `/api/p/products/${good.no}/sales?cursor=${pages.length}&`;
    // Both conditions are needed, since a request in the log doesn't yet mean that its rows are on
    // the page.
    await until('the last page', async () => {
      return world.requests.some(({ path }) => path.startsWith(last)) && (await rowsShown()) === rows;
    });
    const history = await passTime(reading);
    assert.ok('ok' in history, JSON.stringify(history));
    assert.deepEqual([history.rows.length, history.loads, history.ended], [rows, loads, ended]);
  }
});

test('an empty sheet means no sales only where the page lists none either', async () => {
  const good = CATALOGUE.findLast(({ kind, trades }) => kind === 'bag' && trades > 100)!;
  sell(good, [0]);
  const read = async () => {
    await nextTurn();
    const reading = kreamHistory(addressOf(good));
    // While there is no dialog the expression is undefined, not false, so this waits for the sheet
    // to exist as well as to be shown.
    await until('the sheet', () =>
      ensureWindow('ktrade').run(`document.querySelector('[role=dialog]')?.hidden === false`),
    );
    return passTime(reading);
  };
  // The sheet is empty but the page itself still lists trades, so the two disagree and no history
  // is given.
  assert.deepEqual(await read(), { error: 'norows' });

  // Now the page says the same as the sheet: its script data is gone and its summary reads that
  // nothing was traded. The next read has to meet this altered page, as only that turns the error
  // into an empty, ended history.
  await ensureWindow('ktrade').run(`
    document.querySelector('#__NUXT_DATA__').remove();
    document.querySelector('.transaction_history_summary__content').textContent = '체결된 거래가 아직 없습니다';
  `);
  const history = await read();
  assert.ok('ok' in history);
  assert.deepEqual([history.rows, history.ended, history.loads], [[], true, 0]);
});

test('after a month no more is loaded, but the last sale of each further size if there is time', async () => {
  const good = CATALOGUE.findLast(({ kind, trades }) => kind === 'top' && trades > 1000)!;
  // The sales are 32 days old, so the first page already reaches back a month and nothing more is
  // loaded.
  sell(good, [50], 32);
  await nextTurn();
  // With no time budget the further sizes are skipped and last is an empty list, not missing. The
  // history isn't ended either, as it stopped for its age and not at the last sale.
  const hasty = await kreamHistory(addressOf(good), { perSize: true, budgetMs: 0 });
  assert.ok('ok' in hasty);
  assert.deepEqual([hasty.rows.length, hasty.loads, hasty.ended, hasty.last], [50, 0, false, []]);

  await nextTurn();
  const history = await kreamHistory(addressOf(good), { perSize: true });
  assert.ok('ok' in history);
  const others = good.sizes.filter(size => size !== 'M');
  // Expects the newest trade of each size but M. A size that never sold adds nothing to the list.
  const truth = others.flatMap(size => tradesOf('kream', good, Date.now(), { size, count: 1 }));
  const figures = ({ size, price, fast }: Omit<HistoryRow, 'when'>) => ({ size, price, fast });
  assert.deepEqual(history.last?.map(figures), truth.map(figures));
  assert.equal(history.rows.length, 50, 'the sheet was left with one size');
});

test('a page that keeps us out is no product without trades', async () => {
  kream.face = 'captcha';
  await nextTurn();
  // For a product that rarely sells an empty list would look believable, so both readers have to
  // report the block instead.
  const history = await kreamHistory(addressOf(SPECIAL.rarelyTraded));
  assert.equal('error' in history && history.error, 'blocked');
  const trades = await kreamTrades(addressOf(SPECIAL.rarelyTraded));
  assert.equal('error' in trades && trades.error, 'blocked');
});
