import assert from 'node:assert/strict';
import { test } from 'node:test';
import { normModelIn } from '../../app/contract/model-number.ts';
import * as choices from '../../app/src/market/choices.ts';
import { apiOk, apiOnly, type SizesAnswer } from '../../app/src/market/server-sizes.ts';
import { keepResult, once, recentResult } from '../../app/src/market/shared-lookups.ts';
import { content, put } from '../core/data-folder.ts';

test('the first choice of a market is the first to be forgotten, even when models look like numbers', () => {
  // Counts down because an object lists keys that look like whole numbers in rising order,
  // whatever order they were added in. By that order 2 would be dropped first, though 301 is the
  // oldest.
  for (let model = 301; model > 1; model--) choices.rememberChoice('kream', String(model), `u${model}`);
  choices.rememberChoice('poizon', '1905000', '77');
  // Choosing again does not renew the place of 301. The loop stored 300 choices, so the next new
  // model is one too many and pushes 301 out, even with its fresh value.
  choices.rememberChoice('kream', '301', 'again');
  choices.rememberChoice('kream', 'DD1391-100', 'x'.repeat(400));

  assert.equal(choices.choiceOf('kream', '301'), null);
  assert.equal(choices.choiceOf('kream', '300'), 'u300');
  assert.equal(choices.choiceOf('kream', '2'), 'u2');
  assert.equal(choices.choiceOf('kream', 'DD1391-100')?.length, 300);
  // The limit holds for each market by itself, so a full list for KREAM costs POIZON nothing.
  assert.equal(choices.choiceOf('poizon', '1905000'), '77');
  assert.deepEqual(Object.keys(JSON.parse(content('market-choice.json'))), ['kream', 'poizon']);
});

test('a new choice forgets what was found for that model, and for no other', () => {
  // Everything under kream:AB12 goes, whatever follows the next colon. AB123 shares only its
  // beginning and must stay, so comparing bare prefixes would forget too much.
  const keys = ['kream:AB12', 'kream:AB12:t', 'kream:AB12:77:t', 'kream:AB123', 'poizon:AB12'];
  for (const key of keys) keepResult(key, { ok: true });
  choices.rememberChoice('kream', 'AB12', 'https://kream.co.kr/products/1');
  assert.deepEqual(
    keys.filter(key => recentResult(key)),
    ['kream:AB123', 'poizon:AB12'],
  );
  assert.equal(choices.kreamUrlOf('AB12'), 'https://kream.co.kr/products/1');
  choices.forgetKreamUrl('AB12');
  assert.equal(choices.kreamUrlOf('AB12'), null);
});

test('a lookup that began before the choice answers only who waits for it already', async () => {
  const { promise, resolve } = Promise.withResolvers<void>();
  // The promise holds this lookup open until the new choice has been made; only then does it ask
  // about its callers.
  const before = once('kream:AB12:t', {}, async callers => {
    await promise;
    return { isStale: callers.isStale(), isForOthers: !callers.wentStale };
  });
  choices.rememberChoice('kream', 'AB12', 'https://kream.co.kr/products/2');
  // The same key must not join the lookup that still runs, as that one may answer for the product
  // chosen before.
  assert.equal(await once('kream:AB12:t', {}, async () => 'anew'), 'anew');
  resolve();
  // Its first caller still waits, so the work is not stale and goes on to its end, but `wentStale`
  // bars the result from being passed to others.
  assert.deepEqual(await before, { isStale: false, isForOthers: false });
});

test('products without a model number keep their stand-in, in one form', () => {
  choices.rememberLocalModel('ssg', '1000', 'kream-77');
  assert.equal(choices.localModelOf('ssg', '1000'), 'KREAM-77');
  choices.rememberPoizonKey('kream-77', 'ab 12.c');
  assert.equal(choices.poizonKey('Kream-77'), 'AB-12-C');
  assert.equal(choices.poizonKey('DD1391-100'), 'DD1391-100');
  choices.rememberLocalModel('ssg', '1000', 'DD1391-100');
  assert.equal(choices.localModelOf('ssg', '1000'), null);
  for (const text of ['KREAM-1234567890123', 'xKREAM-1', 'KREAM-1x', null])
    assert.ok(!choices.isPseudo(text));

  choices.rememberProbeId('12a');
  assert.equal(choices.probeId(), null);
  choices.rememberProbeId(123);
  assert.equal(choices.probeId(), '123');
  assert.equal(normModelIn(' dd1391  100/ '), 'DD1391-100');
});

test('a file that holds something else counts as empty', () => {
  put('kream-urls.json', '["a"]');
  // A value that is no text is ignored, and the model stands for itself. Quotes and colons inside
  // a text must come through unchanged.
  put('poizon-aliases.json', '{"KREAM-5": {"odd": "\\"x\\": 1"}, "KREAM-6": "A:\\"B\\":"}');
  assert.equal(choices.kreamUrlOf('A'), null);
  assert.equal(choices.poizonKey('KREAM-5'), 'KREAM-5');
  assert.equal(choices.poizonKey('KREAM-6'), 'A:"B":');
});

test('only addresses of the market itself are opened where the user is logged in', () => {
  for (const [url, kream, poizon] of [
    ['https://kream.co.kr/products/1', true, false],
    ['https://www.kream.co.kr/products/1', true, false],
    ['http://kream.co.kr/products/1', false, false],
    ['https://kream.co.kr.evil.example/products/1', false, false],
    ['https://seller.poizon.com/main/bid/1', false, true],
    ['javascript:alert(1)', false, false],
    [null, false, false],
  ] as const) {
    assert.deepEqual([choices.isKreamUrl(url), choices.isPoizonUrl(url)], [kream, poizon], String(url));
  }
});

test('sizes of the server count for the wanted product only', () => {
  const sizes = Array.from({ length: 75 }, (_, index) => ({ size: `${index}`, price: 100_000 - index }));
  const answer = { ok: true as const, sizes, spu_id: '7' };
  // An answer that names no product is accepted even when 8 is wanted; only a different number
  // rules it out. An empty list is as useless as an error.
  for (const [given, spu, usable] of [
    [answer, '', true],
    [answer, '7', true],
    [answer, '8', false],
    [{ ...answer, spu_id: undefined }, '8', true],
    [{ ok: true, sizes: [] }, '', false],
    [{ ok: false, error: 'quota' }, '', false],
    [null, '', false],
  ] as const) {
    assert.equal(apiOk(given as SizesAnswer, spu), usable);
  }
  const { data } = apiOnly(answer, { steps: [] });
  // Only the first 60 sizes are kept, and the lowest price is taken from these: 100,000 - 59 =
  // 99,941, although the last of the 75 costs 99,926.
  assert.equal(data.cn_sizes?.length, 60);
  assert.equal(data.cn_price, 100_000 - 59);
});
