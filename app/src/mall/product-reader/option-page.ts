/** Runs among a product page's own scripts: the size options as the page keeps them. Judged by `option-stock.ts`. */
import { rowsIn } from '../page-reader/source.ts';
import type { StockSpec } from '../page-reader/spec.ts';
import type { DealOptions } from '../recipe.ts';
import type { RawStockRow } from '../records.ts';

/** What the in-page reader goes by: the recipe's stock part, each field checked. */
export interface OptionSpec {
  sel: string;
  nameSel: string | null;
  nameAttr: string | null;
  attr: { size: string; qty: string } | null;
  qty: { ids: string; qty: string } | null;
  soldCls: string | null;
  html: StockSpec | null;
  skuData: boolean;
  cafe24: boolean;
  cafe24Api: boolean;
}

export interface OptionPage {
  opts: { value: string; text: string; full: string; qty: number | null; sold: boolean }[];
  /** Option and count, from the page's variables; some have none. */
  qty: [string, number | null][];
  /** As `rowsIn` gives them. */
  rows: RawStockRow[];
  cafe: { size: string; avail: boolean; qty: number | null; px: number | null }[];
  sku: [string, number][];
  /** Option and count, from the shop's interface. */
  capi: [string, number][];
}

// biome-ignore lint/suspicious/noExplicitAny: what a page keeps is judged where it is used
type Loose = any;

const optionElements = (spec: OptionSpec): OptionPage['opts'] => {
  const bare = (text: string | null | undefined) => (text ?? '').replace(/\s+/g, ' ').trim();
  return [...document.querySelectorAll<HTMLElement>(spec.sel)].map(element => {
    const named = spec.nameSel ? element.querySelector(spec.nameSel) : null;
    const inLabel = element.closest('label') ?? element;
    const full = bare(element.textContent) || bare(inLabel.textContent);
    const size = spec.attr ? element.getAttribute(spec.attr.size) : null;
    const text = size ?? (spec.nameAttr ? element.getAttribute(spec.nameAttr) : null) ?? named?.textContent;
    const count = spec.attr ? element.getAttribute(spec.attr.qty) : null;
    return {
      // An empty one says that this is no option.
      value: element.getAttribute('value') ?? (bare(text) || full),
      text: bare(text) || full,
      full,
      qty: count === null || count.trim() === '' ? null : Number(count),
      sold: Boolean(spec.soldCls && element.closest(`.${spec.soldCls}`)),
    };
  });
};

/** Written for each mall by `variablesOf`: what two variables of the page hold. */
declare const pageVariables: () => [ids: Loose, counts: Loose];

/** A variable of a page need be no property of its window, and many pages forbid to look one up by its name. */
export const variablesOf = (qty: OptionSpec['qty']): string => {
  const valueIn = (name: string) => `(typeof ${name}==='undefined'?null:${name})`;
  return qty ? `()=>[${valueIn(qty.ids)},${valueIn(qty.qty)}]` : '()=>[null,null]';
};

const pageCounts = (): OptionPage['qty'] => {
  const listIn = (value: Loose): Loose[] =>
    typeof value === 'string' ? value.split(',') : Array.isArray(value) ? value : [];
  const [ids, counts] = pageVariables().map(listIn);
  // `Number` would make nought of an empty entry. Some malls go on counting what is ordered beyond their stock.
  return ids!.map((id, at) => [String(id).trim(), Math.max(0, Number.parseFloat(counts![at]))]);
};

/** Shops on a certain platform describe their variants in attributes. */
const skuCounts = ({ skuData }: OptionSpec): OptionPage['sku'] => {
  if (!skuData) return [];
  const data = (name: string): Loose[] => {
    try {
      return [JSON.parse(document.querySelector(`[${name}]`)?.getAttribute(name) ?? '[]')].flat();
    } catch {
      return [];
    }
  };
  const sizes = new Map<string, string>();
  for (const { type, allowedValues = [] } of data('data-product-options')) {
    if (type !== 'SIZE') continue;
    const values: Loose[] = Array.isArray(allowedValues) ? allowedValues : Object.values(allowedValues);
    for (const value of values) sizes.set(String(value.id), String(value.value ?? value.label));
  }
  return data('data-sku-data')
    .slice(0, 200)
    .flatMap(({ selectedOptions = [], quantity }) => {
      const size = [selectedOptions]
        .flat()
        .map(id => sizes.get(String(id)))
        .find(Boolean);
      return size ? [[size, Number(quantity)]] : [];
    }) as OptionPage['sku'];
};

