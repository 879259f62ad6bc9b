/** What the cards of list pages say, and what becomes of products that are known already. */
import assert from 'node:assert/strict';
import { describe, it } from 'node:test';
import type { AutoItem, Market } from '../../app/contract/page.ts';
import { cardInfo } from '../../app/src/auto/list-page.ts';
import { abcSibling } from '../../app/src/auto/lists.ts';
import { type Fate, fateOf, type OldProduct } from '../../app/src/auto/old-products.ts';
import type { MemoEntry } from '../../app/src/auto/parts.ts';
import { now } from '../../app/src/core/clock.ts';

const CARDS: [
  says: string,
  lines: string[],
  wanted: [brand: string, name: string, price: number | null],
  given?: { brand?: string; name?: string },
][] = [
  [
    'list price and sale price',
    ['나이키', '덩크 로우 레트로', '139,000원', '118,000원', '5,000원 쿠폰'],
    ['나이키', '덩크 로우 레트로', 118_000],
  ],
  [
    'what is no price: points, delivery, a discount from an amount on',
    ['삼바 OG', '배송비 3,000원', '최대 12,000원 적립', '5만원 이상 구매 시 30,000원', '₩ 139,000'],
    ['', '삼바 OG', 139_000],
  ],
  [
    'a price without its currency, and likes',
    ['컨버스', '척 70 하이', '33% 86,400', '12,045'],
    ['컨버스', '척 70 하이', 86_400],
  ],
  ...['129,000원~', '129,000 ~', '129,000원부터', '최대 129,000원 할인'].map(
    (line): (typeof CARDS)[number] => [
      `no price: ${line}, and 1,234 likes`,
      ['나이키', '덩크 로우 레트로', line, '1,234'],
      ['나이키', '덩크 로우 레트로', null],
    ],
  ),
  [
    'a price without its currency, and what delivery costs',
    ['컨버스', '척 70 하이', '33% 86,400', '배송비 3,000원~'],
    ['컨버스', '척 70 하이', 86_400],
  ],
  ['a least price, and more likes than won', ['가방', '10,000원~', '12,045'], ['', '가방', null]],
  ['an amount far below the others', ['가방', '8,000원', '90,000원'], ['', '가방', 90_000]],
  [
    'labels, ranks and counts beside the name',
    ['1위', 'NEW', '아식스', '젤 카야노 14', '4.8', '(1,204)', '판매 300개', '20%'],
    ['아식스', '젤 카야노 14', null],
  ],
  [
    'a known brand stands in the lines too',
    ['NIKE ', '에어 포스 1', '99,000원'],
    ['nike', '에어 포스 1', 99_000],
    { brand: 'nike' },
  ],
  [
    'the name before a short word',
    ['에어 조던 1 레트로 로우 OG 미디엄 올리브', '남성', '10,000원'],
    ['', '에어 조던 1 레트로 로우 OG 미디엄 올리브', 10_000],
  ],
];

describe('a card says', () => {
  for (const [says, lines, [brand, name, price], given = {}] of CARDS) {
    it(says, () => {
      const card = cardInfo({ brand: '', thumb: '', lines, ...given });
      assert.deepEqual(card, { thumb: '', brand, name, price });
    });
  }
  it('that the product is sold out', () => {
    const isOut = (line: string) => cardInfo({ brand: '', thumb: '', lines: ['가방', line] })!.soldOut;
    assert.deepEqual(['일시 품절', ' Sold Out', '매진', '품절 임박 아님?', '곧 품절'].map(isOut), [
      true,
      true,
      true,
      true,
      undefined,
    ]);
  });
});

