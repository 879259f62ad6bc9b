/** What one user's program has read of markets and malls, for all others while it is fresh. */
import {
  type KnownModelAnswer,
  type KreamVolume,
  type MarketCacheAnswer,
  PATHS,
  type PoizonVolume,
  type SizeVolumeAnswer,
  type SizeVolumeBody,
  type StockCacheAnswer,
  type TradesAnswer,
} from '../../app/contract/server.ts';
import type { Area, Office } from './call.ts';
import { kreamVolume, poizonVolume } from './volumes.ts';

const MINUTE = 60_000;
const FRESH = { market: 30 * MINUTE, stock: 10 * MINUTE, trades: 6 * 60 * MINUTE, sizes: 60 * MINUTE };

type Rows = Record<string, unknown>;

export const readingsOffice = ({ clock }: Office) => {
  const shelf = <T>(lifetime: number) => {
    const held = new Map<string, { value: T; at: number }>();
    return {
      put: (key: string, value: T) => void held.set(key, { value, at: clock.now() }),
      get: (key: string) => {
        const entry = held.get(key);
        const age = clock.now() - (entry?.at ?? -Infinity);
        return entry && age < lifetime ? { ...entry, age_s: Math.floor(age / 1000) } : null;
      },
    };
  };
  const markets = shelf<Rows>(FRESH.market);
  const sizes = shelf<Rows>(FRESH.sizes);
  const stocks = shelf<NonNullable<StockCacheAnswer['stock']>>(FRESH.stock);
  const trades = shelf<NonNullable<TradesAnswer['kream']>['trades']>(FRESH.trades);
  const volumes = shelf<KreamVolume>(FRESH.trades);
  const poizonSizes = shelf<NonNullable<TradesAnswer['poizon']>>(FRESH.trades);
  const poizonVolumes = shelf<PoizonVolume>(FRESH.trades);

  const NAMES = ['kream', 'poizon'] as const;
  /** Each market's part lives by itself. */
  const putParts = (on: typeof markets, key: string, body: Record<string, Rows>) => {
    for (const name of NAMES) if (body[name]) on.put(`${name} ${key}`, body[name]);
    return { ok: true };
  };

  const marketOf = (key: string): MarketCacheAnswer => {
    const [kream, poizon] = NAMES.map(name => {
      const entry = markets.get(`${name} ${key}`);
      return entry && { ...entry.value, age_s: entry.age_s };
    });
    return { enabled: true, kream, poizon };
  };

  const count = ({ platform, rows, ended, model_no }: SizeVolumeBody): SizeVolumeAnswer => {
    if (platform === 'poizon') {
      const volume = poizonVolume(rows as Parameters<typeof poizonVolume>[0]);
      if (model_no) poizonVolumes.put(model_no, volume);
      return volume;
    }
    const volume = kreamVolume(rows as Parameters<typeof kreamVolume>[0], ended === true, clock.now());
    if (model_no) volumes.put(model_no, volume);
    return volume;
  };

  const market = `${PATHS.marketCache}{key}`;
  const size = `${PATHS.sizeCache}{key}`;
  const stock = `${PATHS.stockCache}{mall}/{no}`;
  const trade = `${PATHS.trades}{key}`;
  const calls: Area = {
    own: {
      [market]: (_, { key }) => marketOf(key!),
      [`PUT ${market}`]: ({ body }, { key }) => putParts(markets, key!, body),
      [size]: (_, { key }) =>
        Object.fromEntries(NAMES.map(name => [name, sizes.get(`${name} ${key}`)?.value ?? null])),
      [`PUT ${size}`]: ({ body }, { key }) => putParts(sizes, key!, body),
      [stock]: (_, { mall, no }): StockCacheAnswer => {
        const entry = stocks.get(`${mall}/${no}`);
        return { stock: entry && { ...entry.value, age_s: entry.age_s } };
      },
      [`PUT ${stock}`]: ({ body }, { mall, no }) => {
        const sizes = body.sizes.map((row: { qty: number | null }) => ({ avail: row.qty !== 0, ...row }));
        stocks.put(`${mall}/${no}`, { ...body, sizes });
        return { ok: true };
      },
      [trade]: (_, { key }): TradesAnswer => {
        const [held, sizes] = [trades.get(key!), poizonSizes.get(key!)];
        return {
          kream: held && { trades: held.value, vol: volumes.get(key!)?.value ?? null },
          poizon: sizes && { ...sizes.value, vol: poizonVolumes.get(key!)?.value ?? null },
        };
      },
      [`PUT ${trade}`]: ({ body }, { key }) => {
        if (body.kream) trades.put(key!, body.kream.trades);
        if (body.poizon) poizonSizes.put(key!, { ...poizonSizes.get(key!)?.value, ...body.poizon });
        return { ok: true };
      },
      [`POST ${PATHS.sizeVolume}`]: ({ body }) => count(body),
    },
  };
  /** Somebody has read the model at that market lately. */
  const isKnown = (market: string, model: string) =>
    Boolean(markets.get(`${market} ${model}`) ?? sizes.get(`${market} ${model}`));
  /** For whoever judges many models at once. */
  const known = (model: string): KnownModelAnswer => {
    const figures = markets.get(`poizon ${model}`)?.value;
    const priced = sizes.get(`poizon ${model}`)?.value;
    // Auto sourcing hands on prices without what was sold of each size.
    const isWhole = figures && (priced?.size_sales || figures.bid_closed);
    return {
      kream_vol: volumes.get(model) !== null,
      poizon: isWhole ? { sizes: [], ...figures, ...priced } : null,
    };
  };
  return { calls, isKnown, known, volumes };
};
