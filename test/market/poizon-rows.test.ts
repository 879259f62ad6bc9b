/*
 * Checks, without any page, how the texts and records of a listing table become a product with its
 * figures and sizes. `row` builds the raw rows by hand, and `judge` gets them together with the
 * heads, the number asked for and the product chosen before. The cases go from comparing numbers,
 * over choosing a row and finding its values, to reading single cells. A text that cannot be read
 * for certain has to end as null or undefined, not as a guess.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { qtyCell } from '../../app/src/market/poizon/figures.ts';
import { fits, judge } from '../../app/src/market/poizon/rows.ts';
import { skuOut, wonCell } from '../../app/src/market/poizon/skus.ts';
import type { RawRow } from '../../app/src/market/poizon/table.ts';

test('a listing fits a model number that it carries, however the number is written, and no longer one', () => {
  // Case, blanks and the kind of separator do not matter, and separators may be left out, but they
  // may not stand elsewhere. The key must cover a whole number, so `DD1391` does not fit
  // `DD1391-100`. A slash parts several numbers, of which each fits alone. An empty listing fits
  // nothing, not even an empty key.
  const cases: [listed: string, key: string, fits: boolean][] = [
    ['DD1391-100', 'dd1391 100', true],
    ['DD1391-100', 'DD1391100', true],
    ['DD1391-1001', 'DD1391-100', false],
    ['DD1391-100', 'DD1391-1001', false],
    ['DD1391-100', 'DD1391', false],
    ['1BA274_2DKV_F0002', '1BA274-2DKV-F0002', true],
    ['1BA274-2DKV-F0009', '1BA274-2DKV-F0002', false],
    ['HQ8707/HQ8708', 'HQ8708', true],
    ['HQ8707/HQ8708', 'HQ8707-HQ8708', true],
    ['HQ8707/HQ8708', 'HQ870', false],
    ['MR993GL2', 'MR993GL', false],
    // The same letters, parted at another place.
    ['1000-1001', '10001-001', false],
    ['', 'DD1391-100', false],
    ['', '', false],
  ];
  for (const [listed, key, expected] of cases)
    assert.equal(fits(listed, key), expected, `${listed} ~ ${key}`);
});

/**
 * The first cell holds name, brand, model and SPU on lines of their own, the last two behind
 * labels. `more` is spread last, so a test can replace any part, such as the record.
 */
const row = (model: string, spu: string, values: string[], more: Partial<RawRow> = {}): RawRow => ({
  key: spu,
  thumb: '',
  off: [],
  record: {},
  cells: [`덩크 로우\nNIKE\n품번: ${model}\nSPU_ID: ${spu}`, ...values, '입찰'],
  ...more,
});
const HEADS = [
  '상품 정보',
  '평균 거래가',
  '중국 구매자 페이지 노출가',
  '판매량',
  '현지 판매자 판매량',
  '작업',
];
/**
 * These stand under the second to the fifth head; `row` adds the cells before and after them.
 */
const VALUES = ['₩10,000', '₩12,000', '30', '<5'];

test('of the listed products the chosen one is taken, else the only one that fits', () => {
  const rows = [row('A1-100', '1001', VALUES), row('A1-100', '1002', VALUES), row('A1-200', '1003', VALUES)];
  // Shortens the judgement to what the cases compare: the SPU and whether it was chosen, else the
  // word for the state, or undefined where `judge` gives nothing.
  const state = (key: string, hint = '', listed = rows) => {
    const res = judge({ heads: HEADS, rows: listed }, key, hint);
    return res?.state === 'ok' ? [res.spu, res.chosen] : res?.state;
  };
  assert.deepEqual(state('A1-200'), ['1003', false]);
  // Two rows fit this number, so only the hint can decide between them.
  assert.deepEqual(state('A1-100'), 'many');
  assert.deepEqual(state('A1-100', '1002'), ['1002', true]);
  // A hint that is not listed does no harm where a single row fits, but that row does not count as
  // chosen.
  assert.deepEqual(state('A1-200', '9999'), ['1003', false]);
  // Rows that do not fit give `other`, no rows at all give `empty`; the two must not be mixed up.
  assert.deepEqual(state('A1-300'), 'other');
  assert.deepEqual(state('A1-100', '', []), 'empty');
  // Rows that nobody can read say nothing about the product.
  const unknown = { ...rows[0]!, cells: ['Dunk', 'A1-100'] };
  assert.deepEqual(state('A1-100', '', [unknown]), undefined);
});

