/*
 * Starts a small program in a process of its own, with or without `packaged.json` beside it, and
 * compares which environment variables and switches get through `hooks.js`.
 */
import assert from 'node:assert/strict';
import { spawnSync } from 'node:child_process';
import { cpSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { test } from 'node:test';

const PLACE = 'app/src/core/hooks.js';

/** What a program of this kind hears of the developer who starts it. */
const heard = (isPackaged: boolean) => {
  const root = mkdtempSync(join(tmpdir(), 'pelvane-hooks-'));
  try {
    mkdirSync(dirname(join(root, PLACE)), { recursive: true });
    // Only this file is copied, so it has to run without any other module of the project, and the
    // temporary folder alone decides whether the program is packaged.
    cpSync(join(import.meta.dirname, '../..', PLACE), join(root, PLACE));
    writeFileSync(join(root, 'package.json'), '{"type":"module"}');
    if (isPackaged) writeFileSync(join(root, 'packaged.json'), '{}');
    writeFileSync(
      join(root, 'start.js'),
      `import { hook, switches } from './${PLACE}';
       const kept = Object.keys(process.env).filter(name => /^jw_/i.test(name));
       console.log(JSON.stringify({ hook: hook('JW_PPROBE'), switches: switches(), kept, args: process.argv.slice(2) }));`,
    );
    // One name is written in small letters, because the packaged program must drop such variables
    // in either case.
    const env = { ...process.env, JW_PPROBE: '/probe', jw_server_url: 'https://elsewhere.example' };
    const args = [join(root, 'start.js'), '--selftest-m13', 'a file', '--x=1'];
    const { stdout } = spawnSync(process.execPath, args, { env, encoding: 'utf8' });
    return JSON.parse(stdout);
  } finally {
    rmSync(root, { recursive: true, force: true });
  }
};

test('an installed program hears no hook and no switch, however they are written', () => {
  // Beyond the empty answers, the variables are gone from `process.env` and the switches from
  // `process.argv`; the plain argument 'a file' stays.
  assert.deepEqual(heard(true), { hook: '', switches: [], kept: [], args: ['a file'] });
  const { hook, switches } = heard(false);
  assert.deepEqual({ hook, switches }, { hook: '/probe', switches: ['--selftest-m13', '--x=1'] });
});
