/** What becomes of a mall's orders from one reading to the next; the mall here is a list of lines. */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import type { LedgerItem } from '../../app/contract/ledger.ts';
import { type ErpOrderRow, type OfferedRow, ORDER_PATHS } from '../../app/contract/orders.ts';
import { ORDER_MALLS, type OrderMall } from '../../app/contract/page/erp.ts';
import { PATHS } from '../../app/contract/server.ts';
import { now } from '../../app/src/core/clock.ts';
import { authed } from '../../app/src/core/server-client.ts';
import * as collecting from '../../app/src/erp/collecting.ts';
import { COLLECTORS } from '../../app/src/erp/erp-orders.ts';
import { type Collector, init, Run, type Services } from '../../app/src/erp/orders/frame.ts';
import { openOrders } from '../../app/src/erp/orders/opened.ts';
import { goodsPaid, UNREAD } from '../../app/src/erp/orders/paid.ts';
import { type Period, yearsBack } from '../../app/src/erp/orders/periods.ts';
import { dayOf } from '../../practice/purchases.ts';
import type { Page } from '../../shell/types.ts';
import { asked, jw, world } from '../at-practice.ts';

init({ pause: async () => {} } as unknown as Services);
collecting.init({
  noteLost: () => {},
  canLogIn: () => false,
  mayLogIn: () => false,
  logIn: async () => 'manual',
  isTrying: () => false,
  stateOf: () => 'linked',
  isInChrome: () => false,
  fillErpThumbs: () => {},
});

const PAGE = { on: () => {}, alive: true } as unknown as Page;
const SIZE = 2;
const [ALL] = yearsBack(1) as [Period];

/** Another one for each test. */
let shop: OrderMall;
const shops = ORDER_MALLS.values();
beforeEach(() => {
  shop = shops.next().value!;
  COLLECTORS[shop] = readMall;
  [sums, told] = [{}, {}];
});

/** The latest first; a page holds two lines. */
let listed: ErpOrderRow[] = [];
/** The page with that number does not come. */
let missing = Number.NaN;
/** What the page of each order says; an order without one can't be read. */
let sums: Record<string, number> = {};
/** What the list says. */
let told: Record<string, number> = {};
/** The mall is asked for half a year alone. */
let isHalfYear = false;
let opened: string[] = [];
const readMall: Collector = async callbacks => {
  const run = new Run(shop, PAGE, callbacks!);
  run.isHalfYear = isHalfYear;
  run.takes(ALL, ALL.start);
  for (let page = 0; page * SIZE < listed.length && !(await run.isDone()); page++) {
    const lines = listed.slice(page * SIZE, (page + 1) * SIZE).map(line => ({ ...line }));
    if (page === missing) run.partial = true;
    else run.take(lines);
  }
  const paidFor = (no: string, sum?: number) => (sum ? goodsPaid(run.lines, no, sum, 0) : null);
  const read = async (no: string) => {
    opened.push(no);
    return no in sums ? paidFor(no, sums[no]) : undefined;
  };
  const toldOf = (no: string) => {
    const paid = paidFor(no, told[no]);
    return paid && { ...paid, pay: UNREAD };
  };
  await run.details(read, { eachMs: 0, told: toldOf });
  return run.result();
};

const line = (no: string, days: number, more: Partial<ErpOrderRow> = {}): ErpOrderRow => ({
  order_no: no,
  option_no: `${no}-1`,
  ordered_at: dayOf({ at: now() - days * 86_400_000 }),
  state_text: '배송완료',
  brand: '나이키',
  goods_name: '덩크 로우 DD1391-100',
  option: '270',
  qty: 1,
  amount: 100_000,
  thumb: '',
  ...more,
});

const collect = async (full = false) => {
  opened = [];
  const answer = await jw.erpOrders(shop, full);
  assert.ok(answer.ok, 'message' in answer ? answer.message : '');
  return answer.rows.map(({ option_no, total_price }) => `${option_no} ${total_price / 1000}`);
};

/** All that is on offer goes into the ledger, but for what is kept. */
const save = async (...kept: string[]) => {
  const { rows } = (await jw.erpOrders(shop, false)) as { rows: OfferedRow[] };
  const entries = rows.map(({ option_no, total_price }) => ({
    option_no,
    keep: kept.includes(option_no),
    fix: { total_price },
  }));
  assert.ok((await jw.erpOrdersSave(shop, entries)).ok);
};

test('a line without name or price is not done with before everything was read', async () => {
  const cut = [line('202602', 2, { amount: 0 }), line('202603', 3, { goods_name: '' })];
  listed = [line('202601', 1), ...cut, line('202604', 4), line('202605', 5)];
  missing = 2;
  assert.deepEqual(await collect(), ['202601-1 100', '202604-1 100']);
  missing = Number.NaN;
  listed = listed.map(({ order_no }, at) => line(order_no, at + 1));
  assert.equal((await collect()).length, 5);
});

