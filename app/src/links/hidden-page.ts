/** A window that nobody sees, with the user's login at one site. */
import type { Page } from '../../../shell/types.ts';
import { sleep } from '../core/clock.ts';
import { openWindow } from './browser.ts';
import { guardDialogs, type HearDialog } from './page-dialogs.ts';
import { siteOf, untilFree } from './page-pacing.ts';
import { tagPage } from './page-verdicts.ts';
import type { SiteRecord } from './sites.ts';

export const hiddenPage = (site: SiteRecord, { onDialog }: { onDialog?: HearDialog } = {}): Page => {
  const page = openWindow({ partition: site.partition, width: 1100, height: 800, hidden: true });
  tagPage(page, site);
  guardDialogs(page, onDialog);
  return page;
};

const LOAD_MS = 25_000;

/** A page that doesn't come, or not to an end, is looked at as it is. */
export const load = async (page: Page, url: string) => {
  const paced = siteOf(url);
  // Where loads have to wait for their turn, the time for loading begins after that.
  if (paced) await sleep(untilFree(paced));
  await page.load(url, { timeout: LOAD_MS }).catch(() => {});
};
