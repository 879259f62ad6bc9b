import type { Session } from './connection.ts';
import { Emitter } from './emitter.ts';
import type { BlankPage } from './frame-host.ts';
import { RequestRules } from './request-rules.ts';
import { type FetchOptions, SiteFetch } from './site-fetch.ts';
import type { Cookie, HookedRequest, HookOptions, Partition } from './types.ts';
import type { WebPage } from './web-page.ts';

/** Where a partition gets its blank pages from. */
export interface Ground {
  /** False once the program's window is closed; a page then takes a window of its own. */
  readonly open: boolean;
  blank(partition: string): Promise<BlankPage>;
}

/** A cookie as the browser tells it. */
interface Held extends Omit<Cookie, 'expires'> {
  session: boolean;
  expires: number;
}

/** What the browser has loaded for us, to be read in parts. */
interface Resource {
  success: boolean;
  headers: Record<string, string>;
  stream: string;
}
interface Part {
  data: string;
  base64Encoded?: boolean;
  eof: boolean;
}

/**
 * The browser does not tell of changes, so we look: soon after a page has stirred, and now and then for what no page
 * of ours can have noticed. Two thousand cookies take 8 ms.
 */
const SOON_MS = 500;
const SELDOM_MS = 60_000;
/** The browser writes its cookies down once so many changes have come together. */
const CHANGES_TO_FLUSH = 520;
const FILLER_DOMAIN = 'flush.invalid';
const WRITING_MS = 150;

/** Of a file that is downloaded. Nobody wants more, and a site may offer gigabytes. */
const LARGEST_FILE = 10 * 1024 * 1024;

const bare = (domain: string) => domain.replace(/^\./, '');
const isWithin = (host: string, domain: string) => host === domain || host.endsWith(`.${domain}`);

const plain = ({
  name,
  value,
  domain,
  path,
  secure,
  httpOnly,
  sameSite,
  session,
  expires,
  partitionKey,
}: Held): Cookie => ({
  name,
  value,
  domain,
  path,
  secure,
  httpOnly,
  ...(sameSite && { sameSite }),
  ...(!session && { expires }),
  ...(partitionKey && { partitionKey }),
});

const keyOf = ({ name, domain, path, partitionKey }: Held) =>
  JSON.stringify([name, domain, path, partitionKey]);

/** The cookie would go along with a request to that address. */
const goesTo = ({ domain, path }: Held, { hostname, pathname }: URL) => {
  const hostFits = domain.startsWith('.') ? isWithin(hostname, bare(domain)) : hostname === domain;
  return hostFits && (pathname === path || pathname.startsWith(path.replace(/\/?$/, '/')));
};

type Changes = { 'cookies-changed': { set: Cookie[]; removed: Cookie[] } };

export class BrowserPartition extends Emitter<Changes> implements Partition {
  readonly name: string;
  readonly #ground: Ground;
  readonly #rules = new RequestRules();
  readonly #fetchers = new Map<string, SiteFetch>();
  #keeper: Promise<Session> | null = null;
  #seen: Map<string, Held> | null = null;
  #watched = false;
  #next: NodeJS.Timeout | undefined;
  #nextAt = 0;

  constructor(name: string, ground: Ground) {
    super();
    this.name = name;
    this.#ground = ground;
  }

  /** Every page of the partition comes by here before it loads anything. */
  prepare = (page: WebPage, session: Session, mainFrame: string) => {
    page.onStir = () => this.#lookIn(SOON_MS);
    return this.#rules.follow(page, session, mainFrame);
  };

  // ---- cookies ------------------------------------------------------------------------------------------

