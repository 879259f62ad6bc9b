/** What the markets tell beyond prices: the latest trades, when each size was sold last, and how much is sold. */
import type {
  ItemKream,
  ItemPoizon,
  KreamTrade,
  Market,
  PoizonTrade,
  SingleListItem,
} from '../../contract/page.ts';
import { type KreamVolume, PATHS, type SizeVolumeBody, type TradesAnswer } from '../../contract/server.ts';
import { authed, authedOnce, authedSoon } from '../core/server-client.ts';
import { type HistoryRow, isPseudo, kreamHistory, poizonTrades } from '../market/index.ts';
import { ensureKreamUrl } from './kream-address.ts';
import { singlePick } from './picks.ts';
import { show, theItem } from './road.ts';

const KREAM_TRADES = 20;
const POIZON_TRADES = 30;
const LAST_SIZES = 60;
const MOST_ROWS = 1000;
const SHARED_TRADES = 30;

/** By the data that they complete: another model, or another listing of it, doesn't wait for the first one's. */
const extraBusy = new WeakMap<object, Promise<void>>();
export const extraOf = ({ market }: SingleListItem, of: Market) => extraBusy.get(market?.[of] ?? {});

export const mayShare = (model: string, { noShare }: ItemKream | ItemPoizon) => !isPseudo(model) && !noShare;

const tradesPath = (model: string) => PATHS.trades + encodeURIComponent(model);

/** Only trades whose day is told for everybody: `3일 전` is true today alone. */
const shareTrades = (model: string, rows: KreamTrade[]) => {
  const trades = rows
    .filter(({ price }) => price > 0)
    .slice(0, SHARED_TRADES)
    .map(({ size, price, date }) => ({ size: size.slice(0, 30), price, date: date.slice(0, 30) }));
  if (!trades.length || trades.some(({ date }) => date.trim().endsWith('전'))) return;
  authed('PUT', tradesPath(model), { kream: { trades } }).catch(() => {});
};

const readKream = async (item: SingleListItem, held: ItemKream): Promise<void> => {
  const model = item.model_no;
  const isStale = () => theItem()?.market?.kream !== held;
  const isShared = () => mayShare(model, held) && !singlePick(item, 'kream');
  const shared = isShared()
    ? (await authedOnce<TradesAnswer>('GET', tradesPath(model)).catch(() => null))?.kream
    : null;
  if (shared?.trades.length && shared.vol) {
    if (isStale()) return;
    if (!held.trades?.length) held.trades = shared.trades.slice(0, KREAM_TRADES);
    held.vol = shared.vol;
    return show(item);
  }

  const url = await ensureKreamUrl(item);
  if (!url || isStale()) return;
  // The way there may have led past prices that were missing.
  show(item);
  let counted: Promise<void> | undefined;
  const onRows = (rows: HistoryRow[], ended: boolean) => {
    if (isStale()) return;
    const trades = rows.map(({ size, price, when, fast }) => ({ size, price, date: when, fast }));
    if (!held.trades?.length) held.trades = trades.slice(0, KREAM_TRADES);
    show(item);
    if (isShared()) shareTrades(model, trades);
    counted = count({ rows, ended, ...(isShared() && { model_no: model }) });
  };
  const count = async ({ rows, ...more }: Omit<SizeVolumeBody, 'platform'>) => {
    const body = { platform: 'kream', rows: rows.slice(0, MOST_ROWS), ...more };
    const vol = await authedSoon<KreamVolume>('POST', PATHS.sizeVolume, body).catch(() => null);
    if (!vol || isStale()) return;
    held.vol = vol;
    show(item);
  };
  const options = { urgent: true, maxLoads: 3, perSize: true, isStale, onRows };
  const history = await kreamHistory(url, options);
  if ('ok' in history && !isStale()) {
    held.size_last = (history.last ?? []).slice(0, LAST_SIZES);
    show(item);
  }
  await counted;
};

const readPoizon = async (item: SingleListItem, held: ItemPoizon): Promise<void> => {
  const isStale = () => theItem()?.market?.poizon !== held;
  const onRows = (rows: PoizonTrade[]) => {
    if (isStale()) return;
    held.trades = rows.slice(0, POIZON_TRADES);
    show(item);
  };
  const options = { perSize: true, maxSizes: 12, paceMs: 1000, isStale, onRows };
  const found = await poizonTrades(item.model_no, held.spu_id ?? '', options);
  if (!('ok' in found) || isStale()) return;
  held.size_last = (found.last ?? []).slice(0, LAST_SIZES);
  onRows(found.rows);
};

const READERS = { kream: readKream, poizon: readPoizon };

const readExtra = (item: SingleListItem, market: Market, data: ItemKream & ItemPoizon) => {
  if (extraBusy.has(data)) return;
  const read = READERS[market](item, data)
    .catch(() => {})
    .finally(() => extraBusy.delete(data));
  extraBusy.set(data, read);
};

export const singleExtras = (item: SingleListItem, isPoizonLinked: boolean) => {
  if (!item.market || !item.model_no) return;
  for (const market of ['kream', 'poizon'] as const) {
    const data = item.market[market];
    if (!data || data.size_last || (market === 'poizon' && !isPoizonLinked)) continue;
    readExtra(item, market, data as ItemKream & ItemPoizon);
  }
};
