/**
 * One run: the sales without a receipt go into a workbook, and that to the tax site. Its last step, issuing them, is the
 * user's; a watch sees that he has done it and notes it.
 */
import { existsSync, mkdirSync } from 'node:fs';
import { join, parse } from 'node:path';
import type { Desktop, MainWindow, Page } from '../../../../shell/types.ts';
import { type HometaxStep, type HometaxView, refuse, type SaleRow } from '../../../contract/page.ts';
import { PATHS, type ReceiptSchedule } from '../../../contract/server.ts';
import { now, sleep, today, uptime } from '../../core/clock.ts';
import { push } from '../../core/requests.ts';
import { authed, publicState, ServerError } from '../../core/server-client.ts';
import { file } from '../../core/store.ts';
import { writeReceipts } from '../cash-receipt.ts';
import { choose } from './choice.ts';
import { Halt } from './halt.ts';
import {
  dayOf,
  dueAfter,
  type HometaxRecord,
  load,
  noteLast,
  save,
  scheduleIn,
  viewOf,
  type Why,
} from './record.ts';
import { issuedIn } from './said.ts';
import { isOpenAt, nextAt } from './schedule.ts';
import { attachAndVerify, type Browser, openSite, readLine, sitePage, waitScreen } from './site.ts';

interface Range {
  start: string;
  end: string;
}
export interface Services {
  app: Browser & { packaged: boolean; window: Pick<MainWindow, 'focus'> };
  desktop: Pick<Desktop, 'notify'>;
  /**
   * The user's own sales at KREAM that were settled within the range. `lack` and `note`: why some may be missing, for a
   * run that ends for want of sales, and for one that goes on.
   */
  settledSales: (
    range: Range,
  ) => Promise<{ ok: true; rows: SaleRow[]; lack: string; note: string } | { ok: false; message: string }>;
}

let services: Services;
export const init = (given: Services) => {
  services = given;
};

const BUSY = '현금영수증 등록이 이미 진행 중이에요.';
const SITE_CLOSED = '홈택스 이용시간(08~23시)에 다시 눌러 주세요.';
const LOGIN_FIRST = '먼저 로그인해 주세요.';
const READING = 'KREAM 판매 내역을 확인하는 중…';
const WRONG_RANGE = '시작 판매일이 종료 판매일보다 늦어요.';
const LOG_IN_THERE = '홈택스 창에서 로그인해 주세요. 로그인하면 이어서 진행해요.';
const VERIFYING = '파일을 첨부하고 [파일검증]을 누르는 중…';
const WINDOW_CLOSED = '홈택스 창을 닫아서 등록을 멈췄어요. [즉시 등록]을 누르면 다시 시작해요.';
const TOO_LATE = '홈택스의 일괄발급 화면이 제때 열리지 않았어요. [즉시 등록]을 다시 눌러 주세요.';
const CHANGED = '기다리는 동안 파일로 받은 판매가 있어 등록을 멈췄어요. [즉시 등록]을 다시 눌러 주세요.';
const FAILED = '현금영수증을 등록하지 못했어요. 잠시 뒤 다시 해 주세요.';
const NOTHING_PENDING = '발급 대기 중인 판매가 없어요.';

const joined = (...sentences: string[]) => sentences.filter(Boolean).join(' ');
const notify = (title: string, body: string) => {
  const { app, desktop } = services;
  const clicked = () => void (sitePage()?.reveal() ?? app.window.focus()).catch(() => {});
  desktop.notify({ title, body, clicked }).catch(() => {});
};

// ---- what is known --------------------------------------------------------------------------------------

let isBusy = false;
let step: HometaxStep | '' = '';

const tell = (next: HometaxStep, message: string, n?: number) => {
  step = next;
  push('onHtx', { phase: 'step', step, message, ...(n !== undefined && { n }) });
};

export const view = (): { ok: true } & HometaxView => ({ ok: true, ...viewOf(load()), busy: isBusy, step });

/** The maker's server reminds the user of a run that falls due while the program is closed. */
export const report = (ran: boolean) => {
  try {
    const cfg = scheduleIn(load());
    const body: ReceiptSchedule = { on: cfg.on, next_at: nextAt(cfg, now()), ran };
    authed('POST', PATHS.receiptSchedule, body).catch(() => {});
  } catch {
    // Nothing is due while the record can't be read.
  }
};

// ---- which sales ----------------------------------------------------------------------------------------

/** How many have not gone into the last file for want of room. */
let left = 0;
const theOthers = () => (left ? `남은 ${left}건은 [즉시 등록]으로 이어서 올려 주세요.` : '');

const USUAL_DAYS = 90;
const DAY = /^\d{4}-\d{2}-\d{2}$/;

