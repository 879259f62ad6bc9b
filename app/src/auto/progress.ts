/** How far a product has come on its way through the lanes. */
import type { AutoCount, AutoItem, AutoItemStatus, LaneOutcome, Market } from '../../contract/page.ts';
import { recipeOf, srcOf } from './malls.ts';
import { type AutoJob, MARKETS } from './parts.ts';

/** Its head read has ended its way. */
export const isStopped = ({ status }: AutoItem) =>
  status === 'error' || status === 'no_model' || status === 'skip';

/** A page of its mall is still to be read. Benefits that can wait for a market don't count. */
export const needsSource = (item: AutoItem) =>
  !item.ln?.h || (!item.ln.b && !isStopped(item) && !item.benLater);

/** The same, and benefits that a market may want yet. */
export const needsMall = (item: AutoItem) => needsSource(item) || item.benLater === 1;

/** The market has answered, or won't. */
const hasEnded = (job: AutoJob, item: AutoItem, market: Market) =>
  Boolean(job.off[market] || item.ln?.[market]);

export const isWaitingFor = (item: AutoItem, market: Market) =>
  item.ln?.h === 1 && !isStopped(item) && !item.ln[market];

export const isThrough = (job: AutoJob, item: AutoItem) =>
  (item.ln?.h === 1 && isStopped(item)) ||
  (item.ln?.h === 1 && MARKETS.every(market => hasEnded(job, item, market)));

const COUNTS: Partial<Record<AutoItemStatus, AutoCount[]>> = {
  error: ['failed'],
  no_model: ['no_model'],
  pass1: ['stage1_pass', 'stage2_wait'],
  fail2: ['stage1_pass'],
  pass: ['stage1_pass', 'stage2_pass'],
};
/** As what the run counts it. */
export const countsOf = ({ status, notify }: Pick<AutoItem, 'status' | 'notify'>): AutoCount[] => [
  'checked',
  ...(COUNTS[status] ?? []),
  ...(status === 'pass' && notify ? (['notify'] as const) : []),
];

const UNFINISHED = ['wait', 'reading', 'stage1', 'stage2'];
/** It has no verdict yet. Where the server had no answer, its reading has only begun. */
export const isUnfinished = ({ status, ln }: AutoItem) =>
  UNFINISHED.includes(status) || (status === 'error' && ln !== undefined && !ln.h);

/** What could not be read is no verdict: the next round looks at the product again. */
export const isOpen = (item: AutoItem): boolean => {
  const { status, ln, notify } = item;
  const hasLane = (outcome: LaneOutcome) => MARKETS.some(market => ln?.[market] === outcome);
  if (status === 'error' || hasLane('fail')) return true;
  // Its list still sells it: perhaps the mall says so of all.
  if (status === 'skip') return ln?.gone === 1 && Boolean(item.card?.price);
  // What one market pays for may be sold out, and not what the other one would.
  if (status === 'pass') return !notify && (ln?.s === 0 || hasLane('sizes_fail'));
  // Pages of malls with recipes may have no price after benefits.
  const lacksPrice = hasLane('nobuy') && !recipeOf(srcOf(item));
  return status === 'pass1' && (hasLane('sizes_fail') || lacksPrice);
};
