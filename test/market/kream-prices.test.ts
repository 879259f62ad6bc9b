/*
 * Checks the readers beneath a lookup: the store inside a KREAM page, the buy page, and the
 * functions for sizes, trades and history. Expected prices come from the same quotes that the
 * practice site shows, taken at the current hour. The first test must run before any login and
 * then sets the session that the others rely on. They share one market window, so a page left open
 * by one reader is where the next one starts.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { advance, now } from '../../app/src/core/clock.ts';
import { SHOP } from '../../app/src/core/embedded-views.ts';
import { partition } from '../../app/src/links/browser.ts';
import { kreamSizes } from '../../app/src/market/choices.ts';
import { kreamHistory } from '../../app/src/market/kream/history.ts';
import { kreamBuySizes, readBuy, readPinia } from '../../app/src/market/kream/store.ts';
import { kreamTrades } from '../../app/src/market/kream/trades.ts';
import { navigate } from '../../app/src/market/pages.ts';
import { ensureWindow } from '../../app/src/market/slots.ts';
import { CATALOGUE, type MarketGood, SPECIAL } from '../../practice/catalogue.ts';
import { askOf, quotesOf } from '../../practice/quotes.ts';
import './at-kream.ts';

const addressOf = ({ no }: MarketGood) => `https://kream.co.kr/products/${no}`;
const good = CATALOGUE.find(({ model }) => model === 'DD1391-103')!;

const quotes = (of: MarketGood) => quotesOf('kream', of, now());
/**
 * Leaves out sizes without an ask, as the readers do, so both lists can be compared whole.
 */
const asksOf = (of: MarketGood) =>
  quotes(of).flatMap(quote => {
    const price = askOf(quote);
    return price ? [{ size: quote.size, price }] : [];
  });
const notes = () => ({ steps: [] as string[] });
/** Between two lookups, so that none has to wait for its turn. */
const nextTurn = () => advance(60_000);

test('prices by size and delivery need a login', async () => {
  // Without a login the store says so and gives an empty list, which would otherwise look like a
  // product that nobody sells.
  const store = await readPinia(ensureWindow('kream'), addressOf(good), notes());
  assert.ok('login' in store && store.login);
  assert.deepEqual(store.sizes, []);

  const session = { url: 'https://kream.co.kr/', name: '_token.local.p-2', value: 'practice' };
  // The cookie stays for the rest of the file.
  await partition(SHOP).setCookie(session);
  assert.deepEqual(await kreamBuySizes(addressOf(good)), { ok: true, sizes: asksOf(good) });
});

test('the buy page tells every price, whether or not a size of the product is known', async () => {
  const page = ensureWindow('kream');
  const fromAbroad = quotes(good).find(({ overseas }) => overseas)!.size;
  // No known size, one that the product does not have, and one that is sold from abroad.
  for (const size of ['', '999', fromAbroad]) {
    kreamSizes.set(good.no, size);
    const read = await readBuy(page, addressOf(good), notes());
    assert.ok('pn' in read);
    // Read after `readBuy`, which replaces an unusable size with the one it really opened; the
    // last check of the loop makes sure that this is a size of the product.
    const opened = kreamSizes.get(good.no);
    // Only the page that was opened for a size says what that costs from abroad.
    const told = quotes(good).map(quote => ({ ...quote, ...(quote.size !== opened && { overseas: null }) }));
    // A size without any price at all is missing from the page's list, so it is dropped from the
    // expected one too.
    assert.deepEqual(
      read.pn.deliv,
      told.filter(({ size, ...prices }) => Object.values(prices).some(Boolean)),
    );
    assert.deepEqual(read.pn.asks, asksOf(good));
    assert.equal(read.r.style, good.model);
    assert.ok(good.sizes.includes(opened!));
  }
});

test('prices are those of the wanted product or none', async () => {
  const page = ensureWindow('kream');
  // Leaves the window on another product first: its store holds prices as well, and these must not
  // be taken for those of the wanted one.
  await navigate(page, addressOf(good));
  const store = await readPinia(page, addressOf(SPECIAL.noBids), notes());
  assert.ok('asks' in store);
  assert.deepEqual(store.asks, asksOf(SPECIAL.noBids));
  assert.deepEqual(store.bids, []);

  const never = await readPinia(page, addressOf(SPECIAL.neverTraded), notes());
  assert.ok('asks' in never);
  // Here an empty list and a count of zero are true answers, not a failed reading.
  assert.deepEqual([never.asks, never.total_sales], [[], 0]);

  await nextTurn();
  const unsold = await kreamBuySizes(addressOf(SPECIAL.noAsks));
  // Reading only sizes, a product without asks counts as not read, not as success with an empty
  // list.
  assert.equal('error' in unsold && unsold.error, 'noread');
  // One address has no product number, the other has a valid number on a foreign host. Both are
  // turned down, with `fail` for sizes but `noread` for trades and history.
  for (const url of ['https://kream.co.kr/search', `https://kream.example/products/${good.no}`]) {
    assert.deepEqual(await kreamBuySizes(url), { error: 'fail' });
    assert.deepEqual(await kreamTrades(url), { error: 'noread' });
    assert.deepEqual(await kreamHistory(url), { error: 'noread' });
  }
});
