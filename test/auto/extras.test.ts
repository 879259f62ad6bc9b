import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { AutoItem, AutoKream, AutoPoizon } from '../../app/contract/page.ts';
import { isStillWorth } from '../../app/src/auto/before-alert.ts';
import { addExtras } from '../../app/src/auto/extras.ts';
import type { Judged, Stage1 } from '../../app/src/auto/parts.ts';
import { makeStock } from '../../app/src/auto/stock.ts';
import { advance } from '../../app/src/core/clock.ts';
import { helper } from '../../app/src/mall/index.ts';
import { anItem, aProduct } from './a-product.ts';
import { anEngine } from './an-engine.ts';

const SALES = [{ size: '270', sales: '30', local: '<5' }];
const PRICES = [{ size: '270', price: 150_000 }];
const VOLUME = { mode: 'none', total_30d: 0, sizes: [] } as const;
const TRADES = [{ size: '270', price: 150_000, date: '3일 전', fast: false }];

const withItem = (more: Partial<AutoItem>) => {
  const made = anEngine();
  const { engine, services } = made;
  const item: AutoItem = { no: '1', url_i: 0, status: 'stage2', at: '', model_no: 'DD1391-100', ...more };
  engine.records.add(item);
  Object.assign(engine, { pacing: { breakGate: async () => {} } });
  const steps: string[] = [];
  const poizonSizes = async () => {
    steps.push('market');
    return { ok: true, sizes: PRICES, size_sales: SALES };
  };
  Object.assign(services.market, { poizonSizes, kreamUrlOf: () => 'https://kream.co.kr/products/1' });
  Object.assign(engine.stage1, {
    shared: async () => null,
    share: () => void steps.push('share'),
    putGroup: () => void steps.push('group'),
  });
  engine.details.poizonVolume = async () => void steps.push('volume');
  return { ...made, item, steps };
};

test('what the first look did not bring is taken from others before the market is read', async () => {
  const known = { trades: null, url: null } as AutoKream;
  const kream = withItem({ kream: known });
  Object.assign(kream.engine.stage1, { shared: async () => ({ trades: TRADES, vol: VOLUME }) });
  await addExtras(kream.engine, 'kream', kream.item, {});
  assert.deepEqual(kream.item.kream, { trades: TRADES, vol: VOLUME, url: 'https://kream.co.kr/products/1' });

  const poizon = { cn_sizes: null, size_sales: null, spu: '7' } as AutoPoizon;
  const read = withItem({ poizon: { ...poizon } });
  const stage1: Stage1 = {};
  await addExtras(read.engine, 'poizon', read.item, stage1);
  assert.deepEqual(read.steps, ['market', 'group', 'share', 'volume']);
  assert.partialDeepStrictEqual(read.item.poizon, { cn_sizes: PRICES, size_sales: SALES, xs: false });
  assert.deepEqual(stage1.cn_sizes, PRICES);

  const others = withItem({ poizon: { ...poizon } });
  Object.assign(others.engine.stage1, { shared: async () => ({ cn_sizes: PRICES, size_sales: SALES }) });
  await addExtras(others.engine, 'poizon', others.item, {});
  assert.deepEqual(others.steps, ['volume']);
  assert.equal(others.item.poizon?.xs, true);

  const late = withItem({ kream: { ...known, trades: null } });
  Object.assign(late.engine.stage1, {
    shared: async () => {
      late.item.model_no = 'CW2288-111';
      return { trades: TRADES };
    },
  });
  await addExtras(late.engine, 'kream', late.item, {});
  assert.equal(late.item.kream?.trades, null, 'the trades of another model');
});

test("a product of SSG is looked at through the user's own browser before he is told", async () => {
  const page = (qty: number) => ({
    title: '덩크',
    h1: '',
    prices: ['129,000'],
    benefit: [],
    brand: '나이키',
    options: [],
    seller: [],
    texts: [],
    stock: [['270', '', qty]],
  });
  const cases: [no: string, qty: number, total: number, buy: number, notify: boolean][] = [
    ['1000000000001', 2, 95_000, 95_000, true],
    ['1000000000002', 2, 400_000, 100_000, true],
    ['1000000000003', 0, 95_000, 95_000, false],
  ];
  for (const [no, qty, total, buy, notify] of cases) {
    helper.useBridge({ connected: () => true, read: async () => ({ ok: true, data: page(qty) }) });
    const { engine } = anEngine();
    const item: AutoItem = {
      no,
      url_i: 0,
      platform: 'ssg',
      status: 'pass',
      at: '',
      model_no: 'DD1391-100',
      notify: true,
      buy: 100_000,
      stage2: { kream: { pass: true, notify: true, sizes: [] } },
    };
    engine.records.add(item);
    const judgement = { benefit: { total, lines: [] } };
    Object.assign(engine.pages, { keep: () => {}, judge: async () => judgement });
    engine.stock = makeStock(engine);
    engine.pipeline.judged.put(item, 'kream', {
      buy: 100_000,
      stage1: {},
      cardOk: true,
    } as unknown as Judged);
    let judgedWith = 0;
    engine.sizes.judge = async (_, __, given) => {
      judgedWith = given.buy;
      return { pass: true, notify: given.stock?.[0]?.qty !== 0, sizes: [] };
    };
    assert.equal(await isStillWorth(engine, item), notify);
    assert.deepEqual([item.buy, judgedWith, item.notify], [buy, buy, notify]);
    // The helper reads a page of SSG every 20 seconds at most.
    await advance(20_000);
  }
});

test('a product that the user has looked up himself is not asked for its stock again', async () => {
  const sizes = [{ size: '270', qty: 3, avail: true }];
  const { engine, did } = aProduct({ cache: { 'stock musinsa:1:1': { sizes } } });
  assert.deepEqual(await makeStock(engine).read(anItem({}), [], true), sizes);
  assert.deepEqual(did, []);
});
