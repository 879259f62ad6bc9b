/*
 * Runs the shell against a local handler and checks what a partition does with cookies, request
 * rules, fetches, downloads, storage and flushing to disk. Most tests share one shell and take a
 * new partition from it, so that cookies and storage of one test do not reach the next. The
 * handler notes requests for hosts ending in example.kr in the shared list asked, then answers by
 * path. The last test starts two shells of its own, because it kills the first.
 */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { cpSync } from 'node:fs';
import type { IncomingMessage } from 'node:http';
import { test } from 'node:test';
import type { HookedRequest } from '../../shell/types.ts';
import { until } from '../app.ts';
import { newDataDir, startShell } from './shell.ts';

const MALL = 'https://www.mall.example.kr';
const API = 'https://api.elsewhere.example.kr';
/**
 * Holds each byte value from 0 to 255 once. Bytes from 128 up in this order are not valid UTF-8,
 * so a body that was turned into text on its way would no longer equal it.
 */
const picture = Buffer.from(Array.from({ length: 256 }, (_, i) => i));
const asked: { address: string; method?: string; headers: IncomingMessage['headers']; body: string }[] = [];

const shell = await startShell(async (request, response) => {
  const chunks: Buffer[] = [];
  request.on('data', chunk => chunks.push(chunk));
  // The body has to be read to its end before the request is noted, or a POST would be listed with
  // part of its text.
  await once(request, 'end');
  const { method, headers } = request;
  // The browser asks for icons, and its maker for updates.
  const ownWish = request.url === '/favicon.ico' || !request.headers.host!.endsWith('example.kr');
  if (ownWish) return response.writeHead(404).end();
  asked.push({
    address: headers.host! + request.url,
    method,
    headers,
    body: Buffer.concat(chunks).toString(),
  });
  // No return here: the login goes on to the common HTML answer below and merely carries two
  // cookies more.
  if (request.url === '/login')
    response.setHeader('set-cookie', ['login=1; HttpOnly; Secure; SameSite=Strict', 'seen=1; Max-Age=9000']);
  if (request.url === '/bought') return response.writeHead(303, { location: `${API}/orders` }).end();
  if (request.url === '/moved') return response.writeHead(301, { location: `${API}/picture` }).end();
  if (request.url === '/gone') return response.writeHead(404).end('gone');
  if (request.url === '/picture') return response.writeHead(203, { 'x-size': '256' }).end(picture);
  if (request.url === '/huge') return response.end(Buffer.alloc(11 * 1024 * 1024));
  response.setHeader('content-type', 'text/html');
  response.end('<title>mall</title>');
});

let last = 0;
/**
 * The counter gives each call a name of its own, test1, then test2, so no test finds the cookies
 * of another.
 */
const newPartition = () => shell.app.partition(`persist:test${++last}`);
const viewIn = (partition: { name: string }) => shell.app.window.addView({ partition: partition.name });

test('cookies are found, kept as they were and removed by where they go', async () => {
  const shop = newPartition();
  const other = newPartition();
  const expires = Math.floor(Date.now() / 1000) + 86_400;
  const partitionKey = { topLevelSite: 'https://example.kr', hasCrossSiteAncestor: true };
  for (const cookie of [
    { name: 'id', value: 'host', url: `${MALL}/`, secure: true, httpOnly: true, sameSite: 'Strict' },
    { name: 'id', value: 'all', domain: '.example.kr', path: '/', secure: true, expires },
    { name: 'id', value: 'deep', domain: '.example.kr', path: '/my' },
    { name: 'id', value: 'stranger', domain: 'badexample.kr', path: '/' },
    { name: 'id', value: 'framed', url: 'https://framed.kr/', secure: true, sameSite: 'None', partitionKey },
  ] as const) {
    assert.equal(await shop.setCookie(cookie), true);
  }
  assert.equal(await shop.setCookie({ name: 'no;name', value: '1', url: MALL }), false);

  // Sorted by value, so that the checks do not depend on the order in which the cookies come.
  const values = async (filter: object) => (await shop.cookies(filter)).map(cookie => cookie.value).sort();
  assert.deepEqual(await values({ domain: 'example.kr' }), ['all', 'deep', 'host']);
  assert.deepEqual(await values({ url: `${MALL}/my/page` }), ['all', 'deep', 'host']);
  // Each of the three drops out for its own reason: host belongs to another host and is secure,
  // all is secure while the address is http, and deep has the path /my, which /mystery begins with
  // but does not lie under.
  assert.deepEqual(await values({ url: 'http://example.kr/mystery' }), []);
  assert.deepEqual(await other.cookies(), []);

  const all = await shop.cookies();
  // Writing back must keep domain, path, expiry and partition key. A cookie that changed its place
  // on the way would stand beside the old one instead of replacing it, and the list would differ.
  await Promise.all(all.map(cookie => shop.setCookie(cookie)));
  assert.deepEqual(await shop.cookies(), all, 'written back as they were read');

  // Removes whatever cookie named id would be sent to this address, which is host and all. The one
  // called deep stays, since its path /my does not cover the root.
  await shop.removeCookie({ name: 'id', url: `${MALL}/` });
  assert.deepEqual(await values({}), ['deep', 'framed', 'stranger']);
});

