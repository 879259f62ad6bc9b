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
agrees('wconcept');
agrees('ssf');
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

test('an order that has lost its lines lacks nothing', async () => {
  const orders = boughtAt('puma');
  const [first, second] = orders.splice(0, Infinity, ...orders.slice(0, 2));
  first!.lines = [];
  const answer = await hurried(COLLECTORS.puma());
  assert.ok(answer.ok && !answer.partial, JSON.stringify(answer));
  assert.equal(answer.orders.length, second!.lines.length);
});

test('a list that breaks off in the middle is unread, not short', async () => {
  const site = world.site('crocs');
  site.face = 'half';
  const answer = await hurried(COLLECTORS.crocs());
  site.face = 'normal';
  assert.ok(!answer.ok && !answer.login, JSON.stringify(answer));
});

test('an error in the middle of a list is not its end', async () => {
  for (const shop of ['ssg', 'ssf'] as const) {
    await logIn(shop);
    const second = world.requests.find(
      ({ host, path }) => host.includes(shop) && /[?&]page=2(&|$)/.test(path),
    )!;
    world.site(shop).serve(second.path, { status: 503, body: '<p>일시적인 오류입니다.</p>', times: 1 });
    const answer = await hurried(COLLECTORS[shop]());
    assert.ok(answer.ok && answer.partial && !answer.isShort, JSON.stringify({ ...answer, orders: 0 }));
  }
});
