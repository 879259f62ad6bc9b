/** The browser views that the program embeds in its window: which there are, what each may do, and their rebirth. */
import type { MainWindow, OpenAnswer, OpenRequest, Page, View } from '../../../shell/types.ts';
import { SITE_EVENTS, type SiteViewState } from '../../contract/page.ts';
import { features, type Tool } from '../features.ts';
import { after } from './clock.ts';
import { PAGE_CRASHED, whyNoPage } from './failures.ts';
import { REPLACED, repaintStart, type Start, startPage, translateStart } from './own-pages.ts';
import { hearSite, push } from './requests.ts';
import { isHttp, isLoginPopup } from './web-address.ts';

export const SHOP = 'persist:shop';
export const POIZON_SELLER = 'persist:poizonp';
export const TOOLS: Tool[] = ['kasks', 'kbids', 'kstore'];
/** The user watches these at work. */
const SHOWN_TOOLS = ['kasks', 'kbids'] as const;
const AUTO_VIEWS = 4;
const REBUILD_MS = 50;
const LOGIN_WINDOW = { width: 520, height: 760, title: '로그인' };
const POPUP_WINDOW = { width: 900, height: 640, title: '새 창' };

let win: MainWindow | null = null;
let relay = () => {};
/** Looks for products in the mall view. */
let siteScript = '';
let site: View | null = null;
const auto: (View | null)[] = Array(AUTO_VIEWS).fill(null);
const embed: Record<Tool, View[]> = { kasks: [], kbids: [], kstore: [] };

const living = (view: View | null | undefined): View | null => (view?.alive ? view : null);
export const siteView = () => living(site);
export const autoView = () => living(auto[0]);
export const autoViews = () => auto.map(living);
export const toolViews = (tool: Tool) => embed[tool].filter(view => view.alive);

/** Sets up the views that are always there. `place` lays all views over the page anew. */
export const openViews = (window: MainWindow, place: () => void, script = '') => {
  win = window;
  relay = place;
  siteScript = script;
  buildSite();
  buildAutoSite();
};

// ---- what every view has --------------------------------------------------------------------------------

const add = (options: { browserKeys?: boolean; script?: string } = {}) =>
  win!.addView({ partition: SHOP, ...options });

const start = (view: Page, address: string) => {
  view.load(address).catch(() => {});
};

/** Its first page keeps the look of the program, also when the user goes back to it. */
const shopFrom = (view: View, first: Start) => {
  view.on('load-end', () => repaintStart(view, first));
  start(view, startPage(first));
};

/** The user has changed the language, the theme or the text size. */
export const changeLook = async () => {
  await translateStart();
  const site = siteView();
  if (site) repaintStart(site, 'site');
  site?.push(SITE_EVENTS.reword.name, null);
  for (const view of autoViews()) if (view) repaintStart(view, 'auto');
  for (const tool of SHOWN_TOOLS) for (const view of toolViews(tool)) repaintStart(view, tool);
};

/** What the page asks, the user answers. While nobody sees it nobody would, and it would stand still. */
const letUserAnswer = (view: View, isFree = () => true) => {
  view.onDialog = request =>
    view.visible && isFree() ? view.askUser(request) : { accept: request.type === 'beforeunload' };
};

/** In a window that a mall has opened, further pages come up in that same window. */
export const guardLoginPopup = (child: Page) => {
  child.onDialog = child.askUser;
  child.onOpen = ({ url }) => {
    if (isHttp(url)) start(child, url);
    return 'deny';
  };
};

const loadInPlace = (view: Page, { url }: OpenRequest): OpenAnswer => {
  if (isHttp(url)) start(view, url);
  return 'deny';
};

/** A page is gone that should always be there: a new one takes its place. */
const rebuild = (build: () => void) => {
  after(REBUILD_MS, () => {
    if (!win?.alive) return;
    build();
    relay();
  });
};

/** After each load the page is asked a few times whether it shows the user's login. Perhaps he has lost it there. */
const watchLogin = (view: View, waits: number[]) => {
  let stop = () => {};
  const look = (turn: number) => {
    stop = after(waits[turn]!, async () => {
      if (!view.alive) return;
      const isSettled = await features.observeVisible(view).catch(() => false);
      if (isSettled || turn === waits.length - 1) features.fixVisibleLogin(view);
      else look(turn + 1);
    });
  };
  const again = () => {
    stop();
    look(0);
  };
  view.on('load-end', again);
  view.on('closed', () => stop());
  return again;
};

// ---- the mall view --------------------------------------------------------------------------------------

type Status = Pick<SiteViewState, 'cards' | 'icons' | 'state' | 'reason'> & { error?: string };
const FRESH: Status = { cards: 0, icons: 0, state: 'ok', reason: '' };
let status = FRESH;
let loadError: string | null = null;
/**
 * Where the user has sent the mall view while the mall has not answered yet. Where a page goes by itself is no address of
 * what he sees meanwhile: he would trust its form with the password of another site.
 */
