import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { AutoCount, AutoItem, AutoKream, LaneMarks } from '../../app/contract/page.ts';
import type { SizeVerdict } from '../../app/contract/server.ts';
import type { Services, Stage1 } from '../../app/src/auto/parts.ts';
import { countsOf } from '../../app/src/auto/progress.ts';
import { makeStock } from '../../app/src/auto/stock.ts';
import { decide, isUnlisted, makeVerdicts } from '../../app/src/auto/verdicts.ts';
import { sleep, uptime } from '../../app/src/core/clock.ts';
import * as store from '../../app/src/core/store.ts';
import { anEngine } from './an-engine.ts';

const PASS: SizeVerdict = { pass: true, notify: true, sizes: [] };
const SILENT: SizeVerdict = { ...PASS, notify: false };
const FAIL: SizeVerdict = { pass: false, notify: false, note: '수익이 기준보다 적어요.', sizes: [] };

const anItem = (more: Partial<AutoItem> = {}): AutoItem => ({
  no: '1',
  url_i: 0,
  status: 'stage2',
  at: '',
  model_no: 'DD1391-100',
  price: 100_000,
  ...more,
});

// ---- the rules ------------------------------------------------------------------------------------------

type Case = [
  what: string,
  ln: LaneMarks,
  stage2: AutoItem['stage2'],
  status: string,
  note: RegExp | null,
  counts: AutoCount[],
];
const DECISIONS: Case[] = [
  ['nothing could be read', { kream: 'fail', poizon: 'fail' }, {}, 'error', /읽지 못했/, ['failed']],
  ['too few trades', { kream: 'fail1', poizon: 'fail' }, {}, 'fail1', /거래량/, []],
  [
    'no price after benefits',
    { kream: 'nobuy', poizon: 'fail1' },
    {},
    'pass1',
    /혜택가/,
    ['stage1_pass', 'stage2_wait'],
  ],
  [
    'sizes that could not be read leave the verdict open',
    { kream: 'sizes_fail', poizon: 'fail1' },
    {},
    'pass1',
    /아직/,
    ['stage1_pass', 'stage2_wait'],
  ],
  [
    'also when the other market says no',
    { kream: 'done', poizon: 'sizes_fail' },
    { kream: FAIL },
    'pass1',
    /아직/,
    ['stage1_pass', 'stage2_wait'],
  ],
  [
    'judged by one, closed at the other',
    { kream: 'done', poizon: 'nosizes' },
    { kream: FAIL },
    'fail2',
    /기준보다/,
    ['stage1_pass'],
  ],
  [
    'one market is enough',
    { kream: 'done', poizon: 'done' },
    { kream: FAIL, poizon: PASS },
    'pass',
    null,
    ['stage1_pass', 'stage2_pass', 'notify'],
  ],
  [
    'it pays, but is sold out',
    { kream: 'done', poizon: 'fail' },
    { kream: SILENT },
    'pass',
    null,
    ['stage1_pass', 'stage2_pass'],
  ],
  [
    'a verdict of an earlier judging does not count',
    { kream: 'fail1', poizon: 'fail1' },
    { kream: PASS },
    'fail1',
    /거래량/,
    [],
  ],
];

test('both markets together decide what becomes of a product', () => {
  for (const [what, ln, stage2, status, note, counts] of DECISIONS) {
    const decided = decide(anItem({ ln, stage2 }), true);
    assert.equal(decided.status, status, what);
    assert.deepEqual(countsOf(decided), ['checked', ...counts], what);
    if (note) assert.match(decided.note ?? '', note, what);
    else assert.equal(decided.note, undefined, what);
  }
});

const NONE = { none: true } as AutoKream;
const FOUND = { none: false } as AutoKream;

test('a product is not listed when every market that could be asked says so', () => {
  const off = (kream: string | null) => ({ off: { kream, poizon: null } });
  const poizon = { none: true } as AutoItem['poizon'];
  assert.equal(isUnlisted(off(null), anItem({ kream: NONE, poizon })), true);
  assert.equal(isUnlisted(off(null), anItem({ kream: FOUND, poizon })), false);
  assert.equal(isUnlisted(off(null), anItem({ poizon })), false, 'KREAM could not be read');
  assert.equal(isUnlisted(off('쉼'), anItem({ poizon })), true);
  assert.equal(isUnlisted(off('쉼'), anItem()), false, 'nobody has said anything');
});

// ---- in a run -------------------------------------------------------------------------------------------

