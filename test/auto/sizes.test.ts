import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { AutoItem, AutoKream, AutoPoizon } from '../../app/contract/page.ts';
import {
  type FeesPreviewBody,
  PATHS,
  type PermitAnswer,
  type VerdictSize,
} from '../../app/contract/server.ts';
import type { Stage2Sizes } from '../../app/src/auto/parts.ts';
import { makeSizes, pricesOf, sizeKey, unknownProfitable } from '../../app/src/auto/sizes.ts';
import { advance } from '../../app/src/core/clock.ts';
import { ServerError } from '../../app/src/core/server-request.ts';
import type { SizesRead } from '../../app/src/market/read-sizes.ts';
import { anEngine } from './an-engine.ts';

const kream = (lowest: number | null, instant: number | null = null) => ({ lowest, instant }) as AutoKream;
const poizon = (avg_30d: number | null, cn_price: number | null = null) =>
  ({ avg_30d, cn_price }) as AutoPoizon;
const anItem = (more: Partial<AutoItem> = {}): AutoItem => ({
  no: '1',
  url_i: 0,
  status: 'stage1',
  at: '',
  model_no: 'DD1391-100',
  buy: 100_000,
  ...more,
});

// ---- the rules ------------------------------------------------------------------------------------------

test('sizes of malls and markets meet whatever they are written with', () => {
  for (const size of ['270', '270mm', 'KR 270']) assert.equal(sizeKey(size), 'n270');
  assert.equal(sizeKey('EU 42.5'), 'n42.5');
  assert.equal(sizeKey(' xl '), 'XL');

  const size = (more: Partial<VerdictSize>): VerdictSize => ({
    net_margin: 20_000,
    profitable: true,
    matched_mm: null,
    stock_qty: null,
    in_stock: null,
    ...more,
  });
  const sizes = [
    size({ label: 'EU 41', matched_mm: 265 }),
    size({ size: 'KR 270' }),
    size({ size: '275', profitable: false }),
    size({ size: '280', stock_qty: 3 }),
    size({ size: '285', in_stock: false }),
  ];
  const stock = ['260', '265', '270mm', '275', '280', '285'].map(size => ({ size, qty: null, avail: true }));
  const verdicts = { kream: { pass: true, notify: true, sizes } };
  assert.deepEqual(unknownProfitable(verdicts, stock), ['265', '270mm']);
  assert.deepEqual(unknownProfitable(verdicts, [{ size: '270', qty: 2, avail: true }]), []);
  assert.deepEqual(unknownProfitable(verdicts, null), []);
});

test('each market is reckoned with the price that stands for it', () => {
  const stock = [
    { size: '270', qty: 1, avail: true, add: 10_000 },
    { size: '275', qty: 1, avail: true, add: 15_000 },
  ];
  const table: [item: Partial<AutoItem>, basis: 'avg30' | 'cn', prices: object | null][] = [
    [{ kream: kream(150_000, 140_000) }, 'avg30', { buy: 100_000, kream: 150_000, poizon: null }],
    [{ kream: kream(null, 140_000) }, 'avg30', { buy: 100_000, kream: 140_000, poizon: null }],
    [{ poizon: poizon(160_000, 170_000) }, 'cn', { buy: 100_000, kream: null, poizon: 170_000 }],
    [{ poizon: poizon(160_000) }, 'cn', { buy: 100_000, kream: null, poizon: 160_000 }],
    [{ poizon: poizon(null, 170_000) }, 'avg30', null],
    [{ poizon: { ...poizon(160_000), unpriced: true } }, 'cn', null],
    [
      { poizon: { ...poizon(160_000), unpriced: true } },
      'avg30',
      { buy: 100_000, kream: null, poizon: 160_000 },
    ],
    [{ poizon: { ...poizon(160_000, 170_000), bid_closed: true } }, 'cn', null],
    [{ kream: kream(150_000), stock }, 'avg30', { buy: 110_000, kream: 150_000, poizon: null }],
    [{ kream: kream(150_000), buy: null }, 'avg30', null],
  ];
  for (const [item, basis, prices] of table) assert.deepEqual(pricesOf(anItem(item), basis), prices);
});

// ---- one price a market ---------------------------------------------------------------------------------

const anOffice = () => {
  const made = anEngine();
  const { engine, services } = made;
  const asked: { path: string; method: string; body?: unknown }[] = [];
  const answers: Record<string, (body: never) => unknown> = {};
  services.ask = (async (method: string, path: string, body?: unknown) => {
    asked.push({ method, path, body });
    return answers[path]?.(body as never) ?? {};
  }) as typeof services.ask;
  Object.assign(services.market, { isPseudo: (model: string) => model.startsWith('KREAM-') });
  return { ...made, engine, sizes: makeSizes(engine), calls: asked, office: answers };
};

