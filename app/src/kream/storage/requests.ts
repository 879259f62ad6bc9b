/** What the page and the phone ask about storage applications: the queue, the run, what went through before. */
import {
  type AccountMode,
  refuse,
  type StorageItem,
  type StorageProgress,
  type StorageRest,
  type StorageRow,
  type StorageRun,
  type StorageSizes,
  type StorageTry,
  type StorageView,
} from '../../../contract/page.ts';
import {
  PATHS,
  type StorageCheck,
  type StorageDone,
  type StorageHistory,
  type StorageVerdict,
} from '../../../contract/server.ts';
import { currentUser, onUserLeft } from '../../core/account-change.ts';
import { keepAwake } from '../../core/awake.ts';
import { now } from '../../core/clock.ts';
import { embedHome, makeEmbed } from '../../core/embedded-views.ts';
import { hook } from '../../core/hooks.js';
import { handle, hasPage, push, str } from '../../core/requests.ts';
import { authed, authedSoon, publicState } from '../../core/server-client.ts';
import { applySlot } from '../../core/slots.ts';
import { read, write } from '../../core/store.ts';
import * as asks from '../asks/index.ts';
import * as bids from '../bids/index.ts';
import { LOGIN_FIRST } from '../words.ts';
import type { Judge } from './attempt.ts';
import * as lookup from './lookup.ts';
import * as queue from './queue.ts';
import { queueOf } from './queue.ts';
import { drop, hearStop, isBusy, isPaused, order as orderRun, pause, run, stop } from './run.ts';

const SAYS = {
  busy: '이미 보관신청 중이에요.',
  others: {
    partner: '입점 보관신청이 진행 중이에요. 끝난 뒤에 시작해 주세요.',
    personal: '개인 보관신청이 진행 중이에요. 끝난 뒤에 시작해 주세요.',
  },
  otherTool: '다른 KREAM 작업이 진행 중이에요. 끝난 뒤에 시작해 주세요.',
  nothing: '신청할 항목이 없어요.',
  allRefused: '서버 검사에서 모두 걸렸어요(상태 칸에 이유).',
  noSizes: '상품을 눌러 사이즈를 먼저 불러와 주세요.',
  noPicks: '보관할 사이즈의 수량을 정해 주세요.',
  full: '대기열에는 2,000건까지 넣을 수 있어요. [완료 항목 지우기]를 누르거나 줄을 지운 뒤 다시 넣어 주세요.',
  noDays: '기간을 골라 주세요.',
  noKeys: '지울 내역을 골라 주세요.',
};

interface Run {
  mode: AccountMode;
  queue: string;
  /** Its user is still here: nobody else hears of it. */
  isSeen: () => boolean;
}
/** The one that goes on. */
let running: Run | null = null;

export const view = (mode: AccountMode): StorageView => {
  const seen = running?.isSeen() ? running.mode : '';
  return {
    mode,
    rows: queue.list(queueOf(mode)),
    busy: seen === mode,
    paused: seen === mode && isPaused(),
    other: seen === mode ? '' : seen,
  };
};
const changed = (mode: AccountMode) => ({ ok: true as const, ...view(mode) });

// ---- for finding out what has changed at KREAM ------------------------------------------------------------

const NOTES = 'kstore-debug.json';
const MOST_NOTES = 60;

const note = (entry: object) => {
  const { list } = read<{ list?: unknown }>(NOTES, {});
  write(NOTES, { list: [...(Array.isArray(list) ? list : []), entry].slice(-MOST_NOTES) });
};

const noted = <T extends object>(answer: T | lookup.Failed, mode: AccountMode, at: 'search' | 'sizes') => {
  if (!('diag' in answer)) return answer;
  const { diag, ...rest } = answer;
  note({ t: new Date(now()).toISOString(), mode, at, data: diag });
  return rest;
};

// ---- the queue ------------------------------------------------------------------------------------------

/** What was looked up last, for each account: only its sizes can be added. */
const lookedUp = new Map<AccountMode, StorageSizes>();

export const search = async (text: string, mode: AccountMode) =>
  publicState().loggedIn ? noted(await lookup.search(text, mode), mode, 'search') : refuse(LOGIN_FIRST);

export const sizes = async (product: string, mode: AccountMode) => {
  const { ok, ...answer } = noted(await lookup.sizes(product.trim(), mode), mode, 'sizes');
  if (!ok || !('sizes' in answer)) return { ok: false as const, ...answer };
  lookedUp.set(mode, answer);
  return { ok: true as const, ...answer };
};

