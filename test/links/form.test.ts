import assert from 'node:assert/strict';
import { after, beforeEach, test } from 'node:test';
import {
  type FormPage,
  fillLogin,
  fillSiteLogin,
  inPage,
  press,
  sendId,
  stayLoggedIn,
  submit,
} from '../../app/src/links/form.ts';
import { hiddenPage, load } from '../../app/src/links/hidden-page.ts';
import { byId } from '../../app/src/links/sites.ts';
import { chooseKakaoAccount } from '../../app/src/links/social-hands.ts';
import { CLUMSY_LOGINS } from '../../practice/sites/clumsy-logins.ts';
import { STRANGER_PAGE } from '../../practice/sites/stranger.ts';
import { until } from '../app.ts';
import { world } from './browser.ts';

const site = byId('lfmall')!;
const login = { user: 'minsu', pw: 'Gmail-88!' };
const dialogs: string[] = [];
const page = hiddenPage(site, { onDialog: (message, type) => dialogs.push(`${type} ${message}`) });
after(() => page.close());

beforeEach(() => {
  world.requests.length = 0;
});
const put = (name: keyof typeof CLUMSY_LOGINS) =>
  world.site('lfmall').serve('/app/login', CLUMSY_LOGINS[name]);
const typed = () => page.run<string[]>(`[...document.querySelectorAll('input')].map(({ value }) => value)`);
const heardByStranger = () => world.requests.filter(({ path }) => path === '/heard').map(({ body }) => body);
const heldBoth = [login.user, login.pw];

for (const [name, answer, held] of [
  ['elsewhere', 'elsewhere', ['', '']],
  ['framing', 'no form', []],
  ['framingBeside', 'filled', heldBoth],
  ['otherForms', 'no form', ['', '', '', '', '', '']],
  ['signingUp', 'no form', ['', '']],
  ['signingUpHere', 'no form', ['', '']],
  ['quitting', 'no form', ['', '']],
  ['quittingPlainly', 'no form', ['', '']],
  ['barring', 'filled', heldBoth],
  ['lookingUp', 'no form', ['', '']],
  ['changing', 'no form', ['', '']],
  ['advertising', 'filled', heldBoth],
  ['transparent', 'no form', ['', '']],
  ['clipped', 'no form', ['', '']],
  ['flat', 'no form', ['', '']],
  ['covered', 'no form', ['', '']],
  ['sendingAway', 'no form', ['', '']],
  ['buttonSendingAway', 'no form', ['', '']],
  ['emptying', 'filled', heldBoth],
] as const) {
  test(`a login goes into its own form alone: ${name}`, async () => {
    put(name);
    await load(page, site.login);
    assert.equal(await fillSiteLogin(page, login, site), answer);
    assert.deepEqual(await typed(), held);
    assert.deepEqual(heardByStranger(), []);
  });
}

test('a form that a foreign page frames is left alone', async () => {
  put('emptying');
  const { requests, site: sites } = world;
  sites('stranger').serve('/frame', {
    body: `<iframe src="${site.login}" width="600" height="400"></iframe>`,
  });
  await load(page, new URL('/frame', STRANGER_PAGE).href);
  const frame = await until('the frame', async () =>
    (await page.frames()).find(({ url }) => url === site.login),
  );
  const framed: FormPage = {
    url: frame.url,
    run: (script, how) => page.run(script, { ...how, frame: frame.id }),
  };
  assert.equal(await fillLogin(framed, login, site.signIn), 'elsewhere');
  // Something else may be sent meanwhile, by the browser itself.
  assert.deepEqual(
    requests.filter(({ path, body }) => JSON.stringify([path, body]).includes(login.user)),
    [],
  );
});

test('a page that gives way to a foreign one while the login is on its way never passes it on', async () => {
  put('leaving');
  load(page, site.login);
  const answers: Promise<string>[] = [];
  const isThere = async () => {
    answers.push(fillSiteLogin(page, login, site));
    return page.url === STRANGER_PAGE;
  };
  await until('the foreign page', isThere);
  assert.ok((await Promise.all(answers)).includes('elsewhere'));
  assert.deepEqual([await typed(), heardByStranger()], [['', ''], []]);
});

