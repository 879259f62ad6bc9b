/** Model numbers, prices and benefits in the words of product pages. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { addCardRef, pageCardRef } from '../../app/src/mall/card-ref.ts';
import { benefitsIn } from '../../app/src/mall/page-kit.ts';
import { pageTexts } from '../../app/src/mall/product-reader/labels.ts';
import { markLines, payLines } from '../../app/src/mall/product-reader/lines.ts';
import type { RecipeDetail, SiteRecipe } from '../../app/src/mall/recipe.ts';
import { itemIdFromUrl } from '../../app/src/mall/sites/cm29.ts';
import { musinsaItemId } from '../../app/src/mall/sites/musinsa.ts';

/**
 * Each case supplies only its `detail`; the other fields of the site stay the same, so a
 * difference in the result comes from the row.
 */
const recipe = (detail: RecipeDetail) =>
  ({ id: 'mall', label: 'Mall', hosts: [], src: 'm', key: '', detail }) as SiteRecipe;

test('the lines that state a model number', () => {
  // Every row gets this address, but only a `code` rule with `from: 'og'` draws on it: its pattern
  // catches DD1391 and 100, which are joined with a hyphen.
  const og = 'https://image.mall.kr/DD1391/100/front.jpg';
  // NONE is passed over, and AB1 yields no line. Without `only`, the usual captions still serve
  // when the mall's own is missing; with it, nothing is found. The pattern '(' does not compile as
  // a regular expression, so that rule has to be skipped for the next one to find 12345 in the
  // address.
  for (const [detail, text, lines] of [
    [{}, '모델번호 : DD1391-100 (화이트)', ['모델번호 : DD1391-100']],
    [{}, '품번: NONE\nStyle No. CW2288 111', ['Style No. : CW2288']],
    [{}, '품번:AB1', []],
    // The mall's own captions go first, as whole lines.
    [{ labels: ['제조사 품번'] }, '제조사품번 DD1391-100\n모델명: XX-9999', ['제조사품번 DD1391-100']],
    [{ labels: ['스타일'] }, '모델명: XX-9999', ['모델명 : XX-9999']],
    [{ labels: ['스타일'], only: true }, '모델명: XX-9999', []],
    // So does the number in its picture's address.
    [{ code: { from: 'og', re: '/([A-Z0-9]{6})/(\\d{3})/' } }, '', ['품번 : DD1391-100']],
    [
      {
        code: [
          { from: 'sku', re: '(' },
          { from: 'url', re: 'no=(\\w+)' },
        ],
      },
      '',
      ['품번 : 12345'],
    ],
  ] as [RecipeDetail, string, string[]][]) {
    assert.deepEqual(pageTexts(recipe(detail), text, og, 'X', 'https://mall.kr/p?no=12345'), lines, text);
  }
});

test('the amount that belongs to a caption', () => {
  // The amount may stand before its caption or a few lines below it, with 10% skipped on the way.
  // A low 900원 gives nothing, and 89,100원 behind it is not taken instead. With `min`, 4000 wins
  // over 99,000 and 95,000, while the bare 500 in the same line is no amount. Five different
  // amounts are cut to the first four, and equal ones count once.
  for (const [item, lines, amounts] of [
    [{ label: '최대 혜택가' }, ['최대혜택가 99,000원'], [99_000]],
    [{ label: '최적가' }, ['89000원 최적가'], [89_000]],
    [{ label: '최적가' }, ['최적가', '10%', '89,100원'], [89_100]],
    [{ label: '최적가' }, ['최적가', '900원', '안내', '89,100원'], []],
    // Of several the least, but no count or percentage.
    [{ label: '최적가', min: true }, ['최적가 99,000원', '500 4000원 쿠폰', '95,000원'], [4000]],
    [
      { label: '최적가' },
      Array.from({ length: 5 }, (_, at) => `최적가 ${at + 1},000`),
      [1000, 2000, 3000, 4000],
    ],
    [{ label: '최적가' }, ['최적가 99,000원', '최적가 99,000원'], [99_000]],
    [{ label: '최적가', sel: '.best' }, ['최적가 1,000원'], [77_000]],
  ] as const) {
    // The callback answers 77,000원 to whatever it is asked, so that amount shows up only where an
    // item has a `sel`, and there it beats the 1,000원 in the lines.
    const found = benefitsIn([...lines], [item], () => '77,000원');
    assert.deepEqual(
      found.map(({ amount }) => amount),
      amounts,
      lines.join(' | '),
    );
  }
});

