/** The practice world that a person gets, without a test's own: accounts there work as with the real server. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { DEMO } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';

const app = await startApp({ env: { JW_PRACTICE: '' } });
after(app.quit);

/** The link of the next mail, as it appears in the terminal. */
const mailed = async (to: string) => {
  const lines = new RegExp(`Mail to ${to}: .*\\n +(http://\\S+)`, 'g');
  const link = await until(`a mail to ${to}`, () => [...app.output.join('').matchAll(lines)].at(-1)?.[1]);
  app.output.length = 0;
  return link;
};

test('an account is made, confirmed by its mail and gets a new password by another', async () => {
  const email = 'new@naver.com';
  const logIn = async (password: string) => (await app.api('login', email, password)).ok;
  const who = { name: '김새롬', phone: '01023456789' };
  assert.equal((await app.api('signup', email, 'password1', true, who)).ok, true);
  assert.equal(await logIn('password1'), false);
  assert.match(await (await fetch(await mailed(email))).text(), /이메일 인증이 끝났어요/);
  assert.equal(await logIn('password1'), true);

  await app.api('logout');
  assert.equal((await app.api('resetPassword', email)).ok, true);
  const body = new URLSearchParams({ password: 'password2' });
  await fetch(await mailed(email), { method: 'POST', body });
  assert.deepEqual([await logIn('password1'), await logIn('password2')], [false, true]);
});

test('the demo account needs none of it', async () => {
  await app.api('logout');
  assert.equal((await app.api('login', DEMO.email, DEMO.password)).ok, true);
});