test('changes are told once, and an overwrite is no removal', async () => {
  const shop = newPartition();
  const told: string[] = [];
  shop.on('cookies-changed', ({ set, removed }) => {
    // Turns each event into short words, sets first and removals after, so a new cookie reads
    // login=1 and a removed one -seen.
    told.push(...set.map(({ name, value }) => `${name}=${value}`), ...removed.map(({ name }) => `-${name}`));
  });
  await shop.cookies();
  const view = viewIn(shop);
  await view.load(`${MALL}/login`);
  await until('the login cookie', () => told.length === 2);
  await shop.setCookie({ name: 'login', value: '2', url: MALL });
  await shop.removeCookie({ name: 'seen', url: MALL });
  await shop.flush();
  await until('its new value', () => told.length === 4);
  // An overwrite told as a removal and a new cookie would put a -login into this list, and a
  // change told twice would make it longer.
  assert.deepEqual(told, ['login=1', 'seen=1', 'login=2', '-seen']);
});

test('a request waits for its rule, and other pages go on meanwhile', async () => {
  const shop = newPartition();
  const early = viewIn(shop);
  await early.load(`${MALL}/`);
  const seen: HookedRequest[] = [];
  let decide = (_allowed: boolean) => {};
  // Each request that matches gets a new promise and puts its resolver into decide. So decide may
  // be called only after seen has grown; earlier, it would reach a promise that is already
  // settled.
  const off = shop.hook(['*://*.mall.example.kr/paced*'], request => {
    seen.push(request);
    return new Promise(done => (decide = done));
  });
  const late = viewIn(shop);
  // Not awaited, because this load ends only once decide has been called.
  const loading = late.load(`${MALL}/paced`);
  await until('the request', () => seen.length);
  assert.deepEqual([seen[0]!.main, seen[0]!.page], [true, late]);
  // The rule for pictures comes and goes while the other view's request is still held, which shows
  // that the two do not wait for each other.
  const unblock = shop.block(['*.png']);
  await early.load(`${MALL}/free`);
  assert.equal(await early.run(`fetch('/a.png').then(() => 'loaded', () => 'refused')`), 'refused');
  unblock();
  // fetch resolves for any HTTP answer, so loaded means that the request got through, not that a
  // picture exists.
  assert.equal(await early.run(`fetch('/a.png').then(() => 'loaded', () => 'refused')`), 'loaded');
  assert.equal(late.loading, true);
  decide(true);
  await loading;

  const inner = early.run(`fetch('/paced').then(() => 'loaded', () => 'refused')`);
  await until('the second request', () => seen.length === 2);
  // A fetch from within a page is no main request, and it is ascribed to the view that made it.
  assert.deepEqual([seen[1]!.main, seen[1]!.page], [false, early]);
  decide(false);
  assert.equal(await inner, 'refused');
  // The wait below lasts 1600 ms and the limit is 1500, so a limit counted from this call would
  // have run out before the decision. The error that arrives has to be that of the refusal.
  const refused = late.load(`${MALL}/paced`, { timeout: 1500 });
  await until('the third request', () => seen.length === 3);
  // Its time limit counts from the decision.
  await new Promise(done => setTimeout(done, 1600));
  decide(false);
  await assert.rejects(refused, { name: 'LoadError', code: -20 });
  // With the hook taken away nobody decides any more, so the next load would hang if the rule were
  // still in force.
  off();
  await late.load(`${MALL}/paced`);
});

