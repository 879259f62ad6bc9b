/** The product search of the seller portal: where every reading of POIZON begins. */
import type { Page } from '../../../../shell/types.ts';
import { now, sleep } from '../../core/clock.ts';
import { noteResult } from '../../links/link-states.ts';
import { cfg } from '../addresses.ts';
import { evalIn, inPage, waitFor } from '../page-script.ts';
import { checkBlocked, navigate } from '../pages.ts';
import type { Blocked } from '../queue.ts';
import type { Diag } from '../records.ts';
import { SEARCH } from './marks.ts';
import { fits, isOfStyle, type PoizonRows, readRows } from './rows.ts';

interface Fine {
  error?: undefined;
}
export interface Failed {
  error: 'fail';
}
export interface LoggedOut {
  error: 'not_logged_in';
}

// ---- the page -------------------------------------------------------------------------------------------

const READY_MS = 15_000;
const SETTLE_MS = 800;

const fieldIn = ({ field, hint }: typeof SEARCH) =>
  [...document.querySelectorAll<HTMLInputElement>(field)].find(
    input =>
      input.checkVisibility({ visibilityProperty: true }) && new RegExp(hint, 'i').test(input.placeholder),
  );

const ready = (marks: typeof SEARCH, field: typeof fieldIn) => {
  const logins = [...document.querySelectorAll(marks.login)];
  if (logins.some(login => login.checkVisibility({ visibilityProperty: true }))) return 'login';
  return field(marks) ? 'search' : null;
};
const POIZON_READY = inPage(ready, SEARCH, fieldIn);

/** The portal wants a login, and the user is told so. */
const loggedOut = (): LoggedOut => {
  noteResult('poizon', 'unlinked');
  return { error: 'not_logged_in' };
};

/** Brings the window to the search, or tells why it can't be used. */
export const poizonSearchPage = async (
  page: Page,
  diag: Diag,
): Promise<Fine | Blocked | Failed | LoggedOut> => {
  const away = !page.url.startsWith(cfg.poizonUrl);
  if (away && !(await navigate(page, cfg.poizonUrl))) diag.steps.push('nav:fail');
  const reason = await checkBlocked('poizon', page);
  if (reason) return { error: 'blocked', reason };
  const state = await waitFor(page, POIZON_READY, READY_MS);
  if (!state) {
    diag.steps.push('ready:timeout');
    return { error: 'fail' };
  }
  if (state === 'login') return loggedOut();
  if (away) await sleep(SETTLE_MS);
  return {};
};

// ---- searching ------------------------------------------------------------------------------------------

const SEARCH_MS = 5000;
const ANSWER_MS = 4500;
const DRAW_MS = 300;
const RETRY_MS = 1500;
const RETRIES = 3;

/**
 * Types the word and presses the button. `answered`: what the table shows by now is the portal's answer; `refused`: there
 * is none.
 */
const searchFor = (
  marks: typeof SEARCH,
  fieldOf: typeof fieldIn,
  word: string,
  answerMs: number,
  drawMs: number,
) => {
  const field = fieldOf(marks);
  if (!field) return 'noinput';
  field.focus();
  field.value = word;
  for (const event of ['input', 'change']) field.dispatchEvent(new Event(event, { bubbles: true }));
  const button = [...document.querySelectorAll('button')].find(
    button =>
      button.checkVisibility({ visibilityProperty: true }) &&
      marks.button.some(text => button.innerText.includes(text)),
  );
  if (!button) return 'nobutton';
  return new Promise<string>(done => {
    const start = performance.now();
    const calls = new PerformanceObserver(list => {
      const entries = list.getEntries() as PerformanceResourceTiming[];
      const own = entries.find(({ startTime, name }) => startTime >= start && name.includes(marks.call));
      if (own) setTimeout(end, drawMs, own.responseStatus < 400 ? 'answered' : 'refused');
    });
    const end = (how: string) => {
      calls.disconnect();
      done(how);
    };
    calls.observe({ type: 'resource' });
    setTimeout(end, answerMs, 'clicked');
    button.click();
  });
};

