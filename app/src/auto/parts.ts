/**
 * What the parts of an engine are to each other. A part is made from the engine alone and calls the others through it,
 * at the moment when it needs them: `engine.pacing.srcStep(...)`. So a test can put anything in the place of a part.
 */
import type { Page } from '../../../shell/types.ts';
import type {
  AutoBenefit,
  AutoCount,
  AutoItem,
  AutoItemGone,
  AutoItemStatus,
  AutoPublicState,
  AutoRank,
  AutoStop,
  CardSummary,
  KreamData,
  KreamTrade,
  ListPage,
  Market,
  OptionRow,
  PoizonData,
  PoizonTrade,
  Result,
  SizeSales,
  StockRow,
} from '../../contract/page.ts';
import type {
  AutoEventAnswer,
  AutoEventBody,
  AutoPolicy,
  AutoSeller,
  AutoTrust,
  FeeSettings,
  PermitAnswer,
  PermitKind,
  SignalAnswer,
  SignalKind,
  SizeVerdict,
  TradesAnswer,
} from '../../contract/server.ts';
import type { Kind } from '../core/local-cache.ts';
import type { authed } from '../core/server-client.ts';
import type { BundleMember, DetailMedia, PageRead } from '../mall/index.ts';
import type { KreamEntry, PoizonEntry, SizesRead } from '../market/index.ts';

export const MARKETS: readonly Market[] = ['kream', 'poizon'];

// ---- what an engine is given ----------------------------------------------------------------------------

export interface Services {
  /** The program's. */
  version: string;
  /** View 0 to 3. Those behind the first are made when they are missing, unless `onlyExisting`. */
  getView: (index: number, onlyExisting?: boolean) => Page | null;
  /** The page of a mall that is read in the user's own Chrome. */
  chromePage: (mall: string, ns: string) => Page | null;
  notify: (state: AutoPublicState) => void;
  notifyItem: (item: AutoItem | AutoItemGone) => void;
  notifyRanks: (ranks: { no: string; rk: AutoRank | null }[]) => void;
  onItemsReset: () => void;

  /** Tells the user of a product that pays, and why that has failed, if it has; null: nobody is there to tell him. */
  alert: ((item: AutoItem, about: AlertContext) => Promise<{ ok: boolean; reason?: string }>) | null;

  /** Asks the user elsewhere which candidate it is, by the addresses of the product and of each; null: nobody can. */
  askMatch:
    | ((
        item: AutoItem,
        about: { src: string | null; shop: string; pages: (string | null)[] },
        answer: (choice: number) => Promise<Result<{ model_no?: string }>>,
      ) => unknown)
    | null;

  /** What the user sees where that outlives the job: of the live scan. Else it is the job's own products. */
  found?: { items: () => AutoItem[]; changed: () => void };

  /** The lines that stand in the pictures of a product's page; none where they can't be read. */
  textInPictures: (media: DetailMedia) => Promise<string[]>;

  /** The maker's server. The parts ask it by `engine.server`. */
  ask: typeof authed;
  market: typeof import('../market/index.ts');
  mall: typeof import('../mall/index.ts');
  links: {
    isLinked: (site: string) => boolean;
    /** With the login that the user has saved, where he allows it. */
    mayLogIn: (site: string) => boolean;
    /** True when it worked. */
    logIn: (site: string) => Promise<boolean>;
    /** SSG lets nobody in until then, in ms; 0: it does. And how long to wait for the next page. */
    ssgRestsUntil: () => number;
    ssgFreeIn: () => number;
  };
  /** Which listing of a market is meant. */
  picks: Pick<typeof import('../sourcing/index.ts'), 'keepModel' | 'pickKeyOf' | 'sharedPick'>;
  cache: {
    get: <T>(kind: Kind, key: string) => T | null;
    put: (kind: Kind, key: string, value: unknown) => void;
    drop: (kind: Kind, key: string) => void;
  };
  prefs: () => {
    useKream: boolean;
    usePoizon: boolean;
    poizonBasis: 'avg30' | 'cn';
    autoLite: boolean;
    liveScanMine: boolean;
  };
}