test('requests of the program go out as those of the site would, with its cookies', async () => {
  const shop = newPartition();
  await viewIn(shop).load(`${MALL}/login`);
  // Such a rule is for pages; the program's own requests are not held up.
  shop.block(['*']);
  // Empties the shared list in place, so the login request and those of earlier tests are not
  // counted below.
  asked.length = 0;
  const headers = { Referer: `${MALL}/list`, 'content-type': 'application/json', authorization: 'Bearer 1' };
  const [got, posted] = await Promise.all([
    shop.fetch(`${MALL}/picture#top`),
    shop.fetch(`${MALL}/bought`, { method: 'POST', headers, body: '{"size":"가"}' }),
  ]);
  assert.deepEqual([got.status, got.headers['x-size'], got.body.equals(picture)], [203, '256', true]);
  // A 303 is followed with a GET, so the answer is the page of the other host, and url names the
  // address where the chain ended.
  assert.deepEqual(
    [posted.status, posted.url, posted.body.toString()],
    [200, `${API}/orders`, '<title>mall</title>'],
  );

  const find = (address: string) => asked.find(request => request.address === address)!;
  assert.deepEqual(
    asked.map(({ address }) => address).sort(),
    ['api.elsewhere.example.kr/orders', 'www.mall.example.kr/bought', 'www.mall.example.kr/picture'],
    'nobody is asked for more',
  );
  const post = find('www.mall.example.kr/bought');
  assert.deepEqual([post.method, post.body], ['POST', '{"size":"가"}']);
  // Lays the wanted headers over those that arrived; the two sides are equal only if each wanted
  // one had come with its value. Node gives header names in lower case, so Referer is compared as
  // referer, and the capitalised key is set to undefined on both sides because a strict comparison
  // tells a missing key from an undefined one.
  assert.deepEqual(
    { ...post.headers, ...headers, referer: headers.Referer, Referer: undefined },
    { ...post.headers, Referer: undefined },
  );
  assert.match(post.headers.cookie!, /login=1/);
  // The redirect leads to another host, so neither the authorization given for the first one nor
  // its login cookie may go along.
  const { authorization, cookie } = find('api.elsewhere.example.kr/orders').headers;
  assert.deepEqual([authorization, cookie], [undefined, undefined], 'not for the site that it leads to');
  await assert.rejects(shop.fetch('file:///etc/passwd'), /not a web address/);
});

test('a public file comes without a page of its site', async () => {
  const shop = newPartition();
  // Uses the partition once before counting, so that whatever its first use may open is already
  // part of the number.
  await shop.cookies();
  // Asks the browser itself for its targets, which would also reveal a page opened out of the
  // user's sight.
  const pages = async () =>
    (await shell.app.connection.browser.send<{ targetInfos: unknown[] }>('Target.getTargets')).targetInfos
      .length;
  const before = await pages();
  // Follows the redirect to the other host and accepts the 203 it ends with. The answers 404 and
  // 11 MiB further down both give null instead of an error.
  const file = await shop.download(`${MALL}/moved`);
  assert.deepEqual([file!.headers['x-size'], file!.body.equals(picture)], ['256', true]);
  assert.equal(await shop.download(`${MALL}/gone`), null);
  assert.equal(await pages(), before);
  assert.equal(await shop.download(`${MALL}/huge`), null);
});

test('a site loses its storage, the others keep theirs', async () => {
  const shop = newPartition();
  const view = viewIn(shop);
  // The order matters: the view ends on the second site, so the first check after clearing reads
  // the storage that has to survive.
  for (const site of [MALL, API]) {
    await view.load(`${site}/`);
    await view.run(`localStorage.cart = '1'`);
  }
  // The address has a path, yet the whole site is cleared, as localStorage belongs to an origin
  // and not to a path.
  await shop.clearStorage(`${MALL}/my`);
  assert.equal(await view.run('localStorage.cart'), '1');
  await view.load(`${MALL}/`);
  assert.equal(await view.run(`localStorage.cart ?? 'empty'`), 'empty');
});

test('what was flushed outlives a crash, also when the window was closed before', async () => {
  // The expiry, a day ahead, makes these lasting cookies; without one they would count as session
  // cookies, which need not outlive the browser.
  const lasting = { url: MALL, expires: Date.now() / 1000 + 86_400 };
  const first = await startShell((_, response) => response.end());
  await first.app.partition('persist:shop').setCookie({ ...lasting, name: 'before', value: '1' });
  await first.app.window.close();
  await until('the closed window', () => !first.app.window.alive);
  // The window is gone by now, so setting and flushing have to work without it.
  await first.app.partition('persist:shop').setCookie({ ...lasting, name: 'after', value: '1' });
  await first.app.partition('persist:shop').flush();
  await first.kill();

  const disk = newDataDir();
  // The second shell starts from a copy of what lay on the disk after the kill. Links are copied
  // as they stand, without their targets being resolved.
  cpSync(first.dataDir, disk, { recursive: true, verbatimSymlinks: true });
  const second = await startShell((_, response) => response.end(), disk);
  const names = (await second.app.partition('persist:shop').cookies()).map(({ name }) => name);
  assert.deepEqual(names.sort(), ['after', 'before']);
});
