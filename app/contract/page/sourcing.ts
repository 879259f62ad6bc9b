/** The mall view and the one product that is looked up in it. */

import type {
  FeeGrade,
  FeePresets,
  FeeSettings,
  FeesPreviewAnswer,
  KreamVolume,
  PoizonVolume,
} from '../server.ts';
import {
  type Convert,
  flag,
  given,
  number,
  oneOf,
  optText,
  recordOrNone,
  text,
  wholeOrNone,
} from './convert.ts';
import type {
  BenefitBreakdown,
  DealItem,
  KreamData,
  KreamSizeSale,
  ListingName,
  PoizonData,
  PoizonSizeSale,
  StockRow,
} from './product.ts';
import { ask, type Result, tell } from './row.ts';
import type { PoizonBasis } from './types.ts';

export type Market = 'kream' | 'poizon';

/** How reading a market for the product stands; `choose`: several listings fit. */
export type MarketState =
  'off' | 'cache' | 'loading' | 'ok' | 'choose' | 'nomatch' | 'blocked' | 'login' | 'cancelled' | 'fail';

/** What was chosen for the mall's product, by the user or for all. */
export interface SavedPick {
  v: string;
  /** `confirmed`: it holds for all users; `mine`: for this one. */
  s: string;
  /** For this look alone: nobody keeps it. */
  once?: true;
}

/** A market's data on the item, with where it comes from. */
export type ItemKream = Partial<KreamData & ListingName> & {
  /** How old it is, in seconds; 0 when it was just read. */
  age_s?: number;
  product_url?: string;
  /** The user has chosen the listing for this model. */
  match?: true;
  /** Others must not take it for what the model has. */
  noShare?: true;
  vol?: KreamVolume | null;
  size_last?: KreamSizeSale[];
  [more: string]: unknown;
};
export type ItemPoizon = Partial<PoizonData & ListingName> & {
  age_s?: number;
  match?: true;
  noShare?: true;
  /** The maker's server gave the sizes: the seller portal could not be read. */
  via_api?: true;
  vol?: PoizonVolume | null;
  size_last?: PoizonSizeSale[];
  [more: string]: unknown;
};

/** The one product that the user has looked up. */
export interface SingleListItem {
  id: string;
  /** A maker's number, `KREAM-` and a product number of KREAM, or empty while none is known. */
  model_no: string;
  title: string;
  brand: string;
  shop: string;
  url: string;
  /** What everybody pays. */
  price: number | null;
  thumb: string;
  added_at: string;
  /** What the user would really pay. */
  benefit: BenefitBreakdown | null;
  /** `none`, `ok`, `ended`, `not_logged_in`, `blocked`, `fetch_failed`, `invalid` or another word of the server. */
  benefit_status: string;
  market: { enabled: boolean; kream: ItemKream | null; poizon: ItemPoizon | null } | null;
  market_status?: Partial<Record<Market, MarketState>>;
  /** Listings from which the user has to choose, or may. */
  market_cands?: Partial<Record<Market, ListingCandidate[]>>;
  /** Who has settled which listing it is: `shared`, `confirmed`. */
  market_pick?: Partial<Record<Market, string>>;
  market_reason?: string;
  picks: Partial<Record<Market | 'q' | 'model', SavedPick>>;
  /** Another model can be set for the mall's product. */
  remappable: boolean;
  /** The mall's stock can be read. */
  stockable: boolean;
  model_map?: string | null;
  /** What the page says, where a remembered model stands instead. */
  model_detected?: string;
  /** The model of the mall's product: the user may look up another one beside it. */
  own_model?: string;
  /** While he looks up another one: KREAM has the product under its own. */
  own_listed?: boolean;
  deal_items?: DealItem[];
  model_choices?: string[];
  model_colors?: Record<string, string>;
  /** Words for a search by name. */
  search_query?: string;
  warnings: string[];
  stock?: StockRow[];
  /** The sizes that the mall has sold out, known before the user asks for its stock. */
  sold_out?: { sizes: string[]; isAll: boolean };
  /** What the cheapest option that is left costs more than the product. */
  extra?: number;
  /** What the user says that it costs him. */
  price_manual?: number | null;
  /** The mall's page is being read. */
  reading?: true;
  /** Why the page was not read, or the server not asked about it: a sentence for the user. */
  unread?: string;
}

/** The part of a bundle that the user has chosen costs what nobody could read: the page's price is that of others. */
export const isUnpriced = ({ deal_items = [], model_no }: Pick<SingleListItem, 'deal_items' | 'model_no'>) =>
  deal_items.length >= 2 &&
  deal_items.some(({ model, price }) => price === null && model.toUpperCase() === model_no.toUpperCase());

/** The mall's product is of one model, and the user has looked up another: no other part of what its page sells. */
export const isOtherModel = ({
  own_model,
  model_no,
  deal_items = [],
  model_choices = [],
}: SingleListItem): boolean =>
  Boolean(own_model && model_no) &&
  own_model !== model_no &&
  deal_items.length < 2 &&
  !model_choices.includes(model_no);

/** A listing of a market that may be the product. */
export interface ListingCandidate {
  id: string;
  brand: string;
  name: string;
  thumb: string;
  model: string;
  /** The listing's full model text. */
  full: string;
  price: number | null;
}

