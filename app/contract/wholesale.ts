/** What a wholesale price list leaves on both markets, as the maker's server judges it. Amounts are whole won. */
import type { SizeSales } from './page/product.ts';

export const WHOLESALE_PATHS = {
  /** POST `PriceListBody`: `PriceListAnswer`. */
  priceList: '/v1/b2b/parse',
  /** POST `WholesaleBody`: `WholesaleVerdict`. */
  wholesale: '/v1/b2b/evaluate',
  /** The model follows. GET: `KnownModelAnswer`. */
  knownModel: '/v1/b2b/cache/',
} as const;

// ---- the list -------------------------------------------------------------------------------------------

/** A line as its maker wrote it. */
export type PriceListRow = { line: number } & Record<'model' | 'size' | 'qty' | 'price', string>;
export interface PriceListBody {
  rows: PriceListRow[];
}

export interface PriceLine {
  /** Its number in the sheet. */
  line: number;
  model: string;
  /** Empty: whichever leaves the most. */
  size: string;
  qty: number;
  price: number;
}
export interface PriceListAnswer {
  /** One with an error can't be used. */
  rows: (PriceLine & { error?: string })[];
  /** Each once, in the order in which they are to be read. */
  models: string[];
  /** Milliseconds between two readings of a market. */
  gap?: number;
}

// ---- a model of it --------------------------------------------------------------------------------------

/** What the server holds of a model, from whoever has read it lately. */
export interface KnownModelAnswer {
  /** How often KREAM sold each size: nobody needs to read that again. */
  kream_vol: boolean;
  poizon: {
    sizes: { label: string; bid: number }[];
    size_system?: string;
    size_sales?: SizeSales[];
    sales_30d_global?: number | null;
    sales_30d_kr?: number | null;
    bid_closed?: boolean;
  } | null;
}

export interface KreamReading {
  total_sales: number | null;
  /** As the sizes are judged. */
  sizes: object[];
  /** Its latest trades, newest first. */
  history?: { size: string; when: string; price: number | null }[];
  /** There are no older ones. */
  history_ended?: boolean;
  /** The volume that the server knows will do. */
  use_cached_vol?: true;
}
export interface PoizonReading {
  sales_30d_global: number | null;
  sales_30d_kr: number | null;
  size_system: string;
  available_systems: string[];
  sizes: { label: string; bid: number }[];
  size_sales: SizeSales[];
}

export interface WholesaleBody {
  model_no: string;
  lines: Omit<PriceLine, 'model'>[];
  /** Only models that sell enough are worth a look at their trades. */
  stage1_only: boolean;
  kream: KreamReading | null;
  poizon: PoizonReading | null;
}

/** What a market pays for the size of a line, and what that leaves of a piece. */
export interface WholesaleOffer {
  size: string;
  sell: number | null;
  net: number | null;
  /** Nobody has bought the size lately: what sellers ask for it says nothing. */
  no_trade?: true;
  /** The trades that were read cover only so many days. */
  no_trade_days?: number;
  /** KREAM: the price is that of the last trade, not what is asked now. */
  basis?: 'trade';
  ask?: number;
}

export interface JudgedLine extends Omit<PriceLine, 'model'> {
  kream: WholesaleOffer | null;
  poizon: WholesaleOffer | null;
  best: 'kream' | 'poizon' | null;
  /** Of one piece, and of all of them. */
  best_net: number | null;
  lot_net: number | null;
  /** The line names no size: these figures are those of the best one. */
  any_size: boolean;
  /** A market has the size. */
  matched: boolean;
  /** Sold in 30 days: on KREAM, perhaps estimated; on POIZON everywhere and by sellers in Korea, in its own words. */
  k_30d: { n: number; est: boolean } | null;
  p_30d: { g: string; k: string } | null;
}

export interface WholesaleVerdict {
  /** It can tell more once it knows KREAM's latest trades. */
  need_history: boolean;
  /** False: the user has saved no fees, so these are the usual ones. */
  fees_ready: boolean;
  lines: JudgedLine[];
  stage1_fail: boolean;
  /** The higher, the better the model pays. */
  score: number | null;
  /** Of the lines with a size: what they leave and cost together, and the first in percent of the second. */
  lot_net: number | null;
  lot_cost: number | null;
  roi: number | null;
  /** Of the best line's piece. */
  best_net: number | null;
  kream_sales: number | null;
  poizon_sales_30d: number | null;
  kream_30d: number | null;
  kream_30d_est: boolean;
  poizon_30d_global: number | null;
  poizon_30d_kr: number | null;
  /** Lines whose size no market has. */
  unmatched: number;
}

// ---- how both sides of the program show it --------------------------------------------------------------

/** Why a market has told nothing of a model: what it would pay is open. */
export const UNREAD = { fail: '읽기 실패', login: '로그인 필요', ambiguous: '같은 품번이 여러 개' };

/** Models without a score come last, in the order of the list. */
export const byScore = <T extends { score: number | null }>(models: T[]): T[] =>
  models.toSorted((one, other) => (other.score ?? -Infinity) - (one.score ?? -Infinity) || 0);

/** For how long nobody has bought the size, as far as is known. */
export const untradedFor = ({ no_trade_days: days }: WholesaleOffer): string => {
  if (days === undefined) return '30일';
  return days < 1 ? `${Math.max(1, Math.round(days * 24))}시간` : `${Math.round(days)}일`;
};
