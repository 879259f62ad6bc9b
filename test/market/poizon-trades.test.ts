/*
 * Reads trades from the drawer that opens beside a listing, for the whole product and for single
 * sizes. `poizonTrades` is the full way with search and kept answers, while `readPoizonTrades`
 * works directly on a given page. The main danger is a drawer that still shows older trades, so
 * the tests use practice products and a hand-made page whose drawers do just that. The first two
 * tests also check that a second request is met from what was kept.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { PoizonSizeSale } from '../../app/contract/page/product.ts';
import * as clock from '../../app/src/core/clock.ts';
import { read } from '../../app/src/core/store.ts';
import { poizonTrades, readPoizonTrades, type TradeOptions } from '../../app/src/market/poizon/trades.ts';
import { ensureWindow } from '../../app/src/market/slots.ts';
import { NOT_SOLD } from '../../practice/catalogue.ts';
import { historyOf, PRODUCTS, skusOf, spuOf } from '../../practice/sites/poizon/market.ts';
import { PECULIAR } from '../../practice/sites/poizon/peculiar.ts';
import { nextTurn, world } from './at-poizon.ts';

const goodOf = (model: string) => PRODUCTS.find(good => good.model === model)!;

/**
 * Waits a turn, asks for the trades and insists on success, so the tests that expect an error call
 * `poizonTrades` themselves.
 */
const tradesOf = async (model: string, spu = '', options: TradeOptions = {}) => {
  await nextTurn();
  const result = await poizonTrades(model, spu, options);
  assert.ok('ok' in result, JSON.stringify(result));
  return result;
};
const jobs = () => read<object[]>('speed-log.json', []).length;

test('the trades of a product come from its drawer, and for a while from there no more', async () => {
  const good = goodOf(PECULIAR.deafPriceLink.model);
  const { rows, diag } = await tradesOf(good.model);
  assert.equal(rows.length, 40);
  const prices = rows.map(({ price }) => price);
  // Both lists are compared as joined texts: the prices read, less the last two, must occur in the
  // expected ones in one piece. A new trade on top only shifts them.
  const expected = historyOf(good, clock.now()).map(({ price }) => price);
  // A trade of the last seconds may have come on top.
  assert.ok(expected.join().includes(prices.slice(0, -2).join()));
  assert.match(rows[0]!.time, /전$/);
  assert.match(rows[0]!.detail, /KR 2\d\d$/);
  // Both links appear among the steps in this order: after `시세` was pressed, `상세` had to be
  // pressed too.
  assert.match(diag!.steps.join(), /tr:open:시세:clicked,tr:open:상세:clicked/);

  const count = jobs();
  const again = await tradesOf(good.model, spuOf(good));
  // The kept answer holds 30 of the 40 rows. It is found although the SPU is given this time, and
  // no job is added.
  assert.deepEqual([again.cached, again.rows.length, jobs()], [true, 30, count]);
});

