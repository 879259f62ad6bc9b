/*
 * Reads sizes and prices of products in the POIZON seller portal, from the bid page directly, by
 * way of the search, or from a size server. The tests share one window and one stored file of
 * remembered bid addresses, which they inspect and overwrite. Answers put in place of the portal's
 * own are withdrawn with times: 0 where later tests need the real ones. The last test leaves the
 * portal blocked, so it has to stay last.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import * as clock from '../../app/src/core/clock.ts';
import { read, writeMap } from '../../app/src/core/store.ts';
import { isBidPage, rememberBidUrl } from '../../app/src/market/poizon/bid-page.ts';
import { poizonLinkOf, poizonSizes, readBidSizes } from '../../app/src/market/poizon/bid-sizes.ts';
import { poizonFind, poizonSearchPage } from '../../app/src/market/poizon/search.ts';
import type { Diag } from '../../app/src/market/records.ts';
import { setApiSizes } from '../../app/src/market/server-sizes.ts';
import { ensureWindow } from '../../app/src/market/slots.ts';
import { PRODUCTS, skusOf, spuOf } from '../../practice/sites/poizon/market.ts';
import { PECULIAR } from '../../practice/sites/poizon/peculiar.ts';
import { nextTurn, world } from './at-poizon.ts';

const site = world.site('poizon');
const FILE = 'poizon-bid-urls.json';
const HOME = 'https://seller.poizon.com';
const page = ensureWindow('poizon');

const spuWith = (model: string) => spuOf(PRODUCTS.find(good => good.model === model)!);

/** The prices of a product in the practice portal, which move with the hour. */
const pricesOf = (model: string) => {
  const good = PRODUCTS.find(good => good.model === model)!;
  return skusOf(good, clock.now()).map(({ exposed }) => exposed);
};

/**
 * Brings the window into a starting state with prepare, then reads the bid page. The model is
 * handed over only for a click on the search row; otherwise the read has just the product id. The
 * steps come back as one string for matching.
 */
const sizesAfter = async (model: string, prepare: (diag: Diag) => Promise<unknown>, rowClick = false) => {
  const diag: Diag = { steps: [] };
  await prepare(diag);
  const before = pricesOf(model);
  const result = await readBidSizes(page, spuWith(model), diag, rowClick ? model : '', rowClick);
  assert.ok('sizes' in result && result.sizes, JSON.stringify({ result, diag }));
  const prices = result.sizes.map(({ price }) => price);
  // The hour may turn during the read, so the prices from before and from now are both accepted.
  // Lists are compared as text, where a missing price is an empty place: [125000, null] becomes
  // '125000,'.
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
  // Both products opened at the portal's own address, and that leaves nothing to remember.
  assert.deepEqual(read(FILE, {}), {});

  // The row in the search, which wants a window of its own for the page or shows it in this one.
  for (const { model } of [noSkus, sameWindow])
    assert.match((await sizesAfter(model, search(model), true)).steps, /bid:row:ok/);
  const spu = spuWith(noSkus.model);
  // The address now carries the query that came with the row click, so this one was remembered.
  assert.equal(poizonLinkOf(spu), `${HOME}/main/bid/${spu}?source=goodsSearch`);
});

test('a page that shows itself only after a search is found that way, and directly from then on', async () => {
  const { model } = PECULIAR.onlyFromSearch;
  const spu = spuWith(model);
  const diag: Diag = { steps: [] };
  const found = await readBidSizes(page, spu, diag, model);
  assert.ok('sizes' in found && found.sizes?.some(({ price }) => price), JSON.stringify(diag));
  // The order of the steps matters: the direct address shows nothing, then the search is tried and
  // succeeds.
  assert.match(diag.steps.join(), /bid:none.*bid:via-search:\?.*bid:search:ok/);
  assert.match(poizonLinkOf(spu)!, /scene=/);

  diag.steps = [];
  // The empty model gives the read nothing to search for, so the remembered address has to be
  // enough by itself.
  assert.ok('sizes' in (await readBidSizes(page, spu, diag, '')));
  assert.doesNotMatch(diag.steps.join(), /bid:none/);
});

