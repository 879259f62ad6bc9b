/** `--kreamprobe`: are KREAM's pages still built as the program believes? */
import { amongScripts, withKit } from '../../core/page-script.ts';
import { valueAt } from '../../core/value-at.ts';
import { APP } from '../../kream/marks/every-page.ts';
import { FOUND } from '../../kream/marks/search-page.ts';
import { run as runIn } from '../../kream/work-window.ts';
import { cfg } from '../../market/index.ts';
import { inWork, tellMarks } from './kream-marks.ts';
import { Report } from './report.ts';

/** In the page: what its program keeps. */
const storesOf = ({ root, state }: typeof APP) => {
  // This runs in the page and can use `valueAt` only because `withKit` sends it along. When
  // nothing is found at that place the answer is an empty list.
  return Object.keys(valueAt(document.querySelector(root), state) ?? {});
};

export const run = () =>
  inWork(async win => {
    const report = new Report('kreamprobe');
    // No marks are given, so this only loads the page and tells whether it can be worked on. The
    // stores below are read from the page it leaves open, so it has to come first.
    await tellMarks(win, report, '/my', {});
    const stores = (await runIn(win, withKit({ valueAt }, amongScripts(storesOf, APP)))) ?? [];
    report.check('its memory can be read', stores.length > 0, stores);
    await tellMarks(win, report, cfg.kreamSearch('DD1391-100'), { FOUND });
    report.end();
  });
