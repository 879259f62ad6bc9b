/*
 * Changes a folder of sources step by step and checks that each state gets a stamp of its own, and
 * an unchanged state the same one again.
 */
import assert from 'node:assert/strict';
import { mkdirSync, renameSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { test } from 'node:test';
import { stampOf } from '../../app/src/core/kept-files.js';
import { dir } from './data-folder.ts';

test('what was made of sources is made anew after any change, whatever their dates', () => {
  const folder = path.join(dir, 'sources');
  mkdirSync(folder);
  const [future, file, other] = ['future.ts', 'file.ts', 'other.ts'].map(name => path.join(folder, name));
  for (const name of [future!, file!]) writeFileSync(name, '');
  // This date lies far ahead, so the newest date in the folder is the same in each state and
  // cannot give a change away.
  utimesSync(future!, 4e9, 4e9);
  // Renaming and removing touch the folder's date, so it is set back after each change.
  const dated = utimesSync.bind(null, folder, 1e9, 1e9);
  const stamps = [
    () => {},
    () => utimesSync(file!, 1e9, 1e9),
    () => renameSync(file!, other!),
    () => rmSync(other!),
  ].map(change => {
    change();
    dated();
    return stampOf([folder]);
  });
  assert.equal(new Set(stamps).size, stamps.length);
  assert.equal(stampOf([folder]), stamps.at(-1));
});
