/** A Chrome of the browser helper's own, apart from the one that the user works with. It stays when the program ends. */
import { spawn } from 'node:child_process';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { isHeld } from '../../../shell/launch.js';
import type { App } from '../../../shell/types.ts';
import type { Result } from '../../contract/page/row.ts';
import { after, ago, now, uptime } from '../core/clock.ts';
import { getPrefs } from '../core/store.ts';

const WATCH_MS = 60_000;
/** So long one that has just been started may take to show that it runs. */
const BEGIN_MS = 15_000;

export interface HelperChrome {
  /** The program file of the user's Chrome; null where none is installed. */
  chrome: string | null;
  app: Pick<App, 'dataDir' | 'headless'> & { taskbar: { putAway(process: number): void } };
}

let own: HelperChrome;
export const init = (given: HelperChrome) => {
  own = given;
};

export const isOn = () => getPrefs().helperDedicated;
export const folder = () => path.join(own.app.dataDir, 'helper-chrome');

/** Holds when the user was last shown a window there, perhaps by an earlier run of the program. */
export const flagFile = () => path.join(own.app.dataDir, 'helper-show.flag');
const isShown = () => {
  try {
    return ago(Number(readFileSync(flagFile(), 'utf8'))) < BEGIN_MS;
  } catch {
    return false;
  }
};
const noteShown = () => {
  try {
    writeFileSync(flagFile(), String(now()));
  } catch {
    // The window opens all the same.
  }
};

let startedAt = Number.NEGATIVE_INFINITY;

/** One that runs already takes over what a new one is started with. */
const begin = (chrome: string, more: string[]) => {
  mkdirSync(folder(), { recursive: true });
  const args = [
    `--user-data-dir=${folder()}`,
    '--no-first-run',
    '--no-default-browser-check',
    ...(own.app.headless ? ['--headless=new'] : []),
    ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
    ...more,
  ];
  const started = spawn(chrome, args, { stdio: 'ignore', detached: true });
  started.on('error', error => console.error(`${chrome}:`, error));
  started.unref();
  startedAt = uptime();
  return started.pid;
};

/** The process, if one comes about: its file may be changing just now, the disk may be full. */
const start = (chrome: string, ...more: string[]): number | undefined => {
  try {
    return begin(chrome, more);
  } catch (error) {
    console.error(`${chrome}: ${error}`);
    return;
  }
};

/** Out of the user's way, if it doesn't run yet. */
export const ensure = (): Result<{ started: boolean }> => {
  const { chrome } = own;
  if (!chrome) return { ok: false, message: '이 PC에 크롬이 설치돼 있지 않아요.' };
  if (uptime() - startedAt < BEGIN_MS || isHeld(folder(), chrome)) return { ok: true, started: false };
  const pid = start(chrome, 'about:blank');
  if (!pid) return { ok: false, message: '크롬을 시작하지 못했어요.' };
  if (!isShown()) own.app.taskbar.putAway(pid);
  return { ok: true, started: true };
};

/** In a window that the user sees. */
export const openVisible = (url: string): boolean => {
  if (!own.chrome || URL.parse(url)?.protocol !== 'https:') return false;
  noteShown();
  return start(own.chrome, '--new-window', url) !== undefined;
};

let stopWatch = () => {};
/** Keeps it running for as long as it is wanted. */
export const watch = () => {
  stopWatch();
  if (!isOn()) return;
  ensure();
  stopWatch = after(WATCH_MS, watch, { idle: true });
};
