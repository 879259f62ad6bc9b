/** A looked-up product of which only what a test is about is told. */
import type { SingleListItem } from '../../app/contract/page.ts';

export const itemOf = (known: Partial<SingleListItem> = {}): SingleListItem => ({
  id: 'a1',
  model_no: '',
  title: '',
  brand: '',
  shop: '',
  url: '',
  price: null,
  thumb: '',
  added_at: '2026-03-02T00:00:00.000Z',
  benefit: null,
  benefit_status: 'none',
  market: null,
  picks: {},
  remappable: false,
  stockable: false,
  warnings: [],
  ...known,
});

/** Costs its buyer so much after benefits. */
export const costs = (total: number) => ({
  total,
  sale_price: total,
  lines: [],
  reference: [],
  options: [],
  sum_ok: true,
  partial: false,
});