const rangeOf = (asked: Range | null): Range => {
  const from = today();
  from.setDate(from.getDate() - USUAL_DAYS);
  const [start, end] = [asked?.start ?? '', asked?.end ?? ''];
  const range = { start: DAY.test(start) ? start : dayOf(from), end: DAY.test(end) ? end : dayOf(today()) };
  if (range.start > range.end) throw new Halt(WRONG_RANGE);
  return range;
};

// ---- the run --------------------------------------------------------------------------------------------

/** The site lists a file by its name alone: none may be there twice. */
const freshPath = (base: string) => {
  for (let number = 1; ; number++) {
    const path = `${base}${number > 1 ? `-${number}` : ''}.xlsx`;
    if (!existsSync(path)) return path;
  }
};

const writeBook = (batch: SaleRow[]): { path: string; n: number } => {
  const folder = file('cash-receipts');
  const time = today().toLocaleString('sv-SE').replaceAll(/\D/g, '');
  const path = freshPath(join(folder, `현금영수증_${time.slice(0, 8)}_${time.slice(8, 12)}`)); // noi18n
  try {
    mkdirSync(folder, { recursive: true });
    const answer = writeReceipts(batch, path);
    if (!answer.ok) throw new Halt(answer.message);
    return { path, n: answer.n };
  } catch (error) {
    if (error instanceof Halt) throw error;
    console.error('[hometax]', error);
    throw new Halt('현금영수증 파일을 만들지 못했어요. 디스크 여유 공간을 확인한 뒤 다시 해 주세요.');
  }
};

/** On the disk before the site gets the file: whatever happens then, no sale goes there a second time by itself. */
const keepPending = (batch: SaleRow[], path: string, n: number, end: string) => {
  const record = load();
  if (choose(batch, record).batch.length < batch.length) throw new Halt(CHANGED);
  save({ ...record, pending: { keys: batch.map(({ key }) => key), at: now(), file: path, n, sent: 0, end } });
};

const askLogin = () => {
  tell('login', LOG_IN_THERE);
  notify('홈택스 로그인이 필요해요', LOG_IN_THERE);
  sitePage()
    ?.reveal()
    .catch(() => {});
};

const register = async (why: Why, asked: Range | null) => {
  tell('sales', READING);
  const range = rangeOf(asked);
  const sales = await services.settledSales(range);
  if (!sales.ok) throw new Halt(sales.message);
  const { batch, held, ...others } = choose(sales.rows, load());
  ({ left } = others);
  if (!batch.length) {
    // Nothing new, and nothing read, look the same.
    if (sales.lack) throw new Halt(sales.lack);
    const days = `${range.start}~${range.end}`;
    const message = held
      ? `${days} 정산분 중 새로 등록할 판매가 없어요 (다운로드로 받은 ${held}건은 뺐어요).`
      : `${days} 정산분 중 새로 등록할 판매가 없어요.`;
    noteLast({ at: now(), why, ok: true, n: 0, message });
    tell('done', message);
    return { ok: true as const, n: 0, message, skipManual: held };
  }

  const { path, n } = writeBook(batch);
  tell('open', `판매 ${n}건을 파일에 담았어요. 홈택스를 여는 중…`, n);
  const page = await openSite(services.app);
  if (!(await waitScreen(page, askLogin))) throw new Halt(page.alive ? TOO_LATE : WINDOW_CLOSED);

  tell('verify', VERIFYING);
  keepPending(batch, path, n, left || sales.note ? '' : range.end);
  const attached = await attachAndVerify(page, path);
  const ready = `판매 ${n}건을 올리고 검증했어요. 홈택스 창에서 [일괄발급]을 눌러 주세요.`;
  const notes = [theOthers(), sales.note].filter(Boolean);
  // A path would run into the next sentence.
  const message = attached.ok ? joined(ready, ...notes) : [attached.message, ...notes].join(' · ');
  noteLast({ at: now(), why, ok: attached.ok, n, message });
  if (page.alive) await page.reveal().catch(() => {});
  notify(attached.ok ? '현금영수증 일괄발급 준비 완료' : '현금영수증 파일을 확인해 주세요', message);
  tell('wait_issue', message, n);
  if (!attached.ok) return { ...refuse(message), pending: true as const };
  void watch(page, path, n);
  return { ok: true as const, n, message, skipManual: held };
};

const NOT_BY_ITSELF = '현금영수증 예약 등록을 못 했어요';

/** Why no run can begin now, in words for the user. */
const hindrance = (): string => {
  if (services.app.packaged && !isOpenAt(today())) return SITE_CLOSED;
  return publicState().loggedIn ? '' : LOGIN_FIRST;
};

