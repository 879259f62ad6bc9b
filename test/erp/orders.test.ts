import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { ErpOrderRow } from '../../app/contract/orders.ts';
import type { Answers } from '../../app/src/core/page-answers.ts';
import { setUser } from '../../app/src/core/store.ts';
import type { Run, Standing } from '../../app/src/erp/orders/frame.ts';
import { growing, readToEnd } from '../../app/src/erp/orders/listing.ts';
import { type Found, openEach } from '../../app/src/erp/orders/look-ups.ts';
import { openOrders } from '../../app/src/erp/orders/opened.ts';
import { goodsPaid } from '../../app/src/erp/orders/paid.ts';
import { handledLines, leftOutLines, offeredLines } from '../../app/src/erp/orders-on-disk.ts';
import { isClosedOrder, placeOf, readOrders, writeOrders } from '../../app/src/erp/poizon-orders.ts';
import { content, names, put } from '../core/data-folder.ts';

const ids = (from: number, to: number) => Array.from({ length: to - from }, (_, at) => String(from + at));

test('each mall keeps its newest order lines, each once', () => {
  leftOutLines.add('ssg', ids(0, 4000));
  leftOutLines.add('ssg', ids(3000, 6000));
  leftOutLines.add('nike', ['a']);
  assert.deepEqual(leftOutLines.of('ssg'), ids(1000, 6000));
  assert.deepEqual(leftOutLines.of('nike'), ['a']);
  assert.deepEqual(handledLines.of('ssg'), []);
});

test('an unreadable file of order lines is an empty one', () => {
  const [file] = names('left-out');
  for (const text of ['[1]', '{"ssg": "x"}', 'null']) {
    put(file!, text);
    assert.deepEqual(leftOutLines.of('ssg'), [], text);
  }
  leftOutLines.add('ssg', ['b']);
  assert.deepEqual(JSON.parse(content(file!)), { ssg: ['b'] });
});

test('nobody is offered what another user of the computer has bought', () => {
  const line = { order_no: 'A1', option_no: 'A1-1', ordered_at: '2026-03-05' };
  setUser('one@example.com');
  offeredLines.set('ssg', [line as never]);
  setUser('other@example.com');
  assert.deepEqual(offeredLines.of('ssg'), []);
  setUser('one@example.com');
  assert.equal(offeredLines.of('ssg').length, 1);
});

test('which orders are opened where each has a page of its own', async () => {
  const cases: [standings: Standing[], readsOn: boolean, opened: number[], partial: boolean][] = [
    [['due', 'due', 'due', 'due', 'due'], false, [0, 1, 2], true],
    [['due', 'done', 'done', 'due'], false, [0, 3, 1], false],
    [['due', 'done', 'done', 'due'], true, [0, 3], false],
    // What a press before has opened gives way to what it did not reach.
    [['fresh', 'fresh', 'fresh', 'due', 'due'], true, [3, 4, 0], false],
  ];
  const runOver = (standings: Standing[], readsOn = false) =>
    ({
      readsOn,
      opened: [],
      listed: new Set(),
      partial: false,
      standing: (no: string) => standings[Number(no)]!,
      pause: async () => {},
      report: () => {},
      isDone: async () => false,
    }) as unknown as Run;
  for (const [standings, readsOn, opened, partial] of cases) {
    const run = runOver(standings, readsOn);
    assert.equal(await openOrders(run, Object.keys(standings), 3, '', async () => true), null);
    assert.deepEqual([run.opened.map(Number), run.partial], [opened, partial]);
  }
  const unread = await openOrders(runOver(['due', 'due']), ['0', '1'], 3, 'none', async () => undefined);
  assert.deepEqual(unread, { ok: false, message: 'none' });
});

test('what a sum was paid for', () => {
  const order = (...states: string[]) =>
    states.map(
      (state_text, at) => ({ order_no: 'A1', state_text, amount: 100_000 * (at + 1) }) as ErpOrderRow,
    );
  const cases: [states: string[], sum: number, shipping: number, paid?: number, recv?: number][] = [
    [['배송완료', '배송완료'], 270_000, 0, 270_000, 300_000],
    [['취소완료', '배송완료'], 180_000, 0, 180_000, 200_000],
    // With a coupon and the shipping.
    [['취소완료', '배송완료'], 188_000, 3_000, 185_000, 200_000],
    // The first still counts what was cancelled; the second holds the shipping.
    [['취소완료', '배송완료'], 270_000, 0, 270_000, 300_000],
    [['취소완료', '배송완료'], 210_000, 0, 210_000, 200_000],
    [['취소완료', '취소완료'], 3_000, 0],
  ];
  for (const [states, sum, shipping, paid, recv] of cases) {
    const found = goodsPaid(order(...states), 'A1', sum, shipping);
    assert.deepEqual([found?.paid, found?.recv], [paid, recv], `${states} ${sum}`);
  }
});

