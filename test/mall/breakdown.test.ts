/*
 * Checks how `assemble` joins a calculated price, the raw figures of a page and the names read
 * there into a list of benefits. The shared figures and names stay the same, while each case
 * varies the answer or one label. Two verdicts are kept apart: `sum_ok` is about the arithmetic,
 * `partial` about whether something may be missing.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { BenefitAnswer } from '../../app/contract/judging.ts';
import { assemble } from '../../app/src/mall/breakdown.ts';

const RAW = { sale_price: 100_000, prepay_rate: 2, prepay_extra: 1500, member_point: 3200 };
/**
 * `ref` and `promo` in a line are indexes into these lists. The first cart entry has no name on
 * purpose of the case that needs one.
 */
const LABELS = {
  product: [{ name: '브랜드 쿠폰', details: ['3만원 이상 구매 시'] }],
  cart: [
    { name: '', details: [] },
    { name: '장바구니 5%', details: [] },
  ],
  promos: [{ name: '신용카드 × 현대카드', details: [] }],
  grade: 'LV.4 실버',
};
const calc = (total: number, ...lines: BenefitAnswer['lines']): BenefitAnswer => ({
  total,
  sale_price: 100_000,
  lines,
  reference: [],
  options: [],
});

test('each line gets the name that the page gave it', () => {
  for (const [line, label, details] of [
    [{ kind: 'product', label: '', amount: -1000, ref: 0 }, '브랜드 쿠폰', ['3만원 이상 구매 시']],
    [{ kind: 'cart', label: '', amount: -1000, ref: 1 }, '장바구니 5%', []],
    [{ kind: 'promo', label: '', amount: -1000, promo: 0 }, '신용카드 × 현대카드', []],
    [{ kind: 'grade', label: '등급 할인 (2%)', amount: -1000 }, '등급 할인 (LV.4 실버 · 2%)', []],
    [
      { kind: 'prepay', label: '', amount: -1000 },
      '적립금 선할인',
      ['적립 예정 2% + 추가 적립 1,500원을 미리 할인'],
    ],
    [{ kind: 'point', label: '', amount: -1000 }, '적립금 사용 (3,200원 보유)', []],
    [{ kind: 'other', label: '앱 전용', amount: -1000 }, '앱 전용', []],
  ] as const) {
    // 100,000 less the one benefit of 1,000 is 99,000, so the sum is right in each case.
    const whole = assemble(calc(99_000, line), RAW, LABELS)!;
    assert.deepEqual(whole.lines, [{ kind: line.kind, amount: -1000, label, details, confirmed: true }]);
    assert.deepEqual([whole.sum_ok, whole.partial], [true, false], line.kind);
  }
});

test('a price that is not sure to be whole says so', () => {
  const coupon = { kind: 'product', label: '', amount: -1000, ref: 0 } as const;
  // Turned into a cart line, `ref: 0` meets the entry without a name. The sum is still right, yet
  // the price counts as partial.
  for (const [what, answer, labels, sumOk] of [
    ['a coupon without a name', calc(99_000, { ...coupon, kind: 'cart' }), LABELS, true],
    ['a coupon that the page did not have', calc(99_000, { ...coupon, ref: 7 }), LABELS, true],
    ['lines that do not add up', calc(98_000, coupon), LABELS, false],
    ['benefits that could not be read', calc(99_000, coupon), { ...LABELS, missing: true }, true],
  ] as const) {
    const found = assemble(answer, RAW, labels)!;
    assert.deepEqual([found.sum_ok, found.partial], [sumOk, true], what);
  }
  assert.equal(assemble(null, RAW, LABELS), null);
  assert.equal(assemble(calc(1), null), null);
});

test('of the prices under other conditions the first five count', () => {
  // The first five are taken before 2.5 is dropped as no whole number, so four remain and 6 does
  // not move up.
  const options = [1, 2.5, 3, 4, 5, 6].map(total => ({ label: `${total}`, total, text: '' }));
  const found = assemble({ ...calc(100_000), options }, RAW)!;
  assert.deepEqual(
    found.options.map(({ total }) => total),
    [1, 3, 4, 5],
  );
});
