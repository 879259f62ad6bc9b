/** The products whose stock was looked up last, the newest first. */
import type { StockItem } from '../../contract/page.ts';
import { read, write } from '../core/store.ts';

const FILE = 'stock-table.json';
const MOST_ROWS = 100;

export const rows = (): StockItem[] => {
  const held = read<StockItem[]>(FILE, []);
  return Array.isArray(held)
    ? held.filter(row => typeof row?.id === 'string' && Array.isArray(row.sizes))
    : [];
};

/** A product that is there already comes to the top. */
export const add = (row: StockItem): { rows: StockItem[]; dropped: number } => {
  const all = [row, ...rows().filter(({ id }) => id !== row.id)];
  const kept = all.slice(0, MOST_ROWS);
  write(FILE, kept);
  return { rows: kept, dropped: all.length - kept.length };
};

export const remove = (id: string): StockItem[] => {
  write(
    FILE,
    rows().filter(row => row.id !== id),
  );
  return rows();
};

export const clear = (): StockItem[] => {
  write(FILE, []);
  return rows();
};
