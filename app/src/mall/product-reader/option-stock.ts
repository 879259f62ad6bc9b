/** Stock per size from the options of a product page, as the mall's recipe tells how to read them. */

import type { Page } from '../../../../shell/types.ts';
import type { OptionRow, StockRow } from '../../../contract/page/product.ts';
import { sleep } from '../../core/clock.ts';
import { amongScripts, evalIn, withKit } from '../../core/page-script.ts';
import { finishPx, priceIn } from '../option-price.ts';
import { isOfSeveral, onTop, SOURCE_KIT } from '../page-reader/source.ts';
import { stockOf } from '../page-reader/spec.ts';
import type { DealOptions, RecipeHtmlStock, RecipeStock } from '../recipe.ts';
import type { RawStockRow } from '../records.ts';
import { MAX_SIZES, MOST_QTY, WITHOUT_LIMIT } from '../sizes.ts';
import { okG, patternOf, VAR_RE } from '../words.ts';
import {
  OPTION_KIT,
  type OptionPage,
  type OptionSpec,
  readDealOptions,
  readOptions,
  variablesOf,
} from './option-page.ts';
import { COUNTED, optionRowsOf, sizesFromRows } from './stock-rows.ts';

const SEEN = 'option';

const MOST_ROWS = 200;
const RUN_MS = 4000;
const SHOP_RUN_MS = 8000;
const POLL_MS = 750;
/** A mark that some pages put around notes in their option texts. */
const MARKER = /\s*◈.{0,40}?◈\s*/g;

export interface OptionStock {
  sizes: StockRow[];
  optRows: OptionRow[];
}

// ---- what the recipe says -------------------------------------------------------------------------------

const text = (value: unknown, most: number) =>
  typeof value === 'string' && value.length > 0 && value.length <= most ? value : null;
const named = (value: unknown, form: RegExp) =>
  typeof value === 'string' && form.test(value) ? value : null;
const ATTRIBUTE = /^[a-z][a-z0-9-]{0,60}$/;

export const htmlSpec = (stock: Pick<RecipeStock, 'html'> | null | undefined): RecipeHtmlStock | null => {
  const { html } = stock ?? {};
  if (!html || !text(html.re, 300) || !okG(html.qty)) return null;
  if (!Array.isArray(html.size) || html.size.length > 3 || !html.size.every(okG)) return null;
  return html.sold && !(okG(html.sold.g) && text(html.sold.re, 40)) ? null : html;
};

const both = <Names extends Record<string, string>>(names: Names | undefined, form: RegExp) =>
  names && Object.values(names).every(name => named(name, form)) ? names : null;

const specOf = (stock: RecipeStock): OptionSpec => ({
  sel: stock.sel,
  nameSel: text(stock.nameSel, 100),
  nameAttr: named(stock.nameAttr, ATTRIBUTE),
  attr: both(stock.attr, ATTRIBUTE),
  qty: both(stock.qty, VAR_RE),
  soldCls: named(stock.soldCls, /^[A-Za-z][\w-]{0,40}$/),
  html: stockOf(htmlSpec(stock) ?? undefined),
  skuData: stock.skuData === true,
  cafe24: stock.cafe24 === true,
  cafe24Api: stock.cafe24Api === true,
});

export const dealSpec = (value: unknown): DealOptions | string | null => {
  if (typeof value === 'string') return text(value, 100);
  const { sel, name, price, add } = (value ?? {}) as Partial<DealOptions>;
  if (!text(sel, 100)) return null;
  return {
    sel: sel!,
    ...(text(name, 100) && { name }),
    ...(text(price, 100) && { price }),
    ...(text(add?.base, 400) && text(add?.row, 400) && { add }),
  };
};

// ---- what the page says ---------------------------------------------------------------------------------

const whole = (count: number) => Math.min(MOST_QTY, Math.max(0, Math.round(count)));
const counted = (count: number) => {
  const qty = whole(count);
  return { qty, avail: qty > 0, source: COUNTED };
};
const seen = (avail: boolean) => ({ qty: avail ? null : 0, avail, source: SEEN });