test('where the portal leads on to another product, nothing is read or remembered of that one', async () => {
  const [spu, other] = ['DD1391-100', 'DD1391-103'].map(spuWith) as [string, string];
  // Plants an address that belongs to another product under this id.
  writeMap(FILE, new Map([[spu, `${HOME}/main/bid/${other}?source=goodsSearch`]]));
  // The planted address is refused in favour of the plain one, and asking for the link also
  // removes it from the file.
  assert.equal(poizonLinkOf(spu), `${HOME}/main/bid/${spu}`);
  assert.deepEqual(read(FILE, {}), {});

  site.serve(`/main/bid/${spu}`, { status: 302, headers: { Location: `/main/bid/${other}` } });
  const diag: Diag = { steps: [] };
  // The model allows a second try through the search, which is led astray too: hence 'bid:other'
  // twice in the steps.
  assert.deepEqual(await readBidSizes(page, spu, diag, 'DD1391-100'), { sizes: null, empty: true });
  assert.match(diag.steps.join(), /bid:other.*bid:via-search.*bid:other/);
  assert.deepEqual(read(FILE, {}), {});
  // Takes the redirect back, because the next test reads the same product.
  site.serve(`/main/bid/${spu}`, { times: 0 });
});

test('a portal too busy for prices does not say that there are none', async () => {
  const call = '/api/v1/h5/gw/adapter/pc/bidding/query/querySaleNowInfo';
  site.serve(call, { body: { code: 20_900_010, data: null } });
  // The strict comparison matters here: an added empty: true, as in the test before, would claim
  // that the product has no prices.
  assert.deepEqual(await readBidSizes(page, spuWith('DD1391-100'), { steps: [] }, ''), { sizes: null });
  site.serve(call, { times: 0 });
});

test('of a size in two colours the lower price counts, on the bid page as in the search', async () => {
  const { model } = PECULIAR.twoColours;
  const lowest = () => {
    const skus = skusOf(PRODUCTS.find(good => good.model === model)!, clock.now());
    // Groups the colours by size and takes the lowest price of each. A missing price counts as
    // Infinity, so 150000 and none give 150000, and a size without any price drops out.
    return Map.groupBy(skus, ({ size }) => size)
      .values()
      .map(same => Math.min(...same.map(({ exposed }) => exposed ?? Number.POSITIVE_INFINITY)))
      .filter(Number.isFinite)
      .toArray();
  };
  const onBidPage = await readBidSizes(page, spuWith(model), { steps: [] }, '');
  const searched = await sizesOf(spuWith(model), model);
  for (const found of [onBidPage, searched]) {
    assert.ok('sizes' in found && found.sizes, JSON.stringify(found));
    // Sizes without a price are left out here too, to match what lowest() drops.
    assert.deepEqual(
      found.sizes.flatMap(({ price }) => price ?? []),
      lowest(),
    );
  }
});

/** A bid page of another make, which notes what is pressed. */
const strange = `<!doctype html><meta charset="utf-8"><title></title>
  <nav><span>KR</span></nav>
  <div><div><span>US</span></div><div><span>UK</span></div></div>
  <label>전체 선택</label>
  <button>노출가 전체 적용</button><button title="일괄 입찰">노출가 전체 보기</button>
  <button>노출가 전체 조회</button><button>입찰하기</button>
  <table><tbody>
    <tr><td>₩1 적용</td></tr>
    <tr><td>9.5<br>SKU_ID 1</td><td>₩125,000<br><button>적용</button></td></tr>
    <tr><td>10<br>SKU_ID 2</td><td id="later"><button>적용</button></td></tr>
    <tr><td>11<br>SKU_ID 3</td><td><input value="1"><input aria-valuenow="99000" value="99 thousand"></td></tr>
    <tr><td>12<br>SKU_ID 4</td><td></td></tr>
  </tbody></table>
  <script>onclick = ({ target }) => {
    document.title += target.innerText + '|';
    if (target.innerText === '노출가 전체 조회') later.prepend('₩130,000', document.createElement('br'));
  };</script>`;

