/** The ledger of purchases and sales, as the maker's server tells it. Amounts are in won, rates in percent. */
import type { ErpSettings, LEDGER_WORDS } from './server.ts';

export type LedgerGroup = (typeof LEDGER_WORDS.group)[number];
export type SalePlatform = (typeof LEDGER_WORDS.platform)[number];

/** One unit that was bought. */
export interface LedgerItem {
  id: number;
  status: string;
  group: LedgerGroup;
  buy_date: string;
  shop: string;
  order_no?: string;
  brand?: string;
  model?: string;
  name?: string;
  size?: string;
  thumb?: string;
  memo?: string;
  /** How it was paid, where the mall's order has told the price. */
  pay_info?: string;
  unit_price: number;
  buy_fee: number;
  buy_ship: number;
  cost: number;
  sell_platform?: SalePlatform | null;
  /** While it is on sale, what is asked for it. */
  sell_price?: number | null;
  sell_fee?: number | null;
  /** By the user's fee settings, not typed. */
  sell_fee_auto?: boolean;
  sell_ship?: number | null;
  sell_date?: string | null;
  tracking?: string | null;
  settle?: number;
  /** To pay; what comes back is below zero. */
  vat?: number | null;
  /** After tax. */
  net?: number;
  margin_rate?: number | null;
  margin_rate_pre_vat?: number | null;
}

/** What some sales come to. */
export interface SaleSums {
  settle: number;
  net: number;
  margin_rate: number | null;
  net_pre_vat: number;
  margin_rate_pre_vat: number | null;
}

/** The sales of a day or a month. */
export interface SalePeriod extends SaleSums {
  period: string;
  count: number;
  sales: number;
  cost: number;
  fees: number;
  ship: number;
  vat: number;
}

export interface PlatformSums {
  count: number;
  sales: number;
  fees: number;
  net: number;
}

export interface StockSummary {
  by_group: Partial<Record<LedgerGroup, { count: number; cost: number }>>;
  by_status: Partial<Record<string, number>>;
  /** Without what is sold. */
  stock_count: number;
  stock_cost: number;
}

/** Only with a list by the day of sale. */
export interface SaleSummary extends SaleSums {
  sales: number;
  sell_fees: number;
  sell_ship: number;
  sold_cost: number;
  sold_vat: number;
  /** Of the whole period, its purchases included. */
  vat: { payable: number };
  platforms: Partial<Record<SalePlatform, PlatformSums>>;
}

export interface Ledger {
  items: LedgerItem[];
  /** The ledger holds more than was read. */
  truncated: boolean;
  /** Status word to its label, in the order to show. */
  statuses: Record<string, string>;
  shops: string[];
  summary: Partial<StockSummary & SaleSummary>;
  tax_type?: ErpSettings['tax_type'];
  /** False: the fee of some sale is not known. */
  fee_ready?: boolean;
  daily?: SalePeriod[];
  monthly?: SalePeriod[];
}
