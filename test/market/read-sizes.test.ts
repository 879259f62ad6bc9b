/*
 * Checks how `readSizes` turns the rows of an earlier lookup into its answer: prices are sorted by
 * kind, rows that don't count fall out, and a POIZON list gets the one size system in which it is
 * written. The rows are handed over with the call, so no practice site is needed.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { readSizes } from '../../app/src/market/read-sizes.ts';

const none = { fast: null, f95: null, normal: null, overseas: null, bid: null };

test('sizes that a lookup has found already are brought into form without another one', async () => {
  // 270 keeps all it has. 'M (95)' stays but loses its bid of 500. 280 falls out, for beside its
  // price of 999 it has only an overseas one, and the row for all sizes together is no size.
  const delivery_sizes = [
    { ...none, size: '270', fast: 150_000, f95: 120_000, bid: 90_000 },
    { ...none, size: 'M (95)', normal: 140_000, overseas: 130_000, bid: 500 },
    { ...none, size: '280', fast: 999, overseas: 130_000 },
    { ...none, size: '모든 사이즈', fast: 150_000 },
  ];
  assert.deepEqual(await readSizes('kream', 'DD1391-100', { delivery_sizes }), {
    ok: true,
    sizes: [
      { size: '270', fast: { price: 150_000 }, grade95: { price: 120_000 }, instant_sell: 90_000 },
      { size: 'M (95)', normal: { price: 140_000 }, overseas: { price: 130_000 } },
    ],
  });
  assert.deepEqual(await readSizes('kream', 'DD1391-100', { delivery_sizes: [] }), { error: 'nosizes' });
});

test('a list of POIZON sizes names the system in which it is written', async () => {
  const cases: [sizes: string[], system: string, labels: string[]][] = [
    [['270', '270', '275'], 'KR', ['KR 270', 'KR 275']],
    [['US Men 9', 'US Men 10'], 'US Men', ['US Men 9', 'US Men 10']],
    [['EU 42'], 'EU', ['EU 42']],
    [['Free'], 'KR', ['Free']],
  ];
  for (const [sizes, size_system, labels] of cases) {
    // The row without a price stands first and is in UK, so the system has to come from the rows
    // that have one. A size named twice is listed once, and 'Free', which names no system, counts
    // as KR but keeps its bare label.
    const cn_sizes = [{ size: 'UK 3', price: null }, ...sizes.map(size => ({ size, price: 100_000 }))];
    assert.deepEqual(await readSizes('poizon', 'DD1391-100', { cn_sizes }), {
      ok: true,
      size_system,
      available_systems: [size_system],
      sizes: labels.map(label => ({ label, bid: 100_000 })),
    });
  }
});
