/** Runs in a page of Musinsa: what its coupons and promotions are called, and under which conditions they hold. */
import { type Loose, textOf, whole } from '../mall-api.ts';

export interface BenefitLabel {
  name: string;
  details: string[];
}

/** 15,000 is 1만5천원. */
const amountWords = (amount: number): string => {
  // Zero and negative amounts give an empty text, without the 원.
  if (amount <= 0) return '';
  const [tenThousands, rest] = [Math.floor(amount / 10_000), amount % 10_000];
  // 12,500 leaves a rest of 2,500, which is no full thousand, so it becomes 1만2,500원; for 20,000
  // the rest is 0 and this part is dropped, giving 2만원.
  const small = rest % 1000 === 0 ? `${rest / 1000}천` : rest.toLocaleString('en-US');
  return `${tenThousands ? `${tenThousands}만` : ''}${rest ? small : ''}원`;
};

const dateWords = (value: unknown): string => {
  // Skips the century: 2025-03-09 becomes 25.03.09 까지. Without a match year stays undefined, and
  // the result is empty.
  const [, year, month, day] = /\d{2}(\d{2})[-.](\d{2})[-.](\d{2})/.exec(String(value ?? '')) ?? [];
  return year ? `${year}.${month}.${day} 까지` : '';
};

export const couponLabel = (coupon: Loose): BenefitLabel => {
  const count = coupon.quantityYn === 'Y' ? whole(coupon.lowQuantity) : 0;
  // A missing priceYn counts as Y, whereas the quantity above needs an explicit Y.
  const least = (coupon.priceYn ?? 'Y') === 'Y' ? whole(coupon.lowPrice) : 0;
  const most = coupon.maxLimitYn === 'N' ? 0 : whole(coupon.maxLimitAmount);
  const conditions = [
    count > 1 && `${count}개 이상 구매 시`,
    least > 0 && `${amountWords(least)} 이상 구매 시`,
    most > 0 && `최대 ${amountWords(most)} 할인`,
  ].filter(Boolean);
  // The second date serves whenever the first yields no readable one, not just when it is missing.
  const until = dateWords(coupon.useToDate) || dateWords(coupon.expireDateTime);
  return {
    name: textOf(coupon.couponName, 120).trim(),
    details: [conditions.join(' '), until].filter(Boolean),
  };
};

export const promotionLabel = (promotion: Loose): BenefitLabel => {
  const way = [textOf(promotion.applyPayKindName, 30).trim(), textOf(promotion.applyCardName, 40).trim()];
  const name = way.filter(Boolean).join(' × ');
  const least = whole(promotion.minAmount);
  const title = textOf(promotion.promotionTitle, 80).trim();
  // Without a pay kind or card the name stays empty, even where a minimum amount is set.
  return {
    name: name && least > 0 ? `${name} ${amountWords(least)} 이상 결제 시` : name,
    details: title ? [title] : [],
  };
};

export const LABEL_KIT = { amountWords, dateWords, couponLabel, promotionLabel };
