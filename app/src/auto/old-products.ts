/** What becomes of a product on a list page that was judged before. */
import type { AutoItem, AutoItemStatus } from '../../contract/page.ts';
import { ago } from '../core/clock.ts';
import type { MemoEntry } from './parts.ts';

const RECHECK_MS = 24 * 60 * 60_000;
/** Models that no market had come up there at times. */
const UNLISTED_MS = 3 * RECHECK_MS;

/** Products without a way to profit are forgotten as items, but not as verdicts. */
const HOPELESS: (AutoItemStatus | '')[] = ['fail1', 'fail2', 'no_model', 'skip'];

export interface OldProduct {
  memo: MemoEntry | undefined;
  item: AutoItem | undefined;
  /** On its card. */
  price: number | null;
  isQueued: boolean;
  /** The run that goes on. */
  run: string;
}

/**
 * `take`: like a new one. `changed`: its item begins again, for its price is another. `recheck`: only what it costs is
 * read. `queued`: it waits for that already.
 */
export type Fate = 'take' | 'changed' | 'recheck' | 'queued' | 'skip';

export const fateOf = ({ memo, item, price, isQueued, run }: OldProduct): Fate => {
  if (!memo) return 'take';
  const age = ago(memo.t);
  if (memo.n) return age < UNLISTED_MS && (memo.run ?? run) === run ? 'skip' : 'take';
  if (!item && !HOPELESS.includes(memo.s)) return 'take';
  if (price && memo.p && price !== memo.p) {
    if (!item) return 'take';
    return isQueued ? 'queued' : 'changed';
  }
  const canRecheck = item?.ln?.b === 1 && !item.lite && !isQueued;
  return age >= RECHECK_MS && canRecheck ? 'recheck' : 'skip';
};
