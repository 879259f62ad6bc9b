/**
 * What waits for a market's window. One job at a time drives it; jobs keep a distance from each other, and only so many
 * may begin in a minute, as if a patient person were at the keyboard.
 */
import { after, sleep, uptime } from '../core/clock.ts';
import { type Diag, speedLog } from './records.ts';
import { closeWhenIdle, isCooling, letGo, recycleIfHeavy, slots, type WorkKind } from './slots.ts';

export interface JobOptions {
  /** A user waits for the answer, perhaps only since he has joined a lookup of the background. */
  urgent?: boolean | (() => boolean);
  /** Work in the background. */
  low?: boolean;
  /** Its name in the speed log; without one it isn't written there. */
  label?: string;
}

export interface Job extends JobOptions {
  fn: () => Promise<unknown>;
  resolve: (result: unknown) => void;
  reject: (error: unknown) => void;
  at: number;
}

export interface Blocked {
  error: 'blocked';
  reason: string;
}

/** From the end of one job to the start of the next, and starts in any minute. */
export const GAP_MS: Record<WorkKind, number> = {
  kream: 1200,
  poizon: 1200,
  ktrade: 1200,
  ptrade: 1200,
  check: 800,
};
const MAX_PER_MIN: Record<WorkKind, number> = { kream: 20, poizon: 20, ktrade: 20, ptrade: 20, check: 30 };
const MINUTE = 60_000;
const RESTING: Blocked = { error: 'blocked', reason: '접근이 막혀 잠시 쉬고 있어요' };
const STEPS = 20;

const isUrgent = ({ urgent }: JobOptions) => (typeof urgent === 'function' ? urgent() : Boolean(urgent));
const rank = (job: JobOptions): number => (isUrgent(job) ? 0 : job.low ? 2 : 1);

/** The most urgent job by now, of equal ones the first. */
const takeNext = (q: Job[]): Job => {
  const ranks = q.map(rank);
  return q.splice(ranks.indexOf(Math.min(...ranks)), 1)[0]!;
};

/** Queues a job. It answers `blocked` unseen while its market rests. */
export const enqueue = <T>(
  kind: WorkKind,
  fn: () => Promise<T>,
  options: JobOptions = {},
): Promise<T | Blocked> =>
  new Promise((done, reject) => {
    slots[kind].q.push({ ...options, fn, resolve: done as Job['resolve'], reject, at: uptime() });
    pump(kind);
  });

const pump = async (kind: WorkKind) => {
  const slot = slots[kind];
  if (slot.busy) return;
  slot.busy = true;
  while (slot.q.length) {
    if (!isCooling(kind)) await untilFree(kind);
    const job = takeNext(slot.q);
    // Another window of the market may have been blocked meanwhile.
    if (isCooling(kind)) job.resolve(RESTING);
    else await run(kind, job);
  }
  slot.busy = false;
  if (kind === 'check') closeWhenIdle();
};

const untilFree = async (kind: WorkKind) => {
  const slot = slots[kind];
  await sleep(slot.last + GAP_MS[kind] - uptime());
  slot.hits = slot.hits.filter(at => uptime() - at < MINUTE);
  const [oldest = 0] = slot.hits;
  if (slot.hits.length >= MAX_PER_MIN[kind]) await sleep(MINUTE - (uptime() - oldest) + 50);
};

/** Far longer than any job takes. */
const ENDLESS_MS = 600_000;

/** A job that never ends must not keep the others waiting: it loses its window, and they get a fresh one. */
const endOf = (kind: WorkKind, fn: Job['fn']) =>
  new Promise((done, fail) => {
    const job = async () => fn();
    const stop = after(ENDLESS_MS, () => {
      letGo(kind);
      fail(new Error(`a job in the ${kind} window had no end`));
    });
    job().then(done, fail).finally(stop);
  });

interface Told {
  ok?: unknown;
  error?: unknown;
  diag?: Partial<Diag>;
}

const run = async (kind: WorkKind, { fn, resolve, reject, ...job }: Job) => {
  slots[kind].hits.push(uptime());
  await endOf(kind, () => recycleIfHeavy(kind)).catch(() => {});
  // Whatever the job does, its window will no longer show what the last one left.
  slots[kind].lastModel = '';
  const started = uptime();
  const urgent = isUrgent(job);
  let result: Told = {};
  let settle: () => void;
  try {
    const answer = await endOf(kind, fn);
    result = (answer ?? {}) as Told;
    settle = () => resolve(answer);
  } catch (error) {
    settle = () => reject(error);
  }
  slots[kind].last = uptime();
  if (job.label) {
    const { ok, error, diag } = result;
    speedLog({
      kind,
      op: job.label,
      urgent,
      wait: started - job.at,
      run: uptime() - started,
      ok: ok === true,
      ...(typeof error === 'string' && { err: error }),
      ...(Array.isArray(diag?.steps) && { steps: diag.steps.slice(0, STEPS) }),
    });
  }
  settle();
};
