/**
 * What auto sourcing asks the maker's server on its way from a mall's list page to a verdict: whether it may read now,
 * which products and models are worth it, and what a size would leave. Markets are `kream` and `poizon`; malls have the
 * ids of `AutoItem.platform`. What others have read already stands in `judging.ts`.
 */
import type { BenefitAnswer, Cm29Raw, MusinsaRaw } from './judging.ts';

export const AUTO_PATHS = {
  /** GET: `AutoPolicy`. */
  autoPolicy: '/v1/auto/policy',
  /** POST `PermitBody`: `PermitAnswer`. Before each step. */
  autoPermit: '/v1/auto/permit',
  /** POST `SignalBody`: `SignalAnswer`. */
  autoSignal: '/v1/auto/signal',
  /** POST `AutoEventBody`: `AutoEventAnswer`. */
  autoEvent: '/v1/auto/event',
  /** POST `BrandsBody`: `BrandsAnswer`. */
  autoBrands: '/v1/auto/brands',
  /** POST `AutoModelsBody`: `AutoModelsAnswer`. */
  autoModels: '/v1/auto/models',
  /** POST `JudgePageBody`: `JudgePageAnswer`. */
  autoPage: '/v1/auto/page',
  /** POST `BenefitBody`: `BenefitParseAnswer`. */
  autoBenefit: '/v1/auto/benefit',
  /** POST `CardBenefitBody`: `CardBenefitAnswer`. */
  autoCardBenefit: '/v1/auto/card-benefit',
  /** POST `ColourModelsBody`: `ColourModelsAnswer`. */
  autoColours: '/v1/auto/colours',
  /** POST `CandidatesBody`: `CandidatesAnswer`. */
  autoCandidates: '/v1/auto/candidates',
  /** POST `ModelMapBody`: `ModelMapAnswer`. */
  autoModelMap: '/v1/auto/model-map',
  /** POST `Stage1Body`: `Stage1Answer`. */
  autoStage1: '/v1/auto/stage1',
  /** POST `KreamSizesBody`: `SizeVerdict`. */
  autoSizesKream: '/v1/auto/stage2/kream',
  /** POST `PoizonSizesJudgeBody`: `SizeVerdict`. */
  autoSizesPoizon: '/v1/auto/stage2/poizon',
  /** POST `RankBody`: `RankAnswer`. */
  autoRank: '/v1/auto/rank',
  /** POST `PictureTextBody`: `PictureTextAnswer`. */
  autoPictureText: '/v1/auto/picture-text',
  /** GET; the malls' ids follow, joined with commas: `ScanListsAnswer`. */
  scanLists: '/v1/auto/scan-lists?malls=',
} as const;

type Market = 'kream' | 'poizon';

// ---- when it may read -----------------------------------------------------------------------------------

export interface AutoLimits {
  /** So many list pages are read in a round, and so many products taken from each. */
  urls_per_job: number;
  items_per_url: number;
  /** So long it works, and then rests; 60 and 30 unless given. No work time: no rests. */
  work_minutes?: number;
  break_minutes?: number;
  /** A step that takes longer is told as slow. */
  slow_ms: number;
}
export interface AutoPolicy {
  limits: AutoLimits;
  /** The same for single malls and markets; goes before the general one. */
  slow_ms?: Record<string, number>;
}

/** A page load or reading at a mall; a look for a model at a market; its prices by size there. */
export type PermitKind = 'source' | 'stage1' | 'stage2';
export interface PermitBody {
  platform: string;
  kind: PermitKind;
  /** The model, or what is searched for. */
  model_no?: string;
}
export interface PermitAnswer {
  allowed: boolean;
  /** Why not. `cooldown`: ask again when the time is over. */
  reason?: 'cooldown' | 'off' | 'limit';
  retry_after_s?: number;
  /** The distance to the step before. */
  interval_ms?: number;
  /** Others have read this model: ask for their readings first. */
  shared?: boolean;
}

/** What needs the user: it keeps a mall out until the next run. */
export type HardSignal = 'captcha' | 'login_required' | 'auth_required';
export type SignalKind = 'slow' | 'blocked' | 'rate_limit' | HardSignal;
export interface SignalBody {
  platform: string;
  kind: SignalKind;
  job_id: string;
  /** The computer itself is short of memory. */
  pc_busy?: true;
  ms?: number;
  /** The program's version. */
  ver?: string;
}
export interface SignalAnswer {
  action: 'stop' | 'go_on';
  cooldown_s?: number;
}

