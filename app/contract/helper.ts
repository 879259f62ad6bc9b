/** How the browser helper, an extension in the user's own Chrome, talks to the program on the same computer. */

export const HELPER_PORT = 47_831;

export const HELPER_PATHS = {
  /** POST: `PairAnswer`, while a pairing window is open. */
  pair: '/v1/pair',
  /** GET: says that the helper is there. */
  ping: '/v1/ping',
  /** GET: the next page to read, as soon as there is one. 204: none for a while; ask again. */
  next: '/v1/next',
  /** POST `HelperResult`. */
  result: '/v1/result',
} as const;

/** Every request but the pairing carries the token. */
export const TOKEN_HEADER = 'x-jw-token';
/** `1` on a pairing request that has no origin. */
export const PAIR_HEADER = 'x-jw-pair';

export interface PairAnswer {
  token: string;
  port: number;
}

export interface HelperJob {
  id: string;
  url: string;
}

export interface HelperResult {
  id: string;
  ok: boolean;
  data?: unknown;
  error?: string;
}

// ---- what the helper reads, by mall ---------------------------------------------------------------------

interface Answer {
  /** The mall keeps the helper out. */
  blocked?: boolean;
}

export interface SsgPage extends Answer {
  title: string;
  h1: string;
  prices: string[];
  /** First option, second option, count. */
  stock: [string, string, number | null][];
  benefit: { label: string; amount: string }[];
  brand: string;
  options: string[];
  seller: string[];
  texts: string[];
}

export interface SsfPage extends Answer {
  ogTitle: string;
  title: string;
  sizes: { size: string; qty: number | null; opt: string }[];
  benefit: string[];
  price: string;
  model: string[];
  pays: string[];
}

export interface NikePage extends Answer {
  sizes: { size: string; soldOut: boolean }[];
  style: string;
  name: string;
  title: string;
  price: string;
}

export interface NikeMemberPage extends Answer {
  loggedIn: boolean;
}

export interface NikeOrdersPage extends Answer {
  list: string[];
  details: { href: string; lines: string[] }[];
}
