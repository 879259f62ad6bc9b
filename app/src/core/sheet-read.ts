/** Turns a spreadsheet file that the user picked into rows of trimmed text cells. */
import { Worker } from 'node:worker_threads';
import { messageOf } from './sheet/failure.ts';

export { parseCsv } from './sheet/csv.ts';

export type SheetResult = { ok: true; rows: string[][] } | { ok: false; message: string };

/** Blank rows are left out. Never fails: the message tells the user why a file could not be read. */
export const readSheet = (path: string): Promise<SheetResult> =>
  new Promise(done => {
    const rows: string[][] = [];
    const worker = new Worker(new URL('./sheet/worker.ts', import.meta.url), { workerData: path });
    const end = (result: SheetResult) => {
      done(result);
      worker.terminate();
    };
    worker.on('message', (part: string[][] | string) => {
      if (typeof part === 'string') return end({ ok: false, message: part });
      if (!part.length) return end({ ok: true, rows });
      rows.push(...part);
      worker.postMessage('more');
    });
    worker.on('error', error => end({ ok: false, message: messageOf(error) }));
  });
