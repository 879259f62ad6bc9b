/*
 * Drives the bridge over real HTTP on a free port, from the first start through pairing, polling
 * and answering to revoking and a taken port. The tests share one bridge and one token, so their
 * order matters. Pairing fills `token`, `mine` puts it into later requests, and revoking ends it
 * until the next test pairs anew. Reads begin on the program's side with `bridge.read`, travel to
 * the helper as the answer to a poll, and settle once a result with the same id is posted.
 */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { createServer } from 'node:net';
import { after, test } from 'node:test';
import { HELPER_PATHS, PAIR_HEADER, TOKEN_HEADER } from '../../app/contract/helper.ts';
import { advance } from '../../app/src/core/clock.ts';
import { hearShell } from '../../app/src/core/requests.ts';
import { until } from '../app.ts';
import { jw, win } from '../bridge.ts';
import { content, dir, names, secrets } from '../core/data-folder.ts';
import { freePort } from '../free-port.ts';
import { EXTENSION, say } from './browser-helper.ts';

/**
 * The port has to be in the environment before the bridge is loaded. Static imports would run
 * ahead of this assignment, so both modules are imported dynamically.
 */
const port = await freePort();
process.env.JW_SSG_BRIDGE_PORT = String(port);
const bridge = await import('../../app/src/remote/helper-bridge.ts');
const { init: initHelper } = await import('../../app/src/remote/helper-requests.ts');
after(bridge.stop);

const SSG = 'https://www.ssg.com/item/itemView.ssg?itemId=1000012345678';
const OTHER = `chrome-extension://${'b'.repeat(32)}`;
const { pair, ping, next, result } = HELPER_PATHS;

const pairAs = (headers: Record<string, string>) => say(port, 'POST', pair, headers);
let token = '';
/**
 * Reads `token` anew at each call, so requests follow a fresh pairing. What is in `more` comes
 * last and can replace the origin.
 */
const mine = (more: Record<string, string> = {}) => ({ origin: EXTENSION, [TOKEN_HEADER]: token, ...more });
const isThere = () => say(port, 'GET', ping, mine());
const told = ({ status, body }: { status: number; body: { error?: string } }) => [status, body.error];

test('nothing is read while nobody is there to read it', async () => {
  assert.deepEqual(await bridge.read(SSG), { ok: false, error: 'NOT_STARTED' });
  bridge.start();
  // A refused connection becomes null and is tried again, because the port need not be open yet
  // when `start` returns. Any status ends the wait, as no helper has paired so far.
  await until('the bridge', () => isThere().catch(() => null));
  assert.deepEqual(await bridge.read(SSG), { ok: false, error: 'NOT_CONNECTED' });
});

test('a page that reaches this computer under another name gets no answer', async () => {
  assert.deepEqual(told(await pairAs({ host: `evil.example:${port}` })), [403, 'not_here']);
  const { status, headers } = await say(port, 'OPTIONS', next, { origin: EXTENSION });
  assert.deepEqual(
    [status, headers['access-control-allow-origin'], headers.vary],
    [204, EXTENSION, 'Origin'],
  );
  // Without this header the browser keeps the answer from the page's script.
  const page = await say(port, 'OPTIONS', next, { origin: 'https://evil.example' });
  assert.equal(page.headers['access-control-allow-origin'], undefined);
});

test('one helper gets the token, while the user lets it in', async t => {
  assert.deepEqual(told(await pairAs({ origin: EXTENSION })), [403, 'pairing_closed']);
  bridge.openPairing();
  // Refusals while pairing is open read the same as when it is closed, and they don't use up the
  // opening: the extension still gets its token afterwards.
  assert.deepEqual(told(await pairAs({})), [403, 'pairing_closed']);
  for (const origin of ['https://evil.example', 'null']) {
    assert.deepEqual(told(await pairAs({ origin, [PAIR_HEADER]: '1' })), [403, 'pairing_closed']);
  }
  const { body } = await pairAs({ origin: EXTENSION });
  assert.match(body.token, /^[0-9a-f]{48}$/);
  assert.equal(body.port, port);
  token = body.token;
  // A successful pairing closes the opening behind it, even for the same extension.
  assert.deepEqual(told(await pairAs({ origin: EXTENSION })), [403, 'pairing_closed']);

  // A wrong token gives 401, while the right token from another extension gives 403.
  assert.equal((await say(port, 'GET', ping, { [TOKEN_HEADER]: token.replace(/./g, '0') })).status, 401);
  assert.equal((await say(port, 'GET', ping, mine({ origin: OTHER }))).status, 403);
  assert.equal((await isThere()).status, 200);
  const { now } = Date;
  // Sets the wall clock back by a day, which must not make the helper look gone. The real function
  // is saved first, or the mock would call itself.
  t.mock.method(Date, 'now', () => now() - 86_400_000);
  assert.ok(bridge.connected());
});

