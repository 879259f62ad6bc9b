/** A buyer at the screen of his books: his orders come from the malls, he looks them through and saves them. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { ORDER_PATHS } from '../../app/contract/orders.ts';
import { ordersAt, paidForGoods } from '../../practice/purchases.ts';
import { SITES } from '../../practice/sites/all.ts';
import { startApp, until } from '../app.ts';
import { hasten, keepPace, WATCHED } from '../bench/pace.ts';
import { logInAt } from '../site-login.ts';
import { handsOn } from './hands.ts';

const app = await startApp({ login: true });
after(app.quit);
await keepPace(app);
const { press, textOf } = handsOn(app);

const chosen = ['converse', 'elandmall'] as const;
const collect = async () => {
  await press('ebOrdGo');
  await until('the collection to begin', () => app.ui(`ebOrdGo.textContent === '수집 중…'`));
  await until(
    'the collection to end',
    async () => {
      await hasten(app, 500, WATCHED);
      return app.ui(`!ebOrdTable.hidden && ebOrdGo.textContent === '주문수집'`);
    },
    150_000,
  );
};

test('orders are collected from the chosen malls, saved, and offered no second time', async () => {
  for (const site of chosen) await logInAt(app, site);
  await app.ui(`localStorage.setItem('jw.erp.ordShops', '["converse","nowhere","elandmall"]')`);
  await app.ui('window.isOld = true; location.reload()');
  await until('the page anew', () =>
    app.ui(
      `!window.isOld && document.body?.dataset.view === 'app' && !!document.querySelector('.nav[data-page=erp]')`,
    ),
  );
  await app.ui(`document.querySelector('.nav[data-page=erp]').click()`);
  await until('the chosen malls', () => app.ui(`ebOrdMalls.querySelectorAll('.erp-tile').length === 2`));
  await collect();
  assert.doesNotMatch(await textOf('ebOrdTable'), /로그인 필요|읽지 못했어요/);
  // Only the lines in sight are drawn: here all of them are.
  await app.ui(`ebRows.closest('.scroll').style.minHeight = '5000px'`);
  await until('all lines', () =>
    app.ui(`!document.querySelector('#ebBuy .gap:not([hidden]) tr:not([hidden])')`),
  );

  const bought = chosen.flatMap(id => ordersAt(app.practice.site(id), SITES[id]));
  const sum = () =>
    app.ui<number>(
      `[...document.querySelectorAll('#ebRows .w-won, #ebRows [aria-label="총 결제액"]')].reduce((all, one) => all + Number(one.value.replaceAll(',', '')), 0)`,
    );
  assert.equal(
    await sum(),
    bought.reduce((all, order) => all + paidForGoods(order), 0),
  );

  // Lines without a model number wait for one, and say so; all others go into the books.
  assert.equal(await app.ui(`[...ebRows.querySelectorAll('input')].some(field => field.placeholder)`), false);
  const why = await app.ui<string>(`(line => {
    const model = line.querySelector('[aria-label="모델번호"]');
    model.value = '';
    model.dispatchEvent(new Event('input', { bubbles: true }));
    line.querySelector('input[type=checkbox]').click();
    return line.title;
  })(ebRows.firstElementChild)`);
  assert.match(why, /^모델번호가 없어/);
  await app.ui(
    `for (const tick of document.querySelectorAll('#ebRows input[type=checkbox]:not(:checked)')) tick.click()`,
  );
  // One more, typed by hand, is saved and counted with them.
  await press('ebAdd');
  await app.ui(`for (const [name, text] of [['모델번호', 'DD1391-100'], ['총 결제액', '139000']]) {
    const field = ebRows.lastElementChild.querySelector('[aria-label="' + name + '"]');
    field.value = text;
    field.dispatchEvent(new Event('input', { bubbles: true }));
  }`);
  const count = await app.ui<number>(
    `[...ebRows.querySelectorAll('[aria-label="수량"]')].reduce((all, one) => all + Number(one.value || 1), 0)`,
  );
  await press('ebSave');
  await until('the saved purchases', async () => /장부에 .*개를 올렸어요/.test(await textOf('ebMsg')));
  assert.match(await textOf('ebMsg'), new RegExp(`^장부에 ${count}개를 올렸어요`));
  assert.ok(count > 20);
  assert.equal(await app.ui(`ebRows.childElementCount`), 1);
  assert.doesNotMatch(await textOf('ebOrdTable'), /눌러야 장부에 들어가요/);
  const ledger = await app.api('erpItems', { q: '', shop: '컨버스' });
  assert.ok(ledger.ok && ledger.items.length > 5);

  // The program stays open over midnight.
  const dayInTable = () => app.ui<string>(`ebRows.querySelector('[type=date]').value`);
  const today = await dayInTable();
  await app.ui(`void (window.Date = class extends Date {
    constructor(...given) { super(...(given.length ? given : [Date.now() + 86_400_000])); }
  })`);

  // Without new orders, too, what is left for another press is no success.
  for (const line of bought[0]!.lines) line.passage = 'arrived';
  app.practice.server.serve(`POST ${ORDER_PATHS.take}`, { status: 500, body: {} });
  await collect();
  assert.equal(await textOf('erpJob'), '수집 확인');
  assert.match(
    await textOf('toast'),
    /주문수집에 문제가 있어요. 컨버스: 바뀐 내용을 장부에 넣지 못했어요. 한 번 더 눌러 주세요./,
  );

  assert.match(await textOf('ebOrdTable'), /새로 넣을 주문이 없어요/);
  await until('the next day in the empty line', async () => (await dayInTable()) > today);
});
