/** An account that has shown its login page or keeps visitors out is left alone for a while, or until the next login. */
import { uptime } from '../../core/clock.ts';
import { isKeptOut, LOGIN_GONE, PARTNER_LOGIN_GONE } from '../work-window.ts';

export type Account = 'kream' | 'kreampartner';

const REST_MS = 600_000;
/** So long after a login was taken out a page may tell of it that was asked for before the next one stood. */
const LATE_MS = 120_000;

/** The list of the user's logins, handed in by the program. */
export interface Logins {
  isLinked: (account: string) => boolean;
  noteLost: (account: string) => void;
}
let logins: Logins = { isLinked: () => false, noteLost: () => {} };
export const useLogins = (given: Logins) => {
  logins = given;
};

export const isLinked = (account: Account) => logins.isLinked(account);

/** By site: when the user has last taken out his login there, perhaps for that of another account. */
const leftAt = new Map<string, number>();
/** Where the next login has not been seen yet. */
const awaited = new Set<string>();
export const noteLeft = (site: string) => {
  leftAt.set(site, uptime());
  awaited.add(site);
};
/** True once, as soon as he is in again. */
export const isInAnew = (account: Account) => isLinked(account) && awaited.delete(account);
export const hasLeft = (account: Account, since: number) =>
  (leftAt.get(account) ?? Number.NEGATIVE_INFINITY) > since;

const away: Record<Account, { until: number; wasOut: boolean }> = {
  kream: { until: 0, wasOut: false },
  kreampartner: { until: 0, wasOut: false },
};

/** Passes on why a reading has failed, and keeps the watch away where that won't change by itself. */
export const noteHalt = (account: Account, reason: string) => {
  const isOut = reason === LOGIN_GONE || reason === PARTNER_LOGIN_GONE;
  if (!isOut && !isKeptOut(reason)) return reason;
  if (isOut && isLinked(account) && hasLeft(account, uptime() - LATE_MS)) return reason;
  if (isOut && isLinked(account)) logins.noteLost(account);
  away[account] = { until: uptime() + REST_MS, wasOut: isOut && !isLinked(account) };
  return reason;
};

export const isBack = (account: Account) => {
  away[account].until = 0;
};

export const rests = (account: Account) => {
  const { until, wasOut } = away[account];
  if (wasOut && isLinked(account)) isBack(account);
  return until > uptime() && away[account].until > 0;
};
