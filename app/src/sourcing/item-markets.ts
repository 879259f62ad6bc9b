/**
 * Fills in the market side of the looked-up product: what others have read first, then both markets side by side. Every
 * answer belongs to the product and the model for which it was asked; one that comes too late changes nothing.
 */
import { change } from '../../contract/change.ts';
import type {
  ItemKream,
  ItemPoizon,
  ListingName,
  Market,
  MarketState,
  SingleListItem,
} from '../../contract/page.ts';
import { type MarketCacheAnswer, PATHS } from '../../contract/server.ts';
import { authedOnce, publicState } from '../core/server-client.ts';
import { marketUse } from '../core/store.ts';
import * as links from '../links/index.ts';
import {
  cfg,
  kream,
  listingNumber,
  nameOf,
  poizon,
  putSingleCache,
  rememberName,
  setDiag,
} from '../market/index.ts';
import { singleExtras } from './extras.ts';
import {
  candView,
  type FoundCandidate,
  pickKeyOf,
  pickValue,
  putCache,
  sharedPick,
  singlePick,
} from './picks.ts';
import { itemWith, show, theItem } from './road.ts';

const MARKETS: Market[] = ['kream', 'poizon'];
type ItemMarket = NonNullable<SingleListItem['market']>;

/** What a pick chooses from, in the order in which the page shows it. */
const NONE = { id: '', model: '', values: [] as string[] };
const candSrc: Record<Market, typeof NONE> = { kream: NONE, poizon: NONE };
export const candidateAt = (market: Market, { id, model_no }: SingleListItem, index: number) => {
  const { values, ...source } = candSrc[market];
  return source.id === id && source.model === model_no ? (values[index] ?? null) : null;
};

const offerChoice = (item: SingleListItem, market: Market, candidates: FoundCandidate[]) => {
  item.market_cands = { ...item.market_cands, [market]: candView(item.model_no, candidates) };
  const values = candidates.map(one => (market === 'kream' ? one.href : one.spu) || pickValue(market, one));
  candSrc[market] = { id: item.id, model: item.model_no, values };
};

export const withdrawChoice = (item: SingleListItem, market: Market) => {
  delete item.market_cands?.[market];
  delete item.market_pick?.[market];
};

/** The listing that the product is compared with, by the market's own number. */
export const listingOf = (item: SingleListItem, market: Market): string =>
  listingNumber(market, item.market?.[market] ?? {}) || (singlePick(item, market) ?? '');

// ---- what others have read ------------------------------------------------------------------------------

const cacheOf = (key: string) =>
  authedOnce<MarketCacheAnswer>('GET', PATHS.marketCache + encodeURIComponent(key));

/** Never fails: without an answer the markets are read. The item says at once that this goes on. */
export const attachMarket = async (item: SingleListItem): Promise<void> => {
  item.market = null;
  const model = item.model_no;
  if (!model) return;
  setStates(item);
  try {
    const { enabled, kream: k, poizon: p } = await cacheOf(model);
    if (item.model_no !== model) return;
    const market: ItemMarket = { enabled: Boolean(enabled), kream: k ?? null, poizon: p ?? null };
    item.market = market;
    const picked = MARKETS.filter(name => singlePick(item, name));
    // What is known of the model may be of another listing than the chosen one.
    for (const name of picked) market[name] = null;
    const attach = async (name: Market) => {
      const pick = singlePick(item, name)!;
      if (pick !== '0') market[name] = (await cacheOf(pickKeyOf(name, pick)))[name] ?? null;
    };
    await Promise.all(picked.map(attach));
    for (const name of MARKETS) {
      const data = market[name];
      if (data) change(data, { ...nameOf(name, listingOf(item, name)), ...data });
    }
  } catch {
    // What has come so far counts.
  }
};

// ---- reading --------------------------------------------------------------------------------------------

/** The latest run: a newer one makes all answers of this one void. */
let marketGen = 0;

interface Run {
  id: string;
  model: string;
  isStale: () => boolean;
  /** The item, while the run's answers are still for it. */
  item: () => SingleListItem | null;
}

const newRun = ({ id, model_no: model }: SingleListItem): Run => {
  const own = ++marketGen;
  const item = () => (own === marketGen ? itemWith(id, model) : null);
  return { id, model, item, isStale: () => !item() };
};

const hasPrices = (data: ItemPoizon | null | undefined) =>
  !data?.unpriced && (data?.cn_price ?? data?.avg_30d ?? null) !== null;
/** Others' data may be a part of what a reading brings. */
const isWhole = (data: ItemKream | null | undefined) => Boolean(data && data.delivery_sizes !== undefined);

const startingState = (item: SingleListItem, market: Market, isOn: boolean): MarketState => {
  if (!isOn) return 'off';
  if (market === 'kream') {
    const data = item.market?.kream;
    // Nobody may bid for it: what is whole isn't read again.
    return isWhole(data) || (data?.instant_sell_price ?? null) !== null ? 'cache' : 'loading';
  }
  if (hasPrices(item.market?.poizon)) return 'cache';
  return links.isLinked('poizon') ? 'loading' : 'login';
};

/** How things stand before any market is read. */
const setStates = (item: SingleListItem) => {
  const isOn = marketUse();
  for (const market of MARKETS) setState(item, market, startingState(item, market, isOn[market]));
};

interface Outcome {
  ok?: true;
  data?: object;
  product_url?: string;
  listing?: ListingName;
  via_api?: unknown;
  noShare?: boolean;
  isUnsure?: true;
  error?: string;
  reason?: string;
  candidates?: FoundCandidate[];
  diag?: { steps: string[] };
}

