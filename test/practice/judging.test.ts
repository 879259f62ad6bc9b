/*
 * Puts questions to the practice server over HTTP as four users and compares its answers on
 * models, prices after benefits, shared choices, trade counts and cached market data. Two tables
 * feed the first two tests through one helper; the later tests send requests in sequence, where an
 * answer depends on what was stored before. Server and clock are shared by all tests, so their
 * order matters: the last one moves the clock, from which the ages of trades are reckoned.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { type MatchModelAnswer, type MatchModelBody, PATHS } from '../../app/contract/server.ts';
import { call, clock, newAccount, world } from './at-server.ts';

const MINUTE = 60_000;
// Set before the accounts log in, because the tokens stay in use while the last test moves the
// clock on by 31 minutes.
world.server.tokenSeconds = 86_400;
/**
 * Promise.all keeps the order of the names, so an index stands for the same user throughout. Four
 * are needed: three to agree on a choice and one to look at it from outside.
 */
const tokens = await Promise.all(['a', 'b', 'c', 'd'].map(name => newAccount(`${name}@pelvane.example`)));
/**
 * The same user as tokens[0]. What is sent with either counts as one person's choice or setting.
 */
const [token = ''] = tokens;
/**
 * The empty names come first so that a case can replace them, while one that gives only figures
 * still sends both fields. A failed call gives a string, whose missing fields then fail the
 * comparison.
 */
const judge = (body: Partial<MatchModelBody>): Promise<MatchModelAnswer> =>
  call(`POST ${PATHS.matchModel}`, { name: '', brand_name: '', ...body }, token);

// ---- which model ----------------------------------------------------------------------------------------

const MODELS: [what: string, said: Partial<MatchModelBody>, model: string | null, more?: object][] = [
  ["the mall's own field", { style_no_raw: 'DD1391-100' }, 'DD1391-100', { brand: '나이키' }],
  ['a line with a caption', { texts: ['제조국 : 베트남', '모델명 : MR530KA'] }, 'MR530KA'],
  ["letters of the mall's before it", { texts: ['품번 : NKDD1391-100'] }, 'DD1391-100'],
  ['the name', { name: '[나이키] 덩크 로우 레트로 화이트 블랙 DD1391-100' }, 'DD1391-100'],
  ['a text that is wrong', { texts: ['모델명 MR530KA'], name: '덩크 로우 레트로 화이트 블랙' }, 'MR530KA'],
  ['a number that nobody knows', { texts: ['품번 : ZZ9999-100'] }, 'ZZ9999-100'],
  ["the mall's own number is none", { texts: ['상품코드 4100371'] }, null],
  ['brand and name', { brand_name: 'NIKE', name: '덩크 로우 레트로 화이트 블랙 남녀공용' }, 'DD1391-100'],
  [
    'a name that fits nothing whole',
    { brand_name: '나이키', name: '[나이키] 덩크 로우 플랫폼 (여성)' },
    null,
    { search_query: '나이키 덩크 로우 플랫폼' },
  ],
  [
    'a good without a number',
    { brand_name: '슈프림', name: '숄더백 25SS 레드' },
    null,
    { search_query: '슈프림 숄더백 25SS 레드' },
  ],
  [
    'the first part of a number, and colours to choose from',
    { texts: ['품번 : DD1391'], options: ['그레이/270', '네이비/270 (품절)'] },
    null,
    { model_colors: { 'DD1391-103': '그레이', 'DD1391-104': '네이비' } },
  ],
  [
    'several products to choose from',
    { name: '나이키·뉴발란스 2종 택1', options: ['[상품1] 덩크 DD1391-100', '[상품2] 530 MR530KA'] },
    null,
    { models: ['DD1391-100', 'MR530KA'], model_colors: undefined, search_query: undefined },
  ],
];

