/**
 * The user's logins at malls and markets: joins what keeps them, and gives the rest of the program its share.
 *
 *   Whether he is logged in                               The program logs in
 *   link-states.ts     the last verdict on each site      keeping.ts         where a login has run out
 *   probe.ts           what one page tells of it          auto-login.ts      one try, in a window that nobody sees
 *   page-verdicts.ts   of pages that are loaded anyway    password-road.ts   through a login page with id and password
 *   hidden-check.ts    of a page that is loaded for it    social-road.ts     with an account at Kakao, Naver or Apple
 *   tour.ts            of all malls, one after the other  provider-login.ts  in that account's own login form
 *   cookie-keeper.ts   lets logins outlast the browser    form.ts            fills, sends and reads a form
 *                                                         login-guard.ts     no try that could do harm
 *   The user logs in
 *   login-window.ts    in a window of the program         What is known of a site
 *   login-queue.ts     in one after the other             sites.ts           its addresses
 *   chrome-login.ts    in a Chrome of his own             marks.ts           what its pages look like
 *   social-connect.ts  at many sites by one account       providers.ts       Kakao, Naver and Apple
 *
 * `form-hands.ts` and `social-hands.ts` run in the pages. `page-pacing.ts` keeps the program from loading them too fast
 * where a mall shuts out whoever does.
 */
import type { App, MainWindow, Page } from '../../../shell/types.ts';
import { after, sleep } from '../core/clock.ts';
import { autoView, POIZON_SELLER, SHOP, siteView } from '../core/embedded-views.ts';
import { hook } from '../core/hooks.js';
import { push } from '../core/requests.ts';
import * as store from '../core/store.ts';
import { features } from '../features.ts';
import * as autoLogin from './auto-login.ts';
import { type Browser, openWindow as browserWindow, partition, useBrowser } from './browser.ts';
import * as chrome from './chrome.ts';
import { check as checkInChrome, isByChrome, isLoggingIn } from './chrome-login.ts';
import * as cookies from './cookie-keeper.ts';
import * as keeping from './keeping.ts';
import { dropExpired } from './kream-tokens.ts';
import * as links from './link-states.ts';
import * as guard from './login-guard.ts';
import * as queue from './login-queue.ts';
import * as nike from './nike.ts';
import { guardDialogs } from './page-dialogs.ts';
import * as pacing from './page-pacing.ts';
import { observeVisible } from './page-verdicts.ts';
import { keyOf } from './providers.ts';
import * as requests from './requests.ts';
import { byId, labelOf, RECORDS } from './sites.ts';
import * as social from './social-requests.ts';
import { startLoginTour } from './tour.ts';
import { heedHands } from './users-hands.ts';

const VERIFY_MS = 4000;
const LOOK_MS = 200;

export { FORBIDDEN } from './click-guard.ts';
export { dropExpired } from './kream-tokens.ts';
export { list, noteResult, stateOf, wasLinked } from './link-states.ts';
export { isLoginPage } from './login-window.ts';
export { guardDialogs } from './page-dialogs.ts';
export { resting, restsAt } from './page-pacing.ts';
export { observeVisible } from './page-verdicts.ts';
export { siteOfUrl } from './sites.ts';
export const isLinked = (id: string) => links.stateOf(id) === 'linked';

/** The user's own Chrome, where some malls let in nobody else. */
export const inChrome: Pick<
  typeof chrome,
  'pageFor' | 'laneFor' | 'openHidden' | 'partitionOf' | 'reads' | 'closeAll'
> = chrome;

/** A login is saved there, and the user has not kept the program from using it by itself. */
const mayLogIn = (id: string) => store.hasLogin(id) && store.getAuto(id);

/** For whoever reads malls unattended. */
export const forReaders = {
  mayLogIn,
  /** With the login that the user has saved; true when it worked. */
  logIn: async (id: string) => {
    // Whoever keeps the logins may have noticed it too, and be at it already.
    if (!autoLogin.isRunning(id)) return (await autoLogin.attempt(id, { force: true })) === 'ok';
    while (autoLogin.isRunning(id)) await sleep(LOOK_MS);
    return autoLogin.statusOf(id)?.state === 'ok';
  },
  /** SSG lets nobody in until then, in ms; 0: it does. */
  ssgRestsUntil: () => (pacing.resting() ? pacing.state().until : 0),
  /** How long SSG's next page has to wait. */
  ssgFreeIn: () => pacing.untilFree(),
  /** The program loads no page of the mall: it has shown a block page. */
  rests: (id: string) => (id === 'ssg' || id === 'ssf') && pacing.resting(id),
};

