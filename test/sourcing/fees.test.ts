/*
 * Tests how fees are saved, read back and refused, and how a margin is asked of the server. The
 * calls go through the page's own interface to a practice server, and asked() hands over the
 * requests made since it was last called. That is why it is also called just to empty the record,
 * before each test and after a preparing step. Settings stay on the server from one test to the
 * next, so a test that needs a certain state sets it or reads it first.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { setTimeout } from 'node:timers/promises';
import type { FeesChange, MarginQuestion } from '../../app/contract/page.ts';
import * as cache from '../../app/src/core/local-cache.ts';
import * as store from '../../app/src/core/store.ts';
import * as fees from '../../app/src/sourcing/fees.ts';
import * as margin from '../../app/src/sourcing/margin.ts';
import { srcKeyOf } from '../../app/src/sourcing/product-keys.ts';
import { current, saveList } from '../../app/src/sourcing/single-list.ts';
import { heldStock, holdStock, sharedStockPath } from '../../app/src/sourcing/stock-hold.ts';
import { ask, asked, jw, world } from '../at-practice.ts';
import { costs, itemOf } from './item.ts';

fees.init();
margin.init({ platformOf: () => null });
beforeEach(() => void asked());

/**
 * Sound as it stands; the tests spread their one difference over it, so a refusal can be put down
 * to that difference.
 */
const change: FeesChange = {
  grade: 'L3',
  poizonMin: 15_000,
  poizonRate: '10.5',
  poizonMax: 45_000,
  basis: 'cn',
  vat: true,
};
/**
 * Holds both a null and a 0 as margins, which must reach the server as they are: a limit of
 * nothing is not the same as no limit.
 */
const rec = {
  kreamTrades: 50,
  kreamMargin: null,
  poizonBasis: 'kr',
  poizonSales: 7,
  poizonMargin: 0,
} as const;
const puts = () => asked().filter(([request]) => request.startsWith('PUT'));
const saved = async (more: Partial<FeesChange>) => {
  const { ok, settings } = await jw.feesSave({ ...change, ...more });
  assert.ok(ok);
  return settings;
};

test('saved fees take the rest from what the server knows', async () => {
  const before = (await jw.feesGet()).settings!;
  // Drops the requests of feesGet, so that puts() below sees what the save itself sent.
  asked();
  const settings = await saved({ rec, use: { kream: false, poizon: true } });
  // What the page doesn't send is kept from the server's settings. The rate of 5.5 isn't in the
  // request either: it comes with the grade L3.
  const expected = {
    ...before,
    kream_grade: 'L3',
    kream_rate: 5.5,
    poizon_rate: '10.5',
    poizon_vat_refund: true,
    kream_rec_min_trades: 50,
    kream_rec_min_margin: null,
    poizon_rec_basis: 'kr',
    poizon_rec_kr_min: 7,
    poizon_rec_min_margin: 0,
  };
  assert.deepEqual(settings, expected);
  assert.deepEqual(puts(), [['PUT /v1/settings/fees', expected]]);
  const now = await jw.feesGet();
  assert.deepEqual([now.poizonBasis, now.use], ['cn', { kream: false, poizon: true }]);

  const typed = await saved({ grade: 'CUSTOM', kreamFixed: 3000, kreamRate: '4.25' });
  assert.deepEqual(typed, { ...expected, kream_grade: 'CUSTOM', kream_fixed_fee: 3000, kream_rate: '4.25' });
  // A custom grade without its fee and rate keeps the stored ones, here 3000 and '4.25'. One
  // without the other is refused, as the last entry of REFUSED shows.
  assert.deepEqual(await saved({ grade: 'CUSTOM' }), typed);
});

test('brands are taken apart as they were typed', async () => {
  // One name more than is kept: B0 to B59 stay and B60 is dropped without an error.
  const names = Array.from({ length: 61 }, (_, at) => `B${at}`);
  // The typed text mixes plain and full-width commas, a line break, outer spaces and an empty
  // place between two commas. Three names must come out of it.
  await saved({ brands: { include: ' 나이키, 아식스，\n 푸마,, ', exclude: names.join() } });
  assert.deepEqual((await jw.feesGet()).brands, {
    include: ['나이키', '아식스', '푸마'],
    exclude: names.slice(0, 60),
  });
});

