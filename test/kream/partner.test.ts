/** The partner centre: its lists are read as its own pages get them, and a press there counts once, whatever comes back. */
import assert from 'node:assert/strict';
import { after, afterEach, test } from 'node:test';
import { advance, now } from '../../app/src/core/clock.ts';
import * as client from '../../app/src/core/server-client.ts';
import { read } from '../../app/src/core/store.ts';
import { isBusy as isDeleting, pause } from '../../app/src/kream/bids/index.ts';
import { inCentre } from '../../app/src/kream/partner/centre.ts';
import * as partner from '../../app/src/kream/partner/index.ts';
import { isSameModel } from '../../app/src/kream/partner/lookup.ts';
import { readPages, soldOf } from '../../app/src/kream/partner/sold.ts';
import { lookUp } from '../../app/src/kream/price/card/lookup.ts';
import { placeNew } from '../../app/src/kream/price/card/place.ts';
import { card } from '../../app/src/kream/price/card/rows.ts';
import { changeNow, readAnew } from '../../app/src/kream/price/change.ts';
import { joint } from '../../app/src/kream/price/joint.ts';
import { load } from '../../app/src/kream/price/load.ts';
import { set } from '../../app/src/kream/price/orders.ts';
import { changePartner, loadPartner, readPartner } from '../../app/src/kream/price/partner-rows.ts';
import { plan } from '../../app/src/kream/price/plan.ts';
import { remove, setConversion } from '../../app/src/kream/price/removal.ts';
import { noteLeft, useLogins } from '../../app/src/kream/price/rest.ts';
import { list, planOf, pub, rowOf, state } from '../../app/src/kream/price/rows.ts';
import { compete } from '../../app/src/kream/price/scheduler.ts';
import { all, competes } from '../../app/src/kream/price/settings.ts';
import { busy, close, take } from '../../app/src/kream/price/turn.ts';
import { PARTNER_LOGIN_GONE } from '../../app/src/kream/work-window.ts';
import type { MarketGood } from '../../practice/catalogue.ts';
import { quotesOf } from '../../practice/quotes.ts';
import { orderOf, sellerAt } from '../../practice/sites/kream/selling/seller.ts';
import { centreAt } from '../../practice/sites/kream-partner/account.ts';
import { DEMO } from '../../practice/world.ts';
import { until } from '../app.ts';
import { seller as own, site as ownSite, signIn, world } from './at-kream.ts';

await signIn('kreampartner');
client.init({ base: world.serverUrl, version: '1.0.0' });
await client.login(DEMO.email, DEMO.password, false);
after(close);
joint.changePartner = changePartner;
joint.readPartner = readPartner;
const site = world.site('kreampartner');
const seller = sellerAt(site);
const centre = centreAt(site);

afterEach(() => {
  site.habits.clear();
  ownSite.habits.clear();
  site.face = 'normal';
  seller.writes.length = 0;
  seller.rivals = [];
});

test('all asks of several pages are read, and the goods that wait for a price', async () => {
  const [asks, stock] = await Promise.all([partner.list(), partner.waitList()]);
  assert.ok(asks.ok && stock.ok);
  assert.equal(asks.partial, false);
  assert.deepEqual(
    asks.rows.map(({ id, price }) => [id, price]),
    seller.asks.map(({ id, price }) => [id, price]),
  );
  const [first] = asks.rows;
  const { good, size, price } = seller.asks[0]!;
  assert.match(first!.oid, /^A-SN\d+$/);
  assert.deepEqual([first!.pid, first!.size, first!.inv, first!.q95], [good.no, size, false, false]);
  assert.ok(first!.payout! < price && first!.name && first!.model);
  assert.equal(asks.rows.filter(({ inv }) => inv).length, centre.stored.size);
  assert.deepEqual(
    stock.rows.map(({ pid, size, qty, q95 }) => [pid, size, qty, q95]),
    centre.waiting.map(({ good, size, qty, isFlawed }) => [good.no, size, qty, isFlawed]),
  );
});

