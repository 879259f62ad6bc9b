/** What a product costs after all benefits, line by line: the server's sums, with the names that only the page knows. */
import type { CardRef } from './card-ref.ts';

export interface BenefitLine {
  kind: string;
  label: string;
  /** Won; below 0 for a discount. */
  amount: number;
  details: string[];
  /** The benefit was found among those that the page named. */
  confirmed: boolean;
}

export interface BenefitReference {
  qty: number;
  total: number;
  per_unit: number;
  coupon_amount: number;
  name: string;
  details: string[];
  confirmed: boolean;
}

export interface BenefitBreakdown {
  total: number;
  sale_price: number;
  lines: BenefitLine[];
  reference: BenefitReference[];
  /** Prices under other conditions. */
  options: { label: string; total: number; text: string }[];
  /** The lines add up to the total. */
  sum_ok: boolean;
  /** Something could not be confirmed, or was not read. */
  partial: boolean;
  card_ref?: CardRef;
}
