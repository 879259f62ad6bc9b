/** The watch over the user's own asks: each follows its market down to its floor, and never does more than that. */
import assert from 'node:assert/strict';
import { after, afterEach, test } from 'node:test';
import { PATHS } from '../../app/contract/server.ts';
import { advance, now } from '../../app/src/core/clock.ts';
import { hearShell } from '../../app/src/core/requests.ts';
import * as client from '../../app/src/core/server-client.ts';
import { read } from '../../app/src/core/store.ts';
import { changeNow, readAnew, runNow } from '../../app/src/kream/price/change.ts';
import { loadInv, storageList, summary } from '../../app/src/kream/price/inventory.ts';
import { joint } from '../../app/src/kream/price/joint.ts';
import { listings, renewListings } from '../../app/src/kream/price/listings.ts';
import { load, MOST, summary as summaryOfAsks } from '../../app/src/kream/price/load.ts';
import { closeLookWindow } from '../../app/src/kream/price/look.ts';
import { save, set } from '../../app/src/kream/price/orders.ts';
import { NOT_PLANNED, plan } from '../../app/src/kream/price/plan.ts';
import { remove } from '../../app/src/kream/price/removal.ts';
import { answerPrices } from '../../app/src/kream/price/requests.ts';
import { noteLeft, rests, useLogins } from '../../app/src/kream/price/rest.ts';
import {
  forget,
  list,
  ofKind,
  planOf,
  pub,
  type Row,
  rowOf as rowFor,
  state,
  syncList,
} from '../../app/src/kream/price/rows.ts';
import { compete, schedule } from '../../app/src/kream/price/scheduler.ts';
import { all, competes } from '../../app/src/kream/price/settings.ts';
import { changeStock, withdrawStock } from '../../app/src/kream/price/stock-change.ts';
import { busy, close, others, pending, take } from '../../app/src/kream/price/turn.ts';
import { CATALOGUE } from '../../practice/catalogue.ts';
import { quotesOf } from '../../practice/quotes.ts';
import type { Crowd } from '../../practice/sites/kream/records.ts';
import { askRecord } from '../../practice/sites/kream/selling/lists.ts';
import { orderOf } from '../../practice/sites/kream/selling/seller.ts';
import { SLOW_LIST_MS } from '../../practice/sites/kream/selling/stock.ts';
import type { Visit } from '../../practice/sites/site.ts';
import { DEMO } from '../../practice/world.ts';
import { until } from '../app.ts';
import { shortenPauses } from '../bench/pace.ts';
import { jw, win } from '../bridge.ts';
import { app } from '../links/browser.ts';
import { seller, site, world } from './at-kream.ts';

client.init({ base: world.serverUrl, version: '1.0.0' });
await client.login(DEMO.email, DEMO.password, false);

hearShell(win);
answerPrices();
await shortenPauses(app);

site.habits.add('crowded');
after(close);

afterEach(() => {
  site.face = 'normal';
  site.habits.clear();
  site.habits.add('crowded');
  seller.writes.length = 0;
  seller.rivals = [];
});

type Ask = (typeof seller.asks)[number];

/** Two asks of one size that nobody else offers for less, and one of another product. */
const [first, second, third] = (() => {
  seller.fillAsks(3);
  const [one, two, three] = seller.asks as [Ask, Ask, Ask];
  const { bid } = quotesOf('kream', one.good, now()).find(({ size }) => size === one.size)!;
  const price = Math.ceil((bid! * 1.04) / 1_000) * 1_000;
  Object.assign(one, { price });
  Object.assign(two, { good: one.good, size: one.size, price: price + 2_000 });
  seller.asks.pop();
  return [one, two, three] as const;
})();

const rowOf = ({ id }: { id: string }): Row => list.get(id)!;
const undercut = ({ good, size }: Ask, price: number, kind: Crowd['kind'] = 'normal') =>
  seller.rivals.push({ no: good.no, size, price, kind, until: Number.POSITIVE_INFINITY });
const isAtRest = () => !busy() && !pending.size;

/** Moves time on whenever nobody is at work. */
const untilThen = (what: string, isSo: () => unknown) =>
  until(what, async () => {
    if (!isAtRest()) return false;
    if (isSo()) return true;
    await advance(5000);
    return false;
  });

