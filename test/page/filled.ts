/** A reseller in the middle of his year: every table has rows, with long names and large amounts among them. */
import { writeFileSync } from 'node:fs';
import path from 'node:path';
import { CATALOGUE } from '../../practice/catalogue.ts';
import { GOODS } from '../../practice/goods.ts';
import { sellerAt } from '../../practice/sites/kream/selling/seller.ts';
import { type RunningApp, until } from '../app.ts';
import { logInAt } from '../site-login.ts';
import { findAt, keepFinds } from './finds.ts';
import { handsOn } from './hands.ts';

const ROWS = 30;
const LARGE = 12_900_000;
/**
 * The Swedish locale writes a date as year-month-day, and in local time, whereas toISOString would
 * give the day in UTC.
 */
const today = new Date().toLocaleDateString('sv-SE');

const open = (app: RunningApp, page: string) =>
  app.ui(`document.querySelector('.nav[data-page=${page}]').click()`);
/**
 * The body's id serves as a global name in the page. The limit is long because some of these rows
 * come only after other sites have answered.
 */
const hasRows = (app: RunningApp, body: string, least = 1) =>
  until(`the rows of ${body}`, () => app.ui(`${body}.rows.length >= ${least}`), 120_000);

/**
 * Has to come before the press on the button that picks a file, which then gets this one.
 */
const chooseList = (app: RunningApp, name: string, lines: string[]) => {
  const file = path.join(app.home, name);
  writeFileSync(file, lines.join('\n'));
  return app.choose(file);
};

/** Half of the purchases are sold. */
const fillBooks = async (app: RunningApp) => {
  // The fourth purchase gets the large amount, and all of them the long memo.
  const bought = GOODS.slice(0, ROWS).map(({ model, name, brand, listPrice }, at) => ({
    buy_date: today,
    shop: '무신사',
    brand,
    model,
    name,
    size: '270',
    qty: 1,
    total_price: at === 3 ? LARGE : listPrice,
    memo: '상자 모서리가 조금 눌렸고, 다음 달 초에 판매할 예정',
  }));
  await app.api('erpAdd', bought, 'manual');
  const ledger = await app.api('erpItems', {});
  if (!ledger.ok) throw new Error(ledger.message);
  const sold = { status: 'sold', sell_platform: 'kream', sell_price: 15_290_000, sell_date: today };
  // Every second entry, beginning with the second: 15 of 30.
  const ids = ledger.items.filter((_, at) => at % 2).map(({ id }) => id);
  await app.api('erpUpdate', ids, sold);
};

const fillSheets = async (app: RunningApp) => {
  const { press } = handsOn(app);
  const lines = CATALOGUE.slice(0, 8).map(({ model, sizes }) => `${model},${sizes[0]},12900000,30`);
  await open(app, 'kasks');
  await chooseList(app, 'asks.csv', ['모델번호,사이즈,판매희망가,입찰기한', ...lines]);
  await press('kaPick');
  await hasRows(app, 'kaRows');

  await open(app, 'b2b');
  const prices = CATALOGUE.slice(0, 8).map(({ model, sizes }) => `${model},${sizes[0]},3,98000`);
  await chooseList(app, 'prices.csv', ['모델번호,사이즈,수량,도매가', ...prices]);
  await press('b2Pick');
  await until('the list', () => app.ui('b2Rows.rows.length > 5 && !b2Start.disabled'));
  await press('b2Start');
  // First the run has to show itself by its stop button, then end. Waiting only for the button to
  // be hidden could succeed before the run has begun.
  await until('a run', () => app.ui(`!b2Stop.hidden`));
  await until('the verdicts', () => app.ui(`b2Stop.hidden`), 300_000);

  await open(app, 'erp');
  // The first line has no model number, so the table also holds a purchase that lacks one.
  const bought = CATALOGUE.slice(0, 8).map(
    ({ model, name }, at) => `${today},무신사,나이키,${at ? model : ''},${name},270,1,${LARGE}`,
  );
  await chooseList(app, 'bought.csv', [
    '구매일,구매처,브랜드,모델번호,상품명,사이즈,수량,총결제액',
    ...bought,
  ]);
  await press('ebPick');
  await hasRows(app, 'ebRows', 5);
};

/** While another tool is at KREAM, or the computer is busy, a look may break off. */
const load = (app: RunningApp, button: string, body: string) =>
  until(
    `the rows of ${body}`,
    async () => {
      // Runs again on each try of until. A look under way has its button disabled and is left
      // alone; one that broke off is started anew.
      await app.ui(`if (!${button}.disabled) ${button}.click()`);
      return app.ui(`${body}.rows.length > 5`);
    },
    300_000,
  );

const fillSelling = async (app: RunningApp) => {
  // At the beginning of a month the screen's own range is empty.
  const range = { start: `${new Date().getFullYear() - 1}-01-01`, end: today, kinds: ['normal', 'storage'] };
  // Asked of the program directly and repeated until it succeeds, before the page is opened to
  // show the result.
  await until('the sales', async () => (await app.api('ksalesLoad', range)).ok, 300_000);
  await open(app, 'ksales');
  await hasRows(app, 'kslRows', 5);
  await open(app, 'kbids');
  await load(app, 'kbLoad', 'kbRows');
  await open(app, 'kbidm');
  await hasRows(app, 'kpRows', 5);
  await open(app, 'kstorem');
  await hasRows(app, 'kpRows', 5);
  const search = () => app.api('kstoreSearch', 'CW2288-111', 'personal');
  // Wraps the answer so that a failed search becomes undefined, which keeps until waiting, and a
  // good one is handed on whole.
  const found = await until('a product', async () => [await search()].find(({ ok }) => ok), 120_000);
  if (!found.ok) return;
  const { pid, name, thumb } = found.items[0]!;
  const about = await app.api('kstoreSizes', pid, 'personal');
  if (!about.ok) throw new Error(about.message);
  // One piece of every size on offer, so a single product fills several rows.
  await app.api(
    'kstoreAdd',
    { pid, name, thumb, picks: about.sizes.map(size => ({ size, qty: 1 })) },
    'personal',
  );
};

const fillFinder = async (app: RunningApp) => {
  await open(app, 'finder');
  await until('the malls', () => app.ui(`/[1-9]/.test(fdPickN.textContent)`));
  // requestSubmit runs the form's submit handler, which submit would pass by.
  await app.ui(`{ fdQ.value = 'DD1391-100'; fdBen.checked = false; fdForm.requestSubmit(); }`);
  // While it searches, another page asks before it opens.
  await until('offers', () => app.ui(`fdRows.rows.length > 1 && fdStop.hidden`), 300_000);
};

export const fillTables = async (app: RunningApp) => {
  // It logs out in between, and nothing that stands on a screen outlives that.
  await keepFinds(
    app,
    Array.from({ length: 3 * GOODS.length }, (_, at) => findAt(at, 3 * GOODS.length)),
  );
  // Comes after the finds are kept and before all that follows, since what the tables show would
  // not outlive a logout.
  await logInAt(app, 'kream', 'musinsa', 'kreampartner');
  const seller = sellerAt(app.practice.site('kream'));
  // The seller's asks and stored goods are filled before any selling page is opened, so that its
  // first look already finds them.
  seller.fillAsks(ROWS);
  seller.fillStored(ROWS);
  seller.asks[2]!.price = LARGE;
  await fillBooks(app);
  await fillSelling(app);
  await fillSheets(app);
  // Last, because a page opened during a search would ask first; nothing is opened after this.
  await fillFinder(app);
};
