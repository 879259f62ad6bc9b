/** Keeps the user's logins alive: sees which have run out, and logs in again where he allows it. */
import type { Page } from '../../../shell/types.ts';
import type { AutoLoginResult, LinkRow } from '../../contract/page/links.ts';
import { ago, now, sleep, uptime } from '../core/clock.ts';
import { autoViews } from '../core/embedded-views.ts';
import { SELFTEST_M8, testsItself } from '../core/modes.js';
import { pool } from '../core/pool.ts';
import { push } from '../core/requests.ts';
import { publicState } from '../core/server-client.ts';
import * as store from '../core/store.ts';
import { attempt, check, isRunning, statusOf, supported } from './auto-login.ts';
import { note } from './chrome-login.ts';
import type { Login } from './form.ts';
import { checkHidden } from './hidden-check.ts';
import { checkedAt, list, setChecking, stateOf, tell, viaChrome } from './link-states.ts';
import { isHopeless } from './login-guard.ts';
import { labelOf, siteOfUrl } from './sites.ts';
import { isInHands, logsInByHand } from './users-hands.ts';

/** The program works with these in windows of its own, and sees there whether the user is logged in. */
const VERIFIED_BY_MARKET = ['kream', 'poizon', 'musinsa', 'cm29'];
const VERIFY_GAP_MS = 3 * 60_000;
const KEEP_CHECK_N = 2;
const KEEP_LOGIN_N = 2;
const KEEP_FRESH_MS = 15 * 60_000;
/** With the saved account there is no way in: only the user can change that. */
const HOPELESS = ['bad', 'locked'];
const FIX_LOOK_MS = 1000;
const FIX_LOOKS = 60;

export interface Services {
  verifyMarket: (id: string) => Promise<unknown>;
  autoRuns: () => boolean;
  /** What a run that broke off has noted last may be wrong. */
  lastExitClean: boolean;
  /** Whether the program may log in where nobody has asked it to. */
  mayLogInUnasked: boolean;
}

let services: Services;
export const init = (given: Services) => {
  services = given;
};

export const startedAt = now();
let verifying = false;
let verifiedAt = Number.NEGATIVE_INFINITY;
let keeping = false;
const fixing = new Set<string>();

/** While the program tests itself it leaves the logins alone, unless the test is about them. */
const cfg = { enabledInSelftest: false };
const isAtRest = () => testsItself && !(SELFTEST_M8 && cfg.enabledInSelftest);
const mayAct = () => publicState().loggedIn && !isAtRest();
const isMarket = (id: string) => VERIFIED_BY_MARKET.includes(id);

// ---- logging in -----------------------------------------------------------------------------------------

export interface Run {
  /** The user has asked for it. */
  user?: boolean;
  /** Nobody waits for it: the page tells only what went wrong. */
  quiet?: boolean;
  /** An account that is not saved. */
  login?: Login;
}

export const runAuto = async (
  id: string,
  { user = false, quiet = false, login }: Run = {},
): Promise<AutoLoginResult> => {
  const isWanted = !viaChrome(id) && (user || (services.mayLogInUnasked && store.getAuto(id)));
  if (!isWanted || !mayAct() || !(login || store.hasLogin(id))) return 'skipped';
  if (!user && (await logsInByHand(id))) return 'skipped';
  // Else he would hear it again with each page that he opens there.
  const isOld = !user && isHopeless(id);
  const result = await attempt(id, { force: user, user, login }).catch(error => {
    console.error(`login at ${id}:`, error);
    return 'error';
  });
  tell();
  push('onAuto', { id, label: labelOf(id), result, social: store.getSocial(id), quiet: quiet || isOld });
  return result;
};

// ---- looking --------------------------------------------------------------------------------------------

/** How many looks go on at each site right now; those whose turn in a round is still to come don't count. */
const looks = new Map<string, number>();
const countLook = (id: string, more: 1 | -1) => looks.set(id, (looks.get(id) ?? 0) + more);
export const isLookedAt = (id: string) => (looks.get(id) ?? 0) > 0;
export const lookingAt = async <T>(id: string, task: Promise<T>) => {
  countLook(id, 1);
  return task.finally(() => countLook(id, -1));
};

/** A look that fails has seen nothing. */
const look = async (id: string) => {
  try {
    if (isMarket(id)) await lookingAt(id, services.verifyMarket(id));
    else return await lookingAt(id, supported(id) ? check(id) : checkHidden(id));
  } catch (error) {
    console.error(`login check of ${id}:`, error);
  }
  return 'unknown';
};

