import assert from 'node:assert/strict';
import { test } from 'node:test';
import { advance, now } from '../../app/src/core/clock.ts';
import { partition } from '../../app/src/links/browser.ts';
import { KEEP_MS, make } from '../../app/src/links/cookie-keeper.ts';
import { dropExpired, expOf } from '../../app/src/links/kream-tokens.ts';
import { until } from '../app.ts';
import { content, put } from '../core/data-folder.ts';
import './browser.ts';

const FILE = 'kept.json';
const url = 'https://www.mall.kr';
const jar = partition('persist:kept');
put(FILE, '{"keys":["gone.kr|/|old"]}');
const keeper = make(FILE);
keeper.start(jar, ['mall.kr']);
await jar.cookies();
await advance(5000);

const find = async (name: string) => (await jar.cookies({ name }))[0];
const keys = () => JSON.parse(content(FILE)).keys;

test('of the cookies that end with the browser, those of the watched malls get thirty days', async () => {
  const login = {
    name: 'login',
    value: '1',
    domain: 'www.mall.kr',
    path: '/my',
    secure: true,
    httpOnly: true,
  };
  const expires = Math.floor(Date.now() / 1000) + 86_400;
  for (const cookie of [
    login,
    { name: 'whole', value: '1', domain: '.mall.kr', path: '/' },
    { name: 'visit_202612301530', value: 'long', url },
    { name: 'own', value: '1', url, expires },
    { name: 'other', value: '1', url: 'https://notmall.kr' },
  ]) {
    assert.equal(await jar.setCookie(cookie), true);
  }
  await jar.cookies();
  await advance(1500);
  const kept = await until('the login to last', async () => {
    const cookie = await find('login');
    return cookie?.expires ? cookie : null;
  });
  assert.ok(Math.abs(kept.expires! * 1000 - now() - KEEP_MS) < 60_000);
  assert.deepEqual(kept, { ...login, expires: kept.expires });
  const lives = await Promise.all(['visit_202612301530', 'own', 'other'].map(find));
  assert.deepEqual(
    lives.map(cookie => cookie?.expires),
    [undefined, expires, undefined],
  );
  await advance(3000);
  assert.deepEqual(keys(), ['gone.kr|/|old', 'www.mall.kr|/my|login', '.mall.kr|/|whole']);
});

test('what a site deletes stays deleted, what it only sets again lasts on', async () => {
  await jar.setCookie({ name: 'brief', value: '1', url });
  await jar.cookies();
  await jar.removeCookie({ name: 'brief' });
  await jar.removeCookie({ name: 'login' });
  await jar.setCookie({ name: 'whole', value: '1', domain: '.mall.kr', path: '/' });
  await advance(1500);
  await keeper.flush();
  assert.deepEqual([await find('brief'), await find('login')], [undefined, undefined]);
  assert.ok((await find('whole'))!.expires);
  assert.deepEqual(keys(), ['gone.kr|/|old', '.mall.kr|/|whole']);
});

test('who logs out and in again gets the same cookie, and it lasts as well', async () => {
  await jar.setCookie({ name: 'login', value: '1', domain: 'www.mall.kr', path: '/my' });
  await jar.cookies();
  await advance(1500);
  await until('the login to last', async () => (await find('login'))?.expires, 10_000);
});

test('the small cookies go that some sites leave with every visit', async () => {
  await jar.setCookie({ name: '__px_probe7', value: '1', url });
  await jar.setCookie({ name: 'seen1234567890', value: '123', url });
  assert.equal(await keeper.cleanJunk(), 1);
  assert.deepEqual([await find('__px_probe7'), (await find('seen1234567890'))?.value], [undefined, '123']);
});

const token = (payload: unknown) => `x.${Buffer.from(JSON.stringify(payload)).toString('base64url')}.x`;

test('a KREAM token tells when it ends, or nothing', () => {
  for (const [value, exp] of [
    [token({ exp: 1000, name: '김?>' }), 1000],
    [token({ exp: '1000' }), null],
    [token(null), null],
    ['no token', null],
    ['a.b.c', null],
  ] as const) {
    assert.equal(expOf(value), exp, value);
  }
});

test('KREAM tokens go once none of them can be renewed', async () => {
  const kream = partition('persist:kream');
  const access = ['_token.local.p-2', token({ exp: 5000 })] as const;
  const renewal = (exp: number, name = '_refresh_token.local.p-2') => [name, token({ exp })] as const;
  for (const [what, cookies, removed] of [
    ['over', [access, renewal(999)], 2],
    ['ends now', [access, renewal(1000)], 0],
    ['one of two is over', [renewal(999), renewal(2000, '_refresh_token.local.p-3')], 0],
    ['unreadable', [access, ['_refresh_token.local.p-2', 'x']], 0],
    ['nothing to renew', [['_token.local.p-2', token({ exp: 1 })]], 0],
  ] as const) {
    const others = [
      { name: 'theme', value: 'dark', domain: '.kream.co.kr' },
      { name: '_refresh_token.local', value: token({ exp: 1 }), domain: 'notkream.co.kr' },
    ];
    const own = cookies.map(([name, value]) => ({ name, value, domain: '.kream.co.kr' }));
    for (const cookie of [...others, ...own]) await kream.setCookie(cookie);
    assert.equal(await dropExpired(kream, 1000), removed, what);
    const left = await kream.cookies();
    assert.equal(left.length, others.length + own.length - removed, what);
    await Promise.all(left.map(cookie => kream.removeCookie(cookie)));
  }
});
