/** The user's shops as he lives with them: the whole program, and a practice world in which logins run out. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { DEMO, startPractice } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { userLogin } from './user.ts';

/**
 * Started here and not by `startApp`, because the life of its tokens is set before the program
 * runs. So this file also has to close it, after the program that uses it.
 */
const practice = await startPractice();
/** The user's own session outlasts the leaps in time. */
practice.server.tokenSeconds = 86_400;
const app = await startApp({ practice, login: true, env: { JW_DEV_AUTOLOGIN_OK: '1' } });
const { clock, api } = app;
after(async () => {
  await app.quit();
  await practice.close();
});

/** Lets the program's time run while pages take theirs. A login in the background must not be hurried too much. */
const soon = <T>(what: string, look: () => T | Promise<T>, step = 300) =>
  until(
    what,
    async () => {
      // Time moves only as part of a look: 300 ms each by default, so ten looks are three seconds
      // for the program.
      await clock.advance(step);
      return look();
    },
    90_000,
  );
/**
 * For waits in which the program only has to come round to its next look at a mall. Ten looks are
 * then 50 seconds.
 */
const LONG = 5000;

const rowOf = async (id: string) => (await api('links')).find(row => row.id === id)!;
const isLinked = async (id: string) => (await rowOf(id)).state === 'linked';
/**
 * Covers everything since the list was last emptied. Tests empty it with `length = 0`, which keeps
 * the same array in use.
 */
const asked = (host: string) => practice.requests.filter(request => request.host === host);

/** The user logs in, and the program sees it and closes the window. */
const logIn = async (id: string) => {
  // Made once for each login, outside the loop, because it remembers whether the form was sent.
  // Made anew at every look, it could send the form again.
  const goOn = userLogin(app.loginWindow);
  await soon(`the login at ${id}`, async () => {
    const { busy, state } = await rowOf(id);
    if (busy) await goOn();
    return !busy && state === 'linked';
  });
};

/** The row on the user's screen: its mark, and what it says. */
const seen = (id: string) =>
  app.ui<string>(`(tag => tag.className + ' ' + tag.textContent)
    (document.getElementById('link-${id}').closest('.link-row').querySelector('[data-part=state]'))`);

test('the user logs in to a mall in a login window, and its row turns green', async () => {
  await app.ui(`document.querySelector('.nav[data-page=link]').click()`);
  await until('the rows', () => app.ui(`document.querySelectorAll('.link-row').length > 30`));
  assert.equal(await seen('lfmall'), 'tag off 연동 안 됨');
  await app.ui(`document.getElementById('link-lfmall').closest('.link-row')
    .querySelector('[data-part=open]').click()`);
  await logIn('lfmall');
  await until('the green row', async () => (await seen('lfmall')) === 'tag ok 연동됨');
});

test('whoever was logged out at a market sees it as soon as he looks at his logins', async () => {
  const markets = ['kream', 'poizon'] as const;
  await api('linkLogin', [...markets]);
  for (const id of markets) await logIn(id);
  for (const id of markets) practice.site(id).face = 'signed-out';
  // Three minutes go by and both rows still say linked, so it is the visit to the page of logins,
  // and not time, that brings the loss to light below.
  await clock.advance(180_000);
  assert.deepEqual(await Promise.all(markets.map(isLinked)), [true, true]);
  for (const page of ['home', 'link'])
    await app.ui(`document.querySelector('.nav[data-page=${page}]').click()`);
  for (const id of markets) {
    await soon(`the row of ${id}`, async () => (await seen(id)) === 'tag bad 연동 안 됨');
  }
});

test('a login that has run out is noticed, and renewed with the saved account', async () => {
  // Another name than the one `logIn` types. The last form sent must carry it, which proves that
  // the saved account was used.
  await api('linkAccount', 'lfmall', { user: 'minsu', pw: DEMO.password, saveId: true, savePw: true });
  practice.site('lfmall').face = 'signed-out';
  await soon('word of the lost login', () => app.events('onExpired').includes('LF몰'), LONG);
  await soon('the new login', () => app.events('onAuto').some(({ result }) => result === 'ok'));
  assert.equal(await isLinked('lfmall'), true);
  const sent = asked('www.lfmall.co.kr').filter(({ method }) => method === 'POST');
  assert.match(String(sent.at(-1)!.body), /minsu/);
});

