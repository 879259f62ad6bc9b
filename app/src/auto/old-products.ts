/** What becomes of a product on a list page that was judged before. */
import type { AutoItem, AutoItemStatus, Market } from '../../contract/page.ts';
import { ago } from '../core/clock.ts';
import type { MemoEntry } from './parts.ts';

const RECHECK_MS = 24 * 60 * 60_000;
/** Markets rise, and models that none had come up there. */
const FAILURE_MS = 3 * RECHECK_MS;

/** Products without a way to profit are forgotten as items, but not as verdicts. */
const BY_MARKETS: (AutoItemStatus | '')[] = ['fail1', 'fail2'];
const BEFORE_MARKETS: (AutoItemStatus | '')[] = ['no_model', 'skip'];

export interface OldProduct {
  memo: MemoEntry | undefined;
  item: AutoItem | undefined;
  /** On its card. */
  price: number | null;
  isQueued: boolean;
  /** Something of it could not be read again and again. */
  isResting: boolean;
  /** The markets that are asked now, and the user's settings. */
  asked: Market[];
  rules: string;
}

/**
 * `take`: like a new one. `changed`: its item begins again, for its price is another. `recheck`: only what it costs is
 * read. `queued`: it waits for that already.
 */
export type Fate = 'take' | 'changed' | 'recheck' | 'queued' | 'skip';

/** Whether it would fail now, too, as far as anybody can tell without a look. */
const stillFails = ({ t, j = t, n, s, a = [], r }: MemoEntry, { asked, rules }: OldProduct) => {
  const wasAsked = n === 1 || a.length > 0 || BY_MARKETS.includes(s);
  const hasAnswers = !wasAsked || asked.every(market => a.includes(market));
  return hasAnswers && r === rules && ago(j) < FAILURE_MS;
};

export const fateOf = (product: OldProduct): Fate => {
  const { memo, item, price, isQueued, isResting } = product;
  if (!memo) return 'take';
  const isOtherPrice = price && memo.p && price !== memo.p;
  if (memo.u && !isOtherPrice) return isResting ? 'skip' : 'take';
  const hasFailed = memo.n === 1 || [...BY_MARKETS, ...BEFORE_MARKETS].includes(memo.s);
  if (hasFailed ? !stillFails(memo, product) : !item) return 'take';
  if (memo.n) return 'skip';
  if (isOtherPrice) {
    if (!item) return 'take';
    return isQueued ? 'queued' : 'changed';
  }
  const canRecheck = item?.ln?.b === 1 && !item.lite && !isQueued;
  return ago(memo.t) >= RECHECK_MS && canRecheck ? 'recheck' : 'skip';
};
