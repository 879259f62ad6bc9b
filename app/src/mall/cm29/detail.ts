/** Runs in a page of 29CM: a product as the mall's interface tells it. */
import type { OptionRow, StockRow } from '../../../contract/page/product.ts';
import { askMall, type Loose, textOf } from '../mall-api.ts';
import type { Failure } from '../records.ts';

export interface Cm29Detail {
  ok: true;
  ms: number;
  name: string;
  brand_name: string;
  style_no_raw: string;
  sale_price: number;
  sell_price: number;
  list_price: number | null;
  thumb: string;
  offline_only: false;
  sold_out: boolean;
  sizes: StockRow[];
  optRows?: OptionRow[];
  /** Other colours of the same product. */
  siblings: { no: number; name: string; price: number | null }[];
}

/** Where the calls go; a test may put another server in the place of all. */
export interface Cm29Api {
  product: string;
  me: string;
  discount: string;
  pictures: string;
}

const leftOf = (option: Loose): number | null => {
  const isThere = option.optionStockStatus === 1 || option.frontOptionStockStatus === 'ON_STOCK';
  if (!isThere) return 0;
  const isCounted = option.isLimitedQty === true && typeof option.limitedQty === 'number';
  return isCounted ? Math.min(9999, Math.max(0, Math.round(option.limitedQty))) : null;
};

interface Leaf {
  option: Loose;
  /** The groups in which it stands. */
  trail: string[];
}

/** Options may stand in groups, such as colours, and those in others. */
const leavesOf = (entries: Loose[], trail: string[] = []): Leaf[] =>
  entries.flatMap((entry: Loose): Leaf[] => {
    const title = textOf(entry.title, 60).trim();
    if (!entry.list?.length) return [{ option: entry, trail }];
    return leavesOf(entry.list, title ? [...trail, title] : trail);
  });

/** A size in several colours costs what the cheapest costs that is there. */
const optionsOf = (tree: Loose[]): { sizes: StockRow[]; optRows: OptionRow[] } => {
  const leaves = leavesOf(tree);
  const prices = leaves.map(({ option }) => option.sellPrice).filter(price => Number.isFinite(price));
  const least = Math.min(...prices);
  const sizes = new Map<string, StockRow & { add: number }>();
  const optRows: OptionRow[] = [];
  for (const { option, trail } of leaves) {
    const title = textOf(option.title, 120).trim();
    const size = title.slice(0, 12).trim();
    if (!size) continue;
    const qty = leftOf(option);
    const stock = { size, qty, avail: qty !== 0, add: Math.round(option.sellPrice - least) || 0 };
    if (trail.length && optRows.length < 200) {
      optRows.push({ ...stock, opt: [...trail, size].join(' / ').slice(0, 60) });
    }
    const held = sizes.get(size);
    if (!held) {
      sizes.set(size, { ...stock, source: 'stock', opt: title });
      continue;
    }
    if (qty !== 0) held.add = held.avail ? Math.min(held.add, stock.add) : stock.add;
    held.qty = held.qty === null || qty === null ? null : Math.min(9999, held.qty + qty);
    held.avail = held.qty !== 0;
  }
  return { sizes: [...sizes.values()].slice(0, 60), optRows };
};

const styleOf = (goods: Loose): string => {
  const isCode = (value: string) =>
    !/참고|참조|상세|별도/.test(value) &&
    /\d/.test(value) &&
    /[A-Za-z0-9]{4}/.test(value) &&
    value.split(/\s+/).length <= 3;
  const stated = (goods.itemDetailsList ?? [])
    .filter(({ itemDetailsTitles }: Loose) =>
      /모델|품번|제품\s*번호|상품\s*번호|스타일/.test(textOf(itemDetailsTitles, 200)),
    )
    .map(({ itemDetailsValue }: Loose) => textOf(itemDetailsValue, 80).trim());
  return stated.find((value: string) => value && isCode(value)) ?? textOf(goods.kcModelName, 80);
};

const siblingsOf = (goods: Loose, itemNo: string): Cm29Detail['siblings'] =>
  (goods.itemGroup?.itemNavigation?.itemPathList ?? [])
    .filter(
      ({ itemId, isVisible, isSoldOut }: Loose) =>
        Number.isInteger(itemId) && String(itemId) !== itemNo && isVisible !== false && !isSoldOut,
    )
    .slice(0, 12)
    .map(({ itemId, itemName, sellPrice }: Loose) => ({
      no: itemId,
      name: textOf(itemName, 200),
      price: typeof sellPrice === 'number' ? Math.round(sellPrice) : null,
    }));

export const pageReadDetail = async (itemNo: string, api: Cm29Api): Promise<Cm29Detail | Failure> => {
  if (!/^\d{1,12}$/.test(itemNo)) return { error: 'fetch_failed' };
  const { json, error, status, ms } = await askMall([], 'detail', api.product + itemNo);
  if (error === 'blocked') return { error, status, ms };
  if (status === 404 || status === 410) return { error: 'gone', status, ms };
  const goods = json?.data;
  if (!goods?.itemName || typeof goods.sellPrice !== 'number') return { error: 'fetch_failed', ms };

  const own = goods.internalDisplayPrice?.totalDiscountedItemPrice;
  const picture = textOf(goods.itemImages?.[0]?.imageUrl, 500);
  const host = picture.startsWith('//') ? 'https:' : picture.startsWith('/') ? api.pictures : '';
  const { sizes, optRows } = optionsOf(goods.optionItems?.list ?? []);
  return {
    ok: true,
    ms,
    name: textOf(goods.itemName, 300),
    brand_name: textOf(goods.frontBrand?.brandNameEng || goods.frontBrand?.brandNameKor, 60),
    style_no_raw: styleOf(goods),
    sale_price: Math.round(own > 0 ? own : goods.sellPrice),
    sell_price: Math.round(goods.sellPrice),
    list_price: typeof goods.consumerPrice === 'number' ? Math.round(goods.consumerPrice) : null,
    thumb: host + picture,
    offline_only: false,
    sold_out: goods.frontItemStockStatus === 'SOLD_OUT' || goods.itemStockStatus === 5,
    sizes,
    ...(optRows.length && { optRows }),
    siblings: siblingsOf(goods, itemNo),
  };
};

export const DETAIL_KIT = { leftOf, leavesOf, optionsOf, styleOf, siblingsOf };
