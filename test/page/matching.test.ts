/** A reseller has his ledger brought in line with what he has sold on KREAM and POIZON. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import type { MatchBody, MatchSale, ThumbsBody } from '../../app/contract/ledger.ts';
import { poizonSale } from '../../app/src/erp/match-records.ts';
import { inParts, together } from '../../app/src/erp/match-requests.ts';
import type { PoizonSale } from '../../app/src/erp/poizon-answers.ts';
import { CATALOGUE } from '../../practice/catalogue.ts';
import { modelOf } from '../../practice/sites/kream/records.ts';
import { sellerAt } from '../../practice/sites/kream/selling/seller.ts';
import { salesAt } from '../../practice/sites/poizon/seller.ts';
import { startApp, until } from '../app.ts';
import { hasten, keepPace, WATCHED } from '../bench/pace.ts';
import { logInAt, logInByHand } from '../site-login.ts';
import { handsOn } from './hands.ts';

const app = await startApp({ login: true });
after(app.quit);
await keepPace(app);
const { press, textOf } = handsOn(app);

/** However busy the computer is, the markets get the time that their pages take. */
const comes = <T>(what: string, look: () => T | Promise<T>) =>
  until(
    what,
    async () => {
      await hasten(app, 500, WATCHED);
      return look();
    },
    150_000,
  );

const statuses = async (model: string) => {
  const reply = await app.api('erpItems', { q: model });
  assert.ok(reply.ok);
  return reply.items.toSorted((one, other) => one.buy_date.localeCompare(other.buy_date));
};

const order: PoizonSale = {
  ref: 'pz:1',
  order_no: '1',
  kind: 'normal',
  model: 'A-1',
  other: ' B-2, ,C-3',
  name: '상품',
  brand: '',
  size: '270',
  price: 100_000,
  settle: 90_000,
  courier: 'CJ',
  invoice: '1',
  status_code: 3000,
  status_text: '검수 중',
  created: '2026-03-01',
  succeed: null,
  closed: null,
};

test('what is told of an order on POIZON', () => {
  const over = { status_code: 4000, status_text: '거래 성공', succeed: '2026-03-09' };
  const cases: [change: Partial<PoizonSale>, told: Partial<MatchSale> | null][] = [
    [{}, { status: 'shipping', sale_at: '2026-03-01', model: 'A-1/B-2/C-3', settle: 90_000 }],
    [over, { status: 'sold', sale_at: '2026-03-09' }],
    [
      { ...over, status_text: '환불 완료', closed: '2026-03-12' },
      { status: 'cancel', sale_at: '2026-03-12' },
    ],
    [{ model: '', name: '' }, null],
    [{ price: null }, null],
    [{ created: null }, null],
  ];
  for (const [change, told] of cases) {
    const [sale] = poizonSale({ ...order, ...change });
    if (told) assert.partialDeepStrictEqual(sale, told);
    else assert.equal(sale, undefined);
  }
});

test('sales of many years go in several requests, the earliest first, and their answers are one', () => {
  const saleOn = (sale_at: string, at: number): MatchSale => ({
    ref: `n:${at}`,
    kind: 'normal',
    model: 'A-1',
    name: '',
    size: '270',
    price: 1,
    settle: null,
    sale_at,
    settle_at: '2026-12-01',
  });
  const days = ['2026-03-01', '2025-03-01', '2026-01-01'];
  const parts = inParts(Array.from({ length: 12_000 }, (_, at) => saleOn(days[at % 3]!, at)));
  assert.deepEqual(
    parts.map(part => [part.length, part[0]!.sale_at, part.at(-1)!.sale_at]),
    [
      [5000, '2025-03-01', '2026-01-01'],
      [5000, '2026-01-01', '2026-03-01'],
      [2000, '2026-03-01', '2026-03-01'],
    ],
  );
  assert.deepEqual(inParts([]), [[]]);

  const question = { model: 'A-1', name: '', a: '270', b: 'US 9', platform: 'poizon' as const, n: 2 };
  const unmatched = (sale_at: string) => ({
    sale_at,
    platform: 'kream' as const,
    model: 'A-1',
    name: '',
    size: '270',
  });
  const answer = together([
    { sold: 3, sales_unmatched: 1, unmatched_list: [unmatched('2025-03-01')], size_ask: [question] },
    { sold: 2, ask: 4, sales_unmatched: 1, unmatched_list: [unmatched('2026-03-01')] },
    { size_ask: [question, { ...question, b: 'US 8' }] },
  ]);
  assert.partialDeepStrictEqual(answer, { sold: 5, ask: 4, returned: 0, sales_unmatched: 2 });
  assert.deepEqual(
    answer.unmatched_list.map(({ sale_at }) => sale_at),
    ['2026-03-01', '2025-03-01'],
  );
  assert.deepEqual(
    answer.size_ask.map(({ b, n }) => [b, n]),
    [
      ['US 9', 4],
      ['US 8', 2],
    ],
  );
});

