/**
 * What the seller has sold on the portal and offers there.
 *
 * Open: of a sale all names but `fulfillmentInfoResp`, `spuTitle`, `otherNumber`, `orderItemStatus` and `expressNo`; of an
 * ask the text of its sizes, its picture and its prices; the address of the third list, and the words for how goods are sent.
 */
import type { MarketGood } from '../../catalogue.ts';
import { seedOf } from '../../goods.ts';
import { resoldAt, type Unit } from '../../resold.ts';
import { articleOf, PRODUCTS, type Sku, skusOf } from './market.ts';

const DAY = 86_400_000;
const SOLD = 45;
const FEE = 0.1;

type Kind = 'spot' | 'consign' | 'defect';
const SENT_BY: Record<Kind, string> = { spot: '일반 배송', consign: '보관 판매', defect: '하자 상품 판매' };

export const money = (amount: number | null) =>
  amount === null
    ? null
    : {
        money: { amount, minUnitVal: amount, currency: 'KRW' },
        amountText: `₩${amount.toLocaleString('ko-KR')}`,
      };
/** An address of its own for each: a browser that has seen it need not ask again. */
export const pictureOf = ({ no }: MarketGood) => `https://cdn.poizon.com/pro-img/origin-img/${no}.jpg`;

const timeOf = (at: number) =>
  new Date(at).toLocaleString('sv-SE', { timeZone: 'Asia/Seoul' }).replaceAll('-', '/');
const priceOf = ({ average, exposed }: Sku) => average ?? exposed ?? 99_000;
const sized = PRODUCTS.filter(({ sizes }) => sizes.length > 0);
const goodAt = (place: number) => sized[Math.abs(place * 7) % sized.length]!;
const skuAt = (good: MarketGood, place: number, now: number) => {
  const skus = skusOf(good, now);
  return skus[seedOf(`${good.no}${place}`) % skus.length]!;
};

// ---- sales ----------------------------------------------------------------------------------------------

const stateOf = (place: number, later: number): [code: number, name: string] => {
  if (later < 3) return [2000, '발송 대기'];
  if (later < 6) return [3000, '검수 중'];
  return place % 11 === 0 ? [5000, '거래 실패'] : [4000, '거래 성공'];
};

const SALE_DAYS = 2;

const saleAt = (place: number, now: number, unit: Unit | undefined, isSecond: boolean) => {
  const resold = unit && sized.find(({ no }) => no === unit.good.no);
  const good = resold ?? goodAt(place + (isSecond ? SOLD : 0));
  const sku = skusOf(good, now).find(({ size }) => resold && size === unit?.size) ?? skuAt(good, place, now);
  return { good, sku };
};

/** The newest first. `isSecond`: of the user's second account. Since the world was `born` he has gone on selling. */
export const salesAt = (now: number, isSecond = false, born = now) => {
  const { sold } = resoldAt(isSecond ? 'poizonp' : 'poizon', born, SALE_DAYS);
  const since = Math.floor((now - born) / (SALE_DAYS * DAY));
  return Array.from({ length: SOLD + since }, (_, later) => {
    /** Those since then have places before the first. */
    const place = later - since;
    const { good, sku } = saleAt(place, born, sold.get(place), isSecond);
    const [code, name] = stateOf(place, later);
    const at = born - place * SALE_DAYS * DAY;
    const price = priceOf(sku);
    const no = `${isSecond ? 52 : 51}${String(SOLD - place).padStart(10, '0')}`;
    const kind: Kind = place % 5 === 4 ? 'consign' : place % 13 === 7 ? 'defect' : 'spot';
    return {
      orderNo: no,
      subOrderNo: `${no}01`,
      orderItemStatus: code,
      orderItemStatusDesc: name,
      fulfillmentInfoResp: { fulfillmentTypeDesc: SENT_BY[kind] },
      skuInfoResp: {
        articleNumber: articleOf(good),
        otherNumber: '',
        spuTitle: good.name,
        brandName: good.brandEnglish,
        propertyList: [{ name: '사이즈', value: sku.label }],
      },
      timeInfoResp: {
        createTime: timeOf(at),
        successTime: code === 4000 ? timeOf(at + 9 * DAY) : null,
        closeTime: code === 5000 ? timeOf(at + 4 * DAY) : null,
      },
      price: money(price),
      settleAmount: money(Math.round(price * (1 - FEE))),
      expressName: code === 2000 ? '' : 'CJ대한통운',
      expressNo: code === 2000 ? null : `6${no.slice(2)}`,
    };
  });
};

// ---- asks -----------------------------------------------------------------------------------------------

const OFFERED: Record<Kind, number> = { spot: 23, consign: 4, defect: 0 };

/** An ask holds several sizes of a product; what each costs stands apart from its stock. */
export const asksAt = (kind: Kind, now: number, isSecond = false) =>
  Array.from({ length: OFFERED[kind] ?? 0 }, (_, place) => {
    const good = goodAt(place + kind.length + (isSecond ? SOLD : 0));
    const skus = skusOf(good, now).slice(0, (place % 3) + 1);
    const pieces = (at: number) => (at === 0 && place % 4 === 0 ? 2 : 1);
    return {
      articleNumber: articleOf(good),
      spuTitle: good.name,
      logoUrl: pictureOf(good),
      sizeListDesc: skus.map(({ label }) => label).join(', '),
      totalQuantity: String(skus.reduce((sum, _, at) => sum + pieces(at), 0)),
      skuInventoryInfoList: skus.map(({ id }) => ({ globalSkuId: Number(id) })),
      skuExtraInfoList: skus.flatMap((sku, at) =>
        Array.from({ length: pieces(at) }, () => ({
          globalSkuId: Number(sku.id),
          price: money(priceOf(sku)),
        })),
      ),
    };
  });
