/**
 * The maker's server: every path, field and word, written once for the program and for whatever answers it.
 * JSON over HTTPS. A failure answers `{ error: { code, message } }` with its HTTP status.
 */
import { AUTO_PATHS } from './auto.ts';
import { BANNER_PATHS } from './banner.ts';
import { FINDER_PATHS } from './finder.ts';
import { JUDGING_PATHS } from './judging.ts';
import { KREAM_PATHS } from './kream.ts';
import { NOTICE_PATHS } from './notices.ts';
import { PHONE_PATHS } from './phone.ts';
import { WHOLESALE_PATHS } from './wholesale.ts';

export { JOB_NEWS, KREAM_AREAS, WATCH } from './phone.ts';

/** Where the maker's services are found while no setting names another address. */
export const SERVER_URL = 'https://api.pelvane.example';
export const DOCUMENTS = {
  terms: 'https://www.pelvane.example/terms',
  privacy: 'https://www.pelvane.example/privacy',
} as const;

export const PATHS = {
  ...JUDGING_PATHS,
  ...AUTO_PATHS,
  ...FINDER_PATHS,
  ...KREAM_PATHS,
  ...BANNER_PATHS,
  ...PHONE_PATHS,
  ...WHOLESALE_PATHS,
  ...NOTICE_PATHS,
  health: '/v1/health',
  /** GET without a session: `UpdateAnswer`. */
  update: '/v1/update',
  authConfig: '/v1/auth/config',
  login: '/v1/auth/login',
  signup: '/v1/auth/signup',
  refresh: '/v1/auth/refresh',
  logout: '/v1/auth/logout',
  findId: '/v1/auth/find-id',
  identityLogin: '/v1/auth/fb/login',
  identitySignup: '/v1/auth/fb/signup',
  me: '/v1/me',
  deleteAccount: '/v1/me/delete',
  termsAgree: '/v1/me/terms-agree',
  /** GET; PUT takes the whole `settings` record and answers like GET. */
  fees: '/v1/settings/fees',
  feesPreview: '/v1/settings/fees/preview',
  sourcing: '/v1/settings/sourcing',
  erpSettings: '/v1/erp/settings',
  /** GET lists, POST adds. */
  ledger: '/v1/erp/items',
  ledgerUpdate: '/v1/erp/items/update',
  ledgerDelete: '/v1/erp/items/delete',
  sizeAlias: '/v1/erp/size-alias',
  /** POST `MatchBody`: `MatchOutcome`. */
  ledgerMatch: '/v1/erp/match',
  /** POST `ThumbsBody`: `ThumbsAnswer`. */
  ledgerThumbs: '/v1/erp/thumbs',
  /** GET lists, POST sends one. */
  reports: '/v1/reports',
  matchReports: '/v1/reports/match',
  phonePair: '/v1/remote/pair',
  scanPair: '/v1/wms/pair',
  unpair: '/v1/wms/unpair',
  /** GET; the last id seen follows. */
  scanEvents: '/v1/wms/events?after=',
  /** GET with `poizon` (is it linked?) and `force` as true or false: `HomeRankAnswer`. */
  homeRank: '/v1/home/rank',
  /** PUT what was read of the markets at the server's own request. */
  homeShared: '/v1/home/shared',
  profitTop: '/v1/home/profit-top',
  /** POST `PoizonSizesBody`: `PoizonSizesAnswer`. */
  poizonSizes: '/v1/market/poizon-sizes',
} as const;

/** These are sent as POST for their size, and change nothing: one whose answer was lost may be asked again. */
export const QUESTIONS: readonly string[] = [
  PATHS.feesPreview,
  PATHS.matchModel,
  PATHS.modelsByName,
  PATHS.detectModels,
  PATHS.autoPermit,
  PATHS.autoBrands,
  PATHS.autoModels,
  PATHS.autoPage,
  PATHS.autoBenefit,
  PATHS.autoCardBenefit,
  PATHS.autoColours,
  PATHS.autoStage1,
  PATHS.autoSizesKream,
  PATHS.autoSizesPoizon,
  PATHS.finderRank,
  PATHS.bidSelect,
  PATHS.askCheck,
  PATHS.askSizes,
  PATHS.pricePlan,
  PATHS.storageCheck,
  PATHS.storageVerdict,
  PATHS.salesOptions,
  PATHS.priceList,
  PATHS.wholesale,
];

/** Every request says which version of the program sends it; an authorised one carries `Authorization` too. */
export const VERSION_HEADER = 'X-JW-Ver';
export const bearer = (token: string) => `Bearer ${token}`;

/** Who checks e-mail and password. */
export const PROVIDERS = { own: 'own', identity: 'firebase' } as const;

/** The identity service's published REST calls: POST to `url` + `call(method)` + the API key. */
export const IDENTITY = {
  url: 'https://identitytoolkit.googleapis.com',
  call: (method: 'signUp' | 'signInWithPassword' | 'sendOobCode' | 'delete') =>
    `/v1/accounts:${method}?key=` as const,
  verifyMail: 'VERIFY_EMAIL',
  resetMail: 'PASSWORD_RESET',
} as const;

