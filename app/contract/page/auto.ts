/** Auto sourcing over mall list pages, and the live scan in the background. */
import type {
  AutoLimits,
  AutoSeller,
  AutoTrust,
  CardBenefitAnswer,
  SizeVerdict,
  VerdictSize,
} from '../auto.ts';
import type { KreamVolume, PoizonVolume } from '../judging.ts';
import { flag, number, optText, text, texts } from './convert.ts';
import type {
  BenefitBreakdown,
  BenefitLine,
  KreamSizeSale,
  KreamTrade,
  PoizonSizeSale,
  PoizonTrade,
  PricedSize,
  SizeOffers,
  SizePrice,
  SizeSales,
  StockRow,
} from './product.ts';
import { ask, type Loose, type Result } from './row.ts';
import type { Candidate, Market } from './sourcing.ts';

export interface ListPage {
  url: string;
  memo: string;
  status: 'wait' | 'run' | 'done' | 'error' | 'off';
  /** Products taken from it in this round. */
  found: number;
  /** How many pages of it have been turned to. */
  page?: number;
}

// ---- the job --------------------------------------------------------------------------------------------

export interface LogLine {
  at: string;
  text: string;
}

/** Why the last run ended. */
export interface AutoStop {
  code: 'done' | 'user_stop' | 'app_closed' | 'sites_off' | 'error' | 'not_running';
  text: string;
}

export type AutoCount =
  | 'found'
  | 'checked'
  | 'no_model'
  | 'stage1_pass'
  | 'stage2_pass'
  | 'notify'
  | 'stage2_wait'
  | 'failed'
  /** Looked at again after a day: the price is the same. */
  | 'same'
  | 'changed'
  /** KREAM doesn't take the brand. */
  | 'kskip'
  | 'group_hits'
  | 'skipped'
  | 'rechecks'
  | 'brand_skip'
  | 'unlisted';

/** What the page sees of the job: all but the products themselves. Malls are named as in `AutoItem.platform`. */
export interface AutoPublicState {
  v: 2;
  /** Of the run. */
  id: string;
  status: 'idle' | 'running' | 'stopped' | 'done';
  urls: ListPage[];
  /** The mall of each list page. */
  url_pf: string[];
  /** Which list page is being read. */
  cur: { u: number };
  /** The product that is being worked on. */
  current: string | null;
  /** How many products each market has answered for. */
  lane: Record<Market, number>;
  counts: Partial<Record<AutoCount, number>>;
  stage: string;
  stop: AutoStop | null;
  /** Why a market or mall is left out, by its id. */
  off: Record<string, string | null>;
  /** Malls that stay out in later rounds too. */
  hard: Record<string, true>;
  /** Malls and markets that rest until then, in ms; the one without a name is the maker's server, which is away. */
  wait: Record<string, { until: number; text: string }>;
  /** ISO times, or empty. */
  started_at: string;
  updated_at: string;
  resumable: boolean;
  log: LogLine[];
  round: number;
  /** In ms. */
  rest_until: number | null;
  rest_kind: 'break' | 'round_rest' | null;
  work_from: number | null;
  /** The mall that each lane is reading. */
  src_lanes: (string | null)[];

  items_len: number;
  queue_len: number;
  running: boolean;
  /** A run or a single check. */
  busy: boolean;
  /** The product that each market's lane is working on. */
  lanes: Record<Market, string | null> | null;
  /** How many products a single check still has to do. */
  checking: number;
  /** How many still show what other fees would leave. */
  renewing: number;
  stopping: boolean;
  limits: AutoLimits | null;
}

// ---- a product ------------------------------------------------------------------------------------------

/** What the list page showed of it. */
export interface CardSummary {
  thumb: string;
  brand: string;
  name: string;
  price: number | null;
  soldOut?: true;
}

/** The price after benefits, and how it comes about. An estimate from the card price names its kind. */
export interface AutoBenefit extends Partial<BenefitBreakdown> {
  total: number;
  lines: BenefitLine[];
  est?: CardBenefitAnswer['est'];
}

/** What KREAM has of the model. `none`: nothing. */
export interface AutoKream {
  lowest: number | null;
  instant: number | null;
  instant_size: string | null;
  instant_sizes: SizePrice[] | null;
  lowest_sizes: SizePrice[] | null;
  delivery_sizes: SizeOffers[] | null;
  total_sales: number | null;
  none: boolean;
  brand_skip?: true;
  /** Who has settled which listing it is. */
  match: string | null;
  url: string | null;
  trades: KreamTrade[] | null;
  vol?: KreamVolume;
  /** The latest trade of each size. */
  size_last?: KreamSizeSale[];
}
export interface AutoPoizon {
  avg_30d: number | null;
  cn_price: number | null;
  /** The portal has not told whether there is one. */
  unpriced?: true;
  sales_global: number | null;
  sales_global_text: string;
  sales_kr: number | null;
  sales_kr_text: string;
  spu: string | null;
  bid_closed: boolean;
  none: boolean;
  match: string | null;
  cn_sizes: PricedSize[] | null;
  size_sales: SizeSales[] | null;
  trades: PoizonTrade[] | null;
  vol?: PoizonVolume;
  /** The latest trade of each size. */
  size_last?: PoizonSizeSale[];
  /** The sales by size are another user's reading. */
  xs?: boolean;
}

