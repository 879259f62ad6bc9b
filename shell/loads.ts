import type { Session } from './connection.ts';
import { LoadError } from './load-error.ts';
import { ABORTED, netCode, TIMED_OUT } from './net-errors.ts';

const LOAD_LIMIT = 60_000;

export interface LoadOptions {
  timeout?: number;
  referrer?: string;
  /** Don't wait for what the document shows, only for the document. */
  parsed?: boolean;
}

interface Waiting {
  url: string;
  loaderId: string;
  parsed: boolean;
  done(): void;
  fail(error: Error): void;
  startClock(): void;
  stopClock(): void;
}

/** The document that a page shows, and whoever waits for the next one. */
export class Loads {
  #document = { loaderId: '', parsed: false, loaded: false };
  #waiting = new Set<Waiting>();
  /** Documents on their way, in the order in which the page has set out for them. */
  #underway: string[] = [];
  #held = 0;

  /** The page sets out for an address. The answer to whoever sends it there may be lost. */
  begins(loaderId: string, url: string) {
    this.#underway.push(loaderId);
    for (const load of this.#waiting) if (URL.parse(load.url)?.href === url) load.loaderId ||= loaderId;
  }

  /** The page shows a new document; who waited for another one waits in vain, unless that one set out later. */
  began(loaderId: string, url: string) {
    this.#document = { loaderId, parsed: false, loaded: false };
    const at = this.#underway.indexOf(loaderId);
    if (at >= 0) this.#underway.splice(0, at + 1);
    for (const load of this.#waiting) {
      const isToCome = at >= 0 && this.#underway.includes(load.loaderId);
      if (load.loaderId && load.loaderId !== loaderId && !isToCome) {
        load.fail(new LoadError(url, ABORTED, 'ERR_ABORTED'));
      }
    }
  }

  /** The page has set out for another document since. */
  get isUnderway() {
    return this.#underway.length > 0;
  }

  shows = (loaderId: string) => this.#document.loaderId === loaderId;

  /** The document was read to its end. */
  get isParsed() {
    return this.#document.parsed;
  }

  parsed() {
    this.#document.parsed = true;
    this.#settle();
  }

  ended() {
    this.#document.loaded = true;
    this.#settle();
  }

  #settle() {
    for (const load of this.#waiting) if (this.#isThere(load)) load.done();
  }

  #isThere({ loaderId, parsed }: Waiting) {
    const { loaded, ...document } = this.#document;
    return loaderId === document.loaderId && (loaded || (parsed && document.parsed));
  }

  fail(error: Error) {
    for (const load of this.#waiting) load.fail(error);
  }

  /** The page's own request waits for a rule. Its time limit counts from when the rule lets it go. */
  hold() {
    this.#held++;
    for (const load of this.#waiting) load.stopClock();
  }

  letGo() {
    this.#held--;
    if (!this.#held) for (const load of this.#waiting) load.startClock();
  }

  async load(session: Session, url: string, { timeout = LOAD_LIMIT, referrer, parsed = false }: LoadOptions) {
    const { promise: ended, resolve: done, reject: fail } = Promise.withResolvers<void>();
    let clock: NodeJS.Timeout | undefined;
    const stopClock = () => clearTimeout(clock);
    const startClock = () => {
      stopClock();
      clock = setTimeout(() => fail(new LoadError(url, TIMED_OUT, 'ERR_TIMED_OUT')), timeout);
    };
    const load: Waiting = { url, loaderId: '', parsed, done, fail, startClock, stopClock };
    this.#waiting.add(load);
    startClock();
    try {
      await Promise.race([ended, this.#navigate(session, load, { url, referrer }, ended)]);
    } finally {
      stopClock();
      this.#waiting.delete(load);
    }
  }

  async #navigate(
    session: Session,
    load: Waiting,
    where: { url: string; referrer?: string },
    ended: Promise<void>,
  ) {
    const answer = await session.send<{ loaderId?: string; errorText?: string }>('Page.navigate', where);
    if (answer.errorText) {
      throw new LoadError(where.url, netCode(answer.errorText), answer.errorText.replace(/^net::/, ''));
    }
    if (!answer.loaderId) return; // within the document
    load.loaderId = answer.loaderId;
    if (this.#isThere(load)) return;
    await ended;
  }
}
