/** The sites whose logins the program keeps, and which addresses are theirs. */
import { isBelow, SITES, type Site, type SiteId, type SiteKind } from '../../contract/sites.ts';
import { POIZON_SELLER, SHOP } from '../core/embedded-views.ts';

export interface SiteRecord {
  id: SiteId;
  /** A market where the user sells, or a mall. */
  group: 'resell' | 'shop';
  label: string;
  cat: SiteKind;
  hosts: readonly string[];
  /** The hosts on which its members type their password. */
  signIn: readonly string[];
  /** The page with the login form. */
  login: string;
  /** The page with the buttons of Kakao and others. */
  socialLogin: string;
  /** The page that shows whether its visitor is logged in. */
  home: string;
  /** What a check in a hidden window loads. */
  loginUrl: string;
  /** Where its logins live. */
  partition: string;
  /** A second account on a site that the table has already: never listed, and no address is said to be its own. */
  alt: boolean;
}

/** Their login page sends members on, or greets them: it tells most about a login. */
const CHECKED_AT_LOGIN: SiteId[] = ['musinsa', 'cm29', 'converse', 'nike'];

const recordOf = ([id, site]: [SiteId, Site]): SiteRecord => {
  const home = site.check ?? site.home;
  const alt = id === 'poizonp';
  return {
    id,
    group: site.kind === '리셀 플랫폼' ? 'resell' : 'shop',
    label: site.label,
    cat: site.kind,
    hosts: site.hosts,
    signIn: [new URL(site.login).hostname, ...(site.signIn ?? [])],
    login: site.login,
    socialLogin: site.socialLogin ?? site.login,
    home,
    loginUrl: CHECKED_AT_LOGIN.includes(id) ? site.login : home,
    partition: alt ? POIZON_SELLER : SHOP,
    alt,
  };
};

export const RECORDS: readonly SiteRecord[] = Object.entries(SITES).map(entry =>
  recordOf(entry as [SiteId, Site]),
);

export const byId = (id: string): SiteRecord | null => RECORDS.find(site => site.id === id) ?? null;

/** What the user knows the site as. */
export const labelOf = (id: string): string => byId(id)?.label ?? id;

const hostOf = (url: string) => URL.parse(url)?.hostname ?? '';

/** Whether the address lies on one of the site's hosts; others may lie there too (see `siteOfUrl`). */
export const isAt = (url: string, site: SiteRecord) => isBelow(hostOf(url), site.hosts);

/** Whose address this is. */
export const siteOfUrl = (url: string): SiteRecord | null =>
  RECORDS.find(site => !site.alt && isAt(url, site)) ?? null;

/**
 * Whether this site's password may be typed on a page with this address. Between the answer and the typing the page
 * can change: whoever types makes sure, in the page itself, that it still is on the same host.
 */
export const mayType = (url: string, { signIn }: Pick<SiteRecord, 'signIn'>): boolean => {
  const address = URL.parse(url);
  return address?.protocol === 'https:' && signIn.includes(address.hostname);
};
