/** The ways to a mall's pages and interfaces, all with the user's own logins. None of them fails: each answers. */
import type { App, Page, Partition } from '../../../shell/types.ts';
import { after, within } from '../core/clock.ts';
import { SHOP } from '../core/embedded-views.ts';
import { REPLACED } from '../core/own-pages.ts';
import { evalIn, inPage } from '../core/page-script.ts';
import { isHttp } from '../core/web-address.ts';
import { guardDialogs } from '../links/index.ts';
import { isOther } from './led-on.ts';
import { BLOCKED, FETCH_FAILED, MOVED } from './records.ts';

/** Of every request. */
const TIMEOUT_MS = 10_000;
const MAX_HTML = 1_500_000;
/** Of a hidden page, from the moment when the mall's pacing lets it go. */
const LOAD_MS = 20_000;
const SIZE = { width: 1280, height: 900 };

export type Browser = Pick<App, 'openWindow' | 'partition'>;
let browser: Browser;
export const useBrowser = (given: Browser) => {
  browser = given;
};

/** 999 is the word of a wall that stands before some malls. */
export const isRefusal = (status: number) => status === 403 || status === 429 || status === 999;
const isSuccess = (status: number) => status >= 200 && status < 300;

/** Both show the same page, wherever in it one looks. */
export const samePage = (one: string, other: string): boolean => {
  const [a, b] = [URL.parse(one), URL.parse(other)];
  return !!a && !!b && a.origin === b.origin && a.pathname === b.pathname && a.search === b.search;
};

/** What is on its way in the page is there now, or takes too long. */
export const arrival = async (page: Page): Promise<void> => {
  const arrived = new Promise<unknown>(done => page.once('load-end', done));
  if (page.loading) await within(LOAD_MS, arrived, page.url).catch(() => {});
};

/** Whether a script has led on while the page was on its way. Then what comes instead is there now. */
export const isLedOn = async (page: Page, { code }: { code?: number }): Promise<boolean> => {
  if (code !== REPLACED) return false;
  await arrival(page);
  return true;
};

// ---- hidden pages ---------------------------------------------------------------------------------------

/** A product page that nobody sees. Whoever asked for it closes it. */
export interface HiddenPage {
  w: Page;
  /** It has loaded to its end. */
  ok: boolean;
  /** The last HTTP status; 0 before any. */
  code: () => number;
}

/** The user's own Chrome, for sites that don't let other browsers in; null for all others. */
export interface Elsewhere {
  reads(url: string): boolean;
  openHidden(url: string): Promise<HiddenPage | null>;
  partitionOf(url: string): Partition | null;
}
let elsewhere: Elsewhere = { reads: () => false, openHidden: async () => null, partitionOf: () => null };
export const useChrome = (chrome: Elsewhere) => {
  elsewhere = chrome;
};

/** The user's login at that site lives there: what our own views show of it is a stranger's page, if any. */
export const isElsewhere = (url: string) => elsewhere.reads(url);

/**
 * Opening a window takes longer than reading a page. So a page that has been read is kept, empty, for a while: whoever
 * reads one product after the other has one window for all.
 */
const SPARE_MS = 10_000;
const MOST_SPARE = 4;
interface Spare {
  page: Page;
  /** It shows nothing any more. */
  empty: Promise<boolean>;
  stopClock: () => void;
}
const spares: Spare[] = [];
/** The last HTTP status that each of our own pages has met. */
const statuses = new WeakMap<Page, number>();

const end = (page: Page) => void page.close().catch(() => {});

const keepSpare = (page: Page) => {
  if (!page.alive || spares.length >= MOST_SPARE) return end(page);
  const emptied = page.load('about:blank', { timeout: TIMEOUT_MS }).then(() => page.clearHistory());
  const spare: Spare = {
    page,
    empty: emptied.then(
      () => true,
      () => false,
    ),
    stopClock: after(
      SPARE_MS,
      () => {
        spares.splice(spares.indexOf(spare), 1);
        end(page);
      },
      { idle: true },
    ),
  };
  spares.push(spare);
};

const takeSpare = async (): Promise<Page | null> => {
  for (let spare = spares.pop(); spare; spare = spares.pop()) {
    spare.stopClock();
    if ((await spare.empty) && spare.page.alive) return spare.page;
    end(spare.page);
  }
  return null;
};

const newPage = () => {
  const page = browser.openWindow({ ...SIZE, partition: SHOP, hidden: true });
  guardDialogs(page);
  page.on('navigated', ({ status }) => {
    if (status) statuses.set(page, status);
  });
  return page;
};

