/** What work leaves behind in the program. */
import type { RunningApp } from '../app.ts';
import type { Figure } from './figure.ts';

/** What the program holds of pages, timers, listeners, open files and memory, its browser's included, after a collection. */
export const holdings = (app: RunningApp) =>
  app.inside(async ({ app }) => {
    const { existsSync, readdirSync, readFileSync } = await import('node:fs');
    const { queryObjects, setFlagsFromString } = await import('node:v8');
    const { runInNewContext } = await import('node:vm');
    setFlagsFromString('--expose-gc');
    runInNewContext('gc')();
    const { targetInfos } = await app.connection.browser.send<{ targetInfos: object[] }>('Target.getTargets');
    // Connections count as files, too. Only Linux tells of them.
    const OPEN = '/proc/self/fd';
    // The program does other things too, with timers that last a moment and connections that stay open for four seconds.
    let timers = Number.POSITIVE_INFINITY;
    let files = Number.POSITIVE_INFINITY;
    let functions = Number.POSITIVE_INFINITY;
    for (let look = 0; look < 50; look++) {
      const now = process.getActiveResourcesInfo().filter(name => name === 'Timeout').length;
      timers = Math.min(timers, now);
      files = Math.min(files, existsSync(OPEN) ? readdirSync(OPEN).length : 0);
      // Whoever listens is a function. Counting them takes a while.
      if (look % 10 === 0) functions = Math.min(functions, queryObjects(Function, { format: 'count' }));
      await new Promise(done => setTimeout(done, 100));
      await new Promise(done => setImmediate(done));
    }
    const { processInfo } = await app.connection.browser.send<{
      processInfo: { type: string; id: number }[];
    }>('SystemInfo.getProcessInfo');
    const memory = `/proc/${processInfo.find(({ type }) => type === 'browser')!.id}/status`;
    const own = existsSync(memory) ? /^RssAnon:\s*(\d+)/m.exec(readFileSync(memory, 'utf8')) : null;
    return {
      // An empty window that waits for the next page of its kind goes by itself.
      pages: targetInfos.length - app.resting.size,
      timers,
      files,
      functions,
      heap: process.memoryUsage().heapUsed / 1024 / 1024,
      browser: Number(own?.[1] ?? 0) / 1024,
    };
  });

type Holdings = Awaited<ReturnType<typeof holdings>>;

export const leftBehind = (by: string, before: Holdings, after: Holdings): Figure[] => {
  const more = `that ${by} leave behind`;
  return [
    { what: `windows and pages ${more}`, value: after.pages - before.pages, most: 0, unit: '' },
    // At some moments the rest of the program has one more than at others.
    { what: `timers ${more}`, value: after.timers - before.timers, most: 1, unit: '' },
    {
      what: `listeners and other functions ${more}`,
      value: after.functions - before.functions,
      most: 20,
      unit: '',
    },
    { what: `heap of the main process ${more}`, value: after.heap - before.heap, most: 20, unit: 'MB' },
    {
      what: `memory of the browser's own process ${more}`,
      value: after.browser - before.browser,
      most: 40,
      unit: 'MB',
    },
  ];
};
