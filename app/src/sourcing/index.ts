/**
 * The product that the user looks up in a mall, and what a sale of it would leave him.
 *
 *   The look-up                                       The product beside it
 *   lookup.ts        from a card to the product       single-list.ts  it, or none
 *   from-page.ts     from an address alone            details.ts      what the panel opens on demand
 *   page-match.ts    price and model from its page    matching.ts     the user puts its match right
 *   item-markets.ts  what it fetches on both markets  margin.ts       what a sale would leave
 *   road.ts          one thing at a time              fees.ts         by which fees
 *
 * `site-requests.ts` hears the script in the mall view, `product-keys.ts` names a mall's product for the whole program.
 */
import { onAccountChange } from '../core/account-change.ts';
import type { Outside } from '../core/open-outside.ts';
import { handle } from '../core/requests.ts';
import { features } from '../features.ts';
import { setModel } from './apply-model.ts';
import * as browse from './browse.ts';
import * as details from './details.ts';
import * as fees from './fees.ts';
import { lookupFromPage } from './from-page.ts';
import * as itemRequests from './item-requests.ts';
import * as margin from './margin.ts';
import * as matching from './matching.ts';
import { clear, loadList } from './single-list.ts';
import * as siteRequests from './site-requests.ts';

export {
  kreamView,
  onKream,
  onPoizon,
  type PoizonCandidate,
  poizonView,
  SAID,
  wordsIn,
} from './candidates.ts';
export { lookupFromPage } from './from-page.ts';
export { type FoundCandidate, pickKeyOf, sharedPick } from './picks.ts';
export { PLATFORMS, pickList, resolveInput } from './platforms.ts';
export { joined, matchKeyOf, type SourceKey, srcKeyOf } from './product-keys.ts';
export { hold, isBusy } from './road.ts';
export { current as list, isStill, keepModel } from './single-list.ts';
export { hasOwnReader, heldStock, isShareable, readOwnStock, sharedStockPath } from './stock-hold.ts';

export const init = (desktop: Outside) => {
  loadList();
  browse.init();
  fees.init();
  margin.init(features);
  details.init();
  matching.init();
  siteRequests.init();
  itemRequests.init(desktop);
  handle('lookupFrom', lookupFromPage);
  handle('setModel', setModel);
  onAccountChange(clear);
};
