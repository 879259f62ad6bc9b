/** What is read of a model once serves all products of that model: here for half an hour, at the server for all users. */
import type { AutoItem, KreamTrade, Market, PricedSize, SizeSales } from '../../contract/page.ts';
import { PATHS, type TradesAnswer } from '../../contract/server.ts';
import { uptime } from '../core/clock.ts';
import { groupOf } from './groups.ts';
import type { Engine, Group, Stage1Reads } from './parts.ts';
import { GUESSED, MINE, pickOf, UNSURE } from './picks.ts';

const FRESH_MS = 30 * 60_000;
const MOST_GROUPS = 3000;
const MOST_TRADES = 30;
const MOST_SIZES = 80;
const MOST_WON = 100_000_000;
const TEXT = 30;
const COUNT = 12;

const text = (value: unknown, most = TEXT) => String(value ?? '').slice(0, most);
const won = (value: unknown) =>
  Number.isInteger(value) && (value as number) >= 0 && (value as number) <= MOST_WON
    ? (value as number)
    : null;

/** Nothing when a trade says only how long ago it was: nobody else knows when that was said. */
export const sharedTrades = (trades: KreamTrade[] = []) => {
  const kept = trades
    .slice(0, MOST_TRADES)
    .filter(({ price }) => won(price))
    .map(({ size, price, date }) => ({ size: text(size), price, date: text(date) }));
  const isDated = kept.every(({ date }) => !date.trim().endsWith('전'));
  return kept.length && isDated ? { kream: { trades: kept } } : null;
};

export const sharedSizes = (given: { cn_sizes?: PricedSize[] | null; size_sales?: SizeSales[] | null }) => {
  const rows = <T extends { size: string }>(list: T[]) =>
    list.filter(({ size }) => size).slice(0, MOST_SIZES);
  const { cn_sizes, size_sales } = given;
  if (!cn_sizes && !size_sales) return null;
  return {
    poizon: {
      ...(cn_sizes && {
        cn_sizes: rows(cn_sizes).map(({ size, price }) => ({ size: text(size), price: won(price) })),
      }),
      ...(size_sales && {
        size_sales: rows(size_sales).map(({ size, sales, local }) => ({
          size: text(size),
          sales: text(sales, COUNT),
          local: text(local, COUNT),
        })),
      }),
    },
  };
};

export const makeGroups = (
  engine: Engine,
): Pick<Stage1Reads, 'group' | 'putGroup' | 'shared' | 'share' | 'forget'> => {
  const { services } = engine;
  const groups = new Map<string, { at: number; held: Group }>();
  const asked = new Map<string, Promise<TradesAnswer>>();

  const keyOf = (market: Market, item: AutoItem) =>
    groupOf(item) && !pickOf(item, market) && item[market]?.match !== UNSURE
      ? `${market}:${groupOf(item)}`
      : null;
  const fresh = (key: string | null) => {
    const entry = key === null ? undefined : groups.get(key);
    return entry && uptime() - entry.at < FRESH_MS ? entry.held : null;
  };

  /** What others may know of the item's model, under its name. */
  const pathOf = (market: Market, item: AutoItem) =>
    keyOf(market, item) &&
    ![MINE, GUESSED].includes(item[market]?.match ?? '') &&
    !services.market.isPseudo(item.model_no!)
      ? PATHS.trades + encodeURIComponent(groupOf(item))
      : null;

  return {
    group: (market, item) => fresh(keyOf(market, item)),
    putGroup: (market, item, more) => {
      const key = keyOf(market, item);
      if (!key) return;
      groups.set(key, { at: uptime(), held: { ...fresh(key), ...more } });
      if (groups.size > MOST_GROUPS) groups.delete(groups.keys().next().value!);
    },
    shared: async (market, item) => {
      const path = pathOf(market, item);
      if (!path) return null;
      if (!asked.has(path)) asked.set(path, engine.server.ask<TradesAnswer>('GET', path));
      try {
        return (await asked.get(path))?.[market] ?? null;
      } catch {
        asked.delete(path);
        return null;
      }
    },
    share: (market, item, data) => {
      const path = pathOf(market, item);
      const body = market === 'kream' ? sharedTrades(data.trades) : sharedSizes(data);
      if (path && body) engine.server.ask('PUT', path, body).catch(() => {});
    },
    forget: () => {
      groups.clear();
      asked.clear();
    },
  };
};
