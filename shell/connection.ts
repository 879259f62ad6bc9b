import type { Duplex, Readable, Writable } from 'node:stream';
import { Emitter, hear } from './emitter.ts';
import type { Off } from './types.ts';

/** The browser has gone, or the page that was asked. */
export class GoneError extends Error {
  override name = 'GoneError';
}

interface Answer {
  id: number;
  result?: unknown;
  error?: { message: string; code: number };
}
interface Event {
  method: string;
  params: Record<string, unknown>;
  sessionId?: string;
}
/** From the browser, and to it. */
export type Pipes = [input: Readable | Duplex, output: Writable];
interface Waiting {
  done(result: unknown): void;
  fail(error: Error): void;
  method: string;
  sessionId: string;
  text: string;
}

/** The browser's debugging protocol: JSON texts, each ended by a zero byte, over two pipes or a socket. */
export class Connection extends Emitter<{ closed: undefined }> {
  #last = 0;
  #waiting = new Map<number, Waiting>();
  #sessions = new Map<string, Session>();
  #out!: Writable;
  /** Where the next browser is, should this one end without a word. */
  #again: (() => Promise<Pipes | null>) | undefined;
  #rest: Buffer[] = [];
  closed = false;
  /** The browser itself, as opposed to one of its pages. */
  readonly browser = new Session(this, '');

  constructor(...[input, output, again]: [...Pipes, again?: () => Promise<Pipes | null>]) {
    super();
    this.#again = again;
    this.#sessions.set('', this.browser);
    this.#listen(input, output);
  }

  #listen(...[input, output]: Pipes) {
    this.#out = output;
    input.on('data', chunk => this.#read(chunk));
    input.on('close', () => this.#silent());
    output.on('error', () => {});
  }

  /** All that was asked is asked again. */
  async #silent() {
    const pipes = await this.#again?.().catch(() => null);
    if (!pipes) return this.#end();
    this.#listen(...pipes);
    for (const { text } of this.#waiting.values()) this.#out.write(text);
  }

  send(sessionId: string, method: string, params: object = {}): Promise<unknown> {
    if (this.closed) return Promise.reject(new GoneError(`${method}: the browser is gone`));
    const id = ++this.#last;
    const message = sessionId ? { id, method, params, sessionId } : { id, method, params };
    const text = `${JSON.stringify(message)}\0`;
    return new Promise((done, fail) => {
      this.#waiting.set(id, { done, fail, method, sessionId, text });
      this.#out.write(text);
    });
  }

  session(id: string): Session {
    const session = new Session(this, id);
    this.#sessions.set(id, session);
    return session;
  }

  /** Ends what still waits for an answer of that session. */
  drop(sessionId: string, why: string) {
    for (const [id, waiting] of this.#waiting) {
      if (waiting.sessionId !== sessionId) continue;
      this.#waiting.delete(id);
      waiting.fail(new GoneError(`${waiting.method}: ${why}`));
    }
  }

  forget(sessionId: string) {
    const session = this.#sessions.get(sessionId);
    this.#sessions.delete(sessionId);
    this.drop(sessionId, 'the session has ended');
    session?.ended();
  }

  #read(chunk: Buffer) {
    this.#again = undefined;
    let from = 0;
    for (let end = chunk.indexOf(0); end >= 0; end = chunk.indexOf(0, from)) {
      this.#rest.push(chunk.subarray(from, end));
      from = end + 1;
      const text = (this.#rest.length === 1 ? this.#rest[0]! : Buffer.concat(this.#rest)).toString();
      this.#rest = [];
      this.#take(JSON.parse(text));
    }
    if (from < chunk.length) this.#rest.push(chunk.subarray(from));
  }

  #take(message: Answer | Event) {
    if (!('id' in message)) {
      if (message.method === 'Target.detachedFromTarget') this.forget(String(message.params.sessionId));
      this.#sessions.get(message.sessionId ?? '')?.take(message.method, message.params);
      return;
    }
    const waiting = this.#waiting.get(message.id);
    if (!waiting) return;
    this.#waiting.delete(message.id);
    if (message.error) waiting.fail(new Error(`${waiting.method}: ${message.error.message}`));
    else waiting.done(message.result);
  }

  #end() {
    if (this.closed) return;
    this.closed = true;
    for (const waiting of this.#waiting.values()) {
      waiting.fail(new GoneError(`${waiting.method}: the browser is gone`));
    }
    this.#waiting.clear();
    for (const session of this.#sessions.values()) session.ended();
    this.emit('closed', undefined);
  }
}

/** One line to one page. Several can lead to the same page without knowing of each other. */
export class Session {
  readonly id: string;
  #connection: Connection;
  #listeners = new Map<string, Set<(params: never) => void>>();
  #onEnd = new Set<() => void>();

  constructor(connection: Connection, id: string) {
    this.#connection = connection;
    this.id = id;
  }

  send<T = Record<string, unknown>>(method: string, params?: object): Promise<T> {
    return this.#connection.send(this.id, method, params) as Promise<T>;
  }

  on<T = Record<string, unknown>>(method: string, listener: (params: T) => void): Off {
    let listeners = this.#listeners.get(method);
    if (!listeners) this.#listeners.set(method, (listeners = new Set()));
    listeners.add(listener);
    return () => listeners.delete(listener);
  }

  onEnd(listener: () => void) {
    this.#onEnd.add(listener);
  }

  take(method: string, params: Record<string, unknown>) {
    for (const listener of this.#listeners.get(method) ?? []) hear(listener, params as never);
  }

  ended() {
    for (const listener of this.#onEnd) listener();
    this.#onEnd.clear();
  }

  /** A new session with one of the browser's pages. */
  async attach(targetId: string): Promise<Session> {
    const { sessionId } = await this.send<{ sessionId: string }>('Target.attachToTarget', {
      targetId,
      flatten: true,
    });
    return this.#connection.session(sessionId);
  }

  /** A session that the browser has opened by itself, for an inner frame. */
  inner(sessionId: string): Session {
    return this.#connection.session(sessionId);
  }

  /** Ends what still waits for an answer, when the page can't give it any more. */
  drop(why: string) {
    this.#connection.drop(this.id, why);
  }

  async detach() {
    await this.#connection.browser.send('Target.detachFromTarget', { sessionId: this.id }).catch(() => {});
    this.#connection.forget(this.id);
  }
}
