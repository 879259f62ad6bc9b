/*
 * Runs the account code against a practice server within one process: calls go in through the
 * page's bridge, and what follows from them is noted in `seen`, in order. Features, account
 * listeners and page events all write to that one list, so a test can check the sequence across
 * them. The practice world, the clock and the stored settings are shared by all tests; before each
 * one the server's own accounts are chosen, the user is logged out and `seen` is emptied. Answers
 * set with `times: 1` serve for a single request.
 */
import assert from 'node:assert/strict';
import { subscribe } from 'node:diagnostics_channel';
import { once } from 'node:events';
import { existsSync } from 'node:fs';
import type { ClientRequest } from 'node:http';
import { dirname } from 'node:path';
import { after, beforeEach, test } from 'node:test';
import type { AuthState } from '../../app/contract/page.ts';
import { CODES, IDENTITY, PATHS, PROVIDERS } from '../../app/contract/server.ts';
import * as account from '../../app/src/core/account.ts';
import { currentUser, onAccountChange } from '../../app/src/core/account-change.ts';
import { advance, now, sleep } from '../../app/src/core/clock.ts';
import { hearShell } from '../../app/src/core/requests.ts';
import * as client from '../../app/src/core/server-client.ts';
import * as keeping from '../../app/src/core/session-keeping.ts';
import * as store from '../../app/src/core/store.ts';
import { features } from '../../app/src/features.ts';
import { ADMIN, DEMO, startPractice } from '../../practice/world.ts';
import { jw, win } from '../bridge.ts';
import './data-folder.ts';

/**
 * The server gets the program's clock, so advance() moves both together, and an answer that the
 * server delays comes when the test moves the time.
 */
const world = await startPractice({ clock: { now, sleep } });
after(world.close);
client.init({ base: world.serverUrl, identityUrl: world.identityUrl, version: '1.0.0' });
hearShell(win);

/** What the features were told to do, and what the page was told, in this order. */
let seen: string[] = [];
/**
 * Gives a function that notes the step when it is called, not now.
 */
const see = (what: string) => () => void seen.push(what);

// The real features are replaced by notes, so a login starts no work on the markets.
Object.assign(features, {
  closeMarkets: see('close markets'),
  stopAuto: see('stop auto'),
  pollSite: see('poll site'),
  startBackground: see('background'),
});
onAccountChange(see('forget alerts'));
// Stands between two noted steps: 'next job' still appears in SWITCH, which shows that a failing
// listener does not stop those after it.
onAccountChange(() => {
  throw new Error('a step that fails');
});
onAccountChange(see('next job'));
account.init({ openExternal: async () => true });
// A logged-in state is noted by its email, any other as 'nobody' with its notice, such as 'nobody
// revoked'; trim leaves plain 'nobody' when there is none.
jw.onAuth((state: AuthState) => seen.push(state.email ?? `nobody ${state.notice ?? ''}`.trim()));
jw.onAutoReset(see('clear auto items'));

/**
 * What each change of account notes, in this order, before the page hears who is there.
 */
const SWITCH = ['forget alerts', 'next job', 'clear auto items'];
const CHOICES = { saveEmail: false, savePw: false, autoLogin: false };
const logIn = (password = DEMO.password, choices = {}, email = DEMO.email) =>
  jw.login(email, password, { ...CHOICES, ...choices });

/** The way in which the server keeps accounts, as the program sees it at once. */
const useProvider = (provider: string) => {
  world.server.provider = provider;
  // The program keeps the server's answer about its accounts for a while; starting the client
  // again makes the new provider count at once.
  client.init({ base: world.serverUrl, identityUrl: world.identityUrl, version: '1.0.0' });
};

beforeEach(async () => {
  useProvider(PROVIDERS.own);
  await jw.logout();
  // Emptied last, so that the steps of the logout above do not show up in the test.
  seen = [];
});

