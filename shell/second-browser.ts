import { type ChildProcess, spawn } from 'node:child_process';
import { mkdir, rm, writeFile } from 'node:fs/promises';
import path from 'node:path';
import type { Duplex } from 'node:stream';
import { BrowserWindow } from './browser-window.ts';
import { Connection, GoneError, type Session } from './connection.ts';
import { Emitter } from './emitter.ts';
import type { BlankPage } from './frame-host.ts';
import { inTime } from './in-time.ts';
import { drivenEnvironment, drivenFlags, released } from './launch.js';
import { BrowserPartition } from './partition.ts';
import { WORLD } from './private-world.ts';
import type { OtherBrowser, OtherBrowserOptions, Page, RunOptions } from './types.ts';
import { type Place, WebPage } from './web-page.ts';

const SIZE = { width: 1280, height: 900 };
/** So long it may take for its first answer; one that may not be driven has none. */
const START_LIMIT_MS = 60_000;
/** So long it may take to put its cookies away; then it hangs. */
const CLOSE_LIMIT_MS = 15_000;
const LOOK_MS = 4000;
/** What a tab of ours shows at first, when we may not know it yet. */
const FRESH = 'about:blank#';
/** Of the user's pages, so many are looked at. */
const MOST_LOOKS = 4;

interface Target {
  targetId: string;
  type: string;
  url: string;
  openerId?: string;
}

/**
 * Nobody is asked whether to save a password: the window may be gone before he has answered. And some versions open the
 * tabs of the last time with the first new one, ours among them: they would stand before the user as his own.
 */
const prepare = async (profile: string) => {
  const folder = path.join(profile, 'Default');
  await mkdir(folder, { recursive: true });
  await rm(path.join(folder, 'Sessions'), { recursive: true, force: true }).catch(() => {});
  const wishes = JSON.stringify({ credentials_enable_service: false });
  await writeFile(path.join(folder, 'Preferences'), wishes, { flag: 'wx' }).catch(() => {});
};

export interface Around {
  headless: boolean;
  nextId(): string;
  /** Takes the windows of a process out of the taskbar. */
  hide(process: number): void;
}

export class SecondBrowser extends Emitter<{ closed: undefined }> implements OtherBrowser {
  alive = true;
  readonly partition: BrowserPartition;
  readonly #options: OtherBrowserOptions;
  readonly #around: Around;
  /** The tabs in which the program works. All others are the user's. */
  readonly #own = new Set<string>();
  readonly #begun: Promise<Connection>;
  #process: ChildProcess | null = null;
  #closing: Promise<void> | null = null;

