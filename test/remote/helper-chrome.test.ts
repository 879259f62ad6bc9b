/** The browser is a script that only notes what it was started with: a real one would outlive its test. */
import assert from 'node:assert/strict';
import { closeSync, mkdirSync, openSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { test } from 'node:test';
import { advance, now } from '../../app/src/core/clock.ts';
import * as store from '../../app/src/core/store.ts';
import * as helperChrome from '../../app/src/remote/helper-chrome.ts';
import { until } from '../app.ts';
import { content, dir, names } from '../core/data-folder.ts';

/**
 * The processes handed over to be hidden. Its length tells how many starts were meant to stay out
 * of sight.
 */
const putAway: number[] = [];
const begin = (chrome: string | null) => {
  const taskbar = { putAway: (process: number) => void putAway.push(process) };
  helperChrome.init({ chrome, app: { dataDir: dir, headless: false, taskbar } });
};
/**
 * The blanks in the name check that the path reaches the system as one piece.
 */
const script = path.join(dir, 'chrome of kim');
// Notes one argument a line and ends each start with an empty line, which is where `starts`
// splits. The notes are appended, so starts add up over the tests.
writeFileSync(
  script,
  `#!/bin/sh\nfor arg; do echo "$arg"; done >> '${dir}/started'; echo >> '${dir}/started'\n`,
  {
    mode: 0o755,
  },
);
const starts = () => (names('started').length ? content('started').trim().split('\n\n') : []);
const skip = process.platform === 'win32' && 'needs a script in the place of a browser';

test("the helper's own Chrome is started once, out of sight, and shows pages on demand", {
  skip,
}, async () => {
  begin(null);
  assert.deepEqual(
    [helperChrome.ensure().ok, helperChrome.openVisible('https://www.nike.com/')],
    [false, false],
  );
  begin(script);
  // Does nothing yet, as the user hasn't chosen a browser of the helper's own.
  helperChrome.watch();
  assert.equal(putAway.length, 0);

  store.setPrefs({ helperDedicated: true });
  helperChrome.watch();
  // The start that `watch` made is still under way, so this call reports success without a second
  // one.
  assert.deepEqual(helperChrome.ensure(), { ok: true, started: false });
  await until('its start', () => starts().length === 1);
  assert.equal(putAway.length, 1);
  assert.equal(starts()[0]!.split('\n')[0], `--user-data-dir=${helperChrome.folder()}`);

  // The last one would be taken for a switch of the browser if it got through as an argument.
  for (const url of ['http://www.nike.com/', 'file:///etc/passwd', '--no-sandbox']) {
    assert.equal(helperChrome.openVisible(url), false);
  }
  assert.equal(helperChrome.openVisible('https://www.nike.com/kr?a=1&b="2"'), true);
  await until('the page', () => starts().length === 2);
  // The address comes last and unaltered, its & and quotes included. This window is meant to be
  // seen, so the count of hidden ones stays at 1.
  assert.match(starts()[1]!, /\n--new-window\nhttps:\/\/www\.nike\.com\/kr\?a=1&b="2"$/);
  assert.equal(putAway.length, 1);

  // The program was started anew while the window came up.
  await advance(20_000);
  // A recent time in this file counts as a running helper, so no other browser is started.
  writeFileSync(helperChrome.flagFile(), String(now()));
  assert.deepEqual(helperChrome.ensure(), { ok: true, started: true });
  assert.equal(putAway.length, 1);
});

test('one whose file is being updated, or has no room on the disk, ends nothing, and is tried again', {
  skip,
}, async () => {
  store.setPrefs({ helperDedicated: true });
  await advance(20_000);
  rmSync(helperChrome.folder(), { recursive: true, force: true });
  const before = starts().length;
  // The system refuses to run a file that is open for writing, which is how a browser in the
  // middle of an update behaves.
  const updated = openSync(script, 'r+');
  helperChrome.watch();
  assert.deepEqual(
    [helperChrome.ensure().ok, helperChrome.openVisible('https://www.nike.com/')],
    [false, false],
  );
  closeSync(updated);
  rmSync(helperChrome.folder(), { recursive: true });
  // A plain file in the folder's place makes it impossible to create the folder, much as a full
  // disk would.
  writeFileSync(helperChrome.folder(), '');
  await advance(60_000);
  assert.equal(helperChrome.ensure().ok, false);
  rmSync(helperChrome.folder());
  await advance(60_000);
  // No call asks for this start: the watch begun above goes on after both failures.
  await until('its start', () => starts().length === before + 1);
});

test('one that runs from before is left as it is', { skip: process.platform !== 'linux' }, async () => {
  await advance(20_000);
  mkdirSync(helperChrome.folder(), { recursive: true });
  // The lock is a link that ends in a process number. It names this very test, which is surely
  // running, and `begin` gets the program of that same process as the browser, so that the two fit
  // together.
  symlinkSync(`computer-${process.pid}`, path.join(helperChrome.folder(), 'SingletonLock'));
  begin(process.execPath);
  assert.deepEqual(helperChrome.ensure(), { ok: true, started: false });
});
