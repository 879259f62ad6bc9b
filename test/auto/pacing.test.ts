/** How the maker's server sets the pace, and what becomes of malls and markets that have had enough. */
import assert from 'node:assert/strict';
import { describe, it, test } from 'node:test';
import { PATHS, type PermitAnswer, type SignalAnswer, type SignalKind } from '../../app/contract/server.ts';
import { makePacing } from '../../app/src/auto/pacing.ts';
import type { Settings } from '../../app/src/auto/parts.ts';
import { makeSizes } from '../../app/src/auto/sizes.ts';
import { makeStage1 } from '../../app/src/auto/stage1.ts';
import { Halt, SiteOff } from '../../app/src/auto/stops.ts';
import { advance, now } from '../../app/src/core/clock.ts';
import { anEngine } from './an-engine.ts';

const MINUTE = 60_000;

const paced = (settings: Partial<Settings> = {}) => {
  const one = anEngine(settings);
  const { engine, services } = one;
  const permits: Partial<PermitAnswer>[] = [];
  const signals: SignalKind[] = [];
  const server = { signal: { action: 'go_on' } as SignalAnswer | Error };
  services.ask = (async (_: string, path: string, body: { kind: SignalKind }) => {
    if (path === PATHS.autoPermit) return { allowed: true, ...permits.shift() };
    if (path !== PATHS.autoSignal) return { allowed: true };
    signals.push(body.kind);
    if (server.signal instanceof Error) throw server.signal;
    return server.signal;
  }) as unknown as typeof services.ask;
  engine.policy = { limits: { urls_per_job: 1, items_per_url: 1, slow_ms: 8000 }, slow_ms: { ssg: 20_000 } };
  engine.pacing = makePacing(engine);
  engine.running = true;
  return { ...one, pacing: engine.pacing, permits, signals, server };
};

test('steps at one mall follow each other at their distance; another mall does not wait for them', async () => {
  const { pacing, permits } = paced();
  const begun: [string, number][] = [];
  const start = now();
  const step = (mall: string, name: string) =>
    pacing.srcStep(mall, async () => {
      begun.push([name, Math.round((now() - start) / 1000)]);
      return null;
    });
  permits.push({}, {}, { interval_ms: 10 }, { interval_ms: 5000 });
  const all = Promise.all([
    step('musinsa', 'a'),
    step('cm29', 'other'),
    step('musinsa', 'b'),
    step('musinsa', 'c'),
  ]);
  for (let turn = 0; turn < 80; turn++) await advance(100);
  await all;
  assert.deepEqual(begun, [
    ['a', 0],
    ['other', 0],
    ['b', 1],
    ['c', 6],
  ]);
});

describe('a time to wait', () => {
  const ROWS: [asked: number | undefined, seconds: number][] = [
    [10, 60],
    [undefined, 600],
    [100_000, 6 * 3600],
  ];
  for (const [retry_after_s, seconds] of ROWS) {
    it(`of ${retry_after_s} seconds`, async () => {
      const { engine, pacing, permits } = paced();
      permits.push({ allowed: false, reason: 'cooldown', retry_after_s });
      let isDone = false;
      const waiting = pacing.waitPermit('kream', 'stage1').then(() => (isDone = true));
      await advance((seconds - 1) * 1000);
      assert.deepEqual([isDone, Object.keys(engine.job.wait)], [false, ['kream']]);
      await advance(2000);
      await waiting;
      assert.deepEqual(engine.job.wait, {});
    });
  }
  it('ends with the run', async () => {
    const { engine, pacing, permits } = paced();
    permits.push({ allowed: false, reason: 'cooldown', retry_after_s: 3600 });
    const waiting = assert.rejects(pacing.waitPermit('kream', 'stage1'), Halt);
    await advance(5000);
    engine.run.stop();
    await waiting;
  });
});

describe('a market that only has too much to do', () => {
  const BUSY = { error: 'blocked', restMs: 10 * MINUTE };
  const SHUT = { error: 'blocked', restMs: 0 };
  const FREE = { ok: true, cached: true, data: { total_sales: 500 }, sizes: [{ size: '270' }] };
  type Answer = typeof BUSY | typeof FREE;

  const asking = (...answers: Answer[]) => {
    const one = paced();
    const { engine, services } = one;
    let last: Answer;
    const read = async () => (last = answers.shift() ?? assert.fail('one reading too many'));
    const overloadedFor = () => ('restMs' in last ? last.restMs : 0);
    Object.assign(services.market, { kream: read, takeNavMax: () => 0, overloadedFor });
    engine.settings.readSizes = read as typeof engine.settings.readSizes;
    const item = { no: '1', url_i: 0, status: 'stage1', at: '' } as const;
    const reads = {
      'its figures': () => makeStage1(engine).read('kream', 'DD1391-100', item),
      'its sizes': () => makeSizes(engine).read('kream', 'DD1391-100', null),
    };
    return { ...one, reads };
  };

  const ROWS: [says: string, answers: Answer[], rests: number, told: SignalKind[]][] = [
    ['is asked again after ten minutes', [BUSY, BUSY, FREE], 2, []],
    ['is reported when that goes on', [BUSY, BUSY, BUSY], 2, ['captcha']],
    ['is reported as soon as it keeps us out', [BUSY, SHUT], 1, ['captcha']],
  ];
  for (const what of ['its figures', 'its sizes'] as const) {
    for (const [says, answers, rests, told] of ROWS) {
      it(`${says}: ${what}`, async () => {
        const { engine, signals, reads } = asking(...answers);
        let isDone = false;
        const reading = reads[what]().finally(() => (isDone = true));
        for (let rest = 0; rest < rests; rest++) {
          await advance(9 * MINUTE);
          assert.deepEqual([isDone, signals, Object.keys(engine.job.wait)], [false, [], ['kream']]);
          await advance(MINUTE + 1000);
        }
        assert.equal((await reading) !== null, answers.includes(FREE));
        assert.deepEqual([signals, engine.job.wait], [told, {}]);
      });
    }
  }
  it('keeps no single check waiting', async () => {
    const { engine, signals, reads } = asking(BUSY);
    Object.assign(engine, { running: false, checking: true });
    await assert.rejects(reads['its figures'](), SiteOff);
    assert.match(engine.job.off.kream!, /약 10분 뒤/);
    assert.deepEqual(signals, []);
  });
});

