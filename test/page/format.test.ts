/*
 * Checks how numbers, money and times become display text, and how size labels are ordered. The
 * first half is a table whose rows compute their values while the module loads; the loop below it
 * turns each row into a test named after its first entry. The second half hands shuffled labels to
 * two comparators and expects the listed order back.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { byOption, bySizeAsc } from '../../app/contract/size-order.ts';
import { cnt, dash, fmtNum, fmtTime, num, won } from '../../app/renderer/frame/format.ts';

/**
 * Built from local date parts, so '12:05' is the right clock in whatever time zone the tests run.
 */
const NOON = new Date(2026, 11, 1, 12, 5).getTime();

const cases: [what: string, made: unknown, expected: unknown][] = [
  ['money is grouped', won(1234567), '1,234,567원'],
  ['a loss keeps its sign', won(-500), '-500원'],
  ['no money is nothing', won(null), '0원'],
  ['money may come as text', won('1500'), '1,500원'],
  ['counts', cnt(1204), '1,204건'],
  ['a number', fmtNum(12000), '12,000'],
  ['a text is no number', fmtNum('12000'), ''],
  ['nor is what cannot be counted', fmtNum(Number.NaN), ''],
  ['digits among others', num('12,000원'), 12000],
  ['a sign is no digit', num(-5), 5],
  ['no digits, no number', num(''), Number.NaN],
  ['nought is a value', dash(0), '0'],
  ['nothing is a dash', [dash(null), dash(undefined), dash('')], ['—', '—', '—']],
  ['a value in its own form', dash(1500, won), '1,500원'],
  ['the clock', fmtTime(NOON), '12:05'],
  ['no clock for what is no time', fmtTime('soon'), ''],
];
// Strict deepEqual holds NaN equal to NaN, which the row without digits needs.
for (const [what, made, expected] of cases) test(what, () => assert.deepEqual(made, expected));

test('sizes stand from the smallest to the largest, however they are written', () => {
  const orders = [
    ['255', '260', '260(US 8)', '270', 'FREE', 'M'],
    ['US 9', 'US 9.5', 'US 10'],
    ['230', '240', '1000'],
    ['240', '2XS', 'XS', 'S', 'M', 'L', 'XL', '2XL', 'XXXL'],
    ['85(S)', '95(M)', '100(L)'],
    ['S(85)', 'M(95)', 'L(100)'],
    ["Men's S", "Men's M", "Men's L"],
    ['블랙 M', '블랙 L', '화이트 S'],
  ];
  // Plain text order comes first, so that the comparator has work to do: 'US 10' arrives before
  // 'US 9'. toSorted copies, which leaves the expected list as it is.
  const sorted = (labels: string[], order: typeof bySizeAsc) =>
    labels
      .toSorted()
      .map(size => ({ size }))
      .sort(order)
      .map(({ size }) => size);
  for (const order of orders) {
    assert.deepEqual(sorted(order, bySizeAsc), order);
    assert.deepEqual(sorted(order, byOption), order);
  }
  // Here the comparators part: byOption keeps 블랙 before 화이트, while bySizeAsc puts 240 before 260.
  const coloured = ['블랙 260', '화이트 240'];
  assert.deepEqual(sorted(coloured, byOption), coloured);
  assert.deepEqual(sorted(coloured, bySizeAsc), coloured.toReversed());
});
