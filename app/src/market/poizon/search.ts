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

const ready = (marks: typeof SEARCH) => {
  const shown = (element: Element) => element.checkVisibility({ visibilityProperty: true });
  if ([...document.querySelectorAll(marks.login)].some(shown)) return 'login';
  const asks = new RegExp(marks.hint, 'i');
  const fields = [...document.querySelectorAll<HTMLInputElement>(marks.field)];
  return fields.some(field => shown(field) && asks.test(field.placeholder)) ? 'search' : null;
};
const POIZON_READY = inPage(ready, SEARCH);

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
  if (state === 'login') {
    noteResult('poizon', 'unlinked');
    return { error: 'not_logged_in' };
  }
  if (away) await sleep(SETTLE_MS);
  return {};
};

// ---- searching ------------------------------------------------------------------------------------------

const SEARCH_MS = 5000;
const ANSWER_MS = 3000;
const RETRY_MS = 1500;
const RETRIES = 3;

/** Types the word and presses the button; `answered` when the portal has answered by the end of the wait. */
const searchFor = (marks: typeof SEARCH, word: string, ms: number) => {
  const shown = (element: Element) => element.checkVisibility({ visibilityProperty: true });
  const asks = new RegExp(marks.hint, 'i');
  const fields = [...document.querySelectorAll<HTMLInputElement>(marks.field)];
  const field = fields.find(field => shown(field) && asks.test(field.placeholder));
  if (!field) return 'noinput';
  field.focus();
  field.value = word;
  for (const event of ['input', 'change']) field.dispatchEvent(new Event(event, { bubbles: true }));
  const buttons = [...document.querySelectorAll('button')].filter(shown);
  const button = buttons.find(({ innerText }) => marks.button.some(text => innerText.includes(text)));
  if (!button) return 'nobutton';
  return new Promise<string>(done => {
    const watch = new PerformanceObserver(list => {
      if (list.getEntries().some(({ name }) => name.includes(marks.call))) done('answered');
    });
    watch.observe({ type: 'resource' });
    setTimeout(done, ms, 'clicked');
    button.click();
  });
};

/** Nothing when there was nothing to press. */
const search = async (page: Page, word: string, diag: Diag) => {
  const answer = await evalIn(page, inPage(searchFor, SEARCH, word, ANSWER_MS), SEARCH_MS);
  diag.steps.push(`search:${answer}`);
  return answer === 'clicked' || answer === 'answered' ? answer : null;
};

/** The search's field and button may come later than the page. */
export const searchPatiently = async (page: Page, word: string, diag: Diag) => {
  let pressed = await search(page, word, diag);
  for (let retry = 0; retry < RETRIES && !pressed; retry++) {
    await sleep(RETRY_MS);
    pressed = await search(page, word, diag);
  }
  return pressed;
};

// ---- the answer -----------------------------------------------------------------------------------------

const WAIT_MS = 9000;
const ENOUGH_MS = 4500;
const POLL_MS = 300;
const REDRAW_MS = 700;
const AGAIN_MS = 600;

/** Two readings with the same signature show the same table. */
export const signatureOf = (read: PoizonRows | null) =>
  read ? `${read.state}:${read.ids.join('|')}` : 'none';

export const poizonFind = async (
  page: Page,
  key: string,
  hint: string,
  diag: Diag,
): Promise<{ error?: undefined; res: PoizonRows } | Blocked | Failed> => {
  const read = () => readRows(page, key, hint);

  const answerAfter = async (before: string) => {
    const start = now();
    let last: PoizonRows | null = null;
    while (now() - start < WAIT_MS) {
      const found = await read();
      if (found?.state === 'ok' || found?.state === 'many') return found;
      if (found && signatureOf(found) !== before) {
        await sleep(REDRAW_MS);
        return (await read()) ?? found;
      }
      last = found ?? last;
      if (last && now() - start >= ENOUGH_MS) return last;
      await sleep(POLL_MS);
    }
    return last;
  };

  const before = signatureOf(await read());
  const pressed = await searchPatiently(page, key, diag);
  if (!pressed) return { error: 'fail' };
  if (pressed !== 'answered' && /^(ok|many):/.test(before)) await sleep(RETRY_MS);
  let res = await answerAfter(before);
  if (!res || (res.state !== 'ok' && signatureOf(res) === before)) {
    await page.press('Enter');
    diag.steps.push('enter');
    res = (await answerAfter(before)) ?? res;
  }
  // Nothing that resembles the key: the table may still be that of another search.
  const foreign = res?.state === 'other' && !res.rows.some(row => fits(row.full, key) || isOfStyle(row, key));
  if (foreign && (await search(page, key, diag))) {
    await sleep(AGAIN_MS);
    res = (await answerAfter(signatureOf(res))) ?? res;
  }
  const reason = await checkBlocked('poizon', page);
  if (reason) return { error: 'blocked', reason };
  if (!res) return { error: 'fail' };
  diag.ids = res.ids;
  return { res };
};
