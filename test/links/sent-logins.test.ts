/** What comes of a login that was sent, at malls that answer in words of their own. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { advance } from '../../app/src/core/clock.ts';
import * as store from '../../app/src/core/store.ts';
import * as autoLogin from '../../app/src/links/auto-login.ts';
import { hiddenPage, load } from '../../app/src/links/hidden-page.ts';
import * as links from '../../app/src/links/link-states.ts';
import * as guard from '../../app/src/links/login-guard.ts';
import { passApple } from '../../app/src/links/provider-login.ts';
import { byId } from '../../app/src/links/sites.ts';
import type { Answer } from '../../practice/exchange.ts';
import type { SiteId } from '../../practice/sites/all.ts';
import { DEMO } from '../../practice/world.ts';
import { world } from './browser.ts';

links.init({
  getWin: () => null,
  notify: () => {},
  extra: () => ({}) as links.RowExtra,
  onExpired: () => {},
  onLinked: guard.dropVain,
  onLoginClosed: () => {},
});
autoLogin.init({ verify: async id => void (await autoLogin.check(id)), notify: () => {} });

/** The clock goes faster than the pages, but never so fast that a wait for them ends before they have answered. */
const hurried = async <T>(task: Promise<T>): Promise<T> => {
  let isDone = false;
  const done = () => {
    isDone = true;
  };
  task.then(done, done);
  while (!isDone) {
    await advance(100);
    await new Promise(next => setTimeout(next, 20));
  }
  return task;
};

const FORM =
  '<form method="post"><input name="id"><input type="password" name="pw"><button>로그인</button></form>';
const page = (body: string): Answer => ({ body: `<!doctype html><meta charset="utf-8"><body>${body}` });
const alerting = (text: string, more = '') => page(`${FORM}<script>alert('${text}');${more}</script>`);

/** How the mall answers whoever sends it a login; `home` is what it shows afterwards. */
const answers = (id: SiteId, answer: Answer, home = '<a href="/login">로그인</a>') => {
  const { login, home: address } = byId(id)!;
  const site = world.site(id);
  site.serve(new URL(login).pathname, page(FORM));
  site.serve(`POST ${new URL(login).pathname}`, answer);
  site.serve(new URL(address).pathname, page(home));
  store.setCred(id, 'minsu', 'Gmail-88!');
};
const sentTo = (id: SiteId) =>
  world.requests.filter(
    ({ host, method, body }) =>
      method === 'POST' && byId(id)!.login.includes(host) && String(body).includes('minsu'),
  ).length;

const WARNING = '비밀번호 5회 이상 오류 시 로그인이 제한됩니다.';
const MEMBER = '<a href="/logout">로그아웃</a>';

test('a login that leads nowhere is sent three times and no more, whatever the mall says of it', async () => {
  const malls = {
    lfmall: page(`${FORM}<p>비번을 한 번 더 봐 주세요.</p>`),
    lotteon: page('<p>다시 해 주세요.</p><button>확인</button>'),
    galleria: page('<p>휴대폰으로 받은 인증번호를 입력해 주세요.</p>'),
    vans: page('<p>비정상적인 접근이 감지되어 접근이 거부되었습니다.</p>'),
  };
  const ids = Object.keys(malls) as (keyof typeof malls)[];
  for (const id of ids) answers(id, malls[id], id === 'lfmall' ? '<p>본인인증을 해 주세요.</p>' : undefined);
  const tryAll = () => hurried(Promise.all(ids.map(id => autoLogin.attempt(id))));
  // Within the first minutes after the start, when no page is believed that its visitor is logged out.
  const ends = [await tryAll()];
  for (const hours of [1, 1, 24, 24]) {
    await advance(hours * 3_600_000);
    ends.push(await tryAll());
  }
  assert.deepEqual(ends, [
    ['needs_user', 'fail', 'needs_user', 'blocked'],
    ['needs_user', 'fail', 'needs_user', 'blocked'],
    ids.map(() => 'day_limit'),
    ids.map(() => 'vain'),
    ids.map(() => 'vain'),
  ]);
  assert.deepEqual(
    ids.map(sentTo),
    ids.map(() => 3),
  );
  store.setCred('lfmall', 'minsu', 'Naver-99!');
  links.record('lotteon', 'linked');
  assert.deepEqual(ids.map(guard.isGivenUp), [false, false, true, true]);
});

