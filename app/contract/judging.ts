/**
 * What the maker's server judges of products: which model a page shows, what its buyer really pays, which listing of a
 * market it is; and what one user's reading spares all others.
 */
import type { KreamTrade, OptionRow, StockRow } from './page/product.ts';

export const JUDGING_PATHS = {
  /** POST `MatchModelBody`: `MatchModelAnswer`. */
  matchModel: '/v1/single/match',
  /** POST `ModelsByNameBody`: `ModelsByNameAnswer`. */
  modelsByName: '/v1/single/models',
  /** The mall's code, a slash and the product's number follow. GET: `PicksAnswer`. PUT `PickBody`: `PickedAnswer`. */
  sourcePicks: '/v1/single/match/',
  /** The model follows. PUT `SharedPickBody`; with `/resolve` behind it POST `ResolveBody`: `ResolveAnswer`. */
  sharedPick: '/v1/single/pick/',
  /** A model or the key of a pick follows. GET: `MarketCacheAnswer`. PUT: one market's data under its name. */
  marketCache: '/v1/single/cache/',
  /** The mall's code, a slash and the product's number follow. GET: `StockCacheAnswer`. PUT `StockCacheBody`. */
  stockCache: '/v1/stock/cache/',
  /** The model follows. GET: `TradesAnswer`. PUT: `{ kream: { trades } }`. */
  trades: '/v1/single/trades/',
  /** POST `SizeVolumeBody`: `SizeVolumeAnswer`. */
  sizeVolume: '/v1/auto/size-volume',
  /** The model follows. GET: `SizeCacheAnswer`. PUT: one market's sizes under its name. */
  sizeCache: '/v1/auto/size-cache/',
} as const;

// ---- which model a page shows, and what it costs --------------------------------------------------------

export interface MatchModelBody {
  name: string;
  brand_name: string;
  /** The mall's code. */
  platform?: string;
  style_no_raw?: string;
  /** Musinsa's figures, and why there are none. */
  raw?: object;
  benefit_error?: string;
  /** 29CM's figures. */
  raw29?: object;
  /** Lines that state a model number. */
  texts?: string[];
  shown?: { label: string; amount: number; text: string }[];
  /** The page asks for a login. */
  shown_login?: boolean;
  sale_price?: number;
  pays?: string[];
  options?: string[];
}

export type BenefitKind = 'product' | 'cart' | 'promo' | 'grade' | 'prepay' | 'point' | 'shown';

/** The best price that the benefits of a product allow. Amounts are whole won. */
export interface BenefitAnswer {
  total: number;
  sale_price: number;
  lines: {
    kind: BenefitKind;
    label: string;
    /** Below 0: it is taken off. */
    amount: number;
    /** The coupon's place in the list that was sent. */
    ref?: number;
    /** The promotion's. */
    promo?: number;
  }[];
  /** What more of them would cost together. */
  reference?: { qty: number; total: number; per_unit: number; coupon_amount?: number; ref?: number }[];
  /** Prices under other conditions. */
  options?: { label: string; total: number; text: string }[];
  /** 29CM: which of the summaries applies. */
  variant?: number;
}

export interface MatchModelAnswer {
  model_no: string | null;
  brand?: string;
  benefit?: BenefitAnswer;
  /** `ok`, or why there is no benefit. */
  benefit_status: string;
  /** Words for a search by name, where no model number was found. */
  search_query?: string;
  /** The models among which the page lets its visitor choose. */
  models?: string[];
  model_colors?: Record<string, string>;
}

export interface ModelsByNameBody {
  brand_name: string;
  names: string[];
}
/** In the order of the names; null for none. */
export interface ModelsByNameAnswer {
  models: (string | null)[];
}

// ---- what was chosen ------------------------------------------------------------------------------------

export type PickKind = 'kream' | 'poizon' | 'q' | 'model';
export type PicksAnswer = Partial<Record<PickKind, { value: string; status?: string }>>;
/** An empty value takes the choice back. */
export interface PickBody {
  kind: PickKind;
  value: string;
}
export interface PickedAnswer {
  status?: string;
  /** The model that holds now. */
  model?: string;
}

type MarketName = 'kream' | 'poizon';
export interface SharedPickBody {
  platform: MarketName;
  value: string;
}
export interface ResolveBody {
  platform: MarketName;
  candidates: { value: string; name: string; full: string }[];
}
/** `default`: nobody has decided. */
export interface ResolveAnswer {
  status: 'default' | 'shared' | 'confirmed';
  value?: string;
}

// ---- what one reading spares the others -----------------------------------------------------------------

export interface MarketCacheAnswer {
  enabled: boolean;
  kream?: Record<string, unknown> | null;
  poizon?: Record<string, unknown> | null;
}

export interface StockCacheBody {
  sizes: object[];
  title: string;
  brand: string;
  model_no: string;
  thumb: string;
}
export interface StockCacheAnswer {
  stock: { sizes: StockRow[]; optRows?: OptionRow[] } | null;
}

export interface TradesAnswer {
  kream: { trades: KreamTrade[]; vol: SizeVolumeAnswer | null } | null;
}

export interface SizeVolumeBody {
  platform: MarketName;
  rows: { size: string; price: number; when: string; fast: boolean }[];
  /** The list was read to its end. */
  ended: boolean;
  model_no?: string;
}
/** Trades of the last days, by the days; `sizes` by size. Null: the list did not go back so far. */
export interface SizeVolumeAnswer {
  d7: number | null;
  d30: number | null;
  sizes?: Record<string, { d7: number | null; d30: number | null }>;
}

/** As the sizes are judged. */
export interface SizeCacheAnswer {
  kream?: { sizes: object[] } | null;
  poizon?: { sizes: { label: string; bid: number }[] } | null;
}