export const run = async (why: Why, asked: Range | null) => {
  if (isBusy) return refuse(BUSY);
  const isScheduled = why === 'schedule';
  const refusal = hindrance();
  if (refusal) {
    if (isScheduled) notify(NOT_BY_ITSELF, refusal);
    return refuse(refusal);
  }
  isBusy = true;
  try {
    const waiting = load().pending?.keys.length ?? 0;
    if (waiting) {
      const message = `홈택스에서 [일괄발급]을 기다리는 판매가 ${waiting}건 있어요. 먼저 [발급 완료]나 [대기 취소]를 눌러 주세요.`;
      if (isScheduled) notify(NOT_BY_ITSELF, message);
      tell('pending', message, waiting);
      return { ...refuse(message), pending: true as const };
    }
    report(true);
    return await register(why, asked);
  } catch (error) {
    const isForUser = error instanceof Halt || error instanceof ServerError;
    if (!isForUser) console.error('[hometax]', error);
    const message = isForUser ? error.message.slice(0, 200) : FAILED;
    noteLast({ at: now(), why, ok: false, n: 0, message });
    tell('error', message);
    if (isScheduled) notify(NOT_BY_ITSELF, message);
    return refuse(message);
  } finally {
    isBusy = false;
  }
};

// ---- after the user's press -----------------------------------------------------------------------------

const WATCH_MS = 30 * 60_000;
const WATCH_LOOK_MS = 15_000;

/** Until the site lists the file's receipts as issued, or the user has settled the matter himself. */
const watch = async (page: Page, path: string, n: number) => {
  const { name } = parse(path);
  try {
    for (const end = uptime() + WATCH_MS; page.alive && uptime() < end; await sleep(WATCH_LOOK_MS)) {
      if (load().pending?.file !== path) return;
      const issued = issuedIn((await readLine(page, name)) ?? []);
      if (!issued) continue;
      const { count } = issued;
      if (count !== n) {
        const told = `홈택스의 발급 건수(${count ?? '?'})가 만든 건수(${n})와 달라요. 홈택스에서 확인한 뒤 [발급 완료]나 [대기 취소]를 눌러 주세요.`;
        return tell('check', told, n);
      }
      markIssued();
      tell('done', joined(`현금영수증 ${n}건이 발급됐어요.`, theOthers()), n);
      return notify('현금영수증 발급 확인', joined(`${n}건 발급이 확인됐어요.`, theOthers()));
    }
  } catch (error) {
    if (error instanceof Halt) tell('error', error.message);
    else console.error('[hometax]', error);
  }
};

/** The batch is settled one way or the other. */
const settle = (
  change: (record: HometaxRecord, keys: string[]) => HometaxRecord,
  tellOf: (n: number) => string,
) => {
  const record = load();
  const keys = record.pending?.keys ?? [];
  if (!keys.length) return refuse(NOTHING_PENDING);
  const last = record.last && { ...record.last, ok: true, message: tellOf(keys.length) };
  save({ ...change(record, keys), pending: null, last });
  return { ...view(), n: keys.length };
};

const noted = (keys: string[]) => Object.fromEntries(keys.map(key => [key, dayOf(today())]));

const withIssued = (record: HometaxRecord, keys: string[]): HometaxRecord => {
  const done = noted(keys);
  const manual = Object.entries(record.manual ?? {}).filter(([key]) => !Object.hasOwn(done, key));
  return {
    ...record,
    issued: { ...record.issued, ...done },
    manual: Object.fromEntries(manual),
    dueFrom: dueAfter(record),
  };
};
export const markIssued = () => {
  const answer = settle(withIssued, n => joined(`판매 ${n}건을 발급 완료로 기록했어요.`, theOthers()));
  return answer.ok ? { ...answer, left } : answer;
};

/** Not while the file is on its way: the site would have it all the same. */
export const cancelPending = () =>
  isBusy
    ? refuse(BUSY)
    : settle(
        record => record,
        n => `판매 ${n}건을 발급 대기에서 뺐어요. 다음 등록 때 다시 들어가요.`,
      );

/** Those that have their receipt, perhaps have it at the tax site, or went into a file for the user. */
export const withReceipt = (keys: string[]): string[] => {
  try {
    const { issued = {}, manual = {}, pending } = load();
    const waiting = new Set(pending?.keys);
    return keys.filter(key => Object.hasOwn(issued, key) || Object.hasOwn(manual, key) || waiting.has(key));
  } catch (error) {
    if (error instanceof Halt) return [];
    throw error;
  }
};

/** These went into a file that the user issues himself. False: it could not be kept. */
export const noteManual = (keys: string[]): boolean => {
  try {
    const record = load();
    const others = keys.filter(key => !Object.hasOwn(record.issued ?? {}, key));
    if (others.length) save({ ...record, manual: { ...record.manual, ...noted(others) } });
    return true;
  } catch (error) {
    if (error instanceof Halt) return false;
    throw error;
  }
};