/** For whoever reads the user's orders. */
export const forOrders = {
  noteLost: (id: string) => links.noteResult(id, 'unlinked'),
  canLogIn: (id: string) => store.hasLogin(id) && autoLogin.supported(id),
  mayLogIn,
  logIn: (id: string) => keeping.runAuto(id, { quiet: true }),
  isTrying: autoLogin.isRunning,
  stateOf: links.stateOf,
  isInChrome: isByChrome,
  openWindow: browserWindow,
  chromePage: chrome.pageFor,
  rests: forReaders.rests,
  /** How long the program's next page there has to wait. */
  freeIn: (url: string) => {
    const site = pacing.siteOf(url);
    return site ? pacing.untilFree(site) : 0;
  },
  guardDialogs: (page: Page) => guardDialogs(page),
  pause: sleep,
};

export interface Services {
  app: Browser & Pick<App, 'on' | 'packaged' | 'openBrowser' | 'dataDir'>;
  getWin: () => MainWindow | null;
  lastExitClean: boolean;
  /** The world outside is played on this computer. */
  inPractice: boolean;
  chrome: chrome.Chrome;
  helper: nike.Helper;
}

export const init = ({ app, getWin, lastExitClean, inPractice, ...given }: Services) => {
  useBrowser(app);
  links.init({
    getWin,
    notify: rows => push('onLinks', rows),
    extra,
    onExpired,
    onLinked: id => {
      guard.dropStuck(id);
      guard.dropVain(id);
    },
    onLoginClosed,
    viaChrome: isByChrome,
    chromeCheck: checkInChrome,
    chromeBusy: isLoggingIn,
  });
  autoLogin.init({ verify: keeping.verifyOne, notify: links.tell });
  keeping.init({
    verifyMarket: id => features.verifyMarket(id),
    autoRuns: () => features.autoRuns(),
    lastExitClean,
    mayLogInUnasked: app.packaged || hook('JW_DEV_AUTOLOGIN_OK') === '1',
  });
  queue.init(inPractice);
  requests.init();
  chrome.init(app, given.chrome);
  nike.init(given.helper);
  social.init();
  watchPages(app);
  nike.keepChecking(() => checkInChrome('nike'));
  features.observeVisible = observeVisible;
  features.fixVisibleLogin = keeping.fixVisibleLogin;
};

// ---- what the list of logins shows beside the verdicts --------------------------------------------------

const extra = (id: string): links.RowExtra => ({
  ...store.credInfo(id),
  autoSupported: autoLogin.supported(id),
  auto: autoLogin.statusOf(id)?.state ?? '',
  refused: refusalOf(id),
  needsUser: guard.needsUser(id),
  queued: queue.isQueued(id),
  blockedUntil: guard.blockedUntil(id),
  viaChrome: isByChrome(id),
});

const refusalOf = (id: string) => {
  const refused = guard.refused(id);
  if (!refused) return guard.isGivenUp(id) ? 'vain' : '';
  return refused.locked ? 'locked' : 'bad';
};

// ---- what happens to a login ----------------------------------------------------------------------------

const onExpired = (id: string) => {
  // The round renews it by itself.
  if (keeping.isKeeping() && store.hasLogin(id) && autoLogin.supported(id)) return;
  push('onExpired', labelOf(id));
  keeping.runAuto(id);
};

const onLoginClosed = async (id: string) => {
  queue.nextLogin();
  const wasBlocked = guard.blockedUntil(id) > 0;
  if (wasBlocked) guard.liftBlock(id);
  await keeping.verifyOne(id);
  if (links.stateOf(id) !== 'linked') return;
  if (wasBlocked) guard.clearBlock(id);
  // What was refused may be right all the same: one more try does no harm.
  const provider = store.getSocial(id);
  for (const key of provider ? [id, keyOf(provider)] : [id]) {
    guard.dropBad(key);
    guard.dropVain(key);
  }
  links.tell();
};

/** After each login to the user's account. */
export const startBackground = () => {
  after(VERIFY_MS, () => keeping.verifyLinks(true));
  startLoginTour();
};

// ---- where the logins live ------------------------------------------------------------------------------

/** What the user loads himself is never held up. */
const isUsers = (page: Page) =>
  page.inWindow ||
  page === siteView() ||
  (page === autoView() && !features.autoRuns()) ||
  features.isOnPhone(page);

const watchPages = (app: Services['app']) => {
  app.on('page-created', page => {
    if (page.partition !== SHOP) return;
    pacing.watch(page, site => !chrome.isUsedFor(site));
    heedHands(page);
  });
  pacing.install(partition(SHOP), { userView: isUsers, notify: rest => push('onSsgRest', rest) });
};

const sellerCookies = cookies.make('session-keep-poizonp.json');
export const cookieKeepers = [cookies, sellerCookies];

/** From the first window on. */
export const keepSessions = () => {
  dropExpired(partition(SHOP));
  cookies.start(
    partition(SHOP),
    RECORDS.flatMap(({ hosts }) => hosts),
  );
  sellerCookies.start(partition(POIZON_SELLER), byId('poizon')!.hosts);
};
