/** Asks one market about each product: whether enough of it is sold there, and what its sizes would leave. */
import type { AutoItem, LaneMarks, LaneOutcome, Market } from '../../contract/page.ts';
import { PATHS, type Stage1Answer, type Stage1Body } from '../../contract/server.ts';
import { ago, now, uptime } from '../core/clock.ts';
import { badAnswer } from '../core/server-request.ts';
import { itemsOf, type Lanes } from './lanes.ts';
import { isListOnly, MUSINSA, srcOf } from './malls.ts';
import { type Engine, MARKETS, type Stage1, type Stage2Sizes } from './parts.ts';
import { UNSURE } from './picks.ts';
import { isWaitingFor } from './progress.ts';
import { Halt, SiteOff } from './stops.ts';

const LOOK_MS = 2000;
/** So long a mall's price holds. The market or the server may have kept everybody waiting, or the run been stopped. */
const PRICE_MS = 60 * 60_000;
const BRAND = 60;
const MOST_SIZES = 60;

export const marketLane = async (engine: Engine, lanes: Lanes, market: Market): Promise<void> => {
  const { pipeline, verdicts } = engine;

  /** Whoever lacked only this market's answer has his verdict without it. */
  const letGo = () => {
    for (const item of itemsOf(engine, lanes)) if (pipeline.isThrough(item)) conclude(item);
  };

  /** What pays by an old price is read and judged once more before it counts. */
  const conclude = (item: AutoItem) => {
    const isOldFind = pipeline.isThrough(item) && isFind(item) && isOld(item.ln!);
    const canRenew = !lanes.renewed.has(item.no) && !engine.job.off[srcOf(item)];
    if (!isOldFind || !canRenew) verdicts.done(item);
    else {
      lanes.renewed.add(item.no);
      startOver(engine, item);
    }
  };

  for (;;) {
    pipeline.check();
    const isOff = Boolean(engine.job.off[market]);
    if (isOff) letGo();
    const item = isOff ? undefined : itemsOf(engine, lanes).find(one => isWaitingFor(one, market));
    if (!item) {
      if (lanes.isRead && lanes.closed) return;
      await pipeline.wait(LOOK_MS);
    } else if (engine.job.off[srcOf(item)]) pipeline.skip(item);
    else {
      lanes.working[market] = item.no;
      try {
        await askMarket(engine, market, item);
      } finally {
        lanes.working[market] = null;
      }
      conclude(item);
      pipeline.wake();
    }
  }
};

// ---- one product ----------------------------------------------------------------------------------------

const isFind = ({ stage2 }: AutoItem) => MARKETS.some(market => stage2?.[market]?.pass);
const isOld = ({ at = now() }: LaneMarks) => ago(at) > PRICE_MS;

const startOver = ({ lists, records, pipeline }: Engine, item: AutoItem) => {
  lists.refresh(item, null);
  pipeline.forgetStock(item);
  records.touch(item);
  pipeline.wake();
};

/** One question to a market. What comes back counts only while it is still wanted, and for the same product. */
interface Errand {
  engine: Engine;
  market: Market;
  item: AutoItem;
  model: string;
  marks: LaneMarks;
  isStale: () => boolean;
}

const pickIn = (item: AutoItem, market: Market) => item.picks?.[market]?.v;

const errandOf = (engine: Engine, market: Market, item: AutoItem): Errand => {
  const [model, marks, pick] = [item.model_no ?? '', item.ln!, pickIn(item, market)];
  const isSame = () => item.ln === marks && item.model_no === model && pickIn(item, market) === pick;
  const isWanted = () => !engine.stopAsked && !engine.job.off[market] && !engine.job.off[srcOf(item)];
  return { engine, market, item, model, marks, isStale: () => !isSame() || !isWanted() };
};

const askMarket = async (engine: Engine, market: Market, item: AutoItem): Promise<void> => {
  const errand = errandOf(engine, market, item);
  const outcome = await outcomeOf(errand).catch((error): LaneOutcome | null => {
    if (error instanceof Halt) throw error;
    if (error instanceof SiteOff) return null;
    // A market's trouble ends this product's part there, not a run of hours.
    console.error(`${market} ${errand.model}:`, error);
    return 'fail';
  });
  // What has broken off the whole run is no answer: the product keeps its place for the next one.
  if (outcome === 'fail' || outcome === 'sizes_fail') engine.pipeline.check();
  if (!outcome || errand.isStale()) return;
  errand.marks[market] = outcome;
  if (!item.answered?.includes(market)) {
    item.answered = [...(item.answered ?? []), market];
    engine.job.lane[market]++;
  }
  engine.records.touch(item);
};

const BRAND_SKIPPED: Stage1 = { total_sales: 0, none: true, brand_skip: true };

const outcomeOf = async (errand: Errand): Promise<LaneOutcome | null> => {
  const { engine, market, item, isStale } = errand;
  if (market === 'kream' && item.kskip) {
    engine.stage1.apply(item, market, BRAND_SKIPPED);
    engine.records.count('kskip');
    return 'fail1';
  }
  const stage1 = await lookUp(errand);
  if (isStale()) return null;
  if (!stage1) return 'fail';
  engine.stage1.apply(item, market, stage1);
  if (market === 'poizon' && item.poizon?.size_sales && !item.poizon.vol) {
    void engine.details.poizonVolume(item);
  }
  await engine.sizes.profit(item);
  if (isStale()) return null;
  if (!(await sellsEnough(errand, stage1))) return 'fail1';
  if (isStale()) return null;
  if (item.status === 'stage1') {
    item.status = 'stage2';
    engine.records.touch(item);
  }
  try {
    return await judgeSizes(errand, stage1);
  } finally {
    if (!isStale()) void engine.verdicts.extras(market, item, stage1);
  }
};

