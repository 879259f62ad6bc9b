/*
 * Checks that the computer is kept awake only as long as work goes on, whether that is a reported
 * run or a job that fails. Both tests read one count of open holds, so the first must leave it at
 * zero.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { AutoPublicState } from '../../app/contract/page.ts';
import { autoChanged } from '../../app/src/core/auto-state.ts';
import * as awake from '../../app/src/core/awake.ts';
import { hearShell } from '../../app/src/core/requests.ts';
import { jw, win } from '../bridge.ts';

let held = 0;
awake.init({
  stayAwake: () => {
    held++;
    return () => void held--;
  },
});

test('the computer stays awake exactly while a run of auto sourcing goes on, and the page hears each step', () => {
  hearShell(win);
  const told: boolean[] = [];
  jw.onAutoJob(({ running }: AutoPublicState) => told.push(running));
  // Repeated states are in here on purpose: a second `true` must not take a second hold, nor a
  // second `false` release one twice.
  const steps = [false, true, true, false, false, true, false];
  for (const running of steps) {
    autoChanged({ running } as AutoPublicState);
    assert.equal(held, Number(running));
  }
  assert.deepEqual(told, steps);
});

test('a job that fails lets the computer sleep again, and its failure is heard', async () => {
  const job = awake.keepAwake(async () => {
    assert.equal(held, 1);
    throw new Error('no more');
  });
  await assert.rejects(job, /no more/);
  assert.equal(held, 0);
});
