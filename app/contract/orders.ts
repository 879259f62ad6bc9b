/**
 * What was bought at the malls: a line for each option of an order, as it is read there and as the maker's server is
 * asked about it.
 */
import type { OrderMall } from './page/erp.ts';

export interface ErpOrderRow {
  order_no: string;
  /** The line's key, the same in every reading; no other line of the mall has it. */
  option_no: string;
  /** YYYY-MM-DD; Musinsa adds the time. */
  ordered_at: string;
  /** In the mall's own words. */
  state_text: string;
  brand: string;
  goods_name: string;
  option: string;
  qty: number;
  /** What the line cost, in won. */
  amount: number;
  thumb: string;
  /** The model number, where the mall itself states it. */
  model_hint?: string;
  /** Of the whole order: its total, and what was really paid for it. */
  order_recv?: number;
  order_paid?: number;
  pay_info?: string;
}

/** Lines that go in one request. */
export const MOST_ORDER_LINES = 1000;

/** All of them take `OrdersBody` by POST. */
export const ORDER_PATHS = {
  /** Whose paid amount the ledger still lacks: `OrdersNeedAnswer`. */
  needs: '/v1/erp/orders/needs',
  /** Whether all of them are known, so that nobody need read on: `OrdersSeenAnswer`. */
  seen: '/v1/erp/orders/seen',
  /** What would become of them; changes nothing: `OrdersCheckAnswer`. */
  check: '/v1/erp/orders/check',
  /** Takes them into the ledger: `OrdersTakeAnswer`. */
  take: '/v1/erp/orders',
} as const;

export interface OrdersBody {
  shop: OrderMall;
  orders: (ErpOrderRow & { fix?: OrderFix })[];
}

/** What the user has put right in the table before saving. */
export interface OrderFix {
  brand?: string;
  model?: string;
  name?: string;
  size?: string;
  qty?: number;
  total_price?: number;
  buy_date?: string;
}

export interface OrdersNeedAnswer {
  /** Order numbers. */
  need: string[];
}
export interface OrdersSeenAnswer {
  done: boolean;
}

export interface OrderCounts {
  /** New purchases. */
  added: number;
  /** In the ledger already. */
  dup: number;
  /** Ledger lines that have arrived meanwhile, that cost something else, that had no model number. */
  arrived: number;
  repriced: number;
  remodel: number;
  /** Cancelled, returned or refunded. */
  cancel: number;
  /** Of 0 won. */
  free: number;
  /** Of no use to the server. */
  bad: number;
}

/** A new purchase as the user's table shows it. */
export interface OfferedRow {
  buy_date: string;
  shop: string;
  order_no: string;
  option_no: string;
  brand: string;
  model: string;
  name: string;
  size: string;
  qty: number;
  total_price: number;
}

export type OrdersCheckAnswer = OrderCounts & { rows: OfferedRow[] };
export type OrdersTakeAnswer = Pick<OrderCounts, 'added' | 'dup' | 'cancel' | 'free' | 'bad'>;