/** What the market has of the model: items of the same model share one look. */
const lookUp = async ({ engine, market, item, model, isStale }: Errand): Promise<Stage1 | null> => {
  const started = uptime();
  const grouped = engine.stage1.group(market, item)?.s1;
  const found = grouped ? { ...grouped, fresh: false } : await engine.stage1.read(market, model, item);
  if (!found || isStale()) return null;
  if (grouped) engine.records.count('group_hits');
  else if (found.match !== UNSURE && !found.unpriced) engine.stage1.putGroup(market, item, { s1: found });
  engine.services.market.speedLog({
    kind: market,
    op: 'item-stage1',
    model,
    run: uptime() - started,
    ok: true,
    grouped: Boolean(grouped),
    cached: !found.fresh,
  });
  return found;
};

const sellsEnough = async ({ engine, market, item, model }: Errand, stage1: Stage1): Promise<boolean> => {
  const { total_sales = null, sales_30d_global = null, sales_30d_kr = null } = stage1;
  const body: Stage1Body = {
    model_no: model,
    ...(item.brand && { brand: item.brand.slice(0, BRAND) }),
    ...(engine.rules.isLoose() && { loose: true }),
    ...(market === 'kream' ? { kream: { total_sales } } : { poizon: { sales_30d_global, sales_30d_kr } }),
  };
  const { pass, platforms } = await engine.server.ask<Stage1Answer>('POST', PATHS.autoStage1, body);
  if (typeof pass !== 'boolean') throw badAnswer();
  return pass && platforms.includes(market);
};

// ---- its sizes ------------------------------------------------------------------------------------------

const sizesOf = async (errand: Errand, stage1: Stage1): Promise<Stage2Sizes | null> => {
  const { engine, market, item, model, isStale } = errand;
  const known = engine.stage1.group(market, item)?.sizes;
  if (known) return known;
  const sizes = await engine.sizes.read(market, model, stage1);
  if (sizes && !isStale()) engine.stage1.putGroup(market, item, { sizes });
  return sizes;
};

/** The prices by size as the page shows them. */
const showSizes = async ({ engine, item }: Errand, { sizes }: Stage2Sizes) => {
  if (!item.poizon) return;
  const priced = sizes.flatMap(entry => ('label' in entry ? entry : []));
  item.poizon.cn_sizes = priced
    .slice(0, MOST_SIZES)
    .map(({ label, bid }) => ({ size: label.replace(/^KR\s*/, ''), price: bid }));
  if (item.poizon.unpriced) await engine.sizes.profit(item);
  engine.records.touch(item);
};

const judgeSizes = async (errand: Errand, stage1: Stage1): Promise<LaneOutcome | null> => {
  const { engine, market, item, model, marks, isStale } = errand;
  const { pipeline, settings } = engine;
  const isRead = settings.readSizes && (settings.sizesFor?.includes(market) ?? true);
  if (!isRead || (market === 'poizon' && stage1.bid_closed)) return 'nosizes';
  // From here on the product has passed: what fails is no fault of its own.
  const orOpen = <T>(task: Promise<T>) =>
    task.catch((error): null => {
      if (error instanceof Halt || error instanceof SiteOff) throw error;
      console.error(`${market} ${model}:`, error);
      return null;
    });

  const sizes = await orOpen(sizesOf(errand, stage1));
  if (isStale()) return null;
  if (!sizes) return 'sizes_fail';
  if (market === 'poizon') await showSizes(errand, sizes);

  if (item.benLater && (await orOpen(pipeline.lateBenefit(item))) === null) return 'sizes_fail';
  while (!marks.b && !isStale()) {
    pipeline.check();
    await pipeline.wait(LOOK_MS);
  }
  if (isStale()) return null;
  const buy = item.buy_basis === 'benefit' ? item.buy : null;
  if (!buy) return 'nobuy';

  const stock = await orOpen(pipeline.stockOf(item));
  const cardOk = isListOnly(srcOf(item)) && !item.card?.soldOut;
  const given = { buy, stage1, sizes, cardOk };
  const judge = (rows: typeof stock) => orOpen(engine.sizes.judge(market, model, { ...given, stock: rows }));
  let verdict = await judge(stock);
  if (!verdict) return isStale() ? null : 'sizes_fail';

  const unknown = engine.sizes.unknownProfitable({ [market]: verdict }, stock);
  if (unknown.length && !isStale() && srcOf(item) === MUSINSA) {
    const more = await pipeline
      .atMall(MUSINSA, () => engine.stock.read(item, unknown, false))
      .catch(error => {
        if (error instanceof SiteOff) return null;
        throw error;
      });
    if (more && !isStale()) {
      item.stock = more;
      verdict = (await judge(more)) ?? verdict;
    }
  }
  // The price may have changed while the server was judging the old one.
  if (isStale() || item.buy !== buy) return null;
  item.stage2 = { ...item.stage2, [market]: verdict };
  pipeline.judged.put(item, market, given);
  return 'done';
};
