/*
 * Drives the mall view of a running app through its address field and navigation buttons. Commands
 * go in through the app's api, and the outcome is read from the latest onSite event, since a
 * command answers before its page has loaded. The tests share one app, so the second begins where
 * the first left the view.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { startApp, until } from '../app.ts';

const app = await startApp();
after(app.quit);

const state = () => app.events('onSite').at(-1);
/** The mall view shows that address, or with none the program's own start page. */
const shown = (url: string) => until(`"${url}"`, () => state()?.url === url && !state()!.loading);

test('the address field opens malls, and the buttons lead through what was opened', async () => {
  const KREAM = 'https://kream.co.kr/';
  const STUSSY = 'https://kr.stussy.com/';
  assert.deepEqual(await app.api('go', '크림'), { ok: true, url: KREAM, label: 'KREAM' });
  await shown(KREAM);
  await app.api('go', 'kr.stussy.com');
  await shown(STUSSY);

  // The start page is an entry of the history too: after home, back leads to the second mall
  // again.
  for (const [command, address] of [
    ['back', KREAM],
    ['forward', STUSSY],
    ['home', ''],
    ['back', STUSSY],
  ] as const) {
    assert.deepEqual(await app.api('navCmd', 'site', command), { ok: true });
    await shown(address);
  }

  const loads = () =>
    app.practice.requests.filter(({ host, path }) => host + path === 'kr.stussy.com/').length;
  // Counted before the command, because the mall's page has been loaded already.
  const before = loads();
  await app.api('navCmd', 'site', 'reload');
  await until('a second load', () => loads() > before);

  assert.equal((await app.api('go', 'file:///etc/passwd')).ok, false);
  // Each object inherits a property named constructor, so a command looked up carelessly would
  // find one. The view must stay where it was.
  assert.deepEqual(await app.api('navCmd', 'site', 'constructor' as 'back'), { ok: true });
  assert.equal(state()!.url, STUSSY);
});

test('a page that cannot be opened does not hold up the answer', async () => {
  assert.equal((await app.api('go', 'www.musinsa.com/practice/no-answer')).ok, true);
  await until('the failed load', () => state()!.error);
  assert.deepEqual(await app.api('navCmd', 'site', 'home'), { ok: true });
  await shown('');
});
