/** The ledger of purchases and sales, as the maker's server tells it. Amounts are in won, rates in percent. */
import type { ErpSettings, LEDGER_WORDS } from './server.ts';

/**
 * In a typed amount: its digits alone would be another one, as those of `12만`, `1.5`, `3%`, `$129`, `129000+3000` and of
 * what is below zero: `-5,000`, `5,000-`, `△5,000`, `(5,000)`.
 */
export const IS_OTHER_AMOUNT =
  /[만천백억엔]|위안|달러|유로|[%$€£¥￥△▲▽▼]|[-−]\s*[₩￦]?\s*\d|\d\s*[-−]$|^\(.*\d\)$|\.\d{1,2}(?!\d)|\d[,.\s]*[^\d,.\s]\D*\d/; // noi18n

/** Of one purchase: in the books each piece has a line of its own. */
export const MOST_PIECES = 100;

/** Of purchases that were sent and never answered. A second time, those without an order number would stand there twice. */
export const MAYBE_ADDED =
  '서버의 답을 받지 못해 장부에 올라갔는지 몰라요. [재고] 탭에서 먼저 확인하고, 없을 때만 다시 눌러 주세요.';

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
  size?: string | null;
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

// ---- pictures -------------------------------------------------------------------------------------------

export interface ThumbsBody {
  thumbs: { model: string; thumb: string }[];
}
export interface ThumbsAnswer {
  /** Lines that have got their picture now. */
  filled: number;
  /** Models that still have none. */
  need: string[];
}

// ---- matching with what was sold and is offered ---------------------------------------------------------

/** Where the goods are: with the seller, in the market's storage, or set apart for a defect. */
type GoodsKind = 'normal' | 'storage' | 'defect';

export interface MatchSale {
  /** The market's own id of it. */
  ref: string;
  kind: GoodsKind;
  /** Without: KREAM. */
  platform?: 'kream' | 'poizon';
  /** Without: sold. */
  status?: 'sold' | 'shipping' | 'cancel';
  /** Of several numbers, each; with `/` between them. */
  model: string;
  name: string;
  size: string;
  price: number;
  /** What the market pays out. */
  settle: number | null;
  sale_at: string | null;
  settle_at: string;
  courier?: string;
  invoice?: string;
}

export interface MatchListing {
  /** Without: KREAM. */
  platform?: 'poizon';
  kind: GoodsKind;
  model: string;
  name: string;
  size: string;
  qty: number;
  price: number | null;
}

export interface MatchBody {
  /** False only tells what would change. */
  apply: boolean;
  sales: MatchSale[];
  listings: MatchListing[];
}

/** Does a sale's size mean the same as the ledger's? `size_a` and `size_b` are how to show them. */
export interface SizeQuestion {
  brand?: string;
  model: string;
  name: string;
  /** The ledger's. */
  a: string;
  size_a?: string;
  /** The sale's; of several forms, each, with `|` between them. */
  b: string;
  size_b?: string;
  platform: 'kream' | 'poizon';
  /** How many sales wait for the answer. */
  n: number;
}
export const MOST_SIZE_ANSWERS = 50;

/** The first six count lines by what becomes of them. */
export interface MatchOutcome {
  sold: number;
  shipping: number;
  /** In a market's storage. */
  keep: number;
  ask: number;
  /** Get the price that is asked now. */
  priced: number;
  /** Their sale was cancelled. */
  returned: number;
  sales_unmatched: number;
  /** The latest first; perhaps not all of them. */
  unmatched_list: {
    sale_at: string;
    platform: 'kream' | 'poizon';
    model: string;
    name: string;
    size: string;
  }[];
  size_ask: SizeQuestion[];
}
