/** The ledger of purchases and sales, tax receipts, and the wholesale margin analysis. */

import type { SaleKind } from '../kream.ts';
import { type Ledger, type MatchOutcome, MOST_SIZE_ANSWERS } from '../ledger.ts';
import type { OfferedRow, OrderCounts } from '../orders.ts';
import type { ErpSettings, LedgerAddAnswer } from '../server.ts';
import type { JudgedLine, PriceLine, WholesaleVerdict } from '../wholesale.ts';
import {
  anyRecord,
  type Convert,
  flag,
  list,
  listOf,
  number,
  oneOf,
  optText,
  record,
  recordOrEmpty,
  recordOrNone,
  truthy,
} from './convert.ts';
import { ask, type Loose, type Result } from './row.ts';

export type { ErpSettings };

/** The malls whose orders can be collected, by their ids here. */
export const ORDER_MALLS = [
  'musinsa',
  'ssg',
  'lotteon',
  'elandmall',
  '29cm',
  'wconcept',
  'kolonmall',
  'gsshop',
  'abcmart',
  'ssf',
  'lfmall',
  'gmarket',
  'auction',
  'st11',
  'hmall',
  'cjonstyle',
  'yconcepts',
  'brickmansion',
  'converse',
  'shoemarker',
  'thehyundai',
  'northface',
  'galleria',
  'stussy',
  'vans',
  'crocs',
  'puma',
  'nike',
] as const;
export type OrderMall = (typeof ORDER_MALLS)[number];

/** What a collection has found; `partial` where something is still to be read. */
export type OrdersAnswer =
  | ({
      ok: true;
      rows: OfferedRow[];
      /** After logging in again. */
      relogin: boolean;
      read: number;
      detailNeed: number;
      detailRead: number;
      partial?: boolean;
      message?: string;
      /** Purchases that the ledger holds though the mall has cancelled them or taken them back since. */
      takenBack: string[];
      ms: number;
    } & OrderCounts)
  | { ok: false; message: string; login?: boolean; blocked?: true };

export interface OrdersProgress {
  phase: 'read' | 'detail' | 'relogin' | 'save';
  orders?: number;
  done?: number;
  total?: number;
  pct?: number;
  /** In seconds. */
  eta?: number;
  /** The orders that are being read are so many years old. */
  year?: number;
}

/** A purchase on its way into the ledger. */
export type PurchaseRow = Loose;

/** Those that stand in the page's table, as they were typed there. */
export interface TypedPurchases {
  source: 'manual' | 'csv';
  rows: Loose[];
}

/** From what the matching was made, beside its outcome. */
export interface MatchAnswer extends MatchOutcome {
  /** Why something is missing; else empty. */
  kreamErr: string;
  poizonErr: string;
  /** Nothing is missing of a market where the user has an account. */
  isWhole: boolean;
  /** He has an account at KREAM, or none anywhere yet. */
  isOnKream: boolean;
  /** A preview that can't tell how many purchases become sold, only that there are no more. */
  atMost: boolean;
  /** Without the cancelled ones. */
  nSales: number;
  /** Of these: from the partner centre, and from POIZON. */
  nKpartner: number;
  nPoizon: number;
  /** POIZON orders that were read just now; `pzQuick`: only as far as they were new. */
  pzRead: number;
  pzQuick: boolean;
  /** KREAM asks and stored goods, and when one of them was last looked at. */
  nListings: number;
  listAt: number | null;
  /** When the history of KREAM sales was last read to its end. */
  salesAt: Partial<Record<SaleKind, number>>;
}

export type MatchProgress =
  | { phase: 'kream-sales' | 'kream-partner' | 'kream-partner-asks' }
  | { phase: 'poizon'; pages: number; orders: number; total: number | null; quick: boolean }
  | { phase: 'poizon-bids'; page: string }
  /** The pictures of products that had none: the one that is looked for now, and how many were found. */
  | { phase: 'thumbs'; model: string; n: number; done?: false }
  | { phase: 'thumbs'; done: true; filled: number };

export type HometaxFreq = 'daily' | 'weekly' | 'monthly';
export interface HometaxSchedule {
  on: boolean;
  freq: HometaxFreq;
  /** Days of the week, Sunday is 0; and of the month, 1 to 28. */
  days: number[];
  dom: number[];
  /** HH:MM. */
  time: string;
  /** Takes sales, too, that went into a file which the user issues himself. */
  includeManual: boolean;
}
export interface HometaxView {
  cfg: HometaxSchedule;
  /** When the next run falls due. */
  next: number | null;
  last: { at: number; ok: boolean; message: string } | null;
  /** From this day on sales may be without a receipt. */
  dueFrom: string | null;
  /** Sales: that wait at the tax site for the user's press, that have their receipt, that he was given in a file. */
  pending: number;
  issued: number;
  manual: number;
  busy: boolean;
  step: HometaxStep | '';
}

export type HometaxStep =
  'sales' | 'open' | 'login' | 'verify' | 'wait_issue' | 'pending' | 'done' | 'check' | 'error';
export type HometaxUpdate =
  | { phase: 'step'; step: HometaxStep; message: string; n?: number }
  /** A scheduled time has passed while the program was closed or the computer slept. */
  | { phase: 'missed'; at: number };

export type B2bStatus = 'wait' | 'run' | 'done' | 'fail';

