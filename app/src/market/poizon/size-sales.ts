/** When and for how much each size was sold last, read from the drawer with a product's trades. */

import type { Page } from '../../../../shell/types.ts';
import type { PoizonSizeSale, PoizonTrade } from '../../../contract/page/product.ts';
import { sleep, uptime } from '../../core/clock.ts';
import { evalIn, inPage, waitFor } from '../../core/page-script.ts';
import type { Diag } from '../records.ts';
import { NEVER } from './controls.ts';
import { DRAWER } from './marks.ts';
import { POIZON_TR_SIG, readTrades, routeOf, tradesChangedFrom } from './trade-rows.ts';

export interface SizeOptions {
  /** Sizes to read first. */
  prefer?: readonly string[];
  maxSizes?: number;
  /** From one size to the next. */
  paceMs?: number;
  /** Nobody wants to know any more. */
  isStale?: () => boolean;
  /** Hears after each size what is known so far. */
  onPart?: (sales: PoizonSizeSale[]) => void;
}

// ---- the list of sizes ----------------------------------------------------------------------------------

const LIST_MS = 2000;
const LIST_POLL_MS = 120;

const sizesShown = (sizes: string) => {
  const items = [...document.querySelectorAll<HTMLElement>(sizes)].filter(item => item.checkVisibility());
  return items.length ? items.map(({ innerText }) => innerText.trim()) : null;
};
const POIZON_SKU_ITEMS = inPage(sizesShown, DRAWER.size);

/** Some lists open on the press of the mouse, others on the click. */
const openSizes = (openers: string) => {
  const opener = [...document.querySelectorAll<HTMLElement>(openers)].find(element =>
    element.checkVisibility(),
  );
  opener?.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
  opener?.click();
  return opener ? 'clicked' : 'none';
};
const POIZON_SKU_OPEN2 = inPage(openSizes, `${DRAWER.panel} :is(${DRAWER.sizes})`);

const clickSize = (sizes: string, index: number) => {
  const item = [...document.querySelectorAll<HTMLElement>(sizes)].filter(item => item.checkVisibility())[
    index
  ];
  item?.click();
  return item ? 'clicked' : 'none';
};
const poizonSkuClick = (index: number) => inPage(clickSize, DRAWER.size, index);

/** What the list of sizes offers; it is opened for that if need be. */
const skuListOpen = async (page: Page): Promise<string[]> => {
  const items = await evalIn(page, POIZON_SKU_ITEMS, LIST_MS);
  if (items) return items;
  if ((await evalIn(page, POIZON_SKU_OPEN2, LIST_MS)) !== 'clicked') return [];
  return (await waitFor(page, POIZON_SKU_ITEMS, LIST_MS, LIST_POLL_MS)) ?? [];
};

const KOREAN = /\bKR\s*([\d.]+)(?:\s*\(\s*(EU\s*[\d.⅓⅔½ ]+?)\s*\))?\s*$/i;

/** `블랙 KR 270 (EU 42.5)` is called `270(EU 42.5)`. */
export const skuLabel = (item: string): string => {
  const [, size, european] = KOREAN.exec(item) ?? [];
  if (size) return european ? `${size}(${european.replace(/\s+/g, ' ')})` : size;
  return item.trim().split(/\s+/).at(-1) ?? '';
};

const bare = (label: string) => label.replace(/\s*\(.*\)/, '');

// ---- one size after the other ---------------------------------------------------------------------------

const SIZES = 99;
const PACE_MS = 600;
const PACE_MOST_MS = 5000;
const ALL = /^(?:ALL|전체)$/i;
const CHANGE_MS = 2500;
const REDRAW_MS = 80;

const isSame = (one: PoizonTrade, other: PoizonTrade) =>
  one.price === other.price && one.time === other.time && one.detail === other.detail;

const wordsOf = (detail: string) => detail.split(/[\s,()/]+/);

/** The trade says itself that it was of another size in the list. */
const isOfAnother = ({ detail }: PoizonTrade, size: string, items: string[]) => {
  const words = wordsOf(detail);
  return !words.includes(bare(size)) && items.some(item => words.includes(bare(skuLabel(item))));
};

/** Presses a size in the open list and gives its latest trade, null when it has none; nothing when it can't be told. */
const lastOf = async (
  page: Page,
  index: number,
  isBusy: () => boolean,
  isOld: (trade: PoizonTrade) => boolean,
) => {
  const before = (await evalIn(page, POIZON_TR_SIG, LIST_MS)) ?? '';
  if ((await evalIn(page, poizonSkuClick(index), LIST_MS)) !== 'clicked') return;
  const changed = await waitFor(page, tradesChangedFrom(before), CHANGE_MS, LIST_POLL_MS);
  await sleep(REDRAW_MS);
  const [trade] = await readTrades(page);
  if (isBusy()) return;
  return trade && (changed || !isOld(trade)) ? trade : null;
};

export const readPoizonSizeLast = async (
  page: Page,
  limitMs: number,
  diag: Diag,
  isBusy: () => boolean,
  { prefer = [], maxSizes = SIZES, paceMs, isStale, onPart }: SizeOptions = {},
): Promise<PoizonSizeSale[]> => {
  const started = uptime();
  const most = Number.isFinite(maxSizes) && maxSizes > 0 ? maxSizes : SIZES;
  const pace = Math.min(Math.max(paceMs || PACE_MS, 0), PACE_MOST_MS);
  const items = await skuListOpen(page);
  const isPreferred = (item: string) => prefer.includes(bare(skuLabel(item)));
  const ordered = [...items.filter(isPreferred), ...items.filter(item => !isPreferred(item))];

  const sales: PoizonSizeSale[] = [];
  let previous: PoizonTrade | null = null;
  for (const item of ordered) {
    if (uptime() - started > limitMs || sales.length >= most || isStale?.()) break;
    if (sales.length) await sleep(pace);
    const size = skuLabel(item);
    // Another list than that of the sizes may have opened.
    if (!size || ALL.test(size) || NEVER.test(item) || sales.some(sale => sale.size === size)) continue;
    const open = await skuListOpen(page);
    if (!open.length) break;
    const shown = await lastOf(
      page,
      open.indexOf(item),
      isBusy,
      trade => previous !== null && isSame(trade, previous),
    );
    if (shown === undefined) continue;
    const trade: PoizonTrade | null = shown && !isOfAnother(shown, size, items) ? shown : null;
    previous = trade ?? previous;
    sales.push(
      trade
        ? { size, price: trade.price, time: trade.time, market: trade.market, route: routeOf(trade.detail) }
        : { size, price: null, time: '', market: '' },
    );
    try {
      onPart?.([...sales]);
    } catch (error) {
      console.error('part of the last sales by size:', error);
    }
  }
  diag.steps.push(`tr:sizes:${sales.length}/${items.length}:${uptime() - started}ms`);
  return sales;
};
