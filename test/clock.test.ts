/*
 * Moves the program's clock by hand and compares the second at which each timer or sleep ran with
 * the second at which it was due.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { advance, after, every, now, sleep } from '../app/src/core/clock.ts';

test('moving the clock runs what falls due, in order and at its own moment', async () => {
  const seen: [string, number][] = [];
  const start = now();
  const note = (what: string) => seen.push([what, Math.round((now() - start) / 1000)]);
  const stop = every(20_000, () => note('every'));
  after(30_000, () => note('once'));
  after(5_000, () => note('never'))();
  const chain = (async () => {
    // The second sleep must count from the end of the first: 10 + 15 = 25, not 45.
    await sleep(10_000);
    await sleep(15_000);
    note('chain');
  })();
  await advance(45_000);
  await chain;
  stop();
  await advance(60_000);
  assert.deepEqual(seen, [
    ['every', 20],
    ['chain', 25],
    ['once', 30],
    ['every', 40],
  ]);
  assert.equal(Math.round((now() - start) / 1000), 105);
});
