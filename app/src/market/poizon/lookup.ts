/** What a model fetches on POIZON: its row in the portal's search and, on request, its sizes and trades. */

import type { Page } from '../../../../shell/types.ts';
import { change } from '../../../contract/change.ts';
import { normModelIn } from '../../../contract/model-number.ts';
import type { ListingName, PoizonData } from '../../../contract/page/product.ts';
import { sleep, uptime } from '../../core/clock.ts';
import { choiceOf, poizonKey } from '../choices.ts';
import { type Blocked, enqueue } from '../queue.ts';
import type { Diag } from '../records.ts';
import { apiCn, apiOk, apiOnly, apiSizesOf, SERVER_SRC, type SizesAnswer } from '../server-sizes.ts';
import { type Callers, keepResult, once, recentResult, alone as single } from '../shared-lookups.ts';
import { leastPrice } from '../size-entries.ts';
import { ensureWindow, slots } from '../slots.ts';
import { hearing, isFine } from './answers.ts';
import { readBidSizes } from './bid-sizes.ts';
import { figuresOf, priceIn } from './figures.ts';
import { BID } from './marks.ts';
import { isOfStyle, type ListedRow, type PoizonRows, readRows, type Taken, type Values } from './rows.ts';
import { type Failed, type LoggedOut, poizonFind, poizonSearchPage } from './search.ts';
import { bySize, readSkuRows } from './skus.ts';
import { keepTrades, keptTrades, readPoizonTrades } from './trades.ts';

export interface PoizonOptions {
  /** The SPU of the listing that the user has chosen. */
  pick?: string | null;
  /** Prices by size, from wherever they are known. */
  sizes?: boolean;
  /** Prices and sales by size, as the search lists them. */
  skus?: boolean;
  trades?: boolean;
  /** The model is a style without its colour: all colours are answered for a choice. */
  partial?: boolean;
  urgent?: boolean;
  /** Reads the portal, whatever was found lately. */
  fresh?: boolean;
  /** Joins no other lookup. */
  alone?: boolean;
  /** Gets the main figures before the slow readings by size. */
  onPartial?: ((data: PoizonData) => void) | null;
}

/** A listing that may be meant. */
export interface PoizonCandidate extends Omit<ListedRow, 'bidOk'> {
  model: string;
}

interface Read {
  ok: true;
  data: PoizonData;
  /** The user's choice led here, not the model number: no figures of the model for others. */
  noShare: boolean;
  /** Something is missing that may be there: it holds for this one look. */
  isUnsure?: true;
  listing?: ListingName;
  src?: typeof SERVER_SRC;
  diag: Diag;
  cached?: true;
}
/** The portal could not be read, for the reason `via_api`. */
type Served = ReturnType<typeof apiOnly> & { via_api: string; noShare?: undefined; cached?: undefined };
type Unread = Failed | LoggedOut | { error: 'nomatch' };
export type PoizonResult =
  | Read
  | Served
  | (Blocked & { diag?: Diag })
  | ((Unread | { error: 'stale' } | { error: 'ambiguous'; candidates: PoizonCandidate[] }) & { diag: Diag });

interface Wanted extends PoizonOptions {
  model: string;
  pick: string;
  /** The results of equal lookups are kept under it. */
  keptAs: string;
}

export const poizon = async (
  model: string,
  isStale: (() => boolean) | null = null,
  { onPartial, ...options }: PoizonOptions = {},
): Promise<PoizonResult> => {
  const pick = /^\d{1,20}$/.test(options.pick ?? '') ? options.pick! : '';
  const marks = [pick, options.sizes && 's', options.trades && 't', options.skus && 'k'];
  const keptAs = ['poizon', model, ...marks.filter(Boolean)].join(':');
  const known = options.fresh ? null : recentResult<Read>(keptAs);
  if (known) return known;

  const wanted = { ...options, model, pick, keptAs };
  const onEarly = (data: PoizonData) => onPartial?.(structuredClone(data));
  const caller = { isStale, onEarly, urgent: options.urgent };
  if (options.alone) return poizonCore(wanted, single(caller));
  const joined = options.partial ? `${keptAs}:partial` : keptAs;
  return once(joined, caller, callers => poizonCore(wanted, callers));
};

