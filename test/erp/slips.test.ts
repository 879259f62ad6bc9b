import assert from 'node:assert/strict';
import { appendFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { hearShell } from '../../app/src/core/requests.ts';
import * as slips from '../../app/src/erp/slips.ts';
import { jw, win } from '../bridge.ts';
import { dir } from '../core/data-folder.ts';

/** What the user chooses in the next file dialog. */
let chosen: string | null = null;
const choose = async () => chosen;
slips.init({ openFile: choose, saveFile: choose });
hearShell(win);

test('the saved form, filled in, comes back as purchases', async () => {
  chosen = join(dir, '매입.csv');
  assert.deepEqual(await jw.erpTemplate(), { ok: true });
  appendFileSync(chosen, '2026-03-05,29CM,,,MR530KA,,260,2,"218,000",,,\r\n');
  const { ok, rows, file } = await jw.erpPick();
  assert.deepEqual(
    [ok, file, rows!.map(({ model, total_price }) => [model, total_price])],
    [true, '매입.csv', [['MR530KA', 218_000]]],
  );
});

test('a closed dialog is no failure, an unusable file is one with a reason', async () => {
  chosen = null;
  const closed = { ok: false, canceled: true };
  assert.deepEqual([await jw.erpTemplate(), await jw.erpPick()], [closed, closed]);
  chosen = join(dir, 'no such folder', 'x.csv');
  for (const reply of [await jw.erpTemplate(), await jw.erpPick()]) {
    assert.deepEqual([reply.ok, typeof reply.message, 'canceled' in reply], [false, 'string', false]);
  }
});
