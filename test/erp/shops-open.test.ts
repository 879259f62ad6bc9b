/*
 * Runs the collectors of the larger malls against practice sites, then disturbs these sites to see
 * that an unread, blocked or signed-out mall is never passed off as one without orders. The last
 * test goes on through the app's own requests, from collecting to booking and deleting. All tests
 * share one practice world and its purchases, which boughtAt hands out for changing. A test
 * therefore puts back the face, habit, price or passage it has altered, mostly before it asserts
 * anything, so that a failure does not spoil the tests after it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { LedgerItem } from '../../app/contract/ledger.ts';
import type { ErpOrderRow } from '../../app/contract/orders.ts';
import { PATHS } from '../../app/contract/server.ts';
import { now } from '../../app/src/core/clock.ts';
import { hearShell } from '../../app/src/core/requests.ts';
import * as client from '../../app/src/core/server-client.ts';
import { read, write } from '../../app/src/core/store.ts';
import * as collecting from '../../app/src/erp/collecting.ts';
import { COLLECTORS } from '../../app/src/erp/erp-orders.ts';
import { dayOf } from '../../practice/purchases.ts';
import { DEMO } from '../../practice/world.ts';
import { jw, win } from '../bridge.ts';
import { agrees, boughtAt, hurried, logIn, readsToEnd, world } from './at-shops.ts';

agrees('kolonmall', { years: 1 });
agrees('gmarket');
agrees('auction', { years: 1 });
agrees('lfmall');
agrees('hmall');
agrees('st11');
agrees('gsshop', { full: true });
readsToEnd('kolonmall', 45);
readsToEnd('gmarket', 23, { untold: true });
readsToEnd('hmall', 33);

const MODELS = 'abcmart-models.json';
const bought = boughtAt('abcmart').flatMap(({ lines }) => lines.map(({ listing }) => listing));
/**
 * What the kept file should hold at the end: the model by product number.
 */
const models = Object.fromEntries(bought.map(({ no, good }) => [no, good.model]));
/**
 * Takes the number of the first product. The defaults only matter if there were no purchases at
 * all.
 */
const [[unknown = ''] = []] = Object.entries(models);
// The file is filled except for this one product, so the reading that follows has exactly one
// model to look up.
write(MODELS, { ...models, [unknown]: undefined });

// Has to come before the next test, which finds the missing model in the file only after this
// reading has put it there.
agrees('abcmart');
test('the model number of a product that is new at ABC-Mart is looked up and kept', () =>
  assert.deepEqual(read(MODELS, {}), models));

// Called without options, while agrees above asks the same shop for everything.
test('GS SHOP is read for half a year, unless everything is asked for', async () => {
  const answer = await COLLECTORS.gsshop!();
  assert.ok(answer.ok);
  // The day 182 days back. Days are compared as text and the boundary itself is left out.
  const first = dayOf({ at: now() - 182 * 86_400_000 });
  const days = boughtAt('gsshop').map(order => dayOf(order));
  // Only the days of the answer go through a Set, so the comparison also relies on the shop's
  // orders of that half-year lying on different days.
  assert.deepEqual(
    [...new Set(answer.orders.map(({ ordered_at }) => ordered_at))],
    days.filter(day => day > first),
  );
  assert.equal(answer.isHalfYear, true);
});

test('who has bought nothing lately is logged in, though the longer periods are called otherwise by now', async () => {
  const { habits } = world.site('kolonmall');
  const orders = boughtAt('kolonmall');
  // Takes out the orders at the front, up to the first that is older than 31 days. They stand
  // newest first, and they are taken from the shop's own list, so the site no longer shows them.
  const lately = orders.splice(
    0,
    orders.findIndex(({ at }) => at < now() - 31 * 86_400_000),
  );
  habits.add('other-words');
  const answer = await COLLECTORS.kolonmall();
  habits.delete('other-words');
  // Back to the front in their old order, before the assertion.
  orders.unshift(...lately);
  // An empty answer is a success here. It is marked short because older orders exist that could
  // not be asked for.
  assert.partialDeepStrictEqual(answer, { ok: true, orders: [], partial: false, isShort: true });
});

test('a mall that tells its prices otherwise by now is unread, and gives nothing away', async () => {
  await logIn('hmall');
  const lines = boughtAt('hmall').flatMap(order => order.lines);
  // Noted before the prices are set to 0, as the lines are changed in place and the old values
  // would be lost.
  const prices = lines.map(({ price }) => price);
  for (const line of lines) line.price = 0;
  const answer = await COLLECTORS.hmall!();
  // Restored by position, which holds because lines and prices were built in the same order.
  for (const [at, line] of lines.entries()) line.price = prices[at]!;
  assert.ok(!answer.ok && /읽지 못했어요/.test(answer.message), JSON.stringify(answer));
});