test('sales are read, sizes asked for, changes shown, and made once the user agrees', async () => {
  const day = (days: number) => new Date(Date.now() - days * 86_400_000).toISOString().slice(0, 10);
  await logInAt(app, 'kream', 'poizon');
  const kream = sellerAt(app.practice.site('kream'));
  kream.fillSales(4, 1);
  await app.api('ksalesLoad', { start: day(60), end: day(0), kinds: ['normal'] });
  await until('the sales at KREAM', () => app.events('onKsales').some(({ phase }) => phase === 'synced'));

  const known = await app.api('erpItems', {});
  assert.ok(known.ok);
  await app.api(
    'erpDelete',
    known.items.map(({ id }) => id),
  );
  const bought = (model: string, size: string, buy_date = day(200)) => ({
    shop: '창고',
    name: '상품',
    qty: 1,
    total_price: 90_000,
    model,
    size,
    buy_date,
  });
  const orders = salesAt(Date.now(), false, app.practice.site('poizon').born).flatMap(order => {
    const { skuInfoResp: good, price, settleAmount, orderItemStatus: status } = order;
    const size = /\d{3}/.exec(good.propertyList[0]!.value)?.[0];
    const amounts = { price: price!.money.amount, settle: settleAmount!.money.amount };
    return size ? [{ model: good.articleNumber, size, status, ...amounts }] : [];
  });
  type Order = (typeof orders)[number];
  const onItsWay = orders.find(({ status }) => status < 4000)!;
  const [over, unclear] = orders.filter(({ status }) => status === 4000) as [Order, Order];
  const settled = kream.sales[3]!;
  await app.api(
    'erpAdd',
    [
      bought(over.model, over.size, day(150)),
      bought(over.model, `${over.size}mm`),
      bought(onItsWay.model, onItsWay.size),
      bought(unclear.model, 'US 9'),
      bought(modelOf(settled.good), settled.size),
    ],
    'manual',
  );
  await app.ui(`document.querySelector('.nav[data-page=erp]').click()`);
  await press('ebTabStock');
  await press('ebMatch');
  await comes('the sizes', () => app.ui('!sizeAsk.hidden'));
  assert.match(await textOf('sizeRows'), new RegExp(`${unclear.model}[^]*장부 US 9 ↔ POIZON 판매 KR`));
  await press('sizeSave');
  assert.match(await textOf('sizeMsg'), /하나 이상 골라 주세요/);
  await app.ui(`sizeRows.querySelector('[name=same]').click()`);
  await press('sizeSave');

  await comes('the changes', () => app.ui('!dlg.hidden'));
  const told = await textOf('dlgText');
  assert.match(told, /판매완료로: 3개/);
  assert.match(told, /판매완료 배송으로: 1개/);
  // The first page has open orders, and the second nothing new.
  assert.match(told, /새로 읽은 40건/);
  assert.ok((await statuses('')).every(({ status }) => status === 'ordered'));

  await press('dlgOk');
  await until('the end', async () => /^판매완료 3개/.test(await textOf('ebStMsg')));
  const [first, second] = await statuses(over.model);
  assert.partialDeepStrictEqual(first, {
    status: 'sold',
    sell_platform: 'poizon',
    sell_price: over.price,
    sell_fee: over.price - over.settle,
  });
  assert.notEqual(second!.status, 'sold');
  assert.equal((await statuses(onItsWay.model))[0]!.status, 'shipping');
  assert.equal((await statuses(unclear.model))[0]!.status, 'sold');
  assert.partialDeepStrictEqual((await statuses(modelOf(settled.good)))[0], {
    status: 'sold',
    sell_platform: 'kream',
    sell_price: settled.price,
  });
  const runs = app.practice.requests.filter(({ path }) => path === '/v1/erp/match');
  assert.deepEqual(
    runs.map(({ body }) => (body as MatchBody).apply),
    [false, false, true],
  );
});

test('lines without a picture get one: known from a sale, or found at KREAM', async () => {
  const lacking = async () => (await statuses('')).filter(({ thumb }) => !thumb).map(({ model }) => model);
  await comes('the pictures', async () => (await lacking()).length === 0);

  // What was found is remembered for the next purchase of the same: nothing else is known of it.
  const known = app.practice.requests.flatMap(({ path, body }) =>
    path === '/v1/erp/thumbs' ? (body as ThumbsBody).thumbs.map(({ model }) => model) : [],
  );
  const { model, name } = CATALOGUE.find(({ model }) => model && !known.includes(model))!;
  const searches = () => app.events('onErpMatch').filter(told => told.phase === 'thumbs' && !told.done);
  const buy = async () => {
    const bought = { buy_date: '2026-03-01', shop: '창고', name, model, size: '270', qty: 1 };
    await app.api('erpAdd', [{ ...bought, total_price: 90_000 }], 'manual');
    await comes('its picture', async () => (await lacking()).length === 0);
  };
  await buy();
  const { length } = searches();
  await app.api(
    'erpDelete',
    (await statuses(model)).map(({ id }) => id),
  );
  await buy();
  assert.equal(searches().length, length);
});

test('partner accounts count too, and one account that is logged in at both places counts once', async () => {
  const preview = async (again = 2) => {
    let found: Awaited<ReturnType<typeof app.api<'erpMatch'>>> | undefined;
    void app.api('erpMatch', false).then(answer => {
      found = answer;
    });
    await comes('the preview', () => found);
    assert.ok(found?.ok);
    // On a busy computer a window may not open in time. Whoever is told so presses once more.
    if (again && !found.isWhole) return preview(again - 1);
    assert.deepEqual([found.kreamErr, found.poizonErr], ['', '']);
    return found;
  };
  await logInByHand(app, 'kreampartner');
  await logInByHand(app, 'poizonp');
  const { nKpartner, nPoizon } = await preview();
  assert.ok(nKpartner > 0);
  assert.equal(nPoizon, salesAt(Date.now()).filter(({ orderItemStatus }) => orderItemStatus < 5000).length);

  await app.api('linkUnlink', 'poizonp');
  await logInByHand(app, 'poizonp', 'firm@pelvane.kr');
  assert.equal((await preview()).nPoizon, 2 * nPoizon);

  // Whoever logs in next has no part in them.
  for (const site of ['poizon', 'poizonp']) await app.api('linkUnlink', site);
  await app.api('logout');
  await app.api('login', 'admin@pelvane.example', 'admin1234');
  const other = await app.api('erpMatch', false);
  assert.ok(other.ok);
  assert.equal(other.nPoizon, 0);
});
