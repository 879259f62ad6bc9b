/** What auto sourcing has gathered, with the user at it: the best first, its sizes, its match, and a new check. */
import assert from 'node:assert/strict';
import { appendFileSync, globSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import type { AutoItem } from '../../app/contract/page.ts';
import { GOODS } from '../../practice/goods.ts';
import { DEMO } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { LISTS } from '../auto/an-engine.ts';
import { handsOn } from './hands.ts';

const PRODUCTS = 300;

/** A product of the practice world as it stands after the first stage; the best one came last. */
const product = (at: number): AutoItem => {
  const { brand, name, model, listPrice, kream, poizon, trades, sales } = GOODS[at % GOODS.length]!;
  return {
    ...{ no: `p${at}`, url_i: 0, platform: 'musinsa', status: 'pass', at: '', brand, name },
    model_no: at < GOODS.length ? model : `${model}-${at}`,
    ...{ price: listPrice, buy: listPrice, buy_basis: 'benefit', benefit: { total: listPrice, lines: [] } },
    kream: {
      ...{ lowest: kream, instant: kream - 10_000, instant_size: '270', instant_sizes: null, url: null },
      ...{
        lowest_sizes: null,
        delivery_sizes: null,
        total_sales: trades,
        none: false,
        match: null,
        trades: null,
      },
    },
    poizon: {
      ...{ avg_30d: poizon, cn_price: poizon, sales_global: sales, sales_global_text: '', sales_kr: 12 },
      ...{ sales_kr_text: '', spu: null, bid_closed: false, none: false, match: null, cn_sizes: null },
      ...{ size_sales: null, trades: null },
    },
    profit: { kream: at * 100, poizon: at * 200, kream_basis: 'lowest' },
    rk: { rank: PRODUCTS - at, tier: 'item', tops: [] },
    stock: [
      { size: '270', qty: 3, avail: true },
      { size: '280', qty: 0, avail: false },
    ],
  };
};

const app = await startApp({ login: true });
after(app.quit);
await keepJob();

/** The job of a run that is over, as the account finds it when it logs in again. */
async function keepJob(): Promise<void> {
  await app.api('autoAddUrl', LISTS.musinsa, '');
  await app.api('logout');
  await until('nobody’s job', async () => (await app.api('autoGet'))?.urls.length === 0);
  const files = globSync(join(app.home, '**/auto-job.json.added'));
  const changes = files.find(file => readFileSync(file, 'utf8').includes(LISTS.musinsa));
  const items = Array.from({ length: PRODUCTS }, (_, at) => product(at));
  appendFileSync(changes!, `\n${JSON.stringify({ head: { status: 'done' }, items })}`);
  await app.api('login', DEMO.email, DEMO.password);
}
const { press, fill, textOf } = handsOn(app);
await app.ui(`document.querySelector('.nav[data-page=auto]').click()`);
await until('the products', async () => (await textOf('rowCount')) === String(PRODUCTS));
await press('btnDrawer');

const names = () =>
  app.ui<string[]>(`[...autoRows.querySelectorAll('tr[data-no]')].map(row => row.dataset.no)`);

test('the best product stands first, or the one that came first', async () => {
  assert.deepEqual((await names()).slice(0, 2), ['p299', 'p298']);
  await app.ui(`autoSort.querySelector('[data-order=seen]').click()`);
  assert.deepEqual((await names()).slice(0, 2), ['p0', 'p1']);
});

test('the sizes of a product open under its row, with what the markets say of each', async () => {
  await app.ui(`autoRows.querySelector('[data-no=p0] [data-kind=all]').click()`);
  const text = () => app.ui<string>(`autoRows.querySelector('.x')?.innerText ?? ''`);
  // The first size is in stock, and both markets have told what it fetches and how often it sells.
  const known = /270\t3개\t[\d,]+원\t.*약 [\d,]+건/;
  await until('its sizes', async () => known.test(await text()), 60_000);
  assert.equal(await textOf('foundTitle'), GOODS[0]!.name);
  await app.ui(`autoRows.querySelector('.x .btn').click()`);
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
  assert.equal(await textOf('btnCheck'), '선택 상품 조회 (1)');
  assert.ok(await app.ui(`autoRows.querySelector('[data-no=p1] input').checked`));
  await key('Enter');
  assert.equal(await textOf('btnCheck'), '선택 상품 조회');
});

test('a wrong model is typed over, and the product is checked again', async () => {
  await app.ui(`autoRows.querySelector('[data-no=p2]').cells[3].click()`);
  await until('its panel', async () => (await textOf('foundTitle')) === GOODS[2]!.name);
  await fill({ foundModel: GOODS[5]!.model });
  await press('foundFind');
  await until(
    'the new model',
    async () => (await app.api('autoItems')).find(({ no }) => no === 'p2')!.model_no === GOODS[5]!.model,
    60_000,
  );
});
