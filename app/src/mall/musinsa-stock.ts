/** How many there are of each size of a Musinsa product, and the product's basic facts. */

import type { Page } from '../../../shell/types.ts';
import { change } from '../../contract/change.ts';
import type { OptionRow, StockRow } from '../../contract/page/product.ts';
import { uptime } from '../core/clock.ts';
import { evalIn, inPage, type Script, withKit } from '../core/page-script.ts';
import { API_KIT, askMall, type Loose, textOf, whole } from './mall-api.ts';
import { PROBING_KIT, type Probed, type Prober, probeAll } from './musinsa/probing.ts';
import { type Failure, FETCH_FAILED, NOT_READ } from './records.ts';
import { hostIsMusinsa, MUSINSA } from './sites/musinsa.ts';

export { toServer } from './server-stock.ts';

/** No more than so many of a size are asked for. */
export const PROBE_CAP = 9999;
/**
 * What readStock asks for when its caller names no number. The script in the page has a lower
 * default of its own, 8, for a value that is no whole number or is negative.
 */
const MAX_PROBE_SIZES = 40;

export interface ProbeOptions {
  cap?: number;
  /** So many sizes at most. */
  maxProbe?: number;
  /** Only these sizes. */
  probe?: string[];
  /**
   * Asks for each size whose quantity is unknown and makes the list in probe irrelevant; maxProbe
   * still limits how many.
   */
  probeAll?: boolean;
  probeGapMs?: number;
  /**
   * Between 1 and 4. More than 4 is cut to 4, and an unusable value becomes 4 as well.
   */
  parallel?: number;
  /**
   * Set by readStock itself, which overwrites what a caller gives here.
   */
  base?: string;
}

/**
 * An empty list of sizes is a valid answer, for a product without options. The field optRows is
 * there only when merging by size has lost rows.
 */
export interface MusinsaStock {
  ok: true;
  sizes: StockRow[];
  optRows?: OptionRow[];
  /**
   * The longest that a single answer of the mall took, not the sum.
   */
  slowMs: number;
  debug: string[];
}
type StockFailure = Failure & { debug: string[] };

/** A test may put another server in the mall's place. */
let testBase = '';
export const setBase = (url: unknown) => {
  testBase = typeof url === 'string' ? url.replace(/\/+$/, '') : '';
};

/**
 * Also narrows the type, so that callers may use the view without another check for null.
 */
const mayUse = (view: Page | null): view is Page =>
  Boolean(view?.alive && (hostIsMusinsa(view.url) || (testBase && view.url.startsWith(testBase))));

// ---- in the page ----------------------------------------------------------------------------------------

const goodsBase = (goodsNo: string, base: string, goods: string) =>
  (base ? `${base}/api2/goods/` : goods) + goodsNo;

/**
 * Takes the last part that looks like a size, wherever it stands: both BLACK^M and M^BLACK give M.
 * If no part does, the last one is taken, so BLACK^WIDE gives WIDE. The mall's managed code comes
 * before the option names, and the result has at most 12 characters.
 */
const sizeOf = (item: Loose): string => {
  const names = (item.optionValues ?? []).map(({ name }: Loose) => name);
  const code = textOf(item.managedCode, 200).trim() || names.join('^');
  const parts = code
    .split('^')
    .map((part: string) => part.trim())
    .filter(Boolean);
  const isSize = (part: string) =>
    /^(\d{2,3}(\.\d)?|[2-5]?X{0,3}[SML]|XXS|XS|XL|XXL|XXXL|F|FREE|ONE ?SIZE|OS|\d{1,2}(\.\d)?)$/i.test(part);
  return (parts.findLast(isSize) ?? parts.at(-1) ?? '').slice(0, 12);
};

/**
 * In qty, null means that the mall did not tell an amount, which is not the same as 0. The numbers
 * in fcs may still hold undefined; rowOf sorts that out.
 */
interface Held {
  out: boolean;
  qty: number | null;
  fcs: number[];
}

