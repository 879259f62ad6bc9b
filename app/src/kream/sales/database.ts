/** The settled sales of the KREAM account that this computer is logged in to, as far as they were read. */

import type { SaleKind, SalesRange } from '../../../contract/kream.ts';
import { isRecord } from '../../../contract/page/convert.ts';
import type { SaleRow } from '../../../contract/page.ts';
import { read, write } from '../../core/store.ts';

const FILE = 'kream-sales.json';
const FORM = 2;

interface Database {
  v: number;
  rows: Record<string, SaleRow>;
  /** When each kind was last read to its end; 0: never. */
  at: Record<SaleKind, number>;
}

let database: Database | null = null;

/** Read once, then held; it goes to the disk when a sync ends. */
const load = (): Database => {
  if (database) return database;
  const stored = read<Partial<Database>>(FILE, {});
  const isOurs = stored.v === FORM && isRecord(stored.rows);
  const { normal = 0, storage = 0 } = isOurs ? (stored.at ?? {}) : {};
  database = { v: FORM, rows: isOurs ? stored.rows! : {}, at: { normal, storage } };
  return database;
};

export const save = () => void write(FILE, load());
/** A test begins anew. */
export const forget = () => {
  database = null;
};

export const rowOf = (key: string): SaleRow | undefined => load().rows[key];
export const put = (row: SaleRow) => {
  load().rows[row.key] = row;
};
export const count = () => Object.keys(load().rows).length;

export const lastAt = () => ({ ...load().at });
export const setLastAt = (kind: SaleKind, at: number) => {
  load().at[kind] = at;
};
export const hasData = (kind: SaleKind) => load().at[kind] > 0;

const dayOf = ({ saleAt, settleAt }: SaleRow) => saleAt || settleAt;
/** The latest first; of one day the larger number. */
export const latestFirst = (one: SaleRow, other: SaleRow) =>
  dayOf(other).localeCompare(dayOf(one)) || other.id.localeCompare(one.id, 'ko', { numeric: true });

/** What was settled within the range. */
export const query = ({ start, end, kinds }: SalesRange): SaleRow[] =>
  Object.values(load().rows)
    .filter(({ kind, settleAt }) => kinds.includes(kind) && settleAt && settleAt >= start && settleAt <= end)
    .sort(latestFirst);
