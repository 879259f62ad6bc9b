/** Which sales go into the next file. */
import type { SaleRow } from '../../../contract/page.ts';
import { MAX_PER_FILE, receiptLines } from '../cash-receipt.ts';
import { type HometaxRecord, scheduleIn } from './record.ts';

const earliestFirst = (one: SaleRow, other: SaleRow) =>
  one.settleAt === other.settleAt ? 0 : one.settleAt < other.settleAt ? -1 : 1;

/**
 * What was settled first goes first: later it would be too old for the schedule. `held` went into a file that the user
 * issues himself, `left` have no room.
 */
export const choose = (rows: SaleRow[], record: HometaxRecord) => {
  const { issued = {}, manual = {} } = record;
  const without = rows.filter(row => !Object.hasOwn(issued, row.key) && receiptLines([row]).lines.length);
  const { includeManual } = scheduleIn(record);
  const free = includeManual ? without : without.filter(({ key }) => !Object.hasOwn(manual, key));
  const batch = free.toSorted(earliestFirst).slice(0, MAX_PER_FILE);
  return { batch, held: without.length - free.length, left: free.length - batch.length };
};
