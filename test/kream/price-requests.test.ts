/** What the page may ask of the price watch, and what is taken of it. */
import assert from 'node:assert/strict';
import { mkdirSync, rmSync } from 'node:fs';
import { after, test } from 'node:test';
import { userIs } from '../../app/src/core/account-change.ts';
import { advance, now } from '../../app/src/core/clock.ts';
import { logout } from '../../app/src/core/server-client.ts';
import { file } from '../../app/src/core/store.ts';
import { noteKnown } from '../../app/src/kream/price/own-known.ts';
import { answerPrices } from '../../app/src/kream/price/requests.ts';
import { useLogins } from '../../app/src/kream/price/rest.ts';
import { keepRows, list, planOf, pub, type Row, rowOf, state } from '../../app/src/kream/price/rows.ts';
import { nextRow, wantsChange } from '../../app/src/kream/price/scheduler.ts';
import { all, keyOf } from '../../app/src/kream/price/settings.ts';
import { close, others, pending, take } from '../../app/src/kream/price/turn.ts';
import { until } from '../app.ts';
import { ask, jw, world } from '../at-practice.ts';

answerPrices();
after(close);

const rows = [
  rowOf({ id: '123456', kind: 'ask', pid: '7', size: '270', price: 150_000 }),
  rowOf({ id: 'P123456', kind: 'pask', pid: '7', size: '270', price: 150_000 }),
  rowOf({ id: 'p1700000000000', kind: 'ask', prov: true }),
];
for (const row of rows) list.set(row.id, row);

const planFor = ({ price }: Row, target: number) => ({ plan: { change: true, target }, price, rival: null });

test('the floors of hundreds of asks are saved, planned and shown once for all', async () => {
  const ids = Array.from({ length: 300 }, (_, n) => String(500_000 + n));
  for (const id of ids) list.set(id, rowOf({ id, kind: 'ask', pid: id, size: '270', price: 150_000 }));
  let lists = 0;
  jw.onKprice(({ type }) => type === 'rows' && lists++);
  world.requests.length = 0;
  const entries = ids.map(id => ({ id, patch: { floor: 90_000 } }));
  assert.equal((await ask('kpriceSave', entries)).saved, 300);
  await until('their plans', () => list.get(ids.at(-1)!)!.planned);
  for (const id of ids) {
    list.delete(id);
    delete all()[`bid:${id}`];
  }
  assert.deepEqual([world.requests.length, lists], [1, 2]);
});

test('bounds are saved for rows with a number, and whatever is no amount takes them away', async () => {
  const patch = { floor: 90_000, ceil: 190_000, step: 3000, auto: true, other: 1 };
  const entries = ['123456', 'P123456', 'p1700000000000', '12a45'].map(id => ({ id, patch }));
  assert.deepEqual(await ask('kpriceSave', entries), { ok: true, saved: 2, queued: 0, bad: [] });
  const saved = { floor: 90_000, ceil: 190_000, step: 3000 };
  assert.deepEqual(all(), { 'bid:123456': saved, 'bid:P123456': saved });

  const odd = { floor: 90_000.5, price: -1, step: 'x', auto: true };
  assert.equal((await ask('kpriceSave', [{ id: '123456', patch: odd }])).saved, 1);
  assert.deepEqual(all()['bid:123456'], { ...saved, floor: null });
  assert.deepEqual(await ask('kpriceSet', 'bid:1234', { floor: 90_000 }), { ok: false });

  pending.add('123456');
  const second = await ask('kpriceSave', [{ id: '123456', patch: { price: 160_000 } }]);
  pending.clear();
  assert.deepEqual([second.queued, second.bad.length], [0, 1], 'another price is on its way already');
});

test('bounds that the disk does not take are not said to be saved', async () => {
  const path = file('kprice-settings.json');
  rmSync(path);
  mkdirSync(path);
  const { saved, bad } = await ask('kpriceSave', [{ id: '123456', patch: { floor: 120_000 } }]);
  rmSync(path, { recursive: true });
  assert.deepEqual([saved, bad.length, all()['bid:123456']?.floor], [0, 1, 120_000]);
  await ask('kpriceSave', [{ id: '123456', patch: { floor: null } }]);
});

test('competition that could not be switched on is off; switching it off always holds', async () => {
  const path = file('kprice-settings.json');
  const whileFull = async (auto: boolean) => {
    rmSync(path);
    mkdirSync(path);
    const { ok } = await ask('kpriceSet', 'bid:123456', { auto });
    rmSync(path, { recursive: true });
    return [ok, all()['bid:123456']?.auto];
  };
  assert.deepEqual(await whileFull(true), [false, false]);
  assert.equal((await ask('kpriceSet', 'bid:123456', { auto: true })).ok, true);
  assert.deepEqual(await whileFull(false), [false, false]);
  await ask('kpriceSet', 'bid:123456', { auto: false });
});

