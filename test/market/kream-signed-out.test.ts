/*
 * Looks products up on KREAM without a login, on whole, broken-off and changed pages, and at the
 * end with one. The face of the practice site carries over from test to test until the last one
 * sets it back to normal. The login comes only in that last test, because the earlier expectations
 * hold for a signed-out user.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { advance, now } from '../../app/src/core/clock.ts';
import { noteResult } from '../../app/src/links/link-states.ts';
import { choiceOf, rememberChoice, rememberUrl } from '../../app/src/market/choices.ts';
import { kream } from '../../app/src/market/kream/lookup.ts';
import { askOf, quotesOf } from '../../practice/quotes.ts';
import { until } from '../app.ts';
import { good, signIn, site, urlOf } from './at-kream.ts';
import { world } from './at-markets.ts';

/** Looks at a page that never gets whole: from then on only the clock counts. */
const lookAt = async (model: string) => {
  await advance(60_000);
  const { length } = world.requests;
  const path = new URL(urlOf(good(model))).pathname;
  let result: Awaited<ReturnType<typeof kream>> | undefined;
  // The result is also kept in a variable, so that the polling below can see that the lookup has
  // ended without awaiting it.
  const looking = kream(model).then(found => (result = found));
  // Waits without moving the clock. If the clock ran on before the page was requested, the lookup
  // could use up its time without having looked at it.
  await until('the product', () => world.requests.slice(length).some(request => request.path === path));
  // Each poll moves the program's clock on by 2000 ms until the lookup settles.
  await until('an answer', () => advance(2000).then(() => Boolean(result)));
  return looking;
};

test('without a login the product page tells its prices, and says early what it knows', async () => {
  const samba = good('B75806');
  const early: unknown[] = [];
  // Each early report is kept as the list of its arguments, so the number of reports can be
  // checked as well as their content.
  const result = await kream(samba.model, null, (...data) => early.push(data));
  assert.ok('ok' in result, JSON.stringify(result));
  const { data, product_url } = result;
  // A size that nobody offers counts as Infinity and so can't be the lowest: asks of 150000 and
  // none give 150000.
  const lowest = Math.min(...quotesOf('kream', samba, now()).map(quote => askOf(quote) ?? Infinity));
  assert.equal(data.first_thumb_price, lowest);
  assert.equal(data.instant_buy_price, lowest);
  assert.equal(data.login_needed, true);
  assert.equal(data.trades, undefined);
  const { first_thumb_price, total_sales, instant_sell_price, instant_sell_size, instant_sell_sizes } = data;
  assert.ok(total_sales && total_sales > 100_000 && instant_sell_price);
  // Exactly one early report, with these five figures and the address. The comparison is strict,
  // so a further key, such as login_needed, would fail it.
  assert.deepEqual(early, [
    [
      { first_thumb_price, total_sales, instant_sell_price, instant_sell_size, instant_sell_sizes },
      product_url,
    ],
  ]);
});

test('a page that breaks off gives no numbers, and the user keeps his choice', async () => {
  const chosen = good('DD1391-103');
  rememberChoice('kream', chosen.model, urlOf(chosen));
  site.face = 'half';
  const result = await lookAt(chosen.model);
  assert.equal('error' in result && result.error, 'noread');
  // A failed read must not cost the user his choice: the address stored before the lookup is still
  // there.
  assert.equal(choiceOf('kream', chosen.model), urlOf(chosen));
});

test('an unknown layout gives what a person can read there, and nothing else', async () => {
  const dunk = good('DD1391-104');
  rememberUrl(dunk.model, urlOf(dunk));
  site.face = 'changed';
  const result = await lookAt(dunk.model);
  assert.ok('ok' in result, JSON.stringify(result));
  const quotes = quotesOf('kream', dunk, now());
  const { data } = result;
  assert.equal(data.first_thumb_price, Math.min(...quotes.map(quote => askOf(quote) ?? Infinity)));
  // A size without a bid counts as 0, so it can't win over a real bid.
  assert.equal(data.instant_sell_price, Math.max(...quotes.map(({ bid }) => bid ?? 0)));
  // Null says that the size lists could not be read, while the two prices above still come
  // through.
  assert.equal(data.lowest_sizes, null);
  assert.equal(data.delivery_sizes, null);
});

test('once the user has logged in, KREAM is asked again: it tells him more', async () => {
  site.face = 'normal';
  const { model } = good('B75806');
  const lookUp = async () => {
    const result = await kream(model);
    assert.ok('ok' in result, JSON.stringify(result));
    return result.data;
  };
  await advance(60_000);
  // This signed-out lookup comes first on purpose: it leaves an answer that the lookup after the
  // login must not simply repeat.
  assert.equal((await lookUp()).delivery_sizes, null);
  await signIn();
  noteResult('kream', 'linked');
  await advance(60_000);
  // The earlier answer had null here, so a filled list shows that KREAM was read again.
  assert.ok((await lookUp()).delivery_sizes?.length);
});
