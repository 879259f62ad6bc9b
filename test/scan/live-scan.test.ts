/** When the live scan reads malls, and for whom it makes way; its engine finds at once what the test puts into a list. */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import type { LiveScanState } from '../../app/contract/page.ts';
import type { ScanListsAnswer } from '../../app/contract/server.ts';
import * as awake from '../../app/src/core/awake.ts';
import { advance } from '../../app/src/core/clock.ts';
import { setPrefs } from '../../app/src/core/store.ts';
import { makeLiveScan } from '../../app/src/scan/live-scan.ts';
import { anEngine, LISTS } from '../auto/an-engine.ts';

const SECOND = 1000;
const MINUTE = 60 * SECOND;

/**
 * Holds one object for each request to stay awake that has not been released; its size is what the
 * tests look at.
 */
const held = new Set<object>();
awake.init({
  stayAwake: () => {
    const hold = {};
    held.add(hold);
    return () => void held.delete(hold);
  },
});
beforeEach(() => held.clear());

/**
 * Builds a scan with its engine, switched on and started. Null for the lists means that the server
 * does not answer. The scan reads `world` through functions, so a test can change the login, the
 * malls or the lists in the middle of a round.
 */
const aScan = (lists: Partial<ScanListsAnswer> | null = {}) => {
  const one = anEngine({ repeat: false }, 'scan');
  const { engine } = one;
  setPrefs({ liveScan: true, liveScanChosen: true });
  const world = { loggedIn: true, busy: false, malls: 'musinsa', lists, asked: 0, rests: 0 };
  let onTheirWay = Promise.resolve();
  const states: LiveScanState[] = [];
  const scan = makeLiveScan({
    engine,
    isLoggedIn: () => world.loggedIn,
    malls: () => world.malls,
    askLists: async () => {
      // Counted before the wait, so a question still on its way is included. What a test gives as
      // lists takes the place of the one list put in by default.
      world.asked++;
      await onTheirWay;
      if (!world.lists) throw new Error('no answer');
      return { lists: [{ url: LISTS.musinsa }], ...world.lists };
    },
    userBusy: () => world.busy,
    restPages: () => void world.rests++,
    onState: state => void states.push(state),
  });
  // The engine exists before the scan that needs it, so its news can only be led to the scan
  // afterwards.
  one.services.notify = scan.onJob;
  one.pages.musinsa = ['1', '2'];
  scan.start();
  const phase = () => scan.publicState().phase;
  const delayLists = () => {
    const { promise, resolve } = Promise.withResolvers<void>();
    onTheirWay = promise;
    return resolve;
  };
  /** The product in hand takes as long as the test wants. */
  const holdUp = () => {
    const { promise, resolve } = Promise.withResolvers<void>();
    // The original reader is kept and called once the test lets go; until then the engine stays
    // busy with its product.
    const { read } = engine.head;
    engine.head = { read: async item => promise.then(() => read(item)) };
    return resolve;
  };
  return { ...one, world, scan, states, phase, holdUp, delayLists };
};

test('a round begins after twenty seconds, ends by itself, and the next one follows at its time', async t => {
  const { world, scan, phase, engine } = aScan({ interval_minutes: 45, round: 'r1' });
  await advance(19 * SECOND);
  assert.deepEqual([phase(), world.asked], ['off', 0]);
  await advance(30 * SECOND);
  const { round, urls, found, next_at, started_at, ended_at } = scan.publicState();
  assert.deepEqual([phase(), round, urls, found, engine.running], ['rest', 'r1', 1, 2, false]);
  // The next round is counted from the start of the last one, not from its end.
  assert.equal(Date.parse(next_at!) - Date.parse(started_at!), 45 * MINUTE);
  assert.ok(ended_at! > started_at!);
  const { now } = Date;
  // The computer's clock is set back by nine hours during the rest. The next round must come after
  // the same 45 minutes all the same: not yet at about 44, but at about 46.
  t.mock.method(Date, 'now', () => now() - 540 * MINUTE);
  await advance(43 * MINUTE);
  assert.deepEqual([world.asked, world.rests > 0], [1, true]);
  await advance(2 * MINUTE);
  assert.equal(world.asked, 2);
});

// A number below 30 is raised to 30; 0, nothing at all and a word give the usual 120.
for (const [given, minutes] of [
  [10, 30],
  [45, 45],
  [0, 120],
  [undefined, 120],
  ['soon', 120],
] as const) {
  test(`an interval of ${given} minutes is one of ${minutes}`, async () => {
    const { scan } = aScan({ interval_minutes: given as number });
    await advance(21 * SECOND);
    const { next_at, started_at } = scan.publicState();
    assert.equal(Date.parse(next_at!) - Date.parse(started_at!), minutes * MINUTE);
  });
}