test('what paying in certain ways saves', () => {
  const text = [
    '현대카드 결제 시',
    '5,000원 할인',
    '상품 안내',
    '결제 혜택',
    '카카오페이',
    '3천원 즉시할인',
    '배송',
    '네이버페이 1,000원',
  ];
  // The caption is found although the text spells it with a space. What stands before it or after
  // 배송 is left out, and a line that names a way to pay is joined with the amount below it.
  assert.deepEqual(payLines(text.join('\n'), { from: '결제혜택', to: '배송' }), [
    '카카오페이 3천원 즉시할인',
    '3천원 즉시할인',
  ]);
  assert.equal(payLines(text.join('\n'), null).length, 4);
  // A start that the text lacks gives nothing; it does not fall back to the whole text.
  assert.deepEqual(payLines(text.join('\n'), { from: '카드 혜택', to: '배송' }), []);
  // Spaces are evened out before lines are compared, so both spellings make one entry.
  assert.deepEqual(markLines(['  해외   직구 상품 ', '해외 직구 상품', '국내 배송']), ['해외 직구 상품']);
});

test('the price with a card beside the own price', () => {
  // Beside the heading for the own price, the amount must lie within bounds: 900 is too little and
  // 1,000,000,000 too much. A gap of 160 spaces parts the heading from the card, and a card
  // without the heading does not count.
  for (const [text, price] of [
    ['나의 할인가\n현대카드 결제 시 100,000원', { text: '현대카드 결제 시', price: 100_000 }],
    ['나의 구매 가능 가격 | 삼성 카드 결제시 99,000 원', { text: '삼성 카드 결제 시', price: 99_000 }],
    ['나의 할인가\n현대카드 결제 시 900원', null],
    ['나의 할인가\n현대카드 결제 시 1,000,000,000원', null],
    [`나의 할인가${' '.repeat(160)}현대카드 결제 시 100,000원`, null],
    ['현대카드 결제 시 100,000원', null],
  ] as const) {
    assert.deepEqual(pageCardRef(text), price, text);
  }
  const breakdown = {
    total: 1,
    sale_price: 1,
    lines: [],
    reference: [],
    options: [],
    sum_ok: true,
    partial: false,
  };
  // The breakdown is changed in place, so the check looks at the same object: a price below one
  // won must add no option.
  addCardRef(breakdown, { text: '현대카드 결제 시', price: 0.5 });
  assert.deepEqual(breakdown.options, []);
});

test('the number of a product, from its address', () => {
  // A thirteen-digit number is refused whole, not cut. The host must match to its end, or an
  // address that merely begins with musinsa.com would pass.
  for (const [url, no] of [
    ['https://www.musinsa.com/products/996177?a=1', '996177'],
    ['https://musinsa.com/app/goods/996177', '996177'],
    ['https://www.musinsa.com/products/1234567890123', null],
    ['https://musinsa.com.evil.example/products/996177', null],
  ] as const) {
    assert.equal(musinsaItemId(url), no, url);
  }
  for (const [url, no] of [
    ['https://product.29cm.co.kr/catalog/2345/', '2345'],
    ['https://www.29cm.co.kr/products/2345#a', '2345'],
    ['https://www.29cm.co.kr/products/1234567890123', null],
    ['https://29cm.co.kr.evil.example/products/2345', null],
    ['products/2345', null],
  ] as const) {
    assert.equal(itemIdFromUrl(url), no, url);
  }
});
