/**
 * Keeps an installed copy of the program current. A newer version is fetched and laid beside the running one while the
 * user works; the next start is the new version, and `installNow` brings that start about at once.
 */
import { spawn } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type { UpdateInfo } from '../../contract/page.ts';
import { after, every, today } from './clock.ts';
import { isOlder } from './health.ts';
import { handle } from './requests.ts';
import { configuredFeed } from './server-request.ts';
import { file } from './store.ts';
import { download, newest } from './update/feed.ts';
import { chosen, install, removeOlder } from './update/versions.ts';

const FIRST_CHECK_MS = 60_000;
const CHECK_MS = 3_600_000;
const MAX_LINE = 300;
/** Three weeks of checks. */
const MOST_LINES = 500;

interface Program {
  packaged: boolean;
  version: string;
  /** The folder of this version; the others lie beside it. */
  root: string;
  quit: () => void;
}

/** What packaging writes beside the start file. */
interface Package {
  /** Only packages signed with its other half are installed. */
  updateKey: string;
  /** Starts the newest version; lies beside the versions. */
  startFile: string;
}

let program: Program;
let ours: Package | null = null;
let ready: UpdateInfo | null = null;
let send: (update: UpdateInfo) => void = () => {};
let checking = false;

export const init = (given: Program) => {
  program = given;
  handle('updateState', state);
  handle('updateInstall', installNow);
};

const log = (...parts: string[]) => {
  const path = file('updates.log');
  try {
    const line = parts.map(part => part.slice(0, MAX_LINE)).join(' ');
    const lines = existsSync(path) ? readFileSync(path, 'utf8').split('\n').filter(Boolean) : [];
    lines.push(`${today().toISOString()} ${line}`);
    writeFileSync(path, `${lines.slice(-MOST_LINES).join('\n')}\n`);
  } catch {
    // An update matters more than its log.
  }
};
const logError = (error: unknown) => log('오류', (error as Error).message || String(error));

/** Begins to look for updates, once in a run; a later login only brings another listener. */
export const start = (callback: (update: UpdateInfo) => void) => {
  send = callback;
  if (!program.packaged || ours) return;
  try {
    ours = JSON.parse(readFileSync(join(program.root, 'packaged.json'), 'utf8'));
  } catch (error) {
    return logError(error);
  }
  removeOlder(program.root);
  after(FIRST_CHECK_MS, check, { idle: true });
  every(CHECK_MS, check, { idle: true });
};

const check = async () => {
  if (checking) return;
  checking = true;
  try {
    await lookForUpdate(ours!.updateKey);
  } catch (error) {
    logError(error);
  } finally {
    checking = false;
  }
};

const lookForUpdate = async (key: string) => {
  const found = await newest(configuredFeed(program.root));
  const { version } = found;
  if (!isOlder(ready?.version ?? program.version, version)) return log('새 버전 없음');
  log('새 버전 찾음', version);
  const installation = dirname(program.root);
  // It may have been laid there for another user of this computer.
  if (chosen(installation) !== version) {
    await install({ ...found, archive: await download(found, installation), key, installation });
  }
  ready = { version };
  log('새 버전 준비됨', version);
  send(ready);
};

export const state = () => ready;

export const installNow = () => {
  if (!ready) return { ok: false as const };
  log('새 버전으로 다시 시작', ready.version);
  // The page gets its answer first.
  after(0, startAgain);
  return { ok: true as const };
};

const startAgain = () => {
  const installation = dirname(program.root);
  const helper = join(import.meta.dirname, 'update/start-again.js');
  spawn(process.execPath, [helper, join(installation, ours!.startFile)], {
    cwd: installation,
    detached: true,
    windowsHide: true,
    stdio: ['pipe', 'ignore', 'ignore'],
  }).on('error', logError);
  program.quit();
};
