/** What the markets have of a model: from whoever has read it lately, else read now. */
import type { AutoKream, AutoPoizon, Market } from '../../contract/page.ts';
import { type MarketCacheAnswer, PATHS, type PermitAnswer } from '../../contract/server.ts';
import { makeGroups } from './model-groups.ts';
import { pausedText } from './pacing.ts';
import type { Engine, Stage1, Stage1Reads } from './parts.ts';
import { MINE, pickOf, UNSURE } from './picks.ts';

const MOST_SIZES = 60;
const MOST_TRADES: Record<Market, number> = { kream: 20, poizon: 30 };
/** With the second one after a new login. */
const ATTEMPTS = 2;

const NONE: Record<Market, Stage1> = {
  kream: { total_sales: 0, none: true },
  poizon: { sales_30d_global: 0, sales_30d_kr: 0, none: true },
};
/** A search that brings only others' models has not found it either. */
const NOT_THERE = ['nomatch', 'nocard'];

/** KREAM's page of that number. */
export const kreamHref = ({ cfg }: Pick<Engine['services']['market'], 'cfg'>, id: string) =>
  new URL(`/products/${id}`, cfg.kreamSearch('')).href;

const isThere = (value: unknown) => (value ?? null) !== null;

/** Others' reading is enough to judge by. */
const isUsable = (market: Market, data: Stage1, isPicked: boolean): boolean => {
  if (market === 'kream') return isThere(data.first_thumb_price) || isThere(data.instant_sell_price);
  if (isThere(data.cn_price)) return true;
  return (isPicked || data.bid_closed === true) && isThere(data.avg_30d);
};

const first = <T>(rows: T[] | null | undefined, most = MOST_SIZES) =>
  Array.isArray(rows) ? rows.slice(0, most) : null;

export const kreamRecord = (data: Stage1): AutoKream => ({
  lowest: data.first_thumb_price ?? null,
  instant: data.instant_sell_price ?? null,
  instant_size: data.instant_sell_size ?? null,
  instant_sizes: first(data.instant_sell_sizes),
  lowest_sizes: first(data.lowest_sizes),
  delivery_sizes: first(data.delivery_sizes),
  total_sales: data.total_sales ?? null,
  none: data.none === true,
  ...(data.brand_skip && { brand_skip: true }),
  match: data.match ?? null,
  url: data.product_url ?? null,
  trades: first(data.trades as AutoKream['trades'], MOST_TRADES.kream),
});

export const poizonRecord = (data: Stage1): AutoPoizon => ({
  avg_30d: data.avg_30d ?? null,
  cn_price: data.cn_price ?? null,
  ...(data.unpriced && { unpriced: true }),
  sales_global: data.sales_30d_global ?? null,
  sales_global_text: data.sales_30d_global_text ?? '',
  sales_kr: data.sales_30d_kr ?? null,
  sales_kr_text: data.sales_30d_kr_text ?? '',
  spu: data.spu_id ?? null,
  bid_closed: data.bid_closed === true,
  none: data.none === true,
  match: data.match ?? null,
  cn_sizes: first(data.cn_sizes),
  size_sales: first(data.size_sales),
  trades: first(data.trades as AutoPoizon['trades'], MOST_TRADES.poizon),
});

interface Found {
  data?: Stage1;
  product_url?: string;
  error?: string;
  candidates?: Parameters<Engine['services']['picks']['sharedPick']>[2];
  cached?: boolean;
  noShare?: boolean;
  isUnsure?: true;
}

