/** Wholesale price lists: what the page asks about them. */
import { writeFile } from 'node:fs/promises';
import type { Desktop } from '../../../shell/types.ts';
import { CANCELED, refuse } from '../../contract/page.ts';
import { onAccountChange, onUserLeft } from '../core/account-change.ts';
import { today } from '../core/clock.ts';
import { handle } from '../core/requests.ts';
import { publicState } from '../core/server-client.ts';
import { readSheet } from '../core/sheet-read.ts';
import { sheetRows, WIDTHS } from './book.ts';
import { BUSY, clear, leave, load, recheck, start, stop } from './run.ts';
import { TEMPLATE } from './sheet.ts';
import { state, view } from './state.ts';

export { stop } from './run.ts';

const LOGIN_FIRST = '먼저 로그인해 주세요.';
const FORM_NOT_SAVED = '양식을 저장하지 못했어요. 다른 폴더를 골라 다시 저장해 주세요.';
const NOTHING = '저장할 결과가 없어요.';

const SHEETS = { name: 'Excel · CSV', extensions: ['xlsx', 'csv'] };
const CSV = { name: 'CSV', extensions: ['csv'] };
const BOOK = { name: '엑셀 통합 문서', extensions: ['xlsx'] };
const FORM_NAME = 'PelvaneJW_B2B_도매리스트_양식.csv'; // noi18n

type Files = Pick<Desktop, 'openFile' | 'saveFile'>;
interface Books {
  writeAoa: (table: ReturnType<typeof sheetRows>, path: string, sheet: string, widths: number[]) => Saved;
}
type Saved = { ok: true; n: number };

const pick = async ({ openFile }: Files) => {
  if (state.running) return refuse(BUSY);
  if (!publicState().loggedIn) return refuse(LOGIN_FIRST);
  const path = await openFile({ title: '도매 리스트 파일 선택', filters: [SHEETS] });
  if (!path) return CANCELED;
  const sheet = await readSheet(path);
  return sheet.ok ? load(sheet) : sheet;
};

const saveForm = async ({ saveFile }: Files) => {
  const path = await saveFile({ title: '도매 리스트 양식 저장', name: FORM_NAME, filters: [CSV] });
  if (!path) return CANCELED;
  try {
    await writeFile(path, TEMPLATE);
    return { ok: true as const };
  } catch {
    return refuse(FORM_NOT_SAVED);
  }
};

const saveBook = async ({ saveFile }: Files, { writeAoa }: Books) => {
  const rows = sheetRows();
  if (rows.length < 2 || state.isLeft) return refuse(NOTHING);
  const day = today().toLocaleDateString('sv-SE').replaceAll('-', '');
  const name = `PelvaneJW_B2B도매마진(${day}).xlsx`;
  const path = await saveFile({ title: '도매 마진 분석 결과 저장', name, filters: [BOOK] });
  if (!path) return CANCELED;
  try {
    return writeAoa(rows, path, '도매 마진', WIDTHS);
  } catch (error) {
    const reason = String(error instanceof Error ? error.message : error).slice(0, 80);
    return refuse(`저장하지 못했어요: ${reason}`);
  }
};

export const init = (files: Files, books: Books) => {
  const whenLoggedIn = <T>(run: () => T) => (publicState().loggedIn ? run() : refuse(LOGIN_FIRST));
  // Without a session nothing more is judged; what has been stays for its user.
  onAccountChange(stop);
  onUserLeft(leave);
  handle('b2bPick', () => pick(files));
  handle('b2bTemplate', () => saveForm(files));
  handle('b2bStart', ({ stage1 }) => whenLoggedIn(() => start(stage1)));
  handle('b2bRecheck', () => whenLoggedIn(recheck));
  handle('b2bStop', stop);
  handle('b2bClear', clear);
  handle('b2bState', view);
  handle('b2bXlsx', () => saveBook(files, books));
};
