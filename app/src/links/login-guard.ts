/**
 * Keeps automatic logins from doing harm: no second try with a login that was refused, few tries a day, and a rest for
 * sites that shut visitors out. Lasts over restarts.
 */
import { isRecord } from '../../contract/page/convert.ts';
import type { Stuck } from '../../contract/page/links.ts';
import { ago, left, now, uptime } from '../core/clock.ts';
import * as store from '../core/store.ts';
import type { Login } from './form.ts';

interface Refused {
  at: number;
  /** The site has locked the account after wrong passwords. */
  locked: boolean;
}

/** By site id; `bad` also has the keys of the accounts that serve for many sites. */
interface Guard {
  bad: Record<string, Refused>;
  tries: Record<string, number[]>;
  /** Where the last try came to a point from which only the user can go on. */
  stuck: Record<string, Stuck>;
  /** When the site's rest ends and, under its id with `#n`, how many rests it has had. */
  block: Record<string, number>;
}

const GUARD_FILE = 'auto-login-guard.json';
const DAY_MS = 86_400_000;
const KEPT_TRIES = 10;
/** So long counts a try that has met no login form: the site may be closed for the night. */
const FORMLESS_MS = 6 * 3_600_000;
/** Passwords that the program sends to a site within a day, unless the user asks for more. */
export const DAY_MAX = 2;
/** More than a day's: one bad night of a site's must not end its automatic login. */
const VAIN_MOST = 3;
/** How long a site is left alone, by the number of times before; the last value goes on. */
const BLOCK_STEPS_MIN = [30];
const LONGEST_BLOCK_MS = Math.max(...BLOCK_STEPS_MIN) * 60_000;

const levelOf = (id: string) => `${id}#n`;

const fromFile = (): Guard => {
  const stored = store.read<Record<string, unknown>>(GUARD_FILE, {});
  const part = (name: keyof Guard) => (isRecord(stored[name]) ? stored[name] : {});
  return { bad: part('bad'), tries: part('tries'), stuck: part('stuck'), block: part('block') } as Guard;
};

/** The list of logins asks four things about each of thirty sites in one go, and that at each page of a run. */
let held: Guard | null = null;

const read = (): Guard => {
  if (!held) {
    held = fromFile();
    queueMicrotask(() => {
      held = null;
    });
  }
  return held;
};

const change = (apply: (guard: Guard) => void) => {
  const guard = fromFile();
  apply(guard);
  held = null;
  store.write(GUARD_FILE, guard);
};

// ---- sites that want to be left alone -------------------------------------------------------------------

/** The end of the site's rest, 0 when it has none. */
export const blockedUntil = (id: string): number => {
  const until = Number(read().block[id]) || 0;
  return left(until, LONGEST_BLOCK_MS) ? until : 0;
};

export const blockLevel = (id: string): number => Number(read().block[levelOf(id)]) || 0;

export const markBlock = (id: string) => {
  const level = blockLevel(id);
  const minutes = BLOCK_STEPS_MIN[Math.min(level, BLOCK_STEPS_MIN.length - 1)]!;
  change(({ block }) => {
    block[id] = now() + minutes * 60_000;
    block[levelOf(id)] = level + 1;
  });
};

/** Ends the rest; that there was one is remembered. */
export const liftBlock = (id: string) => change(({ block }) => delete block[id]);

export const clearBlock = (id: string) =>
  change(({ block }) => {
    delete block[id];
    delete block[levelOf(id)];
  });

// ---- logins that were refused ---------------------------------------------------------------------------

/** Also holds what could not be written to the disk. */
let refusals: Map<string, Refused> | undefined;
const allRefused = () => (refusals ??= new Map(Object.entries(read().bad)));

export const refused = (key: string): Refused | undefined => allRefused().get(key);

export const markBad = (key: string, locked: boolean) => {
  const entry = { at: now(), locked };
  allRefused().set(key, entry);
  change(({ bad }) => {
    bad[key] = entry;
  });
};

/** The refused login is no longer saved, or the user has logged in by hand since. */
export const dropBad = (key: string) => {
  allRefused().delete(key);
  change(({ bad, stuck }) => {
    delete bad[key];
    delete stuck[key];
  });
};

/** The user has given another login: nothing speaks against this one. */
export const resetBad = (key: string) => {
  allRefused().delete(key);
  attempts.delete(key);
  change(({ bad, tries, stuck, block }) => {
    delete bad[key];
    delete stuck[key];
    delete tries[key];
    delete block[key];
    delete block[levelOf(key)];
  });
};

// ---- logins that lead nowhere, and nobody knows why -----------------------------------------------------

/** Perhaps the password is wrong, and the site says so in words of its own. The count lies with the saved login. */
export const isGivenUp = (key: string): boolean =>
  store.getCred(key) !== null && store.vainTries(key) >= VAIN_MOST;

/** While a login is under way, the user may save another one, of which its end says nothing. */
export const isSaved = (key: string, { user, pw }: Login) => {
  const saved = store.getCred(key);
  return saved?.user === user && saved.pw === pw;
};

/** Says whether it was once too often. */
export const noteVain = (key: string, login: Login): boolean => {
  if (!isSaved(key, login)) return false;
  store.setVainTries(key, store.vainTries(key) + 1);
  return isGivenUp(key);
};

/** The program does not send it by itself, and has said so. */
export const isHopeless = (key: string): boolean => refused(key) !== undefined || isGivenUp(key);

/** The user is logged in there. */
export const dropVain = (key: string) => void store.setVainTries(key, 0);

// ---- logins that only the user can finish ---------------------------------------------------------------

const REASONS: Stuck[] = ['out', 'approval', 'consent'];

export const needsUser = (id: string): '' | Stuck => {
  const { stuck } = read();
  return id in stuck ? (REASONS.find(reason => reason === stuck[id]) ?? 'site') : '';
};

export const markStuck = (id: string, why: Stuck = 'site') =>
  change(({ stuck }) => {
    stuck[id] = why;
  });

/** The user is logged in, however he got there. */
export const dropStuck = (id: string) => {
  if (needsUser(id)) change(({ stuck }) => delete stuck[id]);
};

// ---- tries ----------------------------------------------------------------------------------------------

/** When each site was tried last, whatever came of it. */
const attempts = new Map<string, number>();
export const sinceLastAttempt = (id: string): number =>
  uptime() - (attempts.get(id) ?? Number.NEGATIVE_INFINITY);
export const noteAttempt = (id: string) => void attempts.set(id, uptime());

const triesOf = ({ tries }: Guard, id: string): number[] => {
  const times = tries[id];
  return Array.isArray(times) ? times.filter(at => ago(at) < DAY_MS) : [];
};

/** Passwords sent within the last day that have not led to a login. */
export const recentTries = (id: string): number => triesOf(read(), id).length;

export const addTry = (id: string) =>
  change(guard => {
    guard.tries[id] = [...triesOf(guard, id), now()].slice(-KEPT_TRIES);
  });

/** The last one counts as if it had been made long ago. */
export const shortenTry = (id: string) =>
  change(guard => {
    const times = triesOf(guard, id);
    if (times.length) guard.tries[id] = [...times.slice(0, -1), now() - DAY_MS + FORMLESS_MS];
  });

export const dropTry = (id: string) =>
  change(guard => {
    guard.tries[id] = triesOf(guard, id).slice(0, -1);
  });