test('the helper stays paired over a restart, and another one may take its place once it is gone', async () => {
  assert.ok(!content('helper-bridge.bin').includes(token), 'the token lies open on the disk');
  bridge.stop();
  bridge.start();
  await until('the bridge', () => isThere().catch(() => null));
  // The wait above is content with a 401 too, so the status is checked apart.
  assert.equal((await isThere()).status, 200);

  bridge.openPairing();
  // An open pairing is not enough while the present helper has been heard from recently. After 46
  // seconds of silence its place is free.
  assert.deepEqual(told(await pairAs({ origin: OTHER })), [403, 'other_extension']);
  await advance(46_000);
  assert.deepEqual(await bridge.read(SSG), { ok: false, error: 'NOT_CONNECTED' });
  bridge.openPairing();
  // The token outlasts the change of helper. The second pairing gives the place back to EXTENSION,
  // whose origin `mine` sends in the tests below.
  assert.equal((await pairAs({ origin: OTHER })).body.token, token);
  bridge.openPairing();
  assert.equal((await pairAs({ origin: EXTENSION })).body.token, token);
});

const poll = () => say(port, 'GET', next, mine());
const answer = (body: string | object) =>
  say(port, 'POST', result, mine(), typeof body === 'string' ? body : JSON.stringify(body));

test('pages are read in their order, each answered once', async () => {
  // A sign of life from the helper, without which the reads would end in NOT_CONNECTED after the
  // silence above.
  await isThere();
  // In turn: an item id that is no number, a host that merely begins like the mall's, plain http,
  // and a page that shows no item.
  for (const url of [
    'https://www.ssg.com/item/itemView.ssg?itemId=x',
    'https://www.ssg.com.evil.example/item/itemView.ssg?itemId=1',
    'http://www.ssg.com/item/itemView.ssg?itemId=1',
    'https://www.ssg.com/my/orders',
  ]) {
    assert.deepEqual(await bridge.read(url), { ok: false, error: 'URL_NOT_ALLOWED' });
  }
  const [first, second] = [bridge.read(SSG), bridge.read(`${SSG}&siteNo=6001`)];
  const jobs = [await poll(), await poll()].map(({ body }) => body);
  assert.deepEqual(
    jobs.map(({ url }) => url),
    [SSG, `${SSG}&siteNo=6001`],
  );
  // None of these three refusals settles a job: the first one still takes its proper answer below.
  assert.equal((await answer('{')).body.error, 'bad_json');
  assert.equal((await answer({ id: 'j0', ok: true })).status, 404);
  const tooLarge = await answer({ id: jobs[0].id, ok: true, data: 'x'.repeat(2 * 1024 * 1024) });
  assert.equal(tooLarge.status, 413);

  // The second job is answered first, so answers are matched by id and not by order.
  await answer({ id: jobs[1].id, ok: false, error: 'no such page' });
  assert.deepEqual(await second, { ok: false, error: 'no such page', data: null });
  await answer({ id: jobs[0].id, ok: true, data: { title: '운동화' } });
  assert.deepEqual(await first, { ok: true, data: { title: '운동화' } });
  assert.equal((await answer({ id: jobs[0].id, ok: true })).status, 404);
});

test('a helper that waits gets a page at once, and hears when it is no longer wanted', async () => {
  const waiting = poll();
  await until('a question', () => bridge.status().lastSeenAgoSec === 0);
  // The poll travels in real time. Were the clock moved before the bridge holds it, the 20 seconds
  // would pass without counting for it.
  await new Promise(done => setTimeout(done, 50));
  await advance(20_000);
  assert.equal((await waiting).status, 204);

  const held = poll();
  await new Promise(done => setTimeout(done, 50));
  const late = bridge.read(SSG, { timeoutMs: 30_000 });
  const { id } = (await held).body;
  await advance(30_000);
  assert.deepEqual(await late, { ok: false, error: 'TIMEOUT' });
  // The read has given up, so its id is spent and a late result finds no job.
  assert.equal((await answer({ id, ok: true })).status, 404);

  const last = poll();
  await new Promise(done => setTimeout(done, 50));
  // Revoking also ends a poll that is being held, so the helper hears of it at once.
  bridge.revoke();
  assert.equal((await last).status, 401);
  assert.equal((await isThere()).status, 401);
  assert.ok(!bridge.connected());
});

test('where the system can encrypt nothing, the token is kept in memory alone', async () => {
  secrets.available = false;
  bridge.openPairing(true);
  // The old token was revoked, so the shared one is replaced.
  token = (await pairAs({ origin: EXTENSION })).body.token;
  assert.equal((await isThere()).status, 200);
  assert.deepEqual(names('helper-bridge'), []);
});

test('a port that another program has is taken once it is free, at the latest when the user connects', async () => {
  // Takes the port as another program would, and gives back the function that frees it.
  const listen = async () => {
    const other = createServer().listen(port, '127.0.0.1');
    await once(other, 'listening');
    return () => new Promise(done => other.close(done));
  };
  bridge.stop();
  let leave = await listen();
  const app = { dataDir: dir, headless: true, taskbar: { putAway: () => {} } };
  initHelper({ openExternal: async () => true }, { chrome: null, app });
  await advance(2000);
  await until('the refusal', () => !bridge.status().listening);
  await leave();
  // Nobody calls `start` here: the bridge tries the port again by itself within a minute.
  await advance(60_000);
  await until('the bridge', () => isThere().catch(() => null));

  bridge.stop();
  leave = await listen();
  bridge.start();
  await until('the refusal', () => !bridge.status().listening);
  await leave();
  hearShell(win);
  // The clock isn't moved this time, so it is the user's wish to connect that brings the new try.
  assert.ok((await jw.helperConnect()).ok);
  await until('the bridge', () => isThere().catch(() => null));
});
