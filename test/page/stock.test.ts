/** The stock look-up as its user sees it. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { listingsAt } from '../../practice/listings.ts';
import { SITES } from '../../practice/sites/all.ts';
import { startApp, until } from '../app.ts';

const app = await startApp({ login: true });
after(() => app.quit());
const { ui } = app;

const isDone = () => ui<boolean>('!skGo.disabled');
const rows = () => ui<string[]>('[...skRows.rows].map(row => row.innerText)');
const type = (field: string, text: string) =>
  ui(`${field}.value = ${JSON.stringify(text)}; ${field}.dispatchEvent(new Event('input'))`);
const press = (label: string, row = 0) =>
  ui(
    `[...skRows.rows[${row}].querySelectorAll('button')].find(one => one.textContent === '${label}').click()`,
  );

test('an address becomes a row of sizes, which can be read again, found and removed', async () => {
  await ui(`document.querySelector('.nav[data-page=stock]').click()`);
  await type('skUrl', 'www.musinsa.com/products/1');
  await ui('skGo.click()');
  assert.match(await ui('skMsg.textContent'), /1개 넣어 주세요/);

  const [listing] = listingsAt('abcmart');
  await type('skUrl', SITES.abcmart.addressOf!(listing!));
  await ui('skGo.click(); skGo.click()');
  await until('the row that waits', async () => (await rows())[0]?.includes('새 상품'));
  await until('the sizes', isDone);
  const [row = ''] = await rows();
  for (const text of ['ABC마트', 'DD1391-100', '품절', '방금 읽음']) assert.ok(row.includes(text), text);
  assert.equal(await ui('skUrl.value'), '');

  await app.clock.advance(3000);
  await press('다시 조회');
  await until('the remembered sizes', isDone);
  const again = await rows();
  assert.equal(again.length, 1);
  assert.ok(again[0]!.includes('1시간 기억'));

  await type('skFind', 'dd1391 100');
  assert.equal((await rows()).length, 1);
  await type('skFind', 'cw2288');
  assert.deepEqual([await rows(), await ui('skEmpty.hidden')], [[], false]);
  await type('skFind', '');
  await press('삭제');
  await until('an empty table', () => ui('skCard.hidden'));
});