export interface AutoEventBody {
  platform: string;
  kind: 'job_start' | 'job_stop' | 'relogin' | 'relogin_ok' | 'relogin_fail';
  job_id: string;
}
/** Only a `relogin` waits for it. */
export interface AutoEventAnswer {
  allowed: boolean;
}

// ---- which products -------------------------------------------------------------------------------------

export interface BrandsBody {
  brands: string[];
  /** The scan in the background asks, and tells the products' names too. */
  scan?: true;
  names?: string[];
}
export interface BrandsAnswer {
  /** The user has a list of brands. */
  enabled: boolean;
  /** One for each brand; null: nobody knows. */
  wanted: (boolean | null)[];
}

export interface AutoModelsBody {
  platform: string;
  scan?: true;
  items: {
    key: string;
    name: string;
    brand_name: string;
    style_no_raw: string;
    options?: string[];
  }[];
}
/** By the items' keys. */
export interface AutoModelsAnswer {
  /** Their brands are not wanted. */
  skip_brand?: string[];
  /** KREAM doesn't take their brands. */
  skip_kream?: string[];
  picks?: Record<string, Partial<Record<Market | 'q', { value: string | number; status?: string }>>>;
  brands?: Record<string, string>;
  /** Words for a search by name. */
  queries?: Record<string, string>;
  /** Who has settled the model: the number itself stands in `models`. */
  mapped?: Record<string, string>;
  models?: Record<string, string>;
  alts?: Record<string, string[]>;
}

interface Shown {
  label: string;
  amount: number;
  text: string;
}
export interface JudgePageBody {
  name: string;
  brand_name: string;
  texts: string[];
  shown: Shown[];
  /** The page asks for a login. */
  shown_login: boolean;
  platform: string;
  seller: string[];
  sale_price?: number;
  /** Count instead of `shown`, which is another product's. */
  shown_own?: Shown[];
  options?: string[];
  marks?: string[];
  benefit_error?: 'render_failed';
  pays?: string[];
}
export interface AutoSeller {
  grade: 'official' | 'hint' | 'unknown';
  name?: string;
  why?: string;
}
export interface AutoTrust {
  level: string;
  why: string[];
  grey: boolean;
  /** The pictures of its page have been read. */
  img?: 1;
}
export interface JudgePageAnswer {
  model_no?: string | null;
  /** The models among which the page lets its visitor choose, and their colours. */
  models?: string[];
  model_colors?: Record<string, string>;
  brand?: string;
  seller?: AutoSeller;
  trust?: AutoTrust;
  benefit?: BenefitAnswer | null;
  /** There is none because the user is not logged in at the mall. */
  logged_out?: true;
}

export type BenefitBody = { name: string; brand_name: string } & (
  | { raw29: Cm29Raw }
  | { style_no_raw: string; raw: MusinsaRaw }
);
export interface BenefitParseAnswer {
  benefit: BenefitAnswer | null;
}

export interface CardBenefitBody {
  platform: string;
  brand: string;
  card_price: number;
}
/** `card`: the card's price is the price. `known`: what `n` other products of the mall and brand cost at last. */
export interface CardBenefitAnswer {
  total: number | null;
  est: 'card' | 'known';
  n?: number;
}

/** Which full model number each colour of a product has, when its page names only the first part. */
export interface ColourModelsBody {
  model_no: string;
  brand: string;
  colors: string[];
  candidates: ColourCandidate[];
}
export interface ColourCandidate {
  spu: string;
  full: string;
  name: string;
}
export interface ColourModelsAnswer {
  partial: boolean;
  pairs: { full: string; color: string }[];
  unsure: { color: string; options: ColourCandidate[] }[];
  /** Colours that nobody sells there. */
  none: string[];
}

/** Products of KREAM that a search by name has found. */
export interface CandidatesBody {
  /** What the mall asks. */
  buy: number;
  /** One for each of them; null: nobody offers it. */
  prices: (number | null)[];
}
export interface CandidatesAnswer {
  /** None of them can be the product, and why. */
  odd?: boolean;
  why?: string;
  /** Places of those that may be it, the likeliest first. */
  order?: number[];
}