/** An option may stand there several times, as a colour does with each of its sizes: it has a count if all have. */
const countsOf = (pairs: [string, number | null][]) => {
  const counts = new Map<string, number>();
  for (const [name, count] of pairs) {
    if (name && count !== null && count >= 0) counts.set(name, (counts.get(name) ?? 0) + count);
  }
  for (const [name, count] of pairs) if (count === null) counts.delete(name);
  return counts;
};

/** What stands behind the sizes is told where there is more than they say, such as another colour. */
const withOptions = (sizes: StockRow[], optRows: OptionRow[]): OptionStock => {
  const prices = optRows.map(({ px }) => px);
  return {
    sizes: finishPx(sizes, prices),
    optRows: optRows.length > sizes.length ? finishPx(optRows.slice(0, MOST_ROWS), prices) : [],
  };
};

/** A shop whose platform keeps the stock of each option in the page. */
const fromShop = ({ cafe, capi }: OptionPage, sizeRe: RegExp | null): OptionStock | null => {
  const atShop = countsOf(capi.map(([name, count]) => [String(name).trim(), count]));
  const sizes = new Map<string, StockRow>();
  const optRows: OptionRow[] = [];
  for (const { size: text, avail, qty, px } of cafe) {
    const size = (sizeRe?.exec(text)?.[1] ?? text).trim().slice(0, 12);
    if (!size) continue;
    const count = avail && qty === null ? (atShop.get(size) ?? null) : qty;
    const { source, ...stock } = avail && count !== null ? counted(count) : seen(avail);
    const price = Number.isFinite(px) && px! >= 0 && { px: px! };
    optRows.push({ size, opt: text.slice(0, 60), ...stock, ...price });
    if (!sizes.has(size)) sizes.set(size, { size, source, ...stock, ...price });
  }
  return sizes.size ? withOptions([...sizes.values()].slice(0, MAX_SIZES), optRows) : null;
};

type Option = OptionPage['opts'][number];

interface Judge {
  sizeRe: RegExp | null;
  qtyRe: RegExp | null;
  soldout: string | null;
  counts: Map<string, number>;
}

const sizeIn = ({ text, value }: Option, sizeRe: RegExp | null): string => {
  if (sizeRe) return text.length > 80 ? '' : (sizeRe.exec(text)?.[1] ?? '').trim().slice(0, 12);
  if (/^0*$/.test(value) || text.includes('선택') || text.length > 30) return '';
  return text
    .replace(/\s*[([][^()[\]]*[)\]]\s*$/, '')
    .trim()
    .slice(0, 12);
};

const stockIn = (option: Option, { qtyRe, soldout, counts }: Judge) => {
  const full = option.full.slice(0, 120);
  const isSold = option.sold || Boolean(soldout && full.includes(soldout));
  const left = isSold ? null : qtyRe?.exec(full);
  if (left) return counted(Number(left[1]) || 0);
  const count = counts.get(option.value);
  if (counts.size && (isSold || count !== undefined)) return counted(isSold ? 0 : count!);
  return seen(!isSold);
};

/** Where the page's data has no prices, what a size costs may still stand in its option's text. */
const priced = (rows: RawStockRow[], options: Option[], sizeRe: RegExp | null): RawStockRow[] => {
  if (rows.some(([, , price]) => Number.isFinite(price))) return rows;
  const prices = new Map(
    options.map(option => [sizeIn(option, sizeRe), priceIn(`${option.text} ${option.full}`)]),
  );
  const hasMore = [...prices.values()].some(({ add }) => add);
  const told = rows.map((row): RawStockRow => {
    const [size, left, , opt] = row;
    const { px = null, add = 0 } = (!isOfSeveral(rows, row) && prices.get(size)) || {};
    return [size, left, hasMore ? add : px, opt];
  });
  return hasMore ? onTop(told) : told;
};

