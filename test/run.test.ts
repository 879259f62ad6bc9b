import assert from 'node:assert/strict';
import { globSync, readFileSync } from 'node:fs';
import path from 'node:path';
import { test } from 'node:test';

const FIRST_TEST = /^ *(test|describe|it)\(/m;
/** In the first column: not within a function. */
const AWAIT = /^(?![ /*]|.*\basync\b).*\bawait\b/m;

test('nothing is awaited between the tests of a file: it might end before the later ones are known', () => {
  const files = globSync('**/*.test.ts', { cwd: import.meta.dirname });
  const late = files.filter(file => {
    const text = readFileSync(path.join(import.meta.dirname, file), 'utf8');
    return AWAIT.test(text.slice(text.search(FIRST_TEST)));
  });
  assert.deepEqual(late, []);
});
