/*
 * Runs KREAM searches by name, model-number reads and full lookups against the practice site. The
 * tests share one request log, one login and one store of remembered addresses, so they build on
 * each other in order. The last one switches the site to its captcha face and leaves it there, so
 * a test that needs normal pages has to come before it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { advance } from '../../app/src/core/clock.ts';
import { knownKreamUrl, rememberUrl } from '../../app/src/market/choices.ts';
import { readModel } from '../../app/src/market/kream/product-page.ts';
import { searchByName } from '../../app/src/market/kream/search.ts';
import { isOpen, stopAll } from '../../app/src/market/slots.ts';
import { CATALOGUE } from '../../practice/catalogue.ts';
import { until } from '../app.ts';
import { good, lookUp, signIn, site, urlOf } from './at-kream.ts';
import { world } from './at-markets.ts';

const MINUTE = 60_000;
const find = async (words: string) => {
  await advance(MINUTE);
  return searchByName(words);
};

test('a search by name gives what the user can choose from', async () => {
  const found = await find('리나일론 숄더백');
  assert.ok('ok' in found);
  const goods = CATALOGUE.filter(({ name }) => name.includes('리나일론'));
  // Both lists are sorted, so only the set of ids counts, not the order in which the search lists
  // them.
  assert.deepEqual(found.candidates.map(({ id }) => id).sort(), goods.map(({ no }) => no).sort());
  for (const { href, thumb, brand, name, price } of found.candidates) {
    assert.match(href, /^https:\/\/kream\.co\.kr\/products\/\d+$/);
    assert.match(thumb, /^https:/);
    assert.equal(brand, 'Prada');
    assert.match(name, /^Prada Re-Nylon/);
    assert.ok(price && price > 100_000);
  }

  // A search without hits is a success with an empty list, not an error.
  assert.deepEqual(await find('아무도 안 파는 물건'), { ok: true, candidates: [] });
});

test('the model number of a product page, and of one that has none', async () => {
  const numberAt = async (url: string) => {
    await advance(MINUTE);
    return readModel(url);
  };
  const { no } = CATALOGUE.find(({ model }) => model === 'DD1391-100')!;
  const nameless = CATALOGUE.find(({ model }) => !model)!;
  assert.deepEqual(await numberAt(`https://kream.co.kr/products/${no}`), {
    ok: true,
    model_no: 'DD1391-100',
  });
  assert.deepEqual(await numberAt(`https://kream.co.kr/products/${nameless.no}`), {
    ok: true,
    model_no: null,
  });
  // The same product path on another host gives no model number: the host is part of what makes an
  // address readable.
  assert.deepEqual(await readModel(`https://kream.example/products/${no}`), { error: 'noread' });
});

test('no other product passes for the picked one that KREAM has no more', async () => {
  await signIn();
  const samba = good('B75806');
  // The picked id '1' matches no hit. The one product found must come back as a candidate to
  // choose, not be taken as the answer.
  const result = await lookUp(samba.model, { pick: '1' });
  assert.ok('candidates' in result, JSON.stringify(result));
  assert.deepEqual(
    result.candidates.map(({ id }) => id),
    [samba.no],
  );
});

test('a lookup whose window is closed gives up at once and forgets nothing', async () => {
  const samba = good('B75806');
  rememberUrl(samba.model, urlOf(samba));
  // Remembers how long the log is now, so that requests of earlier tests for the same product
  // don't count below.
  const { length } = world.requests;
  const looking = lookUp(samba.model, { fresh: true });
  // The windows may close only once the product page has been asked for. Otherwise the test would
  // stop a lookup that had not yet begun.
  await until('the product', () => world.requests.slice(length).some(({ path }) => path.includes(samba.no)));
  stopAll();
  const result = await looking;
  assert.equal('error' in result && result.error, 'noread');
  assert.equal(knownKreamUrl(samba.model), urlOf(samba));
  assert.ok(!isOpen('kream'));
});

test('a page that keeps us out ends a search with its reason', async () => {
  site.face = 'captcha';
  const found = await find('덩크');
  assert.ok('error' in found);
  assert.equal(found.error, 'blocked');
});
