/*
 * Drives the queue of the market windows on a clock that the tests move by hand: jobs go in with
 * `enqueue` under the name of a slot, `clock.advance` lets their waiting pass, and their pages
 * come from `ensureWindow`. How a site behaves is set through its `face` in the practice world,
 * and a test that changes one sets it back to normal. Slots, clock and log are shared by the
 * tests, so their order counts. The one with `stopAll` has to be last, since no closed window
 * comes back after it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import * as clock from '../../app/src/core/clock.ts';
import { evalIn, inPage, waitFor } from '../../app/src/core/page-script.ts';
import { read } from '../../app/src/core/store.ts';
import { checkBlocked, navigate } from '../../app/src/market/pages.ts';
import { enqueue } from '../../app/src/market/queue.ts';
import {
  ensureWindow,
  isCooling,
  isOpen,
  overloadedFor,
  slots,
  stopAll,
} from '../../app/src/market/slots.ts';
import { until } from '../app.ts';
import { world } from './at-markets.ts';

const MINUTE = 60_000;

test('jobs of one window run one after the other, the urgent ones first, at a distance and so many a minute', async () => {
  const began: [string, number][] = [];
  const start = clock.uptime();
  // A job does nothing but note its name and its start, counted from the beginning of the test, so
  // `began` holds the order in which the queue ran them.
  const job = (name: string, options = {}) =>
    enqueue('check', async () => void began.push([name, clock.uptime() - start]), options);
  const jobs = [job('first'), job('background', { low: true }), job('usual'), job('user', { urgent: true })];
  let hasJoined = false;
  // `urgent` may be a function, and the queue asks it when it chooses, not when the job is added:
  // here it would still say false at `enqueue`, and yet the job comes second.
  jobs.push(job('joined by a user', { urgent: () => hasJoined }));
  hasJoined = true;
  // With these there are 35 jobs, five more than a minute allows, so the last five have to wait
  // for the second minute.
  for (let more = 0; more < 30; more++) jobs.push(job('more', { low: true }));
  await clock.advance(2 * MINUTE);
  await Promise.all(jobs);

  assert.deepEqual(
    began.slice(0, 5).map(([name]) => name),
    ['user', 'joined by a user', 'first', 'usual', 'background'],
  );
  for (const [index, [, at]] of began.entries()) {
    assert.ok(index === 0 || at - began[index - 1]![1] >= 800, 'a job came too soon');
    // A sliding minute: job 30 is held against job 0, job 31 against job 1. Of 31 starts in a row,
    // the last is thus at least 60,000 ms after the first.
    assert.ok(index < 30 || at - began[index - 30]![1] >= MINUTE, 'too many jobs in a minute');
  }
});

test('a job without end fails, and the next one has its turn', async () => {
  // The promise never settles, so only the queue's own time limit can end this job.
  // `assert.rejects` takes hold of it before the clock moves, or the failure would come while
  // nobody handles it.
  const endless = assert.rejects(enqueue('check', () => new Promise(() => {})));
  const next = enqueue('check', async () => 'ran');
  await clock.advance(11 * MINUTE);
  await endless;
  assert.equal(await next, 'ran');
});

test('a page that keeps us out gives its market a rest, in all its windows and in no other', async () => {
  world.site('kream').face = 'blocked';
  // Uses the window of `ktrade` for a page of KREAM, and returns what it finds instead of
  // throwing. The rest that follows must hold for the slot `kream` too, which has not run anything
  // here.
  const look = async () => {
    const page = ensureWindow('ktrade');
    await navigate(page, 'https://kream.co.kr/products/1');
    return { error: await checkBlocked('ktrade', page) };
  };
  assert.ok((await enqueue('ktrade', look, { label: 'trades' })).error);
  assert.ok(overloadedFor('kream') > 9 * MINUTE, 'it only had too much to do');
  world.site('kream').face = 'normal';

  const runs = async () => 'ran';
  // During the rest the job is not run at all: the answer is the error `blocked`, where `runs`
  // would have given 'ran'. The slot `check` goes on as usual.
  assert.equal(((await enqueue('kream', runs)) as { error: string }).error, 'blocked');
  assert.equal(await enqueue('check', runs), 'ran');
  await clock.advance(10 * MINUTE);
  assert.equal(await enqueue('kream', runs), 'ran');
  assert.equal(overloadedFor('kream'), 0);
  // The label given to `enqueue` is the `op` of the log, and a job that returns an error is logged
  // as not ok although it threw nothing.
  const [entry] = read<{ op: string; ok: boolean }[]>('speed-log.json', []);
  assert.equal(entry?.op, 'trades');
  assert.equal(entry?.ok, false);

  world.site('kream').face = 'captcha';
  assert.ok((await enqueue('ktrade', look)).error);
  // A captcha makes the market rest as well, but is not counted as overload, so `overloadedFor`
  // stays at 0 while `isCooling` is true.
  assert.deepEqual([isCooling('kream'), overloadedFor('kream')], [true, 0], 'it asks who is there');
  world.site('kream').face = 'normal';
  await clock.advance(10 * MINUTE);
});

test('scripts in a page: what fails or hangs gives nothing, popups are noted and opened nowhere', async () => {
  const page = ensureWindow('poizon');
  await navigate(page, 'https://seller.poizon.com/');
  const fails = inPage(() => {
    throw new Error('no');
  });
  assert.equal(await evalIn(page, fails), undefined);
  // This promise never settles; the limit of 50 ms ends the wait, and the result is the same
  // `undefined` as for a script that throws.
  assert.equal(
    await evalIn(
      page,
      inPage(() => new Promise<number>(() => {})),
      50,
    ),
    undefined,
  );
  assert.equal(
    await waitFor(
      page,
      inPage((a: number, b: number) => a + b, 1, 2),
      1000,
    ),
    3,
  );

  await evalIn(
    page,
    inPage(() => void open('https://seller.poizon.com/main/bid/1')),
  );
  await until('the address of the popup', () => slots.poizon.popupUrl.endsWith('/main/bid/1'));
  await evalIn(
    page,
    inPage(() => void open('mailto:nobody')),
  );
  // An address that is no web page empties what was noted before, so nobody can take the earlier
  // bid page for the popup that came last.
  await until('no address', () => slots.poizon.popupUrl === '');
});

test('what a window showed before is not taken for a page that never came', async () => {
  const page = ensureWindow('kream');
  await navigate(page, 'https://kream.co.kr/products/1');
  world.site('kream').face = 'slow';
  assert.equal(await navigate(page, 'https://kream.co.kr/products/2', 500), false);
  // The document is empty after the failed navigation. If product 1 still stood there, a job could
  // read its text as that of product 2.
  assert.equal(
    await evalIn(
      page,
      inPage(() => document.body.innerText),
    ),
    '',
  );
  world.site('kream').face = 'normal';
});

test('a page that hangs or crashes keeps its window from nobody', async () => {
  const hanging = ensureWindow('ptrade');
  await navigate(hanging, 'https://seller.poizon.com/');
  // The loop starts from a timer, so the script itself can return first; after that the page
  // answers nothing more, and the next job has to get another window.
  const hang = inPage(() => {
    setTimeout(() => {
      for (;;);
    });
  });
  await evalIn(hanging, hang);
  assert.notEqual(await enqueue('ptrade', async () => ensureWindow('ptrade')), hanging);

  const crashing = ensureWindow('poizon');
  slots.poizon.lastModel = 'DD1391-100';
  const protocol = await crashing.protocol();
  // The script gives 0, which `waitFor` does not accept, and nobody moves the clock here: only the
  // crash can end this job before its 60 seconds are over.
  const job = enqueue('poizon', () =>
    waitFor(
      crashing,
      inPage(() => 0),
      60_000,
    ),
  );
  // The page may die before it answers the command, so a rejection is expected and dropped.
  protocol.send('Page.crash').catch(() => {});
  assert.equal(await job, undefined);
  // The model was set by hand above to show that a crash empties it: the window no longer shows
  // that product.
  assert.equal(slots.poizon.lastModel, '');
});

test('a market window that closes comes back, until the user has gone', async () => {
  const first = ensureWindow('kream');
  await first.close();
  await clock.advance(600);
  assert.notEqual(slots.kream.win, first);
  assert.ok(isOpen('kream'));
  stopAll();
  // A closed window was back within 600 ms before; now a whole minute brings none.
  await clock.advance(MINUTE);
  assert.ok(!isOpen('kream'));
});
