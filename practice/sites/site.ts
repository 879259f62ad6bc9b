/** What a site of the practice world is. */
import type { Answer, Arrived, Replacements } from '../exchange.ts';
import type { Lasting } from '../lasting.ts';
import type { Listing } from '../listings.ts';
import type { Routes } from '../routes.ts';
import type { SiteId } from './all.ts';

/**
 * How a site shows itself: by the visitor's login, to him logged out until he logs in anew, closed to him, asking
 * whether he is human, tired of his many requests, as far away as real sites are, slow, broken, cut off in the middle of a page, redesigned.
 */
export type Face =
  | 'normal'
  | 'signed-out'
  | 'blocked'
  | 'captcha'
  | 'limited'
  | 'distant'
  | 'slow'
  | 'failing'
  | 'half'
  | 'changed';

/** What a test or a person may change about a site. */
export interface SiteControl extends Replacements {
  id: string;
  face: Face;
  /** Ways that a site is seen to have at times, by the names that its pages give them. */
  habits: Set<string>;
  /** The practice world's time, in ms. */
  now: () => number;
  /** When this world began. */
  born: number;
  record: Lasting['record'];
  /** Another site of the same world. */
  other: (id: SiteId) => SiteControl;
}

export interface Visit {
  url: URL;
  /** What a form sent. */
  form: URLSearchParams;
  body: unknown;
  headers: Arrived['headers'];
  cookies: Map<string, string>;
  signedIn: boolean;
  /** The practice world's time, in ms. */
  now: number;
  habits: SiteControl['habits'];
  /** The site in this world: what it remembers is kept by it. */
  site: SiteControl;
}

export interface Site {
  id: string;
  /** The site answers at these names and at all below them. */
  domains: string[];
  /** The cookies that a login leaves, a value behind those whose value counts; the first one decides. */
  session: string[];
  /** What a visitor gets whom the site keeps out. */
  blocked?: Answer;
  /** What the mall sells, and where it shows it. */
  listings?: Listing[];
  addressOf?: (listing: Listing) => string;
  /** Its search and the lists beside it, by what they are called; see `address.ts` for how addresses are written. */
  search?: string;
  lists?: Record<string, string>;
  /** The list of what has become much cheaper. */
  sale?: string;
  /** What a buyer learns there of what he has paid for an order, where that isn't the sum for the goods. */
  paid?: 'with-shipping' | 'never';
  pages: Routes<Visit, Answer>;
}

/** What a site remembers, made when it is first asked for. With a name it is there again at the next start. */
export const memory = <T extends object>(make: (site: SiteControl) => T, name?: string) => {
  const kept = new WeakMap<SiteControl, T>();
  return (site: SiteControl): T => {
    if (!kept.has(site)) {
      const own = () => make(site);
      kept.set(site, name ? site.record(`${site.id} ${name}`, own) : own());
    }
    return kept.get(site)!;
  };
};

export const redirect = (to: string | URL, headers: Answer['headers'] = {}): Answer => ({
  status: 302,
  headers: { ...headers, Location: String(to) },
});

export const plain = (text: string) => text.replace(/[&<>"']/g, sign => `&#${sign.charCodeAt(0)};`);

/** Data as it may stand in a page's script. */
export const inScript = (value: unknown) => JSON.stringify(value).replaceAll('<', '\\u003c');