test('what a mall says counts only if it keeps its visitor out', async () => {
  const letsIn = alerting(
    '비밀번호 변경 후 90일이 지났습니다.',
    `setTimeout(() => location.replace('/'), 1500)`,
  );
  const cases: [SiteId, Answer, home: string | undefined, wasIn: boolean, end: string][] = [
    ['ssf', letsIn, MEMBER, false, 'ok'],
    ['hmall', alerting('등록하신 이메일이 올바르지 않아 반송되었습니다.'), MEMBER, false, 'ok'],
    ['gsshop', alerting('비밀번호가 틀렸습니다.'), MEMBER, true, 'bad'],
    ['wconcept', alerting('비밀번호가 틀렸습니다.'), undefined, true, 'bad'],
    ['abcmart', page(`${FORM}비밀번호 5회 오류로 계정이 잠겼습니다.`), undefined, false, 'locked'],
    ['northface', page(`${FORM}비밀번호가 틀렸습니다.<br>5회 오류 시 잠깁니다.`), undefined, false, 'bad'],
    ['shoemarker', alerting(`비밀번호가 일치하지 않습니다. ${WARNING}`), undefined, false, 'bad'],
    ['cjonstyle', alerting(`비밀번호가 일치하지 않습니다.');alert('${WARNING}`), undefined, false, 'bad'],
    ['gmarket', alerting(`로그인 실패 (1/5회). ${WARNING}`), undefined, false, 'bad'],
    ['thehyundai', alerting('5회 연속 비밀번호 오류로 잠금 처리되었습니다.'), undefined, false, 'locked'],
  ];
  for (const [id, answer, home, wasIn] of cases) {
    answers(id, answer, home);
    if (wasIn) links.record(id, 'linked');
  }
  const ends = await hurried(Promise.all(cases.map(([id]) => autoLogin.attempt(id))));
  assert.deepEqual(
    ends,
    cases.map(([, , , , end]) => end),
  );
});

test('an id that was sent, and is still asked for, is not sent again; at a closed mall a try soon counts no more', async () => {
  const asksId = (next: string, then = '') =>
    page(`<input type="text" name="loginId"><button type="button" id="${next}"
      onclick="fetch('/sent', { method: 'POST' })${then}">다음</button>`);
  const sent = () => world.requests.filter(({ path }) => path === '/sent').map(({ host }) => host);
  world.site('apple').serve('/appleauth/auth/authorize/signin', asksId('sign-in'));
  for (const key of ['provider:apple', 'galleria']) store.setCred(key, 'minsu', 'Gmail-88!');
  const apple = hiddenPage(byId('musinsa')!);
  await load(apple, 'https://appleid.apple.com/auth/authorize');
  assert.equal(await hurried(passApple(apple)), 'out');

  const { login } = byId('galleria')!;
  world.site('galleria').serve(new URL(login).pathname, asksId('next_btn', '.then(() => location.reload())'));
  world.site('puma').face = 'failing';
  store.setCred('puma', 'minsu', 'Gmail-88!');
  const both = ['galleria', 'puma'];
  const ends = both.map(id => autoLogin.attempt(id, { user: true, force: true }));
  assert.deepEqual(await hurried(Promise.all(ends)), ['needs_user', 'needs_user']);
  assert.deepEqual(sent(), ['idmsa.apple.com', 'www.galleria.co.kr']);
  assert.deepEqual(both.map(guard.recentTries), [1, 1]);
  await advance(6 * 3_600_000);
  assert.deepEqual(both.map(guard.recentTries), [1, 0]);
});

test('how a login ends says nothing of another one that was saved meanwhile', async () => {
  answers('st11', alerting('비밀번호가 틀렸습니다.'));
  answers('puma', page('<p>비정상적인 접근이 감지되어 접근이 거부되었습니다.</p>'));
  const ids = ['st11', 'puma'] as const;
  const ends = hurried(Promise.all(ids.map(id => autoLogin.attempt(id))));
  for (const id of ids) store.setCred(id, 'minsu', 'Naver-99!');
  assert.deepEqual(await ends, ['error', 'blocked']);
  assert.deepEqual([guard.refused('st11'), store.vainTries('puma')], [undefined, 0]);
});

test('an account for many sites is spared likewise, whichever of them asks for it', async () => {
  const said = (text: string) => world.site('naver').serve('POST /nidlogin.login', page(text));
  said('<p>잠시만 기다려 주세요.</p><script>setTimeout(() => location.replace("/more"), 300)</script>');
  world.site('naver').serve('/more', page('<p>2단계 인증: 네이버 앱으로 보낸 알림을 확인해 주세요.</p>'));
  store.setCred('provider:naver', 'minsu', 'Gmail-88!');
  const ids = ['kolonmall', 'converse', 'kolonmall', 'converse', 'kolonmall'] as const;
  for (const id of ids) store.setSocial(id, 'naver');
  const sent = [];
  for (const [turn, hours] of [1, 1, 1, 24, 24].entries()) {
    await advance(hours * 3_600_000);
    await hurried(autoLogin.attempt(ids[turn]!, { force: true }));
    said(`${FORM}<p>비번을 한 번 더 봐 주세요.</p>`);
    sent.push(
      world.requests.filter(({ host, method }) => host === 'nid.naver.com' && method === 'POST').length,
    );
  }
  assert.deepEqual(sent, [1, 2, 2, 3, 3]);
});

test('whom the provider has let through is asked for nothing by a mall that tells of its messages', async () => {
  store.setCred('provider:kakao', DEMO.email, DEMO.password);
  store.setSocial('brickmansion', 'kakao');
  const home = page(`${MEMBER}<p>카카오톡 알림 메시지로 배송을 알려 드려요.</p>`);
  world.site('brickmansion').serve(new URL(byId('brickmansion')!.home).pathname, home);
  assert.equal(await hurried(autoLogin.attempt('brickmansion')), 'ok');
  assert.equal(store.vainTries('provider:kakao'), 0);
});
