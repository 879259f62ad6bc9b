/**
 * What a Musinsa product costs its visitor: the mall's own figures, from which the maker's server finds the best price.
 * All questions are asked from a page of Musinsa that is open, so that the member's grade and coupons count.
 */

import type { Page } from '../../../shell/types.ts';
import type { MusinsaCoupon, MusinsaRaw } from '../../contract/server.ts';
import { uptime } from '../core/clock.ts';
import { evalIn, inPage, withKit } from '../core/page-script.ts';
import { API_KIT, askMall, type Loose, textOf, whole } from './mall-api.ts';
import { type BenefitLabel, couponLabel, LABEL_KIT, promotionLabel } from './musinsa/labels.ts';
import { hostIsMusinsa, MUSINSA } from './sites/musinsa.ts';

/**
 * Filled from the first answer alone, so a read that stops later, as with not_logged_in, still
 * carries it.
 */
export interface MusinsaInfo {
  name: string;
  brand_name: string;
  style_no_raw: string;
  /**
   * The lower of the two prices that infoOf accepts, or null when neither comes to more than 0.
   */
  sale_price: number | null;
}

/**
 * Texts for people, kept apart from the figures in raw. The lists stand in the same order as the
 * amounts there: the first entry of product belongs to the first of product_coupon_discounts.
 */
export interface MusinsaLabels {
  product: BenefitLabel[];
  cart: BenefitLabel[];
  promos: BenefitLabel[];
  grade: string;
  /** A list of benefits could not be read: what the server makes of the rest is not the whole price. */
  missing?: true;
}

/**
 * Either raw, labels and shape come together, or error says why they don't. The steps in debug
 * come in both cases.
 */
export interface MusinsaRead {
  info?: MusinsaInfo;
  raw?: MusinsaRaw;
  labels?: MusinsaLabels;
  /** How the mall's answers are built, for finding out later what has changed. */
  shape?: Record<string, string[]>;
  debug: string[];
  error?: 'fetch_failed' | 'blocked' | 'not_logged_in';
}

/**
 * Unlike whole, this keeps fractions, so 2.5 stays 2.5. Whatever is no number becomes 0.
 */
const rate = (value: unknown): number => Number(value) || 0;

const infoOf = (goods: Loose): MusinsaInfo => {
  const { salePrice, finalPrice } = goods.goodsPrice;
  // The final price counts only when it is above 0 and no higher than the sale price. With a sale
  // price of 50000, a final price of 42000 gives 42000, while 0 or 60000 gives 50000.
  const [sale, final] = [whole(salePrice), whole(finalPrice)];
  return {
    name: textOf(goods.goodsNm, 300) || '(이름 없음)',
    brand_name: textOf(goods.brandInfo?.brandName, 60),
    style_no_raw: textOf(goods.styleNo, 80),
    sale_price: (final > 0 && final <= sale ? final : sale) || null,
  };
};

/**
 * Looks through the blocks in the order of the list and takes the first text that fits, both by
 * its key and by its value. A block that is absent is passed over, and no match at all gives an
 * empty text.
 */
const gradeOf = (goods: Loose): string => {
  const grade = /(LV\.?\s*\d+[^,]{0,12}|플래티넘|골드|실버|브론즈|다이아|VIP)/;
  for (const block of [goods, goods.point, goods.goodsPrice, goods.memberInfo, goods.member]) {
    for (const [key, value] of Object.entries(block ?? {})) {
      if (!/grade|level|lv|rank/i.test(key) || typeof value !== 'string') continue;
      // The limit on length keeps a long text that merely mentions a grade from being taken for
      // one.
      if (value.length <= 30 && grade.test(value)) return value.trim();
    }
  }
  return '';
};

/**
 * Describes an object without copying it: strings are shown by their first 30 characters, other
 * values by their type. From a size "M" and a count 3 come size:"M" and count:number. Nothing held
 * gives an empty list.
 */
const keysOf = (value: Loose, most: number): string[] =>
  Object.entries(value ?? {})
    .slice(0, most)
    .map(([key, held]) => `${key}:${typeof held === 'string' ? `"${held.slice(0, 30)}"` : typeof held}`);

/**
 * A condition counts only when its own flag is Y and its figure is above 0; otherwise its key is
 * left out. A lowest quantity of 1 is left out too, since buying a single piece already meets it.
 */