test('no price competes before the other account is known, for an hour at the most', async () => {
  let isLinked = true;
  useLogins({ isLinked: () => isLinked, noteLost: () => {} });
  // Nobody looks at a market meanwhile.
  others.areAtWork = () => true;
  const competing = rows.slice(0, 2);
  const look = () =>
    competing.map(row => {
      all()[keyOf(row)] = { auto: true, floor: 100_000 };
      Object.assign(row, { planned: planFor(row, 140_000), changedAt: 0, state: '' });
      return [wantsChange(row), pub(row).state];
    });
  const held = [false, 'held'];
  const free = [true, ''];
  assert.deepEqual(look(), [held, held]);
  assert.match(pub(rows[0]!).note, /판매자센터 입찰을 못 읽어/);
  isLinked = false;
  assert.deepEqual(look(), [free, free]);
  isLinked = true;
  noteKnown('ask');
  assert.deepEqual(look(), [held, free]);
  await advance(3_600_000);
  assert.deepEqual(look(), [free, free]);
  useLogins({ isLinked: () => false, noteLost: () => {} });
  others.areAtWork = () => false;
  for (const row of competing) {
    delete all()[keyOf(row)];
    row.planned = null;
  }
});

test('the screen says that another tool keeps the watch from its work', async () => {
  const said: string[] = [];
  jw.onKprice(update => update.type === 'msg' && said.push(update.msg));
  others.areAtWork = () => true;
  state.listAt = now() - 90_000;
  await ask('kpriceWatch', true, 'ask');
  assert.match(said.splice(0).join(), /다른 KREAM 작업이 끝난 뒤에/);
  // It has soon done, and the list is read as promised.
  others.areAtWork = () => false;
  await advance(6000);
  assert.match(said.splice(0).join(), /목록을 읽는 중/);
  others.areAtWork = () => true;
  await advance(80_000);
  assert.match(said.splice(0).join(), /다른 KREAM 작업이 끝난 뒤에/);
  others.areAtWork = () => false;
  await advance(5000);
  assert.match(said.join(), /지켜보고 있어요/);
  await ask('kpriceWatch', false, 'ask');
});

test('hundreds of others on the open screen don’t keep an ask that competes from its turn', () => {
  for (const row of rows) row.at = now();
  const names = ['300001', '300002', '300003', '300004', '300005'];
  // The first was looked at before the clock was set back.
  const times = [now() + 86_400_000, 2, 3, 4, 5];
  for (const [n, id] of names.entries()) list.set(id, rowOf({ id, kind: 'ask', pid: '8', at: times[n] }));
  for (const id of ['300004', '300005']) all()[`bid:${id}`] = { auto: true };
  state.watch = 'ask';
  const looks = names.map(() => {
    const { id } = nextRow()!;
    list.get(id)!.at = now();
    return id;
  });
  state.watch = '';
  for (const id of names) list.delete(id);
  assert.deepEqual(looks, ['300004', '300001', '300005', '300002', '300003']);
});

test('neither a price that can’t be set nor one that was tried in vain takes the turn of others', () => {
  const competing = (id: string, target: number) => {
    const row = rowOf({ id, kind: 'ask', pid: '8', size: '270', price: 120_000, at: now() });
    row.planned = planFor(row, target);
    all()[`bid:${id}`] = { auto: true, floor: 110_000, ceil: 130_000 };
    list.set(id, row);
    return row;
  };
  const targets = [115_500, 109_000, 131_000, 120_000, 115_000, 114_000];
  const wanting = targets.map((target, n) => competing(String(300_001 + n), target)).filter(wantsChange);
  assert.deepEqual(
    wanting.map(row => planOf(row)!.target),
    [115_000, 114_000],
  );
  Object.assign(wanting[0]!, { at: now() - 200_000, changedAt: now() - 150_000 });
  assert.ok(wantsChange(wanting[0]!));
  assert.equal(nextRow(), wanting[1]);
  for (const n of targets.keys()) {
    list.delete(String(300_001 + n));
    delete all()[`bid:${300_001 + n}`];
  }
});

test('a price whose turn comes after the logout is said not to stand, until something else is set', async () => {
  const [row, other] = rows as [Row, Row];
  const before = other.price;
  userIs('one');
  const turn = take('load')!;
  const orders = [row, other].map(({ id }) => ({ id, patch: { price: 160_000 } }));
  assert.equal((await ask('kpriceSave', orders)).queued, 2);
  userIs('two');
  turn.end();
  await until('its turn', () => !pending.size);
  assert.deepEqual(
    [pub(row).state, pub(row).note],
    ['dropped', '로그아웃해서 160,000원으로 바꾸지 못했어요.'],
  );
  await ask('kpriceSave', [{ id: row.id, patch: { ceil: 190_000 } }]);
  assert.equal(pub(row).state, '');

  assert.equal(pub(other).state, 'dropped');
  for (const price of [160_000, before]) {
    other.price = price;
    keepRows();
  }
  assert.equal(pub(other).state, '', 'he has set both himself, at KREAM');
});

test('only what has the right form reaches KREAM, and only from whoever is logged in', async () => {
  const refused = { ok: false };
  assert.deepEqual(await ask('kpriceConv', '123456', true), refused);
  assert.deepEqual(await ask('kpriceSell', '12a', '270', 100_000), refused);
  assert.deepEqual(await ask('kpriceChange', 'p1700000000000'), refused);
  assert.match((await ask('kpriceNow', '123456')).message, /하한가를 먼저/);
  await logout();
  assert.equal((await ask('kpriceWatch', true, 'ask')).ok, false);
  assert.deepEqual(await ask('kpriceSave', []), refused);
  assert.equal((await ask('kpriceRows')).length, rows.length);
});
