/** The product on the registration card, with a row for each size. There is one card. */
import { type PriceUpdate, type RegRow, STEPS } from '../../../../contract/price.ts';
import { push } from '../../../core/requests.ts';

export const card = {
  /** By key, in the product's order. */
  rows: new Map<string, RegRow>(),
  /** A product is being looked up. */
  busy: false,
};
export const published = () => [...card.rows.values()];

/** A size on the card whose order waits or is being carried out. */
export const orderOf = (key: string) => `reg:${key}`;

export type Base = Pick<RegRow, 'pid' | 'name' | 'model' | 'brand' | 'thumb' | 'category'>;
export type Size = Pick<RegRow, 'size' | 'sizeShow' | 'normal' | 'fast' | 'f95' | 'bid' | 'ask'>;

export const rowOf = (base: Base, size: Size): RegRow => ({
  ...base,
  ...size,
  key: `${base.pid}:${size.size}`,
  sales: [],
  vol: null,
  plan: null,
  state: '',
  note: '',
  floor: null,
  ceil: null,
  step: STEPS[0],
  raise: false,
  auto: false,
});

type News = Extract<PriceUpdate, { type: 'reg' }>;
export const tell = (news: Pick<News, 'msg' | 'batchDone'> = {}) =>
  push('onKprice', { type: 'reg', rows: published(), busy: card.busy, ...news });