test('a login turns to the account, starts its work and keeps what the user ticked', async () => {
  const answer = await logIn(undefined, { savePw: true });
  assert.equal(answer.ok && answer.auth.email, DEMO.email);
  assert.deepEqual(seen, [...SWITCH, DEMO.email, 'poll site', 'background']);
  assert.deepEqual([store.getPrefs().savedEmail, store.getPrefs().savePw], [DEMO.email, true]);

  seen = [];
  assert.equal((await jw.logout())?.loggedIn, false);
  assert.deepEqual(seen, ['stop auto', 'close markets', ...SWITCH, 'nobody']);

  // The saved password belongs to the saved address: left empty it fails for another email and
  // works for the one it was saved with.
  assert.equal((await logIn('', {}, 'other@example.com')).ok, false);
  assert.equal((await logIn('', { savePw: true })).ok, true, 'with the saved password');
  assert.equal(store.loadSecret(), DEMO.password);
  // A login without the tick also removes what an earlier one had saved.
  assert.equal((await logIn()).ok, true);
  assert.deepEqual([store.getPrefs().savedEmail, store.hasSecret()], ['', false]);
});

test('a login that fails says why and keeps nothing', async () => {
  const missing = '이메일과 비밀번호를 입력해 주세요.';
  // The long address has 201 characters and the long password 129; both get the same message as an
  // empty field. Only a wrong password comes with a code.
  const cases: [email: string, password: string, message: string, code?: string][] = [
    [DEMO.email, 'wrong', '이메일 또는 비밀번호가 맞지 않아요.', CODES.badLogin],
    [' ', 'password', missing],
    [DEMO.email, '', missing],
    [`${'a'.repeat(189)}@example.com`, 'password', missing],
    [DEMO.email, 'a'.repeat(129), missing],
  ];
  for (const [email, password, message, code] of cases) {
    const answer = await logIn(password, { savePw: true }, email);
    assert.deepEqual(answer, { ok: false, message, ...(code && { code }) });
  }
  assert.deepEqual([seen, store.getPrefs().savedEmail, store.hasSecret()], [[], '', false]);
});

test('who can log in does so, though the server says nothing of itself', async () => {
  // A 404 from the health path does not stand in the way of a login, a 502 does.
  world.server.serve(PATHS.health, { status: 404, body: 'Not Found', times: 1 });
  assert.equal((await logIn()).ok, true);
  world.server.serve(PATHS.health, { status: 502, times: 1 });
  assert.equal((await logIn()).ok, false);
});

test('a session that ended elsewhere is noticed, whichever call met its end', async () => {
  const ended = ['nobody revoked', 'close markets', 'stop auto', ...SWITCH];
  // Either nobody has met the end before the check, or another call has and its error is
  // swallowed. The check must take the same steps in both cases.
  for (const meetItsEnd of [async () => null, () => client.authed('GET', PATHS.me).catch(() => null)]) {
    await logIn();
    world.server.revoke(DEMO.email);
    await meetItsEnd();
    seen = [];
    // Two checks at once must take the steps a single time, or `seen` would hold them twice.
    await Promise.all([keeping.sessionCheck(), keeping.sessionCheck()]);
    assert.deepEqual(seen, ended);
  }

  await logIn();
  seen = [];
  world.server.serve(PATHS.me, { status: 500, times: 1 });
  await keeping.sessionCheck();
  assert.deepEqual([seen, client.publicState().loggedIn], [[], true], 'a server in trouble ends nothing');
});

