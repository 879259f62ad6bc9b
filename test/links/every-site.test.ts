/** All malls and markets: a login window that sees the user's login, and the way out. */
import assert from 'node:assert/strict';
import { afterEach, test } from 'node:test';
import { advance } from '../../app/src/core/clock.ts';
import { partition } from '../../app/src/links/browser.ts';
import * as links from '../../app/src/links/link-states.ts';
import { loginBusy, loginPages, openLogin } from '../../app/src/links/login-window.ts';
import { byId } from '../../app/src/links/sites.ts';
import { unlink } from '../../app/src/links/unlink.ts';
import type { MainWindow } from '../../shell/types.ts';
import { until } from '../app.ts';
import './browser.ts';
import { userLogin } from './user.ts';

links.init({
  getWin: () => ({ focus: async () => {} }) as MainWindow,
  notify: () => {},
  extra: () => ({}) as links.RowExtra,
  onExpired: () => {},
  onLoginClosed: () => {},
});

test('there are 28 malls and two markets, one of them with a partner centre', () => {
  const count = (group: string) => links.list().filter(row => row.group === group).length;
  assert.deepEqual([count('shop'), count('resell')], [28, 3]);
});

afterEach(() => loginPages()[0]?.close());

for (const { id, label } of links.list()) {
  test(label, async () => {
    const { partition: name, home } = byId(id)!;
    const isKnownThere = async () => (await partition(name).cookies({ url: home })).length > 0;
    assert.equal(openLogin(id).ok, true);
    const goOn = userLogin(script => loginPages().at(-1)!.run<boolean>(script));
    await until('the end of the login window', async () => {
      await goOn();
      await advance(500);
      return !loginBusy();
    });
    assert.deepEqual([links.stateOf(id), await isKnownThere()], ['linked', true]);
    assert.equal((await unlink(id)).ok, true);
    assert.deepEqual([links.stateOf(id), await isKnownThere()], ['unlinked', false]);
  });
}
