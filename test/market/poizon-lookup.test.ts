/*
 * Runs whole Poizon lookups against a practice site that answers in the portal's place, and checks
 * figures, choices, sizes, partial answers, caching and errors. The tests share the site, the
 * window named `poizon`, the clock and the kept answers, so a test starts from what the ones
 * before it left behind. A test that changes the site's face, the server's sizes or a remembered
 * choice therefore puts it back before it ends. Where an answer may have been kept already,
 * `fresh: true` makes the lookup ask again.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import * as clock from '../../app/src/core/clock.ts';
import { read } from '../../app/src/core/store.ts';
import { stateOf } from '../../app/src/links/link-states.ts';
import { forgetChoice, rememberChoice } from '../../app/src/market/choices.ts';
import { type PoizonOptions, type PoizonResult, poizon } from '../../app/src/market/poizon/lookup.ts';
import { setApiSizes } from '../../app/src/market/server-sizes.ts';
import { ensureWindow } from '../../app/src/market/slots.ts';
import { NOT_SOLD, SPECIAL } from '../../practice/catalogue.ts';
import { figuresOf, PRODUCTS, spuOf } from '../../practice/sites/poizon/market.ts';
import { PECULIAR } from '../../practice/sites/poizon/peculiar.ts';
import { atLeisure, hurry, nextTurn, world } from './at-poizon.ts';

const site = world.site('poizon');

/**
 * Takes the options before the stale check, the other way round from `poizon`, and awaits
 * `nextTurn` first. A test that needs two lookups at the same moment has to call `poizon` itself.
 */
const lookUp = async (model: string, options: PoizonOptions = {}, isStale: (() => boolean) | null = null) => {
  await nextTurn();
  return poizon(model, isStale, options);
};
/**
 * Narrows a result to one with data. A failed lookup stops the test here with the whole result as
 * its message, so its error is seen at once.
 */
const dataOf = (result: PoizonResult) => {
  assert.ok('ok' in result, JSON.stringify(result));
  return result.data;
};
/**
 * The number of entries in the speed log. A lookup answered from what was kept, or joined to one
 * that is running, must not add an entry of its own.
 */
const jobs = () => read<{ op: string }[]>('speed-log.json', []).length;

test('the figures of a model are those of its own row, and are kept for a while', async () => {
  const good = PRODUCTS.find(({ model }) => model === 'DD1391-100')!;
  // The expected figures depend on the time, so they are taken before and after the lookup, and
  // either value is accepted.
  const before = figuresOf(good, clock.now());
  const result = await lookUp('DD1391-100');
  const { average, exposed, sales, local } = figuresOf(good, clock.now());
  const { avg_30d, cn_price, ...rest } = dataOf(result);
  assert.ok([average, before.average].includes(avg_30d));
  assert.ok([exposed, before.exposed].includes(cn_price));
  // Comparing all that is left also proves that no further field is there, such as a mark for a
  // missing price.
  assert.deepEqual(rest, {
    sales_30d_global: 5000,
    sales_30d_global_text: sales,
    sales_30d_kr: Number(local),
    sales_30d_kr_text: local,
    spu_id: spuOf(good),
  });

  const count = jobs();
  assert.equal(((await lookUp('DD1391-100')) as { cached?: true }).cached, true);
  assert.equal(jobs(), count);
});

test('under heads that nobody knows the figures are those that the page was given', async () => {
  const known = dataOf(await lookUp('DD1391-103'));
  const page = ensureWindow('poizon');
  // With the same text in every head no column can be told by its name, so the figures have to
  // come from the data behind the row. The lookup after it must be fresh, or the kept answer would
  // hide the change.
  await page.run(`for (const head of document.querySelectorAll('th')) head.textContent = 'Spalte'`);
  const { avg_30d, cn_price, ...rest } = dataOf(await lookUp('DD1391-103', { fresh: true }));
  // Were the two prices equal or missing, columns taken for each other would go unnoticed in the
  // comparison below.
  assert.ok(avg_30d && cn_price && avg_30d !== cn_price);
  assert.deepEqual({ avg_30d, cn_price, ...rest }, known);
  // Loading the page again throws away the altered heads before the next test.
  await page.load('https://seller.poizon.com/main/goods/search');
});

