/*
 * Puts the app's hidden pages, plain fetches and navigation reading before a practice mall whose
 * answers are set beforehand. The tests share `wconcept`: `face` changes how the mall behaves,
 * `serve` sets the answer at one path, so both must be set before an address is opened. Where one
 * hidden page at a time is enough, `read` opens, inspects and closes it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { advance } from '../../app/src/core/clock.ts';
import {
  closeHidden,
  failureOf,
  fetchHtml,
  getJson,
  type HiddenPage,
  openHidden,
} from '../../app/src/mall/page-access.ts';
import { readItemNav } from '../../app/src/mall/page-reader.ts';
import { recipeFor } from '../../app/src/mall/recipes.ts';
import { listingsAt } from '../../practice/listings.ts';
import { until } from '../app.ts';
import { openPage, world } from './at-malls.ts';

const wconcept = world.site('wconcept');
const [first, second] = listingsAt('wconcept').map(({ no }) => `https://www.wconcept.co.kr/Product/${no}`);

/**
 * `use` has to look while the page is still open. The closed page is handed back so that a test
 * can compare its window `w` with that of a later one.
 */
const read = async (url: string, use: (hidden: HiddenPage) => unknown = () => {}) => {
  const hidden = await openHidden(url);
  await use(hidden);
  closeHidden(hidden);
  return hidden;
};

test('one hidden page serves products in a row, and knows nothing of the last one', async () => {
  wconcept.face = 'blocked';
  const refused = await read(first!, hidden => assert.equal(failureOf(hidden, first!), 'blocked'));
  wconcept.face = 'normal';
  const next = await read(second!, hidden => {
    assert.deepEqual([failureOf(hidden, second!), hidden.code(), hidden.w.url], [null, 200, second]);
  });
  // The same window object served both, so the refusal of the first product must leave no trace in
  // the second reading.
  assert.equal(next.w, refused.w);

  // Two at once need two.
  const both = await Promise.all([openHidden(first!), openHidden(second!)]);
  assert.notEqual(both[0].w, both[1].w);
  both.map(closeHidden);
  // Closed windows are kept for reuse at first; their end comes only once the app's clock has
  // moved on.
  await advance(10_000);
  await until('their end', () => !both.some(({ w }) => w.alive));
});

test('a page that does not come is given up, and so is its window', async () => {
  wconcept.serve(new URL(first!).pathname, { status: 0, times: 2 });
  const lost = await read(first!, hidden => assert.equal(failureOf(hidden, first!), 'fetch_failed'));
  assert.notEqual((await read(second!)).w, lost.w);
  assert.equal(failureOf(await read('musinsa://goods/1'), first!), 'fetch_failed');
});

test('a mall may lead on to another product by a script, before its page is there', async () => {
  const body = `<h1>판매 종료</h1><script>location.replace(${JSON.stringify(second)})</script>`;
  wconcept.serve(new URL(first!).pathname, { headers: { 'Content-Type': 'text/html' }, body, times: 2 });
  await read(first!, hidden => assert.equal(failureOf(hidden, first!), 'moved'));
  const view = await openPage('https://www.wconcept.co.kr/');
  const found = await readItemNav(view, recipeFor(first!)!, '1', first);
  assert.equal('error' in found && found.error, 'moved');
});

test("a page's source comes through a page of the same mall, where one is open", async () => {
  const page = await openPage(first!);
  for (const view of [page, null]) {
    const { status, text } = await fetchHtml(view, second!);
    assert.deepEqual([status, text.includes('</html>')], [200, true]);
    // Served once only, so that the second round, without a view, gets the ordinary page first
    // again.
    wconcept.serve(new URL(second!).pathname, { status: 429, body: 'Too Many Requests', times: 1 });
    assert.deepEqual(await fetchHtml(view, second!), { status: 429, text: '' });
  }
  const url = 'https://www.wconcept.co.kr/stock.json';
  // A refusal (403) is told apart from a failure (500), and the body of neither is used. Text that
  // is no JSON counts as a failure even with a good status.
  for (const [answer, said] of [
    [{ body: { left: 3 } }, { json: { left: 3 } }],
    [{ status: 403, body: { left: 3 } }, { error: 'blocked' }],
    [{ status: 500, body: { left: 3 } }, { error: 'fetch_failed' }],
    [{ body: '<html>' }, { error: 'fetch_failed' }],
    [{ status: 0 }, { error: 'fetch_failed' }],
  ] as const) {
    wconcept.serve('/stock.json', answer);
    assert.deepEqual(await getJson(url), said);
  }
});
