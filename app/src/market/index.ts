/**
 * Reads the resale markets in hidden windows: joins what does it, and gives the rest of the program its share.
 *
 *   The windows                               What is known without them
 *   slots.ts   one for each kind of work      choices.ts         where the last lookup, or the user, has found a model
 *   queue.ts   whose turn it is, and when     shared-lookups.ts  what was looked up a moment ago
 *   pages.ts   loading, and being kept out    shared-cache.ts    what other users have looked up
 *   verify.ts  whether the user is logged in  server-sizes.ts    POIZON's prices that the server has
 *
 * `kream/` and `poizon/` read one market each: `lookup.ts` begins with a model number, `marks.ts` has all that the market
 * may change tomorrow.
 */
import { features } from '../features.ts';
import { cfg } from './addresses.ts';
import { poizonSearchPage } from './poizon/search.ts';
import { enqueue } from './queue.ts';
import type { Diag } from './records.ts';
import { askServer, setApiSizes } from './server-sizes.ts';
import { type Browser, ensureWindow, stopAll, useBrowser, type WorkKind } from './slots.ts';
import { verify } from './verify.ts';

export { cfg, HOMES } from './addresses.ts';
export { cappedMap } from './capped-map.ts';
export {
  choiceOf,
  forgetChoice,
  isPseudo,
  kreamUrlOf,
  localModelOf,
  rememberChoice,
  rememberKreamUrl,
  rememberLocalModel,
  rememberPoizonKey,
  rememberProbeId,
} from './choices.ts';
export { type HistoryRow, kreamHistory } from './kream/history.ts';
export { homeKream, probeKreamWords } from './kream/home.ts';
export { kream } from './kream/lookup.ts';
export { kreamMarket } from './kream/page-data.ts';
export { readModel } from './kream/product-page.ts';
export { count, modelFromLines, parseBar } from './kream/rules.ts';
export { cardsScript as kreamCards, searchByName } from './kream/search.ts';
export { kreamBuySizes, kreamOptions, readBuy, type StoreSize } from './kream/store.ts';
export { kreamTrades } from './kream/trades.ts';
export { listingNumber, nameOf, rememberName } from './listings.ts';
export { takeNavMax } from './pages.ts';
export { poizonLinkOf, poizonSizes } from './poizon/bid-sizes.ts';
export { homePoizon } from './poizon/board.ts';
export { type PoizonCandidate, poizon } from './poizon/lookup.ts';
export { poizonSearchByName } from './poizon/name-search.ts';
export { poizonTrades } from './poizon/trades.ts';
export { readSizes, SIZED_MARKETS, type SizesRead } from './read-sizes.ts';
export { setDiag, speedLog } from './records.ts';
export { UNREAD, whyUnread } from './refusals.ts';
export { externalUrl, reveal, showSource } from './reveal.ts';
export { askServer, setApiSizes } from './server-sizes.ts';
export { putSingleCache } from './shared-cache.ts';
export { shareShown, shownSizes } from './shown-sizes.ts';
export {
  fillPrice,
  type KreamEntry,
  kreamEntries,
  type PoizonEntry,
  poizonEntries,
  poizonSystem,
} from './size-entries.ts';
export { overloadedFor, stopAll } from './slots.ts';
export { verify } from './verify.ts';

export const init = (browser: Browser) => {
  useBrowser(browser);
  setApiSizes(askServer);
  features.closeMarkets = stopAll;
  features.verifyMarket = verify;
};

/** Opens the windows beforehand: the first lookup then finds them warm. */
export const start = ({ poizon }: { poizon: boolean }) => {
  for (const kind of ['kream', 'ktrade'] as const) ensureWindow(kind);
  if (!poizon) return;
  for (const kind of ['poizon', 'ptrade'] as const) {
    ensureWindow(kind);
    if (!cfg.offline) enqueue(kind, () => warmUp(kind), { low: true, label: 'warm' }).catch(() => {});
  }
};

const warmUp = async (kind: WorkKind) => {
  const diag: Diag = { steps: [] };
  const { error } = await poizonSearchPage(ensureWindow(kind), diag);
  return { ok: !error, error, diag };
};