test('values are found by the heads of their columns, and missing where nobody knows the column', () => {
  const valuesUnder = (heads: string[], values: string[]) => {
    const res = judge({ heads, rows: [row('A1-100', '1001', values)] }, 'A1-100', '');
    return res?.state === 'ok' && res.vals;
  };
  assert.deepEqual(valuesUnder(HEADS, VALUES), VALUES);
  // The columns are turned round and one head is shortened, yet the values come out in the fixed
  // order: average, price, sales, local sales.
  const turned = ['상품 정보', '현지 판매자 판매량', '판매량', '노출가', '평균 거래가'];
  assert.deepEqual(valuesUnder(turned, VALUES.toReversed()), VALUES);
  // Under heads that say nothing the values are null and are not guessed from their place.
  assert.deepEqual(valuesUnder(['상품', 'Umsatz'], VALUES), [null, null, null, null]);

  // The record behind the row steps in for unknown heads. The amount 10,000 becomes `₩10000`, a
  // finished text is taken as it is, the number 30 becomes `30`, and the local sales, which the
  // record lacks, stay null.
  const given = { avg: { money: { amount: 10_000 } }, cn: { localizedDisplayText: '₩12,000' }, sales: 30 };
  const drawn = { heads: ['Umsatz'], rows: [row('A1-100', '1001', VALUES, { record: given })] };
  const res = judge(drawn, 'A1-100', '');
  assert.deepEqual(res?.state === 'ok' && res.vals, ['₩10000', '₩12,000', '30', null]);
});

test('what the page was given for a row says more than the row itself', () => {
  const record = { model: 'A1-100', spu: 77_001, name: '덩크', thumb: 'https://cdn.poizon.com/1.jpg' };
  // The cell has no labels and the key is `0`, so number and SPU can only come from the record,
  // where 77,001 turns into text.
  const unlabelled = { key: '0', cells: ['덩크', ...VALUES, ''], thumb: '', off: [], record };
  const res = judge({ heads: HEADS, rows: [unlabelled] }, 'A1-100', '');
  assert.equal(res?.state, 'ok');
  assert.deepEqual(res.rows[0], {
    id: 'A1-100',
    full: 'A1-100',
    spu: '77001',
    name: '덩크',
    brand: '',
    thumb: record.thumb,
    bidOk: true,
  });
});

test('prices and counts in cells', () => {
  // A price needs a won sign, narrow or wide, and an amount above zero. `141,000` without the sign
  // gives null, and so does `₩0`.
  assert.deepEqual(['₩141,000', '￦ 99,000 ~', '--', '141,000', '₩0', '₩,'].map(wonCell), [
    141_000,
    99_000,
    null,
    null,
    null,
    null,
  ]);
  // Each case is the cell, its number and its tidied text. `<5` counts as its upper bound 5 and
  // `1,000+` as its lower bound 1000, while a range such as `5 ~ 10` gives neither number nor
  // text.
  const counts: [string | null, number | null, string | null][] = [
    ['<5', 5, '<5'],
    ['< 5', 5, '<5'],
    ['1,234', 1234, '1,234'],
    ['1,000+', 1000, '1,000+'],
    ['-', null, null],
    ['5 ~ 10', null, null],
    [null, null, null],
  ];
  for (const [cell, n, text] of counts) assert.deepEqual(qtyCell(cell), { n, text });

  const sku = { sku: '1', cn: '₩141,000', avg: '--', sales: '123456789012345', local: '-', bidOk: true };
  // A Korean size is cut down to its number. Without one the text stays, less its bracket: `블랙 M
  // (남)` becomes `블랙 M`.
  const sizes = ['KR 270 (EU 42.5)', 'kr 235', 'EU 42', '블랙 M (남)'].map(size => ({ ...sku, size }));
  assert.deepEqual(
    skuOut(sizes).map(({ size }) => size),
    ['270', '235', 'EU 42', '블랙 M'],
  );
  const { price, avg, sales } = skuOut(sizes)[0]!;
  // The sales text is cut after 12 characters, so the last three of its 15 digits are gone.
  assert.deepEqual([price, avg, sales], [141_000, null, '123456789012']);
});
