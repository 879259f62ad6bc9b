/** What the markets tell beyond prices: the latest trades, when each size was sold last, and how much is sold. */
import type { ItemKream, KreamTrade, Market, SingleListItem } from '../../contract/page.ts';
import { type KreamVolume, PATHS, type TradesAnswer } from '../../contract/server.ts';
import { authed } from '../core/server-client.ts';
import { isPseudo, kreamHistory, poizonTrades } from '../market/index.ts';
import { ensureKreamUrl } from './item-markets.ts';
import { itemWith, show } from './road.ts';

const KREAM_TRADES = 20;
const POIZON_TRADES = 30;
const LAST_SIZES = 60;
const MOST_ROWS = 1000;
const SHARED_TRADES = 30;

/** By product, model and market: another model of the same product doesn't wait for the first one's. */
const extraBusy = new Map<string, Promise<void>>();
const keyOf = ({ id, model_no }: SingleListItem, market: Market) => `${id}:${model_no}:${market}`;
export const extraOf = (item: SingleListItem, market: Market) => extraBusy.get(keyOf(item, market));

const mayShare = (model: string, { match }: ItemKream) => !isPseudo(model) && match !== true;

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

const readKream = async (item: SingleListItem): Promise<void> => {
  const { id, model_no: model } = item;
  /** The product's data, while it is still this one with this model. */
  const data = () => itemWith(id, model)?.market?.kream ?? null;
  const isShared = mayShare(model, data() ?? {});
  const shared = isShared
    ? (await authed<TradesAnswer>('GET', tradesPath(model)).catch(() => null))?.kream
    : null;
  if (shared?.trades.length && shared.vol) {
    const held = data();
    if (!held) return;
    if (!held.trades?.length) held.trades = shared.trades.slice(0, KREAM_TRADES);
    held.vol = shared.vol;
    return show(item);
  }

  const url = await ensureKreamUrl(item);
  if (!url || !data()) return;
  const isStale = () => !data();
  const history = await kreamHistory(url, { urgent: true, maxLoads: 3, perSize: true, isStale });
  if (!('ok' in history) || !data()) return;
  const { rows, ended, last = [] } = history;
  const body = {
    platform: 'kream',
    rows: rows.slice(0, MOST_ROWS),
    ended,
    ...(isShared && { model_no: model }),
  };
  const vol = await authed<KreamVolume>('POST', PATHS.sizeVolume, body).catch(() => null);
  const held = data();
  if (!held) return;
  const trades = rows.map(({ size, price, when, fast }) => ({ size, price, date: when, fast }));
  if (!held.trades?.length) held.trades = trades.slice(0, KREAM_TRADES);
  held.size_last = last.slice(0, LAST_SIZES);
  if (isShared) shareTrades(model, trades);
  if (vol) held.vol = vol;
  show(item);
};

const readPoizon = async (item: SingleListItem): Promise<void> => {
  const { id, model_no: model } = item;
  const data = () => itemWith(id, model)?.market?.poizon ?? null;
  const options = { perSize: true, maxSizes: 12, paceMs: 1000 };
  const found = await poizonTrades(model, data()?.spu_id ?? '', true, options);
  const held = data();
  if (!('ok' in found) || !held) return;
  held.trades = found.rows.slice(0, POIZON_TRADES);
  held.size_last = (found.last ?? []).slice(0, LAST_SIZES);
  show(item);
};

const READERS = { kream: readKream, poizon: readPoizon };

export const readExtra = (item: SingleListItem, market: Market): Promise<void> => {
  const key = keyOf(item, market);
  const running = extraBusy.get(key);
  if (running) return running;
  const read = READERS[market](item)
    .catch(() => {})
    .finally(() => extraBusy.delete(key));
  extraBusy.set(key, read);
  return read;
};

export const singleExtras = (item: SingleListItem, isPoizonLinked: boolean) => {
  if (!item.market || !item.model_no) return;
  for (const market of ['kream', 'poizon'] as const) {
    const data = item.market[market];
    if (!data || data.size_last || (market === 'poizon' && !isPoizonLinked)) continue;
    void readExtra(item, market);
  }
};