export const makeStage1 = (engine: Engine): Stage1Reads => {
  const { services } = engine;
  const { market: markets, picks } = services;

  /** What the server holds of a model, or of a listing that was chosen. */
  const heldBy = async (market: Market, key: string): Promise<Stage1 | null> => {
    const path = PATHS.marketCache + encodeURIComponent(key);
    const answer = await engine.server.ask<MarketCacheAnswer>('GET', path).catch(() => null);
    return (answer?.[market] as Stage1 | null | undefined) ?? null;
  };

  const readers: Record<Market, (model: string, pick: string | null) => Promise<object>> = {
    kream: (model, pick) =>
      markets.kream(model, isStale, null, { fresh: engine.anew, ...(pick && { pick }) }),
    poizon: (model, pick) =>
      markets.poizon(model, isStale, { skus: true, fresh: engine.anew, ...(pick && { pick }) }),
  };
  const isStale = () => engine.stopAsked !== null;

  const readOnce = async (
    market: Market,
    model: string,
    pick: string | null,
    { interval_ms }: PermitAnswer,
  ): Promise<Found> => {
    const { pacing } = engine;
    await pacing.waitTurn(market, interval_ms);
    markets.takeNavMax(market);
    try {
      const found = (await readers[market](model, pick)) as Found & { via_api?: string };
      // Prices alone, in place of the portal that could not be read, say nothing of what is sold.
      return found.via_api ? { error: found.via_api } : found;
    } catch {
      return { error: 'fail' };
    } finally {
      pacing.markTurn(market);
    }
  };

  /** Null: the market could not be read. A login that has lapsed is renewed once. */
  const readMarket = async (
    market: Market,
    read: () => Promise<Found>,
    succeeded: (found: Found) => Promise<Stage1> | Stage1,
  ): Promise<Stage1 | null> => {
    const { pacing } = engine;
    for (let attempt = 1; ; attempt++) {
      const found = await pacing.untilFree(market, read);
      const { data, error = 'fail' } = found;
      if (data) return succeeded(found);
      if (NOT_THERE.includes(error)) return NONE[market];
      if (error === 'blocked') await pacing.report(market, 'captcha');
      if (error !== 'not_logged_in') return null;
      if (attempt < ATTEMPTS && (await pacing.relogin(market))) continue;
      await pacing.report(market, 'login_required');
      return null;
    }
  };

  const byModel = async (market: Market, model: string, permit: PermitAnswer): Promise<Stage1 | null> => {
    const known = permit.shared ? await heldBy(market, model) : null;
    if (known && isUsable(market, known, false)) return known;

    let match: string | undefined;
    const read = async () => {
      const found = await readOnce(market, model, null, permit);
      if (found.error !== 'ambiguous') return found;
      const settled = await picks.sharedPick(market, model, found.candidates ?? []);
      if (!settled) return found;
      match = settled.status;
      return readOnce(market, model, settled.value, permit);
    };
    return readMarket(market, read, async ({ data, product_url, cached, noShare, isUnsure }) => {
      const result: Stage1 = { ...data, product_url: product_url ?? null, fresh: true };
      if (match) return { ...result, match };
      if (!cached && !noShare) void markets.putSingleCache(model, market, result);
      const ms = markets.takeNavMax(market);
      if (!cached && engine.policy && ms > engine.policy.limits.slow_ms) {
        await engine.pacing.report(market, 'slow', ms);
      }
      // The user may have chosen it when he looked the model up himself.
      return noShare ? { ...result, match: isUnsure ? UNSURE : MINE } : result;
    });
  };

  const byPick = async (
    market: Market,
    model: string,
    pick: NonNullable<ReturnType<typeof pickOf>>,
    permit: PermitAnswer,
  ): Promise<Stage1 | null> => {
    const key = picks.pickKeyOf(market, pick.v);
    const fixed = {
      match: pick.s,
      ...(market === 'kream' ? { product_url: kreamHref(markets, pick.v) } : { spu_id: pick.v }),
    };
    const known = await heldBy(market, key);
    if (known && isUsable(market, known, true)) return { ...known, ...fixed };

    const read = () => readOnce(market, model, pick.v, permit);
    return readMarket(market, read, ({ data, product_url, cached, isUnsure }) => {
      if (!cached && !isUnsure) void markets.putSingleCache(key, market, data!);
      return { ...data, ...fixed, ...(product_url && { product_url }), fresh: true };
    });
  };

  const read: Stage1Reads['read'] = async (market, model, item) => {
    const { job, pacing, running } = engine;
    if (job.off[market] || engine.stopAsked) return null;
    const permit = await (running ? pacing.waitPermit : pacing.permit)(market, 'stage1', model);
    if (!permit.allowed) {
      pacing.platformOff(market, pausedText(permit));
      return null;
    }
    const pick = pickOf(item, market);
    if (!pick) return byModel(market, model, permit);
    return pick.v === '0' ? { ...NONE[market], match: pick.s } : byPick(market, model, pick, permit);
  };

  return {
    read,
    apply: (item, market, data) => {
      if (market === 'kream') item.kream = kreamRecord(data);
      else item.poizon = poizonRecord(data);
      engine.records.touch(item);
    },
    ...makeGroups(engine),
  };
};
