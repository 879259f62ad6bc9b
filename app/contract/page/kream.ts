/** The user's own selling on KREAM: bids, bulk asks, storage applications, sales. */
import type { SaleKind, SalesRange } from '../kream.ts';
import {
  type Convert,
  flag,
  listOf,
  numberElse,
  oneOf,
  optText,
  record,
  recordOrEmpty,
  texts,
  wholeOrNone,
  wordsOf,
} from './convert.ts';
import { ask, type Result } from './row.ts';

/** Sells through the personal account or through the partner centre. */
export const accountMode = oneOf('personal', 'partner');
export type AccountMode = ReturnType<typeof accountMode>;

/** A sell bid on the user's own account, as KREAM lists it. */
export interface BidRow {
  id: string;
  name: string;
  /** Empty where the list doesn't tell. */
  model: string;
  size: string;
  price: number | null;
  expire: string;
  thumb: string;
}

export interface BidsLoaded {
  ok: true;
  rows: BidRow[];
  /** How many KREAM announces. */
  want: number | null;
  /** The reading was cut short. */
  partial: boolean;
  ms: number;
}

/** The bids that the maker's server has chosen. Only these can be deleted. */
export interface BidsChosen {
  ids: string[];
  total: number;
  /** There were more than may be deleted at a time. */
  capped: boolean;
}

export type BidProgress =
  /** The phone has read the bids anew, or chosen others. */
  | { phase: 'chosen'; rows: BidRow[]; ids: string[] }
  | { phase: 'load'; count: number; want: number | null }
  | {
      phase: 'delete';
      total: number;
      done: number;
      ok: number;
      skip: number;
      fail: number;
      last: { id: string; status: 'ok' | 'skip' | 'fail'; reason: string };
      ms: number;
    }
  | { phase: 'retry'; count: number }
  | { phase: 'verify' };

export interface BidDeletion {
  /** How many were deleted. */
  ok: number;
  /** Why there are none. */
  message?: string;
  total: number;
  /** No sell bids any more. */
  skip: number;
  fail: number;
  fails: { id: string; reason: string }[];
  notDone: string[];
  gone: string[];
  /** Of these: what this run has deleted. The others were gone before, or sold. */
  deleted: string[];
  /** KREAM's own list was looked at afterwards. */
  verified: boolean;
  stopped: boolean;
  stopReason: string;
  ms: number;
}

export type AskStatus = 'bad' | 'wait' | 'run' | 'ok' | 'fail' | 'unsure';

/** In the reason of a line that an earlier run has placed, or perhaps has. */
export const MAY_STAND = '이미 등록했을 수 있어요';

/** A line of the sheet of asks. */
export interface AskRow {
  key: string;
  /** Its place in the sheet. */
  line: number;
  model: string;
  size: string;
  price: number;
  /** 0: KREAM's own deadline. */
  days: number;
  /** Why the maker's server refuses it. */
  error: string;
  status: AskStatus;
  reason: string;
  /** `size`: KREAM has no such size; one of `opts` may be picked. */
  kind: '' | 'size';
  opts: string[] | null;
  pickSize: string;
}
/** The next run takes these. */
export const canStart = ({ error, status }: AskRow) => !error && (status === 'wait' || status === 'fail');
export interface AskList {
  file: string;
  rows: AskRow[];
}

export interface AskResult {
  key: string;
  status: 'ok' | 'fail' | 'unsure';
  reason: string;
  kind: '' | 'size';
}

export interface AskRun {
  /** How many were placed. */
  ok: number;
  /** Why there are none. */
  message?: string;
  total: number;
  fail: number;
  unsure: number;
  results: AskResult[];
  notDone: string[];
  stopped: boolean;
  stopReason: string;
  ms: number;
}

export type AskProgress =
  /** Another list has been loaded, or this one cleared, from the phone. */
  | ({ phase: 'rows' } & AskList)
  | { phase: 'start'; total: number }
  | { phase: 'resolve'; done: number; total: number }
  | {
      phase: 'register';
      total: number;
      done: number;
      ok: number;
      fail: number;
      unsure: number;
      last: AskResult & { opts: string[] | null };
      ms: number;
    }
  | { phase: 'retry'; count: number }
  | { phase: 'done'; result: (AskRun | { ok: false; message?: string }) & Partial<AskList> };

