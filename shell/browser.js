// Plain JavaScript without packages: this also runs before anything is installed.
import { execFileSync } from 'node:child_process';
import { existsSync, readdirSync } from 'node:fs';
import path from 'node:path';

/**
 * The real programs, not the start scripts that some systems put on the PATH (Debian's costs 100 ms).
 * The first that exists is taken.
 */
const PLACES = {
  linux: [
    '/opt/google/chrome/chrome',
    '/usr/lib/chromium/chromium',
    '/usr/lib/chromium-browser/chromium-browser',
    '/usr/lib64/chromium-browser/chromium-browser',
    '/opt/microsoft/msedge/msedge',
  ],
  win32: [
    'Google\\Chrome\\Application\\chrome.exe',
    'Microsoft\\Edge\\Application\\msedge.exe',
    'Chromium\\Application\\chrome.exe',
  ],
  darwin: [
    'Google Chrome.app/Contents/MacOS/Google Chrome',
    'Microsoft Edge.app/Contents/MacOS/Microsoft Edge',
    'Chromium.app/Contents/MacOS/Chromium',
  ],
};

const COMMANDS = ['google-chrome-stable', 'google-chrome', 'chromium', 'chromium-browser', 'microsoft-edge'];

/** @typedef {Record<string, string | undefined>} Environment */

/**
 * @param {string} platform
 * @param {Environment} env
 */
function places(platform, env) {
  if (platform === 'win32') {
    const roots = [env.ProgramFiles, env['ProgramFiles(x86)'], env.LOCALAPPDATA].filter(root => !!root);
    return PLACES.win32.flatMap(place => roots.map(root => `${root}\\${place}`));
  }
  if (platform === 'darwin') {
    return PLACES.darwin.flatMap(place => [`/Applications/${place}`, `${env.HOME}/Applications/${place}`]);
  }
  const folders = (env.PATH ?? '').split(':').filter(folder => path.posix.isAbsolute(folder));
  return [...PLACES.linux, ...COMMANDS.flatMap(name => folders.map(folder => `${folder}/${name}`))];
}

/**
 * The program file of an installed Chrome, Edge or Chromium, or null. One that is named counts alone: when it
 * is not there, no other takes its place.
 * @param {string} [named]
 * @param {{ platform: string, env: Environment, exists(file: string): boolean }} [machine]
 * @returns {string | null}
 */
export function findBrowser(
  named,
  machine = { platform: process.platform, env: process.env, exists: existsSync },
) {
  const candidates = named ? [named] : places(machine.platform, machine.env);
  return candidates.find(file => machine.exists(file)) ?? null;
}

/** The user's own Chrome, which some sites let in alone: no other browser stands for it. */
const IS_CHROME = /google[ \\/]chrome/i;

/**
 * @param {string} [named]
 * @param {{ platform: string, env: Environment, exists(file: string): boolean }} [machine]
 * @returns {string | null}
 */
export function findChrome(
  named,
  machine = { platform: process.platform, env: process.env, exists: existsSync },
) {
  const candidates = named
    ? [named]
    : places(machine.platform, machine.env).filter(place => IS_CHROME.test(place));
  return candidates.find(file => machine.exists(file)) ?? null;
}

/**
 * The browser's name and version, without starting it. On Windows it would open a window instead of telling.
 * @param {string} file
 */
export function browserVersion(file) {
  try {
    if (process.platform !== 'win32') return execFileSync(file, ['--version'], { encoding: 'utf8' }).trim();
    const versions = readdirSync(path.dirname(file)).filter(name => /^\d+(\.\d+){3}$/.test(name));
    const name = path.basename(file) === 'msedge.exe' ? 'Edge' : 'Chrome';
    return `${name} ${versions.sort((a, b) => a.localeCompare(b, 'en', { numeric: true })).at(-1)}`;
  } catch {
    return file;
  }
}
