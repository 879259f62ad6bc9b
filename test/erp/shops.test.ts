/*
 * Compares what the collectors read with the practice purchases, shop by shop, and then tries the
 * ways in which a list can mislead them: periods of its own, missing numbers, broken or failing
 * pages. The tests share one practice world, whose habits and faces they switch on for a reading
 * and off again before asserting. Some lean on what came before, such as the requests that earlier
 * readings have left in world.requests.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { COLLECTORS } from '../../app/src/erp/erp-orders.ts';
import { agrees, boughtAt, hurried, logIn, readsToEnd, world } from './at-shops.ts';

for (const shop of ['musinsa', 'yconcepts', 'brickmansion', 'converse'] as const) agrees(shop);
agrees('ssg');
agrees('elandmall');
agrees('lotteon');
agrees('29cm');
agrees('cjonstyle');
agrees('wconcept', { means: true });
agrees('ssf', { means: true });
agrees('vans');
agrees('crocs');
agrees('puma');
readsToEnd('ssf', 53);
readsToEnd('cjonstyle', 63, { untold: true });
readsToEnd('29cm', 63, { untold: true });
readsToEnd('musinsa', 20, { untold: true, rest: 400 });

test('where the page goes by a period of its own, older orders are missing only until all that it shows is known', async () => {
  await logIn('lfmall');
  for (const shop of ['musinsa', 'lfmall'] as const) {
    const { habits } = world.site(shop);
    habits.add('own-period');
    const first = await COLLECTORS[shop]();
    // The second reading may rely on what the first has found. The list is still as short as
    // before, but as it shows nothing unknown, isShort is gone.
    const next = await COLLECTORS[shop]({ onBatch: async () => true });
    habits.delete('own-period');
    assert.ok(first.ok && first.orders.length > 0);
    assert.deepEqual(
      [first, next].map(answer => answer.ok && [answer.partial, answer.isShort]),
      [
        [false, true],
        [false, undefined],
      ],
    );
  }
});

test('a page that goes by its own buttons for a period is asked by these', async () => {
  // The site goes by cm29, while its collector and its purchases go by 29cm.
  await logIn('cm29');
  const { habits } = world.site('cm29');
  habits.add('own-period');
  const answer = await COLLECTORS['29cm']();
  habits.delete('own-period');
  assert.ok(answer.ok && !answer.partial && !answer.isShort);
  assert.equal(new Set(answer.orders.map(({ order_no }) => order_no)).size, boughtAt('29cm').length);
});

test('an order that has lost its lines lacks nothing; one whose page names no number keeps its own', async () => {
  const { habits } = world.site('puma');
  const orders = boughtAt('puma');
  // Leaves the shop with its first two orders; the slice is taken before anything is removed.
  // Nothing puts the others back, so tests that need all of these purchases have to run earlier.
  const [first, second] = orders.splice(0, Infinity, ...orders.slice(0, 2));
  first!.lines = [];
  habits.add('unnumbered');
  const answer = await hurried(COLLECTORS.puma());
  habits.delete('unnumbered');
  assert.ok(answer.ok && !answer.partial, JSON.stringify(answer));
  // The first order has no lines and therefore no rows, so the rows are those of the second alone.
  assert.equal(answer.orders.length, second!.lines.length);
});

test('a list that breaks off in the middle is unread, not short', async () => {
  const site = world.site('crocs');
  site.face = 'half';
  const answer = await hurried(COLLECTORS.crocs());
  site.face = 'normal';
  // Half a list gives no orders at all, instead of a success that is marked partial.
  assert.ok(!answer.ok && !answer.login, JSON.stringify(answer));
});

test('a mall that announces an overhaul keeps nobody out yet', async () => {
  for (const shop of ['ssg', 'ssf'] as const) {
    await logIn(shop);
    const site = world.site(shop);
    site.habits.add('announcing');
    const read = await COLLECTORS[shop]({ onBatch: async () => true });
    // The notice is still on, so a lost login has to be recognised in spite of it, and the
    // announcement must not be taken for a closed mall.
    site.face = 'signed-out';
    const lost = await COLLECTORS[shop]();
    site.face = 'normal';
    site.habits.delete('announcing');
    assert.deepEqual([read.ok, !lost.ok && lost.login], [true, true], shop);
  }
});

test('an error in the middle of a list is not its end', async () => {
  for (const shop of ['ssg', 'ssf'] as const) {
    await logIn(shop);
    // Looks up the address in the requests made so far, so some earlier reading must have reached
    // the second page. The pattern ends after the 2 and thus does not match page=20.
    const second = world.requests.find(
      ({ host, path }) => host.includes(shop) && /[?&]page=2(&|$)/.test(path),
    )!;
    world.site(shop).serve(second.path, { status: 503, body: '<p>일시적인 오류입니다.</p>', times: 1 });
    const answer = await hurried(COLLECTORS[shop]());
    // The orders read before the error are kept and the answer is partial. It is not short, since
    // that would mean the list had ended there.
    assert.ok(answer.ok && answer.partial && !answer.isShort, JSON.stringify({ ...answer, orders: 0 }));
  }
});
