/** What the page asks about the sales, and the look at them that the program takes by itself. */
import type { Desktop } from '../../../../shell/types.ts';
import type { SaleKind, SalesOptions, SalesRange } from '../../../contract/kream.ts';
import { CANCELED, refuse, type SaleRow } from '../../../contract/page.ts';
import { PATHS } from '../../../contract/server.ts';
import { keepAwake } from '../../core/awake.ts';
import { after, ago, now, sleep } from '../../core/clock.ts';
import { handle, push } from '../../core/requests.ts';
import { authed, authedSoon, publicState, ServerError } from '../../core/server-client.ts';
import { LOGIN_FIRST } from '../words.ts';
import * as sales from './index.ts';
import { type Partner, refreshPartnerSales } from './partner.ts';
import { kstDay } from './readers.ts';
import { salesView } from './view.ts';

type Table = (string | number | null)[][];
interface Written {
  ok: true;
  n: number;
}

export interface Services {
  desktop: Pick<Desktop, 'saveFile'>;
  partner: Partner;
  /** Another tool works with the same login. */
  isTaken: () => boolean;
  writeSales: (table: Table, path: string) => Written;
  writeReceipts: (
    rows: SaleRow[],
    path: string,
  ) => (Written & { files: string[]; skipped: string[] }) | { ok: false; message: string; skipped: string[] };
  hasReceiptLine: (row: SaleRow) => boolean;
  /** These were handed out for the user to issue: the program's own files leave them out. False: it could not be kept. */
  noteManual: (keys: string[]) => boolean;
  /** Those of them that have a receipt already or will soon, and those that were handed out before. */
  withReceipt: (keys: string[]) => string[];
}

const NO_KIND = '일반 판매나 보관 판매 중 하나 이상 체크해 주세요.';
const NO_RANGE = '조회 기간을 골라 주세요.';
const OLD_SERVER = '서버가 이 기능을 아직 몰라요. 서버를 다시 켜 주세요.';
const NOT_READ = '판매 내역을 읽지 못했어요. 잠시 뒤 다시 조회해 주세요.';
const TAKEN = 'KREAM 판매내역은 전에 읽은 것으로 맞췄어요. 다른 KREAM 작업이 끝난 뒤에 다시 눌러 주세요.';
const NOT_RENEWED = 'KREAM 판매내역을 새로 읽지 못했어요.';
export const NOT_ALL = 'KREAM 판매내역을 아직 다 읽지 못했어요. 한 번 더 누르면 이어서 읽어요.';
const NOTHING = '저장할 판매 내역이 없어요.';
const NO_RECEIPTS = '현금영수증으로 저장할 판매 내역이 없어요. 입점 판매는 넣지 않아요.';
const ALL_HAVE =
  '전에 파일로 받았거나 홈택스에 등록한 판매뿐이에요. 다시 받으려면 그 줄을 체크하고 눌러 주세요.';

const NOT_NOTED =
  '파일은 저장했지만 어떤 판매가 들어갔는지 적어 두지 못했어요. 홈택스 등록에 같은 판매가 또 들어갈 수 있으니 확인해 주세요.';
const secondReceipts = (count: number) =>
  `파일은 저장했지만 그중 ${count}건은 전에 파일로 받았거나 홈택스에 등록한 판매예요. 영수증이 두 번 나가지 않게 확인하고 올려 주세요.`;
const LOGGED_OUT = 'KREAM 로그인이 풀려 있어요. [플랫폼 로그인]에서 KREAM 에 로그인해 주세요.';
const IN_USE = '다른 KREAM 작업 중이라 판매 내역을 읽지 못했어요. 작업이 끝난 뒤 다시 눌러 주세요.';

const NOT_LATEST = 'KREAM을 새로 읽지 못해 최근 판매는 빠졌을 수 있어요.';
const CENTRE_NOT_READ = 'KREAM 판매자센터의 판매 내역을 읽지 못했어요. 잠시 뒤 다시 조회해 주세요.';

const DAY = /^\d{4}-\d{2}-\d{2}$/;
const KINDS: SaleKind[] = ['normal', 'storage'];
const REASON = 80;

const tellRows = () => push('onKsales', { phase: 'rows', ...salesView() });

type Granted = Extract<SalesOptions, { ok: true }>;

/** So hard KREAM is asked where the server doesn't say. */
const PACE = { storage_pages: 60, page_gap_ms: 400, details: 500, detail_gap_ms: 700 };