const cartCouponOf = (coupon: Loose): MusinsaCoupon => {
  const limit = coupon.maxLimitYn === 'Y' ? whole(coupon.maxLimitAmount) : 0;
  const price = coupon.priceYn === 'Y' ? whole(coupon.lowPrice) : 0;
  const count = coupon.quantityYn === 'Y' ? whole(coupon.lowQuantity) : 0;
  return {
    kind: coupon.couponKind,
    value: whole(coupon.couponValue),
    ...(limit > 0 && { max_limit: limit }),
    ...(price > 0 && { low_price: price }),
    ...(count > 1 && { min_qty: count }),
  };
};

/** The three lists of benefits of a product, asked for one after another. */
const benefitsOf = async (itemId: string, goods: Loose, api: typeof MUSINSA, debug: string[]) => {
  const { brand, comId, specialtyCodes: codes, baseCategory } = goods;
  const specialtyCodes = Array.isArray(codes) ? codes.join(',') : String(codes ?? '');
  const salePrice = String(whole(goods.goodsPrice.salePrice));
  const category = textOf(baseCategory, 30);
  // The order matters: the lists are taken apart by position below, and each name also picks where
  // in the answer its list is found.
  const questions = [
    ['pcoupon', api.coupons, { goodsNo: itemId, brand, comId, salePrice }, {}],
    [
      'ccoupon',
      api.cartCoupons,
      { goodsNo: itemId, brand, comId, specialtyCodes },
      { 'X-Requested-With': 'XMLHttpRequest' },
    ],
    [
      'promo',
      `${api.goods}${itemId}/card-promotion`,
      { ...(category && { baseCategory: category }), specialtyCodes, applyPlusDeliveryAreaYn: 'Y', brand },
      {},
    ],
  ] as const;
  const lists: Loose[][] = [];
  let missing = false;
  for (const [name, url, query, headers] of questions) {
    // Stands before every question, the first included, so the three take at least 1.2 seconds
    // together.
    await new Promise(done => setTimeout(done, 400));
    // URLSearchParams would write a missing value out as the word "undefined", which is why an
    // empty category is left out of the query altogether.
    const address = `${url}?${new URLSearchParams(query as Record<string, string>)}`;
    const { json, error } = await askMall(debug, name, address, undefined, headers);
    // A block ends the whole reading, and the remaining lists are not asked for. Other failures go
    // on with an empty list and set missing.
    if (error === 'blocked') return null;
    const list = name === 'promo' ? json?.data?.promotions : json?.data?.list;
    if (!Array.isArray(list)) missing = true;
    lists.push(Array.isArray(list) ? list : []);
  }
  // Failed questions have put in an empty list, so the positions still match the questions.
  const [products = [], carts = [], promotions = []] = lists;
  return {
    products: products.slice(0, 50).filter(({ salePrice }) => whole(salePrice) > 0),
    carts: carts
      .slice(0, 50)
      .filter(({ couponKind, couponValue }) => /^[%원]$/.test(couponKind) && whole(couponValue) > 0),
    promotions: promotions
      .filter(({ isApplicable, discountAmount }) => isApplicable !== false && whole(discountAmount) > 0)
      .slice(0, 100),
    missing,
    /** As they came, for finding out later what has changed. */
    first: [products[0], carts[0], promotions[0]],
  };
};

