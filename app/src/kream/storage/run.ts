/**
 * Asks for room in KREAM's storage for hours, one application after the other, until each has got it. A run works for
 * one account; only one goes on at a time.
 */

import type { View } from '../../../../shell/types.ts';
import { change } from '../../../contract/change.ts';
import {
  type AccountMode,
  refuse,
  type StorageItem,
  type StorageRest,
  type StorageRow,
  type StorageRun,
  type StorageTry,
} from '../../../contract/page.ts';
import type { StoragePolicy } from '../../../contract/server.ts';
import { now, sleep, uptime } from '../../core/clock.ts';
import { PARTNER } from '../marks/every-page.ts';
import { START } from '../marks/partner-storage.ts';
import { runSwitch } from '../run-switch.ts';
import { load, NO_WINDOW, OVERLOADED, openWork, type WorkWindow, withoutPictures } from '../work-window.ts';
import { type Attempt, haltFirst, type Judge, none, type Outcome, UNSURE } from './attempt.ts';
import { tryPartner } from './partner.ts';
import { tryPersonal } from './personal.ts';

const BUSY = '이미 보관신청 중이에요.';
const NOTHING = '신청할 항목이 없어요.';
const NO_VERDICT = '서버에 판정을 묻지 못했어요 — 잠시 뒤 다시 시도해요.';
const PASSED = '1차 신청이 통과됐어요. 보증금을 결제하는 중이에요.';
const NO_CARD = 'KREAM에 결제 카드를 등록한 뒤 사용해 주세요.';
const HALTED = '보관신청을 계속할 수 없어 멈췄어요.';
const RESTS = 'KREAM이 잠시 응답하지 않아 10분쯤 쉬었다가 이어서 신청해요.';
const tooLong = (hours: number) => `${hours}시간이 지나 보관신청을 멈췄어요.`;
const tooMany = (times: number) => `KREAM이 요청을 ${times}번 연달아 제한해서 멈췄어요.`;

const POLICY: StoragePolicy = { gap_min: 9, gap_max: 11, error_wait: 60, rate_stop: 3, max_hours: 12 };
/** Only a number above 0 says anything: without a pause between the tries KREAM blocks the account. */
const policyOf = (given?: Partial<StoragePolicy> | null): StoragePolicy => {
  const said = Object.entries(given ?? {}).filter(([, value]) => Number.isFinite(value) && value > 0);
  return { ...POLICY, ...Object.fromEntries(said) };
};

const HOUR_MS = 3_600_000;
const SECOND_MS = 1000;
const IDLE_MS = 500;
const STEP_MS = 200;
const ERROR_LENGTH = 80;
/** So long an overloaded KREAM is left alone, until so many tries in a row have met nothing else. */
const OVERLOAD_MS = 600_000;
const MOST_OVERLOADS = 3;
const TOO_MANY = 429;
const HOME = '/my/inventory?tab=requested';
const MOVING = ['*.gif', '*.gif?*'];

type Wanted = Pick<StorageRow, 'key' | 'pid' | 'size' | 'qty' | 'stage' | 'tries'>;

interface Item extends Wanted {
  /** For the user; the run itself goes by `restsUntil`. */
  nextAt: number;
  restsUntil: number;
  inHand: boolean;
  /** The last press may have happened, and nobody has said yet what came of it. */
  isPressed: boolean;
  final: StorageRun['items'][number]['final'];
}

export interface RunOptions {
  seller: AccountMode;
  view?: View | null;
  policy?: Partial<StoragePolicy>;
  judge: Judge;
  onProgress?: (progress: StorageTry | StorageItem | StorageRest) => void;
  /** Keeps, before the last press, that it comes. */
  onPress?: (key: string) => void;
  onNote?: (note: object) => void;
  /** Every try stops before it pays. */
  dry?: boolean;
  /** The user has said stop before it could begin. */
  isStopped?: boolean;
}

const control = runSwitch();
export const { pause } = control;

let stops = 0;
export const stop = () => {
  stops += 1;
  return control.stop();
};
/** From now on tells whether somebody has said stop. */
export const hearStop = () => {
  const before = stops;
  return () => stops !== before;
};