test('a mall whose front page is missing has logged nobody out, whatever stands around the error', async () => {
  const frame = '<nav><a href="/app/login">로그인</a></nav><h1>페이지를 찾을 수 없습니다</h1>';
  const mall = practice.site('lfmall');
  // Earlier tests have already caused such events, so the number is compared before and after.
  const lost = app.events('onExpired').length;
  practice.requests.length = 0;
  mall.serve('/', { status: 404, body: frame });
  // Three looks of two loads make six requests. The seventh shows that the third look is over.
  await soon('three looks, of two loads each', () => asked('www.lfmall.co.kr').length > 6, LONG);
  mall.serve('/', { times: 0 });
  assert.deepEqual([await isLinked('lfmall'), app.events('onExpired').length], [true, lost]);
  // The front page that was there before may still ask for its products: `/?page=1`.
  const elsewhere = asked('www.lfmall.co.kr').filter(({ path }) => path.split('?')[0] !== '/');
  assert.deepEqual(elsewhere, [], 'no login is tried');
});

test('a mall that shuts its visitors out is left alone for half an hour', async () => {
  practice.site('lfmall').face = 'blocked';
  await soon('the rest', async () => (await rowOf('lfmall')).blockedUntil > 0, LONG);
  assert.equal(await seen('lfmall'), 'tag warn 접속 제한');
  practice.site('lfmall').face = 'normal';
  // Each event holds a list of rows. Only the lists that came after this point are joined and
  // searched for a look at this mall.
  const before = app.events('onLinks').length;
  // The rest began a little before the wait above noticed it, so 28 minutes surely lie within the
  // 30.
  await clock.advance(28 * 60_000);
  const looks = app.events('onLinks').slice(before).flat();
  assert.deepEqual(
    looks.filter(({ id, checking }) => id === 'lfmall' && checking),
    [],
  );
  await soon('a look after the rest', () => isLinked('lfmall'), LONG);
});

test('one press logs in wherever an account is saved, and opens a window for each of the others', async () => {
  await api('linkAccount', 'lotteon', { user: 'minsu', pw: DEMO.password, saveId: true, savePw: true });
  // Left running, so that a second press meets the first and is turned down.
  const fixing = api('linkFixAll');
  assert.equal((await api('linkFixAll')).ok, false);
  await soon('the login', () => isLinked('lotteon'));
  const { text, opened } = await fixing;
  // The one is `lotteon`, whose account was saved above. The text comes while the windows are
  // still waiting, and the last progress event repeats it.
  assert.equal(text, '1곳을 다시 연결했어요. 28곳은 차례로 열리는 창에서 직접 로그인해 주세요.');
  assert.equal(opened, 28);
  assert.deepEqual(app.events('onLinkProgress').at(-1), { step: 'end', text });

  // Closing one window without a login lets the next in the queue open.
  for (const id of ['kream', 'poizon']) {
    await soon(`the window of ${id}`, async () => (await rowOf(id)).busy);
    await app.closeLoginWindow();
  }
  await soon('the third window', async () => (await rowOf('musinsa')).busy);
  // An empty list clears the queue. It has to come before the window closes, or the closing would
  // open a fourth one.
  await api('linkLogin', []);
  await app.closeLoginWindow();
  await soon('the end of it', async () => !(await api('links')).some(({ busy }) => busy));
});

test('a mall that has logged the user out shows itself to him as to a member soon after he opens it', async () => {
  practice.site('lotteon').face = 'signed-out';
  // Without this the saved account would renew the login, and the row would not stay expired.
  await api('linkAccount', 'lotteon', { auto: false });
  await soon('the lost login', async () => (await rowOf('lotteon')).expired, LONG);
  // Soon after a login the program does not try another one unasked.
  await clock.advance(600_000);
  practice.requests.length = 0;
  // The answer is wrapped in an object so that it can't be mistaken for the `null` that wins the
  // race while the orders are still pending.
  const orders = api('erpOrders', 'lotteon', false).then(answer => ({ answer }));
  const { answer } = await soon('word of the orders', () => Promise.race([orders, Promise.resolve(null)]));
  assert.equal('login' in answer && answer.login, true);
  assert.deepEqual(
    asked('www.lotteon.com').filter(({ method }) => method === 'POST'),
    [],
    'whoever wants to log in himself is not logged in',
  );
  await api('linkAccount', 'lotteon', { auto: true });
  await app.site(`location.href = 'https://www.lotteon.com/'`);
  // The link to log out is what a member sees. A script that fails because the page is just
  // changing counts as not yet.
  await soon('his page', () => app.site(`/로그아웃/.test(document.body?.innerText)`).catch(() => false));
});