  async #send<T>(method: string, params?: object): Promise<T> {
    this.#keeper ??= this.#openKeeper();
    const session = await this.#keeper;
    return session.send<T>(method, params);
  }

  #openKeeper(): Promise<Session> {
    const gone = () => {
      this.#keeper = null;
    };
    const opening = this.#ground.blank(this.name).then(({ session }) => {
      session.onEnd(gone);
      return session;
    });
    opening.catch(gone);
    return opening;
  }

  async #all(): Promise<Held[]> {
    const { cookies } = await this.#send<{ cookies: Held[] }>('Network.getAllCookies');
    const held = cookies.filter(({ domain }) => !isWithin(domain, FILLER_DOMAIN));
    this.#compare(new Map(held.map(cookie => [keyOf(cookie), cookie])));
    return held;
  }

  #compare(now: Map<string, Held>) {
    const before = this.#seen;
    this.#seen = now;
    if (!before) return;
    const isSame = (a: Held, b?: Held) => a.value === b?.value && a.expires === b.expires;
    const set = [...now].filter(([key, cookie]) => !isSame(cookie, before.get(key)));
    const removed = [...before].filter(([key]) => !now.has(key));
    if (!set.length && !removed.length) return;
    const cookiesOf = (entries: [string, Held][]) => entries.map(([, cookie]) => plain(cookie));
    this.emit('cookies-changed', { set: cookiesOf(set), removed: cookiesOf(removed) });
  }

  override on<E extends keyof Changes>(event: E, listener: (payload: Changes[E]) => void) {
    if (!this.#watched) {
      this.#watched = true;
      this.#look();
    }
    return super.on(event, listener);
  }

  async #look() {
    if (!this.#ground.open) return;
    await this.#all().catch(() => {});
    this.#lookIn(SELDOM_MS);
  }

  #lookIn(ms: number) {
    const at = performance.now() + ms;
    if (!this.#watched || (this.#nextAt > performance.now() && this.#nextAt <= at)) return;
    clearTimeout(this.#next);
    this.#nextAt = at;
    this.#next = setTimeout(() => this.#look(), ms).unref();
  }

  async cookies({ url, domain, name }: { url?: string; domain?: string; name?: string } = {}) {
    const address = url && new URL(url);
    const found = (await this.#all()).filter(
      cookie =>
        (!name || cookie.name === name) &&
        (!domain || isWithin(bare(cookie.domain), bare(domain))) &&
        (!address || (goesTo(cookie, address) && (!cookie.secure || address.protocol === 'https:'))),
    );
    return found.map(plain);
  }

  async setCookie(cookie: Partial<Cookie> & { name: string; value: string; url?: string }): Promise<boolean> {
    const answer = await this.#send<{ success: boolean }>('Network.setCookie', cookie).catch(() => null);
    this.#lookIn(SOON_MS);
    return answer?.success ?? false;
  }

  async removeCookie({
    name,
    url,
    domain,
    path,
  }: {
    name: string;
    url?: string;
    domain?: string;
    path?: string;
  }) {
    const address = url && new URL(url);
    const doomed = (await this.#all()).filter(
      cookie =>
        cookie.name === name &&
        (!address || goesTo(cookie, address)) &&
        (!domain || bare(cookie.domain) === bare(domain)) &&
        (!path || cookie.path === path),
    );
    await Promise.all(
      doomed.map(({ domain, path, partitionKey }) =>
        this.#send('Network.deleteCookies', { name, domain, path, partitionKey }),
      ),
    );
    this.#lookIn(SOON_MS);
  }

  async flush() {
    // Without a window the browser is about to be closed, and then writes everything down by itself.
    if (!this.#ground.open && !this.#keeper) return;
    const expires = Date.now() / 1000 + 30;
    const cookies = Array.from({ length: CHANGES_TO_FLUSH }, (_, i) => {
      return { name: `f${i}`, value: '1', domain: `${i % 8}.${FILLER_DOMAIN}`, path: '/', expires };
    });
    await this.#send('Network.setCookies', { cookies });
    await new Promise(done => setTimeout(done, WRITING_MS));
  }

  // ---- requests -----------------------------------------------------------------------------------------

  hook(
    patterns: string[],
    decide: (request: HookedRequest) => boolean | Promise<boolean>,
    options?: HookOptions,
  ) {
    return this.#rules.add(patterns, decide, options);
  }

  block(patterns: string[]) {
    return this.#rules.add(patterns, () => false);
  }

  async fetch(url: string, options: FetchOptions = {}) {
    const address = new URL(url);
    if (!/^https?:$/.test(address.protocol)) throw new Error(`not a web address: ${url}`);
    const { origin } = address;
    let fetcher = this.#fetchers.get(origin);
    if (!fetcher) {
      fetcher = new SiteFetch(origin, this.#ground.blank(this.name), () => this.#fetchers.delete(origin));
      this.#fetchers.set(origin, fetcher);
    }
    return fetcher.fetch(address, options).finally(() => this.#lookIn(SOON_MS));
  }

  async download(url: string) {
    const { frameTree } = await this.#send<{ frameTree: { frame: { id: string } } }>('Page.getFrameTree');
    const { resource } = await this.#send<{ resource: Resource }>('Network.loadNetworkResource', {
      frameId: frameTree.frame.id,
      url,
      options: { disableCache: false, includeCredentials: true },
    });
    if (!resource.success) return null;
    const headers = Object.entries(resource.headers).map(([name, value]) => [name.toLowerCase(), value]);
    const body = await this.#read(resource.stream);
    return body && { headers: Object.fromEntries(headers), body };
  }

  async #read(handle: string): Promise<Buffer | null> {
    const parts: Buffer[] = [];
    let size = 0;
    for (let atEnd = false; !atEnd && size <= LARGEST_FILE; ) {
      const { data, base64Encoded, eof } = await this.#send<Part>('IO.read', { handle });
      const part = Buffer.from(data, base64Encoded ? 'base64' : 'utf8');
      parts.push(part);
      size += part.length;
      atEnd = eof;
    }
    await this.#send('IO.close', { handle });
    return size > LARGEST_FILE ? null : Buffer.concat(parts);
  }

  // ---- storage ------------------------------------------------------------------------------------------

  async clearStorage(origin: string) {
    const storageTypes = 'local_storage,indexeddb,service_workers,cache_storage,file_systems';
    await this.#send('Storage.clearDataForOrigin', { origin: new URL(origin).origin, storageTypes });
  }
}
