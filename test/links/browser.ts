/** The links in this process, with a browser of their own in a practice world. */
import { readFileSync } from 'node:fs';
import { after } from 'node:test';
import { after as later, now } from '../../app/src/core/clock.ts';
import { useBrowser } from '../../app/src/links/browser.ts';
import { browserFlags } from '../../practice/flags.js';
import { startPractice } from '../../practice/world.ts';
import { findBrowser } from '../../shell/browser.js';
import { Application } from '../../shell/index.ts';
import { launch } from '../../shell/launch.js';
import { dir } from '../core/data-folder.ts';
import { sparing } from '../sparing.ts';
import { takeTurn } from '../turns.ts';

const WINDOW = {
  title: 'Links',
  width: 1200,
  height: 800,
  minWidth: 400,
  minHeight: 300,
  background: '#fff',
};
const FILES: Record<string, { type: string; body: string | Buffer }> = {
  '/index.html': { type: 'text/html', body: '<!doctype html><head><title>Links</title></head><body>' },
  '/icon.png': {
    type: 'image/png',
    body: readFileSync(new URL('../../app/assets/icon.png', import.meta.url)),
  },
};

/** The sites live in the time that a test moves. */
const clock = {
  now,
  sleep: (ms: number) => new Promise(done => later(ms, () => done(null), { idle: true })),
};
export const world = await startPractice({ clock });
const endTurn = await takeTurn();
const launched = (await launch({
  name: 'Links',
  version: '1.0.0',
  packaged: false,
  dataDir: dir,
  browser: findBrowser(process.env.BROWSER_BIN)!,
  headless: true,
  ...browserFlags({ ...world, sparing }),
}))!;
export const app = new Application(launched, WINDOW, file => FILES[file] ?? null);
after(async () => {
  const ended = new Promise(done => launched.process.once('exit', done));
  launched.process.kill('SIGKILL');
  await ended;
  endTurn();
  launched.server.close();
  await world.close();
});
await app.ready();
useBrowser(app);
