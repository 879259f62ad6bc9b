/**
 * What the desktop layer offers. It knows nothing of the program that runs on it.
 * `shell/index.ts` exports the things themselves; this file is the place to read what they can do.
 */

export type Off = () => void;

export interface Rect {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Events with typed payloads. `on` gives back the way to stop listening. */
export interface Emits<Events extends Record<string, unknown>> {
  on<E extends keyof Events>(event: E, listener: (payload: Events[E]) => void): Off;
  once<E extends keyof Events>(event: E, listener: (payload: Events[E]) => void): Off;
}

/**
 * The road between a script of ours in a page and the program. The main window's page finds it as the global
 * `wire`; the private script of any other page finds one of the same kind in its own world.
 */
export interface Wire {
  ask(name: string, args: unknown[]): Promise<unknown>;
  tell(name: string, value: unknown): void;
  hear(name: string, listener: (payload: unknown) => void): void;
}

/** The program's end of that road. */
export interface Wired {
  onAsk: ((name: string, args: unknown[]) => unknown) | null;
  onTell: ((name: string, value: unknown) => void) | null;
  /** Dropped silently when the page is gone. */
  push(name: string, payload: unknown): void;
}

// ---- the application ------------------------------------------------------------------------------------

export interface App
  extends Emits<{
    /** Every page that the program makes, in a view, a window or a popup, once, before it loads anything. */
    'page-created': Page;
    /** Before quitting, each time. `hold()` keeps the program alive; ask again with `quit()`. */
    'before-quit': { hold(): void };
    /** The browser has died or was closed from outside; the text says so to the user in one sentence. */
    'browser-gone': string;
  }> {
  readonly name: string;
  readonly version: string;
  /** Written by packaging, never taken from the environment. */
  readonly packaged: boolean;
  /** The program's own folder for this user. */
  readonly dataDir: string;
  readonly headless: boolean;
  ready(): Promise<void>;
  /** Puts a text of ours into the user's language before it is shown anywhere but in the program's own page. */
  say: (text: string) => Promise<string>;
  /** The browser underneath, by its own name and version. */
  browserVersion(): Promise<string>;
  openWindow(options: ChildWindowOptions): Page;
  /** Where the logins of its pages live: `persist:` and a name lasts over restarts. */
  partition(name: string): Partition;
  openBrowser(options: OtherBrowserOptions): OtherBrowser;
  quit(): void;
  /** Ends at once, without asking anybody. */
  exit(code?: number): void;
}

// ---- windows --------------------------------------------------------------------------------------------

export interface MainWindowOptions {
  title: string;
  width: number;
  height: number;
  minWidth: number;
  minHeight: number;
  background: string;
  icon?: string;
}

/** The one window of the program, which shows its own page and, over it, embedded views. */
export interface MainWindow
  extends Wired,
    Emits<{
      focus: undefined;
      blur: undefined;
      /** Size or state (normal, minimised, maximised, full screen) has changed. */
      resize: undefined;
      restore: undefined;
      closed: undefined;
      /** The mouse's side buttons. */
      back: undefined;
      forward: undefined;
    }> {
  readonly alive: boolean;
  readonly focused: boolean;
  readonly minimized: boolean;
  /** The content's size in window pixels. */
  readonly contentWidth: number;
  readonly contentHeight: number;
  /** Views in stacking order, the topmost last. */
  readonly views: readonly View[];
  setTitle(title: string): void;
  maximize(): Promise<void>;
  minimize(): Promise<void>;
  restore(): Promise<void>;
  /** Restores, shows and takes the focus. */
  focus(): Promise<void>;
  /** Asks for attention in the taskbar. */
  flash(on: boolean): void;
  setSize(width: number, height: number): Promise<void>;
  /** Zoom of the program's own page; embedded views keep theirs. Answers when it is applied. */
  setZoom(factor: number): Promise<void>;
  /** A new embedded view, on top of the others and hidden. */
  addView(options: PageOptions): View;
  /** Runs in the program's own page. */
  run<T>(script: string): Promise<T>;
  /** The raw protocol of the program's own page. */
  protocol(): Promise<Pick<Protocol, 'send' | 'on'>>;
  /** The whole window as the user sees it, views included, as PNG. */
  picture(): Promise<Buffer>;
  close(): Promise<void>;
}

/** An embedded view: a page with a place in the main window. All of it may be set before the page is there. */
export interface View extends Page {
  readonly bounds: Rect;
  readonly visible: boolean;
  place(bounds: Rect): void;
  /** Hidden views keep working; they are only out of sight. */
  show(on: boolean): void;
}

// ---- pages ----------------------------------------------------------------------------------------------

export interface PageOptions {
  /** `persist:` and a name: lasts over restarts. */
  partition: string;
  /** Put into every document of the page, in a private world with a `wire`, before the page's own scripts. */
  script?: string;
  /** Alt+arrows go through the page's history, F5 and Ctrl+R reload it, Ctrl+P prints it. */
  browserKeys?: boolean;
}

export interface ChildWindowOptions extends PageOptions {
  width: number;
  height: number;
  title?: string;
  /** Works in a minimised window and is never shown by itself. */
  hidden?: boolean;
  /** Of a hidden one that is never revealed: it has its size on any display, with one pixel for each of the page's. */
  exact?: boolean;
  url?: string;
}

export interface PageEvents extends Record<string, unknown> {
  /** A load of the main frame has begun; `isSent`: by the program, not by the page. */
  'load-start': { url: string; isSent: boolean };
  /** The main frame shows a new document; `status` is that of its answer, 0 for a local page. */
  navigated: { url: string; status: number };
  /** The address changed within the document. */
  'navigated-within': { url: string };
  'dom-ready': undefined;
  'load-end': undefined;
  /** `code` is negative; -3 is a load that something else replaced. */
  'load-failed': { url: string; code: number; text: string; main: boolean };
  title: string;
  crashed: { reason: string };
  /** The page is gone for good. */
  closed: undefined;
  /** A window that this page has opened and that was allowed. */
  popup: Page;
}

export interface OpenRequest {
  url: string;
  /** The size that the page asked for, if it did. */
  width?: number;
  height?: number;
  /** 'new-window' for a window of its own, 'tab' for a link into a new tab. */
  how: 'new-window' | 'tab';
  /** Its user has clicked for it. */
  clicked: boolean;
}
export type OpenAnswer = 'deny' | { popup: { width: number; height: number; title: string } };

/** An alert waits for nobody: the page has gone on by the time its text is shown. */
export interface DialogRequest {
  type: 'alert' | 'confirm' | 'prompt' | 'beforeunload';
  message: string;
  /** Of this question among all of its window. */
  number: number;
}
export interface DialogAnswer {
  accept: boolean;
  text?: string;
}

export interface RunOptions {
  /** Handed to the function; plain data only. */
  args?: unknown[];
  /** In a world that the page cannot see into; else among the page's own scripts. */
  private?: boolean;
  /** In this inner frame (see `frames`). */
  frame?: string;
  /** As if the user had clicked: opens file choosers and windows. */
  gesture?: boolean;
  /** Milliseconds; 15,000 if nothing is said. */
  timeout?: number;
}

/** One handle for embedded views, hidden windows, login windows, popups and tabs of another browser. */
export interface Page extends Wired, Emits<PageEvents> {
  readonly id: string;
  readonly partition: string;
  readonly alive: boolean;
  readonly url: string;
  readonly title: string;
  readonly loading: boolean;
  readonly canGoBack: boolean;
  readonly canGoForward: boolean;
  /** It fills a window that the user can see, or lies over one as a popup. */
  readonly inWindow: boolean;

