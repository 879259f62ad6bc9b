import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { AutoItem, OptionRow, StockRow } from '../../app/contract/page.ts';
import { type ColourModelsAnswer, PATHS } from '../../app/contract/server.ts';
import type { MallPage, PageMemo, Services } from '../../app/src/auto/parts.ts';
import { makeSplits, ownPriceOf } from '../../app/src/auto/splits.ts';
import { makeStock, ownSizes } from '../../app/src/auto/stock.ts';
import { Unanswered } from '../../app/src/auto/stops.ts';
import type { BundleMember } from '../../app/src/mall/index.ts';
import { anEngine } from './an-engine.ts';

const anItem = (more: Partial<AutoItem> = {}): AutoItem => ({
  no: '1',
  url_i: 0,
  status: 'wait',
  at: '',
  ...more,
});

const aPage = (more: Partial<MallPage> = {}): PageMemo => ({
  at: 0,
  j: null,
  r: {
    ok: true,
    ms: 0,
    url: '',
    name: '',
    brand_name: '',
    sale: 100_000,
    shown: [],
    texts: [],
    rows: [],
    seller: [],
    pays: [],
    options: [],
    thumb: '',
    login_needed: false,
    text: '',
    deal: [],
    marks: [],
    media: { imgs: [], frames: [] },
    ...more,
  } as MallPage,
});

const aSplitter = (parent: Partial<AutoItem> = {}) => {
  const made = anEngine();
  const { engine } = made;
  engine.splits = makeSplits(engine);
  const pages = new Map<string, PageMemo>();
  Object.assign(engine.pages, { keep: ({ no }: AutoItem, page: PageMemo) => void pages.set(no, page) });
  engine.lists.refresh = (item, card) => {
    engine.records.reset(item);
    if (card) item.card = card;
  };
  const item: AutoItem = {
    no: '77',
    url_i: 2,
    platform: 'lotteon',
    status: 'reading',
    at: '',
    name: '덩크',
    price: 100_000,
    ...parent,
  };
  engine.records.add(item);
  const kids = () => engine.job.items.filter(one => one !== item);
  return { ...made, item, kept: pages, kids, splits: engine.splits };
};

// ---- bundles and models ---------------------------------------------------------------------------------

test('the price of a model on a page with several', () => {
  const deal_items = [
    { name: '덩크 DD1391-100', price: 89_000 },
    { name: '덩크 DD1391 100 특가', price: 79_000 },
    { name: '530 MR530KA', price: null },
  ];
  const options = ['[상품1] mr530ka (99,000원)', 'CW2288-111 (100,000원)', 'FB9149-101 (+10,000원)'];
  const table: [model: string, price: number | null][] = [
    ['DD1391-100', 79_000],
    ['MR530KA', 99_000],
    ['CW2288-111', null],
    ['FB9149-101', null],
    ['ZZ9999', null],
  ];
  const { r } = aPage({ deal_items, options });
  for (const [model, price] of table) assert.equal(ownPriceOf(r, model), price, model);
});

test('every model of a page is an item of its own, made once, and judged anew when its price has changed', () => {
  const { engine, splits, item, kids, kept } = aSplitter();
  const at = (price: number) =>
    aPage({ options: [`DD1391-100 (${price.toLocaleString('en')}원)`, 'MR530KA'] });
  const numbers = ['DD1391-100', 'MR530KA'];
  assert.equal(splits.models(item, numbers, at(90_000)), 2);
  assert.deepEqual(engine.job.queue, ['77_m1', '77_m2']);
  assert.partialDeepStrictEqual(kids(), [
    { no: '77_m1', model_of: '77', model_no: 'DD1391-100', price_fix: 90_000, url_i: 2, platform: 'lotteon' },
    { no: '77_m2', model_fix: 'MR530KA', model_set: numbers, card: { name: '덩크', price: 100_000 } },
  ]);
  assert.equal(kids()[1]?.price_fix, undefined);
  assert.deepEqual([...kept.keys()], ['77_m1', '77_m2']);

  assert.equal(splits.models(item, numbers, at(80_000)), 0, 'they are still in the queue');
  engine.job.queue.length = 0;
  for (const child of kids()) child.status = 'fail2';
  assert.equal(splits.models(item, numbers, at(90_000)), 0);
  assert.equal(splits.models(item, numbers, at(80_000)), 1);
  assert.deepEqual(engine.job.queue, ['77_m1']);
  assert.partialDeepStrictEqual(kids(), [{ status: 'wait', price_fix: 80_000 }, { status: 'fail2' }]);
});

