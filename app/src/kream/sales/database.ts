/** The settled sales of the KREAM account that this computer is logged in to, as far as they were read. */

import type { SaleKind, SalesRange } from '../../../contract/kream.ts';
import { isRecord } from '../../../contract/page/convert.ts';
import type { SaleRow } from '../../../contract/page.ts';
import { read, write } from '../../core/store.ts';
import { isWithin } from './missing.ts';
import { hasAmounts } from './readers.ts';

const FILE = 'kream-sales.json';
const FORM = 2;

interface Database {
  v: number;
  rows: Record<string, SaleRow>;
  /** When each kind was last read to its end; 0: never. */
  at: Record<SaleKind, number>;
  /** KREAM has older storage sales than may be read. */
  storageCut: boolean;
  /** A reading has brought storage sales and not come to its end: others may be missing behind them. */
  storageGap: boolean;
}

let database: Database | null = null;

/** Read once, then held; it goes to the disk when a sync ends. */
const load = (): Database => {
  if (database) return database;
  const stored = read<Partial<Database>>(FILE, {});
  const isOurs = stored.v === FORM && isRecord(stored.rows);
  const { normal = 0, storage = 0 } = isOurs ? (stored.at ?? {}) : {};
  const storageCut = isOurs && stored.storageCut === true;
  const storageGap = isOurs && stored.storageGap === true;
  // In their order from the start: each later sorting of so many finds little to do.
  const rows = Object.entries(isOurs ? stored.rows! : {}).sort(([, one], [, other]) =>
    latestFirst(one, other),
  );
  database = { v: FORM, rows: Object.fromEntries(rows), at: { normal, storage }, storageCut, storageGap };
  return database;
};

export const save = () => void write(FILE, load());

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

export const setStorageCut = (isCut: boolean) => {
  load().storageCut = isCut;
};
export const hasStorageGap = () => load().storageGap;
export const setStorageGap = (hasGap: boolean) => {
  load().storageGap = hasGap;
};
/** The first day of which storage sales are known, where there are older ones; else empty. */
export const storageSince = (): string => {
  const { storageCut, rows } = load();
  if (!storageCut) return '';
  return earliest(Object.values(rows).flatMap(({ kind, settleAt }) => (kind === 'storage' ? settleAt : [])));
};
export const earliest = (days: string[]) =>
  days.reduce((first, day) => (day && (!first || day < first) ? day : first), '');

const numbers = new Intl.Collator('ko', { numeric: true });
const dayOf = ({ saleAt, settleAt }: SaleRow) => saleAt || settleAt;
/** The latest first; of one day the larger number. */
const latestFirst = (one: SaleRow, other: SaleRow) => {
  const day = dayOf(one);
  const otherDay = dayOf(other);
  if (day === otherDay) return numbers.compare(other.id, one.id);
  return day < otherDay ? 1 : -1;
};

/** What was settled within the range; `others`, too, find their place in it. */
export const query = ({ start, end, kinds }: SalesRange, others: SaleRow[] = []): SaleRow[] =>
  Object.values(load().rows)
    .filter(({ kind, settleAt }) => kinds.includes(kind) && settleAt && settleAt >= start && settleAt <= end)
    .concat(others)
    .sort(latestFirst);

/** Settled within the range, and KREAM's page didn't tell for how much. */
export const lacksAmounts = (range: SalesRange): boolean =>
  Object.values(load().rows).some(
    row => range.kinds.includes(row.kind) && !hasAmounts(row) && isWithin(row.settleAt, range),
  );
