/** The panel beside the mall view, as the user has it before him while a product is looked up. */
import assert from 'node:assert/strict';
import path from 'node:path';
import { after, test } from 'node:test';
import type { FeesChange, MarketState, SingleListItem } from '../../app/contract/page.ts';
import { startApp, until } from '../app.ts';
import { startHeld } from '../held.ts';
import { costs, itemOf } from '../sourcing/item.ts';
import { handsOn } from './hands.ts';

/**
 * Answers served with an endless delay wait here until letGo is called, which lets a test decide
 * when a late one arrives.
 */
const { practice, letGo } = await startHeld();
const app = await startApp({ practice, login: true });
// The app quits before the practice it asks is closed, so that nothing it still sends meets a
// closed server.
after(async () => {
  await app.quit();
  await practice.close();
});
const { press, fill, valueIn, textOf, shown } = handsOn(app);

/**
 * The phone test spreads these fees again with one thing changed, so whatever it does not name
 * returns to the values here. With basis avg30 the margin on POIZON goes by avg_30d.
 */
const FEES = { poizonMin: 15_000, poizonRate: '10', poizonMax: 45_000, basis: 'avg30', vat: false } as const;
await app.api('feesSave', { grade: 'L1', ...FEES });
/** The page lets go of the last product as it opens, which is over once the program has answered it again. */
const open = async (page: string) => {
  await app.ui(`document.querySelector('.nav[data-page=${page}]').click()`);
  await app.api('list');
};
await open('sourcing');

const LIST = path.join(import.meta.dirname, '../../app/src/sourcing/single-list.ts');
/**
 * Counted up for each show, so that no two items carry the same brand, even where all else is
 * equal.
 */
let news = 0;
/** The look-up has found out so much about the product. */
const show = async (known: Partial<SingleListItem>) => {
  // The brand is the mark by which show sees that its own item has been drawn. Known is spread
  // last and wins over the defaults, so a brand passed in it would leave the wait below without
  // its mark.
  const brand = `나이키 ${++news}`;
  const item = itemOf({ title: '덩크 로우', price: 129_000, brand, ...known });
  // The saved list holds this item alone, so it replaces whatever product the test before has
  // left.
  await app.inside(async (_, list, item) => (await import(list)).saveList([item]), LIST, item);
  // After this the panel shows the new item, and what is drawn along with the brand may be
  // asserted without another wait. Margins come from a question to the server and need settled as
  // well.
  await until('the news', async () => (await textOf('itemBrand')) === brand);
};

/**
 * The margin on KREAM hangs on first_thumb_price: a test that lowers it sees the margin asked for
 * again. The panel rounds total_sales to tenths of 10,000, so 15,340 becomes 1.5만건.
 */
const KREAM = {
  first_thumb_price: 169_000,
  total_sales: 15_340,
  product_url: 'https://kream.co.kr/products/1',
};
const POIZON = { avg_30d: 158_000, sales_30d_global_text: '1,000+', spu_id: '1' };
/**
 * A product with everything found: the cost after benefits, 104,310, and both markets read. Tests
 * spread it and replace single fields. The spread is shallow, so a market or market_status given
 * after it replaces the whole object, not one market in it.
 */
const known: Partial<SingleListItem> = {
  model_no: 'DD1391-100',
  benefit: costs(104_310),
  benefit_status: 'ok',
  market: { enabled: true, kream: KREAM, poizon: POIZON },
  market_status: { kream: 'ok', poizon: 'ok' },
};
/**
 * Each of the two texts is … while the answer is awaited, — where there is no margin, or else an
 * amount that ends in 원.
 */
const margins = async () => [await textOf('kreamProfit'), await textOf('poizonProfit')];
/**
 * A dash counts as settled too, so a test that expects an amount has to match it afterwards.
 */
const settled = (what: string) =>
  until(what, async () => {
    const [kream, poizon] = await margins();
    return kream !== '…' && poizon !== '…';
  });
/**
 * Counts every preview since the start and is never reset, so only the difference between two
 * readings tells something.
 */
const asked = () => app.practice.requests.filter(({ path }) => path === '/v1/settings/fees/preview').length;