test('prices found under another way to pay are forgotten', async () => {
  const isKept = () => cache.get('lookup', 'musinsa:1') !== null;
  cache.put('lookup', 'musinsa:1', { price: 1 });
  // Saving the choice that holds already leaves the kept price alone; the change to false below is
  // what clears it.
  await saved({ payDiscount: true });
  assert.equal(isKept(), true);
  await saved({ payDiscount: false });
  assert.deepEqual([isKept(), (await jw.feesGet()).payDiscount], [false, false]);
});

/**
 * Each entry is spread over a sound change and breaks one rule. The text names the case when its
 * assertion fails.
 */
const REFUSED: [what: string, more: object][] = [
  ['a grade that there is not', { grade: 'L6' }],
  ['a rate above 100', { poizonRate: '100.5' }],
  ['a rate with five decimals', { poizonRate: '1.00001' }],
  ['a rate that is a number', { poizonRate: 10 }],
  ['a broken fee', { poizonMin: 0.5 }],
  ['no VAT choice', { vat: 'ON' }],
  ['an unknown basis', { basis: 'avg7' }],
  ['both markets off', { use: { kream: false, poizon: false } }],
  ['half a market choice', { use: { kream: true } }],
  ['brands as a list', { brands: { include: ['a'], exclude: '' } }],
  ['too many brands', { brands: { include: 'a'.repeat(2001), exclude: '' } }],
  ['a limit that is a text', { rec: { ...rec, kreamTrades: '50' } }],
  ['a limit for no market', { rec: { ...rec, poizonBasis: 'cn' } }],
  ['a custom fee without its rate', { grade: 'CUSTOM', kreamFixed: 1 }],
];

test('unsound fees are refused, whoever sends them, and change nothing', async () => {
  // Sound brands go along with each case, so there would be something to write for a save that
  // stored one part before checking the other. An entry with brands of its own replaces them.
  const brands = { include: '나이키', exclude: '' };
  for (const [what, more] of REFUSED) {
    const { ok, message } = await ask('feesSave', { ...change, brands, ...more });
    // puts() also empties the record, so a request that slipped out is blamed on the entry that
    // caused it.
    assert.deepEqual([ok, typeof message, puts()], [false, 'string', []], what);
  }
  assert.equal((await ask('feesSave', 'x')).ok, false);
});

test('without the brands the fees are still shown', async () => {
  // Fails a single time, so the tests that follow find the server whole. The brands come back as
  // null, which differs from empty lists, and the pay discount as true.
  world.server.serve('/v1/settings/sourcing', { status: 500, times: 1 });
  const { ok, brands, payDiscount } = await jw.feesGet();
  assert.deepEqual([ok, brands, payDiscount], [true, null, true]);
});

test('settings that could not be read are not written over', async () => {
  // The server answers, but with an empty object. In the second round the fees can be read and the
  // sourcing settings can't, and still no PUT may go out: both are read before either is written.
  for (const path of ['/v1/settings/fees', '/v1/settings/sourcing']) {
    world.server.serve(`GET ${path}`, { body: {}, times: 1 });
    const { ok, message } = await jw.feesSave({ ...change, grade: 'CUSTOM', payDiscount: true });
    assert.deepEqual([ok, puts()], [false, []], path);
    assert.match(message!, /응답을 읽을 수 없어요/);
  }
  world.server.serve('GET /v1/settings/fees', { body: {}, times: 1 });
  assert.equal((await jw.feesGet()).ok, false);
});

test('preferences follow only what the server has taken', async () => {
  // Differs from the basis in change, which is 'cn', so a preference written before the server's
  // answer would show.
  store.setPrefs({ poizonBasis: 'avg30' });
  const body = { error: { code: 'X', message: '저장할 수 없어요.' } };
  world.server.serve('PUT /v1/settings/fees', { status: 503, body, times: 1 });
  assert.deepEqual(await jw.feesSave(change), { ok: false, message: '저장할 수 없어요.' });
  assert.equal(store.getPrefs().poizonBasis, 'avg30');
});

// ---- the margin -----------------------------------------------------------------------------------------

const item = itemOf({
  model_no: 'DD1391-100',
  title: ' 덩크 로우 ',
  brand: '나이키',
  url: 'https://www.musinsa.com/products/1',
  thumb: 'http://image.msscdn.net/1.jpg',
  benefit_status: 'ok',
  benefit: costs(90_000),
});
/**
 * The id and the price of 90,000 match the item above. A sales figure of -1 stands for none and
 * reaches the server as null.
 */
