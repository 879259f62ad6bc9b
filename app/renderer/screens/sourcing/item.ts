/** The product beside the mall view. */
import type { ItemKream, ItemPoizon, Market, MarketState, SingleListItem } from '../../../contract/page.ts';
import { platformName } from '../../frame/malls.ts';
import { S } from '../../frame/state.ts';

export type Item = SingleListItem;

export const shownItem = (): Item | null => S.list.find(({ id }) => id === S.sel) ?? null;

/** What belongs to the product under this model, and to no other. */
export const keyOf = (item: Item | null) => (item ? `${item.id}:${item.model_no}` : '');

/** Its parts can be bought by themselves. */
export const isBundle = ({ deal_items = [] }: Item) => deal_items.length >= 2;

/** One product in several colours, say: the page's price, and what benefits leave of it, hold for each. */
export const isOnePrice = ({ price, deal_items = [] }: Item) =>
  price !== null && deal_items.every(part => part.price === price);

/** What the user says that it costs him. */
export const ownPrice = (item: Item | null): number | null =>
  Number.isInteger(item?.price_manual) ? item!.price_manual! : null;

export const shopName = ({ url }: Item) => (url ? platformName(url) : '쇼핑몰');

const plain = (size: string) => size.toUpperCase().replace(/MM$|\s/g, '');

/** The mall has nothing left of that size, or of any. */
export function isSoldOut({ stock, sold_out }: Item, size?: string): boolean {
  const isGone = ({ qty }: { qty: number | null }) => qty === 0;
  if (size === undefined) return stock ? stock.length > 0 && stock.every(isGone) : sold_out?.isAll === true;
  const gone = stock ? stock.filter(isGone).map(row => row.size) : (sold_out?.sizes ?? []);
  return gone.some(one => plain(one) === plain(size));
}

// ---- its markets ------------------------------------------------------------------------------------------

export const NAMES: Record<Market, string> = { kream: 'KREAM', poizon: 'POIZON' };

export interface Known<Data> {
  state?: MarketState;
  data: Data | null;
  /** The market has answered, so what is missing does not exist. */
  isRead: boolean;
}

export function knownOf<M extends Market>(
  item: Item | null,
  market: M,
): Known<M extends 'kream' ? ItemKream : ItemPoizon> {
  const state = item?.market_status?.[market];
  const data = (item?.market?.[market] ?? null) as Known<M extends 'kream' ? ItemKream : ItemPoizon>['data'];
  return { state, data, isRead: data !== null && (state === 'ok' || state === 'cache') };
}

/** The market's number of the product that its figures are of. */
export function currentListing({ market }: Item, name: Market): string {
  if (name === 'poizon') return market?.poizon?.spu_id ?? '';
  return /\/products\/(\d+)/.exec(market?.kream?.product_url ?? '')?.[1] ?? '';
}
