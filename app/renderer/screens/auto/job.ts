/** The job of auto sourcing as the page last heard of it. */
import {
  type AutoItem,
  type AutoItemStatus,
  type AutoPublicState,
  WITH_ROW,
} from '../../../contract/page.ts';
import { api } from '../../frame/state.ts';

export interface Held {
  job: AutoPublicState | null;
  /** By their numbers, as they came. */
  items: Map<string, AutoItem>;
  /** Only the products of this mall are shown. */
  mall: string | null;
  /** The product whose details the user has opened. Nobody's: those of the one that is being read. */
  pinned: string | null;
}

export const AUTO: Held = { job: null, items: new Map(), mall: null, pinned: null };

let loads = 0;
const late: (() => void)[] = [];

export async function loadJob(): Promise<void> {
  loads++;
  const [job, items] = await Promise.all([api.autoGet(), api.autoItems()]);
  AUTO.job = job;
  AUTO.items = new Map(items.map(item => [item.no, item]));
  if (--loads === 0) for (const take of late.splice(0)) take();
}

/** Whether there are products isn't known yet. */
export const isLoading = () => loads > 0;

/** What is heard of products while all of them are on their way is newer than they are. */
export function onceLoaded(take: () => void): void {
  if (loads) late.push(take);
  else take();
}

/** Between start and stop, or while single products are checked. */
export const isBusy = () => Boolean(AUTO.job?.busy || AUTO.job?.running);

const UNDER_WAY: AutoItemStatus[] = ['reading', 'stage1', 'stage2'];
/** Nobody is at it until the run goes on. What the live scan has found isn't one of the job's products. */
export const isLeft = (item: AutoItem) =>
  UNDER_WAY.includes(item.status) && !isBusy() && AUTO.items.get(item.no) === item;

export const mallOf = ({ platform }: AutoItem) => platform ?? 'musinsa';

/** It has passed the first stage, or waits for the user to say which listing it is. */
export const isListed = ({ status, match }: AutoItem) =>
  WITH_ROW.includes(status) || (status === 'no_model' && match?.state === 'wait');

/** Of the offers of one model the list of all malls has the cheapest, that of a mall its own. */
export const isShown = (item: AutoItem) =>
  isListed(item) && (AUTO.mall ? mallOf(item) === AUTO.mall : !item.dup);
