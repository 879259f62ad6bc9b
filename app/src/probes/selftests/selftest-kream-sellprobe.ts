/** `--kreamsellprobe=MODEL@SIZE`: the page on which that size is offered for sale, as far as its form. */
import { FORM, pathOf, SALE } from '../../kream/marks/sell-page.ts';
import { inWork, tellMarks } from './kream-marks.ts';
import { Report } from './report.ts';
import { wantedProduct } from './wanted-product.ts';

export const run = async (said: string) => {
  const report = new Report('kreamsellprobe');
  const { pid, size } = await wantedProduct(said, report);
  if (pid) await inWork(win => tellMarks(win, report, pathOf(pid, size), { FORM, SALE }));
  report.end();
};