type Refused = { ok: false; message?: string; canceled?: true };
export interface SaleRow {
  kind: SaleKind;
  /** Begins with `n:` or `s:`, with `p:` where the partner centre sold it. */
  key: string;
  id: string;
  name: string;
  model: string;
  size: string;
  /** Won; what KREAM takes off is negative. */
  price: number | null;
  fee: number | null;
  settle: number | null;
  /** YYYY-MM-DD in Korea, or empty. */
  saleAt: string;
  settleAt: string;
  courier: string;
  invoice: string;
  status: string;
  thumb: string;
  /** Its page could not be read. */
  partial?: boolean;
  /** The form in which it was kept. */
  mv?: number;
  seller?: 'partner';
}

/** The sales of the range that was asked for last. */
export interface SalesView {
  rows: SaleRow[];
  /** Since when sales are known, where the range begins before; else empty. */
  gap: string;
}

export type SalesUpdate =
  /** From the phone. */
  | ({ phase: 'asked'; query: SalesRange } & SalesView)
  | ({ phase: 'rows' } & SalesView)
  | ({
      phase: 'synced';
      ok: boolean;
      error: string;
      isCut: boolean;
      added: number;
      ms: number;
    } & SalesView)
  /** The program has looked by itself. */
  | { phase: 'bg' };

/** A product that the search for storage has found. */
export interface StorageCard {
  pid: string;
  name: string;
  en: string;
  style: string;
  thumb: string;
  /** How often it was traded, where KREAM says so. */
  trades: number | null;
  /** Only KREAM's own partners sell it. */
  buyOnly: boolean;
}

/** The sizes of a product that can be stored. */
export interface StorageSizes {
  pid: string;
  sizes: string[];
  /** For each piece, in won. */
  deposit: number | null;
  name: string;
  style: string;
  thumb: string;
}

export type StorageStatus = 'wait' | 'run' | 'passed' | 'retry' | 'done' | 'unsure' | 'fail';
/** `passed`: KREAM takes the goods, only the deposit is missing. */
export type StorageStage = 'first' | 'passed';

/** An application that waits for room in KREAM's storage. */
export interface StorageRow {
  key: string;
  pid: string;
  name: string;
  style: string;
  thumb: string;
  size: string;
  qty: number;
  deposit: number | null;
  status: StorageStatus;
  stage: StorageStage;
  tries: number;
  /** What came of the last try, in words and as its kind. */
  msg: string;
  code: string;
  /** When it was added and when it was done. */
  at: string;
  doneAt: string;
  /** It is left alone until then; 0 when nothing is in the way. */
  nextAt: number;
}

/** What came of a run. */
export interface StorageRun {
  done: number;
  unsure: number;
  fail: number;
  left: number;
  /** Before all was done. */
  stopped: boolean;
  stopReason: string;
  ms: number;
  items: {
    key: string;
    stage: StorageStage;
    final: '' | 'done' | 'unsure' | 'fail' | 'dropped';
    tries: number;
  }[];
}

export interface StorageTry {
  phase: 'try';
  key: string;
  stage: StorageStage;
  tries: number;
}
export interface StorageItem {
  phase: 'item';
  key: string;
  stage: StorageStage;
  status: 'wait' | 'passed' | 'done' | 'unsure' | 'fail' | 'dropped';
  kind: string;
  message: string;
  tries: number;
  nextAt: number;
  ms: number;
  left: number;
  done: number;
}
/** The whole run waits, and goes on by itself. */
export interface StorageRest {
  phase: 'rest';
  message: string;
}
export type StorageProgress = { mode: AccountMode } & (
  | { phase: 'start'; total: number; screens: 1 }
  | StorageRest
  /** The phone has changed the queue. */
  | ({ phase: 'rows' } & StorageView)
  /** `row`: as it stands now; none when it was removed. */
  | ((StorageTry | StorageItem) & { row: StorageRow | null })
  | { phase: 'done'; result: Result<StorageRun & StorageView> }
);

/** An application that went through. */
export interface StoredRow {
  key: string;
  done_at: string;
  thumb: string;
  name: string;
  pid: string;
  model: string;
  size: string;
  qty: number;
}

/** The queue of storage applications. */
export interface StorageView {
  mode: AccountMode;
  rows: StorageRow[];
  busy: boolean;
  /** Its run is held. */
  paused: boolean;
  /** The other account's mode while a run goes on there. */
  other: AccountMode | '';
}