test('a model is told by what the texts say, and by nothing else', async () => {
  // The cases share one test, so the first that fails ends it; the message tells which one it was.
  for (const [what, said, model, more = {}] of MODELS) {
    const answer = await judge(said);
    assert.equal(answer.model_no, model, what);
    // Fields listed as undefined are compared too. That is how the case with several products
    // makes sure that neither colours nor a search query come with the models.
    for (const [field, value] of Object.entries(more)) {
      assert.deepEqual(answer[field as keyof MatchModelAnswer], value, `${what}: ${field}`);
    }
  }
  // One name that is known without a number, one that is not known, and one that carries its
  // number itself. The answer keeps their order, with null in the gap.
  const names = ['덩크 로우 레트로 화이트 블랙', '아무 신발', '척 70 162050C'];
  const { models } = await call(`POST ${PATHS.modelsByName}`, { brand_name: '나이키', names }, token);
  assert.deepEqual(models, ['DD1391-100', null, '162050C']);
  // The second card has the brand and the very name that was resolved just above, yet expects
  // null: for cards, only a number in the texts gives a model.
  const cards = [
    { key: 'c1', texts: ['나이키', '덩크 DD1391-100', '129,000원'] },
    { key: 'c2', texts: ['나이키', '덩크 로우 레트로 화이트 블랙'] },
  ];
  const { results } = await call(`POST ${PATHS.detectModels}`, { cards }, token);
  assert.deepEqual(results, { c1: { model_no: 'DD1391-100' }, c2: { model_no: null } });
});

// ---- what it costs --------------------------------------------------------------------------------------

const musinsa = (more: object = {}) => ({
  raw: {
    sale_price: 100_000,
    extra_discount: 0,
    product_coupon_discounts: [],
    cart_coupons: [],
    member_discount_rate: 0,
    max_use_point_rate: 0,
    member_point: 0,
    is_limited_dc: false,
    is_restricted_point: false,
    promos: [],
    prepay_allowed: false,
    prepay_rate: 0,
    prepay_extra: 0,
    ...more,
  },
});
/**
 * Each summary is a price followed by its coupons, and a coupon's second value marks it as one for
 * newcomers. So [80_000, [20_000, true]] is a price of 80,000 that needs such a coupon, and the
 * summary at 95,000 wins over it.
 */
const cm29 = (...summaries: [price: number, ...coupons: [amount: number, first?: boolean][]][]) => ({
  raw29: {
    sale_price: 100_000,
    summaries: summaries.map(([price, ...coupons]) => ({
      price,
      item_coupons: coupons.map(([amount, first = false]) => ({
        amount,
        first,
        selected: true,
        rate: false,
        max: 0,
      })),
      cart_coupons: [],
    })),
  },
});
const shown = (label: string, amount: number) => ({ label, amount, text: '' });

/**
 * The last column is the total, or the status where no price can be told. A coupon of 3,000 leaves
 * 97,000, just enough for the cart coupon of 10,000: 87,000, where the larger coupon would stop at
 * 95,000. A grade of 2% leaves 98,000, of which points may pay 5%, or 4,900: 93,100. Paying points
 * in advance takes 1,000 and 500 off, so 98,500 misses the promotion from 100,000 and gets the one
 * of 5,000: 93,500.
 */