test('nobody logs in, or loads the page anew, over the hands of a user who is typing there', async () => {
  const LOGIN = 'https://www.lotteon.com/p/member/login/common';
  // Counts from the last time the requests were emptied, so the second half of the test still
  // includes the first.
  const sent = () => asked('www.lotteon.com').filter(({ method }) => method === 'POST').length;
  let letters = 0;
  /** As a hand does, key by key. */
  const type = async () => {
    // Counted here and compared with the length of the field later: a page loaded anew would have
    // an empty field and fall behind.
    letters++;
    await app.site(
      `document.querySelector('main input').focus(); document.execCommand('insertText', false, 'm')`,
    );
    // Half a second of the program's time for each key, so fifty letters keep the user busy for
    // about 25 seconds.
    await clock.advance(500);
  };
  const typed = () => app.site<number>(`document.querySelector('main input').value.length`);
  const open = async (url: string) => {
    await api('go', url);
    await until(url, () => app.site(`location.href === '${url}' && document.readyState === 'complete'`));
  };
  practice.site('lotteon').face = 'signed-out';
  await api('linkAccount', 'lotteon', { auto: false });
  await soon('the lost login', async () => (await rowOf('lotteon')).expired, LONG);
  await clock.advance(600_000);
  practice.requests.length = 0;

  await open(LOGIN);
  await type();
  // Switched on only after the first letter, so that the program finds a user who is already
  // typing.
  await api('linkAccount', 'lotteon', { auto: true });
  const orders = api('erpOrders', 'lotteon', false).then(answer => ({ answer }));
  while (letters < 50) await type();
  const { answer } = await soon('word of the orders', () => Promise.race([orders, Promise.resolve(null)]));
  assert.equal('login' in answer && answer.login, true);
  assert.deepEqual([await typed(), sent()], [letters, 0]);

  // As where all pages are shown in one document.
  await app.site(`document.querySelector('main').remove(); history.pushState(null, '', '/')`);
  await soon('a login in the background', async () => (await rowOf('lotteon')).auto === 'trying');
  await open(LOGIN);
  // The page opened anew has an empty field, so the count starts again with it.
  letters = 0;
  // Goes on typing until the login in the background is through, and for at least 20 letters.
  while (letters < 20 || !(await isLinked('lotteon'))) await type();
  // Twenty letters more, ten seconds, in which a late reload after the login would show. `end` is
  // fixed at the start: from 23 letters it goes to 43.
  for (const end = letters + 20; letters < end; ) await type();
  // The one form sent is that of the background login, and the letters are all still there.
  assert.deepEqual([await typed(), sent()], [letters, 1]);
});

test('unlinking a mall logs the user out there and nowhere else', async () => {
  await api('linkLogin', ['hmall', 'st11']);
  await logIn('hmall');
  await logIn('st11');
  assert.equal((await api('linkUnlink', 'lfmall')).ok, true);
  const { state, expired, saved } = await rowOf('lfmall');
  assert.deepEqual([state, expired, saved], ['unlinked', false, false]);

  for (const [host, isMember] of [
    ['www.lfmall.co.kr', false],
    ['www.hmall.com', true],
  ] as const) {
    // Emptied before the visit, so that the first request to the host is the one this visit makes.
    practice.requests.length = 0;
    await app.site(`location.href = 'https://${host}/'`);
    const visit = await until(host, () => asked(host)[0]);
    assert.equal(Boolean(visit.headers.cookie), isMember, host);
  }
});

test('no login window comes after whoever has logged out of the program', async () => {
  await api('linkLogin', ['lfmall', 'gmarket', 'auction']);
  await soon('the first window', async () => (await rowOf('lfmall')).busy);
  // Logs out while one window is open and two malls wait. Closing the window afterwards would
  // otherwise be the moment for the next to open.
  await api('logout');
  await app.closeLoginWindow();
  await clock.advance(5000);
  assert.deepEqual(
    (await api('links')).filter(({ busy, queued }) => busy || queued),
    [],
  );
});