/** A wait for what never comes passes quickly. */
const inVain = async <T>(task: Promise<T>): Promise<T> => {
  let isOver = false;
  const end = () => {
    isOver = true;
  };
  task.then(end, end);
  await until('its end', async () => {
    await advance(500);
    return isOver;
  });
  return task;
};

/** The next look at the market of an ask, and whatever follows from it. */
const look = async (ask: Ask, price: number) => {
  for (const row of list.values()) Object.assign(row, { at: row.id === ask.id ? 0 : now(), changedAt: 0 });
  await untilThen(`a look at ${ask.id}`, () => rowOf(ask).at && ask.price === price);
};

test('asks of one size answer their rival, not each other, and stop at the floor', async () => {
  assert.deepEqual(await load(false), { ok: true, message: '' });
  const { price } = first;
  // Each floor lies between two prices: the higher one is the last that may be asked.
  set(`bid:${first.id}`, { floor: price - 2_500, auto: true });
  set(`bid:${second.id}`, { floor: price - 1_500, auto: true });
  undercut(first, price - 1_000);
  await look(first, price - 2_000);
  // The rival stands at its floor, so it draws level; the user's other ask below is no reason to go on.
  await look(second, price - 1_000);
  site.habits.add('sparse-data');
  await look(first, price - 2_000);
  assert.match(rowOf(first).sales[0]!.when, /^20\d\d-/);
  undercut(first, price - 5_000);
  await look(second, price - 1_000);
  assert.deepEqual(
    seller.writes.map(({ what, of }) => [what, of]),
    [first, second].map(({ id }) => ['change', id]),
  );
  const log = read<{ id: string; from: number; to: number; auto: boolean }[]>('kprice-log.json', []);
  assert.deepEqual(
    log.map(({ id, from, to, auto }) => [id, from, to, auto]),
    [
      [second.id, price + 2_000, price - 1_000, true],
      [first.id, price, price - 2_000, true],
    ],
  );

  // He lowers one of them himself, at KREAM.
  seller.rivals = [];
  first.price = price - 9_000;
  all()[`bid:${second.id}`]!.floor = 20_000;
  await look(second, price - 1_000);
  await untilThen('his new price', () => rowOf(first).price === first.price);
  assert.deepEqual([seller.writes.length, second.price], [2, price - 1_000]);
  all()[`bid:${second.id}`]!.floor = price - 1_500;
  first.price = price - 2_000;
  assert.equal((await load(false)).ok, true);
});

test('an ask answers normal asks alone, and nobody where it is not known which they are', async () => {
  const { good } = third;
  const { size, normal } = quotesOf('kream', good, now()).find(({ normal, f95 }) => normal && f95)!;
  const price = normal! - 1_000;
  const ask = { ...third, size, price };
  seller.asks = [ask];
  const row = rowFor({ id: ask.id, kind: 'ask', pid: good.no, size, price });
  list.set(row.id, row);
  const target = async () => {
    assert.deepEqual(await readAnew(row), { ok: true });
    assert.equal(await plan([row]), '');
    return [row.normal, planOf(row)!.target];
  };
  undercut(ask, price - 3_000, 'fast');
  undercut(ask, price - 4_000, 'f95');
  assert.deepEqual(await target(), [price, null]);
  undercut(ask, price - 2_000);
  // His own ask for as much is of a product that nobody knows yet.
  const unread = rowFor({ id: '31900002', kind: 'ask', size, price: price - 2_000 });
  list.set(unread.id, unread);
  assert.deepEqual(await target(), [price - 2_000, price - 3_000]);
  list.delete(unread.id);

  const record = askRecord({ site, habits: site.habits, now: now() } as Visit, { id: ask.id });
  const { market, ...about } = record.body as { market: Record<string, number | null> };
  site.serve(`/api/m/asks/${ask.id}`, { body: { ...about, market: { ...market, lowest_normal: null } } });
  assert.deepEqual(await target(), [null, null]);
  site.serve(`/api/m/asks/${ask.id}`, { times: 0 });
  seller.asks = [first, second];
  list.delete(row.id);
});

