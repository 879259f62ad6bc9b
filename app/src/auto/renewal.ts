/**
 * After a change of the fees: what the user sees of products is reckoned anew, from the prices that are known. Only
 * amounts change. A verdict holds until its product is judged again, and nobody is told of one.
 */
import { type AutoItem, type Market, WITH_ROW } from '../../contract/page.ts';
import { type FeesPreviewAnswer, PATHS, type VerdictSize } from '../../contract/server.ts';
import { sleep } from '../core/clock.ts';
import { badAnswer, isAway, ServerError } from '../core/server-request.ts';
import { type Engine, MARKETS, type Renewal } from './parts.ts';
import { TO_THE_USER } from './server.ts';
import { givenOf, pricesOf, profitOf, questionOf } from './sizes.ts';
import { Halt } from './stops.ts';

/** From one product to the next: others have questions to the server, too. */
const PACE_MS = 300;
const AGAIN_MS = 30_000;

/** Nobody is answered just now, or the run that waited for it has ended. Anything else is the product's own fault. */
const isPassing = (error: unknown) => {
  if (!(error instanceof ServerError)) return error instanceof Halt;
  return error.code !== badAnswer().code && (TO_THE_USER.includes(error.status) || isAway(error));
};

/** Finds first. */
const placeOf = ({ status }: AutoItem) => Number(status !== 'pass');

// ---- its sizes ------------------------------------------------------------------------------------------

/** Those of the verdict, and those that were reckoned for the page: mostly the same. */
const sizesOf = ({ stage2, net }: AutoItem, market: Market) => [
  ...(stage2?.[market]?.sizes ?? []),
  ...(net?.[market] ?? []),
];
const keyOf = ({ size, label, sell }: VerdictSize) => `${size ?? label} ${sell}`;

/** Each once, with the price by which it was judged. */
const entriesOf = (rows: VerdictSize[]) => {
  const priced = new Map(rows.flatMap(row => (row.sell ? [[keyOf(row), { ...row, sell: row.sell }]] : [])));
  const all = [...priced.values()];
  return {
    kream: all.map(({ size = '', sell, fast }) => ({ size, [fast ? 'fast' : 'normal']: { price: sell } })),
    poizon: all.map(({ label = '', sell }) => ({ label, bid: sell })),
  };
};

// ---- the part -------------------------------------------------------------------------------------------

export const makeRenewal = (engine: Engine): Renewal => {
  const { services } = engine;
  const shown = services.found ?? {
    items: () => engine.records.listItems(),
    changed: (item: AutoItem) => engine.records.touch(item),
  };

  /** Without the product itself: nobody has looked it up. */
  const askMargins = async (prices: NonNullable<ReturnType<typeof pricesOf>>) => {
    const answer = await engine.server.ask<FeesPreviewAnswer>('POST', PATHS.feesPreview, questionOf(prices));
    if (!answer?.kream && !answer?.poizon) throw badAnswer();
    return answer;
  };

  const askSizes = async (item: AutoItem, market: Market): Promise<VerdictSize[]> => {
    const entries = entriesOf(sizesOf(item, market));
    if (!entries[market].length) return [];
    const system = market === 'poizon' ? services.market.poizonSystem(entries.poizon) : undefined;
    const given = givenOf(item, (item.buy || item.price)!, entries[market], system);
    return (await engine.sizes.judge(market, item.model_no!, given)).sizes;
  };

  /**
   * All of its amounts at once, and in their place: where others have come meanwhile, these are nobody's, and a check
   * that fails gives back the very same ones.
   */
  const renew = async (item: AutoItem, isStill: () => boolean) => {
    const basis = services.prefs().poizonBasis;
    const prices = pricesOf(item, basis);
    if (prices) item.profit ??= { kream: null, kream_basis: 'lowest', poizon: null };
    const before = { ...item };
    const [answer, ...judged] = await Promise.all([
      prices ? askMargins(prices) : {},
      ...MARKETS.map(market => askSizes(before, market)),
    ]);
    if (!isStill()) return;
    delete before.profit?.poizon_alt;
    Object.assign(before.profit ?? {}, profitOf(before, basis, answer));
    for (const [at, market] of MARKETS.entries()) {
      const left = new Map(judged[at]!.map(row => [keyOf(row), row.net_margin]));
      for (const row of sizesOf(before, market)) row.net_margin = left.get(keyOf(row)) ?? row.net_margin;
    }
    shown.changed(item);
  };

  /** What the server can't reckon keeps its amounts. */
  const settle = async (item: AutoItem, isStill: () => boolean) => {
    const isShown = () =>
      WITH_ROW.includes(item.status) &&
      shown.items().includes(item) &&
      (item.profit || pricesOf(item, services.prefs().poizonBasis));
    while (isStill() && isShown()) {
      do await sleep(PACE_MS);
      while (engine.checking);
      if (!isStill() || !isShown()) return;
      try {
        return await renew(item, isStill);
      } catch (error) {
        if (!isPassing(error)) return console.error(`${item.model_no}, by other fees:`, error);
      }
      await sleep(AGAIN_MS);
    }
  };

  let latest: object | null = null;
  let waiting: AutoItem[] = [];

  const begin = async () => {
    const { records } = engine;
    const own = {};
    const isStill = () => latest === own;
    latest = own;
    waiting = shown.items().toSorted((one, other) => placeOf(one) - placeOf(other));
    engine.sizes.forget();
    engine.job.aged = true;
    records.save();
    for (const item of waiting) {
      await settle(item, isStill);
      if (!isStill()) return;
      waiting = waiting.slice(1);
    }
    engine.job.aged = false;
    records.save();
  };

  return {
    begin,
    left: () => {
      const there = new Set(waiting.length ? shown.items() : []);
      return waiting.filter(item => WITH_ROW.includes(item.status) && there.has(item)).length;
    },
    end: () => {
      latest = null;
      waiting = [];
    },
  };
};
