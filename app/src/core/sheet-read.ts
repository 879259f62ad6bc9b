/** Turns a spreadsheet file that the user picked into rows of trimmed text cells. */
import { basename } from 'node:path';
import { Worker } from 'node:worker_threads';
import { messageOf } from './sheet/failure.ts';
import { hiddenHeadings } from './sheet/headings.ts';
import type { Row } from './sheet/row.ts';

export { parseCsv } from './sheet/csv.ts';

export interface Sheet {
  /** How to call it: the file's name, and the sheet's own where it is one of several. */
  name: string;
  /** Without the blank ones. */
  rows: string[][];
  /** Which row each of them is in the sheet, as a spreadsheet shows it. */
  numbers: number[];
  /** So many others are hidden there. */
  hidden: number;
  /** Those themselves. */
  unseen: Row[];
}
export type SheetResult = ({ ok: true } & Sheet) | { ok: false; message: string };

/** `above`: what is hidden before the first row that is seen. */
const withHeadings = ({ name, rows, numbers, hidden, unseen }: Sheet, above: Row[]): Sheet => {
  const headings = hiddenHeadings(above, rows);
  return {
    name,
    rows: [...headings.map(({ cells }) => cells), ...rows],
    numbers: [...headings.map(({ number }) => number), ...numbers],
    hidden: hidden - headings.length,
    unseen: unseen.filter(row => !headings.includes(row)),
  };
};

/** Never fails: the message tells the user why a file could not be read. */
export const readSheet = (path: string): Promise<SheetResult> =>
  new Promise(done => {
    const sheet: Sheet = { name: basename(path), rows: [], numbers: [], hidden: 0, unseen: [] };
    const above: Row[] = [];
    const worker = new Worker(new URL('./sheet/worker.ts', import.meta.url), { workerData: path });
    const end = (result: SheetResult) => {
      done(result);
      worker.terminate();
    };
    worker.on('message', (part: Row[] | { tab: string } | string) => {
      if (typeof part === 'string') return end({ ok: false, message: part });
      if ('tab' in part) {
        if (part.tab) sheet.name += ` › ${part.tab}`;
        return;
      }
      if (!part.length) return end({ ok: true, ...withHeadings(sheet, above) });
      for (const row of part) {
        if (row.isHidden) {
          sheet.hidden++;
          sheet.unseen.push(row);
          if (!sheet.rows.length) above.push(row);
          continue;
        }
        sheet.rows.push(row.cells);
        sheet.numbers.push(row.number);
      }
      worker.postMessage('more');
    });
    worker.on('error', error => end({ ok: false, message: messageOf(error) }));
  });