  /**
   * Ends when the page has loaded, with `parsed` as soon as its document is whole; fails with `LoadError` when it has
   * not.
   */
  load(url: string, options?: { timeout?: number; referrer?: string; parsed?: boolean }): Promise<void>;
  reload(): Promise<void>;
  stop(): Promise<void>;
  back(): Promise<boolean>;
  forward(): Promise<boolean>;
  clearHistory(): Promise<void>;

  /** A self-contained function, sent as its own source text, or a script as text. */
  run<T>(script: string | ((...args: never[]) => T | Promise<T>), options?: RunOptions): Promise<T>;
  frames(): Promise<{ id: string; url: string; name: string }[]>;
  /** The inner frame in the element that this script gives in the private world; null where there is none. */
  frameIn(element: string, options?: Pick<RunOptions, 'frame' | 'timeout'>): Promise<string | null>;

  /** Decisions. Without one, windows are refused, leaving is never held up and dialogs are dismissed. */
  onOpen: ((request: OpenRequest) => OpenAnswer) | null;
  onDialog: ((request: DialogRequest) => DialogAnswer | Promise<DialogAnswer>) | null;
  /** Puts a page's question before the user, in the page's own place; for `onDialog` of pages that he sees. */
  askUser(request: DialogRequest): Promise<DialogAnswer>;

