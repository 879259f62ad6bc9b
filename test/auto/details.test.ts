/** What the page opens of a product on demand. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { AutoItem, AutoKream, AutoPoizon } from '../../app/contract/page.ts';
import { PATHS } from '../../app/contract/server.ts';
import { kreamEntries, poizonEntries, poizonSystem } from '../../app/src/market/size-entries.ts';
import { anItem } from './a-product.ts';
import { anEngine } from './an-engine.ts';

const OFFERS = [{ size: '270', fast: 150_000, f95: null, normal: 140_000, overseas: null, bid: null }];
const LOWEST = [{ size: '270', price: 140_000 }];
const SHOWN = [{ size: '270', price: 170_000 }];
const SALES = [{ size: '270', sales: '1,000+', local: '<5' }];
const ROW = { size: '270', price: 150_000, when: '26/03/02', fast: true };
const URL = 'https://kream.co.kr/products/7';
const VOLUME = { mode: 'exact', total_30d: 1, sizes: [] };

const withDetails = (more: Partial<AutoItem> = {}) => {
  const made = anEngine();
  const { engine, services } = made;
  const did: string[] = [];
  /** In place of what a reader gives. */
  const instead: Record<string, unknown> = {};
  const reader =
    (name: string, found: object) =>
    async (...args: unknown[]) => {
      const pick = args.map(arg => (arg as { pick?: string } | null)?.pick).find(Boolean);
      did.push(pick ? `${name} ${pick}` : name);
      return instead[name] ?? { ok: true, ...found };
    };
  const data = { lowest_sizes: LOWEST, delivery_sizes: OFFERS };
  Object.assign(services.market, {
    kreamEntries,
    poizonEntries,
    poizonSystem,
    isPseudo: (model: string) => model.startsWith('KREAM-'),
    kreamUrlOf: () => null,
    kream: reader('kream', { data, product_url: URL, noShare: false }),
    kreamTrades: reader('trades', { rows: [{ size: '270', price: 1, date: '26/03/02', fast: false }] }),
    kreamHistory: reader('history', { rows: [ROW], ended: true, last: [ROW] }),
    shownSizes: reader('shown', { sizes: SHOWN, size_sales: SALES, spu: '70' }),
    shareShown: () => void did.push('share shown'),
    putSingleCache: async (key: string) => void did.push(`keep ${key}`),
  });
  Object.assign(services, {
    picks: { pickKeyOf: (name: string, value: string) => `${name}.${value}` },
    cache: {
      get: () => null,
      put: (kind: string, key: string) => void did.push(`${kind} ${key}`),
      drop: () => {},
    },
    ask: async (_: string, path: string, body?: { model_no?: string }) => {
      if (path === PATHS.sizeVolume) did.push(`count ${body!.model_no ?? ''}`.trim());
      return made.answers[path]?.() ?? VOLUME;
    },
  });
  Object.assign(engine.stage1, { shared: async () => null, share: () => void did.push('share') });
  const item = anItem({ model_no: 'DD1391-100', status: 'pass', buy: 100_000, ...more });
  engine.records.add(item);
  return { ...made, item, did, instead };
};
const onKream = (more: Partial<AutoKream> = {}) =>
  ({ none: false, match: null, url: URL, ...more }) as AutoKream;
const onPoizon = (more: Partial<AutoPoizon> = {}) => ({ none: false, match: null, ...more }) as AutoPoizon;

