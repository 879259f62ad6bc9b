import assert from 'node:assert/strict';
import { test } from 'node:test';
import { advance } from '../../app/src/core/clock.ts';
import * as cache from '../../app/src/core/local-cache.ts';
import * as store from '../../app/src/core/store.ts';
import { partition } from '../../app/src/links/browser.ts';
import { checkHidden } from '../../app/src/links/hidden-check.ts';
import * as links from '../../app/src/links/link-states.ts';
import { readLogin } from '../../app/src/links/login-reader.ts';
import { loginBusy, loginPages, openLogin } from '../../app/src/links/login-window.ts';
import { unlink } from '../../app/src/links/unlink.ts';
import { CLUMSY_LOGINS } from '../../practice/sites/clumsy-logins.ts';
import { DEMO } from '../../practice/world.ts';
import type { MainWindow, Page } from '../../shell/types.ts';
import { until } from '../app.ts';
import { world } from './browser.ts';

const expired: string[] = [];
links.init({
  getWin: () => ({ focus: async () => {} }) as MainWindow,
  notify: () => {},
  extra: () => ({}) as links.RowExtra,
  onExpired: id => expired.push(id),
  onLoginClosed: () => {},
});
const jar = partition('persist:shop');

/** Lets the program's time run while pages take theirs. */
const soon = <T>(what: string, look: () => T | Promise<T>) => {
  const turn = async () => {
    await advance(300);
    return look();
  };
  return until(what, turn);
};
const check = async (id: string) => {
  const before = world.requests.length;
  const checking = checkHidden(id).then(answer => ({ answer }));
  // While a busy computer is still on the way there, the program's first minutes would pass.
  await until(`a load for ${id}`, () => world.requests.length > before);
  const { answer } = await soon(`the check of ${id}`, () =>
    Promise.race([checking, new Promise<null>(done => setTimeout(done, 1, null))]),
  );
  return answer;
};

const inWindow = <T>(script: string) =>
  loginPages()[0]!
    .run<T>(script)
    .catch(() => null);
/** Id and password as they stand in the login form, once there is one. */
const typed = () =>
  inWindow<string[]>(`(() => {
    const form = document.querySelector('input[type=password]')?.form;
    return form && [...form.querySelectorAll('input:not([type=hidden])')].slice(0, 2).map(({ value }) => value);
  })()`);
/** How often the page was asked whether it shows a login. */
const countLooks = (page: Page) => {
  let looks = 0;
  const { run } = page;
  page.run = (script, options) => {
    if (script === (readLogin as unknown)) looks++;
    return run.call(page, script, options) as never;
  };
  return () => looks;
};
/** From then on the program hears what is typed in the page that comes next: no hand is faster, but a test is. */
const heedsHands = (page: Page) =>
  new Promise(done => page.on('navigated', () => done(page.run('0', { private: true }))));
const closed = () => soon('the closed window', () => !loginBusy());
const close = async () => {
  await loginPages()[0]!.close();
  await closed();
};

test('a site has logged the user out when two loads say so, and none right after the start', async () => {
  links.record('lotteon', 'linked');
  assert.equal(await check('lotteon'), 'unknown');
  await advance(180_000);
  world.requests.length = 0;
  assert.equal(await check('lotteon'), 'unlinked');
  const loads = world.requests.filter(({ host, path }) => host + path === 'www.lotteon.com/');
  assert.deepEqual([loads.length, expired], [2, ['lotteon']]);

  // Some malls keep strangers out.
  links.record('lotteon', 'linked');
  world.site('lotteon').serve('/', { status: 403, body: '<a href="/login">로그인</a>' });
  assert.equal(await check('lotteon'), 'unlinked');
  world.site('lotteon').serve('/', { times: 0 });

  world.site('lotteon').face = 'blocked';
  assert.equal(await check('lotteon'), 'blocked');
});

test('whoever logs in is seen, and the window closes', async () => {
  assert.deepEqual(openLogin('wconcept'), { ok: true });
  assert.deepEqual(openLogin('hmall'), { ok: true });
  const busy = links.list().filter(row => row.busy);
  assert.deepEqual(
    busy.map(({ id }) => id),
    ['wconcept'],
  );
  assert.equal(await checkHidden('hmall'), 'unknown');
  await soon('the form', typed);
  await inWindow(`(() => {
    const password = document.querySelector('input[type=password]');
    password.value = ${JSON.stringify(DEMO.password)};
    password.form.elements[0].value = 'me';
    password.form.submit();
  })()`);
  await closed();
  assert.equal(links.stateOf('wconcept'), 'linked');
});

test('whoever is logged in already may stay, until he logs in anew', async () => {
  const login = { name: 'app_atk', value: '1', domain: '.musinsa.com', path: '/', secure: true };
  await jar.setCookie(login);
  links.record('musinsa', 'linked');
  openLogin('musinsa');
  await soon('the home page', () => loginPages()[0]!.url === 'https://www.musinsa.com/');
  await advance(9000);
  assert.equal(loginBusy(), true);

  await inWindow(`location.href = '/auth/logout'`);
  await soon('the login page', async () => {
    await inWindow(`document.querySelector('a[href*="/auth/login"]')?.click()`);
    return typed();
  });
  const looks = countLooks(loginPages()[0]!);
  await soon('a finished look at the login page', () => looks() > 1);
  await jar.setCookie(login);
  await inWindow(`location.href = 'https://www.musinsa.com/'`);
  await closed();
  assert.equal(links.stateOf('musinsa'), 'linked');
  await unlink('musinsa');
});

