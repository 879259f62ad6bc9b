/** What pages of malls with recipes are read for, and what a product costs after benefits. */
import assert from 'node:assert/strict';
import { describe, it, test } from 'node:test';
import type { AutoItem } from '../../app/contract/page.ts';
import { type JudgePageAnswer, type JudgePageBody, PATHS } from '../../app/contract/server.ts';
import { judgeBody } from '../../app/src/auto/pages.ts';
import { advance } from '../../app/src/core/clock.ts';
import { clear } from '../../app/src/core/local-cache.ts';
import type { Page } from '../../shell/types.ts';
import { anItem, aPage, aProduct, inTurn } from './a-product.ts';

const BENEFIT = {
  total: 90_000,
  sale_price: 100_000,
  lines: [{ kind: 'other' as const, label: '쿠폰', amount: -10_000 }],
};
const SHOWN = { shown: [{ label: '쿠폰적용가', amount: 88_000, text: '' }], texts: [], sale: 95_000 };
const FAILED = { error: 'fetch_failed' };
const MOVED = { error: 'moved' };

// ---- what the server is told ----------------------------------------------------------------------------

const PAYS = ['현대카드 5% 할인'];
const BODIES: Record<string, [item: Partial<AutoItem>, wanted: Partial<JudgePageBody>]> = {
  'the page’s own product': [
    { platform: 'hmall' },
    { sale_price: 100_000, shown_own: undefined, pays: PAYS },
  ],
  'one of several, at a price of its own': [
    { platform: 'hmall', price_fix: 70_000 },
    { sale_price: 70_000, shown_own: [], pays: undefined },
  ],
  'one of a bundle at Lotte ON': [
    { platform: 'lotteon', price_fix: 70_000 },
    { shown_own: [{ label: '옵션 판매가', amount: 70_000, text: '옵션 판매가' }] },
  ],
  'a mall whose pages don’t name their product': [
    { platform: 'lfmall', card: { name: '목록 이름', brand: '', price: 1, thumb: '' } },
    { name: '목록 이름' },
  ],
};
describe('the server judges', () => {
  for (const [what, [item, wanted]] of Object.entries(BODIES)) {
    it(what, () => {
      const body = judgeBody(anItem(item), aPage({ pays: PAYS }));
      for (const [name, value] of Object.entries(wanted)) assert.deepEqual(body[name as 'pays'], value, name);
    });
  }
});

// ---- pages that draw themselves -------------------------------------------------------------------------

const DRAWN: Record<string, { page: object; shown: object; wanted: object | null; reads: number }> = {
  'shows its price only when drawn': {
    page: aPage({ shown: [], sale: null }),
    shown: SHOWN,
    wanted: { name: '덩크 로우', sale: 95_000, shown: SHOWN.shown },
    reads: 1,
  },
  'can’t be drawn': {
    page: aPage({}),
    shown: FAILED,
    wanted: { sale: 100_000, render_failed: true },
    reads: 1,
  },
  'has no source': {
    page: FAILED,
    shown: { ...SHOWN, name: '그려진 이름' },
    wanted: { name: '그려진 이름', sale: 95_000 },
    reads: 1,
  },
  'only seems to be over before it is drawn': {
    page: { error: 'ended' },
    shown: { ...SHOWN, name: '그려진 이름' },
    wanted: { name: '그려진 이름', sale: 95_000 },
    reads: 1,
  },
  refuses: { page: aPage({}), shown: { error: 'blocked' }, wanted: null, reads: 1 },
  'is there no more': { page: aPage({}), shown: { error: 'ended' }, wanted: null, reads: 1 },
  'shows another product': { page: MOVED, shown: FAILED, wanted: null, reads: 1 },
  'fails twice': { page: FAILED, shown: FAILED, wanted: null, reads: 2 },
  'says that the mall is closed for a while': {
    page: aPage({ name: '', sale: null, shown: [] }),
    shown: { shown: [], texts: [], name: '시스템 점검 안내' },
    wanted: null,
    reads: 2,
  },
};
describe('a page that', () => {
  for (const [what, { page, shown, wanted, reads }] of Object.entries(DRAWN)) {
    it(what, async () => {
      const { engine, did, settled } = aProduct({ reads: { page: () => page, shown: () => shown } });
      const item = anItem({ platform: 'lotteon', no: 'LO1', href: 'https://www.lotteon.com/p/product/LO1' });
      const read = await settled(engine.pages.read(item));
      if (wanted) assert.partialDeepStrictEqual(read?.r, wanted);
      else assert.equal(read, null);
      assert.equal(did.filter(step => step === 'read shown').length, reads);
    });
  }
});

