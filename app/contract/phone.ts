/**
 * The user's phone reaches the program only through the maker's server: what he asks there, and what the program sends
 * back. The phone's page is written to the same words.
 */
import type { FinderCard, FinderRanking } from './finder.ts';
import type { AutoCount } from './page/auto.ts';
import type { StockRow } from './page/product.ts';

export const PHONE_PATHS = {
  /** POST an empty record: `PollAnswer`, as soon as there is something to tell, and after 7 s in any case. */
  phonePoll: '/v1/remote/poll?wait=7',
  /** The job's id and one of `JOB_NEWS` follow. POST `{ text }` or a `JobResult`. */
  phoneJob: '/v1/remote/jobs/',
  /** POST `{ data: AutoBoard }`. */
  phoneAutoBoard: '/v1/remote/boards/auto',
  /** POST `{ area, data }`. */
  phoneKreamBoard: '/v1/remote/boards/kream',
  /** POST `{ frames: LiveFrame[] }`: `FramesAnswer`. */
  phoneFrames: '/v1/remote/live/frames',
} as const;

export const JOB_NEWS = { progress: '/progress', result: '/result' } as const;

/** What the phone may be looking at; `k:` and the area of a KREAM tool for that tool's board. */
export const WATCH = { auto: 'auto', live: 'live', kream: 'k:' } as const;
export const KREAM_AREAS = ['storage', 'bids', 'asks', 'sales'] as const;
export type KreamArea = (typeof KREAM_AREAS)[number];

export interface PollAnswer {
  /** Seconds until the program asks again. */
  delay?: number;
  watch?: string[];
  job?: PhoneJob;
}

/** `params` are whatever the phone sent. */
export interface PhoneJob {
  id: number;
  kind: string;
  params: unknown;
}
export type JobResult<T = unknown> = { ok: true; result: T } | { ok: false; message: string };

/** What each kind of job brings. */
export interface JobResults {
  single: PhoneLookup;
  finder: FinderRanking;
  browse: { mall: string; label: string; q: string; state: string; cards: FinderCard[] };
  settings: Record<string, unknown>;
  auto: AutoBoard & { ok: boolean; message: string };
  kream: Record<string, unknown>;
  warm: { started: number };
  stock: {
    shop: string;
    title: string;
    brand: string;
    model_no: string;
    thumb: string;
    url: string;
    sizes: StockRow[];
    from: string;
  };
}

// ---- a product that was looked up -----------------------------------------------------------------------

export interface PhoneLookup {
  shop: string;
  title: string;
  brand: string;
  model_no: string;
  thumb: string;
  url: string;
  price: number | null;
  /** What the user would really pay. */
  buy: number | null;
  basis: 'cn' | 'avg30';
  kream: KreamLine;
  poizon: PoizonLine;
  net: { kream: NetLine | null; poizon: NetLine | null; better: 'kream' | 'poizon' | null };
  notes: string[];
  /** The model was known: nobody has looked at the mall. */
  fast?: true;
}

/** The words of `SingleListItem.market_status`; `none`: nothing is known. */
type Status = string;
export interface KreamLine {
  status: Status;
  low: number | null;
  instant: number | null;
  trades: number | null;
  url: string;
}
export interface PoizonLine {
  status: Status;
  avg30: number | null;
  cn: number | null;
  sales30: number | null;
  sales_kr: number | null;
  url: string;
}
export interface NetLine {
  /** The user has saved his fees. */
  ready: boolean;
  net: number;
  rate: number;
}

// ---- auto sourcing --------------------------------------------------------------------------------------

export interface AutoBoard {
  /** What was found lately, the newest first. */
  rows: BoardRow[];
  status: string;
  running: boolean;
  stage: string;
  /** Why the last run has ended. */
  stop: string;
  resumable: boolean;
  counts: Partial<Record<AutoCount, number>>;
  total: number;
  urls: { url: string; pf: string; memo: string; status: string; found: number }[];
  /** What pays best, the best first. */
  items: BoardItem[];
  scan: { on: boolean; text: string };
}

export interface BoardRow {
  no: string;
  /** The mall's name. */
  pf: string;
  name: string;
  thumb: string;
  model_no: string;
  buy: number | null;
  best: number | null;
  st: string;
  pass: boolean;
  href: string;
}

export interface BoardItem extends Omit<BoardRow, 'st' | 'pass'> {
  brand: string;
  sale: number | null;
  /** A warning about the seller. */
  trust: string;
  kream: BoardSide;
  poizon: BoardSide;
}

/** One market's part of a product. */
export interface BoardSide {
  ok: boolean;
  /** Why it is not worth telling. */
  why: string;
  sales: number | null;
  sales_kr: number | null;
  low: number | null;
  url: string;
  sizes: { size: string; sell: number | null; net: number; fast: boolean; stock: string }[];
}

// ---- a mall, live ---------------------------------------------------------------------------------------

/** A picture of a part of the page, from the top down; places and sizes are CSS pixels of the page. */
export interface LiveFrame extends LiveFacts {
  /** JPEG in Base64. */
  img: string;
  /** Grows with each page that is opened. */
  page: number;
  /** Which part of the page, from 0, and where it begins. */
  seg: number;
  y0: number;
  /** Height of the picture, width of the page, and the picture's pixels to each of the page's. */
  sh: number;
  cw: number;
  z: number;
  doc_h: number;
  /** The page ends here. */
  end: boolean;
  /** It takes the place of the picture that the phone has of this part. */
  replace: boolean;
  items: LiveCard[];
  /** Links of the page's top, with its first part. */
  nav?: { t: string; href: string }[];
}
export interface LiveFacts {
  url: string;
  title: string;
  /** The mall. */
  label: string;
  kind: 'blank' | 'product' | 'list' | 'other';
  can_back: boolean;
  can_fwd: boolean;
  msg: string;
}
/** The phone's command is under way to another page. */
export interface LoadingFrame {
  page: number;
  seg: 0;
  kind: 'loading';
  msg: string;
}

/** A product on the page: the place of its picture, and what its card says. */
export interface LiveCard {
  href: string;
  x: number;
  y: number;
  w: number;
  h: number;
  t: string;
  /** The lowest price in it. */
  p: number | null;
  /** Brand, name and picture. */
  b: string;
  n: string;
  i: string;
}

export interface FramesAnswer {
  cmds?: unknown[];
  /** No phone looks any more when it is false. */
  watching?: boolean;
}

/** `page` is that of the picture that the user had before him. */
export type LiveCommand =
  | { t: 'open'; url?: string; mall?: string }
  | { t: 'back' | 'forward' | 'reload' | 'close' }
  | { t: 'tap'; page: number; x: number; y: number }
  /** `dx`: how much more of the right the user wants to see, below 0 of the left. */
  | { t: 'hscroll'; page: number; x: number; y: number; dx: number }
  | { t: 'seg'; page: number; seg: number }
  | { t: 'type'; s: string; enter?: boolean }
  | { t: 'key'; k: 'Enter' | 'Backspace' | 'Tab' | 'Escape' };
