/** Looks in a hidden window whether the user is still logged in to a site. */
import type { LinkWord } from '../../contract/page/links.ts';
import { hiddenPage } from './hidden-page.ts';
import { checkedAt, chromeCheck, stateOf } from './link-states.ts';
import { loginBusy } from './login-window.ts';
import { pendingOut, settle } from './page-verdicts.ts';
import { byId } from './sites.ts';

const LOAD_LIMIT_MS = 20_000;

/** A site where the user was logged in has logged him out only when two loads in a row say so. */
export const checkHidden = async (id: string): Promise<LinkWord> => {
  const byChrome = chromeCheck(id);
  if (byChrome) return byChrome;
  const site = byId(id);
  if (!site || loginBusy()) return 'unknown';

  const before = checkedAt(id);
  const page = hiddenPage(site);
  const look = async (deferOut: boolean) => {
    await page.load(site.loginUrl, { timeout: LOAD_LIMIT_MS }).catch(() => {});
    await settle(page, { deferOut });
  };
  try {
    await look(stateOf(id) === 'linked');
    if (pendingOut.has(id)) await look(false);
  } finally {
    pendingOut.delete(id);
    page.close().catch(() => {});
  }
  return checkedAt(id) === before ? 'unknown' : stateOf(id);
};
