/** The lines of the sheet that is loaded, with what has become of each. They last until the program ends. */
import { change } from '../../../contract/change.ts';
import {
  type AskList,
  type AskProgress,
  type AskRow,
  type AskRun,
  canStart,
  MAY_STAND,
} from '../../../contract/page.ts';
import { type AskCheck, type AskCheckBody, PATHS, type SheetLine } from '../../../contract/server.ts';
import { authedSoon } from '../../core/server-client.ts';
import { placedBefore } from './placed.ts';

const LONGEST_NAME = 120;
const NOT_REACHED = '차례가 오기 전에 등록이 끝났어요.';

let file = '';
let rows: AskRow[] = [];
/** Those that were placed before, or perhaps were. */
let again = new Set<AskRow>();

export const list = (): AskList => ({ file, rows });
export const rowAt = (key: string) => rows.find(row => row.key === key);

export const clear = () => {
  file = '';
  rows = [];
};

/** The maker's server says which lines can be placed. */
export const check = (lines: SheetLine[]) => {
  const rows = lines.map(({ line, ...texts }) => ({ line: String(line), ...texts }));
  return authedSoon<AskCheck>('POST', PATHS.askCheck, { rows } satisfies AskCheckBody);
};

export const take = (checked: AskCheck, name: string) => {
  file = name.slice(0, LONGEST_NAME);
  rows = checked.rows.map(({ line, model, size, price, days, error = '' }) => ({
    key: String(line),
    line: Number(line),
    model,
    size,
    price,
    days,
    error,
    status: error ? 'bad' : 'wait',
    reason: error,
    kind: '',
    opts: null,
    pickSize: '',
  }));
  again = placedBefore(rows.filter(canStart));
  for (const row of again) row.reason = MAY_STAND;
};

/** Takes these lines for a run. */
export const choose = (keys: readonly string[]): AskRow[] => {
  const wanted = new Set(keys);
  const chosen = rows.filter(row => wanted.has(row.key) && canStart(row));
  for (const row of chosen) change(row, { status: 'run', reason: '' });
  return chosen;
};

export const follow = (progress: AskProgress) => {
  if (progress.phase !== 'register') return;
  const { key, status, reason, kind, opts } = progress.last;
  const row = rowAt(key);
  if (row) change(row, { status, reason, kind, ...(opts && { opts }) });
};

/** What the run never came to is as it was before, and says why. */
export const settle = (chosen: AskRow[], result: AskRun | { ok: false; message?: string }) => {
  const open = chosen.filter(({ status }) => status === 'run');
  for (const row of open) {
    if (result.ok === false) change(row, { status: 'fail', reason: result.message ?? '' });
    else {
      const status = result.stopped ? 'wait' : 'fail';
      change(row, { status, reason: result.stopReason || NOT_REACHED });
    }
  }
  // Whoever starts them once more is asked once more.
  for (const row of chosen) {
    if (again.has(row) && canStart(row)) row.reason = `${row.reason} ${MAY_STAND}`.trim();
  }
};
