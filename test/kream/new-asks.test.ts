/** New asks from the registration card, and sales at once: what is pressed, and what never is a second time. */
import assert from 'node:assert/strict';
import { after, afterEach, test } from 'node:test';
import { now, sleep } from '../../app/src/core/clock.ts';
import * as client from '../../app/src/core/server-client.ts';
import { lookUp } from '../../app/src/kream/price/card/lookup.ts';
import { isSameModel, typedOf } from '../../app/src/kream/price/card/models.ts';
import { placeNew } from '../../app/src/kream/price/card/place.ts';
import { planNew } from '../../app/src/kream/price/card/plan.ts';
import { card } from '../../app/src/kream/price/card/rows.ts';
import { load } from '../../app/src/kream/price/load.ts';
import { noteLeft } from '../../app/src/kream/price/rest.ts';
import { list, ofKind, pub } from '../../app/src/kream/price/rows.ts';
import { sellNow } from '../../app/src/kream/price/sell-now.ts';
import { all, settingsOf } from '../../app/src/kream/price/settings.ts';
import { busy, close, pending, take } from '../../app/src/kream/price/turn.ts';
import { volumes } from '../../app/src/kream/price/volumes.ts';
import { stopAll, useBrowser } from '../../app/src/market/slots.ts';
import { drySale, mockSale } from '../../app/src/probes/selling.ts';
import type { Tools } from '../../app/src/probes/tools.ts';
import { CATALOGUE } from '../../practice/catalogue.ts';
import { quotesOf } from '../../practice/quotes.ts';
import { DEMO } from '../../practice/world.ts';
import { until } from '../app.ts';
import { app } from '../links/browser.ts';
import { seller, site, world } from './at-kream.ts';

client.init({ base: world.serverUrl, version: '1.0.0' });
await client.login(DEMO.email, DEMO.password, false);
after(close);
after(stopAll);

afterEach(() => {
  site.habits.clear();
  seller.writes.length = 0;
});

const good = CATALOGUE.find(({ model }) => model === 'DD1391-100')!;
seller.asks = [];

test('a product is known by its address, its number and any spelling of its model', () => {
  const typed: [text: string, pid: string, model: string][] = [
    ['https://kream.co.kr/products/4011?size=270', '4011', ''],
    ['4011', '4011', ''],
    ['dx5025 100', '', 'DX5025100'],
    ['덩크', '', ''],
    ['ab', '', ''],
  ];
  for (const [text, pid, model] of typed) assert.deepEqual(typedOf(text), { pid, model });
  const same: [listed: string, typed: string, is: boolean][] = [
    ['DX5025-100', 'DX5025100', true],
    ['AA1111-001/AA1111-002', 'AA1111002', true],
    ['1BA123 ABC F0002', '1BA123 XYZ F0002', true],
    ['1BA123_V44_F0002', '1BA123F0002', true],
    ['1BA123_2DKV_F0L17', '1BA123 F0L17', true],
    ['1BA123 F0002', '1BA123 F0003', false],
    ['DX5025-100', 'DX5025-101', false],
  ];
  for (const [listed, wanted, is] of same)
    assert.equal(isSameModel(listed, wanted), is, `${listed} ${wanted}`);
});

test('sizes of a looked-up product are placed as entered, and watched with their bounds', async () => {
  const found = await lookUp('dd1391 100', 'personal');
  assert.ok(found.ok, found.message);
  assert.deepEqual(
    found.rows.map(({ size }) => size),
    good.sizes,
  );
  const [one, two, three] = found.rows;
  assert.ok(one!.plan && one!.plan.rec! < (one!.normal ?? one!.ask)!, 'a price below the market');
  const planned = await planNew([{ key: one!.key, price: 900_000, floor: 890_000 }]);
  assert.ok(planned.ok && planned.rows.length === 1);

  const placed = await placeNew(
    [
      { key: one!.key, price: 900_000, floor: 880_000, ceil: 950_000, step: 3000 },
      { key: two!.key, price: 901_000 },
      { key: three!.key, price: 900_500 },
      { key: 'gone', price: 900_000 },
    ],
    7,
  );
  assert.deepEqual([placed.queued, placed.bad.map(({ key }) => key)], [2, [three!.key, 'gone']]);
  assert.equal((await placeNew([{ key: one!.key, price: 902_000 }], 7)).queued, 0, 'its order waits already');
  await until('both asks', () => [one, two].every(row => card.rows.get(row!.key)!.state === 'done'));
  assert.deepEqual(
    seller.asks.map(({ size, price, days }) => [size, price, days]),
    [
      [two!.size, 901_000, 7],
      [one!.size, 900_000, 7],
    ],
  );
  await until('rest', () => !busy() && !pending.size);
  assert.ok((await load(false)).ok);
  assert.deepEqual(
    ofKind('ask').map(({ id, prov }) => [id, prov]),
    seller.asks.map(({ id }) => [id, false]).toReversed(),
  );
  const { floor, ceil, step } = settingsOf(list.get(seller.asks[1]!.id)!);
  assert.deepEqual([floor, ceil, step], [880_000, 950_000, 3000]);
});

