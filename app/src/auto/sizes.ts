/** What a sale would leave: of the product by one price a market, and of each of its sizes. The server reckons. */
import { change } from '../../contract/change.ts';
import type { AutoItem, AutoProfit, Market } from '../../contract/page.ts';
import {
  type FeesPreviewAnswer,
  type FeesPreviewBody,
  type KreamSizesBody,
  PATHS,
  type PoizonSizesJudgeBody,
  type SizeCacheAnswer,
  type SizeVerdict,
} from '../../contract/server.ts';
import { uptime } from '../core/clock.ts';
import { badAnswer, ServerError } from '../core/server-request.ts';
import { minAddFor, musinsaStock } from '../mall/index.ts';
import { fillPrice } from '../market/index.ts';
import { itemUrl, srcOf } from './malls.ts';
import { type Engine, MARKETS, type Sizes, type Stage2Sizes } from './parts.ts';
import { isSameProduct, productOf } from './same-product.ts';

const KNOWN_MS = 120_000;
const MOST_KNOWN = 500;
/** Before the second and the third question, when the server has too many. */
const RETRY_MS = [3000, 6000];
const MOST_SYSTEMS = 12;
const MOST_COUNT = 10_000_000;
const REASON = 60;

// ---- sizes of malls and markets -------------------------------------------------------------------------

/** 270, 270mm and KR 270 are the same. */
export const sizeKey = (size: string): string =>
  /\d/.test(size) ? `n${Number.parseFloat(size.replace(/[^\d.]/g, ''))}` : size.trim().toUpperCase();

export const unknownProfitable: Sizes['unknownProfitable'] = (verdicts, stock) => {
  const sizes = MARKETS.flatMap(market => verdicts?.[market]?.sizes ?? []);
  const open = sizes.filter(
    ({ profitable, stock_qty, in_stock }) => profitable && stock_qty === null && in_stock !== false,
  );
  const keys = new Set(
    open.map(({ matched_mm, size, label }) => (matched_mm ? `n${matched_mm}` : sizeKey(size ?? label ?? ''))),
  );
  return (stock ?? []).flatMap(({ size, qty }) => (qty === null && keys.has(sizeKey(size)) ? size : []));
};

// ---- the product by one price a market ------------------------------------------------------------------

interface Prices {
  buy: number;
  kream: number | null;
  poizon: number | null;
}

/** Null: there is nothing to reckon with. */
export const pricesOf = (item: AutoItem, basis: 'avg30' | 'cn'): Prices | null => {
  if (!item.buy) return null;
  const buy = item.buy + minAddFor(item.stock, item.model_no ?? '');
  const kream = item.kream?.lowest || item.kream?.instant || null;
  const { avg_30d = null, cn_price = null, unpriced, bid_closed } = item.poizon ?? {};
  const isUnread = basis === 'cn' && unpriced;
  const poizon = isUnread || bid_closed ? null : (basis === 'cn' && cn_price) || avg_30d || null;
  return kream || poizon ? { buy, kream, poizon } : null;
};

/** Asks what the markets leave of them. */
export const questionOf = ({ buy, kream, poizon }: Prices): FeesPreviewBody => ({
  buy_price: buy,
  ...(kream && { kream_sell_price: kream }),
  ...(poizon && { poizon_sell_price: poizon }),
});

/** As the answer says of the prices that the item has now. */
export const profitOf = (item: AutoItem, basis: 'avg30' | 'cn', answer: FeesPreviewAnswer): AutoProfit => {
  const won = (part: FeesPreviewAnswer['kream']): AutoProfit['kream'] => {
    if (!part) return null;
    return part.ready ? part.net_margin : 'fee';
  };
  const isAverage = basis === 'cn' && !item.poizon?.cn_price && pricesOf(item, basis)?.poizon;
  return {
    kream: won(answer.kream),
    kream_basis: item.kream?.lowest ? 'lowest' : 'instant',
    poizon: won(answer.poizon),
    ...(isAverage && { poizon_alt: true }),
  };
};

const MODEL = /^[A-Za-z0-9][A-Za-z0-9._\-/ ]{2,24}$/;
const secureAddress = (url?: string | null) => (url?.startsWith('https://') ? url.slice(0, 500) : '');
const countOrNone = (count?: number | null) =>
  Number.isInteger(count) && count! >= 0 && count! <= MOST_COUNT ? count! : null;

