/** The logins of malls and markets that the user typed once, encrypted as a whole, by site id or provider key. */
import { isRecord } from '../../contract/page/convert.ts';
import type { LinkRow, SocialProvider } from '../../contract/page/links.ts';
import { now } from './clock.ts';
import { readSealed, writeSealed } from './user-files.ts';

const FILE = 'logins.bin';

/** These malls test whether a person logs in, and refuse or lock whoever fails: the user has to want it. */
const AUTO_OFF_DEFAULT = ['wconcept', 'hmall', 'cjonstyle'];

const MASK_MOST = 6;

export interface SavedLogin {
  user: string;
  /** Only while the user lets a password be kept. */
  pw: string;
  at: number;
  mode: 'id' | 'social';
  /** The social provider chosen for the site. */
  social: SocialProvider;
  /** Automatic login, once the user has set it. */
  auto: boolean;
  /** How often in a row this id and password have led nowhere, and nobody knew why. */
  vain: number;
}
type Entry = Partial<SavedLogin>;

/** What the list of sites shows of a saved login. */
export type CredSummary = Pick<
  LinkRow,
  'autoOn' | 'uid' | 'pwSaved' | 'idpwKept' | 'saved' | 'user' | 'social'
>;

const TYPES: Record<string, string> = {
  user: 'string',
  pw: 'string',
  at: 'number',
  mode: 'string',
  social: 'string',
  auto: 'boolean',
  vain: 'number',
} satisfies Record<keyof SavedLogin, string>;

const entryFrom = (stored: unknown): Entry =>
  isRecord(stored)
    ? Object.fromEntries(Object.entries(stored).filter(([name, value]) => typeof value === TYPES[name]))
    : {};

const understand = (text: string) => {
  const stored: unknown = JSON.parse(text);
  if (!isRecord(stored)) throw new Error('no record of logins');
  return new Map(Object.entries(stored).map(([site, entry]) => [site, entryFrom(entry)]));
};

/** For whoever asks for one site after the other; no longer, since nobody else shall find them in the memory. */
let atHand: Map<string, Entry> | null = null;
const letGo = () => {
  atHand = null;
};

const load = (): Map<string, Entry> => {
  if (!atHand) setImmediate(letGo);
  atHand ??= readSealed(FILE, understand) ?? new Map();
  return atHand;
};
const save = (logins: Map<string, Entry>) => {
  letGo();
  return writeSealed(FILE, JSON.stringify(Object.fromEntries(logins)));
};

const entryOf = (site: string) => load().get(site) ?? {};

const change = (site: string, made: (old: Entry) => Entry): boolean => {
  const logins = load();
  return save(logins.set(site, made(logins.get(site) ?? {})));
};

const keptAuto = ({ auto }: Entry) => (auto === undefined ? {} : { auto });

export const setCred = (site: string, user: string, pw: string) =>
  change(site, old => ({
    user,
    pw,
    at: now(),
    mode: 'id',
    ...(old.social ? { social: old.social } : {}),
    ...keptAuto(old),
  }));

/** Keeps the id and forgets the password. */
export const setUserOnly = (site: string, user: string) =>
  change(site, old => ({ user, at: now(), ...keptAuto(old) }));

export const setSocial = (site: string, provider: SocialProvider) =>
  change(site, old => ({ ...old, social: provider, mode: 'social' }));

export const setModeId = (site: string): boolean => {
  const { user, pw } = entryOf(site);
  return Boolean(user && pw) && change(site, old => ({ ...old, mode: 'id' }));
};

export const setAuto = (site: string, auto: boolean) => change(site, old => ({ ...old, auto }));

export const vainTries = (site: string) => entryOf(site).vain ?? 0;
export const setVainTries = (site: string, vain: number) =>
  vainTries(site) === vain || change(site, old => ({ ...old, vain }));

export const delCred = (site: string): boolean => {
  const logins = load();
  return !logins.delete(site) || save(logins);
};

// ---- what an entry means --------------------------------------------------------------------------------

const idLogin = ({ user, pw, mode }: Entry) => (user && pw && mode !== 'social' ? { user, pw } : null);
const socialLogin = ({ social, pw, mode }: Entry) => (social && (mode === 'social' || !pw) ? social : '');
const autoOn = (site: string, { auto }: Entry) => auto ?? !AUTO_OFF_DEFAULT.includes(site);

export const getCred = (site: string) => idLogin(entryOf(site));
export const getSocial = (site: string) => socialLogin(entryOf(site));
export const getAuto = (site: string) => autoOn(site, entryOf(site));
export const credAt = (site: string) => entryOf(site).at ?? 0;
export const hasLogin = (site: string) => {
  const entry = entryOf(site);
  return Boolean(idLogin(entry) || socialLogin(entry));
};

const masked = (user: string) =>
  user.length <= 3
    ? `${user[0]}**`
    : user.slice(0, 2) + '*'.repeat(Math.min(user.length - 3, MASK_MOST)) + user.at(-1);

export const credInfo = (site: string): CredSummary => {
  const entry = entryOf(site);
  const login = idLogin(entry);
  const social = login ? '' : socialLogin(entry);
  return {
    autoOn: autoOn(site, entry),
    uid: entry.user ?? '',
    pwSaved: login !== null,
    idpwKept: Boolean(entry.user && entry.pw),
    saved: Boolean(login || social),
    user: login ? masked(login.user) : '',
    ...(social ? { social } : {}),
  };
};
