/** A reseller at his ledger: thousands of units in stock, what becomes of them, and what their sales have left. */
import assert from 'node:assert/strict';
import { globSync, mkdirSync, rmdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { startApp, until } from '../app.ts';
import { handsOn } from './hands.ts';

const app = await startApp({ login: true });
after(app.quit);
const { press, textOf, fill } = handsOn(app);

const SHOP = '창고';
/**
 * The Swedish form of a date is year-month-day, as the ledger wants it, in local time.
 * toISOString() would give the UTC day, which in Korea is still yesterday until nine in the
 * morning.
 */
const today = new Date().toLocaleDateString('sv-SE');
/**
 * The total grows with the quantity, so one unit costs 150,000 whatever qty is. The settlement
 * below counts on that.
 */
const purchase = (model: string, size: string | null, qty = 1) => ({
  buy_date: today,
  shop: SHOP,
  model,
  name: `${model} 상품`,
  size,
  qty,
  total_price: 150_000 * qty,
  thumb: 'https://image.msscdn.net/images/goods_img/4100371_500.jpg',
});
const buy = (...rows: ReturnType<typeof purchase>[]) => app.api('erpAdd', rows, 'manual');
/**
 * Asks the ledger itself and not the page, so a check with it proves what was saved and not just
 * what is drawn.
 */
const linesOf = async (q: string) => {
  const reply = await app.api('erpItems', { q });
  // Besides failing early, this narrows the reply to the kind that has items.
  assert.ok(reply.ok);
  return reply.items;
};

/**
 * Finished means that the card is there and its message is either hidden or no longer the one of a
 * running read.
 */
const stockRead = () =>
  until('the stock', () => app.ui(`!ebStCard.hidden && (ebStMsg.hidden || ebStMsg.className !== 'msg run')`));
/**
 * Waits until no row of another model is left. A row without a sixth cell fails the check, but an
 * empty table passes it, so the end of the read is awaited as well.
 */
const search = async (q: string) => {
  await fill({ ebStQ: q });
  await press('ebStLoad');
  await until(`only ${q}`, () =>
    app.ui(`[...ebStRows.rows].every(row => row.cells[5]?.textContent.startsWith('${q}'))`),
  );
  await stockRead();
};
/**
 * Setting a value by script fires nothing. Both events are sent, because a field may listen to
 * either.
 */
const choose = (id: string, value: string) =>
  app.ui(`${id}.value = '${value}'; ${id}.dispatchEvent(new Event('input', { bubbles: true }));
    ${id}.dispatchEvent(new Event('change', { bubbles: true }))`);

// Bought out of order on purpose: no size, XL, M, 230. The sorted list has to come out as 230,
// none, M, XL.
await buy(purchase('A-1', null), purchase('A-1', 'XL'), purchase('A-1', 'M'), purchase('A-1', '230'));
await app.ui(`document.querySelector('.nav[data-page=erp]').click()`);
await press('ebTabStock');
await stockRead();

test('the sizes of a model are in their order, and an answer that comes late replaces no newer one', async () => {
  const late = { items: [], truncated: false, statuses: {}, shops: [], summary: {} };
  // Only the next read is held back for 400 ms, and it would empty the list. The filter and the
  // sorting below start newer reads that overtake it.
  app.practice.server.serve('GET /v1/erp/items', { delay: 400, body: late, times: 1 });
  await press('ebStLoad');
  await fill({ ebStQ: 'A-1' });
  await choose('ebStSort', 'model');
  const sizes = () => app.ui<string>(`[...ebStRows.rows].map(row => row.cells[7]?.textContent).join()`);
  await until('the sizes', async () => (await sizes()) === '230,—,M,XL');
  // 800 ms is twice the delay, so the late answer has surely arrived. The second look shows that
  // it was dropped.
  await new Promise(done => setTimeout(done, 800));
  assert.equal(await sizes(), '230,—,M,XL');
});

test('of thousands of lines those in sight are there; what is being typed outlives a new list and scrolling', async () => {
  // 50 purchases of 100 units make 5,000 lines, as the ledger keeps one for each unit.
  await buy(...Array.from({ length: 50 }, (_, at) => purchase(`B-${at}`, '260', 100)));
  // Newest first, so that the purchase made further down lands on top and pushes the row with the
  // focus along.
  await choose('ebStSort', 'new');
  await search('B-');
  assert.match(await textOf('ebStGroups'), /5,000개/);
  // Only the rows near the visible part are in the page. The checks below are about the one row
  // that must stay although it leaves that part.
  assert.ok((await app.ui<number>(`ebStRows.rows.length`)) < 100);

  await app.ui(`ebStRows.rows[2].querySelector('[name=tick]').focus();
    ebStRows.rows[2].querySelector('[name=memo]').focus()`);
  // The row is known by its id, since its place changes when the list is read anew.
  const id = await app.ui<number>(`Number(document.activeElement.closest('tr').dataset.id)`);
  // Types as a user does, with the events of real input, which setting the value would not cause.
  await app.ui(`document.execCommand('insertText', false, 'ab')`);
  // Name and value in one: 'memoab' proves that the focus is still in the memo and that the text
  // is whole.
  const typed = () => app.ui<string>(`document.activeElement.name + document.activeElement.value`);
  assert.equal(await typed(), 'memoab');
  await buy(purchase('B-new', '270'));
  await press('ebStLoad');
  await until('the new line', () => app.ui(`ebStRows.rows[0].cells[5].textContent === 'B-new'`));
  assert.equal(await typed(), 'memoab');
  // Far more than the height, so the browser stops at the end of the list.
  await app.ui(`ebStRows.closest('.scroll').scrollTop = 1e9`);
  await until('the last line', () => app.ui(`ebStRows.lastElementChild.cells[0].textContent === '5000'`));
  assert.equal(await typed(), 'memoab');
  // Leaving the field is what saves the memo. Until then the ledger has not been told.
  await app.ui(`document.activeElement.blur()`);
  await until(
    'the memo in the ledger',
    async () => (await linesOf('B-')).find(line => line.id === id)?.memo === 'ab',
  );
});

test('ticked lines are sold together: where the day is open, those that have one keep it', async () => {
  await search('A-1');
  const [first, second] = await linesOf('A-1');
  // The first line gets a sale with a day of its own before the two are sold together. The page
  // must read again to know of it.
  await app.api('erpUpdate', [first!.id], {
    sell_platform: 'kream',
    sell_price: 210_000,
    sell_date: '2026-01-05',
  });
  await press('ebStLoad');
  await stockRead();
  const tick = ({ id }: { id: number }) =>
    app.ui(`ebStRows.querySelector('[data-id="${id}"] [name=tick]').click()`);
  await tick(first!);
  await tick(second!);
  await choose('ebBkStatus', 'sold');
  await press('ebBkGo');
  // The second line has neither a platform nor a price, so the sale of both is refused until the
  // fields are filled in.
  await until('the refusal', async () => /판매처와 판매가를 넣어 주세요/.test(await textOf('ebStMsg')));
  await choose('ebBkPf', 'kream');
  await fill({ ebBkPrice: '200,000' });
  await press('ebBkGo');
  await until(
    'both sold',
    async () => (await linesOf('A-1')).filter(({ status }) => status === 'sold').length === 2,
  );
  // The field for the day was left empty: the first line keeps its day, the second gets today.
  const sold = await linesOf('A-1');
  assert.equal(sold.find(({ id }) => id === first!.id)?.sell_date, '2026-01-05');
  assert.equal(sold.find(({ id }) => id === second!.id)?.sell_date, today);

  // Back to the office: all that belonged to the sales goes, once the user agrees.
  await stockRead();
  // The ticks have outlived the sale, so the same two lines are still chosen and the question
  // counts 2.
  await choose('ebBkStatus', 'stock');
  await press('ebBkGo');
  await until('the question', () => app.ui(`!dlg.hidden`));
  assert.match(await textOf('dlgText'), /판매 정보가 있는 2개/);
  await press('dlgOk');
  // All four lines of the model are looked at, and none may have a price or a day of sale left.
  await until('none sold', async () =>
    (await linesOf('A-1')).every(({ sell_price, sell_date }) => !sell_price && !sell_date),
  );
});

test('a sale is entered, settled for both kinds of taxpayer, and taken back', async () => {
  await buy(purchase('C-1', '270'));
  await search('C-1');
  // Choosing 'sold' in the row's own list opens a dialog for the figures instead of changing the
  // line at once.
  await app.ui(`ebStRows.querySelector('[name=tick]').focus(); (list => { list.focus(); list.value = 'sold'; list.dispatchEvent(new Event('change', { bubbles: true })) })(
    ebStRows.querySelector('[name=status]'))`);
  await until('the dialog', () => app.ui(`!sold.hidden`));
  await press('soldSave');
  assert.equal(await textOf('soldMsg'), '판매가를 넣어 주세요.');
  await fill({ soldPrice: '200,000', soldShip: '3,000', soldFee: '10,000' });
  await press('soldSave');
  await until('the sale', async () => (await linesOf('C-1'))[0]?.status === 'sold');

  const totals = () => app.ui<string>(`esTotals.querySelector('.total')?.textContent`);
  // The kind of taxpayer is set before the tab is opened. The shop can be chosen only once it is
  // among the options, and the sales of A-1, from the same shop, were taken back earlier, so C-1
  // alone makes up the total. For 'general' an eleventh of 40,000 is 3,636, and 37,000 less that
  // is 33,364.
  const settled = async (type: 'general' | 'simple', net: string) => {
    await app.api('erpTaxSet', type, '15');
    await press('ebTabSettle');
    await until('the shops', () => app.ui(`[...esShop.options].some(({ value }) => value === '${SHOP}')`));
    await choose('esShop', SHOP);
    await until(`${net} for ${type}`, async () => (await totals()) === net);
  };
  // 200,000 - 10,000 - 3,000 - 150,000 leaves 37,000, less an eleventh of 40,000 or 1.5 % of the price.
  await settled('general', '33,364원');
  // 1.5 % of 200,000 is 3,000, which leaves 34,000 of the 37,000.
  await settled('simple', '34,000원');

  await app.ui(`esRows.querySelector('[name=back]').click()`);
  await until('the question', () => app.ui(`!dlg.hidden`));
  await press('dlgOk');
  await until('no sale', async () => /판매완료한 상품이 없어요/.test(await textOf('esRows')));
  assert.equal((await linesOf('C-1'))[0]?.status, 'stock');
});

test('purchases that were typed outlive the page, and go once they are in the books', async () => {
  const kept = async () => (await app.api('erpTyped')).rows.length > 0;
  // Writes into the last row of the table, finding the field by its label. It sends 'input' alone,
  // so the draft is kept while typing, without leaving the field.
  const type = (name: string, text: string) =>
    app.ui(`(field => { field.value = '${text}'; field.dispatchEvent(new Event('input', { bubbles: true })) })(
      ebRows.lastElementChild.querySelector('[aria-label="${name}"]'))`);
  await press('ebTabBuy');
  await type('모델번호', 'D-1');
  await type('총 결제액', '129000');
  // The page may be reloaded only after the draft has been kept, or there would be nothing to
  // bring back.
  await until('the draft', kept);
  const openBooks = () => app.ui(`document.querySelector('.nav[data-page=erp]').click()`);
  // A reload returns before the old page is gone. The mark on window disappears with that page, so
  // waiting for its absence rules out looking at the old one.
  const beginAnew = async () => {
    await app.ui('window.isOld = true; location.reload()');
    await until('the page anew', () =>
      app.ui(
        `!window.isOld && !!document.querySelector('.nav[data-page=erp]') && document.body.dataset.view === 'app'`,
      ),
    );
    await openBooks();
  };
  // The button counts the filled lines, so this also says that there is exactly one.
  const isThere = async () => (await textOf('ebSave')) === '전표 등록 (1줄)';
  await beginAnew();
  await until('the purchase', isThere);

  // Somebody else at this computer neither sees it nor has it in his books.
  await type('메모', '곧 나감');
  // Comes directly after the typing, so the memo must reach the draft even though the user leaves
  // at once. It is looked for again after his return.
  await app.api('logout');
  await app.api('login', 'admin@pelvane.example', 'admin1234');
  await openBooks();
  await until('an empty table', async () => (await textOf('ebSave')) === '전표 등록');
  await app.api('logout');
  await app.api('login', 'demo@pelvane.example', 'demo1234');
  // What was under way may paint the table before the user comes back to it.
  await press('ebAdd');
  await app.api('logout');
  await app.api('login', 'demo@pelvane.example', 'demo1234');
  await openBooks();
  await until('the purchase again', isThere);
  assert.equal(await app.ui(`ebRows.querySelector('[aria-label="메모"]').value`), '곧 나감');

  // Files leave what was typed alone until he says so.
  const file = join(app.home, '매입.csv');
  // The file is chosen in advance, for the press on 'ebPick' asks for it right away.
  const upload = async (...lines: string[]) => {
    writeFileSync(file, ['구매일,모델번호,결제금액,배송비', ...lines].join('\n'));
    await app.choose(file);
    await press('ebPick');
  };
  // The amount is a word, so no line can be used. With nothing to put in, the table is not touched
  // and no question is asked.
  await upload(`${today},D-2,없음`);
  await until('the reason', async () =>
    /0줄을 읽었어요 · 1줄은 빠졌어요\(표 아래\) · 금액: 결제금액 \+ 배송비 · 수량: 1개씩\.$/.test(
      await textOf('ebMsg'),
    ),
  );
  assert.match(await textOf('ebBad'), /^2번째 줄: 총결제액/);
  await upload(`${today},D-2,12900000`, `${today},D-3,1000`);
  await until('the question', () => app.ui(`!dlg.hidden`));
  assert.match(await textOf('dlgText'), /표에 있는 1줄을 지우고 파일의 2줄을/);
  await press('dlgCancel');
  assert.ok(await isThere());

  // The disk is full: what could not be marked as sent would stand there again after the next start.
  const inTheWay = globSync(join(app.home, 'users/*/typed-purchases.json')).map(file => `${file}.new`);
  // A folder that bears the name of the file to be written makes the writing fail, just as a full
  // disk would.
  for (const place of inTheWay) mkdirSync(place);
  await press('ebSave');
  await until('the refusal', async () => /^매입 기록을 저장하지 못해/.test(await textOf('ebMsg')));
  // Nothing has reached the ledger, and the line still stands in the table: the draft is marked
  // before anything is sent.
  assert.deepEqual([await linesOf('D-1'), await isThere()], [[], true]);
  // The folders must go before the next attempt, which needs the mark to be written.
  for (const place of inTheWay) rmdirSync(place);

  // The computer goes off before the server has answered.
  app.practice.server.serve('POST /v1/erp/items', { delay: 2000, status: 503, body: {}, times: 1 });
  await press('ebSave');
  // The answer is held back for two seconds, which leaves time to see the mark and reload in
  // between.
  await until('its mark', async () => (await app.api('erpTyped')).rows[0]?._sent);
  const controls = `[...ebRows.querySelectorAll('input, select, button'), ebClear, ebPick]`;
  assert.ok(await app.ui(`${controls}.every(({ disabled }) => disabled)`), 'nothing changes on its way');
  await beginAnew();
  // Nobody can tell whether a purchase that was sent without an answer was entered. It therefore
  // comes back with a warning, and the user decides whether to send it again.
  await until('the doubt', async () => /장부에 올라갔는지 몰라요/.test(await textOf('ebMsg')));
  await until('the purchase once more', isThere);
  await press('ebSave');
  // One unit for 129,000, so the unit price is the total.
  await until('the ledger', async () => (await linesOf('D-1'))[0]?.unit_price === 129_000);
  await until('no draft', async () => !(await kept()));

  // A price is put right here alone, and the same sheet comes again once it has grown.
  const wrong = `${today},D-4,1500000`;
  // The second round sends the first line again with its wrong price, although the ledger has
  // 150,000. It must still be known as the same order, so that only D-5 is added.
  for (const [lines, saved] of [
    [[wrong], /^장부에 1개를 올렸어요\. /],
    [[wrong, `${today},D-5,1000`], /^장부에 1개를 올렸어요 · 이미 있는 주문 1개는/],
  ] as const) {
    await upload(...lines);
    await until('the lines', async () => (await textOf('ebSave')) === `전표 등록 (${lines.length}줄)`);
    // In the first round the correction goes into the last row, which is the only one. The file
    // keeps the wrong figure.
    if (lines.length === 1) await type('총 결제액', '150000');
    await press('ebSave');
    await until('the books', async () => saved.test(await textOf('ebMsg')));
  }
});