/** Codes that the program tells apart. */
export const CODES = {
  /** The account was logged in on another device: this session is over for good. */
  sessionRevoked: 'SESSION_REVOKED',
  noSession: 'NO_SESSION',
  emailNotVerified: 'EMAIL_NOT_VERIFIED',
  emailExists: 'EMAIL_EXISTS',
  badLogin: 'BAD_LOGIN',
} as const;

// ---- the account ----------------------------------------------------------------------------------------

export interface LoginBody {
  email: string;
  password: string;
  device_id: string;
}

export interface IdentityLoginBody {
  id_token: string;
  device_id: string;
}

export interface SignupBody {
  email: string;
  password: string;
  agree_terms: true;
  terms_version: string;
}

export interface IdentitySignupBody {
  id_token: string;
  name: string;
  phone: string;
  agree_terms: true;
  terms_version: string;
}

/**
 * A renewal whose answer was lost is asked for again: until the new tokens are used, the same refresh token and device
 * get new ones once more.
 */
export interface RefreshBody {
  refresh_token: string;
  device_id: string;
}

/** Whoever deletes the account proves once more who he is: by password, or at the identity service. */
export type DeleteBody = { confirm: true; password: string } | { confirm: true; id_token: string };

export interface FindIdBody {
  name: string;
  phone: string;
}
export type FindIdAnswer = { found: true; email: string } | { found: false };

export interface TermsAgreeBody {
  terms_version: string;
}
export interface TermsAgreeAnswer {
  ok: boolean;
}

export interface UserRecord {
  email: string;
  terms?: { needs_consent: boolean; version: string };
}
export interface MeAnswer {
  user: UserRecord;
}

/** Every token reply replaces the refresh token held so far. `expires_in` is in seconds. */
export interface TokenReply {
  access_token: string;
  refresh_token: string;
  expires_in: number;
  user?: UserRecord;
}

export interface HealthAnswer {
  ok: true;
  version: string;
  terms_version: string;
  /** The oldest version of the program that still works with the server. */
  min_version: string;
}

export interface AuthConfigAnswer {
  provider: (typeof PROVIDERS)[keyof typeof PROVIDERS];
  terms_version: string;
  firebase?: { api_key: string };
  /** Only a practice server names an account that anybody may log in with. */
  demo?: { email: string; password: string };
}

/**
 * The newest package. `url` may be relative to the feed's own address; `sha512` and `signature` (Ed25519) are those of
 * the file's bytes, in base64.
 */
export interface UpdateAnswer {
  version: string;
  url: string;
  size: number;
  sha512: string;
  signature: string;
}

// ---- settings -------------------------------------------------------------------------------------------

export type FeeGrade = 'L1' | 'L2' | 'L3' | 'L4' | 'L5' | 'CUSTOM';

/** Amounts are whole won, rates percent. Null: not set. */
export interface FeeSettings {
  kream_grade: FeeGrade;
  kream_fixed_fee: number;
  kream_rate: number | string;
  kream_max_fee: number;
  poizon_min_fee: number;
  poizon_rate: number | string;
  poizon_max_fee: number;
  poizon_vat_refund: boolean;
  kream_rec_min_trades: number | null;
  kream_rec_min_margin: number | null;
  poizon_rec_basis: 'global' | 'kr';
  poizon_rec_global_min: number | null;
  poizon_rec_kr_min: number | null;
  poizon_rec_min_margin: number | null;
}

export interface FeePresets {
  poizon: { min_fee: number; rate: number; max_fee: number };
  kream: {
    grades: Record<Exclude<FeeGrade, 'CUSTOM'>, { fixed_fee: number; rate: number; max_fee: number }>;
  };
}

export interface FeesAnswer {
  settings: FeeSettings;
  presets: FeePresets;
  /** The user has saved fees of his own. */
  ready: boolean;
}

export interface FeesPreviewBody {
  buy_price: number;
  kream_sell_price?: number;
  poizon_sell_price?: number;
  candidate?: Record<string, unknown>;
}

export interface NetMargin {
  ready: boolean;
  net_margin: number;
  /** Percent of the price paid. */
  margin_rate: number;
}

export interface FeesPreviewAnswer {
  kream?: NetMargin;
  poizon?: NetMargin;
  better?: 'kream' | 'poizon';
}

export interface SourcingSettings {
  include_brands: string[];
  exclude_brands: string[];
  /** Counts as on unless it is false. */
  pay_discount: boolean;
}

/** Null counts as no tax. The rate is what a simplified taxpayer's trade adds in value, in percent. */
export interface ErpSettings {
  tax_type: 'general' | 'simple' | null;
  simple_rate: string;
}

export interface SourcingAnswer {
  settings: SourcingSettings;
}
export interface ErpSettingsAnswer {
  settings: ErpSettings;
}