export const isBusy = () => control.busy;
export const isPaused = () => control.paused;

/** Those of the last run stay, so that a late order or removal does no harm. */
let items: Item[] = [];
/** The one that was tried last. */
let last = -1;

const isPending = ({ final }: Item) => final === '';

export const drop = (key: string) => {
  for (const item of items) if (item.key === key && isPending(item)) item.final = 'dropped';
};

/** The next try begins at the top of the new order. */
export const order = (keys: readonly string[]) => {
  const places = new Map(keys.map((key, at) => [key, at]));
  const placeOf = ({ key }: Item) => places.get(key) ?? keys.length;
  items.sort((a, b) => placeOf(a) - placeOf(b));
  last = -1;
};

const next = (): Item | undefined => {
  const isDue = (item: Item) => isPending(item) && !item.inHand && item.restsUntil <= uptime();
  const at = [...items.keys()].map(step => (last + 1 + step) % items.length).find(at => isDue(items[at]!));
  if (at !== undefined) last = at;
  return at === undefined ? undefined : items[at];
};

const isWanted = ({ key, pid, size, qty }: Wanted) =>
  Boolean(key && size) && /^\d{1,12}$/.test(pid) && Number.isInteger(qty) && qty >= 1;

export const run = async (
  rows: readonly Wanted[],
  options: RunOptions,
): Promise<({ ok: true } & StorageRun) | ReturnType<typeof refuse>> => {
  const wanted = rows.filter(isWanted);
  if (control.busy) return refuse(BUSY);
  if (!wanted.length || !control.begin()) return refuse(NOTHING);
  items = wanted.map(({ key, pid, size, qty, stage, tries }) => ({
    key,
    pid,
    size,
    qty,
    stage,
    tries: tries || 0,
    nextAt: 0,
    restsUntil: 0,
    inHand: false,
    isPressed: false,
    final: '',
  }));
  last = -1;
  if (options.isStopped) control.stop();
  try {
    return { ok: true, ...(await tryAll(options)) };
  } catch (error) {
    console.error('[kstore]', error);
    return refuse(NO_WINDOW);
  } finally {
    control.end();
  }
};

