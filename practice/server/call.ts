/** What the areas of the maker's server have in common. */
import type { Clock } from '../clock.ts';
import type { Lasting } from '../lasting.ts';
import type { Routes } from '../routes.ts';

export interface Account {
  email: string;
  /** Null: the identity service keeps it. */
  password: string | null;
  name: string;
  phone: string;
  /** The version of the terms that was agreed to. */
  terms: string;
  admin: boolean;
  /** What the server's areas keep of it. */
  records: Record<string | symbol, unknown>;
}

export interface Call {
  // biome-ignore lint/suspicious/noExplicitAny: what a program sends is judged where it is used
  body: any;
  query: URLSearchParams;
  /** The access token, if one came. */
  token: string;
  /** Whoever has asked still waits for the answer. */
  isOpen: () => boolean;
}
export interface OwnCall extends Call {
  account: Account;
}

/** An area's calls: `open` ones for everybody, `own` ones for whoever is logged in. */
export interface Area {
  open?: Routes<Call>;
  own?: Routes<OwnCall>;
}

export interface Mail {
  to: string;
  kind: 'verify' | 'reset';
  subject: string;
  /** What the reader is asked to press. */
  link: string;
  at: number;
}

/** Settings of the whole server, and what its parts tell each other. A test may change each at any time. */
export interface Office {
  readonly clock: Clock;
  readonly record: Lasting['record'];
  /** When this world began. */
  readonly born: number;
  provider: string;
  termsVersion: string;
  minVersion: string;
  /** How long an access token lives. */
  tokenSeconds: number;
  /** Hears of each mail that goes out. */
  onMail?: (mail: Mail) => void;
}

export class Refusal extends Error {
  readonly status: number;
  readonly body: unknown;
  constructor(status: number, code: string, message: string, body: unknown = { error: { code, message } }) {
    super(message);
    this.status = status;
    this.body = body;
  }
}

/**
 * A record of an area for each account, made when it is first asked for; it goes when the account goes. With a name it is
 * there again at the next start.
 */
export const perAccount = <T>(make: (account: Account) => T, name?: string) => {
  const key = name ?? Symbol('until the end');
  return (account: Account): T => (account.records[key] ??= make(account)) as T;
};
