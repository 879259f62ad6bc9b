// Gets a fresh machine ready, then goes on to the program that is named: `node setup.js start.js`.
// Plain JavaScript without packages, for any Node from 18 on: nothing else may be installed yet.
import { existsSync, lstatSync, readFileSync, statSync, utimesSync } from 'node:fs';
import path from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { findBrowser } from './shell/browser.js';

const NODE = 24;
const root = path.dirname(fileURLToPath(import.meta.url));
const inRoot = (/** @type {string} */ file) => path.join(root, file);

/** @returns {never} */
function stop(/** @type {string} */ sentence) {
  console.error(sentence);
  process.exit(1);
}

const changedAt = (/** @type {string} */ file) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0;

/** @returns {Promise<boolean>} whether it has worked; what it prints is shown */
async function command(/** @type {string} */ line) {
  const { spawnSync } = await import('node:child_process');
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  return (
    spawnSync(line, { cwd: root, env, shell: true, stdio: ['ignore', 'inherit', 'inherit'] }).status === 0
  );
}

async function packages() {
  // A link leads to the packages of another checkout, which looks after them.
  if (lstatSync(inRoot('node_modules'), { throwIfNoEntry: false })?.isSymbolicLink()) return;
  const installed = inRoot('node_modules/.package-lock.json');
  if (changedAt(installed) >= changedAt(inRoot('package-lock.json'))) return;
  console.log('Installing packages ...');
  const install =
    'npm install --no-save --include=dev --include=optional --no-audit --no-fund --loglevel=error';
  if (!(await command(install))) stop('The packages could not be installed: see what npm says above.');
  // npm leaves the file alone when nothing was missing.
  utimesSync(installed, new Date(), new Date());
}

function namedBrowser() {
  const config = inRoot('app-config.json');
  const named = existsSync(config) && JSON.parse(readFileSync(config, 'utf8')).browser;
  return named || process.env.BROWSER_BIN;
}

function isDebianRoot() {
  if (process.platform !== 'linux' || process.getuid?.() !== 0) return false;
  return existsSync('/etc/os-release') && /^ID=debian$/m.test(readFileSync('/etc/os-release', 'utf8'));
}

async function hasKoreanFont() {
  if (existsSync('/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc')) return true;
  const { spawnSync } = await import('node:child_process');
  return !!spawnSync('fc-list', [':lang=ko'], { encoding: 'utf8' }).stdout;
}

async function browser() {
  const named = namedBrowser();
  if (named && !findBrowser(named)) stop(`The browser that the settings name is not there: ${named}`);
  const missing = [];
  if (!findBrowser(named)) missing.push('chromium');
  if (isDebianRoot()) {
    if (!(await hasKoreanFont())) missing.push('fonts-noto-cjk');
    // Covered and minimised windows can only be tested on a screen.
    const screen = process.argv[2]?.startsWith('test/') ? { Xvfb: 'xvfb', openbox: 'openbox' } : {};
    for (const [file, name] of Object.entries(screen)) {
      if (!existsSync(`/usr/bin/${file}`)) missing.push(name);
    }
    if (!missing.length) return;
    console.log(`Installing ${missing.join(' and ')} ...`);
    await command(
      `apt-get -qq update && apt-get -qq install -y --no-install-recommends ${missing.join(' ')} > /dev/null`,
    );
  }
  if (!findBrowser(named)) {
    stop(
      'No browser was found: install Google Chrome, Microsoft Edge or Chromium, or name one in BROWSER_BIN.',
    );
  }
}

/** The Node that came with the packages, for a machine whose own is too old to run TypeScript. */
async function runInNewerNode(/** @type {string[]} */ program) {
  const system = process.platform === 'win32' ? 'win' : process.platform;
  const node = inRoot(
    `node_modules/node-${system}-${process.arch}/bin/node${system === 'win' ? '.exe' : ''}`,
  );
  if (!existsSync(node)) stop(`Node ${NODE} or newer is needed: install it from https://nodejs.org.`);
  const { spawn } = await import('node:child_process');
  const child = spawn(node, program, { stdio: 'inherit' });
  process.on('SIGINT', () => {}); // The terminal sends it to both.
  process.on('SIGTERM', () => child.kill());
  child.on('exit', code => process.exit(code ?? 1));
}

await packages();
await browser();
const [program, ...rest] = process.argv.slice(2);
if (program) {
  const file = path.resolve(program);
  if (Number.parseInt(process.versions.node, 10) < NODE) await runInNewerNode([file, ...rest]);
  else {
    process.argv = [process.execPath, file, ...rest];
    await import(pathToFileURL(file).href);
  }
}
