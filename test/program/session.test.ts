/** A user's day with his account: in, out, and a server that is away for a while. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { DEMO } from '../../practice/world.ts';
import { type RunningApp, startApp, until } from '../app.ts';
import { startHeld } from '../held.ts';
import { handsOn } from '../page/hands.ts';

const { practice, letGo } = await startHeld();
after(practice.close);

const view = async (app: RunningApp, name: string) =>
  until(`the view "${name}"`, async () => (await app.ui('document.body.dataset.view')) === name);

test('who logs in hears at once that the server is away, and is let in when it is back', async () => {
  const app = await startApp({ practice });
  const { fill, press, textOf } = handsOn(app);
  await fill({ loginEmail: DEMO.email, loginPw: DEMO.password });
  await press('savePw');

  practice.server.serve('*', { status: 0 });
  await press('loginButton');
  const away = '서버에 연결할 수 없어요. 잠시 후 다시 시도해 주세요.';
  await until('the reason', async () => (await textOf('loginError')) === away);

  practice.server.serve('*', { times: 0 });
  await press('loginButton');
  await view(app, 'app');
  assert.equal(await textOf('sideEmail'), DEMO.email);

  // The server takes its time: nobody waits for it.
  practice.server.serve('POST /v1/auth/logout', {
    body: { ok: true },
    delay: Number.POSITIVE_INFINITY,
    times: 1,
  });
  await press('logout');
  await view(app, 'login');
  await letGo();

  // The password was saved just now: one press is enough, and so is one key to type another over its mark.
  await until('its mark', async () => (await app.ui('loginPw.value')) !== '');
  await until('the button', async () => (await app.ui('document.activeElement.id')) === 'loginButton');
  assert.equal(await app.ui('loginPw.focus(), loginPw.selectionEnd - loginPw.selectionStart'), 10);
  await press('loginButton');
  await view(app, 'app');

  // The password was saved: the next day one press is enough.
  assert.equal(await app.quit(), 0);
  const next = await startApp({ practice, home: app.home });
  await view(next, 'login');
  await handsOn(next).press('loginButton');
  await view(next, 'app');
  assert.equal(await next.quit(), 0);
});