const openHiddenApp = async (url: string): Promise<HiddenPage> => {
  const page = (await takeSpare()) ?? newPage();
  statuses.set(page, 0);
  const ok =
    isHttp(url) &&
    (await page.load(url, { timeout: LOAD_MS }).then(
      () => true,
      async error => {
        await isLedOn(page, error);
        return false;
      },
    ));
  return { w: page, ok, code: () => statuses.get(page) ?? 0 };
};

export const openHidden = async (url: string): Promise<HiddenPage> =>
  (await elsewhere.openHidden(url).catch(() => null)) ?? openHiddenApp(url);

export type Unreadable = typeof BLOCKED | typeof FETCH_FAILED | typeof MOVED;

/** Why a hidden page can't be read for the product at `url`, if it can't. */
export const failureOf = ({ w, ok, code }: HiddenPage, url: string): Unreadable | null => {
  if (isRefusal(code())) return BLOCKED;
  // Where a script leads on, the page that was asked for never comes to its end.
  if (isOther(url, w.url)) return MOVED;
  // What a broken mall shows instead of the product is none; that a product is gone stands on its page.
  return ok && code() < 500 ? null : FETCH_FAILED;
};

export const closeHidden = (hidden: HiddenPage | null): void => {
  if (!hidden) return;
  // One that did not load may still be at it.
  if (hidden.ok && statuses.has(hidden.w)) keepSpare(hidden.w);
  else end(hidden.w);
};

// ---- requests -------------------------------------------------------------------------------------------

export interface PageText {
  /** 0: no answer. */
  status: number;
  /** Empty for all but a success. */
  text: string;
  /** Of another product than was asked for. */
  isOther?: true;
}
const NO_ANSWER: PageText = { status: 0, text: '' };

/** Why it can't be read, if the mall is to blame. */
export const refusalOf = ({ status, isOther }: PageText): typeof BLOCKED | typeof MOVED | null => {
  if (isRefusal(status)) return BLOCKED;
  return isOther ? MOVED : null;
};

const fetchThere = async (url: string, most: number): Promise<PageText & { url: string }> => {
  const answer = await fetch(url, { credentials: 'include' });
  const text = answer.ok ? (await answer.text()).slice(0, most) : '';
  return { status: answer.status, text, url: answer.url };
};

const ownText = (asked: string, { status, text, url }: PageText & { url: string }): PageText =>
  isOther(asked, url) ? { status, text: '', isOther: true } : { status, text };

const request = (url: string, headers: Record<string, string> = {}, body?: string) =>
  (elsewhere.partitionOf(url) ?? browser.partition(SHOP)).fetch(url, {
    ...(body !== undefined && { method: 'POST', body }),
    headers,
    timeout: TIMEOUT_MS,
  });

/** The source of a page; asked for from within a page of the same site where one is open. */
export const fetchHtml = async (view: Page | null, url: string): Promise<PageText> => {
  if (view?.alive && URL.parse(view.url)?.origin === URL.parse(url)?.origin) {
    const answer = await evalIn(view, inPage(fetchThere, url, MAX_HTML), TIMEOUT_MS + 5000);
    return answer ? ownText(url, answer) : NO_ANSWER;
  }
  const answer = await request(url).catch(() => null);
  if (!answer) return NO_ANSWER;
  const text = isSuccess(answer.status) ? answer.body.toString().slice(0, MAX_HTML) : '';
  return ownText(url, { ...answer, text });
};

// biome-ignore lint/suspicious/noExplicitAny: what an outside interface sends is judged by its reader
export type Json = any;
export type JsonAnswer = { json: Json; error?: undefined } | { error: string; json?: undefined };

const read = async (asked: ReturnType<typeof request>): Promise<JsonAnswer> => {
  const answer = await asked.catch(() => null);
  if (answer && isRefusal(answer.status)) return { error: BLOCKED };
  if (!answer || !isSuccess(answer.status)) return { error: FETCH_FAILED };
  try {
    return { json: JSON.parse(answer.body.toString()) };
  } catch {
    return { error: FETCH_FAILED };
  }
};

const ACCEPT = { Accept: 'application/json' };

export const getJson = (url: string, headers: Record<string, string> = {}) =>
  read(request(url, { ...ACCEPT, ...headers }));

/** Sends a form, as the mall's own page does. */
export const postForm = (url: string, fields: Record<string, string>, referer: string) =>
  read(
    request(
      url,
      {
        ...ACCEPT,
        'Content-Type': 'application/x-www-form-urlencoded; charset=UTF-8',
        'X-Requested-With': 'XMLHttpRequest',
        Referer: referer,
      },
      new URLSearchParams(fields).toString(),
    ),
  );

/** So long a page may take for its text. */
const TEXT_MS = 3000;
export const visibleText = async (page: Page): Promise<string> =>
  (await evalIn(
    page,
    inPage(() => document.body?.innerText ?? ''),
    TEXT_MS,
  )) ?? '';
