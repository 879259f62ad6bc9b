import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import https from 'node:https';
import net from 'node:net';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { text } from 'node:stream/consumers';
import { after, test } from 'node:test';
import { enterPractice } from '../../practice/network.ts';
import { browserFlags, DEMO, startPractice } from '../../practice/world.ts';
import { findBrowser } from '../../shell/browser.js';

const SHOP = 'https://www.musinsa.com/';
const slept: number[] = [];
const sleep = async (ms: number) => slept.push(ms);
const world = await startPractice({ clock: { now: Date.now, sleep } });
const stranger = await startPractice();
after(() => Promise.all([world.close(), stranger.close()]));

/** What the page at an address holds once a browser has drawn it, and what the browser says when it can't. */
const drawn = async (address: string, { port, spki }: { port: number; spki: string }) => {
  const profile = mkdtempSync(path.join(tmpdir(), 'pelvane-practice-'));
  const { resolve, flags } = browserFlags({ port, spki });
  const own = ['--headless=new', `--user-data-dir=${profile}`, `--host-resolver-rules=${resolve}`, ...flags];
  if (process.getuid?.() === 0) own.push('--no-sandbox');
  const browser = spawn(findBrowser(process.env.BROWSER_BIN)!, [...own, '--dump-dom', address], {
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  const [page, complaint] = await Promise.all([
    text(browser.stdout),
    text(browser.stderr),
    once(browser, 'exit'),
  ]);
  rmSync(profile, { recursive: true, force: true, maxRetries: 5, retryDelay: 100 });
  return page + complaint;
};

test('a browser takes the practice world for the real one, and no other server for it', async () => {
  const [shop, other] = await Promise.all([
    drawn(SHOP, world),
    drawn(SHOP, { port: stranger.port, spki: world.spki }),
  ]);
  assert.match(shop, /<title>추천 상품 \| 무신사<\/title>/);
  assert.match(other, /ERR_CERT_AUTHORITY_INVALID/);
  assert.ok(!stranger.requests.some(({ host }) => host === 'www.musinsa.com'));
});

test("this process's requests to any host reach the practice world until it leaves", async () => {
  const leave = enterPractice(world);
  const byFetch = await fetch(`${SHOP}products/4100371`);
  const [answer] = await once(https.get('https://nowhere.example/a?b=c'), 'response');
  const onThisMachine = await fetch(`${stranger.serverUrl}/v1/health`);
  leave();
  assert.match(await byFetch.text(), /DD1391-100/);
  assert.match(await text(answer), /nowhere\.example/);
  assert.equal(onThisMachine.status, 200);
  const seen = world.requests.slice(-2).map(({ method, host, path }) => [method, host, path]);
  assert.deepEqual(seen, [
    ['GET', 'www.musinsa.com', '/products/4100371'],
    ['GET', 'nowhere.example', '/a?b=c'],
  ]);

  const leaveStranger = enterPractice({ port: stranger.port, certificate: world.certificate });
  await assert.rejects(fetch(SHOP), 'a server with another certificate');
  leaveStranger();
});

test('whoever came before the practice world was there is answered too', async () => {
  const tls = net.createServer();
  const early: net.Socket[] = [];
  tls.on('connection', socket => early.push(socket));
  await once(tls.listen(0, '127.0.0.1'), 'listening');
  const { port } = tls.address() as net.AddressInfo;
  const waiting = fetch(`http://127.0.0.1:${port}/v1/health`);
  await once(tls, 'connection');
  const late = await startPractice({ tls, early });
  assert.equal((await waiting).status, 200);
  await late.close();
});

test('a site shows the face that it is given, and the answers that are put in place of its own', async t => {
  t.after(enterPractice(world));
  const musinsa = world.site('musinsa');
  const get = (where: string, cookie = '') =>
    fetch(new URL(where, SHOP), { headers: { cookie }, redirect: 'manual' });
  const member = 'app_atk=practice';

  assert.match(
    (await get('/mypage')).headers.get('location')!,
    /^https:\/\/member\.one\.musinsa\.com\/login/,
  );
  assert.equal((await get('/mypage', member)).status, 200);
  musinsa.face = 'signed-out';
  assert.equal((await get('/mypage', member)).status, 302);
  musinsa.face = 'blocked';
  assert.equal((await get('/')).status, 403);
  musinsa.face = 'failing';
  assert.equal((await get('/')).status, 503);
  musinsa.face = 'slow';
  assert.equal((await get('/')).status, 200);
  assert.deepEqual(slept.splice(0), [5000]);
  musinsa.face = 'normal';
  const usual = await (await get('/products/4100371')).text();
  musinsa.face = 'changed';
  const changed = await (await get('/products/4100371')).text();
  assert.deepEqual([/"GoodsName/.test(usual), /"GoodsName/.test(changed)], [true, false]);
  assert.match(changed, /덩크 로우/);

  musinsa.face = 'normal';
  musinsa.serve('/products/1', { status: 418, body: { tea: true }, delay: 7, times: 1 });
  const replaced = await get('/products/1?from=list');
  assert.deepEqual([replaced.status, await replaced.json(), slept], [418, { tea: true }, [7]]);
  assert.equal((await get('/products/1')).status, 404);
});

test('a login at a mall brings the visitor back as a member, a wrong password does not', async t => {
  t.after(enterPractice(world));
  const back = encodeURIComponent(`${SHOP}mypage`);
  const logIn = (pw: string) =>
    fetch(`https://member.one.musinsa.com/login?returnUrl=${back}`, {
      method: 'POST',
      body: new URLSearchParams({ id: 'anybody', pw }),
      redirect: 'manual',
    });
  const refused = await logIn('wrong');
  assert.deepEqual([refused.status, refused.headers.getSetCookie()], [200, []]);
  const taken = await logIn(DEMO.password);
  assert.equal(taken.headers.get('location'), `${SHOP}mypage`);
  assert.match(taken.headers.getSetCookie()[0]!, /^app_atk=\w+; Domain=musinsa\.com/);
});