test('a reading that ends at its limit is not whole', async () => {
  const before = seller.asks;
  seller.fillAsks(520);
  const asks = await partner.list();
  seller.asks = before;
  assert.ok(asks.ok);
  assert.deepEqual([asks.rows.length, asks.partial], [500, true]);
});

test('a list whose asks can’t be told is not read', async () => {
  site.serve('/api/v1/market/asks', { body: { items: [{ number: 1 }, { number: 2 }], total: 2 } });
  const asks = await partner.list();
  site.serve('/api/v1/market/asks', { times: 0 });
  assert.deepEqual(asks, { ok: false, message: '판매자센터 입찰 목록을 읽지 못했어요.' });
});

test('sales of all time are read page by page', async () => {
  seller.fillSales(112, 8);
  const settled = [...seller.sales, ...seller.storedSales].filter(sale => sale.settled);
  let sold: Awaited<ReturnType<typeof partner.soldList>> | undefined;
  void partner.soldList().then(answer => {
    sold = answer;
  });
  // Between two pages the program rests.
  await until('the sales', async () => sold ?? void (await advance(300)));
  assert.ok(sold?.ok);
  assert.deepEqual([sold.rows.length, sold.total, sold.partial], [settled.length, settled.length, false]);
  assert.ok(sold.rows.some(({ kind }) => kind === 'storage'));
});

test('behind the fiftieth page sales are read as long as there is something new, of the longest list 300 pages', async () => {
  const pageOf = (page: number) =>
    Array.from({ length: 10 }, (_, at) => ({ order_oid: `A-${(page - 1) * 10 + at + 1}` }));
  const refs = (from: number, to: number) =>
    new Set(Array.from({ length: to - from + 1 }, (_, at) => `kp:A-${from + at}`));
  const cases: [known: Set<string>, count: number, read: number][] = [
    [new Set(), 620, 620],
    [new Set(), 4000, 3000],
    [refs(1, 620), 620, 510],
    // What an earlier reading has left behind the fiftieth page, with three new sales before it.
    [refs(4, 503), 623, 630],
    [refs(521, 900), 900, 530],
  ];
  for (const [known, count, read] of cases) {
    const items = await readPages(pageOf(1), count, known, async page => pageOf(page));
    assert.equal(items.length, read, `${known.size} of ${count}`);
  }
});

test('a product is found by its model, and by its address', async () => {
  const { good } = seller.asks[0]!;
  const byModel = await partner.lookup(` ${good.model.toLowerCase()} `);
  const byAddress = await partner.lookup(`https://kream.co.kr/products/${good.no}?size=`);
  assert.ok(byModel.ok && byAddress.ok);
  assert.equal(byModel.base.pid, good.no);
  assert.deepEqual(byAddress, byModel);
  assert.deepEqual(
    byModel.sizes.map(({ size }) => size),
    good.sizes,
  );
});

const listed = (at: number) => {
  const { id } = seller.asks[at]!;
  return { id: `P${id}`, oid: orderOf(id, centre.stored.has(id)), page: 1 };
};
const wrote = () => seller.writes.map(({ what, of }) => `${what} ${of}`);

test('an ask is changed, converted and removed where it stands now', async () => {
  const [first, moved] = [listed(0), listed(130)];
  const [id, movedId] = [first.id.slice(1), moved.id.slice(1)];
  assert.deepEqual(await partner.change(first, 234_000), { status: 'ok', reason: '' });
  const overtaken = { status: 'fail', reason: 'overtaken' };
  assert.deepEqual(await partner.change(first, 236_000, () => 'overtaken'), overtaken);
  assert.equal(seller.asks[0]!.price, 234_000);
  assert.equal((await partner.setConversion(first, true)).status, 'ok');
  assert.ok(centre.converts.has(id));
  assert.equal((await partner.remove(moved)).status, 'ok');
  assert.equal((await partner.remove(moved)).status, 'skip');
  assert.equal((await partner.change(moved, 234_000)).status, 'fail');
  assert.deepEqual(wrote(), [`change ${id}`, `storage ${id}`, `delete ${movedId}`]);
});