/** One product goes through a run whose markets give these answers. */
const runWith = async (
  answer: (market: string, model: string) => Stage1 | null,
  more: Partial<AutoItem> = {},
  alert: Services['alert'] = null,
) => {
  const made = anEngine({ repeat: false });
  const { engine, services } = made;
  services.alert = alert;
  const market = { speedLog: () => {}, kreamUrlOf: () => null, cfg: { kreamSearch: () => 'search' } };
  Object.assign(services, { market, cache: { get: () => null, put: () => {}, drop: () => {} } });
  engine.verdicts = makeVerdicts(engine);
  engine.verdicts.extras = async () => {};
  engine.details.fetch = async () => ({ ok: true });
  const head = engine.head.read;
  engine.head.read = async item => {
    const { model_no } = item;
    const stop = await head(item);
    Object.assign(item, model_no ? { model_no } : more);
    return stop;
  };
  engine.pages.forget = () => {};
  engine.stage1.read = async (name, model) => answer(name, model);
  engine.stage1.apply = (item, name, { none = false, total_sales = null }) => {
    Object.assign(item, { [name]: { none, total_sales } });
  };
  made.answers['/v1/auto/stage1'] = () => {
    const isListed = engine.job.items.some(
      ({ kream, poizon }) => kream?.none === false || poizon?.none === false,
    );
    return { pass: isListed, platforms: ['kream', 'poizon'] };
  };
  made.add('musinsa');
  made.pages.musinsa = ['1'];
  return made;
};
const NOWHERE: Stage1 = { none: true };

test('what no market has leaves the list, and is remembered with the markets that have said so', async () => {
  const { engine, finished, told } = await runWith(() => NOWHERE);
  await engine.run.start(false);
  await finished();
  assert.deepEqual(engine.job.items, []);
  assert.deepEqual(told.at(-1), { no: '1', gone: true, why: 'unlisted' });
  assert.equal(engine.job.counts.unlisted, 1);
  assert.partialDeepStrictEqual(engine.records.memoOf('musinsa', '1'), { n: 1, a: ['kream', 'poizon'] });

  const blocked = await runWith(name => {
    if (name === 'kream') blocked.engine.job.off.kream = '차단';
    return NOWHERE;
  });
  await blocked.engine.run.start(false);
  await blocked.finished();
  assert.equal(blocked.engine.job.counts.unlisted, 1);
  assert.deepEqual(blocked.engine.records.memoOf('musinsa', '1')?.a, ['poizon']);
});

test('a product that no market has under one number is looked for under the next', async () => {
  const answer = (_: string, model: string) => (model === 'C3' ? { total_sales: 9 } : NOWHERE);
  const { engine, finished } = await runWith(answer, { model_no: 'A1', model_alts: ['B2', 'C3'] });
  await engine.run.start(false);
  await finished();
  const [item] = engine.job.items;
  assert.equal(item?.model_no, 'C3');
  assert.deepEqual(item.model_tried, ['A1', 'B2']);
  assert.equal(item.model_alts, undefined);
  assert.equal(item.status, 'pass');
});

test('without another number its name is searched for', async () => {
  const { engine, finished } = await runWith(() => NOWHERE, { model_no: 'A1', nq: '덩크 로우' });
  const searched: string[] = [];
  engine.matching.byName = async (_, words) => void searched.push(words);
  await engine.run.start(false);
  await finished();
  const [item] = engine.job.items;
  assert.deepEqual(searched, ['덩크 로우']);
  assert.partialDeepStrictEqual(item, { status: 'no_model', model_no: null, model_guess: 'A1', kream: null });
});

test('a product whose model the user has set stays, so that he can set it right', async () => {
  const { engine, finished } = await runWith(() => NOWHERE, {
    model_no: 'A1',
    model_manual: true,
    nq: '덩크',
  });
  await engine.run.start(false);
  await finished();
  const [item] = engine.job.items;
  assert.equal(item?.model_no, 'A1');
  assert.match(item.note!, /어디에도 없어요/);
});

test('a find that nobody heard of, since its stock could not be read, is no verdict; one without options is', async () => {
  const kept: boolean[] = [];
  for (const answer of [{ error: 'fetch_failed' }, { ok: true, sizes: [] }]) {
    const { engine, services, finished } = await runWith(() => ({ total_sales: 100 }));
    services.mall = { musinsaStock: { readStock: async () => answer } } as unknown as Services['mall'];
    engine.stock = makeStock(engine);
    engine.sizes.judge = async (_, __, { stock }) => (stock ? PASS : { ...SILENT, stock_unread: true });
    await engine.run.start(false);
    await finished();
    assert.equal(engine.job.items[0]?.no_alert, true);
    kept.push(!engine.records.memoOf('musinsa', '1')!.u);
  }
  assert.deepEqual(kept, [false, true]);
});

