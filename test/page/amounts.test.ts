/*
 * Checks the short texts that the product screens make of prices, counts and sizes. Each case is a
 * call beside the text expected of it, and becomes a test of its own.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { StockRow } from '../../app/contract/page.ts';
import { shortCnt, signedWon, stockText, xWon } from '../../app/renderer/product/amounts.ts';
import { sizeKey } from '../../app/renderer/product/size-key.ts';

/**
 * `cap` is either true, when the count is a lower bound, or the highest count that the mall tells:
 * 10 of 10 may be more, so it gets a plus, while 5 of 10 is exact.
 */
const left = (qty: number | null, cap?: boolean | number, avail = true) => stockText({ qty, avail, cap });

/**
 * The calls are made while this list is built, so one that throws stops the whole file and not
 * just its own test.
 */
const cases: [what: string, made: string, expected: string][] = [
  ['a price of nothing is none', xWon(0), '—'],
  ['a loss', signedWon(-3500), '-3,500원'],
  ['neither gain nor loss', signedWon(0), '+0원'],
  ['many, cut and not rounded', shortCnt(19_999), '1.9만건'],
  ['ten thousand', shortCnt(10_000), '1만건'],
  ['fewer', shortCnt(9999), '9,999건'],
  ['an exact count', left(5), '5개'],
  ['at least so many', left(5, true), '5개+'],
  ['a count below the most that is told', left(5, 10), '5개'],
  ['a count that reaches it', left(10, 10), '10개+'],
  ['no number', left(null), '수량 있음'],
  ['neither number nor promise', left(null, undefined, false), '확인 불가'],
  ['no field for a number', stockText({ avail: true } as StockRow), '수량 있음'],
  ['none left', left(0), '품절'],
  ['one size, however it is written', ['270.0', 'KR 270', '270mm'].map(sizeKey).join(), '270,270,270'],
  ['a half size, and one without a number', ['EU 42.5', ' free '].map(sizeKey).join(), '42.5,FREE'],
];
for (const [what, made, expected] of cases) test(what, () => assert.equal(made, expected));
