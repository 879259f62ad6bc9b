/*
 * Checks the client's dealings with the server: repeated requests, token renewal, the end of a
 * session, late answers, and what is kept on disk. The local test server replies from the answers
 * table and notes what arrives in asked, which counts sums up by path. Time moves through advance
 * or through, so long waits and expired tokens can be tested. Both tables and the client's session
 * are shared, so each test starts with standard answers, no session and an empty record.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { CODES, PATHS } from '../../app/contract/server.ts';
import { advance, now } from '../../app/src/core/clock.ts';
import * as client from '../../app/src/core/server-client.ts';
import { content, dir, names, put } from './data-folder.ts';
import {
  answers,
  asked,
  base,
  counts,
  held,
  listen,
  port,
  Refusal,
  refuse,
  silence,
  stopListening,
  through,
  tokenReply,
} from './maker-server.ts';

const DATA = '/v1/data';
const ME = 'me@example.com';
const logIn = (email = ME) => client.login(email, 'password', false);

beforeEach(async () => {
  client.init({ base, version: '1.2.3' });
  answers[PATHS.login] = ({ body }) => tokenReply(body.email);
  answers[PATHS.refresh] = () => tokenReply();
  answers[PATHS.logout] = () => ({});
  answers[DATA] = ({ token }) => ({ token });
  // The answers are set before this because a logout may ask the server, and the record is emptied
  // after it for the same reason.
  await client.logout();
  asked.length = 0;
});

test('requests are sent again only where that can not do anything twice', async () => {
  // Only a GET that meets a 503 or silence is tried four times. A POST may already have taken
  // effect when its answer is lost, so it is sent once. The message is the server's own where
  // there is one, then its code, and for an unreadable answer a general text.
  const cases: ['GET' | 'POST', unknown, times: number, status: number, message: string][] = [
    ['GET', refuse(503, 'AWAY', '점검 중'), 4, 503, '점검 중'],
    ['GET', silence, 4, 0, '서버에 연결할 수 없어요. 잠시 후 다시 시도해 주세요.'],
    ['GET', refuse(500, 'BROKEN'), 1, 500, 'BROKEN'],
    ['GET', new Refusal(429, { detail: { code: 'SLOW', message: '천천히' } }), 1, 429, '천천히'],
    ['POST', new Refusal(502, '<html>'), 1, 502, '서버에 문제가 생겼어요. 잠시 후 다시 시도해 주세요.'],
    ['POST', silence, 1, 0, '서버에 연결할 수 없어요. 잠시 후 다시 시도해 주세요.'],
  ];
  await logIn();
  for (const [method, answer, times, status, message] of cases) {
    asked.length = 0;
    answers[DATA] = () => answer;
    const begun = now();
    await assert.rejects(through(client.authed(method, DATA, method === 'POST' ? {} : undefined)), {
      name: 'ServerError',
      status,
      message,
    });
    assert.equal(asked.length, times, message);
    // Works in both directions: four tries must be spread over at least 21 seconds, and a single
    // try must take less.
    assert.equal(now() - begun >= 21_000, times === 4, message);
  }
});

test('whoever stands waiting hears at once that the server is away, also when his token has run out', async () => {
  await logIn();
  for (const path of [DATA, PATHS.refresh]) {
    // A thousand seconds is past the life of the standard token, so the renewal is the request
    // that meets silence, and the data is not asked for at all.
    if (path === PATHS.refresh) await advance(1_000_000);
    asked.length = 0;
    answers[path] = () => silence;
    const begun = now();
    await assert.rejects(through(client.authedOnce('GET', DATA)), { status: 0 });
    assert.deepEqual([asked.length, now() - begun < 3000], [1, true], path);
  }
});

test('a request whose connection was never made is sent when the server is back', async () => {
  await stopListening();
  assert.equal(await client.health(), null);
  // A login is a POST, yet it may wait and try again here: without a connection the server cannot
  // have acted on it. Only the one that got through is recorded.
  const login = logIn();
  await advance(1000);
  await listen(port);
  assert.equal((await through(login)).email, ME);
  assert.equal(asked.length, 1);
});

test('an answer that does not come in time counts as none', async () => {
  await logIn();
  const late = held(() => ({}));
  answers[DATA] = late.answer;
  const call = assert.rejects(client.authed('POST', DATA, {}), { status: 0 });
  // The clock may move only once the request has arrived; otherwise the ten seconds could pass
  // before the waiting has begun.
  await late.asked;
  await advance(10_000);
  await call;
  late.release();
});

test('one renewal serves all who need it', async () => {
  // Pairs of the lifetime that the server states and the seconds for which the token is used. 3600
  // gives 3570, thirty seconds short of the end; a missing lifetime gives 870. A lifetime of 20
  // still gives 30, so a tiny value does not cause a renewal at every request.
  for (const [lifetime, good] of [
    [20, 30],
    [undefined, 870],
    [3600, 3570],
  ]) {
    answers[PATHS.login] = ({ body }) => ({ ...tokenReply(body.email), expires_in: lifetime });
    await logIn();
    asked.length = 0;
    await advance(good! * 1000 - 1000);
    await client.authed('GET', DATA);
    assert.deepEqual(counts(), { [DATA]: 1 }, `lifetime ${lifetime}`);
    // One second before the limit plus 1.1 seconds is a tenth of a second past it.
    await advance(1100);
    // Both calls find the token too old at the same moment. They must wait for one renewal and go
    // out with the same new token.
    const [one, other] = await Promise.all([client.authed('GET', DATA), client.authed('POST', DATA, {})]);
    assert.deepEqual(one, other);
    assert.deepEqual(counts(), { [DATA]: 3, [PATHS.refresh]: 1 }, `lifetime ${lifetime}`);
  }
});

test('a renewal whose answer is lost is asked for again, and ends nothing', async () => {
  await logIn();
  await advance(1000_000);
  const lost: unknown[] = [silence, silence];
  // Two silences, then a good answer from the third request on.
  answers[PATHS.refresh] = () => lost.shift() ?? tokenReply();
  asked.length = 0;
  await through(Promise.all([client.authed('GET', DATA), client.authed('POST', DATA, {})]));
  assert.deepEqual(counts(), { [PATHS.refresh]: 3, [DATA]: 2 });
  // The three tries must carry the same refresh token, since a lost answer has not given the
  // client a new one.
  assert.equal(new Set(asked.slice(0, 3).map(({ body }) => body.refresh_token)).size, 1);

  await advance(1000_000);
  answers[PATHS.refresh] = () => silence;
  await assert.rejects(through(client.authed('GET', DATA)), { status: 0 });
  // Silence is no verdict on the session, so it stays and the next renewal can succeed.
  assert.equal(client.publicState().loggedIn, true);
  answers[PATHS.refresh] = () => tokenReply();
  await client.authed('GET', DATA);
});

test('an odd answer about the user harms nothing', async () => {
  const odd = [{ version: { toString: 1 } }, { version: 7, needs_consent: 'yes' }, 'terms', [1]];
  // Terms of the wrong shape become null or an empty version, and an unusable user leaves the
  // known address as it was.
  for (const terms of odd) {
    answers[PATHS.login] = ({ body }) => ({ ...tokenReply(), user: { email: body.email, terms } });
    const { email, terms: known } = await logIn();
    assert.equal(email, ME);
    assert.ok(known === null || known.version === '');
    for (const user of [null, 'me', { user: { email: [] } }, { email: 7 }]) {
      answers[PATHS.me] = () => user;
      assert.equal((await client.checkSession()).email, ME);
    }
  }
});

test('a refused token is renewed once, however late its refusal comes', async () => {
  await logIn();
  const { token: old } = await client.authed<{ token: string }>('GET', DATA);
  const late = held(() => refuse(401, 'EXPIRED'));
  // A new token is accepted at once. The old one is refused, immediately for the GET and only on
  // release for the slow POST.
  answers[DATA] = one => {
    if (one.token !== old) return {};
    return one.body.slow ? late.answer(one) : refuse(401, 'EXPIRED');
  };
  const slow = client.authed('POST', DATA, { slow: true });
  await late.asked;
  await client.authed('GET', DATA);
  // By now the GET has renewed the token. The late refusal concerns the old one, so the POST must
  // be repeated with the new token and not cause a second renewal.
  late.release();
  await slow;
  assert.equal(counts()[PATHS.refresh], 1);

  asked.length = 0;
  answers[DATA] = () => refuse(401, 'STILL_NOT');
  await assert.rejects(client.authed('GET', DATA), { code: 'STILL_NOT' });
  // If the new token is refused as well, the error is passed on after one repetition. That
  // prevents an endless circle and does not end the session.
  assert.deepEqual(counts(), { [DATA]: 2, [PATHS.refresh]: 1 });
  assert.equal(client.publicState().loggedIn, true);
});

test('only the server ends a session, and says why', async () => {
  const cases: [where: string, answer: Refusal, loggedIn: boolean, notice: string | null][] = [
    [DATA, refuse(401, CODES.sessionRevoked), false, 'revoked'],
    [PATHS.refresh, refuse(401, CODES.sessionRevoked), false, 'revoked'],
    [PATHS.refresh, refuse(401, 'TOO_OLD'), false, 'ended'],
    [PATHS.refresh, refuse(500, 'BROKEN'), true, null],
  ];
  for (const [where, answer, loggedIn, notice] of cases) {
    answers[PATHS.refresh] = () => tokenReply();
    // The data is refused by default, so that the cases for the renewal path get as far as
    // renewing.
    answers[DATA] = () => refuse(401, 'EXPIRED');
    assert.equal((await logIn()).notice, null);
    answers[where] = () => answer;
    asked.length = 0;
    await assert.rejects(client.authed('GET', DATA), { status: answer.status });
    // One data request shows that nothing is repeated when the renewal fails or the session is
    // revoked.
    assert.equal(asked.filter(({ path }) => path === DATA).length, 1);
    const state = client.publicState();
    assert.deepEqual([state.loggedIn, state.notice], [loggedIn, notice], `${where} ${answer.status}`);
  }
  await client.logout();
  asked.length = 0;
  await assert.rejects(client.authed('GET', DATA), { status: 401, code: CODES.noSession });
  // Without a session the client refuses by itself, with a 401 of its own, and sends nothing.
  assert.equal(asked.length, 0);
});

test('a late answer neither revives a session nor mixes two accounts', async () => {
  const lateLogin = held(({ body }) => tokenReply(body.email));
  answers[PATHS.login] = lateLogin.answer;
  // The expectation is attached before the answer is released, so the rejection finds someone
  // waiting for it.
  const overtaken = assert.rejects(logIn(), { code: 'OVERTAKEN' });
  await lateLogin.asked;
  await client.logout();
  lateLogin.release();
  await overtaken;
  assert.equal(client.publicState().loggedIn, false, 'a login after a logout');

  answers[PATHS.login] = ({ body }) => tokenReply(body.email);
  await logIn();
  await advance(1000_000);
  const lateRenewal = held(() => tokenReply());
  const lateUser = held(() => ({ user: { email: ME } }));
  const lateEnd = held(() => refuse(401, CODES.sessionRevoked));
  answers[PATHS.refresh] = lateRenewal.answer;
  const renewed = assert.rejects(client.authed('GET', DATA), { code: CODES.noSession });
  await lateRenewal.asked;
  // The second account logs in while the renewal for the first is still under way. When that
  // renewal arrives, its token must not replace the newer one.
  await logIn('other@example.com');
  const { token } = await client.authed<{ token: string }>('GET', DATA);
  lateRenewal.release();
  await renewed;
  assert.deepEqual(await client.authed('GET', DATA), { token }, 'a renewal for the last account');

  answers[PATHS.me] = lateUser.answer;
  answers[DATA] = lateEnd.answer;
  const checked = client.checkSession();
  const ended = assert.rejects(client.authed('GET', DATA), { code: CODES.sessionRevoked });
  await Promise.all([lateUser.asked, lateEnd.asked]);
  // An answer about the user and a revocation are both still out for the previous account. Neither
  // may change the address of the third or end its session.
  await logIn('third@example.com');
  lateUser.release();
  lateEnd.release();
  await Promise.all([checked, ended]);
  assert.equal(client.publicState().email, 'third@example.com');
});

test('the refresh token is kept on disk only when that is asked for, and brings the session back', async () => {
  answers[PATHS.me] = () => ({ email: ME, terms: { needs_consent: 'true', version: 'v'.repeat(50) } });
  await logIn();
  assert.deepEqual(names('auth.bin'), []);
  await client.login(ME, 'password', true);
  // The word must not be readable in the stored file.
  assert.ok(!content('auth.bin').includes('refresh'));
  const { terms, email } = await client.tryRestore();
  // The text 'true' does not count as consent being needed, and the version is cut from 50 to 40
  // characters.
  assert.deepEqual({ terms, email }, { email: ME, terms: { needs_consent: false, version: 'v'.repeat(40) } });
  client.forgetSaved();
  assert.deepEqual(names('auth.bin'), []);
});

test('an installation keeps its sound device id and replaces any other', async () => {
  const sent = async () => {
    await logIn();
    // The login is the last request made, and its body carries the id.
    return asked.at(-1)!.body.device_id;
  };
  const first = await sent();
  assert.match(first, /^[A-Za-z0-9_-]{16,64}$/);
  assert.equal(await sent(), first);
  // One character too few, a sign outside the allowed set, and a number instead of a text.
  for (const id of ['a'.repeat(15), `${'a'.repeat(20)}!`, 7]) {
    put('device.json', JSON.stringify({ id }));
    assert.match(await sent(), /^[A-Za-z0-9_-]{32}$/);
  }
});

test('the server address comes from the settings when it is safe to use', () => {
  const cases: [config: string, env: string, expected: string | null][] = [
    ['{"serverUrl":"https://a.example//"}', 'https://b.example', 'https://a.example'],
    ['{"serverUrl":"http://a.example"}', 'https://b.example/', 'https://b.example'],
    ['{"serverUrl":', 'http://127.0.0.1:8080/', 'http://127.0.0.1:8080'],
    ['{}', 'http://127.0.0.1.example', null],
    ['[]', 'a.example', null],
    ['{"serverUrl":5}', '', null],
  ];
  for (const [config, env, expected] of cases) {
    put('app-config.json', config);
    process.env.JW_SERVER_URL = env;
    assert.equal(client.configuredServer(dir), expected, `${config} ${env}`);
  }
});
