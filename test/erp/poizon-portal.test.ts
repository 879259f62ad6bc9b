import assert from 'node:assert/strict';
import { test } from 'node:test';
import { asksOf, saleOf } from '../../app/src/erp/poizon-answers.ts';
import { collectAsks, collectSales } from '../../app/src/erp/poizon-portal.ts';
import { hurried, logIn, world } from './at-shops.ts';

test('what a sale is', () => {
  const cases: [line: object, found: object | null][] = [
    [{ orderNo: '1' }, null],
    [
      { subOrderNo: 7, fulfillmentInfoResp: { fulfillmentTypeDesc: '보관 하자' } },
      { ref: 'pz:7', kind: 'storage' },
    ],
    [
      {
        orderItemId: 'a',
        expressNo: 'CJ 1',
        price: { money: { amount: 99.6 } },
        settleAmount: { money: {} },
        timeInfoResp: { createTime: '2026/03/05 11:00', successTime: '어제' },
      },
      {
        ref: 'pz:a',
        kind: 'normal',
        invoice: '',
        price: 100,
        settle: null,
        created: '2026-03-05',
        succeed: null,
      },
    ],
  ];
  for (const [line, found] of cases) {
    if (found) assert.partialDeepStrictEqual(saleOf(line), found);
    else assert.equal(saleOf(line), null);
  }
});

test('the sizes of an ask, with what each costs', () => {
  const price = (globalSkuId: unknown, amount: number) => ({ globalSkuId, price: { money: { amount } } });
  const sizesOf = (entry: object) =>
    asksOf(entry, 'normal').map(({ size, qty, price }) => [size, qty, price]);
  const stock = (...ids: number[]) => ids.map(globalSkuId => ({ globalSkuId }));
  assert.deepEqual(
    sizesOf({
      sizeListDesc: '250,,260, 270',
      skuInventoryInfoList: stock(1, 2, 3, 4),
      skuExtraInfoList: [price('2', 10), price(2, 20), price(3, 30)],
    }),
    [
      ['250', 1, null],
      ['260', 2, 20],
      ['270', 1, 30],
    ],
  );
  const one = { sizeListDesc: '250', skuInventoryInfoList: stock(1), totalQuantity: '4' };
  assert.deepEqual(sizesOf({ ...one, skuExtraInfoList: [price(1, 10), price(1, 10)] }), [['250', 4, 10]]);
});

test('the sales and asks of a seller are read from the portal', async () => {
  for (const lost of await Promise.all([collectSales('main'), collectAsks('main')]))
    assert.partialDeepStrictEqual(lost, { ok: false, login: true });

  await logIn('poizon');
  const told: string[] = [];
  const [sales, asks, second] = await Promise.all([
    collectSales('main'),
    collectAsks('main', page => told.push(page)),
    collectSales('main'),
  ]);
  assert.ok(!second.ok && !second.login);
  assert.ok(sales.ok && asks.ok, JSON.stringify([sales, asks]));
  assert.deepEqual([sales.orders.length, sales.total, sales.pages, sales.stopped], [45, 45, 3, false]);
  assert.ok(sales.orders.every(({ model, size, price, created }) => model && size && price && created));
  const days = sales.orders.map(({ created }) => created!);
  assert.deepEqual(days, days.toSorted().reverse());

  assert.equal(asks.complete, true);
  assert.deepEqual([...new Set(asks.listings.map(({ kind }) => kind))], ['normal', 'storage']);
  assert.ok(asks.listings.every(({ size, price }) => size && price));
  assert.deepEqual(told, ['spot/bid', 'spot/bid 2/3쪽', 'spot/bid 3/3쪽', 'consign/bid', 'defect/bid']);

  world.site('poizon').habits.add('hasty');
  const again = await collectSales('main');
  world.site('poizon').habits.delete('hasty');
  assert.partialDeepStrictEqual(again, { ok: true, pages: 3, total: 45 });
  assert.equal(again.ok && again.orders.length, 45, 'where the first page is answered twice');

  const newest = await collectSales('main', { onBatch: () => true });
  assert.ok(newest.ok);
  assert.deepEqual([newest.pages, newest.stopped], [1, true]);
});

test('a portal that fails has lost no login; one that leads to another site has', async () => {
  const site = world.site('poizon');
  site.face = 'failing';
  assert.partialDeepStrictEqual(await hurried(collectSales('main')), { ok: false, login: false });
  site.face = 'normal';
  const [Location, body] = ['https://www.poizon.com/login', '<!doctype html><p>Log in</p>'];
  site.serve('seller.poizon.com/main/orders/management', { status: 302, headers: { Location }, times: 1 });
  site.serve('www.poizon.com/login', { body, times: 1 });
  assert.partialDeepStrictEqual(await hurried(collectSales('main')), { ok: false, login: true });
});
