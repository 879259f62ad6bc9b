/** Reads what KREAM shows of an ask and of its market: the ask's own page, and the page of its product. */
import { change } from '../../../contract/change.ts';
import { sleep } from '../../core/clock.ts';
import { amongScripts, withKit } from '../../core/page-script.ts';
import { firstAt, valueAt } from '../../core/value-at.ts';
import { kreamMarket } from '../../market/index.ts';
import { ASK, PLACES, pathOf } from '../marks/ask-page.ts';
import { APP } from '../marks/every-page.ts';
import { guard, load, type WorkWindow, waitFor } from '../work-window.ts';
import { ownOffers } from './own-offers.ts';
import { isBack, noteHalt } from './rest.ts';
import { type MarketAsk, normSize, type Row } from './rows.ts';

/** An empty error: the page didn't tell in time. Any other one stops whoever reads on. */
export type Read = { ok: true } | { error: string };
const UNTOLD: Read = { error: '' };

const SHOWN_MS = 8000;
const GAP_MS = 300;
export const BETWEEN_MS = 1500;

/** Why the page can't be used, for the user; empty when it can. */
export const open = async (win: WorkWindow, path: string): Promise<string> => {
  await load(win, path);
  const halt = await guard(win);
  if (halt) return noteHalt('kream', halt);
  return '';
};

// ---- the ask's own page ---------------------------------------------------------------------------------

const askIn = (id: string, { root, state }: typeof APP, places: typeof PLACES, marks: typeof ASK) => {
  const [visit] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  if ([404, 410].includes(visit?.responseStatus ?? 0)) return 'gone' as const;
  const store = valueAt(document.querySelector(root), state);
  const ask = places
    .map(place => valueAt(store, place))
    .find(found => String(firstAt(found, marks.id)) === id);
  if (!ask) return;
  const text = (paths: string[]) => String(firstAt(ask, paths) ?? '').trim();
  const won = (paths: string[]) => Math.round(Math.abs(Number(firstAt(ask, paths)))) || null;
  const thumb = text(marks.thumb);
  return {
    pid: text(marks.product),
    size: text(marks.size),
    price: won(marks.price),
    name: text(marks.name),
    model: text(marks.model),
    brand: text(marks.brand),
    category: text(marks.category).replace(/[^A-Za-z_]/g, ''),
    thumb: thumb.startsWith('https:') ? thumb : '',
    payout: won(marks.payout),
    fee: won(marks.fee),
    tiers: firstAt(ask, marks.market)
      ? { normal: won(marks.normal), fast: won(marks.fast), f95: won(marks.f95), bid: won(marks.bid) }
      : null,
    abroad: won(marks.abroad),
  };
};

const ownOthers = (row: Row) => ownOffers(row).filter(({ id, price }) => id !== row.id && price);

/** `lowest`: what the page says of normal asks, if it tells of the market. `abroad`: the same of offers from there. */
export const readDetail = async (
  win: WorkWindow,
  row: Row,
): Promise<Read & { lowest?: number | null; abroad?: number | null }> => {
  const halt = await open(win, pathOf(row.id));
  if (halt) return { error: halt };
  const script = withKit({ valueAt, firstAt }, amongScripts(askIn, row.id, APP, PLACES, ASK));
  const ask = await waitFor(win, script, SHOWN_MS, { gap: 100 });
  if (!ask || ask === 'gone') return UNTOLD;
  isBack('kream');
  const { tiers, payout, fee } = ask;
  const kept = (name: 'pid' | 'size' | 'name' | 'model' | 'brand' | 'category' | 'thumb') =>
    ask[name] || row[name];
  row.price = ask.price ?? row.price;
  change(row, { pid: kept('pid'), size: kept('size'), name: kept('name'), model: kept('model') });
  change(row, { brand: kept('brand'), category: kept('category'), thumb: kept('thumb'), payout, fee });
  if (!tiers) return { ok: true };
  // Where another ask of the user's is the lowest, nobody knows what the others want.
  const isOwn = tiers.normal !== row.price && ownOthers(row).some(({ price }) => price === tiers.normal);
  Object.assign(row, tiers, isOwn && { normal: null });
  return { ok: true, lowest: tiers.normal, abroad: ask.abroad };
};