/** What the page says of a reading that found nothing. */
const STATES: Record<string, MarketState> = {
  not_logged_in: 'login',
  blocked: 'blocked',
  nomatch: 'nomatch',
  nocard: 'nomatch',
  ambiguous: 'choose',
  stale: 'cancelled',
  cancelled: 'cancelled',
};

const setState = (item: SingleListItem, market: Market, state: MarketState) => {
  item.market_status = { ...item.market_status, [market]: state };
};

const merge = (item: SingleListItem, market: Market, data: object) => {
  item.market ??= { enabled: true, kream: null, poizon: null };
  item.market = { ...item.market, [market]: { ...item.market[market], ...data } };
};

const share = (item: SingleListItem, market: Market, found: Outcome) => {
  const { data, product_url, noShare, isUnsure } = found;
  if (isUnsure) return;
  const pick = singlePick(item, market);
  if (pick) putCache(pickKeyOf(market, pick), market, data as Record<string, unknown>);
  else if (!noShare)
    void putSingleCache(item.model_no, market, { ...data, ...(product_url && { product_url }) });
};

interface Settled {
  candidates: FoundCandidate[];
  status: string;
}

const handleResult = (run: Run, market: Market, found: Outcome, settled: Settled | null) => {
  const item = run.item();
  if (!item) return;
  setDiag(market, { model: run.model, result: found.ok ? 'ok' : found.error, steps: found.diag?.steps });
  if (found.ok) {
    const { data = {}, product_url, via_api, noShare, isUnsure } = found;
    const number = listingNumber(market, { ...data, product_url });
    const name = rememberName(market, number, found.listing);
    const more = {
      age_s: 0,
      ...(product_url && { product_url }),
      ...(via_api ? { via_api: true } : {}),
      ...(noShare && { noShare }),
      ...(noShare && !settled && !isUnsure && { match: true }),
    };
    item.market = {
      ...(item.market ?? { enabled: true, kream: null, poizon: null }),
      [market]: { ...data, ...name, ...more },
    };
    setState(item, market, 'ok');
    if (settled) {
      offerChoice(item, market, settled.candidates);
      item.market_pick = { ...item.market_pick, [market]: settled.status };
    } else withdrawChoice(item, market);
    share(item, market, { ...found, data: { ...data, ...name } });
  } else {
    setState(item, market, STATES[found.error ?? ''] ?? 'fail');
    if (found.error === 'ambiguous') {
      item.market = { ...item.market!, [market]: null };
      offerChoice(item, market, found.candidates ?? []);
    }
    if (found.reason) item.market_reason = found.reason;
  }
  // The portal has shown its login, whoever had the prices instead.
  const isLoggedOut = [found.error, found.via_api].includes('not_logged_in');
  if (isLoggedOut && market === 'poizon') links.noteResult('poizon', 'unlinked');
  show(item);
};

const readers: Record<Market, (run: Run, pick: string | null) => Promise<Outcome>> = {
  kream: (run, pick) => {
    const onEarly = (data: object, url: string) => {
      const item = run.item();
      if (!item) return;
      const known = Object.entries(data).filter(([, value]) => (value ?? null) !== null);
      merge(item, 'kream', { ...Object.fromEntries(known), product_url: url });
      show(item);
    };
    return kream(run.model, run.isStale, onEarly, { ...(pick && { pick }), urgent: true });
  },
  poizon: (run, pick) => {
    const onPartial = (data: object) => {
      const item = run.item();
      if (!item) return;
      merge(item, 'poizon', data);
      show(item);
    };
    return poizon(run.model, run.isStale, { pick, sizes: true, urgent: true, onPartial });
  },
};

const readMarket = async (run: Run, market: Market, pick: string | null): Promise<void> => {
  const read = (chosen: string | null) =>
    readers[market](run, chosen).catch((): Outcome => ({ error: 'fail' }));
  const first = await read(pick);
  const { candidates } = first;
  if (first.error === 'ambiguous' && candidates && !run.isStale()) {
    const found = await sharedPick(market, run.model, candidates);
    // Here is a user who knows better than a guess.
    const settled = found?.status === 'default' ? null : found;
    const again = settled && !run.isStale() ? await read(settled.value) : null;
    if (again?.ok) return handleResult(run, market, again, { candidates, status: settled!.status });
  }
  return handleResult(run, market, first, null);
};

/** Runs in the background; a newer run, another model or another product ends it. */
export const runMarket = async (id: string): Promise<void> => {
  const item = itemWith(id);
  if (!item?.model_no || !publicState().loggedIn) {
    marketGen++;
    return;
  }
  const run = newRun(item);
  const isOn = marketUse();
  item.market ??= { enabled: true, kream: null, poizon: null };
  setStates(item);
  const needs = { kream: !isWhole(item.market.kream), poizon: !hasPrices(item.market.poizon) };
  const wanted = MARKETS.filter(market => isOn[market] && needs[market]);
  for (const market of wanted) withdrawChoice(item, market);
  show(item);

  const reads: Promise<void>[] = [];
  for (const market of MARKETS.filter(name => isOn[name])) {
    const pick = singlePick(item, market);
    if (pick === '0') handleResult(run, market, { error: 'nomatch' }, null);
    else if (wanted.includes(market) && (market === 'kream' || links.isLinked('poizon')))
      reads.push(readMarket(run, market, pick));
  }
  await Promise.all(reads);
  if (!run.isStale() && !cfg.offline) singleExtras(item, links.isLinked('poizon'));
};

/** A market that the user compares with from now on has the prices of the product before him, too. */
export const readLeftOut = (): void => {
  const item = theItem();
  const isOn = marketUse();
  if (item && MARKETS.some(market => isOn[market] && item.market_status?.[market] === 'off'))
    void runMarket(item.id);
};
