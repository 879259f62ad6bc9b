/** What stays of an account that the user types on the list of his logins. */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import * as store from '../../app/src/core/store.ts';
import { features } from '../../app/src/features.ts';
import { useBrowser } from '../../app/src/links/browser.ts';
import * as links from '../../app/src/links/link-states.ts';
import * as queue from '../../app/src/links/login-queue.ts';
import * as requests from '../../app/src/links/requests.ts';
import * as social from '../../app/src/links/social-requests.ts';
import { jw } from '../at-practice.ts';
import { secrets } from '../core/data-folder.ts';

links.init({
  getWin: () => null,
  notify: () => {},
  extra: () => ({}) as links.RowExtra,
  onExpired: () => {},
  onLoginClosed: () => {},
});
requests.init();
social.init();

const kept = () => {
  const { uid, pwSaved, autoOn } = store.credInfo('ssg');
  return [uid, pwSaved, autoOn];
};
beforeEach(() => {
  secrets.available = true;
  store.delCred('ssg');
  store.setCred('ssg', 'minsu', 'Gmail-88!');
});

for (const [choice, ok, left] of [
  [{}, true, ['minsu', true, true]],
  [{ auto: false }, true, ['minsu', true, false]],
  [{ saveId: false }, true, ['minsu', true, true]],
  [{ savePw: false }, true, ['minsu', false, true]],
  [{ saveId: false, savePw: false }, true, ['', false, true]],
  [{ user: ' jiwoo ', pw: 'Naver-99!' }, true, ['jiwoo', true, true]],
  [{ user: 'jiwoo', login: true }, false, ['minsu', true, true]],
  [{ pw: 'Naver-99!', login: true }, false, ['minsu', true, true]],
] as const) {
  test(`${JSON.stringify(choice)} leaves ${left}`, async () => {
    assert.equal((await jw.linkAccount('ssg', choice)).ok, ok);
    assert.deepEqual(kept(), left);
  });
}

test('what cannot be kept safely is not kept, and the user is told', async () => {
  secrets.available = false;
  const account = { user: 'jiwoo', pw: 'Naver-99!' };
  const answers = [
    await jw.linkAccount('ssg', account),
    await jw.saveCred('ssg', account.user, account.pw),
    await jw.saveProvider('kakao', account.user, account.pw),
    await jw.linkAccount('ssg', { auto: false }),
    await jw.saveSocial('ssg', 'kakao'),
    // No window opens for it either: there is none here.
    await jw.socialConnect('kakao', ['ssg']),
  ];
  for (const { ok, message } of answers)
    assert.deepEqual([ok, /안전하게 저장/.test(message!)], [false, true]);
  secrets.available = true;
  assert.deepEqual(kept(), ['minsu', true, true]);
});

test('an account stays with its site when the site could not be unlinked', async () => {
  useBrowser({
    openWindow: () => assert.fail(),
    partition: () => ({ cookies: async () => assert.fail('no cookies today') }) as never,
  });
  links.record('ssg', 'linked');
  assert.equal((await jw.linkUnlink('ssg')).ok, false);
  assert.deepEqual([links.stateOf('ssg'), kept()], ['linked', ['minsu', true, true]]);
});

test('whoever asks in the middle of it hears once more that a site was left', async () => {
  useBrowser({
    openWindow: () => assert.fail(),
    partition: () =>
      ({ cookies: async () => [], clearStorage: async () => {}, flush: async () => {} }) as never,
  });
  links.record('ssg', 'linked');
  const told: string[] = [];
  features.leaveSite = site => told.push(links.stateOf(site));
  await jw.linkUnlink('ssg');
  features.leaveSite = () => {};
  assert.equal(told.at(-1), 'unlinked');
});

test('29CM refuses only whom Musinsa has surely let in as somebody else', async () => {
  links.record('musinsa', 'linked');
  const isRefused = async (user: string) => {
    const { message } = await jw.linkAccount('cm29', { user, pw: 'Naver-99!', login: true });
    return /무신사/.test(message ?? '');
  };
  store.setCred('musinsa', 'minsu', 'Gmail-88!');
  assert.deepEqual([await isRefused('jiwoo'), await isRefused('minsu@pelvane.kr')], [true, false]);
  store.setSocial('musinsa', 'kakao');
  assert.equal(await isRefused('jiwoo'), false);
});

test('accounts for many sites show no more of themselves than their owner needs', async () => {
  await jw.saveProvider('kakao', 'jiwoo@kakao.com', 'Naver-99!');
  await jw.saveProvider('naver', 'jiwoo', 'Naver-99!');
  assert.equal((await jw.saveProvider('google' as 'kakao', 'jiwoo', 'Naver-99!')).ok, false);
  const masked = { kakao: 'ji***@kakao.com', naver: 'ji***' };
  const { kakao, naver, apple } = await jw.providerInfo();
  assert.deepEqual([kakao!.user, naver!.user, apple], [masked.kakao, masked.naver, { saved: false }]);
  await jw.clearProvider('kakao');
  assert.deepEqual((await jw.providerInfo()).kakao, { saved: false });
});

test('a shop whose address nobody knows yet can be opened in the practice world only', async () => {
  const answer = async () => (await jw.linkLogin('yconcepts')).message;
  assert.match((await answer())!, /주소를 아직 알지 못해/);
  queue.init(true);
  assert.doesNotMatch((await answer())!, /주소/);
});