/** Addresses of the product at its mall and at the markets, and who has found it. */
export interface AlertContext extends Record<Market, string | null> {
  src: string | null;
  shop: string;
  /** Markets that the user doesn't use. */
  skip: Market[];
  via: 'auto' | 'scan';
}

export interface Settings {
  /** Round follows round, with a rest of `restMs` between them. */
  repeat: boolean;
  restMs: number;
  /** Products that were judged lately are passed over. */
  useMemo: boolean;
  /** Benefits are read only of what a market wants; null: as the user has set it. */
  lite: boolean | null;
  /** So many malls are read side by side, 3 at most. */
  par: number;
  /** Go before the server's times of work and rest. */
  workMs: number | null;
  breakMs: number | null;
  scrollWaitMs: number;
  /** Without it, and for other markets than `sizesFor`, nothing is judged by size. */
  readSizes: ((market: Market, model: string, known: Stage1 | null) => Promise<SizesRead>) | null;
  sizesFor: readonly Market[] | null;
}

// ---- what an engine is ----------------------------------------------------------------------------------

/** The job as it is kept. */
export interface AutoJob
  extends Omit<
    AutoPublicState,
    | 'url_pf'
    | 'items_len'
    | 'queue_len'
    | 'running'
    | 'busy'
    | 'lanes'
    | 'checking'
    | 'renewing'
    | 'stopping'
    | 'limits'
  > {
  /** By `seenKey`: handled in this round. Ask `records.isSeen`. */
  seen: string[];
  /** The run's pipeline works on this very list: it is changed in place and never replaced. */
  queue: string[];
  items: AutoItem[];
  /** The fees have changed, and not all that the user sees has been reckoned anew since. */
  aged: boolean;
}

export interface Engine extends Parts {
  /** Empty, or `scan` for the live scan. */
  readonly ns: '' | 'scan';
  readonly services: Services;
  readonly settings: Settings;
  job: AutoJob;
  /** Of the run; a single check or a benefit read loads it when it is missing. */
  policy: AutoPolicy | null;
  fees: FeeSettings | null;
  /** A run is under way. */
  running: boolean;
  /** So is a single check of some products. */
  checking: boolean;
  /** Somebody wants the run or check to end. */
  stopAsked: AutoStop | null;
  /** The user wants to know how products stand now: nothing that this computer remembers of them counts. */
  anew: boolean;
  /** Which lane, and so which view, reads a mall in this round. */
  readonly laneOf: Map<string, number>;
}

export interface Parts {
  server: Server;
  records: Records;
  rules: Rules;
  run: Run;
  pipeline: Pipeline;
  views: Views;
  pacing: Pacing;
  lists: Lists;
  head: Head;
  pages: Pages;
  benefits: Benefits;
  splits: Splits;
  stock: Stock;
  stage1: Stage1Reads;
  sizes: Sizes;
  verdicts: Verdicts;
  rechecks: Rechecks;
  matching: Matching;
  details: Details;
  ranking: Ranking;
  renewal: Renewal;
}

// ---- server.ts: the maker's server ----------------------------------------------------------------------

export interface Server {
  /** In a run, a question that finds no server is asked until there is one; throws `Halt` when the run is to end. */
  ask: Services['ask'];
}

// ---- records.ts: the job and the memo -------------------------------------------------------------------

/** What is remembered of a product over rounds and restarts. */
export interface MemoEntry {
  /** The price on its card, and what it was judged with. */
  p: number | null;
  b: number | null;
  /** When it was judged, in ms, or its price looked at again; then `j` has the first. */
  t: number;
  j?: number;
  m: string | null;
  s: AutoItemStatus | '';
  /** Neither market has the model. */
  n?: 1;
  /** The markets that had answered, and the mark of the rules by which it was judged. */
  a?: Market[];
  r?: string;
  /** In so many readings running something of it could not be read, last in this round. */
  u?: number;
  w?: number;
}