test('a margin stands until its figures or the fees change, and belongs to its product alone', async () => {
  await show({ id: 'a', ...known });
  await settled('the margins');
  const first = await margins();
  assert.match(first.join(), /^\+\d\d,\d{3}원,\+\d\d,\d{3}원$/);

  // Read after the margins have settled, so that the questions for the first showing are already
  // in the count.
  const before = asked();
  // Stock has no part in a margin. The old texts must stand without a … in between, and the server
  // must not be asked again.
  await show({ id: 'a', ...known, stock: [{ size: '270', qty: 3, avail: true }] });
  assert.deepEqual([await margins(), asked()], [first, before]);

  // Held until letGo, and served once, so that later previews get the ordinary answer again. Its
  // margin of 1 could not be mistaken for a real one.
  const late = { body: { kream: { ready: true, net_margin: 1, margin_rate: 1 } }, delay: Infinity, times: 1 };
  practice.server.serve('/v1/settings/fees/preview', late);
  // Only KREAM's price falls, from 169,000 to 159,000, so only KREAM's margin may turn to … while
  // POIZON's keeps its amount.
  const lower = { ...KREAM, first_thumb_price: 159_000 };
  await show({ id: 'a', ...known, market: { enabled: true, kream: lower, poizon: POIZON } });
  assert.deepEqual(await margins(), ['…', first[1]]);
  await letGo();
  await settled('the margin on KREAM');
  // The surcharge for an option enters the reckoning, and the note beside KREAM has to name it.
  await show({ id: 'a', ...known, extra: 10_000 });
  await settled('the margins');
  assert.match(await textOf('kreamNote'), /옵션 추가 금액 \+10,000원 반영/);

  // The answer for this product comes when the next one is there, of which no market knows anything.
  practice.server.serve('/v1/settings/fees/preview', late);
  await show({ id: 'b', ...known, benefit: costs(90_000) });
  await until('the question', () => asked() > before);
  await show({ id: 'c', model_no: 'CW2288-111' });
  await letGo();
  // What is asked after it is answered after it.
  await app.api('feesPreview', { buy: 1, kream: 1, poizon: null, id: '', kTrades: null, pSales: null });
  // Had the held answer for b been drawn, KREAM would show an amount here instead of the dash.
  assert.deepEqual(await margins(), ['—', '—']);

  await show({ id: 'a', ...known });
  await settled('the margins');
  await open('settings');
  // The button stays disabled until the page has the fees; a grade chosen before that could be
  // overwritten.
  await until('the fees', () => app.ui(`!feeSave.disabled`));
  // Setting a value by script fires no change event, so the page is told by hand.
  await app.ui(`(feeGrade.value = 'L5', feeGrade.dispatchEvent(new Event('change')))`);
  await press('feeSave');
  await until('the saving', async () => (await textOf('toast')) === '설정을 저장했어요.');
  await open('sourcing');
  // An amount is demanded as well as a difference, since … and — differ from the first margin too.
  await until(
    'another margin',
    async () => /원$/.test((await margins())[0]!) && (await margins())[0] !== first[0],
  );
  // The grade bears on KREAM's fees alone, so POIZON's margin comes back as it was.
  assert.equal((await margins())[1], first[1]);
});

test("the price field sends only what the user has typed, and keeps his typing from the program's news", async () => {
  // Read from the program's list and not from the page, so it proves what was sent, not what the
  // field shows.
  const manual = async () => (await app.api('list'))[0]!.price_manual;
  await show({ id: 'p', ...known });
  // Passing through the field without typing must not turn the mall's 129,000 into a price of the
  // user's own.
  await app.ui(`(itemPrice.focus(), itemPrice.blur())`);
  assert.equal(await manual(), undefined);

  await app.ui(`itemPrice.focus()`);
  await fill({ itemPrice: '99000' });
  // News of the same product arrives while the field has the focus. It carries 129,000, and the
  // typed 99,000 must survive it; only leaving the field sends it.
  await show({ id: 'p', ...known });
  assert.equal(await valueIn('itemPrice'), '99,000');
  await app.ui(`itemPrice.blur()`);
  await until('the own price', () => shown('itemPriceOwn'));
  assert.equal(await manual(), 99_000);
  // The own price does not touch the cost after benefits, which still stands at 104,310.
  assert.equal(await textOf('itemCost'), '104,310원');

  await app.ui(`itemPrice.focus()`);
  // Emptying the field takes the own price back: the program holds none, and the field shows the
  // mall's again.
  await fill({ itemPrice: '' });
  await app.ui(`itemPrice.blur()`);
  await until("the mall's price", async () => (await valueIn('itemPrice')) === '129,000');
  assert.equal(await manual(), undefined);
});