  constructor(options: OtherBrowserOptions, around: Around) {
    super();
    this.#options = options;
    this.#around = around;
    this.#begun = this.#begin();
    this.#begun.catch(() => {
      this.#process?.kill('SIGKILL');
      this.#ended();
    });
    const isOpen = () => this.alive;
    this.partition = new BrowserPartition(options.profile, {
      get open() {
        return isOpen();
      },
      blank: () => this.#blank(),
    });
  }

  ready = () => this.#begun;

  // ---- its process --------------------------------------------------------------------------------------

  async #begin(): Promise<Connection> {
    const { file, profile } = this.#options;
    // The last one may still be putting its cookies away: a new one would hand over to it and end.
    await released(profile, file);
    await prepare(profile);
    if (!this.alive) throw new GoneError('closed before it was there');
    const flags = drivenFlags({ ...this.#options, headless: this.#around.headless }, profile);
    const process = spawn(
      file,
      [
        ...flags,
        `--window-size=${SIZE.width},${SIZE.height}`,
        // Logins that end with the browser last over a restart.
        '--restore-last-session',
        '--no-startup-window',
      ],
      {
        stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'],
        detached: globalThis.process.platform !== 'win32',
        env: drivenEnvironment(),
      },
    );
    this.#process = process;
    const [, , , input, output] = process.stdio as unknown as Duplex[];
    const connection = new Connection(output!, input!);
    connection.on('closed', () => this.#ended());
    await new Promise((done, fail) => process.once('spawn', done).once('error', fail));
    const { browser } = connection;
    browser.on<{ targetInfo: Target }>('Target.targetCreated', ({ targetInfo }) => this.#seen(targetInfo));
    browser.on<{ targetId: string }>('Target.targetDestroyed', ({ targetId }) => this.#own.delete(targetId));
    const answers = browser.send('Target.setDiscoverTargets', { discover: true });
    await inTime(START_LIMIT_MS, answers, () => new Error('does not answer'));
    browser.send('Browser.setDownloadBehavior', { behavior: 'deny' }).catch(() => {});
    return connection;
  }

  #ended() {
    if (!this.alive) return;
    this.alive = false;
    this.emit('closed', undefined);
  }

  close = () => (this.#closing ??= this.#close());

  async #close() {
    const connection = await this.#begun.catch(() => null);
    const process = this.#process;
    if (!connection || !process || process.exitCode !== null || process.signalCode) return this.#ended();
    const ended = new Promise(done => process.once('exit', done));
    connection.browser.send('Browser.close').catch(() => {});
    await inTime(CLOSE_LIMIT_MS, ended, () => new Error('hangs')).catch(() => process.kill('SIGKILL'));
    this.#ended();
  }

  // ---- tabs of the program ------------------------------------------------------------------------------

  /** What a page of ours opens is refused. */
  #seen({ targetId, openerId = '' }: Target) {
    if (this.#own.has(openerId)) this.#closeTab(targetId).catch(() => {});
  }

  async #closeTab(targetId: string) {
    const { browser } = await this.#begun;
    await browser.send('Target.closeTarget', { targetId });
  }

  /** In a window of its own, which is put away. */
  async #tab(url: string): Promise<{ targetId: string; session: Session }> {
    const { browser } = await this.#begun;
    const { headless } = this.#around;
    const unseen = headless ? {} : { background: true, windowState: 'minimized' };
    const wanted = { url, newWindow: true, ...SIZE, ...unseen };
    const { targetId } = await browser.send<{ targetId: string }>('Target.createTarget', wanted);
    this.#own.add(targetId);
    const session = await browser.attach(targetId);
    if (!headless) this.#around.hide(this.#process!.pid!);
    return { targetId, session };
  }

  async #blank(): Promise<BlankPage> {
    const { targetId, session } = await this.#tab(`${FRESH}${this.#around.nextId()}`);
    return { session, close: () => void this.#closeTab(targetId).catch(() => {}) };
  }

  openPage(): Page {
    const id = this.#around.nextId();
    const tab = this.#tab(FRESH + id);
    const page: WebPage = new WebPage(
      id,
      { partition: this.partition.name },
      this.#placeOf(tab),
      async () => {
        const { targetId, session } = await tab;
        await this.partition.prepare(page, session, targetId);
        const { browser } = await this.#begun;
        return { targetId, session, attachMore: () => browser.attach(targetId) };
      },
    );
    page.unseen(true);
    return page;
  }

  #placeOf(tab: Promise<{ targetId: string; session: Session }>): Place {
    const nothing = async () => {};
    let shown = false;
    return {
      zoom: nothing,
      focus: nothing,
      focusMoved: () => {},
      asking: null,
      reload: async () => (await tab).session.send('Page.reload'),
      reveal: async () => {
        shown = true;
        await this.#bringUp((await tab).targetId);
      },
      remove: async () => this.#closeTab((await tab).targetId),
      inWindow: () => shown,
      ownKeys: true,
    };
  }

  async #bringUp(targetId: string) {
    const { browser } = await this.#begun;
    const window = await BrowserWindow.around(browser, targetId);
    if (await window.isMinimized()) await window.set({ windowState: 'normal' });
    await browser.send('Target.activateTarget', { targetId });
  }

  // ---- tabs of the user ---------------------------------------------------------------------------------

  async #users(): Promise<Target[]> {
    const { browser } = await this.#begun;
    const { targetInfos } = await browser.send<{ targetInfos: Target[] }>('Target.getTargets');
    return targetInfos.filter(
      ({ type, targetId, url }) => type === 'page' && !this.#own.has(targetId) && !url.startsWith(FRESH),
    );
  }

  async show(url: string) {
    const { browser } = await this.#begun;
    await browser.send('Target.createTarget', { url, newWindow: true });
  }

  async front() {
    const [first] = await this.#users();
    if (first) await this.#bringUp(first.targetId);
  }

  inUse = async () => (await this.#users()).length > 0;

  async unshow() {
    const tabs = await this.#users();
    await Promise.all(tabs.map(({ targetId }) => this.#closeTab(targetId)));
  }

  async look<T>(
    fits: (url: string) => boolean,
    run: (...args: never[]) => T,
    { args = [], timeout = LOOK_MS }: Pick<RunOptions, 'args' | 'timeout'> = {},
  ): Promise<T[]> {
    const tabs = (await this.#users()).filter(({ url }) => fits(url)).slice(0, MOST_LOOKS);
    const script = `(${run})(${args.map(arg => JSON.stringify(arg) ?? 'undefined').join()})`;
    const found = await Promise.all(
      tabs.map(({ targetId }) => this.#lookInto<T>(targetId, script, timeout).catch(() => null)),
    );
    return found.filter(one => one !== null);
  }

  /** A page that asks its user something answers only when he has. */
  async #lookInto<T>(targetId: string, expression: string, ms: number): Promise<T | null> {
    const { browser } = await this.#begun;
    const session = await browser.attach(targetId);
    const run = async () => {
      const { executionContextId: contextId } = await session.send<{ executionContextId: number }>(
        'Page.createIsolatedWorld',
        { frameId: targetId, worldName: WORLD },
      );
      const { result } = await session.send<{ result: { value?: T } }>('Runtime.evaluate', {
        expression,
        contextId,
        awaitPromise: true,
        returnByValue: true,
      });
      return result.value ?? null;
    };
    return inTime(ms, run(), () => new Error('no answer')).finally(() => void session.detach());
  }
}
