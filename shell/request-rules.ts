import type { Session } from './connection.ts';
import type { HookedRequest, HookOptions, Off } from './types.ts';
import type { WebPage } from './web-page.ts';

interface Paused {
  requestId: string;
  redirectedRequestId?: string;
  request: { url: string; method: string };
  resourceType: string;
  frameId: string;
}

type Decide = (request: HookedRequest) => boolean | Promise<boolean>;
interface Rule extends HookOptions {
  patterns: string[];
  decide: Decide;
}

/** An address pattern as the browser reads it: `*` is anything, `?` at most one character. */
const matches = (pattern: string, url: string) => {
  const escaped = pattern.replace(/[\\^$.+()|[\]{}]/g, '\\$&');
  return new RegExp(`^${escaped.replaceAll('*', '.*').replaceAll('?', '.?')}$`).test(url);
};

/** Which requests the pages of a partition may send. The browser asks us only about those that a rule names. */
export class RequestRules {
  readonly #rules = new Set<Rule>();
  readonly #sessions = new Set<Session>();

  add(patterns: string[], decide: Decide, { documents }: HookOptions = {}): Off {
    const rule = { patterns, decide, documents };
    this.#rules.add(rule);
    this.#applyToAll();
    return () => {
      if (this.#rules.delete(rule)) this.#applyToAll();
    };
  }

  /** Settled once the rules hold for the page, which may load nothing before. */
  async follow(page: WebPage, session: Session, mainFrame: string) {
    let lastAllowed = '';
    this.#sessions.add(session);
    session.onEnd(() => this.#sessions.delete(session));
    session.on<Paused>('Fetch.requestPaused', async paused => {
      const { requestId, redirectedRequestId, request, resourceType, frameId } = paused;
      const { url, method } = request;
      const main = resourceType === 'Document' && frameId === mainFrame;
      const onward = redirectedRequestId !== undefined && redirectedRequestId === lastAllowed;
      if (main) page.hold();
      const allowed = await this.#allows({ url, method, type: resourceType, main, onward, page });
      if (main) page.letGo();
      if (main && allowed) lastAllowed = requestId;
      const answer = allowed
        ? session.send('Fetch.continueRequest', { requestId })
        : session.send('Fetch.failRequest', { requestId, errorReason: 'BlockedByClient' });
      // The page may have given up waiting.
      await answer.catch(() => {});
    });
    if (this.#rules.size) await this.#apply(session);
  }

  #applyToAll() {
    for (const session of this.#sessions) this.#apply(session).catch(() => {});
  }

  /** What is being decided about stays held meanwhile. */
  async #apply(session: Session) {
    const patterns = [...this.#rules].flatMap(({ patterns, documents }) =>
      patterns.map(urlPattern => ({ urlPattern, ...(documents && { resourceType: 'Document' }) })),
    );
    await (patterns.length ? session.send('Fetch.enable', { patterns }) : session.send('Fetch.disable'));
  }

  async #allows(request: HookedRequest): Promise<boolean> {
    for (const { patterns, documents, decide } of [...this.#rules]) {
      if (documents && request.type !== 'Document') continue;
      if (!patterns.some(pattern => matches(pattern, request.url))) continue;
      try {
        if (!(await decide(request))) return false;
      } catch (error) {
        console.error(error);
      }
    }
    return true;
  }
}