const search = async (page: Page, word: string, diag: Diag) => {
  const script = inPage(searchFor, SEARCH, fieldIn, word, ANSWER_MS, DRAW_MS);
  const answer = (await evalIn(page, script, SEARCH_MS)) ?? 'none';
  diag.steps.push(`search:${answer}`);
  return answer;
};

/** The search's field and button may come later than the page. */
const searchPatiently = async (page: Page, word: string, diag: Diag) => {
  let answer = await search(page, word, diag);
  for (let retry = 0; retry < RETRIES && answer.startsWith('no'); retry++) {
    await sleep(RETRY_MS);
    answer = await search(page, word, diag);
  }
  return answer;
};

const isPressed = (answer: string) => answer === 'clicked' || answer === 'answered';

// ---- the answer -----------------------------------------------------------------------------------------

const WAIT_MS = 9000;
const ENOUGH_MS = 4500;
const POLL_MS = 300;
const REDRAW_MS = 700;
const AGAIN_MS = 600;

/** Two readings with the same signature show the same table. */
const signatureOf = (read: PoizonRows | null) => (read ? `${read.state}:${read.ids.join('|')}` : 'none');

const isTaken = (read: PoizonRows | null) => read?.state === 'ok' || read?.state === 'many';

/** Nothing in the table resembles the key: it may still be that of another search. */
const isForeign = (read: PoizonRows | null, key: string) =>
  read?.state === 'other' && !read.rows.some(row => fits(row.full, key) || isOfStyle(row, key));

/** Once the portal has answered, nothing in the table is old, even where it looks the same. */
const oldAfter = (search: string, shown: PoizonRows | null) =>
  search === 'answered' ? '' : signatureOf(shown);

/** A way to read the table, and what it showed before the search. */
export interface Before {
  read: () => Promise<PoizonRows | null>;
  old: string;
}

/** Searches for the word; nothing when that is not possible. */
export const begin = async (
  page: Page,
  word: string,
  read: Before['read'],
  diag: Diag,
): Promise<Before | null> => {
  const before = await read();
  const answer = await searchPatiently(page, word, diag);
  if (!isPressed(answer)) return null;
  // The product may have stood there before, with prices of who knows when.
  if (answer === 'clicked' && isTaken(before)) await sleep(RETRY_MS);
  return { read, old: oldAfter(answer, before) };
};

/** What the table shows once it has the product, or is not the old one any more. */
export const answerOf = async ({ read, old }: Before, enoughMs = ENOUGH_MS): Promise<PoizonRows | null> => {
  const start = now();
  let last: PoizonRows | null = null;
  while (now() - start < WAIT_MS) {
    const found = await read();
    if (isTaken(found)) return found;
    if (found && signatureOf(found) !== old) {
      await sleep(REDRAW_MS);
      return (await read()) ?? found;
    }
    last = found ?? last;
    if (last && now() - start >= enoughMs) return last;
    await sleep(POLL_MS);
  }
  return last;
};

/** Searches for the key, and picks the product out of the answer. */
export const poizonFind = async (
  page: Page,
  key: string,
  hint: string,
  diag: Diag,
): Promise<{ error?: undefined; res: PoizonRows } | Blocked | Failed | LoggedOut> => {
  const before = await begin(page, key, () => readRows(page, key, hint), diag);
  const res = before && (await insist(page, key, before, diag));
  const reason = await checkBlocked('poizon', page);
  if (reason) return { error: 'blocked', reason };
  if (!res) return (await evalIn(page, POIZON_READY)) === 'login' ? loggedOut() : { error: 'fail' };
  diag.ids = res.ids;
  return { res };
};

/** The answer; where the table doesn't move or shows something else altogether, the search is repeated once. */
const insist = async (page: Page, key: string, before: Before, diag: Diag) => {
  let res = await answerOf(before);
  if (!res || (!isTaken(res) && signatureOf(res) === before.old)) {
    await page.press('Enter').catch(() => {});
    diag.steps.push('enter');
    res = (await answerOf(before)) ?? res;
  }
  if (!isForeign(res, key)) return res;
  const again = await search(page, key, diag);
  if (!isPressed(again)) return res;
  await sleep(AGAIN_MS);
  return (await answerOf({ ...before, old: oldAfter(again, res) })) ?? res;
};
