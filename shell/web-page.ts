import { Attention, believe } from './attention.ts';
import type { Session } from './connection.ts';
import { GoneError } from './connection.ts';
import { Emitter } from './emitter.ts';
import { Hands } from './hands.ts';
import { inTime } from './in-time.ts';
import { Frames } from './inner-frames.ts';
import { keysScript } from './keys.ts';
import { letGo } from './letting-go.ts';
import { LoadError } from './load-error.ts';
import { type LoadOptions, Loads } from './loads.ts';
import { errorOf, type PageException } from './lost-names.ts';
import { ABORTED, CLOSED, UNKNOWN_SCHEME } from './net-errors.ts';
import { privateScript, WORLD } from './private-world.ts';
import { type Asking, type Question, Questions } from './questions.ts';
import { siteOf } from './site-of.ts';
import type {
  DialogAnswer,
  DialogRequest,
  OpenAnswer,
  OpenRequest,
  Page,
  PageEvents,
  PageOptions,
  Protocol,
  Rect,
  RunOptions,
} from './types.ts';

const RUN_LIMIT = 15_000;
/** The news of a click may come after the wish for a window that it belongs to. */
const CLICK_NEWS_MS = 3000;
/** A page that can't tell its size for so long hangs. */
const MEMORY_LIMIT = 5000;

/** Where a page lives, and what can only be done from there. */
export interface Place {
  zoom(factor: number): Promise<unknown>;
  focus(): Promise<unknown>;
  /** The protocol's own reload would end an embedded page. */
  reload(): Promise<unknown>;
  /** Ends when the page answers. One that hangs does nothing more by itself then. */
  heard?(hangs: boolean): Promise<unknown>;
  reveal(): Promise<unknown>;
  /** Where the user can be asked. In a tab every question is refused. */
  asking: Asking | null;
  remove(): Promise<unknown>;
  /** The user has come to this page, or gone from it. */
  focusMoved(here: boolean): void;
  inWindow(): boolean;
  resize?(width: number, height: number): Promise<unknown>;
  /** Real keys and clicks take the focus of their window: only where no user is typing. */
  readonly ownKeys: boolean;
  /** The page can't close it. */
  readonly lasts?: boolean;
}

interface FrameInfo {
  id: string;
  parentId?: string;
  loaderId: string;
  url: string;
  unreachableUrl?: string;
}

/** One page of the browser, wherever it is shown. Everything may be asked of it before it is there. */
export class WebPage extends Emitter<PageEvents> implements Page {
  readonly id: string;
  readonly partition: string;
  alive = true;
  url = 'about:blank';
  title = '';
  loading = false;
  canGoBack = false;
  canGoForward = false;
  onOpen: ((request: OpenRequest) => OpenAnswer) | null = null;
  onDialog: ((request: DialogRequest) => DialogAnswer | Promise<DialogAnswer>) | null = null;
  onAsk: ((name: string, args: unknown[]) => unknown) | null = null;
  onTell: ((name: string, value: unknown) => void) | null = null;

  /** The page has loaded something, or set a cookie. */
  onStir = () => {};

  targetId = '';
  protected readonly ready: Promise<Session>;
  readonly #options: PageOptions;
  /** The address under which the browser made the page; it counts as no page at all. */
  readonly #start: string;
  readonly #place: Place;
  readonly #attachMore: () => Promise<Session>;
  #frames!: Frames;
  #mainFrame = '';
  readonly #loads = new Loads();
  /** Counts how often the program has sent it somewhere. */
  #journeys = 0;
  /** Where the program has sent it, until it sets out. */
  #destination = '';
  /** Counts the documents that it has shown. */
  #documents = 0;
  /** The last document's report, which waits for the page's history. */
  #arrival: Promise<void> | null = null;
  /** For each window that the page wants: whether the user has clicked for it. */
  readonly #wanted: boolean[] = [];
  /** The page wants a window, and may be sent on instead. */
  #isWanting = false;
  readonly #questions: Questions | null;
  readonly #attention: Attention;
  readonly #hands: Hands;

