/** What a product really costs its buyer: the best price that the figures of its page allow, line by line. */
import type {
  BenefitAnswer,
  BenefitKind,
  BenefitStatus,
  Cm29Coupon,
  Cm29Raw,
  MatchModelBody,
  MusinsaCoupon,
  MusinsaRaw,
} from '../../app/contract/server.ts';

type Line = BenefitAnswer['lines'][number];
export interface Judged {
  benefit?: BenefitAnswer;
  benefit_status: BenefitStatus;
}

const off = (kind: BenefitKind, label: string, amount: number, more: Partial<Line> = {}): Line[] =>
  amount > 0 ? [{ kind, label, amount: -Math.floor(amount), ...more }] : [];

const without = (status: BenefitStatus): Judged => ({ benefit_status: status });

/** The total is what the lines leave: nobody pays less than nothing. */
const judged = (
  sale: number,
  lines: Line[],
  more: Pick<BenefitAnswer, 'reference' | 'options' | 'variant'> = {},
): Judged => {
  const total = lines.reduce((left, { amount }) => left + amount, sale);
  if (!(sale > 0) || total <= 0) return without('invalid');
  return { benefit: { total, sale_price: sale, lines, ...more }, benefit_status: 'ok' };
};

const cheapest = <T>(all: T[], priceOf: (one: T) => number): T | undefined =>
  all.reduce<T | undefined>(
    (best, one) => (best === undefined || priceOf(one) < priceOf(best) ? one : best),
    undefined,
  );

// ---- Musinsa --------------------------------------------------------------------------------------------

/** What a coupon takes off that price, if it may be used there. */
const couponOff = ({ kind, value, max_limit = Infinity, low_price = 0 }: MusinsaCoupon, price: number) => {
  if (price < low_price) return 0;
  return Math.min(kind === '%' ? Math.floor((price * value) / 100) : value, max_limit, price);
};

/** One coupon for the product, one for the cart and one way to pay: `-1` for none. */
interface Choice {
  product: number;
  cart: number;
  promo: number;
}

const linesOf = (figures: MusinsaRaw, { product, cart, promo }: Choice): Line[] => {
  const { sale_price: sale, member_discount_rate: grade, is_limited_dc, is_restricted_point } = figures;
  const lines: Line[] = [];
  const left = () => lines.reduce((price, { amount }) => price + amount, sale);
  const take = (...added: Parameters<typeof off>) => lines.push(...off(...added));

  take('other', '추가 할인', figures.extra_discount);
  take('product', '상품 쿠폰', figures.product_coupon_discounts[product] ?? 0, { ref: product });
  if (!is_limited_dc) take('grade', `등급 할인 (${grade}%)`, (left() * grade) / 100);
  const coupon = figures.cart_coupons[cart];
  if (coupon) take('cart', '장바구니 쿠폰', couponOff(coupon, left()), { ref: cart });
  if (figures.prepay_allowed) {
    take('prepay', '적립금 선할인', (left() * figures.prepay_rate) / 100 + figures.prepay_extra);
  }
  if (!is_restricted_point) {
    take('point', '적립금 사용', Math.min(figures.member_point, (left() * figures.max_use_point_rate) / 100));
  }
  const way = figures.promos[promo];
  if (way && left() >= way.min_amount) take('promo', '결제 혜택', way.discount, { promo });
  return lines;
};

const priceAfter = (sale: number, lines: Line[]) => lines.reduce((price, { amount }) => price + amount, sale);

const choicesOf = (count: number) => Array.from({ length: count + 1 }, (_, index) => index - 1);

const bestOf = (figures: MusinsaRaw, withPromos: boolean): Line[] => {
  const { sale_price, product_coupon_discounts: products, cart_coupons: carts, promos } = figures;
  const usable = (cart: number) => (carts[cart]?.min_qty ?? 1) <= 1;
  const choices = choicesOf(products.length).flatMap(product =>
    choicesOf(carts.length)
      .filter(usable)
      .flatMap(cart =>
        choicesOf(withPromos ? promos.length : 0).map(promo => linesOf(figures, { product, cart, promo })),
      ),
  );
  return cheapest(choices, lines => priceAfter(sale_price, lines))!;
};

const MOST_REFERENCES = 3;

/** Coupons that ask for more pieces than one, where a piece then costs less. */
const forSeveral = (figures: MusinsaRaw, single: number): BenefitAnswer['reference'] => {
  const each = priceAfter(figures.sale_price, linesOf(figures, { product: -1, cart: -1, promo: -1 }));
  const rows = figures.cart_coupons.flatMap((coupon, ref) => {
    const { min_qty: qty = 1 } = coupon;
    const coupon_amount = qty > 1 ? couponOff(coupon, each * qty) : 0;
    const total = each * qty - coupon_amount;
    const per_unit = Math.round(total / qty);
    return coupon_amount && per_unit < single ? [{ qty, total, per_unit, coupon_amount, ref }] : [];
  });
  return rows.toSorted((one, other) => one.per_unit - other.per_unit).slice(0, MOST_REFERENCES);
};

