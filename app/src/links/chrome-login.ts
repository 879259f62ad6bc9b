/** Logins that the user makes in a Chrome of his own, and whether they still hold. */
import type { OtherBrowser, Page } from '../../../shell/types.ts';
import type { LinkWord } from '../../contract/page/links.ts';
import type { Result } from '../../contract/page/row.ts';
import { refuse } from '../../contract/page.ts';
import { after, sleep, today } from '../core/clock.ts';
import * as store from '../core/store.ts';
import * as chrome from './chrome.ts';
import { record, stateOf, tell as tellPage, type Verdict } from './link-states.ts';
import { readLogin } from './login-reader.ts';
import { COMMON, MARKS } from './marks.ts';
import * as nike from './nike.ts';
import { REFUSAL } from './page-pacing.ts';
import { readPage, stateFrom } from './probe.ts';
import { byId, isAt, type SiteRecord } from './sites.ts';

const FIRST_MS = 4000;
const LOOK_MS = 2500;
const GIVE_UP_MS = 10 * 60_000;
/** So long the user sees that he is logged in. */
const SEEN_MS = 2500;
const CHECK_LOOKS = 6;
const REFUSAL_MS = 4000;
const DIAG_FILE = 'chrome-diag.json';

/** `chrome`: the user logs in there in a Chrome of his own. */
export const isByChrome = (id: string) => (id === 'nike' ? nike.isByHelper() : chrome.isUsedFor(id));

/** For finding out later why a verdict was given. */
export const note = (id: string, seen: object) =>
  store.write(DIAG_FILE, { ...store.read(DIAG_FILE, {}), [id]: { at: today().toISOString(), ...seen } });

// ---- logging in -----------------------------------------------------------------------------------------

const DONE: Result = { ok: true, message: '로그인했어요. 이제 연동돼 있어요.' };
const NOT_HERE = refuse('이 판매처는 크롬으로 로그인하는 곳이 아니에요.');
const NO_CHROME = refuse('이 PC에 크롬이 설치돼 있지 않아요. 크롬을 설치한 뒤 다시 눌러 주세요.');
const NO_START = refuse('크롬을 열지 못했어요. 잠시 뒤 다시 눌러 주세요.');
const CLOSED = refuse('로그인을 마치기 전에 크롬 창이 닫혔어요. 다시 눌러 주세요.');
const BLOCKED = refuse('사이트가 접속을 제한했어요. 잠시 뒤 다시 눌러 주세요.');
const LATE = refuse('10분 안에 로그인을 마치지 못했어요. 창에서 로그인하면 그때 연동돼요.');

/** What the user's pages of the site show, all together. */
const observe = async (browser: OtherBrowser, site: SiteRecord) => {
  const isSites = (url: string) => isAt(url, site);
  const { cookies: _, login: __, ...marks } = MARKS[site.id];
  const [readings, refusals] = await Promise.all([
    browser.look(isSites, readLogin, { args: [marks, COMMON] }),
    browser.look(isSites, REFUSAL.read, { args: [REFUSAL.words] }),
  ]);
  return stateFrom({
    domIn: readings.some(({ loggedIn }) => loggedIn),
    loggedOut: readings.some(({ loggedOut }) => loggedOut),
    byCookie: false,
    blocked: refusals.find(text => text) ?? null,
  });
};

interface Login {
  browser: OtherBrowser;
  /** What the user is told, as soon as there is something to tell. */
  told: Promise<Result>;
}
const open = new Map<string, Login>();

/** As long as the window is open the user may log in there, also when nobody waits for it any more. */
const watch = async (site: SiteRecord, browser: OtherBrowser, tell: (result: Result) => void) => {
  await browser.show(site.login);
  await sleep(FIRST_MS);
  for (; await browser.inUse(); await sleep(LOOK_MS)) {
    const state = await observe(browser, site).catch(() => 'unknown');
    if (state === 'blocked') tell(BLOCKED);
    if (state !== 'linked') continue;
    record(site.id, state, { chrome: true });
    tell(DONE);
    // The browser itself would keep the login in its memory for half a minute.
    await browser.partition.flush().catch(() => {});
    await sleep(SEEN_MS);
    return browser.unshow();
  }
  tell(CLOSED);
};

const begin = (site: SiteRecord): Login => {
  const { promise: told, resolve: tell } = Promise.withResolvers<Result>();
  const browser = chrome.browserOf(site.id);
  const stopClock = after(GIVE_UP_MS, () => tell(LATE), { idle: true });
  const begun = browser.ready().then(
    () => watch(site, browser, tell).catch(() => tell(CLOSED)),
    () => tell(NO_START),
  );
  begun.finally(() => {
    stopClock();
    open.delete(site.id);
    tellPage();
  });
  return { browser, told };
};

/** Opens the window, or brings it to the front; settled when the user has logged in there or will not. */
export const logIn = (id: string): Promise<Result> => {
  if (!isByChrome(id)) return Promise.resolve(chrome.isMissingFor(id) ? NO_CHROME : NOT_HERE);
  if (id === 'nike') return nike.logIn();
  const known = open.get(id);
  if (known) known.browser.front().catch(() => {});
  const login = known ?? begin(byId(id)!);
  open.set(id, login);
  tellPage();
  return login.told;
};

/** The window is open, and nobody is logged in there yet. */
export const isLoggingIn = (id: string) =>
  (open.has(id) || (id === 'nike' && nike.isLoggingIn())) && stateOf(id) !== 'linked';

// ---- looking --------------------------------------------------------------------------------------------

/** The site has a security service before it, which keeps visitors out in words of its own. */
const readRefusal = (page: Page) =>
  page.run(REFUSAL.read, { args: [REFUSAL.words], private: true, timeout: REFUSAL_MS }).catch(() => '');

const look = async (site: SiteRecord): Promise<LinkWord> => {
  const page = chrome.newPage(site.id);
  let state: LinkWord = 'unknown';
  try {
    await page.load(site.home);
    for (let turn = 0; turn < CHECK_LOOKS && state === 'unknown'; turn++) {
      await sleep(LOOK_MS);
      const [probe, refusal] = await Promise.all([readPage(page, site), readRefusal(page)]);
      if (probe) state = stateFrom(refusal ? { ...probe, blocked: refusal } : probe);
    }
    note(site.id, { st: state, url: page.url.slice(0, 80) });
  } catch (error) {
    note(site.id, { st: 'error', err: String(error).slice(0, 80) });
  } finally {
    page.close().catch(() => {});
  }
  return state;
};

/** Whether the user is logged in there; while he is about to, nobody asks. */
export const check = async (id: string): Promise<LinkWord> => {
  if (id === 'nike') {
    const state = await nike.check();
    note(id, { st: state, via: 'helper' });
    return state;
  }
  if (!chrome.isUsedFor(id) || open.has(id)) return 'unknown';
  const state = await look(byId(id)!);
  if (state !== 'unknown') record(id, state as Verdict, { chrome: true });
  return state;
};
