/*
 * Sends lines through `console.error` and compares what `recentErrors` keeps of them with what the
 * console got.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { keepErrorLines, recentErrors } from '../../app/src/core/error-lines.ts';

test('error lines are kept without what could tell who the user is', () => {
  const shown: unknown[][] = [];
  // Has to be set before `keepErrorLines`, which then passes every call on to this function.
  console.error = (...values) => void shown.push(values);
  keepErrorLines();
  const loop: Record<string, unknown> = {};
  loop.self = loop;
  const cases: [unknown[], string | null][] = [
    [['load:', new Error('no answer'), { code: 7 }, 3], 'load: no answer {"code":7} 3'],
    [['at https://shop.kr/item?id=1&user=me#top now'], 'at https://shop.kr/item now'],
    [['login of first.last+shop@mail.example.co.kr failed'], 'login of (e-mail) failed'],
    [['call 010-1234-5678, +82 10 1234 5678 or 0212345678'], 'call (phone), (phone) or (phone)'],
    [['order 1789012345678 at 02:10:45 for 129000'], 'order 1789012345678 at 02:10:45 for 129000'],
    [['x'.repeat(500)], 'x'.repeat(300)],
    [[loop], null],
  ];
  for (const [values, kept] of cases) {
    const before = recentErrors.length;
    console.error(...values);
    assert.equal(shown.at(-1)![0], values[0], 'the console shows all of it');
    // An object that contains itself cannot become JSON; such a line is not kept, but it still
    // reaches the console and throws nothing.
    if (kept === null) assert.equal(recentErrors.length, before);
    else assert.equal(recentErrors.at(-1)!.replace(/^\d\d:\d\d:\d\d /, ''), kept);
  }
  for (let line = 1; line <= 31; line++) console.error(`line ${line}`);
  assert.equal(recentErrors.length, 30);
  assert.match(recentErrors[0]!, / line 2$/);
});
