/**
 * Functions that run in an outside page. They travel as their own source text, so each must be complete in itself: all
 * that it needs comes as arguments. Those are plain data, or functions of the same kind.
 */
import type { Page } from '../../../shell/types.ts';
import { sleep, uptime } from './clock.ts';

export interface Script<T> {
  text: string;
  /** Runs among the page's own scripts and sees what they keep; otherwise it sees the document alone. */
  among: boolean;
  /** What the text gives when it runs; only for the types. */
  gives?: T;
}

const inText = (arg: unknown) =>
  typeof arg === 'function' ? `${arg}` : (JSON.stringify(arg) ?? 'undefined');
const script = (run: unknown, args: unknown[]) => `(${run})(${args.map(inText).join()})`;

/** Reads or uses the document, unseen by the page's own scripts. */
export const inPage = <Args extends unknown[], T>(
  run: (...args: Args) => T | Promise<T>,
  ...args: Args
): Script<T> => ({ text: script(run, args), among: false });

/** Reads what the page's own scripts keep in memory. */
export const amongScripts = <Args extends unknown[], T>(
  run: (...args: Args) => T | Promise<T>,
  ...args: Args
): Script<T> => ({ text: script(run, args), among: true });

/** Functions, or one as text where it is made for the page. */
type Kit = Record<string, ((...args: never[]) => unknown) | string>;

/**
 * The same for a reading of many steps: each function of the kit is there under its own name, for `run` and for the
 * others.
 */
export const withKit = <T>(kit: Kit, { text, among }: Script<T>): Script<T> => {
  const tools = Object.entries(kit).map(([name, tool]) => `const ${name}=${tool};`);
  return { text: `(()=>{${tools.join('')}return ${text}})()`, among };
};

const RUN_MS = 8000;
const LOOK_MS = 4000;
const POLL_MS = 300;

/** What the script gives, or nothing when it fails or takes too long. */
export const evalIn = async <T>(page: Page, script: Script<T>, ms = RUN_MS): Promise<T | undefined> => {
  const options = { private: !script.among, gesture: true, timeout: ms };
  const value = await page.run<T>(script.text, options).catch(() => undefined);
  return value ?? undefined;
};

type Truthy<T> = Exclude<T, null | undefined | false | 0 | ''>;

/** The first answer of the script that is not empty, or nothing when there is none in time. */
export const waitFor = async <T>(
  page: Page,
  script: Script<T>,
  ms: number,
  pollMs = POLL_MS,
): Promise<Truthy<T> | undefined> => {
  const end = uptime() + ms;
  while (uptime() < end) {
    if (!page.alive) return;
    const value = await evalIn(page, script, LOOK_MS);
    if (value) return value as Truthy<T>;
    await sleep(pollMs);
  }
  return;
};
