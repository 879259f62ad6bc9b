/*
 * Checks a whole KREAM lookup against prices worked out from the practice catalogue. A lookup
 * starts from a picked product, a remembered address or a search, then reads pages for prices and
 * trades, and the way it went decides what is remembered and whether others may share the result.
 * `lookUp` lets a minute pass first, while a direct call to `kream` meets what was just found.
 * Choices and addresses outlive a test, so most tests take a model of their own.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { now } from '../../app/src/core/clock.ts';
import { choiceOf, knownKreamUrl, rememberChoice, rememberUrl } from '../../app/src/market/choices.ts';
import { kream } from '../../app/src/market/kream/lookup.ts';
import { readSizes } from '../../app/src/market/read-sizes.ts';
import { kreamEntries } from '../../app/src/market/size-entries.ts';
import { SPECIAL } from '../../practice/catalogue.ts';
import { askOf, quotesOf } from '../../practice/quotes.ts';
import { found, good, lookUp, signIn, site, urlOf } from './at-kream.ts';
import { world } from './at-markets.ts';

await signIn();

test('prices of every size; a remembered address that now shows another model is given up', async () => {
  const dunk = good('DD1391-100');
  // Plants the address of DD1391-103 under DD1391-100, so the lookup must notice the wrong model,
  // search, and replace the entry.
  rememberUrl(dunk.model, urlOf(good('DD1391-103')));
  const { data, product_url, noShare } = found(await lookUp(dunk.model, { trades: true }));
  assert.equal(product_url, urlOf(dunk));
  assert.equal(knownKreamUrl(dunk.model), urlOf(dunk));
  assert.equal(noShare, false);

  const quotes = quotesOf('kream', dunk, now());
  // A size that nobody sells has null here and is filtered out below; as a number it would spoil
  // the lowest price.
  const asks = quotes.map(quote => ({ size: quote.size, price: askOf(quote) }));
  assert.deepEqual(
    data.lowest_sizes,
    asks.filter(({ price }) => price !== null),
  );
  assert.equal(data.first_thumb_price, Math.min(...data.lowest_sizes!.map(({ price }) => price)));
  // The buyer pays the lowest ask, but a seller gets the highest bid, hence the largest value
  // here.
  assert.equal(data.instant_sell_price, Math.max(...quotes.map(({ bid }) => bid ?? 0)));
  assert.equal(data.trades?.length, 20);
  // Calls `kream` itself, without the pause in `lookUp`, so the earlier result still stands and
  // comes back marked as cached.
  assert.ok(found(await kream(dunk.model, null, null, { trades: true })).cached);
});

test('what the user picked is read as it is; only when KREAM has it no more, the model is searched', async () => {
  const { model } = good('DD1391-300');
  const other = good('DD1391-104');
  const picked = found(await lookUp(model, { pick: other.no }));
  assert.equal(picked.product_url, urlOf(other));
  // The pick shows another model than the one asked for, so its prices must not be passed on as
  // those of this model.
  assert.equal(picked.noShare, true);
  const settled = { match: 'mine', product_url: picked.product_url };
  const sizes = kreamEntries(picked.data.delivery_sizes!);
  // With the match settled by the user, `readSizes` gives the sizes of the picked address and not
  // those of the model's own product.
  assert.deepEqual(await readSizes('kream', model, settled), { ok: true, sizes });

  // The practice KREAM has no such product. The lookup falls back to a search by model and drops
  // the dead choice, so that the next one does not try it again.
  rememberChoice('kream', model, urlOf({ no: '1' }));
  const searched = found(await lookUp(model));
  assert.equal(searched.product_url, urlOf(good(model)));
  assert.equal(searched.noShare, false);
  assert.equal(choiceOf('kream', model), null);
});

test('what has no model number is not missing at KREAM because its page fails once', async () => {
  const { no } = SPECIAL.noNumber;
  // Both pages fail, because either one could answer for the other. Each fails only once, so the
  // second lookup shows that the failure was not kept as a lasting answer.
  for (const page of ['buy', 'products']) site.serve(`/${page}/${no}`, { status: 500, times: 1 });
  const failed = await lookUp(`KREAM-${no}`);
  assert.equal('error' in failed && failed.error, 'noread');
  assert.equal(found(await lookUp(`KREAM-${no}`)).product_url, urlOf({ no }));
});

test('a lookup opens no page that it can do without', async () => {
  const dunk = good('DD1391-602');
  const pages = async (trades: boolean) => {
    // The list of requests grows through the whole run; its length now marks where those of this
    // lookup begin.
    const { length } = world.requests;
    const { data } = found(await lookUp(dunk.model, { fresh: true, trades }));
    assert.equal(data.delivery_sizes?.length, dunk.sizes.length);
    assert.equal(data.trades?.length, trades ? 20 : undefined);
    const paths = world.requests
      .slice(length)
      .map(({ path }) => /^\/(search|products|buy)\b/.exec(path)?.[1]);
    return paths.filter(Boolean);
  };
  // The order of the four calls matters. The first has to search, the second knows the address and
  // needs the buy page alone, the third opens the product page for the trades, and the fourth
  // still has 20 trades without opening it again.
  assert.deepEqual(await pages(false), ['search', 'products', 'buy']);
  assert.deepEqual(await pages(false), ['buy']);
  assert.deepEqual(await pages(true), ['products', 'buy']);
  assert.deepEqual(await pages(true), ['buy']);
});

test('what nobody sells has no lowest price, whatever it cost when it came out', async () => {
  const { model } = SPECIAL.noAsks;
  // The first round has to find the product; by the second its address is known, so the prices
  // come by the shorter way. Neither may put the price at release in place of a missing ask.
  for (const road of ['the product page', 'the buy page']) {
    const { data } = found(await lookUp(model, { fresh: true }));
    assert.deepEqual([data.first_thumb_price, data.lowest_sizes], [null, null], road);
    assert.ok(data.instant_sell_price);
  }
});

test('a page that keeps us out ends the lookup, and nothing is remembered of it', async () => {
  // The site keeps this face, so this test has to stay last.
  site.face = 'captcha';
  const result = await lookUp('DD1391-701');
  assert.equal('error' in result && result.error, 'blocked');
  assert.equal(knownKreamUrl('DD1391-701'), null);
});
