/** The latest trades of a KREAM product. */

import type { Page } from '../../../../shell/types.ts';
import type { KreamTrade } from '../../../contract/page/product.ts';
import { uptime } from '../../core/clock.ts';
import { get, put } from '../../core/local-cache.ts';
import { evalIn, inPage, waitFor } from '../../core/page-script.ts';
import { checkBlocked, navigate } from '../pages.ts';
import { type Blocked, enqueue } from '../queue.ts';
import { setDiag } from '../records.ts';
import { ensureWindow } from '../slots.ts';
import { PAGE_DATA, TRADES } from './marks.ts';
import { pageData } from './page-data.ts';
import { productAt } from './store.ts';
import { textsIn, tradesAmong } from './trade-rows.ts';

// ---- in the page ----------------------------------------------------------------------------------------

interface TradesRead {
  /** Where they stood: in the page's data or in its list; or that there are none. */
  from: 'data' | 'page' | 'none';
  rows: KreamTrade[];
}

/** Until the `last` look an empty list may still be filling. */
const recentTrades = (
  readData: typeof pageData,
  data: typeof PAGE_DATA,
  texts: typeof textsIn,
  tradesOf: typeof tradesAmong,
  marks: typeof TRADES,
  last: boolean,
): TradesRead | undefined => {
  const shown = document.body?.innerText ?? '';
  if (shown.length < 300) return;
  const { state, trades } = readData(data);
  if (trades.length) return { from: 'data', rows: trades };
  // Offers and bids stand in lists of the same kind behind it.
  const list = document.querySelector(marks.list);
  const rows = list ? tradesOf(texts(list), marks) : [];
  if (rows.length) return { from: 'page', rows };
  const none = state === 'ok' || shown.includes(marks.none);
  return last && none ? { from: 'none', rows } : undefined;
};

export const kreamTradesJs = (last: boolean) =>
  inPage(recentTrades, pageData, PAGE_DATA, textsIn, tradesAmong, TRADES, last);

// ---- kept for a while -----------------------------------------------------------------------------------

const KEPT = 20;

/** Empty when it is no product's address. */
const kTradeKey = (url: string) => {
  const number = productAt(url);
  return number && `k:${number}`;
};

export const keptTrades = (url: string) => get<KreamTrade[]>('trades', kTradeKey(url));
export const keepTrades = (url: string, rows: KreamTrade[]) => {
  const kept = rows.slice(0, KEPT);
  if (kept.length) put('trades', kTradeKey(url), kept);
  return kept;
};

// ---- the window for trades ------------------------------------------------------------------------------

const FRESH_MS = 300_000;
let opened = { number: '', at: 0 };

/** The product's page won't do for another read as it is. */
export const leavePage = () => {
  opened = { number: '', at: 0 };
};

/** Says what kept it from showing the product. With `again`, a page that was just opened is good enough. */
export const openProduct = async (
  page: Page,
  url: string,
  again = false,
): Promise<Blocked | { error: 'fail' } | null> => {
  const number = productAt(url);
  const shown = () => productAt(page.url) === number;
  if (again && shown() && opened.number === number && uptime() - opened.at < FRESH_MS) return null;
  leavePage();
  await navigate(page, url);
  const reason = await checkBlocked('ktrade', page);
  if (reason) return { error: 'blocked', reason };
  if (!shown()) return { error: 'fail' };
  opened = { number, at: uptime() };
  return null;
};

export type Trades = { ok: true; rows: KreamTrade[]; cached?: true } | { error: 'noread' | 'fail' } | Blocked;

const LABEL = 'kream-trades';

export const kreamTrades = async (url: string): Promise<Trades> => {
  if (!productAt(url)) return { error: 'noread' };
  const kept = keptTrades(url);
  if (kept) return { ok: true, rows: kept, cached: true };
  const read = async (): Promise<Trades> => {
    const page = ensureWindow('ktrade');
    const refused = await openProduct(page, url);
    if (refused) return refused;
    const found =
      (await waitFor(page, kreamTradesJs(false), 8000)) ?? (await evalIn(page, kreamTradesJs(true), 4000));
    if (!found) return { error: 'fail' };
    const { from, rows } = found;
    setDiag(LABEL, { from, n: rows.length });
    keepTrades(url, rows);
    return { ok: true, rows };
  };
  return enqueue('ktrade', read, { urgent: true, label: LABEL });
};
