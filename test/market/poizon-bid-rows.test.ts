import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import { bidRowsOf, readBidRows, sizeOf } from '../../app/src/market/poizon/bid-rows.ts';
import { ensureWindow } from '../../app/src/market/slots.ts';
import './at-markets.ts';

test('a label names its size, in Korean sizes where it can', () => {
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

const page = ensureWindow('poizon');
before(() => page.load('https://seller.poizon.com/'));

/** A table with these rows: the size, then the lines of its price cell, then the seller's own bid. */
const show = (rows: [size: string, price: string[], bid?: string][]) => {
  const cells = rows.map(
    ([size, price, bid = '0']) => `<tr>
      <td><div>${size}</div><div>SKU_ID 123</div></td>
      <td>${price.map(line => `<div>${line}</div>`).join('')}</td>
      <td><input aria-valuenow="1" value="1"><input aria-valuenow="${bid}"></td></tr>`,
  );
  const table = `<table><tbody><tr><td>₩1 적용</td></tr>${cells.join('')}</tbody></table>`;
  return page.run(`document.body.innerHTML = ${JSON.stringify(table)}`);
};

const EXPOSED = '중국 구매자 페이지 노출';

test('the price that buyers see is told from revenues, from missing prices and from own bids', async () => {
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
    await show([['KR 270', [...lines], bid]]);
    const [row] = await readBidRows(page);
    assert.deepEqual([row?.price, row?.none, row?.from], [price, none, from], what);
  }
});

test('a page has its rows once, in its own order, and none while there is no table', async () => {
  await show([
    ['KR 270', [EXPOSED, '₩125,000']],
    ['KR 260', ['적용'], '99000'],
    ['KR 270', [EXPOSED, '₩1,000']],
    ['', [EXPOSED, '₩1,000']],
  ]);
  const rows = await readBidRows(page);
  assert.deepEqual(
    rows.map(({ size, price, none }) => [size, price, none]),
    [
      ['270', 125_000, false],
      ['260', null, true],
    ],
  );
  assert.deepEqual(rows[0]?.sample, ['KR 270', EXPOSED, '']);
  assert.equal(rows[1]?.sample, undefined);
  await page.run(
    "document.body.innerHTML = '<table><tbody><tr><td>사이즈를 선택해 주세요</td></tr></tbody></table>'",
  );
  assert.deepEqual(await readBidRows(page), []);
  assert.deepEqual(bidRowsOf([]), []);
});
