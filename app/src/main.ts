/** The program's own story: what is set up at the start, in which order, and how it ends. */
import { Application } from '../../shell/index.ts';
import type { launch } from '../../shell/launch.js';
import * as auto from './auto/index.ts';
import * as b2b from './b2b/index.ts';
import * as account from './core/account.ts';
import * as updater from './core/app-updater.ts';
import * as awake from './core/awake.ts';
import { after } from './core/clock.ts';
import { changeLook, openViews, POIZON_SELLER, SHOP, siteState, siteView } from './core/embedded-views.ts';
import { keepErrorLines } from './core/error-lines.ts';
import { beginRun } from './core/exit-mark.ts';
import * as handlers from './core/handlers.ts';
import * as look from './core/look.ts';
import { testsItself } from './core/modes.js';
import { explainFailures } from './core/own-pages.ts';
import { gatherPage } from './core/page-files.ts';
import { quitInOrder } from './core/quitting.ts';
import * as reports from './core/reports.ts';
import { hearShell, push } from './core/requests.ts';
import * as client from './core/server-client.ts';
import * as session from './core/session-keeping.ts';
import { shippedPage } from './core/shipped-page.ts';
import { applySlot, openSlots, setSlot } from './core/slots.ts';
import * as store from './core/store.ts';
import { introduce } from './core/windows-identity.ts';
import * as erp from './erp/index.ts';
import { features } from './features.ts';
import * as finder from './finder/index.ts';
import * as home from './home/index.ts';
import * as kream from './kream/index.ts';
import * as links from './links/index.ts';
import * as mall from './mall/index.ts';
import * as market from './market/index.ts';
import * as remote from './remote/index.ts';
import * as scan from './scan/index.ts';
import * as sourcing from './sourcing/index.ts';
import * as stock from './stock/index.ts';

type Launched = NonNullable<Awaited<ReturnType<typeof launch>>>;
interface PracticeWorld {
  serverUrl: string;
  identityUrl: string;
  /** What the user's own Chrome must be started with to get there. */
  chrome: { resolve: string; flags: string[] };
}
export interface Start {
  launched: Launched;
  root: string;
  /** The world outside, played on this computer. */
  practice: { enter(dataDir?: string): Promise<PracticeWorld> } | null;
  /** The program file of the user's own Chrome. */
  chrome: string | null;
  /** The browser helper's page in the web store, once it has one. */
  helperStore?: string;
  /** A test that holds the program from outside. */
  control: ((app: Application) => void) | null;
}

const WINDOW = {
  title: 'Pelvane',
  width: 1440,
  height: 900,
  minWidth: 1000,
  minHeight: 640,
  background: '#e2eae6',
};

export async function main({ launched, root, practice, chrome, helperStore, control }: Start) {
  keepErrorLines();
  const page = launched.packaged ? shippedPage(root) : gatherPage();
  const app = new Application(launched, WINDOW, path => page[path] ?? null);
  const { window, desktop } = app;

  store.init({ dataDir: app.dataDir, secrets: app.secrets });
  const lastExitClean = beginRun();
  const world = await practice?.enter(testsItself ? undefined : app.dataDir);
  client.init({
    version: app.version,
    base: world?.serverUrl ?? client.configuredServer(root),
    identityUrl: world?.identityUrl,
  });

  const getWin = () => (window.alive ? window : null);

  awake.init(desktop);

  // Every request has its answer before the page can ask.
  handlers.init({
    version: app.version,
    desktop,
    getWin,
    site: siteState,
    list: sourcing.list,
    links: links.list,
    setSlot,
  });
  updater.init({ packaged: app.packaged, version: app.version, root, quit: () => app.quit() });
  links.init({
    app,
    getWin,
    lastExitClean,
    inPractice: practice !== null,
    chrome: { file: chrome, ...world?.chrome },
    helper: { ...remote.helper, nikeLoginState: mall.helper.nikeLoginState },
  });
  market.init(app);
  mall.init(app, remote.helper, links.inChrome);
  features.startBackground = () => {
    links.startBackground();
    market.start({ poizon: links.isLinked('poizon') });
    home.startBackground();
    kream.startBackground();
    erp.startBackground();
    updater.start(update => push('onUpdateReady', update));
  };
  account.init(desktop);
  reports.init({ version: app.version, browser: app.browserVersion });
  sourcing.init(desktop);
  finder.init(app, auto.init(app, desktop, remote.telegram));
  stock.init();
  home.init(desktop);
  erp.init(app, desktop, links.forOrders, {
    ...kream.forLedger,
    isLinked: links.isLinked,
    wasLinked: links.wasLinked,
  });
  kream.init(app, desktop, remote.kreamTools, {
    ...erp.workbooks,
    partner: { isLinked: () => links.isLinked('kreampartner'), soldList: kream.soldList },
    logins: { isLinked: links.isLinked, noteLost: links.forOrders.noteLost },
  });
  b2b.init(desktop, erp.workbooks);
  remote.init({ app, desktop, helper: { app, chrome, store: helperStore } });
  scan.init(app);
  hearShell(window);
  look.init(window, changeLook);
  app.say = look.say;
  app.on('page-created', explainFailures);

  quitInOrder({
    app,
    closeOthers: () => void links.inChrome.closeAll(),
    stopJobs: () => {
      features.closeMarkets();
      features.endAuto();
      features.endScan();
      kream.stopAll();
      b2b.stop();
    },
    keepers: [...links.cookieKeepers, scan],
    partitions: [app.partition(SHOP), app.partition(POIZON_SELLER)],
  });
  window.on('closed', () => {
    features.closeMarkets();
    if (!testsItself) app.quit();
  });
  app.on('browser-gone', message => {
    console.error(message);
    app.exit(1);
  });

  control?.(app);
  await app.ready();
  if (practice) window.setTitle(`${WINDOW.title} · 연습 세계`);
  links.keepSessions();
  openSlots(window);
  openViews(window, applySlot, String(page['/site.js']!.body));
  for (const event of ['resize', 'restore'] as const) {
    window.on(event, () => {
      applySlot();
      after(300, applySlot);
    });
  }
  window.on('focus', () => {
    window.flash(false);
    session.checkOnFocus();
  });
  window.on('back', () => void siteView()?.back());
  window.on('forward', () => void siteView()?.forward());
  if (!app.headless && !testsItself) {
    await window.maximize();
    introduce(app, root, WINDOW.title);
  }

  client.forgetSaved();
  if (store.getPrefs().autoLogin) store.setPrefs({ autoLogin: false });
  await client.tryRestore();
  session.useAccount();
  session.announce();
  session.keepChecking();
  return { app, window, lastExitClean };
}