test('a chosen part of a bundle has no margin while its own price is unknown', async () => {
  // The model number in known, DD1391-100, picks the first part, whose price is null. The benefit
  // of 104,310 must not stand in for it, so the cost and both margins are dashes until
  // price_manual gives 98,000.
  const deal_items = [
    { name: '덩크 로우', price: null, model: 'DD1391-100' },
    { name: '에어 포스 1', price: 99_000, model: 'CW2288-111' },
  ];
  await show({ id: 'd', ...known, deal_items });
  assert.deepEqual([await textOf('itemCost'), ...(await margins())], ['—', '—', '—']);
  await show({ id: 'd', ...known, deal_items, price_manual: 98_000 });
  await settled('the margins');
  assert.equal(await textOf('itemCost'), '98,000원');
  assert.match((await margins())[0]!, /^\+/);
});

test('who reckons by the price that China sees has no margin while POIZON has not told it', async () => {
  // Set in the page's own state and not saved, so the last line of this test has to put it back
  // for the tests that follow.
  await app.ui(`S.basis = 'cn'`);
  // Shows a product under a new id with the given POIZON fields laid over the usual ones, and
  // gives back the text of China's price and the margin on POIZON.
  const onPoizon = async (id: string, poizon: object, state: MarketState = 'ok') => {
    const market = { enabled: true, kream: KREAM, poizon: { ...POIZON, ...poizon } };
    await show({ id, ...known, market, market_status: { kream: 'ok', poizon: state } });
    await settled('the margins');
    return [await textOf('poizonChina'), (await margins())[1]];
  };
  assert.deepEqual(await onPoizon('c0', { cn_price: null }, 'loading'), ['—', '—']);
  assert.deepEqual(await onPoizon('c1', { cn_price: null, unpriced: true }), ['—', '—']);
  // POIZON has been read and simply has no such price, so a margin is reckoned all the same. In
  // this test shown is a text and hides the helper of that name.
  const [shown, margin] = await onPoizon('c2', { cn_price: null });
  assert.equal(shown, '데이터 없음');
  assert.match(margin!, /원$/);
  await app.ui(`S.basis = 'avg30'`);
});

test('where POIZON takes no asks, nothing is left of a sale there, and the panel says why', async () => {
  // The average of 158,000 is still there, so the missing margin can come from bid_closed alone.
  const closed = { ...POIZON, bid_closed: true as const };
  await show({ id: 'n0', ...known, market: { enabled: true, kream: KREAM, poizon: closed } });
  await settled('the margin on KREAM');
  const [onKream, onPoizon] = await margins();
  assert.match(onKream!, /원$/);
  assert.deepEqual([onPoizon, await textOf('poizonClosed')], ['—', '입찰 불가']);
  await show({ id: 'n1', ...known, market: { enabled: true, kream: null, poizon: closed } });
  // Read without waiting: with no market left to reckon for, the panel must show dashes at once
  // and no ….
  assert.deepEqual([...(await margins()), await textOf('poizonClosed')], ['—', '—', '입찰 불가']);
  await show({ id: 'n2', ...known });
  await settled('the margins');
  assert.match((await margins())[1]!, /원$/);
  assert.equal(await shown('poizonClosed'), false);
});

