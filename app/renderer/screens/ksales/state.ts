import type { SaleKind } from '../../../contract/kream.ts';
import type { SaleRow } from '../../../contract/page.ts';

/** What the screen of the sales shows. */
export const KSL = {
  rows: [] as SaleRow[],
  /** Since when sales are known, where the sums lack earlier ones. */
  gap: '',
  chk: new Set<string>(),
  /** One line a sale, or sums by the day or the month of the payout. */
  view: 'item' as 'item' | 'day' | 'month',
  months: null as [start: string, end: string] | null,
  lastQ: null as [start: string, end: string] | null,
  kinds: [] as SaleKind[],
  /** A query has been answered. */
  queried: false,
  /** The program asks KREAM for the latest. */
  syncing: false,
  /** Another kind was asked for while the latest of the first were looked for. */
  isWanted: false,
};
