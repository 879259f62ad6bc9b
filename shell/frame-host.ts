import { readFileSync } from 'node:fs';
import type { Connection, Session } from './connection.ts';
import { guardScript } from './guard.ts';
import { keysScript } from './keys.ts';
import type { Asking, Question } from './questions.ts';
import { siteOf } from './site-of.ts';
import type { OpenRequest, PageOptions, Rect } from './types.ts';
import type { Place, WebPage } from './web-page.ts';

const SCRIPT = ['question.js', 'frames.js']
  .map(name => readFileSync(new URL(`./page/${name}`, import.meta.url), 'utf8'))
  .join('\n');

/** Everything that a window's document tells of itself and of the pages embedded in it. */
interface FrameEvent {
  id: string;
  event: string;
  [detail: string]: unknown;
}

const OUTSIDE: Rect = { x: -9, y: -9, width: 1, height: 1 };

/** A page without content that nobody sees or hears of. */
export interface BlankPage {
  session: Session;
  close(): void;
}

export interface NewPage {
  options: PageOptions;
  place: Place;
  targetId: Promise<string>;
}

/** What windows share: finding the browser's pages, and the program's list of them. */
export interface Pages {
  connection: Connection;
  nextId(): string;
  say(text: string): Promise<string>;
  /** The page that will show that address first. */
  expect(url: string): Promise<string>;
  /** The page that this one has just opened. */
  opened(openerId: string): Promise<string>;
  make(id: string, page: NewPage): WebPage;
}

/** A window's own document, in which embedded pages are elements. */
export class FrameHost {
  readonly #pages: Pages;
  readonly #session: Promise<Session>;
  readonly #embedded = new Map<string, WebPage>();
  /** Real keys and clicks may be sent here: nobody types in this window. */
  readonly #ownKeys: boolean;
  /** Settled while the window's document is there, whole. */
  #document = Promise.withResolvers<void>();
  /** Where the user is typing, if that is in an embedded page. */
  #attended: WebPage | undefined;
  /** The user can see the window. */
  shown = true;
  #minimized = false;
  onWindowEvent: (event: string, detail: Record<string, unknown>) => void = () => {};

