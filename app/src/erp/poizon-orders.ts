/** The user's sales on POIZON, kept so that the next reading has to fetch only the newest. */
import { isRecord } from '../../contract/page/convert.ts';
import type { Loose } from '../../contract/page.ts';
import { file, readAt, write } from '../core/store.ts';

export interface PoizonOrder extends Loose {
  /** POIZON's own id of the order line. */
  ref: string;
  status_code: number;
  status_text: string;
}

/** Orders of one seller account. */
export interface PoizonOrders {
  orders: PoizonOrder[];
  /** When all of them were last read, in ms. */
  fullAt: number;
  /** That reading missed none. */
  complete: boolean;
}

const FILES = { main: 'poizon-orders.json', partner: 'poizon-orders-partner.json' };
export type SellerAccount = keyof typeof FILES;

const COMPLETED = 4000;
const ENDS = ['거래 성공', '실패', '취소', '종료', '환불', '반품']; // noi18n

/** Nothing about it will change any more. */
export const isClosedOrder = ({ status_code, status_text }: PoizonOrder) =>
  status_code === COMPLETED || ENDS.some(end => status_text.includes(end));

const isOrder = (order: unknown): order is PoizonOrder => isRecord(order) && typeof order.ref === 'string';

/** They belong to whoever is logged in when their reading begins, and end up in his file, whoever is here by then. */
export const placeOf = (account: SellerAccount) => file(FILES[account]);

export const readOrders = (place: string): PoizonOrders => {
  const { orders, fullAt, complete } = readAt<Loose>(place, {});
  return {
    orders: Array.isArray(orders) ? orders.filter(isOrder) : [],
    fullAt: typeof fullAt === 'number' ? fullAt : 0,
    complete: complete === true,
  };
};

export const writeOrders = (place: string, orders: PoizonOrders) => write(place, orders);