export interface Records {
  /** Takes up the job of the account whose files are in use now. */
  load: () => void;
  /** Until it is loaded anew, nobody sees anything of the job: it belongs to another account. */
  hide: () => void;
  publicState: () => AutoPublicState | null;
  listItems: () => AutoItem[];
  /** A new job with these list pages. */
  begin: (urls: ListPage[]) => void;
  clearItems: () => void;
  /** While a run goes on only changes are written; this is for its end. */
  writeWhole: () => Promise<void>;
  item: (no: string) => AutoItem | undefined;
  /** A new product of the job; the page hears of it. It works only once its key is in `job.queue`. */
  add: (item: AutoItem) => void;
  isSeen: (mall: string, no: string) => boolean;
  markSeen: (mall: string, no: string) => void;
  /** After every change of an item: its group, the page, the disk and the ranking follow. */
  touch: (item: AutoItem) => void;
  /** The same for a change that matters neither to its group nor to the ranking. */
  show: (item: AutoItem) => void;
  /** Tells the page how the job stands, and writes it within a second, or at once. */
  save: (now?: boolean) => void;
  /** Their ranks have changed. In a run the disk has them at its end: each find shifts hundreds of them. */
  ranked: (items: AutoItem[]) => void;
  tell: () => void;
  log: (text: string) => void;
  count: (what: AutoCount, by?: number) => void;
  /** The product counts once, by its last verdict: an earlier one counts no more. */
  tally: (item: AutoItem) => void;
  drop: (item: AutoItem, why: string) => void;
  /** Makes room when there are too many items. */
  trim: () => void;
  /** Takes off what earlier judging has left, and puts the item back to its beginning. */
  reset: (item: AutoItem) => void;
  memoOf: (mall: string, no: string) => MemoEntry | undefined;
  memoPut: (item: AutoItem, more?: Partial<MemoEntry>) => void;
  /** Something of it could not be read. */
  memoMissed: (item: AutoItem) => void;
  /** That was so again and again: it waits while others get their turn. */
  isResting: (mall: string, no: string) => boolean;
  /** Its price is the same: what it was judged by stays as old as it is. */
  memoRenew: (item: AutoItem) => void;
  memoClear: () => void;
}

// ---- rules.ts: the user's settings ----------------------------------------------------------------------

export interface Refused {
  ok: false;
  message: string;
  openSettings?: boolean;
}

export interface Rules {
  /** A short mark of all settings by which products are judged. */
  mark: () => string;
  /** Loads policy and settings, or only what is missing. */
  load: (onlyMissing?: boolean) => Promise<void>;
  /** The scan in the background, for a user without thresholds of his own: everything that pays counts. */
  isLoose: () => boolean;
  /** Why each market is left out, if it is. */
  marketsOff: () => Record<Market, string | null>;
  /** Why no market could judge anything now, by the rules as the user has set them by now. */
  whyNotJudge: () => Promise<Refused | null>;
  /** The same as `marketsOff` for a run, which needs a login besides. */
  leaveOut: () => Record<Market, string | null>;
  /** What the user has changed counts from now on. While the server doesn't answer, the rules of before hold. */
  renew: () => Promise<void>;
}

// ---- run.ts: rounds -------------------------------------------------------------------------------------

export interface Run {
  start: (resume: boolean) => Promise<Result<{ openSettings?: boolean }>>;
  stop: () => Result;
  /** The program ends. */
  shutdown: () => void;
  /** Another account's files are in use: its job takes the place of this one as soon as nothing is under way. */
  handOver: () => Promise<void>;
  /** The round has not reached that mall yet: no view shows it, and its products wait. */
  isStillToCome: (mall: string) => boolean;
  /** Until `job.rest_until`. */
  restWait: () => Promise<void>;
  event: (platform: string, kind: AutoEventBody['kind']) => Promise<AutoEventAnswer>;
}

