/** What the panel opens on demand: stock, prices by size, the latest trades. Each fills in the product and shows it. */
import { change } from '../../contract/change.ts';
import type { ItemKream, ItemPoizon, Market, SingleListItem, SizePrice } from '../../contract/page.ts';
import { PATHS, type SizeCacheAnswer } from '../../contract/server.ts';
import { siteView } from '../core/embedded-views.ts';
import { handle } from '../core/requests.ts';
import { authedOnce, publicState } from '../core/server-client.ts';
import { BLOCKED, cm29, MOVED, musinsaItemId, readStockPage, recipeFor, SAYS_LED_ON } from '../mall/index.ts';
import {
  fillPrice,
  kreamBuySizes,
  kreamTrades,
  poizonTrades,
  shareShown,
  shownSizes,
  UNREAD,
  whyUnread,
} from '../market/index.ts';
import { extraOf, mayShare } from './extras.ts';
import { ensureKreamUrl } from './kream-address.ts';
import { singlePick } from './picks.ts';
import { srcKeyOf } from './product-keys.ts';
import { hold, isBusy, itemWith, refusal, show, theItem, WORDS } from './road.ts';
import { heldStock, keepStock, noteExtra, readOwnStock, sizesFor } from './stock-hold.ts';

const NAMES: Record<Market, string> = { kream: 'KREAM', poizon: 'POIZON' };
const DONE = { ok: true as const };
const said = {
  login: '먼저 로그인해 주세요.',
  noStock: '재고를 읽지 못했어요. 상품 페이지를 새로고침한 뒤 다시 눌러 주세요.',
  noStockHere: '이 쇼핑몰은 아직 사이즈별 재고를 읽지 못해요.',
  mallBlocked: '쇼핑몰이 접근을 제한했어요. 우회하지 않고 멈췄어요.',
  noKreamUrl: 'KREAM에서 이 상품을 찾지 못했어요.',
  first: (market: Market) => `${NAMES[market]} 시세를 먼저 조회해 주세요.`,
};

/** What was read of a listing is for the item only while it still stands for that listing. */
const dataOf = <M extends Market>(market: M, id: string, model: string, listing: string) => {
  const data = itemWith(id, model)?.market?.[market];
  const now = market === 'kream' ? (data as ItemKream)?.product_url : (data as ItemPoizon)?.spu_id;
  return data && (!now || !listing || now === listing) ? data : null;
};

// ---- stock ----------------------------------------------------------------------------------------------

const WHY_NO_STOCK: Record<string, string> = { [BLOCKED]: said.mallBlocked, [MOVED]: SAYS_LED_ON };

const readStock = async (item: SingleListItem) => {
  const isOwn = musinsaItemId(item.url) || cm29.itemIdFromUrl(item.url);
  const recipe = recipeFor(item.url);
  if (!isOwn && !recipe?.stock) return refusal(said.noStockHere);
  const key = srcKeyOf(item.url);
  const held = await heldStock(item);
  let stock = held && 'ok' in held ? held : null;
  if (!stock) {
    const read = isOwn
      ? await readOwnStock(siteView(), key!)
      : await readStockPage(siteView(), item.url, recipe?.stock);
    if (!('ok' in read)) return refusal(WHY_NO_STOCK[read.error] ?? said.noStock);
    if (key) keepStock(key, read);
    stock = read;
  }
  if (!isOwn && !stock.sizes.length) return refusal(said.noStock);
  const now = itemWith(item.id, item.model_no);
  if (now) {
    now.stock = isOwn ? stock.sizes : sizesFor(now, stock);
    noteExtra(now, now.stock);
    show(now);
  }
  return DONE;
};

const stock = async () => {
  const item = theItem();
  if (!item) return refusal(WORDS.noItem);
  if (isBusy()) return refusal(WORDS.busy);
  if (!siteView()) return refusal(WORDS.noView);
  return hold(() => readStock(item));
};

// ---- KREAM by size --------------------------------------------------------------------------------------

const sharedSizes = (model: string) =>
  authedOnce<SizeCacheAnswer>('GET', PATHS.sizeCache + encodeURIComponent(model)).catch(() => null);

