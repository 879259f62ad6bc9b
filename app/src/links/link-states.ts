/** The last verdict on each site: is the user logged in there? Kept in a file, and told to the page. */
import type { MainWindow } from '../../../shell/types.ts';
import { isRecord } from '../../contract/page/convert.ts';
import type { LinkRow, LinkWord } from '../../contract/page/links.ts';
import { after, ago, today, uptime } from '../core/clock.ts';
import * as store from '../core/store.ts';
import type { PageProbe } from './probe.ts';
import { byId, RECORDS, type SiteRecord } from './sites.ts';

export type Verdict = Exclude<LinkWord, 'never' | 'unknown'>;

export interface LinkState {
  state: Verdict;
  /** ISO time of the verdict. */
  checkedAt: string;
  /** Since the user last unlinked the site himself. */
  wasLinked: boolean;
  reason: string;
}

/** What this module knows of a row by itself; the saved login and the automatic one are others' knowledge. */
type Known =
  'id' | 'group' | 'cat' | 'label' | 'state' | 'checkedAt' | 'expired' | 'reason' | 'busy' | 'checking';
export type RowExtra = Omit<LinkRow, Known>;

export interface Hooks {
  getWin: () => MainWindow | null;
  notify: (rows: LinkRow[]) => void;
  extra: (id: string) => RowExtra;
  /** A site where the user was logged in has logged him out. */
  onExpired: (id: string) => void;
  onLinked?: (id: string) => void;
  onLoginClosed: (id: string) => void;
  /** Whether the user logs in to the site with his own Chrome, and how that login is checked. */
  viaChrome?: (id: string) => boolean;
  chromeCheck?: (id: string) => Promise<LinkWord>;
  /** He is about to log in there. */
  chromeBusy?: (id: string) => boolean;
}

const FILE = 'links.json';
const DIAG_FILE = 'link-diag.json';
const TRACE_FILE = 'link-trace.json';
const TRACES = 80;
const REASON = 40;
const MERGE_MS = 5000;

let hooks: Hooks;
const states = new Map<string, LinkState>();
const checks = new Set<string>();
let loginAt = '';
let mergedAt = Number.NEGATIVE_INFINITY;

export const init = (given: Hooks) => {
  hooks = given;
  states.clear();
  takeOver();
  trace({ ev: 'start', ...countOf() });
};

export const getWin = () => hooks.getWin();
export const loginClosed = (id: string) => hooks.onLoginClosed(id);
export const viaChrome = (id: string) => hooks.viaChrome?.(id) ?? false;
/** The verdict of the user's own Chrome on a site that is used there. */
export const chromeCheck = (id: string) => (viaChrome(id) ? hooks.chromeCheck?.(id) : undefined);

// ---- the file -------------------------------------------------------------------------------------------

/** Takes entries from the file that are not known yet; says how many. */
const takeOver = () => {
  mergedAt = uptime();
  const found = Object.entries(store.read<Record<string, unknown>>(FILE, {})).filter(
    ([id, entry]) => !states.has(id) && isRecord(entry),
  );
  for (const [id, entry] of found) states.set(id, entry as unknown as LinkState);
  return found.length;
};

const merge = () => {
  if (uptime() - mergedAt < MERGE_MS) return;
  const added = takeOver();
  if (!added) return;
  trace({ ev: 'merge', added });
  after(0, tell);
};

const keep = (id: string, state: LinkState) => {
  mergedAt = Number.NEGATIVE_INFINITY;
  merge();
  states.set(id, state);
  store.write(FILE, Object.fromEntries(states));
  tell();
};

// ---- verdicts -------------------------------------------------------------------------------------------

export const record = (id: string, state: Verdict, { reason = '', chrome = false } = {}) => {
  if (viaChrome(id) && !chrome) return;
  if (stateOf(id) === 'linked' && state === 'unlinked') hooks.onExpired(id);
  if (state === 'linked') hooks.onLinked?.(id);
  keep(id, {
    state,
    checkedAt: today().toISOString(),
    wasLinked: state === 'linked' || wasLinked(id),
    reason: reason.slice(0, REASON),
  });
};

/** What a market reader found in passing; other words than these two say nothing. */
export const noteResult = (id: string, state: unknown) => {
  if (byId(id) && (state === 'linked' || state === 'unlinked')) record(id, state);
};

/** The user has unlinked the site: nothing has expired. */
export const forget = (id: string) =>
  keep(id, { state: 'unlinked', checkedAt: today().toISOString(), wasLinked: false, reason: '' });

export const stateOf = (id: string): LinkWord => states.get(id)?.state ?? 'never';
/** ISO time of the verdict; nothing when a wrong clock says that it is still to come. */
export const checkedAt = (id: string) => {
  const at = states.get(id)?.checkedAt ?? '';
  return Number.isFinite(ago(Date.parse(at))) ? at : '';
};
export const wasLinked = (id: string) => states.get(id)?.wasLinked ?? false;
export const countOf = () => ({
  n: states.size,
  linked: [...states.values()].filter(({ state }) => state === 'linked').length,
});

// ---- the list of the page -------------------------------------------------------------------------------

const rowOf = ({ id, group, cat, label }: SiteRecord): LinkRow => ({
  id,
  group,
  cat,
  label,
  state: stateOf(id),
  checkedAt: checkedAt(id) || null,
  expired: stateOf(id) === 'unlinked' && wasLinked(id),
  reason: states.get(id)?.reason ?? '',
  busy: loginAt === id || (hooks.chromeBusy?.(id) ?? false),
  checking: checks.has(id),
  ...hooks.extra(id),
});

export const list = (): LinkRow[] => {
  merge();
  return RECORDS.filter(({ alt }) => !alt).map(rowOf);
};

export const tell = () => hooks.notify(list());

export const setChecking = (ids: string | string[], on: boolean) => {
  for (const id of [ids].flat()) {
    if (on) checks.add(id);
    else checks.delete(id);
  }
  tell();
};

/** The site whose login window is open, or none. */
export const setLoginAt = (id: string) => {
  loginAt = id;
  tell();
};

// ---- for finding out later why a verdict was given ------------------------------------------------------

export const trace = (event: { ev: string } & Record<string, unknown>) => {
  const events = store.read<unknown[]>(TRACE_FILE, []);
  const t = today().toISOString().slice(5, 19);
  store.write(TRACE_FILE, [...(Array.isArray(events) ? events : []), { t, ...event }].slice(-TRACES));
};

export const diag = (id: string, { loggedIn, loggedOut, blocked, host, hints, cookies }: PageProbe) => {
  const at = today().toISOString();
  const last = { at, loggedIn, loggedOut, blocked, host, hints, ...(cookies && { cookies }) };
  store.write(DIAG_FILE, { ...store.read(DIAG_FILE, {}), [id]: last });
};