test('whose session runs out is still here, until he logs out or another user or device takes his place', async () => {
  // The access tokens expire and the refresh is refused, which gives the notice 'ended' and leaves
  // the store without an owner. A revoked session, below, is another case.
  const runOut = async () => {
    world.server.expireTokens();
    world.server.serve(PATHS.refresh, { status: 401, times: 1 });
    await keeping.sessionCheck();
    assert.deepEqual([client.publicState().notice, store.owner()], ['ended', '']);
  };
  const ways: [way: string, leave: () => Promise<unknown>, isHere: boolean][] = [
    ['back again', () => logIn(), true],
    ['another user', () => logIn(ADMIN.password, {}, ADMIN.email), false],
  ];
  for (const [way, goOn, expected] of ways) {
    await logIn();
    // currentUser() gives a function that tells later whether the user of this moment is still
    // here, so it has to be called before the session runs out.
    const isHere = currentUser();
    await runOut();
    // Still true although the store has no owner any more: work begun for this user need not be
    // given up until someone else comes.
    assert.ok(isHere());
    await goOn();
    assert.equal(isHere(), expected, way);
  }

  await logIn();
  const isHere = currentUser();
  world.server.revoke(DEMO.email);
  await keeping.sessionCheck();
  assert.ok(!isHere(), 'another device');
  await logIn();
  const isBack = currentUser();
  await jw.logout();
  assert.ok(!isBack(), 'a logout');
});

test('the session is checked every minute, and when the user comes back', async () => {
  await logIn();
  // Sets the moment of the last check, from which the steps below count.
  await keeping.sessionCheck();
  const checks: ClientRequest[] = [];
  // Counts every request that Node's http client creates in this process, so nothing else may send
  // one during the steps.
  subscribe('http.client.request.created', message =>
    checks.push((message as { request: ClientRequest }).request),
  );
  const stop = keeping.keepChecking();
  // In seconds since the start: coming back at 19 is too soon after the last check, at 21 it
  // causes one. Nothing happens by 59, and the minute is full at 60, so the check at 21 has not
  // moved it. Coming back at 70, ten seconds after a check, causes none; the next follows at 120.
  const steps: [wait: number, comesBack: boolean, times: number][] = [
    [19_000, true, 0],
    [2000, true, 1],
    [38_000, false, 1],
    [1000, false, 2],
    [10_000, true, 2],
    [50_000, false, 3],
  ];
  for (const [wait, comesBack, times] of steps) {
    await advance(wait);
    if (comesBack) keeping.checkOnFocus();
    assert.equal(checks.length, times);
    // Lets each request finish first, so that a check still under way cannot affect the next step.
    await Promise.all(checks.map(check => check.closed || once(check, 'close')));
  }
  stop();
});

test('whoever meets the end of the session, the page hears of it at once', async () => {
  const stop = keeping.keepChecking();
  await logIn();
  seen = [];
  world.server.revoke(DEMO.email);
  await assert.rejects(client.authed('GET', PATHS.fees), { code: CODES.sessionRevoked });
  // The caller's rejection may arrive before the steps that follow from it; one turn of the event
  // loop lets them run.
  await new Promise(setImmediate);
  stop();
  assert.deepEqual(seen.slice(0, 3), ['nobody revoked', 'close markets', 'stop auto']);
});

test('signing up is refused with the reason', async () => {
  useProvider(PROVIDERS.identity);
  const person = { name: '김셀러', phone: '010-1234-5678' };
  // Each case breaks a single rule. The second address is 204 characters long, and the last number
  // keeps its 0 after +82, while the next test signs up with +82 10.
  const cases: [
    email: string,
    password: string,
    agreed: boolean,
    person: object | undefined,
    message: RegExp,
  ][] = [
    ['no-at.example.com', 'password', true, person, /이메일 형식/],
    [`${'a'.repeat(60)}@${'b'.repeat(140)}.kr`, 'password', true, person, /이메일 형식/],
    ['new@example.com', 'short', true, person, /8자 이상/],
    ['new@example.com', 'password', false, person, /동의/],
    ['new@example.com', 'password', true, undefined, /이름/],
    ['new@example.com', 'password', true, { ...person, phone: '02-123-4567' }, /휴대폰/],
    ['new@example.com', 'password', true, { ...person, phone: '+82 010 1234 5678' }, /휴대폰/],
  ];
  for (const [email, password, agreed, given, message] of cases) {
    const answer = await jw.signup(email, password, agreed, given);
    assert.match(answer.ok ? '' : answer.message!, message);
  }
  // The same data without a mistake, but the server does not answer: the message speaks of the
  // connection, and as in all cases before no mail goes out.
  world.server.serve(PATHS.health, { status: 0, times: 1 });
  const answer = await jw.signup('new@example.com', 'password', true, person);
  assert.equal(answer.message, '서버에 연결할 수 없어요. 잠시 후 다시 시도해 주세요.');
  assert.deepEqual(world.server.mails, []);
});

