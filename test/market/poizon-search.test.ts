/*
 * Takes the portal search apart and checks its steps on a practice page: making the page ready,
 * finding a listing, reading its sizes or trades, and searching by name. `poizonSearchPage` comes
 * before `poizonFind`, and `readSkuRows` works on the table that the last find has left. All tests
 * share one window and one site, so prepared answers, habits and faces are withdrawn before the
 * next test. The thread through most cases is that a failure must not look like a missing product.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { amongScripts, evalIn } from '../../app/src/core/page-script.ts';
import { stateOf } from '../../app/src/links/link-states.ts';
import { productsIn } from '../../app/src/market/poizon/answers.ts';
import { poizonSearchByName } from '../../app/src/market/poizon/name-search.ts';
import { readRows } from '../../app/src/market/poizon/rows.ts';
import { poizonFind, poizonSearchPage } from '../../app/src/market/poizon/search.ts';
import { readSkuRows, skuOut } from '../../app/src/market/poizon/skus.ts';
import { readPoizonTrades } from '../../app/src/market/poizon/trades.ts';
import type { Diag } from '../../app/src/market/records.ts';
import { ensureWindow } from '../../app/src/market/slots.ts';
import { NOT_SOLD, SPECIAL } from '../../practice/catalogue.ts';
import { PECULIAR } from '../../practice/sites/poizon/peculiar.ts';
import { hurry, nextTurn, world } from './at-poizon.ts';

const CALL = '/api/v1/h5/gw/intl-merchant-platform/oversea/aurora-spu/merchant/search';
const money = (amount: number) => ({ money: { amount }, amountText: `₩${amount.toLocaleString('ko-KR')}` });

/** The portal's answer with one product. */
const listing = (articleNumber: string, price: number) => ({
  code: 200,
  data: {
    total: 1,
    merchantSpuDtoList: [
      {
        articleNumber,
        globalSpuId: '77001',
        title: '덩크',
        brandName: 'NIKE',
        logoUrl: '',
        saleInfo: { last30GlobalSaleNum: '12', last30LocalSaleNum: '<5' },
        salePriceAndNumMap: { CN: { globalLowestAvgPrice: money(price) } },
        priceInfo: { globalMinPrice: money(price) },
        biddable: true,
        hasSku: true,
        bidTarget: '_blank',
        bidQuery: '',
        trendEnable: true,
      },
    ],
  },
});

const page = ensureWindow('poizon');
const diag: Diag = { steps: [] };
/**
 * Makes the page ready, searches, and gives the whole result for a single product, else the error
 * or the state as one word. So a test can compare every kind of failure as a plain string.
 */
const find = async (key: string, hint = '') => {
  assert.deepEqual(await poizonSearchPage(page, diag), {});
  const found = await poizonFind(page, key, hint, diag);
  if (found.error) return found.error;
  const { res } = found;
  return res.state === 'ok' ? res : res.state;
};
/**
 * The second value is the price shown to buyers. A failure comes back as its word and so cannot
 * pass for a price.
 */
const priceOf = async (key: string) => {
  const res = await find(key);
  return typeof res === 'string' ? res : String(res.vals[1]);
};

test('the right listing among those that look alike, or none', async () => {
  const listed = async (key: string) => {
    const res = await find(key);
    return typeof res === 'string' ? res : res.rows.find(({ spu }) => spu === res.spu)!.full;
  };
  assert.equal(await listed('DD1391-100'), 'DD1391-100');
  // The portal writes this listing with a longer number than the one asked for; it is found all
  // the same and reported as it is listed.
  assert.equal(await listed(SPECIAL.twoNumbers.model), PECULIAR.listedLonger.listedAs);
  // `other` means that rows came but none fits, `empty` that no rows came.
  assert.equal(await listed(NOT_SOLD), 'other');
  assert.equal(await listed(SPECIAL.onlyAtKream.model), 'empty');
});

test('the table of the last search is never taken for the answer', async () => {
  const site = world.site('poizon');
  // This leaves a table with the same model in place. Each answer below has a price of its own, so
  // a table read too early is given away by its price.
  await find('DD1391-100');
  site.serve(CALL, { body: listing('DD1391-100', 100_000), times: 1 });
  assert.equal(await priceOf('DD1391-100'), '₩100,000');
  // While this answer is on its way, the table with ₩100,000 still stands on the page.
  site.serve(CALL, { body: listing('DD1391-100', 90_000), delay: 1200, times: 1 });
  assert.equal(await priceOf('DD1391-100'), '₩90,000');
  // An answer that never comes, and one that is only an excuse.
  for (const answer of [{ status: 0 }, { body: { code: 500, data: null } }]) {
    // Only one answer is spoilt, so a price can only come from asking once more. The pattern
    // allows ₩100,000 to ₩199,000, which shuts out the ₩90,000 still in the table.
    site.serve(CALL, { ...answer, times: 1 });
    assert.match(await priceOf('DD1391-100'), /^₩1\d\d,000$/);
    // Brings ₩90,000 back, so that the second round too starts from a price outside the pattern.
    site.serve(CALL, { body: listing('DD1391-100', 90_000), times: 1 });
    assert.equal(await priceOf('DD1391-100'), '₩90,000');
  }
});

