/** What is known of the sales that the screen has asked for, and since when. */
import type { SalesView } from '../../../contract/page.ts';
import * as sales from './index.ts';
import { partnerSince, readPartnerSales } from './partner.ts';

const NOT_IN_SUMS = '그 전 판매는 합계에 없어요.';
const STORED_FROM = (day: string) => `보관 판매는 ${day}부터 읽었어요.`;
const CENTRE_FROM = (day: string) => `입점 판매는 ${day}부터 읽었어요.`;

/** For whoever takes all of the partner centre's sales; empty where none is missing. */
export const partnerGap = (): string => {
  const since = partnerSince();
  return since && CENTRE_FROM(since);
};

export const salesView = (): SalesView => {
  const range = sales.getQuery();
  if (!range) return { rows: [], gap: '' };
  const { start, kinds } = range;
  const stored = kinds.includes('storage') ? sales.storageSince() : '';
  const centre = readPartnerSales(range);
  const gap = [
    start < stored ? [STORED_FROM(stored), NOT_IN_SUMS] : [],
    start < centre.since ? [CENTRE_FROM(centre.since), NOT_IN_SUMS] : [],
  ];
  return { rows: sales.query(range, centre.rows), gap: gap.flat().join(' ') };
};
