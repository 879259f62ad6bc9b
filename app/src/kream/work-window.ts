/**
 * The pages in which the KREAM tools work. The user doesn't operate them: the program loads a page, runs short scripts
 * in it and follows what the page sends. All of them share the user's login at KREAM.
 */
import type { App, ChildWindowOptions, Page, Protocol, View } from '../../../shell/types.ts';
import { BLOCK_DOM, BUSY_TEXT, SHUT_TEXT, seenBlock } from '../core/block-pages.ts';
import { sleep, uptime, within } from '../core/clock.ts';
import { SHOP } from '../core/embedded-views.ts';
import { evalIn, inPage, type Script } from '../core/page-script.ts';
import { isHttp } from '../core/web-address.ts';
import { dropExpired, guardDialogs } from '../links/index.ts';
import { BUSY, LOGIN, ORIGIN, PARTNER, PARTNER_LOGIN, SHUT } from './marks/every-page.ts';
import { hearWrites, type Writes } from './writes.ts';

export interface WorkWindow {
  readonly page: Page;
  readonly writes: Writes;
  readonly protocol: Protocol;
  /** An embedded view belongs to whoever made it: it stays, and is no longer watched. A hidden window goes. */
  close(): void;
}

export type Browser = Pick<App, 'openWindow' | 'partition'>;

/** So many does a tool open at the most. */
export const MAX_WORKERS = 5;

const HIDDEN: ChildWindowOptions = {
  width: 1200,
  height: 900,
  title: 'Pelvane JW · KREAM 작업 창',
  partition: SHOP,
  hidden: true,
};

let browser: Browser;
export const useBrowser = (given: Browser) => {
  browser = given;
};

// ---- which there are ------------------------------------------------------------------------------------

const open = new Set<Page>();
let isOver = false;

const HOMES = [ORIGIN, PARTNER];

/** A link or a script on a page may lead to another page of KREAM, and nowhere else. */
const keepHome = (page: Page, homes: string[]) =>
  page.on('load-start', ({ url }) => {
    if (isHttp(url) && !homes.includes(URL.parse(url)!.origin)) page.stop().catch(() => {});
  });

/** Over the given view, else in a hidden window of its own. Fails when the page can't be watched. */
export const openWork = async (view?: View | null, homes = HOMES): Promise<WorkWindow> => {
  if (isOver) throw new Error(NO_WINDOW);
  if (view) return watch(view, homes);
  const own = () => {
    const page = browser.openWindow(HIDDEN);
    const close = () => void page.close().catch(() => {});
    return watch(page, homes).then(
      win => ({ ...win, close }),
      error => {
        close();
        throw error;
      },
    );
  };
  // Now and then the browser leaves a hidden window unfinished for half a minute. The next one is there at once.
  const opened = turn.then(own).catch(own);
  turn = opened.catch(() => {});
  return opened.catch(error => {
    console.error('[kream]', error);
    // Whoever asked for it may tell the user why it failed.
    throw new Error(NO_WINDOW);
  });
};
/** Hidden windows open one after the other: none may use up its time while it waits for the others. */
let turn: Promise<unknown> = Promise.resolve();
const OPEN_MS = 10_000;

const watch = async (page: Page, homes: string[]): Promise<WorkWindow> => {
  open.add(page);
  const offs = [
    page.on('closed', () => open.delete(page)),
    keepHome(page, homes),
    // Nobody need wait for a page that can't answer any more.
    page.on('crashed', () => void page.close().catch(() => {})),
  ];
  page.onOpen = () => 'deny';
  guardDialogs(page);
  const attached = page.protocol();
  const close = () => {
    open.delete(page);
    for (const off of offs) off();
    attached.then(protocol => protocol.detach()).catch(() => {});
  };
  const hear = async () => {
    const protocol = await attached;
    return { page, protocol, writes: await hearWrites(protocol), close };
  };
  return within(OPEN_MS, hear(), HIDDEN.title!).catch(error => {
    close();
    throw error;
  });
};

/** For good: the program ends. */
export const closeAll = () => {
  isOver = true;
  for (const page of open) page.close().catch(() => {});
};

const PICTURES = ['gif', 'png', 'jpg', 'jpeg', 'webp', 'avif'].flatMap(kind => [`*.${kind}`, `*.${kind}?*`]);

/** A run loads hundreds of pages; nobody needs their pictures. */
export const withoutPictures = ({ protocol }: WorkWindow, urls = PICTURES) =>
  protocol.send('Network.setBlockedURLs', { urls }).catch(() => {});

// ---- what they do ---------------------------------------------------------------------------------------

const LOAD_MS = 25_000;

/** Whether the page stopped loading in time, be it with an error. What has come, the caller looks up himself. */
export const load = async ({ page }: WorkWindow, path: string, ms = LOAD_MS): Promise<boolean> => {
  await dropExpired(browser.partition(SHOP)).catch(() => {});
  if (!page.alive) return false;
  const address = new URL(path, ORIGIN).href;
  const timedOut = await page.load(address, { timeout: ms, parsed: true }).then(
    () => false,
    ({ code }) => code === TIMED_OUT,
  );
  return !timedOut;
};
const TIMED_OUT = -7;