test('what was pressed and never answered is unsure, what was refused has failed; nothing is pressed twice', async () => {
  const ask = listed(0);
  const id = ask.id.slice(1);
  site.habits.add('broken-writes');
  assert.equal((await partner.change(ask, 240_000)).status, 'unsure');
  site.habits.clear();
  site.habits.add('refusing');
  const refused = await partner.change(ask, 250_000);
  assert.equal(refused.status, 'fail');
  assert.match(refused.reason, /403/);
  assert.deepEqual(wrote(), [`change ${id}`, `change ${id}`]);
});

test('exactly one ask is placed, and the centre’s own words tell what came of it', async () => {
  const { good } = seller.asks[0]!;
  const size = good.sizes[1]!;
  const ask = { pid: good.no, size, price: 345_000, converts: true };
  assert.deepEqual(await partner.place(ask), { status: 'ok', reason: '' });
  const [placed] = seller.asks;
  assert.deepEqual([placed!.good.no, placed!.size, placed!.price], [good.no, size, 345_000]);
  assert.ok(centre.converts.has(placed!.id));

  const refused = await partner.place({ ...ask, price: 345_500, converts: false });
  assert.equal(refused.status, 'fail');
  assert.match(refused.reason, /판매 희망가를 확인/);
  assert.match((await partner.place({ ...ask, size: '999' })).reason, /999/);
  assert.equal(seller.writes.length, 2);
});

test('what has waited for the centre is not placed in the next account there', async () => {
  const found = await lookUp(seller.asks[0]!.good.model, 'partner');
  assert.ok(found.ok, found.message);
  const { key } = found.rows[0]!;
  const row = () => card.rows.get(key)!;
  const work = Promise.withResolvers<void>();
  const job = inCentre(() => work.promise);
  await placeNew([{ key, price: 345_000 }], 30);
  await until('its turn', () => /등록하는 중/.test(row().note));
  noteLeft('kreampartner');
  work.resolve();
  await job;
  await until('its end', () => row().state !== 'changing');
  assert.deepEqual([row().state, seller.writes], ['fail', []]);
});

// ---- in the watch over prices ------------------------------------------------------------------------------

const few = () => {
  seller.fillAsks(6);
  const [ask] = seller.asks;
  // Nobody else asks as little.
  ask!.price = 60_000;
  return { ask: ask!, id: `P${ask!.id}` };
};
const undercut = ({ good, size }: { good: MarketGood; size: string }, price: number) =>
  seller.rivals.push({ no: good.no, size, price, kind: 'normal', until: Number.POSITIVE_INFINITY });

test('the floor of a new ask goes to it, and to no older one of the user’s that is just like it', async () => {
  const found = await lookUp(seller.asks[0]!.good.model, 'partner');
  assert.ok(found.ok, found.message);
  const { key, pid, size } = found.rows[0]!;
  const older = rowOf({ id: '31999999', kind: 'ask', pid, size, price: 346_000 });
  list.set(older.id, older);
  await placeNew([{ key, price: 346_000, floor: 300_000 }], 30);
  const rows = () => [...list.values()].filter(({ price }) => price === 346_000);
  await until('the new one', () => rows().length === 2);
  await loadPartner(false);
  assert.deepEqual(
    rows().map(row => [row.prov, pub(row).floor]),
    [
      [false, null],
      [false, 300_000],
    ],
  );
  list.clear();
});