/** Won after fees; `fee`: the user has set no fees; null: the market has no price. */
export interface AutoProfit {
  kream: number | 'fee' | null;
  kream_basis: 'lowest' | 'instant';
  poizon: number | 'fee' | null;
  /** The price that the user goes by was missing: the average stands in. */
  poizon_alt?: true;
}

/**
 * How far a product has come: head read, benefits read, and what each market made of it. `fail`: nothing could be read.
 * `fail1`: too few trades. The others have passed that: `nosizes` can't be judged by size, `sizes_fail`'s sizes could
 * not be read or judged, `nobuy` lacks a price after benefits, `done` is judged. `lite`: left alone, only the price is
 * looked at again.
 */
export interface LaneMarks extends Partial<Record<Market, LaneOutcome>> {
  h?: 1;
  b?: 1;
  /** Whether its mall has answered what is left of it, where that is asked by itself. */
  s?: 0 | 1;
  /** Its mall says that it is no longer sold. */
  gone?: 1;
  /** When its price was read, in ms. */
  at?: number;
}
export type LaneOutcome = 'fail' | 'fail1' | 'nosizes' | 'sizes_fail' | 'nobuy' | 'done' | 'lite';

export type AutoItemStatus =
  | 'wait'
  | 'reading'
  | 'stage1'
  | 'fail1'
  | 'stage2'
  | 'pass1'
  | 'pass'
  | 'fail2'
  | 'no_model'
  | 'skip'
  | 'error';

/** What has passed the first stage, and so a row in the list. */
export const WITH_ROW: readonly AutoItemStatus[] = ['pass1', 'stage2', 'pass', 'fail2'];

/** The market has several listings of the model, and nobody has said which it is: another product may be meant. */
export const isGuessed = (item: AutoItem, market: Market): boolean =>
  ['default', 'unsure'].includes(item[market]?.match ?? '');

/** A listing that was chosen for the product: its number, `0` for none, or search words under `q`. */
export interface AutoPick {
  v: string;
  /** Who has chosen. */
  s: string;
}

/** One offer among those of the same model. */
export interface AutoOffer {
  no: string;
  /** Its mall. */
  pf: string;
  price: number;
  sale: number | null;
  basis: 'benefit' | 'sale';
  sold_out: boolean;
  /** Its stock is known. */
  stock: boolean;
}

/** Among which listings the user may choose, and what he chose. */
export interface AutoMatch extends Loose {
  q: string;
  /** `poizon-color`: which model this colour of the product is. */
  kind?: 'poizon-color';
  color?: string;
  state: 'search' | 'wait' | 'none' | 'fail' | 'odd' | 'nomatch' | 'done';
  cands: { id: string; full?: string; brand: string; name: string; price: number | null; thumb: string }[];
  /** On POIZON, and the words that found them; counted on from those of KREAM. */
  pcands?: { spu: string; full: string; brand: string; name: string; thumb: string }[];
  pq?: string;
  at?: number;
  pick?: number;
  by?: string;
}

/** Its place among all products, 1 for the best, by which figures, and where it pays best. */
export interface AutoRank {
  rank: number;
  tier: 'size' | 'size_net' | 'item';
  tops: { platform: Market; size?: string; net: number; vol?: number | null }[];
}

/** One found product. What is missing has not been read yet. */
export interface AutoItem {
  /** The product's key within its mall, and unique in the job. Up to 24 characters. */
  no: string;
  /** The list page that showed it. */
  url_i: number;
  /** `musinsa`, `cm29` or the id of the mall's recipe; `musinsa` when missing. */
  platform?: string;
  status: AutoItemStatus;
  note?: string;
  at: string;
  href?: string;
  card?: CardSummary;

  name?: string;
  brand?: string;
  style_no_raw?: string;
  /** The sale price. */
  price?: number | null;
  thumb?: string;
  /** Judged from its list card alone. */
  listOnly?: 1;
  seller?: AutoSeller;
  trust?: AutoTrust;
  buy_limit?: string;

  model_no?: string | null;
  model_manual?: boolean;
  /** Who says so: `local`, the server's word for its mapping, or the word of a pick. */
  model_map?: string;
  model_from?: 'options';
  model_alts?: string[];
  model_tried?: string[];
  model_guess?: string;
  /** The server has the product in its own table of models. */
  mapped?: string;
  picks?: Partial<Record<Market | 'q', AutoPick>>;
  kskip?: boolean;
  /** Words for a search by name; `q` while they are on their way to it. */
  nq?: string;
  q?: string;
  match?: AutoMatch;

