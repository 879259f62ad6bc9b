import { readFileSync } from 'node:fs';
import type { Connection, Session } from './connection.ts';
import type { OpenRequest, PageOptions, Rect } from './types.ts';
import type { Place, WebPage } from './web-page.ts';

const FRAMES = readFileSync(new URL('./page/frames.js', import.meta.url), 'utf8');

/** Everything that a window's document tells of itself and of the pages embedded in it. */
interface FrameEvent {
  id: string;
  event: string;
  [detail: string]: unknown;
}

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

const parsed = () =>
  new Promise<void>(done => {
    if (document.readyState !== 'loading') done();
    else document.addEventListener('DOMContentLoaded', () => done());
  });

/** What windows share: finding the browser's pages, and the program's list of them. */
export interface Pages {
  connection: Connection;
  nextId(): string;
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
  /** The user can see the window. */
  shown = true;
  onWindowEvent: (event: string, detail: Record<string, unknown>) => void = () => {};

  constructor(pages: Pages, session: Promise<Session>, ownKeys: boolean) {
    this.#pages = pages;
    this.#ownKeys = ownKeys;
    this.#session = session.then(async ready => {
      await this.#prepare(ready);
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
    await Promise.all([
      session.send('Page.enable'),
      session.send('Runtime.enable'),
      session.send('Runtime.addBinding', { name: '__frameEvent' }),
      session.send('Page.addScriptToEvaluateOnNewDocument', { source: FRAMES }),
    ]);
    // Elements put into a document that is still being read could be lost.
    await session.send('Runtime.evaluate', { expression: `(${parsed})()`, awaitPromise: true });
    await session.send('Runtime.evaluate', { expression: FRAMES });
  }

  async call<T = void>(name: string, ...args: unknown[]): Promise<T> {
    const session = await this.#session;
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

  async blank(partition: string): Promise<BlankPage> {
    const id = this.#pages.nextId();
    const appeared = this.#pages.expect(`about:blank#${id}`);
    await this.call('create', id, partition, { x: -9, y: -9, width: 1, height: 1 }, false);
    const session = await this.#pages.connection.browser.attach(await appeared);
    return { session, close: () => void this.call('remove', id).catch(() => {}) };
  }

  #placeOf(id: string, more: Partial<Place> = {}): Place {
    return {
      zoom: factor => this.call('zoom', id, factor),
      focus: () => this.call('focus', id),
      reload: () => this.call('reload', id),
      reveal: async () => {},
      inWindow: () => false,
      ask: (from, request) => this.call('ask', id, from, request),
      remove: () => this.call('remove', id),
      ownKeys: this.#ownKeys,
      ...more,
    };
  }

  #adopt(id: string, page: WebPage) {
    this.#embedded.set(id, page);
    page.on('closed', () => {
      this.#embedded.delete(id);
      this.call('remove', id).catch(() => {});
    });
  }

  /** The document has gone, and with it every page in it. */
  lost() {
    for (const page of [...this.#embedded.values()]) page.gone();
  }

  #heard({ id, event, ...detail }: FrameEvent) {
    if (!id) return this.onWindowEvent(event, detail);
    const page = this.#embedded.get(id);
    if (!page) return;
    if (event === 'open') this.#open(page, detail as unknown as OpenRequest & { request: number });
    else if (event === 'abort') page.aborted(String(detail.url), Number(detail.code), String(detail.reason));
    else if (event === 'closed') page.close();
  }

  #open(opener: WebPage, { request, ...wanted }: OpenRequest & { request: number }) {
    const answer = opener.onOpen?.(wanted) ?? 'deny';
    if (answer === 'deny') return void this.call('deny', request).catch(() => {});
    const id = this.#pages.nextId();
    const { title, ...size } = answer.popup;
    const targetId = this.#pages.opened(opener.targetId);
    const allowed = this.call('allow', request, id, size, title);
    const popup = this.#pages.make(id, {
      options: { partition: opener.partition },
      place: this.#placeOf(id, { inWindow: () => this.shown }),
      targetId: allowed.then(() => targetId),
    });
    this.#adopt(id, popup);
    opener.told(popup);
  }
}