/** The product itself, when its price is what everybody pays: others may profit from it too. */
const candidateOf = (item: AutoItem, isPseudo: (model: string) => boolean) => {
  const { model_no, name = '', brand = '', kream, poizon } = item;
  if (item.buy_basis !== 'benefit' || !model_no || isPseudo(model_no) || !MODEL.test(model_no)) return;
  return {
    model_no,
    name: name.slice(0, 200),
    brand: brand.slice(0, 60),
    shop: srcOf(item).slice(0, 20),
    url: secureAddress(itemUrl(item)),
    thumb: secureAddress(item.thumb) || secureAddress(item.card?.thumb),
    kream_trades: countOrNone(kream?.total_sales),
    poizon_sales: countOrNone(poizon?.sales_global),
  };
};

// ---- the sizes of a known product -----------------------------------------------------------------------

/** With what they are judged where nothing is read for it. */
export const givenOf = (
  { stock, kream, poizon }: AutoItem,
  buy: number,
  sizes: Stage2Sizes['sizes'],
  system?: string,
) => ({
  buy,
  cardOk: false,
  stock,
  stage1: {
    total_sales: kream?.total_sales,
    sales_30d_global: poizon?.sales_global,
    sales_30d_kr: poizon?.sales_kr,
  },
  sizes: { sizes, size_system: system, available_systems: system ? [system] : [] },
});

// ---- the part -------------------------------------------------------------------------------------------