test('the last sale of each size is its own, or none', async t => {
  // The callback below throws on purpose, so the console is muted; the mock ends with this test.
  t.mock.method(console, 'error', () => {});
  const good = goodOf(PECULIAR.keepsTrades.model);
  const spu = spuOf(good);
  // Gives the two newest prices of a size, since a trade may come in between the reading and the
  // comparison.
  const lastOf = (size: string) => {
    const sku = skusOf(good, clock.now()).find(sku => sku.size === size)!;
    return historyOf(good, clock.now(), sku.id)
      .slice(0, 2)
      .map(({ price }) => price);
  };
  const parts: PoizonSizeSale[][] = [];
  // Notes its part and then throws. The four parts counted below prove that a failing callback
  // does not stop the reading.
  const onPart = (sales: PoizonSizeSale[]) => {
    parts.push(sales);
    throw new Error('not my fault');
  };
  // Nobody has bought 230 and 290, and the drawer then keeps the trades that it showed before.
  const options = { perSize: true, prefer: ['290', '270'], maxSizes: 4, paceMs: 1, onPart };
  // At most four sizes are read. The preferred ones come first, though 270 before 290 and not in
  // the order of `prefer`; 230 and 235 fill the rest.
  const { last = [] } = await tradesOf(good.model, spu, options);
  assert.deepEqual(
    last.map(({ size }) => size.replace(/\(.*/, '')),
    ['270', '290', '230', '235'],
  );
  // A size without a sale keeps its place in the list, with null and empty texts.
  assert.deepEqual(last[1], { size: '290(EU 45.5)', price: null, time: '', market: '' });
  assert.equal(last[2]?.price, null);
  assert.ok(lastOf('270').includes(last[0]!.price!));
  assert.ok(lastOf('235').includes(last[3]!.price!));
  assert.ok(last[0]!.market && last[0]!.time && last[0]!.route);
  // Each part holds all sizes read so far, not only the newest.
  assert.deepEqual(
    parts.map(sales => sales.length),
    [1, 2, 3, 4],
  );
  // The first size that is asked for is no exception.
  const again = await readPoizonTrades(
    ensureWindow('ptrade'),
    good.model,
    spu,
    { steps: [] },
    { perSize: true, prefer: ['290'], maxSizes: 1 },
  );
  // No size was read before this one, so the trades left in the drawer are those of the whole
  // product, and they must not pass for a sale of 290.
  assert.deepEqual('last' in again && again.last?.map(({ price }) => price), [null]);

  // Asked without a preference or a limit, the kept answer still gives the same four sizes.
  const kept = await tradesOf(good.model, spu, { perSize: true });
  assert.deepEqual([kept.cached, kept.last], [true, last]);
});

test('without the product or its drawer there are no trades, and the reason is told', async () => {
  await nextTurn();
  assert.deepEqual(await poizonTrades(NOT_SOLD), { error: 'nomatch' });
  await nextTurn();
  // Another listing of the same number is not this product.
  assert.deepEqual(await poizonTrades('DD1391-100', '99999'), { error: 'nomatch' });
  const diag = { steps: [] };
  // Without a row there is nothing to press, so both links end in `norow` and the error is
  // `nodrawer`; the full way above says `nomatch` for the same model.
  const read = await readPoizonTrades(ensureWindow('ptrade'), NOT_SOLD, '', diag);
  assert.deepEqual([read, diag.steps], [{ error: 'nodrawer' }, ['tr:open:시세:norow', 'tr:open:상세:norow']]);
});

/**
 * Two products with one drawer, which keeps its trades until the next ones are there and knows no Escape. Each opening
 * finds a new trade. What the list beside it can do is not only to choose a size.
 */
const strange = `<!doctype html><meta charset="utf-8"><input placeholder="품번">
  <div class="ant-table"><table><tbody>
    ${['AAAA-1', 'BBBB-2'].map(
      (model, at) =>
        `<tr class="ant-table-row" data-row-key="1111${at}"><td>품번: ${model}</td><td><a onclick="show()">시세</a></td></tr>`,
    )}
  </tbody></table></div>
  <div class="ant-drawer-content-wrapper" style="display:none"><p>거래내역</p>
    <table><tbody></tbody></table><button onclick="parentNode.style.display='none'">닫기</button></div>
  <ul onclick="document.title += event.target.innerText">
    ${['KR 250', '입찰 취소'].map(text => `<li class="ant-dropdown-menu-item">${text}</li>`).join('')}</ul>
  <script>
    const drawer = document.querySelector('.ant-drawer-content-wrapper');
    const show = () => {
      drawer.style.display = '';
      sessionStorage.opened = Number(sessionStorage.opened ?? 0) + 1;
      const row = '<tr><td>1시간 전</td><td>₩' + sessionStorage.opened + '0,000</td></tr>';
      setTimeout(() => { drawer.querySelector('tbody').innerHTML = row; }, 100);
    };
  </script>`;

test("a drawer passes off neither another product's trades nor old ones, and only its sizes are pressed", async () => {
  // The page counts its openings in `sessionStorage` and makes the price from the count, so the
  // third opening shows ₩30,000. The new row comes 100 milliseconds after the drawer is visible,
  // and until then the old trade stands there.
  world.site('poizon').serve('/main/goods/search', { body: strange });
  const page = ensureWindow('ptrade');
  await page.load('https://seller.poizon.com/main/goods/search');
  // `BBBB-2` is read twice, so that an old trade of the same product is given away by its price
  // just like one of another product.
  for (const [model, price] of [
    ['AAAA-1', 10_000],
    ['BBBB-2', 20_000],
    ['BBBB-2', 30_000],
  ] as const) {
    const read = await readPoizonTrades(page, model, '', { steps: [] }, { perSize: price === 30_000 });
    assert.deepEqual('rows' in read && read.rows.map(trade => trade.price), [price]);
  }
  // Each press on the list adds the item's text to the title. `KR 250` alone means that the size
  // was pressed once and `입찰 취소` was not pressed.
  assert.equal(await page.run('document.title'), 'KR 250');
});
