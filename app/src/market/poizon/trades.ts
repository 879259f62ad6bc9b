/** The latest trades of a product, from its drawer in the seller portal. */

import type { Page } from '../../../../shell/types.ts';
import type { PoizonSizeSale, PoizonTrade } from '../../../contract/page/product.ts';
import { sleep, uptime } from '../../core/clock.ts';
import { get, put } from '../../core/local-cache.ts';
import { evalIn, inPage, waitFor } from '../../core/page-script.ts';
import { cfg } from '../addresses.ts';
import { choiceOf, poizonKey } from '../choices.ts';
import { navigate } from '../pages.ts';
import { type Blocked, enqueue } from '../queue.ts';
import { type Diag, setDiag } from '../records.ts';
import { ensureWindow, kindOfWin, slots } from '../slots.ts';
import { hearing, isRefusal } from './answers.ts';
import { isFound, isSpu } from './bid-page.ts';
import { clickTextJs } from './controls.ts';
import { DRAWER } from './marks.ts';
import { pressInRow } from './rows.ts';
import { poizonFind, poizonSearchPage, searchAnew } from './search.ts';
import { readPoizonSizeLast, type SizeOptions } from './size-sales.ts';
import { POIZON_TR_SIG, POIZON_TRADES, readTrades, tradesChangedFrom } from './trade-rows.ts';

export interface TradeOptions extends SizeOptions {
  /** Also reads when each size was sold last. */
  perSize?: boolean;
  /** For all sizes together. */
  budgetMs?: number;
  /** Hears of the trades before the slow reading by size. */
  onRows?: (rows: PoizonTrade[]) => void;
}

export interface PoizonTrades {
  ok: true;
  /** The latest first. */
  rows: PoizonTrade[];
  last?: PoizonSizeSale[];
}

// ---- the drawer -----------------------------------------------------------------------------------------

const CLICK_MS = 3000;
const CLOSE_MS = 2000;
const SLIDE_MS = 200;
const DRAWER_MS = 5000;
const DRAWER_POLL_MS = 200;
const TRADES_MS = 6000;
const TRADES_POLL_MS = 250;
const BUDGET_MS = 60_000;

/** A closed drawer may still be there, without size or out of sight. */
const isOpen = (panel: string, wanted: boolean) =>
  wanted ===
  [...document.querySelectorAll(panel)].some(element => {
    const { left, width } = element.getBoundingClientRect();
    return width > 0 && left < innerWidth && element.checkVisibility();
  });
const POIZON_DRAWER = inPage(isOpen, DRAWER.panel, true);
const POIZON_NO_DRAWER = inPage(isOpen, DRAWER.panel, false);

const openDrawer = async (page: Page, key: string, spu: string, { steps }: Diag) => {
  for (const control of DRAWER.controls) {
    const answer = await pressInRow(page, key, spu, control);
    steps.push(`tr:open:${control.says[0]}:${answer}`);
    if (answer === 'clicked' && (await waitFor(page, POIZON_DRAWER, DRAWER_MS, DRAWER_POLL_MS))) return true;
  }
  return false;
};

/** Leaves no drawer behind that would show its trades to the next reading. */
const closeDrawer = async (page: Page) => {
  await page.press('Escape').catch(() => {});
  await sleep(SLIDE_MS);
  if (!(await evalIn(page, POIZON_DRAWER, CLOSE_MS))) return;
  await evalIn(page, clickTextJs(DRAWER.close, DRAWER.panel), CLOSE_MS);
  if (!(await waitFor(page, POIZON_NO_DRAWER, CLOSE_MS, DRAWER_POLL_MS))) await navigate(page, cfg.poizonUrl);
};

/** The trades in the open drawer. It may still hold those that it showed `before`, of another product. */
const tradesIn = async (page: Page, before: string) => {
  const isOld = before && !(await waitFor(page, tradesChangedFrom(before), TRADES_MS, TRADES_POLL_MS));
  if (isOld) return [];
  await waitFor(page, POIZON_TRADES, TRADES_MS, TRADES_POLL_MS);
  return readTrades(page);
};

/** Reads the trades of a product that the window's search lists. */
export const readPoizonTrades = (page: Page, key: string, spu: string, diag: Diag, options?: TradeOptions) =>
  hearing(page, DRAWER.call, heard => {
    const isBusy = () => heard.slice(-1).some(isRefusal);
    return readDrawer(page, key, spu, diag, isBusy, options);
  });

