/** Looks in the market windows whether the user is still logged in, and notes it among his logins. */
import type { Page } from '../../../shell/types.ts';
import { sleep } from '../core/clock.ts';
import { evalIn, inPage } from '../core/page-script.ts';
import { features } from '../features.ts';
import { noteResult, observeVisible } from '../links/index.ts';
import { authCheck } from './account-page.ts';
import { cfg, HOMES } from './addresses.ts';
import { probeId } from './choices.ts';
import { checkBlocked, navigate } from './pages.ts';
import { poizonSearchPage } from './poizon/search.ts';
import { type Blocked, enqueue } from './queue.ts';
import { setDiag } from './records.ts';
import { ensureWindow, type WorkKind } from './slots.ts';

/** In which window a site is looked at, and the page that is judged when no other has told. */
const SITES = {
  kream: { kind: 'kream', home: HOMES.kream },
  musinsa: { kind: 'check', home: HOMES.musinsa },
  cm29: { kind: 'check', home: HOMES.cm29 },
  poizon: { kind: 'poizon', home: cfg.poizonUrl },
} satisfies Record<string, { kind: WorkKind; home: string }>;
type Site = keyof typeof SITES;
const isSite = (site: string): site is Site => Object.hasOwn(SITES, site);

/** The verdict goes to the user's logins; the answer only tells whether the look was possible. */
type Looked = { ok: true } | Blocked | { error: 'unknown' };

const blockOn = async (page: Page, site: Site): Promise<Blocked | null> => {
  const reason = await checkBlocked(SITES[site].kind, page);
  return reason ? { error: 'blocked', reason } : null;
};

const note = (site: Site, isMember: boolean | null | undefined) => {
  if (typeof isMember === 'boolean') noteResult(site, isMember ? 'linked' : 'unlinked');
};

// ---- Musinsa --------------------------------------------------------------------------------------------

const PROBE_MS = 12_000;
/** Asked for when the user has looked up none yet. Unseen. */
const PROBE_ITEM = '996177';

/** Its pages may look like a member's without the session of one. */
const probeMusinsa = (page: Page) =>
  evalIn(page, inPage(features.pageProbeMusinsa, probeId() ?? PROBE_ITEM), PROBE_MS);

// ---- a look ---------------------------------------------------------------------------------------------

const WORDS = new Map<boolean | null, string>([
  [true, 'in'],
  [false, 'out'],
]);

/** True when the account page has told. */
const byAccount = async (page: Page, site: Site): Promise<boolean> => {
  const isMember = await authCheck(page, site);
  const path = URL.parse(page.url)?.pathname ?? '';
  setDiag(`auth-${site}`, { result: WORDS.get(isMember) ?? 'unknown', path });
  const isDoubted = isMember && site === 'musinsa' && !cfg.offline && (await probeMusinsa(page)) === false;
  note(site, isDoubted ? false : isMember);
  return isMember !== null;
};

const byPortal = async (page: Page): Promise<boolean> => {
  const { error } = await poizonSearchPage(page, { steps: [] }, true);
  // It notes by itself that the portal wants a login.
  if (!error) note('poizon', true);
  return !error || error === 'not_logged_in';
};

const FIRST_LOOK_MS = 1500;
const NEXT_LOOK_MS = 2500;
const LOOKS = 4;

const byHome = async (page: Page, site: Site) => {
  const isMusinsa = site === 'musinsa';
  for (let look = 1; look <= LOOKS; look++) {
    await sleep(look === 1 ? FIRST_LOOK_MS : NEXT_LOOK_MS);
    const isSettled = await observeVisible(page, look === LOOKS && !isMusinsa).catch(() => false);
    if (isSettled && !isMusinsa) break;
  }
  if (isMusinsa) note(site, await probeMusinsa(page));
};

const look = async (site: Site): Promise<Looked> => {
  const page = ensureWindow(SITES[site].kind);
  const hasTold = site === 'poizon' ? await byPortal(page) : await byAccount(page, site);
  if (hasTold) return { ok: true };
  // A site that keeps us out is not asked for another page.
  const keptOut = await blockOn(page, site);
  if (keptOut) return keptOut;
  await navigate(page, SITES[site].home);
  const keptOutNow = await blockOn(page, site);
  if (keptOutNow) return keptOutNow;
  await byHome(page, site);
  return { ok: true };
};

export const verify = async (site: string): Promise<Looked> =>
  isSite(site) ? enqueue(SITES[site].kind, () => look(site), { low: true }) : { error: 'unknown' };
