// The program's first file, in plain JavaScript: it opens the browser before the rest of the program is read.
import { readFileSync } from 'node:fs';
import module from 'node:module';
import path from 'node:path';
import { hook, hooks, packaged, switches } from './app/src/core/hooks.js';
import { testsItself } from './app/src/core/modes.js';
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

const dataDir = () => {
  if (hook('JW_DEV_USERDATA')) return hook('JW_DEV_USERDATA');
  const home = process.env.HOME ?? '.';
  const base = process.env.APPDATA ?? process.env.XDG_CONFIG_HOME ?? path.join(home, '.config');
  return path.join(base, packaged ? NAME : `${NAME} ${plays ? 'Practice' : 'Dev'}`);
};

const { version } = readJson('package.json');

const config = readJson('app-config.json');
const browser = findBrowser(config.browser ?? (packaged ? undefined : process.env.BROWSER_BIN));
if (!browser) {
  console.error('Chrome, Edge 또는 Chromium이 필요해요. 설치한 뒤 다시 시작해 주세요.');
  process.exit(2);
}

const headless =
  switches().includes('--headless') ||
  (process.platform === 'linux' && !process.env.DISPLAY && !process.env.WAYLAND_DISPLAY);

// Without a server address a developer's build plays in the practice world.
const practice =
  packaged || config.serverUrl || hook('JW_SERVER_URL')
    ? null
    : await import('./practice/start.js').then(({ openPractice }) => openPractice(root));

/** A person plays there, not a test. */
const plays = practice !== null && !hook('JW_PRACTICE');
// No password that somebody types there is a real one: the program may use it unasked, as it does for its users.
if (plays) process.env.JW_DEV_AUTOLOGIN_OK ??= '1';

// Who plays without a Chrome of his own has the program's browser twice.
const chrome =
  findChrome(hook('JW_CHROME') || undefined) ?? (practice && !hook('JW_CHROME') ? browser : null);

const launched = await launch({
  name: NAME,
  version,
  packaged,
  dataDir: testsItself
    ? (await import('./app/src/probes/selftests/own-folder.ts')).ownFolder(browser)
    : dataDir(),
  browser,
  headless,
  resolve: practice?.resolve,
  flags: practice?.flags,
  // A practice world and the program's memory of it begin anew together, but never with what else a developer keeps.
  fits: testsItself || hook('JW_DEV_USERDATA') ? undefined : practice?.fits,
});
// Another one runs already for this user.
if (!launched) process.exit(0);

module.enableCompileCache?.(path.join(launched.dataDir, 'compiled'));
const { readProgram } = await import('./app/src/core/program-file.js');
await readProgram(root);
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
// A developer hears of a fault that nobody has caught by the end of the program; users keep their running work.
if (packaged) {
  process.on('unhandledRejection', error => console.error(error));
  process.on('uncaughtException', error => console.error(error));
}
if (!packaged && !control) console.log([`${NAME} ${version}`, ...hooks(), ...switches()].join(' '));
if (!packaged) await (await import('./app/src/probes/index.ts')).arm(app, window);
if (control) process.send?.({ ready: true });
else if (headless && !packaged) (await import('./app/src/probes/headless.ts')).showPicture(app, window);
