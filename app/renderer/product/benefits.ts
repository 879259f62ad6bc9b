/** Line by line, how a product's price after benefits comes about. */
import type { BenefitBreakdown, BenefitLine, BenefitReference } from '../../contract/page.ts';
import { won } from '../frame/format.ts';
import { el } from '../frame/state.ts';
import { type Fold, fillFold } from './fold.ts';

/** `from` the mall: its words stay as they are where the program has none for them. */
function benefitRow(label: string, details: string[][], amount = '', look = ''): HTMLElement {
  const row = el('div', 'kv');
  const text = el('span');
  text.append(el('span', look, label), ...details.map(detailOf));
  row.append(text);
  if (amount) row.append(el('span', 'v', amount));
  return row;
}

/** A sentence around values comes in parts, so that each can be translated. */
function detailOf(parts: string[]): HTMLElement {
  const detail = el('small');
  detail.append(...parts);
  return detail;
}

const UNSURE = 'tag warn';
const each = (details: string[]) => details.map(detail => [detail]);

const lineRow = ({ label, details, amount, confirmed }: BenefitLine) =>
  benefitRow(
    label,
    each(details),
    `${amount < 0 ? '-' : ''}${won(Math.abs(amount))}`,
    confirmed ? '' : UNSURE,
  );

function referenceRow({ name, details, qty, total, per_unit, coupon_amount }: BenefitReference): HTMLElement {
  const price = [`${qty}개 구매 시 총 ${won(total)} (개당 ${won(per_unit)})`];
  if (coupon_amount) price.push(' · ', `이 쿠폰 -${won(coupon_amount)}`);
  return benefitRow(name, [...each(details), price]);
}

const heading = (text: string) => el('p', 'note', text);

/** What makes the rows; the page's own sum is not asked for. */
type Shown = Pick<BenefitBreakdown, 'lines' | 'partial' | 'reference' | 'options'>;

function rowsOf({ lines, partial, reference, options }: Shown): HTMLElement[] {
  const rows = lines.map(lineRow);
  if (partial) {
    const text = '일부 혜택 미확인 — 쿠폰 이름이나 금액 합계를 확인하지 못한 항목이 있어요.';
    rows.push(benefitRow(text, [], '', UNSURE));
  }
  if (reference.length) rows.push(heading('참고 (예상할인가에 포함 안 됨)'), ...reference.map(referenceRow));
  if (options.length) {
    rows.push(
      heading('참고: 다른 결제수단·멤버십 조건 가격 (예상할인가에 포함 안 됨)'),
      ...options.map(({ label, text, total }) =>
        benefitRow(label, text && text !== label ? [[text]] : [], won(total)),
      ),
    );
  }
  return rows.length ? rows : [benefitRow('할인 내역을 읽지 못했어요.', [])];
}

export function fillBenefit(fold: Fold, benefit: Shown | null): void {
  fillFold(fold, benefit ? rowsOf(benefit) : []);
  fold.button.disabled = !benefit;
}