test('an ask at the centre answers its rival, and what was set for it stays until it is gone for certain', async () => {
  site.habits.add('crowded');
  const { ask, id } = few();
  assert.equal((await loadPartner(false)).ok, true);
  assert.deepEqual([list.get(id)?.kind, list.get(id)?.price, list.size], ['pask', 60_000, 6]);
  undercut(ask, 55_000);
  await loadPartner(false);
  // The user has just set another price at the centre itself.
  ask.price = 58_000;
  assert.match((await changeNow(id)).message, /그사이 달라져서/);
  assert.deepEqual(wrote(), []);
  set(`bid:${id}`, { floor: 52_000, auto: true });
  Object.assign(list.get(id)!, { changedAt: 0 });
  await loadPartner(false);
  assert.equal(seller.asks.find(one => one.id === ask.id)!.price, 54_000);
  undercut(ask, 40_000);
  Object.assign(list.get(id)!, { changedAt: 0 });
  await loadPartner(false);
  assert.deepEqual(wrote(), [`change ${ask.id}`]);
  assert.equal(read<{ id: string; to: number }[]>('kprice-log.json', [])[0]!.to, 54_000);

  seller.sell(ask.id);
  site.face = 'signed-out';
  assert.equal((await loadPartner(false)).ok, false);
  assert.ok(list.has(id) && all()[`bid:${id}`]);
  site.face = 'normal';
  await loadPartner(false, { wait: true });
  assert.ok(!list.has(id) && !all()[`bid:${id}`]);
  const waiting = [...list.values()].filter(({ wait }) => wait);
  assert.equal(waiting.length, centre.waiting.length);
  Object.assign(waiting[0]!, { volAt: 7 });
  await loadPartner(false, { wait: true, listOnly: true });
  assert.ok(list.get(waiting[0]!.id)!.volAt, 'its trades are not read anew with every list');
});

test('limits and competition outlast an empty list, but not for ever', async () => {
  const { id } = few();
  await loadPartner(false);
  const key = `bid:${id}`;
  all()[key] = { floor: 55_000, ceil: 90_000, step: 3_000, auto: true };
  const shown = () => {
    const { floor, ceil, step, auto, price } = pub(list.get(id)!);
    return { floor, ceil, step, auto, price };
  };
  const before = shown();
  const { asks } = seller;
  seller.asks = [];
  await loadPartner(false);
  assert.equal(list.has(id), false);
  seller.asks = asks;
  await loadPartner(false);
  assert.deepEqual([shown(), competes(/^bid:P/)], [before, true]);

  // He has sold the last one.
  seller.asks = [];
  await loadPartner(false);
  all()[key]!.awaySince = Number(all()[key]!.awaySince) - 86_400_000;
  assert.equal(competes(/^bid:P/), false);
  delete all()[key];
});

test('goods in storage don’t follow normal asks, though the centre ranks them together', async () => {
  site.habits.add('crowded');
  const { ask } = few();
  const stored = seller.asks.find(({ id }) => centre.stored.has(id))!;
  Object.assign(stored, { good: ask.good, size: ask.size, price: ask.price + 10_000 });
  const id = `P${stored.id}`;
  all()[`inv:${id}`] = { floor: 40_000, auto: true };
  await loadPartner(false);
  const { rank, fast, price, plan } = pub(list.get(id)!);
  assert.deepEqual([rank, fast, price, plan!.change], [2, price, stored.price, false]);
  assert.deepEqual(wrote(), []);
  delete all()[`inv:${id}`];
  list.clear();
});

test('the user’s asks in his two accounts are no rivals, nor are his goods in storage', async () => {
  for (const one of [site, ownSite]) one.habits.add('crowded');
  const { ask, id } = few();
  const personal = { ...ask, id: '31999999', price: 61_000 };
  own.asks = [personal];
  const about = { pid: ask.good.no, size: ask.size, price: personal.price };
  list.set(personal.id, rowOf({ ...about, id: personal.id, kind: 'ask' }));
  const targets = async (ids: string[]) => {
    for (const id of ids) assert.ok('ok' in (await readAnew(list.get(id)!)));
    const rows = ids.map(id => list.get(id)!);
    assert.equal(await plan(rows), '');
    return rows.map(row => planOf(row)!.target);
  };
  // Nobody has looked at the centre's asks yet.
  list.delete(id);
  state.centreAt = 0;
  useLogins({ isLinked: () => true, noteLost: () => {} });
  assert.deepEqual(await targets([personal.id]), [null]);
  assert.deepEqual(await targets([personal.id, id]), [null, null]);
  undercut(ask, 59_000);
  assert.deepEqual(await targets([personal.id, id]), [58_000, 58_000]);
  useLogins({ isLinked: () => false, noteLost: () => {} });

  const stored = { pid: ask.good.no, size: ask.size, fast: 70_000 };
  const [kept, cheaper, flawed] = [
    rowOf({ ...stored, id: '41999999', kind: 'inv', price: 71_000 }),
    rowOf({ ...stored, id: 'P42999999', kind: 'pinv', price: 70_000 }),
    rowOf({ ...stored, id: 'P43999999', kind: 'pinv', price: 68_000, q95: true, f95: 68_000 }),
  ];
  for (const row of [kept, cheaper, flawed]) list.set(row.id, row);
  await plan([kept, cheaper, flawed]);
  assert.deepEqual(
    [kept, cheaper, flawed].map(row => planOf(row)!.change),
    [false, false, false],
  );
  list.clear();
});

