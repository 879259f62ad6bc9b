/*
 * Drives quitInOrder with a small imitation app whose two flushes succeed, fail or hang, and
 * checks when the app ends and whether that run counts as clean. Each case begins a run, asks
 * twice to quit, moves the clock on with advance, and then learns from the next beginRun how the
 * last run ended.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { advance } from '../../app/src/core/clock.ts';
import { beginRun, endRun } from '../../app/src/core/exit-mark.ts';
import { quitInOrder } from '../../app/src/core/quitting.ts';
import './data-folder.ts';

/** Real time goes on too. */
const SLACK = 500;

const done = async () => {};
const never = () => new Promise<void>(() => {});
const broken = async () => {
  throw new Error('broken');
};

/** A program that can be asked to quit; `ended` counts how often it did. */
const running = (keeper: () => Promise<void>, partition: () => Promise<void>) => {
  const seen = { others: 0, jobs: 0, keepers: 0, partitions: 0, ended: 0 };
  const counted = (what: 'keepers' | 'partitions', flush: () => Promise<void>) => () => {
    seen[what]++;
    return flush();
  };
  let beforeQuit: (event: { hold(): void }) => void;
  const app = {
    on: (_: string, listener: never) => {
      beforeQuit = listener;
      return () => {};
    },
    quit() {
      // A held quit does not end the app, so ended grows only when a later quit is let through.
      let held = false;
      beforeQuit({ hold: () => (held = true) });
      if (!held) seen.ended++;
    },
  };
  quitInOrder({
    app,
    closeOthers: () => void seen.others++,
    stopJobs() {
      seen.jobs++;
      throw new Error('a job that does not stop');
    },
    keepers: [{ flush: counted('keepers', keeper) }],
    partitions: [{ flush: counted('partitions', partition) }],
  });
  return { app, seen };
};

test('nothing keeps the program from ending, and only an end in order counts as one', async t => {
  t.mock.method(console, 'error', () => {});
  const cases: [
    what: string,
    keeper: () => Promise<void>,
    partition: () => Promise<void>,
    ms: number,
    clean: boolean,
  ][] = [
    ['all is well', done, done, 0, true],
    ['both fail', broken, broken, 0, true],
    ['cookies hang on their way to the disk', done, never, 3000, true],
    ['what was seen of the logins hangs', never, done, 8000, false],
  ];
  for (const [what, keeper, partition, ms, clean] of cases) {
    endRun();
    beginRun();
    const { app, seen } = running(keeper, partition);
    app.quit();
    app.quit();
    if (ms) {
      // For 3000 ms this looks at 2500, and the next step goes on to 3500.
      await advance(ms - SLACK);
      assert.equal(seen.ended, 0, `${what}: too early`);
    }
    await advance(2 * SLACK);
    // Three closings come from the two quits here and the last one that quitInOrder makes itself.
    // Jobs and flushes still run once, and a hanging keeper means the partitions are not reached.
    assert.deepEqual(seen, { others: 3, jobs: 1, keepers: 1, partitions: clean ? 1 : 0, ended: 1 }, what);
    assert.equal(beginRun(), clean, what);
  }
});
