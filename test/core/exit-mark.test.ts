/*
 * Takes the exit mark through starts and ends in one sequence, where each step relies on the mark
 * left before it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { beginRun, endRun } from '../../app/src/core/exit-mark.ts';
import { put } from './data-folder.ts';

test('only a run that ended in order counts as clean', () => {
  assert.equal(beginRun(), true, 'the first start');
  assert.equal(beginRun(), false, 'after a crash');
  endRun();
  assert.equal(beginRun(), true);
  // An unreadable mark is not taken for a crash, and the start replaces it.
  put('last-exit.json', '{"cl');
  assert.equal(beginRun(), true, 'a damaged mark');
  assert.equal(beginRun(), false);
});