test('the user chooses where several listings fit, and gets what he chose', async () => {
  const { adult, kids } = SPECIAL;
  // Two listings carry this number, so without a pick there are candidates and no data. Both sides
  // are sorted because the order is not what is tested.
  const result = await lookUp(adult.model);
  assert.ok('candidates' in result);
  assert.deepEqual(result.candidates.map(({ spu }) => spu).toSorted(), [adult, kids].map(spuOf).toSorted());

  const chosen = await lookUp(adult.model, { pick: spuOf(kids) });
  assert.equal(dataOf(chosen).spu_id, spuOf(kids));
  assert.equal('noShare' in chosen && chosen.noShare, true);
  // A listing that is gone is not replaced by another of the same number.
  const gone = await lookUp('DD1391-100', { pick: '99999' });
  assert.equal('error' in gone && gone.error, 'ambiguous');
  // A remembered choice counts like a pick when none is given. As 99999 is not listed, the answer
  // is `ambiguous`, although the first test got figures for this very model.
  rememberChoice('poizon', 'DD1391-100', '99999');
  const forgotten = await lookUp('DD1391-100');
  assert.equal('error' in forgotten && forgotten.error, 'ambiguous');
  // Later tests look up the same model without a pick, so no choice may stay behind.
  forgetChoice('poizon', 'DD1391-100');
});

test('a style without its colour gives all colours for a choice', async () => {
  // With `partial` each product whose number starts with `FB9149-` becomes a candidate, told apart
  // by its full number.
  const result = await lookUp('FB9149', { partial: true });
  assert.ok('candidates' in result);
  const colours = PRODUCTS.filter(({ model }) => model.startsWith('FB9149-'));
  assert.deepEqual(
    result.candidates.map(({ full }) => full).toSorted(),
    colours.map(({ model }) => model).toSorted(),
  );
  assert.equal(((await lookUp(NOT_SOLD)) as { error: string }).error, 'nomatch');
});

test('a price that comes late is waited for, that of a closed product is not', async () => {
  // The `late:` step in the diagnosis proves that the price was waited for and did not stand there
  // from the start.
  const late = await atLeisure(() => lookUp(PECULIAR.pricedLater.model));
  assert.ok(dataOf(late).cn_price);
  assert.match(late.diag!.steps.join(), /late:/);

  // Here the missing price is final: `bid_closed` explains the null, and the sizes are left out
  // although they were asked for.
  const closed = await lookUp(PECULIAR.closed.model, { sizes: true });
  const { cn_price, bid_closed, cn_sizes } = dataOf(closed);
  assert.deepEqual([cn_price, bid_closed, cn_sizes], [null, true, undefined]);
});

test('a price for which the portal is too busy is not taken for none, and asked for again', async () => {
  const { model } = PECULIAR.pricedLater;
  await clock.advance(600_000);
  const call = '/api/v1/h5/gw/adapter/pc/bidding/query/querySaleNowInfo';
  const body = { code: 20900010, msg: '현재 접속자가 많습니다.', data: null };
  // The portal can excuse itself by an ordinary answer with an error code or by a bare 502. The
  // second round also asks for sizes and skus, so the failure is met on that way too.
  for (const [answer, sizes] of [
    [{ body }, false],
    [{ status: 502 }, true],
  ] as const) {
    site.serve(call, answer);
    const result = await lookUp(model, { sizes, skus: sizes, fresh: true });
    const { cn_price, unpriced, avg_30d } = dataOf(result);
    // Only the call for the price fails, so the average is still there. The mark `unpriced` tells
    // this null from that of a product without a price.
    assert.deepEqual(
      [cn_price, unpriced, avg_30d !== null],
      [null, true, true],
      JSON.stringify([answer, result]),
    );
    assert.ok('noShare' in result && result.noShare && 'isUnsure' in result);
    // The least of the server's prices stands in for the missing one: of 150,000 and 140,000 it is
    // 140,000, and the mark is gone. The dearer size comes first, so taking the first would fail.
    setApiSizes(async () => ({
      ok: true,
      sizes: [150_000, 140_000].map(price => ({ size: `${price}`, price })),
    }));
    const { cn_price: least, unpriced: mark } = dataOf(await lookUp(model, { sizes: true, fresh: true }));
    assert.deepEqual([least, mark], [140_000, undefined]);
    setApiSizes(null);
  }
  // `times: 0` withdraws the prepared answer. The next lookup is not fresh, so it would bring back
  // the null price if that had been kept.
  site.serve(call, { times: 0 });
  const again = await atLeisure(() => lookUp(model));
  assert.ok(dataOf(again).cn_price);
  assert.equal('cached' in again && again.cached, false);
});

