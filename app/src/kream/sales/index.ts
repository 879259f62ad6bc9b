/** The history of sales at KREAM: what was settled, brought up to date from KREAM's own pages. */
import type { SaleKind, SalesRange } from '../../../contract/kream.ts';
import type { SaleRow } from '../../../contract/page.ts';
import { uptime } from '../../core/clock.ts';
import { count, hasData, hasStorageGap, lacksAmounts, save } from './database.ts';
import { EVERYTHING, isMissing, type Missing } from './missing.ts';
import { type Granted, type PassResult, syncNormal } from './normal.ts';
import { type StorageMode, syncStorage } from './storage.ts';

export { hasData, lastAt, query, storageSince } from './database.ts';

export interface SalesSyncResult {
  ok: boolean;
  added: number;
  error: string;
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

const kindsIn = ({ kinds }: Partial<SalesRange>): SaleKind[] => kinds ?? ['normal', 'storage'];

/** What the last reading of each kind has left out. */
const missing: Record<SaleKind, Missing> = { normal: EVERYTHING, storage: EVERYTHING };

/** Whether the sums of that range are too low: one of its sales may still be to be read, or has no amount. */
export const isCut = (range: SalesRange): boolean => {
  const kinds = kindsIn(range);
  return kinds.some(kind => isMissing(missing[kind], range)) || lacksAmounts({ ...range, kinds });
};

const NOT_ASKED = { added: 0, error: '' };
const read = async (kind: SaleKind, pass: () => Promise<PassResult>) => {
  if (!kinds.includes(kind)) return NOT_ASKED;
  const result = await pass().catch((error: Error): PassResult => {
    console.error('[ksales]', error);
    return { added: 0, error: BROKE_OFF, missing: EVERYTHING };
  });
  missing[kind] = result.missing;
  return result;
};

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
    read('normal', () => syncNormal(options, pass)),
    read('storage', () => syncStorage(options, storageMode, pass)),
  ]);
  save();
  const error = normal.error || storage.error;
  const added = normal.added + storage.added;
  const result = { ok: !error, added, error, storageMode, ms: uptime() - started };
  const told = { error: error && '오류', isCut: isCut({ ...options, kinds }), rows: count() };
  console.log('[ksales] 맞추기', { ...result, ...told });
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