test('what the user changes on his phone holds here at once', async () => {
  // Each call sends the whole set for grade L1, not just the change. This also undoes the L5 which
  // the first test has saved.
  const onPhone = (more: Partial<FeesChange>) => app.api('feesSave', { grade: 'L1', ...FEES, ...more });
  // China's price is well below the average of 158,000, so a change of basis must show in the
  // margin.
  const poizon = { ...POIZON, cn_price: 120_000 };
  await show({ id: 'd', ...known, market: { enabled: true, kream: KREAM, poizon } });
  await settled('the margins');
  const [, average] = await margins();
  await onPhone({ basis: 'cn' });
  // No news of the product is sent in between; the change of fees alone has to bring the new
  // margin.
  await until('the margin by what China sees', async () => {
    const [, margin] = await margins();
    return /원$/.test(margin!) && margin !== average;
  });
  await onPhone({ use: { kream: true, poizon: false } });
  await until('one market', async () => !(await shown('poizonProfit')));
  await onPhone({ use: { kream: true, poizon: true } });
  // The last two calls name no basis, so avg30 from FEES holds again and the margin must equal the
  // one noted at the start.
  await until('both markets', async () => (await margins())[1] === average);
});

/**
 * Each row gives what is known, the element to read and the text expected there. An expected ^$
 * means that the element stays empty. In the row with a good price, KREAM's instant size 260 is
 * among the sold-out ones, so the size goes before the 213,000.
 */
const SAID: [what: string, known: Partial<SingleListItem>, id: string, text: RegExp][] = [
  ['a page that is being read', { reading: true }, 'itemMsg', /찾는 중/],
  [
    'a server that was not asked',
    { unread: '서버에 연결할 수 없어요.' },
    'itemMsg',
    /^서버에 연결할 수 없어요/,
  ],
  ['a search in vain', {}, 'itemMsg', /^품번을 찾지 못했어요/],
  [
    'a market without the product',
    { ...known, market_status: { kream: 'nomatch' } },
    'kreamLowest',
    /^상품 없음$/,
  ],
  [
    'no asks on a market that was read',
    { ...known, market: { enabled: true, kream: {}, poizon: null } },
    'kreamLowest',
    /^데이터 없음$/,
  ],
  [
    'a market that keeps us out',
    { ...known, market_status: { poizon: 'blocked' }, market_reason: '캡차' },
    'poizonState',
    /^접근 제한으로 멈췄어요 \(캡차\)$/,
  ],
  [
    'a product of which nothing is left to buy',
    { ...known, sold_out: { sizes: ['260', '270'], isAll: true } },
    'itemSoldOut',
    /^쇼핑몰에서 모든 사이즈가 품절이에요/,
  ],
  [
    'one that is no longer sold, whose sizes nobody can read',
    { ...known, benefit_status: 'ended', stockable: true },
    'itemStockState',
    /^—$/,
  ],
  [
    'one of which something is left',
    { ...known, sold_out: { sizes: ['260'], isAll: false } },
    'itemSoldOut',
    /^$/,
  ],
  [
    'a good price for a size that nobody can buy',
    {
      ...known,
      sold_out: { sizes: ['260'], isAll: false },
      market: {
        enabled: true,
        kream: { instant_sell_price: 213_000, instant_sell_size: '260' },
        poizon: null,
      },
    },
    'kreamInstant',
    /^\(260 품절\) 213,000원$/,
  ],
  ['many sales', known, 'kreamSold', /^1.5만건$/],
  ["the market's own count", known, 'poizonSold', /^1,000\+건$/],
];
test('the panel says what is missing and why', async () => {
  // An id of its own makes every row a new product, so nothing is carried over from the row
  // before. The row's name goes into the assertion and tells which one failed.
  for (const [at, [what, item, id, text]] of SAID.entries()) {
    await show({ id: `s${at}`, ...item });
    assert.match(await textOf(id), text, what);
  }
});

test('a warning that comes after its product is told once', async () => {
  const warnings = ['무신사에 로그인하면 쿠폰과 회원 할인까지 계산해요.'];
  await show({ id: 'w', ...known });
  await show({ id: 'w', ...known, warnings });
  assert.equal(await textOf('toast'), warnings[0]);
  // Hidden by hand, so that telling the same warning a second time would make it visible again.
  await app.ui(`toast.hidden = true`);
  await show({ id: 'w', ...known, warnings });
  assert.equal(await shown('toast'), false);
});

