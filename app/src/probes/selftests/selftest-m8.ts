/**
 * `--selftest-m8`: the program as on its very first day. Whoever has no login anywhere must not seem to have one on any
 * site, and every page has its embedded view in its place.
 */
import type { SlotPage } from '../../../contract/page.ts';
import { sleep } from '../../core/clock.ts';
import type { Slot } from '../../core/slots.ts';
import { RECORDS } from '../../links/sites.ts';
import { first, Report } from './report.ts';
import type { Held as Common } from './selftest.ts';

interface Held extends Common {
  links: typeof import('../../links/link-states.ts');
  market: typeof import('../../market/index.ts');
  getSlot(): Slot;
}

/** A page is asked more than once whom it sees. */
const JUDGED_MS = 7000;
const WITH_VIEW: SlotPage[] = ['sourcing', 'auto', 'kasks', 'kbids'];

export const run = async ({ window, site, client, links, getSlot, getList, onQuit }: Held) => {
  const report = new Report('selftest-m8');
  report.check('no product from before', getList().length === 0);
  report.check(
    'no login from before',
    links.list().every(({ state }) => state === 'never'),
  );

  if (client.publicState().loggedIn) {
    for (const page of WITH_VIEW) {
      await window.run(`go('${page}')`);
      const slot = await first(() => getSlot().page === page && getSlot().visible && getSlot(), 3000);
      const fits = slot && slot.x + slot.width <= window.contentWidth && slot.width > 200;
      report.check(`${page} shows its view`, fits, slot);
    }
    await window.run(`go('sourcing')`);
  } else report.note('nobody is logged in: the pages with views are left out');

  for (const { id, home } of RECORDS.filter(({ group }) => group === 'shop')) {
    await site.load(home).catch(() => {});
    await sleep(JUDGED_MS);
    report.check(`a stranger at ${id}`, links.stateOf(id) !== 'linked', links.stateOf(id));
  }
  report.end();
  onQuit();
};