test('goods of another kind at the same price are no rivals', async () => {
  const [good, quote] = CATALOGUE.flatMap(good =>
    quotesOf('kream', good, now()).map(quote => [good, quote] as const),
  ).find(([, { normal, fast, f95, overseas }]) => normal && fast && !f95 && !overseas)!;
  const { size } = quote;
  const price = Math.min(quote.normal!, quote.fast!) - 2_000;
  const about = { pid: good.no, size, price };
  const ask = { ...third, id: '31900001', good, size, price };
  const stored = { id: '35900001', good, size, price, last: null, isFlawed: false };
  const pages = '/api/m/asks/31900001';
  const target = async (row: Row) => {
    list.set(row.id, row);
    assert.deepEqual(await readAnew(row), { ok: true });
    assert.equal(await plan([row]), '');
    list.delete(row.id);
    seller.rivals = [];
    return planOf(row)!.target;
  };
  const [asks, pieces] = [seller.asks, seller.stored];

  seller.asks = [ask];
  const personal = () => target(rowFor({ ...about, id: ask.id, kind: 'ask' }));
  undercut(ask, price, 'f95');
  undercut(ask, price, 'f95');
  assert.equal(await personal(), null);
  undercut(ask, price);
  assert.equal(await personal(), price - 1_000);
  // An offer from abroad looks like a normal one, but where the ask's own page names it.
  const record = askRecord({ site, habits: site.habits, now: now() } as Visit, { id: ask.id });
  const { market, ...rest } = record.body as { market: object };
  site.serve(pages, { body: { ...rest, market: { ...market, lowest_overseas: price } } });
  undercut(ask, price);
  assert.equal(await personal(), null);
  site.serve(pages, { times: 0 });

  // The user's own normal ask stands at the same price.
  seller.stored = [stored];
  const kept = (q95: boolean) => {
    stored.isFlawed = q95;
    return target(rowFor({ ...about, id: stored.id, kind: 'inv', q95, invState: 'live' }));
  };
  assert.deepEqual([await kept(false), await kept(true)], [null, null]);
  undercut(ask, price, 'fast');
  assert.equal(await kept(false), price - 1_000);

  // He may have gone since, and the list that would tell doesn't come.
  const last = rowFor({ ...about, id: stored.id, kind: 'inv', invState: 'live' });
  last.asks = [{ size, price, qty: 2, fast: true }];
  list.set(last.id, last);
  site.serve(`/products/${good.no}`, { status: 302, headers: { Location: '/login' } });
  assert.ok('error' in (await inVain(readAnew(last))));
  site.serve(`/products/${good.no}`, { times: 0 });
  await plan([last]);
  assert.equal(planOf(last)!.target, null);
  seller.asks = [];
  undercut(ask, price, 'f95');
  assert.equal(await kept(true), price - 1_000);
  Object.assign(seller, { asks, stored: pieces });
});

test('the watch rests while the login is gone, and goes on after the next one', async () => {
  let isLinked = true;
  useLogins({ isLinked: () => isLinked, noteLost: () => (isLinked = false) });
  site.face = 'signed-out';
  // He has just logged in with another account: the page was asked for before.
  noteLeft('kream');
  assert.deepEqual([(await load(false)).ok, isLinked, rests('kream')], [false, true, false]);
  site.face = 'normal';
  const failedAt = state.listAt;
  await untilThen('the next account’s asks', () => state.listAt > failedAt);
  assert.ok(state.listAt - failedAt < 60_000);
  site.face = 'signed-out';
  noteLeft('kream');
  // Its own page is due, which only the user gets to see.
  const at = now() - 900_000;
  Object.assign(rowOf(first), { at, n: 4 });
  await untilThen('the end of the login', () => !isLinked);
  world.requests.length = 0;
  rowOf(first).triedAt = 0;
  await advance(60_000);
  assert.deepEqual([world.requests.length, rowOf(first).at], [0, at], 'its prices are as old as they were');
  site.face = 'normal';
  isLinked = true;
  await untilThen('the next look', () => rowOf(first).at > at);

  let said = '';
  jw.onKprice(update => {
    if (update.type === 'rows') said = update.msgs.ask;
    else if (update.type === 'msg' && update.kind === 'ask') said = update.msg;
  });
  world.server.serve(PATHS.pricePlan, { status: 500, body: {}, times: 1 });
  const listAt = now();
  state.listAt = rowOf(second).at = listAt;
  rowOf(first).at = at;
  await untilThen('a look without a plan', () => said === NOT_PLANNED);
  rowOf(first).at = at;
  await untilThen('the end of that message', () => /지켜보고 있어요/.test(said));
  assert.equal(state.listAt, listAt, 'it doesn’t wait for the next list');
});

