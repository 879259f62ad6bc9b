/** Turns a spreadsheet file that the user picked into rows of trimmed text cells. */
import { Worker } from 'node:worker_threads';
import { messageOf } from './sheet/failure.ts';
import type { Row } from './sheet/row.ts';

export { parseCsv } from './sheet/csv.ts';

export interface Sheet {
  /** Without the blank ones. */
  rows: string[][];
  /** Which row each of them is in the sheet, as a spreadsheet shows it. */
  numbers: number[];
  /** So many others are hidden there. */
  hidden: number;
}
export type SheetResult = ({ ok: true } & Sheet) | { ok: false; message: string };

/** Never fails: the message tells the user why a file could not be read. */
export const readSheet = (path: string): Promise<SheetResult> =>
  new Promise(done => {
    const sheet: Sheet = { rows: [], numbers: [], hidden: 0 };
    const worker = new Worker(new URL('./sheet/worker.ts', import.meta.url), { workerData: path });
    const end = (result: SheetResult) => {
      done(result);
      worker.terminate();
    };
    worker.on('message', (part: Row[] | string) => {
      if (typeof part === 'string') return end({ ok: false, message: part });
      if (!part.length) return end({ ok: true, ...sheet });
      for (const { number, isHidden, cells } of part) {
        if (isHidden) {
          sheet.hidden++;
          continue;
        }
        sheet.rows.push(cells);
        sheet.numbers.push(number);
      }
      worker.postMessage('more');
    });
    worker.on('error', error => end({ ok: false, message: messageOf(error) }));
  });
