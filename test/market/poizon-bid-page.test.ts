import assert from 'node:assert/strict';
import { test } from 'node:test';
import * as clock from '../../app/src/core/clock.ts';
import { read, writeMap } from '../../app/src/core/store.ts';
import { isBidPage, rememberBidUrl } from '../../app/src/market/poizon/bid-page.ts';
import { poizonLinkOf, readBidSizes } from '../../app/src/market/poizon/bid-sizes.ts';
import { poizonFind, poizonSearchPage } from '../../app/src/market/poizon/search.ts';
import type { Diag } from '../../app/src/market/records.ts';
import { ensureWindow } from '../../app/src/market/slots.ts';
import { PRODUCTS, skusOf, spuOf } from '../../practice/sites/poizon/market.ts';
import { PECULIAR } from '../../practice/sites/poizon/peculiar.ts';
import { until } from '../app.ts';
import { world } from './at-poizon.ts';

const site = world.site('poizon');
const FILE = 'poizon-bid-urls.json';
const HOME = 'https://seller.poizon.com';
const page = ensureWindow('poizon');

const spuWith = (model: string) => spuOf(PRODUCTS.find(good => good.model === model)!);

/** The prices of a product in the practice portal, which move with the hour. */
const pricesOf = (model: string) => {
  const good = PRODUCTS.find(good => good.model === model)!;
  return skusOf(good, Date.now()).map(({ exposed }) => exposed);
};

const sizesAfter = async (model: string, prepare: (diag: Diag) => Promise<unknown>, rowClick = false) => {
  const diag: Diag = { steps: [] };
  await prepare(diag);
  const before = pricesOf(model);
  const result = await readBidSizes(page, spuWith(model), diag, rowClick ? model : '', rowClick);
  assert.ok('sizes' in result && result.sizes, JSON.stringify({ result, diag }));
  const prices = result.sizes.map(({ price }) => price);
  assert.ok(
    [before, pricesOf(model)].some(expected => `${expected}` === `${prices}`),
    `${prices}`,
  );
  return { sizes: result.sizes.map(({ size }) => size), steps: diag.steps.join() };
};

test('every road leads to the prices of the product itself', async () => {
  const { noSkus, sameWindow, european, unselected } = PECULIAR;
  const search = (model: string) => async (diag: Diag) => {
    await poizonSearchPage(page, diag);
    await poizonFind(page, model, '', diag);
  };
  const none = async () => {};

  // The portal's own address; Korean sizes are asked for, and sizes that are not selected are selected.
  assert.equal((await sizesAfter(european.model, none)).sizes[8], '270 (EU 42.5)');
  assert.match((await sizesAfter(unselected.model, none)).steps, /bid:select:clicked/);
  assert.deepEqual(read(FILE, {}), {});

  // The row in the search, which wants a window of its own for the page or shows it in this one.
  for (const { model } of [noSkus, sameWindow])
    assert.match((await sizesAfter(model, search(model), true)).steps, /bid:row:ok/);
  const spu = spuWith(noSkus.model);
  assert.equal(poizonLinkOf(spu), `${HOME}/main/bid/${spu}?source=goodsSearch`);
});

test('a page that shows itself only after a search is found that way, and directly from then on', async () => {
  const { model } = PECULIAR.onlyFromSearch;
  const spu = spuWith(model);
  const diag: Diag = { steps: [] };
  const reading = readBidSizes(page, spu, diag, model);
  const isRefused = () => page.run<boolean>("document.body.innerText.includes('상품 검색에서 다시 선택')");
  await until('the page without the product', () => isRefused().catch(() => false));
  await clock.advance(7000);
  const found = await reading;
  assert.ok('sizes' in found && found.sizes?.some(({ price }) => price), JSON.stringify(diag));
  assert.match(diag.steps.join(), /bid:none.*bid:via-search:\?.*bid:search:ok/);
  assert.match(poizonLinkOf(spu)!, /scene=/);

  diag.steps = [];
  assert.ok('sizes' in (await readBidSizes(page, spu, diag, '')));
  assert.doesNotMatch(diag.steps.join(), /bid:none/);
});

/** A bid page of another make, which notes what is pressed. */
const strange = `<!doctype html><meta charset="utf-8"><title></title>
  <nav><span>KR</span></nav>
  <div><div><span>US</span></div><div><span>UK</span></div></div>
  <label>전체 선택</label>
  <button>노출가 전체 적용</button><button title="일괄 입찰">노출가 전체 보기</button>
  <button>노출가 전체 조회</button><button>입찰하기</button>
  <table><tbody>
    <tr><td>9.5<br>SKU_ID 1</td><td>₩125,000<br><button>적용</button></td></tr>
    <tr><td>10<br>SKU_ID 2</td><td><button>적용</button></td></tr>
  </tbody></table>
  <script>onclick = ({ target }) => { document.title += target.innerText + '|'; };</script>`;

test('nothing is pressed but the selection, the size system and what shows prices', async () => {
  site.serve('/main/bid/777', { body: strange });
  const { sizes } = (await readBidSizes(page, '777', { steps: [] }, '')) as { sizes: object[] };
  assert.deepEqual(sizes, [
    { size: 'US 9.5', price: 125_000 },
    { size: 'US 10', price: null },
  ]);
  assert.equal(await page.run('document.title'), '전체 선택|US|노출가 전체 조회|');
});

test('addresses that worked are remembered, 500 of them, and used only on the portal', () => {
  for (const [url, expected] of [
    [`${HOME}/main/bid/1?spuId=1`, true],
    [`${HOME}/main/bidding`, false],
    ['/main/bid/1', false],
  ] as const)
    assert.equal(isBidPage(url), expected, url);

  writeMap(FILE, new Map());
  for (let spu = 1000; spu >= 501; spu--) rememberBidUrl(String(spu), `${HOME}/main/bid/${spu}?old`);
  rememberBidUrl('1000', `${HOME}/main/bid/1000?new`);
  assert.equal(poizonLinkOf('1000'), `${HOME}/main/bid/1000?new`);
  rememberBidUrl('1', 'https://elsewhere.example/main/bid/1');
  assert.equal(poizonLinkOf('1'), `${HOME}/main/bid/1`);
  assert.equal(poizonLinkOf('1000'), `${HOME}/main/bid/1000`);
  assert.equal(poizonLinkOf('999'), `${HOME}/main/bid/999?old`);
  assert.equal(poizonLinkOf('12a45'), null);
});
