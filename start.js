// The program's first file, in plain JavaScript: it opens the browser before the rest of the program is read.
import { existsSync, readFileSync } from 'node:fs';
import module from 'node:module';
import path from 'node:path';
import { findBrowser, findChrome } from './shell/browser.js';
import { launch } from './shell/launch.js';

const root = import.meta.dirname;
const NAME = 'Pelvane';

/** @param {string} name */
const readJson = name => {
  try {
    return JSON.parse(readFileSync(path.join(root, name), 'utf8'));
  } catch {
    return {};
  }
};

// Packaging writes this file; nothing in the environment can take its place.
const packaged = existsSync(path.join(root, 'packaged.json'));
if (packaged) {
  for (const name of Object.keys(process.env)) if (name.startsWith('JW_')) delete process.env[name];
  process.argv = process.argv.filter((arg, at) => at < 2 || !arg.startsWith('--'));
}

const dataDir = () => {
  if (process.env.JW_DEV_USERDATA) return process.env.JW_DEV_USERDATA;
  const home = process.env.HOME ?? '.';
  const base = process.env.APPDATA ?? process.env.XDG_CONFIG_HOME ?? path.join(home, '.config');
  return path.join(base, packaged ? NAME : `${NAME} Dev`);
};

const config = readJson('app-config.json');
const browser = findBrowser(config.browser ?? (packaged ? undefined : process.env.BROWSER_BIN));
if (!browser) {
  console.error('Chrome, Edge 또는 Chromium이 필요해요. 설치한 뒤 다시 시작해 주세요.');
  process.exit(2);
}

const headless =
  process.argv.includes('--headless') ||
  (process.platform === 'linux' && !process.env.DISPLAY && !process.env.WAYLAND_DISPLAY);

// Without a server address a developer's build plays in the practice world.
const practice =
  packaged || config.serverUrl || process.env.JW_SERVER_URL
    ? null
    : await import('./practice/start.js').then(({ openPractice }) => openPractice(root));

// No password that somebody types there is a real one: the program may use it unasked, as it does for its users.
if (practice && !process.env.JW_PRACTICE) process.env.JW_DEV_AUTOLOGIN_OK ??= '1';

// Who plays without a Chrome of his own has the program's browser twice.
const chrome =
  findChrome(packaged ? undefined : process.env.JW_CHROME) ??
  (practice && !process.env.JW_CHROME ? browser : null);

const launched = await launch({
  name: NAME,
  version: readJson('package.json').version,
  packaged,
  dataDir: dataDir(),
  browser,
  headless,
  resolve: practice?.resolve,
  flags: practice?.flags,
});
// Another one runs already for this user.
if (!launched) process.exit(0);

module.enableCompileCache?.(path.join(launched.dataDir, 'compiled'));
const { main } = await import('./app/src/main.ts');
// A test or a developer's tool holds the program by messages to its process.
const control = !packaged && process.send ? (await import('./app/src/probes/control.ts')).obey : null;
const { app, window } = await main({
  launched,
  root,
  practice,
  chrome,
  helperStore: config.helperStore,
  control,
});
if (!packaged && process.env.JW_KPAGE) {
  (await import('./app/src/probes/kream-pages.ts')).lookAt(process.env.JW_KPAGE).catch(console.error);
}
if (control) process.send?.({ ready: true });
else if (headless && !packaged) (await import('./app/src/probes/headless.ts')).showPicture(app, window);
