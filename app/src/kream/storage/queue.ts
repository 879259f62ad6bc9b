/**
 * The applications that wait: each user of the program has a queue for each of his two accounts. They are on the disk at
 * every moment, so that whatever ends the program, no deposit is paid twice.
 */

import { change } from '../../../contract/change.ts';
import { isRecord } from '../../../contract/page/convert.ts';
import type { AccountMode, StorageRow } from '../../../contract/page.ts';
import { file, readAt, write, writeOrFail } from '../../core/store.ts';

const FILES: Record<AccountMode, string> = {
  personal: 'kstore-personal.json',
  partner: 'kstore-partner.json',
};
const MOST = 2000;
const UNSURE = '결제를 누른 직후 앱이 꺼졌어요. KREAM 보관 판매 내역에서 확인해 주세요.';

interface Kept extends StorageRow {
  /** Its last press may have happened, and nobody has said yet what came of it. */
  pressed?: true;
  /** The user has taken it off the list while a run goes on. */
  removed?: true;
}

/**
 * A queue goes by the place of its file. A run keeps to the one that it has begun with: what comes of its last try is its
 * owner's, whoever is logged in by then.
 */
export const queueOf = (mode: AccountMode) => file(FILES[mode]);

const queues = new Map<string, Kept[]>();

/** Where the program ended in the middle of a run. */
const recovered = ({ pressed, removed, ...row }: Kept): Kept[] => {
  if (pressed) return [{ ...row, status: 'unsure', msg: UNSURE, code: 'unsure' }];
  if (removed) return [];
  if (row.status !== 'run') return [row];
  return [{ ...row, status: row.stage === 'passed' ? 'passed' : 'wait' }];
};

const rowsOf = (queue: string): Kept[] => {
  const known = queues.get(queue);
  if (known) return known;
  const { rows } = readAt<{ rows?: unknown }>(queue, {});
  const list = Array.isArray(rows) ? rows.filter(row => isRecord(row) && typeof row.key === 'string') : [];
  const kept = (list.slice(0, MOST) as unknown as Kept[]).flatMap(recovered);
  queues.set(queue, kept);
  return kept;
};

const save = (queue: string) => write(queue, { rows: rowsOf(queue) });

/** Keeps that the last press of this row comes now; fails when the disk doesn't take it. */
export const markPressed = (queue: string, key: string) => {
  const row = rowsOf(queue).find(row => row.key === key);
  if (!row) throw new Error(`${key}: no longer in the queue`);
  row.pressed = true;
  try {
    writeOrFail(queue, { rows: rowsOf(queue) });
  } catch (error) {
    delete row.pressed;
    throw error;
  }
};

const shown = ({ pressed, removed, ...row }: Kept): StorageRow => row;
export const list = (queue: string) =>
  rowsOf(queue)
    .filter(({ removed }) => !removed)
    .map(shown);

/** All of them or none: `false` where the next start would find fewer. */
export const add = (queue: string, rows: StorageRow[]): boolean => {
  const kept = rowsOf(queue);
  if (kept.length + rows.length > MOST) return false;
  kept.push(...rows);
  save(queue);
  return true;
};

/** While a run goes on they are only hidden: the one that is being tried may be paid all the same. */
export const remove = (queue: string, keys: readonly string[], runs: boolean) => {
  const wanted = new Set(keys);
  for (const row of rowsOf(queue)) if (wanted.has(row.key)) row.removed = true;
  if (!runs) forgetRemoved(queue);
  save(queue);
};

const keep = (queue: string, stays: (row: Kept) => boolean) => queues.set(queue, rowsOf(queue).filter(stays));
const forgetRemoved = (queue: string) => keep(queue, ({ removed }) => !removed);

export const clearDone = (queue: string) => {
  keep(queue, ({ status }) => status !== 'done');
  save(queue);
};

export const order = (queue: string, keys: readonly string[]) => {
  const places = new Map(keys.map((key, at) => [key, at]));
  const placeOf = ({ key }: Kept) => places.get(key) ?? keys.length;
  rowsOf(queue).sort((a, b) => placeOf(a) - placeOf(b));
  save(queue);
};

/** Those of the given rows that a run can take up. */
const startableRows = (queue: string, keys: readonly string[]) => {
  const wanted = new Set(keys);
  return rowsOf(queue).filter(
    ({ key, status, removed }) => wanted.has(key) && !removed && status !== 'done' && status !== 'unsure',
  );
};
export const startable = (queue: string, keys: readonly string[]) => startableRows(queue, keys).map(shown);

/** By their keys, `errors` say why the maker's server refuses some. Gives the others, ready for a run. */
export const prepare = (queue: string, keys: readonly string[], errors: Map<string, string>) => {
  const rows = startableRows(queue, keys);
  for (const row of rows) {
    const msg = errors.get(row.key);
    if (msg) change(row, { status: 'fail', msg, code: '' });
    else change(row, { status: row.stage === 'passed' ? 'passed' : 'wait', msg: '' });
  }
  save(queue);
  return rows.filter(({ key }) => !errors.has(key)).map(shown);
};

/**
 * What has come of a try. A removed row comes back when it went through, or perhaps did: what was paid never vanishes.
 * Gives the row as the page has it now; null when it has none.
 */
export const settle = (queue: string, key: string, change: Partial<StorageRow>): StorageRow | null => {
  const row = rowsOf(queue).find(row => row.key === key);
  if (!row) return null;
  delete row.pressed;
  if (change.status === 'done' || change.status === 'unsure') delete row.removed;
  Object.assign(row, change);
  save(queue);
  return row.removed ? null : shown(row);
};

/** It is being tried. Not worth a write: what it was before is right again after a crash. */
export const begin = (queue: string, key: string, stage: StorageRow['stage']): StorageRow | null => {
  const row = rowsOf(queue).find(row => row.key === key && !row.removed);
  return row ? shown(change(row, { status: 'run', stage })) : null;
};

/** The run is over: nothing is being tried any more. */
export const endRun = (queue: string) => {
  forgetRemoved(queue);
  for (const row of rowsOf(queue)) {
    if (row.status === 'run') row.status = row.stage === 'passed' ? 'passed' : 'wait';
  }
  save(queue);
};