test('a market that can not be read has its turn as any other, and the screen says when none can be read', async () => {
  let said = '';
  jw.onKprice(update => {
    if (update.type === 'rows') said = update.msgs.ask;
    else if (update.type === 'msg' && update.kind === 'ask') said = update.msg;
  });
  const pageOf = ({ good }: Ask) => `/products/${good.no}`;
  const looks = (ask: Ask) =>
    world.requests.filter(({ path }) => path.startsWith(`${pageOf(ask)}?size`)).length;
  const gone = { status: 404, body: '<!doctype html><p>404</p>' };
  seller.asks.push(third);
  site.serve(pageOf(third), gone);
  const before = looks(third);
  // Nothing competes there, and nobody looks at it.
  for (const _ of [1, 2]) assert.equal((await load(false)).ok, true);
  assert.deepEqual([looks(third) - before, /3건을 지켜보고/.test(said)], [1, true]);

  site.serve(pageOf(first), gone);
  const at = now() - 901_000;
  for (const ask of [first, second]) Object.assign(rowOf(ask), { at });
  await untilThen('the word for it', () => /^시세를 읽지 못해/.test(said));
  site.serve(pageOf(first), { times: 0 });
  await untilThen('the next look', () => rowOf(first).at > at || rowOf(second).at > at);
  assert.match(said, /지켜보고 있어요/);
  site.serve(pageOf(third), { times: 0 });
  seller.asks.pop();
  list.delete(third.id);
});

test('what was sold is not offered again, and a broken connection leaves the row open', async () => {
  const { id, good, size, price } = third;
  seller.asks.push(third);
  list.set(id, rowFor({ id, kind: 'ask', pid: good.no, size, price }));
  const sold = seller.asks;
  seller.asks = sold.filter(ask => ask !== third);
  const gone = await changeNow(id, { price: third.price + 1_000 });
  assert.match(gone.message, /확인하지 못해/);
  seller.asks = sold;
  site.habits.add('broken-writes');
  const unsure = await changeNow(id, { price: third.price + 1_000 });
  assert.deepEqual([unsure.ok, rowOf(third).state, seller.writes.length], [false, 'need', 1]);
});

test('a list that can not be read, or not whole, takes nothing away', async () => {
  const before = [...list.keys()];
  const settings = { ...all() };
  site.face = 'signed-out';
  assert.equal((await load(false)).ok, false);
  site.face = 'normal';
  site.serve('/api/o/asks/?tab=bidding&cursor=1', { body: { total: 3, items: [], next_cursor: null } });
  await load(false);
  site.serve('/api/o/asks/?tab=bidding&cursor=1', { times: 0 });
  assert.deepEqual([[...list.keys()], all()], [before, settings]);

  // The user looks into his other account, and comes back to hundreds of asks.
  const own = seller.asks;
  seller.asks = [{ ...third, id: '31900000' }];
  await load(false, { listOnly: true });
  assert.deepEqual([[...list.keys()], competes(/^bid:/)], [['31900000'], true]);
  const others = Array.from({ length: MOST }, (_, n) => ({ ...third, id: `${32_000_000 + n}` }));
  for (const { id, good, size } of others) list.set(id, rowFor({ id, kind: 'ask', pid: good.no, size }));
  seller.asks = [...own, ...others];
  await load(false, { listOnly: true });
  assert.ok(Object.values(all()).every(({ awaySince }) => !awaySince));
  seller.asks = own;
  await load(false, { listOnly: true });
  assert.deepEqual([[...list.keys()].sort(), all()], [before.toSorted(), settings]);

  assert.equal(syncList([first, third]), 2);
  assert.equal(forget([first.id]), 2);
  assert.deepEqual([...list.keys()], [third.id]);
});

