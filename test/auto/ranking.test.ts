/** Which products pay best. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { change } from '../../app/contract/change.ts';
import type { AutoItem, AutoKream, AutoPoizon } from '../../app/contract/page.ts';
import { PATHS, type RankBody } from '../../app/contract/server.ts';
import { countIn, entriesOf, kreamPart, poizonPart } from '../../app/src/auto/ranking.ts';
import { advance } from '../../app/src/core/clock.ts';
import { anItem } from './a-product.ts';
import { anEngine } from './an-engine.ts';

const kream = (more: Partial<AutoKream> = {}) => ({ none: false, total_sales: 40, ...more }) as AutoKream;
const poizon = (more: Partial<AutoPoizon> = {}) => ({ none: false, sales_global: 9, ...more }) as AutoPoizon;
const size = (label: string, net_margin: number, in_stock: boolean | null) => ({
  label,
  net_margin,
  in_stock,
  profitable: true,
  matched_mm: null,
  stock_qty: null,
});
/**
 * By default a product that passed and leaves net on KREAM. Whatever is given in more replaces
 * these fields whole, profit included.
 */
const paying = (no: string, net = 1000, more: Partial<AutoItem> = {}) =>
  anItem({
    no,
    status: 'pass',
    kream: kream(),
    profit: { kream: net, kream_basis: 'lowest', poizon: null },
    ...more,
  });

test('a product is compared by what it leaves and how much of it is sold', () => {
  // A bound counts as its number, "<5" as 5 and "1,000+" as 1000. Empty text is null, unknown,
  // which is not the same as the 0 of "0".
  for (const [text, count] of [
    ['<5', 5],
    ['1,000+', 1000],
    ['0', 0],
    ['', null],
  ] as const) {
    assert.equal(countIn(text), count);
  }
  const volume = { mode: 'exact', total_30d: 7, sizes: [{ size: '270', count: 7 }] } as AutoKream['vol'];
  // Amounts are rounded to whole won, 999.6 to 1000.
  assert.deepEqual(kreamPart(paying('1', 999.6, { kream: kream({ vol: volume }) })), {
    net: 1000,
    sizes_net: [],
    total_sales: 40,
    total_30d: 7,
    sizes_vol: [{ size: '270', n: 7 }],
  });
  const sizes = { mode: 'sku', sizes: [{ size: '270', global_text: '1,000+', kr_text: '<5' }] } as const;
  const bySize = anItem({
    poizon: poizon({ vol: sizes as unknown as AutoPoizon['vol'] }),
    net: {
      poizon: [size('KR 270', 500.4, false), size('', 1, true), size('KR 280', 2, null)],
      buy: 1,
      basis: 'sale',
    },
  });
  // The size without a label drops out. A size is sold_out when in_stock is false; null means
  // unknown and doesn't count as sold out. The texts per size become numbers: g is 1000 and k is
  // 5.
  assert.deepEqual(poizonPart(bySize), {
    net: null,
    sizes_net: [
      { size: 'KR 270', net: 500, sold_out: true },
      { size: 'KR 280', net: 2, sold_out: false },
    ],
    global_30d: 9,
    vol30_k: null,
    sizes_vol: [{ size: '270', g: 1000, k: 5 }],
  });
  const sample = { mode: 'sample', sizes: [{ size: '270', count: 3 }] } as const;
  const latest = poizonPart(
    anItem({ ...bySize, poizon: poizon({ vol: sample as unknown as AutoPoizon['vol'] }) }),
  );
  // Counts from a sample are kept apart in sizes_sample, so that they aren't compared with full
  // sales figures.
  assert.deepEqual([latest?.sizes_vol, latest?.sizes_sample], [undefined, [{ size: '270', g: 3 }]]);
  // Each of these alone takes a paying product out of the comparison: not on the market, no market
  // data, a word instead of a profit, or being the duplicate of another.
  const nothing: Partial<AutoItem>[] = [
    { kream: kream({ none: true }) },
    { kream: null },
    { profit: { kream: 'fee', kream_basis: 'lowest', poizon: 'fee' }, poizon: poizon() },
    { dup: '2' },
  ];
  for (const more of nothing) assert.deepEqual(entriesOf([paying('1', 1, more)]), []);
});

