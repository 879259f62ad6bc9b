/** What a reading has left out: whoever adds up the sales of some days says so only where one of theirs may be missing. */
import type { SalesRange } from '../../../contract/kream.ts';

export interface Missing {
  /** Of sales that were not looked at yet; empty for one whose day nobody knows. */
  days: string[];
  /** There may be others up to this day, since the latest come first; empty when all are known. */
  upTo: string;
}

const LATEST = '9999-12-31';

export const NOTHING: Missing = { days: [], upTo: '' };
export const EVERYTHING: Missing = { days: [], upTo: LATEST };

/** All before a list broke off. */
export const before = (day: string): Missing => ({ days: [], upTo: day || LATEST });

/** A sale without a day may be of any. */
export const isWithin = (day: string, { start, end }: Pick<SalesRange, 'start' | 'end'>) =>
  !day || (day >= start && day <= end);

export const isMissing = ({ days, upTo }: Missing, range: Pick<SalesRange, 'start' | 'end'>) =>
  (upTo !== '' && range.start <= upTo) || days.some(day => isWithin(day, range));