test('orders wait for their turn and leave their outcome on the row', async () => {
  const { price } = third;
  const item = (patch: object) => ({ id: third.id, patch });
  assert.deepEqual(
    save([item({ floor: 19_000 }), item({ price: 0 }), item({ price: 50_500 })]).bad.length,
    3,
  );
  const { at } = rowOf(third);
  seller.asks = [third];
  const reading = load(true);
  assert.equal(save([item({ price: price + 3_000 }), item({ price: price + 4_000 })]).queued, 1);
  const atNextStart = () => {
    const { rows } = read<{ rows: Row[] }>('kprice-rows.json', { rows: [] });
    const { state, note } = pub(rowFor(rows.find(({ id }) => id === third.id)!));
    return [state, note];
  };
  const lost = `앱이 꺼져서 ${(price + 3_000).toLocaleString('ko-KR')}원으로 바꾸지 못했어요.`;
  assert.deepEqual(atNextStart(), ['dropped', lost], 'the program may end at any moment');
  await until('the new price', () => third.price !== price);
  assert.equal(rowOf(third).at, at);
  await reading;
  await until('the end of the order', isAtRest);
  assert.deepEqual([third.price, rowOf(third).state, atNextStart()], [price + 3_000, 'done', ['', '']]);

  Object.assign(rowOf(third), { state: '', ordered: { from: third.price, to: 90_000, hasLeft: false } });
  await load(false, { listOnly: true });
  assert.equal(pub(rowOf(third)).state, 'dropped');
  assert.ok((await jw.kpriceReload('ask')).ok);
  assert.equal(pub(rowOf(third)).state, '', 'he has seen it, and read all anew');

  set(`bid:${third.id}`, { floor: 20_000 });
  site.face = 'signed-out';
  assert.equal(runNow(third.id).ok, true);
  assert.equal(runNow(third.id).ok, false);
  await until('the outcome', isAtRest);
  assert.equal(rowOf(third).state, 'fail');
  assert.match(rowOf(third).note, /로그인이 풀렸어요/);
});

test('asks are taken off sale between two pages of a long list', async () => {
  seller.asks = [third, second];
  site.face = 'normal';
  // As after a reading that was cut short.
  Object.assign(rowOf(third), { pid: '' });
  assert.equal((await load(false)).ok, true);
  assert.equal(rowOf(third).pid, third.good.no);
  const reading = take('load')!;
  const removal = remove([second.id]);
  await reading.letIn();
  assert.deepEqual(seller.asks, [third]);
  reading.end();
  assert.equal((await removal).done, 1);
});

test('an ask that competes answers its rivals in the middle of a long look', async () => {
  joint.compete = compete;
  const { price } = third;
  undercut(third, price - 1_000);
  await until('rest', isAtRest);
  // Nobody else is told of it.
  all()[`bid:${third.id}`] = { floor: 20_000, auto: true };
  Object.assign(rowOf(third), { at: 0, changedAt: 0 });
  // Another tool may have begun to work since the look began.
  others.areAtWork = () => busy() === 'load';
  assert.equal((await load(false)).ok, true);
  others.areAtWork = () => false;
  assert.deepEqual([third.price, rowOf(third).changedAt], [price, 0]);
  rowOf(third).at = 0;
  assert.equal((await load(false)).ok, true);
  assert.ok(third.price < price, `${third.price}`);

  // The user has thought better of it, and KREAM's page is open already.
  const { price: lowest } = third;
  undercut(third, lowest - 1_000);
  Object.assign(rowOf(third), { at: 0, changedAt: 0 });
  world.requests.length = 0;
  const looking = load(false);
  await until('its selling page', () => world.requests.some(({ path }) => path.startsWith('/sell/')));
  set(`bid:${third.id}`, { auto: false });
  await looking;
  assert.deepEqual([third.price, /설정이 바뀌어서/.test(rowOf(third).note)], [lowest, true]);
  await until('rest', isAtRest);
});

test('what is said of an ask fits the price beside it, also in the middle of a long look', async () => {
  seller.asks = [second, third];
  assert.equal((await load(true)).ok, true);
  const { price } = rowOf(third);
  undercut(third, price! - 1_000);
  const seen = new Set<string>();
  jw.onKprice(update => {
    for (const { normal, price, plan } of update.type === 'rows' ? update.rows : []) {
      if (plan) seen.add(`${normal! < price! ? 'undercut' : 'lowest'}: ${plan.status}`);
    }
  });
  assert.equal((await load(true)).ok, true);
  assert.deepEqual([...seen].sort(), ['lowest: best', 'undercut: beat']);
});

