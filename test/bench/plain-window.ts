/** The browser by itself, against which the program is measured. */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import type { Duplex } from 'node:stream';
import { findBrowser } from '../../shell/browser.js';
import { Connection, type Session } from '../../shell/connection.ts';
import { until } from '../app.ts';
import type { Env } from './figure.ts';

/**
 * Looked up as soon as the module loads, so also for those who import nothing but newFolder.
 */
const browser = findBrowser(process.env.BROWSER_BIN)!;

const folders: string[] = [];
export const newFolder = () => {
  const folder = mkdtempSync(path.join(tmpdir(), 'pelvane-plain-'));
  folders.push(folder);
  return folder;
};
// An exit handler can do only synchronous work, hence rmSync. A folder that is already gone is no
// error, and one that is still in use is tried again.
process.on('exit', () => {
  for (const folder of folders) rmSync(folder, { recursive: true, force: true, maxRetries: 3 });
});

interface PlainWindow {
  browser: Session;
  page: Session;
  startedAt: number;
  close(): Promise<unknown>;
}

/** With one window that shows nothing but this page. */
export const openPlain = async (
  url: string,
  profile: string,
  env: Env,
  flags: string[] = [],
): Promise<PlainWindow> => {
  // Taken before the process exists, so whoever measures from here counts the browser's own start
  // too.
  const startedAt = Date.now();
  // Without a display in the env that was handed over, the browser runs headless. As root,
  // Chromium refuses to start with its sandbox. The caller's flags come last.
  const args = [
    `--app=${url}`,
    '--remote-debugging-pipe',
    `--user-data-dir=${profile}`,
    '--window-size=1440,900',
    '--no-first-run',
    '--no-default-browser-check',
    ...(env.DISPLAY ? [] : ['--headless=new']),
    ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
    ...flags,
  ];
  const child = spawn(browser, args, {
    env: { ...process.env, ...env },
    stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'],
  });
  // With the debugging pipe the browser reads commands from descriptor 3 and writes answers to
  // descriptor 4. So stdio[3] is what we write to and stdio[4] what we read from.
  const [, , , input, output] = child.stdio as unknown as Duplex[];
  const connection = new Connection(output!, input!);
  const target = await until('the plain window', async () => {
    const { targetInfos } = await connection.browser.send<{
      targetInfos: { targetId: string; url: string }[];
    }>('Target.getTargets');
    // Compared by its beginning, since the browser may add to the address, such as a slash at the
    // end. Until the window is there, find gives undefined and the question is asked again.
    return targetInfos.find(target => target.url.startsWith(url));
  });
  const close = () => {
    // The browser may be gone before it answers, so a failure here means nothing. What counts is
    // the exit of the process, and its listener is in place before any event can arrive.
    connection.browser.send('Browser.close').catch(() => {});
    return once(child, 'exit');
  };
  const { browser: itself } = connection;
  return { browser: itself, page: await itself.attach(target.targetId), startedAt, close };
};

export const ask = async <T>(page: Pick<Session, 'send'>, expression: string) => {
  // An expression that gives a promise is waited for, and its value comes back as a copy, so it
  // has to be something that can be serialized.
  const { result } = await page.send<{ result: { value: T } }>('Runtime.evaluate', {
    expression,
    awaitPromise: true,
    returnByValue: true,
  });
  return result.value;
};