test('no account answers the other one for want of knowing it', async () => {
  for (const one of [site, ownSite]) one.habits.add('crowded');
  const { ask, id } = few();
  const personal = { ...ask, id: '31999998', price: 59_000 };
  own.asks = [personal];
  joint.compete = compete;
  useLogins({ isLinked: () => true, noteLost: () => {} });
  all()[`bid:${id}`] = { floor: 40_000, auto: true };
  await loadPartner(false);
  // A reading that has failed, and the rest after it, tell nothing of them.
  ownSite.face = 'failing';
  assert.equal((await load(false, { listOnly: true })).ok, false);
  ownSite.face = 'normal';
  await loadPartner(false);
  assert.deepEqual([wrote(), pub(list.get(id)!).state], [[], 'held']);
  await load(false, { listOnly: true });
  await loadPartner(false);
  assert.deepEqual([wrote(), pub(list.get(id)!).state], [[], '']);

  // The list of sales takes minutes, and nobody could sell meanwhile.
  state.centreAt = 0;
  const reading = Promise.withResolvers<void>();
  const sales = inCentre(() => reading.promise);
  assert.ok('ok' in (await readAnew(list.get(personal.id)!)));
  reading.resolve();
  await sales;

  list.clear();
  state.centreAt = 0;
  const { bid } = quotesOf('kream', ask.good, now()).find(({ size }) => size === ask.size)!;
  ask.price = Math.ceil((bid! * 1.04) / 1000) * 1000;
  personal.price = ask.price + 1000;
  all()[`bid:${personal.id}`] = { floor: 40_000, auto: true };
  await load(false);
  assert.deepEqual(own.writes, []);

  // An ask that begins to compete once its market was read, and the centre was not.
  list.clear();
  state.centreAt = 0;
  all()[`bid:${personal.id}`] = { floor: 40_000 };
  await load(false);
  const row = list.get(personal.id)!;
  const { at } = row;
  assert.equal(row.normal, ask.price);
  set(`bid:${personal.id}`, { auto: true });
  const turn = take('load')!;
  await compete(turn, row);
  turn.end();
  await until('the next look', async () => row.at > at || own.writes.length || void (await advance(200)));
  await until('its end', () => !busy());
  assert.deepEqual(own.writes, []);
  useLogins({ isLinked: () => false, noteLost: () => {} });
  for (const id of list.keys()) delete all()[`bid:${id}`];
  list.clear();
});

test('a personal ask whose own page tells nothing is no rival at the centre either', async () => {
  for (const one of [site, ownSite]) one.habits.add('crowded');
  const { ask, id } = few();
  const personal = { ...ask, id: '31999997', price: 59_000 };
  own.asks = [personal];
  ownSite.serve(`/my/selling/${personal.id}`, { status: 404, body: '<p>404</p>' });
  all()[`bid:${id}`] = { floor: 40_000, auto: true };
  await load(false, { listOnly: true });
  for (let n = 0; n < 60; n++) {
    const other = rowOf({ id: String(32_000_000 + n), kind: 'ask', size: ask.size, price: 90_000 });
    list.set(other.id, other);
  }
  await loadPartner(false);
  assert.deepEqual(wrote(), []);
  undercut(ask, 58_000);
  await loadPartner(false);
  assert.equal(seller.asks[0]!.price, 57_000);
  delete all()[`bid:${id}`];
  list.clear();
});

