/*
 * Checks askWeb against a small local server whose paths each answer in their own way: plain,
 * packed, empty, redirected, cut off, without end or too slow. One test walks through them in
 * order and then closes the server to see a refused connection. The other gives SiteFetch a page
 * that failed to open and runs a mocked clock past its time limit.
 */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { test } from 'node:test';
import { gzipSync } from 'node:zlib';
import { SiteFetch } from '../../shell/site-fetch.ts';
import { askWeb } from '../../shell/web-request.ts';

/**
 * One repeat is 7 bytes in UTF-8, so the body has 350,000 bytes, and a character may be cut
 * between two chunks.
 */
const TEXT = '가격 '.repeat(50_000);
const ANSWERS: Record<string, (response: ServerResponse) => void> = {
  '/plain': response => response.end(TEXT),
  '/packed': response => response.setHeader('content-encoding', 'gzip').end(gzipSync(TEXT)),
  '/nothing': response => response.writeHead(204, { 'content-encoding': 'gzip' }).end(),
  '/elsewhere': response => response.writeHead(302, { location: '/plain' }).end(),
  '/broken': response =>
    response.writeHead(200, { 'content-length': 10 }).write('12345', () => response.destroy()),
  '/endless': response => {
    // write returns false once the buffer is full, which ends the loop until drain calls it again;
    // a destroyed response ends it for good.
    const more = () => {
      while (!response.destroyed && response.write(Buffer.alloc(1e6)));
    };
    response.on('drain', more);
    more();
  },
  '/bomb': response => response.setHeader('content-encoding', 'gzip').end(gzipSync(Buffer.alloc(7e7))),
  '/slow': response => response.writeHead(200).write('12345'),
};

test('an answer comes whole or not at all', async () => {
  const server = createServer((request, response) => ANSWERS[request.url!]!(response)).listen(0, '127.0.0.1');
  await once(server, 'listening');
  const base = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  const ask = async (path: string, ms = 500) => {
    const { status, body } = await askWeb(base + path, { signal: AbortSignal.timeout(ms) });
    return [status, String(body)];
  };
  assert.deepEqual(await ask('/plain'), [200, TEXT]);
  assert.deepEqual(await ask('/packed'), [200, TEXT]);
  // An empty body that claims to be gzip must not fail in unpacking.
  assert.deepEqual(await ask('/nothing'), [204, '']);
  assert.deepEqual(await ask('/elsewhere'), [302, '']);
  await assert.rejects(ask('/broken'), { code: 'ECONNRESET' });
  await assert.rejects(ask('/slow'));
  // With 30 seconds the size limit is reached long before the time limit, so the error is about
  // size.
  await assert.rejects(ask('/endless', 30_000), /too large/);
  await assert.rejects(ask('/bomb', 30_000), { code: 'ERR_BUFFER_TOO_LARGE' });
  // Connections still open, such as that of /slow, would keep the close event from coming.
  server.closeAllConnections();
  server.close();
  await once(server, 'close');
  await assert.rejects(ask('/plain'), { syscall: 'connect' });
  await assert.rejects(askWeb('ftp://127.0.0.1/'));
});

test('a page that could not be made for a site ends nothing when its time is over', async t => {
  t.mock.timers.enable({ apis: ['setTimeout'] });
  const site = new SiteFetch('https://mall.example', Promise.reject(new Error('gone')), () => {});
  await assert.rejects(site.fetch(new URL('https://mall.example/'), {}), /gone/);
  t.mock.timers.tick(60_000);
  // A rejection that nobody handles shows up before setImmediate runs, and would fail the test.
  // Only setTimeout is mocked, so this wait is real.
  await new Promise(done => setImmediate(done));
});