const question: MarginQuestion = {
  id: 'a1',
  buy: 90_000,
  kream: 120_000,
  poizon: null,
  kTrades: 1204,
  pSales: -1,
};

test('the server counts the margin, and hears of a product whose price comes from its mall', async () => {
  saveList([item]);
  const { result } = await jw.feesPreview(question);
  assert.ok(result!.kream!.net_margin > 0);
  // The title loses its outer spaces, and the picture with an http address is sent as an empty
  // text.
  const candidate = {
    model_no: 'DD1391-100',
    name: '덩크 로우',
    brand: '나이키',
    shop: 'musinsa',
    url: item.url,
    thumb: '',
    kream_trades: 1204,
    poizon_sales: null,
  };
  const body = { buy_price: 90_000, kream_sell_price: 120_000, candidate };
  assert.deepEqual(asked(), [['POST /v1/settings/fees/preview', body]]);

  // Each of these alone keeps the product out of the request: another id, a price typed by hand,
  // benefits that weren't read, or a total of 92,000 where the question says 90,000. A differing
  // own_model does so too, unless one of the cases in stillOne explains it.
  const others: object[] = [
    { id: 'b2' },
    { model_no: 'kream-123' },
    { price_manual: 90_000 },
    { benefit_status: 'blocked' },
    { benefit: costs(92_000) },
    { sold_out: { sizes: ['270'], isAll: true } },
    { own_model: 'CT8532-148' },
    { own_model: 'CT8532-148', picks: { kream: { v: '7', s: 'mine', once: true } } },
  ];
  // The candidate goes along when the mall's own number is empty, when it is one of several
  // choices that include the item's number, or when the user's pick is not for once.
  const stillOne: object[] = [
    { own_model: '' },
    { own_model: 'CT8532-148', model_choices: ['CT8532-148', item.model_no] },
    { own_model: 'CT8532-148', picks: { kream: { v: '7', s: 'mine' } } },
  ];
  for (const other of [...others, ...stillOne]) {
    saveList([{ ...item, ...other }]);
    await jw.feesPreview(question);
    const isOne = 'candidate' in (asked()[0]![1] as object);
    // includes compares by identity, which holds because both lists are spread into the loop
    // without copying their objects.
    assert.equal(isOne, stillOne.includes(other), JSON.stringify(other));
  }
});

test('whether anything is left may be told after the prices: the margin is there before, the find is not', async () => {
  for (const qty of [0, 3]) {
    // The quantity is part of the address, so the second round asks for a stock of its own and
    // doesn't meet the first one's.
    const url = `https://www.ssg.com/item/itemView.ssg?itemId=100000000000${qty}`;
    const body = { stock: { sizes: [{ size: '270', qty }] } };
    // The delay keeps the stock unknown while the margin is asked for, so the first request must
    // leave without a candidate.
    world.server.serve(`GET ${sharedStockPath(srcKeyOf(url)!)}`, { body, delay: 300 });
    saveList([{ ...item, url }]);
    const [held] = current();
    holdStock(held!, srcKeyOf(url)!);
    assert.ok((await jw.feesPreview(question)).ok);
    await heldStock(held!);
    // Leaves time for a second request after the stock is known, and for a wrong one to show
    // itself when the quantity is 0.
    await setTimeout(100);
    const offers = asked().flatMap(([request, sent]) =>
      request.startsWith('POST') ? ['candidate' in (sent as object)] : [],
    );
    // With 3 left there are two requests, the later with the candidate; with 0 left the first
    // stays alone.
    assert.deepEqual(offers, qty ? [false, true] : [false]);
  }
});

test('nothing to compare, nothing to ask', async () => {
  // The price paid must be a whole number above 0. A null for KREAM leaves no market price at all,
  // as the question has none for POIZON, and 100,000,001 is too high.
  for (const more of [{ buy: 0 }, { buy: 1.5 }, { kream: null }, { kream: 100_000_001 }])
    assert.equal((await jw.feesPreview({ ...question, ...more })).ok, false);
  assert.equal((await ask('feesPreview', null)).ok, false);
  assert.deepEqual(asked(), []);
});