test('a login is sent only when the page can take it, and never as a part of an address', async () => {
  put('late');
  await load(page, site.login);
  await fillSiteLogin(page, login, site);
  assert.equal(await submit(page), false);
  await page.run('begin()');
  assert.equal(await submit(page), true);
  // The browser sends things of its own too.
  const isLogin = ({ method, path }: { method: string; path: string }) =>
    method === 'POST' && path === '/app/login';
  const sent = await until('the login', () => world.requests.find(isLogin));
  assert.equal(new URLSearchParams(String(sent.body)).get('password'), login.pw);
  assert.ok(!world.requests.some(({ path }) => path.includes('password')));
});

test('a mall that thinks about a login for long is not sent it again', async () => {
  put('thinking');
  await load(page, site.login);
  await fillSiteLogin(page, login, site);
  const hasty: FormPage = {
    url: page.url,
    run: (script, how) => page.run(script, { ...how, timeout: 100 }),
  };
  assert.equal(await submit(hasty), true);
  assert.equal(await page.run('document.title'), '1');
});

test('an id that the user has sent himself is not sent again, without its password', async () => {
  await load(page, site.login);
  const form = '<input name="userId"><input type="password" hidden><button type="button">다음</button>';
  await page.run(`document.body.innerHTML = ${JSON.stringify(`<form><h1>로그인</h1>${form}</form>`)};
    document.querySelector('button').onclick = ({ target }) => {
      const [, password] = target.form;
      document.title = password.hidden ? 'id' : 'password';
      password.hidden = false;
    }`);
  assert.equal(await fillLogin(page, login, site.signIn, { idFirst: true }), 'id');
  assert.equal(await press(page, '다음'), true);
  assert.equal(await sendId(page, '다음'), true);
  assert.equal(await page.run('document.title'), 'id');
});

test('a login that the user does not want to last is left at that', async () => {
  await load(page, site.login);
  const isTicked = () => page.run(`document.querySelector('[type=checkbox]').checked`);
  await page.run(`document.body.innerHTML = '<label><input type="checkbox">로그인 상태 유지</label>'`);
  await stayLoggedIn(page);
  assert.equal(await isTicked(), true);
  await page.run(`document.querySelector('label').click()`);
  await stayLoggedIn(page);
  assert.equal(await isTicked(), false);
});

test('of the accounts that Kakao remembers, the user’s own is chosen by what its stars leave', async () => {
  const cases: [user: string, shown: string[], end: string][] = [
    ['kimsu@kakao.com', ['pa***@ka***.com', 'ki***@ka***.com'], 'chosen ki***@ka***.com'],
    ['kimsu@naver.com', ['김** ki***@ka***.com', '김** ki***@na***.com'], 'chosen 김** ki***@na***.com'],
    ['kimsu@naver.com', ['ki***@kakao.com', 'pa***@naver.com'], 'many '],
    ['kimsu@naver.com', ['ki***@na***.com', 'k****@naver.com'], 'many '],
    ['kimsu@naver.com', ['K** pa***@na***.com', '이** le***@na***.com'], 'many '],
  ];
  await load(page, site.home);
  for (const [user, shown, end] of cases) {
    const buttons = shown.map(text => `<button onclick="document.title = this.innerText">${text}</button>`);
    await page.run(`document.title = ''; document.body.innerHTML = ${JSON.stringify(buttons.join(''))}`);
    const choice = await inPage(page, chooseKakaoAccount, user);
    assert.equal(`${choice} ${await page.run('document.title')}`, end);
  }
});

test('no dialog holds up a page that nobody sees', async () => {
  await load(page, site.home);
  dialogs.length = 0;
  const answers = await page.run(`[alert('${'가'.repeat(1000)}'), confirm('나갈까요?'), prompt('이름')]`);
  assert.deepEqual(answers, [null, false, null]);
  assert.deepEqual(dialogs, [`alert ${'가'.repeat(300)}`, 'confirm 나갈까요?', 'prompt 이름']);
  await page.run(`addEventListener('beforeunload', event => event.preventDefault())`, { gesture: true });
  await load(page, site.login);
  assert.equal(page.url, site.login);
});
