/** What goes into the reading of a mall's orders, and what comes out of it. */
import type { ErpOrderRow } from '../../../contract/orders.ts';
import { uptime } from '../../core/clock.ts';

export interface Progress {
  phase?: 'read' | 'detail';
  orders?: number;
  done?: number;
  total?: number;
  pct?: number;
  eta?: number;
  /** How many years ago the orders are from that are being read. */
  year?: number;
}

export interface Callbacks {
  onProgress?: (progress: Progress) => void;
  /** Given all lines, the orders whose paid amount is wanted. */
  needDetail?: ((lines: ErpOrderRow[]) => Promise<string[]>) | null;
  /** Given the lines of a page; true when all that is older is known. */
  onBatch?: ((lines: ErpOrderRow[]) => Promise<boolean>) | null;
  /** Everything is read again from the start. */
  full?: boolean;
  /** The day of the oldest line that still waits for the user. */
  since?: string;
  /** Where each order has a page of its own. */
  standing?: (orderNo: string) => Standing;
}

/**
 * Whether to open an order: it was never opened or has lines that wait for the user; it has such lines, but an unfinished
 * reading has just opened it; nothing new is to be expected there.
 */
export type Standing = 'due' | 'fresh' | 'done';

export type CollectFailure = { ok: false; message: string; login?: boolean; blocked?: true };
export type Collected =
  | {
      ok: true;
      orders: ErpOrderRow[];
      pages: number;
      /** A page, or an order's paid amount, did not come: the next reading must go on past what is known. */
      partial: boolean;
      /** Every page has come. What is missing, the next reading may not find, either: it is looked for while that helps. */
      doubtful?: 'orders' | 'amounts';
      detail: { need: number; read: number };
      /** Which period the mall's list covers, where that can be told. */
      term?: string;
      /** Its page goes by a period of its own, and what is older may be new to the user. */
      isShort?: true;
      /** It was asked for half a year alone, and none of what is known is in that. */
      isHalfYear?: true;
      /** Orders whose own pages were read: what these no longer list is no longer in them. */
      opened?: string[];
      /** The orders that the mall's own list names, from the latest on, as far as it was read without a gap. */
      listed?: string[];
      /** The list has shown all orders from that day on. */
      listedFrom?: string;
    }
  | CollectFailure;

/** An order's total and what was really paid for it. */
export interface Paid {
  recv: number;
  paid: number;
  pay: string;
}

/** How far a reading is, where the mall tells how much there is. */
export const est = (done: number, total: number, start: number, orders: number): Progress => {
  if (total <= 0) return { orders };
  const pct = Math.min(99, Math.floor((done / total) * 100));
  if (done <= 0) return { orders, pct };
  const each = (uptime() - start) / done;
  return { orders, pct, eta: Math.round((each * Math.max(0, total - done)) / 1000) };
};
