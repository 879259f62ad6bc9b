/*
 * Checks what the user gets to see of a market or a mall: which address `externalUrl` hands to his
 * browser, and which page `reveal` and `showSource` bring up in a window of the program. The
 * requests of the practice world tell whether a product was searched again. Windows stay open from
 * one test to the next, so a test that needs a fresh one closes the old one first.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { rememberKreamUrl } from '../../app/src/market/choices.ts';
import { poizon } from '../../app/src/market/poizon/lookup.ts';
import { externalUrl, reveal, showSource } from '../../app/src/market/reveal.ts';
import { ensureWindow, isOpen, sourceUrl } from '../../app/src/market/slots.ts';
import { NOT_SOLD } from '../../practice/catalogue.ts';
import { until } from '../app.ts';
import { hurry, world } from './at-poizon.ts';

test('only pages of the two markets go to the browser of the user', () => {
  rememberKreamUrl('KNOWN-1', 'https://kream.co.kr/products/7');
  // Only begins like the real host. Addresses that were remembered are checked as strictly as
  // those that are passed in, and so is the next one, which lacks https.
  rememberKreamUrl('WRONG-1', 'https://kream.co.kr.example.com/products/7');
  rememberKreamUrl('PLAIN-1', 'http://kream.co.kr/products/7');
  const search = 'https://kream.co.kr/search?keyword=NEW%201%26&tab=products';
  const portal = 'https://seller.poizon.com/main/goods/search';
  // The arguments are market, model, address and POIZON's number. A given address goes before a
  // remembered one, and without either the model is searched, with its blank and its & encoded. In
  // the address with an @, the part before it is a user name and example.com the host. A number of
  // 21 digits is refused, which leaves the search page of the portal.
  const cases: [args: Parameters<typeof externalUrl>, url: string | null][] = [
    [['kream', 'KNOWN-1', 'https://kream.co.kr/products/8', null], 'https://kream.co.kr/products/8'],
    [['kream', 'KNOWN-1', '', null], 'https://kream.co.kr/products/7'],
    [['kream', 'NEW 1&', null, null], search],
    [['kream', 'WRONG-1', '', null], null],
    [['kream', 'PLAIN-1', '', null], null],
    [['kream', 'NEW-1', 'https://kream.co.kr@example.com/', null], null],
    [['poizon', 'KNOWN-1', null, '1104126'], 'https://seller.poizon.com/main/bid/1104126'],
    [['poizon', 'KNOWN-1', null, '1'.repeat(21)], portal],
    [['poizon', '', null, null], portal],
  ];
  for (const [args, url] of cases) assert.equal(externalUrl(...args), url, args.join());
});

test('the user sees the KREAM page of a product, and no other site where he is logged in', async () => {
  assert.deepEqual(await reveal('kream', '', 'https://kream.co.kr/products/1'), { ok: true });
  const page = ensureWindow('kream');
  assert.deepEqual([page.url, page.inWindow], ['https://kream.co.kr/products/1', true]);
  // The address of another site is not opened but dropped, and the model is searched at KREAM
  // instead.
  await hurry(reveal('kream', 'DD1391-100', 'https://www.musinsa.com/'));
  assert.match(page.url, /^https:\/\/kream\.co\.kr\/search\?keyword=DD1391-100/);
});

test('the POIZON window is shown with the product, which is looked up only if it shows another one', async () => {
  // Counts the searches that a job sends to POIZON. The log is emptied in place, because the
  // practice world goes on writing into the same array.
  const searches = async (job: () => Promise<unknown>) => {
    world.requests.length = 0;
    const answer = await hurry(job());
    assert.deepEqual(answer, { ok: true });
    return world.requests.filter(({ path }) => path.includes('merchant/search')).length;
  };
  const show = () => reveal('poizon', 'DD1391-100');
  await hurry(poizon('DD1391-100'));
  // A lookup works in the window without showing it; only `reveal` brings it before the user.
  assert.equal(ensureWindow('poizon').inWindow, false);
  assert.equal(await searches(show), 0);
  assert.equal(ensureWindow('poizon').inWindow, true);

  // Now the window stands at another product, so showing the first one costs a search again. A
  // product that was not found, or a bare word, is searched as well.
  await hurry(poizon(NOT_SOLD));
  assert.ok((await searches(show)) > 0, 'another search stood there');
  assert.ok((await searches(() => reveal('poizon', NOT_SOLD))) > 0, 'a product that POIZON does not have');
  assert.ok((await searches(() => reveal('poizon', '', '', { word: '덩크' }))) > 0);
});

test('a page that the user wants to see at its mall', async () => {
  // Neither files nor scripts nor an empty address may get a window, and the check below makes
  // sure that none was opened on the way.
  for (const address of ['file:///etc/passwd', 'javascript:alert(1)', '']) {
    assert.equal(await showSource(address), false);
  }
  assert.equal(isOpen('source'), false);
  assert.equal(await showSource('https://www.lfmall.co.kr/'), true);
  await until('the page', () => sourceUrl() === 'https://www.lfmall.co.kr/');
  const page = ensureWindow('source');
  assert.equal(page.inWindow, true);
  assert.equal(page.onDialog, page.askUser, 'a question of the mall is answered for him');
});

test('a market that keeps us out shows nothing', async () => {
  // The window may still be in view from an earlier test, so it is closed. The one that takes its
  // place must stay out of sight when the market is blocked.
  await ensureWindow('poizon').close();
  world.site('poizon').face = 'captcha';
  const answer = await hurry(reveal('poizon', 'DD1391-100'));
  assert.equal('error' in answer && answer.error, 'blocked');
  assert.equal(ensureWindow('poizon').inWindow, false);
});
