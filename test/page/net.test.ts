/** Which margins by size hold for a product. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { AutoItem } from '../../app/contract/page.ts';
import { netBySize } from '../../app/renderer/screens/auto/net.ts';

const row = (size: string, net_margin: number) => ({ size, net_margin });
const judged = { stage2: { kream: { sizes: [row('KR 270', 3000)] } } };
const counted = { net: { buy: 90_000, basis: 'benefit', kream: [row('270', -1500)] } };

test('margins are those of the last verdict, or were counted by the present price', () => {
  const cases: [item: object, said: string][] = [
    [{ buy: 90_000, ...counted }, '-1,500원'],
    [{ price: 90_000, ...counted }, '-1,500원'],
    [{ buy: 80_000, ...counted }, '—'],
    [{ buy: 80_000, ...counted, ...judged }, '+3,000원'],
    [{}, '—'],
  ];
  for (const [item, said] of cases) {
    assert.equal(netBySize(item as AutoItem, 'kream')('270')[0], said, JSON.stringify(item));
  }
});