test('a reading of half a year says so, until it reaches what is known', async () => {
  isHalfYear = true;
  listed = [line('202621', 1), line('202622', 2)];
  sums = { 202621: 100_000, 202622: 100_000 };
  const told = async () => {
    const { message = '' } = await jw.erpOrders(shop, false);
    return /최근 6개월/.test(message);
  };
  const first = await told();
  await save();
  assert.deepEqual([first, await told()], [true, false]);
  isHalfYear = false;
});

test('a gift asks for no further reading', async () => {
  listed = [line('202611', 1), line('202612', 2, { amount: 0 })];
  await collect();
  const { partial } = (await jw.erpOrders(shop, false)) as { partial?: boolean };
  assert.ok(!partial);
});

test('a purchase that the mall no longer lists is not offered, until it is listed again', async () => {
  const ordersOf = (first: string, ...days: number[]) => days.map(ago => line(`${first}${ago}`, ago));
  const without = (...ago: number[]) => own.filter((_, at) => !ago.includes(at));
  const own = ordersOf('20260', 1, 2, 4, 6, 8, 10);
  listed = own;
  await collect();
  missing = 1;
  assert.equal((await collect()).length, 6, 'a page did not come');
  missing = Number.NaN;
  listed = without(1, 5);
  assert.equal((await collect()).length, 4);
  await save();
  listed = own;
  assert.deepEqual(await collect(), ['202602-1 100', '2026010-1 100']);

  // With another login the mall lists other orders.
  const others = ordersOf('20269', 3, 7, 11);
  listed = others;
  await collect();
  assert.equal((await collect()).length, 5);
  listed = own;
  assert.equal((await collect()).length, 5);
  listed = others.slice(1);
  assert.equal((await collect()).length, 4);
});

test('an old purchase stays on offer though the list ends before it for once', async () => {
  const own = [1, 2, 70, 80].map(ago => line(`2026700${ago}`, ago));
  listed = own;
  await save(own[2]!.option_no);
  listed = own.slice(0, 2);
  await collect();
  listed = own;
  assert.deepEqual(await collect(), [`${own[2]!.option_no} 100`]);
});

test('what was begun with one login is brought to its end though another was read meanwhile', async () => {
  const [own, others] = ['20264', '20265'].map(first => [1, 2, 3, 4].map(ago => line(`${first}${ago}`, ago)));
  sums = Object.fromEntries([...own!, ...others!].map(({ order_no, amount }) => [order_no, amount]));
  listed = own!;
  missing = 1;
  await save();
  missing = Number.NaN;
  listed = others!;
  await save();
  listed = own!;
  await collect();
  assert.deepEqual(await collect(), ['202643-1 100', '202644-1 100']);
});

test('what a full reading offers again stays on offer', async () => {
  listed = [1, 2, 3].map(ago => line(`2026600${ago}`, ago));
  await collect();
  assert.ok((await jw.erpOrdersSave(shop, [{ option_no: '20266002-1', fix: {} }])).ok);
  assert.deepEqual(await collect(), []);
  const again = await collect(true);
  assert.equal(again.length, 2);
  assert.deepEqual(await collect(), again);
});

test('an order that never opened is opened though a later one is known', async () => {
  const run = new Run(shop, PAGE, {
    onBatch: async lines => lines.some(({ order_no }) => order_no === 'known'),
    standing: no => (no === 'known' ? 'done' : 'due'),
  });
  const open = async (no: string) => {
    run.take([line(no, 1)]);
    return true as const;
  };
  await openOrders(run, ['known', 'never'], 40, '', open);
  assert.deepEqual(run.opened, ['never', 'known']);
});

test('where no order shows its lines any more, what is on offer stays there', async () => {
  const own = [1, 2].map(ago => line(`2026710${ago}`, ago));
  let lines = own;
  COLLECTORS[shop] = async callbacks => {
    const run = new Run(shop, PAGE, callbacks!);
    const open = async (no: string) => {
      run.take(lines.filter(({ order_no }) => order_no === no));
      return true as const;
    };
    const numbers = own.map(({ order_no }) => order_no);
    return (await openOrders(run, numbers, 40, '', open)) ?? run.result();
  };
  const offered = await collect();
  lines = [];
  assert.equal((await jw.erpOrders(shop, false)).ok, false);
  lines = own;
  assert.deepEqual(await collect(), offered);
});

