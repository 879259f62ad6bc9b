/*
 * Checks how the shell's helpers deal with PowerShell by pointing SystemRoot at a folder of the
 * test's own. There play puts a shell script under PowerShell's path, or a plain file takes the
 * folder's place and nothing can start. Since this changes the environment of the whole process,
 * it has to happen before the tested code starts PowerShell.
 */
import assert from 'node:assert/strict';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { test } from 'node:test';
import { Awake } from '../../shell/awake.ts';
import { standby } from '../../shell/powershell.ts';
import { windowsKey } from '../../shell/secrets.ts';
import { Taskbar } from '../../shell/taskbar.ts';
import { until } from '../app.ts';
import { newDataDir } from './shell.ts';

/** Puts a shell script in its place, and answers where that lies. */
const play = (script: string) => {
  process.env.SystemRoot = newDataDir();
  const folder = path.join(process.env.SystemRoot, 'System32/WindowsPowerShell/v1.0');
  mkdirSync(folder, { recursive: true });
  writeFileSync(path.join(folder, 'powershell.exe'), `#!/bin/sh\n${script}\n`, { mode: 0o755 });
  return folder;
};

test('a waiting PowerShell gets each order on a line, and no value becomes part of it', async () => {
  // The script's own path is $0, so all that it gets on its input lands beside it in
  // powershell.exe.heard.
  const folder = play('cat > "$0.heard"');

  // The first title would close a quoted string and add a command, the second would break the
  // order in two, if they were pasted in as they are.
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
  // With the encoded values cut out, what remains must be the bare template. Its two lines have
  // become one, joined by a space.
  const rest = values.reduce((left, value) => left.replace(value, ''), line).trim();
  const value = `([Text.Encoding]::UTF8.GetString([Convert]::FromBase64String('')))`;
  assert.equal(rest, `$a = ${value}; Show ${value}`);
});

test('where an office forbids PowerShell, all else goes on and the user hears of it', async t => {
  const { platform } = process;
  t.after(() => Object.defineProperty(process, 'platform', { value: platform }));
  Object.defineProperty(process, 'platform', { value: 'win32' });
  const file = path.join(newDataDir(), 'file');
  writeFileSync(file, 'a key from better days');
  // A file stands where a folder is expected, so no path below it can be found and the start
  // fails.
  process.env.SystemRoot = file;

  const told = () => {
    const taskbar = new Taskbar(() => 1, { title: 'Shell' });
    return new Promise<void>(done => {
      taskbar.onForbidden = done;
      taskbar.hide('a window');
    });
  };
  await told();
  // Keeps awake and lets go at once; neither step may throw when PowerShell cannot run.
  new Awake('Shell').keep('sleep')();
  assert.equal(windowsKey(file)(), null);

  // Or it may only say its own words. Its lines are 80 characters long.
  play(`cat >&2 <<'END'
    + CategoryInfo          : InvalidOperation: (:) [], RuntimeException
    + FullyQualifiedErrorId : MethodInvocationNotSupportedInConstrainedLanguag    e
END`);
  // The error id arrives with spaces before its last letter, so a search for the unbroken word
  // would miss it. Then onForbidden would not be called and this promise would stay open.
  await told();
});