/** What the mall tells of its stores, by the option's number. */
const inventoryOf = (answer: Loose): Map<number, Held> | null => {
  const { meta, data } = answer ?? {};
  // Null says that the inventory could not be read, while an empty map says that it was read and
  // names nothing. An answer without meta.result is accepted.
  if (!Array.isArray(data) || (meta?.result !== undefined && meta.result !== 'SUCCESS')) return null;
  const entries = data.filter(({ productVariantId }) => productVariantId);
  return new Map(
    entries.map(entry => {
      // A redirected entry is supplied through its related option. Its own quantity is therefore
      // ignored, and only the related option can say that it is sold out.
      const related = entry.relatedOption;
      // Number.isFinite does not convert, so a quantity sent as the text "5" counts as unknown.
      // Fractions are cut, 3.7 to 3, and a negative number becomes null in the next line.
      const left = Number.isFinite(entry.remainQuantity) ? Math.floor(entry.remainQuantity) : null;
      const qty = !entry.isRedirect && left !== null && left >= 0 ? left : null;
      const out = entry.isRedirect ? related?.outOfStock === true : entry.outOfStock === true || qty === 0;
      return [
        entry.productVariantId,
        { out, qty, fcs: [entry.fulfillmentCenterId, related?.fulfillmentCenterId] },
      ];
    }),
  );
};

/**
 * Brings one option and its inventory together into the row that the probing may fill in later.
 */
const rowOf = (item: Loose, held: Held | undefined): Probed => {
  const isCentre = (centre: unknown) => Number.isInteger(centre) && (centre as number) >= 0;
  // The 1 at the end makes sure that there is at least one centre. With 5 from the inventory and 5
  // again from the option, the row gets 5 and 1.
  const centres = [...(held?.fcs ?? []), item.fulfillmentCenterId, 1].filter(isCentre);
  const stock = (): Pick<Probed, 'qty' | 'source'> => {
    // The order of these checks is the order of their weight: an option switched off is at 0
    // whatever the inventory says, and the inventory goes before the option's own mark.
    if (item.activated === false) return { qty: 0, source: 'inactive' };
    if (held) {
      // An entry marked as sold out counts as 0, even if its quantity is not known.
      const qty = held.out ? 0 : held.qty;
      return { qty, source: qty === null ? 'unknown' : 'inventory' };
    }
    // The list of options knows only whether something is sold out, never how many are left, so
    // the other case stays unknown.
    return item.outOfStock ? { qty: 0, source: 'options' } : { qty: null, source: 'unknown' };
  };
  const names = (item.optionValues ?? []).map(({ name }: Loose) => name).join(' / ');
  return {
    no: item.no,
    fcs: [...new Set<number>(centres)].slice(0, 3),
    size: sizeOf(item),
    ...stock(),
    cap: false,
    opt: (names || textOf(item.managedCode, 200).replaceAll('^', ' / ')).slice(0, 120),
    add: whole(item.price),
  };
};

/** One row for each size, whatever its colours. */
const mergeSizes = (rows: Probed[]) => {
  const merged = new Map<string, Pick<Probed, 'size' | 'qty' | 'cap' | 'source' | 'add'>>();
  for (const { size, qty, cap, source, add } of rows) {
    // Sizes that differ only in capitals are one size; the spelling of the first row is kept.
    const key = size.toUpperCase();
    const held = merged.get(key);
    if (!size) continue;
    if (!held) {
      merged.set(key, { size, qty, cap, source, add });
      continue;
    }
    // A sold-out colour adds nothing to the quantity, and its surcharge must not count either.
    if (qty === 0) continue;
    // Reads the old quantity, so it has to come before the branches that replace it. The surcharge
    // ends up as the lowest among colours that are not sold out: after a sold-out row, 3 pieces at
    // 2000 and 4 at 1000 give 7 pieces and 1000.
    held.add = held.qty === 0 ? add : Math.min(held.add, add);
    if (held.qty === 0) change(held, { qty, cap, source });
    else if (held.qty === null || qty === null) change(held, { qty: null, cap: false, source: 'unknown' });
    else change(held, { qty: held.qty + qty, cap: held.cap || cap });
  }
  return [...merged.values()].slice(0, 60).map(({ add, ...size }) => ({ ...size, ...(add > 0 && { add }) }));
};