const margins = ({ kream_sell_price, poizon_sell_price, buy_price }: FeesPreviewBody) => ({
  ...(kream_sell_price && { kream: { ready: true, net_margin: kream_sell_price - buy_price } }),
  ...(poizon_sell_price && { poizon: { ready: false, net_margin: 0 } }),
});

test('a margin is asked for once, and only while it belongs to the product', async () => {
  const { sizes, calls, office, prefs, engine } = anOffice();
  Object.assign(prefs, { poizonBasis: 'cn' });
  office[PATHS.feesPreview] = margins;
  const item = anItem({ kream: kream(150_000), poizon: poizon(160_000), buy_basis: 'benefit' });
  await sizes.profit(item);
  const profit = { kream: 50_000, kream_basis: 'lowest', poizon: 'fee', poizon_alt: true };
  assert.deepEqual(item.profit, profit);
  assert.partialDeepStrictEqual(calls[0]?.body, { candidate: { model_no: 'DD1391-100', shop: 'musinsa' } });
  await sizes.profit(anItem({ ...item, no: '2' }));
  assert.equal(calls.length, 1, 'the same prices');
  engine.fees = { ...engine.fees! };
  await sizes.profit(item);
  assert.equal(calls.length, 2, 'other fees');

  const closed = anItem({ kream: kream(130_000), buy_basis: 'benefit' });
  await sizes.profit(closed);
  closed.poizon = { ...poizon(160_000), bid_closed: true, sales_global: 137 };
  await sizes.profit(closed);
  assert.equal(closed.profit?.poizon, null);
  assert.partialDeepStrictEqual(calls.at(-1)?.body, { candidate: { poizon_sales: 137 } });

  const changes: Partial<AutoItem>[] = [
    { model_no: 'CW2288-111' },
    { buy: 90_000 },
    { picks: { kream: { v: '7', s: 'shared' } } },
    { poizon: poizon(170_000) },
    { stock: [{ size: '270', qty: 3, avail: true, add: 5000 }] },
  ];
  for (const change of changes) {
    const late = anItem({ kream: kream(140_000), poizon: poizon(150_000) });
    const reckoning = sizes.profit(late);
    Object.assign(late, change);
    await reckoning;
    assert.equal(late.profit, undefined, JSON.stringify(change));
  }
});

test('a price that POIZON was too busy to tell is that of its cheapest size, once those are read', async () => {
  const { sizes, office, prefs } = anOffice();
  Object.assign(prefs, { poizonBasis: 'cn' });
  office[PATHS.feesPreview] = ({ buy_price, poizon_sell_price }: FeesPreviewBody) => ({
    poizon: { ready: true, net_margin: poizon_sell_price! - buy_price },
  });
  const item = anItem({ poizon: { ...poizon(160_000), unpriced: true } });
  await sizes.profit(item);
  assert.deepEqual([item.profit], [undefined]);
  item.poizon!.cn_sizes = [150_000, null, 140_000].map((price, at) => ({ size: `${260 + at}`, price }));
  await sizes.profit(item);
  const { cn_price, unpriced } = item.poizon!;
  assert.deepEqual([cn_price, unpriced, item.profit?.poizon], [140_000, undefined, 40_000]);
});

test('a server with too many questions is asked again, twice at most', async () => {
  const { sizes, calls, office, engine } = anOffice();
  const item = anItem({ kream: kream(150_000) });
  let refusals = 2;
  office[PATHS.feesPreview] = body => {
    if (refusals-- > 0) throw new ServerError(429, 'BUSY', '요청이 너무 많아요.');
    return margins(body);
  };
  const patient = sizes.profit(item);
  await advance(2900);
  assert.equal(calls.length, 1);
  await advance(6200);
  await patient;
  assert.equal(calls.length, 3);
  assert.equal(item.profit?.kream, 50_000);

  refusals = 9;
  const other = anItem({ kream: kream(170_000) });
  const vain = sizes.profit(other);
  await advance(9100);
  await vain;
  assert.equal(calls.length, 6);
  assert.equal(other.profit, undefined);
  assert.match(engine.job.log.at(-1)!.text, /DD1391-100: .*요청이 너무 많아요/);
});

// ---- other fees -----------------------------------------------------------------------------------------