test('a long look at many asks goes on when its window has gone in between', async () => {
  seller.asks = [third, second];
  await load(false);
  for (const ask of [third, second]) Object.assign(rowOf(ask), { pid: '' });
  const reading = load(false);
  await until('the first page', () => rowOf(third).pid || rowOf(second).pid);
  closeLookWindow();
  assert.equal((await reading).ok, true);
  assert.deepEqual([rowOf(third).pid, rowOf(second).pid], [third.good.no, second.good.no]);
});

test('the page of an ask that tells nothing is not opened for ever', async () => {
  await until('rest', isAtRest);
  const page = `/my/selling/${third.id}`;
  site.serve(page, { status: 404, body: '<!doctype html>' });
  const { asks } = seller;
  seller.asks = [third];
  Object.assign(rowOf(third), { pid: '', at: 0 });
  world.requests.length = 0;
  for (let time = 0; time < 3; time++) await load(false);
  assert.equal(world.requests.filter(({ path }) => path === page).length, 2);
  assert.match(summaryOfAsks(), /^시세를 읽지 못해/);
  site.serve(page, { times: 0 });

  // Of another one that tells the next time the market is read at once.
  const late = { ...third, id: '31900004' };
  site.serve(`/my/selling/${late.id}`, { status: 404, body: '<!doctype html>', times: 1 });
  seller.asks = [third, late];
  for (let time = 0; time < 2; time++) await load(false);
  assert.ok(rowOf(late).at);
  list.delete(late.id);
  seller.asks = asks;
  rowOf(third).pid = third.good.no;
});

test('the books hear what KREAM lists now, in the middle of a long look and without a look at any market', async () => {
  await until('rest', isAtRest);
  const placed = { ...second, id: '31900003' };
  third.price += 7_000;
  const { payout } = rowOf(third);
  assert.ok(payout);
  seller.asks = [third, placed];
  seller.fillStored(1);
  const looking = take('load')!;
  world.requests.length = 0;
  const renewal = renewListings();
  await looking.letIn();
  looking.end();
  assert.equal(await renewal, '');
  assert.deepEqual(
    listings().map(({ id, price }) => [id, price]),
    [...seller.asks, ...seller.stored].map(({ id, price }) => [id, price]),
  );
  assert.notEqual(pub(rowOf(third)).payout, payout, 'of the earlier price');
  const others = world.requests.filter(({ path }) => /^\/(products|my\/selling)\/\d/.test(path));
  assert.deepEqual(others, []);
  await untilThen('the page of the new ask', () => rowOf(placed).pid);

  // All were sold, and then another one placed.
  for (const { id } of ofKind('ask')) list.delete(id);
  const next = { ...second, id: '31900004' };
  seller.asks = [next];
  assert.equal(await renewListings(), '');
  await untilThen('the page of the next one', () => rowOf(next).pid);
});

test('a list of stored goods that begins again and again has an end', async () => {
  seller.fillStored(30);
  site.habits.add('endless-lists');
  const answer = await storageList();
  assert.ok(answer.ok && answer.items.length > 0);
});

test('stored goods far down in a slow list are found; a list that brings nothing has not opened', async () => {
  seller.fillStored(120);
  const piece = seller.stored.findLast(({ price }) => price)!;
  const { id, good, size, price } = piece;
  const row = rowFor({
    id,
    kind: 'inv',
    invState: 'live',
    pid: good.no,
    size,
    price,
    oid: orderOf(id, true),
  });
  const call = '/api/seller/inventory/items/in_stock';
  const isCalled = (times: number) => () =>
    world.requests.filter(({ path }) => path.startsWith(call)).length >= times;
  site.habits.add('slow-lists');
  world.requests.length = 0;
  const changing = changeStock(row, 321_000, () => '');
  for (let page = 1; page <= 5; page++) {
    await until(`page ${page}`, isCalled(page));
    await advance(SLOW_LIST_MS);
  }
  assert.deepEqual(await changing, { status: 'ok', reason: '' });
  assert.equal(piece.price, 321_000);

  site.serve(call, { status: 500 });
  world.requests.length = 0;
  assert.match((await inVain(changeStock(row, 322_000, () => ''))).reason, /화면이 열리지 않았어요/);
  site.serve(call, { times: 0 });
});

