/**
 * Which collected order lines of a mall are done with, so that the next collection brings only what is new; and which
 * wait for the user.
 */
import type { ErpOrderRow } from '../../contract/orders.ts';
import { isRecord } from '../../contract/page/convert.ts';
import type { OrderMall } from '../../contract/page.ts';
import { read, write } from '../core/store.ts';

/** A file with something for each mall. */
const byMall = <Entry>(file: string, isEntry: (value: unknown) => value is Entry) => {
  const stored = (): Record<string, unknown> => {
    const malls = read(file, {});
    return isRecord(malls) ? malls : {};
  };
  return {
    of: (mall: OrderMall): Entry[] => {
      const entries = stored()[mall];
      return Array.isArray(entries) ? entries.filter(isEntry) : [];
    },
    set: (mall: OrderMall, entries: Entry[]) => write(file, { ...stored(), [mall]: entries }),
  };
};

/** Line ids, the oldest first. */
const lineIds = (file: string, most: number) => {
  const { of, set } = byMall(file, value => typeof value === 'string');
  const add = (mall: OrderMall, ids: Iterable<string>) => {
    const known = of(mall);
    const all = [...new Set([...known, ...ids])];
    if (all.length > known.length) set(mall, all.slice(-most));
  };
  const drop = (mall: OrderMall, ids: Pick<Set<string>, 'has'>) => {
    const known = of(mall);
    const left = known.filter(id => !ids.has(id));
    if (left.length < known.length) set(mall, left);
  };
  return { of, add, drop };
};

/** In the ledger already, or seen and nothing to do. */
export const handledLines = lineIds('erp-orders-handled.json', 20_000);
/** Offered, and not taken by the user. */
export const leftOutLines = lineIds('erp-orders-left-out.json', 5000);
/** Booked with a price or a number of pieces that the user has put right. */
export const ownPricedLines = lineIds('erp-orders-own-priced.json', 20_000);

const isLine = (value: unknown): value is ErpOrderRow =>
  isRecord(value) && ['order_no', 'option_no', 'ordered_at'].every(key => typeof value[key] === 'string');

/** Offered, until the user saves or declines them; no other account of this computer may see these, nor the next ones. */
export const offeredLines = byMall('erp-orders-offered.json', isLine);
/** Neither offered nor done with: the mall has still to say what becomes of them. */
export const awaitedLines = byMall('erp-orders-awaited.json', isLine);

/** The days of a login's orders, by their numbers; empty where no line of an order was read yet. */
export type ListedOrders = Record<string, string>;
const isList = (value: unknown): value is ListedOrders => isRecord(value);
/** What a mall's own list has named so far, for each login that it was read with. */
export const listedOrders = byMall('erp-orders-listed.json', isList);

/** The last reading lacked something: the next one goes on past what is known. */
export interface Unfinished {
  /** It was to read everything again. */
  full: boolean;
  /** The orders that it has opened, where each has a page of its own. */
  opened: string[];
  /** One that its login lists, if any. */
  order?: string | undefined;
  /** Another login was read since. */
  isAside?: boolean;
}
const isUnfinished = (value: unknown): value is Unfinished => isRecord(value) && Array.isArray(value.opened);
/** One for each login. */
export const unfinished = byMall('erp-orders-unread.json', isUnfinished);
