/** Finds products to store and tells their sizes, in a window of its own: a run may go on meanwhile. */
import { type AccountMode, refuse, type StorageCard, type StorageSizes } from '../../../contract/page.ts';
import { after, sleep } from '../../core/clock.ts';
import { cfg } from '../../market/index.ts';
import { PARTNER } from '../marks/every-page.ts';
import { aboutOf, searchFor } from '../marks/partner-storage.ts';
import { pathOf } from '../marks/storage-page.ts';
import {
  goTo,
  guard,
  LOGIN_GONE,
  openWork,
  PARTNER_LOGIN_GONE,
  run,
  type WorkWindow,
  waitFor,
} from '../work-window.ts';
import { aboutPartner, FOUND_CARDS as PARTNER_CARDS } from './partner-page.ts';
import { FOUND_CARDS } from './search-page.ts';
import { aboutStorage, WHERE } from './storage-page.ts';

const SAYS = {
  noText: '모델번호나 상품명을 적어 주세요.',
  noProduct: '상품 번호가 올바르지 않아요.',
  searching: '앞의 검색이 끝난 뒤에 해 주세요.',
  looking: '앞의 조회가 끝난 뒤에 해 주세요.',
  noSearch: '검색 화면을 읽지 못했어요. 잠시 뒤 다시 해 주세요.',
  noSizes: '사이즈를 읽지 못했어요. 잠시 뒤 다시 해 주세요.',
  refused: (why: string) => `이 상품은 보관신청을 할 수 없어요: ${why}`,
};

const MOST_TEXT = 60;
/**
 * Counted anew from each question, so the window closes two minutes after the last one began.
 */
const KEPT_MS = 120_000;
const OPEN_MS = 12_000;
const CENTRE_MS = 15_000;
/** Whoever is kept out need not wait for cards that won't come. */
const FIRST_LOOK_MS = 600;
const SETTLE_MS = 700;

export type Failed = { ok: false; message: string; diag?: unknown };

/**
 * The window, its timer and the busy flag are shared by `search` and `sizes`: both steer the same
 * page, so only one of them may be at work at a time.
 */
let window: WorkWindow | null = null;
let forget = () => {};
let isBusy = false;

/** It stays for the next question, which mostly comes at once. */
const lookupWindow = async () => {
  // Ends the timer of the question before; otherwise that one could close the window in the middle
  // of this job.
  forget();
  forget = after(
    KEPT_MS,
    () => {
      window?.close();
      window = null;
    },
    { idle: true },
  );
  // The window may have been closed or its page have died since the last question; then a new one
  // is opened in its place.
  if (!window?.page.alive) window = await openWork();
  return window;
};

/**
 * A second question is refused at once, not queued. Nothing is awaited between looking at the flag
 * and setting it, so two callers can't both get in.
 */
const alone = async <T>(busy: string, job: () => Promise<T | Failed>): Promise<T | Failed> => {
  if (isBusy) return refuse(busy);
  isBusy = true;
  try {
    return await job();
  } finally {
    // Also when the job throws; otherwise every later question would be refused as busy.
    isBusy = false;
  }
};

/**
 * What `guard` finds wrong with the page goes before the general message, and `diag` takes along
 * where the page stood.
 */
const whyNothing = async (win: WorkWindow, message: string): Promise<Failed> => ({
  ok: false,
  message: (await guard(win)) || message,
  diag: await run(win, WHERE),
});

export const search = async (
  given: string,
  mode: AccountMode,
): Promise<{ ok: true; items: StorageCard[] } | Failed> => {
  // Cut after trimming, so spaces in front don't use up the 60 characters. Text of nothing but
  // spaces is refused before any window is opened.
  const text = given.trim().slice(0, MOST_TEXT);
  if (!text) return refuse(SAYS.noText);
  return alone(SAYS.searching, async () => {
    const win = await lookupWindow();
    if (mode === 'partner') return searchPartner(win, text);
    await goTo(win, cfg.kreamSearch(text), OPEN_MS);
    const look = (ms: number) => waitFor(win, FOUND_CARDS, ms, { gap: 150 });
    // Three steps: a look of 600 ms for cards that come at once, then the check for a page that
    // keeps us out, and only then the long wait of up to 12 seconds. Without the check in between,
    // a blocked page would cost the whole wait.
    let found = await look(FIRST_LOOK_MS);
    if (!found) {
      const halt = await guard(win);
      if (halt) return refuse(halt);
      found = await look(OPEN_MS);
    }
    return found ? { ok: true as const, ...found } : whyNothing(win, SAYS.noSearch);
  });
};

/** The centre's list fills itself after its page has come. */
const searchPartner = async (win: WorkWindow, text: string) => {
  await goTo(win, PARTNER + searchFor(text), CENTRE_MS);
  const first = await waitFor(win, PARTNER_CARDS, CENTRE_MS, { gap: 200 });
  if (!first) return whyNothing(win, SAYS.noSearch);
  if ('login' in first) return refuse(PARTNER_LOGIN_GONE);
  // The first cards may be only part of the list, so it is read again after a pause. If the second
  // look gives no items, those of the first are kept.
  await sleep(SETTLE_MS);
  const second = await run(win, PARTNER_CARDS);
  return { ok: true as const, items: second && 'items' in second ? second.items : first.items };
};

export const sizes = async (
  product: string,
  mode: AccountMode,
): Promise<({ ok: true } & StorageSizes) | Failed> => {
  // The number becomes part of the page's path, so anything but 1 to 12 digits is turned away
  // before a window is touched.
  if (!/^\d{1,12}$/.test(product)) return refuse(SAYS.noProduct);
  return alone(SAYS.looking, async () => {
    const isPartner = mode === 'partner';
    const ms = isPartner ? CENTRE_MS : OPEN_MS;
    const win = await lookupWindow();
    await goTo(win, isPartner ? PARTNER + aboutOf(product) : pathOf(product), ms);
    const about = isPartner ? aboutPartner(product) : aboutStorage(product);
    const found = await waitFor(win, about, ms, { gap: 150 });
    if (!found) return whyNothing(win, SAYS.noSizes);
    if ('login' in found) return refuse(isPartner ? PARTNER_LOGIN_GONE : LOGIN_GONE);
    // The page has answered, but with a refusal in its own words; they are passed on, unlike a
    // page that couldn't be read.
    if ('none' in found) return refuse(SAYS.refused(found.none));
    return { ok: true as const, pid: product, ...found };
  });
};