const HOUR = 60 * 60_000;
const judged = { no: '1', status: 'pass', ln: { h: 1, b: 1 } } as AutoItem;
const FATES: [says: string, fate: Fate, given: Partial<OldProduct>, memo?: Partial<MemoEntry>][] = [
  ['never judged', 'take', { memo: undefined }],
  ['judged an hour ago', 'skip', { item: judged }],
  ['another price', 'changed', { item: judged, price: 90_000 }],
  ['another price, and in the queue', 'queued', { item: judged, price: 90_000, isQueued: true }],
  ['no price on the card', 'skip', { item: judged, price: null }],
  ['passed once, but its item is gone', 'take', {}],
  ['something of it could not be read', 'take', { item: judged }, { u: 1 }],
  ['the same again and again: it rests', 'skip', { isResting: true }, { s: 'error', u: 3 }],
  ['the same, and another price', 'changed', { item: judged, price: 90_000, isResting: true }, { u: 3 }],
  ['it had no price on its card then', 'take', { item: judged }, { p: null, u: 1 }],
  ['failed, its item is gone', 'skip', {}, { s: 'fail1' }],
  ['failed, and has a row', 'skip', { item: judged }, { s: 'fail2' }],
  ['failed, another price', 'take', { price: 90_000 }, { s: 'fail1' }],
  ['failed at the only market that could be asked', 'take', { item: judged }, { s: 'fail2', a: ['kream'] }],
  ['the same, and only that one is asked now', 'skip', { asked: ['kream'] }, { s: 'fail1', a: ['kream'] }],
  ['failed by other settings', 'take', {}, { s: 'fail1', r: 'old' }],
  ['failed, and nobody knows by which settings', 'take', {}, { s: 'fail1', r: undefined }],
  ['failed three days ago', 'take', {}, { s: 'fail1', t: now() - 73 * HOUR }],
  [
    'failed three days ago, its price was looked at since',
    'take',
    { item: judged },
    { s: 'fail2', j: now() - 73 * HOUR },
  ],
  ['failed yesterday', 'recheck', { item: judged }, { s: 'fail2', t: now() - 25 * HOUR }],
  ['without a model number, no market was asked', 'skip', {}, { s: 'no_model', a: [] }],
  ['no market had its number, but one could not be asked', 'take', {}, { s: 'no_model', a: ['kream'] }],
  ['left out by other settings', 'take', {}, { s: 'skip', a: [], r: 'old' }],
  ['passed by other settings', 'skip', { item: judged }, { r: 'old', a: [] }],
  ['judged yesterday', 'recheck', { item: judged }, { t: now() - 25 * HOUR }],
  [
    'yesterday, without its benefits',
    'skip',
    { item: { ...judged, ln: { h: 1 } } },
    { t: now() - 25 * HOUR },
  ],
  ['on no market', 'skip', { item: judged, price: 90_000 }, { n: 1, t: now() - 71 * HOUR }],
  ['on no market, while one could not be asked', 'take', {}, { n: 1, s: 'skip', a: ['poizon'] }],
  ['on no market three days ago', 'take', { item: judged }, { n: 1, t: now() - 73 * HOUR }],
];
describe('a product on a list page:', () => {
  for (const [says, fate, given, more] of FATES) {
    it(says, () => {
      const memo: MemoEntry = {
        p: 100_000,
        b: 95_000,
        t: now() - HOUR,
        m: 'DD1391-100',
        s: 'pass',
        a: ['kream', 'poizon'],
        r: 'now',
        ...more,
      };
      const asked: Market[] = ['kream', 'poizon'];
      const product = {
        memo,
        item: undefined,
        price: 100_000,
        isQueued: false,
        isResting: false,
        asked,
        rules: 'now',
      };
      assert.equal(fateOf({ ...product, ...given }), fate);
    });
  }
});

it('ABC-Mart has a second shop for what is searched in the first', () => {
  const path = '/display/search-word/result?searchWord=%EB%82%98%EC%9D%B4%ED%82%A4';
  const [abc, grand] = [`https://abcmart.a-rt.com${path}`, `https://grandstage.a-rt.com${path}`];
  assert.deepEqual([abcSibling(abc), abcSibling(grand)], [grand, abc]);
  assert.equal(abcSibling('https://abcmart.a-rt.com/display/category?ctgrNo=1'), null);
  assert.equal(abcSibling('https://abcmart.a-rt.com/display/search-word/result'), null);
});