// ---- several products on one page -----------------------------------------------------------------------

const products = [1, 2, 3, 4, 5].map(at => ({
  id: `100000${at}`,
  name: `상품 ${at}`,
  price: 1000,
  thumb: '',
}));

test('a bundle becomes a product for each brand that is wanted, and goes no further itself', async () => {
  const { engine, did, settled } = aProduct({ reads: { page: () => aPage({ deal: products }) } });
  engine.lists.brandPass = async (_, names) => names.map(name => name !== '상품 2');
  const stop = await settled(engine.pages.readHead(anItem({ platform: 'hmall' })));
  assert.equal(stop?.status, 'skip');
  assert.match(stop!.note, /5개 가운데 3개.*브랜드 1개 · 이미 담은 상품 1개/);
  assert.deepEqual([engine.job.counts.brand_skip, did], [1, ['read page', 'deal 4']]);
});

test('several models on a page are told apart by number first, then by colour, and only once', async () => {
  const heads = async (item: Partial<AutoItem>, answer: JudgePageAnswer) => {
    const { engine, did, settled } = aProduct({
      reads: { page: () => aPage({}) },
      server: { [PATHS.autoPage]: () => answer },
    });
    await settled(engine.pages.readHead(anItem({ platform: 'hmall', ...item })));
    return did.slice(2);
  };
  assert.deepEqual(await heads({}, { models: ['A1', 'B2'], model_no: 'DD1391' }), ['models A1,B2']);
  assert.deepEqual(await heads({}, { model_no: 'DD1391' }), ['colours DD1391']);
  assert.deepEqual(await heads({}, { model_no: 'DD1391-100' }), []);
  assert.deepEqual(await heads({ model_of: '9' }, { models: ['A1', 'B2'], model_no: 'DD1391' }), []);
});

test('what a part of a bundle costs is unknown where its own price is, and the page’s where that has none by itself', async () => {
  const deal_items = [
    { name: '덩크 DD1391-100', price: 100_000 },
    { name: '덩크 DD1391-103', price: null },
  ];
  const { engine, bodies, settled } = aProduct({
    reads: { page: () => aPage({ deal_items, pays: PAYS } as object) },
    server: { [PATHS.autoPage]: () => ({ benefit: BENEFIT }) },
  });
  for (const [model_fix, price, total] of [
    ['DD1391-103', null, undefined],
    ['CW2288-111', 100_000, 90_000],
  ] as const) {
    const item = anItem({ platform: 'hmall', no: model_fix, model_of: '1', model_fix });
    await settled(engine.pages.readHead(item));
    const benefit = await settled(engine.benefits.read(item));
    assert.deepEqual(
      [item.price, benefit?.total, bodies.pop()?.sale_price],
      [price, total, price ?? undefined],
    );
  }
});

// ---- logins and what is kept ----------------------------------------------------------------------------

test('a page is read and judged once in ten minutes, and its mall logged in to once in a run', async () => {
  const out = { logged_out: true as const };
  const answer = inTurn<JudgePageAnswer>(out, { benefit: BENEFIT }, out);
  const { engine, did, settled } = aProduct({
    reads: { page: () => aPage({}) },
    server: { [PATHS.autoPage]: answer },
    relogin: true,
  });
  const [one, other] = [anItem({ platform: 'hmall' }), anItem({ platform: 'hmall', no: '2' })];
  const judge = async (item: AutoItem) => (await settled(engine.pages.judge(item)))?.benefit?.total;
  assert.equal(await judge(one), 90_000);
  assert.deepEqual(did.splice(0), ['read page', 'ask page', 'log in', 'read page', 'ask page']);
  assert.equal(await judge(one), 90_000);
  assert.deepEqual(did, []);
  assert.equal(await judge(other), undefined);
  assert.deepEqual(did.splice(0), ['read page', 'ask page']);
  await advance(11 * 60_000);
  await judge(one);
  assert.deepEqual(did, ['read page', 'ask page']);
});

