/*
 * Follows the sizes of one product through their sources: the portal's search, the server in front
 * of it, and the server alone. The steps build on each other, because the site's face and the
 * server's answer stay as set until they are changed. Each failure has to end in its own word.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { poizonSizes } from '../../app/src/market/poizon/bid-sizes.ts';
import { setApiSizes } from '../../app/src/market/server-sizes.ts';
import { ensureWindow } from '../../app/src/market/slots.ts';
import { PRODUCTS, spuOf } from '../../practice/sites/poizon/market.ts';
import { hurry, nextTurn, world } from './at-poizon.ts';

const site = world.site('poizon');

const sizesOf = async (spu: string, model = '') => {
  await nextTurn();
  return poizonSizes(spu, true, model);
};

test('the sizes of a product come from the server, the search or the bid page; each failure has its word', async () => {
  const model = 'DD1391-100';
  const spu = spuOf(PRODUCTS.find(good => good.model === model)!);
  const searched = await sizesOf(spu, model);
  assert.ok('ok' in searched && searched.sizes.every(({ price }) => price));
  assert.equal(searched.size_sales?.length, 12);
  // Another listing of the same number is not this product.
  const other = await hurry(sizesOf('99999', model));
  assert.deepEqual(other, { error: 'nosizes' });

  const sizes = [{ size: '270', price: 150_000 }];
  setApiSizes(async () => ({ ok: true, sizes, spu_id: spu }));
  const served = await sizesOf(spu, model);
  // The server's sizes win, but the sales by size are still added from the portal.
  assert.ok('ok' in served && served.size_sales);
  assert.deepEqual([served.src, served.sizes], ['api', sizes]);

  site.face = 'signed-out';
  await ensureWindow('poizon').load('https://seller.poizon.com/');
  // Signed out, the same answer of the server stands alone, without `size_sales`.
  assert.deepEqual(await sizesOf(spu, model), { ok: true, src: 'api', sizes });
  setApiSizes(null);
  assert.deepEqual(await sizesOf(spu, model), { error: 'not_logged_in' });
  assert.deepEqual(await sizesOf(spu), { error: 'not_logged_in' });
  // The SPU is judged before the login: `12a` gives `noread` although the site is signed out.
  assert.deepEqual(await sizesOf('12a'), { error: 'noread' });

  site.face = 'blocked';
  const blocked = await sizesOf(spu);
  assert.ok('reason' in blocked && blocked.reason);
});
