/** Logs in to a site without the user, with the login that he has saved, in a window that nobody sees. */
import { isDeepStrictEqual } from 'node:util';
import type { Page } from '../../../shell/types.ts';
import type { AutoLoginResult, LinkWord, SocialProvider } from '../../contract/page/links.ts';
import { now, today } from '../core/clock.ts';
import * as store from '../core/store.ts';
import { partition } from './browser.ts';
import { blockedBy, type Login } from './form.ts';
import { hiddenPage, load } from './hidden-page.ts';
import { checkedAt, stateOf, viaChrome } from './link-states.ts';
import * as guard from './login-guard.ts';
import { loginBusy } from './login-window.ts';
import { MARKS } from './marks.ts';
import { settle, tagPage } from './page-verdicts.ts';
import { logIn } from './password-road.ts';
import { accountAt } from './providers.ts';
import { type End, KeptOut } from './road.ts';
import { byId, type SiteRecord } from './sites.ts';
import { logInByProvider } from './social-road.ts';

export interface Hooks {
  /** Looks whether the user really is logged in now. */
  verify: (id: string) => Promise<void>;
  /** An attempt has begun or ended. */
  notify: () => void;
}

export interface AttemptOptions {
  /** Though the last attempt was only just now. */
  force?: boolean;
  /** The user has asked for it: he may knock where the program would rather wait. */
  user?: boolean;
  /** A login that is not saved. */
  login?: Login;
}

const MIN_GAP_MS = 600_000;
const TRACE_FILE = 'auto-login-steps.json';
const STEPS = 40;
const STEP = 80;
const DIALOG_STEP = 50;

let hooks: Hooks = { verify: async () => {}, notify: () => {} };
export const init = (given: Hooks) => {
  hooks = given;
};

const running = new Set<string>();
const statuses = new Map<string, { state: AutoLoginResult; at: number }>();

const stepsOf = (id: string) => {
  const site = byId(id);
  return site ? MARKS[site.id].login : undefined;
};
/** Whether the program knows the way through the site's login page, and is let in there. */
export const supported = (id: string) => stepsOf(id) !== undefined && !viaChrome(id);
export const isRunning = (id: string) => running.has(id);
/** `trying`, or how the last attempt ended. */
export const statusOf = (id: string) => statuses.get(id) ?? null;

const setStatus = (id: string, state: AutoLoginResult) => {
  statuses.set(id, { state, at: now() });
  hooks.notify();
};

// ---- an attempt -----------------------------------------------------------------------------------------

/** With what the user logs in: the site's own id and password, or his account elsewhere. */
type Key = { login: Login } | { provider: SocialProvider };

const keyFor = (id: string, given?: Login): Key | null => {
  const login = given ?? store.getCred(id);
  if (login) return { login };
  const provider = store.getSocial(id);
  return provider ? { provider } : null;
};

/** Why there will be no attempt, if so. Nothing is changed and nobody disturbed by it. */
const refusal = (id: string, key: Key | null, { force, user }: AttemptOptions): AutoLoginResult | null => {
  if (!supported(id)) return 'not_now';
  if (stepsOf(id)?.manual) return 'manual';
  if (!key) return 'nocred';
  if (running.has(id)) return 'skipped';
  if (!user && guard.blockedUntil(id)) return 'blocked';
  if (loginBusy()) return 'not_now';

  const bad = guard.refused(id);
  if (bad && 'login' in key && store.credAt(id) > bad.at) guard.resetBad(id);
  else if (bad) return bad.locked ? 'locked' : 'bad';
  if (!user && 'login' in key && guard.isGivenUp(id)) return 'vain';

  if (!force && guard.sinceLastAttempt(id) < MIN_GAP_MS) return 'not_now';
  if (!user && 'login' in key && guard.recentTries(id) >= guard.DAY_MAX) return 'day_limit';
  return null;
};

export const attempt = async (id: string, options: AttemptOptions = {}): Promise<AutoLoginResult> => {
  const key = keyFor(id, options.login);
  const refused = refusal(id, key, options);
  if (refused) return refused;

  if ('login' in key!) guard.addTry(id);
  guard.dropStuck(id);
  guard.noteAttempt(id);
  running.add(id);
  setStatus(id, 'trying');
  const steps: string[] = [];
  const ended = await tryLogin(byId(id)!, key!, steps);
  running.delete(id);
  const end = isOutdated(id, key!) && !SITE_WORDS.includes(ended.result) ? { result: 'error' } : ended;
  remember(id, end);
  store.write(TRACE_FILE, {
    ...store.read(TRACE_FILE, {}),
    [id]: { at: today().toISOString(), steps: [...steps, end.result] },
  });
  setStatus(id, end.result);
  const result = await conclude(id, end, key!);
  if (result !== end.result) setStatus(id, result);
  return result;
};