test('an account at the identity service is verified by mail before its first login', async () => {
  useProvider(PROVIDERS.identity);
  const email = 'new@example.com';
  const person = { name: '김셀러', phone: '+82 10-9999-1234' };
  const signUp = (password = 'password') => jw.signup(email, password, true, person);

  // The identity service has made the account by the time the server fails. That a second try with
  // another password succeeds shows that the first account was removed again.
  world.server.serve(PATHS.identitySignup, { status: 500, times: 1 });
  assert.equal((await signUp()).ok, false);
  assert.deepEqual(
    await signUp('password2'),
    { ok: true, verify: true },
    'the failed attempt left no account',
  );
  assert.equal(world.server.mails.length, 1);
  assert.equal(
    (await signUp('password3')).message,
    '이미 가입된 이메일이에요. 로그인하거나 비밀번호 찾기를 이용해 주세요.',
  );

  // A login before the address is verified is refused with its own code and sends the mail a
  // second time.
  const early = await logIn('password2', {}, email);
  assert.deepEqual([early.ok, !early.ok && early.code], [false, CODES.emailNotVerified]);
  const mail = world.server.mails.at(-1)!;
  assert.equal(world.server.mails.length, 2, 'the mail was sent again');
  // The link names a public host; only its path and query are kept and called at the practice
  // service.
  await fetch(mail.link.replace(/^https:\/\/[^/]+/, world.identityUrl));
  assert.equal((await logIn('password2', {}, email)).ok, true);

  // Spaces around the name do not matter, and the number given as +82 10 is found by its 010 form.
  assert.deepEqual(await jw.findId(' 김셀러 ', '010-9999-1234'), { ok: true, email });
  assert.equal((await jw.findId('김셀러', '010-9999-0000')).ok, false);
  assert.deepEqual(await jw.resetPassword(email), { ok: true });

  const folder = dirname(store.file('auto-memo.json'));
  // A wrong password deletes nothing: the user stays logged in and his folder stays.
  assert.equal((await jw.deleteAccount('wrong')).ok, false);
  assert.deepEqual([client.publicState().loggedIn, existsSync(folder)], [true, true]);
  seen = [];
  assert.deepEqual(await jw.deleteAccount('password2'), { ok: true });
  // Only the folder of this account goes; the one above it remains.
  assert.deepEqual([existsSync(folder), existsSync(dirname(folder))], [false, true]);
  assert.deepEqual(seen, ['stop auto', 'close markets', ...SWITCH, 'nobody']);
  assert.equal((await logIn('password2', {}, email)).ok, false);
});

test('whoever logs in while the server deletes the last user’s account keeps what is his', async () => {
  await logIn();
  const folder = dirname(store.file('auto-memo.json'));
  world.server.serve(PATHS.deleteAccount, { body: { ok: true }, delay: 5000, times: 1 });
  const deleting = jw.deleteAccount(DEMO.password);
  // Waits in real time until the request has reached the server, since the program's clock stands
  // still here. Only then does the other user log in, in the middle of the deletion.
  while (!world.requests.some(({ path }) => path === PATHS.deleteAccount))
    await new Promise(next => setTimeout(next, 10));
  await logIn(ADMIN.password, { savePw: true }, ADMIN.email);
  seen = [];
  await advance(5000);
  assert.deepEqual(await deleting, { ok: true });
  // The late answer removes the folder of the deleted account but neither the new user's saved
  // password nor his session: no step is noted.
  assert.deepEqual([existsSync(folder), store.loadSecret(), seen], [false, ADMIN.password, []]);
});

