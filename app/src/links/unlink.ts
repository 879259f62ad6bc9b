/** Takes the user's login at one site out of the program's browser, and leaves all other sites as they are. */
import type { Result } from '../../contract/page/row.ts';
import { isBelow } from '../../contract/sites.ts';
import * as cache from '../core/local-cache.ts';
import { features } from '../features.ts';
import { partition } from './browser.ts';
import { isUsedFor, wipe } from './chrome.ts';
import { forget } from './link-states.ts';
import { byId, isAt, type SiteRecord, siteOfUrl } from './sites.ts';

export const NOT_UNLINKED: Result = {
  ok: false,
  message: '연결을 해제하지 못했어요. 잠시 뒤 다시 시도해 주세요.',
};

/** Sites can share a domain: the partner centre lies below KREAM's. */
const isOthers = (host: string, site: SiteRecord) => {
  const owner = siteOfUrl(`https://${host}`);
  return owner !== null && owner !== site && owner.partition === site.partition;
};

const concerns = (domain: string, site: SiteRecord) =>
  (isBelow(domain, site.hosts) || site.hosts.some(host => isBelow(host, [domain]))) &&
  !isOthers(domain, site);

const originsOf = (site: SiteRecord, domains: string[]) => {
  const pages = [site.login, site.socialLogin, site.home, site.loginUrl].filter(url => isAt(url, site));
  const hosts = [...site.hosts.flatMap(host => [host, `www.${host}`]), ...domains];
  return new Set([...pages.map(url => new URL(url).origin), ...hosts.map(host => `https://${host}`)]);
};

export const unlink = async (id: string): Promise<Result> => {
  const site = byId(id);
  if (!site) return { ok: false, message: '알 수 없는 판매처예요.' };
  const jar = partition(site.partition);
  features.leaveSite(id);
  try {
    const all = (await jar.cookies()).map(cookie => ({ ...cookie, host: cookie.domain.replace(/^\./, '') }));
    const own = all.filter(({ host }) => concerns(host, site));
    await Promise.all(own.map(({ name, domain, path }) => jar.removeCookie({ name, domain, path })));
    const origins = originsOf(
      site,
      own.map(({ host }) => host),
    );
    await Promise.allSettled([...origins].map(origin => jar.clearStorage(origin)));
    await jar.flush();
    if (isUsedFor(id)) await wipe(id);
  } catch (error) {
    console.error(`unlinking ${id}:`, error);
    return NOT_UNLINKED;
  }
  forget(id);
  // Whoever has looked there meanwhile took the old login for the next one.
  features.leaveSite(id);
  // Whoever logs in there next has coupons and points of his own.
  if (site.group === 'shop') for (const kind of ['lookup', 'benefit'] as const) cache.clear(kind);
  return { ok: true };
};
