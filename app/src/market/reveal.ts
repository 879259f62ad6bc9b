/** Market pages for the user: in the program's own windows, or as an address for his browser. */
import { isHttp } from '../core/web-address.ts';
import { cfg, HOMES } from './addresses.ts';
import { isKreamUrl, kreamUrlOf, type Market } from './choices.ts';
import { navigate } from './pages.ts';
import { poizonLinkOf } from './poizon/bid-sizes.ts';
import { poizon } from './poizon/lookup.ts';
import { poizonSearchByName } from './poizon/name-search.ts';
import { enqueue } from './queue.ts';
import { ensureWindow, type SlotKind, slots } from './slots.ts';

const OUTSIDE = [HOMES.kream, new URL('/', cfg.poizonUrl).href];

/** Null for whatever does not lead to one of the two markets. */
export const externalUrl = (
  market: string,
  model: string,
  address: string | null,
  spu: string | null,
): string | null => {
  const url =
    market === 'kream'
      ? address || kreamUrlOf(model) || cfg.kreamSearch(model)
      : (poizonLinkOf(spu ?? '') ?? cfg.poizonUrl);
  return OUTSIDE.some(home => url.startsWith(home)) ? url : null;
};

const show = async (kind: SlotKind) => {
  await ensureWindow(kind).reveal();
  return { ok: true as const };
};

/** Opens the product in the market's window; the answer is the market's error, if it has one. */
const prepare = {
  kream: (model: string, address: string) =>
    enqueue('kream', async () => {
      // The user is logged in there: no other site is opened in his name.
      await navigate(ensureWindow('kream'), isKreamUrl(address) ? address : cfg.kreamSearch(model));
      return { ok: true as const };
    }),
  poizon: async (model: string, _address: string, word: string) => {
    if (word) {
      const found = await poizonSearchByName(word);
      // The words are in the search, and the user can read what the program can't.
      return 'error' in found && found.error === 'fail' ? {} : found;
    }
    if (slots.poizon.lastModel === model) return {};
    // What was found lately may no longer stand in the window.
    const found = await poizon(model, null, { urgent: true, fresh: true });
    return 'error' in found && found.error === 'nomatch' ? {} : found;
  },
};

/** Shows the user what the program sees of a model or, with `word`, what POIZON finds for it. */
export const reveal = async (market: Market, model = '', address = '', { word = '' } = {}) => {
  const result = await prepare[market](model, address, word);
  return 'error' in result ? result : show(market);
};

/** Shows a mall's page with the user's login there. */
export const showSource = async (address: string): Promise<boolean> => {
  if (!isHttp(address)) return false;
  ensureWindow('source')
    .load(address)
    .catch(() => {});
  await show('source');
  return true;
};
