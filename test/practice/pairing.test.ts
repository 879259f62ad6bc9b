import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { MatchSale } from '../../app/contract/ledger.ts';
import { pair } from '../../practice/server/pairing.ts';

test('a sale is called off once: what becomes of the unit afterwards is none of its business', () => {
  const unit = { id: 1, status: 'stock', buy_date: '2026-03-01', model: 'A-1', size: '270' };
  const sale = { ref: 'S1', model: 'A-1', size: '270', price: 1000, settle: null, sale_at: '2026-03-05' };
  const match = (status: 'sold' | 'cancel') =>
    pair([unit], { apply: true, sales: [{ ...sale, status } as MatchSale], listings: [] }, []);
  match('sold');
  assert.equal(match('cancel').returned, 1);
  // The seller has sold it anew.
  unit.status = 'sold';
  assert.deepEqual([match('cancel').returned, unit.status], [0, 'sold']);
});
