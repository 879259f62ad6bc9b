/*
 * Calls the handlers through `jw`, as the page does, and checks both the answer and what happens
 * outside the page. The window and the desktop functions are replaced by recorders that write to
 * `seen`, so a test can compare effects and their order. `seen` and the window's focus are reset
 * before each test, while the stored preferences last for the whole run.
 */
import assert from 'node:assert/strict';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, beforeEach, test } from 'node:test';
import type { SettablePrefs } from '../../app/contract/page.ts';
import * as handlers from '../../app/src/core/handlers.ts';
import { healthReply } from '../../app/src/core/health.ts';
import { HELP_LINKS } from '../../app/src/core/help-links.ts';
import { hearShell } from '../../app/src/core/requests.ts';
import * as store from '../../app/src/core/store.ts';
import type { Desktop } from '../../shell/types.ts';
import { jw, win } from '../bridge.ts';

const dataDir = mkdtempSync(join(tmpdir(), 'pelvane-'));
after(() => rmSync(dataDir, { recursive: true }));
store.init({ dataDir, secrets: { available: false, encrypt: () => null, decrypt: () => null } });

/** What the user would see happen outside the page. */
let seen: unknown[] = [];
/**
 * Makes a recorder for one kind of effect; it reports success, so the handlers go on as if the
 * effect had happened.
 */
const see = (what: string) => async (value?: unknown) => {
  seen.push([what, value]);
  return true;
};
let click = () => {};

Object.assign(win, { flash: see('flash'), focus: see('focus'), setZoom: see('zoom') });
hearShell(win);
handlers.init({
  version: '1.4.0',
  desktop: {
    openExternal: see('open') as Desktop['openExternal'],
    notify: ({ title, body, clicked }) => {
      // Kept so that a test can click the notice later.
      click = clicked!;
      return see('notice')(`${title}: ${body}`);
    },
  },
  getWin: () => win,
  site: () => ({ url: 'about:blank' }) as never,
  list: () => [],
  links: () => [],
  setSlot: see('slot'),
});

beforeEach(() => {
  seen = [];
  win.focused = false;
});

test('the server says from which version on the program works with it', () => {
  // Parts are compared as numbers: 1.9.5 is older than 1.10.0 although it sorts after it as text.
  // A missing part counts as zero, so 2.0 is older than 2.0.1. A minimum that is not three plain
  // numbers is reported as empty and makes no version old.
  const CASES: [min: unknown, mine: string, old: boolean, min: string][] = [
    ['1.10.0', '1.9.5', true, '1.10.0'],
    ['1.10.0', '1.10.0', false, '1.10.0'],
    ['1.10.0', '2.0.0', false, '1.10.0'],
    ['2.0.1', '2.0', true, '2.0.1'],
    ['2.0.0', '2.beta', false, '2.0.0'],
    ['1.2', '1.0.0', false, ''],
    ['v9.0.0', '1.0.0', false, ''],
    [undefined, '1.0.0', false, ''],
  ];
  for (const [min_version, mine, old, min] of CASES) {
    assert.deepEqual(
      healthReply({ version: '3.0.0', min_version: min_version as string }, mine),
      { ok: true, version: '3.0.0', terms: '', old, min, mine },
      `${mine} for ${min_version}`,
    );
  }
  assert.deepEqual(healthReply(null, '1.0.0'), { ok: false });
});

test('the page changes only the preferences that are its own, and only to what they can be', async () => {
  // Wrong values sit next to right ones: the text 'true' is no boolean, 'x' is no known section
  // and no known basis. The good parts, `autoLite` and 'src', must still be taken.
  const patch = {
    sidebarHidden: 'true',
    autoLite: true,
    collapsed: ['src', 'x'],
    poizonBasis: 'x',
    savePw: true,
  };
  const prefs = await jw.setPrefs(patch as unknown as SettablePrefs);
  const { sidebarHidden, autoLite, collapsed, poizonBasis, savePw } = prefs!;
  assert.deepEqual(
    { sidebarHidden, autoLite, collapsed, poizonBasis, savePw },
    { sidebarHidden: false, autoLite: true, collapsed: ['src'], poizonBasis: 'avg30', savePw: false },
  );
  // Something that is no object at all is answered with null, and what was saved before stays.
  assert.equal(await jw.setPrefs('x' as SettablePrefs), null);
  assert.equal((await jw.state())!.prefs.autoLite, true);
});

test('text sizes stay between normal and 1.4', async () => {
  for (const [given, zoom] of [
    [0.5, 1],
    [2, 1.4],
    [1.25, 1.25],
  ] as const) {
    assert.deepEqual(await jw.zoom(given), { ok: true, zoom });
  }
  // The window gets the limited number, not the one asked for: 0.5 becomes 1 and 2 becomes 1.4.
  assert.deepEqual(seen, [
    ['zoom', 1],
    ['zoom', 1.4],
    ['zoom', 1.25],
  ]);
});

test('a notice appears only while the user looks elsewhere, and brings the window back', async () => {
  win.focused = true;
  assert.deepEqual(await jw.notify('끝', '3개'), { ok: true, shown: false });
  assert.deepEqual(seen, []);
  win.focused = false;
  // With an empty title the notice carries the program's name.
  assert.deepEqual(await jw.notify('', '3개'), { ok: true, shown: true });
  // The click comes after the notice, so `focus` has to be the last effect, and it must not appear
  // without the click.
  click();
  assert.deepEqual(seen, [
    ['flash', true],
    ['notice', 'Pelvane: 3개'],
    ['focus', undefined],
  ]);
});

test('only known help links open', async () => {
  // 'constructor' exists on every plain object by inheritance, so a simple lookup by key would
  // find something there.
  for (const key of ['constructor', 'https://x.kr', ''])
    assert.deepEqual(await jw.openHelp(key), { ok: false });
  assert.deepEqual(seen, []);
  assert.deepEqual(await jw.openHelp('guide'), { ok: true });
  assert.deepEqual(seen, [['open', HELP_LINKS.guide]]);
});

test('the slot is taken as the page reports it', () => {
  // Nothing is awaited here: the report must have arrived by the time the call returns, with its
  // fraction unrounded.
  jw.slot({ visible: true, x: 12.6 });
  assert.deepEqual(seen, [['slot', { visible: true, x: 12.6 }]]);
});