test('each is taken from where it is cheapest, and told to whom it may help', async () => {
  const pick = { picks: { kream: { v: '7', s: 'mine' }, poizon: { v: '70', s: 'mine' } } };
  const known = { kream: { lowest_sizes: LOWEST, delivery_sizes: OFFERS } };
  type Kind = Parameters<ReturnType<typeof anEngine>['engine']['details']['fetch']>[1];
  const cases: [what: string, kind: Kind, more: Partial<AutoItem>, held: object | null, did: string[]][] = [
    ['KREAM was read by others', 'low', {}, known, []],
    ['and by nobody', 'low', {}, {}, ['kream', 'keep DD1391-100']],
    ['another listing was chosen', 'low', pick, known, ['kream 7', 'keep kream.7']],
    ['POIZON', 'cn', {}, null, ['shown', 'share shown', 'share', 'count DD1391-100']],
    ['a chosen listing there', 'cn', pick, null, ['shown 70', 'count']],
    ['trades', 'trades', { kream: onKream() }, null, ['trades', 'share']],
    ['volumes', 'vol', { kream: onKream() }, null, ['history', 'count DD1391-100', 'volume k:7']],
    ['latest trades by size alone', 'vol', { kream: onKream({ vol: VOLUME as never }) }, null, ['history']],
    ['others have counted', 'vol', { poizon: onPoizon({ size_sales: SALES, xs: true }) }, null, ['count']],
  ];
  for (const [what, kind, more, held, steps] of cases) {
    const { engine, answers, did } = withDetails(more);
    if (held) answers[`${PATHS.marketCache}DD1391-100`] = () => held;
    assert.deepEqual(await engine.details.fetch('1', kind), { ok: true }, what);
    assert.deepEqual(did, steps, what);
  }
});

test('what was read for another model is dropped, and one product at a time is read', async () => {
  const { engine, item, services } = withDetails({ net: { buy: 100_000, basis: 'sale' } });
  let go = () => {};
  const found = { ok: true, data: { lowest_sizes: LOWEST, delivery_sizes: OFFERS }, product_url: URL };
  const kream = () =>
    new Promise(done => {
      go = () => done(found);
    });
  Object.assign(services.market, { kream });
  const reading = engine.details.fetch('1', 'low');
  assert.match((await engine.details.fetch('1', 'low')).message!, /이미/);
  await new Promise(setImmediate);
  item.model_no = 'CW2288-111';
  go();
  assert.match((await reading).message!, /다른 모델번호/);
  assert.deepEqual([item.kream, item.net?.buy], [undefined, 100_000]);

  const next = engine.details.fetch('1', 'low');
  await new Promise(setImmediate);
  go();
  assert.ok((await next).ok);
  assert.deepEqual([item.kream!.lowest_sizes, item.net], [LOWEST, undefined]);
});

test('the user hears why something could not be read', async () => {
  const failed = withDetails({ kream: onKream(), poizon: onPoizon({ size_sales: SALES }) });
  failed.instead.history = { error: 'blocked' };
  failed.answers[PATHS.sizeVolume] = () => {
    throw new Error('offline');
  };
  assert.match((await failed.engine.details.fetch('1', 'vol')).message!, /^POIZON 거래량.* KREAM이 접근/);

  const closed = withDetails({ poizon: onPoizon({ bid_closed: true }) });
  assert.match((await closed.engine.details.fetch('1', 'cn')).message!, /입찰/);
  assert.deepEqual(closed.did, []);
  closed.item.poizon!.spu = '70';
  assert.ok((await closed.engine.details.fetch('1', 'cn')).ok);

  const nameless = withDetails({ model_no: null });
  assert.match((await nameless.engine.details.fetch('1', 'net')).message!, /모델번호/);
});

test('margins by size belong to the price that they were reckoned with', async () => {
  const { engine, item } = withDetails({ kream: onKream({ delivery_sizes: OFFERS }) });
  const sizes = [{ size: '270', net_margin: 5 }];
  engine.sizes.judge = async () => ({ pass: true, notify: false, sizes }) as never;
  assert.ok((await engine.details.fetch('1', 'net')).ok);
  assert.deepEqual(item.net, { kream: sizes, buy: 100_000, basis: 'sale' });
  delete item.net;
  engine.sizes.judge = async () => {
    item.buy = 90_000;
    return { pass: true, notify: false, sizes } as never;
  };
  await engine.details.net(item);
  assert.equal(item.net, undefined);
});
