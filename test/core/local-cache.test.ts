/*
 * Checks how long cached entries live, which ones make room, whom they belong to and what survives
 * a restart. `start` loads the cache module afresh over the same data folder, so a new start knows
 * just what the files hold. The tests share that folder, the clock and the user, so some of them
 * clear up at their end.
 */
import assert from 'node:assert/strict';
import { appendFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { advance, now } from '../../app/src/core/clock.ts';
import type { Kind } from '../../app/src/core/local-cache.ts';
import { setUser } from '../../app/src/core/user-files.ts';
import { content, dir, names, put } from './data-folder.ts';

type Cache = typeof import('../../app/src/core/local-cache.ts');

/** The cache as the next start of the program finds it. */
let starts = 0;
/**
 * A new query makes the loader run the module again, with empty memory, instead of returning the
 * one already loaded.
 */
const start = (): Promise<Cache> => import(`../../app/src/core/local-cache.ts?start=${starts++}`);

test('an entry lives as long as its kind says, a volume that sells fast shorter', async () => {
  const LC = await start();
  // With the same sample of 50, nine days count as selling fast and give 20 minutes, while ten
  // days give 360. A volume whose fields have the wrong types gets the longer time too.
  const hot = { span_days: 9, sample: 50 };
  const calm = { span_days: 10, sample: 50 };
  const entries: [Kind, string, unknown, minutes: number][] = [
    ['trades', 'k:1', [1], 20],
    ['volume', 'hot', hot, 20],
    ['stock', 'k:1', [1], 60],
    ['volume', 'calm', calm, 360],
    ['volume', 'unread', { span_days: '3', sample: null }, 360],
    ['basic', 'k:1', 'lasting', 1e6],
  ];
  for (const [kind, key, value, minutes] of entries) {
    LC.put(kind, key, value);
    // Looks one second before the end and, after 2000 ms more, one second past it. 'basic' entries
    // must still be there even then.
    await advance(minutes * 60_000 - 1000);
    assert.deepEqual(LC.get(kind, key), value, `${kind} ${key} before its end`);
    await advance(2000);
    assert.equal(LC.get(kind, key) === null, kind !== 'basic', `${kind} ${key} after its end`);
  }
});

test('what was written longest ago makes room, before and after a restart', async () => {
  let LC = await start();
  // Numbers, which a JSON object would put in their own order.
  for (let key = 1000; key > 0; key--) {
    LC.put('lookup', String(key), key);
    // The clock moves only at every 250th key, so many entries share one time and their order has
    // to come from the order of writing.
    if (key % 250 === 0) await advance(1);
  }
  // Writing '1000' again makes it the newest, but reading '999' does not renew it. So '999' is the
  // oldest when 'new' comes as one entry more than the thousand, and it has to go.
  LC.put('lookup', '1000', 'again');
  LC.get('lookup', '999');
  LC.put('lookup', 'new', 1);
  assert.equal(LC.get('lookup', '999'), null);

  LC = await start();
  LC.put('lookup', 'newer', 1);
  assert.equal(LC.get('lookup', '1000'), 'again');
  assert.equal(LC.get('lookup', '1'), 1);
  LC.clear('lookup');
  // A further start shows that clearing reached the files and not just the memory.
  LC = await start();
  assert.equal(LC.get('lookup', '1000'), null);
});

test('what a product costs one user says nothing to the next, but is still known to the first', async () => {
  const LC = await start();
  const known = () => (['lookup', 'benefit', 'stock'] as const).map(kind => LC.get(kind, 'shoe'));
  setUser('one@pelvane.kr');
  for (const kind of ['lookup', 'benefit', 'stock'] as const) LC.put(kind, 'shoe', 1);
  setUser('other@pelvane.kr');
  // 'lookup' and 'benefit' belong to the user, 'stock' is shared by all.
  assert.deepEqual(known(), [null, null, 1]);
  setUser('one@pelvane.kr');
  assert.deepEqual(known(), [1, 1, 1]);
  // The tests below write and read the files that are used without a user.
  setUser('');
});

test('an entry from a computer whose clock was ahead counts for nothing, now and when its time comes', async () => {
  const ahead = { at: now() + 30 * 86_400_000, v: 'ahead' };
  for (const kind of ['benefit', 'basic']) put(`cache-${kind}.json`, JSON.stringify({ a: ahead }));
  const LC = await start();
  assert.deepEqual([LC.get('benefit', 'a'), LC.get('basic', 'a')], [null, 'ahead']);
  // The entry would now look one second old, so it must have been dropped for good and not just
  // hidden while its time lay ahead.
  await advance(30 * 86_400_000 + 1000);
  assert.equal(LC.get('benefit', 'a'), null);
});

test('entries that a killed program wrote last are there, all but the one it was writing', async () => {
  let LC = await start();
  for (const key of ['a', 'b', 'c']) LC.put('stock', key, key);
  LC.drop('stock', 'b');
  // Half an entry without its end, as a write that was cut off leaves it.
  appendFileSync(join(dir, names('cache-stock').at(-1)!), '\n["d",{"at":17');
  LC = await start();
  // Written after the broken end and read by one more start: the new entry must not run together
  // with the damaged one.
  LC.put('stock', 'e', 'e');
  LC = await start();
  assert.deepEqual(
    ['a', 'b', 'c', 'd', 'e'].map(key => LC.get('stock', key)),
    ['a', null, 'c', null, 'e'],
  );
  LC.clear('stock');
});

test('what does not belong in the cache changes nothing', async () => {
  put('cache-stock.json', '{"a":{"at":"x","v":1},"b":7,"c":null}');
  const LC = await start();
  // 'toString' is found on every plain object by inheritance, but it is no entry.
  for (const key of ['a', 'b', 'c', '', 'toString']) assert.equal(LC.get('stock', key), null, key);
  const before = content('cache-stock.json');
  LC.drop('stock', 'missing');
  LC.put('stock', 'a', null);
  LC.put('stock', '', 1);
  assert.equal(content('cache-stock.json'), before);

  // Unknown kinds must neither throw nor create a file, not even one whose name objects inherit.
  for (const kind of ['nothing', 'toString'] as never[]) {
    LC.put(kind, 'a', 1);
    LC.drop(kind, 'a');
    LC.clear(kind);
    assert.equal(LC.get(kind, 'a'), null);
  }
  assert.ok(!names().some(name => /nothing|toString/.test(name)), names().join());
});
