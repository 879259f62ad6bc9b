/** The user goes on while his page is read: what belongs to the next product must not be taken for this one. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { readStockPage } from '../../app/src/mall/product-reader/stock.ts';
import { readShown } from '../../app/src/mall/product-reader.ts';
import { recipeFor } from '../../app/src/mall/recipes.ts';
import { type Listing, listingsAt } from '../../practice/listings.ts';
import { SITES } from '../../practice/sites/all.ts';
import type { Page } from '../../shell/types.ts';
import { until } from '../app.ts';
import { openPage } from './at-malls.ts';

const addressOf = SITES.thehyundai.addressOf!;
/**
 * Products with colours are left out, because assertIs compares one row with one option.
 */
const [first, second] = listingsAt('thehyundai').filter(({ options, gone }) => !gone && !options[0]?.colour);
const recipe = recipeFor(addressOf(first!));

/**
 * Reads the product twice, once whole and once for its stock alone, and holds both against the
 * listing. The address comes from the listing and not from the page, so the page may be elsewhere
 * by then.
 */
const assertIs = async (page: Page, listing: Listing) => {
  const url = addressOf(listing);
  const read = await readShown(page, url, recipe);
  assert.ok(!('error' in read), JSON.stringify(read));
  assert.equal(read.sale, listing.price);
  const stock = await readStockPage(page, url, recipe?.stock);
  // A failed stock reading turns into false and then into an empty list, which can't match a
  // listing that has options. Plenty is read as 99 here.
  for (const sizes of [read.stock, 'ok' in stock && stock.sizes]) {
    assert.deepEqual(
      (sizes || []).map(({ size, qty }) => [size, qty]),
      listing.options.map(({ size, left }) => [size, left ?? 99]),
    );
  }
};

test('a mall that goes on without a reload leaves the data of the first product in its page', async () => {
  const page = await openPage(addressOf(first!));
  await assertIs(page, first!);
  // The address is returned from the page itself, since the mall decides which product its first
  // link leads to.
  const next = await page.run<string>(() => {
    const link = document.querySelector<HTMLAnchorElement>('main>ul a[href*="/product/"]')!;
    link.click();
    return link.href;
  });
  // The address alone may change before the content does, so a title is waited for as well.
  await until('the next product', () => page.url === next && page.title);
  const shown = listingsAt('thehyundai').find(listing => addressOf(listing) === next)!;
  // Without this check the test would also pass if the link led back to the same product.
  assert.notEqual(shown, first);
  await assertIs(page, shown);
  await page.close();
});

/** The same page, whose user leaves for the next product once so many scripts have run in it. */
const restless = (page: Page, scripts: number) => {
  // Shared by all readings through one proxy, so the count goes on from the first reading of
  // assertIs into the second.
  let left = scripts;
  return new Proxy(page, {
    get: (page, name: keyof Page) => {
      const held = page[name];
      if (typeof held !== 'function') return held;
      // Methods are bound to the real page, because called on the proxy they would have the proxy
      // as "this".
      if (name !== 'run') return held.bind(page);
      return async (...args: Parameters<Page['run']>) => {
        // With scripts = 1 the first script runs undisturbed, and the next product is loaded just
        // before the second. The count then falls below 0, so the user leaves only once.
        if (left-- === 0) await page.load(addressOf(second!));
        return page.run(...args);
      };
    },
  });
};

test('the user opens the next product in the middle of a reading', async () => {
  // The user leaves before the second, third or fifth script, so the change falls into different
  // steps of the reading.
  for (const scripts of [1, 2, 4]) {
    const page = await openPage(addressOf(first!));
    // The page may show the second product by now, yet price and stock must still be those of the
    // first.
    await assertIs(restless(page, scripts), first!);
    await page.close();
  }
});
