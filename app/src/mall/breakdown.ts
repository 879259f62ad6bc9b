/** What a product costs after all benefits, line by line: the server's sums, with the names that only the page knows. */
import type { BenefitBreakdown, BenefitLine } from '../../contract/page/product.ts';
import type { BenefitAnswer } from '../../contract/server.ts';
import type { BenefitLabel } from './musinsa/labels.ts';

/** What the page called its benefits, in the order in which the server was told of them. */
export interface BenefitLabels {
  product?: BenefitLabel[];
  cart?: BenefitLabel[];
  promos?: BenefitLabel[];
  grade?: string;
  missing?: true;
}

interface RawBenefits {
  sale_price: number;
  prepay_rate?: number;
  prepay_extra?: number;
  member_point?: number;
}

const UNCONFIRMED = { product: '상품 쿠폰', cart: '장바구니 쿠폰', promos: '결제 혜택' };
type Listed = keyof typeof UNCONFIRMED;

const won = (amount: number) => `${amount.toLocaleString('ko-KR')}원`;

const labelAt = (labels: BenefitLabels, list: Listed, index: unknown) => {
  const found = Number.isInteger(index) ? labels[list]?.[index as number] : undefined;
  return found?.name
    ? { label: found.name, details: found.details, confirmed: true }
    : { label: UNCONFIRMED[list], details: [], confirmed: false };
};

const prepayDetails = ({ prepay_rate = 0, prepay_extra = 0 }: RawBenefits) => [
  `적립 예정 ${prepay_rate}%${prepay_extra ? ` + 추가 적립 ${won(prepay_extra)}을` : '를'} 미리 할인`,
];

type Line = BenefitAnswer['lines'][number];

/** How each kind of line gets its name. */
const NAMES: Record<
  string,
  (line: Line, raw: RawBenefits, labels: BenefitLabels) => Omit<BenefitLine, 'kind' | 'amount'>
> = {
  product: ({ ref }, _, labels) => labelAt(labels, 'product', ref),
  cart: ({ ref }, _, labels) => labelAt(labels, 'cart', ref),
  promo: ({ promo }, _, labels) => labelAt(labels, 'promos', promo),
  grade: ({ label }, _, { grade }) => ({
    label: `등급 할인 (${grade ? `${grade} · ` : ''}${/\(([^)]*)\)/.exec(label)?.[1] ?? ''})`,
    details: [],
    confirmed: true,
  }),
  prepay: (_, raw) => ({ label: '적립금 선할인', details: prepayDetails(raw), confirmed: true }),
  point: (_, { member_point = 0 }) => ({
    label: `적립금 사용 (${won(member_point)} 보유)`,
    details: [],
    confirmed: true,
  }),
};

/** Nothing when the server has not reckoned, or nothing was read. */
export const assemble = (
  calc: BenefitAnswer | null | undefined,
  raw: RawBenefits | null | undefined,
  labels: BenefitLabels = {},
): BenefitBreakdown | null => {
  if (!Array.isArray(calc?.lines) || !raw) return null;
  const lines = calc.lines.map(line => ({
    kind: line.kind,
    amount: line.amount,
    ...(NAMES[line.kind]?.(line, raw, labels) ?? { label: line.label, details: [], confirmed: true }),
  }));
  const reference = (calc.reference ?? []).map(({ qty, total, per_unit, coupon_amount = 0, ref }) => {
    const { label: name, ...found } = labelAt(labels, 'cart', ref);
    return { qty, total, per_unit, coupon_amount, name, ...found };
  });
  const off = lines.reduce((sum, { amount }) => sum + Math.abs(Math.round(amount)), 0);
  const isWhole = raw.sale_price - off === calc.total;
  return {
    total: calc.total,
    sale_price: calc.sale_price,
    lines,
    reference,
    options: (calc.options ?? [])
      .slice(0, 5)
      .filter(({ total }) => Number.isInteger(total))
      .map(({ label, total, text }) => ({
        label: String(label ?? '').slice(0, 20),
        total,
        text: String(text ?? '').slice(0, 120),
      })),
    sum_ok: isWhole,
    partial: !isWhole || lines.some(({ confirmed }) => !confirmed) || labels.missing === true,
  };
};