/** The portal writes a dash for none. */
const SOLD = [
  { size: '270', global_text: '<5', kr_text: '0' },
  { size: '280', global_text: '-', kr_text: '-' },
];
/**
 * Gives one string for each row, its cells joined by a bar. The header is the first row, which
 * later assertions cut off with slice(1).
 */
const sold = (market: string) =>
  app.ui<string[]>(
    `[...${market}Traded.querySelectorAll('tr')].map(row => [...row.cells].map(cell => cell.innerText).join(' | '))`,
  );

test('what was sold of each size is put together from all that was read, and stays open with its model', async () => {
  // Three sources meet by size. For 270 the newest of the trades, 150,000, wins over the 1,000 in
  // vol, which still gives the count of 7. Size 95 comes from vol alone, and 280 from size_last
  // alone, hence 0건. Sizes are ordered as numbers: as text, 95 would come last.
  const kream = {
    ...KREAM,
    trades: [
      { size: '270', price: 150_000, date: '3시간 전', fast: true },
      { size: '270', price: 149_000, date: '1일 전', fast: false },
    ],
    vol: {
      mode: 'exact' as const,
      total_30d: 9,
      sizes: [
        { size: '270', count: 7, last_at: '2026-03-01', last_price: 1000, last_fast: false },
        { size: '95', count: 2, last_at: '2026-03-02T04:05', last_price: 140_000, last_fast: true },
      ],
    },
    size_last: [{ size: '280', price: 130_000, when: '26/01/02', fast: false }],
  };
  // The count is taken from global_text: <5 is kept as it is written, and a dash becomes 0건.
  const poizon = {
    ...POIZON,
    vol: { mode: 'sku' as const, sizes: SOLD },
  };
  const market = { enabled: true, kream, poizon };
  await show({ id: 't', ...known, market });
  await press('kreamSold');
  await press('poizonTradedFold');
  // The same product again: both tables, opened by the presses above, must still be open. Another
  // model closes them.
  await show({ id: 't', ...known, market });
  assert.deepEqual(await sold('kream'), [
    '사이즈 | 최근 체결가 | 체결 시각 | 30일 거래',
    '95 | 140,000원 ⚡ | 2026.03.02 04:05 | 2건',
    '270 | 150,000원 ⚡ | 3시간 전 | 7건',
    '280 | 130,000원 | 26/01/02 | 0건',
  ]);
  assert.deepEqual(await sold('poizon'), [
    '사이즈 | 최근 거래가 | 판매 시장 | 거래 일시 | 30일 판매',
    '270 | — | — | — | <5건',
    '280 | — | — | — | 0건',
  ]);
  assert.ok((await shown('kreamTraded')) && (await shown('poizonTraded')));
  await show({ id: 'u', ...known, market, model_no: 'CW2288-111' });
  assert.equal(await shown('kreamTraded'), false);

  // A size that was read but has no price says 거래 없음, while sizes without any record of a last
  // sale show a dash.
  const size_last = [{ size: '260', price: null, time: '', market: '' }];
  await show({ id: 't', ...known, market: { ...market, poizon: { ...poizon, size_last } } });
  assert.deepEqual((await sold('poizon')).slice(1), [
    '260 | 거래 없음 | — | — | 0건',
    '270 | — | — | — | <5건',
    '280 | — | — | — | 0건',
  ]);
  const sale = (size: string) => ({ size, price: 140_000, time: '어제', market: '한국' });
  // These sizes carry the EU size in brackets. 270(EU 42.5) must still meet the plain 270 of vol
  // and take its <5; 275 has no partner there and gets 0건.
  const written = { ...poizon, size_last: ['270(EU 42.5)', '275(EU 43)'].map(sale) };
  // With estimated counts, est_30d is shown as about 480. A size without an estimate shows its
  // bare count as a sample, here 1 for size 95.
  const roughly = {
    ...kream,
    trades: [],
    vol: {
      ...kream.vol,
      mode: 'estimated' as const,
      sizes: [
        { ...kream.vol.sizes[0]!, est_30d: 480 },
        { ...kream.vol.sizes[1]!, count: 1 },
      ],
    },
  };
  await show({ id: 't', ...known, market: { ...market, kream: roughly, poizon: written } });
  assert.deepEqual((await sold('poizon')).slice(1), [
    '270(EU 42.5) | 140,000원 | 한국 | 어제 | <5건',
    '275(EU 43) | 140,000원 | 한국 | 어제 | 0건',
    '280 | — | — | — | 0건',
  ]);
  assert.deepEqual(
    (await sold('kream')).slice(1).map(row => row.split(' | ').at(-1)),
    ['표본 1건', '약 480건', '0건'],
  );
  await show({ id: 't', ...known, market: { ...market, kream: { ...KREAM, trades: [] } } });
  assert.equal(await textOf('kreamTraded'), '최근 체결 거래가 없어요.');
});

