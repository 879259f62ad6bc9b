import type { Session } from './connection.ts';
import type { BlankPage } from './frame-host.ts';

export interface FetchOptions {
  method?: string;
  headers?: Record<string, string>;
  body?: string | Buffer;
  timeout?: number;
}
export interface FetchAnswer {
  status: number;
  url: string;
  headers: Record<string, string>;
  body: Buffer;
}

interface Header {
  name: string;
  value: string;
}
interface Paused {
  requestId: string;
  request: { url: string; urlFragment?: string; headers: Record<string, string> };
  resourceType: string;
  responseStatusCode?: number;
  responseHeaders?: Header[];
}

const LIMIT_MS = 30_000;
const IDLE_MS = 60_000;
/** Not for another site, where a redirect may lead. */
const PRIVATE_HEADERS = /^(authorization|cookie)$/i;

/** Runs in the site's blank page. */
async function ask(url: string, method: string, body: string | null, timeout: number) {
  const bytes = Uint8Array as unknown as { fromBase64(text: string): Uint8Array<ArrayBuffer> };
  const answer = await fetch(url, {
    method,
    body: body === null ? null : bytes.fromBase64(body),
    credentials: 'include',
    cache: 'no-store',
    signal: AbortSignal.timeout(timeout),
  });
  const content = new Uint8Array(await answer.arrayBuffer()) as unknown as { toBase64(): string };
  const headers = Object.fromEntries(answer.headers);
  return { status: answer.status, url: answer.url, headers, body: content.toBase64() };
}

/**
 * A blank page under a site's own address. Requests that start there carry the site's cookies and look to the
 * site like those of its own pages. The page's document is ours: the site is never asked for it.
 */
export class SiteFetch {
  readonly #origin: string;
  readonly #page: Promise<BlankPage>;
  readonly #headers = new Map<string, Record<string, string>>();
  readonly #onEnd: () => void;
  #last = 0;
  #idle: NodeJS.Timeout | undefined;

  constructor(origin: string, page: Promise<BlankPage>, onEnd: () => void) {
    this.#origin = origin;
    this.#onEnd = onEnd;
    this.#page = page.then(async blank => {
      await this.#settle(blank.session);
      return blank;
    });
    this.#page.catch(onEnd);
  }

  async #settle(session: Session) {
    session.onEnd(this.#onEnd);
    session.on<Paused>('Fetch.requestPaused', paused => {
      this.#paused(session, paused).catch(() => {});
    });
    await Promise.all([
      session.send('Network.enable', { maxTotalBufferSize: 0 }),
      session.send('Network.setBypassServiceWorker', { bypass: true }),
      session.send('Fetch.enable', { patterns: [{ urlPattern: '*' }] }),
    ]);
    await session.send('Page.navigate', { url: `${this.#origin}/__blank` });
  }

  async #paused(session: Session, paused: Paused) {
    const { requestId, request, resourceType, responseStatusCode, responseHeaders = [] } = paused;
    // The fragment tells our requests apart. It stays with them over redirects, and no server ever sees it.
    const own = this.#headers.get(request.urlFragment ?? '');
    if (!own) {
      if (resourceType !== 'Document') {
        return session.send('Fetch.failRequest', { requestId, errorReason: 'Aborted' });
      }
      const html = [{ name: 'content-type', value: 'text/html' }];
      return session.send('Fetch.fulfillRequest', { requestId, responseCode: 200, responseHeaders: html });
    }
    if (responseStatusCode) {
      const readable = allowReading(responseHeaders, request.headers.Origin ?? 'null');
      return session.send('Fetch.continueResponse', {
        requestId,
        responseCode: responseStatusCode,
        responseHeaders: readable,
      });
    }
    const elsewhere = new URL(request.url).origin !== this.#origin;
    const added = Object.entries(own).filter(([name]) => !elsewhere || !PRIVATE_HEADERS.test(name));
    const names = new Set(added.map(([name]) => name.toLowerCase()));
    const kept = Object.entries(request.headers).filter(([name]) => !names.has(name.toLowerCase()));
    const headers = [...kept, ...added].map(([name, value]) => ({ name, value }));
    return session.send('Fetch.continueRequest', { requestId, headers, interceptResponse: elsewhere });
  }

  async fetch(url: URL, { method = 'GET', headers = {}, body, timeout = LIMIT_MS }: FetchOptions) {
    clearTimeout(this.#idle);
    const mark = `#${++this.#last}`;
    this.#headers.set(mark, headers);
    try {
      const { session } = await this.#page;
      const content = body === undefined ? null : Buffer.from(body).toString('base64');
      const args = [url.href.replace(/#.*/, '') + mark, method, content, timeout];
      return await this.#run(session, `(${ask})(${args.map(arg => JSON.stringify(arg)).join()})`, timeout);
    } catch (error) {
      throw new Error(`${method} ${url.origin}${url.pathname}: ${(error as Error).message}`);
    } finally {
      this.#headers.delete(mark);
      if (!this.#headers.size) this.#idle = setTimeout(() => this.#close(), IDLE_MS).unref();
    }
  }

  async #run(session: Session, expression: string, timeout: number): Promise<FetchAnswer> {
    const answered = session.send<{
      result: { value: Omit<FetchAnswer, 'body'> & { body: string } };
      exceptionDetails?: { text: string; exception?: { description?: string } };
    }>('Runtime.evaluate', { expression, awaitPromise: true, returnByValue: true });
    // The page keeps the time itself; one that can't any more is given up.
    const dead = setTimeout(() => {
      session.drop('the page does not answer');
      this.#close();
    }, timeout + 1000);
    const { result, exceptionDetails } = await answered.finally(() => clearTimeout(dead));
    if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
    return { ...result.value, body: Buffer.from(result.value.body, 'base64') };
  }

  #close() {
    this.#onEnd();
    this.#page.then(
      page => page.close(),
      // There was none.
      () => {},
    );
  }
}

/** The answer of another site, to which the first one has sent us, may be read here too. */
const allowReading = (headers: Header[], origin: string): Header[] => [
  ...headers.filter(({ name }) => !/^access-control-/i.test(name)),
  { name: 'access-control-allow-origin', value: origin },
  { name: 'access-control-allow-credentials', value: 'true' },
  { name: 'access-control-expose-headers', value: headers.map(({ name }) => name).join() },
];
