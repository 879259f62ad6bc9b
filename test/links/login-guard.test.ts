import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import type { AutoLoginResult } from '../../app/contract/page/links.ts';
import { advance, now } from '../../app/src/core/clock.ts';
import * as store from '../../app/src/core/store.ts';
import { attempt, statusOf } from '../../app/src/links/auto-login.ts';
import { useBrowser } from '../../app/src/links/browser.ts';
import * as links from '../../app/src/links/link-states.ts';
import * as guard from '../../app/src/links/login-guard.ts';
import { LOCKED_LOGIN, WRONG_LOGIN } from '../../app/src/links/login-words.ts';
import { put } from '../core/data-folder.ts';

/** Where a login would open its window, it fails: `error` is the answer of an attempt that was let through. */
const refuse = () => {
  throw new Error('no window here');
};
useBrowser({ openWindow: refuse, partition: refuse });
links.init({
  getWin: () => null,
  notify: () => {},
  extra: () => ({}) as links.RowExtra,
  onExpired: () => {},
  onLoginClosed: () => {},
});
const THROUGH: AutoLoginResult = 'error';
const HOUR = 3_600_000;

beforeEach(() => {
  guard.resetBad('ssg');
  store.setCred('ssg', 'minsu', 'Gmail-88!');
});
const unasked = () => attempt('ssg');
const asked = () => attempt('ssg', { force: true, user: true });

test('a site is tried twice a day unless the user asks, and not within ten minutes', async () => {
  assert.equal(await unasked(), THROUGH);
  assert.equal(await unasked(), 'not_now');
  await advance(600_000);
  assert.equal(await unasked(), THROUGH);
  await advance(600_000);
  assert.equal(await unasked(), 'day_limit');
  assert.equal(await asked(), THROUGH);
  await advance(24 * HOUR);
  assert.equal(await unasked(), THROUGH);
  guard.dropTry('ssg');
  assert.equal(guard.recentTries('ssg'), 0);
});

test('a refused login is not sent again, not even when the user asks, until he has saved another', async () => {
  for (const [locked, word] of [
    [false, 'bad'],
    [true, 'locked'],
  ] as const) {
    guard.markBad('ssg', locked);
    assert.deepEqual([await unasked(), await asked()], [word, word]);
    await advance(1000);
    store.setCred('ssg', 'minsu', 'Naver-99!');
    assert.equal(await unasked(), THROUGH);
    assert.equal(guard.refused('ssg'), undefined);
  }
});

test('a site that wants the user himself does so until he is logged in, or something else is tried', async () => {
  const ends = [() => guard.dropStuck('ssg'), () => guard.resetBad('ssg'), () => guard.dropBad('ssg'), asked];
  for (const end of ends) {
    guard.markStuck('ssg');
    assert.equal(guard.needsUser('ssg'), 'site');
    await end();
    assert.equal(guard.needsUser('ssg'), '');
  }
});

test('a site that shuts visitors out is left alone for half an hour, but for the user', async () => {
  for (const level of [1, 2, 3]) {
    guard.markBlock('ssg');
    assert.equal(guard.blockLevel('ssg'), level);
    await advance(HOUR / 2 - 1000);
    assert.equal(await unasked(), 'blocked');
    // The computer's clock may run a little behind the one that the test moves, or be set back.
    await advance(2000);
    assert.equal(guard.blockedUntil('ssg'), 0);
  }
  guard.markBlock('ssg');
  assert.equal(await asked(), THROUGH);
  guard.liftBlock('ssg');
  assert.deepEqual([guard.blockedUntil('ssg'), guard.blockLevel('ssg')], [0, 4]);
  guard.clearBlock('ssg');
  assert.equal(guard.blockLevel('ssg'), 0);
});

test('where no login is possible, nothing is tried', async () => {
  for (const [id, word] of [
    ['kreampartner', 'manual'],
    ['nike', 'not_now'],
    ['nowhere', 'not_now'],
    ['gmarket', 'nocred'],
  ]) {
    store.setCred('kreampartner', 'minsu', 'Gmail-88!');
    assert.equal(await attempt(id!, { force: true, user: true }), word, id);
    assert.equal(statusOf(id!), null);
  }
});

test('while a site is being tried, it is not tried again', async () => {
  assert.deepEqual(await Promise.all([unasked(), asked()]), [THROUGH, 'skipped']);
});

test('a damaged guard file counts as empty', () => {
  store.write('auto-login-guard.json', { bad: 3, tries: { ssg: 'x' }, block: [] });
  assert.deepEqual([guard.recentTries('ssg'), guard.blockedUntil('ssg'), guard.blockLevel('ssg')], [0, 0, 0]);
});