const PRICES: [what: string, figures: Partial<MatchModelBody>, total: number | string][] = [
  ['no benefits', musinsa(), 100_000],
  ['the better coupon', musinsa({ product_coupon_discounts: [3000, 5000] }), 95_000],
  [
    'a smaller coupon, where the larger one bars another',
    musinsa({
      product_coupon_discounts: [3000, 5000],
      cart_coupons: [{ kind: '원', value: 10_000, low_price: 97_000 }],
    }),
    87_000,
  ],
  [
    'a coupon up to its limit, and none for two pieces',
    musinsa({
      cart_coupons: [
        { kind: '%', value: 10, max_limit: 7000 },
        { kind: '%', value: 50, min_qty: 2 },
      ],
    }),
    93_000,
  ],
  [
    'grade, then points up to their share',
    musinsa({ member_discount_rate: 2, max_use_point_rate: 5, member_point: 9000 }),
    93_100,
  ],
  [
    'neither grade nor points where the product bars them',
    musinsa({
      member_discount_rate: 2,
      is_limited_dc: true,
      max_use_point_rate: 5,
      member_point: 9000,
      is_restricted_point: true,
    }),
    100_000,
  ],
  [
    'points in advance, and a way to pay for so much',
    musinsa({
      prepay_allowed: true,
      prepay_rate: 1,
      prepay_extra: 500,
      promos: [
        { discount: 20_000, min_amount: 100_000 },
        { discount: 5000, min_amount: 50_000 },
      ],
    }),
    93_500,
  ],
  ['figures that can not be', musinsa({ extra_discount: 120_000 }), 'invalid'],
  ['Musinsa shows a guest nothing', { benefit_error: 'not_logged_in' }, 'not_logged_in'],
  ["29CM: the member's own summary", cm29([95_000, [5000]], [92_000, [5000], [3000]]), 92_000],
  ['29CM: not the one for newcomers', cm29([95_000, [5000]], [80_000, [20_000, true]]), 95_000],
  ['29CM: dearer than its price', cm29([120_000]), 'invalid'],
  ['a price that the page shows', { sale_price: 100_000, shown: [shown('최대혜택가', 94_000)] }, 94_000],
  [
    'what is taken off is no price',
    { sale_price: 100_000, shown: [shown('최적가', 94_000), shown('최적가', 6000)] },
    94_000,
  ],
  [
    'and a card on top',
    { sale_price: 100_000, shown: [shown('최적가', 94_000)], pays: ['현대카드 5% 즉시할인 -4,700원 적립'] },
    89_300,
  ],
  ['nothing before a login', { sale_price: 100_000, shown: [], shown_login: true }, 'not_logged_in'],
  ['nothing at all', { sale_price: 100_000, shown: [] }, 'not_shown'],
  ['a mall without benefits', { sale_price: 100_000 }, 100_000],
  ['no figures', {}, 'none'],
];

test('a price after benefits is the best that the figures allow, and its lines add up', async () => {
  for (const [what, figures, expected] of PRICES) {
    const { benefit, benefit_status } = await judge(figures);
    // A benefit and a status share one column of the table, so a case that expects a number also
    // fails when the server gives only a status.
    assert.equal(benefit?.total ?? benefit_status, expected, what);
    if (!benefit) continue;
    // The amounts of the lines are negative where something is taken off, so they are added to the
    // sale price: 100,000 and -5,000 make 95,000.
    const off = benefit.lines.reduce((sum, { amount }) => sum + amount, 0);
    assert.equal(benefit.sale_price + off, benefit.total, what);
  }
  // A coupon for two pieces leaves the price of one alone but is told as a reference: two cost
  // 200,000, half of it comes off, and each piece is 50,000.
  const { benefit } = await judge(musinsa({ cart_coupons: [{ kind: '%', value: 50, min_qty: 2 }] }));
  assert.deepEqual(benefit!.reference, [
    { qty: 2, total: 100_000, per_unit: 50_000, coupon_amount: 100_000, ref: 0 },
  ]);
});

test('whoever does not pay by card sees what it would save beside his price', async () => {
  const figures = { sale_price: 100_000, shown: [shown('최적가', 94_000), shown('카드혜택가', 90_000)] };
  // The setting is kept on the server for this user and outlasts the request. The test ends with
  // it on, as the earlier case with a card on top already found it.
  const pay = (pay_discount: boolean) => call(`PUT ${PATHS.sourcing}`, { pay_discount }, token);
  await pay(false);
  const { benefit } = await judge(figures);
  await pay(true);
  // With the setting off, the card's 90,000 is only an option beside the total of 94,000; once it
  // is on, the same figures give 90,000 as the total.
  assert.deepEqual([benefit!.total, benefit!.options![0]!.total], [94_000, 90_000]);
  assert.equal((await judge(figures)).benefit!.total, 90_000);
});

// ---- what users share -----------------------------------------------------------------------------------

