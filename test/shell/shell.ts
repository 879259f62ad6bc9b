/** The desktop layer alone: a program of one empty page, and a server that answers for every host. */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import type { RequestListener } from 'node:http';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { after } from 'node:test';
import { newCertificate } from '../../practice/certificate.ts';
import { openDoor } from '../../practice/door.ts';
import { browserFlags } from '../../practice/flags.js';
import { findBrowser } from '../../shell/browser.js';
import { Application } from '../../shell/index.ts';
import { launch } from '../../shell/launch.js';

const WINDOW = {
  title: 'Shell',
  width: 1200,
  height: 800,
  minWidth: 400,
  minHeight: 300,
  background: '#fff',
};
const icon = readFileSync(path.join(import.meta.dirname, '../../app/assets/icon.png'));
/**
 * A path that isn't a key here comes out as null from the lookup in startShell, so the program has
 * these two files and no more.
 */
const FILES: Record<string, { type: string; body: string | Buffer }> = {
  '/index.html': { type: 'text/html', body: '<!doctype html><head><title>Shell</title></head><body>' },
  '/icon.png': { type: 'image/png', body: icon },
};

const certificate = newCertificate();

/**
 * The server opens first, because its port goes into the browser's flags. The same certificate
 * serves the door and gives the flags their spki, so the two must come from one newCertificate
 * call.
 */
export async function startShell(
  answer: RequestListener,
  dataDir = newDataDir(),
  headless = true,
  moreFlags: string[] = [],
) {
  const door = await openDoor({ certificate, answer });
  after(door.close);
  const { flags, ...rules } = browserFlags({ port: door.port, spki: certificate.spki });
  const launched = await launch({
    name: 'Shell',
    version: '1.0.0',
    packaged: false,
    dataDir,
    browser: findBrowser(process.env.BROWSER_BIN)!,
    headless,
    ...rules,
    flags: [...flags, ...moreFlags],
  });
  const app = new Application(launched!, WINDOW, file => FILES[file] ?? null);
  // The exit event fires once, so the listener is set now and not in kill, which may come to wait
  // late.
  const ended = new Promise(done => launched!.process.once('exit', done));
  /** As if the computer had lost its power: the browser's other processes would go on writing for a moment. */
  const kill = async () => {
    const { process: browser, server } = launched!;
    // A test may call kill itself and the after hook calls it again; the second call ends here.
    if (browser.signalCode) return;
    // A negative pid addresses the whole process group of the browser, so its helper processes die
    // in the same moment.
    if (process.platform === 'win32') browser.kill('SIGKILL');
    else process.kill(-browser.pid!, 'SIGKILL');
    await ended;
    server.close();
  };
  after(kill);
  await app.ready();
  return { app, dataDir, kill };
}

export function newDataDir() {
  const folder = mkdtempSync(path.join(tmpdir(), 'pelvane-shell-'));
  after(() => rmSync(folder, { recursive: true, force: true, maxRetries: 3 }));
  return folder;
}
