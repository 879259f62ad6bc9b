import { isDeepStrictEqual } from 'node:util';
import { believe } from './attention.ts';
import { type Bounds, BrowserWindow } from './browser-window.ts';
import type { Session } from './connection.ts';
import { Emitter } from './emitter.ts';
import type { FrameHost } from './frame-host.ts';
import type { PageServer } from './page-server.ts';
import type { MainWindow, MainWindowOptions, PageOptions, Rect, View, Wired } from './types.ts';
import type { WebPage } from './web-page.ts';

/** A question of the program's page, or a report without an id. */
interface Message {
  id?: number;
  name: string;
  args: unknown[];
  value: unknown;
}

/** How often a minimised window is asked whether it is back: no event tells it. */
const RESTORE_POLL_MS = 300;

export class ProgramWindow
  extends Emitter<{
    focus: undefined;
    blur: undefined;
    resize: undefined;
    restore: undefined;
    closed: undefined;
    back: undefined;
    forward: undefined;
  }>
  implements MainWindow
{
  alive = true;
  focused = true;
  minimized = false;
  title: string;
  contentWidth = 0;
  contentHeight = 0;
  views: View[] = [];
  #onAsk: Wired['onAsk'] = null;
  #answering = Promise.withResolvers<void>();
  onTell: ((name: string, value: unknown) => void) | null = null;
  /** Set by what knows the taskbar of this system. */
  flasher: (on: boolean) => void = () => {};

  #host: FrameHost;
  #server: PageServer;
  #browser: Session;
  #options: MainWindowOptions;
  readonly #appeared = Promise.withResolvers<BrowserWindow>();

  constructor(host: FrameHost, server: PageServer, browser: Session, options: MainWindowOptions) {
    super();
    this.#host = host;
    this.#server = server;
    this.#browser = browser;
    this.#options = options;
    this.title = options.title;
    this.contentWidth = options.width;
    this.contentHeight = options.height;
    host.onWindowEvent = (event, detail) => this.#heard(event, detail);
    server.onMessage = message => this.#answer(message as Message);
  }

  /** Called once the window is on the screen. */
  async appeared(targetId: string) {
    const around = await BrowserWindow.around(this.#browser, targetId);
    this.#appeared.resolve(around);
    const { width, height } = this.#options;
    await around.set({ width, height });
  }

  // ---- the wire to the program's page -------------------------------------------------------------------

  get onAsk() {
    return this.#onAsk;
  }

  /** Questions that came before there was anybody to answer have waited for him. */
  set onAsk(answer) {
    this.#onAsk = answer;
    if (answer) this.#answering.resolve();
  }

  async #answer(message: Message) {
    if (!message.id) return this.onTell?.(message.name, message.value);
    const { id } = message;
    try {
      await this.#answering.promise;
      await this.#server.answer(id, (await this.#onAsk?.(message.name, message.args)) ?? null);
    } catch (error) {
      this.#server.send({ id, error: error instanceof Error ? error.message : String(error) });
    }
  }

  push(name: string, value: unknown) {
    if (this.alive) this.#server.send({ name, value });
  }

  // ---- size and state -----------------------------------------------------------------------------------

  #heard(event: string, detail: Record<string, unknown>) {
    // Both ask the browser, which may be gone by then.
    if (event === 'size') this.#resized(Number(detail.width), Number(detail.height)).catch(() => {});
    else if (event === 'hidden') this.#wentAway().catch(() => {});
    else if (event === 'begun') this.#showTitle();
    // A minimised window's page is made to believe that it has the focus.
    else if (this.minimized) return;
    else if (event === 'focus') this.#setFocused(true);
    else if (event === 'blur') this.#setFocused(Boolean(detail.into));
    else if (event === 'back' || event === 'forward') this.emit(event, undefined);
  }

  #setFocused(on: boolean) {
    if (this.focused === on) return;
    this.focused = on;
    this.emit(on ? 'focus' : 'blur', undefined);
  }

  async #resized(width: number, height: number) {
    if (this.minimized) return;
    this.contentWidth = width;
    this.contentHeight = height;
    this.emit('resize', undefined);
    const { minWidth, minHeight } = this.#options;
    if (width >= minWidth && height >= minHeight) return;
    const bounds = await (await this.#appeared.promise).bounds();
    if (bounds.windowState !== 'normal' || (bounds.width >= minWidth && bounds.height >= minHeight)) return;
    await this.setSize(Math.max(bounds.width, minWidth), Math.max(bounds.height, minHeight));
  }

  /** Out of sight: minimised, perhaps. Its views go on working only while something seems to look at them. */
  async #wentAway() {
    const around = await this.#appeared.promise;
    if (this.minimized || !(await around.isMinimizing()) || this.minimized) return;
    this.minimized = true;
    this.#setFocused(false);
    const session = await this.#host.ready;
    this.#host.minimized(true);
    await believe(session, true);
    while (this.alive && (await around.isMinimized())) {
      await new Promise(done => setTimeout(done, RESTORE_POLL_MS));
    }
    if (!this.alive) return;
    this.minimized = false;
    await believe(session, false);
    this.#host.minimized(false);
    this.#setFocused(true);
    this.emit('restore', undefined);
    this.emit('resize', undefined);
  }

  #setState = async (windowState: Bounds['windowState']) =>
    (await this.#appeared.promise).set({ windowState });

  /** Larger than the screen, it would lose the buttons in its corner as soon as the user makes it smaller again. */
  async maximize() {
    const around = await this.#appeared.promise;
    const room = await this.run<Omit<Bounds, 'windowState'>>(
      '({ left: screen.availLeft, top: screen.availTop, width: screen.availWidth, height: screen.availHeight })',
    );
    const { width, height, windowState } = await around.bounds();
    if (windowState === 'normal' && (width > room.width || height > room.height)) {
      await around.set({
        ...room,
        width: Math.min(width, room.width),
        height: Math.min(height, room.height),
      });
    }
    await this.#setState('maximized');
  }

  minimize = () => this.#setState('minimized');
  restore = () => this.#setState('normal');

  async setSize(width: number, height: number) {
    const around = await this.#appeared.promise;
    if ((await around.bounds()).windowState !== 'normal') await this.restore();
    await around.set({ width, height });
  }

  async focus() {
    if (this.minimized) await this.restore();
    const session = await this.#host.ready;
    await session.send('Page.bringToFront');
  }

  flash(on: boolean) {
    this.flasher(on);
  }

  // ---- the page and what lies over it -------------------------------------------------------------------

  setTitle(title: string) {
    this.title = title;
    this.#showTitle();
  }

  /** Every document of the page brings a title of its own. */
  #showTitle() {
    this.run(`document.title = ${JSON.stringify(this.title)}`).catch(() => {});
  }

  async setZoom(factor: number) {
    await this.run(`document.body.style.zoom = ${Number(factor)}`);
  }

  async run<T>(script: string): Promise<T> {
    const session = await this.#host.ready;
    const { result, exceptionDetails } = await session.send<{
      result: { value: T };
      exceptionDetails?: { text: string; exception?: { description?: string } };
    }>('Runtime.evaluate', {
      expression: script,
      awaitPromise: true,
      returnByValue: true,
      userGesture: true,
    });
    if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
    return result.value;
  }

  protocol() {
    return this.#host.ready;
  }

  async picture() {
    const session = await this.#host.ready;
    const { data } = await session.send<{ data: string }>('Page.captureScreenshot');
    return Buffer.from(data, 'base64');
  }

  addView(options: PageOptions): View {
    const bounds: Rect = { x: 0, y: 0, width: 1000, height: 700 };
    const view = this.#host.embed(options, bounds, false, { lasts: true }) as WebPage & View;
    const place = ({ x, y, width, height }: Rect) => {
      const rect = { x, y, width, height };
      if (isDeepStrictEqual(rect, bounds)) return;
      Object.assign(bounds, rect);
      this.#host.call('place', view.id, rect).catch(() => {});
    };
    let visible = false;
    const show = (on: boolean) => {
      if (visible === on) return;
      visible = on;
      this.#host.call('show', view.id, on).catch(() => {});
    };
    Object.defineProperties(view, {
      bounds: { value: bounds },
      visible: { get: () => visible },
      place: { value: place },
      show: { value: show },
    });
    this.views.push(view);
    view.on('closed', () => {
      this.views = this.views.filter(other => other !== view);
    });
    return view;
  }

  async close() {
    if (!this.alive) return;
    const session = await this.#host.ready;
    await session.send('Page.close').catch(() => {});
  }

  closed() {
    if (!this.alive) return;
    this.alive = false;
    this.#host.lost();
    this.emit('closed', undefined);
  }
}
