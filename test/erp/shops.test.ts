import assert from 'node:assert/strict';
import { test } from 'node:test';
import { setTimeout as wait } from 'node:timers/promises';
import { advance } from '../../app/src/core/clock.ts';
import { COLLECTORS } from '../../app/src/erp/erp-orders.ts';
import { agrees, boughtAt, readsToEnd, world } from './at-shops.ts';

for (const shop of ['musinsa', 'yconcepts', 'brickmansion', 'converse'] as const) agrees(shop);
agrees('ssg', { knowsPaid: false });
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

test('where the page goes by a period of its own, older orders are missing only until all that it shows is known', async () => {
  const { habits } = world.site('musinsa');
  habits.add('own-period');
  const first = await COLLECTORS.musinsa!();
  const next = await COLLECTORS.musinsa!({ onBatch: async () => true });
  habits.delete('own-period');
  assert.deepEqual(
    [first, next].map(answer => answer.ok && [answer.partial, answer.isShort]),
    [
      [false, true],
      [false, undefined],
    ],
  );
});

test('an order that has lost its lines lacks nothing; pages that can not be read do', async () => {
  const read = async () => {
    let isOver = false;
    const reading = COLLECTORS.puma!().finally(() => {
      isOver = true;
    });
    while (!isOver) await wait(300).then(() => advance(700));
    return reading;
  };
  const orders = boughtAt('puma');
  const [first, second] = orders.splice(0, Infinity, ...orders.slice(0, 2));
  first!.lines = [];
  const answer = await read();
  assert.ok(answer.ok && !answer.partial, JSON.stringify(answer));
  assert.equal(answer.orders.length, second!.lines.length);
  world.site('puma').face = 'changed';
  const unread = await read();
  world.site('puma').face = 'normal';
  assert.ok(!unread.ok && !unread.login, JSON.stringify(unread));
});
