/** What one loaded page tells about the user's login on its site. */
import type { Page } from '../../../shell/types.ts';
import type { LinkWord } from '../../contract/page/links.ts';
import { BLOCK_DOM, BLOCK_TEXT, seenBlock } from '../core/block-pages.ts';
import { partition } from './browser.ts';
import { readLogin } from './login-reader.ts';
import { COMMON, MARKS, type SiteMarks } from './marks.ts';
import { isAt, type SiteRecord } from './sites.ts';

export interface PageProbe {
  /** A cookie that only members have is there. */
  byCookie: boolean;
  /** The page itself looks like a member's, or like a stranger's. Both may be true. */
  domIn: boolean;
  loggedOut: boolean;
  /** By the cookie or by the page. */
  loggedIn: boolean;
  /** Why the site keeps the visitor out. */
  blocked: string | null;
  host: string;
  hints: string[];
  /** The names of the site's cookies, for finding out later why nothing could be told. */
  cookies?: string[];
}

const FRAMES = 6;
const FRAME_LIMIT_MS = 4000;
const HINTS = 6;
const COOKIES = 40;

const cookiesOf = async ({ partition: name, hosts, loginUrl }: SiteRecord) => {
  const jar = partition(name);
  const asked = [...hosts.map(domain => ({ domain })), { url: loginUrl }];
  const found = await Promise.all(asked.map(filter => jar.cookies(filter).catch(() => [])));
  return found.flat();
};

export const cookieNames = async (site: SiteRecord): Promise<string[]> => {
  const cookies = await cookiesOf(site);
  return [...new Set(cookies.map(({ name }) => name))].slice(0, COOKIES);
};

export const hasLoginCookie = async (site: SiteRecord): Promise<boolean> => {
  const { cookies: wanted = [] } = MARKS[site.id];
  if (!wanted.length) return false;
  const cookies = await cookiesOf(site);
  return cookies.some(({ name, value }) => wanted.includes(name) || wanted.includes(`${name}=${value}`));
};

const readFrame = async (page: Page, frame: string | undefined, { cookies, login, ...marks }: SiteMarks) => {
  const run = { frame, private: true, timeout: FRAME_LIMIT_MS };
  const [reading, blocked] = await Promise.all([
    page.run(readLogin, { ...run, args: [marks, COMMON] }),
    page.run(seenBlock, { ...run, args: [BLOCK_TEXT, BLOCK_DOM] }),
  ]);
  return { ...reading, blocked };
};

/** Nothing when the page can't be asked. */
export const readPage = async (page: Page, site: SiteRecord): Promise<PageProbe | null> => {
  const frames = await page.frames().catch(() => []);
  const own = frames.filter(({ url }) => isAt(url, site)).slice(0, FRAMES);
  const asked = own.length ? own.map(({ id }) => id) : [undefined];
  const answers = await Promise.all(
    asked.map(frame => readFrame(page, frame, MARKS[site.id]).catch(() => null)),
  );
  const readings = answers.filter(answer => answer !== null);
  if (!readings.length) return null;

  const byCookie = await hasLoginCookie(site);
  const domIn = readings.some(({ loggedIn }) => loggedIn);
  return {
    byCookie,
    domIn,
    loggedOut: readings.some(({ loggedOut }) => loggedOut),
    loggedIn: byCookie || domIn,
    blocked: readings.find(({ blocked }) => blocked)?.blocked ?? null,
    host: URL.parse(page.url)?.host ?? '',
    hints: readings.flatMap(({ hints }) => hints).slice(0, HINTS),
  };
};

/** A page that shows both signs, or none, decides nothing; the cookie speaks only where the page is silent. */
export const stateFrom = ({
  blocked,
  domIn,
  loggedOut,
  byCookie,
}: Pick<PageProbe, 'blocked' | 'domIn' | 'loggedOut' | 'byCookie'>): LinkWord => {
  if (blocked) return 'blocked';
  if (domIn !== loggedOut) return domIn ? 'linked' : 'unlinked';
  return byCookie && !domIn ? 'linked' : 'unknown';
};
