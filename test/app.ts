/** The real program in a process of its own, with its own user-data folder and its own practice world. */
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { writeFileSync } from 'node:fs';
import path from 'node:path';
import type { Bridge, Event, Member, PayloadOf } from '../app/contract/page.ts';
import type { Held } from '../app/src/probes/control.ts';
import { DEMO, type PracticeWorld, startPractice } from '../practice/world.ts';
import { findBrowser } from '../shell/browser.js';
import { freePort } from './free-port.ts';
import { newHome } from './home.ts';
import { sparing } from './sparing.ts';
import { takeTurn } from './turns.ts';

export interface StartOptions {
  /** An existing user-data folder, for a restart. */
  home?: string;
  /** With a `DISPLAY` the program shows a real window there. */
  env?: Record<string, string>;
  /** What follows the program's name, as `--kbidstest`. */
  switches?: string[];
  /** A world that goes on over a restart. */
  practice?: PracticeWorld;
  /** The user has a Chrome of his own. */
  chrome?: boolean;
  /** Logs in with the demo account. */
  login?: boolean;
}

const root = path.join(import.meta.dirname, '..');
const START_LIMIT_MS = 60_000;

/** What the browser says of a page that went on to the next one while it was looked at. */
const WENT_ON = /Inspected target navigated or closed|Cannot find context with specified id/;

/**
 * Waits until `look` finds something; what it found, or a failure that says what was awaited. Nobody waits so long on a
 * computer with time to spare.
 */
export const until = async <T>(
  what: string,
  look: () => T | Promise<T>,
  ms = 60_000,
): Promise<NonNullable<T>> => {
  const end = performance.now() + ms;
  for (;;) {
    const found = await (async () => look())().catch((error: Error) => {
      if (!WENT_ON.test(error.message)) throw error;
    });
    if (found) return found;
    if (performance.now() > end) throw new Error(`waited ${ms} ms in vain for: ${what}`);
    await new Promise(done => setTimeout(done, 50));
  }
};

const startAndQuit = async (home: string) => {
  const app = await startApp({ home });
  await app.quit();
};

/** What a first start does once for all later ones: better before many want it at the same time. */
export const startBefore = () => newHome(startAndQuit);

export const startApp = async (options: StartOptions = {}) => {
  const home = options.home ?? (await newHome(startAndQuit));
  const practice = options.practice ?? (await startPractice());
  const { port, chromePort, spki, certificate, serverUrl, identityUrl } = practice;
  const bridgePort = await freePort();
  const endTurn = await takeTurn();
  const startedAt = Date.now();
  const headless = options.env?.DISPLAY ? [] : ['--headless'];
  const child = spawn(process.execPath, ['start.js', ...headless, ...(options.switches ?? [])], {
    cwd: root,
    stdio: ['ignore', 'pipe', 'pipe', 'ipc'],
    env: {
      ...process.env,
      JW_DEV_USERDATA: home,
      JW_PRACTICE: JSON.stringify({ port, chromePort, spki, certificate, serverUrl, identityUrl, sparing }),
      JW_SSG_BRIDGE_PORT: String(bridgePort),
      JW_CHROME: options.chrome ? findBrowser(process.env.BROWSER_BIN)! : 'none',
      ...options.env,
    },
  });
  child.once('exit', endTurn);
  const line = talkTo(child);
  try {
    await line.ready;
    await until('a view of the page', () => line.ask('ui', 'document.body?.dataset.view'));
  } catch (error) {
    // What goes on running would keep the test from ending.
    child.kill('SIGKILL');
    if (!options.practice) await practice.close();
    throw error;
  }

  const app = {
    home,
    practice,
    output: line.output,
    startedAt,
    /** Calls a member of the page's bridge, in the page. */
    api: <M extends Member & keyof Bridge>(member: M, ...args: Parameters<Bridge[M]>) =>
      line.ask('api', member, args) as ReturnType<Bridge[M]>,
    ui: <T = unknown>(expression: string) => line.ask('ui', expression) as Promise<T>,
    site: <T = unknown>(expression: string) => line.ask('site', expression) as Promise<T>,
    /** In the login window, or in the window that it has opened last. */
    loginWindow: <T = unknown>(expression: string) => line.ask('login', expression) as Promise<T>,
    /** What the program says of a login may come before its window. */
    closeLoginWindow: () => until('a login window', () => line.ask('closeLogin')),
    events: <E extends Event>(name: E) => (line.events.get(name) ?? []) as PayloadOf<E>[],
    shot: async (file: string) => {
      writeFileSync(file, Buffer.from((await line.ask('shot')) as string, 'base64'));
    },
    /** Answers the next file dialog: this file is chosen, or null closes it. */
    choose: (path: string | null) => line.ask('choose', path),
    /** What the user's own browser was asked to show. */
    opened: line.opened,
    resize: (width: number, height: number) => line.ask('resize', width, height),
    busy: (tool: 'kasks' | 'kbids' | 'kstore', on: boolean) => line.ask('busy', tool, on),
    /** Runs a self-contained function in the program's main process, where its modules can be imported. */
    inside: <T, Args extends unknown[]>(run: (held: Held, ...args: Args) => T | Promise<T>, ...args: Args) =>
      line.ask('inside', String(run), args) as Promise<T>,
    clock: { advance: (ms: number) => line.ask('advance', ms) },
    quit: async () => {
      line.ask('quit').catch(() => {});
      const code = await line.ended;
      if (!options.practice) await practice.close();
      return code;
    },
    kill: async () => {
      child.kill('SIGKILL');
      await line.ended;
    },
    ended: line.ended,
    pid: child.pid!,
  };
  if (options.login) {
    // The guide for newcomers would lie over every page.
    await app.ui(`localStorage.setItem('jwSetupGuide:${DEMO.email}', '1')`);
    await app.api('login', DEMO.email, DEMO.password);
  }
  return app;
};
export type RunningApp = Awaited<ReturnType<typeof startApp>>;

interface Message {
  id?: number;
  ready?: true;
  event?: Event;
  payload?: unknown;
  opened?: string;
  value?: unknown;
  error?: string;
}

const talkTo = (child: ChildProcess) => {
  const waiting = new Map<number, PromiseWithResolvers<unknown>>();
  const events = new Map<Event, unknown[]>();
  const output: string[] = [];
  const opened: string[] = [];
  const ready = Promise.withResolvers<void>();
  let last = 0;

  for (const stream of [child.stdout!, child.stderr!]) {
    stream.setEncoding('utf8').on('data', text => output.push(text));
  }
  child.on('message', (message: Message) => {
    if (message.ready) return ready.resolve();
    if (message.opened) return void opened.push(message.opened);
    if (message.event) {
      events.set(message.event, [...(events.get(message.event) ?? []), message.payload]);
      return;
    }
    const asked = waiting.get(message.id!);
    waiting.delete(message.id!);
    if (message.error) asked?.reject(new Error(message.error));
    else asked?.resolve(message.value);
  });
  const ended = once(child, 'exit').then(([code]) => {
    const gone = new Error(`the program has ended (${code}):\n${output.join('')}`);
    ready.reject(gone);
    for (const asked of waiting.values()) asked.reject(gone);
    return code as number | null;
  });
  setTimeout(() => ready.reject(new Error(`no start:\n${output.join('')}`)), START_LIMIT_MS).unref();

  const ask = (act: string, ...args: unknown[]) => {
    const asked = Promise.withResolvers<unknown>();
    waiting.set(++last, asked);
    child.send({ id: last, act, args }, error => error && asked.reject(error));
    return asked.promise;
  };
  return { ready: ready.promise, ended, events, output, opened, ask };
};
