/*
 * Checks the encryption of texts with a key kept in user.key, and windowsKey, which has PowerShell
 * protect that key. For Windows a small Node script takes PowerShell's place and adds one letter
 * to a file for each call. The last test is a single sequence, in which the key file, the folder
 * and the number of calls carry over from one step to the next.
 */
import assert from 'node:assert/strict';
import { chmodSync, mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { test } from 'node:test';
import { openSecrets, UserSecrets, windowsKey } from '../../shell/secrets.ts';
import { until } from '../app.ts';
import { newDataDir } from './shell.ts';

test('what was encrypted is read again by the same user, and by nobody else', () => {
  const home = newDataDir();
  const first = openSecrets(home);
  const bytes = first.encrypt('비밀번호 1!')!;
  // The same text must encrypt to other bytes each time, or equal passwords could be recognised by
  // their equal results.
  assert.notDeepEqual(first.encrypt('비밀번호 1!'), bytes);
  const again = openSecrets(home);
  assert.equal(again.decrypt(bytes), '비밀번호 1!');
  assert.equal(openSecrets(newDataDir()).decrypt(bytes), null);
  // Flips the lowest bit of one byte at the start, near it, further in and at the end. Each change
  // must give null and not a garbled text.
  for (const at of [0, 5, 20, bytes.length - 1]) {
    const changed = Buffer.from(bytes);
    changed[at]! ^= 1;
    assert.equal(again.decrypt(changed), null, `changed at ${at}`);
  }
  // These 12 bytes never came from encrypt; they too must give null and not an exception.
  assert.equal(again.decrypt(Buffer.from('비밀번호')), null);
});

test('a key that others can read is not used', () => {
  const home = newDataDir();
  openSecrets(home);
  const file = path.join(home, 'user.key');
  // The mask leaves the permission bits and drops those for the kind of file.
  assert.equal(statSync(file).mode & 0o777, 0o600);
  // Now the group may read the key. Opening must still work, but with available false and encrypt
  // giving null.
  chmodSync(file, 0o640);
  const secrets = openSecrets(home);
  assert.deepEqual([secrets.available, secrets.encrypt('a')], [false, null]);
});

/** Stands in for Windows, which turns bytes into others that only it can turn back. */
const POWERSHELL = `#!${process.execPath}
require('node:fs').appendFileSync(process.argv[1] + '.called', 'x');
const bytes = Buffer.from(process.env.SHELL_BYTES, 'base64');
const closes = process.argv.at(-1).includes('::Protect(');
if (!closes && process.env.HANGS) process.kill(process.pid, 'SIGTERM');
if (!closes && bytes[0] !== 7) process.exit(1);
const turned = (closes ? bytes : bytes.subarray(1)).map(byte => byte ^ 0x55);
console.log(Buffer.concat([Buffer.from(closes ? [7] : []), turned]).toString('base64'));
`;

test('on Windows the key lies on the disk only as Windows protects it', async () => {
  const home = newDataDir();
  process.env.SystemRoot = path.join(home, 'Windows');
  const folder = path.join(process.env.SystemRoot, 'System32/WindowsPowerShell/v1.0');
  mkdirSync(folder, { recursive: true });
  // Protecting puts a 7 in front and XORs each byte with 0x55, and a second XOR undoes the first.
  // Anything that does not begin with 7 is refused with exit code 1.
  writeFileSync(path.join(folder, 'powershell.exe'), POWERSHELL, { mode: 0o755 });

  const file = path.join(home, 'user.key');
  const key = windowsKey(file)()!;
  assert.equal(readFileSync(file).includes(key), false);
  assert.deepEqual(windowsKey(file)(), key, 'needed at once');
  const called = (times: number) =>
    until(
      `call ${times} of Windows`,
      () => statSync(path.join(folder, 'powershell.exe.called')).size === times,
    );
  await called(3);
  // Making the function already costs one call, before anybody asks for the key. The folder goes
  // away right after that call, so the answer has to come from it.
  const early = windowsKey(file);
  await called(4);
  rmSync(folder, { recursive: true });
  assert.deepEqual(await until('its answer', early), key);

  const bytes = new UserSecrets(key).encrypt('a')!;
  const without = new UserSecrets(windowsKey(file));
  // The order of the three counts: the key is taken to be there until decrypt needs it and fails,
  // and then available turns false.
  assert.deepEqual([without.available, without.decrypt(bytes), without.available], [true, null, false]);
  // These are the 7 in front and the 32 bytes of the key. A failed call must not replace them, or
  // all that was encrypted would be lost.
  assert.equal(readFileSync(file).length, 33, 'the key waits for better days');

  mkdirSync(folder, { recursive: true });
  writeFileSync(path.join(folder, 'powershell.exe'), POWERSHELL, { mode: 0o755 });
  // The script now ends itself by a signal when asked to unprotect, like a process that was
  // stopped for taking too long.
  process.env.HANGS = '1';
  assert.equal(windowsKey(file)(), null);
  delete process.env.HANGS;
  assert.deepEqual(windowsKey(file)(), key, 'a Windows that was too slow once has lost nothing');

  // This text begins with no 7, so the script refuses it. Here a new key takes the old one's
  // place: the old bytes give null, and what the new key encrypts can be read by the next
  // UserSecrets, so it has reached the disk.
  writeFileSync(file, 'closed by another Windows');
  const anew = new UserSecrets(windowsKey(file));
  assert.equal(anew.decrypt(bytes), null);
  assert.equal(new UserSecrets(windowsKey(file)).decrypt(anew.encrypt('b')!), 'b');
});
