/** LF mall's own interface: name, prices and coupons of a product, and its options with what is left of each. */
import type { OptionRow } from '../../../contract/page/product.ts';
import type { MallInfo } from '../interfaces.ts';
import { finishPx, pricesIn } from '../option-price.ts';
import type { Json } from '../page-access.ts';
import type { RawStockRow } from '../records.ts';
import { LF_API } from '../sites/lfmall.ts';
import { apiDone, apiGet, careful, lastPart, listIn, named } from '../stock-frame.ts';
import { COLOR_WORD } from '../words.ts';

export interface LfInfo extends MallInfo {
  id: string;
  brand: string;
  /** The list price. */
  original: number | null;
  /** As the mall says it. */
  discount: string;
  coupons: { name: string; amount: number | null; rate: number | null }[];
}

const idIn = (url: string) => LF_API.id.exec(url)?.[1] ?? '';
const text = (value: unknown, most: number) => String(value ?? '').slice(0, most);
const won = (value: unknown): number | null => (Number(value) > 0 ? Math.round(Number(value)) : null);

const couponOf = (entry: Json) => {
  const { name, amount, rate } = named(entry, LF_API.coupon);
  return {
    name: text(name, 20),
    amount: won(amount),
    rate: Number.isFinite(Number(rate ?? Number.NaN)) ? Number(rate) : null,
  };
};

export const lfInfo = async (url: string): Promise<LfInfo | null> => {
  const id = idIn(url);
  if (!id) return null;
  const ask = (address: string) => apiGet(address.replace('{id}', id)).catch(() => null);
  const [detail, price] = await Promise.all([ask(LF_API.detail), ask(LF_API.price)]);
  const { name, brand } = named(detail, LF_API.product);
  if (!name) return null;
  const { original, sale, discount } = named(price, LF_API.prices);
  return {
    id,
    name: text(name, 300),
    brand: text(brand, 60),
    original: won(original),
    sale: won(sale),
    discount: text(discount, 30),
    coupons: listIn(price, LF_API.coupons).slice(0, 6).map(couponOf),
  };
};

interface Item {
  name: string;
  isGone: boolean;
  left: number;
  price: number;
  sizes: Item[];
}

const itemOf = (entry: Json): Item => {
  const { name, soldOut, count, price } = named(entry, LF_API.item);
  const isGone = soldOut === 'Y';
  return {
    name: text(name, 200).trim(),
    isGone,
    left: isGone ? 0 : Number(count),
    price: Number(price ?? Number.NaN),
    sizes: listIn(entry, LF_API.sizes).slice(0, 40).map(itemOf),
  };
};

const rowsOf = ({ name, left, price, sizes }: Item, isOnly: boolean): RawStockRow[] => {
  const colour = lastPart(name);
  if (!sizes.length) return [[colour, left, price]];
  return sizes.map(size => [
    `${isOnly ? '' : `${colour} `}${lastPart(size.name)}`,
    size.left,
    size.price,
    isOnly ? '' : name,
  ]);
};

/** `블랙/270` is a colour's size. */
const optionRow = ({ name, left, price, sizes }: Item): OptionRow[] => {
  const isColours = name.includes('/') && COLOR_WORD.test(name) && Number.isFinite(left);
  if (!isColours || sizes.length) return [];
  return [
    { size: lastPart(name).slice(0, 30), opt: name.slice(0, 60), qty: left, avail: left > 0, px: price },
  ];
};

const optionName = ({ name, price, isGone }: Item): string => {
  const cost = price > 0 ? ` (${price.toLocaleString('en-US')}원)` : '';
  return name && `${name.slice(0, 120)}${cost}${isGone ? ' 품절' : ''}`.slice(0, 120);
};

export const lfStock = careful(async url => {
  const id = idIn(url);
  const answer = id ? await apiGet(LF_API.options.replace('{id}', id)) : null;
  const items = listIn(answer, LF_API.items).slice(0, 60).map(itemOf);
  const rows = items.flatMap(item => rowsOf(item, items.length === 1));
  const done = apiDone(rows);
  const optRows = finishPx(items.flatMap(optionRow), pricesIn(rows));
  const optNames = items.slice(0, 20).map(optionName).filter(Boolean);
  return done && { ...done, optNames, ...(optRows.length && { optRows }) };
});