test('who has a single order that has lost its lines has bought nothing, and his mall is read', async () => {
  COLLECTORS[shop] = async callbacks => {
    const run = new Run(shop, PAGE, callbacks!);
    return (await openOrders(run, ['20267201'], 40, '', async () => true)) ?? run.result();
  };
  assert.deepEqual(await collect(), []);
});

test('cancelled orders, noted as done or not, hide none of those behind them', async () => {
  const cancelled = [5, 6, 1, 2].map(ago => line(`2026400${ago}`, ago, { state_text: '취소완료' }));
  const [older, newer] = [cancelled.slice(0, 2), cancelled.slice(2)];
  listed = older;
  assert.deepEqual(await collect(), []);
  listed = [...older, line('20264007', 7)];
  assert.deepEqual(await collect(), ['20264007-1 100']);
  await save();
  listed = [...newer, line('20264003', 3), ...listed];
  assert.deepEqual(await collect(), ['20264003-1 100']);
});

test('a purchase that is first read during an exchange is offered afterwards', async () => {
  const [young, old] = [line('20261001', 20), line('20261002', 70)];
  const kept = ['교환·반품 중', '배송완료'].map(state_text =>
    [young, old].map(one => ({ ...one, state_text })),
  );
  listed = [line('20261000', 1), line('20261009', 2), ...kept[0]!];
  await collect();
  await save();
  listed = [line('20261000', 1), line('20261009', 2), ...kept[1]!];
  assert.deepEqual(await collect(), ['20261001-1 100']);
});

test('a purchase that is cancelled after it was booked is named until it is deleted from the ledger', async () => {
  const takenBack = async (full = false) => {
    const answer = await jw.erpOrders(shop, full);
    return answer.ok && answer.takenBack;
  };
  const never = line('20269101', 2, { state_text: '취소완료', amount: 0 });
  const [first, second] = [3, 4].map(ago => line(`2026910${ago}`, ago));
  listed = [never, first!, second!];
  await save();
  assert.deepEqual(await takenBack(), []);
  listed = [never, { ...first!, state_text: '반품완료', amount: 0 }, { ...second!, state_text: '반품신청' }];
  for (const full of [false, true]) {
    assert.deepEqual(await takenBack(full), [`${first!.ordered_at} 덩크 로우 DD1391-100 270`]);
  }
  const { items } = await authed<{ items: LedgerItem[] }>('GET', `${PATHS.ledger}?q=${first!.order_no}`);
  await authed('POST', PATHS.ledgerDelete, { ids: items.map(({ id }) => id) });
  assert.deepEqual(await takenBack(), []);
});

test('what was paid is looked up again once a piece is cancelled before the purchase is saved', async () => {
  const pieces = [1, 2].map(at => line('20262001', 30, { option_no: `20262001-${at}` }));
  listed = pieces;
  sums = { 20262001: 180_000 };
  assert.deepEqual(await collect(), ['20262001-1 90', '20262001-2 90']);
  assert.deepEqual([(await collect()).length, opened], [2, []]);
  listed = [{ ...pieces[0]!, state_text: '반품신청' }, pieces[1]!];
  sums = { 20262001: 90_000 };
  assert.deepEqual(await collect(), ['20262001-2 90']);
  assert.deepEqual([await collect(), opened], [['20262001-2 90'], []]);
  listed = [{ ...pieces[0]!, state_text: '반품완료' }, pieces[1]!];
  sums = { 20262001: 85_000 };
  assert.deepEqual(await collect(), ['20262001-2 85']);
});

test('what was paid for a piece on offer goes by those of its order that are in the ledger, too', async () => {
  const pieces = [1, 2].map(at => line('20267001', 30, { option_no: `20267001-${at}` }));
  listed = pieces;
  sums = { 20267001: 180_000 };
  await save('20267001-2');
  assert.deepEqual(await collect(true), ['20267001-2 90']);
  listed = [{ ...pieces[0]!, state_text: '반품완료' }, pieces[1]!];
  sums = { 20267001: 85_000 };
  assert.deepEqual(await collect(), ['20267001-2 85']);
});

test('what the list names counts until the page of an order can be read', async () => {
  const [first, second] = [line('20263001', 40), line('20263002', 41)];
  listed = [first, second];
  [sums, told] = [{}, { 20263001: 93_000, 20263002: 93_000 }];
  assert.deepEqual(await collect(), ['20263001-1 93', '20263002-1 93']);
  await save('20263002-1');
  sums = { 20263001: 90_000, 20263002: 90_000 };
  assert.deepEqual(await collect(), ['20263002-1 90']);
  const { items } = await authed<{ items: LedgerItem[] }>('GET', PATHS.ledger);
  assert.equal(items.find(({ order_no }) => order_no === '20263001')?.unit_price, 90_000);
  assert.deepEqual([await collect(), opened], [['20263002-1 90'], []]);
});

