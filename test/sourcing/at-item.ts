/** The looked-up product in this process: the page asks, the mall and the markets are read, the maker's server judges. */
import type { SingleListItem } from '../../app/contract/page.ts';
import { openViews } from '../../app/src/core/embedded-views.ts';
import { handle, hearShell } from '../../app/src/core/requests.ts';
import * as client from '../../app/src/core/server-client.ts';
import { useBrowser } from '../../app/src/mall/page-access.ts';
import { setModel } from '../../app/src/sourcing/apply-model.ts';
import * as details from '../../app/src/sourcing/details.ts';
import { lookupFromPage } from '../../app/src/sourcing/from-page.ts';
import { runMarket } from '../../app/src/sourcing/item-markets.ts';
import * as matching from '../../app/src/sourcing/matching.ts';
import { current, saveList } from '../../app/src/sourcing/single-list.ts';
import { DEMO } from '../../practice/world.ts';
import { until } from '../app.ts';
import { jw, win } from '../bridge.ts';
import { app } from '../links/browser.ts';
import { world } from '../market/at-poizon.ts';
import { itemOf } from './item.ts';

export { jw, world };

client.init({ base: world.serverUrl, version: '1.0.0' });
// Awaited while the module loads, so a test file that imports from here starts with the user
// logged in. The base address must be set before.
await client.login(DEMO.email, DEMO.password, false);
useBrowser(app);
openViews(app.window, () => {});
hearShell(win);
matching.init();
details.init();
handle('setModel', setModel);
handle('lookupFrom', lookupFromPage);

/**
 * Each look-up gets the next number as its id and in its address, so what was kept for one product
 * doesn't answer for another.
 */
let last = 0;
/** As a look-up leaves it: the markets are being read. */
export const lookedUp = (known: Partial<SingleListItem> = {}) => {
  const id = String(++last);
  const item = itemOf({ id, url: `https://www.musinsa.com/products/${id}`, title: '운동화', ...known });
  saveList([item]);
  // Not awaited: the caller goes on while the markets are still being read, and waits with
  // answered() when it needs the result.
  void runMarket(id);
};

/**
 * lookedUp saves a list of one, so the first entry is the product. It is undefined before the
 * first look-up.
 */
export const shown = () => current()[0]!;

/** The product when both markets have answered. */
export const answered = async () => {
  // A market without a status counts as loading, so a status for KREAM alone doesn't end the wait.
  const isDone = () => {
    const { kream = 'loading', poizon = 'loading' } = shown().market_status ?? {};
    return kream !== 'loading' && poizon !== 'loading';
  };
  await until('the answers of both markets', isDone);
  return shown();
};
