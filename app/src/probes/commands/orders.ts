/**
 * Reads the user's orders at a mall as the ledger would, and tells what came. The mall's own file is taken as it stands
 * on the disk now, so that whoever mends it need not start the program anew.
 */
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { ORDER_MALLS, type OrderMall } from '../../../contract/page/erp.ts';
import { SITES } from '../../../contract/sites.ts';
import { now, uptime } from '../../core/clock.ts';
import { COLLECTORS } from '../../erp/erp-orders.ts';
import { type Callbacks, type Collector, siteOf, words } from '../../erp/orders/frame.ts';
import type { ErpOrderRow } from '../../erp/orders/line-format.ts';
import type { Order } from './order.ts';

const FOLDER = join(import.meta.dirname, '../../erp/orders/malls');
const known = { ...COLLECTORS };

type Member = Collector | Partial<Record<OrderMall, Collector>>;
const collectorIn = (member: Member | undefined, shop: OrderMall) =>
  typeof member === 'function' ? member : member?.[shop];

/**
 * Only that one file is read anew. What all malls share stays, and with it the mark that lets one reading run at a time.
 */
const fresh = async (shop: OrderMall): Promise<Collector> => {
  for (const file of readdirSync(FOLDER)) {
    const path = join(FOLDER, file);
    const members: Record<string, Member> = await import(path);
    const name = Object.keys(members).find(one => collectorIn(members[one], shop) === known[shop]);
    if (name) return collectorIn((await import(`${path}?${now()}`))[name], shop)!;
  }
  return known[shop];
};

/** The paid amount of every order is wanted. */
const needDetail = async (lines: ErpOrderRow[]) => [...new Set(lines.map(({ order_no }) => order_no))];

const collect = async (collector: Collector, callbacks: Callbacks) => {
  const started = uptime();
  const { ok, orders = [], ...rest }: { ok: boolean; orders?: ErpOrderRow[] } = await collector(callbacks);
  return { ok, rest, orders, ms: uptime() - started };
};

interface Reading {
  shop: OrderMall;
  /** Under which name the answer says whether it went well. */
  as: string;
  /** Orders are opened for what was paid. */
  paid?: true;
}

const statesOf = (orders: ErpOrderRow[]) => [...new Set(orders.map(({ state_text }) => state_text))];
const withShort = (orders: ErpOrderRow[], most: number) =>
  orders.map(line => ({ ...line, thumb: line.thumb?.slice(0, most) }));

export const read =
  ({ shop, as, paid }: Reading) =>
  async ({ answer }: Order) => {
    const onProgress = (prog: object) => answer({ prog });
    const callbacks = { onProgress, needDetail: paid ? needDetail : null };
    const { ok, rest, orders, ms } = await collect(await fresh(shop), callbacks);
    return { [as]: ok, ...rest, n: orders.length, ms, orders };
  };

export const readAny = async (order: Order, shop: string) => {
  const mall = ORDER_MALLS.find(one => one === shop);
  if (!mall) throw new Error(`no orders are read at ${shop}`);
  return { c24Read: mall, ...(await read({ shop: mall, as: 'ok', paid: true })(order)) };
};

/** As it stands in the running program. */
export const readMusinsa = async () => {
  const { ok, rest, orders, ms } = await collect(known.musinsa, {});
  const sample = withShort(orders.slice(0, 4), 40);
  return { erpRead: ok, ...rest, n: orders.length, ms, sample, states: statesOf(orders) };
};

export const readSsg = async (order: Order) => {
  const found = await read({ shop: 'ssg', as: 'ssgRead' })(order);
  return { ...found, orders: withShort(found.orders, 30) };
};

/** Every order counts as known, so only the first page is read. */
export const readGs = async ({ answer }: Order) => {
  const onProgress = (prog: object) => answer({ prog });
  const callbacks = { onProgress, onBatch: async () => true };
  const { ok, rest, orders, ms } = await collect(await fresh('gsshop'), callbacks);
  const states = statesOf(orders).slice(0, 5);
  return { gsRead: ok, ...rest, n: orders.length, ms, states };
};

/** With `kolonRaw` what the mall has answered, without the people in it. */
export const readKolon = async (order: Order) => {
  if (order.said.kolonRaw !== true) return read({ shop: 'kolonmall', as: 'koRead' })(order);
  const started = uptime();
  const { dumpKolon }: typeof import('../../erp/orders/malls/kolonmall.ts') = await import(
    `${FOLDER}/kolonmall.ts?${started}`
  );
  const { ok, ...rest } = await dumpKolon();
  return { koRead: ok, ...rest, ms: uptime() - started };
};

/** The next time that the user collects there, the mall seems to have logged him out. */
export const forgetLogin = (_order: Order, shop: string) => {
  const mall = ORDER_MALLS.find(one => one === shop);
  if (!mall) throw new Error(`no orders are read at ${shop}`);
  COLLECTORS[mall] = async () => {
    COLLECTORS[mall] = known[mall];
    return { ok: false, login: true, message: words.login(SITES[siteOf(mall)].label) };
  };
  return { fakeLogout: mall };
};
