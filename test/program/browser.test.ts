/** What browsers may take away, and what their users may do to the program with them. */
import assert from 'node:assert/strict';
import { spawn, spawnSync } from 'node:child_process';
import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { after, test } from 'node:test';
import { findBrowser } from '../../shell/browser.js';
import { appIdOf, originOf } from '../../shell/launch.js';
import { startApp, until } from '../app.ts';
import { openDisplay } from '../display.ts';

const display = await openDisplay();
const screen: Record<string, string> = display ? { DISPLAY: display } : {};
const folder = mkdtempSync(path.join(tmpdir(), 'pelvane-browser-'));
after(() => rmSync(folder, { recursive: true, force: true, maxRetries: 3 }));

/** The installed browser, as a later version might be. */
const browserWithout = (feature: string) => {
  const file = path.join(folder, feature);
  const browser = findBrowser(process.env.BROWSER_BIN);
  writeFileSync(file, `#!/bin/sh\nexec '${browser}' "$@" --disable-features=${feature}\n`, { mode: 0o755 });
  return file;
};
const skip = process.platform === 'win32' && 'needs a script in the place of a browser';

for (const feature of ['IsolatedWebApps', 'ControlledFrame']) {
  test(`a browser without ${feature} is named in a sentence that says what to do`, { skip }, async () => {
    const env = { BROWSER_BIN: browserWithout(feature), ...screen };
    await assert.rejects(startApp({ home: mkdtempSync(`${folder}/`), env }), ({ message }: Error) => {
      assert.match(
        message,
        /has ended \(20\):\n이 브라우저\(Chrom\S+ [\d.]+\)에서는 Pelvane.+다시 시작해 주세요\.\n/,
      );
      return true;
    });
  });
}

test('on a full disk the program says so', async t => {
  const home = mkdtempSync(`${folder}/`);
  const mount = spawnSync('mount', ['-t', 'tmpfs', '-o', 'size=3m', 'tmpfs', home]);
  if (mount.status !== 0) return t.skip('needs the right to make a small disk');
  t.after(() => spawnSync('umount', ['--lazy', home]));
  await assert.rejects(startApp({ home }), /\(20\):\n(.*\n)*디스크에 남은 공간이 없어/);
});

test('a browser that puts an update in its place and ends is started again, until it stays', {
  skip,
}, async () => {
  const file = path.join(folder, 'updating');
  const browser = findBrowser(process.env.BROWSER_BIN);
  // The second one hands over to the one that the first has started in its place.
  const script = `for n in 1 2; do [ -e '${file}'$n ] || { : > '${file}'$n; exit 0; }; done\nexec '${browser}' "$@"`;
  writeFileSync(file, `#!/bin/sh\n${script}\n`, { mode: 0o755 });
  const app = await startApp({ env: { BROWSER_BIN: file } });
  assert.equal(await app.ui('document.body.dataset.view'), 'login');
  assert.ok(existsSync(`${file}2`));
  await app.quit();
  await app.practice.close();
});

test('a start that finds its page uninstalled puts it back', async () => {
  const app = await startApp({ env: screen });
  await app.inside(({ app }, manifestId) => {
    app.connection.browser.send('PWA.uninstall', { manifestId }).catch(() => {});
  }, originOf('Pelvane'));
  await app.ended;
  const again = await startApp({ env: screen, home: app.home, practice: app.practice });
  assert.equal(await again.ui('document.body.dataset.view'), 'login');
  const mark = path.join(app.home, 'browser/works-unseen');
  await until('a look at a hidden page', () => existsSync(mark));
  assert.match(readFileSync(mark, 'utf8'), /Chrom/);

  // Opened by a shortcut of the browser's own, which knows nothing of the program.
  const closed = again.inside(({ app: { connection } }) => {
    const { promise, resolve } = Promise.withResolvers<void>();
    connection.browser.on<{ targetInfo: { url: string; targetId: string } }>(
      'Target.targetCreated',
      ({ targetInfo: { url, targetId } }) => {
        if (!url.endsWith('/index.html')) return;
        connection.browser.on<{ targetId: string }>('Target.targetDestroyed', gone => {
          if (gone.targetId === targetId) resolve();
        });
      },
    );
    return promise;
  });
  const flags = [`--user-data-dir=${path.join(app.home, 'browser')}`, '--no-sandbox'];
  spawn(findBrowser(process.env.BROWSER_BIN)!, [...flags, `--app-id=${appIdOf(originOf('Pelvane'))}`], {
    stdio: 'ignore',
    env: { ...process.env, ...screen },
  });
  if (display) await closed;
  await again.quit();
  await app.practice.close();
});
