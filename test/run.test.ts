/*
 * Checks source files as text, without running them: one test looks for awaits at the top level
 * after a test file's first test, the other for names in opening comments that lead to no file.
 * Both compare a list of offenders with an empty one, so a failure names them.
 */
import assert from 'node:assert/strict';
import { existsSync, globSync, readFileSync } from 'node:fs';
import path from 'node:path';
import { test } from 'node:test';

const FIRST_TEST = /^ *(test|describe|it)\(/m;
/** In the first column: not within a function. */
const AWAIT = /^(?![ /*]|.*\basync\b).*\bawait\b/m;

test('nothing is awaited between the tests of a file: it might end before the later ones are known', () => {
  const files = globSync('**/*.test.ts', { cwd: import.meta.dirname });
  // An await above the first test is allowed: the text is searched only from there on.
  const late = files.filter(file => {
    const text = readFileSync(path.join(import.meta.dirname, file), 'utf8');
    return AWAIT.test(text.slice(text.search(FIRST_TEST)));
  });
  assert.deepEqual(late, []);
});

/** Of a module's first comment: `name.ts   what it does`, in one of two columns. */
const ON_MAP = /(?: {2,}|, )([\w-]+(?:\.ts|\/)) /g;

test('the maps of the features lead to files that are there', () => {
  const features = path.join(import.meta.dirname, '../app/src');
  const lost = globSync('*/{index,engine}.ts', { cwd: features }).flatMap(door => {
    const [map = ''] = readFileSync(path.join(features, door), 'utf8').split('*/', 1);
    const places = map.matchAll(ON_MAP).map(([, name]) => path.join(path.dirname(door), name!));
    return [...places].filter(place => !existsSync(path.join(features, place)));
  });
  assert.deepEqual(lost, []);
});