test('a model that a bundle lists without a price has none, not that of the others', () => {
  const { splits, item, kids } = aSplitter();
  const deal_items = [
    { name: '덩크 DD1391-100', price: 100_000 },
    { name: '530 MR530KA', price: null },
  ];
  splits.models(item, ['DD1391-100', 'MR530KA', 'CW2288-111'], aPage({ deal_items }));
  assert.deepEqual(
    kids().map(({ card }) => card?.price),
    [100_000, null, 100_000],
  );
});

test('a bundle and the colours of a 29CM product', () => {
  const deal = aSplitter({ platform: 'ssg' });
  const products = ['12345', '1000001', '1000002', '1000002'].map(id => ({
    id,
    name: id,
    price: 5000,
    thumb: '',
  }));
  assert.equal(
    deal.splits.deal(deal.item, products, 'https://www.ssg.com/item/dealItemView.ssg?itemId=1'),
    2,
  );
  assert.partialDeepStrictEqual(deal.kids()[0], {
    no: '1000001',
    deal_of: '77',
    href: 'https://www.ssg.com/item/itemView.ssg?itemId=1000001',
  });
  assert.ok(deal.engine.records.isSeen('ssg', '1000001'));

  const cm29 = aSplitter({ platform: 'cm29', no: 'c9' });
  const colours = Array.from({ length: 15 }, (_, no) => ({
    no: no + 0.5 * Number(no === 1),
    name: '',
    price: null,
  }));
  assert.equal(
    cm29.splits.siblings(cm29.item, colours),
    10,
    'of twelve one has no number, and one is itself',
  );
  assert.equal(cm29.splits.siblings(cm29.kids()[0]!, [{ no: 99, name: '', price: null }]), 0);
});

// ---- colours of one model -------------------------------------------------------------------------------

const COLOURS = ['블랙', '그레이', '네이비'].map(colour => ({
  size: '270',
  opt: `${colour}/270`,
  qty: 1,
  avail: true,
}));
const candidate = (full: string) => ({ spu: `9${full.slice(-3)}`, full, name: '덩크' });

const aColourSplit = (answer: ColourModelsAnswer) => {
  const made = aSplitter({ no: '5', brand: '나이키' });
  const { engine, services, answers } = made;
  const candidates = ['DD1391-100', 'DD1391-103', 'DD1391-104'].map(candidate);
  Object.assign(services.market, { poizon: async () => ({ error: 'ambiguous', candidates }) });
  Object.assign(engine, {
    pacing: { permit: async () => ({ allowed: true }), waitTurn: async () => {}, markTurn: () => {} },
  });
  answers[PATHS.autoColours] = () => answer;
  return made;
};

test('a number without its colour becomes one item a colour, and the user settles what is unsure', async () => {
  const { engine, services, item, kids, splits } = aColourSplit({
    partial: true,
    pairs: [
      { full: 'dd1391-100', color: '블랙' },
      { full: 'DD1391-103', color: '그레이' },
    ],
    unsure: [{ color: '네이비', options: ['DD1391-104', 'DD1391-105'].map(candidate) }],
    none: ['핑크'],
  });
  const page = aPage({ optRows: COLOURS });
  const questions: Parameters<NonNullable<Services['askMatch']>>[] = [];
  services.askMatch = (...question) => questions.push(question);
  services.market.poizonLinkOf = spu => `https://poizon.example/${spu}`;
  const stop = await splits.colours(item, 'DD1391', page);
  assert.equal(stop?.status, 'skip');
  assert.deepEqual(
    kids().map(({ no, status, model_no, model_color }) => [no, status, model_no, model_color]),
    [
      ['5_m1', 'wait', 'DD1391-100', '블랙'],
      ['5_m2', 'wait', 'DD1391-103', '그레이'],
      ['5_c3', 'no_model', undefined, '네이비'],
    ],
  );
  assert.deepEqual(engine.job.queue, ['5_m1', '5_m2']);
  assert.equal((await splits.colours(item, 'DD1391', page))?.status, 'skip', 'read again');
  assert.equal(kids().length, 3);

  const asked: string[] = [];
  engine.rechecks.again = async ({ no }) => {
    asked.push(no);
    return { ok: true, message: '' };
  };
  assert.match((await splits.pickColour('5_c3', 3, 'app')).message!, /1~2번/);
  assert.equal((await splits.pickColour('5_m1', 1, 'app')).ok, false);
  const [[child, about, answer]] = questions as [(typeof questions)[0]];
  assert.deepEqual([questions.length, child.no, about.pages[1]], [1, '5_c3', 'https://poizon.example/9105']);
  const picked = await answer(2);
  assert.deepEqual([picked.ok, picked.model_no, asked], [true, 'DD1391-105', ['5_c3']]);
  assert.match((await splits.pickColour('5_c3', 1, 'app')).message!, /이미 2번/);
});

