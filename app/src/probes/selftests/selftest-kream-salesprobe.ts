/**
 * `--ksalesprobe`: the list of finished sales; `=2` the page of the newest one, `=3` what was sold from the storage,
 * `=4` what is still on sale.
 */
import { inPage } from '../../core/page-script.ts';
import { FINISHED, FINISHED_LIST, pathOfSale, SALE } from '../../kream/marks/finished-sales.ts';
import { LIST, PATH } from '../../kream/marks/selling-list.ts';
import { STORED } from '../../kream/marks/stored-sales.ts';
import { run as runIn, type WorkWindow } from '../../kream/work-window.ts';
import { inWork, tellMarks } from './kream-marks.ts';
import { Report } from './report.ts';

/**
 * `id` is the text of a pattern whose first group is the number of the sale. A missing link and an
 * address that does not fit both give an empty text, which fails the check in mode 2.
 */
const newest = ({ row, id }: typeof FINISHED_LIST) =>
  new RegExp(id).exec(document.querySelector<HTMLAnchorElement>(row)?.href ?? '')?.[1] ?? '';

/**
 * The keys are written as numbers but are texts, as keys of objects are, so the mode `'2'` from
 * the command line finds its entry.
 */
const MODES: Record<string, (win: WorkWindow, report: Report) => Promise<unknown>> = {
  1: (win, report) => tellMarks(win, report, FINISHED, { FINISHED_LIST }),
  2: async (win, report) => {
    // This call is here to load the list; `newest` then reads its first link from the same window,
    // before the sale's own page takes its place.
    await tellMarks(win, report, FINISHED, {});
    const id = await runIn(win, inPage(newest, FINISHED_LIST));
    report.check('there is a finished sale', id);
    if (id) await tellMarks(win, report, pathOfSale(id), { SALE });
  },
  3: (win, report) => tellMarks(win, report, STORED, {}),
  4: (win, report) => tellMarks(win, report, PATH, { LIST }),
};

export const run = (mode: string) =>
  inWork(async win => {
    const report = new Report('ksalesprobe');
    // The mode has to be one of the four keys, which `!` takes for granted.
    await MODES[mode]!(win, report);
    report.end();
  });