test('new asks show the bounds of their own product at once, and go on with them under their numbers in the middle of a long look', async () => {
  const price = 907_000;
  // Just like one of them, but there for long and without a floor.
  const older = { id: '31000007', good, size: good.sizes[0]!, price, days: 60, placed: now() };
  seller.asks = [...seller.asks, older];
  assert.ok((await load(false)).ok);
  const looking = take('load')!;
  const order = async (model: string, floor: number) => {
    const found = await lookUp(model, 'personal');
    assert.ok(found.ok);
    assert.equal((await placeNew([{ key: found.rows[0]!.key, price, floor }], 7)).queued, 1);
  };
  const placed = () => seller.asks.filter(ask => ask.price === price);
  const areThere = (count: number) =>
    until(`${count} asks`, () => looking.letIn().then(() => placed().length === count && !pending.size));
  await order('DD1391-103', 860_000);
  await order(good.model, 870_000);
  await areThere(3);
  // Another pair of the same, which may go less far.
  await order(good.model, 880_000);
  const seen = new Set<string>();
  await until('their own pages', async () => {
    await looking.letIn();
    const rows = ofKind('ask').filter(row => row.price === price);
    for (const row of rows) {
      const { model } = row.prov ? row : placed().find(({ id }) => id === row.id)!.good;
      seen.add([row.prov ? 'new' : 'numbered', model, pub(row).floor].join(' '));
    }
    return rows.length === 4 && rows.every(({ prov, payout }) => !prov && payout);
  });
  looking.end();
  assert.deepEqual([...seen].toSorted(), [
    'new DD1391-100 870000',
    'new DD1391-100 880000',
    'new DD1391-103 860000',
    'numbered DD1391-100 ',
    'numbered DD1391-100 870000',
    'numbered DD1391-100 880000',
    'numbered DD1391-103 860000',
  ]);
});

test('the trades of a product are read once, however many lists ask for them', async () => {
  useBrowser(app);
  world.requests.length = 0;
  await Promise.all([volumes(true), volumes(true)]);
  const opened = world.requests.filter(({ path }) => path.startsWith(`/products/${good.no}`));
  assert.equal(opened.length, 1);
  assert.ok(ofKind('ask').every(({ vol }) => vol));
});

test('a size is sold at the price that was seen, or not at all', async () => {
  const { size, bid } = quotesOf('kream', good, now()).find(({ bid }) => bid)!;
  const moved = await sellNow(good.no, size, bid! + 1000);
  assert.match(moved.message, new RegExp(`지금 ${bid!.toLocaleString('ko-KR')}원`));
  assert.equal((await sellNow('40a', size, bid!)).ok, false);
  assert.equal(seller.writes.length, 0);

  const ask = ofKind('ask').find(row => row.size === size)!;
  all()[`bid:${ask.id}`] = { auto: true };
  const sell = () => sellNow(good.no, size, bid!, ask.id);
  const [first, second] = await Promise.all([sell(), sell()]);
  assert.deepEqual([first.ok, second.ok], [true, false]);
  assert.deepEqual(
    seller.writes.map(({ what, of }) => [what, of]),
    [['sale', `${good.no} ${size}`]],
  );

  await until('rest', () => !busy());
  assert.ok((await load(false)).ok);
  const told = ofKind('ask').filter(({ note }) => note.includes('KREAM에 남아 있어요'));
  assert.deepEqual(
    told.map(row => [row.size, settingsOf(row).auto]),
    [[size, false]],
    'the ask offers the same pair a second time',
  );

  site.habits.add('refusing');
  assert.match((await sellNow(good.no, size, bid!)).message, /403/);
  site.habits.clear();
  site.habits.add('broken-writes');
  seller.writes.length = 0;
  assert.equal((await sellNow(good.no, size, bid!)).unsure, true);
  site.habits.clear();
  await until('rest', () => !busy());
  await load(false, { listOnly: true });
  assert.equal((await sellNow(good.no, size, bid!)).ok, false, 'nobody knows yet');
  assert.equal(seller.writes.length, 1);
  await load(true, { listOnly: true });
  assert.equal((await sellNow(good.no, size, bid!)).ok, true, 'the user has looked');
});

test('a sale that waits for its turn is not made in the next account', async () => {
  const { size, bid } = quotesOf('kream', good, now()).find(({ bid }) => bid)!;
  const turn = take('refresh')!;
  const sale = sellNow(good.no, size, bid!);
  await sleep(10);
  noteLeft('kream');
  turn.end();
  assert.deepEqual([(await sale).ok, seller.writes], [false, []]);
});

test('a developer tries a sale out, at KREAM up to the last press and at a page of his own', async () => {
  const said: { status?: string; reason?: string }[] = [];
  const tools = { say: (...lines: object[]) => said.push(lines.at(-1)!) } as Partial<Tools>;
  const { size, bid } = quotesOf('kream', good, now()).findLast(({ bid }) => bid)!;
  await drySale({ ...tools, value: `${good.no}|${size}` } as Tools);
  await mockSale({ ...tools, value: `${import.meta.dirname}/sale.html` } as Tools);
  assert.deepEqual(
    said.map(({ status }) => status),
    ['fail', 'dry', 'ok', 'fail', 'fail'],
  );
  assert.ok(said[0]!.reason!.includes(bid!.toLocaleString('ko-KR')));
  assert.match(said[4]!.reason!, /82,000/);
  assert.equal(seller.writes.length, 0);
});

test('a release that nobody has sold yet is there with its sizes', async () => {
  const unsold = CATALOGUE.find(({ without }) => without === 'trades')!;
  const found = await lookUp(unsold.model, 'personal');
  assert.ok(found.ok, found.message);
  assert.deepEqual(
    found.rows.map(({ size, model, ask }) => [size, model, ask]),
    unsold.sizes.map(size => [size, unsold.model, null]),
  );
});