const readDrawer = async (
  page: Page,
  key: string,
  spu: string,
  diag: Diag,
  isBusy: () => boolean,
  { perSize, budgetMs = BUDGET_MS, onRows, ...options }: TradeOptions = {},
): Promise<PoizonTrades | { error: 'nodrawer' | 'fail' }> => {
  const slot = slots[kindOfWin(page) ?? 'poizon'];
  const product = spu || key;
  let before = await evalIn(page, POIZON_TR_SIG, CLICK_MS);
  if (before && slot.lastOpen === product) {
    // New trades could not be told from those that the closed drawer still holds.
    await searchAnew(page, key, spu, diag);
    before = '';
  }
  if (!(await openDrawer(page, key, spu, diag))) return { error: 'nodrawer' };
  slot.lastOpen = product;
  const started = uptime();
  const tab = await evalIn(page, clickTextJs(DRAWER.trades, DRAWER.panel), CLICK_MS);
  diag.steps.push(`tr:tab:${tab}`);
  const rows = await tradesIn(page, before ?? '');
  diag.steps.push(`tr:rows:${rows.length}:${uptime() - started}ms`);
  if (isBusy()) {
    await closeDrawer(page);
    return { error: 'fail' };
  }
  // Without a place for trades it is not the drawer that we know, and doesn't say that there are none.
  const isKnown = rows.length > 0 || tab === 'clicked';
  if (isKnown) onRows?.(rows);
  const limit = Number.isFinite(budgetMs) ? budgetMs : BUDGET_MS;
  const last =
    isKnown &&
    perSize &&
    (await readPoizonSizeLast(page, limit, diag, isBusy, options).catch(() => undefined));
  await closeDrawer(page);
  return isKnown ? { ok: true, rows, ...(last && { last }) } : { error: 'nodrawer' };
};

// ---- trades that were read lately -----------------------------------------------------------------------

const ROWS = 30;
const SIZES = 60;
const rowsKey = (id: string) => `p:${id}`;
const lastKey = (id: string) => `pl:${id}`;

/** By the product's SPU, or by what the search finds it by. */
export const keptTrades = (id: string) => get<PoizonTrade[]>('trades', rowsKey(id));

/** Gives back as many as are kept. */
export const keepTrades = (id: string, all: PoizonTrade[]) => {
  const rows = all.slice(0, ROWS);
  if (rows.length) put('trades', rowsKey(id), rows);
  return rows;
};

const readLately = (spu: string, perSize = false) => {
  const rows = isSpu(spu) && keptTrades(spu);
  const last = rows && perSize && get<PoizonSizeSale[]>('trades', lastKey(spu));
  if (!rows || (perSize && !last)) return null;
  return { ok: true as const, rows, ...(last && { last }), cached: true as const };
};

// ---- the lookup -----------------------------------------------------------------------------------------

export type PoizonTradesResult =
  | (PoizonTrades & { cached?: true; diag?: Diag })
  | (Blocked & { diag?: Diag })
  | { error: 'not_logged_in' | 'fail' | 'nomatch' | 'nodrawer'; diag?: Diag };

const find = async (page: Page, key: string, hint: string, diag: Diag) => {
  const search = await poizonSearchPage(page, diag);
  return search.error ? search : poizonFind(page, key, hint, diag);
};

/** A page or a search that failed is tried once more from the start. */
const findPatiently = async (page: Page, key: string, hint: string, diag: Diag) => {
  const found = await find(page, key, hint, diag);
  if (found.error !== 'fail') return found;
  diag.steps.push('retry');
  await navigate(page, cfg.poizonUrl);
  return find(page, key, hint, diag);
};

const lookUp = async (model: string, spu: string, options: TradeOptions): Promise<PoizonTradesResult> => {
  const page = ensureWindow('ptrade');
  const diag: Diag = { steps: [] };
  const key = poizonKey(model);
  const hint = isSpu(spu) ? spu : (choiceOf('poizon', model) ?? '');
  const found = await findPatiently(page, key, hint, diag);
  if (found.error) return { ...found, diag };
  if (found.res.state !== 'ok' || (hint && !isFound(found.res, hint))) return { error: 'nomatch' };
  const id = found.res.spu || hint;
  const read = await readPoizonTrades(page, key, id, diag, options);
  setDiag('poizon-trades', diag);
  if ('ok' in read) {
    keepTrades(id || key, read.rows);
    if (read.last?.length && !options.isStale?.())
      put('trades', lastKey(id || key), read.last.slice(0, SIZES));
  }
  return { ...read, diag };
};

/** The trades of a model; with its SPU they may still be known from the last minutes. */
export const poizonTrades = async (
  model: string,
  spu = '',
  options: TradeOptions = {},
): Promise<PoizonTradesResult> =>
  readLately(spu, options.perSize) ??
  enqueue('ptrade', () => lookUp(model, spu, options), { urgent: true, label: 'poizon-trades' });