test('a choice for a product that has gone is out of reach, and what is searched for by itself is told', async () => {
  const search_query = '나일론 토트백';
  await show({ id: 'q1', search_query, reading: true });
  assert.match(await textOf('itemMsg'), /찾는 중/);
  await show({ id: 'q1', search_query });
  assert.match(await textOf('itemMsg'), /^모델번호가 없어 상품명으로 찾는 중이에요/);
  assert.equal(await valueIn('itemModel'), search_query);
  await until('the listings', () => shown('itemCands'));
  // KREAM has it without a number: the listing's own stands for it.
  await app.ui(`void (jw.pickCandidate = async (_, id) =>
    ({ ok: true, needPoizon: true, model_no: 'KREAM-160', id, candidates: [] }))`);
  // The click calls the pickCandidate set just above, so its answer alone decides what the field
  // shows.
  await app.ui(`itemCands.querySelector('button').click()`);
  await until('what stands for the number', async () => (await valueIn('itemModel')) === 'KREAM-160');
  await show({ id: 'q2', ...known });
  assert.deepEqual([await shown('itemCands'), await textOf('itemMsg')], [false, '']);
});

test('a chosen part brings its own price; colours that cost the same keep what benefits leave', async () => {
  const parts = (...prices: number[]) =>
    ['DD1391-100', 'DD1391-103'].map((model, at) => ({ name: '덩크 로우', price: prices[at]!, model }));
  // The toast begins with the model chosen, so waiting for it tells that the choice has been taken
  // in.
  const choose = async (at: number, model: string) => {
    await app.ui(`itemParts.querySelectorAll('button')[${at}].click()`);
    await until('the toast', async () => (await textOf('toast')).startsWith(model));
  };
  await show({ id: 'b1', price: 129_000, benefit: costs(104_310), deal_items: parts(129_000, 149_000) });
  await choose(1, 'DD1391-103');
  // The 104,310 was reckoned for a product of 129,000, so a part at 149,000 is counted at its own
  // price.
  await until('its price', async () => (await textOf('itemCost')) === '149,000원');
  await app.api('setPrice', 99_000);
  // A call without a price is refused and must leave the 99,000 standing.
  assert.equal(await app.ui(`jw.setPrice().then(({ ok }) => ok)`), false);
  assert.equal((await app.api('list'))[0]!.price_manual, 99_000);
  // Taking back the own price returns to that of the chosen part, 149,000, and not to the mall's
  // 129,000.
  await app.api('setPrice', null);
  assert.equal((await app.api('list'))[0]!.price_manual, 149_000);
  assert.match(await textOf('itemParts'), /DD1391-103 · 선택함/);
  // Typed in small letters, the number still finds the first part and brings its price.
  await fill({ itemModel: 'dd1391-100' });
  await press('itemFind');
  await until('the price of the typed one', async () => (await textOf('itemCost')) === '129,000원');

  // Both colours cost 129,000 here, so the benefits reckoned for one hold for the other.
  await show({ id: 'b2', price: 129_000, benefit: costs(104_310), deal_items: parts(129_000, 129_000) });
  await choose(1, 'DD1391-103');
  assert.equal(await textOf('itemCost'), '104,310원');
});
