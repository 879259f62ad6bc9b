import assert from 'node:assert/strict';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import type { AutoItem } from '../../app/contract/page.ts';
import { JobFile, Memo } from '../../app/src/auto/job-file.ts';
import { anEngine, LISTS } from './an-engine.ts';

const item = (no: string, more: Partial<AutoItem> = {}): AutoItem => ({
  no,
  url_i: 0,
  platform: 'musinsa',
  status: 'pass',
  at: '',
  model_no: `M${no}`,
  price: 1000,
  ...more,
});

/** The same every time. */
const dice = (seed: number) => () => {
  seed = (seed * 48_271) % 2_147_483_647;
  return seed / 2_147_483_647;
};

test('whenever the program is killed, the next start finds all that was written', async () => {
  const { engine } = anEngine();
  const { records, job } = engine;
  const random = dice(7);
  const any = () => job.items[Math.floor(random() * job.items.length)];
  let next = 0;
  const steps = [
    () => records.add(item(String(next++))),
    () => records.add(item(String(next++), { model_no: 'SHARED' })),
    () => {
      const one = any();
      if (one)
        Object.assign(one, { price: Math.round(random() * 1e6), model_no: `M${Math.round(random() * 9)}` });
      if (one) records.touch(one);
    },
    () => any() && records.drop(any()!, 'full'),
    () => {
      const ranked = job.items.filter(() => random() < 0.5);
      for (const one of ranked) {
        if (random() < 0.2) delete one.rk;
        else one.rk = { rank: next, tier: 'item', tops: [] };
      }
      records.ranked(ranked);
    },
    () => records.markSeen('cm29', `c${next}`),
    () => {
      if (random() < 0.1) job.seen = [];
    },
    () => job.queue.push(String(next)),
    () => job.queue.shift(),
    () => records.log(`step ${next}`),
    () => void (random() < 0.2 && records.writeWhole()),
    () => new Promise(setImmediate),
  ];
  for (let turn = 0; turn < 2000; turn++) {
    await steps[Math.floor(random() * steps.length)]!();
    if (turn % 20) continue;
    records.save(true);
    assert.deepEqual(new JobFile('auto-job.json').read(), job, `after ${turn} steps`);
  }
});

test('after a run the file alone tells the whole job, and a start needs no other', async () => {
  const { engine, dataDir } = anEngine();
  engine.records.add(item('1'));
  engine.records.memoPut(item('1'));
  await engine.records.writeWhole();
  const stored = (name: string) =>
    JSON.parse(readFileSync(join(dataDir, 'users', 'signed-out', name), 'utf8'));
  assert.deepEqual(stored('auto-job.json'), JSON.parse(JSON.stringify(engine.job)));
  const { t, ...entry } = stored('auto-memo.json').e[0][1];
  assert.deepEqual([typeof t, entry], ['number', { p: 1000, b: 1000, m: 'M1', s: 'pass', a: [], r: '' }]);
});

test('a new job takes nothing of the old one along, and another instance has files of its own', () => {
  const { engine, add } = anEngine();
  const { records } = engine;
  const stored = (name = 'auto-job.json') => new JobFile(name).read();
  add('musinsa');
  records.add(item('1'));
  records.save(true);
  records.touch(engine.job.items[0]!);
  records.add(item('2'));
  records.begin(engine.job.urls);
  records.add(item('3'));
  records.save(true);
  assert.deepEqual(stored(), engine.job);
  assert.deepEqual([stored().items.length, stored().urls.length], [1, 1]);
  records.clearItems();
  assert.equal(stored().items.length, 0);
  assert.equal(stored('scan-job.json').urls.length, 0);
});

test('a job of another time keeps what is still understood', () => {
  const { engine, dataDir } = anEngine();
  const load = (stored: unknown) => {
    const folder = join(dataDir, 'users', 'signed-out');
    mkdirSync(folder, { recursive: true });
    writeFileSync(join(folder, 'auto-job.json'), JSON.stringify(stored));
    engine.records.load();
    return engine.job;
  };
  const urls = [{ url: LISTS.musinsa, memo: ' <b>세일</b>\n', status: 'done', found: 7 }];
  const old = load({ v: 1, status: 'done', urls, items: [item('1')] });
  assert.deepEqual(old.urls, [{ url: LISTS.musinsa, memo: 'b세일/b', status: 'wait', found: 0 }]);
  assert.deepEqual([old.status, old.items], ['idle', []]);

  const cut = load({ v: 2, status: 'running', urls, items: [item('1')], queue: 'broken', unknown: 1 });
  assert.deepEqual([cut.status, cut.stop?.code, cut.resumable], ['stopped', 'app_closed', true]);
  assert.deepEqual([cut.items.length, cut.queue, 'unknown' in cut], [1, [], false]);
});

test('the memo forgets what was judged longest ago', async () => {
  anEngine();
  const entry = { p: 1, b: 1, t: 1, m: null, s: 'pass' } as const;
  const memo = new Memo('auto-memo.json', 3);
  for (const key of ['a', 'b', 'c', 'a', 'd']) memo.set(key, entry);
  memo.write();
  const again = new Memo('auto-memo.json', 3);
  assert.deepEqual(
    ['a', 'b', 'c', 'd'].map(key => Boolean(again.get(key))),
    [true, false, true, true],
  );
  memo.clear();
  assert.equal(new Memo('auto-memo.json', 3).get('a'), undefined);
});