test('stored goods don’t undercut their owner, who has lowered one of them himself', async () => {
  await until('rest', isAtRest);
  seller.fillStored(2);
  const [piece, other] = seller.stored as [(typeof seller.stored)[0], (typeof seller.stored)[0]];
  const { size, fast } = quotesOf('kream', piece.good, now()).find(({ fast }) => fast)!;
  for (const one of [piece, other]) Object.assign(one, { good: piece.good, size, price: fast! + 20_000 });
  assert.equal((await loadInv(false)).ok, true);
  for (const { id } of [piece, other]) all()[`inv:${id}`] = { floor: 20_000, auto: true };
  const own = fast! - 5_000;
  piece.price = own;
  for (const row of list.values()) Object.assign(row, { at: row.kind === 'inv' ? 0 : now() });
  schedule();
  await untilThen('his new price', () => rowOf(piece).price === own);
  assert.deepEqual([seller.writes, other.price], [[], fast! + 20_000]);
  for (const { id } of [piece, other]) {
    delete all()[`inv:${id}`];
    list.delete(id);
  }
});

test('stored goods are put on sale, and taken off it', async () => {
  seller.fillStored(4);
  seller.stored.splice(0, 3);
  const items = Array.from({ length: 319 }, (_, n) => ({ id: 36_000_000 + n, price: 90_000 }));
  const many = { body: { total: 619, items, next_cursor: 2 }, times: 1 };
  site.serve('/api/seller/inventory/items/in_stock', many);
  assert.deepEqual(await loadInv(false), { ok: true, message: '' });
  assert.equal(summary(), '보관 상품 620개 중 320개만 지켜보고 있어요.');
  const [waiting] = seller.stored as [(typeof seller.stored)[number]];
  assert.deepEqual([rowOf(waiting).price, rowOf(waiting).lastPrice], [null, waiting.last]);
  const answer = await changeNow(waiting.id, { price: 321_000 });
  assert.deepEqual(
    [answer.ok, waiting.price, rowOf(waiting).invLabel],
    [true, 321_000, '판매 중'],
    answer.message,
  );
  site.habits.add('refusing');
  assert.equal((await changeNow(waiting.id, { price: 322_000 })).ok, false);
  site.habits.delete('refusing');
  site.habits.add('terse');
  assert.deepEqual(await withdrawStock(rowOf(waiting)), { status: 'ok', reason: '' });
  assert.equal(waiting.price, null);

  // The first list is older than the change here; before the last one the user has taken the goods off sale at KREAM.
  const settings = { auto: true };
  all()[`inv:${waiting.id}`] = settings;
  const listed = [null, 321_000, null];
  const competes = [];
  for (const price of listed) {
    waiting.price = price;
    await loadInv(false, { listOnly: true });
    competes.push(settings.auto);
  }
  assert.deepEqual(competes, [true, true, false]);

  // They are sold, and come back when the buyer has called it off.
  settings.auto = true;
  for (const stored of [[], [waiting]]) {
    seller.stored = stored;
    await loadInv(false, { listOnly: true });
  }
  assert.equal(settings.auto, false);
});

test('of stored goods, what was pressed without an answer is open; a list that is missing hides no other', async () => {
  const page = '/api/seller/inventory/items/in_stock?status=live&cursor=1&per_page=20';
  seller.fillStored(4);
  seller.stored.splice(1, 2);
  const [piece] = seller.stored as [(typeof seller.stored)[0]];
  for (const { id } of ofKind('inv')) list.delete(id);
  const settings = { ...all(), [`inv:${piece.id}`]: { floor: 20_000 } };
  Object.assign(all(), settings);
  for (const body of [{}, { total: 1, items: [{ number: piece.id }], next_cursor: null }]) {
    site.serve(page, { body });
    assert.deepEqual(await loadInv(false), { ok: true, message: '' });
    assert.equal(summary(), '보관 상품 1개 · 판매대기 1개');
    assert.deepEqual(all(), settings);
  }
  site.serve(page, { times: 0 });
  assert.equal((await loadInv(false)).ok, true);

  site.habits.add('dead-buttons');
  const inTime = async <T>(order: Promise<T>) => {
    await until('the press', async () => {
      await advance(1000);
      return !busy();
    });
    return order;
  };
  assert.equal((await inTime(changeNow(piece.id, { price: 321_000 }))).ok, false);
  assert.equal(rowOf(piece).state, 'need');
  assert.equal((await inTime(remove([piece.id]))).fail, 1);
  assert.equal(rowOf(piece).state, '');
});