test('a choice is its user’s own until three agree, and can be taken back', async () => {
  // Each step below builds on the choices stored by those before it, so they can't be reordered.
  const product = `${PATHS.sourcePicks}hmall/4100371`;
  const choose = (who: number, model_no: string) => call(`PUT ${product}`, { model_no }, tokens[who]);
  const takeBack = (who: number) => call(`DELETE ${product}`, null, tokens[who]);
  const seen = async (who: number) => (await call(`GET ${product}`, null, tokens[who])).model;

  assert.deepEqual(await choose(0, 'DD1391-103'), { status: 'mine', model_no: 'DD1391-103' });
  // One choice is not shown to anybody else; user 3 has chosen nothing yet.
  assert.equal(await seen(3), undefined);
  await choose(1, 'DD1391-103');
  await choose(2, 'DD1391-103');
  assert.deepEqual(await seen(3), { value: 'DD1391-103', status: 'confirmed' });
  // A user's own choice goes before the confirmed one, even when three others agree on another
  // model.
  assert.deepEqual(await choose(3, 'DD1391-104'), { status: 'mine', model_no: 'DD1391-104' });
  // The answer already tells what holds after the removal: user 3 falls back to what the others
  // agreed on.
  assert.deepEqual(await takeBack(3), { model: { value: 'DD1391-103' } });
  await takeBack(0);
  // Only users 1 and 2 are left, one too few, so the agreement is gone for user 3 as well.
  assert.equal(await seen(3), undefined);
});

test('what was typed or chosen at a mall with two names is there under the one that products have', async () => {
  // The number is saved under the longer name of the mall and the listing below under the shorter
  // one. The question uses only the longer name and has to bring back both.
  const typed = { platform: 'cjonstyle', key: '1', model_no: 'DD1391-103' };
  assert.deepEqual(await call(`POST ${PATHS.autoModelMap}`, typed, token), {
    model_no: typed.model_no,
    status: 'mine',
  });
  await call(`PUT ${PATHS.sourcePicks}cjon/1`, { kind: 'kream', value: '77' }, token);
  const items = [{ key: '1', name: '가방', brand_name: '', style_no_raw: '' }];
  const { models, picks } = await call(`POST ${PATHS.autoModels}`, { platform: 'cjonstyle', items }, token);
  // The keys written as 1 are the strings '1' of the item, since property names in JavaScript are
  // strings.
  assert.deepEqual([models, picks], [{ 1: 'DD1391-103' }, { 1: { kream: { value: '77', status: 'mine' } } }]);
});

test('a listing that others have chosen for a model is proposed, and confirmed by three', async () => {
  const path = `${PATHS.sharedPick}1203A383-100`;
  const choose = (who: number, value: string) =>
    call(`PUT ${path}`, { platform: 'kream', value }, tokens[who]);
  // Asks as user 0, who is also the first to choose. The order of the candidates matters, because
  // the first is the default.
  const resolve = (...values: string[]) =>
    call(`POST ${path}/resolve`, { platform: 'kream', candidates: values.map(value => ({ value })) }, token);

  assert.deepEqual(await resolve('1', '2'), { status: 'default', value: '1' });
  await choose(0, '1');
  assert.deepEqual(await resolve('1', '2'), { status: 'shared', value: '1' });
  // The stored choice '1' is not offered here, so it is passed over and the first candidate is
  // taken.
  assert.deepEqual(await resolve('2', '3'), { status: 'default', value: '2' }, 'it is not among them');
  await choose(1, '2');
  // One user for each value gives no majority, and the answer is the default again, not a shared
  // choice.
  assert.deepEqual(await resolve('1', '2'), { status: 'default', value: '1' }, 'they disagree');
  // User 1 changes his mind: the new choice replaces his '2'. With user 0 from before, three now
  // stand behind '1'.
  for (const who of [1, 2]) await choose(who, '1');
  assert.deepEqual(await resolve('1', '2'), { status: 'confirmed', value: '1' });
});

