/*
 * Adds fifty entries to a growing file with pauses in between, then reads it through a new object,
 * which knows only what is on disk.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { GrowingFile } from '../../app/src/core/growing-file.ts';
import './data-folder.ts';

test('a change that comes while the file is about to be written anew is not lost', async () => {
  const file = new GrowingFile<number>('counts.json', 2);
  const entries = new Map<string, number>();
  for (let count = 0; count < 50; count++) {
    entries.set(`k${count}`, count);
    file.add([`k${count}`, count], entries);
    // Pauses after entries 0, 10, 20, 30 and 40 let pending file work run between the additions.
    if (count % 10 === 0) await new Promise(done => setTimeout(done, 20));
  }
  await new Promise(done => setTimeout(done, 100));
  const stored = new GrowingFile<number>('counts.json', 2).read();
  assert.deepEqual(Object.fromEntries(stored), Object.fromEntries(entries));
});
