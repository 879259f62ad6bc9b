import { spawn } from 'node:child_process';
import { Awake } from './awake.ts';
import { askInSystemDialog, type ChooseFile, type FileQuestion } from './file-dialog.ts';
import type { Desktop, FileFilter } from './types.ts';

/** The program's own page, through which the browser gives us its clipboard and its notifications. */
export interface OwnPage {
  run<T>(script: string): Promise<T>;
  say(text: string): Promise<string>;
  allowNotifications(): Promise<unknown>;
}

/** So long a command that opens an address may take to say that it can't. */
const REFUSAL_MS = 3000;

const OPENERS: Partial<Record<NodeJS.Platform, string[]>> = {
  win32: ['rundll32.exe', 'url.dll,FileProtocolHandler'],
  darwin: ['open'],
};

/** The address is an argument of its own, and no shell reads it. */
const openInBrowser = (address: string, browser?: string | null): Promise<boolean> =>
  new Promise(done => {
    const [command, ...args] = browser
      ? [browser, '--new-window']
      : (OPENERS[process.platform] ?? ['xdg-open']);
    const opener = spawn(command!, [...args, address], { stdio: 'ignore', detached: true });
    opener.on('error', () => done(false));
    opener.on('exit', code => done(code === 0));
    opener.unref();
    setTimeout(() => done(true), REFUSAL_MS).unref();
  });

/** Runs in the program's page. Works whatever has the focus, and leaves it there. */
function copy(text: string): boolean {
  const put = (event: ClipboardEvent) => {
    event.clipboardData?.setData('text/plain', text);
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  addEventListener('copy', put, true);
  const copied = document.execCommand('copy');
  removeEventListener('copy', put, true);
  return copied;
}

/** Runs in the program's page. */
function show(title: string, body: string, id: number): Promise<boolean> {
  const page = globalThis as unknown as { __clicks?: Record<number, Promise<boolean>> };
  const note = new Notification(title, { body, icon: '/icon.png' });
  page.__clicks ??= {};
  page.__clicks[id] = new Promise(done => {
    note.onclick = () => done(true);
    note.onclose = () => done(false);
  });
  return new Promise(done => {
    note.onshow = () => done(true);
    note.onerror = () => done(false);
  });
}

const call = (inPage: (...args: never[]) => unknown, ...args: unknown[]) =>
  `(${inPage})(${args.map(arg => JSON.stringify(arg)).join()})`;

export class ComputerDesktop implements Desktop {
  /** What meets the user outside our window. A test answers in his place. */
  chooseFile: ChooseFile = askInSystemDialog;
  openAddress = openInBrowser;

  readonly #page: OwnPage;
  readonly #awake: Awake;
  #allowed: Promise<unknown> | null = null;
  #lastNote = 0;

  constructor(name: string, page: OwnPage) {
    this.#page = page;
    this.#awake = new Awake(name);
  }

  openFile = (options: { title: string; filters?: FileFilter[] }) =>
    this.#choose({ ...options, save: false });

  saveFile = (options: { title: string; name: string; filters?: FileFilter[] }) =>
    this.#choose({ ...options, save: true });

  async #choose({ title, filters = [], ...question }: FileQuestion) {
    const { say } = this.#page;
    const named = filters.map(async filter => ({ ...filter, name: await say(filter.name) }));
    return this.chooseFile({ ...question, title: await say(title), filters: await Promise.all(named) });
  }

  copyText = (text: string) => this.#page.run<boolean>(call(copy, text)).catch(() => false);

  notify = async ({ title, body, clicked }: { title: string; body: string; clicked?: () => void }) => {
    const id = ++this.#lastNote;
    this.#allowed ??= this.#page.allowNotifications();
    try {
      await this.#allowed;
      const words = await Promise.all([title, body].map(this.#page.say));
      if (!(await this.#page.run<boolean>(call(show, ...words, id)))) return false;
    } catch {
      return false;
    }
    if (clicked) {
      const answered = this.#page.run<boolean>(`__clicks[${id}]`);
      answered.then(was => was && clicked()).catch(() => {});
    }
    return true;
  };

  openExternal = async (url: string, browser?: string | null) => {
    const address = URL.parse(url);
    return address !== null && /^https?:$/.test(address.protocol) && this.openAddress(address.href, browser);
  };

  stayAwake = (kind: 'sleep' | 'suspend') => this.#awake.keep(kind);
}