const tryAll = async (options: RunOptions): Promise<StorageRun> => {
  const { seller, onProgress = () => {}, onPress = () => {}, onNote = () => {}, dry = false } = options;
  const policy = policyOf(options.policy);
  const started = uptime();
  const isPartner = seller === 'partner';
  let stopReason = '';
  let limited = 0;
  let overloads = 0;
  let restsUntil = 0;
  let win: WorkWindow | null = null;

  /** The first reason stays. */
  const halt = (reason: string) => {
    if (!control.stopped) stopReason = reason;
    control.stop();
  };
  const leaveAlone = () => {
    restsUntil = uptime() + OVERLOAD_MS;
    onProgress({ phase: 'rest', message: RESTS });
  };
  const countOf = (final: Item['final']) => items.filter(item => item.final === final).length;

  /** A page that is gone in the middle of the night is no reason to give up. */
  const workWindow = async () => {
    if (win?.page.alive) return win;
    win = await openWork(win ? null : options.view);
    await withoutPictures(win, MOVING);
    await load(win, isPartner ? PARTNER + START : HOME);
    const reason = await haltFirst(win);
    if (reason === OVERLOADED) leaveAlone();
    else if (reason) halt(reason);
    return win;
  };

  /** That KREAM was asked too often its answer says itself. */
  const judge: Judge = async (step, texts, status) => {
    const verdict = await options.judge(step, texts, status).catch(() => null);
    return verdict?.kind ? verdict : { kind: status === TOO_MANY ? 'rate' : 'none', message: NO_VERDICT };
  };

  const report = (item: Item, { kind, message }: Pick<Outcome, 'kind' | 'message'>) => {
    const { key, stage, final, tries, nextAt } = item;
    onProgress({
      phase: 'item',
      key,
      stage,
      kind,
      message,
      tries,
      nextAt,
      status: final || (stage === 'passed' ? 'passed' : 'wait'),
      ms: uptime() - started,
      left: items.filter(isPending).length,
      done: countOf('done'),
    });
  };

  const attemptOf = (item: Item, win: WorkWindow): Attempt => {
    const { key, pid, size, qty } = item;
    return {
      win,
      judge,
      dry,
      goods: { pid, size, qty },
      isOver: () => control.stopped || item.final === 'dropped',
      passed: () => {
        item.stage = 'passed';
        report(item, { kind: 'passed', message: PASSED });
      },
      pressing: () => {
        onPress(key);
        item.isPressed = true;
      },
      note: (at, data) =>
        onNote({ t: new Date(now()).toISOString(), pid, size, qty, stage: item.stage, at, data }),
    };
  };

  const attempt = async (item: Item, win: WorkWindow): Promise<Outcome> => {
    item.stage = 'first';
    item.isPressed = false;
    try {
      const outcome = await (isPartner ? tryPartner : tryPersonal)(attemptOf(item, win));
      overloads = outcome.message === OVERLOADED ? overloads + 1 : 0;
      return overloads && overloads < MOST_OVERLOADS ? { kind: 'rest', message: RESTS } : outcome;
    } catch (error) {
      console.error('[kstore]', error);
      // Whatever broke after the press, the deposit may be paid.
      return item.isPressed ? UNSURE : none((error as Error).message.slice(0, ERROR_LENGTH));
    }
  };

  const settle = (item: Item, { kind, message, wait, halt: reason }: Outcome) => {
    if (kind === 'done' || kind === 'unsure') item.final = kind;
    if (kind === 'nosize' || kind === 'nocard') item.final = 'fail';
    if (kind === 'nocard') halt(message || NO_CARD);
    if (kind === 'login' || kind === 'stop') halt(message || HALTED);
    if (kind === 'error' || kind === 'rate' || kind === 'busy') {
      const ms = (wait || policy.error_wait) * SECOND_MS;
      if (isPending(item)) change(item, { nextAt: now() + ms, restsUntil: uptime() + ms });
      if (kind === 'rate') restsUntil = uptime() + ms;
    }
    if (reason) halt(reason);
    if (kind === 'rate') limited += 1;
    else if (kind !== 'busy') limited = 0;
    // The first one doesn't count: the rest that it names may have been too short.
    if (limited > policy.rate_stop) halt(tooMany(limited));
  };

  const keepGap = async () => {
    const { gap_min, gap_max } = policy;
    const end = uptime() + (gap_min + Math.random() * Math.max(0, gap_max - gap_min)) * SECOND_MS;
    while (uptime() < end && !control.stopped) await sleep(Math.min(STEP_MS, end - uptime()));
  };

  try {
    if (!control.stopped) await workWindow();
    while (!control.stopped && items.some(isPending)) {
      if (uptime() - started > policy.max_hours * HOUR_MS) halt(tooLong(policy.max_hours));
      await control.whilePaused();
      const item = control.stopped || uptime() < restsUntil ? undefined : next();
      if (!item) {
        await sleep(control.stopped ? 0 : IDLE_MS);
        continue;
      }
      const win = await workWindow();
      if (control.stopped) break;
      if (uptime() < restsUntil) continue;
      item.inHand = true;
      item.tries += 1;
      onProgress({ phase: 'try', key: item.key, stage: item.stage, tries: item.tries });
      const outcome = await attempt(item, win);
      item.inHand = false;
      settle(item, outcome);
      report(item, outcome);
      // Others that came right behind a request that was one too many would soon end the run.
      const { kind, isUnanswered } = outcome;
      const isTooBusy = isUnanswered || kind === 'rest' || (kind === 'rate' && limited > 1);
      if (isTooBusy && !control.stopped && items.some(isPending)) leaveAlone();
      await keepGap();
    }
  } finally {
    (win as WorkWindow | null)?.close();
  }

  const left = items.filter(isPending).length;
  const result: StorageRun = {
    done: countOf('done'),
    unsure: countOf('unsure'),
    fail: countOf('fail'),
    left,
    stopped: control.stopped && left > 0,
    stopReason,
    ms: uptime() - started,
    items: items.map(({ key, stage, final, tries }) => ({ key, stage, final, tries })),
  };
  const { items: _, stopReason: __, ...counts } = result;
  console.log('[kstore]', seller, JSON.stringify(counts));
  return result;
};