/** Runs in the page. */
export const pageReadStock = async (
  goodsNo: string,
  options: ProbeOptions,
  goods: string,
): Promise<(Omit<MusinsaStock, 'sizes'> & { sizes: Omit<StockRow, 'avail'>[] }) | StockFailure> => {
  const debug: string[] = [];
  if (!/^\d{1,12}$/.test(goodsNo)) return { error: 'fetch_failed', debug };
  // Takes only whole numbers from the least one up. For the cap, 50 stays 50, while 1 or the text
  // "50" gives 9999.
  const atLeast = (value: unknown, least: number, otherwise: number) =>
    Number.isInteger(value) && (value as number) >= least ? (value as number) : otherwise;
  // One object shared by the questions here and by probeAll, which is why blocked is looked at
  // again once the probing is over.
  const prober: Prober = {
    base: goodsBase(goodsNo, options.base ?? '', goods),
    cap: atLeast(options.cap, 2, 9999),
    gapMs: atLeast(options.probeGapMs, 0, 30),
    parallel: Math.min(4, atLeast(options.parallel, 1, 4)),
    debug,
    slowMs: 0,
    blocked: null,
  };
  const ask = async (name: string, path: string, body?: object) => {
    const answer = await askMall(debug, name, prober.base + path, body);
    prober.slowMs = Math.max(prober.slowMs, answer.ms);
    return answer;
  };

  const { json, error, status } = await ask('options', '/options?goodsSaleType=SALE');
  if (error) return { error, ...(error === 'blocked' && { status }), debug };
  // Deleted options go first, so they take none of the 80 places.
  const items: Loose[] = (json?.data?.optionItems ?? [])
    .filter(({ isDeleted }: Loose) => !isDeleted)
    .slice(0, 80);
  // An answer without any option left is a success with no sizes, not a failure.
  if (!items.length)
    return { ok: true, sizes: [], slowMs: prober.slowMs, debug: [...debug, 'options:empty'] };

  const values = items.flatMap(({ optionValues }) => optionValues ?? []).map(({ no }) => no);
  const numbers = [...new Set(values)].filter(no => typeof no === 'number');
  // Without usable numbers there is nothing to ask, and the rows rest on the list of options
  // alone.
  const stores = numbers.length
    ? await ask('inventory', '/options/v2/prioritized-inventories', { optionValueNos: numbers })
    : null;
  // Only a block stops the reading here. After any other failure the inventory is null, and the
  // rows are built without it.
  if (stores?.error === 'blocked') return { error: 'blocked', status: stores.status, debug };
  const inventory = inventoryOf(stores?.json);
  if (!inventory) debug.push('inventory:unread');

  const rows = items.map(item => rowOf(item, inventory?.get(item.no)));
  const wanted = new Set((options.probe ?? []).map(size => String(size).trim().toUpperCase()));
  // Only rows with a size and an unknown quantity are worth a question. The names compare trimmed
  // and in capitals, so " m" asks for M.
  const unknown = rows.filter(
    ({ qty, size }) => qty === null && size && (options.probeAll || wanted.has(size.toUpperCase())),
  );
  // These are the same row objects as in rows, so what the probing fills in shows up in both lists
  // below. Merging has to wait for it.
  await probeAll(prober, unknown.slice(0, atLeast(options.maxProbe, 0, 8)));
  if (prober.blocked) return { error: 'blocked', status: prober.blocked, debug };

  const sizes = mergeSizes(rows);
  const named = rows.filter(({ size, opt }) => size && opt);
  // An unknown quantity counts as available; only a certain 0 does not.
  const optRows = named
    .slice(0, 200)
    .map(({ size, opt, qty, add }) => ({ size, opt, qty, avail: qty !== 0, ...(add > 0 && { add }) }));
  return {
    ok: true,
    sizes,
    ...(rows.length > sizes.length && optRows.length && { optRows }),
    slowMs: prober.slowMs,
    debug,
  };
};

/**
 * What is known of a product without asking for its options. The price is null when the mall sends
 * no number for the sale price and no usable lower one.
 */
export interface MusinsaBasic {
  ok: true;
  ms: number;
  name: string;
  brand_name: string;
  style_no_raw: string;
  sale_price: number | null;
  thumb: string;
  /** Sold only in the mall's shops. */
  offline_only: boolean;
}
type BasicFailure = Failure & { why?: string };