const options = async (range: SalesRange, ask = authed): Promise<SalesOptions> => {
  const answer = await ask<SalesOptions>('POST', PATHS.salesOptions, range);
  if (!answer?.ok) return answer;
  const unsaid = Object.entries(PACE).filter(([name]) => !Number.isFinite(answer[name as keyof typeof PACE]));
  return { ...range, ...answer, ...Object.fromEntries(unsaid) };
};

// ---- loading --------------------------------------------------------------------------------------------

const BROKEN = { error: sales.BROKE_OFF, added: 0, ms: 0 };

/** The latest are looked for, and the page will hear when all are there. */
let isFollowing = false;

/** Only once the partner centre is read, too, nothing more will come. */
const follow = async (granted: Granted, centre: Promise<string>) => {
  isFollowing = true;
  const own = keepAwake(() => sales.sync(granted, 'quick', tellRows)).catch(() => BROKEN);
  const [{ error: ownError, added, ms }, centreError] = await Promise.all([own, centre]);
  const error = ownError || centreError;
  isFollowing = false;
  // Whoever was told meanwhile that this runs gets that answer first.
  await sleep(0);
  // The range may be another one by now.
  const isCut = sales.isCut(sales.getQuery() ?? granted);
  push('onKsales', { phase: 'synced', ...salesView(), ok: !error, error, isCut, added, ms });
};

/** Answers why the partner centre could not be read; else nothing. */
const readCentre = async (partner: Partner): Promise<string> => {
  const renewal = await refreshPartnerSales(partner);
  if (renewal?.ok) tellRows();
  return !renewal || renewal.ok ? '' : renewal.message || CENTRE_NOT_READ;
};

const load = async ({ partner, isTaken }: Services, asked: Partial<SalesRange>) => {
  if (!publicState().loggedIn) return refuse(LOGIN_FIRST);
  const { start = '', end = '', kinds = [] } = asked;
  if (!kinds.length) return refuse(NO_KIND);
  if (!DAY.test(start) || !DAY.test(end)) return refuse(NO_RANGE);
  const answer = await options({ start, end, kinds }, authedSoon).catch((error: Error) =>
    refuse(error instanceof ServerError && error.status === 404 ? OLD_SERVER : error.message),
  );
  if (!answer?.ok) return refuse(answer?.message || NOT_READ);

  const query = { start: answer.start, end: answer.end, kinds: answer.kinds };
  sales.setQuery(query);
  const syncing = isFollowing || !isTaken();
  const first = query.kinds.some(kind => !sales.hasData(kind));
  if (!isFollowing) {
    const centre = readCentre(partner);
    if (syncing) void follow(answer, centre);
  }
  return { ok: true as const, ...salesView(), query, syncing, first };
};

// ---- saving ---------------------------------------------------------------------------------------------

const rowsFor = (keys: string[]) => {
  const wanted = new Set(keys);
  return salesView().rows.filter(({ key }) => !keys.length || wanted.has(key));
};
const rangeText = () => {
  const { start = '', end = '' } = sales.getQuery() ?? {};
  return `${start}~${end}`;
};
const BOOK = { name: '엑셀 통합 문서', extensions: ['xlsx'] };
const notSaved = (error: unknown) =>
  refuse(`저장하지 못했어요: ${String(error instanceof Error ? error.message : error).slice(0, REASON)}`);

const saveBook = async ({ desktop, writeSales }: Services, keys: string[]) => {
  const rows = rowsFor(keys);
  if (!rows.length) return refuse(NOTHING);
  const name = `PelvaneJW_KREAM판매내역(${rangeText()}).xlsx`;
  const path = await desktop.saveFile({ title: 'KREAM 판매 내역 저장', name, filters: [BOOK] });
  if (!path) return CANCELED;
  try {
    return writeSales(sales.sheetRows(rows), path);
  } catch (error) {
    return notSaved(error);
  }
};

/** What the user has ticked he gets, whatever was done with it before. */
const forReceipts = ({ withReceipt }: Services, keys: string[]) => {
  const all = rowsFor(keys);
  const own = all.filter(({ seller }) => seller !== 'partner');
  const before = new Set(withReceipt(own.map(({ key }) => key)));
  const rows = keys.length ? own : own.filter(({ key }) => !before.has(key));
  return { own, rows, leftOut: own.length - rows.length, ofPartner: all.length - own.length };
};

