/** Rows of the table of purchases, without a page. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { collectedRow, hasOwnPrice, renewRow } from '../../app/renderer/screens/erp/collected.ts';
import { ebBlank, ebFilled } from '../../app/renderer/screens/erp/state.ts';

const offered = {
  buy_date: '2026-12-31',
  shop: '무신사',
  order_no: '2612310001',
  option_no: '7',
  brand: '나이키',
  model: '',
  name: '덩크 로우',
  size: '270',
  qty: 1,
  total_price: 129_000,
};

test('a purchase that is collected again takes over the paid amount, and keeps what the user has put right', () => {
  const row = collectedRow('musinsa', offered);
  assert.equal(renewRow(row, offered), false);
  // As it stands there once its field was left.
  Object.assign(row, { total_price: '129,000', size: '275' });
  assert.equal(
    renewRow(row, { ...offered, total_price: 118_000, size: '270(US9)', model: 'DD1391-100' }),
    true,
  );
  const { total_price, size, model, _skip } = row;
  assert.deepEqual([total_price, size, model, _skip], ['118000', '275', 'DD1391-100', false]);

  row.total_price = '100000';
  renewRow(row, { ...offered, total_price: 119_000, model: 'DD1391-100' });
  assert.equal(row.total_price, '100000');
});

test('what the user has typed for a collected purchase is a price of his own where it says another one', () => {
  for (const [change, isOwn] of [
    [{ total_price: '129,000' }, false],
    [{ total_price: '119,000' }, true],
    [{ qty: '' }, false],
    [{ qty: '2' }, true],
    [{ size: '275' }, false],
  ] as const) {
    const row = Object.assign(collectedRow('musinsa', offered), change);
    assert.equal(hasOwnPrice(row), isOwn, JSON.stringify(change));
  }
});

test('a purchase waits while a fee, a price or a quantity in it is no number, or more than a line may have', () => {
  const row = ebBlank({ model: 'DD1391-100', total_price: '129,000' });
  for (const [change, isFilled] of [
    [{ buy_fee: '' }, true],
    [{ buy_fee: '3,000' }, true],
    [{ buy_fee: '3천' }, false],
    [{ buy_fee: '3%' }, false],
    [{ total_price: '129000+3000' }, false],
    [{ total_price: '₩ 129 000원' }, true],
    [{ qty: '' }, true],
    [{ qty: '2+1' }, false],
    [{ qty: '100' }, true],
    [{ qty: '101' }, false],
  ] as const) {
    assert.equal(ebFilled({ ...row, ...change }), isFilled, JSON.stringify(change));
  }
});
