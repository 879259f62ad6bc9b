/** Rows of the table of purchases, without a page. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { collectedRow, renewRow } from '../../app/renderer/screens/erp/collected.ts';
import { ebBlank, ebFilled } from '../../app/renderer/screens/erp/state.ts';

const offered = {
  ...{ buy_date: '2026-12-31', shop: '무신사', order_no: '2612310001', option_no: '7' },
  ...{ brand: '나이키', model: '', name: '덩크 로우', size: '270', qty: 1, total_price: 129_000 },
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

test('a purchase with a fee that is no amount waits', () => {
  const row = ebBlank({ model: 'DD1391-100', total_price: '129,000' });
  for (const [buy_fee, isFilled] of [
    ['', true],
    ['3,000', true],
    ['3천', false],
    ['3%', false],
  ] as const) {
    assert.equal(ebFilled({ ...row, buy_fee }), isFilled, buy_fee);
  }
});