// ---- pipeline.ts: the lanes -----------------------------------------------------------------------------

/** With what a market's verdict was asked for. */
export interface Judged {
  buy: number;
  stage1: Stage1;
  sizes: Stage2Sizes;
  cardOk: boolean;
}

export interface Pipeline {
  /** Sets all lanes to work on these products. A `closed` list gets no more of them. */
  start: (list: string[], closed?: boolean) => void;
  /** Waits until at most so many are in work. */
  until: (most: number) => Promise<void>;
  /** Closes the list and waits until all of it is done; throws what has ended it early. */
  end: () => Promise<void>;
  /** Ends all lanes as soon as they can. */
  abort: () => Promise<void>;
  /** Something has failed for good: every lane and every wait ends with it. */
  fail: (error: unknown) => void;
  /** Throws what has failed, or that somebody wants an end. */
  check: () => void;
  /** Something has changed that another lane may wait for, such as a product in `job.queue`. */
  wake: () => void;
  /** Until somebody wakes the lanes, or so long. */
  wait: (ms: number) => Promise<void>;
  /** So long in any case; throws as `check` does as soon as somebody wants an end. */
  pause: (ms: number) => Promise<void>;
  /** The products that are still in work; of a run this is `job.queue`. */
  list: () => string[];
  /** What each market's lane is at; null: nothing is in work. */
  working: () => Record<Market, string | null> | null;
  /** Waits until at most so many of the mall's products wait for their pages to be read. */
  backlog: (mall: string, most: number) => Promise<void>;
  /** Waits until nothing needs the mall's view any more. */
  drain: (mall: string) => Promise<void>;
  /** Reads something at the mall: its view stays there until that is done. */
  atMall: <T>(mall: string, task: () => Promise<T>) => Promise<T>;
  /** The product's mall is out of reach: it goes without a verdict, and comes back in a later round. */
  skip: (item: AutoItem) => void;
  /** The product has its verdict, or goes without one. */
  leave: (item: AutoItem) => void;
  /** Both markets have done with it, or won't have anything to do with it. */
  isThrough: (item: AutoItem) => boolean;
  /** Read once while the product is in work. */
  stockOf: (item: AutoItem) => Promise<StockRow[] | null>;
  forgetStock: (item: AutoItem) => void;
  /** Reads the price after benefits that was put off until a market wants the product. */
  lateBenefit: (item: AutoItem) => Promise<void>;
  judged: {
    get: (item: AutoItem, market: Market) => Judged | undefined;
    put: (item: AutoItem, market: Market, judged: Judged) => void;
    drop: (item: AutoItem) => void;
  };
}

// ---- pacing.ts: permits, distances, rests ---------------------------------------------------------------

/** What the pacing looks at in what a step gives. */
export interface StepResult {
  error?: string;
  status?: number;
  ms?: number;
  /** Goes before `ms` and before the time that the step took. */
  slowMs?: number;
}

export interface Pacing {
  /** One step at a mall: after a permit, at its distance, one at a time. Throws `SiteOff` or `Halt`. */
  srcStep: <T extends StepResult | null | undefined>(mall: string, step: () => Promise<T>) => Promise<T>;
  permit: (platform: string, kind: PermitKind, model?: string) => Promise<PermitAnswer>;
  /** The same, and waits while the answer is a time to wait. */
  waitPermit: (platform: string, kind: PermitKind, model?: string) => Promise<PermitAnswer>;
  /** Reads a market, and again after a rest where it only had too much to do. */
  untilFree: <Found extends object>(market: Market, read: () => Promise<Found>) => Promise<Found>;
  /** Between permit and reading of a market; `markTurn` follows it in every case. */
  waitTurn: (platform: string, intervalMs?: number) => Promise<void>;
  markTurn: (platform: string) => void;
  /** Holds whoever comes while the job rests. */
  breakGate: () => Promise<void>;
  /** Tells the server, and leaves the mall or market if it says so. */
  report: (platform: string, kind: SignalKind, ms?: number) => Promise<SignalAnswer>;
  /** Of a mall it always throws `SiteOff`; of the last market, `Halt`. `hard`: until the next run. */
  platformOff: (platform: string, text: string, hard?: boolean) => void;
  /** True when the user is logged in at the site again. */
  relogin: (platform: string) => Promise<boolean>;
}