test('a mall that shows its orders otherwise by now is unread, not empty', async () => {
  for (const shop of ['gmarket', 'st11'] as const) {
    await logIn(shop);
    world.site(shop).face = 'changed';
    const answer = await COLLECTORS[shop]!();
    world.site(shop).face = 'normal';
    // Besides the message, login must not be set: the user is logged in, and logging in again
    // would not help.
    assert.ok(!answer.ok && /읽지 못했어요/.test(answer.message) && !answer.login, JSON.stringify(answer));
  }
});

test('a mall that keeps the lines of its orders elsewhere by now is unread, not empty', async () => {
  // Each answer has one entry without content. An empty list could be believed, but an entry in
  // which no line is found shows that the reader no longer knows the format.
  const cases = [
    ['musinsa', 'api.musinsa.com/api2/claim/store/mypage/integration/order', { data: [{}] }],
    ['kolonmall', 'www.kolonmall.com/api/kop/order/ConsignmentEntries', { data: { results: [{}] } }],
    ['gmarket', 'my.gmarket.co.kr/api/pays/paging', { data: { payBundleList: [{}] } }],
  ] as const;
  for (const [shop, address, body] of cases) {
    await logIn(shop);
    world.site(shop).serve(address, { body });
    const answer = await hurried(COLLECTORS[shop]());
    // Takes the replaced answer away again, so that the address goes back to its normal one.
    world.site(shop).serve(address, { times: 0 });
    assert.ok(!answer.ok && /읽지 못했어요/.test(answer.message) && !answer.login, JSON.stringify(answer));
  }
});

test('a page without its list has lost the login only where it offers one', async () => {
  const OTHERWISE = '<!doctype html><meta charset="utf-8">';
  // The word for logging out proves nothing by itself: the first page offers it to somebody who is
  // logged in, the second reports that it has happened. What counts is an offer to log in, and the
  // expected value below is worked out from that word.
  const cases = [
    [
      'wconcept',
      'www.wconcept.co.kr/MyPage/MyOrderList',
      '<a href="/logout">로그아웃</a><p>준비 중입니다.</p>',
    ],
    [
      'wconcept',
      'www.wconcept.co.kr/MyPage/MyOrderList',
      '<p>자동 로그아웃 되었습니다.</p><a href="/login">로그인</a>',
    ],
    ['auction', 'escrow.auction.co.kr/Close/OrderProcessList.aspx', ''],
    ['auction', 'escrow.auction.co.kr/Close/OrderProcessList.aspx', '<a href="/login">로그인</a>'],
  ] as const;
  for (const [shop, address, shown] of cases) {
    await logIn(shop);
    world.site(shop).serve(address, { body: OTHERWISE + shown, times: 1 });
    const answer = await hurried(COLLECTORS[shop]());
    assert.partialDeepStrictEqual(answer, { ok: false, login: shown.includes('로그인') }, shop + shown);
  }
});

test('orders that were paid together are looked up at once', async () => {
  for (const shop of ['gmarket', 'auction'] as const) {
    await logIn(shop);
    // The day of the first order with several lines stands for the whole payment, so no other
    // order may fall on it.
    const together = dayOf(boughtAt(shop).find(({ lines }) => lines.length > 1)!);
    const isWanted = ({ ordered_at }: ErpOrderRow) => ordered_at === together;
    const answer = await COLLECTORS[shop]({
      onBatch: async () => true,
      // Names an order for each row of that day, though one page answers for both; the expected
      // need of 1 shows that they were put together.
      needDetail: async lines => lines.filter(isWanted).map(({ order_no }) => order_no),
    });
    assert.partialDeepStrictEqual(answer, { ok: true, partial: false, detail: { need: 1, read: 1 } });
    const lines = answer.ok ? answer.orders.filter(isWanted) : [];
    // Both rows get a paid amount from the one page that was read.
    assert.deepEqual(
      lines.map(({ order_paid }) => order_paid !== undefined),
      [true, true],
    );
  }
});

test('an order whose page names no sum any more lacks it, but another reading would find no more', async () => {
  const site = world.site('auction');
  // In both cases no amount is read. A page without a sum would look the same next time, so the
  // answer counts as complete; a page that failed may work later, so the answer is partial and its
  // amounts are in doubt.
  for (const [face, lack] of [
    ['changed', { partial: false }],
    ['failing', { partial: true, doubtful: 'amounts' }],
  ] as const) {
    // The face is changed here, after the list has been read normally, so that only the order's
    // own page is affected.
    const needDetail = async ([line]: ErpOrderRow[]) => {
      site.face = face;
      return [line!.order_no];
    };
    const answer = await hurried(COLLECTORS.auction({ needDetail }));
    site.face = 'normal';
    assert.partialDeepStrictEqual(answer, { ok: true, ...lack, detail: { need: 1, read: 0 } });
  }
});