  constructor(
    id: string,
    options: PageOptions,
    place: Place,
    attach: () => Promise<{ targetId: string; session: Session; attachMore: () => Promise<Session> }>,
  ) {
    super();
    this.id = id;
    this.#start = `about:blank#${id}`;
    this.partition = options.partition;
    this.#options = options;
    this.#place = place;
    this.#questions = place.asking && new Questions(place.asking);
    const attached = attach();
    this.#attachMore = async () => (await attached).attachMore();
    this.ready = attached.then(async ({ targetId, session }) => {
      this.targetId = targetId;
      await this.#prepare(session);
      return session;
    });
    this.ready.catch(() => this.gone());
    this.#attention = new Attention(this.ready);
    this.#hands = new Hands(this, place.ownKeys, (method, params) => this.#ask(method, params));
  }

  // ---- what the browser tells ---------------------------------------------------------------------------

  async #prepare(session: Session) {
    this.#frames = new Frames(session);
    this.#frames.onWindowOpen = clicked => this.#wanted.push(clicked);
    this.#frames.onGone = frameId => this.#questions?.frameGone(frameId);
    if (this.#questions) this.#questions.onDeaf = () => void this.#catchUp().catch(() => {});
    session.on<{ frame: FrameInfo }>('Page.frameNavigated', ({ frame }) => this.#navigated(frame));
    session.on<{ frameId: string; url: string }>('Page.navigatedWithinDocument', event => {
      if (event.frameId !== this.#mainFrame) return;
      this.#questions?.stays();
      this.#moved('navigated-within', event.url);
    });
    session.on<{ frameId: string }>('Page.frameStartedLoading', event => {
      if (event.frameId === this.#mainFrame) this.loading = true;
    });
    session.on<{ frameId: string; loaderId: string; url: string; navigationType: string }>(
      'Page.frameStartedNavigating',
      event => {
        if (event.frameId !== this.#mainFrame || /SameDocument/.test(event.navigationType)) return;
        this.loading = true;
        this.#questions?.goes();
        this.#loads.begins(event.loaderId, event.url);
        const isSent = event.url === this.#destination;
        this.#destination = '';
        this.emit('load-start', { url: event.url, isSent });
      },
    );
    session.on<{ frameId: string }>('Page.frameStoppedLoading', event => {
      if (event.frameId === this.#mainFrame) this.#rests();
    });
    session.on('Page.domContentEventFired', () => {
      this.#loads.parsed();
      this.emit('dom-ready', undefined);
    });
    session.on<{ payload: string }>('Runtime.bindingCalled', event => this.#heard(event.payload));
    session.on<DialogRequest & { frameId: string; url: string }>('Page.javascriptDialogOpening', request => {
      const { frameId, message, url } = request;
      const isForeign = frameId !== this.#mainFrame && ![siteOf(this.url), ''].includes(siteOf(url));
      const isThere = this.#frames.isApart(frameId);
      // A frame may ask once more on its way out.
      const isGone = isForeign && isThere === false;
      const isApart = isGone || (isThere ?? isForeign);
      if (this.#questions) this.#questions.hear({ frameId, message, isApart, isGone });
      else this.#closeDialog(session, request);
    });
    session.on('Inspector.targetCrashed', () => {
      session.drop('the page has crashed');
      this.#loads.fail(new GoneError('the page has crashed'));
      this.loading = false;
      this.emit('crashed', { reason: 'crashed' });
    });
    session.onEnd(() => this.gone());
    if (this.#options.browserKeys) this.#guardInnerFrames();
    this.#questions?.heed(session, 'Page.enable');

    const [tree] = await Promise.all([
      session.send<{ frameTree: { frame: FrameInfo } }>('Page.getFrameTree'),
      session.send('Page.enable'),
      session.send('Runtime.enable'),
      session.send('Inspector.enable'),
      session.send('Runtime.addBinding', { name: '__tell', executionContextName: WORLD }),
      session.send('Page.addScriptToEvaluateOnNewDocument', {
        worldName: WORLD,
        source: privateScript(this.#options),
        runImmediately: true,
      }),
      believe(session, true),
    ]);
    this.#mainFrame = tree.frameTree.frame.id;
    this.#loads.began(tree.frameTree.frame.loaderId, this.#start);
    if (this.onOpen) await this.#frames.watch();
  }

  /** Whether the user has clicked for the window that the page has just asked for. */
  async clickedForWindow() {
    const end = performance.now() + CLICK_NEWS_MS;
    while (!this.#wanted.length && performance.now() < end) await new Promise(done => setTimeout(done, 10));
    return this.#wanted.shift() ?? false;
  }

  /** A key pressed in a frame of another site would reach the browser, and reload or close the whole program. */
  #guardInnerFrames() {
    this.#frames.onInner = async inner => {
      // Whatever a frame of another site may say, it is no script of ours that asks.
      inner.on<{ payload: string }>('Runtime.bindingCalled', ({ payload }) => {
        if (JSON.parse(payload).name === 'shell:reload') this.#heard(payload);
      });
      await inner.send('Runtime.addBinding', { name: '__tell', executionContextName: WORLD });
      const source = keysScript(true);
      await inner.send('Page.addScriptToEvaluateOnNewDocument', {
        worldName: WORLD,
        source,
        runImmediately: true,
      });
    };
    this.#frames.watch().catch(() => {});
  }

  attend = (on: boolean) => this.#attention.attend(on);
  unseen = (on: boolean) => this.#attention.unseen(on);

  #navigated(frame: FrameInfo) {
    if (frame.parentId) return;
    this.#mainFrame = frame.id;
    this.#documents++;
    this.#loads.began(frame.loaderId, frame.url);
    this.#questions?.moved();
    if (this.#loads.isUnderway) this.#questions?.goes();
    // The private script of the new document tells the rest: it knows the answer's status.
    if (frame.unreachableUrl) this.url = frame.unreachableUrl;
  }

  async #moved(event: 'navigated' | 'navigated-within', url: string, status = 0) {
    this.url = url;
    await this.#readHistory();
    if (event === 'navigated') this.emit('navigated', { url, status });
    else this.emit('navigated-within', { url });
  }

  /** Right after a failed load the page can't tell its history for a moment. */
  async #history(): Promise<{ currentIndex: number; entries: { id: number; url: string }[] } | null> {
    const session = await this.ready;
    for (let tries = 0; tries < 20 && this.alive; tries++) {
      const history = await session.send('Page.getNavigationHistory').catch(() => null);
      if (history) return history as never;
      await new Promise(done => setTimeout(done, 50));
    }
    return null;
  }

  async #readHistory() {
    const session = await this.ready;
    let history = await this.#history();
    if (history?.entries[0]?.url === this.#start && history.entries.length > 1) {
      await session.send('Page.resetNavigationHistory').catch(() => {});
      history = await this.#history();
    }
    if (!history) return;
    this.canGoBack = history.currentIndex > 0;
    this.canGoForward = history.currentIndex < history.entries.length - 1;
  }

  /** A page comes whole or not at all: where its connection breaks in the middle, it is never read to its end. */
  async #rests() {
    if (this.#loads.isParsed) return this.#stopped();
    this.loading = false;
    const here = this.#documents;
    const state = await this.run('document.readyState', { private: true }).catch(() => '');
    // It has set out for the next one.
    if (this.loading || here !== this.#documents) return;
    if (state === 'loading') {
      const text = 'ERR_CONNECTION_CLOSED';
      this.#loads.fail(new LoadError(this.url, CLOSED, text));
      await this.#arrival;
      this.emit('load-failed', { url: this.url, code: CLOSED, text, main: true });
    }
    this.#stopped();
  }

  #stopped() {
    this.loading = false;
    this.#questions?.rests();
    this.#loads.ended();
    this.emit('load-end', undefined);
    this.#attention.loaded();
  }

  /** The element reports what the protocol keeps to itself: why a load that the page began has failed. */
  async aborted(url: string, code: number, reason: string) {
    this.loading = false;
    // A redirect into some other program leads nowhere: the user stays where he was.
    if (code === UNKNOWN_SCHEME && (await this.back().catch(() => false))) return;
    if (code !== ABORTED) this.#readHistory();
    this.emit('load-failed', { url, code, text: reason.replace(/^net::/, ''), main: true });
  }

  #heard(payload: string) {
    const message = JSON.parse(payload) as { id?: number; name: string; value?: unknown; args?: unknown[] };
    if (message.name === 'shell:document') {
      const { url, status } = message.value as { url: string; status: number };
      if (url === this.#start || url.startsWith('chrome-error:')) return;
      this.title = '';
      this.onStir();
      this.#arrival = this.#moved('navigated', url, status);
    } else if (message.name === 'shell:title') {
      this.title = String(message.value);
      this.emit('title', this.title);
    } else if (message.name === 'shell:stir') this.onStir();
    else if (message.name === 'shell:reload') this.reload().catch(() => {});
    else if (message.name === 'shell:focus') this.#place.focusMoved(Boolean(message.value));
    else if (message.id) this.#answer(message.id, message.name, message.args ?? []);
    else this.onTell?.(message.name, message.value);
  }

  async #answer(id: number, name: string, args: unknown[]) {
    let answer: object;
    try {
      answer = { id, value: (await this.onAsk?.(name, args)) ?? null };
    } catch (error) {
      answer = { id, error: String(error) };
    }
    this.#tell(answer);
  }

  #tell(message: object) {
    this.run(`globalThis.__heard?.(${JSON.stringify(message)})`, { private: true }).catch(() => {});
  }

  push(name: string, value: unknown) {
    if (this.alive) this.#tell({ name, value });
  }

  /** Leaving a page is never held up; any other question is refused unless somebody knows better. */
  #decide = async (request: DialogRequest): Promise<DialogAnswer> => {
    const refused = { accept: request.type === 'beforeunload' };
    try {
      return (await this.onDialog?.(request)) ?? refused;
    } catch {
      return refused;
    }
  };

  asked = (question: Question) => this.#questions?.asked(question, this.#decide);

  async #closeDialog(session: Session, request: DialogRequest) {
    const { accept, text } = await this.#decide(request);
    session.send('Page.handleJavaScriptDialog', { accept, promptText: text }).catch(() => {});
  }

  askUser = async (request: DialogRequest): Promise<DialogAnswer> => {
    if (request.type === 'beforeunload') return { accept: true };
    const from = URL.parse(this.url)?.hostname ?? '';
    return this.#questions?.ask(from, request) ?? { accept: false };
  };

  /** What the page has done while nobody heard it. A document that came meanwhile has not got its private script. */
  async #catchUp() {
    this.#attention.keepPainting();
    const session = await this.ready;
    const { frameTree } = await session.send<{ frameTree: { frame: FrameInfo } }>('Page.getFrameTree');
    if (!this.#loads.shows(frameTree.frame.loaderId)) {
      this.loading = true;
      this.#navigated(frameTree.frame);
    }
    const inWorld = { private: true };
    if (!(await this.run('Boolean(globalThis.wire)', inWorld))) {
      await this.run(privateScript(this.#options), inWorld);
    }
    const state = await this.run('document.readyState', inWorld);
    if (state !== 'loading') this.#loads.parsed();
    // Meanwhile it may have set out for the next one.
    if (state === 'complete' && this.loading && !this.#questions?.isGoing) this.#stopped();
  }

  /** The page asks for a window. What it was saying stays to be read when it is sent on itself instead. */
  wantsWindow(request: OpenRequest): OpenAnswer {
    this.#isWanting = true;
    try {
      return this.onOpen?.(request) ?? 'deny';
    } finally {
      this.#isWanting = false;
    }
  }

  /** A window that this page asked for is there. */
  told(popup: Page) {
    this.emit('popup', popup);
  }

  gone() {
    if (!this.alive) return;
    this.alive = false;
    this.loading = false;
    this.#questions?.rests();
    this.#loads.fail(new GoneError('the page is closed'));
    this.emit('closed', undefined);
  }

  // ---- going somewhere ----------------------------------------------------------------------------------

  /** Nothing that the page asks or does may hold it where it is. */
  async #leave(options?: { unreadStays: boolean }) {
    const journey = ++this.#journeys;
    await this.#questions?.leave(options);
    const { heard } = this.#place;
    if (!heard) return journey;
    const left = this.#documents;
    await letGo({
      heard,
      session: await this.ready,
      isHere: () => this.alive && left === this.#documents,
      isGoing: () => Boolean(this.#questions?.isGoing),
      close: () => this.close(),
    });
    return journey;
  }

  async load(url: string, options: LoadOptions = {}) {
    const unreadStays = this.#isWanting;
    const session = await this.ready;
    // A question left open would keep the page where it is.
    const journey = await this.#leave({ unreadStays });
    // What the page wanted itself is its own journey.
    this.#destination = unreadStays ? '' : (URL.parse(url)?.href ?? '');
    try {
      await this.#loads.load(session, url, options);
      // Whoever waits for the page wants to have heard with which status it came.
      await this.#arrival;
    } finally {
      if (journey === this.#journeys) this.#questions?.stays();
    }
  }

  /** A rule holds up the page's own request. */
  hold = () => this.#loads.hold();
  letGo = () => this.#loads.letGo();

  async reload() {
    await this.ready;
    await this.#leave();
    this.#destination = this.url;
    await this.#place.reload();
  }

  async stop() {
    const session = await this.ready;
    // What has come by then is all that is wanted.
    this.#loads.parsed();
    await session.send('Page.stopLoading');
  }

  back = () => this.#go(-1);
  forward = () => this.#go(1);

  async #go(steps: number): Promise<boolean> {
    const session = await this.ready;
    const history = await this.#history();
    const entry = history?.entries[history.currentIndex + steps];
    if (!entry) return false;
    await this.#leave();
    this.#destination = entry.url;
    await session.send('Page.navigateToHistoryEntry', { entryId: entry.id });
    return true;
  }

  async clearHistory() {
    const session = await this.ready;
    await session.send('Page.resetNavigationHistory');
    await this.#readHistory();
  }

  // ---- running scripts ----------------------------------------------------------------------------------

  async run<T>(
    script: string | ((...args: never[]) => T | Promise<T>),
    options: RunOptions = {},
  ): Promise<T> {
    await this.ready;
    const expression =
      typeof script === 'string'
        ? script
        : `(${script})(${(options.args ?? []).map(arg => JSON.stringify(arg) ?? 'undefined').join()})`;
    const world = this.#frames.world(options.frame, options.private ? WORLD : null);
    const running = world.then(({ session, contextId }) =>
      session.send<{
        result: { value: T };
        exceptionDetails?: PageException;
      }>('Runtime.evaluate', {
        expression,
        contextId,
        awaitPromise: true,
        returnByValue: true,
        userGesture: options.gesture ?? false,
      }),
    );
    const { result, exceptionDetails } = await this.#inTime(running, options.timeout ?? RUN_LIMIT);
    if (exceptionDetails) throw errorOf(exceptionDetails);
    return result.value;
  }

  /** A page that hangs never answers. */
  #inTime = <T>(answer: Promise<T>, ms: number) =>
    inTime(ms, answer, () => new Error(`no answer from ${this.url} within ${ms} ms`));

  async #ask<T>(method: string, params?: object, ms = RUN_LIMIT): Promise<T> {
    const session = await this.ready;
    return this.#inTime(session.send<T>(method, params), ms);
  }

  async frames() {
    await this.ready;
    return this.#frames.list();
  }

  async frameIn(element: string, { frame, timeout = RUN_LIMIT }: RunOptions = {}) {
    await this.ready;
    return this.#inTime(this.#frames.inElement(element, frame, WORLD), timeout);
  }

  // ---- hands and eyes -----------------------------------------------------------------------------------

  setZoom(factor: number) {
    this.ready.then(() => this.#place.zoom(factor)).catch(() => {});
  }

  async resize(width: number, height: number) {
    await this.ready;
    await this.#place.resize?.(width, height);
  }

  async focus() {
    await this.ready;
    await this.#place.focus();
  }

  type = (text: string) => this.#hands.type(text);
  press = (key: string) => this.#hands.press(key);
  click = (x: number, y: number) => this.#hands.click(x, y);

  async picture({ clip }: { clip?: Rect } = {}) {
    const options = { clip: clip && { ...clip, scale: 1 } };
    const { data } = await this.#ask<{ data: string }>('Page.captureScreenshot', options);
    return Buffer.from(data, 'base64');
  }

  async memory() {
    const { usedSize, embedderHeapUsedSize, backingStorageSize } = await this.#ask<{
      usedSize: number;
      embedderHeapUsedSize: number;
      backingStorageSize: number;
    }>('Runtime.getHeapUsage', {}, MEMORY_LIMIT);
    return usedSize + embedderHeapUsedSize + backingStorageSize;
  }

  get inWindow() {
    return this.#place.inWindow();
  }

  async reveal() {
    await this.ready;
    await this.#place.reveal();
  }

  async protocol(): Promise<Protocol> {
    await this.ready;
    const session = await this.#attachMore();
    return {
      send: (method, params) => {
        this.#questions?.heed(session, method, params);
        return session.send(method, params);
      },
      on: (event, listener) => session.on(event, listener),
      detach: () => session.detach(),
    };
  }

  /** As the page wishes, or the user at a window's cross. */
  async closeItself() {
    if (this.#place.lasts) return;
    await this.#questions?.read();
    await this.close();
  }

  async close() {
    if (!this.alive) return;
    await this.ready.catch(() => {});
    await this.#questions?.leave().catch(() => {});
    await this.#place.remove().catch(() => {});
    this.gone();
  }
}
