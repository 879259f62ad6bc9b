// The first steps of the program, in plain JavaScript: the browser starts while everything else is still loading.
import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import {
  closeSync,
  existsSync,
  mkdirSync,
  openSync,
  readFileSync,
  readlinkSync,
  realpathSync,
} from 'node:fs';
import net from 'node:net';
import path from 'node:path';
import { clearAround, lock } from './lock.js';

/** Never bound: the browser is told to look for it at our port of the day, so the page keeps one address. */
export const PAGE_HOST = 'shell-ui.localhost:4180';
const BASE32 = 'abcdefghijklmnopqrstuvwxyz234567';

/**
 * The page's origin. It depends on the name alone: the page's storage and all partitions hang on it.
 * @param {string} name
 */
export function originOf(name) {
  const digest = createHash('sha256').update(name).digest('hex');
  let left = BigInt(`0x${digest}000002`);
  let id = '';
  for (let i = 0; i < 56; i++, left >>= 5n) id = BASE32[Number(left & 31n)] + id;
  return `isolated-app://${id}/`;
}

/**
 * The browser's own name for the installed page.
 * @param {string} origin
 */
export function appIdOf(origin) {
  const inner = createHash('sha256').update(origin).digest();
  const hex = createHash('sha256').update(inner).digest('hex').slice(0, 32);
  return [...hex].map(digit => String.fromCharCode(97 + Number.parseInt(digit, 16))).join('');
}

const LEAVING_LOOK_MS = 200;
const LEAVING_LOOKS = 100;
/** So many times in a row nobody may hold the folder before one that has started itself anew has surely ended. */
const FREE_LOOKS = 10;

/**
 * @typedef {object} LaunchOptions
 * @property {string} name        the program's name; page storage and partitions hang on it
 * @property {string} version
 * @property {boolean} packaged
 * @property {string} dataDir
 * @property {string} browser     path of the browser's program file
 * @property {boolean} headless
 * @property {string} [resolve]   further rules by which the browser finds hosts
 * @property {string[]} [flags]
 * @property {(dataDir: string) => boolean} [fits]  whether the data folder can be used as it is; else it begins anew
 *
 * @typedef {LaunchOptions & {
 *   process: import('node:child_process').ChildProcess,
 *   start(): void,
 *   server: net.Server,
 *   origin: string,
 *   installed: boolean,
 *   profile: string,
 *   serve(web: import('node:http').Server): void,
 *   leave(): void,
 * }} Launched
 */

/**
 * A browser whose program was killed takes a moment to notice and to put its cookies away. A new one would hand over to
 * it and end.
 * @param {string} profile
 * @param {string} browser
 */
export function isHeld(profile, browser) {
  try {
    if (process.platform === 'win32') {
      closeSync(openSync(path.join(profile, 'lockfile'), 'r+'));
      return false;
    }
    // What a browser leaves behind that has crashed names a process that may be anybody's by now.
    const pid = readlinkSync(path.join(profile, 'SingletonLock')).split('-').at(-1);
    return readlinkSync(`/proc/${pid}/exe`) === realpathSync(browser);
  } catch (error) {
    return /** @type {NodeJS.ErrnoException} */ (error).code === 'EBUSY';
  }
}

/**
 * @param {string} profile
 * @param {string} browser
 */
export async function released(profile, browser) {
  for (let look = 0; look < LEAVING_LOOKS && isHeld(profile, browser); look++) {
    await new Promise(done => setTimeout(done, LEAVING_LOOK_MS));
  }
}

/**
 * Waits for the end of a browser that starts itself anew: between the old one and the new one the folder is free for a
 * moment.
 * @param {string} profile
 * @param {string} browser
 */
export async function left(profile, browser) {
  for (let look = 0, free = 0; look < LEAVING_LOOKS && free < FREE_LOOKS; look++) {
    await new Promise(done => setTimeout(done, LEAVING_LOOK_MS));
    free = isHeld(profile, browser) ? 0 : free + 1;
  }
}

/**
 * Starts the browser, or answers null when the program runs already.
 * @param {LaunchOptions} options
 * @returns {Promise<Launched | null>}
 */
export async function launch(options) {
  const profile = path.join(options.dataDir, 'browser');
  const leave = await lock(options.dataDir, () => isHeld(profile, options.browser));
  if (!leave) return null;
  await released(profile, options.browser);
  if (options.fits?.(options.dataDir) === false) clearAround(options.dataDir);
  mkdirSync(profile, { recursive: true });
  const { server, serve } = await openPort();
  const { port } = /** @type {net.AddressInfo} */ (server.address());
  const origin = originOf(options.name);
  const page = pageState(profile, origin);
  const begin = () =>
    spawn(options.browser, [...flags(options, profile, port), opening(page, origin, options.name)], {
      stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'],
      // What a terminal tells the program must not end the browser under it.
      detached: process.platform !== 'win32',
      env: environment(),
      // Its file may be missing for a moment, while an update takes its place: it is as if it had ended at once.
    }).on('error', () => {});
  /** @type {Launched} */
  const launched = {
    ...options,
    process: begin(),
    server,
    serve,
    leave,
    origin,
    installed: page === 'there',
    profile,
    start() {
      launched.process = begin();
    },
  };
  return launched;
}