test('nothing is pressed but the selection, the size system and what shows prices', async () => {
  site.serve('/main/bid/777', { body: strange });
  const { sizes } = (await readBidSizes(page, '777', { steps: [] }, '')) as { sizes: object[] };
  // The cells say only 9.5 or 10; the US comes from the size system that was pressed. Size 10 gets
  // its price only after the button that shows prices, size 11 takes 99000 from aria-valuenow and
  // not from the text of the field, and size 12 has none. The first row names no size and is left
  // out.
  assert.deepEqual(sizes, [
    { size: 'US 9.5', price: 125_000 },
    { size: 'US 10', price: 130_000 },
    { size: 'US 11', price: 99_000 },
    { size: 'US 12', price: null },
  ]);
  // The page adds the text of whatever is clicked to its title. The title therefore proves both
  // the order of the clicks and that no button for applying or bidding was among them.
  assert.equal(await page.run('document.title'), '전체 선택|US|노출가 전체 조회|');
});

test('addresses that worked are remembered, 500 of them, and used only on the portal', () => {
  for (const [url, expected] of [
    [`${HOME}/main/bid/1?spuId=1`, true],
    [`${HOME}/main/bidding`, false],
    ['/main/bid/1', false],
  ] as const)
    assert.equal(isBidPage(url), expected, url);

  // The ids run down from 1000 to 501, so the entry written first has the highest number. A plain
  // object would list such keys in rising order, and then a different entry would count as the
  // oldest.
  const spus = Array.from({ length: 500 }, (_, step) => String(1000 - step));
  writeMap(FILE, new Map(spus.map(spu => [spu, `${HOME}/main/bid/${spu}?old`])));
  // Renewing an address changes it but doesn't make it newer: 1000 is still the first to go.
  rememberBidUrl('1000', `${HOME}/main/bid/1000?new`);
  assert.equal(poizonLinkOf('1000'), `${HOME}/main/bid/1000?new`);
  // This is entry 501, so it pushes out 1000, which falls back to the plain address below, while
  // 999 keeps its own. The foreign address itself is not used for a link.
  rememberBidUrl('1', 'https://elsewhere.example/main/bid/1');
  assert.equal(poizonLinkOf('1'), `${HOME}/main/bid/1`);
  assert.equal(poizonLinkOf('1000'), `${HOME}/main/bid/1000`);
  assert.equal(poizonLinkOf('999'), `${HOME}/main/bid/999?old`);
  // An id that isn't made of digits alone gets no link at all.
  assert.equal(poizonLinkOf('12a45'), null);
});

/**
 * Moves on to the next turn first, so that calls in a row don't hold each other up.
 */
const sizesOf = async (spu: string, model = '') => {
  await nextTurn();
  return poizonSizes(spu, true, model);
};

test('the sizes of a product come from the server, the search or the bid page; each failure has its word', async () => {
  const model = 'DD1391-100';
  const spu = spuWith(model);
  const searched = await sizesOf(spu, model);
  assert.ok('ok' in searched && searched.sizes.every(({ price }) => price));
  assert.equal(searched.size_sales?.length, 12);
  // Another listing of the same number is not this product.
  const other = await sizesOf('99999', model);
  assert.deepEqual(other, { error: 'nosizes' });

  const sizes = [{ size: '270', price: 150_000 }];
  setApiSizes(async () => ({ ok: true, sizes, spu_id: spu }));
  const served = await sizesOf(spu, model);
  // The server's answer has no sales in it, so size_sales must still have come from the portal.
  assert.ok('ok' in served && served.size_sales);
  assert.deepEqual([served.src, served.sizes], ['api', sizes]);

  site.face = 'signed-out';
  // Loads the portal anew, so that the window itself shows the signed-out state and not a page
  // from before.
  await page.load('https://seller.poizon.com/');
  // The server's sizes are enough without a login; only the sales are missing from the answer.
  assert.deepEqual(await sizesOf(spu, model), { ok: true, src: 'api', sizes });
  setApiSizes(null);
  assert.deepEqual(await sizesOf(spu, model), { error: 'not_logged_in' });
  assert.deepEqual(await sizesOf(spu), { error: 'not_logged_in' });
  // A malformed id is reported as such even while signed out, so it is told apart from a missing
  // login.
  assert.deepEqual(await sizesOf('12a'), { error: 'noread' });

  site.face = 'blocked';
  const blocked = await sizesOf(spu);
  assert.ok('reason' in blocked && blocked.reason);
});
