/** A practice world whose answers with an endless `delay` come when the test lets them go. */
import { setTimeout as sleep } from 'node:timers/promises';
import { startPractice } from '../practice/world.ts';
import { until } from './app.ts';

export const startHeld = async () => {
  const late: (() => void)[] = [];
  const practice = await startPractice({
    clock: {
      now: Date.now,
      sleep: ms => (Number.isFinite(ms) ? sleep(ms) : new Promise<void>(done => late.push(done))),
    },
  });
  /** Waits for the request, if need be. */
  const letGo = async () => (await until('a request that waits', () => late.shift()))();
  return { practice, letGo };
};