const poizonCore = (wanted: Wanted, callers: Callers<[PoizonData]>): Promise<PoizonResult> => {
  const { model, sizes, skus, trades } = wanted;
  // The server can answer while the lookup waits for its turn.
  const served = sizes || skus ? apiSizesOf(model) : Promise.resolve(null);
  const label = ['poizon', skus && 'sku', sizes && 'size', trades && 'tr'].filter(Boolean).join('+');
  const begin = () => {
    const page = ensureWindow('poizon');
    return hearing(page, BID.call, (heard, asked) =>
      lookUp({
        wanted,
        callers,
        served,
        page,
        diag: { steps: [] },
        key: poizonKey(model),
        hint: wanted.pick || choiceOf('poizon', model) || '',
        lacksPrices: () => heard.filter(isFine).length < asked(),
      }),
    );
  };
  return enqueue('poizon', begin, { urgent: callers.isUrgent, label });
};

// ---- finding the product --------------------------------------------------------------------------------

interface Job {
  wanted: Wanted;
  callers: Callers<[PoizonData]>;
  served: Promise<SizesAnswer>;
  page: Page;
  diag: Diag;
  /** What the portal is searched for. */
  key: string;
  /** The SPU of the listing that the user chose. */
  hint: string;
  /** The portal's page has asked for prices, and not got them all. */
  lacksPrices: () => boolean;
}

const lookUp = async (job: Job): Promise<PoizonResult> => {
  const { wanted, callers, page, diag, key, hint } = job;
  const search = await poizonSearchPage(page, diag);
  if (search.error) return without(job, search);
  if (callers.isStale()) return { error: 'stale', diag };
  const found = await poizonFind(page, key, hint, diag);
  if (found.error) return without(job, found);

  const { res } = found;
  const several = severalIn(res, wanted, key, hint);
  if (several) {
    diag.steps.push(`ambiguous:${several.length}`);
    const candidates = several.map(({ bidOk, ...row }) => ({ ...row, id: row.spu, model: wanted.model }));
    return { error: 'ambiguous', candidates, diag };
  }
  if (res.state !== 'ok') return without(job, { error: 'nomatch' });
  if (res.vals.every(value => value === null)) {
    diag.steps.push('columns:unknown');
    return without(job, { error: 'fail' });
  }
  return readProduct(job, res);
};

/** The listings among which the user has to choose, if he has to. */
const severalIn = (res: PoizonRows, { partial }: Wanted, key: string, hint: string): ListedRow[] | null => {
  if (res.state === 'many') return res.matches;
  // What he chose is not listed; that another listing has the same model number makes it no better.
  if (res.state === 'ok' && hint && !res.chosen) return res.rows.filter(({ spu }) => spu === res.spu);
  if (res.state !== 'other' || !partial) return null;
  const colours = res.rows.filter(row => isOfStyle(row, key));
  return colours.length > 1 ? colours.map(row => ({ ...row, full: normModelIn(row.full) })) : null;
};

/** What can be answered without the portal: the server's prices by size, if it has them. */
const without = async (job: Job, failed: Blocked | Unread): Promise<PoizonResult> => {
  const { served, hint, diag } = job;
  if (failed.error === 'blocked') return { ...failed, diag };
  const answer = await served;
  const usable = apiOk(answer, hint);
  diag.steps.push(`api:${usable ? 'ok' : 'none'}`);
  return usable ? { ...apiOnly(answer, diag), via_api: failed.error } : { ...failed, diag };
};

// ---- reading it -----------------------------------------------------------------------------------------

const nameIn = ({ rows, spu }: PoizonRows & Taken): { listing?: ListingName } => {
  const row = rows.find(one => one.spu === spu);
  if (!row) return {};
  const { brand, name, thumb, full: model } = row;
  return { listing: { brand, name, thumb, model } };
};

