/** LF mall's own interface: name, prices and coupons of a product, and its options with what is left of each. */
import type { OptionRow } from '../../../contract/page/product.ts';
import type { MallInfo } from '../interfaces.ts';
import type { Json } from '../page-access.ts';
import type { RawStockRow } from '../records.ts';
import { LF_API } from '../sites/lfmall.ts';
import { apiDone, apiGet, careful, lastPart } from '../stock-frame.ts';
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

const idIn = (url: string) => /\/product\/([A-Za-z0-9]{6,20})/.exec(url)?.[1] ?? '';
const text = (value: unknown, most: number) => String(value ?? '').slice(0, most);
const won = (value: unknown): number | null => (Number(value) > 0 ? Math.round(Number(value)) : null);

const couponOf = ({ couponName, discountPrice, discountRate }: Json) => ({
  name: text(couponName, 20),
  amount: won(discountPrice),
  rate: Number.isFinite(Number(discountRate ?? Number.NaN)) ? Number(discountRate) : null,
});

export const lfInfo = async (url: string): Promise<LfInfo | null> => {
  const id = idIn(url);
  if (!id) return null;
  const ask = (address: string) => apiGet(address.replace('{id}', id)).catch(() => null);
  const [detail, price] = await Promise.all([ask(LF_API.detail), ask(LF_API.price)]);
  const product = detail?.body?.productBasicDTO;
  if (!product?.productName) return null;
  const { productPriceDTO: prices = {}, couponDTOList: coupons = [] } = price?.body ?? {};
  return {
    id,
    name: text(product.productName, 300),
    brand: text(detail.body.brandDTO?.brandName, 60),
    original: won(prices?.originalPrice),
    sale: won(prices?.salePrice),
    discount: text(prices?.discountRate, 30),
    coupons: (Array.isArray(coupons) ? coupons : []).slice(0, 6).map(couponOf),
  };
};

const leftOf = ({ soldOutYn, stockQuantity }: Json) => (soldOutYn === 'Y' ? 0 : Number(stockQuantity));
const priceOf = ({ salePrice }: Json) => Number(salePrice ?? Number.NaN);

/** An item may be a colour that has sizes of its own. */
const rowsOf = (item: Json, isOnly: boolean): RawStockRow[] => {
  const name = lastPart(item.optionValue);
  const sizes: Json[] = item.productDetailOptionItemDTOList ?? [];
  if (!sizes.length) return [[name, leftOf(item), priceOf(item)]];
  return sizes
    .slice(0, 40)
    .map(size => [
      `${isOnly ? '' : `${name} `}${lastPart(size.optionValue)}`,
      leftOf(size),
      priceOf(size),
      isOnly ? '' : name,
    ]);
};

/** `블랙/270` is a colour's size. */
const optionRow = (item: Json): OptionRow[] => {
  const opt = text(item.optionValue, 200).trim();
  const qty = leftOf(item);
  const isColours = opt.includes('/') && COLOR_WORD.test(opt) && Number.isFinite(qty);
  if (!isColours || item.productDetailOptionItemDTOList?.length) return [];
  return [{ size: lastPart(opt).slice(0, 30), opt: opt.slice(0, 60), qty, avail: qty > 0 }];
};

const optionName = ({ optionValue, salePrice, soldOutYn }: Json): string => {
  const name = text(optionValue, 120).trim();
  const price = Number(salePrice) > 0 ? ` (${Number(salePrice).toLocaleString('en-US')}원)` : '';
  return name && `${name}${price}${soldOutYn === 'Y' ? ' 품절' : ''}`.slice(0, 120);
};

export const lfStock = careful(async url => {
  const id = idIn(url);
  const answer = id ? await apiGet(LF_API.options.replace('{id}', id)) : null;
  const items: Json[] = answer?.body?.productOptionDTO?.productOptionItemDTOList?.slice(0, 60) ?? [];
  const done = apiDone(items.flatMap(item => rowsOf(item, items.length === 1)));
  const optRows = items.flatMap(optionRow);
  const optNames = items.slice(0, 20).map(optionName).filter(Boolean);
  return done && { ...done, optNames, ...(optRows.length && { optRows }) };
});
