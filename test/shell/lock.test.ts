/*
 * Starts lock several times on one fresh temporary folder and checks that a single start gets
 * something other than null. Two tests write lock-key beforehand, so that placesOf, given the same
 * key, tells them which place to occupy before the first start comes.
 */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import net, { createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { lock, placesOf } from '../../shell/lock.js';

const newFolder = () => {
  const dir = mkdtempSync(join(tmpdir(), 'pelvane-lock-'));
  after(() => rmSync(dir, { recursive: true }));
  return dir;
};

test('of several starts at once one gets the folder', async () => {
  const dir = newFolder();
  const start = () => lock(dir, () => false);
  const got = (await Promise.all([start(), start(), start()])).filter(leave => leave !== null);
  assert.equal(got.length, 1);
  assert.equal(await start(), null);
});

test('a stranger who holds the name keeps nobody out, whatever he says', async () => {
  for (const says of ['running', '']) {
    const dir = newFolder();
    const start = () => lock(dir, () => false);
    writeFileSync(join(dir, 'lock-key'), 'key');
    // The caller may hang up first, and a socket error without a listener would end the test
    // process. With the empty text the stranger accepts and stays silent.
    const stranger = createServer(socket => {
      socket.on('error', () => {});
      if (says) socket.end(says);
    });
    stranger.listen(placesOf(dir, 'key')[0]);
    await once(stranger, 'listening');
    assert.notEqual(await start(), null, `he says "${says}"`);
    assert.equal(await start(), null, 'the program runs');
    stranger.close();
    // Closing the stranger frees the first place, but the earlier start still has the folder, so a
    // newcomer must get null here too.
    assert.equal(await start(), null, 'the name is free again');
  }
});

test('a program that may not be called is ours while the folder is in use', async t => {
  const dir = newFolder();
  writeFileSync(join(dir, 'lock-key'), 'key');
  const [first] = placesOf(dir, 'key');
  const asAdministrator = createServer().listen(first).unref();
  await once(asAdministrator, 'listening');
  // Taken before the mock is set: calling net.connect inside the replacement would call the
  // replacement again, without end.
  const { connect } = net;
  // So Windows refuses it.
  t.mock.method(net, 'connect', (place: string, heard: () => void) => {
    if (place !== first) return connect(place, heard);
    const socket = new net.Socket();
    return socket.destroy(Object.assign(new Error('connect EPERM'), { code: 'EPERM' }));
  });
  assert.equal(await lock(dir, () => true), null);
  assert.notEqual(await lock(dir, () => false), null, 'somebody else has the name');
});