test('a mall whose permit is refused is left for the round, with the time that it takes', async () => {
  const { engine, pacing, permits } = paced();
  permits.push({ allowed: false, reason: 'limit', retry_after_s: 150 });
  const never = async () => assert.fail('it was read');
  await assert.rejects(pacing.srcStep('ssf', never), SiteOff);
  await assert.rejects(pacing.srcStep('ssf', never), SiteOff);
  assert.match(engine.job.off.ssf!, /약 3분 뒤/);
  assert.deepEqual(engine.job.hard, {});
});

const SIGNALS: [
  says: string,
  platform: string,
  kind: SignalKind,
  answer: SignalAnswer | Error,
  off: RegExp | null,
  hard?: boolean,
][] = [
  ['a slow mall goes on', 'musinsa', 'slow', { action: 'stop' }, null],
  ['a slow market does not', 'kream', 'slow', { action: 'stop', cooldown_s: 90 }, /약 2분/],
  ['it does where nobody could be told', 'kream', 'slow', new Error('no answer'), null],
  ['a blocked mall may go on', 'musinsa', 'blocked', { action: 'go_on' }, null],
  [
    'a blocked mall is left',
    'musinsa',
    'blocked',
    { action: 'stop' },
    /^차단 신호가 반복돼 멈췄어요\(약 10분/,
  ],
  ['a login page keeps it out', 'musinsa', 'login_required', new Error('no answer'), /직접 로그인/, true],
];
describe('what is told to the server:', () => {
  for (const [says, platform, kind, answer, off, hard] of SIGNALS) {
    it(says, async () => {
      const { engine, pacing, server } = paced();
      server.signal = answer;
      await pacing.report(platform, kind, 9000).catch(error => assert.ok(error instanceof SiteOff, error));
      const why = engine.job.off[platform] ?? null;
      if (off) assert.match(why!, off);
      else assert.equal(why, null);
      assert.equal(engine.job.hard[platform], hard);
    });
  }
  it('steps that were refused or slow', async () => {
    const { pacing, signals } = paced();
    const answers = [
      { error: 'blocked', status: 429 },
      { error: 'blocked' },
      { slowMs: 9000 },
      { slowMs: 10, ms: 9000 },
    ];
    for (const answer of answers) {
      const step = pacing.srcStep('musinsa', async () => answer);
      await advance(2000);
      assert.equal(await step, answer);
    }
    const slow = pacing.srcStep('ssg', async () => ({ slowMs: 9000 }));
    await advance(1000);
    await slow;
    assert.deepEqual(signals, ['rate_limit', 'blocked', 'slow']);
  });
  it('without any market the run ends', () => {
    const { pacing } = paced();
    pacing.platformOff('kream', '쉬어요');
    assert.throws(() => pacing.platformOff('poizon', '쉬어요'), Halt);
  });
});

test('after an hour of work everybody rests for half of one, unless nobody is to rest', async () => {
  const { engine, pacing } = paced();
  await pacing.breakGate();
  await advance(61 * MINUTE);
  let through = 0;
  const lanes = [1, 2].map(() => pacing.breakGate().then(() => through++));
  await advance(29 * MINUTE);
  assert.deepEqual([through, engine.job.rest_kind], [0, 'break']);
  await advance(2 * MINUTE);
  await Promise.all(lanes);
  assert.deepEqual([through, engine.job.rest_until, engine.job.rest_kind], [2, null, null]);

  const restless = paced({ workMs: 0 });
  await restless.pacing.breakGate();
  await advance(200 * MINUTE);
  await restless.pacing.breakGate();
  assert.equal(restless.engine.job.rest_until, null);
});

test('who was left alone in a run is read again by whoever asks for a single thing later', async () => {
  const { engine, pacing, permits } = paced();
  engine.job.off = { musinsa: '막혔어요.' };
  const step = () => pacing.srcStep('musinsa', async () => ({ ms: 5 }));
  await assert.rejects(step, SiteOff);
  engine.running = false;
  assert.deepEqual(await step(), { ms: 5 });
  permits.push({ allowed: false, reason: 'off' });
  await assert.rejects(step, SiteOff);
  assert.deepEqual(engine.job.off, { musinsa: '막혔어요.' }, 'no mark of the next run');
});
