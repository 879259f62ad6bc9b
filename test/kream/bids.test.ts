/** Sell bids: the whole list, and deletions that count only when KREAM's own list shows them. */
import assert from 'node:assert/strict';
import { afterEach, test } from 'node:test';
import type { BidProgress } from '../../app/contract/page.ts';
import { advance } from '../../app/src/core/clock.ts';
import { SHOP } from '../../app/src/core/embedded-views.ts';
import * as bids from '../../app/src/kream/bids/index.ts';
import { load, openWork } from '../../app/src/kream/work-window.ts';
import type { View } from '../../shell/types.ts';
import { until } from '../app.ts';
import { app } from '../links/browser.ts';
import { seller, site } from './at-kream.ts';

afterEach(() => {
  site.habits.clear();
  site.face = 'normal';
  seller.writes.length = 0;
});

const readBids = async () => {
  const list = await bids.loadList();
  assert.ok(list.ok, JSON.stringify(list));
  return list;
};
const remove = async (ids: string[], onProgress?: (progress: BidProgress) => void) => {
  const result = await bids.deleteBids(ids, { workers: 2, onProgress });
  assert.ok(result.ok !== false, JSON.stringify(result));
  return result;
};
const ids = (from: number, to: number) => seller.asks.slice(from, to).map(({ id }) => id);

test('a page of KREAM leads to its partner centre, and nowhere else', async () => {
  const win = await openWork();
  await load(win, '/my');
  const go = (address: string) => win.page.run(`setTimeout(() => (location.href = '${address}'))`);
  const seen: string[] = [];
  win.page.on('navigated', ({ url }) => seen.push(url));
  win.page.on('load-failed', ({ url }) => seen.push(`no ${url}`));
  await go('https://www.musinsa.com/');
  await until('the end of the first way', () => seen.length);
  await go('https://partner.kream.co.kr/sign-in');
  await until('the end of the second', () => seen.length > 1);
  assert.deepEqual(seen, ['no https://www.musinsa.com/', 'https://partner.kream.co.kr/sign-in']);
  win.close();
});

test('a view is its owner’s again after the work', async () => {
  const view = app.window.addView({ partition: SHOP });
  const away = () => view.load('https://www.musinsa.com/');
  const win = await openWork(view);
  await assert.rejects(away);
  win.close();
  await away();
  assert.equal(view.alive, true);
  await view.close();
});

test('nobody waits for long for a view that doesn’t come, and once it is there it can be worked in', async () => {
  const view = app.window.addView({ partition: SHOP });
  const { protocol } = view;
  const late = Promise.withResolvers<void>();
  view.protocol = () => late.promise.then(() => protocol.call(view));
  let hasGivenUp = false;
  openWork(view).catch(() => {
    hasGivenUp = true;
  });
  await advance(11_000);
  await until('the end of its patience', () => hasGivenUp, 5000);
  late.resolve();
  await view.load('https://www.musinsa.com/');
  const win = await openWork(view);
  assert.equal(await load(win, '/'), true);
  win.close();
  await view.close();
});

test('the whole list is read while it grows, and one that stops short is said to be so', async () => {
  seller.fillAsks(120);
  const [first] = seller.asks;
  // It looks like a model number.
  first!.size = 'W 250';
  const { rows, want, partial } = await readBids();
  assert.deepEqual([rows.length, want, partial], [120, 120, false]);
  assert.deepEqual(
    rows.map(({ id }) => id),
    ids(0, 120),
  );
  assert.deepEqual([rows[0]!.size, rows[0]!.price], [first!.size, first!.price]);

  site.serve('/api/o/asks/?tab=bidding&cursor=3', { status: 500 });
  const short = await bids.loadList(step => {
    // Nobody needs to wait for what doesn't come.
    if (step.phase === 'load' && step.count === 100) void advance(3000);
  });
  assert.ok(short.ok);
  assert.deepEqual([short.rows.length, short.want, short.partial], [100, 120, true]);
  site.serve('/api/o/asks/?tab=bidding&cursor=3', { times: 0 });

  site.habits.add('endless-lists');
  const endless = await bids.loadList(step => {
    if (step.phase === 'load' && step.count === 100) void advance(3000);
  });
  assert.ok(endless.ok);
  assert.deepEqual([endless.rows.length, endless.want], [100, null]);
});

test('a list that cannot be read is no empty list', async () => {
  site.face = 'signed-out';
  const out = await bids.loadList();
  assert.ok(!out.ok && out.message.includes('로그인이 풀렸어요'), JSON.stringify(out));
  site.face = 'blocked';
  assert.equal((await bids.loadList()).ok, false);
  assert.equal(bids.rows().length, 100);

  site.face = 'normal';
  seller.fillAsks(0);
  assert.deepEqual((await readBids()).rows, []);
});

