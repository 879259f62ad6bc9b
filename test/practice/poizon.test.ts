import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { bearer, PATHS } from '../../app/contract/server.ts';
import { NOT_SOLD } from '../../practice/catalogue.ts';
import { PRODUCTS, productOf, skusOf } from '../../practice/sites/poizon/market.ts';
import { PECULIAR } from '../../practice/sites/poizon/peculiar.ts';
import { DEMO, startPractice } from '../../practice/world.ts';

const NOW = Date.parse('2026-03-02T05:00:00Z');
const world = await startPractice({ clock: { now: () => NOW, sleep: async () => {} } });
after(world.close);

const post = async (path: string, body: object, token = '') => {
  const headers = { 'Content-Type': 'application/json', Authorization: bearer(token) };
  const answer = await fetch(world.serverUrl + path, { method: 'POST', headers, body: JSON.stringify(body) });
  return answer.json();
};

test("the maker's server names the prices that the seller portal shows, to whom is logged in", async () => {
  const { access_token } = await post(PATHS.login, { ...DEMO, device_id: 'pc' });
  const ask = (model_no: string, token = access_token) => post(PATHS.poizonSizes, { model_no }, token);

  const { ok, sizes, spu_id } = await ask('dd1391-100');
  const shown = skusOf(productOf(spu_id)!, NOW).filter(({ exposed }) => exposed);
  assert.ok(ok && sizes.length > 0);
  assert.deepEqual(
    sizes.map(({ price }: { price: number }) => price),
    shown.map(({ exposed }) => exposed),
  );
  assert.equal(sizes[0].size, '230');
  assert.deepEqual(await ask(NOT_SOLD), { ok: false, error: 'no_sizes' });
  assert.ok((await ask('DD1391-100', '')).error.code);
});

test('every peculiar product of the portal is on sale there', () => {
  const missing = Object.values(PECULIAR).filter(({ model }) => !PRODUCTS.some(good => good.model === model));
  assert.deepEqual(missing, []);
});
