/**
 * The user's own Chrome, for sites that keep every other browser out. Each site has a profile of its own there: its
 * login is made and kept in it, and the program reads the site in tabs beside.
 */
import { rm } from 'node:fs/promises';
import path from 'node:path';
import type { App, OtherBrowser, OtherBrowserOptions, Page, Partition } from '../../../shell/types.ts';
import type { SiteId } from '../../contract/sites.ts';
import { after } from '../core/clock.ts';
import { hook } from '../core/hooks.js';
import { tell } from './link-states.ts';
import { guardDialogs } from './page-dialogs.ts';
import * as pacing from './page-pacing.ts';
import { siteOfUrl } from './sites.ts';

const CHROME_ONLY: SiteId[] = ['ssf'];
/** Starting it anew takes longer than most readings. */
const IDLE_MS = 8 * 3_600_000;
const LOAD_MS = 20_000;

export interface Chrome extends Pick<OtherBrowserOptions, 'resolve' | 'flags'> {
  /** Its program file; null where none is installed. */
  file: string | null;
}

let chrome: Chrome = { file: null };
let app: Pick<App, 'openBrowser' | 'dataDir'>;
export const init = (on: typeof app, given: Chrome) => {
  app = on;
  chrome = given;
};

/** It can't be driven on this computer: the program's own windows do as well as they can. */
let isUnfit = false;

const wantsChrome = (id: string) => CHROME_ONLY.some(site => site === id);
/** Whether the program uses the site there. */
export const isUsedFor = (id: string) => chrome.file !== null && !isUnfit && wantsChrome(id);
/** The site needs it, and there is none on this computer. */
export const isMissingFor = (id: string) => chrome.file === null && wantsChrome(id);
/** A developer may want to see what the program's own views make of the site. */
const mayRead = (id: string) => isUsedFor(id) && hook('JW_CHROME_READ') !== '0';

// ---- one browser for each site --------------------------------------------------------------------------

interface Running {
  browser: OtherBrowser;
  isWanted: boolean;
  stopClock: () => void;
}
const running = new Map<string, Running>();
const profileOf = (id: string) => path.join(app.dataDir, 'chrome-profiles', id);

const start = (id: string): Running => {
  const { file, resolve, flags } = chrome;
  const browser = app.openBrowser({ file: file!, profile: profileOf(id), resolve, flags });
  const begun: Running = { browser, isWanted: true, stopClock: () => {} };
  browser.once('closed', () => {
    begun.stopClock();
    if (running.get(id) === begun) running.delete(id);
  });
  browser.ready().catch(error => {
    if (!begun.isWanted) return;
    console.error(`${file}:`, error);
    isUnfit = true;
    tell();
  });
  pacing.keepPace(browser.partition);
  running.set(id, begun);
  return begun;
};

const keepOn = (id: string) => {
  const used = running.get(id);
  used?.stopClock();
  if (used) used.stopClock = after(IDLE_MS, () => close(id), { idle: true });
};

export const browserOf = (id: string): OtherBrowser => {
  const { browser } = running.get(id) ?? start(id);
  keepOn(id);
  return browser;
};

/** The next one begins when this one has put its logins away. */
const close = async (id: string) => {
  const used = running.get(id);
  if (!used) return;
  running.delete(id);
  used.isWanted = false;
  used.stopClock();
  await used.browser.close();
};

export const closeAll = () => Promise.all([...running.keys()].map(close));

/** The user's login there, and all else that the site has left. */
export const wipe = async (id: string) => {
  await close(id);
  await rm(profileOf(id), { recursive: true, force: true, maxRetries: 5 });
};

// ---- pages ----------------------------------------------------------------------------------------------

/** Works unseen, with the user's login there; whoever asked for it closes it. */
export const newPage = (id: string): Page => {
  const page = browserOf(id).openPage();
  guardDialogs(page);
  pacing.watch(page);
  page.on('load-start', () => keepOn(id));
  if (hook('JW_CHROME_SHOW') === '1') page.reveal().catch(() => {});
  return page;
};

export const pageFor = (id: string): Page | null => (mayRead(id) ? newPage(id) : null);

const lanes = new Map<string, Page>();
/** The one that stays for whoever comes again and again. */
export const laneFor = (id: string, lane: string): Page | null => {
  if (!mayRead(id)) return null;
  const key = `${id}:${lane}`;
  const kept = lanes.get(key);
  if (kept?.alive) return kept;
  const page = newPage(id);
  lanes.set(key, page);
  return page;
};

const idOf = (url: string) => siteOfUrl(url)?.id ?? '';
export const reads = (url: string) => mayRead(idOf(url));

/** For requests without a page; null where the site is not read there. */
export const partitionOf = (url: string): Partition | null =>
  reads(url) ? browserOf(idOf(url)).partition : null;

/** A page of a site that is read there; null for all others. */
export const openHidden = async (url: string) => {
  const page = pageFor(idOf(url));
  if (!page) return null;
  let code = 0;
  page.on('navigated', ({ status }) => {
    code = status || code;
  });
  const ok = await page.load(url, { timeout: LOAD_MS }).then(
    () => true,
    () => false,
  );
  return { w: page, ok, code: () => code };
};
