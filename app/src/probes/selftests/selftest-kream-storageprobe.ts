/** `--kreamstorageprobe=MODEL@SIZE`: could that size be announced to KREAM's storage? Nothing is counted up. */
import { ABOUT, COUNTER, FORM, pathOf } from '../../kream/marks/storage-page.ts';
import { sizes } from '../../kream/storage/lookup.ts';
import { inWork, tellMarks } from './kream-marks.ts';
import { Report } from './report.ts';
import { wantedProduct } from './wanted-product.ts';

export const run = async (said: string) => {
  const report = new Report('kreamstorageprobe');
  const { pid, size } = await wantedProduct(said, report);
  // Without a product there is no page to look at, so the report ends before a work window is
  // opened.
  if (!pid) return report.end();
  const found = await sizes(pid, 'personal');
  // `sizes` is there only after a lookup that went well. Otherwise the check fails, and the
  // message is told in place of the sizes.
  report.check(
    `it takes ${size}`,
    found.ok && found.sizes.includes(size),
    found.ok ? found.sizes : found.message,
  );
  // The marks are told even when the size is not among those taken, since the page is found by the
  // product alone.
  await inWork(win => tellMarks(win, report, pathOf(pid), { COUNTER, ABOUT, FORM }));
  report.end();
};