const MOST_PIECES = 999;
const PICTURE = /^https:\/\/[^\s"'<>]+$/;
const LETTERS = 36;

const CHANCES = LETTERS ** 4;

/** No two of them are the same: by its key a row is known to be paid. */
const newKeys = (mode: AccountMode, count: number) => {
  const start = (mode === 'partner' ? 'p' : 'k') + now().toString(LETTERS);
  const first = Math.floor(Math.random() * CHANCES);
  return Array.from(
    { length: count },
    (_, at) => start + ((first + at) % CHANCES).toString(LETTERS).padStart(4, '0'),
  );
};

interface Wanted {
  pid?: string;
  name?: string;
  style?: string;
  thumb?: string;
  picks?: { size: string; qty: number }[];
}

export const add = ({ pid, name, style, thumb = '', picks = [] }: Wanted, mode: AccountMode) => {
  const product = lookedUp.get(mode);
  if (!product || product.pid !== pid) return refuse(SAYS.noSizes);
  const wanted = picks
    .map(({ size, qty }) => ({ size: str(size, 40), qty }))
    .filter(
      ({ size, qty }) =>
        product.sizes.includes(size) && Number.isInteger(qty) && qty >= 1 && qty <= MOST_PIECES,
    );
  if (!wanted.length) return refuse(SAYS.noPicks);
  const keys = newKeys(mode, wanted.length);
  const rows = wanted.map(
    ({ size, qty }, at): StorageRow => ({
      key: keys[at]!,
      pid,
      name: str(name, 200) || str(product.name, 200),
      style: str(product.style, 40) || str(style, 40),
      thumb: PICTURE.test(thumb) ? thumb : '',
      size,
      qty,
      deposit: product.deposit,
      status: 'wait',
      stage: 'first',
      tries: 0,
      msg: '',
      code: '',
      at: new Date(now()).toISOString(),
      doneAt: '',
      nextAt: 0,
    }),
  );
  if (!queue.add(queueOf(mode), rows)) return refuse(SAYS.full);
  return { ...changed(mode), added: rows.length, dup: 0 };
};

export const remove = (keys: readonly string[], mode: AccountMode) => {
  const own = queueOf(mode);
  const runs = running?.queue === own;
  if (runs) for (const key of keys) drop(key);
  queue.remove(own, keys, runs);
  return changed(mode);
};

const clearDone = (mode: AccountMode) => {
  queue.clearDone(queueOf(mode));
  return changed(mode);
};

const order = (keys: readonly string[], mode: AccountMode) => {
  const own = queueOf(mode);
  queue.order(own, keys);
  if (running?.queue === own) orderRun(queue.list(own).map(({ key }) => key));
  return changed(mode);
};

// ---- the run --------------------------------------------------------------------------------------------

const tell = (progress: StorageProgress) => push('onKstore', progress);

/** What a page of KREAM's says about an application. */
export const judge: Judge = (stage, texts, status) =>
  authed<StorageVerdict>('POST', PATHS.storageVerdict, {
    stage,
    texts: texts
      .map(text => str(text, 300))
      .filter(Boolean)
      .slice(0, 40),
    status,
  });

/** Kept at the maker's server, for the user's own record. */
const record = (mode: AccountMode, { key, pid, style, name, size, qty, thumb }: StorageRow) => {
  const body: StorageDone = {
    key,
    pid,
    size,
    qty,
    thumb,
    seller: mode,
    model: style.slice(0, 60),
    name: name.slice(0, 200),
  };
  authed('POST', PATHS.storageHistory, body).catch(error => console.error('[kstore] history:', error));
};

const BACK_OFF = ['error', 'rate', 'busy'];
const FINAL = ['done', 'unsure', 'fail'] as const;

const statusAfter = ({ status, kind, stage }: StorageItem): StorageRow['status'] =>
  FINAL.find(final => final === status) ??
  (BACK_OFF.includes(kind) ? 'retry' : stage === 'passed' ? 'passed' : 'wait');

const follow = ({ mode, queue: own, isSeen }: Run, progress: StorageTry | StorageItem | StorageRest) => {
  if (progress.phase === 'rest') {
    if (isSeen()) tell({ ...progress, mode });
    return;
  }
  const { key, stage } = progress;
  if (progress.phase === 'try') {
    const row = queue.begin(own, key, stage);
    if (isSeen()) tell({ ...progress, mode, row });
    return;
  }
  const { tries, message, kind, nextAt, status } = progress;
  const isDone = status === 'done';
  const row = queue.settle(own, key, {
    stage,
    tries,
    nextAt,
    msg: message,
    code: kind,
    status: statusAfter(progress),
    ...(isDone && { doneAt: new Date(now()).toISOString() }),
  });
  // The record at the server would be that of whoever is logged in by now.
  if (!isSeen()) return;
  if (row && isDone) record(mode, row);
  tell({ ...progress, mode, row });
};

type Answer =
  ({ ok: true } & StorageRun & StorageView) | ({ ok: false; message: string } & Partial<StorageView>);

const whyNot = (mode: AccountMode) => {
  if (running && running.mode !== mode) return SAYS.others[running.mode];
  if (isBusy() || running) return SAYS.busy;
  return asks.isBusy() || bids.isBusy() ? SAYS.otherTool : '';
};

export const start = async (keys: readonly string[], mode: AccountMode): Promise<Answer> => {
  const reason = whyNot(mode);
  if (reason) return refuse(reason);
  const own: Run = { mode, queue: queueOf(mode), isSeen: currentUser() };
  const wanted = queue.startable(own.queue, keys);
  if (!wanted.length) return refuse(SAYS.nothing);
  // From now on his page lets him stop it.
  const hasStopped = hearStop();
  const check = await authedSoon<StorageCheck>('POST', PATHS.storageCheck, {
    rows: wanted.map(({ key, pid, size, qty }) => ({ key, pid, size, qty: String(qty) })),
  });
  const reasonNow = own.isSeen() ? whyNot(mode) : LOGIN_FIRST;
  if (reasonNow) return refuse(reasonNow);

  const errors = new Map(check.rows.flatMap(({ key, error }) => (error ? [[key, error]] : [])));
  // Some may have been removed while the server was looking.
  const rows = queue.prepare(own.queue, keys, errors);
  if (!rows.length) return { ...refuse(errors.size ? SAYS.allRefused : SAYS.nothing), ...view(mode) };

  running = own;
  try {
    const isStopped = hasStopped();
    if (!isStopped) tell({ phase: 'start', mode, total: rows.length, screens: 1 });
    const job = run(rows, {
      seller: mode,
      view: hasPage() ? makeEmbed('kstore')[0] : null,
      policy: check.policy,
      judge,
      onProgress: progress => follow(own, progress),
      onPress: key => queue.markPressed(own.queue, key),
      onNote: note,
      dry: hook('JW_KSTORE_DRY') === '1',
      isStopped,
    });
    applySlot();
    const result = await keepAwake(() => job);
    running = null;
    queue.endRun(own.queue);
    if (!own.isSeen()) {
      // Its user may have come back before its end.
      tell({ phase: 'rows', ...view(mode) });
      return refuse(LOGIN_FIRST);
    }
    const answer: Answer = { ...result, ...view(mode) };
    tell({ phase: 'done', mode, result: answer });
    return answer;
  } finally {
    running = null;
    embedHome('kstore');
    applySlot();
  }
};

/** What is being tried comes to its end; the queue waits for its owner's next login. */
const leave = () => {
  lookedUp.clear();
  if (running) stop();
};

const LOGIN: Record<AccountMode, string> = { personal: 'kream', partner: 'kreampartner' };
/** Between two tries the user may log in with another account: its deposits are not for these goods. */
export const leaveSite = (site: string) => {
  if (running && LOGIN[running.mode] === site) stop();
};

// ---- what went through ------------------------------------------------------------------------------------

const DAY = /^\d{4}-\d{2}-\d{2}$/;
const KEY = /^[A-Za-z0-9_-]{1,40}$/;

const history = async (start: string, end: string, seller: AccountMode) => {
  if (!DAY.test(start) || !DAY.test(end)) return refuse(SAYS.noDays);
  const query = new URLSearchParams({ start, end, seller });
  const { rows, qty, error } = await authedSoon<StorageHistory>('GET', `${PATHS.storageHistory}?${query}`);
  return { ok: !error, message: error ?? '', rows: rows ?? [], qty: qty ?? 0 };
};

const forgetHistory = async (given: readonly string[]) => {
  const keys = given.filter(key => KEY.test(key));
  if (!keys.length) return refuse(SAYS.noKeys);
  type Deleted = { deleted?: number; error?: string };
  const { deleted, error } = await authedSoon<Deleted>('POST', PATHS.storageHistoryDelete, { keys });
  return { ok: !error, message: error ?? '', deleted: deleted ?? 0 };
};

export const answerStorage = () => {
  onUserLeft(leave);
  handle('kstoreList', view);
  handle('kstoreSearch', search);
  handle('kstoreSizes', sizes);
  handle('kstoreAdd', add);
  handle('kstoreRemove', remove);
  handle('kstoreClearDone', clearDone);
  handle('kstoreOrder', order);
  handle('kstoreStart', (keys, _screens, mode) => start(keys, mode));
  handle('kstoreStop', stop);
  handle('kstorePause', pause);
  handle('kstoreHistory', history);
  handle('kstoreHistoryDel', forgetHistory);
};