test('a list is whole only if it has as many rows as KREAM says, or has been read to its end', async () => {
  /** Nobody needs to wait for what doesn't come after so many. */
  const readTo = async (most: number) => {
    const list = await bids.loadList(step => {
      if (step.phase === 'load' && step.count === most) void advance(3000);
    });
    assert.ok(list.ok, JSON.stringify(list));
    return [list.rows.length, list.want, list.partial];
  };
  seller.fillAsks(120);
  site.habits.add('late-total');
  assert.deepEqual(await readTo(120), [120, 120, false]);

  site.habits.clear();
  site.habits.add('no-total');
  assert.deepEqual(await readTo(120), [120, null, false]);
  for (const [cursor, count, status] of [
    [2, 50, 503],
    [1, 0, 503],
    [1, 0, 404],
  ] as const) {
    const call = `/api/o/asks/?tab=bidding&cursor=${cursor}`;
    site.serve(call, { status });
    assert.deepEqual(await readTo(count), [count, null, true]);
    site.serve(call, { times: 0 });
  }
});

test('bids are deleted once each; what was sold meanwhile is left alone', async () => {
  seller.fillAsks(30);
  const chosen = ids(0, 6);
  seller.sell(chosen[2]!);
  const progress: BidProgress[] = [];
  const result = await remove([...chosen, chosen[0]!, '12'], step => progress.push(step));
  assert.deepEqual([result.total, result.ok, result.skip, result.fail, result.verified], [6, 5, 1, 0, true]);
  assert.deepEqual(result.gone.toSorted(), chosen.toSorted());
  assert.equal(seller.writes.length, 5);
  assert.equal(seller.asks.length, 24);
  assert.deepEqual(progress.at(-1), { phase: 'verify' });
});

test('KREAM says yes and keeps the bid: it is tried again, and in the end not called deleted', async () => {
  site.habits.add('keeps-all');
  const [id] = ids(0, 1);
  const result = await remove([id!]);
  assert.deepEqual([result.ok, result.fail, result.verified], [0, 1, true]);
  assert.match(result.fails[0]!.reason, /아직 남아 있어요/);
  assert.equal(seller.writes.length, 2);
});

test('a bid whose page cannot be told from a sold one’s is not gone while KREAM lists it', async () => {
  const [id] = ids(0, 1);
  const page = `/my/selling/${id}`;
  site.serve(page, { body: `<!doctype html><meta charset="utf-8"><main>주문번호 ${id} 입찰 진행</main>` });
  const result = await remove([id!]);
  site.serve(page, { times: 0 });
  assert.deepEqual([result.ok, result.skip, result.fail, result.gone], [0, 0, 1, []]);
});

test('a deletion without an answer counts once the bid is gone from the list', async () => {
  site.habits.add('broken-writes');
  const [id] = ids(0, 1);
  const result = await remove([id!]);
  // The second look finds no bid any more.
  assert.deepEqual([result.ok + result.skip, result.fail, result.gone], [1, 0, [id]]);
});

test('a page that breaks down in the middle is replaced by a new one', async () => {
  const views: View[] = [];
  const view = () => views[views.push(app.window.addView({ partition: SHOP })) - 1]!;
  let again = 0;
  const onProgress = (step: BidProgress) => {
    if (step.phase === 'delete' && step.done === 2) void views[0]!.close();
    if (step.phase === 'retry') again += step.count;
  };
  const result = await bids.deleteBids(ids(0, 5), { workers: 1, view, onProgress });
  assert.ok(result.ok !== false);
  assert.deepEqual([result.gone.length, result.fail, result.stopped], [5, 0, false]);
  assert.ok(again <= 1, `${again} have failed for want of a page`);
  for (const view of views) await view.close();
});

test('a pause holds the next bid, a stop leaves the others', async () => {
  const chosen = ids(0, 12);
  let paused = 0;
  const run = remove(chosen, step => {
    if (step.phase !== 'delete') return;
    if (step.done === 2) {
      bids.pause(true);
      setTimeout(async () => {
        await advance(5000);
        // What the windows had in hand is through.
        while (paused !== seller.writes.length) {
          paused = seller.writes.length;
          await new Promise(done => setTimeout(done, 1000));
        }
        bids.stop();
      }, 1500);
    }
  });
  const result = await run;
  // Each window may have had one more in hand.
  assert.ok(paused >= 2 && paused <= 4, String(paused));
  assert.deepEqual([result.stopped, result.stopReason, seller.writes.length], [true, '', paused]);
  assert.equal(result.gone.length + result.fail + result.notDone.length, 12);
  assert.ok(result.notDone.length >= 8);
  assert.deepEqual(bids.pause(true), { ok: false });
});