test('what can not be told apart goes on as it is', async () => {
  const nothing = { partial: true, pairs: [], unsure: [], none: ['블랙'] };
  const one = aColourSplit(nothing);
  assert.equal(await one.splits.colours(one.item, 'DD1391', aPage({ optRows: COLOURS })), null);
  assert.equal(await one.splits.colours(one.item, 'DD1391', aPage()), null);
  one.answers[PATHS.autoColours] = () => {
    throw new Error('server');
  };
  assert.equal(await one.splits.colours(one.item, 'DD1391', aPage({ optRows: COLOURS })), null);
  assert.equal(one.kids().length, 0);
  one.answers[PATHS.autoColours] = () => {
    throw new Unanswered();
  };
  await assert.rejects(one.splits.colours(one.item, 'DD1391', aPage({ optRows: COLOURS })), Unanswered);
});

// ---- stock ----------------------------------------------------------------------------------------------

const row = (size: string, qty: number | null = 1, opt?: string): StockRow => ({
  size,
  qty,
  avail: qty !== 0,
  ...(opt && { opt }),
});

test('an item has the sizes of its own model and colour', () => {
  const own = (item: Partial<AutoItem>, ...found: [StockRow[], OptionRow[]?, BundleMember[]?]) =>
    ownSizes(anItem(item), ...found).map(({ size, qty }) => [size, qty]);
  const set = { model_set: ['MR530', 'MR530KA'] };
  const rows = [row('270', 1, 'MR530 270'), row('275', 2, 'MR530KA 275'), row('280', 3)];
  assert.deepEqual(own({ ...set, model_fix: 'MR530' }, rows), [
    ['270', 1],
    ['280', 3],
  ]);
  assert.deepEqual(own({ ...set, model_fix: 'MR530KA' }, rows), [
    ['275', 2],
    ['280', 3],
  ]);

  const options = [
    ...COLOURS,
    { size: '270', opt: '블랙 와이드/270', qty: 4, avail: true },
    { size: '275', opt: '블랙/275', qty: null, avail: true },
  ];
  assert.deepEqual(own({ model_color: '블랙' }, rows, options), [
    ['270', 5],
    ['275', null],
  ]);
  assert.deepEqual(own({ model_color: '블랙' }, [row('블랙 270', 2), row('화이트 270', 9)]), [['270', 2]]);

  // The price that the page has for a model is that of its cheapest size.
  const dear = [
    { ...row('270', 1, 'MR530KA 270'), add: 9000 },
    { ...row('280', 1, 'MR530KA 280'), add: 12_000 },
  ];
  const adds = (item: Partial<AutoItem>) =>
    ownSizes(anItem({ ...set, model_fix: 'MR530KA', ...item }), dear).map(({ add }) => add);
  assert.deepEqual(adds({}), [9000, 12_000]);
  assert.deepEqual(adds({ price_fix: 139_000 }), [undefined, 3000]);

  const bundle = [{ spd: '1', name: '뉴발란스 MR530KA', sizes: [row('260', 7)] }];
  assert.deepEqual(own({ model_fix: 'MR530-KA' }, rows, [], bundle), [['260', 7]]);
});

test('stock is read once an hour, but always for single sizes', async () => {
  const { engine, services } = anEngine();
  const cache = new Map<string, unknown>();
  const reads: object[] = [];
  Object.assign(services, {
    cache: {
      get: (_: string, key: string) => cache.get(key) ?? null,
      put: (_: string, key: string, value: unknown) => void cache.set(key, value),
    },
    mall: {
      musinsaStock: {
        readStock: async (_: unknown, __: string, options: object) => {
          reads.push(options);
          const sizes = [row('270', 3)];
          return { ok: true, sizes, optRows: COLOURS, slowMs: 1, debug: [] };
        },
      },
    },
  });
  Object.assign(engine, { pacing: { srcStep: (_: string, step: () => unknown) => step() } });
  const stock = makeStock(engine);
  const item = anItem();
  const rows = await stock.read(item, [], true);
  assert.deepEqual(
    rows?.[0]?.colors?.map(({ c }) => c),
    ['블랙', '그레이', '네이비'],
  );
  assert.deepEqual(await stock.read(item, [], false), rows, 'all sizes are more than some');
  await stock.read(item, ['270'], false);
  assert.deepEqual(reads, [
    { probe: [], probeAll: true },
    { probe: ['270'], probeAll: false },
  ]);
  assert.deepEqual([...cache.keys()], ['musinsa:1:1']);
  assert.equal(await stock.read({ ...item, platform: 'ssg' }, [], true), null, 'read from its card alone');
});
