/** The product search of the seller portal: where every reading of POIZON begins. */
import type { Page } from '../../../../shell/types.ts';
import { sleep, uptime } from '../../core/clock.ts';
import type { Heard } from '../../core/page-answers.ts';
import { evalIn, inPage, waitFor } from '../../core/page-script.ts';
import { isHttp } from '../../core/web-address.ts';
import { noteResult } from '../../links/index.ts';
import { cfg } from '../addresses.ts';
import { checkBlocked, navigate } from '../pages.ts';
import type { Blocked } from '../queue.ts';
import { type Diag, noteWhere } from '../records.ts';
import { hearing, isRefusal, productsIn } from './answers.ts';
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
const stateOf = (page: Page) => evalIn(page, POIZON_READY);

/** The portal wants a login, and the user is told so. */
const loggedOut = (): LoggedOut => {
  noteResult('poizon', 'unlinked');
  return { error: 'not_logged_in' };
};

/** Brings the window to the search, or tells why it can't be used. `anew`: even if it is there already. */
export const poizonSearchPage = async (
  page: Page,
  diag: Diag,
  anew = false,
): Promise<Fine | Blocked | Failed | LoggedOut> => {
  const isThere = !anew && page.url.startsWith(cfg.poizonUrl) && (await stateOf(page)) === 'search';
  // What else may stand at this address, a wall or a login, can be gone by now.
  if (!isThere && !(await navigate(page, cfg.poizonUrl))) diag.steps.push('nav:fail');
  const reason = await checkBlocked('poizon', page);
  if (reason) return { error: 'blocked', reason };
  const state = await waitFor(page, POIZON_READY, READY_MS);
  if (!state) {
    diag.steps.push('ready:timeout');
    noteWhere(diag, page);
    return { error: 'fail' };
  }
  if (state === 'login') return loggedOut();
  if (!isThere) await sleep(SETTLE_MS);
  return {};
};

// ---- searching ------------------------------------------------------------------------------------------

const SEARCH_MS = 5000;
const ANSWER_MS = 4500;
const DRAW_MS = 300;
/** The page may draw an answer before it is heard. */
const HEARD_MS = 1000;
const HEARD_POLL_MS = 50;
const RETRY_MS = 1500;
const RETRIES = 3;

/** Types the word and presses the button. Gives the address of the page's own call, or says how it went. */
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
      if (own) setTimeout(end, drawMs, own.responseStatus >= 400 ? 'refused' : own.name);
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

/**
 * `answered`: what the table shows by now is the portal's answer; `unlisted`: that has no products; `busy`, `refused`:
 * there is none; `clicked`: nobody knows.
 */
const meaningOf = (heard: Heard<string> | undefined) => {
  const products = heard && productsIn(heard);
  if (typeof products === 'number') return products ? 'answered' : 'unlisted';
  return heard && isRefusal(heard) ? 'busy' : 'clicked';
};

const search = async (page: Page, word: string, diag: Diag) => {
  const script = inPage(searchFor, SEARCH, fieldIn, word, ANSWER_MS, DRAW_MS);
  const answer = await hearing(page, SEARCH.call, async heard => {
    const pressed = (await evalIn(page, script, SEARCH_MS)) ?? 'none';
    if (!isHttp(pressed)) return pressed;
    const own = () => heard.findLast(({ url }) => url === pressed);
    for (const end = uptime() + HEARD_MS; !own() && uptime() < end; ) await sleep(HEARD_POLL_MS);
    return meaningOf(own());
  });
  diag.steps.push(`search:${answer}`);
  return answer;
};

/** The search's field and button may come later than the page. A busy portal is asked once more. */
const searchPatiently = async (page: Page, word: string, diag: Diag) => {
  let answer = await search(page, word, diag);
  const isWorthAnother = (retry: number) => answer.startsWith('no') || (answer === 'busy' && retry === 0);
  for (let retry = 0; retry < RETRIES && isWorthAnother(retry); retry++) {
    await sleep(RETRY_MS);
    answer = await search(page, word, diag);
  }
  return answer;
};

type Pressed = 'answered' | 'unlisted' | 'clicked';
const isPressed = (answer: string): answer is Pressed => ['answered', 'unlisted', 'clicked'].includes(answer);

// ---- the answer -----------------------------------------------------------------------------------------

const WAIT_MS = 9000;
const ENOUGH_MS = 4500;
const ANSWERED_MS = 1500;
const POLL_MS = 300;
const REDRAW_MS = 700;
const AGAIN_MS = 600;

