import { believe } from './attention.ts';
import { BrowserWindow } from './browser-window.ts';
import { FrameHost, type Pages } from './frame-host.ts';
import type { RestingWindows } from './resting-windows.ts';
import type { Taskbar } from './taskbar.ts';
import type { ChildWindowOptions, PageOptions } from './types.ts';
import type { WebPage } from './web-page.ts';

/** Over its page stands where that is. */
const ADDRESS_H = 32;
const BELOW = { x: 0, y: ADDRESS_H, width: '100%', height: `calc(100% - ${ADDRESS_H}px)` };

/** The program that the window belongs to. */
export interface Owner extends Pages {
  readonly name: string;
  readonly taskbar: Taskbar;
  /** Where its own documents are. */
  readonly pageAddress: { origin: string };
  readonly resting: RestingWindows<ChildWindow>;
}

/**
 * Hidden windows that are opened within a blink come into sight for a moment: each waits until the one before is surely
 * out of the way.
 */
let lastHidden: Promise<unknown> = Promise.resolve();
const BLINK_MS = 250;
const PATIENCE_MS = 3000;
const pause = (ms: number) => new Promise(done => setTimeout(done, ms));

type Options = Pick<ChildWindowOptions, 'width' | 'height' | 'title' | 'hidden' | 'exact'>;

const kindOf = ({ width, height, title = '', exact = false }: Options) =>
  JSON.stringify([title, width, height, exact]);

/** A window beside the program's own. A hidden one works out of sight until it is revealed, and again afterwards. */
export class ChildWindow {
  readonly host: FrameHost;
  /** The browser's name for its document. */
  readonly targetId: Promise<string>;
  readonly #owner: Owner;
  #title: string;
  readonly #around: Promise<BrowserWindow>;
  readonly #kind: string;
  /** Nobody has ever seen it, and it is whole: another page may work here after this one. Undecided while it begins. */
  #mayRest?: boolean;

  /** For one page. A hidden one may find a window that the last of its kind has left. */
  static open(owner: Owner, options: Options): ChildWindow {
    return (options.hidden && owner.resting.take(kindOf(options))) || new ChildWindow(owner, options);
  }

  constructor(owner: Owner, options: Options) {
    const { title, hidden = false, exact = false, ...size } = options;
    const id = owner.nextId();
    this.#owner = owner;
    this.#kind = kindOf(options);
    // Without a title of its own it would be taken for the program's window.
    this.#title = title ?? `${owner.name} ${id}`;
    const open = () => this.#open(`${owner.pageAddress.origin}/window.html?${id}`, size, hidden);
    this.targetId = hidden ? lastHidden.then(open) : open();
    const session = this.targetId.then(target => this.#browser.attach(target));
    this.host = new FrameHost(owner, session, true);
    this.host.shown = !hidden;
    this.#around = this.#begin(hidden, exact ? size : null);
    this.#around.catch(() => {});
    if (!hidden) return;
    const away = this.#around.catch(() => {}).then(() => pause(BLINK_MS));
    lastHidden = Promise.race([away, lastHidden.then(() => pause(PATIENCE_MS))]);
    this.host.onWindowEvent = event => {
      if (event === 'hidden') this.#wentAway().catch(() => {});
    };
  }

  get #browser() {
    return this.#owner.connection.browser;
  }

  async #open(url: string, size: { width: number; height: number }, hidden: boolean) {
    const appeared = this.#owner.expect(url);
    const unseen = { background: true, windowState: 'minimized' };
    await this.#browser.send('Target.createTarget', { url, newWindow: true, ...size, ...(hidden && unseen) });
    return appeared;
  }

  /** Before its document is there a window can be neither painted nor named. */
  async #begin(hidden: boolean, exact: { width: number; height: number } | null) {
    const session = await this.host.ready;
    if (hidden) await this.host.call('silence', true);
    if (exact) await this.#resize(exact.width, exact.height);
    const around = await BrowserWindow.around(this.#browser, await this.targetId);
    this.#title = await this.#owner.say(this.#title);
    await session.send('Runtime.evaluate', { expression: `document.title = ${JSON.stringify(this.#title)}` });
    if (!hidden) this.#owner.taskbar.show(this.#title);
    else {
      this.#owner.taskbar.hide(this.#title);
      await believe(session, true);
      // Put away before it was ever painted, it might never be. And a browser may have opened it in sight all the same.
      const painted = session.send('Page.captureScreenshot', { format: 'jpeg', quality: 1 });
      await Promise.race([painted.catch(() => {}), pause(PATIENCE_MS)]);
      await around.set({ windowState: 'minimized' });
      await this.#workUnseen();
      session.on('Inspector.targetCrashed', () => this.#spoil());
      session.onEnd(() => this.#spoil());
      this.#mayRest ??= true;
    }
    return around;
  }

  #spoil() {
    this.#mayRest = false;
    this.#owner.resting.drop(this);
  }

  async close() {
    this.#owner.taskbar.hidden.delete(this.#title);
    await this.#browser.send('Target.closeTarget', { targetId: await this.targetId });
  }

  async #resize(width: number, height: number) {
    const metrics = { width, height, deviceScaleFactor: 1, mobile: false };
    await (await this.host.ready).send('Emulation.setDeviceMetricsOverride', metrics);
  }

  async #workUnseen() {
    this.host.shown = false;
    this.host.minimized(true);
    this.#owner.taskbar.hide(this.#title);
    await this.host.call('silence', true);
    await believe(await this.host.ready, true);
  }

  /** Out of sight: the user has put it away, perhaps. */
  async #wentAway() {
    const around = await this.#around;
    if (this.host.shown && (await around.isMinimizing()) && this.host.shown) await this.#workUnseen();
  }

  /** Shows it, or brings it to the front. */
  async reveal() {
    this.#mayRest = false;
    const around = await this.#around;
    const session = await this.host.ready;
    await around.set({ windowState: 'normal' });
    if (!this.host.shown) {
      this.host.shown = true;
      this.host.minimized(false);
      this.#owner.taskbar.show(this.#title);
      await this.host.call('silence', false);
      await believe(session, false);
    }
    await session.send('Page.bringToFront');
  }

  /** Its one page. */
  fill(options: PageOptions): WebPage {
    const page: WebPage = this.host.embed(options, BELOW as unknown as DOMRect, true, {
      reveal: () => this.reveal(),
      inWindow: () => this.host.shown,
      resize: (width, height) => {
        this.#mayRest = false;
        return this.#resize(width, height);
      },
      remove: () => (this.#mayRest ? this.host.call('remove', page.id) : this.close()),
    });
    // Until it is somewhere, the window must not say where the last page was.
    this.host.call('address', page.id, '').catch(() => {});
    this.host.showAddress(page);
    page.on('crashed', () => {
      this.#mayRest = false;
    });
    page.on('closed', () => {
      if (!this.#mayRest || !this.#owner.resting.keep(this.#kind, this)) this.close().catch(() => {});
    });
    return page;
  }
}
