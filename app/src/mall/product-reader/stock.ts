/** Which sizes of a product there are, and how many: by the mall's own interface first, by its page last. */
import type { Page } from '../../../../shell/types.ts';
import { STOCK_API } from '../interfaces.ts';
import { isOther } from '../led-on.ts';
import {
  closeHidden,
  failureOf,
  fetchHtml,
  type HiddenPage,
  openHidden,
  refusalOf,
  visibleText,
} from '../page-access.ts';
import { rowsIn } from '../page-reader/source.ts';
import { stockOf } from '../page-reader/spec.ts';
import type { RecipeHtmlStock, RecipeStock } from '../recipe.ts';
import { BLOCKED, type Failure, FETCH_FAILED, MOVED, NOT_READ, type StockResult } from '../records.ts';
import { BLOCK_RE, patternOf } from '../words.ts';
import { isStillAt } from './in-view.ts';
import { htmlSpec, pollOptionStock } from './option-stock.ts';
import { optionRowsOf, sizesFromRows } from './stock-rows.ts';

/** Tries, 750 ms apart. */
const TRIES = 12;

/** From the page's source, without a view. */
const htmlStock = async (url: string, html: RecipeHtmlStock): Promise<StockResult> => {
  const source = await fetchHtml(null, url);
  const refusal = refusalOf(source);
  if (refusal) return { error: refusal };
  const { text } = source;
  if (!text) return { error: NOT_READ };
  if (!patternOf(html.re, 300, 'g') || (html.sold && !patternOf(html.sold.re, 40)))
    return { error: FETCH_FAILED };
  const rows = rowsIn(text, stockOf(html));
  const sizes = sizesFromRows(rows);
  if (!sizes.length) return { error: BLOCK_RE.test(text.slice(0, 3000)) ? BLOCKED : NOT_READ };
  const optRows = html.opt ? optionRowsOf(rows) : [];
  return { ok: true, sizes, ...(optRows.length && { optRows }) };
};

/** Nothing where the mall has no faster way than its page, or this way found nothing. */
export const fastStock = async (
  url: string,
  stock: RecipeStock | null | undefined,
): Promise<StockResult | null> => {
  const ask = stock?.api ? STOCK_API[stock.api] : undefined;
  if (ask) return ask(url);
  const html = stock?.fetch ? htmlSpec(stock) : null;
  return html && htmlStock(url, html);
};

const readPage = async (page: Page, stock: RecipeStock): Promise<StockResult> => {
  const found = await pollOptionStock(page, stock, TRIES);
  if (found) return { ok: true, sizes: found.sizes, ...(found.optRows.length && { optRows: found.optRows }) };
  return { error: BLOCK_RE.test(await visibleText(page)) ? BLOCKED : NOT_READ };
};

const readHidden = async (url: string, stock: RecipeStock): Promise<StockResult> => {
  let hidden: HiddenPage | null = null;
  try {
    hidden = await openHidden(url);
    const failure = failureOf(hidden, url);
    if (failure) return { error: failure };
    const read = await readPage(hidden.w, stock);
    return isOther(url, hidden.w.url) ? { error: MOVED } : read;
  } finally {
    closeHidden(hidden);
  }
};

const failed = (): Failure => ({ error: FETCH_FAILED });

/** `view` may show the product already; it is never loaded anew. */
export const readStockPage = async (
  view: Page | null,
  url: string,
  stock: RecipeStock | null | undefined,
): Promise<StockResult> => {
  const fast = await fastStock(url, stock).catch(failed);
  if (fast) return fast;
  if (!stock || typeof stock.sel !== 'string') return failed();
  if (view && (await isStillAt(view, url))) {
    const read = await readPage(view, stock).catch(failed);
    // The user may have gone on to another product meanwhile.
    if (await isStillAt(view, url)) return read;
  }
  return readHidden(url, stock).catch(failed);
};