test('what may be done about an order at 11st is not taken for its state', async () => {
  await logIn('st11');
  const { habits } = world.site('st11');
  const [line] = boughtAt('st11')[1]!.lines;
  // Puts one order on its way, so that 배송중 is among the states to be found.
  line!.passage = 'sent';
  habits.add('one-cell');
  const answer = await COLLECTORS.st11({ onBatch: async () => true });
  habits.delete('one-cell');
  line!.passage = 'arrived';
  assert.ok(answer.ok);
  // An exact list, so any label of a button that was read as a state would appear as a sixth
  // entry.
  assert.deepEqual([...new Set(answer.orders.map(({ state_text }) => state_text))].sort(), [
    ...['결제완료', '반품완료', '배송완료', '배송중', '취소완료'],
  ]);
});

test('a mall that limits its visitor has not lost his login', async () => {
  const notice = '<!doctype html><meta charset="utf-8"><p>접속이 잠시 제한되어 있습니다.</p>';
  // The notice comes with no status of its own here, so its wording is what tells the collector
  // that visits are limited.
  world.site('auction').serve('escrow.auction.co.kr/Close/OrderProcessList.aspx', { body: notice, times: 1 });
  assert.partialDeepStrictEqual(await hurried(COLLECTORS.auction()), { ok: false, blocked: true });
});

test('a page that failed is no lost login', async () => {
  const site = world.site('st11');
  site.face = 'signed-out';
  const lost = await COLLECTORS.st11!();
  site.face = 'failing';
  const failed = await hurried(COLLECTORS.st11());
  site.face = 'normal';
  // The second part is false both when login is missing and when it is false, so either form
  // passes for the failed page.
  assert.deepEqual(
    [lost, failed].map(answer => [answer.ok, 'login' in answer && answer.login]),
    [
      [false, true],
      [false, false],
    ],
  );
});

test('an order waits for the user until he has answered; what is done with is not offered again, but may arrive', async () => {
  client.init({ base: world.serverUrl, version: '1.0.0' });
  await client.login(DEMO.email, DEMO.password, false);
  hearShell(win);
  // Stands in for the rest of the app: the mall counts as linked, and no login may be tried in the
  // background.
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
  // Asks as the page does and stops at the first refusal, giving the message as the reason, so the
  // steps below can rely on rows.
  const collect = async () => {
    const answer = await jw.erpOrders('gmarket', false);
    assert.ok(answer.ok, 'message' in answer ? answer.message : '');
    return answer;
  };
  await logIn('gmarket');
  const { habits } = world.site('gmarket');
  // The mall now counts more than it shows. The first reading is partial for that reason; the
  // second finds nothing new, needs no order pages and is no longer partial, but its message says
  // how far it goes.
  habits.add('overcounted');
  const first = await collect();
  assert.ok(first.detailRead);
  const again = await collect();
  habits.delete('overcounted');
  assert.deepEqual([again.rows, again.detailNeed], [first.rows, 0], 'no paid amount is read twice');
  assert.deepEqual([first.partial, again.partial], [true, undefined], 'what the mall names and never shows');
  assert.match(again.message ?? '', /최근 주문까지만/);

  // Far behind orders that are done with.
  const orders = boughtAt('gmarket');
  // The last order whose lines have all arrived is the oldest one, as the list runs from new to
  // old. Cancelling it shows that a new reading still goes back that far.
  const oldest = orders.findLast(({ lines }) => lines.every(({ passage }) => passage === 'arrived'))!;
  for (const line of oldest.lines) line.passage = 'cancelled';
  const since = await collect();
  // A cancelled order is no longer offered, so the rows shrink by just the number of its lines.
  assert.equal(since.rows.length, first.rows.length - oldest.lines.length, 'what was cancelled since');

  const [taken, kept] = first.rows as [(typeof first.rows)[0], (typeof first.rows)[0]];
  // The first row is booked; the second is marked to be kept and has to be offered again.
  const saved = await jw.erpOrdersSave('gmarket', [
    { option_no: taken.option_no, fix: {} },
    { option_no: kept.option_no, keep: true },
  ]);
  assert.ok(saved.ok && saved.added === 1);
  for (const line of orders[0]!.lines) line.passage = 'arrived';
  const next = await collect();
  // What remains is the kept row. An arrival is counted, although the order itself is not offered
  // once more.
  assert.deepEqual([next.rows, next.detailNeed, next.arrived], [[kept], 0, 1]);
  // With so much already known the reading can stop earlier than the first one did.
  assert.ok(next.read < first.read);
  // The same arrival is reported once and not at each reading.
  assert.equal((await collect()).arrived, 0);

  const { items } = await client.authed<{ items: LedgerItem[] }>('GET', PATHS.ledger);
  // Items are found by order number, so everything booked under it goes.
  const bookedNow = items.filter(({ order_no }) => order_no === taken.order_no);
  await client.authed('POST', PATHS.ledgerDelete, { ids: bookedNow.map(({ id }) => id) });
  const after = await collect();
  // Deleting on the server does not bring the order back as an offer: added stays at 1 and the
  // kept row stays alone.
  assert.deepEqual([after.rows, after.added, after.detailNeed], [[kept], 1, 0], 'what the user has deleted');
});
