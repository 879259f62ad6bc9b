/** Purchase slips as files: the empty form to fill in, and the way back. */
import { hash } from 'node:crypto';
import { writeFile } from 'node:fs/promises';
import type { Desktop } from '../../../shell/types.ts';
import { CANCELED } from '../../contract/page.ts';
import { handle } from '../core/requests.ts';
import { ALL_HIDDEN } from '../core/sheet/failure.ts';
import { readSheet } from '../core/sheet-read.ts';
import { type ErpPurchaseRow, mapRows, sourcesOf, TEMPLATE } from './erp-sheet.ts';

const FORM_NAME = 'PelvaneJW_매입전표_양식.csv'; // noi18n

const NUMBER_LENGTH = 12;

/**
 * Whoever keeps a sheet of his own loads it again once it has grown, and the ledger takes an order only once: a line
 * without an order number gets the same one each time, also if it is put right before it is saved. Equal lines are so
 * many purchases.
 */
const numbered = (rows: ErpPurchaseRow[]) => {
  const times = new Map<string, number>();
  return rows.map(row => {
    if (row.order_no) return row;
    const { buy_date, shop, model, name, size, qty, total_price } = row;
    const line = JSON.stringify([buy_date, shop, model, name, size, qty, total_price]);
    const time = (times.get(line) ?? 0) + 1;
    times.set(line, time);
    return { ...row, _no: hash('sha256', `${line}${time}`, 'base64url').slice(0, NUMBER_LENGTH) };
  });
};

export const init = ({ openFile, saveFile }: Pick<Desktop, 'openFile' | 'saveFile'>) => {
  handle('erpTemplate', async () => {
    const filters = [{ name: 'CSV', extensions: ['csv'] }];
    const path = await saveFile({ title: '매입 전표 양식 저장', name: FORM_NAME, filters });
    if (!path) return CANCELED;
    try {
      await writeFile(path, TEMPLATE);
      return { ok: true };
    } catch {
      return { ok: false, message: '양식을 저장하지 못했어요. 다른 폴더를 골라 다시 저장해 주세요.' };
    }
  });

  handle('erpPick', async () => {
    const filters = [{ name: 'Excel · CSV', extensions: ['xlsx', 'csv'] }];
    const path = await openFile({ title: '매입 전표 파일 선택', filters });
    if (!path) return CANCELED;
    const sheet = await readSheet(path);
    if (!sheet.ok) return sheet;
    if (sheet.hidden && sheet.rows.length < 2) return { ok: false, message: ALL_HIDDEN };
    const sources = sourcesOf(sheet.rows[0] ?? []);
    const read = mapRows(sheet.rows, sheet.numbers, sheet.unseen);
    return {
      ...(read.ok ? { ...read, rows: numbered(read.rows) } : read),
      hidden: sheet.hidden,
      file: sheet.name,
      sources,
    };
  });
};
