import assert from 'node:assert/strict';
import { spawnSync } from 'node:child_process';
import path from 'node:path';
import { test } from 'node:test';
import { findBrowser, findChrome } from '../shell/browser.js';

const WINDOWS = {
  ProgramFiles: 'C:\\Program Files',
  'ProgramFiles(x86)': 'C:\\Program Files (x86)',
  LOCALAPPDATA: 'C:\\Users\\kim\\AppData\\Local',
};
const USER_CHROME = 'C:\\Users\\kim\\AppData\\Local\\Google\\Chrome\\Application\\chrome.exe';
const EDGE = 'C:\\Program Files (x86)\\Microsoft\\Edge\\Application\\msedge.exe';

test('the browser that is found', () => {
  for (const [platform, env, there, named, found] of [
    ['win32', WINDOWS, [EDGE, USER_CHROME], undefined, USER_CHROME],
    ['win32', { ProgramFiles: 'C:\\Program Files' }, [EDGE], undefined, null],
    ['win32', WINDOWS, [EDGE], 'D:\\chrome.exe', null],
    [
      'linux',
      { PATH: '/usr/bin' },
      ['/usr/bin/chromium', '/usr/lib/chromium/chromium'],
      undefined,
      '/usr/lib/chromium/chromium',
    ],
    [
      'linux',
      { PATH: 'bin:/home/kim/bin' },
      ['bin/chromium', '/home/kim/bin/chromium'],
      '',
      '/home/kim/bin/chromium',
    ],
    ['linux', {}, ['/opt/mine'], '/opt/mine', '/opt/mine'],
  ] as const) {
    const exists = (file: string) => (there as readonly string[]).includes(file);
    assert.equal(findBrowser(named, { platform, env, exists }), found);
  }
});

test('only Google Chrome counts as the Chrome of its user', () => {
  const edge = 'C:\\Programs\\Microsoft\\Edge\\Application\\msedge.exe';
  const chrome = 'C:\\Users\\kim\\Google\\Chrome\\Application\\chrome.exe';
  const env = { ProgramFiles: 'C:\\Programs', LOCALAPPDATA: 'C:\\Users\\kim' };
  const find = (...there: string[]) =>
    findChrome(undefined, { platform: 'win32', env, exists: file => there.includes(file) });
  assert.deepEqual([find(edge), find(edge, chrome)], [null, chrome]);
});

test('a missing browser is named in one sentence, and nothing starts', () => {
  const env = { ...process.env, BROWSER_BIN: '/nowhere/chrome' };
  const options = { cwd: path.dirname(import.meta.dirname), env, encoding: 'utf8' } as const;
  const { status, stdout, stderr } = spawnSync(process.execPath, ['setup.js', 'start.js'], options);
  assert.equal(status, 1);
  assert.equal(stdout, '');
  assert.equal(stderr, 'The browser that the settings name is not there: /nowhere/chrome\n');
});
