/** A purchase that the mall's own list no longer names was cancelled: many malls show those elsewhere. */
import type { OrderMall } from '../../contract/page/erp.ts';
import type { Collected } from './orders/frame.ts';
import { type ErpOrderRow, key } from './orders/line-format.ts';
import { type ListedOrders, listedOrders } from './orders-on-disk.ts';

const MOST_ORDERS = 3000;

/** A list and the page of an order may write its number with other signs. */
const numberOf = (orderNo: string) => key(orderNo, 40).replaceAll('-', '');
const dayOf = ({ ordered_at }: ErpOrderRow) => ordered_at.slice(0, 10);

const latest = (orders: ListedOrders): ListedOrders =>
  Object.fromEntries(
    Object.entries(orders)
      .sort(([, one], [, other]) => (one < other ? 1 : -1))
      .slice(0, MOST_ORDERS),
  );

/**
 * Keeps what a reading has found in the list, and answers whether a line's order has gone from it: the same login's list
 * has named it before, and now names only earlier ones.
 */
export const noteListed = (
  shop: OrderMall,
  { listed = [], listedFrom, orders }: Extract<Collected, { ok: true }>,
): ((line: ErpOrderRow) => boolean) => {
  const numbers = listed.map(numberOf);
  // Two logins have no order in common.
  const isOwn = (list: ListedOrders) => numbers.some(no => Object.hasOwn(list, no));
  const { own = [], others = [] } = Object.groupBy(listedOrders.of(shop), list =>
    isOwn(list) ? 'own' : 'others',
  );
  const before: ListedOrders = Object.assign({}, ...own);
  const read = new Map(orders.map(line => [numberOf(line.order_no), dayOf(line)]));
  const named = new Map(numbers.map(no => [no, read.get(no) ?? before[no] ?? '']));
  if (named.size) listedOrders.set(shop, [latest({ ...before, ...Object.fromEntries(named) }), ...others]);

  const [earliest = ''] = [...named.values(), listedFrom]
    .filter(day => day !== undefined && day !== '')
    .sort();
  return line => {
    const no = numberOf(line.order_no);
    return Object.hasOwn(before, no) && !named.has(no) && earliest !== '' && earliest < dayOf(line);
  };
};

/** Whether an order is one of the login with which these were read. */
export const isOfLogin = (shop: OrderMall, listed: string[]): ((orderNo: string) => boolean) => {
  const own = listedOrders
    .of(shop)
    .filter(list => listed.some(orderNo => Object.hasOwn(list, numberOf(orderNo))));
  return orderNo => own.some(list => Object.hasOwn(list, numberOf(orderNo)));
};
