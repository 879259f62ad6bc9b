/** Purchase slips as files: the empty form to fill in, and the way back. */
import { writeFile } from 'node:fs/promises';
import type { Desktop } from '../../../shell/types.ts';
import { CANCELED } from '../../contract/page.ts';
import { handle } from '../core/requests.ts';
import { ALL_HIDDEN } from '../core/sheet/failure.ts';
import { readSheet } from '../core/sheet-read.ts';
import { mapRows, sourcesOf, TEMPLATE } from './erp-sheet.ts';

const FORM_NAME = 'PelvaneJW_매입전표_양식.csv'; // noi18n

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
    return {
      ...mapRows(sheet.rows, sheet.numbers, sheet.unseen),
      hidden: sheet.hidden,
      file: sheet.name,
      sources,
    };
  });
};