test('nothing is held against a product whose sizes, or price after benefits, could not be read', async () => {
  for (const part of ['sizes', 'benefits'] as const) {
    const { engine, finished } = await runWith(() => ({ total_sales: 100 }));
    engine[part].read = async () => null;
    await engine.run.start(false);
    await finished();
    assert.equal(engine.job.items[0]?.status, 'pass1');
    assert.equal(engine.records.memoOf('musinsa', '1')!.u, 1, part);
  }
});

test('what one market would pay for is sold out, and the other one’s sizes could not be read', async () => {
  const { engine, finished } = await runWith(() => ({ total_sales: 100 }));
  const { read } = engine.sizes;
  engine.sizes.read = async (market, ...what) => (market === 'kream' ? null : read(market, ...what));
  await engine.run.start(false);
  await finished();
  assert.partialDeepStrictEqual(engine.job.items[0], { status: 'pass', no_alert: true });
  assert.equal(engine.records.memoOf('musinsa', '1')!.u, 1);
});

test('the mall is looked at once more before anybody is told', async () => {
  for (const now of ['there', 'sold out', 'gone']) {
    const isThere = now === 'there';
    const alerts: string[] = [];
    const alert: Services['alert'] = async ({ no }, { shop, via }) => {
      alerts.push(`${no} ${shop} ${via}`);
      return { ok: false, reason: '봇이 없어요' };
    };
    const { engine, finished } = await runWith(() => ({ total_sales: 100 }), {}, alert);
    let reads = 0;
    engine.stock.read = async () => {
      const isFirst = ++reads === 1;
      return isFirst || now !== 'gone'
        ? [{ size: '270', qty: isFirst || isThere ? 3 : 0, avail: true }]
        : null;
    };
    engine.pages.isGone = () => reads > 1 && now === 'gone';
    engine.sizes.judge = async (_, __, { stock }) => ({ ...PASS, notify: stock?.[0]?.qty !== 0 });
    const { collect } = engine.lists;
    engine.lists.collect = async url => {
      await collect(url);
      // More of its products are to come: the mall keeps its view.
      await engine.pipeline.until(0);
    };
    await engine.run.start(false);
    await finished();
    const [item] = engine.job.items;
    const log = engine.job.log.map(({ text }) => text).join('\n');
    assert.equal(reads, 2);
    assert.equal(item?.status, 'pass');
    assert.equal(item.notify, isThere);
    assert.equal(engine.job.counts.notify, isThere ? 1 : 0);
    assert.deepEqual(alerts, isThere ? ['1 무신사 auto'] : []);
    assert.match(log, isThere ? /텔레그램 알림 실패: 봇이 없어요/ : /알림 직전 재고를 다시 보니/);
    assert.equal(engine.pipeline.judged.get(item, 'kream'), undefined);
  }
});

test('a find is told within minutes, however long its mall can’t be looked at again', async () => {
  const told: number[] = [];
  const alert: Services['alert'] = async () => {
    told.push(uptime());
    return { ok: true };
  };
  const { engine, finished } = await runWith(() => ({ total_sales: 100 }), {}, alert);
  engine.sizes.judge = async () => PASS;
  engine.stock.read = async () => {
    if (engine.job.items[0]!.notify) await sleep(30 * 60_000);
    return [{ size: '270', qty: 3, avail: true }];
  };
  const { collect } = engine.lists;
  engine.lists.collect = async url => {
    await collect(url);
    await engine.pipeline.until(0);
  };
  const started = uptime();
  await engine.run.start(false);
  await finished();
  assert.equal(told.length, 1);
  assert.ok(told[0]! - started < 10 * 60_000);
});

test('what was found for one account is not told to the next', async t => {
  const alerts: string[] = [];
  const alert: Services['alert'] = async ({ no }) => {
    alerts.push(no);
    return { ok: true };
  };
  const { engine, finished } = await runWith(() => ({ total_sales: 100 }), {}, alert);
  t.after(() => store.setUser(''));
  engine.sizes.judge = async () => PASS;
  engine.stock.read = async () => {
    if (engine.job.items[0]!.notify) store.setUser('next@pelvane.example');
    return [{ size: '270', qty: 3, avail: true }];
  };
  const { collect } = engine.lists;
  engine.lists.collect = async url => {
    await collect(url);
    await engine.pipeline.until(0);
  };
  await engine.run.start(false);
  await finished();
  assert.equal(engine.job.items[0]?.notify, true);
  assert.deepEqual(alerts, []);
});