  setZoom(factor: number): void;
  /** Of a page in a window with an exact size. */
  resize(width: number, height: number): Promise<void>;
  focus(): Promise<void>;
  /** Keys go to this page alone, never to the field where the user types. */
  type(text: string): Promise<void>;
  press(key: string): Promise<void>;
  click(x: number, y: number): Promise<void>;
  picture(options?: { clip?: Rect }): Promise<Buffer>;
  /** Bytes that its scripts, their data and its document take. Fails soon when the page hangs or has crashed. */
  memory(): Promise<number>;
  /** Shows a hidden window, or brings a window to the front. */
  reveal(): Promise<void>;
  /** The raw protocol. Each caller has a session of its own; detaching disturbs nobody else. */
  protocol(): Promise<Protocol>;
  close(): Promise<void>;
}

export interface Protocol {
  send<T = Record<string, unknown>>(method: string, params?: object): Promise<T>;
  on<T = Record<string, unknown>>(event: string, listener: (params: T) => void): Off;
  detach(): Promise<void>;
}

// ---- partitions -----------------------------------------------------------------------------------------

export interface Cookie {
  name: string;
  value: string;
  domain: string;
  path: string;
  secure: boolean;
  httpOnly: boolean;
  sameSite?: 'Strict' | 'Lax' | 'None';
  /** Seconds since 1970; none for a session cookie. */
  expires?: number;
  /** Set within a page of that other site, and seen only there. */
  partitionKey?: object;
}

export interface HookedRequest {
  url: string;
  method: string;
  type: string;
  /** Loads the page itself, as opposed to something in it. */
  main: boolean;
  /** A request that was allowed has been answered with the way to here. */
  onward: boolean;
  page: Page;
}

export interface HookOptions {
  /** Only pages and frames. The browser need not ask about what they load, which makes them faster. */
  documents?: boolean;
}

export interface Partition extends Emits<{ 'cookies-changed': { set: Cookie[]; removed: Cookie[] } }> {
  readonly name: string;
  cookies(filter?: { url?: string; domain?: string; name?: string }): Promise<Cookie[]>;
  setCookie(cookie: Partial<Cookie> & { name: string; value: string; url?: string }): Promise<boolean>;
  removeCookie(cookie: { name: string; url?: string; domain?: string; path?: string }): Promise<void>;
  /** Puts what the browser still holds in memory on the disk. */
  flush(): Promise<void>;
  /**
   * `decide` may answer minutes later; its page waits meanwhile, and the time limit of its load begins when it is let
   * go. False refuses the request. Of a frame from another site only its document is seen, not what that loads.
   */
  hook(
    patterns: string[],
    decide: (request: HookedRequest) => boolean | Promise<boolean>,
    options?: HookOptions,
  ): Off;
  /** Requests to these address patterns are refused on every page of the partition, as with `hook`. */
  block(patterns: string[]): Off;
  fetch(
    url: string,
    options?: { method?: string; headers?: Record<string, string>; body?: string | Buffer; timeout?: number },
  ): Promise<{ status: number; url: string; headers: Record<string, string>; body: Buffer }>;
  /** A file that anybody may have; null when there is none, or a very large one. Much cheaper than `fetch`, which starts a page of the site. */
  download(url: string): Promise<{ headers: Record<string, string>; body: Buffer } | null>;
  clearStorage(origin: string): Promise<void>;
}

// ---- another browser ------------------------------------------------------------------------------------

export interface OtherBrowserOptions {
  /** Its program file. */
  file: string;
  /** The folder of its own in which it keeps its logins. */
  profile: string;
  /** Further rules by which it finds hosts. */
  resolve?: string;
  flags?: string[];
}

/**
 * A second browser, for sites that keep the program's own one out. It begins with the first thing that is asked of it,
 * and ends with the program, whatever ends that.
 */
export interface OtherBrowser extends Emits<{ closed: undefined }> {
  readonly alive: boolean;
  /** Fails when it doesn't start, or doesn't let itself be driven. */
  ready(): Promise<unknown>;
  /** Its logins, and what its pages may load. */
  readonly partition: Partition;
  /** In a tab that works out of sight. */
  openPage(): Page;
  /** A window in which only the user acts: his pages are left alone. */
  show(url: string): Promise<void>;
  /** Brings his window to the front. */
  front(): Promise<void>;
  /** Whether he has one. */
  inUse(): Promise<boolean>;
  /** Closes all that he has there. */
  unshow(): Promise<void>;
  /** Runs a self-contained function, unseen, in the pages that the user has open at such addresses. */
  look<T>(
    fits: (url: string) => boolean,
    run: (...args: never[]) => T,
    options?: Pick<RunOptions, 'args' | 'timeout'>,
  ): Promise<T[]>;
  /** Settled when it has put everything away. */
  close(): Promise<void>;
}

// ---- the computer ---------------------------------------------------------------------------------------

/** Encryption for the current user. Not available is a normal answer. */
export interface Secrets {
  readonly available: boolean;
  encrypt(text: string): Buffer | null;
  decrypt(bytes: Buffer): string | null;
}

export interface FileFilter {
  name: string;
  extensions: string[];
}

export interface Desktop {
  /** The chosen path, or none when the user closed the dialog. */
  openFile(options: { title: string; filters?: FileFilter[] }): Promise<string | null>;
  saveFile(options: { title: string; name: string; filters?: FileFilter[] }): Promise<string | null>;
  copyText(text: string): Promise<boolean>;
  notify(options: { title: string; body: string; clicked?: () => void }): Promise<boolean>;
  /** In the user's own browser, or in the one whose program file is named; web addresses only. */
  openExternal(url: string, browser?: string | null): Promise<boolean>;
  /** Keeps the computer awake until the given function is called. */
  stayAwake(kind: 'sleep' | 'suspend'): Off;
}
