import { randomBytes } from 'node:crypto';
import { rm, writeFile } from 'node:fs/promises';
import type { AddressInfo } from 'node:net';
import type { Duplex } from 'node:stream';
import { ChildWindow, type Owner } from './child-window.ts';
import { Connection, GoneError, type Pipes, type Session } from './connection.ts';
import { ComputerDesktop } from './desktop.ts';
import { Emitter } from './emitter.ts';
import { CAN_EMBED, isDiskFull, sayFull, sayUnfit, workUnseen } from './fitness.ts';
import { FrameHost, type NewPage } from './frame-host.ts';
import { keepDeveloperKeys } from './keys.ts';
import { appIdOf, installedMark, type launch, left, PAGE_HOST } from './launch.js';
import { endAtLostNames } from './lost-names.ts';
import { ProgramWindow } from './main-window.ts';
import { admitPictures, askForPictures } from './outside-pictures.ts';
import { type PageFiles, PageServer } from './page-server.ts';
import { BrowserPartition } from './partition.ts';
import { RestingWindows } from './resting-windows.ts';
import { SecondBrowser } from './second-browser.ts';
import { openSecrets } from './secrets.ts';
import { keepOutOfMenus } from './shortcuts.ts';
import { Taskbar } from './taskbar.ts';
import type {
  App,
  ChildWindowOptions,
  MainWindowOptions,
  OtherBrowserOptions,
  Page,
  Secrets,
} from './types.ts';
import { WebPage } from './web-page.ts';

type Launched = NonNullable<Awaited<ReturnType<typeof launch>>>;

const pipesOf = ({ process }: Launched): Pipes => {
  const [, , , input, output] = process.stdio as unknown as Duplex[];
  return [output!, input!];
};

interface Target {
  targetId: string;
  type: string;
  url: string;
  openerId?: string;
}

/** So long an installed page may take to open by itself before it is opened by us. */
const SELF_OPEN_MS = 8000;
/** The first start of a slow computer may need a good part of it. In steps: one that sleeps meanwhile is none that fails. */
const OPEN_STEP_MS = 1000;
const OPEN_STEPS = 60;
/** On a full disk it won't come any more. */
const FULL_STEPS = 15;
/** A page that is there and hasn't said a word for so long begins anew. */
const SILENT_MS = 8000;
const CLOSE_LIMIT_MS = 5000;
/** That a window is closed is heard a moment after the end of its page. */
const CLOSING_MS = 1000;
/** So many times a browser that ends without a word is started once more. */
const MORE_STARTS = 3;
/** The program's exit code when its user knows already why it can't go on: the start file then says nothing. */
const TOLD = 20;
const WITHOUT_POWERSHELL =
  '이 PC에서는 PowerShell이 막혀 있어 로그인 정보 저장, 파일 선택, 사진 속 글자 읽기가 안 되고, 작업 중에도 PC가 절전에 들어갈 수 있어요. 저장하는 파일은 다운로드 폴더에 있어요.';
/** Of the browser's own pages: its tools for developers, and the preview of what it prints. */
const USEFUL = /^(devtools:|chrome:\/\/print\b)/;

