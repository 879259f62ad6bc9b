/** What browsers may take away, and what their users may do to the program with them. */
import assert from 'node:assert/strict';
import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { after, test } from 'node:test';
import { findBrowser } from '../../shell/browser.js';
import { originOf } from '../../shell/launch.js';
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
        /has ended \(1\):\n이 브라우저\(Chrom\S+ [\d.]+\)에서는 Pelvane.+다시 시작해 주세요\.\n/,
      );
      return true;
    });
  });
}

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
  await again.quit();
  await app.practice.close();
});