/**
 * Leads there and goes on as soon as the new page begins, which is long before it is whole. Gives its address, which may
 * be another one; nothing when none comes in time.
 */
export const goTo = async (win: WorkWindow, path: string, ms: number): Promise<string | undefined> => {
  const begun = Promise.withResolvers<string>();
  const off = win.page.once('navigated', ({ url }) => begun.resolve(url));
  void load(win, path);
  return within(ms, begun.promise, path)
    .catch(() => undefined)
    .finally(off);
};

const RUN_MS = 5000;
const LOOK_MS = 3000;
const GAP_MS = 60;

/** What the script gives; nothing when it fails or takes too long. */
export const run = <T>({ page }: WorkWindow, script: Script<T>, ms = RUN_MS): Promise<T | undefined> =>
  page.alive ? evalIn(page, script, ms) : Promise.resolve(undefined);

type Truthy<T> = Exclude<T, null | undefined | false | 0 | ''>;
export interface Patience {
  gap?: number;
  /** Somebody has called the work off: nothing more is awaited. */
  isOver?: () => boolean;
}

/** So long the page waits by itself before it tells that it has nothing yet. */
const TURN_MS = 400;

/** The same script, asked again and again in the page: a question from here would cost more than its answer. */
const patient = <T>({ text, among }: Script<T>, gap: number, ms: number): Script<T> => ({
  text: `(async () => {
    for (const end = performance.now() + ${ms}; ; ) {
      const value = await ${text};
      if (value || performance.now() >= end) return value;
      await new Promise(done => setTimeout(done, ${gap}));
    }
  })()`,
  among,
});

/** The script's first answer that is not empty; nothing when none comes in time. */
export const waitFor = async <T>(
  win: WorkWindow,
  script: Script<T>,
  ms: number,
  { gap = GAP_MS, isOver = () => false }: Patience = {},
): Promise<Truthy<T> | undefined> => {
  const end = uptime() + ms;
  while (uptime() < end && win.page.alive && !isOver()) {
    const value = await run(win, patient(script, gap, Math.min(TURN_MS, end - uptime())), LOOK_MS);
    if (value) return isOver() ? undefined : (value as Truthy<T>);
    await sleep(gap);
  }
  return;
};

// ---- kept out -------------------------------------------------------------------------------------------

export const LOGIN_GONE = 'KREAM 로그인이 풀렸어요. 플랫폼 로그인 화면에서 KREAM 에 다시 로그인해 주세요.';
export const PARTNER_LOGIN_GONE =
  'KREAM 판매자센터 로그인이 풀렸어요. 플랫폼 로그인 화면에서 다시 로그인해 주세요.';
export const NO_WINDOW = 'KREAM 작업 창을 열지 못했어요. 잠시 뒤 다시 해 주세요.';
export const KEPT_OUT = 'KREAM이 접속을 잠시 막았어요. 10분쯤 뒤에 다시 해 주세요.';
/** KREAM has too much to do, whoever asks. */
export const OVERLOADED = 'KREAM이 잠시 응답하지 않아요. 10분쯤 뒤에 다시 해 주세요.';
/** Nothing that is asked soon would be answered otherwise. */
export const isKeptOut = (halt: string) => halt === KEPT_OUT || halt === OVERLOADED;

const look = (seen: typeof seenBlock, shut: string, busy: string, widgets: string) => ({
  origin: location.origin,
  path: location.pathname,
  isShut: seen(shut, widgets) !== '',
  isBusy: seen(busy, widgets) !== '',
  status:
    (performance.getEntriesByType('navigation') as PerformanceNavigationTiming[])[0]?.responseStatus ?? 0,
});
const HEAD = inPage(look, seenBlock, `${SHUT_TEXT}|${SHUT}`, `${BUSY_TEXT}|${BUSY}`, BLOCK_DOM);

export interface Head {
  /** KREAM's own page stands there, and no error in its place. */
  answers: boolean;
  /** Why no work can be done on it, in words for the user; empty when nothing is in the way. */
  halt: string;
  /** How KREAM has answered for the page; 0 when nobody knows. */
  status: number;
}

export const headOf = async (win: WorkWindow): Promise<Head> => {
  const head = await run(win, HEAD, LOOK_MS);
  if (!head) return { answers: false, halt: '', status: 0 };
  const { origin, path, isShut, isBusy, status } = head;
  const isPartner = origin === PARTNER;
  const isOut = path.startsWith(isPartner ? PARTNER_LOGIN : LOGIN);
  const gone = isPartner ? PARTNER_LOGIN_GONE : LOGIN_GONE;
  return {
    answers: HOMES.includes(origin) && status < 400,
    halt: isOut ? gone : isShut ? KEPT_OUT : isBusy ? OVERLOADED : '',
    status,
  };
};

/** The page shows its login page. */
export const isLoginGone = ({ halt }: Head) => halt === LOGIN_GONE || halt === PARTNER_LOGIN_GONE;

/** Why no work can be done: the login is gone, or KREAM keeps its visitors out. Empty when nothing is in the way. */
export const guard = async (win: WorkWindow): Promise<string> => (await headOf(win)).halt;
