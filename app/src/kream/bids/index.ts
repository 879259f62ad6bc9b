/** The user's sell bids: the last list that was read, and the one reading or deletion that may go on at a time. */
import type { BidDeletion, BidProgress, BidRow, BidsLoaded } from '../../../contract/page.ts';
import { currentUser } from '../../core/account-change.ts';
import { uptime } from '../../core/clock.ts';
import { forgetPlaced } from '../asks/placed.ts';
import { list as watched } from '../price/rows.ts';
import { runSwitch } from '../run-switch.ts';
import { NO_WINDOW, openWork } from '../work-window.ts';
import { readList } from './bid-list.ts';
import { type DeletionOptions, runDeletion, validIds } from './deletion.ts';

const BUSY = '판매 입찰을 조회하거나 지우는 중이에요. 끝난 뒤에 다시 해 주세요.';
const NOTHING = '지울 입찰이 없어요.';

const control = runSwitch();
let last: BidRow[] = [];
let canPause = true;

export const { stop } = control;
export const isBusy = () => control.busy;
export const isPaused = () => control.paused;
export const rows = () => last;
export const forgetRows = () => {
  last = [];
};
export const pause = (on: boolean) => (canPause ? control.pause(on) : { ok: false as const });

type Refused = { ok: false; message: string };

/** Takes the tool for the job and gives it back on every way out. */
const alone = async <T>(job: () => Promise<T>): Promise<T | Refused> => {
  if (!control.begin()) return { ok: false, message: BUSY };
  try {
    return await job();
  } catch (error) {
    console.error('[kbids]', error);
    return { ok: false, message: NO_WINDOW };
  } finally {
    control.end();
  }
};

export const loadList = (onProgress: (progress: BidProgress) => void = () => {}) =>
  alone(async (): Promise<BidsLoaded | Refused> => {
    const started = uptime();
    const isHere = currentUser();
    const win = await openWork();
    const onCount = (count: number, want: number | null) => onProgress({ phase: 'load', count, want });
    const list = await readList(win, onCount, control.isStopped).finally(win.close);
    if ('error' in list) return { ok: false, message: list.error };
    if (isHere()) last = list.rows;
    return { ok: true, ...list, ms: uptime() - started };
  });

export const deleteBids = async (
  ids: readonly string[],
  options: DeletionOptions = {},
): Promise<BidDeletion | Refused> => {
  const valid = validIds(ids);
  if (!control.busy && !valid.length) return { ok: false, message: NOTHING };
  return alone(async () => {
    canPause = !options.isUnseen;
    const result = await runDeletion(valid, options, control).finally(() => {
      canPause = true;
    });
    const [gone, deleted] = [new Set(result.gone), new Set(result.deleted)];
    // The price watch has read their own pages.
    const named = last.map(bid => ({ ...bid, model: watched.get(bid.id)?.model || bid.model }));
    last = last.filter(({ id }) => !gone.has(id));
    forgetPlaced(
      named.filter(({ id }) => deleted.has(id)),
      last,
    );
    return result;
  });
};
