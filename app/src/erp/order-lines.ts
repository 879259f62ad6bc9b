/** Which collected order lines of a mall are done with, so that the next collection brings only what is new. */
import { isRecord } from '../../contract/page/convert.ts';
import type { Loose, OrderMall } from '../../contract/page.ts';
import { read, write } from '../core/store.ts';

/** A file of line ids for each mall, the oldest first. All accounts of this computer share it. */
const lineIds = (file: string, most: number) => {
  const stored = (): Record<string, unknown> => {
    const malls = read(file, {});
    return isRecord(malls) ? malls : {};
  };
  const of = (mall: OrderMall): string[] => {
    const ids = stored()[mall];
    return Array.isArray(ids) ? ids.filter(id => typeof id === 'string') : [];
  };
  const add = (mall: OrderMall, ids: Iterable<string>) => {
    const known = of(mall);
    const all = [...new Set([...known, ...ids])];
    if (all.length > known.length) write(file, { ...stored(), [mall]: all.slice(-most) });
  };
  return { of, add };
};

/** In the ledger already, or seen and nothing to do. */
export const handledLines = lineIds('erp-orders-handled.json', 20_000);
/** Offered, and not taken by the user. */
export const leftOutLines = lineIds('erp-orders-left-out.json', 5000);

/** What the latest collection of a mall found new, until the user saves it. */
export const pendingLines = new Map<OrderMall, Loose[]>();
