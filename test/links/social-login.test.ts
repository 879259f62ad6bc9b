/** Logins with the user's account at Kakao, Naver or Apple, and what these may ask on the way. */
import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import path from 'node:path';
import { after, test } from 'node:test';
import type { SocialProvider } from '../../app/contract/page.ts';
import type { SiteId } from '../../app/contract/sites.ts';
import { DEMO } from '../../practice/world.ts';
import type { Page } from '../../shell/types.ts';
import { startApp, until } from '../app.ts';
import { userLogin } from './user.ts';

/**
 * Saved for Naver in the second test. The test on traces looks for this text as well as for the
 * right password, so it should be a text that turns up nowhere else.
 */
const WRONG = 'Gmail-88!';
const PATIENCE_MS = 120_000;
/**
 * One program and one practice world serve all tests here. Each test starts from the accounts,
 * ways in and habits that the earlier ones left, so their order matters.
 */
const app = await startApp({ login: true });
after(app.quit);
const { api, practice } = app;

/** The clock goes faster than the pages, but never so fast that a wait for them ends before they have answered. */
const hurried = async <T>(task: Promise<T>): Promise<T> => {
  let isDone = false;
  const done = () => {
    isDone = true;
  };
  // Either outcome ends the loop. A rejection still reaches the caller, because the task itself is
  // returned at the end.
  task.then(done, done);
  while (!isDone) {
    // 100 ms of the program's time for at least 20 ms of real time, so the clock runs at most five
    // times as fast as the pages.
    await app.clock.advance(100);
    await new Promise(next => setTimeout(next, 20));
  }
  return task;
};

const rowOf = async (id: string) => (await api('links')).find(row => row.id === id)!;

/** How the logins end that follow from something: `linked`, or what stands in the way. */
const endsOf = async (ids: SiteId[], act: () => Promise<unknown>) => {
  // Ends that earlier tests caused stay in the list. With 4 events already there, only those from
  // index 4 on count.
  const before = app.events('onAuto').length;
  await act();
  const isOver = (id: string) => app.events('onAuto').some((end, at) => at >= before && end.id === id);
  await hurried(until(`the end at ${ids}`, () => ids.every(isOver), PATIENCE_MS));
  const rows = await Promise.all(ids.map(rowOf));
  // For a row that is not linked, `needsUser` goes before `refused`, which is read only where
  // `needsUser` is empty.
  return rows.map(({ state, needsUser, refused }) => (state === 'linked' ? state : needsUser || refused));
};
const sentTo = () => {
  // The list is not emptied in this file, so the count runs across tests. A request without a body
  // becomes the text `undefined`, which does not match.
  const sent = practice.requests.filter(
    ({ method, body }) => method === 'POST' && /pass|pw=/.test(`${body}`),
  );
  return sent.map(({ host }) => host).sort();
};
const save = (provider: SocialProvider, pw: string) => api('saveProvider', provider, DEMO.email, pw);

test('whoever has saved no account has to log in himself, and is not taken for somebody else', async () => {
  practice.site('kakao').habits.add('knows-two');
  const choose = async () => {
    await api('saveSocial', 'ssg', 'kakao');
    await api('saveSocial', 'lfmall', 'naver');
  };
  assert.deepEqual(await endsOf(['ssg', 'lfmall'], choose), ['consent', 'out']);
  assert.deepEqual(sentTo(), []);
});

test('an account goes to its own provider, who may want more, or another one', async () => {
  practice.site('kakao').habits.clear();
  practice.site('kakao').habits.add('approves');
  // `ssg` and `lfmall` chose Kakao and Naver in the first test, so saving those accounts is enough
  // to set off their logins. Only `st11` still needs a way in.
  const choose = async () => {
    await save('apple', DEMO.password);
    await api('saveSocial', 'st11', 'apple');
    await save('kakao', DEMO.password);
    await save('naver', WRONG);
  };
  assert.deepEqual(await endsOf(['ssg', 'lfmall', 'st11'], choose), ['approval', 'bad', 'linked']);
  assert.deepEqual(sentTo(), ['accounts.kakao.com', 'idmsa.apple.com', 'nid.naver.com']);
});

test('what was refused is not sent again until it is corrected, and then counts nowhere any more', async () => {
  const ask = () => api('autoLogin', 'lfmall');
  assert.deepEqual(await endsOf(['lfmall'], ask), ['bad']);
  // Still the three logins of the test before: the answer `bad` came without another one being
  // sent.
  assert.equal(sentTo().length, 3);
  // The same account is not sent twice in a row.
  await app.clock.advance(20_000);
  assert.deepEqual(await endsOf(['lfmall'], () => save('naver', DEMO.password)), ['linked']);
});

test('whoever changes his way in leaves the account that the site knows him by', async () => {
  await api('linkAccount', 'lfmall', { user: DEMO.email, pw: DEMO.password });
  // `endsOf` moves the clock only after `act` has ended, so the call has to move it by itself.
  const choose = (way: SocialProvider) => () => hurried(api('saveSocial', 'lfmall', way));
  assert.deepEqual(await endsOf(['lfmall'], choose('kakao')), ['approval']);
  assert.deepEqual(await endsOf(['lfmall'], choose('naver')), ['linked']);
  await hurried(api('linkModeId', 'lfmall'));
  assert.equal((await rowOf('lfmall')).state, 'unlinked');
});

test('no password is left behind', () => {
  // Has to come after the tests that used both passwords, or there would be nothing to find.
  const steps = readFileSync(path.join(app.home, 'auto-login-steps.json'), 'utf8');
  for (const text of [steps, ...app.output])
    assert.ok(!text.includes(WRONG) && !text.includes(DEMO.password));
});

test('many sites are connected at once, after a login that is the user’s own', async () => {
  practice.site('kakao').habits.clear();
  practice.site('hmall').face = 'blocked';
  practice.site('shoemarker').habits.add('joins');
  // Keeps the window's page within reach of later scripts. A page outside a window that gets ready
  // puts a false value there; the step then fails, and `userLogin` tries again at the next call.
  await app.inside(({ app }) => {
    app.on('page-created', page =>
      page.on('dom-ready', () => Object.assign(globalThis, { shown: page.inWindow && page })),
    );
  });
  const ids = ['hmall', 'shoemarker', 'gsshop', 'stussy'];
  // Not awaited, so that the second call meets a connection under way. Its `hurried` also moves
  // the clock during the waits for the window and the login.
  const connecting = hurried(api('socialConnect', 'kakao', ids));
  assert.match((await api('socialConnect', 'kakao', ids)).message!, /다른 연결/);
  const logIn = userLogin(script =>
    app.inside((_, script) => (globalThis as unknown as { shown: Page }).shown.run<boolean>(script), script),
  );
  const isAt = (wanted: string) => app.events('onLinkProgress').some(({ step }) => step === wanted);
  await until('the window of Kakao', () => isAt('provider'), PATIENCE_MS);
  await until('the login there', async () => {
    await logIn();
    return isAt('sites');
  });
  // `stussy` is in none of the lists, and the text counts three sites, not four. Those in `first`
  // begin with the linked one.
  const { linked, need, first, text } = await connecting;
  assert.deepEqual(
    [linked, need, first],
    [['gsshop'], ['hmall', 'shoemarker'], ['gsshop', 'hmall', 'shoemarker']],
  );
  assert.match(text!, /3곳 중 1곳/);
  const why = await Promise.all(need!.map(rowOf));
  assert.deepEqual(
    why.map(({ blockedUntil, needsUser }) => [blockedUntil > 0, needsUser]),
    [
      [true, ''],
      [false, 'site'],
    ],
  );
});
