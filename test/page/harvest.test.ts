/** What auto sourcing has gathered, with the user at it: the best first, its sizes, its match, and a new check. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { GOODS } from '../../practice/goods.ts';
import { startApp, until } from '../app.ts';
import { findAt, keepFinds } from './finds.ts';
import { handsOn } from './hands.ts';

/**
 * findAt gives product `at` the rank 300 - at and a profit that grows with `at`, so p299 is the
 * best with rank 1 and p0, the first to come, is the last with rank 300.
 */
const PRODUCTS = 300;

const app = await startApp({ login: true });
after(app.quit);
// This logs out and in again, so it has to be over before the page is opened and its rows are
// counted.
await keepFinds(
  app,
  Array.from({ length: PRODUCTS }, (_, at) => findAt(at, PRODUCTS)),
);
const { press, fill, textOf } = handsOn(app);
await app.ui(`document.querySelector('.nav[data-page=auto]').click()`);
await until('the products', async () => (await textOf('rowCount')) === String(PRODUCTS));
await press('btnDrawer');

/**
 * Product numbers in the order in which the rows stand in the table, whatever the sorting.
 */
const names = () =>
  app.ui<string[]>(`[...autoRows.querySelectorAll('tr[data-no]')].map(row => row.dataset.no)`);

test('the best product stands first, or the one that came first', async () => {
  assert.deepEqual((await names()).slice(0, 2), ['p299', 'p298']);
  // This order stays chosen for the tests below, which share the page and count on p0, p1 and p2
  // being the top rows.
  await app.ui(`autoSort.querySelector('[data-order=seen]').click()`);
  assert.deepEqual((await names()).slice(0, 2), ['p0', 'p1']);
});

test('the sizes of a product open under its row, with what the markets say of each', async () => {
  await app.ui(`autoRows.querySelector('[data-no=p0] [data-kind=all]').click()`);
  const text = () => app.ui<string>(`autoRows.querySelector('.x')?.innerText ?? ''`);
  // The first size is in stock, and both markets have told what it fetches and how often it sells.
  const known = /270\t3개\t[\d,]+원\t.*약 [\d,]+건/;
  // The row opens before its figures are there, so the text is polled until the line of size 270
  // is complete.
  await until('its sizes', async () => known.test(await text()), 60_000);
  assert.equal(await textOf('foundTitle'), GOODS[0]!.name);
  await app.ui(`autoRows.querySelector('.x .btn').click()`);
  // With the row closed there is no .x element, and `text` falls back to an empty string.
  assert.equal(await text(), '');
});

test('the arrows lead through the table, and Enter opens what the cell holds', async () => {
  const key = (name: string) =>
    app.ui(
      `document.activeElement.dispatchEvent(new KeyboardEvent('keydown', { key: '${name}', bubbles: true }))`,
    );
  await app.ui(`autoTable.focus()`);
  for (const name of ['ArrowDown', 'ArrowLeft', 'ArrowLeft', 'ArrowLeft', 'ArrowLeft', 'Enter'])
    await key(name);
  // The keys end on the checkbox of p1: Enter ticks it and the button counts one, and a second
  // Enter takes both back.
  assert.equal(await textOf('btnCheck'), '선택 상품 조회 (1)');
  assert.ok(await app.ui(`autoRows.querySelector('[data-no=p1] input').checked`));
  await key('Enter');
  assert.equal(await textOf('btnCheck'), '선택 상품 조회');
});

test('a wrong model is typed over, and the product is checked again', async () => {
  await app.ui(`autoRows.querySelector('[data-no=p2]').cells[3].click()`);
  // The panel may still show another product, so its title is awaited before the model is typed;
  // otherwise the new model could go to the wrong one.
  await until('its panel', async () => (await textOf('foundTitle')) === GOODS[2]!.name);
  await fill({ foundModel: GOODS[5]!.model });
  await press('foundFind');
  // Asks the app for its items instead of reading the page, so the typed model must have reached
  // the stored product p2.
  await until(
    'the new model',
    async () => (await app.api('autoItems')).find(({ no }) => no === 'p2')!.model_no === GOODS[5]!.model,
    60_000,
  );
});