test('which orders are opened for what was paid', async () => {
  // The latest first: paid, waiting for a transfer, not to be read.
  const cases: [orders: string, opened: string][] = [
    ['ppp', '012'],
    ['wwwwwpp', '0123465'],
    ['wwwwwpwp', '01234756'],
    ['wwwwwwww', '012347'],
    ['wwwww', '01234'],
    ['xxxxxpp', '01234'],
    ['wxxxxpp', '0123465'],
    ['wwwwwxxxxxpp', '01234b56789'],
  ];
  const found: Record<string, Found> = { p: null, w: 'unnamed', x: undefined };
  for (const [orders, expected] of cases) {
    let seen = '';
    await openEach(
      [...orders].map((_, at) => at.toString(36)),
      async at => {
        seen += at;
        return found[orders[Number.parseInt(at, 36)]!];
      },
    );
    assert.equal(seen, expected, orders);
  }
});

/** Whatever is done in its page happens at once. */
const runInPage = (look = async () => true) =>
  ({
    pages: 0,
    partial: false,
    lacksNamed: false,
    isThere: true,
    look,
    isDone: async () => false,
    take: () => {},
    reportShare: () => {},
    until: async (happened: () => boolean) => happened(),
    pause: async () => {},
  }) as unknown as Run;

test('a list lacks what its mall has named and does not show', async () => {
  const pageWith = (no: string, more: object) => ({ lines: [{ order_no: no, option_no: no }], ...more });
  const cases: [more: object, end: object | null | undefined, partial: boolean, lacksNamed: boolean][] = [
    [{}, null, false, false],
    [{ isLast: false }, null, false, true],
    [{ isLast: false }, { lines: [] }, false, true],
    [{ total: 2 }, null, false, false],
    [{ total: 3 }, { lines: [] }, false, true],
    [{}, undefined, true, false],
  ];
  for (const [more, end, ...lacks] of cases) {
    const run = runInPage();
    await readToEnd(run, async page => (page < 3 ? pageWith(`${page}`, more) : end) as never);
    assert.deepEqual([run.partial, run.lacksNamed], lacks, JSON.stringify([more, end]));
  }
});

test('a list is at its end when its page asks for the same again and again', async () => {
  const pageAt = (url: string, page: number, body = '') => ({
    kind: 'list' as const,
    url,
    body,
    json: { page },
  });
  const url = 'https://www.hmall.com/list';
  for (const [first, second] of [
    [pageAt(`${url}?page=1`, 1), pageAt(`${url}?page=2`, 2)],
    [pageAt(url, 1, 'page=1'), pageAt(url, 2, 'page=2')],
  ] as const) {
    const all = [first, first, second];
    const answers = { of: () => all, asked: () => all.length } as unknown as Answers<'list'>;
    const next = growing(
      runInPage(async () => all.push(first) > 0),
      answers,
      'list',
    );
    assert.deepEqual([await next(), await next(), await next()], [first, second, null]);
  }
});

test('a page that has asked for more by itself is not at its end before it is answered', async () => {
  const answers = { of: () => [], asked: () => 2, isOwed: () => true } as unknown as Answers<'list'>;
  assert.equal(await growing(runInPage(), answers, 'list')(), undefined);
});

test('POIZON orders come back as they were, without what is no order, and only to their own account', () => {
  const order = { ref: 'PZ-1', status_code: 2000, status_text: '발송 대기' };
  setUser('one@pelvane.example');
  const place = placeOf('main');
  assert.deepEqual(readOrders(place), { orders: [], fullAt: 0, complete: false });
  setUser('two@pelvane.example');
  writeOrders(place, { orders: [order, { ref: 7 } as never], fullAt: 5, complete: 'yes' as never });
  assert.deepEqual(readOrders(placeOf('main')).orders, []);
  setUser('one@pelvane.example');
  assert.deepEqual(readOrders(placeOf('main')), { orders: [order], fullAt: 5, complete: false });
  assert.deepEqual(readOrders(placeOf('partner')).orders, []);

  const CASES: [code: number, text: string, closed: boolean][] = [
    [4000, '', true],
    [2000, '검수 실패', true],
    [2000, '발송 대기', false],
  ];
  for (const [status_code, status_text, closed] of CASES)
    assert.equal(isClosedOrder({ ref: '', status_code, status_text }), closed, status_text);
});