test('trades of a month are counted by size, and estimated where the list ends before', async () => {
  // Times are given as a market shows them, relative or as a short date, and are read against the
  // test's clock, which stands at 14:00 in Korea on 2 March 2026.
  const sold = (size: string, when: string) => ({ size, price: 100_000, when, fast: false });
  const rows = [
    sold('270', '3시간 전'),
    sold('270', '2일 전'),
    sold('280', '26/02/27'),
    sold('280', '26/01/02'),
  ];
  const count = (rows: object[], more: object = {}) =>
    call(`POST ${PATHS.sizeVolume}`, { platform: 'kream', rows, ...more }, token);

  // The row of 2 January is older than thirty days, so it is not counted, but it proves that the
  // list covers the month: the count is exact. Three hours before 14:00 gives 11:00, while a plain
  // date gets no time.
  const whole = await count(rows, { model_no: 'MR530KA' });
  assert.deepEqual([whole.mode, whole.total_30d], ['exact', 3]);
  assert.deepEqual(
    whole.sizes.map(({ size, count, last_at }: Record<string, unknown>) => [size, count, last_at]),
    [
      ['270', 2, '2026-03-02T11:00'],
      ['280', 1, '2026-02-27'],
    ],
  );
  // Without the older rows the list reaches back only two days. Two trades in two days make 30 in
  // thirty, with low confidence.
  const part = await count(rows.slice(0, 2));
  assert.deepEqual([part.mode, part.total_30d, part.confidence], ['estimated', 30, 'low']);
  // When the caller says that the list has ended, there are no more trades to estimate, and the
  // same two rows count as 2.
  assert.equal((await count(rows.slice(0, 2), { ended: true })).total_30d, 2);
  assert.equal((await count([], { ended: true })).mode, 'none');
  const kream = { total_sales: 2, sizes: [{ size: '270', normal: { price: 1 } }], history: rows.slice(0, 2) };
  const lines = [{ line: 1, size: '270', qty: 1, price: 1 }];
  const judged = await call(`POST ${PATHS.wholesale}`, { model_no: 'ZZ-1', lines, kream }, token);
  // The wholesale answer has to reckon the same estimate from the same history, and mark it as
  // one.
  assert.deepEqual(judged.lines[0].k_30d, { n: part.sizes[0].est_30d, est: true });

  const trades = `${PATHS.trades}MR530KA`;
  await call(`PUT ${trades}`, { kream: { trades: [{ size: '270', price: 1, date: '26/02/27' }] } }, token);
  // The 3 is the exact count sent under this model number above, now read by another user. The
  // single trade just stored does not take its place.
  assert.equal((await call(`GET ${trades}`, null, tokens[1])).kream.vol.total_30d, 3);
});

// Stays last, because it moves the clock that the other tests read.
test('what one has read serves the others for a while', async () => {
  const path = `${PATHS.marketCache}DD1391-100`;
  await call(`PUT ${path}`, { kream: { total_sales: 7 } }, tokens[0]);
  clock.time += MINUTE;
  // Sends only the second part. The first must survive it and keep its own age, 60 seconds against
  // 0.
  await call(`PUT ${path}`, { poizon: { avg_30d: 9 } }, tokens[0]);
  assert.deepEqual(await call(`GET ${path}`, null, tokens[1]), {
    enabled: true,
    kream: { total_sales: 7, age_s: 60 },
    poizon: { avg_30d: 9, age_s: 0 },
  });
  const stock = `${PATHS.stockCache}ssg/1`;
  await call(`PUT ${stock}`, { sizes: [{ size: '270', qty: 0 }] }, tokens[0]);
  const held = await call(`GET ${stock}`, null, tokens[1]);
  // The sender gave only the quantity; that a size with 0 is not available is added by the server.
  assert.deepEqual(held.stock.sizes, [{ size: '270', qty: 0, avail: false }]);
  // The first part is now 31 minutes old and the stock exactly 30, and both must have expired.
  clock.time += 30 * MINUTE;
  assert.equal((await call(`GET ${path}`, null, tokens[1])).kream, null);
  assert.equal((await call(`GET ${stock}`, null, tokens[1])).stock, null);
});