test('an account that the identity service knows already is taken over', async () => {
  useProvider(PROVIDERS.identity);
  const email = 'known@example.com';
  const { firebase } = (await client.authConfig()) as { firebase: { api_key: string } };
  // The account is made directly at the identity service, so the practice server knows nothing of
  // it.
  await fetch(world.identityUrl + IDENTITY.call('signUp') + firebase.api_key, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ email, password: 'password' }),
  });
  const mails = world.server.mails.length;
  const signUp = () => jw.signup(email, 'password', true, { name: '이셀러', phone: '0109876543' });
  // Here a failure must leave the account in place, as this attempt did not create it. The next
  // one finds it with the same password and needs no verification, so no mail is sent.
  world.server.serve(PATHS.identitySignup, { status: 500, times: 1 });
  assert.equal((await signUp()).ok, false);
  assert.deepEqual(await signUp(), { ok: true, verify: false });
  assert.equal(world.server.mails.length, mails);
});

test('the identity service speaks to the user in Korean', async () => {
  useProvider(PROVIDERS.identity);
  // Only the code before the colon counts, with or without a space. An unknown code and a body
  // that is not JSON both end in the general message.
  const cases = [
    ['TOO_MANY_ATTEMPTS_TRY_LATER : Too many', '시도가 너무 많아 잠시 막혔어요. 조금 뒤 다시 해 주세요.'],
    ['USER_DISABLED:now', '사용할 수 없는 계정입니다.'],
    ['SOMETHING_NEW', '회원 처리에 실패했어요. 잠시 후 다시 시도해 주세요.'],
    [undefined, '회원 처리에 실패했어요. 잠시 후 다시 시도해 주세요.'],
  ];
  for (const [text, message] of cases) {
    const body = text ? { error: { message: text } } : 'no JSON';
    // The call carries a query for the key, which is cut off because answers are set by path.
    world.server.serve(IDENTITY.call('signInWithPassword').replace(/\?.*/, ''), {
      status: 400,
      body,
      times: 1,
    });
    assert.equal((await logIn()).message, message);
  }
  // With the server's own accounts a password cannot be reset by mail, and the user is told so.
  useProvider(PROVIDERS.own);
  const reset = await jw.resetPassword(DEMO.email);
  assert.equal(reset.message, '회원 서버 설정이 아직 없어요. 관리자에게 문의해 주세요.');
});

test('new terms are asked for until the user agrees', async () => {
  const old = world.server.termsVersion;
  world.server.termsVersion = '2027-01-01';
  const answer = await logIn();
  assert.deepEqual(answer.ok && answer.auth.terms, { needs_consent: true, version: '2027-01-01' });
  assert.deepEqual(await jw.termsAgree('2027-01-01'), { ok: true });
  assert.equal(client.publicState().terms?.needs_consent, false);
  // The server is shared by the tests, so the former version is put back for those that follow.
  world.server.termsVersion = old;
});

test('who holds the accounts is asked again after ten minutes, or at once when nobody answered', async () => {
  const asked = () => world.requests.filter(({ path }) => path === PATHS.authConfig).length;
  // Earlier tests have asked too, so only the difference counts.
  const begun = asked();
  world.server.serve(PATHS.authConfig, { status: 500, times: 1 });
  assert.equal((await jw.authConfig())?.provider, PROVIDERS.own);
  await jw.authConfig();
  await advance(599_000);
  await jw.authConfig();
  // The failed request gives the server's own accounts as the answer but is not kept, so the
  // second call asks again. That answer still serves at 599 s; at 600 s a third request goes out.
  assert.equal(asked() - begun, 2);
  await advance(1000);
  await jw.authConfig();
  assert.equal(asked() - begun, 3);
});

test('only the inboxes that the program knows are opened', async () => {
  // Scheme and whole host decide: in the fifth address the host is example.com, and what stands
  // before the @ is only a user name.
  for (const [address, opened] of [
    ['https://mail.naver.com', true],
    ['https://mail.google.com/mail/', true],
    ['http://mail.naver.com/', false],
    ['https://mail.naver.com.example/', false],
    ['https://mail.naver.com@example.com/', false],
    ['', false],
  ] as const)
    assert.equal((await jw.openMail(address)).ok, opened, address);
});
