/** Automatic logins in the running program, at malls whose login pages differ. */
import assert from 'node:assert/strict';
import { readdirSync, readFileSync } from 'node:fs';
import path from 'node:path';
import { after, test } from 'node:test';
import type { SiteId } from '../../app/contract/sites.ts';
import { CLUMSY_LOGINS } from '../../practice/sites/clumsy-logins.ts';
import { DEMO } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { userLogin } from './user.ts';

const WRONG = 'Gmail-88!';
const app = await startApp({ login: true });
after(app.quit);

/** The clock goes faster than the pages, but never so fast that a wait for them ends before they have answered. */
const hurried = async <T>(task: Promise<T>): Promise<T> => {
  let isDone = false;
  const done = () => {
    isDone = true;
  };
  task.then(done, done);
  while (!isDone) {
    await app.clock.advance(100);
    await new Promise(next => setTimeout(next, 20));
  }
  return task;
};

const logIn = async (id: SiteId, pw: string, user = DEMO.email) => {
  const choice = { user, pw, saveId: false, savePw: false, login: true };
  const { result } = (await app.api('linkAccount', id, choice)) as { result?: string };
  return result;
};
const rowOf = async (id: SiteId) => (await app.api('links')).find(row => row.id === id)!;
const says = (text: string) => ({ body: `<script>alert('${text}')</script><input type="password">` });

test('each login page is passed in its own way', async () => {
  const malls: Record<string, SiteId> = {
    'id and password on two pages': 'galleria',
    'a form behind a tab': 'elandmall',
    'counts keys': 'gsshop',
    'an empty page in between': 'gmarket',
    'by way of another site': 'cm29',
  };
  const answers = await hurried(Promise.all(Object.values(malls).map(id => logIn(id, DEMO.password))));
  assert.deepEqual(
    answers,
    answers.map(() => 'ok'),
  );
});

test('why a login did not succeed', async () => {
  const { site } = app.practice;
  site('ssf').serve('POST /public/member/login', says('비밀번호 5회 오류로 계정이 잠겼습니다.'));
  site('hmall').serve('POST /mo/cob/loginForm', {
    body: '<h1>휴대폰으로 받은 인증번호를 입력해 주세요.</h1>',
  });
  site('lotteon').face = 'blocked';
  site('lfmall').serve('/app/login', CLUMSY_LOGINS.elsewhere);
  const answers = await hurried(
    Promise.all((['ssg', 'ssf', 'hmall', 'lotteon', 'lfmall'] as const).map(id => logIn(id, WRONG))),
  );
  assert.deepEqual(answers, ['bad', 'locked', 'needs_user', 'blocked', 'needs_user']);
  const stuck = (await app.api('links')).filter(({ needsUser }) => needsUser);
  assert.deepEqual(stuck.map(({ id }) => id).sort(), ['hmall', 'lfmall']);
  assert.deepEqual(
    app.practice.requests.filter(({ path }) => path === '/heard'),
    [],
  );
});

test('an id that the form itself does not accept is a wrong one', async () => {
  assert.equal(await hurried(logIn('kream', DEMO.password, 'minsu')), 'bad');
  assert.equal((await rowOf('kream')).refused, 'bad');
});

test('whoever logs in by hand has one more try with what is saved', async () => {
  await app.api('linkLogin', ['kream']);
  const goOn = userLogin(app.loginWindow);
  await until('the end of the mark', async () => {
    await app.clock.advance(300);
    const { busy, refused } = await rowOf('kream');
    if (busy) await goOn();
    return !busy && !refused;
  });
  assert.equal((await rowOf('kream')).state, 'linked');
});

test('a right password is no wrong one, whatever else the mall has to say', async () => {
  const { site } = app.practice;
  const home = (said: string) => ({
    body: `<script>alert('${said}')</script><a href="/logout">로그아웃</a>`,
  });
  site('abcmart').serve('/', home('비밀번호를 변경하신 지 90일이 지났습니다. 안전을 위해 변경해 주세요.'));
  site('northface').serve('/', home('새 쿠폰이 도착했습니다.'));
  site('northface').serve('POST /login', {
    body: `로그인 정보를 확인하고 있습니다<input type="password">
<script>alert('잠시 후 다시 시도해 주세요.'); setTimeout(() => location.replace('/'), 1500)</script>`,
  });
  const answers = await hurried(
    Promise.all((['abcmart', 'northface'] as const).map(id => logIn(id, DEMO.password))),
  );
  assert.deepEqual(answers, ['ok', 'ok']);
});

test('whoever is logged in and types another account is asked for its password', async () => {
  await hurried(app.api('linkUnlink', 'cm29'));
  const typed: [SiteId, user: string, pw: string, end?: string][] = [
    ['musinsa', 'minsu', DEMO.password, 'ok'],
    // He would come there as minsu.
    ['cm29', 'jiwoo', DEMO.password],
    ['musinsa', 'jiwoo', WRONG, 'bad'],
    ['musinsa', 'jiwoo', DEMO.password, 'ok'],
    // He still is in with it, and is asked for nothing.
    ['musinsa', 'jiwoo', DEMO.password, 'ok'],
    ['musinsa', 'minsu', WRONG, 'bad'],
  ];
  for (const [at, [id, user, pw, end]] of typed.entries()) {
    // The last two are typed where nothing is saved any more.
    if (at >= typed.length - 2) await app.api('clearCred', id);
    const choice = { user, pw, saveId: true, savePw: true, login: true };
    const { result } = (await hurried(app.api('linkAccount', id, choice))) as { result?: string };
    assert.equal(result, end, `${user} at ${id}`);
  }
  const sent = app.practice.requests.filter(({ body }) => `${body}`.includes('=jiwoo&'));
  assert.equal(sent.length, 2);
});

test('nobody is logged out for another account while no login can begin', async () => {
  const type = (user: string) => {
    const choice = { user, pw: DEMO.password, saveId: true, savePw: true, login: true };
    return hurried(app.api('linkAccount', 'elandmall', choice));
  };
  await type('minsu');
  await app.api('linkLogin', ['abcmart']);
  await until('the login window', () => app.loginWindow('1').catch(() => 0));
  for (const change of [() => type('jiwoo'), () => app.api('saveSocial', 'elandmall', 'kakao')]) {
    assert.match((await change()).message!, /로그인 창이 열려 있어요/);
  }
  await app.closeLoginWindow();
  const { state, uid } = await rowOf('elandmall');
  assert.deepEqual([state, uid], ['linked', 'minsu']);
});

test('whoever unlinks a site while the program logs in there is logged out in the end', async () => {
  const login = logIn('shoemarker', DEMO.password);
  await until('the attempt', async () => (await rowOf('shoemarker')).auto === 'trying');
  const [, { ok }] = await hurried(Promise.all([login, app.api('linkUnlink', 'shoemarker')]));
  assert.deepEqual([ok, (await rowOf('shoemarker')).state], [true, 'unlinked']);
});

test('no password is left behind', () => {
  const files = readdirSync(app.home, { withFileTypes: true }).filter(entry => entry.isFile());
  const texts = files.map(({ name }) => readFileSync(path.join(app.home, name), 'utf8'));
  assert.ok(texts.some(text => text.includes('outcome:locked')));
  for (const text of [...texts, ...app.output])
    assert.ok(!text.includes(WRONG) && !text.includes(DEMO.password));
});