export const musinsaBenefit = (figures: MusinsaRaw, payDiscount: boolean): Judged => {
  const { sale_price: sale } = figures;
  const [lines, other] = [bestOf(figures, payDiscount), bestOf(figures, !payDiscount)];
  const [total, otherwise] = [priceAfter(sale, lines), priceAfter(sale, other)];
  const [label, text] = payDiscount
    ? ['결제 혜택 없이', '카드·간편결제 할인을 받지 않을 때']
    : ['결제 혜택 포함', '카드·간편결제 할인까지 받을 때'];
  return judged(sale, lines, {
    reference: forSeveral(figures, total),
    options: otherwise === total ? [] : [{ label, total: otherwise, text }],
  });
};

// ---- 29CM -----------------------------------------------------------------------------------------------

/** The mall has reckoned; nobody but a newcomer has the coupon for a first purchase. */
export const cm29Benefit = ({ sale_price: sale, summaries }: Cm29Raw): Judged => {
  const variants = summaries.map(({ price, item_coupons, cart_coupons }, variant) => {
    const chosen = (kind: 'product' | 'cart', label: string, coupons: Cm29Coupon[]) =>
      coupons.flatMap(({ amount, selected, first }, ref) =>
        selected && !first ? off(kind, label, amount, { ref }) : [],
      );
    const firsts = [...item_coupons, ...cart_coupons].filter(({ selected, first }) => selected && first);
    const forNewcomers = firsts.reduce((sum, { amount }) => sum + amount, 0);
    const lines = [
      ...chosen('product', '상품 쿠폰', item_coupons),
      ...chosen('cart', '장바구니 쿠폰', cart_coupons),
    ];
    const total = price + forNewcomers;
    const rest = priceAfter(sale, lines) - total;
    return {
      variant,
      price,
      total,
      forNewcomers,
      rest,
      lines: [...lines, ...off('other', '29CM 할인', rest)],
    };
  });
  const best = cheapest(variants, ({ total }) => total);
  if (!best || best.rest < 0) return without('invalid');
  const text = '첫 구매 쿠폰까지 쓸 수 있을 때';
  return judged(sale, best.lines, {
    variant: best.variant,
    options: best.forNewcomers ? [{ label: '첫 구매', total: best.price, text }] : [],
  });
};

// ---- all other malls ------------------------------------------------------------------------------------

type Shown = NonNullable<MatchModelBody['shown']>[number];

/** A price that only one way of paying gives. */
const BY_PAYING = /카드|페이|pay|머니/i;
/** Less than that part of the price is what a benefit takes off, or another product's price. */
const LEAST_PART = 0.3;

/** `현대카드 5% 즉시할인 -4,900원`, `현대카드 결제 시 4,900원 즉시 할인`. */
const PAY_OFF =
  /([\p{L}.]*(?:카드|페이|pay|머니))(?:[^\d원]|\d+%)*?-?((?:\d{1,3}(?:,\d{3})+|\d{3,7}))\s*원(?!\s*이상)/iu;

const payOff = (text: string, price: number) => {
  const [, name = '', digits = ''] = (/할인/.test(text) && PAY_OFF.exec(text)) || [];
  const amount = Number(digits.replaceAll(',', ''));
  return amount > 0 && amount < price * LEAST_PART ? [{ label: `${name} 할인`, amount }] : [];
};

export const shownBenefit = (
  { shown = [], pays = [], sale_price, shown_login }: MatchModelBody,
  payDiscount: boolean,
): Judged => {
  const likely = shown.filter(
    ({ amount }) =>
      amount > 0 && (!sale_price || (amount <= sale_price && amount >= sale_price * LEAST_PART)),
  );
  if (!likely.length) return without(shown_login ? 'not_logged_in' : 'not_shown');
  const isByPaying = ({ label }: Shown) => BY_PAYING.test(label);
  const forAll = cheapest(
    likely.filter(one => !isByPaying(one)),
    ({ amount }) => amount,
  );
  const sale = sale_price ?? Math.max(...likely.map(({ amount }) => amount));
  const plain = forAll?.amount ?? sale;
  const benefits = off('shown', `${forAll?.label} 적용`, sale - plain);

  const ways = [
    ...likely
      .filter(isByPaying)
      .map(({ label, amount }) => ({ label: `${label} 적용`, amount: plain - amount })),
    ...pays.flatMap(text => payOff(text, plain)),
  ].filter(({ amount }) => amount > 0);
  const best = cheapest(ways, ({ amount }) => -amount);
  if (payDiscount && best) benefits.push(...off('pay', best.label, best.amount));
  // A card that is named twice is one way to pay.
  const distinct = [...new Map(ways.map(way => [way.amount, way])).values()];
  const others = distinct.filter(({ amount }) => !payDiscount || amount !== best?.amount);
  return judged(sale, benefits, {
    options: others.map(({ label, amount }) => ({ label, total: plain - amount, text: label })),
  });
};