test('after a change of the fees all amounts are reckoned anew, the finds first, and no verdict with them', async () => {
  const { engine, sizes, calls, office, services, told } = anOffice();
  Object.assign(engine, { sizes });
  Object.assign(services.market, { poizonSystem: () => 'KR' });
  let fee = 0;
  let isAway = true;
  const left = (sell: number) => sell - 100_000 - fee;
  office[PATHS.feesPreview] = ({ kream_sell_price }: FeesPreviewBody) => {
    if (isAway) throw new ServerError(0, 'NETWORK', '서버에 연결할 수 없어요.');
    return { kream: { ready: true, net_margin: left(kream_sell_price!) } };
  };
  const row = (more: Partial<VerdictSize>): VerdictSize => ({
    net_margin: left(more.sell!),
    profitable: true,
    matched_mm: 270,
    stock_qty: 1,
    in_stock: true,
    ...more,
  });
  // By the new fees neither of them would pass.
  const judged = (rows: VerdictSize[]) => ({ pass: false, notify: false, sizes: rows.map(row) });
  office[PATHS.autoSizesKream] = ({ sizes }: { sizes: { size: string; fast: { price: number } }[] }) =>
    judged(sizes.map(({ size, fast }) => row({ size, sell: fast.price, profitable: false })));
  office[PATHS.autoSizesPoizon] = ({ sizes }: { sizes: { label: string; bid: number }[] }) =>
    judged(sizes.map(({ label, bid }) => row({ label, sell: bid, profitable: false })));

  const aFind = (no: string, status: AutoItem['status'], sell: number) => {
    const rows = {
      kream: [row({ size: '270', sell, fast: true }), row({ size: '280', sell: sell + 9000, fast: true })],
      poizon: [row({ label: 'KR 270', sell: sell + 5000 })],
    };
    const verdict = { pass: true, notify: true };
    return anItem({
      no,
      status,
      buy_basis: 'benefit',
      kream: kream(sell),
      profit: { kream: left(sell), kream_basis: 'lowest', poizon: null },
      net: { ...structuredClone(rows), buy: 100_000, basis: 'benefit' },
      stage2: { kream: { ...verdict, sizes: rows.kream }, poizon: { ...verdict, sizes: rows.poizon } },
    });
  };
  const poor = aFind('1', 'fail2', 110_000);
  const find = aFind('2', 'pass', 150_000);
  const other = aFind('3', 'pass', 160_000);
  for (const item of [poor, find, other, anItem({ no: '4', status: 'wait' })]) engine.records.add(item);
  const amounts = ({ profit, net, stage2 }: AutoItem) => [
    profit!.kream,
    ...[net!, { kream: stage2!.kream!.sizes, poizon: stage2!.poizon!.sizes }].map(({ kream, poizon }) =>
      [...kream!, ...poizon!].map(({ net_margin }) => net_margin),
    ),
  ];
  const amountsBy = (sell: number) => {
    const bySize = [left(sell), left(sell + 9000), left(sell + 5000)];
    return [left(sell), bySize, bySize];
  };

  fee = 3000;
  void engine.renewal.begin();
  await advance(20_000);
  assert.equal(find.profit!.kream, 50_000, 'no part of it before the server is there');
  isAway = false;
  // Its user logs out, and comes back to what is left to do.
  await advance(10_700);
  assert.deepEqual(amounts(find), amountsBy(150_000));
  assert.equal(poor.profit!.kream, 10_000, 'after the finds');
  engine.records.hide();
  await advance(60_000);
  assert.equal(poor.profit!.kream, 10_000);
  fee = 4000;
  engine.records.load();
  const asked = calls.length;
  // Whoever saves once more in the middle of it begins anew: nothing is asked twice side by side.
  await advance(200);
  void engine.renewal.begin();
  await advance(10_000);
  const items = engine.records.listItems();
  assert.deepEqual(items.slice(0, 3).map(amounts), [110_000, 150_000, 160_000].map(amountsBy));
  assert.equal(calls.slice(asked).filter(({ path }) => path === PATHS.feesPreview).length, 3);

  assert.ok(
    calls.every(({ body }) => !(body as FeesPreviewBody | undefined)?.candidate),
    'nobody has looked',
  );
  for (const { status, stage2 } of items.slice(1, 3)) {
    assert.deepEqual([status, stage2!.kream!.pass, stage2!.kream!.notify], ['pass', true, true]);
    assert.ok(stage2!.kream!.sizes.every(({ profitable }) => profitable));
  }
  assert.ok(told.some(item => item.no === '1' && 'profit' in item && item.profit!.kream === 6000));
  assert.equal(engine.job.aged, false);
});

// ---- prices by size -------------------------------------------------------------------------------------