test('what was noted while the clock was a year ahead keeps nobody out', async () => {
  const ahead = now() + 365 * 24 * HOUR;
  put('auto-login-guard.json', JSON.stringify({ block: { ssg: ahead }, tries: { ssg: [ahead, ahead] } }));
  assert.deepEqual([guard.blockedUntil('ssg'), guard.recentTries('ssg')], [0, 0]);
  assert.equal(await unasked(), THROUGH);
});

test('only words that call the id or the password wrong refuse a login', () => {
  const REFUSALS = `아이디 또는 비밀번호가 일치하지 않습니다. [1회 / 총5회]
아이디 또는 비밀번호를 확인해 주세요.
아이디/비밀번호를 다시 한번 확인하시기 바랍니다.
ID와 패스워드를 확인 후 다시 시도해 주세요.
아이디(로그인 전화번호, 로그인 전용 아이디) 또는 비밀번호가 잘못 되었습니다.
비밀번호를 잘못 입력하셨습니다.
비밀번호를 확인하여 주십시오.
아이디/비밀번호 불일치
비밀번호가 틀렸습니다.
비밀번호가 다릅니다.
비밀번호 오류입니다. (1/5)
ID 또는 Password가 일치하지 않습니다.
로그인 정보가 올바르지 않습니다.
일치하는 회원정보가 없습니다.
존재하지 않는 아이디입니다.
등록되지 않은 회원입니다.
가입되어 있지 않은 이메일입니다.
없는 아이디입니다.
올바른 이메일을 입력해주세요.
계정을 찾을 수 없습니다.
Apple 계정 또는 암호가 올바르지 않습니다.
The email or password you entered is incorrect.
Invalid password
账号或密码错误`;
  const OTHERS = `비밀번호를 변경하신 지 90일이 지났습니다. 안전을 위해 비밀번호를 변경해 주세요.
비밀번호 변경 주기를 확인해 주세요.
비밀번호 유출 여부를 확인해 주세요.
잠시 후 다시 시도해 주세요.
로그인에 실패했습니다. 잠시 후 다시 시도해 주세요.
로그인 정보를 확인하고 있습니다
아이디와 비밀번호를 확인 중입니다.
로그인 정보 오류가 발생했습니다. 잠시 후 다시 시도해 주세요.
회원님께 새 쿠폰이 도착했습니다. 마이페이지에서 확인해 주세요.
사용할 수 있는 쿠폰이 없습니다.
회원 전용 쿠폰이 없습니다.
계정 인증번호가 일치하지 않습니다.
등록되지 않은 기기에서 로그인했습니다.
올바르지 않은 접근입니다.
이메일 인증을 완료해 주세요.
회원정보를 최신으로 확인해 주세요.
등록된 이메일이 없습니다. 회원정보에서 등록해 주세요.
Invalid request`;
  const isRefusal = (text: string) => new RegExp(WRONG_LOGIN, 'i').test(text);
  assert.deepEqual(
    REFUSALS.split('\n').filter(text => !isRefusal(text)),
    [],
  );
  assert.deepEqual(OTHERS.split('\n').filter(isRefusal), []);
});

test('a warning that the account will be locked is no lock', () => {
  const LOCKS = `비밀번호 5회 오류로 계정이 잠겼습니다.
비밀번호를 5회 잘못 입력하여 로그인이 잠금되었습니다.
비밀번호 오류 횟수 초과로 계정이 잠금 처리되었습니다.
고객님의 계정은 현재 잠금 상태입니다. 비밀번호를 다시 설정해 주세요.
비밀번호가 일치하지 않습니다. 계정이 잠겨 로그인할 수 없습니다.
비밀번호 5회 연속 오류로 로그인이 제한되었습니다.
Your account has been locked.
账号已被锁定`;
  const WARNINGS = `비밀번호가 일치하지 않습니다. 5회 오류 시 잠깁니다.
5회 오류시 계정이 잠겨 로그인할 수 없습니다.
비밀번호를 5회 이상 틀리면 계정이 잠금 처리됩니다.
5회 이상 잘못 입력하시면 로그인이 제한됩니다. (현재 2회)
비밀번호 5회 오류 시 로그인이 제한되었다가 30분 뒤에 풀립니다.
계정이 잠긴 경우 비밀번호를 다시 설정해 주세요.
계정이 잠겼다면 고객센터로 문의해 주세요.
접속자 초과로 로그인이 일시 제한되었습니다.
Your account will be locked after 5 attempts.`;
  const isLock = (text: string) => new RegExp(LOCKED_LOGIN, 'i').test(text);
  assert.deepEqual(
    LOCKS.split('\n').filter(text => !isLock(text)),
    [],
  );
  assert.deepEqual(WARNINGS.split('\n').filter(isLock), []);
});