/** Two readings with the same signature show the same table. */
const signatureOf = (read: PoizonRows | null) => (read ? `${read.state}:${read.ids.join('|')}` : 'none');

const isTaken = (read: PoizonRows | null) => read?.state === 'ok' || read?.state === 'many';

/** Nothing in the table resembles the key. */
const isForeign = (read: PoizonRows | null, key: string) =>
  read?.state === 'other' && !read.rows.some(row => fits(row.full, key) || isOfStyle(row, key));

/** A search whose answer is awaited. */
export interface Asked {
  read: () => Promise<PoizonRows | null>;
  /** What the table showed before. */
  old: string;
  pressed: Pressed;
}

/** Searches for the word; nothing when that is not possible. */
export const ask = async (
  page: Page,
  word: string,
  read: Asked['read'],
  diag: Diag,
  isNew = false,
): Promise<Asked | null> => {
  const shown = await read();
  const pressed = await searchPatiently(page, word, diag);
  if (!isPressed(pressed)) return null;
  if (pressed === 'answered' || isNew || !isTaken(shown)) return { read, old: signatureOf(shown), pressed };
  // The product stood there before the search, with prices of who knows when. A new page has no old ones.
  const { error } = await poizonSearchPage(page, diag, true);
  return error ? null : ask(page, word, read, diag, true);
};

/** Whether the answer may be the table that was there before. An empty one alone says nothing: pages that fail show it, too. */
const isAnswer = ({ state }: PoizonRows, pressed: Pressed) =>
  pressed === (state === 'empty' ? 'unlisted' : 'answered');

/** What the table shows once it has the product or has changed; nothing when the portal had nothing to say. */
export const answerTo = async ({ read, old, pressed }: Asked): Promise<PoizonRows | null> => {
  const start = uptime();
  const enough = pressed === 'clicked' ? ENOUGH_MS : ANSWERED_MS;
  while (uptime() - start < WAIT_MS) {
    const found = await read();
    if (isTaken(found)) return found;
    const isVoid = found?.state === 'empty' && pressed !== 'unlisted';
    if (found && !isVoid && signatureOf(found) !== old) {
      await sleep(REDRAW_MS);
      return (await read()) ?? found;
    }
    if (found && uptime() - start >= enough) return isAnswer(found, pressed) ? found : null;
    await sleep(POLL_MS);
  }
  return null;
};

/** What keeps us from the portal, if something does: a wall or, where a search has brought nothing, a missing login. */
export const hindrance = async (page: Page, hasAnswer: boolean): Promise<Blocked | LoggedOut | null> => {
  const reason = await checkBlocked('poizon', page);
  if (reason) return { error: 'blocked', reason };
  return !hasAnswer && (await stateOf(page)) === 'login' ? loggedOut() : null;
};

/** Searches for the key, and picks the product out of the answer. */
export const poizonFind = async (
  page: Page,
  key: string,
  hint: string,
  diag: Diag,
): Promise<{ error?: undefined; res: PoizonRows } | Blocked | Failed | LoggedOut> => {
  const asked = await ask(page, key, () => readRows(page, key, hint), diag);
  const res = asked && (await insist(page, key, asked, diag));
  const hindered = await hindrance(page, Boolean(res));
  if (hindered) return hindered;
  if (!res) {
    diag.steps.push('table:none');
    noteWhere(diag, page);
    return { error: 'fail' };
  }
  diag.ids = res.ids;
  return { res };
};

/** The answer. Where the table shows that of another search, or nothing, the search is repeated. */
const insist = async (page: Page, key: string, asked: Asked, diag: Diag) => {
  let res = await answerTo(asked);
  if (!res) {
    // On a login form the key would log somebody in.
    if (await hindrance(page, false)) return null;
    await page.press('Enter').catch(() => {});
    diag.steps.push('enter');
    res = await answerTo(asked);
  }
  const isNew = asked.pressed !== 'clicked' && signatureOf(res) !== asked.old;
  if (res && (isNew || !isForeign(res, key))) return res;
  const pressed = await search(page, key, diag);
  if (pressed === 'busy') return null;
  if (!isPressed(pressed)) return res;
  await sleep(AGAIN_MS);
  const old = res ? signatureOf(res) : asked.old;
  return (await answerTo({ ...asked, old, pressed })) ?? res;
};

/**
 * Searches in a page that remembers nothing. What was opened in it before may still be there, with the numbers of then.
 */
export const searchAnew = async (page: Page, key: string, hint: string, diag: Diag) => {
  const { error } = await poizonSearchPage(page, diag, true);
  if (!error) await poizonFind(page, key, hint, diag);
};