export class Application
  extends Emitter<{
    'page-created': Page;
    'before-quit': { hold(): void };
    'browser-gone': string;
  }>
  implements App, Owner
{
  readonly name: string;
  readonly version: string;
  readonly packaged: boolean;
  readonly dataDir: string;
  readonly headless: boolean;
  readonly connection: Connection;
  readonly window: ProgramWindow;
  readonly secrets: Secrets;
  readonly desktop: ComputerDesktop;
  readonly taskbar: Taskbar;
  readonly resting = new RestingWindows<ChildWindow>();

  #launched: Launched;
  #server: PageServer;
  #host: FrameHost;
  #hiddenHost: FrameHost | null = null;
  #partitions = new Map<string, BrowserPartition>();
  #ready: Promise<void>;
  #mainTarget = '';
  #expected = new Map<string, (targetId: string) => void>();
  #toldOf = new Set<string>();
  #openedBy = new Map<string, string[]>();
  #awaitingOpened = new Map<string, ((targetId: string) => void)[]>();
  #pages = new Map<string, WebPage>();
  #windows = new Map<string, WebPage>();
  /** Its user has asked for the end. */
  #leaving = false;
  #quitting = false;
  #begun = false;
  /** Why the program's page can't come up. */
  #failed = Promise.withResolvers<never>();

  constructor(launched: Launched, window: MainWindowOptions, files: PageFiles) {
    super();
    this.#launched = launched;
    this.name = launched.name;
    this.version = launched.version;
    this.packaged = launched.packaged;
    if (!launched.packaged) {
      keepDeveloperKeys();
      endAtLostNames();
    }
    this.dataDir = launched.dataDir;
    this.headless = launched.headless;
    this.secrets = openSecrets(launched.dataDir);
    this.#server = new PageServer(launched.name, window.background, launched.origin, files);
    launched.serve(this.#server.web);
    // Where an update waits, the browser puts it in its place, starts itself anew, without our line to it, and ends.
    let starts = 0;
    this.connection = new Connection(...pipesOf(launched), async () => {
      if (++starts > MORE_STARTS) return null;
      await left(launched.profile, launched.browser);
      if (this.#leaving) return null;
      launched.start();
      return pipesOf(launched);
    });
    this.connection.on('closed', () => this.#browserEnded());
    this.#host = new FrameHost(this, this.#open(), false);
    this.window = new ProgramWindow(this.#host, this.#server, this.connection.browser, window);
    this.#ready = this.#begin();
    this.desktop = new ComputerDesktop(launched.name, {
      say: text => this.say(text),
      run: script => this.window.run(script),
      allowNotifications: () => this.#allowNotifications(),
    });
    this.taskbar = new Taskbar(() => launched.process.pid!, this.window);
    this.window.flasher = on => this.taskbar.flash(on);
    this.taskbar.onForbidden = () => {
      this.taskbar.onForbidden = () => {};
      this.desktop.notify({ title: this.name, body: WITHOUT_POWERSHELL });
    };
    // Asked from outside to end, by a terminal or the system, it ends in order.
    for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => this.quit());
  }

  ready = () => this.#ready;
  say = async (text: string) => text;

  /** Where the program's page asks for its files, and as who. */
  get pageAddress() {
    const { port } = this.#launched.server.address() as AddressInfo;
    return { port, origin: this.#launched.origin.replace(/\/$/, '') };
  }

  browserVersion = async () => {
    const { product } = await this.connection.browser.send<{ product: string }>('Browser.getVersion');
    return product;
  };

  // ---- the program's own page ---------------------------------------------------------------------------

  /** Ends the program when its page doesn't come up. */
  async #begin() {
    let steps = 0;
    const late = setInterval(() => {
      const isFull = ++steps === FULL_STEPS && isDiskFull(this.dataDir);
      if (isFull || steps === OPEN_STEPS) this.#failed.reject(new Error('no window'));
    }, OPEN_STEP_MS);
    const look = () =>
      Promise.all([this.window.run<boolean>(CAN_EMBED), this.window.appeared(this.#mainTarget)]);
    const opened = this.#host.ready.then(async session => {
      const [canEmbed] = await look().catch(error => {
        if (error instanceof GoneError) throw error;
        // The page was called again just then.
        return look();
      });
      if (!canEmbed) throw new Error('no embedded pages');
      askForPictures(session).catch(() => {});
    });
    await Promise.race([opened, this.#failed.promise]).catch(error => this.#unfit(error));
    clearInterval(late);
    this.#begun = true;
    workUnseen(this.connection.browser, this.#host, this.#launched.profile)
      .then(works => works || sayUnfit(this.#launched, 'hidden pages stand still'))
      // Closed meanwhile.
      .catch(() => {});
  }

  async #unfit(error: Error) {
    // Closed by its user before it was there.
    if (error instanceof GoneError) await new Promise(done => setTimeout(done, CLOSING_MS));
    if (this.#leaving || !this.window.alive) return new Promise<void>(() => {});
    const isTold = isDiskFull(this.dataDir)
      ? await sayFull(this.#launched)
      : sayUnfit(this.#launched, error.message);
    // The next start begins from the ground.
    await rm(installedMark(this.#launched.profile), { force: true });
    this.exit(isTold ? TOLD : 1);
  }

  async #open(): Promise<Session> {
    const { browser } = this.connection;
    const { origin, installed } = this.#launched;
    const appeared = this.expect(`${origin}index.html`);
    for (const event of ['Target.targetCreated', 'Target.targetInfoChanged']) {
      browser.on<{ targetInfo: Target }>(event, ({ targetInfo }) => this.#seen(targetInfo));
    }
    browser.on<{ targetId: string }>('Target.targetDestroyed', ({ targetId }) => this.#destroyed(targetId));
    // What other window the browser has opened meanwhile is closed as soon as pages are looked for.
    if (!installed) await this.#install();
    await browser.send('Target.setDiscoverTargets', { discover: true });
    const late = installed && setTimeout(() => this.#install().catch(this.#failed.reject), SELF_OPEN_MS);
    this.#mainTarget = await appeared;
    if (late) clearTimeout(late);
    const session = await browser.attach(this.#mainTarget);
    // The page may have got as far as its wire script already, or not yet.
    const key = JSON.stringify(this.#server.key);
    const source = `globalThis.__connectWire ? __connectWire(${key}) : (globalThis.__wireKey = ${key});`;
    session.send('Page.enable').catch(() => {});
    session.send('Page.addScriptToEvaluateOnNewDocument', { source }).catch(() => {});
    session.send('Runtime.evaluate', { expression: source }).catch(() => {});
    // A page that crashed begins anew, and all embedded ones with it.
    session.on('Inspector.targetCrashed', () => void session.send('Page.reload').catch(() => {}));
    session.send('Inspector.enable').catch(() => {});
    // Now and then what is said to a page that is just coming up is lost on its way.
    const callAgain = () => {
      if (!this.#begun) session.send('Page.reload').catch(() => {});
    };
    setTimeout(callAgain, SILENT_MS).unref();
    admitPictures(session).catch(() => {});
    browser.send('Browser.setDownloadBehavior', { behavior: 'deny' }).catch(() => {});
    return session;
  }

  async #install() {
    const { browser } = this.connection;
    const { origin, profile } = this.#launched;
    await browser
      .send('PWA.install', { manifestId: origin, installUrlOrBundleUrl: `http://${PAGE_HOST}` })
      .catch(error => {
        if (!/already installed/.test(String(error))) throw error;
      });
    await browser.send('PWA.launch', { manifestId: origin, url: `${origin}index.html` });
    await writeFile(installedMark(profile), origin);
    keepOutOfMenus(appIdOf(origin)).catch(() => {});
  }

  #allowNotifications() {
    return this.connection.browser.send('Browser.setPermission', {
      origin: this.#launched.origin.replace(/\/$/, ''),
      permission: { name: 'notifications' },
      setting: 'granted',
    });
  }

  // ---- pages --------------------------------------------------------------------------------------------

  /** Nobody else can know it: a page could open a window under the address of one that is still to come. */
  nextId = () => randomBytes(12).toString('hex');

  expect(url: string): Promise<string> {
    return new Promise(done => this.#expected.set(url, done));
  }

  opened(openerId: string): Promise<string> {
    const early = this.#openedBy.get(openerId)?.shift();
    if (early) return Promise.resolve(early);
    return new Promise(done => {
      this.#awaitingOpened.set(openerId, [...(this.#awaitingOpened.get(openerId) ?? []), done]);
    });
  }

  #seen(target: Target) {
    if (target.type === 'tab') return;
    // What a page has opened is never one of ours, whatever address it bears.
    const expected = target.openerId ? undefined : this.#expected.get(target.url);
    if (expected) {
      this.#expected.delete(target.url);
      return expected(target.targetId);
    }
    if (this.#isSecond(target)) {
      this.#closeTarget(target.targetId);
      this.window.focus().catch(() => {});
    } else if (this.#isStray(target)) this.#closeTarget(target.targetId);
    else if (target.openerId) this.#openedByPage(target.openerId, target.targetId);
  }

  /** A window that the browser has opened by itself, at a key or a menu of its own. */
  #isStray = ({ type, url }: Target) =>
    type === 'page' && url !== '' && !url.startsWith(this.#launched.origin) && !USEFUL.test(url);

  /** The program's page once more, opened without the program: nothing in it would answer. */
  #isSecond = ({ targetId, url }: Target) =>
    this.#mainTarget !== '' && targetId !== this.#mainTarget && url === `${this.#launched.origin}index.html`;

  #closeTarget(targetId: string) {
    this.connection.browser.send('Target.closeTarget', { targetId }).catch(() => {});
  }

  #openedByPage(openerId: string, targetId: string) {
    // The browser tells of each page several times.
    if (this.#toldOf.has(targetId)) return;
    this.#toldOf.add(targetId);
    const waiting = this.#awaitingOpened.get(openerId)?.shift();
    if (waiting) waiting(targetId);
    else this.#openedBy.set(openerId, [...(this.#openedBy.get(openerId) ?? []), targetId]);
  }

  #destroyed(targetId: string) {
    this.#toldOf.delete(targetId);
    this.#openedBy.delete(targetId);
    this.#awaitingOpened.delete(targetId);
    if (targetId === this.#mainTarget) this.window.closed();
    this.#pages.get(targetId)?.gone();
    this.#windows.get(targetId)?.gone();
  }

  make(id: string, { options, place, targetId }: NewPage): WebPage {
    const page: WebPage = new WebPage(id, options, place, async () => {
      const target = await targetId;
      this.#pages.set(target, page);
      const session = await this.connection.browser.attach(target);
      await this.partition(options.partition).prepare(page, session, target);
      return { targetId: target, session, attachMore: () => this.connection.browser.attach(target) };
    });
    page.on('closed', () => this.#pages.delete(page.targetId));
    this.emit('page-created', page);
    return page;
  }

  partition(name: string): BrowserPartition {
    const known = this.#partitions.get(name);
    if (known) return known;
    const isOpen = () => this.window.alive;
    const made = new BrowserPartition(name, {
      get open() {
        return isOpen();
      },
      blank: partition => this.#backstage().blank(partition),
    });
    this.#partitions.set(name, made);
    return made;
  }

  /** Where pages lie that nobody sees: in the program's window or, once that is closed, in a hidden one. */
  #backstage(): FrameHost {
    if (this.window.alive) return this.#host;
    this.#hiddenHost ??= new ChildWindow(this, { width: 300, height: 200, hidden: true }).host;
    return this.#hiddenHost;
  }

  /** A window of its own, filled by one page. */
  openWindow({ url, width, height, title, hidden, exact, ...options }: ChildWindowOptions): Page {
    const window = ChildWindow.open(this, { width, height, title, hidden, exact });
    const page = window.fill(options);
    const known = window.targetId.then(targetId => {
      this.#windows.set(targetId, page);
      page.on('closed', () => this.#windows.delete(targetId));
    });
    known.catch(() => page.gone());
    if (url) page.load(url).catch(() => {});
    return page;
  }

  openBrowser = (options: OtherBrowserOptions) =>
    new SecondBrowser(options, {
      headless: this.headless,
      nextId: this.nextId,
      hide: process => this.taskbar.hideAll(process),
    });

  // ---- the end ------------------------------------------------------------------------------------------

  quit() {
    this.#leaving = true;
    this.#launched.leave();
    let held = false;
    this.emit('before-quit', {
      hold: () => {
        held = true;
      },
    });
    if (!held) this.#end();
  }

  async #end() {
    if (this.#quitting) return;
    this.#quitting = true;
    // Closing it properly lets the browser write down its cookies.
    const { process } = this.#launched;
    const ended = new Promise(done => process.once('exit', done));
    this.connection.browser.send('Browser.close').catch(() => {});
    const late = new Promise(done => setTimeout(done, CLOSE_LIMIT_MS));
    if ((process.exitCode ?? process.signalCode) === null) await Promise.race([ended, late]);
    this.exit(0);
  }

  exit(code = 0) {
    this.#quitting = true;
    this.#launched.process.kill('SIGKILL');
    process.exit(code);
  }

  #browserEnded() {
    if (this.#quitting) return;
    if (!this.#begun) return this.#failed.reject(new Error('the browser has ended'));
    this.emit('browser-gone', '브라우저가 예기치 않게 종료되어 프로그램을 닫아요. 다시 시작해 주세요.');
    this.window.closed();
  }
}