/** Runs in the page. */
export const pageReadBasic = async (
  goodsNo: string,
  base: string,
  api: { goods: string; pictures: string },
): Promise<MusinsaBasic | BasicFailure> => {
  if (!/^\d{1,12}$/.test(goodsNo)) return { error: 'fetch_failed' };
  // The steps go into a list that is thrown away, since this answer reports only why. Without an
  // answer from the network, the status is 0.
  const { json, status = 0, error, ms } = await askMall([], 'basic', goodsBase(goodsNo, base, api.goods));
  if (error === 'blocked') return { error, status, ms };
  if (status === 404 || status === 410) return { error: 'gone', status, ms };
  // Tells three failures apart: net when no answer came, json when a good status brought an
  // unreadable body, and otherwise the status, such as http500.
  if (error) return { error, ms, why: !status ? 'net' : status < 300 ? 'json' : `http${status}` };
  const goods = json?.data;
  // A product without prices is reported as gone although the mall answered; why keeps it distinct
  // from a 404.
  if (!goods?.goodsPrice) return { error: 'gone', ms, why: 'noprice' };

  const { salePrice, finalPrice } = goods.goodsPrice;
  // With a sale price of 59000, a final price of 47200 is taken, while 0 or 61000 leaves 59000.
  const isLower = finalPrice > 0 && finalPrice <= salePrice;
  const price = Math.round(isLower ? finalPrice : salePrice);
  const picture = textOf(goods.thumbnailImageUrl, 500) || textOf(goods.goodsImages?.[0]?.imageUrl, 500);
  // Completes the address of the picture: one starting with two slashes lacks only the scheme, one
  // starting with a single slash lacks the host too, and others stay as they are.
  const host = picture.startsWith('//') ? 'https:' : picture.startsWith('/') ? api.pictures : '';
  return {
    ok: true,
    ms,
    name: textOf(goods.goodsNm, 300),
    brand_name: textOf(goods.brandInfo?.brandName, 60),
    style_no_raw: textOf(goods.styleNo, 80),
    sale_price: typeof salePrice === 'number' || isLower ? price : null,
    thumb: (host + picture).slice(0, 500),
    offline_only: goods.isOfflineGoods === true,
  };
};

/**
 * Whatever the two page scripts call must be in here, because they run outside this module.
 */
const KIT = { ...API_KIT, ...PROBING_KIT, goodsBase, sizeOf, inventoryOf, rowOf, mergeSizes };

// ---- from here ------------------------------------------------------------------------------------------

const run = async <T>(view: Page, script: Script<T>, ms: number): Promise<T | 'timeout' | 'script-error'> => {
  const started = uptime();
  const answer = await evalIn(view, withKit(KIT, script), ms);
  if (typeof answer === 'object') return answer;
  return uptime() - started >= ms ? 'timeout' : 'script-error';
};

const STOCK_MS = 30_000;
/** What the questions for four sizes side by side may take. */
const PROBE_MS = 28 * 1500;
/**
 * Has to agree with the highest number that pageReadStock allows side by side, since the time
 * limit is worked out from it.
 */
const AT_ONCE = 4;

export const readStock = async (
  view: Page | null,
  goodsNo: string | number,
  given: ProbeOptions = {},
): Promise<MusinsaStock | StockFailure> => {
  if (!mayUse(view)) return { error: FETCH_FAILED, debug: ['view'] };
  // What the caller gives goes over the defaults, and the base goes over both.
  const options = { cap: PROBE_CAP, maxProbe: MAX_PROBE_SIZES, probe: [], ...given, base: testBase };
  // Rounds of probing, reckoned from the most sizes allowed and not from those found. With 40
  // sizes there are 10 rounds of 42 seconds, so the limit is 450 seconds; without probing it stays
  // at 30.
  const probes = options.probeAll || options.probe.length ? Math.ceil(options.maxProbe / AT_ONCE) : 0;
  const script = inPage(pageReadStock, String(goodsNo), options, MUSINSA.goods);
  const read = await run(view, script, STOCK_MS + probes * PROBE_MS);
  if (typeof read === 'string') return { error: read === 'timeout' ? FETCH_FAILED : NOT_READ, debug: [read] };
  if (!('ok' in read)) return read;
  // The page leaves avail out of its rows, and it is added here by the same rule as for optRows.
  return { ...read, sizes: read.sizes.map(size => ({ ...size, avail: size.qty !== 0 })) };
};

const BASIC_MS = 25_000;

export const readBasic = async (
  view: Page | null,
  goodsNo: string | number,
): Promise<MusinsaBasic | BasicFailure> => {
  if (!mayUse(view)) return { error: FETCH_FAILED, why: 'view' };
  const read = await run(view, inPage(pageReadBasic, String(goodsNo), testBase, MUSINSA), BASIC_MS);
  // Unlike in readStock, running out of time counts as not read here, and a mark of its own tells
  // it from a broken script.
  if (read === 'timeout') return { error: NOT_READ, timeout: true, why: read };
  return typeof read === 'string' ? { error: NOT_READ, why: read } : read;
};
