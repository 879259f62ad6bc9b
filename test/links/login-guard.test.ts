import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import type { AutoLoginResult } from '../../app/contract/page/links.ts';
import { advance, now } from '../../app/src/core/clock.ts';
import * as store from '../../app/src/core/store.ts';
import { attempt, statusOf } from '../../app/src/links/auto-login.ts';
import { useBrowser } from '../../app/src/links/browser.ts';
import * as links from '../../app/src/links/link-states.ts';
import * as guard from '../../app/src/links/login-guard.ts';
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
    await advance(1000);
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
