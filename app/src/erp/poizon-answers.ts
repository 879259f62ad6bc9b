/** What POIZON's seller portal answers about a sale and about an ask, in the program's own words. */
import type { Json } from '../mall/index.ts';
import { text } from './orders/line-format.ts';
import type { PoizonOrder } from './poizon-orders.ts';

/** Where the goods are: with the seller, in POIZON's storage, or set apart for a defect. */
export type Kind = 'normal' | 'storage' | 'defect';

/** Of a sale; all names are unseen but `spuTitle`, `otherNumber`, `orderItemStatus`, `expressNo` and `fulfillmentInfoResp`. */
const S = {
  ids: ['subOrderNo', 'orderItemId'],
  no: 'orderNo',
  kind: 'fulfillmentTypeDesc',
  product: 'skuInfoResp',
  article: 'articleNumber',
  brand: 'brandName',
  size: 'sizeDesc',
  otherSize: 'skuProp',
  properties: 'propertyList',
  price: 'price',
  settled: 'settleAmount',
  state: 'orderItemStatusDesc',
  times: 'timeInfoResp',
  created: 'createTime',
  succeeded: 'successTime',
  closed: 'closeTime',
  courier: 'expressName',
};
/** Of an ask; seen are `articleNumber`, `spuTitle`, `totalQuantity`, `globalSkuId` and the two lists. */
const A = { sizes: 'sizeListDesc', picture: 'logoUrl', sku: 'globalSkuId', price: 'price' };

export interface PoizonSale extends PoizonOrder {
  order_no: string;
  kind: Kind;
  model: string;
  /** Further article numbers, with commas between them. */
  other: string;
  name: string;
  brand: string;
  size: string;
  price: number | null;
  settle: number | null;
  created: string | null;
  succeed: string | null;
  closed: string | null;
  courier: string;
  invoice: string;
}

/** One size of an ask. */
export interface PoizonAsk {
  platform: 'poizon';
  kind: Kind;
  model: string;
  name: string;
  size: string;
  qty: number;
  price: number | null;
  thumb: string;
}

const money = (value: Json): number | null => {
  const amount = value?.money?.amount;
  return Number.isFinite(Number(amount ?? Number.NaN)) ? Math.round(Number(amount)) : null;
};
const date = (value: unknown): string | null => {
  const [, year, month, day] = /^(\d{4})\/(\d{2})\/(\d{2})/.exec(text(value, 30)) ?? [];
  return year ? `${year}-${month}-${day}` : null;
};
const kindOf = (written: string): Kind => {
  if (written.includes('보관')) return 'storage';
  return written.includes('하자') ? 'defect' : 'normal';
};
export const listOf = (value: unknown): Json[] => (Array.isArray(value) ? value : []);

const sizeOf = (product: Json): string =>
  [
    product[S.size],
    listOf(product[S.properties]).find(({ name }) => name === '사이즈')?.value,
    product[S.otherSize],
  ]
    .map(size => text(size, 30))
    .filter(Boolean)
    .join(' / ')
    .slice(0, 60);

export const saleOf = (line: Json): PoizonSale | null => {
  const id = S.ids.map(field => text(line[field], 40)).find(Boolean);
  if (!id) return null;
  const product = line[S.product] ?? {};
  const times = line[S.times] ?? {};
  const invoice = text(line.expressNo, 40);
  return {
    ref: `pz:${id}`.slice(0, 40),
    order_no: text(line[S.no], 40),
    kind: kindOf(text(line.fulfillmentInfoResp?.[S.kind], 20)),
    model: text(product[S.article], 60),
    other: text(product.otherNumber, 120),
    name: text(product.spuTitle, 300),
    brand: text(product[S.brand], 60),
    size: sizeOf(product),
    price: money(line[S.price]),
    settle: money(line[S.settled]),
    status_text: text(line[S.state], 30),
    status_code: Number(line.orderItemStatus) || 0,
    created: date(times[S.created]),
    succeed: date(times[S.succeeded]),
    closed: date(times[S.closed]),
    courier: text(line[S.courier], 20),
    invoice: /^[A-Za-z\d-]{1,30}$/.test(invoice) ? invoice : '',
  };
};

/** Sizes are named in one text, in the order of their stock; prices stand apart from both. */
export const asksOf = (entry: Json, kind: Kind): PoizonAsk[] => {
  const sizes = text(entry[A.sizes], 2000)
    .split(',')
    .map(size => size.trim())
    .filter(Boolean);
  const stock = listOf(entry.skuInventoryInfoList);
  const offers = listOf(entry.skuExtraInfoList);
  const thumb = text(entry[A.picture], 500);
  return stock.slice(0, sizes.length).map((sku, at) => {
    const own = offers.filter(offer => String(offer[A.sku]) === String(sku.globalSkuId));
    const total = stock.length === 1 ? Number.parseInt(entry.totalQuantity, 10) || 0 : 0;
    return {
      platform: 'poizon',
      kind,
      model: text(entry.articleNumber, 60),
      name: text(entry.spuTitle, 300),
      size: sizes[at]!.slice(0, 40),
      qty: Math.max(1, total, own.length),
      price: money(own.at(-1)?.[A.price]),
      thumb: /^https:\/\/[^\s"'<>]+$/.test(thumb) ? thumb : '',
    };
  });
};
