import assert from 'node:assert/strict';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { test } from 'node:test';
import { standby } from '../../shell/powershell.ts';
import { until } from '../app.ts';
import { newDataDir } from './shell.ts';

test('a waiting PowerShell gets each order on a line, and no value becomes part of it', async () => {
  process.env.SystemRoot = newDataDir();
  const folder = path.join(process.env.SystemRoot, 'System32/WindowsPowerShell/v1.0');
  mkdirSync(folder, { recursive: true });
  writeFileSync(path.join(folder, 'powershell.exe'), '#!/bin/sh\ncat > "$0.heard"\n', { mode: 0o755 });

  const titles = [`시세'); Remove-Item C:\\ #`, '두\n줄'];
  standby(assert.fail)`
    $a = ${titles[0]!};
    Show ${titles[1]!}`;
  const heard = path.join(folder, 'powershell.exe.heard');
  const line = await until('the order', () => {
    const lines = existsSync(heard) ? readFileSync(heard, 'utf8').split('\n') : [];
    return lines.find(text => text.includes('Show'));
  });
  const values = [...line.matchAll(/FromBase64String\('([\w+/=]+)'\)/g)].map(([, value]) => value!);
  assert.deepEqual(
    values.map(value => Buffer.from(value, 'base64').toString()),
    titles,
  );
  const rest = values.reduce((left, value) => left.replace(value, ''), line).trim();
  const value = `([Text.Encoding]::UTF8.GetString([Convert]::FromBase64String('')))`;
  assert.equal(rest, `$a = ${value}; Show ${value}`);
});
