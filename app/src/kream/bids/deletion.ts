/**
 * Deletes many sell bids, several windows at a time. What failed is tried once more; afterwards KREAM's own list shows
 * whether they are really gone.
 */
import type { View } from '../../../../shell/types.ts';
import type { BidDeletion, BidProgress } from '../../../contract/page.ts';
import { sleep, uptime } from '../../core/clock.ts';
import { PATH } from '../marks/selling-list.ts';
import { perMinute, type RunSwitch } from '../run-switch.ts';
import { guard, load, MAX_WORKERS, NO_WINDOW, openWork } from '../work-window.ts';
import { readList } from './bid-list.ts';
import { type Deletion, deleteBid, type Road } from './bid-page.ts';

const MAX_PER_MIN = 300;
const WORKERS = 3;
const START_GAP_MS = 400;
const VERIFICATIONS = 2;
const ERROR_LENGTH = 80;

const STILL_THERE = '지운 뒤 확인해 보니 KREAM에 아직 남아 있어요.';
const NOT_SEEN = '지워졌는지 확인하지 못했어요.';

const turn = perMinute(MAX_PER_MIN);

export interface DeletionOptions {
  workers?: number;
  onProgress?: (progress: BidProgress) => void;
  /** No screen of this tool shows it: after a pause nobody could let it go on. */
  isUnseen?: true;
  /** The page in which the user watches the first window. */
  view?: () => View | null;
}

type Result = Exclude<Deletion, { status: 'stop' }>;

export const validIds = (ids: readonly string[]) => [
  ...new Set(ids.map(String).filter(id => /^\d{5,12}$/.test(id))),
];

const workersOf = (wanted: number | undefined) =>
  Math.min(MAX_WORKERS, Math.max(1, Math.floor(wanted || WORKERS)));

/** The caller has taken the switch for this run and lets it go afterwards. */
export const runDeletion = async (
  ids: string[],
  { workers, onProgress = () => {}, view }: DeletionOptions,
  control: RunSwitch,
): Promise<BidDeletion> => {
  const started = uptime();
  const results = new Map<string, Result>();
  const road: Road = { glides: true, misses: 0 };
  let verified = false;

  const countOf = (...statuses: Result['status'][]) =>
    [...results.values()].filter(({ status }) => statuses.includes(status)).length;

  const settle = (id: string, result: Result) => {
    results.set(id, result);
    const { status, reason } = result;
    onProgress({
      phase: 'delete',
      total: ids.length,
      done: results.size,
      ok: countOf('ok', 'unsure'),
      skip: countOf('skip'),
      fail: countOf('fail'),
      last: { id, status: status === 'unsure' ? 'ok' : status, reason },
      ms: uptime() - started,
    });
  };

  const work = async (queue: string[], place: number) => {
    await sleep(place * START_GAP_MS);
    if (control.stopped || !queue.length) return;
    const win = await openWork(place ? null : view?.());
    try {
      await load(win, PATH);
      const reason = await guard(win);
      if (reason) return control.halt(reason);
      while (!control.stopped && queue.length && win.page.alive) {
        await control.whilePaused();
        await turn(control.isStopped);
        const id = control.stopped ? undefined : queue.shift();
        if (!id) return;
        const result = await deleteBid(win, id, road, control.isStopped).catch(
          (error: Error): Result => ({ status: 'fail', reason: error.message.slice(0, ERROR_LENGTH) }),
        );
        if (result.status !== 'stop') settle(id, result);
        else {
          queue.unshift(id);
          return control.halt(result.reason);
        }
      }
    } finally {
      win.close();
    }
  };
  /** A window that doesn't open, or breaks down, leaves its share to the others, and the last one to new ones. */
  const pass = async (queue: string[], windows: number) => {
    for (let before = Number.POSITIVE_INFINITY; queue.length && queue.length < before; ) {
      before = queue.length;
      await Promise.allSettled(Array.from({ length: windows }, (_, place) => work(queue, place)));
      if (control.stopped) return;
    }
    if (queue.length) control.halt(NO_WINDOW);
  };

  const retry = async (failed: string[]) => {
    for (const id of failed) results.delete(id);
    onProgress({ phase: 'retry', count: failed.length });
    road.glides = false;
    await pass([...failed], 1);
  };

  /** What KREAM still lists was not deleted. A list that was cut short proves nothing about the others. */
  const verify = async (): Promise<string[] | null> => {
    onProgress({ phase: 'verify' });
    const win = await openWork(view?.()).catch(() => null);
    const list = win && (await readList(win, undefined, control.isStopped).finally(win.close));
    if (!list || 'error' in list) return null;
    const there = new Set(list.rows.map(({ id }) => id));
    const kept: string[] = [];
    for (const [id, { status }] of results) {
      if (status === 'fail') continue;
      // Also one whose page no longer looked like a bid's.
      if (there.has(id)) {
        kept.push(id);
        results.set(id, { status: 'fail', reason: STILL_THERE });
      } else if (!list.partial && status !== 'skip') results.set(id, { status: 'ok', reason: '' });
    }
    verified = !list.partial;
    return kept;
  };

  await pass([...ids], Math.min(workersOf(workers), ids.length));
  const failed = ids.filter(id => results.get(id)?.status === 'fail');
  if (failed.length && !control.stopped) await retry(failed);
  for (let round = 1; round <= VERIFICATIONS && !control.stopped; round++) {
    const kept = await verify();
    if (!kept?.length || round === VERIFICATIONS || control.stopped) break;
    await retry(kept);
  }
  for (const [id, { status }] of results) {
    if (status === 'unsure') results.set(id, { status: 'fail', reason: NOT_SEEN });
  }

  const idsOf = (...statuses: Result['status'][]) =>
    [...results].filter(([, { status }]) => statuses.includes(status)).map(([id]) => id);
  const result: BidDeletion = {
    ok: countOf('ok'),
    total: ids.length,
    skip: countOf('skip'),
    fail: countOf('fail'),
    fails: idsOf('fail').map(id => ({ id, reason: results.get(id)!.reason })),
    notDone: ids.filter(id => !results.has(id)),
    gone: idsOf('ok', 'skip'),
    deleted: idsOf('ok'),
    verified,
    stopped: control.stopped,
    stopReason: control.stopReason,
    ms: uptime() - started,
  };
  const { fails, gone, deleted, notDone, stopReason: _, ...counts } = result;
  console.log('[kbids]', JSON.stringify({ ...counts, notDone: notDone.length, routerMiss: road.misses }));
  return result;
};
