import assert from 'node:assert/strict';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, join } from 'node:path';
import { after, test } from 'node:test';
import { read, utils } from '@e965/xlsx';
import { unzip } from '../../app/src/core/zip.ts';
import { receiptLines, SELF_ISSUE_NO, writeReceipts, writeSales } from '../../app/src/erp/cash-receipt.ts';

const folder = mkdtempSync(join(tmpdir(), 'pelvane-books-'));
after(() => rmSync(folder, { recursive: true }));
const cells = (file: string) => {
  const { Sheets, SheetNames } = read(readFileSync(file));
  return utils.sheet_to_json<unknown[]>(Sheets[SheetNames[0]!]!, { header: 1 });
};

test('a receipt is for a price that the tax site takes, split to the won', () => {
  const prices = [990, '990', 990_000_000, 990_000_001, 0, -5, 100.5, '1,000', '', null, undefined];
  const { lines, skipped } = receiptLines(prices.map((price, at) => ({ id: `${at}`, price })));
  assert.deepEqual(skipped, ['3', '4', '5', '6', '7', '8', '9', '10']);
  assert.deepEqual(lines[1], [0, SELF_ISSUE_NO, 990, 900, 90, '1']);
  assert.equal(lines[2]![3] + lines[2]![4], 990_000_000);
});

test('a thousand lines to a file, below the headings of the form', () => {
  const sales = Array.from({ length: 2500 }, (_, at) => ({ id: `A-${at}`, price: 110 }));
  const answer = writeReceipts(sales, join(folder, 'r.xlsx'));
  assert.ok(answer.ok);
  assert.deepEqual(
    answer.files.map(file => basename(file)),
    ['r.xlsx', 'r_2.xlsx', 'r_3.xlsx'],
  );
  const last = cells(answer.files[2]!);
  assert.deepEqual([last.length, last[5]?.[0]], [506, '용도구분']);
  assert.deepEqual(last[6], [0, SELF_ISSUE_NO, 110, 100, 10, 'A-2000']);
  const sheet = unzip(readFileSync(answer.files[0]!)).get('xl/worksheets/sheet1.xml')!().toString();
  const attributes = new Set(
    Array.from(sheet.matchAll(/<col (.*?)\/>/g), ([, all]) => all!.replace(/=".*?"/g, '')),
  );
  assert.deepEqual([...attributes], ['min max customWidth width']);
  const old = writeReceipts(sales.slice(0, 1), join(folder, 'old'));
  assert.ok(old.ok && old.files[0]!.endsWith('old.xls') && cells(old.files[0]!).length === 7);
});

test('a tracking number in the sales keeps all its digits', () => {
  const row = Array.from({ length: 14 }, (_, at) => (at === 12 ? 12345678901234567890n.toString() : at));
  const file = join(folder, 'sales.xlsx');
  assert.deepEqual(writeSales([row.map(String), row], file), { ok: true, n: 1 });
  assert.equal(cells(file)[1]![12], '12345678901234567890');
});