/** The user says which model a mall's product is. */
export interface ModelMapBody {
  platform: string;
  /** The product's number there. */
  key: string;
  model_no: string;
}
export interface ModelMapAnswer {
  /** As the server writes it. */
  model_no: string;
  /** `confirmed`: enough others say so, too. */
  status: 'confirmed' | 'mine';
}

// ---- whether it pays ------------------------------------------------------------------------------------

export interface Stage1Body {
  model_no: string;
  brand?: string;
  /** The scan in the background, without the user's own thresholds. */
  loose?: true;
  kream?: { total_sales: number | null };
  poizon?: { sales_30d_global: number | null; sales_30d_kr: number | null };
}
export interface Stage1Answer {
  pass: boolean;
  platforms: Market[];
}

interface SizesBody {
  model_no: string;
  max_benefit_price: number;
  /** The mall's stock, in the form of `ServerStock`; null: unknown. */
  buy_stock: object[] | null;
  /** Nothing is known of the stock but that the list shows the product as there. */
  card_ok?: true;
  loose?: true;
}
export interface KreamSizesBody extends SizesBody {
  total_sales: number | null;
  sizes: object[];
}
export interface PoizonSizesJudgeBody extends SizesBody {
  sales_30d_global: number | null;
  sales_30d_kr: number | null;
  available_systems: string[];
  size_system: string | null;
  sizes: { label: string; bid: number }[];
}

/** What the sizes would leave. */
export interface SizeVerdict {
  /** At least one passes the user's thresholds. */
  pass: boolean;
  /** And is worth telling him. */
  notify: boolean;
  /** Why none passes. */
  note?: string;
  /** The stock of the sizes that pay could not be read. */
  stock_unread?: true;
  sizes: VerdictSize[];
}
/** KREAM's sizes have a `size`, POIZON's a `label`. */
export interface VerdictSize {
  size?: string;
  label?: string;
  /** What it sells for there, and whether KREAM's fast delivery fetches that. */
  sell?: number;
  fast?: true;
  net_margin: number;
  profitable: boolean;
  /** The size in mm by which it was found in the mall's stock. */
  matched_mm: number | null;
  /** Null: unknown. */
  stock_qty: number | null;
  /** False: sold out at the mall. */
  in_stock: boolean | null;
  /** What the option costs more there. */
  buy_add?: number;
}

// ---- which of them pays best ----------------------------------------------------------------------------

/** What a market would leave, and how much it sells. Numbers that nobody knows are null. */
interface RankPart {
  net: number | null;
  sizes_net: { size: string; net: number; sold_out: boolean }[];
}
export interface KreamRankPart extends RankPart {
  total_sales: number | null;
  total_30d?: number | null;
  sizes_vol?: { size: string; n: number | null }[];
}
export interface PoizonRankPart extends RankPart {
  global_30d: number | null;
  vol30_k: number | null;
  /** Everywhere, and by sellers in Korea. */
  sizes_vol?: { size: string; g: number | null; k: number | null }[];
  /** Among its latest trades, where nothing else is known. */
  sizes_sample?: { size: string; g: number | null }[];
}
export interface RankEntry {
  no: string;
  kream?: KreamRankPart;
  poizon?: PoizonRankPart;
}
export interface RankBody {
  items: RankEntry[];
}
export interface RankAnswer {
  items: {
    no: string;
    /** 1 is the best. */
    rank?: number;
    tier: 'size' | 'size_net' | 'item';
    tops: { platform: Market; size?: string; net: number; vol?: number | null }[];
  }[];
}

// ---- whether it is genuine ------------------------------------------------------------------------------

/** Lines that were read in the pictures of a product's page. */
export interface PictureTextBody {
  platform: string;
  lines: string[];
}
export interface PictureTextAnswer {
  /** Comes past the brand's own importer. */
  grey?: boolean;
  /** Perhaps a copy. */
  fake?: boolean;
  why?: string[];
}

// ---- the scan in the background -------------------------------------------------------------------------

/** List pages on which malls show what is new or cheaper. */
export interface ScanListsAnswer {
  /** From the start of a round to that of the next. */
  interval_minutes?: number;
  lists: { url: string }[];
  /** Names this round. */
  round?: string | number;
}
