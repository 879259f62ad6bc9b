/** The source of a page that means harm: a million tags that don't end. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { type Browser, useBrowser } from '../../app/src/mall/page-access.ts';
import { readPageLabels } from '../../app/src/mall/product-reader/labels.ts';
import { fastStock } from '../../app/src/mall/product-reader/stock.ts';
import { recipeFor } from '../../app/src/mall/recipes.ts';

/**
 * Read anew at each fetch, so a test has to call fill before it starts a reading.
 */
let source = '';
const partition = () => ({
  fetch: async () => ({ status: 200, url: '', headers: {}, body: Buffer.from(source) }),
});
// Only the partition is given, hence the cast. Any address gets status 200 and the same source.
useBrowser({ partition } as unknown as Browser);
const fill = (tag: string) => {
  // repeat drops the fraction: the tag of 18 characters fits 83,333 times, the single "<"
  // 1,500,000 times. The source thus has about the same length whatever the tag.
  source = tag.repeat(1_500_000 / tag.length);
};

// Each of these held the program up for minutes.
test('a product is told by its source in time', async () => {
  const url = 'https://www.hmall.com/md/pda/itemPtc?slitmCd=1234567';
  for (const tag of ['<', '<script ', '<meta content="x" ']) {
    fill(tag);
    // Without a page the labels have to come from the fetched source. An empty brand shows that
    // the reading came to its end and found nothing, rather than failing.
    const labels = await readPageLabels(null, url, recipeFor(url)!);
    assert.equal('brand' in labels && labels.brand, '', tag);
  }
});

test('and so is its stock', async () => {
  for (const [url, tag] of [
    ['https://www.11st.co.kr/products/1234567', '<li '],
    ['https://www.galleria.co.kr/goods/initDetailGoods.action?goods_no=1234567', '<li id="opt_1_1" '],
    ['https://www.ssfshop.com/x/AB1234567890/good', '<a godno="AB1234567890" '],
  ] as const) {
    fill(tag);
    // Tags without an end hold no stock, and null says so. The second and third tags carry an id
    // or a number, so that the search gets further into each of them before it gives up.
    assert.equal(await fastStock(url, recipeFor(url)!.stock!), null, url);
  }
});
