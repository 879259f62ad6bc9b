/** `--kreamdelprobe=NUMBER`: could this bid be deleted? Looks for the link and leaves it alone. */
import { BID, pathOf } from '../../kream/marks/bid-page.ts';
import { inWork, tellMarks } from './kream-marks.ts';
import { Report } from './report.ts';

export const run = (id: string) =>
  inWork(async win => {
    const report = new Report('kreamdelprobe');
    const { stands, remove } = BID;
    await tellMarks(win, report, pathOf(id), { BID: { stands, remove } });
    report.end();
  });
