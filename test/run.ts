/** `npm test`: types, style and all tests side by side. Says little when all is well, everything about what failed. */
import { execFile } from 'node:child_process';
import { availableParallelism } from 'node:os';
import path from 'node:path';
import { run } from 'node:test';
import { inspect } from 'node:util';
import { browserVersion, findBrowser } from '../shell/browser.js';

const root = path.dirname(import.meta.dirname);
process.chdir(root);

/** Most tests start a browser, which keeps about two cores busy. */
const AT_ONCE = Math.max(2, Math.floor(availableParallelism() / 2));
const ONE_TEST = 300_000;
const ALL_TESTS = 840_000;

async function timed(what: string, check: () => Promise<boolean>) {
  const start = performance.now();
  const ok = await check();
  console.log(`${what}: ${ok ? 'ok' : 'FAILED'}, ${((performance.now() - start) / 1000).toFixed(1)} s`);
  return ok;
}

/** One of the installed tools, which are all JavaScript files. */
function tool(file: string, ...args: string[]): Promise<boolean> {
  return new Promise(done => {
    const options = { maxBuffer: 64 * 1024 * 1024 };
    execFile(process.execPath, [`node_modules/${file}`, ...args], options, (error, stdout, stderr) => {
      if (error) console.log(stdout + stderr);
      done(!error);
    });
  });
}

const counts = { passed: 0, failed: 0, skipped: 0 };
const reasons = new Set<string>();

async function tests() {
  const said = new Map<string, string>();
  const stream = run({
    globPatterns: ['test/**/*.test.ts'],
    concurrency: AT_ONCE,
    timeout: ONE_TEST,
    signal: AbortSignal.timeout(ALL_TESTS),
    forceExit: true,
  });
  for await (const { type, data } of stream) {
    if (type === 'test:stdout' || type === 'test:stderr') {
      const file = path.resolve(data.file);
      said.set(file, (said.get(file) ?? '') + data.message);
    } else if (type === 'test:pass') {
      if (data.skip === undefined) counts.passed++;
      else {
        counts.skipped++;
        reasons.add(String(data.skip));
      }
    } else if (type === 'test:fail') {
      const error = data.details.error as Error & { failureType?: string };
      if (error.failureType === 'subtestsFailed') continue;
      counts.failed++;
      const file = data.file ?? '';
      console.log(`\n✖ ${data.name}\n  ${path.relative(root, file)}:${data.line}`);
      const why = typeof error.cause === 'string' ? error.cause : inspect(error.cause ?? error, { depth: 8 });
      console.log(why.replace(/^/gm, '  '));
      if (said.has(file)) console.log(`  What its file has printed:\n${said.get(file)}`);
      said.delete(file);
    }
  }
  return counts.failed === 0 && counts.passed > 0;
}

const results = await Promise.all([
  timed('types', () => tool('typescript/bin/tsc', '--noEmit', '-p', '.')),
  timed('style', () => tool('@biomejs/biome/bin/biome', 'check', '--error-on-warnings', '.')),
  timed('tests', tests),
]);
console.log(
  `${counts.passed} passed, ${counts.failed} failed${counts.skipped ? `, ${counts.skipped} skipped: ${[...reasons].join('; ')}` : ''}`,
);
const browser = findBrowser(process.env.BROWSER_BIN);
console.log(browser ? `in ${browserVersion(browser)}` : 'no browser is installed');
process.exit(results.every(Boolean) ? 0 : 1);
