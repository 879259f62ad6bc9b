/**
 * What the maker's server judges of products: which model a page shows, what its buyer really pays, which listing of a
 * market it is; and what one user's reading spares all others.
 */
import type { KreamTrade, OptionRow, PricedSize, SizeSales, StockRow } from './page/product.ts';

export const JUDGING_PATHS = {
  /** POST `MatchModelBody`: `MatchModelAnswer`. */
  matchModel: '/v1/single/match',
  /** POST `ModelsByNameBody`: `ModelsByNameAnswer`. */
  modelsByName: '/v1/single/models',
  /** POST `DetectBody`: `DetectAnswer`. */
  detectModels: '/v1/single/detect',
  /**
   * The mall's code, a slash and the product's number follow. GET: `PicksAnswer`. PUT `PickBody`: `PickedAnswer`. PUT
   * `RemapBody`: `RemapAnswer`. DELETE takes the user's own model back: `UnmapAnswer`.
   */
  sourcePicks: '/v1/single/match/',
  /** The model follows. PUT `SharedPickBody`; with `/resolve` behind it POST `ResolveBody`: `ResolveAnswer`. */
  sharedPick: '/v1/single/pick/',
  /** A model or the key of a pick follows. GET: `MarketCacheAnswer`. PUT: one market's data under its name. */
  marketCache: '/v1/single/cache/',
  /** The mall's code, a slash and the product's number follow. GET: `StockCacheAnswer`. PUT `StockCacheBody`. */
  stockCache: '/v1/stock/cache/',
  /** The model follows. GET: `TradesAnswer`. PUT: one market's part of it under its name, without the volume. */
  trades: '/v1/single/trades/',
  /** POST `SizeVolumeBody`: `SizeVolumeAnswer`. */
  sizeVolume: '/v1/auto/size-volume',
  /** The model follows. GET: `SizeCacheAnswer`. PUT: one market's sizes under its name. */
  sizeCache: '/v1/auto/size-cache/',
} as const;

// ---- which model a page shows, and what it costs --------------------------------------------------------

/** What Musinsa tells of its member's price. Amounts are whole won, rates percent. */
export interface MusinsaRaw {
  sale_price: number;
  extra_discount: number;
  product_coupon_discounts: number[];
  cart_coupons: MusinsaCoupon[];
  member_discount_rate: number;
  max_use_point_rate: number;
  member_point: number;
  is_limited_dc: boolean;
  is_restricted_point: boolean;
  promos: { discount: number; min_amount: number }[];
  prepay_allowed: boolean;
  prepay_rate: number;
  prepay_extra: number;
}
export interface MusinsaCoupon {
  kind: '%' | '원';
  value: number;
  max_limit?: number;
  low_price?: number;
  min_qty?: number;
}

/** The prices that 29CM reckons for its visitor, each with its coupons. */
export interface Cm29Raw {
  sale_price: number;
  summaries: { price: number; item_coupons: Cm29Coupon[]; cart_coupons: Cm29Coupon[] }[];
}
export interface Cm29Coupon {
  amount: number;
  selected: boolean;
  /** Only for the first purchase. */
  first: boolean;
  rate: boolean;
  max: number;
}

export interface MatchModelBody {
  name: string;
  brand_name: string;
  /** What else on the page may be the brand. */
  brand_cands?: string[];
  /** The mall's code. */
  platform?: string;
  style_no_raw?: string;
  /** Musinsa's figures, and why there are none. */
  raw?: MusinsaRaw;
  benefit_error?: string;
  /** 29CM's figures. */
  raw29?: Cm29Raw;
  /** Lines that state a model number. */
  texts?: string[];
  shown?: { label: string; amount: number; text: string }[];
  /** The page asks for a login. */
  shown_login?: boolean;
  sale_price?: number;
  pays?: string[];
  options?: string[];
}

/** `shown`: what the page itself calls a benefit. `pay`: for paying in a certain way there. `other`: what has no name. */
export type BenefitKind =
  'product' | 'cart' | 'promo' | 'grade' | 'prepay' | 'point' | 'shown' | 'pay' | 'other';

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

/**
 * `none`: nothing was sent to reckon with. `not_shown`: the page names no price after benefits. `invalid`: the figures
 * contradict each other. The others are the words of the mall's readers.
 */
