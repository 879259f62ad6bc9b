/** Reads the looked-up product's stock before anybody asks for it. */
import type { Page } from '../../../shell/types.ts';
import type { OptionRow, SingleListItem, StockRow } from '../../contract/page.ts';
import { PATHS, type StockCacheAnswer } from '../../contract/server.ts';
import { siteView } from '../core/embedded-views.ts';
import * as cache from '../core/local-cache.ts';
import { authed, authedOnce } from '../core/server-client.ts';
import {
  cm29,
  colorSizes,
  minAddFor,
  musinsaStock,
  readStockPage,
  recipeFor,
  type StockResult,
} from '../mall/index.ts';
import { joined, type SourceKey } from './product-keys.ts';
import { itemWith, show } from './road.ts';

/** Sizes with the colours behind them, where the listing has several. */
export interface HeldStock {
  ok: true;
  sizes: StockRow[];
  optRows?: OptionRow[];
  /** Another user has read them. */
  shared?: true;
}
type Held = HeldStock | StockResult | null;

let stockHold: { id: string; p: Promise<Held> | null; isRead?: true } = { id: '', p: null };
export const heldStock = (item: SingleListItem) => (stockHold.id === item.id ? stockHold.p : null);
/** Nothing once it has come. */
export const stockToCome = (item: SingleListItem) => (stockHold.isRead ? null : heldStock(item));

/** Musinsa and 29CM are read without a recipe. */
export const hasOwnReader = ([mall]: SourceKey) => mall === 'musinsa' || mall === 'cm29';
const stockKeyOf = (key: SourceKey) => `${joined(key)}:${hasOwnReader(key) ? 1 : 3}`;

/** Older entries are the sizes alone. */
const cachedStock = (key: SourceKey): HeldStock | null => {
  const held = cache.get<StockRow[] | { sizes: StockRow[]; optRows?: OptionRow[] }>('stock', stockKeyOf(key));
  if (!held) return null;
  return Array.isArray(held) ? { ok: true, sizes: held } : { ok: true, ...held };
};

const ofColour = ({ model_colors, model_no }: SingleListItem, stock: HeldStock) =>
  colorSizes(stock, model_colors?.[model_no.toUpperCase()] ?? '');

/** The sizes of the colour that the product's model is; all where colours can't be told apart. */
export const sizesFor = (item: SingleListItem, stock: HeldStock): StockRow[] => {
  const sizes = ofColour(item, stock);
  return sizes.length ? sizes : stock.sizes;
};

/** Where one colour is wanted, sizes without the options behind them tell nothing. */
const serves = (item: SingleListItem, stock: HeldStock) =>
  !item.model_colors || Boolean(stock.optRows?.length) || ofColour(item, stock) !== stock.sizes;

/** Whole, with the colours that it was read with: which of them is wanted may change. */
export const keepStock = (key: SourceKey, { sizes, optRows }: { sizes: StockRow[]; optRows?: OptionRow[] }) =>
  cache.put('stock', stockKeyOf(key), { sizes, ...(optRows?.length && { optRows }) });

/** The server takes the stock of products with such names, for all users. */
export const isShareable = ([mall, product]: SourceKey) =>
  /^[a-z0-9]{2,16}$/.test(mall) && /^[A-Za-z0-9_-]{1,25}$/.test(product);
export const sharedStockPath = ([mall, product]: SourceKey) =>
  `${PATHS.stockCache}${mall}/${encodeURIComponent(product)}`;

const share = (key: SourceKey, { title, brand, model_no, thumb }: SingleListItem, sizes: StockRow[]) => {
  const rows = musinsaStock.toServer(sizes) ?? [];
  if (!rows.length) return;
  const body = {
    sizes: rows.slice(0, 80),
    title: title.slice(0, 200),
    brand: brand.slice(0, 60),
    model_no: /^[A-Za-z0-9-]{0,30}$/.test(model_no) ? model_no : '',
    thumb: /^https:\/\/\S{1,490}$/.test(thumb) ? thumb : '',
  };
  authed('PUT', sharedStockPath(key), body).catch(() => {});
};

const ofRecipeMall = async (item: SingleListItem, key: SourceKey): Promise<Held> => {
  const isShared = isShareable(key);
  const answer = isShared
    ? await authedOnce<StockCacheAnswer>('GET', sharedStockPath(key)).catch(() => null)
    : null;
  if (answer?.stock?.sizes?.length) {
    const { optRows } = answer.stock;
    const sizes = answer.stock.sizes.map(row => ({ ...row, avail: row.avail ?? row.qty !== 0 }));
    const shared: HeldStock = { ok: true, sizes, ...(optRows && { optRows }), shared: true };
    if (serves(item, shared)) {
      keepStock(key, shared);
      return shared;
    }
  }
  const read = await readStockPage(siteView(), item.url, recipeFor(item.url)?.stock);
  if ('ok' in read) {
    keepStock(key, read);
    if (isShared) share(key, item, read.sizes);
  }
  return read;
};

/** Musinsa and 29CM, asked from a page of theirs. */
export const readOwnStock = (view: Page | null, [mall, product]: SourceKey): Promise<StockResult> =>
  mall === 'musinsa'
    ? musinsaStock.readStock(view, product, { probeAll: true })
    : cm29.readStock(view, product);

const ofOwnMall = async (item: SingleListItem, key: SourceKey): Promise<Held> => {
  const view = siteView();
  if (!view || !itemWith(item.id)) return null;
  const read = await readOwnStock(view, key);
  if (!('ok' in read)) return null;
  keepStock(key, read);
  return read;
};

/** The cheapest options may be gone. */
export const noteExtra = (item: SingleListItem, rows: StockRow[]) => {
  const extra = minAddFor(rows, item.model_no);
  if (extra) item.extra = extra;
  else delete item.extra;
};

/** Nobody should have to open the list to learn that there is nothing left to buy, or only what is dearer. */
export const tellSoldOut = async ({ id }: SingleListItem, key: SourceKey) => {
  const held = stockHold.id === id ? await stockHold.p : null;
  // Its model may have become known meanwhile.
  const item = itemWith(id);
  if (!item || !held || !('ok' in held)) return;
  const rows = hasOwnReader(key) ? held.sizes : sizesFor(item, held);
  const sizes = rows.filter(({ qty }) => qty === 0).map(({ size }) => size);
  noteExtra(item, rows);
  if (!sizes.length && !item.extra) return;
  if (sizes.length) item.sold_out = { sizes, isAll: sizes.length === rows.length };
  show(item);
};

export const holdStock = (item: SingleListItem, key: SourceKey): void => {
  const known = cachedStock(key);
  const hasStock = hasOwnReader(key) || recipeFor(item.url)?.stock;
  if (known && serves(item, known)) stockHold = { id: item.id, p: Promise.resolve(known) };
  else if (!hasStock) stockHold = { id: '', p: null };
  else {
    const read = hasOwnReader(key) ? ofOwnMall : ofRecipeMall;
    stockHold = { id: item.id, p: read(item, key).catch(() => null) };
  }
  const hold = stockHold;
  void hold.p?.then(() => {
    hold.isRead = true;
  });
  void tellSoldOut(item, key);
};
