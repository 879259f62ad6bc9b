/** What the list of logins says about a site. */
import '../bridge.ts';
import assert from 'node:assert/strict';
import { mock, test } from 'node:test';
import type { LinkRow } from '../../app/contract/page.ts';

/**
 * Loaded with import() so that the bridge has been set up by the time the rules are evaluated.
 */
const { adviceOf, linkAgo, linkRank, linkStale, noteOf, standingOf, stateOf } = await import(
  '../../app/renderer/screens/link/rules.ts'
);

// Only the date stands still, and it must do so before the tables below are built, because their
// times are worked out from it at once.
mock.timers.enable({ apis: ['Date'], now: Date.parse('2026-12-30T12:00:00Z') });
const MINUTE = 60_000;
/**
 * A negative number gives a time in the future, as a clock that is wrong might.
 */
const ago = (minutes: number) => new Date(Date.now() - minutes * MINUTE).toISOString();

/**
 * The steps are rounded, not cut: 90 minutes are 1.5 hours and become 2, and 2200 minutes are
 * about 1.53 days and become 2. At 60 the minutes turn into hours.
 */
const ages: [minutes: number, text: string][] = [
  [-5, '방금'],
  [0.4, '방금'],
  [59, '59분 전'],
  [60, '1시간 전'],
  [90, '2시간 전'],
  [1440, '1일 전'],
  [2200, '2일 전'],
];
for (const [minutes, text] of ages) {
  test(`${minutes} minutes ago is ${text}`, () => assert.equal(linkAgo(ago(minutes)), text));
}

/**
 * Fills in a plain row that was never linked, so a case names only what matters to it.
 */
const row = (change: Partial<LinkRow>) =>
  ({
    id: 'ssg',
    state: 'never',
    checkedAt: null,
    auto: '',
    refused: '',
    blockedUntil: 0,
    uid: '',
    ...change,
  }) as LinkRow;

test('a login is stale after a day without a check', () => {
  // A day is the limit: 23 hours are fresh, 25 are stale, and a check that never took place counts
  // as stale. A site that is not linked cannot be stale.
  const stale = (change: Partial<LinkRow>) => linkStale(row({ state: 'linked', ...change }));
  assert.deepEqual(
    [stale({ checkedAt: ago(23 * 60) }), stale({ checkedAt: ago(25 * 60) }), stale({ checkedAt: null })],
    [false, true, true],
  );
  assert.equal(stale({ state: 'unlinked', checkedAt: ago(25 * 60) }), false);
});

const linked = { state: 'linked', checkedAt: ago(3) } as const;
/**
 * The tone tells of the moment, the standing of what lies beneath it: a linked site that is being
 * checked is 'run' but still 'ok'. A block with an end in the future is a limit of access; without
 * one the user has to log in again.
 */
const rows: [row: Partial<LinkRow>, state: string, tone: string, standing: string, note: string][] = [
  [{}, '연동 안 됨', 'off', 'off', ''],
  [linked, '연동됨', 'ok', 'ok', '3분 전 확인'],
  [
    { state: 'linked', checkedAt: ago(25 * 60) },
    '연동됨',
    'ok',
    'ok',
    '마지막 확인 1일 전 · 쓸 때 다시 확인해요',
  ],
  [{ state: 'linked' }, '연동됨', 'ok', 'ok', '마지막 확인 모름 · 쓸 때 다시 확인해요'],
  [{ ...linked, checking: true, busy: true }, '확인 중…', 'run', 'ok', '3분 전 확인'],
  [{ state: 'unlinked', expired: true, busy: true }, '로그인 중…', 'run', 'bad', '로그인이 풀렸어요.'],
  [{ state: 'unlinked', expired: true, auto: 'trying' }, '로그인 중…', 'run', 'bad', '로그인이 풀렸어요.'],
  [{ state: 'unlinked', expired: true, auto: 'bad' }, '연동 안 됨', 'bad', 'bad', '로그인이 풀렸어요.'],
  [{ state: 'unknown' }, '확인 필요', 'bad', 'bad', ''],
  [
    { state: 'blocked' },
    '다시 로그인',
    'bad',
    'bad',
    '로그인 확인이 안 됐어요. 창 아이콘으로 직접 로그인해 주세요.',
  ],
  [
    { state: 'blocked', blockedUntil: Date.now() + 90 * MINUTE },
    '접속 제한',
    'warn',
    'warn',
    '사이트가 접속을 제한했어요 · 약 2시간 동안 앱이 자동으로 열지 않아요',
  ],
  [
    { viaChrome: true, state: 'blocked' },
    '다시 로그인',
    'bad',
    'bad',
    '크롬 로그인이 풀렸어요. [크롬으로 로그인]을 눌러 주세요.',
  ],
  [
    { id: 'kreampartner', state: 'blocked', expired: true, saved: true, uid: 'me' },
    '다시 로그인',
    'off',
    'ok',
    '계정 저장됨 · [로그인]을 누르면 아이디·비밀번호를 넣어 드려요(보안코드는 직접)',
  ],
];
for (const [change, text, tone, standing, note] of rows) {
  test(`a login ${JSON.stringify(change)}`, () => {
    assert.deepEqual(stateOf(row(change)), { text, tone });
    assert.equal(standingOf(row(change)), standing);
    assert.equal(noteOf(row(change)), note);
  });
}

/**
 * The empty pattern demands silence. An earlier refusal is not mentioned once the site is linked,
 * but it is while an unlinked one is being checked.
 */
const advices: [row: Partial<LinkRow>, advice: RegExp][] = [
  [{ busy: true }, /^$/],
  [{ ...linked, refused: 'bad' }, /^$/],
  [{ ...linked, busy: true }, /^이미 로그인돼 있어요/],
  [{ state: 'unlinked', refused: 'bad', checking: true }, /맞지 않아요.*다시 보내지 않아요/],
  [{ refused: 'locked' }, /잠갔어요/],
  [{ refused: 'vain', needsUser: 'site' }, /다시 저장하거나.*직접 로그인해 주세요/],
  [{ state: 'unlinked', needsUser: 'site' }, /직접 로그인해 주세요/],
  [{ ...linked, needsUser: 'site' }, /^$/],
];
for (const [change, advice] of advices) {
  test(`the advice for ${JSON.stringify(change)}`, () => assert.match(adviceOf(row(change)), advice));
}

test('what needs the user comes first, what he does not use last', () => {
  // A saved account that is logged out gets 0, a working login 1, and a site with neither 2.
  const ranks = [row({ saved: true, state: 'unlinked' }), row(linked), row({})].map(linkRank);
  assert.deepEqual(ranks, [0, 1, 2]);
});
