import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { StockRow } from '../../app/contract/page.ts';
import { normQ } from '../../app/renderer/frame/filters.ts';
import { agoText, sizeText, sizeTone, totalText } from '../../app/renderer/screens/stock/amounts.ts';
import { isTrusted } from '../../app/src/stock/lookup.ts';
import { productTitle } from '../../app/src/stock/product-facts.ts';
import { tidy } from '../../app/src/stock/sizes.ts';

const size = (qty: number | null, avail = qty !== 0, more = {}): StockRow => ({
  size: '270',
  qty,
  avail,
  ...more,
});

const MALLS = ['ssg', '무신사', 'lfmall'];
const at = (minutes: number) => agoText(new Date(0).toISOString(), minutes * 60_000);

const CASES: [what: string, made: unknown, expected: unknown][] = [
  ['nothing left', totalText([size(0), size(null, false)]), '전 사이즈 품절'],
  ['some without a count', totalText([size(2), size(5), size(null)]), '7개 이상'],
  ['none with a count', totalText([size(null), size(null), size(0)]), '구매 가능 2/3사이즈'],
  ['counted to the end', totalText([size(1200), size(34)]), '1,234개'],
  ['at least so many', totalText([size(9999, true, { cap: true })]), '9,999개 이상'],
  ['few', [sizeTone(size(3)), sizeTone(size(4)), sizeTone(size(0))], ['low', '', 'sold']],
  ['gone without a count', sizeText(size(null, false)), '품절'],
  ['ages', [at(0.5), at(59), at(90), at(60 * 47)], ['방금', '59분 전', '1시간 전', '1일 전']],
  ['a time ahead of the clock', at(-30), '방금'],
  ['the same model, otherwise written', normQ('dd1391-100 / w'), 'DD1391100W'],

  [
    "the mall's name behind the product's",
    productTitle('[단독] 덩크 로우 - 나이키 | SSG.COM', MALLS),
    '덩크 로우 - 나이키',
  ],
  ['the mall alone', productTitle('무신사 스토어', MALLS), ''],
  ['a hyphen within the name', productTitle('에어포스1 DD1391-100', MALLS), '에어포스1 DD1391-100'],

  [
    'sizes of all kinds',
    tidy([
      { size: ' 블랙<br>270 ', qty: 120_000, cap: 9999, add: 0, opt: '<b>' },
      { size: '블랙 270', qty: 1, opt: 'b' },
      { size: '블랙 270', qty: -1, opt: '발볼 넓음', avail: true, add: 5000 },
      { size: '  ', qty: 3 },
      null,
    ]),
    [
      { size: '블랙 270', qty: 99_999, cap: true, opt: 'b' },
      { size: '블랙 270', qty: null, avail: true, add: 5000, opt: '발볼 넓음' },
    ],
  ],
  ['no more than fit', tidy(Array.from({ length: 90 }, (_, no) => ({ size: `${no}`, qty: 1 }))).length, 80],
  ['no list', tidy('270'), []],
];
for (const [what, made, expected] of CASES) test(what, () => assert.deepEqual(made, expected));

test('a reading that tells less than the mall would is not trusted', () => {
  const html = { re: '', size: [1], qty: 2 };
  const stocks = {
    interface: { sel: '', api: 'lf' },
    source: { sel: '', html },
    unlimited: { sel: '', html: { ...html, unlim: [4, 'true'] as [number, string] } },
  };
  const trusted = (mall: keyof typeof stocks, qty: number | null) =>
    isTrusted({ sizes: [{ size: '270', qty }] }, { stock: stocks[mall] });
  assert.deepEqual([trusted('interface', null), trusted('interface', 0)], [false, true]);
  assert.deepEqual([trusted('source', null), trusted('source', 0)], [true, true]);
  assert.deepEqual([trusted('unlimited', 0), trusted('unlimited', 2)], [false, true]);
  assert.equal(isTrusted({ sizes: [{ size: '270', qty: null }] }, null), true);
});
