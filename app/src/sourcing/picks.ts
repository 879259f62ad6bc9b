/** What was chosen for a mall's product, or for a model, and what others have read of it: kept by the maker's server. */
import type { ListingCandidate, Market, SingleListItem } from '../../contract/page.ts';
import {
  PATHS,
  type PickBody,
  type PickedAnswer,
  type PicksAnswer,
  type ResolveAnswer,
} from '../../contract/server.ts';
import { authed, authedOnce, authedSoon } from '../core/server-client.ts';
import { isModel, srcKeyOf } from './product-keys.ts';

const DEFAULT_STATUS = 'mine';
const NAMES: Record<Market, string> = { kream: 'KREAM', poizon: 'POIZON' };

export const sourcePath = (url: string): string | null => {
  const key = srcKeyOf(url);
  return key && `${PATHS.sourcePicks}${key[0]}/${encodeURIComponent(key[1])}`;
};

const isNumber = (value: unknown) => /^\d{1,20}$/.test(String(value ?? ''));

/** The listing that the user has chosen on a market; `0`: the product is not there. */
export const singlePick = ({ picks }: SingleListItem, market: Market): string | null => {
  const value = picks[market]?.v;
  return isNumber(value) ? value! : null;
};

export const pickKeyOf = (market: Market, value: string) => `${NAMES[market]}.${value}`;

/** Never fails: without an answer the product simply has no choices. */
export const loadPicks = async (item: SingleListItem): Promise<void> => {
  item.picks = {};
  const path = sourcePath(item.url);
  const answer = path && (await authedOnce<PicksAnswer>('GET', path).catch(() => null));
  if (!answer) return;
  for (const kind of ['kream', 'poizon', 'q'] as const) {
    const { value, status } = answer[kind] ?? {};
    if (value) item.picks[kind] = { v: String(value), s: status || DEFAULT_STATUS };
  }
  const { value, status } = answer.model ?? {};
  if (isModel(value)) {
    item.picks.model = { v: value.toUpperCase(), s: status === 'confirmed' ? status : DEFAULT_STATUS };
  }
};

const put = (path: string, kind: PickBody['kind'], value: string) =>
  authed<PickedAnswer>('PUT', path, { kind, value }).catch(() => null);

/** `once`: it holds as long as the product is shown. */
export const savePick = async (
  item: SingleListItem,
  kind: Market,
  value: string,
  { searchKey = '', once = false } = {},
): Promise<boolean> => {
  const path = sourcePath(item.url);
  if (!path) return false;
  const answer = once ? null : await put(path, kind, String(value));
  const s = answer?.status || DEFAULT_STATUS;
  if (answer && searchKey) await put(path, 'q', searchKey.slice(0, 25));
  item.picks = {
    ...item.picks,
    [kind]: { v: String(value), s, ...(once && { once }) },
    ...(searchKey && { q: { v: searchKey, s } }),
  };
  return true;
};

/**
 * What all have settled on holds on; for this product the user goes without it. Fails when the server does not hear of it:
 * at the next look-up the choice would be back.
 */
export const dropPick = async (item: SingleListItem, kind: Market): Promise<void> => {
  const path = sourcePath(item.url);
  if (path && !item.picks[kind]?.once) await authedSoon('PUT', path, { kind, value: '' });
  const { [kind]: _, ...others } = item.picks;
  item.picks = others;
};

// ---- several listings fit -------------------------------------------------------------------------------

/** As the readers of both markets name what may be meant. */
export interface FoundCandidate {
  id: string;
  /** POIZON's number of the listing, KREAM's address of the product. */
  spu?: string;
  href?: string;
  name: string;
  brand: string;
  thumb: string;
  model?: string;
  /** All that the portal lists as its model. */
  full?: string;
  price?: number | null;
}

/** The number by which a listing is chosen. */
export const pickValue = (market: Market, { id, spu, href }: FoundCandidate): string =>
  market === 'kream' ? id || (/\/products\/(\d+)/.exec(href ?? '')?.[1] ?? '') : spu || id;

export const candView = (model: string, candidates: FoundCandidate[]): ListingCandidate[] =>
  candidates.map(({ id, brand, name, thumb, full, price, ...more }) => ({
    id,
    brand,
    name,
    thumb,
    model: more.model || model,
    full: full ?? '',
    price: price ?? null,
  }));

/** For such models the server keeps which listing all users mean. */
export const canBeSettled = (model: string) => /^[A-Za-z0-9][A-Za-z0-9._-]{3,19}$/.test(model);

/** Which of them it is, as others have settled it, or else as the server guesses. */
export const sharedPick = async (
  market: Market,
  model: string,
  found: FoundCandidate[],
): Promise<{ status: string; value: string } | null> => {
  if (!canBeSettled(model)) return null;
  const candidates = found
    .slice(0, 10)
    .map(candidate => ({
      value: pickValue(market, candidate),
      name: candidate.name.slice(0, 160),
      full: (candidate.full ?? '').slice(0, 60),
    }))
    .filter(({ value }) => isNumber(value));
  if (candidates.length < 2) return null;
  const path = `${PATHS.sharedPick}${encodeURIComponent(model)}/resolve`;
  const answer = await authedOnce<ResolveAnswer>('POST', path, { platform: market, candidates }).catch(
    () => null,
  );
  if (!answer?.value) return null;
  return { status: answer.status, value: String(answer.value) };
};

// ---- what one reading spares the others -----------------------------------------------------------------

/** The figures that hold for whoever chooses the same listing. */
const CACHED: Record<Market, string[]> = {
  kream: ['first_thumb_price', 'instant_sell_price', 'total_sales', 'lowest_sizes', 'delivery_sizes'],
  poizon: [
    'avg_30d',
    'cn_price',
    'sales_30d_global',
    'sales_30d_global_text',
    'sales_30d_kr',
    'sales_30d_kr_text',
    'spu_id',
  ],
};

/** Under the key of the listing that was chosen. */
export const putCache = (key: string, market: Market, data: Record<string, unknown>): void => {
  const known = CACHED[market].filter(name => data[name] !== undefined);
  if (!known.some(name => data[name] !== null)) return;
  const fields = Object.fromEntries(known.map(name => [name, data[name]]));
  authed('PUT', PATHS.marketCache + encodeURIComponent(key), { [market]: fields }).catch(() => {});
};
