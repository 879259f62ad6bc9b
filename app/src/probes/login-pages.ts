/** Opens a site's login page out of sight, as a stranger or a member finds it, and types nothing. */
import type { Page } from '../../../shell/types.ts';
import { sleep, uptime } from '../core/clock.ts';
import { blockedBy, press, readForm } from '../links/form.ts';
import { hiddenPage, load } from '../links/hidden-page.ts';
import type { SiteRecord } from '../links/sites.ts';

const SETTLED_MS = 10_000;
const GAP_MS = 500;

/** `controls` are what must be pressed first; what the site itself should be asked is up to `look`. */
export const withLoginPage = async <T>(
  site: SiteRecord,
  address: string,
  controls: readonly string[],
  look: (page: Page) => Promise<T>,
) => {
  const page = hiddenPage(site);
  try {
    await load(page, address);
    for (const control of controls) {
      for (const end = uptime() + SETTLED_MS; uptime() < end; await sleep(GAP_MS)) {
        if (await press(page, control)) break;
      }
    }
    for (const end = uptime() + SETTLED_MS; uptime() < end; await sleep(GAP_MS))
      if (await readForm(page)) break;
    return { at: page.url.split(/[?#]/)[0], blocked: await blockedBy(page), ...(await look(page)) };
  } finally {
    page.close().catch(() => {});
  }
};
