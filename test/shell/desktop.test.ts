import assert from 'node:assert/strict';
import { chmodSync, existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { test } from 'node:test';
import { removeShortcuts } from '../../shell/shortcuts.ts';
import { until } from '../app.ts';
import { newDataDir, startShell } from './shell.ts';

const shell = await startShell((_, response) => {
  response.setHeader('content-type', 'text/html');
  response.end('<textarea id="field"></textarea>');
});
const { desktop, window, taskbar } = shell.app;

/** Commands of the system, played by scripts that write down how they were called. */
const commands = newDataDir();
process.env.PATH = `${commands}:${process.env.PATH}`;
process.env.DISPLAY ??= ':0';
const play = (name: string, script: string) => {
  const file = path.join(commands, name);
  writeFileSync(file, `#!/bin/sh\nprintf '%s\\n' "$@" > "$0.called"\n${script}\n`);
  chmodSync(file, 0o755);
};
const callOf = (name: string) => {
  const file = path.join(commands, `${name}.called`);
  return existsSync(file) ? readFileSync(file, 'utf8').trimEnd().split('\n') : null;
};

test('the user chooses a file, closes the dialog, or has none', async () => {
  const question = {
    title: '--version $(touch /tmp/x)',
    name: '판매 내역.xlsx',
    filters: [{ name: 'Excel · CSV', extensions: ['xlsx', 'csv'] }],
  };
  play('zenity', `printf '/home/kim/판매 내역.xlsx\\n'`);
  assert.equal(await desktop.saveFile(question), '/home/kim/판매 내역.xlsx');
  assert.deepEqual(callOf('zenity'), [
    '--file-selection',
    '--title=--version $(touch /tmp/x)',
    '--save',
    '--confirm-overwrite',
    '--filename=판매 내역.xlsx',
    '--file-filter=Excel · CSV | *.xlsx *.csv',
  ]);
  play('zenity', 'exit 1');
  assert.equal(await desktop.openFile({ title: '파일 선택' }), null);
  play('zenity', 'exit 255');
  await assert.rejects(desktop.openFile({ title: '파일 선택' }), /파일 창을 열지 못했어요/);
});

test('where no dialog can be shown a file is saved among the downloads, over no other', async t => {
  const { PATH, HOME } = process.env;
  const { platform } = process;
  t.after(() => {
    Object.assign(process.env, { PATH, HOME });
    Object.defineProperty(process, 'platform', { value: platform });
  });
  const question = { title: '양식 저장', name: '양식.csv' };
  const file = path.join(newDataDir(), 'file');
  writeFileSync(file, '');
  // Below a file nothing can be started, which Node says at once, as where an office forbids it.
  for (const [system, SystemRoot, reason] of [
    ['linux', '', /zenity를 설치/],
    ['win32', newDataDir(), /PowerShell이 막혀/],
    ['win32', file, /PowerShell이 막혀/],
  ] as const) {
    const home = newDataDir();
    Object.assign(process.env, { PATH: newDataDir(), HOME: home, SystemRoot });
    Object.defineProperty(process, 'platform', { value: system });
    for (const name of ['양식.csv', '양식 (2).csv', '양식 (3).csv']) {
      const place = await desktop.saveFile(question);
      assert.equal(place, path.join(home, 'Downloads', name));
      writeFileSync(place, '');
    }
    await assert.rejects(desktop.openFile({ title: '파일 선택' }), reason);
  }
});

test('a shortcut goes only if it opens the page without the program', async () => {
  const folder = newDataDir();
  for (const [name, command] of Object.entries({
    'Pelvane.lnk': 'chrome_proxy.exe --profile-directory=Default --app-id=ours',
    'Pelvane (1).lnk': 'msedge_proxy.exe --app-id=ours',
    'Notes.lnk': 'chrome_proxy.exe --app-id=other',
    'Pelvane Dev.lnk': 'Pelvane.exe',
  })) {
    writeFileSync(path.join(folder, name), Buffer.from(`L${command}`, 'utf16le'));
  }
  await removeShortcuts([path.join(folder, 'nowhere'), folder], 'ours');
  assert.deepEqual(readdirSync(folder).sort(), ['Notes.lnk', 'Pelvane Dev.lnk']);
});

test('only web addresses reach the browser of the user, whole and alone', async () => {
  play('xdg-open', '');
  for (const refused of ['file:///etc/passwd', 'javascript:alert(1)', '--help', 'ms-settings:', '']) {
    assert.equal(await desktop.openExternal(refused), false, refused);
  }
  assert.equal(callOf('xdg-open'), null);
  assert.equal(await desktop.openExternal('https://example.kr/?a=$(id)&b="c d"'), true);
  assert.deepEqual(callOf('xdg-open'), ['https://example.kr/?a=$(id)&b=%22c%20d%22']);
  play('xdg-open', 'exit 3');
  assert.equal(await desktop.openExternal('https://example.kr/'), false);
});

test('the computer stays awake until the last one lets go', async () => {
  play('systemd-inhibit', `cat; echo done > "$0.ended"`);
  const ended = () => existsSync(path.join(commands, 'systemd-inhibit.ended'));
  const first = desktop.stayAwake('suspend');
  const second = desktop.stayAwake('suspend');
  await until('the lock', () => callOf('systemd-inhibit')?.includes('--what=sleep'));
  first();
  first();
  await new Promise(done => setTimeout(done, 200));
  assert.equal(ended(), false);
  second();
  await until('the end of the lock', ended);
});

test('text is copied whatever has the focus', async () => {
  const view = window.addView({ partition: 'persist:test' });
  await view.load('https://www.example.kr/');
  view.show(true);
  await view.focus();
  await view.run(() => document.querySelector('textarea')!.focus());
  assert.equal(await desktop.copyText('한 줄\n"두" 줄'), true);
  const keys = await view.protocol();
  await keys.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', key: 'v', commands: ['paste'] });
  await until('the pasted text', () =>
    view.run(() => document.querySelector('textarea')!.value === '한 줄\n"두" 줄'),
  );
});

test('a notification is shown, and its click is heard', async () => {
  await window.run(`{
    const Real = Notification;
    Notification = class extends Real { constructor(...args) { super(...args); globalThis.shown = this; } };
  }`);
  let clicks = 0;
  assert.equal(await desktop.notify({ title: '작업 끝', body: '3건', clicked: () => clicks++ }), true);
  assert.deepEqual(await window.run('[shown.title, shown.body]'), ['작업 끝', '3건']);
  await window.run(`void shown.dispatchEvent(new Event('click'))`);
  await until('the click', () => clicks === 1);
});

test('elsewhere than on Windows the taskbar only remembers', () => {
  window.flash(true);
  assert.equal(taskbar.flashing, true);
  window.flash(false);
  assert.equal(taskbar.flashing, false);
});
