/*
 * Takes files of purchases through the app's own requests: a form is saved, filled in and read
 * back, then tables with hidden or merged rows, unusable paths and rows kept for an account. Both
 * file dialogs are replaced by choose, so a test sets chosen first and then asks for erpTemplate
 * or erpPick. That variable and the current user are shared by all tests here, and each test sets
 * the one it needs before its first request.
 */
import assert from 'node:assert/strict';
import { appendFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { utils, write } from '@e965/xlsx';
import { hearShell } from '../../app/src/core/requests.ts';
import { setUser } from '../../app/src/core/store.ts';
import * as slips from '../../app/src/erp/slips.ts';
import * as typed from '../../app/src/erp/typed.ts';
import { jw, win } from '../bridge.ts';
import { dir } from '../core/data-folder.ts';

/** What the user chooses in the next file dialog. */
let chosen: string | null = null;
/**
 * Reads the variable when the dialog would open, not when slips is set up, so a later change
 * counts. Null means that the user closed the dialog.
 */
const choose = async () => chosen;
slips.init({ openFile: choose, saveFile: choose });
typed.init();
hearShell(win);

test('the saved form, filled in, comes back as purchases', async () => {
  chosen = join(dir, '매입.csv');
  assert.deepEqual(await jw.erpTemplate(), { ok: true });
  // Goes below the heading that the template has just written. The amount is in quotes because of
  // its comma, and has to come back as the number 218,000.
  appendFileSync(chosen, '2026-03-05,29CM,,,MR530KA,,260,2,"218,000",,,\r\n');
  const { ok, rows, file } = await jw.erpPick();
  assert.deepEqual(
    [ok, file, rows!.map(({ model, total_price }) => [model, total_price])],
    [true, '매입.csv', [['MR530KA', 218_000]]],
  );
});

test('a line without an order number has the same one of its own each time, and each of equal lines another', async () => {
  // Writes the file anew on each call, so equal numbers can only come from what the lines say.
  const numbersOf = async (...lines: string[]) => {
    chosen = join(dir, '장부.csv');
    writeFileSync(chosen, ['구매일,주문번호,품번,사이즈,결제금액,메모', ...lines].join('\n'));
    return (await jw.erpPick()).rows!.map(({ _no }) => _no);
  };
  // Both end in a comma, with an empty note, so text put behind them lands in the last column.
  const [bought, other] = ['2026-03-05,,MR530KA,260,90000,', '2026-03-05,,MR530KA,265,90000,'];
  const [first, second] = await numbersOf(bought, other);
  // What he has noted beside a line since makes it no other one.
  const [same, , third, none] = await numbersOf(`${bought}판매`, other, bought, '2026-03-05,N1,A,265,1,');
  // The noted line keeps its number, and the line with the order number N1 gets none.
  assert.deepEqual([same, none], [first, undefined]);
  // The repeated purchase is word for word the first one and still has a number of its own, so two
  // equal pairs do not become one.
  assert.equal(new Set([first, second, third]).size, 3);
});

test('a file whose purchases are all hidden is not called an empty one', async () => {
  const sheet = utils.aoa_to_sheet([
    ['구매일', '품번', '총결제액'],
    ['2026-03-05', 'MR530KA', 90_000],
  ]);
  // Entries count from 0 with the heading first, so this hides the only purchase.
  sheet['!rows'] = [{}, { hidden: true }];
  chosen = join(dir, '필터.xlsx');
  writeFileSync(chosen, write({ SheetNames: ['A'], Sheets: { A: sheet } }, { type: 'buffer' }));
  assert.match((await jw.erpPick()).message!, /모두 숨겨져/);
});

test('a line below merged cells belongs to its own order, though the first line of that is hidden', async () => {
  // The last row has no day and no order number, as the cells below the first one of a merged
  // range are empty.
  const sheet = utils.aoa_to_sheet([
    ['구매일', '주문번호', '품번', '사이즈', '총결제액'],
    ['2026-03-05', 'N1', 'MR530KA', '260', 90_000],
    ['2026-03-06', 'N2', 'MR530KA', '265', 90_000],
    [null, null, 'MR530KA', '270', 90_000],
  ]);
  // Hides the first line of N2. Its values must still be passed down to the row below, which would
  // otherwise be taken for a part of N1, the last visible order.
  sheet['!rows'] = [{}, {}, { hidden: true }];
  chosen = join(dir, '합친 칸.xlsx');
  writeFileSync(chosen, write({ SheetNames: ['A'], Sheets: { A: sheet } }, { type: 'buffer' }));
  const { rows, hidden } = await jw.erpPick();
  assert.deepEqual([rows!.map(({ order_no }) => order_no), hidden], [['N1', 'N2'], 1]);
});

test('a closed dialog is no failure, an unusable file is one with a reason', async () => {
  chosen = null;
  const closed = { ok: false, canceled: true };
  assert.deepEqual([await jw.erpTemplate(), await jw.erpPick()], [closed, closed]);
  // The folder does not exist, so neither writing nor reading can succeed.
  chosen = join(dir, 'no such folder', 'x.csv');
  for (const reply of [await jw.erpTemplate(), await jw.erpPick()]) {
    assert.deepEqual([reply.ok, typeof reply.message, 'canceled' in reply], [false, 'string', false]);
  }
});

test('typed purchases stay with the account that has looked for them, also just after its logout', async () => {
  const modelsOf = async (email: string) => {
    setUser(email);
    return (await jw.erpTyped()).rows.map(({ model }) => model);
  };
  // Asking for the rows is what ties this account to those kept next, even if there are none yet.
  assert.deepEqual(await modelsOf('one@pelvane.example'), []);
  await jw.erpTypedKeep({ source: 'csv', rows: [{ model: 'A-1' }] });
  setUser('');
  // Sent after the logout and not waited for, as when a page closes. The rows still belong to the
  // first account, and the next one must not see them although it signs in right away.
  void jw.erpTypedKeep({ source: 'csv', rows: [{ model: 'A-1' }, { model: 'A-2' }] });
  assert.deepEqual(await modelsOf('two@pelvane.example'), []);
  // A-1 was sent twice but is there once.
  assert.deepEqual(await modelsOf('one@pelvane.example'), ['A-1', 'A-2']);
});
