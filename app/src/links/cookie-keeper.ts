/**
 * Many malls keep a login only until the browser ends, so the user would have to log in again after every start. Here
 * such cookies get a life of their own, which is renewed as long as the program runs.
 */
import type { Cookie, Partition } from '../../../shell/types.ts';
import { isBelow } from '../../contract/sites.ts';
import { after, ago, every, now } from '../core/clock.ts';
import * as store from '../core/store.ts';

export const KEEP_MS = 30 * 86_400_000;
const WRITE_MS = 1500;
const SAVE_MS = 3000;
const FIRST_SWEEP_MS = 5000;
const SWEEP_MS = 10 * 60_000;
/** A site that sends the same cookie with every page makes us write it only so often. */
const SAME_MS = 30 * 60_000;
const MAX_KEYS = 3000;
/** Members of many malls come in through their Kakao account. */
const SIGN_IN_HOST = 'kakao.com';

/** Some sites leave a new one with every visit. */
const JUNK = /\d{10}|^__px_probe/;
const JUNK_VALUE = 2;

const keyOf = ({ domain, path, name }: Cookie) => `${domain}|${path || '/'}|${name}`;

class CookieKeeper {
  readonly #file: string;
  #partition: Partition | null = null;
  #domains: string[] = [];
  /** The cookies that last only because of us; the newest last. */
  readonly #kept = new Set<string>();
  readonly #pending = new Set<string>();
  readonly #done = new Map<string, { v: string; at: number }>();
  #stopWrite: (() => void) | null = null;
  #stopSave = () => {};

  constructor(file: string) {
    this.#file = file;
  }

  start = (partition: Partition, domains: readonly string[]) => {
    this.#partition = partition;
    this.#domains = [...new Set([...domains, SIGN_IN_HOST])];
    const { keys } = store.read<{ keys?: unknown }>(this.#file, {});
    if (Array.isArray(keys)) for (const key of keys.slice(-MAX_KEYS)) this.#kept.add(String(key));
    partition.on('cookies-changed', ({ set, removed }) => {
      for (const cookie of set) this.#changed(cookie);
      for (const cookie of removed) this.#removed(cookie);
    });
    after(FIRST_SWEEP_MS, () => this.cleanJunk().then(this.#sweep), { idle: true });
    every(SWEEP_MS, this.#sweep, { idle: true });
  };

  /** Before quitting: what the sites have set until now may not be lost. */
  flush = async () => {
    if (!this.#partition) return;
    await this.#sweep();
    this.#save();
  };

  #cookies = () => this.#partition!.cookies().catch(() => []);
  #isWatched = ({ domain }: Cookie) => isBelow(domain.replace(/^\./, ''), this.#domains);

  #changed(cookie: Cookie) {
    const done = this.#done.get(keyOf(cookie));
    const isSame = done?.v === cookie.value && ago(done.at) < SAME_MS;
    if (cookie.expires !== undefined || !this.#isWatched(cookie) || JUNK.test(cookie.name) || isSame) return;
    this.#pending.add(keyOf(cookie));
    this.#stopWrite ??= after(WRITE_MS, this.#writePending, { idle: true });
  }

  /** The user has logged out, or the cookie's time was over. */
  #removed(cookie: Cookie) {
    const key = keyOf(cookie);
    this.#pending.delete(key);
    this.#done.delete(key);
    if (this.#kept.delete(key)) this.#saveSoon();
  }

  // ---- writing ------------------------------------------------------------------------------------------

  #writePending = () => {
    const keys = new Set(this.#pending);
    return this.#write(cookie => cookie.expires === undefined && keys.has(keyOf(cookie)));
  };

  #sweep = () =>
    this.#write(
      cookie =>
        (cookie.expires === undefined || this.#kept.has(keyOf(cookie))) &&
        this.#isWatched(cookie) &&
        !JUNK.test(cookie.name),
    );

  /** Cookies are taken as they are now: one that a logout has removed meanwhile must not come back. */
  async #write(isChosen: (cookie: Cookie) => boolean) {
    this.#stopWrite?.();
    this.#stopWrite = null;
    this.#pending.clear();
    const cookies = await this.#cookies();
    await Promise.all(cookies.filter(isChosen).map(cookie => this.#keep(cookie)));
  }

  async #keep(cookie: Cookie) {
    const expires = Math.floor((now() + KEEP_MS) / 1000);
    if (!(await this.#partition!.setCookie({ ...cookie, expires }).catch(() => false))) return;
    const key = keyOf(cookie);
    this.#done.set(key, { v: cookie.value, at: now() });
    if (this.#kept.has(key)) return;
    this.#kept.add(key);
    this.#saveSoon();
  }

  #saveSoon() {
    this.#stopSave();
    this.#stopSave = after(SAVE_MS, this.#save, { idle: true });
  }

  #save = () => {
    this.#stopSave();
    store.write(this.#file, { keys: [...this.#kept].slice(-MAX_KEYS) });
  };

  // ---- junk ---------------------------------------------------------------------------------------------

  /** Says how many cookies it has removed. */
  cleanJunk = async (): Promise<number> => {
    const cookies = await this.#cookies();
    const junk = cookies.filter(
      cookie => this.#isWatched(cookie) && JUNK.test(cookie.name) && cookie.value.length <= JUNK_VALUE,
    );
    const remove = async (cookie: Cookie) => {
      const { name, domain, path } = cookie;
      await this.#partition!.removeCookie({ name, domain, path });
      this.#kept.delete(keyOf(cookie));
    };
    const results = await Promise.allSettled(junk.map(remove));
    const removed = results.filter(({ status }) => status === 'fulfilled').length;
    if (removed) this.#saveSoon();
    return removed;
  };
}

/** A keeper that remembers in that file which cookies are its own. */
export const make = (file: string) => new CookieKeeper(file);

/** That of the partition in which the user shops. */
export const { start, flush, cleanJunk } = make('session-keep.json');
