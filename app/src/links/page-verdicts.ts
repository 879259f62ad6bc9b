/** The verdict of a page that is loaded anyway. */
import type { Page } from '../../../shell/types.ts';
import type { LinkWord } from '../../contract/page/links.ts';
import { sleep, uptime } from '../core/clock.ts';
import { isHttp } from '../core/web-address.ts';
import { diag, record } from './link-states.ts';
import { NO_JUDGE_HOSTS } from './marks.ts';
import { cookieNames, readPage, stateFrom } from './probe.ts';
import { isAt, type SiteRecord, siteOfUrl } from './sites.ts';

/** Right after the start pages show themselves logged out for a while. */
const BOOT_MS = 180_000;
const bootAt = uptime();

/** Pages opened for one site: on its hosts they are judged for it, though another site may have them too. */
const tags = new WeakMap<Page, SiteRecord>();
export const tagPage = (page: Page, site: SiteRecord) => tags.set(page, site);

const siteOfPage = (page: Page) => {
  const tagged = tags.get(page);
  return tagged && isAt(page.url, tagged) ? tagged : siteOfUrl(page.url);
};

/** Steps of a login that show nothing of its result. */
const PASSING = /callback|about:blank|\/popup\//i;

/** Whose login the page may tell something of. */
const siteToldOf = (page: Page) => {
  const { url } = page;
  const isSilent = !isHttp(url) || PASSING.test(url) || NO_JUDGE_HOSTS.includes(new URL(url).hostname);
  return isSilent ? null : siteOfPage(page);
};

/** What the page shows of its visitor's login, as it is: nothing is noted, also not right after the start. */
export const shownBy = async (page: Page): Promise<LinkWord> => {
  const site = siteToldOf(page);
  const probe = site && (await readPage(page, site));
  return probe && siteToldOf(page) === site ? stateFrom(probe) : 'unknown';
};

/** Sites that a first look found logged out, until a second one. */
export const pendingOut = new Set<string>();

/**
 * Takes the verdict of a loaded page. True when there is no more to find out, false when the page may be asked again
 * later. Only `strong` believes that the user is logged out, or a login that nothing but a cookie shows; `deferOut`
 * leaves the first to a second look.
 */
export const observeVisible = async (page: Page, strong = false, deferOut = false): Promise<boolean> => {
  const site = siteToldOf(page);
  if (!site) return true;

  const probe = await readPage(page, site);
  // Meanwhile the page may have gone on to another site.
  if (!probe || siteOfPage(page) !== site) return false;
  const state = stateFrom(probe);
  diag(site.id, state === 'unknown' ? { ...probe, cookies: await cookieNames(site) } : probe);

  if (state === 'blocked') {
    record(site.id, state, { reason: probe.blocked ?? '' });
    return true;
  }
  if (state === 'unlinked') {
    if (!strong || uptime() - bootAt < BOOT_MS) return false;
    if (deferOut) pendingOut.add(site.id);
    else record(site.id, state);
    return true;
  }
  if (state !== 'linked') return false;
  pendingOut.delete(site.id);
  const clear = probe.domIn !== probe.loggedOut;
  if (!clear && !strong) return false;
  record(site.id, state);
  return true;
};

const SETTLE_MS = [2000, 2500, 2500];

/**
 * Looks at a page that has just loaded until it has told its verdict, which may take a few seconds. Only the last look
 * is a strong one, and that only if the caller wants it.
 */
export const settle = async (page: Page, { strong = true, deferOut = false } = {}): Promise<boolean> => {
  for (const [turn, wait] of SETTLE_MS.entries()) {
    await sleep(wait);
    if (!page.alive) return false;
    const last = turn === SETTLE_MS.length - 1;
    if (await observeVisible(page, strong && last, deferOut).catch(() => false)) return true;
  }
  return false;
};
