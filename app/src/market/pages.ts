/** Loading pages in the market windows, and noticing when the market keeps us out. */
import type { LoadError } from '../../../shell/index.ts';
import type { Page } from '../../../shell/types.ts';
import { BLOCK_DOM, BLOCK_TEXT, SHUT_TEXT, seenBlock } from '../core/block-pages.ts';
import { uptime } from '../core/clock.ts';
import { evalIn, inPage } from '../core/page-script.ts';
import { coolDown, kindOfWin, type SlotKind, siteOf } from './slots.ts';

const LOAD_MS = 25_000;
const BLOCK_MS = 3000;
const BLANK_MS = 3000;
const TIMED_OUT = -7;

/** The longest load since somebody asked. */
const navMax: Partial<Record<SlotKind, number>> = { kream: 0, poizon: 0 };
export const takeNavMax = (kind: SlotKind): number => {
  const longest = navMax[kind] ?? 0;
  navMax[kind] = 0;
  return longest;
};

/** Loads the page, or tells why it hasn't come. */
const load = async (page: Page, url: string, ms: number): Promise<Partial<LoadError> | null> => {
  let hasCome = false;
  const stop = page.once('navigated', () => {
    hasCome = true;
  });
  const failure = await page.load(url, { timeout: ms, parsed: true }).then(
    () => null,
    error => error,
  );
  stop();
  // The window would go on showing the page before, with another product or with old prices.
  if (failure?.code === TIMED_OUT && !hasCome)
    await page.load('about:blank', { timeout: BLANK_MS }).catch(() => {});
  return failure;
};

/** Whether the page has come in time. Its pictures may still be on their way. */
export const navigate = async (page: Page, url: string, ms = LOAD_MS): Promise<boolean> => {
  const started = uptime();
  const failure = await load(page, url, ms);
  const kind = kindOfWin(page);
  if (kind) {
    const market = siteOf(kind);
    navMax[market] = Math.max(navMax[market] ?? 0, uptime() - started);
  }
  return !failure;
};

/** Why the page keeps its visitor out, if it does. Its whole market then rests for a while. */
export const checkBlocked = async (kind: SlotKind, page: Page): Promise<string | null> => {
  const seen = (words: string) => evalIn(page, inPage(seenBlock, words, BLOCK_DOM), BLOCK_MS);
  const reason = await seen(BLOCK_TEXT);
  if (!reason) return null;
  coolDown(kind, (await seen(SHUT_TEXT)) === '');
  return reason;
};
