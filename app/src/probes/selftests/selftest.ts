/** `--selftest`: the main road on whatever sites are outside. From a mall's page to a product with what it leaves. */
import type { MainWindow, Page } from '../../../../shell/types.ts';
import type { SingleListItem, SiteViewState } from '../../../contract/page.ts';
import { SITES } from '../../../contract/sites.ts';
import { first, Report } from './report.ts';

/**
 * The test for the first day builds its own `Held` on this one, so a change here reaches that test
 * too.
 */
export interface Held {
  window: MainWindow;
  site: Page;
  client: typeof import('../../core/server-client.ts');
  getStatus(): SiteViewState;
  getList(): SingleListItem[];
  onQuit(): void;
}

const ICONS_MS = 30_000;
const LOOKUP_MS = 90_000;

/**
 * It is handed to `site.run` and carried out in the mall's page, so it can use nothing from this
 * module. Without a product link it gives undefined.
 */
const firstProduct = () => document.querySelector<HTMLAnchorElement>('a[href*="/products/"]')?.href;

export const run = async ({ window, site, client, getStatus, getList, onQuit }: Held) => {
  const report = new Report('selftest');
  const health = await client.health();
  report.check("the maker's server answers", health);

  // A failed load is left to the check below, which then tells the state and the error of the
  // view.
  await site.load(SITES.musinsa.home).catch(() => {});
  // The icons come some time after the page, so the status is asked again and again for up to 30
  // seconds. It is read once more afterwards, so that the report has its latest values.
  await first(() => getStatus().icons > 0, ICONS_MS);
  const { state, cards, icons, error } = getStatus();
  report.check('a mall shows its products, each with its icon', icons > 0, { state, cards, icons, error });

  if (!client.publicState().loggedIn) report.note('nobody is logged in: no product is looked up');
  else {
    const url = await site.run(firstProduct);
    const answer = await window.run(`jw.lookupFrom(${JSON.stringify({ url })})`);
    report.check('a product can be looked up', (answer as { ok: boolean }).ok, answer);
    // The list is read afresh at each question, because the markets' answers come in after the
    // lookup has returned. One of the two markets is enough.
    const known = () => getList()[0]?.market?.kream ?? getList()[0]?.market?.poizon;
    // When neither answers within 90 seconds this is undefined, and the check below fails.
    const found = await first(known, LOOKUP_MS);
    report.check('a market knows it', found, getList()[0]?.model_no);
  }
  report.end();
  // This comes last, after the report has told its sum, because it lets the program end.
  onQuit();
};
