/** `--kreambidprobe`: the list of the user's bids, and how the first of them is read. */

import { loadList } from '../../kream/bids/index.ts';
import { LIST, PATH } from '../../kream/marks/selling-list.ts';
import { inWork, tellMarks } from './kream-marks.ts';
import { Report } from './report.ts';

export const run = async () => {
  const report = new Report('kreambidprobe');
  await inWork(win => tellMarks(win, report, PATH, { LIST }));
  const list = await loadList();
  report.check('the list can be read', list.ok, list.ok ? list.rows[0] : list.message);
  report.end();
};