test('asks of the centre are converted and taken back from the watch', async () => {
  few();
  await loadPartner(false);
  const [first, second, third] = seller.asks.map(({ id }) => `P${id}`) as [string, string, string];
  assert.equal((await setConversion(second, true)).ok, true);
  assert.equal((await setConversion(second, true)).ok, true);
  assert.equal((await setConversion(third, true)).ok, false);
  const removed = await remove([first, first, third, 'P99999']);
  assert.deepEqual([removed.done, removed.fail], [2, 0]);
  assert.ok(!list.has(first) && !list.has(third));
  assert.deepEqual(
    wrote(),
    [`storage ${second}`, `delete ${first}`, `delete ${third}`].map(line => line.replace(' P', ' ')),
  );
});

test('an ask that stands isn’t called deleted where the centre’s list comes empty', async () => {
  const { id } = few();
  await loadPartner(false);
  all()[`bid:${id}`] = { floor: 52_000 };
  site.serve('/api/v1/market/asks', { body: { items: [], total: 0 } });
  const removed = await remove([id]);
  site.serve('/api/v1/market/asks', { times: 0 });
  assert.deepEqual([removed.done, removed.fail, wrote()], [0, 1, []]);
  assert.ok(list.has(id) && all()[`bid:${id}`]);
});

test('personal asks are deleted together, and stored goods go back to waiting', async () => {
  own.fillAsks(3);
  own.fillStored(2);
  const [first, second] = own.asks.map(({ id }) => id) as [string, string];
  const stored = own.stored.find(({ price }) => price)!;
  const { price } = stored;
  for (const id of [first, second]) list.set(id, rowOf({ id, kind: 'ask' }));
  const { id } = stored;
  list.set(id, rowOf({ id, kind: 'inv', invState: 'live', oid: orderOf(id, true), price }));
  all()[`inv:${id}`] = { auto: true };
  const removing = remove([first, second, stored.id]);
  await until('the asks’ turn', isDeleting);
  assert.deepEqual(pause(true), { ok: false }, 'nobody could let it go on');
  const removed = await removing;
  assert.deepEqual([removed.ok, removed.done, removed.fails], [true, 3, []]);
  assert.deepEqual([own.asks.length, stored.price], [1, null]);
  assert.ok(!list.has(first) && !list.has(second));
  const row = list.get(stored.id)!;
  assert.deepEqual([row.price, row.lastPrice, row.invLabel], [null, price, '판매대기']);
  assert.equal(pub(row).auto, false, 'whatever price he puts them on sale for again stays');
  assert.equal((await remove([stored.id])).ok, false);
});

test('a login that the centre renews by itself is not gone', async () => {
  site.habits.add('old-token');
  assert.equal((await partner.list()).ok, true);
  assert.equal(site.habits.size, 0);
});

test('a login that is gone is told by every reading', async () => {
  site.face = 'signed-out';
  for (const read of [partner.list, partner.waitList, partner.soldList]) {
    assert.deepEqual(await read(), { ok: false, login: true, message: PARTNER_LOGIN_GONE });
  }
});

test('model numbers and settlements are judged as the centre writes them', () => {
  const models: [string, string, boolean][] = [
    ['dx5025 100', 'DX5025-100', true],
    ['AB1234', 'ZZ9999/AB-1234', true],
    ['1AB123 F0002', '1AB123 XYZ7 F0002', true],
    ['1AB123 F0002', '1AB123 XYZ7 F0003', false],
    ['DX5025', 'DX5025-100', false],
  ];
  for (const [typed, listed, isSame] of models) assert.equal(isSameModel(typed, listed), isSame, typed);

  const late = { order_oid: 'A-SN1 2;3', date_ordered: '2026-03-01T20:00:00Z', settlement_type: '환불' };
  const { ref, sale_at, settle_at, status } = soldOf(late);
  assert.deepEqual([ref, sale_at, settle_at, status], ['kp:A-SN123', '2026-03-02', '2026-03-02', 'cancel']);
});