// ---- the product's page ---------------------------------------------------------------------------------

export const MOST_ASKS = 20;
const MOST_SALES = 5;

export interface SizeMarket {
  asks: MarketAsk[];
  bid: number | null;
  sales: { size: string; price: number; when: string; fast: boolean }[];
}

/** What the product's page lists of the row's size. */
export const readLists = async (win: WorkWindow, row: Row): Promise<SizeMarket | { error: string }> => {
  const halt = await open(win, `/products/${row.pid}?${new URLSearchParams({ size: row.size })}`);
  if (halt) return { error: halt };
  const page = await waitFor(win, kreamMarket(row.pid), SHOWN_MS, { gap: GAP_MS });
  if (!page) return { error: '' };
  isBack('kream');
  const sizes = new Set([row.size, row.sizeShow].filter(Boolean).map(normSize));
  const isIts = ({ size }: { size: string }) => sizes.has(normSize(size));
  const bids = page.bids.filter(isIts).map(({ price }) => price);
  return {
    asks: page.offers.filter(isIts),
    bid: bids.length ? Math.max(...bids) : null,
    sales: page.trades
      .filter(isIts)
      .slice(0, MOST_SALES)
      .map(({ size, price, date, fast }) => ({ size, price, when: date.slice(0, 25), fast })),
  };
};

/** One piece less at each of these prices. */
const without = (asks: MarketAsk[], prices: (number | null)[]): MarketAsk[] => {
  const left = asks.map(ask => ({ ...ask }));
  for (const price of prices) {
    const found = left.find(ask => ask.price === price && ask.qty > 0);
    if (found) found.qty--;
  }
  return left.filter(({ qty }) => qty > 0);
};

const countAt = (asks: MarketAsk[], price: number | null) =>
  asks.filter(ask => ask.price === price).reduce((sum, { qty }) => sum + qty, 0);

/**
 * Where goods of another kind have the same price, each piece may be one of them. Only where a normal ask is known to
 * stand one is left.
 */
const withoutOthers = (asks: MarketAsk[], prices: (number | null)[], known: (number | null)[]) => {
  const left = new Set(known);
  return asks.flatMap(ask => {
    if (!prices.includes(ask.price)) return ask;
    return left.delete(ask.price) ? { ...ask, qty: 1 } : [];
  });
};

/**
 * The market of a personal ask as it is now: asks that sellers send themselves, and nothing else. The product's page
 * lists only the cheapest of all sizes, and some goods of second quality or from abroad look there like normal ones.
 */
export const readMarket = async (win: WorkWindow, row: Row): Promise<Read> => {
  const lists = await readLists(win, row);
  if ('error' in lists) return lists;
  const asks = without(
    lists.asks.filter(({ fast }) => !fast),
    ownOthers(row).map(({ price }) => price),
  );
  if (lists.sales.length) row.sales = lists.sales;
  if (lists.bid !== null) row.bid = lists.bid;
  const lowestOf = (asks: MarketAsk[]) => Math.min(...asks.map(({ price }) => price));
  const isAlone = countAt(asks, row.price) <= 1;
  if (asks.length && row.price && lowestOf(asks) >= row.price && isAlone) {
    change(row, { asks: asks.slice(0, MOST_ASKS), normal: lowestOf(asks) });
    return { ok: true };
  }
  await sleep(BETWEEN_MS);
  const detail = await readDetail(win, row);
  if ('error' in detail) return detail;
  const { lowest, abroad } = detail;
  const normal = withoutOthers(asks, [row.f95, abroad ?? null], [row.price, row.normal]);
  row.asks = lowest ? normal.filter(({ price }) => price >= lowest).slice(0, MOST_ASKS) : [];
  if (row.asks.length) row.normal = lowestOf(row.asks);
  else if (!lowest) row.normal = null;
  return lowest === undefined ? UNTOLD : { ok: true };
};
