import assert from 'node:assert/strict';
import { once } from 'node:events';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:net';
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
    const stranger = createServer(socket => {
      socket.on('error', () => {});
      if (says) socket.end(says);
    });
    stranger.listen(placesOf(dir, 'key')[0]);
    await once(stranger, 'listening');
    assert.notEqual(await start(), null, `he says "${says}"`);
    assert.equal(await start(), null, 'the program runs');
    stranger.close();
    assert.equal(await start(), null, 'the name is free again');
  }
});
