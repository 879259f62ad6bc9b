/** What the watch over prices still knows of its last run. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { now } from '../../app/src/core/clock.ts';
import { write } from '../../app/src/core/store.ts';
import { rowOf } from '../../app/src/kream/price/rows.ts';
import '../core/data-folder.ts';

const MINUTE = 60_000;

test('trades that KREAM dated by words are not shown on the next day', async () => {
  const sales = [{ price: 114_000, when: '2분 전', fast: false }];
  const dated = [{ price: 114_000, when: '26/03/02', fast: false }];
  const cases: [age: number, known: unknown[]][] = [
    [5 * MINUTE, [sales, dated]],
    [1440 * MINUTE, [[], dated]],
    [4 * 1440 * MINUTE, []],
  ];
  for (const [age, known] of cases) {
    const rows = [sales, dated].map((sales, n) => rowOf({ id: `3123456${n}`, kind: 'ask', sales }));
    write('kprice-rows.json', { at: now() - age, rows });
    const next: typeof import('../../app/src/kream/price/rows.ts') = await import(
      `../../app/src/kream/price/rows.ts?${age}`
    );
    assert.deepEqual(
      next.rows().map(({ sales }) => sales),
      known,
    );
  }
});