// ---- views.ts: which page serves a mall -----------------------------------------------------------------

export interface Views {
  of: (mall: string) => Page | null;
  /**
   * For what only a page of the mall may ask. A run that has gone on to other malls opens the product's own page for it
   * in a window that goes after a while.
   */
  at: (item: Pick<AutoItem, 'platform' | 'no' | 'href'>) => Promise<Page | null>;
  /** The view for product pages that must be gone to. */
  forPages: () => Page | null;
  /** Lends the engine a view for a mall while the task goes on; null: another one is lent. */
  lend: <T>(mall: string, view: Page, task: () => Promise<T>) => Promise<T | null>;
}

// ---- lists.ts: from list pages to products --------------------------------------------------------------

export interface Lists {
  /** Reads the list page of that number to its end. */
  collect: (url: number) => Promise<void>;
  /** Only opens it, so that products of its mall can be read from there. */
  show: (url: number) => Promise<void>;
  /** Looks up what the lists say of their products by now; gives those that were found there. */
  readCards: (items: AutoItem[]) => Promise<AutoItem[]>;
  /** An item of old begins again, with what its card shows now. */
  refresh: (item: AutoItem, card: CardSummary | null) => void;
  /** Which of them the user wants; null: nobody knows. */
  brandPass: (brands: string[], names: string[]) => Promise<(boolean | null)[]>;
  /** The user may have changed his brands. */
  forgetBrands: () => void;
}

// ---- head.ts, pages.ts, benefits.ts: what a product is, and costs ---------------------------------------

/** The product goes no further. */
export interface HeadStop {
  status: 'skip' | 'error' | 'no_model';
  note: string;
  /** Words for a search by name. */
  q?: string;
}

export interface Head {
  /** Null: it may go on to the markets. */
  read: (item: AutoItem) => Promise<HeadStop | null>;
}

/** A product page of a mall with a recipe. */
export interface MallPage extends PageRead {
  slowMs?: number;
  render_failed?: true;
  /** Lotte ON: the stock of each product of a bundle. */
  bundleStock?: BundleMember[];
  deal_items?: { name: string; price: number | null }[];
}
export interface PageJudgement {
  model_no: string | null;
  model_colors: Record<string, string> | null;
  models: string[] | null;
  brand: string | null;
  seller: AutoSeller | null;
  trust: AutoTrust | null;
  benefit: AutoBenefit | null;
}
/** `j`: not judged yet when null. */
export interface PageMemo {
  at: number;
  r: MallPage;
  j: PageJudgement | null;
  /** Nobody was logged in at the mall, as far as was known. */
  guest?: true;
}

export interface Pages {
  readHead: (item: AutoItem) => Promise<HeadStop | null>;
  /** Read once in ten minutes; null: it can't be read. */
  read: (item: AutoItem) => Promise<PageMemo | null>;
  judge: (item: AutoItem) => Promise<PageJudgement | null>;
  /** What was read of it lately, without reading. */
  known: (item: AutoItem) => PageMemo | null;
  /** The last reading has found that the mall sells it no more, or another product in its place. */
  isGone: (item: AutoItem) => boolean;
  /** Gives the item a reading that somebody else has made. */
  keep: (item: AutoItem, page: PageMemo) => void;
  forget: (item: Pick<AutoItem, 'platform' | 'no'>) => void;
  /** Another run or round: each mall's login may be tried again, and the user may want prices counted otherwise. */
  renew: () => void;
}