const atLeast = <Row extends { qty: number | null }>(row: Row) =>
  row.qty === WITHOUT_LIMIT ? { ...row, cap: true as const } : row;

/** Rows from the page's source: size, count and option text. */
const fromRows = (page: OptionPage, sizeRe: RegExp | null, hasMany: boolean): OptionStock | null => {
  const found: RawStockRow[] = page.sku.length ? page.sku : page.rows;
  const own = found
    .filter(([size, code]) => size.length <= 30 && code !== null)
    .map(([size, code, price, opt]): RawStockRow => {
      const [name, option] = [size, opt ?? ''].map(text => text.replace(MARKER, ' ').trim());
      return [name!, code, price, option];
    });
  const rows = priced(own, page.opts, sizeRe);
  const sizes = sizesFromRows(rows);
  if (!sizes.length) return null;
  const optRows = optionRowsOf(rows);
  return hasMany ? { sizes: sizes.map(atLeast), optRows: optRows.map(atLeast) } : { sizes, optRows };
};

/** The options that the page lets its visitor choose from. */
const fromOptions = (options: Option[], judge: Judge, hasCounts: boolean): OptionStock => {
  const sizes = new Map<string, StockRow>();
  const optRows: OptionRow[] = [];
  for (const option of options) {
    if (option.value === '*' || option.value === '**') continue;
    const opt = option.text.slice(0, 60);
    let row: StockRow;
    if (hasCounts) {
      const size = (judge.sizeRe?.exec(option.text)?.[1] ?? option.text).trim().slice(0, 30);
      if (!size || option.qty === null || !Number.isFinite(option.qty)) continue;
      row = { size, ...counted(option.sold ? 0 : option.qty), ...priceIn(option.full) };
    } else {
      const size = sizeIn(option, judge.sizeRe);
      if (!size) continue;
      row = { size, ...stockIn(option, judge), ...priceIn(`${option.text} ${option.full}`) };
    }
    const { source: _, ...said } = row;
    optRows.push({ ...said, opt });
    if (!sizes.has(row.size)) sizes.set(row.size, row);
  }
  return withOptions([...sizes.values()], optRows);
};

/** Nothing when the page shows no options yet, or can't be asked. */
const readOptionStock = async (
  view: Page | null,
  stock: RecipeStock | null | undefined,
): Promise<OptionStock | null> => {
  if (!view?.alive || !stock || !text(stock.sel, 100)) return null;
  const spec = specOf(stock);
  const script = withKit(
    { ...SOURCE_KIT, ...OPTION_KIT, pageVariables: variablesOf(spec.qty) },
    amongScripts(readOptions, spec),
  );
  const page = await evalIn(view, script, spec.cafe24Api ? SHOP_RUN_MS : RUN_MS);
  if (!page || !Array.isArray(page.opts)) return null;
  const sizeRe = patternOf(stock.sizeRe, 100);
  const judge: Judge = {
    sizeRe,
    qtyRe: patternOf(stock.qtyRe, 60),
    soldout: text(stock.soldout, 60),
    counts: countsOf(page.qty),
  };
  return (
    fromShop(page, sizeRe) ??
    fromRows(page, sizeRe, Boolean(spec.html?.unlim)) ??
    fromOptions(page.opts, judge, spec.attr !== null)
  );
};

/** Pages draw their options when they like. */
export const pollOptionStock = async (
  view: Page,
  stock: RecipeStock,
  tries: number,
): Promise<OptionStock | null> => {
  for (let turn = 0; turn < tries && view.alive; turn++) {
    const found = await readOptionStock(view, stock);
    if (found?.sizes.length) return found;
    await sleep(POLL_MS);
  }
  return null;
};

export const dealOptions = async (view: Page, deal: DealOptions | string) =>
  (await evalIn(view, amongScripts(readDealOptions, deal))) ?? [];
