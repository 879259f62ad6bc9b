/** The seller's tools for KREAM: what the maker's server chooses, checks and judges for them, and what it keeps. */
import type { PricePlan } from './price.ts';

export const KREAM_PATHS = {
  /** POST `BidSelectBody`: `BidSelection`. */
  bidSelect: '/v1/kream/bids/select',
  /** POST `AskCheckBody`: `AskCheck`. */
  askCheck: '/v1/kream/asks/check',
  /** POST `SizePlanBody`: `SizePlan`. */
  askSizes: '/v1/kream/asks/sizes',
  /** POST `StorageCheckBody`: `StorageCheck`. */
  storageCheck: '/v1/kream/storage/check',
  /** POST `StorageVerdictBody`: `StorageVerdict`. */
  storageVerdict: '/v1/kream/storage/verdict',
  /** POST keeps a `StorageDone`; GET with `start`, `end` and `seller` lists: `StorageHistory`. */
  storageHistory: '/v1/kream/storage/history',
  /** POST `keys`: `deleted`, or `error`. */
  storageHistoryDelete: '/v1/kream/storage/history/delete',
  /** POST `SalesRange`: `SalesOptions`. */
  salesOptions: '/v1/kream/sales/options',
  /** POST `PricePlanBody`: `PricePlanAnswer`. */
  pricePlan: '/v1/kream/price/plan',
} as const;

// ---- bids -----------------------------------------------------------------------------------------------

export interface BidSelectBody {
  rows: { id: string; name: string; model: string; size: string; price: number | null; expire: string }[];
  /** Words of names, divided by commas; a bid that has one of them is chosen. */
  keywords: string;
  excludes: string;
  models: string;
  sizes: string[];
  price_min: number | null;
  price_max: number | null;
  /** `2026-03-31`. */
  expire_before: string | null;
}

export interface BidSelection {
  /** Those that may be deleted now; fewer than `total` when `capped`. */
  ids: string[];
  total: number;
  capped: boolean;
}

// ---- asks -----------------------------------------------------------------------------------------------

/** As the sheet has it: texts. */
export interface SheetLine {
  line: number;
  model: string;
  size: string;
  price: string;
  days: string;
}
/** All of it as texts, the number of the line too. */
export type SentLine = Record<keyof SheetLine, string>;
export interface AskCheckBody {
  rows: SentLine[];
}

export interface CheckedLine {
  line: string;
  model: string;
  size: string;
  price: number;
  /** 0: KREAM's own deadline. */
  days: number;
  /** Why it can't be placed. */
  error?: string;
}
export interface AskCheck {
  rows: CheckedLine[];
  capped: boolean;
}

export interface SizePlanBody {
  model: string;
  /** The product that KREAM has found: its model number and its sizes. */
  style: string;
  sizes: string[];
  /** The sheet's sizes of this model. */
  wants: string[];
}
/** `picks` in the order of `wants`: one of `sizes`, or why there is none. Not `ok`: it is another product. */
export type SizePlan =
  { ok: true; picks: { size?: string; reason?: string }[] } | { ok: false; reason?: string };

// ---- storage --------------------------------------------------------------------------------------------

export type Seller = 'personal' | 'partner';

export interface StorageCheckBody {
  rows: { key: string; pid: string; size: string; qty: string }[];
}
/** In seconds and hours; what is missing stays as the program has it. */
export interface StoragePolicy {
  gap_min: number;
  gap_max: number;
  error_wait: number;
  rate_stop: number;
  max_hours: number;
}
export interface StorageCheck {
  rows: { key: string; error?: string }[];
  policy: Partial<StoragePolicy>;
}

export interface StorageVerdictBody {
  /** In which step the texts came up. */
  stage: string;
  texts: string[];
  status: number | null;
}
/** `busy`: KREAM asks for patience without counting it as too many requests. */
export type StorageVerdictKind =
  'done' | 'passed' | 'none' | 'nocard' | 'unregistered' | 'stop' | 'error' | 'rate' | 'busy';
export interface StorageVerdict {
  kind: StorageVerdictKind;
  message: string;
  /** Seconds. */
  wait?: number;
}

export interface StorageDone {
  key: string;
  pid: string;
  model: string;
  name: string;
  size: string;
  qty: number;
  thumb: string;
  seller: Seller;
}
export interface StorageHistory {
  rows: (Omit<StorageDone, 'seller'> & { done_at: string })[];
  /** Of all rows together. */
  qty: number;
  error?: string;
}

// ---- sales ----------------------------------------------------------------------------------------------

export type SaleKind = 'normal' | 'storage';

/** Days in Korea, `2026-03-31`. */
export interface SalesRange {
  start: string;
  end: string;
  kinds: SaleKind[];
}
/** What is granted, and how hard KREAM may be asked for it. */
export type SalesOptions =
  | ({
      ok: true;
      storage_pages: number;
      page_gap_ms: number;
      details: number;
      detail_gap_ms: number;
    } & SalesRange)
  | { ok: false; message?: string };

// ---- prices ---------------------------------------------------------------------------------------------

interface PlannedAsk {
  id: string;
  price: number;
  /** What the market asks for the same at the least, the ask itself among it; null: nobody knows. */
  lowest: number | null;
  floor: number | null;
  ceil: number | null;
  step: number;
  fee?: number;
}
/** An ask of the personal account. */
export interface PlannedBid extends PlannedAsk {
  raise_up: false;
  /** Every normal offer of the size that was seen, the ask itself among them and the user's others not. */
  asks?: number[];
}
/** Goods in KREAM's storage, and all asks of the partner centre. */
export interface PlannedStock extends PlannedAsk {
  kind: 'inv';
  /** The user's own prices for the same, this one among them. */
  mine: number[];
  /** How many pieces are offered at `lowest`, or the ask's rank there. */
  tie?: number;
  seen?: { price: number; payout: number };
  /** At the partner centre: sent from the seller, not from storage. */
  normal?: boolean;
}
/** An ask that is still to be placed; its price is 0 until the user has entered one. */
export interface PlannedNew extends PlannedAsk {
  new: true;
}
export interface PricePlanBody {
  bids: (PlannedBid | PlannedStock | PlannedNew)[];
}
export interface PricePlanAnswer {
  items: (PricePlan & { id: string })[];
}