  constructor(pages: Pages, session: Promise<Session>, ownKeys: boolean) {
    this.#pages = pages;
    this.#ownKeys = ownKeys;
    this.#session = session.then(async ready => {
      await this.#prepare(ready);
      await this.#document.promise;
      return ready;
    });
    this.#session.catch(() => {});
  }

  get ready() {
    return this.#session;
  }

  async #prepare(session: Session) {
    session.on<{ name: string; payload: string }>('Runtime.bindingCalled', event => {
      if (event.name === '__frameEvent') this.#heard(JSON.parse(event.payload));
    });
    session.on('Runtime.executionContextsCleared', () => this.#nextDocument());
    session.on('Inspector.targetCrashed', () => this.#nextDocument());
    await Promise.all([
      session.send('Page.enable'),
      session.send('Runtime.enable'),
      session.send('Runtime.addBinding', { name: '__frameEvent' }),
      session.send('Page.addScriptToEvaluateOnNewDocument', {
        source: `${keysScript()}globalThis.__guard = ${JSON.stringify(guardScript)};${SCRIPT}`,
        runImmediately: true,
      }),
    ]);
  }

  /** Who waits for the last document already waits on for the next. */
  #nextDocument() {
    const last = this.#document;
    this.#document = Promise.withResolvers();
    this.#document.promise.then(last.resolve);
  }

  async call<T = void>(name: string, ...args: unknown[]): Promise<T> {
    const session = await this.#session;
    await this.#document.promise;
    const list = args.map(arg => JSON.stringify(arg) ?? 'undefined').join();
    const { result, exceptionDetails } = await session.send<{
      result: { value: T };
      exceptionDetails?: { text: string };
    }>('Runtime.evaluate', {
      expression: `__frames.${name}(${list})`,
      awaitPromise: true,
      returnByValue: true,
    });
    if (exceptionDetails) throw new Error(`${name}: ${exceptionDetails.text}`);
    return result.value;
  }

  /** An embedded page. It is there at once; what is asked of it waits until the browser has made it. */
  embed(options: PageOptions, rect: Rect, shown: boolean, more: Partial<Place> = {}): WebPage {
    const id = this.#pages.nextId();
    const targetId = this.#pages.expect(`about:blank#${id}`);
    const created = this.call('create', id, options.partition, rect, shown);
    const page = this.#pages.make(id, {
      options,
      place: this.#placeOf(id, more),
      targetId: created.then(() => targetId),
    });
    this.#adopt(id, page);
    return page;
  }

  async blank(partition: string, rect: Rect = OUTSIDE): Promise<BlankPage> {
    const id = this.#pages.nextId();
    const appeared = this.#pages.expect(`about:blank#${id}`);
    await this.call('create', id, partition, rect, false);
    const session = await this.#pages.connection.browser.attach(await appeared);
    return { session, close: () => void this.call('remove', id).catch(() => {}) };
  }

  #placeOf(id: string, more: Partial<Place> = {}): Place {
    /** Only a question that is there can be taken away. */
    let words: Promise<unknown> = Promise.resolve();
    const asking: Asking = {
      ask: async (from, request) => {
        const found = this.#questionWords(from);
        words = Promise.allSettled([words, found]);
        return this.call('ask', id, await found, request);
      },
      unask: number => words.then(() => this.call('unask', id, number)),
      answer: (number, answer) => this.call('answer', number, answer),
      unaskAll: unreadStays => words.then(() => this.call('unaskAll', id, unreadStays)),
    };
    return {
      zoom: factor => this.call('zoom', id, factor),
      focus: () => this.call('focus', id),
      reload: () => this.call('reload', id),
      heard: hangs => this.call('heard', id, hangs),
      reveal: async () => {},
      inWindow: () => false,
      asking,
      remove: () => this.call('remove', id),
      focusMoved: here => void this.#focusMoved(id, here).catch(() => {}),
      ownKeys: this.#ownKeys,
      ...more,
    };
  }

  async #questionWords(from: string) {
    const [heading, accept, refuse] = await Promise.all(
      [`${from}의 메시지`, '확인', '취소'].map(text => this.#pages.say(text)),
    );
    return { heading, accept, refuse };
  }

  #adopt(id: string, page: WebPage) {
    this.#embedded.set(id, page);
    page.unseen(this.#minimized);
    page.on('closed', () => {
      this.#embedded.delete(id);
      if (this.#attended === page) this.#attended = undefined;
      this.call('remove', id).catch(() => {});
    });
  }

  /** The user sees where that page is. */
  showAddress(page: WebPage, opener = '') {
    page.on('navigated', ({ url }) => {
      const origin = URL.parse(url)?.origin ?? '';
      this.call('address', page.id, origin === 'null' ? opener : origin).catch(() => {});
    });
  }

  /** The document has gone, and with it every page in it. */
  lost() {
    for (const page of [...this.#embedded.values()]) page.gone();
  }

  /** The user is in that page now, or with no id in the window's own. */
  #attend(id: string) {
    const page = this.#embedded.get(id);
    if (page === this.#attended) return;
    this.#attended?.attend(false);
    page?.attend(!this.#minimized);
    this.#attended = page;
  }

  /** The page that the user is in tells when he comes and goes: to another page of this window, or to another window. */
  async #focusMoved(id: string, here: boolean) {
    if (this.#attended?.id !== id) return;
    const now = here ? id : await this.call<string>('focused');
    this.#attend(now);
    if (now === id) this.onWindowEvent(here ? 'focus' : 'blur', {});
  }

  /** In a minimised window no page is left to itself, not even the one where the user was. */
  minimized(on: boolean) {
    this.#minimized = on;
    this.#attended?.attend(!on);
    for (const page of this.#embedded.values()) page.unseen(on);
  }

  #heard({ id, event, ...detail }: FrameEvent) {
    if (event === 'begun') this.#document.resolve();
    if (event === 'focus') this.#attend('');
    if (event === 'blur') this.#attend(String(detail.into));
    if (!id) return this.onWindowEvent(event, detail);
    const page = this.#embedded.get(id);
    if (!page) return;
    if (event === 'open') this.#open(page, detail as unknown as OpenRequest & { request: number });
    else if (event === 'abort') page.aborted(String(detail.url), Number(detail.code), String(detail.reason));
    else if (event === 'question') page.asked(detail as unknown as Question);
    else if (event === 'closed') page.closeItself();
  }

  async #open(opener: WebPage, { request, ...wanted }: Omit<OpenRequest, 'clicked'> & { request: number }) {
    // A refused window has existed for a moment too: its turn must not fall to the next one.
    const targetId = this.#pages.opened(opener.targetId);
    const clicked = await opener.clickedForWindow();
    const answer = opener.wantsWindow({ ...wanted, clicked });
    if (answer === 'deny' || !clicked) return void this.call('deny', request).catch(() => {});
    const id = this.#pages.nextId();
    const { title, ...size } = answer.popup;
    const owner = siteOf(opener.url);
    const allowed = Promise.all([title, '닫기'].map(text => this.#pages.say(text))).then(words =>
      this.call('allow', request, id, opener.id, size, ...words),
    );
    const popup = this.#pages.make(id, {
      options: { partition: opener.partition, browserKeys: true },
      place: this.#placeOf(id, { inWindow: () => this.shown }),
      targetId: allowed.then(() => targetId),
    });
    this.#adopt(id, popup);
    // An empty window is written by whoever has opened it.
    const from = URL.parse(opener.url)?.origin ?? '';
    const nameOpener = async () => {
      await allowed;
      if (popup.url === 'about:blank') await this.call('address', id, from);
    };
    nameOpener().catch(() => {});
    this.showAddress(popup, from);
    opener.told(popup);
    const close = () => void popup.close();
    const offs = [
      opener.on('closed', close),
      opener.on('navigated', ({ url }) => {
        if (siteOf(url) !== owner) close();
      }),
    ];
    popup.on('closed', () => {
      for (const off of offs) off();
    });
  }
}
