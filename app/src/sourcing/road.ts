/** One thing at a time happens to the looked-up product: who begins holds the road until he is done. */
import type { SingleListItem } from '../../contract/page.ts';
import { now, uptime } from '../core/clock.ts';
import { current, saveList } from './single-list.ts';

export const MIN_LOOKUP_GAP_MS = 1500;

export const WORDS = {
  login: '로그인한 뒤 이용할 수 있어요.',
  busy: '다른 상품을 조회 중이에요. 한 번에 한 상품만 조회할 수 있어요.',
  soon: '잠시 후 다시 눌러 주세요.',
  bad: '잘못된 요청이에요.',
  noItem: '먼저 상품을 하나 조회해 주세요.',
  noView: '쇼핑몰 화면을 준비하고 있어요. 잠시 뒤 다시 눌러 주세요.',
  badModel: '모델번호를 확인해 주세요. 영문·숫자 4~25자예요.',
};
/** After the first two of these words the same may be asked again in a moment. */
export const refusal = (message: string) => ({
  ok: false as const,
  message,
  ...([WORDS.busy, WORDS.soon].includes(message) && { again: true }),
});

/** A step may hold the road within another. */
let holders = 0;
let lastLookupAt = Number.NEGATIVE_INFINITY;

export const isBusy = () => holders > 0;
/** Another look-up has just begun. */
export const isTooSoon = () => uptime() - lastLookupAt < MIN_LOOKUP_GAP_MS;
export const lookupBegan = () => {
  lastLookupAt = uptime();
};

/** Whoever asks has made sure that the road is free. */
export const hold = async <T>(task: () => Promise<T>): Promise<T> => {
  holders++;
  try {
    return await task();
  } finally {
    holders--;
  }
};

// ---- the item -------------------------------------------------------------------------------------------

export const theItem = (): SingleListItem | null => current()[0] ?? null;

/** The item as it is now: it may have been removed, or replaced, since its holder last saw it. */
export const itemWith = (id: string, model?: string): SingleListItem | null => {
  const item = theItem();
  return item?.id === id && (model === undefined || item.model_no === model) ? item : null;
};

/** Shows what has changed on an item, while it is still the user's: not what it was before its model changed. */
export const show = (item: SingleListItem) => {
  if (theItem() === item) saveList();
};

export const newId = () => now().toString(36) + Math.random().toString(36).slice(2, 6).padEnd(4, '0');