/** A mall of the platform picker. */
export interface MallChoice {
  id: string;
  label: string;
  url: string;
  group: string;
  auto: boolean;
}

/** What the user can choose from when a name or model number fits several products. */
export interface Candidate {
  brand: string;
  name: string;
  price?: number | null;
  /** On POIZON: the listing's full model text. */
  sub?: string;
  thumb: string;
  /** On KREAM, where its search tells it. */
  model?: string;
  /** The product is compared with this one now. */
  isCurrent?: true;
}

export type { FeeGrade, FeePresets, FeeSettings };

/** Whether the program compares with each market. */
export type MarketUse = Record<Market, boolean>;

export interface FeesReply {
  /** Kept on the maker's server; its names are the server's. */
  settings: FeeSettings;
  presets: FeePresets;
  /** The user has saved fees of his own. */
  feeReady: boolean;
  poizonBasis: PoizonBasis;
  use: MarketUse;
  /** None when they could not be read. */
  brands: { include: string[]; exclude: string[] } | null;
  payDiscount: boolean;
}

/** What holds once it is saved, wherever the user has done so. */
export type SavedFees = Pick<FeesReply, 'settings' | 'feeReady' | 'poizonBasis' | 'use'> &
  Partial<Pick<FeesReply, 'brands'>>;

/** What the user saves at once. Amounts are whole won, rates percent as typed. What is left out stays as it is. */
export interface FeesChange {
  grade: FeeGrade;
  /** Only with the grade CUSTOM. */
  kreamFixed?: number;
  kreamRate?: string;
  poizonMin: number;
  poizonRate: string;
  poizonMax: number;
  basis: PoizonBasis;
  vat: boolean;
  use?: MarketUse;
  payDiscount?: boolean;
  /** From when on auto sourcing tells of a product; null: no limit. */
  rec?: {
    kreamTrades: number | null;
    kreamMargin: number | null;
    poizonBasis: FeeSettings['poizon_rec_basis'];
    poizonSales: number | null;
    poizonMargin: number | null;
  };
  /** As typed: names between commas or line breaks. */
  brands?: { include: string; exclude: string };
}

export interface MarginQuestion {
  /** What the product costs the user. */
  buy: number;
  kream: number | null;
  poizon: number | null;
  /** Of the looked-up product. */
  id: string;
  kTrades: number | null;
  pSales: number | null;
}

/** No price is an order to forget it. */
const priceOrNone: Convert<number | null, number | string | null | undefined> = value =>
  value === null || value === '' ? null : Number(value);

export const SOURCING = {
  go: ask<Result<{ url: string; label: string }>>('nav:go')(text),
  platforms: ask<MallChoice[]>('platforms:list', [])(),
  navCmd: ask('nav:cmd')(
    text as Convert<string, 'site' | 'auto' | 'finder' | 'stock' | 'erp'>,
    text as Convert<string, 'back' | 'forward' | 'reload' | 'home'>,
  ),
  list: ask<SingleListItem[]>('list:get', [])(),
  removeItem: tell('list:remove')(text),
  clearList: tell('list:clear')(),
  reveal: ask('market:reveal')(text as Convert<string, Market>),
  setPrice: ask('item:setPrice')(priceOrNone),
  setModel: ask('single:setModel')(text),
  lookupFrom: ask('single:lookupFrom')(
    recordOrNone({
      url: optText(),
      title: optText(),
      brand: optText(),
      shop: optText(),
      thumb: optText(),
      model_no: optText(),
      price: wholeOrNone,
    }),
  ),
  remapCheck: ask<Result<{ model: string; candidates: Candidate[] }>>('single:remapCheck')(text),
  remap: ask('single:remap')(text),
  remapUndo: ask('single:remapUndo')(),
  detailStock: ask('detail:stock')(),
  detailSell: ask('detail:sell')(),
  detailLowest: ask('detail:lowest')(),
  detailCn: ask('detail:cn')(),
  detailTrades: ask('detail:trades')(oneOf('kream', 'poizon')),
  /** The candidates' own product may be named: a choice for another one is refused. */
  pickProduct: ask('market:pickProduct')(given<Market>(), given<number>(), optText(40)),
  feesPreview: ask<Result<{ result: FeesPreviewAnswer }>>('fees:preview')(given<MarginQuestion>()),
  feesGet: ask<Result<FeesReply>>('fees:get')(),
  feesSave: ask<Result<SavedFees>>('fees:save')(given<FeesChange>()),
  /** The last tells that the user looks this once: what he picks is not remembered. */
  searchName: ask<Result<{ query: string; id: string; candidates: Candidate[] }>>('single:searchName')(
    text,
    optText(40),
    flag,
  ),
  pickCandidate: ask<
    Result<{ model_no: string; needPoizon?: boolean; id?: string; candidates?: Candidate[] }>
  >('single:pickCandidate')(number, optText(40)),
  pickPoizonName: ask<Result<{ model_no: string }>>('single:pickPoizon')(number, optText(40)),
  /** Takes back which listing was chosen for the product. */
  unpick: ask('market:unpick')(text as Convert<string, Market>),
  /** Takes back the model that was looked up in place of the product's own. */
  ownModel: ask('single:ownModel')(),
  findPoizon: ask<Result<{ id: string; candidates: Candidate[] }>>('single:findPoizon')(),
};