export interface Benefits {
  /** Null: it is not known. */
  read: (item: AutoItem) => Promise<AutoBenefit | null>;
  /** For the price finder, in a view of its own. */
  at: (
    view: Page,
    card: { platform: string; no: string; href?: string; name?: string; brand?: string; price?: number },
  ) => Promise<
    | { benefit: number | null; sale: number | null; seller: AutoSeller | null }
    | { error: 'busy' | 'off' | 'fail' | 'gone' }
  >;
}

// ---- splits.ts, stock.ts: several products on one page, and their sizes ---------------------------------

/**
 * Each gives how many items are now in the job's queue: new ones, and those of old whose price has changed since their
 * page was read last.
 */
export interface Splits {
  siblings: (item: AutoItem, siblings: NonNullable<AutoItem['sib_pending']>) => number;
  deal: (item: AutoItem, products: PageRead['deal'], url: string) => number;
  models: (
    item: AutoItem,
    models: string[],
    page: PageMemo,
    colours?: Record<string, string> | null,
  ) => number;
  /** A model number without its colour: one item for each colour. Null: it could not be told apart. */
  colours: (item: AutoItem, partial: string, page: PageMemo) => Promise<HeadStop | null>;
  pickColour: (no: string, choice: number, by: string) => Promise<Result<{ model_no?: string }>>;
}

export interface Stock {
  /** `probe`: only these sizes, more exactly. `all`: all of them so. Throws `SiteOff` or `Halt`. */
  read: (item: AutoItem, probe: string[], all: boolean) => Promise<StockRow[] | null>;
  /** The rows of the item's own model and colour. */
  own: (
    item: AutoItem,
    rows: StockRow[] | undefined,
    options?: OptionRow[],
    bundle?: MallPage['bundleStock'],
  ) => StockRow[];
}

// ---- stage1.ts: what the markets have of a model --------------------------------------------------------

/** One market's data of a model, under the names of the market's lookups. `none`: it doesn't have the model. */
export interface Stage1
  extends Partial<Omit<KreamData, 'trades' | 'login_needed'>>,
    Partial<Omit<PoizonData, 'trades'>> {
  trades?: KreamTrade[] | PoizonTrade[];
  product_url?: string | null;
  /** Who has settled which listing it is. */
  match?: string;
  none?: true;
  brand_skip?: true;
  /** The market was read just now. */
  fresh?: boolean;
}

/** What items of the same model share for half an hour. */
export interface Group {
  s1?: Stage1;
  sizes?: Stage2Sizes;
  cn_sizes?: PoizonData['cn_sizes'];
  size_sales?: SizeSales[] | null;
}

type Held<M extends Market> = NonNullable<TradesAnswer[M]>;
type Shared = Partial<Omit<Held<'kream'>, 'vol'> & Omit<Held<'poizon'>, 'vol'>> & {
  vol?: (Held<'kream'> | Held<'poizon'>)['vol'];
};

export interface Stage1Reads {
  /** Null: it could not be read. */
  read: (market: Market, model: string, item: AutoItem) => Promise<Stage1 | null>;
  apply: (item: AutoItem, market: Market, data: Stage1) => void;
  /** Of the item's model, unless the user has chosen its listing himself. */
  group: (market: Market, item: AutoItem) => Group | null;
  putGroup: (market: Market, item: AutoItem, more: Group) => void;
  /** What other users have read of the model. */
  shared: (market: Market, item: AutoItem) => Promise<Shared | null>;
  share: (market: Market, item: AutoItem, data: Shared) => void;
  /** Another run begins: nothing is remembered. */
  forget: () => void;
}

// ---- sizes.ts: what a sale would leave ------------------------------------------------------------------

export interface Stage2Sizes {
  sizes: KreamEntry[] | PoizonEntry[];
  size_system?: string | null;
  available_systems: string[];
}

