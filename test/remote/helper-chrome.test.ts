import assert from 'node:assert/strict';
import { readlinkSync } from 'node:fs';
import path from 'node:path';
import { after, test } from 'node:test';
import { advance } from '../../app/src/core/clock.ts';
import * as store from '../../app/src/core/store.ts';
import * as helperChrome from '../../app/src/remote/helper-chrome.ts';
import { findBrowser } from '../../shell/browser.js';
import { until } from '../app.ts';
import { dir } from '../core/data-folder.ts';
import { isRunning } from '../processes.ts';

const putAway: number[] = [];
const begin = (chrome: string | null) => {
  const taskbar = { putAway: (process: number) => void putAway.push(process) };
  helperChrome.init({ chrome, app: { dataDir: dir, headless: true, taskbar } });
};
const holder = () => {
  try {
    return Number(readlinkSync(path.join(helperChrome.folder(), 'SingletonLock')).split('-').at(-1));
  } catch {
    return 0;
  }
};
after(async () => {
  if (holder()) process.kill(holder());
  await until('the end of the browser', () => !isRunning(helperChrome.folder()));
});

test("the helper's own Chrome is started once, out of sight, and shows pages on demand", async () => {
  begin(null);
  assert.deepEqual(
    [helperChrome.ensure().ok, helperChrome.openVisible('https://www.nike.com/')],
    [false, false],
  );
  begin(findBrowser(process.env.BROWSER_BIN));
  helperChrome.watch();
  assert.equal(isRunning(helperChrome.folder()), false);

  store.setPrefs({ helperDedicated: true });
  helperChrome.watch();
  await until('its browser', holder);
  await advance(30_000);
  assert.deepEqual(helperChrome.ensure(), { ok: true, started: false });
  assert.equal(putAway.length, 1);
  for (const url of ['http://www.nike.com/', 'file:///etc/passwd', '--no-sandbox']) {
    assert.equal(helperChrome.openVisible(url), false);
  }
});