export const makeSizes = (engine: Engine): Sizes => {
  const { services, settings } = engine;
  /** What the same prices left a moment ago, under these fees. */
  const known = { fees: engine.fees, answers: new Map<string, { at: number; answer: FeesPreviewAnswer }>() };

  /** Ends early when somebody wants the run to end. */
  const rest = async (ms: number) => {
    const end = uptime() + ms;
    while (!engine.stopAsked && uptime() < end) await engine.pipeline.wait(end - uptime());
  };

  const previewFees = async (body: FeesPreviewBody, waits = RETRY_MS): Promise<FeesPreviewAnswer> => {
    try {
      return await engine.server.ask<FeesPreviewAnswer>('POST', PATHS.feesPreview, body);
    } catch (error) {
      const [ms, ...later] = waits;
      const isBusy = error instanceof ServerError && error.status === 429;
      if (!isBusy || !ms || engine.stopAsked) throw error;
      await rest(ms);
      return previewFees(body, later);
    }
  };

  /** Answers that are still on their way go with the others. */
  const forget = () => void change(known, { fees: engine.fees, answers: new Map() });

  const whatIsLeft = async (item: AutoItem, prices: Prices): Promise<FeesPreviewAnswer> => {
    if (known.fees !== engine.fees) forget();
    const { answers } = known;
    const { buy, kream, poizon } = prices;
    // A closed POIZON gives no price, but its sales are still sent: the home page shows them.
    const key = JSON.stringify([buy, kream ?? 0, poizon ?? 0, item.poizon?.bid_closed === true]);
    const held = answers.get(key);
    if (held && uptime() - held.at < KNOWN_MS) return held.answer;
    const candidate = candidateOf(item, services.market.isPseudo);
    const answer = await previewFees({ ...questionOf(prices), candidate });
    answers.delete(key);
    answers.set(key, { at: uptime(), answer });
    if (answers.size > MOST_KNOWN) answers.delete(answers.keys().next().value!);
    return answer;
  };

  const profit: Sizes['profit'] = async item => {
    const { poizonBasis } = services.prefs();
    if (item.poizon) fillPrice(item.poizon);
    const prices = pricesOf(item, poizonBasis);
    if (!prices) return;
    const product = productOf(item);
    try {
      const answer = await whatIsLeft(item, prices);
      // Other prices may have come meanwhile: they were asked for by themselves.
      const { buy, kream, poizon } = pricesOf(item, poizonBasis) ?? {};
      const isLate = buy !== prices.buy || kream !== prices.kream || poizon !== prices.poizon;
      if (isLate || !isSameProduct(item, product)) return;
      item.profit = profitOf(item, poizonBasis, answer);
    } catch (error) {
      if (engine.stopAsked) return;
      const reason = (error as Error).message.slice(0, REASON);
      engine.records.log(`${item.model_no ?? item.no}: 예상 수익을 계산하지 못했어요 (${reason})`);
    }
  };

  // ---- what its sizes fetch -----------------------------------------------------------------------------

  const isOut = (market: Market) => Boolean(engine.job.off[market] || engine.stopAsked);

  const permit = async (market: Market, model: string) => {
    const answer = await engine.pacing.permit(market, 'stage2', model);
    const isPause = !answer.allowed && answer.reason === 'cooldown';
    return isPause && engine.running ? engine.pacing.waitPermit(market, 'stage2', model) : answer;
  };

  const readByOthers = async (market: Market, path: string): Promise<Stage2Sizes | null> => {
    const held = await engine.server.ask<SizeCacheAnswer>('GET', path).catch(() => null);
    const entry = held?.[market] as Partial<Stage2Sizes> | null | undefined;
    return entry?.sizes?.length ? { available_systems: [], ...entry, sizes: entry.sizes } : null;
  };

  const readInTurn = async (...[market, model, stage1]: Parameters<Sizes['read']>) => {
    try {
      return await settings.readSizes!(market, model, stage1);
    } finally {
      engine.pacing.markTurn(market);
    }
  };

  const read: Sizes['read'] = async (market, model, stage1) => {
    const { pacing } = engine;
    const canRead = settings.readSizes && (settings.sizesFor?.includes(market) ?? true);
    if (!canRead || isOut(market)) return null;
    const { allowed, retry_after_s = 60, shared, interval_ms } = await permit(market, model);
    if (!allowed) {
      const minutes = Math.max(1, Math.ceil(retry_after_s / 60));
      pacing.platformOff(market, `잠시 멈춤 중이에요(약 ${minutes}분 뒤 다시 시작할 수 있어요).`);
      return null;
    }
    // A listing that was chosen is another one than others find by the model.
    const isOwn = Boolean(stage1?.match) || (market === 'poizon' && services.market.isPseudo(model));
    const path = PATHS.sizeCache + encodeURIComponent(model);
    const held = shared && !isOwn ? await readByOthers(market, path) : null;
    if (held) return held;

    await pacing.waitTurn(market, interval_ms);
    if (isOut(market)) return null;
    const answer = await pacing.untilFree(market, () => readInTurn(market, model, stage1));
    if (!('ok' in answer)) {
      if (answer.error === 'blocked') await pacing.report(market, 'captcha');
      if (answer.error === 'not_logged_in') await pacing.report(market, 'login_required');
      return null;
    }
    if (!answer.sizes.length) return null;
    const system = 'size_system' in answer && { size_system: answer.size_system };
    const sizes = { ...system, sizes: answer.sizes };
    if (!isOwn) await engine.server.ask('PUT', path, { [market]: sizes }).catch(() => {});
    return { ...sizes, available_systems: 'size_system' in answer ? answer.available_systems : [] };
  };

  // ---- whether they pay ---------------------------------------------------------------------------------

  /** An answer that says neither yes nor no would be remembered as a no. */
  const verdictOn = async (path: string, asked: KreamSizesBody | PoizonSizesJudgeBody) => {
    const verdict = await engine.server.ask<SizeVerdict>('POST', path, asked);
    if (typeof verdict?.pass !== 'boolean') throw badAnswer();
    return verdict;
  };

  const judge: Sizes['judge'] = async (market, model, { buy, stage1, sizes, cardOk, stock }) => {
    const body = {
      model_no: model,
      max_benefit_price: buy,
      buy_stock: musinsaStock.toServer(stock, true),
      ...(cardOk && !stock && { card_ok: true as const }),
      ...(engine.rules.isLoose() && { loose: true as const }),
    };
    if (market === 'kream') {
      const { total_sales = null } = stage1;
      const asked: KreamSizesBody = { ...body, total_sales, sizes: sizes.sizes };
      return verdictOn(PATHS.autoSizesKream, asked);
    }
    const { sales_30d_global = null, sales_30d_kr = null } = stage1;
    const asked: PoizonSizesJudgeBody = {
      ...body,
      sales_30d_global,
      sales_30d_kr,
      available_systems: sizes.available_systems.slice(0, MOST_SYSTEMS),
      size_system: sizes.size_system ?? null,
      sizes: sizes.sizes as PoizonSizesJudgeBody['sizes'],
    };
    return verdictOn(PATHS.autoSizesPoizon, asked);
  };

  return { profit, forget, read, judge, unknownProfitable };
};
