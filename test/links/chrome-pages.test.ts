/** When the program uses the user's own Chrome, and how long that stays. Its place is taken by a browser that only counts. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { advance } from '../../app/src/core/clock.ts';
import * as chrome from '../../app/src/links/chrome.ts';
import * as links from '../../app/src/links/link-states.ts';
import type { OtherBrowser } from '../../shell/types.ts';
import { dir } from '../core/data-folder.ts';

const HOUR_MS = 3_600_000;
let started = 0;
let running = 0;
let starts = Promise.resolve();

const openBrowser = () => {
  started++;
  running++;
  const newPage = () => ({ alive: true, on: () => {}, load: async () => {}, close: async () => {} });
  const close = async () => void running--;
  const browser = {
    once: () => {},
    ready: () => starts,
    partition: { hook: () => {} },
    openPage: newPage,
    close,
  };
  return browser as unknown as OtherBrowser;
};
const begin = (file: string | null) => chrome.init({ dataDir: dir, openBrowser }, { file });
let told = 0;
links.init({
  getWin: () => null,
  notify: () => told++,
  extra: () => ({}) as links.RowExtra,
  onExpired: () => {},
  onLoginClosed: () => {},
});

test('only a mall that needs it is read there, and only where there is a Chrome', async () => {
  begin(null);
  assert.equal(chrome.laneFor('ssf', ''), null);
  begin('/chrome');
  assert.equal(chrome.laneFor('musinsa', ''), null);
  assert.equal(await chrome.openHidden('https://www.musinsa.com/products/1'), null);
  process.env.JW_CHROME_READ = '0';
  assert.equal(chrome.laneFor('ssf', ''), null);
  delete process.env.JW_CHROME_READ;
  assert.equal(started, 0);
  const [own, scans] = [chrome.laneFor('ssf', ''), chrome.laneFor('ssf', 'scan')];
  assert.equal(chrome.laneFor('ssf', ''), own);
  assert.notEqual(scans, own);
  assert.equal((await chrome.openHidden('https://www.ssfshop.com/A/GM0025010112345/good'))?.ok, true);
  assert.equal(started, 1);
});

test('it ends when nobody has used it for a working day', async () => {
  await advance(7 * HOUR_MS);
  chrome.pageFor('ssf');
  await advance(7 * HOUR_MS);
  assert.equal(running, 1);
  await advance(HOUR_MS);
  assert.equal(running, 0);
});

test('where it does not start, the program goes on as without it', async () => {
  starts = Promise.reject(new Error('not allowed'));
  chrome.pageFor('ssf');
  await starts.catch(() => {});
  assert.equal(chrome.pageFor('ssf'), null);
  assert.equal(chrome.isUsedFor('ssf'), false);
  assert.equal(told, 1);
});
