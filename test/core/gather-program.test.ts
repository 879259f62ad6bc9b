/*
 * Builds the gathered program as it is and as a release, imports each result and compares, module
 * by module, the texts that may go into pages with those of the sources.
 */
import assert from 'node:assert/strict';
import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { gatherProgram } from '../../app/src/core/gather-program.ts';

const root = join(import.meta.dirname, '../..');
/**
 * Below the project's `node_modules`, package names still resolve for the gathered files; the
 * process number keeps parallel runs apart.
 */
const folder = join(root, `node_modules/.cache/pelvane/gathered-${process.pid}`);
after(() => rmSync(folder, { recursive: true, force: true }));

/** What may travel into a page: functions, and texts that are made of them. None that imports or knows its file can. */
const textOf = (value: unknown) => {
  const text = typeof value === 'function' ? String(value) : (value as { text?: unknown } | null)?.text;
  return typeof text === 'string' && !/\bimport[.(]/.test(text) ? text : undefined;
};

for (const release of [false, true]) {
  test(`${release ? 'a package' : 'the gathered program'} sends the same text into pages as the sources`, async () => {
    mkdirSync(folder, { recursive: true });
    for (const { name, text } of gatherProgram({ folder, release })) {
      // Both builds share the folder, and a module is loaded once per path, so each needs a name
      // of its own.
      writeFileSync(join(folder, name.replace('program', `program-${release}`)), text);
    }
    const { modules } = await import(join(folder, `program-${release}.mjs`));
    const texts = (module: object) =>
      Object.entries(module).map(([name, value]) => [name, textOf(value)] as const);
    let count = 0;
    for (const [file, gathered] of Object.entries<object>(modules)) {
      const source = await import(join(root, file));
      assert.deepEqual(new Map(texts(gathered)), new Map(texts(source)), file);
      count += texts(source).length;
    }
    // Without this, modules that export nothing would count as equal.
    assert.ok(count > 2000);
  });
}