  /** What it is judged with, and whether benefits are taken off. */
  buy?: number | null;
  buy_basis?: 'benefit' | 'sale';
  benefit?: AutoBenefit;
  /** Benefits are read only once a market wants the product. */
  benLater?: 1;
  /** Only the price is being looked at again: the price until now, and how far the product had come. */
  lite?: { b: number | null; ln: LaneMarks };
  ln?: LaneMarks;
  stock?: StockRow[];

  kream?: AutoKream | null;
  poizon?: AutoPoizon | null;
  profit?: AutoProfit;
  stage2?: Partial<Record<Market, SizeVerdict>>;
  net?: { kream?: VerdictSize[]; poizon?: VerdictSize[]; buy: number; basis: 'benefit' | 'sale' };
  rk?: AutoRank;
  notify?: boolean;
  /** It pays, but nobody is told. */
  no_alert?: boolean;
  /** As what the run counts it, and the markets that have counted it. */
  counted?: AutoCount[];
  answered?: Market[];

  /** Split off from a page with several products: the key of that page's item. */
  deal_of?: string;
  model_of?: string;
  sib_of?: string;
  /** The colours of a 29CM product that are still to be split off. */
  sib_pending?: { no: number; name: string; price: number | null }[];
  /** The model that it stands for, all models of its page, its colour, and its own price there. */
  model_fix?: string;
  model_set?: string[];
  model_color?: string;
  price_fix?: number;

  /** Offers of the same model: the cheapest one lists all, the others name it. */
  dup?: string;
  offers?: AutoOffer[];
  grp?: string;
}
/** Sent in place of an item that left the list. */
export interface AutoItemGone {
  no: string;
  gone: true;
  why?: string;
}

export interface LiveScanState {
  on: boolean;
  /** The user has switched it at least once. */
  chosen: boolean;
  /** Judges by the user's own thresholds. */
  mine: boolean;
  phase: 'off' | 'run' | 'rest' | 'wait' | 'idle';
  note: string;
  /** As the server names it. */
  round: string | number | null;
  /** How many list pages it has. */
  urls: number;
  /** Of the last round, and when the next may begin: ISO times. */
  started_at: string | null;
  ended_at: string | null;
  next_at: string | null;
  /** Products of this round: all, those judged, those that passed the first stage, and those that pay. */
  found: number;
  checked: number;
  pass1: number;
  pass: number;
  /** What it did last. */
  lines: string[];
}
/** `url`: its page at the mall. */
export type FoundItem = AutoItem & { url: string | null };

export const AUTO = {
  autoGet: ask<AutoPublicState | null>('auto:get', null)(),
  autoItems: ask<AutoItem[]>('auto:items', [])(),
  autoGo: ask<Result<{ url: string }>>('auto:go')(text),
  autoAddUrl: ask<Result<{ url: string; moved?: boolean }>>('auto:addUrl')(text, optText()),
  autoSetMemo: ask('auto:setMemo')(number, optText()),
  autoOpen: ask('auto:open')(text),
  autoRemoveUrl: ask('auto:removeUrl')(number),
  autoMoveUrl: ask('auto:moveUrl')(number, number),
  autoClearResults: ask('auto:clearResults')(),
  autoResetJob: ask('auto:resetJob')(),
  autoOpenItem: ask('auto:openItem')(text),
  /** True resumes the stopped run. */
  autoStart: ask<Result<{ openSettings?: boolean }>>('auto:start')(flag),
  autoStop: ask('auto:stop')(),
  autoSearchName: ask<Result<{ query: string; candidates: Candidate[] }>>('auto:searchName')(text, text),
  autoPickPoizon: ask<Result<{ model_no: string }>>('auto:pickPoizon')(text, number),
  autoFindPoizon: ask<Result<{ candidates: Candidate[] }>>('auto:findPoizon')(text),
  autoPickCandidate: ask<Result<{ model_no: string; needPoizon?: boolean; candidates?: Candidate[] }>>(
    'auto:pickCandidate',
  )(text, number),
  autoPickMatch: ask<Result<{ model_no?: string }>>('auto:pickMatch')(text, number),
  autoDetail: ask('auto:detail')(text, text),
  autoCheckSelected: ask<Result<{ openSettings?: boolean }>>('auto:checkSelected')(texts()),
  autoSetModel: ask('auto:setModel')(text, text),
  /** The market whose page opens, then the item number. */
  autoReveal: ask('auto:reveal')(text, text),
  /** The mall whose lane is shown; empty for all. `live` says that a lane works it. */
  autoShowSite: ask<Result<{ live: boolean }>>('auto:showSite')(optText()),

  scanState: ask<LiveScanState | null>('scan:state', null)(),
  scanSet: ask<LiveScanState | null>('scan:set', null)(flag),
  /** The one that was seen last comes last. */
  scanItems: ask<FoundItem[]>('scan:items', [])(),
  scanMine: ask<LiveScanState | null>('scan:mine', null)(flag),
};