const oneOrTwoScreens: Convert<1 | 2, number | string | undefined> = value => (Number(value) === 1 ? 1 : 2);

export const KREAM = {
  kbidsLoad: ask<BidsLoaded | Refused>('kbids:load')(),
  kbidsRows: ask<BidRow[]>('kbids:rows', [])(),
  kbidsSelect: ask<({ ok: true } & BidsChosen) | Refused>('kbids:select')(
    recordOrEmpty({
      keywords: optText(),
      models: optText(),
      excludes: optText(),
      expire_before: optText(),
      sizes: texts(),
      price_min: wholeOrNone,
      price_max: wholeOrNone,
    }),
  ),
  /** Bid ids and parallel workers. */
  kbidsDelete: ask<BidDeletion | Refused>('kbids:delete')(texts(20_000), numberElse(3)),
  kbidsStop: ask('kbids:stop')(),
  kbidsPause: ask<Result<{ paused: boolean }>>('kbids:pause')(flag),

  /** `hidden`: so many lines of the workbook are. */
  /** `next` is the first line that had no room; 0 where all had. */
  /** `source`: the heading of the price; empty where all headings are the template's. */
  kasksPick: ask<Result<AskList & { next: number; hidden: number; source: string }>>('kasks:pick')(),
  kasksTemplate: ask('kasks:template')(),
  kasksRows: ask<{ file?: string; rows: AskRow[] }>('kasks:rows', { rows: [] })(),
  kasksClear: ask('kasks:clear')(),
  kasksStart: ask<(AskRun | Refused) & Partial<AskList>>('kasks:start')(texts(10_000), numberElse(3)),
  kasksStop: ask('kasks:stop')(),
  kasksPause: ask<Result<{ paused: boolean }>>('kasks:pause')(flag),
  kasksPickSize: ask<Result<{ queued?: true }>>('kasks:pickSize')(optText(20), optText(40)),

  kstoreList: ask<Partial<StorageView> & Pick<StorageView, 'rows'>>('kstore:list', { rows: [] })(accountMode),
  kstoreSearch: ask<Result<{ items: StorageCard[] }>>('kstore:search')(optText(60), accountMode),
  kstoreSizes: ask<Result<StorageSizes>>('kstore:sizes')(optText(12), accountMode),
  kstoreAdd: ask<Result<{ added: number; dup: number } & StorageView>>('kstore:add')(
    recordOrEmpty({
      pid: optText(12),
      name: optText(200),
      thumb: optText(500),
      picks: listOf(record({ size: optText(40), qty: numberElse(0) }), 200),
    }),
    accountMode,
  ),
  kstoreRemove: ask<Result<StorageView>>('kstore:remove')(texts(2000), accountMode),
  kstoreClearDone: ask<Result<StorageView>>('kstore:clearDone')(accountMode),
  /** Answers when the run has ended. */
  kstoreStart: ask<Result<StorageRun & StorageView>>('kstore:start')(
    texts(2000),
    oneOrTwoScreens,
    accountMode,
  ),
  kstoreStop: ask('kstore:stop')(),
  kstorePause: ask<Result<{ paused: boolean }>>('kstore:pause')(flag),
  kstoreOrder: ask<Result<StorageView>>('kstore:order')(texts(2000), accountMode),
  kstoreHistoryDel: ask<Result<{ deleted: number }>>('kstore:historyDel')(texts(2000)),
  kstoreHistory: ask<Result<{ rows: StoredRow[]; qty: number }>>('kstore:history')(
    optText(10),
    optText(10),
    accountMode,
  ),

  ksalesLoad: ask<Result<{ query: SalesRange; syncing: boolean; first: boolean } & SalesView>>('ksales:load')(
    recordOrEmpty({ start: optText(10), end: optText(10), kinds: wordsOf('normal', 'storage') }),
  ),
  ksalesStop: ask('ksales:stop')(),
  ksalesRows: ask<SalesView & { query?: SalesRange | null; busy?: boolean }>('ksales:rows', {
    rows: [],
    gap: '',
  })(),
  /** Without keys every row is written; receipts only for those that have none yet. */
  ksalesXlsx: ask<Result<{ n: number }>>('ksales:xlsx')(texts(20_000)),
  ksalesReceipt: ask<
    Result<{ files: string[]; n: number; skipped: string[]; leftOut: number; ofPartner: number }>
  >('ksales:receipt')(texts(20_000)),
};