export interface Sizes {
  /** Sets `item.profit`, and the price that only POIZON's sizes have told; never fails. */
  profit: (item: AutoItem) => Promise<void>;
  /** The fees have changed. */
  forget: () => void;
  /** Null: they could not be read. */
  read: (market: Market, model: string, stage1: Stage1 | null) => Promise<Stage2Sizes | null>;
  /** Throws when the server doesn't answer. */
  judge: (
    market: Market,
    model: string,
    given: Omit<Judged, 'stage1'> & { stage1: Partial<Stage1>; stock: StockRow[] | null | undefined },
  ) => Promise<SizeVerdict>;
  /** Sizes that pay, but whose stock nobody knows. */
  unknownProfitable: (verdicts: AutoItem['stage2'], stock: StockRow[] | null | undefined) => string[];
}

// ---- verdicts.ts ----------------------------------------------------------------------------------------

export interface Verdicts {
  /** Does nothing until every market is through with the item, or its head read has stopped it. */
  done: (item: AutoItem) => void;
  /** Trades, sizes and volumes that the first look did not bring. Never fails. */
  extras: (market: Market, item: AutoItem, stage1: Stage1) => Promise<void>;
}

// ---- rechecks.ts ----------------------------------------------------------------------------------------

export interface Rechecks {
  /**
   * Judges the item again from its beginning: in the run that goes on, else by itself. `change` puts right what it is
   * judged by, at the moment when that begins: a refused item keeps all that it had.
   */
  again: (item: AutoItem, lead: string, what: string, change?: () => void) => Promise<Result>;
  /** What the user has ticked. */
  picked: (numbers: string[]) => Promise<Result<{ openSettings?: boolean }>>;
  /** How many products a check has still to do. */
  left: () => number;
}

// ---- matching.ts: which model it is ---------------------------------------------------------------------

/** A listing that the user has chosen for a product; `0`: the market doesn't have it. */
export interface Choice {
  market: Market;
  value: string;
  /** The model that goes with it. */
  model?: string;
  /** By which POIZON finds a product that has no model number. */
  words?: string;
}

export interface Matching {
  /** Looks for the product by its name, and lets the user choose. */
  byName: (item: AutoItem, query: string) => Promise<void>;
  /** Begins again what the program's end has cut off. */
  resume: () => void;
  /** One of the candidates by its number, counted on from KREAM's to POIZON's; 0: none of them. */
  pick: (no: string, choice: number, by: string) => Promise<Result<{ model_no?: string }>>;
  /** All of them together: the product is judged again once. */
  setPick: (no: string, choices: Choice[]) => Promise<Result>;
  setModel: (no: string, typed: string) => Promise<Result>;
}

// ---- details.ts: what the page opens on demand ----------------------------------------------------------

/**
 * The mall's stock; KREAM's prices by size, and what buyers of POIZON see; what a sale leaves; the latest trades of
 * each market; how much is sold in 30 days.
 */
export type DetailKind = 'stock' | 'low' | 'cn' | 'net' | 'trades' | 'ptrades' | 'vol';

export interface Details {
  fetch: (no: string, kind: DetailKind) => Promise<Result>;
  /** These two never fail: nobody has asked for them. */
  poizonVolume: (item: AutoItem) => Promise<void>;
  net: (item: AutoItem) => Promise<void>;
}

// ---- ranking.ts: which products pay best ----------------------------------------------------------------

export interface Ranking {
  /** Something has changed: they are compared anew two seconds later. */
  soon: () => void;
  /** What is known of this product is to be read anew then. */
  changed: (item: AutoItem) => void;
}

// ---- renewal.ts: after a change of the fees -------------------------------------------------------------

export interface Renewal {
  /** Reckons anew what products would leave. Whoever calls it again begins from the start. */
  begin: () => Promise<void>;
  /** How many are still to be reckoned. */
  left: () => number;
  /** Their user has gone. */
  end: () => void;
}
