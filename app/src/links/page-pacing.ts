/**
 * Two malls shut out whoever loads pages as fast as a program does. So the program's own page loads there keep their
 * distance, and after a block page it leaves the mall alone for a while. What the user opens himself is never held up.
 */
import type { HookedRequest, Page, Partition } from '../../../shell/types.ts';
import type { MallRest } from '../../contract/page/links.ts';
import { isBelow, SITES } from '../../contract/sites.ts';
import { UNANNOUNCED } from '../core/block-pages.ts';
import { left, now, sleep, today, uptime } from '../core/clock.ts';
import * as store from '../core/store.ts';

export const GAP_MS = 20_000;
const REST_MS = 30 * 60_000;
const HOUR_MS = 60 * 60_000;

type PacedSite = MallRest['site'];

/** How their block pages put it; unseen on the real sites. */
const REFUSALS = [
  '비정상적인 (접근|접속)',
  `(접근|접속)이 ((일시적으로|잠시) )?(제한|차단|거부)( ?(되었|됐)|${UNANNOUNCED})`,
  '요청이 너무 많습니다', // noi18n
  '자동화된 환경\\(봇\\)',
  'This request was blocked by our security service',
  'Powered by\\s*imperva',
].join('|');
const PACED: Record<PacedSite, { file: string; block: string }> = {
  ssg: { file: 'ssg-guard.json', block: REFUSALS },
  ssf: { file: 'ssf-guard.json', block: REFUSALS },
};
const IDS = Object.keys(PACED) as PacedSite[];

/** The last time that a site kept the program out. */
interface Block {
  at: string;
  url: string;
  text: string;
  /** How many pages the program had loaded there within the hour before. */
  opens1h: number;
}

interface Pace {
  restUntil: number;
  /** When the next page may be loaded. */
  nextAt: number;
  last: Block | null;
  opens: number[];
}

const newPace = (): Pace => ({ restUntil: 0, nextAt: 0, last: null, opens: [] });
const paces: Record<PacedSite, Pace> = { ssg: newPace(), ssf: newPace() };

export interface Hooks {
  /** Whether the user himself looks at the page and moves in it. */
  userView: (page: Page) => boolean;
  notify: (rest: MallRest) => void;
}
let hooks: Hooks = { userView: () => false, notify: () => {} };

// ---- how things stand -----------------------------------------------------------------------------------

export const siteOf = (url: string): PacedSite | null => {
  const host = URL.parse(url)?.hostname ?? '';
  return IDS.find(id => isBelow(host, SITES[id].hosts)) ?? null;
};

export const resting = (site: PacedSite = 'ssg') => left(paces[site].restUntil, REST_MS) > 0;

export const restsAt = (url: string) => {
  const site = siteOf(url);
  return !!site && resting(site);
};

/** Milliseconds until the site's next page may be loaded. */
export const untilFree = (site: PacedSite = 'ssg') => Math.max(0, paces[site].nextAt - uptime());

const opensOfHour = (pace: Pace) => {
  pace.opens = pace.opens.filter(at => uptime() - at <= HOUR_MS);
  return pace.opens.length;
};

export const state = (site: PacedSite = 'ssg') => {
  const { restUntil, last } = paces[site];
  return { resting: resting(site), until: restUntil, last, opens1h: opensOfHour(paces[site]) };
};

// ---- loading --------------------------------------------------------------------------------------------

/** Waits for the site's next turn; false when it rests and no page of it may be loaded. */
export const gate = async (site: PacedSite): Promise<boolean> => {
  if (resting(site)) return false;
  const pace = paces[site];
  const wait = untilFree(site);
  pace.opens.push(uptime());
  pace.nextAt = uptime() + wait + GAP_MS;
  if (wait) await sleep(wait);
  return !resting(site);
};

const patternsOf = (host: string) => [`*://${host}/*`, `*://*.${host}/*`];

export const install = (partition: Partition, given: Hooks) => {
  hooks = given;
  for (const id of IDS) {
    const { restUntil, last } = store.read<Partial<Pace>>(PACED[id].file, {});
    paces[id] = {
      ...newPace(),
      restUntil: typeof restUntil === 'number' ? restUntil : 0,
      last: last ?? null,
    };
  }
  keepPace(partition);
};

/** What the program loads in the pages of this partition waits for its turn. */
export const keepPace = (partition: Pick<Partition, 'hook'>) => {
  const patterns = IDS.flatMap(id => SITES[id].hosts.flatMap(patternsOf));
  const decide = ({ url, main, onward, page }: HookedRequest) => {
    const site = siteOf(url);
    if (!site || !main || hooks.userView(page)) return true;
    // Where the site itself sends a load on, that is no new one.
    return onward ? !resting(site) : gate(site);
  };
  partition.hook(patterns, decide, { documents: true });
};

// ---- being kept out -------------------------------------------------------------------------------------

/** In the page: its text from where it says that it keeps its visitor out, or nothing. */
const readRefusal = (words: string) => {
  const text = `${document.title} ${document.body?.innerText ?? ''}`.slice(0, 2500).replace(/\s+/g, ' ');
  return new RegExp(`(${words}).*`, 'i').exec(text)?.[0] ?? '';
};

const blockJs = (site: PacedSite) => `(${readRefusal})(${JSON.stringify(PACED[site].block)})`;
/** The same for a page in which only the user acts. */
export const REFUSAL = { read: readRefusal, words: REFUSALS };

const rest = (site: PacedSite, url: string, text: string) => {
  const wasResting = resting(site);
  const pace = paces[site];
  pace.restUntil = now() + REST_MS;
  pace.last = {
    at: today().toISOString(),
    url: url.replace(/\?.*/s, '').slice(0, 120),
    text: text.replace(/\s+/g, ' ').slice(0, 150),
    opens1h: opensOfHour(pace),
  };
  store.write(PACED[site].file, { restUntil: pace.restUntil, last: pace.last });
  if (!wasResting) hooks.notify({ site, until: pace.restUntil, why: url });
};

/**
 * Every page that may come to these sites is looked at after each load, the user's own too. Not where the site is used
 * in another browser (`counts`): that it keeps out this one says nothing.
 */
export const watch = (page: Page, counts: (site: PacedSite) => boolean = () => true) => {
  page.on('load-end', async () => {
    const { url } = page;
    const site = siteOf(url);
    if (!site || !counts(site)) return;
    const text = await page.run<string>(blockJs(site), { private: true }).catch(() => '');
    if (text) rest(site, url, text);
  });
};