const shopOptions = ({ cafe24 }: OptionSpec): OptionPage['cafe'] => {
  if (!cafe24) return [];
  const held = (globalThis as Loose).option_stock_data;
  const items: Loose[] = Object.values(typeof held === 'string' ? JSON.parse(held) : (held ?? {}));
  return items.map(item => {
    const count = item.use_stock === true ? Number(item.stock_number) : null;
    const isShown = item.is_selling !== 'F' && item.is_display !== 'F';
    const isLeft = count === null || item.is_auto_soldout !== 'T' || count > 0;
    return {
      size: String(item.option_value ?? ''),
      avail: isShown && isLeft,
      qty: count !== null && count > 0 ? count : null,
      px: Number(item.option_price),
    };
  });
};

/** The shop's own interface; it answers only to the object that the platform puts into its pages. */
const shopCounts = async ({ cafe24Api }: OptionSpec): Promise<OptionPage['capi']> => {
  const api = (globalThis as Loose).CAFE24API;
  const no = /product_no=(\d+)|\/product\/[^/]+\/(\d+)/.exec(location.href)?.slice(1).find(Boolean);
  if (!cafe24Api || !api?.get || !no) return [];
  const answer = await new Promise<Loose>(done => {
    api.get(`/api/v2/products/${no}?embed=variants`, (error: Loose, found: Loose) =>
      done(error ? null : found),
    );
  });
  const variants: Loose[] = answer?.product?.variants ?? [];
  // Where nothing is counted, the quantity means nothing.
  const counted = variants.filter(({ use_inventory }) => use_inventory !== 'F');
  return counted.map(({ options = [], quantity }) => [
    options.map(({ value }: Loose) => value).join('-'),
    Number(quantity),
  ]);
};

export const readOptions = async (spec: OptionSpec): Promise<OptionPage> => {
  const careful = <T>(read: () => T[]): T[] => {
    try {
      return read();
    } catch {
      return [];
    }
  };
  const source = spec.html ? document.documentElement.outerHTML.slice(0, 4_000_000) : '';
  return {
    opts: careful(() => optionElements(spec)),
    qty: careful(pageCounts),
    rows: rowsIn(source, spec.html),
    cafe: careful(() => shopOptions(spec)),
    sku: careful(() => skuCounts(spec)),
    capi: await shopCounts(spec).catch(() => []),
  };
};

/** The products of a bundle, each with its price. */
export const readDealOptions = (given: DealOptions | string): { text: string; price: number | null }[] => {
  const { sel, name, price, add }: DealOptions = typeof given === 'string' ? { sel: given } : given;
  const find = (within: ParentNode, wanted: string): HTMLElement[] => {
    try {
      return [...within.querySelectorAll<HTMLElement>(wanted)];
    } catch {
      return [];
    }
  };
  const amount = (text: string | null | undefined) => {
    const value = Math.round(Number((text ?? '').replace(/[^\d.]/g, '')));
    return value > 0 ? value : null;
  };
  const dearer = new Map<string, number>();
  let base: number | null = null;
  try {
    const source = add ? document.documentElement.outerHTML : '';
    if (add) base = amount(new RegExp(add.base).exec(source)?.[1]);
    for (const [, text = '', more] of add ? source.matchAll(new RegExp(add.row, 'g')) : []) {
      if (!dearer.has(text)) dearer.set(text, Number(more) || 0);
    }
  } catch {
    base = null;
  }
  const found = new Map<string, number | null>();
  for (const element of find(document, sel)) {
    const named = (name && find(element, name)[0]) || element;
    const text = (named.textContent ?? '').replace(/\s+/g, ' ').trim().slice(0, 120);
    if (!text || text.includes('선택하세요') || found.has(text)) continue;
    const own =
      amount(element.getAttribute('data-option-price')) ??
      amount(price && find(element, price)[0]?.textContent);
    const more = dearer.get(text);
    found.set(text, own ?? (base !== null && more !== undefined ? base + Math.round(more) : null));
  }
  return [...found].slice(0, 50).map(([text, price]) => ({ text, price }));
};

export const OPTION_KIT = { optionElements, pageCounts, skuCounts, shopOptions, shopCounts };