// ---- the ledger -----------------------------------------------------------------------------------------

/** What a ledger can be asked for, each as part of the query. */
export const LEDGER_WORDS = {
  status: [
    'ordered',
    'stock',
    'kream_ask',
    'poizon_ask',
    'other_ask',
    'kream_keep',
    'poizon_kp',
    'poizon_df',
    'shipping',
    'sold',
    'returning',
  ],
  group: ['hold', 'selling', 'shipping', 'sold'],
  platform: ['kream', 'poizon', 'other'],
} as const;

export interface LedgerAddBody {
  source: 'csv' | 'manual';
  rows: Record<string, unknown>[];
}
export interface LedgerAddAnswer {
  ok: boolean;
  added: number;
  /** Their orders were in the ledger already. */
  skipped: number;
  /** The ones that the server could not take, by their place among the rows sent. */
  rows: { row: number; ok: boolean; message: string }[];
}

// ---- reports --------------------------------------------------------------------------------------------

export interface ReportItem {
  id: number;
  status: string;
  category: string;
  at: string;
  text: string;
  /** How many pictures came with it. */
  images: number;
  reply: string;
  replied_at: string | null;
}

export interface ReportsAnswer {
  categories: string[];
  items: ReportItem[];
}

export interface ReportBody {
  category: string;
  text: string;
  /** The page that it is about. */
  page: string;
  /** What the program knows of itself, when the user lets it say so. */
  meta: string;
  /** Data addresses. */
  images: string[];
}

export interface MatchBody {
  platform: string;
  /** The product's own id at that mall. */
  key: string;
  url: string;
  model: string;
  /** The right product at each market: its address or a number. */
  kream: string;
  poizon: string;
  note: string;
}

export interface SentAnswer {
  ok: true;
  id: number;
}
/** Confirmed: it holds for all users from now on. */
export type MatchSentAnswer = SentAnswer & { confirmed: boolean };

// ---- phone ----------------------------------------------------------------------------------------------

/** The answer of both pairings. */
export interface PairAnswer {
  ok: boolean;
  url: string;
  qr_svg: string;
  expires_at: string;
}

export interface ScanEventsAnswer {
  ok: boolean;
  events: ScanEvent[];
}

export interface ScanEvent {
  id: number;
  at: string;
  mode: 'in' | 'out';
  model: string;
  size: string;
  message: string;
  undone: boolean;
}

// ---- home -----------------------------------------------------------------------------------------------

export interface RankedWord {
  rank: number;
  text: string;
  /** "▲", "▼" or "NEW" within it; "-" or nothing for no change. */
  move: string;
}

export interface HomeKream {
  at: number;
  words: RankedWord[];
  wordsBase: string;
  items: {
    rank: number;
    id: string;
    name: string;
    img: string;
    price: string;
    trade: string;
    move: string;
  }[];
  itemsBase: string;
}

export interface HomePoizon {
  at: number;
  period: string;
  /** Null: the board doesn't show it. */
  brands: { rank: number; text: string; spus: number | null }[];
  items: {
    rank: number;
    model: string;
    name: string;
    img: string;
    avg: number | null;
    min: number | null;
  }[];
  search: {
    rank: number;
    model: string;
    name: string;
    img: string;
    pv: number | null;
    avg: number | null;
  }[];
}

export interface HomeRankAnswer {
  kream?: HomeKream;
  poizon?: HomePoizon;
  /** What this program is to read from the markets itself and send to the shared path. */
  read: ('kream' | 'poizon')[];
}

export interface ProfitCandidate {
  url: string;
  thumb: string;
  model_no: string;
  name: string;
  shop: string;
  buy_price: number;
  best_margin: number;
  best: 'kream' | 'poizon';
  kream_trades: number | null;
  poizon_sales: number | null;
}

export interface ProfitTopAnswer {
  fees_default: boolean;
  items: ProfitCandidate[];
}

// ---- markets --------------------------------------------------------------------------------------------

/** POIZON prices by size that the server knows of a model. */
export interface PoizonSizesBody {
  model_no: string;
}

/** Why the server gives an account no sizes at all for now: whoever hears one of these stops asking for a while. */
export const POIZON_SIZES_REFUSALS = ['not_enabled', 'quota', 'no_plan', 'paused'] as const;

export type PoizonSizesAnswer =
  | {
      ok: true;
      /** Won, by size: `270` in Korea's own, else with the name of its system, as in `EU 42`. */
      sizes: { size: string; price: number }[];
      spu_id?: string;
      /** The server had read them before. */
      cached?: boolean;
    }
  /** `no_sizes`: it knows none of this model. */
  | { ok: false; error: (typeof POIZON_SIZES_REFUSALS)[number] | 'no_sizes' };

export type * from './auto.ts';
export type * from './finder.ts';
export type * from './judging.ts';
export type * from './kream.ts';
export type * from './notices.ts';
export type * from './phone.ts';
export type * from './wholesale.ts';
