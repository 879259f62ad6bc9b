/** The finder's hidden windows, with the user's logins at the malls, and what any page in them may turn out to be. */
import type { App, Page } from '../../../shell/types.ts';
import { BLOCK_DOM, BLOCK_TEXT, seenBlock } from '../core/block-pages.ts';
import { SHOP } from '../core/embedded-views.ts';
import { evalIn, inPage } from '../core/page-script.ts';
import * as links from '../links/index.ts';
import { guardDialogs } from '../links/index.ts';
import { isRefusal } from '../mall/index.ts';

const SIZE = { width: 1280, height: 900 };
const LOAD_MS = 20_000;

export type Browser = Pick<App, 'openWindow'>;

/** The last HTTP status that each has met; it may come a moment after the page. */
const statuses = new WeakMap<Page, number>();
const statusOf = (page: Page) => statuses.get(page) ?? 0;

const noteStatus = (page: Page) =>
  page.on('navigated', ({ status }) => {
    if (status) statuses.set(page, status);
  });

export const openPage = (browser: Browser): Page => {
  const page = browser.openWindow({ ...SIZE, partition: SHOP, hidden: true });
  guardDialogs(page);
  noteStatus(page);
  return page;
};

/** Does the task in this page or, for a mall that is read in the user's own Chrome, in one that is there for it alone. */
export const where = async <T>(mall: string, page: Page, task: (page: Page) => Promise<T>): Promise<T> => {
  const own = links.inChrome.pageFor(mall);
  if (!own) return task(page);
  noteStatus(own);
  try {
    return await task(own);
  } finally {
    own.close().catch(() => {});
  }
};

/** `parsed`: that the document is there is enough. False: nothing has come. */
export const load = (page: Page, url: string, { parsed = false } = {}): Promise<boolean> => {
  statuses.set(page, 0);
  return page.load(url, { timeout: LOAD_MS, parsed }).then(
    () => true,
    () => false,
  );
};

/** What a broken mall shows is no answer, nor what it shows at an address that it no longer has. */
export const isBroken = (page: Page) => statusOf(page) >= 400;

const BLOCKED = inPage(seenBlock, BLOCK_TEXT, BLOCK_DOM);
export const isBlocked = async (page: Page) =>
  isRefusal(statusOf(page)) || Boolean(await evalIn(page, BLOCKED));

const saysNothingFound = () =>
  /검색\s*결과가\s*없|검색된\s*상품이\s*없|일치하는\s*상품이\s*없|검색\s*결과\s*0\s*건/.test(
    (document.body?.innerText ?? '').slice(0, 6000),
  );
const NOTHING_FOUND = inPage(saysNothingFound);
export const hasNothing = async (page: Page) => (await evalIn(page, NOTHING_FOUND)) === true;