test('sizes come from the search or the bid page, trades along with them; equal lookups are one', async () => {
  const { model } = PECULIAR.noSkus;
  const early: (number | null)[] = [];
  const count = jobs();
  const options = { sizes: true, trades: true, onPartial: () => void early.push(1) };
  await nextTurn();
  // Both start without a turn between them, so they share one job. The first caller's check says
  // stale from the outset, yet he gets the answer too, because the second still wants it.
  const [first, second] = await Promise.all([
    poizon(model, () => true, { sizes: true, trades: true }),
    poizon(model, null, options),
  ]);
  // Strict equality asks for the very same object, not just for equal content.
  assert.equal(first, second);
  assert.equal(jobs(), count + 1);
  const { cn_sizes, size_sales, trades } = dataOf(second);
  // The second caller hears of both partial answers, although he did not start the job.
  assert.equal(early.length, 2);
  assert.equal(cn_sizes?.length, 12);
  // A size without a price stays in the list with null and is not dropped.
  assert.ok(cn_sizes.some(({ price }) => price) && cn_sizes.some(({ price }) => price === null));
  assert.equal(size_sales, undefined);
  assert.equal(trades?.length, 30);
});

test("the server's prices by size go before the portal's, and stand in for it", async () => {
  const sizes = [
    { size: '270', price: 150_000 },
    { size: '275', price: 140_000 },
  ];
  setApiSizes(async () => ({ ok: true, sizes }));
  const result = await lookUp('DD1391-100', { sizes: true });
  // The two sizes of the server replace the portal's prices, while the sales by size still come
  // from the portal, for 12 sizes.
  assert.deepEqual(dataOf(result).cn_sizes, sizes);
  assert.equal(dataOf(result).size_sales?.length, 12);
  assert.equal('src' in result && result.src, 'api');

  site.face = 'signed-out';
  await ensureWindow('poizon').load('https://seller.poizon.com/');
  // Signed out, the lookup lives on the server's sizes alone: `cn_price` is the lesser of 150,000
  // and 140,000, and `via_api` carries the reason why the portal gave nothing.
  const served = await lookUp('DD1391-100', { sizes: true, fresh: true });
  assert.equal(dataOf(served).cn_price, 140_000);
  assert.equal('via_api' in served && served.via_api, 'not_logged_in');

  setApiSizes(null);
  // With no server to stand in, the same reason becomes the error.
  const nothing = await lookUp('DD1391-100', { sizes: true, fresh: true });
  assert.equal('error' in nothing && nothing.error, 'not_logged_in');
  assert.equal(stateOf('poizon'), 'unlinked');
  site.face = 'normal';
});

test('who no longer wants the answer ends the lookup, and what was left out is not kept', async () => {
  const stale = await lookUp('HM4740-001', {}, () => true);
  assert.equal('error' in stale && stale.error, 'stale');

  // The caller turns away at the first partial answer, when the figures are there but the sizes
  // are not.
  let isStale = false;
  const leave = () => {
    isStale = true;
  };
  const partly = await lookUp('HM4740-001', { sizes: true, onPartial: leave }, () => isStale);
  assert.ok(dataOf(partly).avg_30d);
  assert.equal(dataOf(partly).cn_sizes, undefined);
  // This lookup is not fresh, so the sizes can only appear if the incomplete answer was not taken
  // for a full one.
  const again = await lookUp('HM4740-001', { sizes: true });
  assert.ok(dataOf(again).cn_sizes?.length);
});

test('an unknown layout gives no number, a wall gives its reason', async () => {
  const page = ensureWindow('poizon');
  site.face = 'changed';
  // The new face shows only once the page is loaded again.
  await page.load('https://seller.poizon.com/main/goods/search');
  const unknown = await hurry(lookUp('DD1391-100', { fresh: true }));
  assert.equal('error' in unknown && unknown.error, 'fail');

  site.face = 'blocked';
  await page.load('https://seller.poizon.com/main/goods/search');
  const blocked = await lookUp('DD1391-100', { fresh: true });
  assert.equal('error' in blocked && blocked.error, 'blocked');
  assert.ok('reason' in blocked && blocked.reason);
  site.face = 'normal';
  await clock.advance(600_000);
  // A block is not kept as the answer for the model: a plain lookup gives figures again.
  assert.ok(dataOf(await lookUp('DD1391-100')).avg_30d);
});
