/*
 * Checks the size that tradeSize reads from a trade's detail, one test per text.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { tradeSize } from '../../app/contract/trade-size.ts';

/**
 * A bare 270 counts right after the colour, not after a comma; a dash means none.
 */
const cases: [detail: string, size: string][] = [
  ['KR 250, 블랙', '250'],
  ['한국 일반 판매자, KR 270', '270'],
  ['US M 9.5', 'US Men 9.5'],
  ['US Women 7', 'US Women 7'],
  ['US 10', 'US 10'],
  ['블랙 (EU 42)', 'EU 42'],
  ['EU 42⅔', 'EU 42⅔'],
  ['블랙 270, 한국 판매자', '270'],
  ['블랙, 270', '—'],
  ['블랙 One Size', 'OneSize'],
  ['블랙 2XL', '2XL'],
  ['한국 일반 판매자', '—'],
];
for (const [detail, size] of cases) test(detail, () => assert.equal(tradeSize({ detail }), size));
