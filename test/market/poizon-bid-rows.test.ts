/*
 * Turns the text of bid table rows into sizes and prices, with no page, clock or store involved,
 * so the tests don't depend on their order. A label is first split into size and size system, a
 * row then gets its price from its price cell or the seller's own bid, and rows of the same size
 * are finally merged into one.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { bidRowsOf, sizeOf } from '../../app/src/market/poizon/bid-rows.ts';
import { cheapest } from '../../app/src/market/size-entries.ts';

test('a label names its size, in Korean sizes where it can', () => {
  // A Korean size wins wherever it stands and loses its KR, so 'US 9 (KR 270)' becomes 270, while
  // other systems stay part of the size. A label of 41 characters is cut to 30, the first 29 and
  // the last, so that its distinguishing end survives.
  for (const [label, size, sys] of [
    ['KR 235 (EU 36.5)', '235 (EU 36.5)', 'KR'],
    ['블랙 kr240', '240', 'KR'],
    ['US 9 (KR 270)', '270', 'KR'],
    ['EU 42', 'EU 42', 'EU'],
    ['EU 42 ⅔', 'EU 42⅔', 'EU'],
    ['US 9.5', 'US 9.5', 'US'],
    ['US M 9.5', 'US Men 9.5', 'US Men'],
    ['화이트 (US WOMEN: 7)', 'US Women 7', 'US Women'],
    ['SIZE XL', 'SIZE XL', 'SIZE'],
    ['블랙 XL', 'XL', ''],
    ['9.5', '9.5', ''],
    ['아이보리 원 사이즈', '아이보리 원 사이즈', ''],
    [`${'가'.repeat(40)}끝`, `${'가'.repeat(29)}끝`, ''],
  ] as const)
    assert.deepEqual(sizeOf(label), { size, sys, kr: sys === 'KR' }, label);
});

/** A row of the table: the size, the lines of its price cell, the seller's own bid. */
const row = (size: string, price: string[], bid = '0') => ({
  cells: [`${size}\nSKU_ID 123`, price.join('\n'), ''],
  inputs: ['1', bid],
});

const EXPOSED = '중국 구매자 페이지 노출';

test('the price that buyers see is told from revenues, from missing prices and from own bids', () => {
  // The columns after the bid are the price, whether the page says outright that there is none,
  // and the source. Only '--' sets none; a cell still empty or a price of ₩0 gives null without
  // it. The own bid counts only where the caption is missing, and 9999 is too small to pass for
  // one.
  for (const [what, lines, bid, price, none, from] of [
    ['the price', [EXPOSED, '₩125,000', '적용'], '99000', 125_000, false, 'box'],
    [
      'after the revenue',
      [EXPOSED, '예상 수익:', '₩112,500', '￦ 125,000', '적용'],
      '0',
      125_000,
      false,
      'box',
    ],
    [
      'before the revenue',
      [EXPOSED, '₩125,000', '예상 수익:', '₩112,500', '적용'],
      '0',
      125_000,
      false,
      'box',
    ],
    ['what follows the button', [EXPOSED, '₩125,000', '적용', '₩1,000'], '0', 125_000, false, 'box'],
    ['no price is shown', [EXPOSED, '--', '적용'], '99000', null, true, ''],
    ['not there yet', [EXPOSED, '적용'], '99000', null, false, ''],
    ['no price is worth nothing', [EXPOSED, '₩0', '적용'], '99000', null, false, ''],
    ['without a caption', ['₩125,000', '적용'], '99000', 125_000, false, 'box'],
    ['without a caption and price', ['₩ --', '적용'], '99000', null, true, ''],
    ['only the own bid', ['적용'], '99000', 99_000, false, 'input'],
    ['only a small number', ['적용'], '9999', null, false, ''],
  ] as const) {
    const [first] = bidRowsOf([row('KR 270', [...lines], bid)]);
    assert.deepEqual([first?.price, first?.none, first?.from], [price, none, from], what);
  }
});

test('a table has its sizes in its own order, and of one in two colours the lower price counts', () => {
  // The 260 row has an own bid and no caption, which would yield 99000 if it stood alone. Beside
  // rows with the caption it counts as having no price. The row without a label adds no size.
  const rows = bidRowsOf([
    row('KR 270', [EXPOSED, '₩125,000']),
    row('KR 260', ['적용'], '99000'),
    row('KR 270', [EXPOSED, '₩1,000']),
    row('', [EXPOSED, '₩1,000']),
  ]);
  assert.deepEqual(
    cheapest(rows).map(({ size, price, none }) => [size, price, none]),
    [
      ['270', 1000, false],
      ['260', null, true],
    ],
  );
  // The sample holds the first line of each cell, and the second row carries none.
  assert.deepEqual(rows[0]?.sample, ['KR 270', EXPOSED, '']);
  assert.equal(rows[1]?.sample, undefined);
  assert.deepEqual(bidRowsOf([]), []);
});