/** Runs in the page. */
export const pageReadMusinsa = async (itemId: string, api: typeof MUSINSA): Promise<MusinsaRead> => {
  const debug: string[] = [];
  // The number becomes part of the address, so anything but 1 to 12 digits is turned away before a
  // question is asked.
  if (!/^\d{1,12}$/.test(itemId)) return { error: 'fetch_failed', debug };
  const { json, error } = await askMall(debug, 'goods', api.goods + itemId);
  if (error) return { error: error as 'blocked', debug };
  const goods = json?.data;
  if (!goods?.goodsPrice) return { error: 'fetch_failed', debug: [...debug, 'goods:nodata'] };
  const info = infoOf(goods);

  // The default helps only where point is undefined. A null is caught by hasPoint, before the
  // lines below read from point.
  const { goodsPrice, point = {} } = goods;
  const [grade, use] = [rate(goodsPrice.memberDiscountRate), rate(goods.maxUsePointRate)];
  // A balance of 0 still counts as logged in; only a missing or null balance means that the
  // visitor is not.
  const hasPoint = point?.memberPoint !== undefined && point.memberPoint !== null;
  debug.push(`member:${hasPoint ? 'point' : 'nopoint'}/g${grade}/u${use}`);
  if (!hasPoint) return { error: 'not_logged_in', info, debug };
  // The questions for benefits need brand, comId and a sale price above 0, so without one of them
  // they are not asked.
  if (!whole(goodsPrice.salePrice) || !goods.brand || !goods.comId)
    return { error: 'fetch_failed', info, debug: [...debug, 'goods:nobrand'] };

  const found = await benefitsOf(itemId, goods, api, debug);
  if (!found) return { error: 'blocked', info, debug };
  const { products, carts, promotions, missing, first } = found;
  debug.push(
    `found:pc${products.length}/cc${carts.length}/pr${promotions.length}`,
    `prepoint:${goods.isPrePoint}/given:${goods.isGivenPoint}`,
  );
  // Only a plain true allows it. In any other case prepay_extra is 0, even if the mall names a
  // savePoint.
  const mayPrepay = goods.isPrePoint === true;
  return {
    info,
    raw: {
      sale_price: whole(goodsPrice.salePrice),
      extra_discount: whole(goodsPrice.extraDiscountAmount ?? goods.extraDiscountAmount),
      product_coupon_discounts: products.map(({ salePrice }) => whole(salePrice)),
      cart_coupons: carts.map(cartCouponOf),
      member_discount_rate: grade,
      max_use_point_rate: use,
      member_point: whole(point.memberPoint),
      is_limited_dc: goods.isLimitedDc === true,
      is_restricted_point: goods.isRestictedUsePoint === true,
      promos: promotions.map(({ discountAmount, minAmount }) => ({
        discount: whole(discountAmount),
        min_amount: whole(minAmount),
      })),
      prepay_allowed: mayPrepay,
      prepay_rate: grade,
      prepay_extra: mayPrepay ? whole(goodsPrice.savePoint) : 0,
    },
    labels: {
      product: products.map(couponLabel),
      cart: carts.map(couponLabel),
      promos: promotions.map(promotionLabel),
      grade: gradeOf(goods),
      ...(missing && { missing }),
    },
    shape: {
      pcoupon: keysOf(first[0], 40),
      ccoupon: keysOf(first[1], 40),
      promo: keysOf(first[2], 40),
      goodsKeys: Object.keys(goods).slice(0, 80),
      pointKeys: Object.keys(point).slice(0, 40),
      priceKeys: Object.keys(goodsPrice).slice(0, 40),
    },
    debug,
  };
};

/**
 * The code that runs in the page can't reach this module, so each helper that it calls, directly
 * or through another helper, has to be listed here. Constants are handed over as arguments, as
 * MUSINSA is.
 */
const KIT = {
  ...API_KIT,
  ...LABEL_KIT,
  rate,
  infoOf,
  gradeOf,
  keysOf,
  cartCouponOf,
  benefitsOf,
};

/**
 * Has to cover four questions in a row and the pauses between them.
 */
const LIMIT_MS = 45_000;

export const readMusinsa = async (view: Page | null, itemId: string | number): Promise<MusinsaRead> => {
  if (!view?.alive || !hostIsMusinsa(view.url)) return { error: 'fetch_failed', debug: ['view:none'] };
  const started = uptime();
  const script = withKit(KIT, inPage(pageReadMusinsa, String(itemId), MUSINSA));
  const read = await evalIn(view, script, LIMIT_MS);
  // An object is what the page answered, its own failures included. Anything else means that no
  // answer came.
  if (typeof read === 'object') return read;
  // Which of the two failures it was is told by the clock: a script that gave up before the limit
  // counts as broken, not as slow.
  return { error: 'fetch_failed', debug: [uptime() - started >= LIMIT_MS ? 'view:timeout' : 'view:script'] };
};

/** Who has no points may be a member, on a product without member benefits, or anybody. */
export const isSurelyMember = ({ member_discount_rate, max_use_point_rate, member_point }: MusinsaRaw) =>
  [member_discount_rate, max_use_point_rate, member_point].some(sign => sign > 0);

/**
 * Runs in a page of Musinsa, without a kit: whether its visitor is a member, by what he gets to see of a product. Null
 * when that can't be told.
 */
export const pageProbeMusinsa = async (itemId: string): Promise<boolean | null> => {
  try {
    // The address is written out because neither the constants of this module nor its helpers
    // exist in the page.
    const url = `https://goods-detail.musinsa.com/api2/goods/${itemId}`;
    const answer = await fetch(url, { credentials: 'include', headers: { Accept: 'application/json' } });
    const goods = answer.ok ? (await answer.json()).data : null;
    if (!goods?.goodsPrice) return null;
    const points = goods.point?.memberPoint;
    if (points === undefined || points === null) return false;
    const signs = [goods.goodsPrice.memberDiscountRate, goods.maxUsePointRate, points];
    // Zeros everywhere prove nothing: 0, 0 and 0 give null, while a balance of 1200 is enough for
    // true.
    return signs.some(sign => Number(sign) > 0) ? true : null;
  } catch {
    return null;
  }
};