test('a silent portal does not say that a product is missing', async () => {
  const site = world.site('poizon');
  // The table of another model is left standing; read in place of the missing answer, it would
  // give `other` and not `fail`.
  await find('DD1391-100');
  site.serve(CALL, { status: 0 });
  assert.equal(await hurry(find('HM4740-001')), 'fail');
  assert.deepEqual(await hurry(poizonSearchByName('덩크')), { error: 'fail' });
  site.serve(CALL, { times: 0 });
});

test('a portal too busy to look does not say that there is nothing', async () => {
  const answer = (json: object) => productsIn({ kind: 'call', url: '', body: '', json });
  // A good answer without products gives 0 even if its list is null. A failed one gives null
  // although its total is 0 as well.
  assert.equal(answer({ code: 200, data: { total: 0, merchantSpuDtoList: null } }), 0);
  assert.equal(answer({ code: 500, data: { total: 0, merchantSpuDtoList: [] } }), null);
  const site = world.site('poizon');
  site.habits.add('busy');
  assert.deepEqual(await poizonSearchPage(page, diag, true), {});
  assert.equal(await find('DD1391-100'), 'fail');
  assert.deepEqual(await poizonSearchByName('덩크'), { error: 'noread' });
  site.habits.clear();
  // The search has to succeed while the portal is not busy, so that the failure below belongs to
  // reading the trades.
  await find('DD1391-100');
  site.habits.add('busy');
  assert.deepEqual(await readPoizonTrades(page, 'DD1391-100', '', diag), { error: 'fail' });
  site.habits.clear();
});

test('the sizes of a product, of which the page draws only some at a time', async () => {
  const { manySizes, noSkus } = PECULIAR;
  await find(manySizes.model);
  const skus = skuOut((await readSkuRows(page, manySizes.model, '', diag)) ?? []);
  // These are 23 sizes from 210 to 320 in steps of 5. A row that was missed, read twice or out of
  // order would break the comparison.
  assert.deepEqual(
    skus.map(({ size }) => Number(size)),
    Array.from({ length: 23 }, (_, step) => 210 + step * 5),
  );
  assert.ok(skus.filter(({ price }) => price).length > 15);
  assert.ok(skus.every(({ avg, sales }) => avg && sales));
  // A list that is open already may be old.
  await page.run("document.querySelector('.ant-table .ant-table .ant-table-row td').innerText = 'KR 999'");
  // The first size was just overwritten in the open list, so KR 210 can only come back if the list
  // is drawn anew.
  const [first] = (await readSkuRows(page, manySizes.model, '', diag)) ?? [];
  assert.match(first!.size, /^KR 210/);

  await find(noSkus.model);
  // A product without a list of sizes gives null, not an empty list.
  assert.equal(await readSkuRows(page, noSkus.model, '', diag), null);
});

test('a table that names no model is read by what React has drawn it from, but not from what was there before', async () => {
  await find('DD1391-100');
  // Hangs made-up records on the rows in the way React keeps its own, under a key that starts with
  // `__reactFiber$`. The text of the product cell is overwritten, so that the number can be found
  // nowhere else.
  const forget = amongScripts(() => {
    for (const [place, row] of document.querySelectorAll<HTMLElement>('.ant-table-row').entries()) {
      const record = { articleNumber: `X1-${place}`, globalSpuId: 5000 + place };
      Object.assign(row, { __reactFiber$p1: { return: { memoizedProps: { record }, return: null } } });
      // The last row has been used for another product before.
      row.dataset.rowKey = String(place === 3 ? 7777 : record.globalSpuId);
      row.children[1]!.textContent = '덩크';
    }
    return true;
  });
  assert.ok(await evalIn(page, forget));
  const res = await readRows(page, 'X1-2', '');
  assert.equal(res?.state === 'ok' && res.spu, '5002');
  // The record of this row says 5003 but its row key says 7777, so the record is not believed and
  // no row fits.
  assert.equal((await readRows(page, 'X1-3', ''))?.state, 'other');
});

test('products by name', async () => {
  const named = await poizonSearchByName('젤 NYC');
  assert.ok('ok' in named);
  const [first] = named.candidates;
  assert.equal(named.candidates.length, 2);
  assert.equal(first?.id, SPECIAL.adult.model);
  assert.match(first.name, /젤 NYC/);

  await nextTurn();
  // Finding nothing is a success with an empty list, whereas a silent or busy portal gives an
  // error.
  assert.deepEqual(await poizonSearchByName('없는 상품 이름'), { ok: true, candidates: [] });
});

test('a session that ends during a search is a missing login', async () => {
  const site = world.site('poizon');
  // The page is made ready while the session still holds. The sign-out comes after that, so the
  // search itself has to notice it.
  await poizonSearchPage(page, diag);
  site.face = 'signed-out';
  assert.equal((await poizonFind(page, 'DD1391-100', '', diag)).error, 'not_logged_in');
  assert.equal(stateOf('poizon'), 'unlinked');
  await nextTurn();
  assert.deepEqual(await poizonSearchByName('덩크'), { error: 'not_logged_in' });
  site.face = 'normal';
});
