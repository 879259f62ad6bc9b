/** The history of sales at KREAM: what was settled, brought up to date from KREAM's own pages. */
import type { SaleKind, SalesRange } from '../../../contract/kream.ts';
import type { SaleRow } from '../../../contract/page.ts';
import { uptime } from '../../core/clock.ts';
import { count, hasData, hasStorageGap, save } from './database.ts';
import { type Granted, type PassResult, syncNormal } from './normal.ts';
import { type StorageMode, syncStorage } from './storage.ts';

export { hasData, lastAt, query, storageSince } from './database.ts';
export { _parse } from './readers.ts';

export interface SalesSyncResult {
  ok: boolean;
  added: number;
  error: string;
  /** Some sales are still to be read. */
  isCut: boolean;
  storageMode: StorageMode;
  ms: number;
}

/** Called now and then while rows come, and with true at the end. */
export type OnChange = (isOver?: true) => void;

const TELL_MS = 300;
/** Where no page could say why. */
export const BROKE_OFF = 'KREAM 판매 내역을 확인하다가 멈췄어요. 잠시 뒤 다시 조회해 주세요.';

let job: Promise<SalesSyncResult> | null = null;
/** What it reads. */
let kinds: SaleKind[] = [];
let isStopped = false;

export const busy = () => job !== null;
export const stop = () => {
  isStopped = true;
  return { ok: true as const };
};

// ---- what the screen has asked for ----------------------------------------------------------------------

let asked: SalesRange | null = null;
export const setQuery = (range: SalesRange) => {
  asked = range;
};
export const getQuery = () => asked;

// ---- bringing it up to date -----------------------------------------------------------------------------

const nothing = async (): Promise<PassResult> => ({ added: 0, error: '' });
const failed = (error: Error): PassResult => {
  console.error('[ksales]', error);
  return { added: 0, error: BROKE_OFF };
};

const kindsIn = (options: Granted): SaleKind[] => options.kinds ?? ['normal', 'storage'];

const syncNow = async (options: Granted, mode: StorageMode, onChange: OnChange): Promise<SalesSyncResult> => {
  const started = uptime();
  const storageMode: StorageMode =
    mode === 'full' || !hasData('storage') || hasStorageGap() ? 'full' : 'quick';
  let toldAt = 0;
  const pass = {
    isStopped: () => isStopped,
    onChange: () => {
      if (uptime() - toldAt <= TELL_MS) return;
      toldAt = uptime();
      onChange();
    },
  };
  const [normal, storage] = await Promise.all([
    kinds.includes('normal') ? syncNormal(options, pass).catch(failed) : nothing(),
    kinds.includes('storage') ? syncStorage(options, storageMode, pass).catch(failed) : nothing(),
  ]);
  save();
  const error = normal.error || storage.error;
  const isCut = normal.isCut === true || storage.isCut === true;
  const added = normal.added + storage.added;
  const result = { ok: !error, added, error, isCut, storageMode, ms: uptime() - started };
  console.log('[ksales] 맞추기', { ...result, error: error && '오류', rows: count() });
  return result;
};

/** Whoever comes while one runs gets the same one's result, unless that leaves out what he needs. */
export const sync = (
  options: Granted,
  mode: StorageMode = 'quick',
  onChange: OnChange = () => {},
): Promise<SalesSyncResult> => {
  const wanted = kindsIn(options);
  if (job)
    return wanted.every(kind => kinds.includes(kind)) ? job : job.then(() => sync(options, mode, onChange));
  isStopped = false;
  kinds = wanted;
  job = syncNow(options, mode, onChange).finally(() => {
    job = null;
    onChange(true);
  });
  return job;
};

// ---- the workbook ---------------------------------------------------------------------------------------

const HEAD = [
  '순번',
  '분류',
  '주문번호',
  '상품명',
  '품번',
  '사이즈',
  '판매가',
  '수수료',
  '정산금액',
  '판매일',
  '정산일',
  '택배사',
  '송장번호',
  '상태',
];

export const sheetRows = (rows: SaleRow[]): (string | number | null)[][] => [
  HEAD,
  ...rows.map((row, at) => [
    at + 1,
    row.kind === 'storage' ? '보관' : '일반',
    row.id,
    row.name,
    row.model,
    row.size,
    row.price,
    row.fee,
    row.settle,
    row.saleAt,
    row.settleAt,
    row.courier,
    row.invoice,
    row.status,
  ]),
];