test('a window that the user closes leaves the verdict of its last page', async () => {
  world.site('gmarket').face = 'blocked';
  for (const [id, state] of [
    ['kream', 'unlinked'],
    ['gmarket', 'blocked'],
  ] as const) {
    openLogin(id);
    const looks = countLooks(loginPages()[0]!);
    await soon('the second look', () => looks() > 1);
    await close();
    assert.equal(links.stateOf(id), state);
  }
});

test('saved accounts are typed where they belong and nowhere else', async () => {
  const foreign = { status: 302, headers: { Location: 'https://www.hmall.com/mo/cob/loginForm' } };
  world.site('ssf').serve('/public/member/login', foreign);
  for (const [id, there] of [
    ['ssf', false],
    ['hmall', true],
    ['cm29', true],
    ['auction', true],
  ] as const) {
    store.setCred(id, `${id}-user`, `${id}-password`);
    openLogin(id);
    await soon('a form', async () => {
      if (id === 'cm29') await inWindow(`document.querySelector('main [type=button]')?.click()`);
      return typed();
    });
    if (there) await soon('the account', async () => (await typed())?.every(Boolean));
    else await advance(10_000);
    assert.deepEqual(await typed(), there ? [`${id}-user`, `${id}-password`] : ['', '']);
    await close();
  }
});

test('a saved login is written neither over what the user types nor over what he corrects', async () => {
  const wait = async () => {
    for (let second = 0; second < 10; second++) {
      await advance(1000);
      await typed();
    }
  };
  const { serve } = world.site('hmall');
  const FORM = '/mo/cob/loginForm';
  const remembering = {
    body: '<form method="post"><input value="jiwoo"><input type="password" id="password" autofocus><button>로그인</button></form>',
  };
  store.setCred('hmall', 'minsu', 'Gmail-88!');
  // Once he is done before the program has looked at the page.
  for (const patience of [wait, async () => {}]) {
    openLogin('hmall');
    await heedsHands(loginPages()[0]!);
    await until('the form', typed);
    const { x, y } = (await inWindow<DOMRect>('userid.getBoundingClientRect().toJSON()'))!;
    await loginPages()[0]!.click(x + 9, y + 9);
    await loginPages()[0]!.type('jiwoo');
    await inWindow('password.focus()');
    await patience();
    assert.deepEqual(await typed(), ['jiwoo', '']);
    // He has mistyped his password.
    serve(`POST ${FORM}`, remembering);
    await inWindow('password.form.submit()');
    await until('the form again', () => inWindow('document.activeElement?.autofocus'));
    await wait();
    assert.deepEqual(await typed(), ['jiwoo', '']);
    await close();
  }

  serve(FORM, remembering);
  openLogin('hmall');
  await soon('the account', async () => (await typed())?.every(Boolean));
  assert.deepEqual(await typed(), ['minsu', 'Gmail-88!']);
  // As its own links do that only show something else of the same page.
  await inWindow(`(password => { password.value = 'Naver-99!'; location.hash = 'more'; })
    (document.querySelector('input[type=password]'))`);
  await wait();
  assert.deepEqual(await typed(), ['minsu', 'Naver-99!']);
  serve(`POST ${FORM}`, CLUMSY_LOGINS.emptying);
  await inWindow('password.form.submit()');
  await soon('the account again', async () => (await typed())?.join() === 'minsu,Gmail-88!');
  await close();
});

test('Apple gets the saved login once a page, and never in the place of what the user types', async () => {
  store.setCred('provider:apple', 'minsu', 'Gmail-88!');
  openLogin('musinsa');
  const page = loginPages()[0]!;
  const inForm = async <T>(script: string) => {
    const frame = (await page.frames()).find(({ url }) => url.includes('idmsa.apple.com'));
    return frame ? page.run<T>(script, { frame: frame.id }) : null;
  };
  const held = () => inForm<string[]>(`[...document.forms[0]].slice(0, 2).map(({ value }) => value)`);
  const isNew = async () => (await held())?.join('') === '';
  const type = (id: string) => inForm(`void (document.forms[0].accountName.value = '${id}')`);
  /** Longer than the program ever tries. */
  const wait = async () => {
    for (let second = 0; second < 90; second++) {
      await advance(1000);
      await held();
    }
  };

  await soon('the login page', typed);
  page.load('https://appleid.apple.com/auth/authorize').catch(() => {});
  await soon('the whole login', async () => (await held())?.every(Boolean));
  assert.deepEqual(await held(), ['minsu', 'Gmail-88!']);
  await type('');
  await wait();
  assert.deepEqual(await held(), ['', 'Gmail-88!']);

  page.reload().catch(() => {});
  await until('a new form', isNew);
  await type('jiwoo');
  await wait();
  assert.deepEqual(await held(), ['jiwoo', '']);
  await close();
});

test('unlinking a site leaves the others as they are', async () => {
  for (const domain of ['.kream.co.kr', 'partner.kream.co.kr', '.puma.com', '.hmall.com']) {
    await jar.setCookie({ name: 'member', value: '1', domain, path: '/', secure: true });
  }
  links.record('kreampartner', 'linked');
  const price = () => cache.get('benefit', 'puma:1');
  cache.put('benefit', 'puma:1', 90_000);
  assert.deepEqual([await unlink('kreampartner'), price()], [{ ok: true }, 90_000]);
  assert.deepEqual([await unlink('puma'), price()], [{ ok: true }, null]);
  const left = (await jar.cookies({ name: 'member' })).map(({ domain }) => domain);
  assert.deepEqual(left.sort(), ['.hmall.com', '.kream.co.kr']);
  const row = links.list().find(({ id }) => id === 'kreampartner')!;
  assert.deepEqual([row.state, row.expired], ['unlinked', false]);
  assert.equal((await unlink('nowhere')).ok, false);
});