interface SharedKreamSize {
  size?: unknown;
  fast?: { price?: number | null };
  normal?: { price?: number | null };
}

const lowestShared = async (model: string): Promise<SizePrice[]> => {
  const rows = ((await sharedSizes(model))?.kream?.sizes ?? []) as SharedKreamSize[];
  return rows
    .map(({ size, fast, normal }) => ({
      size: String(size ?? ''),
      price: Math.min(
        ...[fast?.price, normal?.price].filter((price): price is number => Number(price) > 0),
        Number.POSITIVE_INFINITY,
      ),
    }))
    .filter(({ size, price }) => size && Number.isFinite(price));
};

const lowest = async () => {
  const item = theItem();
  const data = item?.market?.kream;
  if (!item?.model_no || !data) return refusal(said.first('kream'));
  if (data.lowest_sizes) return DONE;
  const { id, model_no: model } = item;
  const url = await ensureKreamUrl(item);
  if (!url) return refusal(said.noKreamUrl);
  if (data.lowest_sizes) {
    show(item);
    return DONE;
  }
  const isShared = mayShare(model, data) && !singlePick(item, 'kream');
  const known = isShared ? await lowestShared(model) : [];
  const read = known.length ? { ok: true as const, sizes: known } : await kreamBuySizes(url);
  if (!('ok' in read)) return refusal(whyUnread('kream', read, UNREAD.lowest));
  const held = dataOf('kream', id, model, url);
  if (held) {
    change(held, { lowest_sizes: read.sizes, lowest_cached: known.length > 0 });
    show(theItem()!);
  }
  return DONE;
};

// ---- POIZON by size -------------------------------------------------------------------------------------

const cn = async () => {
  const item = theItem();
  const data = item?.market?.poizon;
  if (!item?.model_no || !data) return refusal(said.first('poizon'));
  if (data.cn_sizes) return DONE;
  const { id, model_no: model } = item;
  const pick = singlePick(item, 'poizon');
  const isShared = mayShare(model, data) && !pick;
  const spu = data.spu_id ?? pick ?? '';
  const read = await shownSizes({ model, spu, isShared });
  if (!('ok' in read)) return refusal(whyUnread('poizon', read, UNREAD.shown));
  if (isShared && !read.cached) shareShown(model, read.sizes);
  const held = dataOf('poizon', id, model, spu);
  if (held) {
    held.cn_sizes = read.sizes;
    fillPrice(held);
    show(theItem()!);
  }
  return DONE;
};

// ---- trades ---------------------------------------------------------------------------------------------

const MOST_TRADES = { kream: 20, poizon: 30 };

const readTrades = async (model: string, market: Market, listing: string) => {
  if (market === 'poizon') return poizonTrades(model, listing);
  return listing ? kreamTrades(listing) : { error: 'nourl' as const };
};

const trades = async (market: Market) => {
  const item = theItem();
  if (!item?.model_no || !item.market?.[market]) return refusal(said.first(market));
  const { id, model_no: model } = item;
  const isRead = () => Boolean(itemWith(id, model)?.market?.[market]?.trades);
  if (!isRead()) await extraOf(item, market);
  if (isRead()) return DONE;
  const listing = market === 'kream' ? await ensureKreamUrl(item) : (item.market[market]?.spu_id ?? '');
  const read = await readTrades(model, market, listing);
  if (!('ok' in read)) {
    const isLost = read.error === 'nourl';
    return refusal(isLost ? said.noKreamUrl : whyUnread(market, read, UNREAD.trades(market)));
  }
  const held = dataOf(market, id, model, listing);
  if (held) {
    held.trades = read.rows.slice(0, MOST_TRADES[market]) as never;
    show(theItem()!);
  }
  return DONE;
};

export const init = () => {
  const members =
    <Args extends unknown[], Reply>(task: (...args: Args) => Promise<Reply>) =>
    async (...args: Args) =>
      publicState().loggedIn ? task(...args) : refusal(said.login);
  handle('detailStock', members(stock));
  handle('detailLowest', members(lowest));
  handle('detailCn', members(cn));
  handle('detailTrades', members(trades));
};
