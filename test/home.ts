/**
 * User-data folders for tests. A browser that has never run needs seconds to install the program's page, so each test
 * gets a copy of one that has.
 */
import { createHash } from 'node:crypto';
import {
  cpSync,
  existsSync,
  globSync,
  mkdirSync,
  mkdtempSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { findBrowser } from '../shell/browser.js';

const ROOT = path.join(import.meta.dirname, '..');
const CACHE = path.join(ROOT, 'node_modules/.cache/pelvane');
/** What a program that has run leaves behind and every start can use. */
const KEPT = ['browser', 'compiled'];
const OLD_MS = 86_400_000;

const homes = new Set<string>();
process.on('exit', () => {
  for (const home of homes) rmSync(home, { recursive: true, force: true, maxRetries: 3 });
});

/** Another browser, or another way to install the page, makes another folder. */
const preparedFolder = () => {
  const browser = findBrowser(process.env.BROWSER_BIN) ?? '';
  const stamp = createHash('sha256').update(`${browser} ${browser && statSync(browser).mtimeMs}`);
  for (const file of ['launch.js', 'page-server.ts'])
    stamp.update(readFileSync(path.join(ROOT, 'shell', file)));
  return path.join(CACHE, `home-${stamp.digest('hex').slice(0, 12)}`);
};

const emptyHome = () => {
  const home = mkdtempSync(path.join(tmpdir(), 'pelvane-'));
  homes.add(home);
  return home;
};

/** `run` starts the program in an empty folder and ends it; that happens once for all tests. */
const prepare = async (folder: string, run: (home: string) => Promise<unknown>) => {
  const home = emptyHome();
  await run(home);
  mkdirSync(CACHE, { recursive: true });
  for (const old of globSync('home-*', { cwd: CACHE }).map(name => path.join(CACHE, name))) {
    // Another test may just have given its draft the final name.
    const { mtimeMs = Date.now() } = statSync(old, { throwIfNoEntry: false }) ?? {};
    if (Date.now() - mtimeMs > OLD_MS) rmSync(old, { recursive: true, force: true });
  }
  const draft = mkdtempSync(`${folder}-`);
  // In a run of all tests the compiled modules lie in one place for all.
  for (const name of KEPT.filter(name => existsSync(path.join(home, name)))) {
    cpSync(path.join(home, name), path.join(draft, name), { recursive: true });
  }
  try {
    renameSync(draft, folder);
  } catch {
    // Another test was faster.
    rmSync(draft, { recursive: true });
  }
};

export const newHome = async (run: (home: string) => Promise<unknown>) => {
  const folder = preparedFolder();
  if (!existsSync(folder)) await prepare(folder, run);
  const home = emptyHome();
  cpSync(folder, home, { recursive: true });
  // At a first start the live scan begins by itself, and would read malls beside whatever is tested.
  writeFileSync(path.join(home, 'prefs.json'), JSON.stringify({ liveScanChosen: true }));
  return home;
};