const ENTRIES = [{ size: '270', normal: { price: 150_000 } }];
const PATH = `${PATHS.sizeCache}DD1391-100`;

const aReader = (answer: SizesRead, permit: Partial<PermitAnswer> = {}) => {
  const made = anOffice();
  const steps: string[] = [];
  made.engine.settings.readSizes = async market => {
    steps.push(`read ${market}`);
    return answer;
  };
  const allowed = { allowed: true, ...permit };
  Object.assign(made.engine, {
    pacing: {
      permit: async () => allowed,
      untilFree: (_: string, read: () => unknown) => read(),
      waitTurn: async () => void steps.push('turn'),
      markTurn: () => void steps.push('mark'),
      report: async (_: string, kind: string) => void steps.push(kind),
      platformOff: (_: string, text: string) => void steps.push(text),
    },
  });
  return { ...made, steps };
};

test('prices by size are read in turn, and shared unless the listing was chosen', async () => {
  const found = { ok: true as const, sizes: ENTRIES };
  const one = aReader(found);
  assert.deepEqual(await one.sizes.read('kream', 'DD1391-100', null), {
    sizes: ENTRIES,
    available_systems: [],
  });
  assert.deepEqual(one.steps, ['turn', 'read kream', 'mark']);
  assert.deepEqual(one.calls, [{ method: 'PUT', path: PATH, body: { kream: { sizes: ENTRIES } } }]);

  const known = aReader(found, { shared: true });
  known.office[PATH] = () => ({ kream: { sizes: ENTRIES } });
  assert.deepEqual((await known.sizes.read('kream', 'DD1391-100', null))?.available_systems, []);
  assert.deepEqual(known.steps, []);
  await known.sizes.read('kream', 'DD1391-100', { match: 'user' });
  assert.deepEqual(known.steps, ['turn', 'read kream', 'mark']);
  assert.equal(known.calls.length, 1, 'neither taken from others nor given to them');
});

test('sizes that cannot be read are none, and whoever must know hears why', async () => {
  const cases: [answer: SizesRead, permit: Partial<PermitAnswer>, told: RegExp | null][] = [
    [{ ok: true, sizes: [] }, {}, null],
    [{ error: 'fail' }, {}, null],
    [{ error: 'blocked' }, {}, /captcha/],
    [{ error: 'not_logged_in' }, {}, /login_required/],
    [{ error: 'fail' }, { allowed: false, retry_after_s: 130 }, /^잠시 멈춤 중이에요\(약 3분/],
  ];
  for (const [answer, permit, told] of cases) {
    const { sizes, steps } = aReader(answer, permit);
    assert.equal(await sizes.read('kream', 'DD1391-100', null), null);
    if (told) assert.match(steps.at(-1)!, told);
    else assert.equal(steps.at(-1), 'mark');
  }
  const off = aReader({ ok: true, sizes: ENTRIES });
  off.engine.job.off.kream = '쉼';
  assert.equal(await off.sizes.read('kream', 'DD1391-100', null), null);
  assert.deepEqual(off.steps, []);
});

test('the server judges each size with the stock of the mall', async () => {
  const { sizes, calls, office } = anOffice();
  office[PATHS.autoSizesPoizon] = office[PATHS.autoSizesKream] = () => ({ pass: false, sizes: [] });
  const found: Stage2Sizes = { sizes: [{ label: 'KR 270', bid: 150_000 }], available_systems: [] };
  const given = { buy: 100_000, stage1: { sales_30d_global: 30 }, sizes: found, cardOk: true };
  const stock = [{ size: '270', qty: 2, avail: true, colors: [{ c: '블랙', q: 2 }] }];
  await sizes.judge('poizon', 'DD1391-100', { ...given, stock });
  await sizes.judge('kream', 'DD1391-100', { ...given, stock: null });
  assert.deepEqual(
    calls.map(({ path }) => path),
    [PATHS.autoSizesPoizon, PATHS.autoSizesKream],
  );
  assert.deepEqual(calls[0]?.body, {
    model_no: 'DD1391-100',
    max_benefit_price: 100_000,
    sales_30d_global: 30,
    sales_30d_kr: null,
    buy_stock: [{ size: '270', qty: 2, colors: [{ c: '블랙', q: 2 }] }],
    available_systems: [],
    size_system: null,
    sizes: found.sizes,
  });
  assert.partialDeepStrictEqual(calls[1]?.body, { buy_stock: null, card_ok: true, total_sales: null });
  // Something else than a verdict is none.
  office[PATHS.autoSizesKream] = () => ({});
  await assert.rejects(sizes.judge('kream', 'DD1391-100', { ...given, stock }));
});
