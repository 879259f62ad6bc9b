/** While the program tests itself its files lie apart from its user's: it can run beside him. */
import { rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { isHeld } from '../../../../shell/launch.js';
import { SELFTEST, SELFTEST_M8, SELFTEST_M13, SURVEY } from '../../core/modes.js';

/** What it has read before must not answer for what it reads now. */
const CACHES = ['basic', 'benefit', 'stock', 'trades', 'lookup', 'volume'].map(kind => `cache-${kind}.json`);

const NAMES: [boolean, string][] = [
  [SURVEY, 'jw-survey'],
  [SELFTEST, 'jw-selftest'],
  [SELFTEST_M8, 'jw-selftest-m8'],
  [SELFTEST_M13, 'jw-selftest-m13'],
];

const drop = (path: string) => {
  try {
    rmSync(path, { recursive: true, force: true });
  } catch (error) {
    console.error(path, error);
  }
};

export const ownFolder = (browser: string) => {
  const [, name] = NAMES.find(([isOn]) => isOn)!;
  const folder = join(tmpdir(), name);
  // Another run of the same test may be at work there; this one will find that out and end.
  if (isHeld(join(folder, 'browser'), browser)) return folder;
  if (SELFTEST_M8) drop(join(tmpdir(), 'jw-selftest-m8'));
  if (SELFTEST_M13) for (const file of CACHES) drop(join(folder, file));
  return folder;
};