/** What tells of the site, whatever login it was. */
const SITE_WORDS: AutoLoginResult[] = ['ok', 'blocked'];

/** The user has saved another login meanwhile: how this one ended says nothing of it. */
const isOutdated = (id: string, key: Key) => {
  const saved = keyFor(id);
  return saved !== null && !isDeepStrictEqual(saved, key);
};

/** Whatever the site had to say: the login was sent, and has let nobody in. Where no page tells, he may be. */
const isInVain = ({ result, isSent, isOut }: End) => isSent && (result !== 'ok' || isOut);

const conclude = async (id: string, end: End, key: Key): Promise<AutoLoginResult> => {
  if (end.result === 'ok' && (await isConfirmed(id, end))) {
    if ('login' in key) guard.dropTry(id);
    return 'ok';
  }
  if ('login' in key) {
    if (end.result === 'needs_user' && !end.isSent) guard.shortenTry(id);
    if (isInVain(end) && !guard.refused(id) && guard.noteVain(id, key.login)) return 'vain';
    return end.result === 'ok' ? 'fail' : end.result;
  }
  if (end.result !== 'ok') return end.result;
  // The provider has let the user through: the site wants something of him, too.
  guard.markStuck(id);
  return 'needs_user';
};

/** Where the site has shown him logged out after the login, what was noted before counts no more. */
const isConfirmed = async (id: string, { isOut }: End) => {
  const before = checkedAt(id);
  await hooks.verify(id).catch(() => {});
  return stateOf(id) === 'linked' && !(isOut && checkedAt(id) === before);
};

const tryLogin = async (site: SiteRecord, key: Key, steps: string[]): Promise<End> => {
  const secret = 'login' in key ? key.login.pw : accountAt(key.provider)?.pw;
  /** What a site says may hold what was typed there. */
  const step = (line: string, longest = STEP) => {
    if (steps.length === STEPS) return;
    const told = secret ? line.replaceAll(secret, '***') : line;
    steps.push(told.replace(/\s+/g, ' ').slice(0, longest));
  };
  let isSent = false;
  const sends = () => {
    isSent = true;
  };
  const end = await visit(site, key, step, sends).catch((error): End => {
    if (error instanceof KeptOut) return { result: 'blocked' };
    step(String(error));
    return { result: 'error' };
  });
  return { ...end, isSent };
};

const visit = async (
  site: SiteRecord,
  key: Key,
  step: (line: string, longest?: number) => void,
  sends: () => void,
): Promise<End> => {
  const dialogs: string[] = [];
  const page = hiddenPage(site, {
    onDialog: (message, type) => {
      step(`${type}: ${message}`, DIALOG_STEP);
      // Whether a page may be left says nothing of the login.
      if (type !== 'beforeunload') dialogs.push(message);
    },
  });
  const road = { site, page, step };
  try {
    if ('provider' in key) return await logInByProvider({ ...road, provider: key.provider });
    return await logIn({ ...road, login: key.login, dialogs, sends });
  } finally {
    page.close().catch(() => {});
  }
};

const remember = (id: string, { result, stuck }: End) => {
  if (result === 'bad' || result === 'locked') guard.markBad(id, result === 'locked');
  if (result === 'blocked') guard.markBlock(id);
  if (result === 'needs_user') guard.markStuck(id, stuck);
  if (result === 'ok') guard.clearBlock(id);
};

// ---- a look ---------------------------------------------------------------------------------------------

/** SSG doesn't like to be asked, and its members have these. */
const SSG_MEMBER = ['MBR_ID_ED_NO', 'MEMBER_ID'];
const isSsgMember = async ({ partition: name }: SiteRecord) => {
  const cookies = await partition(name)
    .cookies({ domain: 'ssg.com' })
    .catch(() => []);
  return cookies.some(
    ({ name, expires }) => SSG_MEMBER.includes(name) && (!expires || expires * 1000 > now()),
  );
};

/** Whether the user is logged in, by the site's own page; `lent` is a hidden page that stays open. */
export const check = async (id: string, lent?: Page): Promise<LinkWord> => {
  const site = byId(id);
  if (!site || !supported(id) || running.has(id) || guard.blockedUntil(id) || loginBusy()) return 'unknown';
  if (id === 'ssg' && (await isSsgMember(site))) return 'unknown';

  const before = checkedAt(id);
  const isLent = lent?.alive && lent.partition === site.partition;
  const page = isLent ? lent : hiddenPage(site);
  tagPage(page, site);
  try {
    for (const strong of [false, true]) {
      await load(page, site.home);
      if ((await settle(page, { strong })) || !page.alive) break;
    }
    if (await blockedBy(page)) guard.markBlock(id);
  } finally {
    if (!isLent) page.close().catch(() => {});
  }
  return checkedAt(id) === before ? 'unknown' : stateOf(id);
};
