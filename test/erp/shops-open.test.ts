import assert from 'node:assert/strict';
import { test } from 'node:test';
import { setTimeout as wait } from 'node:timers/promises';
import { advance, now } from '../../app/src/core/clock.ts';
import { read, write } from '../../app/src/core/store.ts';
import { COLLECTORS } from '../../app/src/erp/erp-orders.ts';
import { dayOf } from '../../practice/purchases.ts';
import { agrees, boughtAt, world } from './at-shops.ts';

agrees('kolonmall', { years: 1 });
agrees('gmarket');
agrees('auction', { years: 1 });
agrees('lfmall');
agrees('hmall');
agrees('st11');
agrees('gsshop', { full: true });

const MODELS = 'abcmart-models.json';
const bought = boughtAt('abcmart').flatMap(({ lines }) => lines.map(({ listing }) => listing));
const models = Object.fromEntries(bought.map(({ no, good }) => [no, good.model]));
const [[unknown = ''] = []] = Object.entries(models);
write(MODELS, { ...models, [unknown]: undefined });

agrees('abcmart');
test('the model number of a product that is new at ABC-Mart is looked up and kept', () =>
  assert.deepEqual(read(MODELS, {}), models));

test('GS SHOP is read for half a year, unless everything is asked for', async () => {
  const answer = await COLLECTORS.gsshop!();
  assert.ok(answer.ok);
  const first = dayOf({ at: now() - 182 * 86_400_000 });
  const days = boughtAt('gsshop').map(order => dayOf(order));
  assert.deepEqual(
    [...new Set(answer.orders.map(({ ordered_at }) => ordered_at))],
    days.filter(day => day > first),
  );
});

test('a page that failed is no lost login', async () => {
  const site = world.site('st11');
  site.face = 'signed-out';
  const lost = await COLLECTORS.st11!();
  site.face = 'failing';
  let isOver = false;
  const failed = COLLECTORS.st11!().finally(() => {
    isOver = true;
  });
  while (!isOver) await wait(300).then(() => advance(700));
  site.face = 'normal';
  assert.deepEqual(
    [lost, await failed].map(answer => [answer.ok, 'login' in answer && answer.login]),
    [
      [false, true],
      [false, false],
    ],
  );
});
