import assert from 'node:assert/strict';
import { test } from 'node:test';
import { handledLines, leftOutLines } from '../../app/src/erp/order-lines.ts';
import { isClosedOrder, readOrders, writeOrders } from '../../app/src/erp/poizon-orders.ts';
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

test('POIZON orders come back as they were, without what is no order', () => {
  const order = { ref: 'PZ-1', status_code: 2000, status_text: '발송 대기' };
  assert.deepEqual(readOrders('main'), { orders: [], fullAt: 0, complete: false });
  writeOrders('main', { orders: [order, { ref: 7 } as never], fullAt: 5, complete: 'yes' as never });
  assert.deepEqual(readOrders('main'), { orders: [order], fullAt: 5, complete: false });
  assert.deepEqual(readOrders('partner').orders, []);

  const CASES: [code: number, text: string, closed: boolean][] = [
    [4000, '', true],
    [2000, '검수 실패', true],
    [2000, '발송 대기', false],
  ];
  for (const [status_code, status_text, closed] of CASES)
    assert.equal(isClosedOrder({ ref: '', status_code, status_text }), closed, status_text);
});
