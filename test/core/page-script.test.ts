/*
 * Checks that a function sent as text still finds its helpers after renaming.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { runInThisContext } from 'node:vm';
import { inPage, withKit } from '../../app/src/core/page-script.ts';

test('what travels into a page finds its tools, whatever names the gathered program has given them', () => {
  const textOf = (value: unknown) => String(value).trim();
  const textOf2 = textOf;
  // The key stays textOf while the function's name becomes textOf2, which the sent code calls.
  Object.defineProperty(textOf, 'name', { value: 'textOf2' });
  const { text } = withKit(
    { textOf, sum: (a: number, b: number) => a + b },
    inPage(() => textOf2(' a ')),
  );
  assert.equal(runInThisContext(text), 'a');
});
