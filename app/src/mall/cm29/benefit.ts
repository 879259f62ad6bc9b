/** Runs in a page of 29CM: the best price that the mall reckons for its visitor, and the coupons behind it. */
import type { Cm29Coupon, Cm29Raw } from '../../../contract/server.ts';
import { askMall, type Loose, textOf, whole } from '../mall-api.ts';
import type { BenefitLabel } from '../musinsa/labels.ts';
import type { Failure } from '../records.ts';
import type { Cm29Api } from './detail.ts';

export interface Cm29Benefit {
  ok: true;
  logged_in: boolean;
  ms: number;
  slowMs: number;
  raw29: Cm29Raw;
  /** One entry for each summary. */
  labels: { product: BenefitLabel[]; cart: BenefitLabel[] }[];
}

const couponOf = (coupon: Loose): Cm29Coupon => ({
  amount: whole(coupon.priceSummary?.couponDiscountedAmount),
  selected: coupon.isSelected === true,
  first: /첫\s*구매/.test(textOf(coupon.couponName, 200)),
  rate: coupon.discountType === 'FIXED_RATE',
  max: whole(coupon.maxDiscountAmount),
});

const nameOf = (coupon: Loose): BenefitLabel => {
  const won = (amount: number) => amount.toLocaleString('en-US');
  const [most, least] = [whole(coupon.maxDiscountAmount), whole(coupon.minPaymentAmount)];
  const details = [most > 0 && `최대 ${won(most)}원 할인`, least > 0 && `${won(least)}원 이상 결제 시`];
  return { name: textOf(coupon.couponName, 80), details: details.filter(line => line !== false) };
};

export const pageReadBenefit = async (itemNo: string, api: Cm29Api): Promise<Cm29Benefit | Failure> => {
  if (!/^\d{1,12}$/.test(itemNo)) return { error: 'fetch_failed' };
  const started = performance.now();
  const took = () => Math.round(performance.now() - started);

  const me = await askMall([], 'me', api.me);
  // Whoever is not logged in may get an error here, which is an answer too.
  if (me.error === 'blocked') return { error: me.error, status: me.status, ms: took() };
  if (!me.status) return { error: 'fetch_failed', ms: took() };
  const isMember = me.status === 200 && me.json?.result === 'SUCCESS';

  const query = `userMode=${isMember}&canUseFirstCoupon=true&canUseAppOnlyCoupon=true&useMileage=false&usePreUsableMileage=false`;
  const { json, error, status } = await askMall([], 'discount', `${api.discount}${itemNo}?${query}`);
  if (error === 'blocked') return { error, status, ms: took() };
  const data = json?.result === 'SUCCESS' ? json.data : null;
  const best = data?.bestCouponPriceSummary;
  const summaries = [data, best]
    .filter(one => whole(one?.priceSummary?.totalDiscountedItemPrice) > 0)
    .map(({ priceSummary, couponSummary = {} }) => ({
      price: whole(priceSummary.totalDiscountedItemPrice),
      item: (couponSummary.itemCouponSummaryList ?? []).slice(0, 30),
      cart: (couponSummary.cartCouponSummaryList ?? []).slice(0, 30),
    }));
  const sale = whole(data?.product?.sellPrice);
  if (!sale || !summaries.length || !data.priceSummary) return { error: 'fetch_failed', ms: took() };
  return {
    ok: true,
    logged_in: isMember,
    ms: took(),
    slowMs: took(),
    raw29: {
      sale_price: sale,
      summaries: summaries.map(({ price, item, cart }) => ({
        price,
        item_coupons: item.map(couponOf),
        cart_coupons: cart.map(couponOf),
      })),
    },
    labels: summaries.map(({ item, cart }) => ({ product: item.map(nameOf), cart: cart.map(nameOf) })),
  };
};

export const BENEFIT_KIT = { couponOf, nameOf };
