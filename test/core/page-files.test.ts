/*
 * Checks how the page is gathered: its parts in order, its ids unique, its files kept on disk and
 * taken again, its fonts present. The tests share one temporary cache folder, so a later one
 * starts with what an earlier one left there. textOf gathers and returns a single file as text.
 */
import assert from 'node:assert/strict';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { gatherPage } from '../../app/src/core/page-files.ts';

const cache = mkdtempSync(join(tmpdir(), 'pelvane-page-'));
after(() => rmSync(cache, { recursive: true }));
const textOf = (path: string, options = {}) => String(gatherPage({ cache, ...options })[path]!.body);

test('the page has one document, with each screen at its place', () => {
  const html = textOf('/index.html');
  // Cutting at the main tag turns position into something to test. If that tag is written
  // differently, inside is undefined and the next split throws.
  const [before, inside] = html.split('<main class="main scroll" id="main">') as [string, string];
  const [pages, behind] = inside.split('</main>') as [string, string];
  assert.match(before, /id="viewLogin"/);
  assert.match(pages, /id="page-home".*id="page-sourcing"/s);
  assert.match(behind, /id="notes"/);
  const ids = [...html.matchAll(/\bid="([^"]*)"/g)].map(([, id]) => id);
  assert.deepEqual(
    ids.filter((id, at) => ids.indexOf(id) !== at),
    [],
    'an id stands for one element',
  );
});

test('a start with nothing changed takes the page as it was gathered', () => {
  textOf('/page.js');
  const kept = (name: string) => join(cache, 'development', name);
  writeFileSync(kept('page.js'), 'kept');
  assert.equal(textOf('/page.js'), 'kept');

  // A stamp that no longer fits must cause a new gathering, which shows because the text 'kept'
  // has no source map line.
  writeFileSync(kept('stamp'), 'before an edit');
  assert.match(textOf('/page.js'), /sourceMappingURL/);
});

test('users get the small form', () => {
  assert.doesNotMatch(textOf('/page.js', { release: true }), /sourceMappingURL/);
});

test('every font that the styles name is there', () => {
  const files = gatherPage({ cache });
  const named = [...String(files['/page.css']!.body).matchAll(/url\("(\/fonts\/[^"]+)"\)/g)].map(
    ([, path]) => path!,
  );
  // Without this, a pattern that finds nothing would pass unnoticed.
  assert.ok(named.length > 0);
  const beginnings: Record<string, string> = { ttf: '00010000', woff2: Buffer.from('wOF2').toString('hex') };
  for (const path of named) {
    const [, form = ''] = path.match(/\.(\w+)$/)!;
    assert.equal(files[path]?.body.subarray(0, 4).toString('hex'), beginnings[form], path);
  }
});