test('a late find has its place before what has failed', () => {
  // 700 failures alone would fill the 600 places, and the find is added behind all of them.
  const failed = Array.from({ length: 700 }, (_, at) => paying(`f${at}`, 1, { status: 'fail1' }));
  const entries = entriesOf([...failed, paying('late')]);
  assert.deepEqual([entries.length, entries[0]!.no], [600, 'late']);
});

test('of more finds than can be compared those that leave most are', () => {
  const finds = Array.from({ length: 700 }, (_, at) => paying(`${at}`, at * 100));
  const onPoizon = paying('poizon', 1, {
    poizon: poizon(),
    profit: { kream: 'fee', kream_basis: 'lowest', poizon: 299_900 },
  });
  const unpriced = paying('none', 1, {
    profit: undefined,
    net: { kream: [size('270', 1, true)], buy: 1, basis: 'sale' },
  });
  const entries = entriesOf([unpriced, ...finds, onPoizon]).map(({ no }) => no);
  // The better of the two markets decides, so 299,900 on POIZON comes before 69,900 for '699'.
  // That leaves 599 places for the finds, '699' down to '101'; the product that leaves 1 falls
  // out.
  assert.deepEqual(
    [entries.length, entries.slice(0, 3), entries.at(-1)],
    [600, ['poizon', '699', '698'], '101'],
  );
});

test('ranks follow the products, one question at a time', async () => {
  const { engine, services } = anEngine();
  const bodies: RankBody[] = [];
  let answer = (_: RankBody): unknown => ({ items: [] });
  const ask = async (_: string, path: string, body: RankBody) => {
    if (path !== PATHS.autoRank) return {};
    bodies.push(body);
    return answer(body);
  };
  services.ask = ask as typeof services.ask;
  // Rank 1 goes to whatever was sent first, so the ranks show how the question was ordered.
  const best = ({ items }: RankBody) => ({
    items: items.slice(0, 1).map(({ no }) => ({ no, rank: 1, tier: 'item', tops: [] })),
  });
  answer = best;
  const [one, other] = [paying('1'), paying('2')];
  for (const item of [one, other]) engine.records.add(item);
  // Touching a record starts the wait for a question, and the test clock has to be moved for it to
  // be sent.
  const rankedAfter = async (item: AutoItem, ms = 2000) => {
    engine.records.touch(item);
    await advance(ms);
    return engine.job.items.map(({ rk }) => rk?.rank);
  };
  // Both products are touched before the clock moves, and one question covers them. The count of
  // one further down also shows that a changed note asks nothing.
  engine.records.touch(one);
  assert.deepEqual(await rankedAfter(other), [1, undefined]);
  one.note = 'only a word';
  await rankedAfter(one);
  assert.equal(bodies.length, 1);

  answer = () => Promise.reject(new Error('offline'));
  one.profit!.kream = 2000;
  // A question that fails leaves the old ranks standing.
  assert.deepEqual(await rankedAfter(one), [1, undefined]);

  let go = () => {};
  answer = body =>
    new Promise(done => {
      // The answer is held back until the test calls go, which keeps a question open for as long
      // as needed.
      go = () => done(best(body));
    });
  await rankedAfter(one);
  one.dup = '2';
  assert.equal(bodies.length, 3);
  // The product has become a duplicate, but the change waits while the third question is open,
  // even for six seconds.
  await rankedAfter(one, 6000);
  assert.equal(bodies.length, 3, 'the last answer is still to come');
  go();
  // From here on questions are answered at once. The one that follows no longer contains '1', so
  // '2' is first and the old rank of '1' is cleared.
  answer = best;
  assert.deepEqual(await rankedAfter(one, 4000), [undefined, 1]);

  // Whoever stops a run in the meantime still learns which of its last products pay best.
  answer = body =>
    new Promise(done => {
      go = () => done(best(body));
    });
  change(engine, { running: true });
  change(engine.job, { status: 'running' });
  delete one.dup;
  await rankedAfter(one);
  engine.run.stop();
  await advance(3000);
  // The answer arrives three seconds after the stop and its rank must still reach the product.
  go();
  await advance(0);
  assert.equal(one.rk?.rank, 1);
  change(engine, { running: false });
});