const readProduct = async (job: Job, row: PoizonRows & Taken): Promise<PoizonResult> => {
  const { wanted, callers, diag, hint } = job;
  const { spu, bidOk, chosen } = row;
  const product = spu || hint;
  const hasBidPage = Boolean(wanted.sizes && spu && bidOk);
  const isSlow = wanted.skus || hasBidPage;
  const vals = bidOk && !isSlow ? await untilPriced(job, row.vals, LATE_PRICE_MS) : row.vals;
  slots.poizon.lastModel = wanted.model;

  const data = figuresOf({ ...row, vals });
  if (isSlow) {
    callers.early({ ...data });
    if (!callers.isStale()) await addSkus(job, product, data, bidOk);
  }
  if (wanted.trades && !callers.isStale()) await addTrades(job, product, data);
  const src = await addServed(job, product, data);
  if (hasBidPage && !data.cn_sizes && !callers.isStale()) await addBidSizes(job, spu, data);

  // Where the row shows no price, it is that of the cheapest size.
  if (bidOk) data.cn_price ??= leastPrice(data.cn_sizes);
  if (data.cn_price === null && bidOk && job.lacksPrices()) data.unpriced = true;
  const isUnsure = data.unpriced && { isUnsure: true as const };
  const noShare = chosen || isUnsure !== undefined;
  const result: Read = { ok: true, data, noShare, ...isUnsure, ...nameIn(row), ...src, diag };
  if (!callers.wentStale && !isUnsure) keepResult(wanted.keptAs, result);
  return result;
};

const PRICE_POLL_MS = 300;
const LATE_PRICE_MS = 4000;
const LAST_PRICE_MS = 1500;
const ROWS_MS = 3000;

/** The portal fills in some prices later than the rest of the row. */
const untilPriced = async ({ page, key, hint, diag }: Job, vals: Values, ms: number): Promise<Values> => {
  if (priceIn(vals) !== null) return vals;
  const start = uptime();
  let latest = vals;
  for (;;) {
    const read = await readRows(page, key, hint, ROWS_MS);
    if (read?.state === 'ok') latest = read.vals;
    if (priceIn(latest) !== null || uptime() - start >= ms) break;
    await sleep(PRICE_POLL_MS);
  }
  diag.steps.push(`${priceIn(latest) === null ? 'noprice' : 'late'}:${uptime() - start}ms`);
  return latest;
};

const addSkus = async (job: Job, product: string, data: PoizonData, bidOk: boolean) => {
  const { page, key, diag } = job;
  const rows = await readSkuRows(page, key, product, diag);
  if (rows) {
    const { sizes, size_sales } = bySize(rows);
    change(data, { cn_sizes: sizes, size_sales });
  }
  if (data.cn_price === null && bidOk) await addPrice(job, data, 0);
};

const addPrice = async (job: Job, data: PoizonData, ms: number) => {
  data.cn_price = priceIn(await untilPriced(job, [null, null, null, null], ms));
};

const addTrades = async ({ page, key, diag }: Job, product: string, data: PoizonData) => {
  const id = product || key;
  const kept = keptTrades(id);
  if (kept) {
    data.trades = kept;
    return;
  }
  const read = await readPoizonTrades(page, key, product, diag);
  if ('rows' in read) data.trades = keepTrades(id, read.rows);
};

/** The server's prices by size go before those of the portal. */
const addServed = async (
  { served, diag }: Job,
  product: string,
  data: PoizonData,
): Promise<{ src?: typeof SERVER_SRC }> => {
  const answer = await served;
  if (apiOk(answer, product)) {
    data.cn_sizes = apiCn(answer);
    return { src: SERVER_SRC };
  }
  if (answer?.ok) diag.steps.push('api:other');
  return {};
};

const addBidSizes = async (job: Job, spu: string, data: PoizonData) => {
  const { wanted, callers, page, key, diag } = job;
  if (data.cn_price === null) await addPrice(job, data, wanted.trades ? 0 : LAST_PRICE_MS);
  callers.early({ ...data });
  const read = await readBidSizes(page, spu, diag, key, true);
  if ('sizes' in read && read.sizes?.length) data.cn_sizes = read.sizes;
};