export type BenefitStatus =
  'ok' | 'none' | 'not_shown' | 'invalid' | 'not_logged_in' | 'blocked' | 'fetch_failed';

export interface MatchModelAnswer {
  model_no: string | null;
  brand?: string;
  benefit?: BenefitAnswer;
  /** `ok`, or why there is no benefit. */
  benefit_status: BenefitStatus;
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

/** The product cards of a page: what each of them says. */
export interface DetectBody {
  cards: { key: string; texts: string[] }[];
  platform?: string;
}
/** By the cards' keys. */
export interface DetectAnswer {
  results: Record<string, { model_no: string | null }>;
}

// ---- what was chosen ------------------------------------------------------------------------------------

export type PickKind = 'kream' | 'poizon' | 'q' | 'model';
export type PicksAnswer = Partial<Record<PickKind, { value: string; status?: string }>>;
/** An empty value takes the choice back. */
export interface PickBody {
  kind: Exclude<PickKind, 'model'>;
  value: string;
}
export interface PickedAnswer {
  status?: string;
}
/** Another model takes back the listings that were chosen for the last one. */
export interface RemapBody {
  model_no: string;
}
export interface RemapAnswer {
  /** As the server writes it. */
  model_no?: string;
  /** `confirmed`: enough others say so, too. */
  status?: string;
}
/** The model that others have settled on, if they have. */
export interface UnmapAnswer {
  model?: { value: string } | null;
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
/** `default`: nobody has decided; the value is that of the listing which is most likely meant. */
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
  stock:
    | (Partial<Omit<StockCacheBody, 'sizes'>> & {
        sizes: StockRow[];
        optRows?: OptionRow[];
        /** Seconds since it was read. */
        age_s?: number;
      })
    | null;
}

export interface TradesAnswer {
  kream: { trades: KreamTrade[]; vol: KreamVolume | null } | null;
  poizon?: {
    cn_sizes?: PricedSize[];
    size_sales?: SizeSales[];
    vol?: PoizonVolume | null;
  } | null;
}

export interface SizeVolumeBody {
  platform: MarketName;
  /** KREAM: its latest trades, newest first. POIZON: what the portal says of each size. */
  rows:
    | { size: string; price: number; when: string; fast: boolean }[]
    | { size: string; sales: string; local: string }[];
  /** There are no older trades. */
  ended?: boolean;
  /** All users may know of it. */
  model_no?: string;
}
export type SizeVolumeAnswer = KreamVolume | PoizonVolume;

/** What KREAM sold in 30 days. */
export interface KreamVolume {
  /** `estimated`: the trades that were sent don't go back so far. */
  mode: 'none' | 'exact' | 'estimated';
  total_30d: number;
  sizes: KreamSizeVolume[];
  /** Estimated from so many days, and so many trades. */
  span_days?: number;
  sample?: number;
  confidence?: 'high' | 'mid' | 'low';
}
export interface KreamSizeVolume {
  size: string;
  /** Trades of the last 30 days among those that were sent. */
  count: number;
  /** How many that makes in 30 days; none: there are too few to tell. */
  est_30d?: number | null;
  /** `2026-03-02`, or with the time where that is known. */
  last_at: string;
  last_price: number;
  last_fast: boolean;
}

/** How often the size is sold in 30 days, as far as anybody knows. */
export const soldIn30Days = ({ est_30d, count }: KreamSizeVolume): number => est_30d ?? count;

/** What POIZON sold in 30 days: the portal counts by itself, and writes `<5` or `1,000+`. */
export type PoizonVolume =
  | { mode: 'none' | 'sku'; sizes: { size: string; global_text: string; kr_text: string }[] }
  /** Only the latest trades are known: what they make of all sales, or nothing but themselves. */
  | { mode: 'share' | 'sample'; sizes: { size: string; count: number }[] };

/** The portal writes a dash where it has sold none. */
export const soldAsText = (text = ''): string => (/\d/.test(text) ? text : '0');

/** As the sizes are judged. */
export interface SizeCacheAnswer {
  kream?: { sizes: object[] } | null;
  poizon?: { sizes: { label: string; bid: number }[] } | null;
}