const lookAndTell = async (id: string) => {
  setChecking(id, true);
  await look(id);
  setChecking(id, false);
};

export const verifyOne = async (id: string) => {
  if (mayAct()) await lookAndTell(id);
};

/** Unless forced, at most once in a few minutes. */
export const verifyLinks = async (force: boolean) => {
  if (verifying || !mayAct() || (!force && uptime() - verifiedAt < VERIFY_GAP_MS)) return;
  verifying = true;
  verifiedAt = uptime();
  await Promise.all(VERIFIED_BY_MARKET.filter(id => stateOf(id) !== 'never').map(lookAndTell));
  verifying = false;
  for (const id of VERIFIED_BY_MARKET) if (stateOf(id) !== 'linked') await runAuto(id);
};

// ---- the round of all sites -----------------------------------------------------------------------------

export const isKeeping = () => keeping;

const freshLink = (id: string) => {
  const at = Date.parse(checkedAt(id));
  const isTrusted = services.lastExitClean || at > startedAt;
  return stateOf(id) === 'linked' && ago(at) < KEEP_FRESH_MS && isTrusted;
};

const isWorthLook = ({ id, state, saved }: LinkRow) => {
  if (!supported(id)) return state !== 'never';
  return (saved || state !== 'never') && !HOPELESS.includes(statusOf(id)?.state ?? '');
};

/** Those that the program can log in to by itself. */
const checkAndRenew = async (ids: string[]) => {
  const states = await pool(ids, KEEP_CHECK_N, look);
  const lost = ids.filter((id, at) => states[at] === 'unlinked' && store.hasLogin(id));
  const settled = ids.filter(id => !lost.includes(id));
  setChecking(settled, false);
  const renewAll = (those: string[]) =>
    pool(those, KEEP_LOGIN_N, async id => {
      await runAuto(id, { quiet: true });
      setChecking(id, false);
    });
  const bySocial = lost.filter(id => store.getSocial(id));
  // The first of them logs in to Kakao or Naver itself, and opens the door for the others.
  const [first, ...others] = bySocial;
  await Promise.all([
    renewAll(lost.filter(id => !bySocial.includes(id))),
    first && renewAll([first]).then(() => renewAll(others)),
  ]);
};

/** Unless forced, sites that were seen logged in just now are left out. */
export const keepLogins = async (force: boolean) => {
  if (keeping || !mayAct()) return;
  const due = list().filter(row => !isMarket(row.id) && isWorthLook(row) && (force || !freshLink(row.id)));
  const ids = due.map(({ id }) => id);
  const others = ids.filter(id => !supported(id));
  const inWindow = others.filter(id => !viaChrome(id));
  const inChrome = others.filter(viaChrome);
  note('keepLogins', {
    force,
    ids: ids.length,
    chromeIds: inChrome,
    viaChromeSsf: viaChrome('ssf'),
    stateSsf: stateOf('ssf'),
  });
  keeping = true;
  try {
    setChecking(ids, true);
    await Promise.all([
      checkAndRenew(ids.filter(supported)),
      pool(inWindow, 1, lookAndTell),
      pool(inChrome, 1, lookAndTell),
    ]);
  } finally {
    setChecking(ids, false);
    keeping = false;
  }
};

// ---- a page that the user looks at ----------------------------------------------------------------------

const renew = async (id: string) => {
  if ((await runAuto(id)) !== 'skipped') return;
  // Perhaps somebody else is at it already.
  for (let looks = 0; isRunning(id) && looks < FIX_LOOKS; looks++) await sleep(FIX_LOOK_MS);
};

/**
 * Its site has logged the user out: logs in again and shows him the page as a member sees it. Whoever is typing there
 * may want to use another account.
 */
export const fixVisibleLogin = async (view: Page) => {
  const site = view.alive ? siteOfUrl(view.url) : null;
  if (!site || fixing.has(site.id) || stateOf(site.id) !== 'unlinked') return;
  if (!store.hasLogin(site.id) || !supported(site.id)) return;
  fixing.add(site.id);
  try {
    if (await isInHands(view)) return;
    await renew(site.id);
    const isStillThere = view.alive && siteOfUrl(view.url) === site;
    const isAutoAtWork = services.autoRuns() && autoViews().some(auto => auto === view);
    if (stateOf(site.id) !== 'linked' || !isStillThere || isAutoAtWork || (await isInHands(view))) return;
    await view.reload().catch(() => {});
  } finally {
    fixing.delete(site.id);
  }
};