/**
 * For every browser that we drive. Where no language is named, or one that isn't installed, it would keep files with
 * Korean names from pages. What it speaks stays as it is.
 */
export const drivenEnvironment = () =>
  process.platform === 'linux'
    ? { LANGUAGE: process.env.LC_ALL, ...process.env, LC_ALL: 'C.UTF-8' }
    : process.env;

/**
 * On Linux the browser enters each installed page into the user's menus, by some thirty runs of shell scripts at
 * every start. Ours opens only with the program, so it belongs in no menu; without a path the scripts are not found.
 */
const environment = () =>
  process.platform === 'linux' ? { ...drivenEnvironment(), PATH: '/nonexistent' } : process.env;

/**
 * Who calls before the program can answer waits for it. Only its door is made here: reading what a web server needs
 * takes longer than all the rest of this file.
 */
async function openPort() {
  /** @type {net.Socket[]} */
  const early = [];
  /** @type {import('node:http').Server | undefined} */
  let answering;
  const server = net.createServer(socket => {
    if (answering) answering.emit('connection', socket);
    else early.push(socket);
  });
  await new Promise(done => server.listen(0, '127.0.0.1', () => done(undefined)));
  /** @param {import('node:http').Server} web */
  const serve = web => {
    answering = web;
    for (const socket of early) web.emit('connection', socket);
  };
  return { server, serve };
}

/** @param {string} profile */
export const installedMark = profile => path.join(profile, 'installed-page');

/**
 * The browser's own menu offers the user to uninstall the page, whose folder goes then: a start that asks for it would
 * open nothing.
 * @param {string} profile
 * @param {string} origin
 * @returns {'never' | 'there' | 'gone'}
 */
function pageState(profile, origin) {
  const folder = path.join(profile, 'Default/Web Applications/Manifest Resources', appIdOf(origin));
  try {
    if (readFileSync(installedMark(profile), 'utf8') !== origin) return 'never';
    return existsSync(folder) ? 'there' : 'gone';
  } catch {
    return 'never';
  }
}

/**
 * An installed page opens by itself, a good part of a second earlier than one that we ask for. One that was uninstalled
 * is installed again only while some window is open.
 * @param {ReturnType<typeof pageState>} page
 * @param {string} origin
 * @param {string} name
 */
function opening(page, origin, name) {
  if (page === 'there') return `--app-id=${appIdOf(origin)}`;
  if (page === 'never') return '--no-startup-window';
  const style = 'height:90vh;display:grid;place-items:center;font:15px system-ui';
  const text = `<title>${name}</title><body style="${style}">${name}을 다시 설치하고 있어요…`;
  return `--app=data:text/html;charset=utf-8,${encodeURIComponent(text)}`;
}

/**
 * @param {LaunchOptions} options
 * @param {string} profile
 * @param {number} port
 */
const flags = (options, profile, port) => [
  ...drivenFlags(options, profile, `MAP ${PAGE_HOST} 127.0.0.1:${port}`),
  '--window-size=1440,900',
  '--enable-features=IsolatedWebApps,IsolatedWebAppDevMode',
];

/**
 * For every browser that we drive.
 * @param {Pick<LaunchOptions, 'headless' | 'resolve' | 'flags'>} options
 * @param {string} profile
 * @param {string[]} rules  by which it finds hosts, before those of the options
 */
export const drivenFlags = ({ headless, resolve, flags = [] }, profile, ...rules) => [
  '--remote-debugging-pipe',
  `--user-data-dir=${profile}`,
  '--no-first-run',
  '--no-default-browser-check',
  // Else it warns the user, in English and at every start, of the switches below.
  '--test-type',
  // Malls answer in the language that is asked for.
  '--lang=ko',
  '--hide-crash-restore-bubble',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  // Started "as administrator" it would start itself anew without these rights, and without our line to it.
  '--do-not-de-elevate',
  // A failed page stays as it is until somebody loads it again.
  '--disable-auto-reload',
  // Covered, parked and minimised pages go on working at full speed.
  // And no process wakes up every ten seconds to see whether one of its threads hangs, for its maker's statistics.
  // The one that the browser keeps in reserve fits none of our pages: each has a storage of its own.
  '--disable-features=CalculateNativeWinOcclusion,IntensiveWakeUpThrottling,Translate,EnableHangWatcher,SpareRendererForSitePerProcess',
  '--disable-background-timer-throttling',
  '--disable-backgrounding-occluded-windows',
  '--disable-renderer-backgrounding',
  ...(rules.length || resolve
    ? [`--host-resolver-rules=${[...rules, resolve].filter(Boolean).join(', ')}`]
    : []),
  ...(headless ? ['--headless=new'] : []),
  // As root the browser starts only without its sandbox.
  ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
  ...flags,
];