let ahead = '';

export const siteState = (): SiteViewState => {
  const { error, ...found } = status;
  const url = ahead || site?.url || '';
  return {
    url: isHttp(url) ? url : '',
    title: site?.title ?? '',
    loading: site?.loading ?? false,
    canGoBack: site?.canGoBack ?? false,
    canGoForward: site?.canGoForward ?? false,
    error: error ?? loadError,
    searched: status !== FRESH,
    ...found,
  };
};

const pushSite = () => {
  if (site) push('onSite', siteState());
};

/** What the script in the mall view found on its page. */
export const setSiteStatus = (found: Status) => {
  status = found;
  pushSite();
};

const siteOpens = (view: View, request: OpenRequest): OpenAnswer => {
  if (isLoginPopup(request.url, view.url)) return { popup: LOGIN_WINDOW };
  if (request.how === 'new-window' && (isHttp(request.url) || request.url === 'about:blank')) {
    const { width, height } = { ...POPUP_WINDOW, ...request };
    return {
      popup: { ...POPUP_WINDOW, width: width ?? POPUP_WINDOW.width, height: height ?? POPUP_WINDOW.height },
    };
  }
  return loadInPlace(view, request);
};

const buildSite = () => {
  const view = add({ browserKeys: true, script: siteScript });
  site = view;
  hearSite(view);
  view.onOpen = request => siteOpens(view, request);
  letUserAnswer(view);
  view.on('popup', guardLoginPopup);
  const watch = watchLogin(view, [2500, 4000, 8000]);

  view.on('load-start', ({ url, isSent }) => {
    ahead = isSent ? url : '';
    loadError = null;
    status = FRESH;
    pushSite();
  });
  view.on('load-failed', ({ code, text, main }) => {
    if (!main || code === REPLACED) return;
    ahead = '';
    console.error(`mall view: ${text} (${code})`);
    loadError = whyNoPage(text);
    pushSite();
  });
  view.on('crashed', ({ reason }) => {
    console.error(`mall view: ${reason}`);
    loadError = PAGE_CRASHED;
    pushSite();
  });
  view.on('navigated-within', watch);
  for (const event of ['navigated', 'load-end'] as const) {
    view.on(event, () => {
      ahead = '';
      pushSite();
    });
  }
  for (const event of ['navigated-within', 'title'] as const) view.on(event, pushSite);
  view.on('closed', () => {
    if (site !== view || !win?.alive) return;
    ahead = '';
    loadError = null;
    rebuild(() => {
      buildSite();
      pushSite();
    });
  });
  shopFrom(view, 'site');
};

// ---- the views of auto sourcing -------------------------------------------------------------------------

const buildAutoSite = () => {
  const view = add({ browserKeys: true });
  auto[0] = view;
  view.onOpen = request => {
    if (features.autoRuns()) return 'deny';
    return isLoginPopup(request.url, view.url) ? { popup: LOGIN_WINDOW } : loadInPlace(view, request);
  };
  letUserAnswer(view, () => !features.autoRuns());
  view.on('popup', guardLoginPopup);
  watchLogin(view, [3000]);
  for (const event of ['navigated', 'navigated-within'] as const) {
    view.on(event, ({ url }) => {
      if (auto[0] === view) push('onAutoSite', isHttp(url) ? url : '');
    });
  }
  view.on('closed', () => {
    if (auto[0] === view && win?.alive) rebuild(buildAutoSite);
  });
  shopFrom(view, 'auto');
};

/** The view of that number, made when it is missing, unless `onlyExisting`; the first one is always there. */
export const autoViewAt = (index = 0, onlyExisting = false) => {
  if (!(index in auto)) return null;
  const known = living(auto[index]);
  if (known || onlyExisting || index === 0 || !win?.alive) return known;
  const view = add();
  auto[index] = view;
  view.on('closed', () => {
    if (auto[index] === view) auto[index] = null;
  });
  watchLogin(view, [3000]);
  shopFrom(view, 'auto');
  relay();
  return view;
};

// ---- the views of the KREAM tools -----------------------------------------------------------------------

/** New views for a run of that tool; those of its last run go. */
export const makeEmbed = (tool: Tool, count = 1): View[] => {
  for (const view of embed[tool]) view.close().catch(() => {});
  const views = Array.from({ length: count }, () => add());
  embed[tool] = views;
  relay();
  return [...views];
};

export const embedHome = (tool: Tool) => {
  const first = living(embed[tool][0]);
  const shown = SHOWN_TOOLS.find(other => other === tool);
  if (first) start(first, shown ? startPage(shown) : 'about:blank');
};