test('without an answer or a list it waits and says why; a new login is looked at soon', async () => {
  const { world, scan, phase } = aScan(null);
  await advance(21 * SECOND);
  assert.deepEqual([phase(), scan.publicState().note !== ''], ['idle', true]);
  world.lists = { lists: [] };
  // After ten minutes the scan asks again by itself and gets an empty list. When the malls change,
  // it asks within a minute and does not wait for its interval.
  await advance(10 * MINUTE);
  assert.deepEqual([phase(), world.asked], ['idle', 2]);
  await advance(5 * MINUTE);
  assert.deepEqual([phase(), world.asked], ['rest', 2]);
  world.lists = {};
  world.malls = 'musinsa,cm29';
  await advance(MINUTE);
  assert.equal(world.asked, 3);
});

test('it makes way for the user, and goes on when its time has come', async () => {
  const { world, scan, phase, engine, holdUp } = aScan();
  const goOn = holdUp();
  await advance(21 * SECOND);
  assert.deepEqual([phase(), engine.running], ['run', true]);
  world.busy = true;
  // The promise settles when the engine has let go, and for that the product in hand has to be
  // finished first. Afterwards the same round goes on: the lists have still been asked for once
  // only.
  const isFree = scan.yieldToUser();
  await advance(SECOND);
  goOn();
  await advance(5 * SECOND);
  await isFree;
  assert.deepEqual([phase(), engine.running], ['wait', false]);
  world.busy = false;
  await advance(MINUTE);
  assert.deepEqual([phase(), world.asked], ['rest', 1]);
  await advance(120 * MINUTE);
  assert.equal(world.asked, 2);
});

test('nobody waits for a round that does not end', async () => {
  const { scan, engine, holdUp } = aScan();
  const goOn = holdUp();
  await advance(21 * SECOND);
  const isFree = scan.yieldToUser();
  // Here the product does not end. Within 11 seconds the user is let through all the same,
  // although the engine still runs with its stop asked for. Letting go afterwards leaves nothing
  // running for the next test.
  await advance(11 * SECOND);
  await isFree;
  assert.deepEqual([engine.running, engine.stopAsked?.code], [true, 'user_stop']);
  goOn();
  await advance(5 * SECOND);
});

test('what the user does while the lists are on their way holds', async () => {
  const { world, scan, phase, engine, delayLists } = aScan();
  const changes: [does: () => void, phase: LiveScanState['phase']][] = [
    [() => void (world.busy = true), 'wait'],
    [() => void scan.setEnabled(false), 'off'],
  ];
  for (const [does, after] of changes) {
    world.busy = false;
    scan.setEnabled(true);
    // The lists are held back, so the change happens between question and answer. When they
    // arrive, the scan has to look at its state again and put nothing into the engine.
    const arrive = delayLists();
    await advance(25 * SECOND);
    does();
    arrive();
    await advance(2 * MINUTE);
    assert.deepEqual([phase(), engine.running, engine.job.items.length], [after, false, 0]);
  }
});

test('a round without progress is stopped, but a break is none', async () => {
  const { scan, phase, engine, holdUp } = aScan();
  const goOn = holdUp();
  await advance(21 * SECOND);
  // The break lasts until 30 minutes after the start. At 50 minutes only 20 have passed without
  // progress, and the round may go on; at 57 it is 27, and it has been stopped or told to stop.
  engine.job.rest_until = Date.parse(scan.publicState().started_at!) + 30 * MINUTE;
  await advance(50 * MINUTE);
  assert.equal(phase(), 'run');
  await advance(7 * MINUTE);
  goOn();
  assert.notEqual(engine.running && !engine.stopAsked, true);
  await advance(MINUTE);
  assert.equal(phase(), 'rest');
});

test('the computer stays awake while it is on and somebody is logged in', async () => {
  const { world, scan } = aScan();
  await advance(21 * SECOND);
  assert.equal(held.size, 1);
  world.loggedIn = false;
  // The login is not announced to the scan, which has to notice by itself within three minutes
  // that it is gone and then release its hold.
  await advance(3 * MINUTE);
  assert.deepEqual([held.size, scan.publicState().phase, world.rests > 0], [0, 'off', true]);
});

test('other thresholds begin a round anew, and nothing of the last one is remembered', async () => {
  const { scan, world, engine } = aScan();
  await advance(MINUTE);
  assert.ok(engine.records.item('1'));
  // The lists are asked for again within two seconds, though the interval would have been two
  // hours.
  scan.setMine(false);
  await advance(2 * SECOND);
  assert.deepEqual([world.asked, scan.publicState().mine], [2, false]);
});
