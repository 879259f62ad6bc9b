/** `npm test`: types, style and all tests side by side. Says little when all is well, everything about what failed. */
import { execFile } from 'node:child_process';
import { globSync } from 'node:fs';
import path from 'node:path';
import { run } from 'node:test';
import { inspect } from 'node:util';
import { browserVersion, findBrowser } from '../shell/browser.js';
import { startBefore } from './app.ts';
import { AT_ONCE } from './turns.ts';

const root = path.dirname(import.meta.dirname);
process.chdir(root);
// As its users live, whatever this computer says.
process.env.TZ = 'Asia/Seoul';
// Most servers name no language.
for (const name of ['LANG', 'LC_ALL', 'LC_CTYPE']) delete process.env[name];
// Each test file is a process of its own, and most read the same modules.
process.env.NODE_COMPILE_CACHE ??= path.join(root, 'node_modules/.cache/pelvane/compiled');

/** They take longest, and begin first: else one of them runs on alone when all others are done. */
const LONGEST =
  /every-(site|mall)|erp.shops|auto.(first-run|program|interrupted|nameless)|kream\W|links.(story|auto-login|sent-logins|social-login|login-window|marks|chrome\.)|page.(selling|matching|storage|receipts|books|correction|links|prices)|remote.(phone|taps|live-page)\.|shell.(hostile|partition)|scan.program|sourcing.(lookup|matching|mall-icons)|stock.lookup|test.program|package/;
const ONE_TEST = 300_000;
const ALL_TESTS = 2_580_000;
/** With what is looked at once more. */
const WHOLE_RUN = 2_700_000;
const FEW_FILES = 8;
/** A file that is made to end takes along what it has told and nobody has read yet: so it waits until somebody has. */
const TELLS_ALL = ['--import', 'data:text/javascript,process.stdout._handle?.setBlocking?.(true)'];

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
/** What has failed beside others and passed by itself. */
const unsteady: string[] = [];

interface Failure {
  /** Where the test stands, which may be in a file that several share. */
  file: string;
  /** What is run to see it again. */
  entry: string;
  name: string;
  report: string;
}

async function runFiles(files: string[], concurrency: number, ms: number) {
  const said = new Map<string, string>();
  const failures: Failure[] = [];
  /** Files that have told of their tests, all of them. */
  const told = new Set<string>();
  const stream = run({
    files,
    concurrency,
    timeout: ONE_TEST,
    signal: AbortSignal.timeout(ms),
    forceExit: true,
    execArgv: TELLS_ALL,
  });
  for await (const { type, data } of stream) {
    if (type === 'test:stdout' || type === 'test:stderr') {
      const file = path.resolve(data.file);
      said.set(file, (said.get(file) ?? '') + data.message);
    } else if (type === 'test:summary') {
      if (!data.file) continue;
      const entry = path.relative(root, data.file);
      if (data.counts.tests) told.add(entry);
      // All that a file tells comes before its end, and nothing of another file between.
      for (const failure of failures) failure.entry ||= entry;
    } else if (type === 'test:pass') {
      const file = path.relative(root, data.file ?? '');
      // A file without any test passes in its own name.
      if (data.details.type === 'suite' || data.name === file) continue;
      if (data.skip === undefined) counts.passed++;
      else {
        counts.skipped++;
        reasons.add(String(data.skip));
      }
    } else if (type === 'test:fail') {
      const error = data.details.error as Error & { failureType?: string };
      if (error.failureType === 'subtestsFailed') continue;
      const file = path.relative(root, data.file ?? '');
      const why = typeof error.cause === 'string' ? error.cause : inspect(error.cause ?? error, { depth: 8 });
      const printed = said.get(data.file ?? '');
      const report = `${data.name}\n  ${file}:${data.line}\n${why.replace(/^/gm, '  ')}`;
      failures.push({
        file,
        // One that came to no end has failed in its own name.
        entry: data.name === file ? file : '',
        name: data.name,
        report: printed ? `${report}\n  What its file has printed:\n${printed}` : report,
      });
    }
  }
  for (const failure of failures) failure.entry ||= failure.file;
  const failed = new Set(failures.map(({ entry }) => entry));
  for (const file of files) {
    if (told.has(file) || failed.has(file)) continue;
    failures.push({ file, entry: file, name: file, report: `${file}\n  It has told of no test.` });
  }
  return failures;
}

/** Few failures are looked at once more, each file by itself: a slow moment of the machine is no fault, but is named. */
async function tests() {
  // What keeps the program from starting the tests will tell.
  await startBefore().catch(() => {});
  const all = globSync('test/**/*.test.ts').sort();
  const order = all.toSorted((a, b) => Number(LONGEST.test(b)) - Number(LONGEST.test(a)));
  const failures = await runFiles(order, AT_ONCE, ALL_TESTS);
  for (const { report } of failures) console.log(`\n✖ ${report}`);
  const files = [...new Set(failures.map(({ entry }) => entry))];
  counts.failed = failures.length;
  if (files.length && files.length <= FEW_FILES) {
    const passed = counts.passed;
    const again = await runFiles(files, 1, Math.max(1, Math.round(WHOLE_RUN - performance.now())));
    for (const { report } of again) console.log(`\n✖ again: ${report}`);
    const among = (list: Failure[], { file, name }: Failure) =>
      list.some(one => one.file === file && one.name === name);
    unsteady.push(...failures.filter(one => !among(again, one)).map(({ name }) => name));
    const others = again.filter(one => !among(failures, one));
    counts.failed = failures.length - unsteady.length + others.length;
    counts.passed = passed + unsteady.length;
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
if (unsteady.length) console.log(`passed only by itself: ${unsteady.join('; ')}`);
const browser = findBrowser(process.env.BROWSER_BIN);
console.log(browser ? `in ${browserVersion(browser)}` : 'no browser is installed');
process.exit(results.every(Boolean) ? 0 : 1);