const INFO = { name: '덩크 로우', brand_name: '나이키', style_no_raw: '', sale_price: 100_000 };
const MEMBER = { info: INFO, raw: { sale_price: 100_000 }, labels: {}, debug: [] };
const GUEST = { info: INFO, error: 'not_logged_in', debug: [] };

test('Musinsa is read again after a new login, told of when there is none, and not asked twice', async () => {
  const server = { [PATHS.autoBenefit]: () => ({ benefit: BENEFIT }) };
  const back = aProduct({ reads: { musinsa: inTurn<object>(GUEST, MEMBER) }, server, relogin: true });
  const read = async (price: number) => {
    const item = anItem({ card: { name: '덩크', brand: '', thumb: '', price } });
    assert.equal((await back.engine.benefits.read(item))?.total, 90_000);
    return back.did.splice(0);
  };
  const once = ['read musinsa', 'ask benefit'];
  assert.deepEqual(await read(100_000), ['read musinsa', 'log in', ...once]);
  assert.deepEqual(await read(100_000), []);
  // A sale has ended since.
  assert.deepEqual(await read(120_000), once);

  // A price of which something is missing holds for one look.
  const torn = aProduct({ reads: { musinsa: () => ({ ...MEMBER, labels: { missing: true } }) }, server });
  for (const _ of [1, 2]) assert.equal((await torn.engine.benefits.read(anItem({})))?.total, 90_000);
  assert.deepEqual(torn.did, [...once, ...once]);

  const out = aProduct({ reads: { musinsa: () => GUEST }, server });
  assert.equal(await out.engine.benefits.read(anItem({})), null);
  assert.deepEqual(out.did, ['read musinsa', 'log in', 'musinsa login_required']);
});

test('what a guest pays is not the price of whoever has logged in since', async () => {
  const { engine, services, settled, did } = aProduct({
    reads: { page: inTurn(aPage({}), aPage({ login_needed: true }), aPage({})) },
    server: { [PATHS.autoPage]: () => ({ benefit: BENEFIT }) },
  });
  const item = anItem({ platform: 'hmall' });
  const read = async () => {
    assert.equal((await settled(engine.benefits.read(item)))?.total, 90_000);
    return did.splice(0).includes('read page');
  };
  services.links.isLinked = () => false;
  assert.deepEqual([await read(), await read()], [true, false]);
  services.links.isLinked = () => true;
  // That login has run out by now, which only the page tells; before the next run the user logs in anew.
  assert.deepEqual([await read(), await read()], [true, false]);
  engine.pages.renew();
  assert.deepEqual([await read(), await read()], [true, false]);
});

test('the price finder gets a price only where benefits lower it, and none while a run goes on', async () => {
  const totals = [90_000, 100_000, 80_000].map(total => ({ benefit: { ...BENEFIT, total } }));
  const judged = inTurn<JudgePageAnswer>(...totals);
  let page: object = aPage({});
  const { engine, did, settled } = aProduct({
    reads: { page: () => page },
    server: { [PATHS.autoPage]: judged },
  });
  engine.views.lend = (_mall, _view, task) => task();
  engine.rules.load = async () => {};
  const at = (no: string) => settled(engine.benefits.at({} as Page, { platform: 'hmall', no }));
  assert.deepEqual(await at('1'), { benefit: 90_000, sale: 100_000, seller: null });
  assert.deepEqual(await at('2'), { benefit: null, sale: 100_000, seller: null });
  assert.deepEqual(await at('1'), { benefit: 90_000, sale: 100_000, seller: null });
  await advance(1);
  // Another member has logged in.
  clear('benefit');
  assert.deepEqual(await at('1'), { benefit: 80_000, sale: 100_000, seller: null });
  did.length = 0;
  page = MOVED;
  assert.deepEqual(await at('3'), { error: 'gone' });
  const gone = await settled(engine.pages.readHead(anItem({ platform: 'hmall', no: '3' })));
  assert.deepEqual([gone?.status, gone?.note], ['skip', '판매 종료되었거나 없는 상품이에요.']);
  did.length = 0;
  engine.running = true;
  assert.deepEqual([await at('3'), did], [{ error: 'busy' }, []]);
});