test("the server is asked once what becomes of what was read, as long as no price is the user's own", async () => {
  listed = [line('20267001', 3), line('20267002', 4, { state_text: '취소완료' })];
  for (const full of [false, true]) {
    asked();
    await collect(full);
    const checks = asked().filter(([request]) => request === `POST ${ORDER_PATHS.check}`);
    assert.equal(checks.filter(([, sent]) => JSON.stringify(sent).includes('20267001')).length, 1);
  }
});

test('a price that the user has put right stays, until he deletes the purchase and collects it anew', async () => {
  const bought = async (no: string) => {
    const { items } = await authed<{ items: LedgerItem[] }>('GET', PATHS.ledger);
    const lines = items.filter(({ order_no }) => order_no === no).sort((one, other) => one.id - other.id);
    return lines.map(({ id, unit_price, status }) => ({ id, now: `${unit_price / 1000} ${status}` }));
  };
  const pieces = (order_paid: number, state_text = '배송완료') =>
    [1, 2].map(at => {
      const paid = { order_recv: 200_000, order_paid, pay_info: '확인됨' };
      return line('20268001', 3, { option_no: `20268001-${at}`, state_text, ...paid });
    });
  const unread = line('20268002', 4);
  listed = [...pieces(180_000, '배송중'), unread];
  await collect();
  const [own, other] = listed.map(({ option_no }) => option_no);
  const put = (option_no = '', total_price = 0) => ({ option_no, ownPrice: true, fix: { total_price } });
  const entries = [put(own, 70_000), { option_no: other, fix: {} }, put(unread.option_no, 60_000)];
  assert.ok((await jw.erpOrdersSave(shop, entries)).ok);

  listed = [...pieces(170_000), unread];
  const again = await jw.erpOrders(shop, false);
  assert.ok(again.ok);
  assert.deepEqual([again.arrived, again.repriced, again.detailNeed], [2, 1, 0]);
  const whole = await jw.erpOrders(shop, true);
  assert.ok(whole.ok);
  assert.deepEqual([whole.arrived, whole.repriced, whole.rows], [0, 0, []]);
  const [first, second] = await bought('20268001');
  assert.deepEqual([first!.now, second!.now], ['70 stock', '85 stock']);
  assert.deepEqual((await bought('20268002'))[0]!.now, '60 stock');

  await authed('POST', PATHS.ledgerDelete, { ids: [first!.id] });
  assert.deepEqual(await collect(true), [`${own} 85`]);
  assert.ok((await jw.erpOrdersSave(shop, [{ option_no: own, fix: {} }])).ok);
  listed = [...pieces(160_000), unread];
  await collect();
  assert.deepEqual(
    (await bought('20268001')).map(({ now }) => now),
    ['80 stock', '80 stock'],
  );
});

test('a purchase of which the server says nothing that can be read stays on offer', async () => {
  listed = [line('20269001', 3)];
  const [own] = listed;
  for (const body of [{}, [], { added: 1, list: [] }]) {
    world.server.serve(ORDER_PATHS.check, { body });
    assert.equal((await jw.erpOrders(shop, false)).ok, false);
    world.server.serve(ORDER_PATHS.check, { times: 0 });
    assert.deepEqual(await collect(), ['20269001-1 100']);
    world.server.serve(ORDER_PATHS.take, { body: { ...body, added: 0 } });
    assert.equal((await jw.erpOrdersSave(shop, [{ option_no: own!.option_no, fix: {} }])).ok, false);
    world.server.serve(ORDER_PATHS.take, { times: 0 });
    assert.deepEqual(await collect(), ['20269001-1 100']);
  }
});

test('the server may count what has arrived meanwhile as that alone', async () => {
  listed = [line('20269501', 3)];
  await save();
  world.server.serve(ORDER_PATHS.check, { body: { arrived: 1, rows: [] } });
  const answer = await jw.erpOrders(shop, false);
  world.server.serve(ORDER_PATHS.check, { times: 0 });
  assert.partialDeepStrictEqual(answer, { ok: true, arrived: 1 });
});

test('what was paid for a new purchase is looked up, though the server says of none that it lacks it', async () => {
  for (const [no, answer, opens] of [
    ['20270001', { status: 404 }, true],
    ['20270002', { body: {} }, true],
    ['20270003', { status: 502 }, false],
  ] as const) {
    listed = [line(no, 3)];
    sums = { [no]: 90_000 };
    world.server.serve(ORDER_PATHS.needs, answer);
    assert.equal((await collect()).includes(`${no}-1 ${opens ? 90 : 100}`), true, no);
    world.server.serve(ORDER_PATHS.needs, { times: 0 });
  }
});