const saveReceipts = async (services: Services, keys: string[]) => {
  const wanted = forReceipts(services, keys);
  if (!wanted.own.length) return refuse(NO_RECEIPTS);
  if (!wanted.rows.length) return refuse(ALL_HAVE);
  const name = `PelvaneJW_현금영수증(${rangeText()}).xlsx`;
  const title = '현금영수증 일괄발급 파일 저장';
  const path = await services.desktop.saveFile({ title, name, filters: [BOOK] });
  if (!path) return CANCELED;
  try {
    // He may have taken his time for the name.
    const { rows, leftOut, ofPartner } = forReceipts(services, keys);
    const written = services.writeReceipts(rows, path);
    if (!written.ok) return written;
    const answer = { ...written, leftOut, ofPartner };
    const handedOut = rows.filter(services.hasReceiptLine).map(({ key }) => key);
    const twice = services.withReceipt(handedOut).length;
    if (!services.noteManual(handedOut)) return { ...answer, message: NOT_NOTED };
    return twice ? { ...answer, message: secondReceipts(twice) } : answer;
  } catch (error) {
    return notSaved(error);
  }
};

// ---- by itself ------------------------------------------------------------------------------------------

const AGAIN_MS = 2 * 3_600_000;
const FULL_MS = 6 * 3_600_000;
const YEAR_MS = 365 * 86_400_000;

const ofLastYear = () => options({ start: kstDay(now() - YEAR_MS), end: kstDay(now()), kinds: KINDS });
const tellBeside = () => push('onKsales', { phase: 'bg' });

/** For whoever needs the latest sales now. Answers why they could not be read; else nothing. */
export const renewSales = async ({ isTaken }: Services): Promise<string> => {
  if (isTaken()) return TAKEN;
  try {
    const answer = await ofLastYear();
    if (!answer.ok) return answer.message || NOT_RENEWED;
    const { error } = await keepAwake(() => sales.sync(answer, 'quick', tellBeside));
    return error || (sales.isCut(answer) ? NOT_ALL : '');
  } catch (error) {
    console.error('[ksales]', error);
    return NOT_RENEWED;
  }
};

export type SettledSales =
  | {
      ok: true;
      rows: SaleRow[];
      /** Why some may be missing, and the same for whoever goes on with the others; else empty. */
      lack: string;
      note: string;
    }
  | { ok: false; message: string };

/** Why not all sales are known now. */
const lackOf = ({ error }: sales.SalesSyncResult, range: SalesRange) => {
  if (error.includes('로그인')) return LOGGED_OUT;
  return error || (sales.isCut(range) ? NOT_ALL : KINDS.every(sales.hasData) ? '' : NOT_READ);
};

/**
 * All own sales settled within the range, after a look at KREAM for the latest. The screen goes on showing what it was
 * asked for.
 */
export const settledSales = async (
  { isTaken }: Services,
  { start, end }: Pick<SalesRange, 'start' | 'end'>,
): Promise<SettledSales> => {
  const answer = await options({ start, end, kinds: KINDS });
  if (!answer?.ok) return refuse(answer?.message || NOT_READ);
  const lack = isTaken() ? IN_USE : lackOf(await keepAwake(() => sales.sync(answer)), answer);
  const note = lack && lack !== NOT_ALL ? NOT_LATEST : lack;
  const rows = sales.query({ start: answer.start, end: answer.end, kinds: answer.kinds });
  return { ok: true, rows, lack, note };
};

let stopClock = () => {};

/** Every two hours, unless somebody is at work with the same login. */
const salesAutoSync = async (services: Services): Promise<void> => {
  schedule(services, AGAIN_MS);
  if (!publicState().loggedIn || services.isTaken() || sales.busy()) return;
  const answer = await ofLastYear().catch(() => null);
  if (!answer?.ok || services.isTaken()) return;
  const mode = ago(sales.lastAt().storage) > FULL_MS ? 'full' : 'quick';
  await sales.sync(answer, mode, tellBeside).catch(() => {});
};

export const schedule = (services: Services, ms: number) => {
  stopClock();
  stopClock = after(ms, () => void salesAutoSync(services), { idle: true });
};

export const answerSales = (services: Services) => {
  handle('ksalesLoad', asked => load(services, asked as Partial<SalesRange>));
  handle('ksalesStop', () => sales.stop());
  handle('ksalesRows', () => ({ ...salesView(), query: sales.getQuery(), busy: sales.busy() }));
  handle('ksalesXlsx', keys => saveBook(services, keys));
  handle('ksalesReceipt', keys => saveReceipts(services, keys));
};