/** Null where nothing is known yet, or nothing can be. */
export type B2bItem = {
  model: string;
  thumb: string;
  brand: string;
  name: string;
  status: B2bStatus;
  /** Both markets were read anew for it. */
  again: boolean;
  error: string;
  /** Judged once the model is `done`. */
  lines: (Omit<PriceLine, 'model'> & Partial<JudgedLine>)[];
  /** There is a result. */
  done: boolean;
  /** Why a market has told nothing. */
  k_err: string;
  p_err: string;
} & Pick<
  WholesaleVerdict,
  | 'stage1_fail'
  | 'score'
  | 'lot_net'
  | 'lot_cost'
  | 'roi'
  | 'best_net'
  | 'kream_sales'
  | 'poizon_sales_30d'
  | 'kream_30d'
  | 'kream_30d_est'
  | 'poizon_30d_global'
  | 'poizon_30d_kr'
  | 'unmatched'
>;

/** A wholesale price list, and how far its models are judged. */
export interface B2bView {
  file: string;
  running: boolean;
  /** The user has stopped it; what is being read comes to its end. */
  stopping: boolean;
  note: string;
  /** Models: all, judged, failed, and those that leave something. */
  total: number;
  done: number;
  fail: number;
  profit: number;
  /** Of the last run: answers from what others have read, and readings of KREAM's trades. */
  cache_hits: number;
  hist_reads: number;
  stage1: boolean;
  /** Milliseconds that each model's readings took. */
  ms: Record<string, Partial<Record<'KREAM' | 'POIZON' | 'history', number>>>;
  items: B2bItem[];
  /** Lines of the sheet that can't be used. */
  bad: { line: number; model: string; error: string }[];
}

/** What is to be known of the file beside its lines. */
export interface PriceSheet {
  /** It has more lines than are taken of one. */
  capped: boolean;
  /** So many lines are hidden in it. */
  hidden: number;
  /** Each size has a column, not a line, so that none is told from the others. */
  sizesAcross: boolean;
  /** The tax comes on top of its prices. */
  untaxed: boolean;
}

/** What a file of purchases brings. */
export interface PurchaseSheet {
  file: string;
  rows: PurchaseRow[];
  bad: { line: number; reason: string }[];
  /** The first line that had no room; 0 where all had. */
  next: number;
  /** So many lines are hidden in it. */
  hidden: number;
  /** The headings of what was read as amounts and as pieces; null where all headings are the template's. */
  sources: { amounts: string[]; pieces: string } | null;
}

const MAX_NEW_ROWS = 500;
const rowSource = oneOf('manual', 'csv');
const rowIds = listOf(number, 5000);
const rows = (most?: number) => list(most) as Convert<unknown[], Loose[] | undefined>;

export const ERP = {
  erpTaxGet: ask<Result<{ settings: ErpSettings }>>('erp:tax:get')(),
  erpTaxSet: ask<Result<{ settings: ErpSettings }>>('erp:tax:set')(optText(10), optText(6)),
  erpTemplate: ask('erp:template')(),
  erpPick: ask<Result<PurchaseSheet>>('erp:pick')(),
  erpTyped: ask<TypedPurchases>('erp:typed', { source: 'manual', rows: [] })(),
  erpTypedKeep: ask('erp:typed:keep')(record({ source: rowSource, rows: listOf(anyRecord) })),
  erpAdd: {
    ...ask<Result<Omit<LedgerAddAnswer, 'ok'>>>('erp:add')(rows(MAX_NEW_ROWS), rowSource),
    /** Too many purchases from elsewhere are refused, never silently cut. */
    received: [rows(), rowSource],
  },
  erpItems: ask<Result<Ledger>>('erp:items')(
    recordOrEmpty({
      status: optText(),
      start: optText(),
      end: optText(),
      q: optText(60),
      shop: optText(30),
      by: oneOf('buy', 'sell'),
      platform: optText(10),
      group: optText(10),
    }),
  ),
  /** True applies the matches of sales and purchases, false only shows them. */
  erpMatch: ask<Result<MatchAnswer>>('erp:match')(flag),
  erpUpdate: ask<Result<{ updated: number }>>('erp:update')(rowIds, anyRecord),
  erpDelete: ask<Result<{ deleted: number }>>('erp:delete')(rowIds),
  erpSizeAlias: ask('erp:size-alias')(rows(MOST_SIZE_ANSWERS)),
  /** A mall, and whether to read everything again. */
  erpOrders: ask<OrdersAnswer>('erp:orders', { ok: false, message: '' })(oneOf('', ...ORDER_MALLS), flag),
  erpOrdersSave: ask<Result<{ added: number; dup: number; bad: number; cancel: number; free: number }>>(
    'erp:orders:save',
  )(optText(), rows()),

  htxGet: ask<Result<HometaxView>>('htx:get')(),
  htxSet: ask<Result<HometaxView>>('htx:set')(
    recordOrNone({
      on: flag,
      freq: optText(),
      days: listOf(number, 7),
      dom: listOf(number, 31),
      time: optText(5),
      includeManual: flag,
    }),
  ),
  /** Answers when the file is at the tax site, which may take as long as the user takes to log in there. */
  htxRun: ask<Result<{ n: number; skipManual: number; pending?: true }>>('htx:run')(
    recordOrNone({ start: optText(10), end: optText(10) }),
  ),
  /** `left`: sales that had no room in the file. */
  htxDone: ask<Result<HometaxView & { n: number; left: number }>>('htx:done')(),
  htxCancel: ask<Result<HometaxView & { n: number }>>('htx:cancel')(),

  b2bPick: ask<Result<B2bView & PriceSheet>>('b2b:pick')(),
  b2bTemplate: ask('b2b:template')(),
  b2bStart: ask('b2b:start')(record({ stage1: truthy })),
  b2bRecheck: ask<Result<{ n: number }>>('b2b:recheck')(),
  b2bStop: ask('b2b:stop')(),
  b2bClear: ask('b2b:clear')(),
  b2bState: ask<B2bView | null>('b2b:state', null)(),
  b2bXlsx: ask<Result<{ n: number }>>('b2b:xlsx')(),
};
