/** What the screen knows of the user's sell bids. */
import type { BidRow } from '../../../contract/page.ts';

/** What became of a bid in a run of this screen. */
export interface Verdict {
  status: 'ok' | 'fail' | 'skip';
  reason: string;
}

export const KB = {
  rows: [] as BidRow[],
  /** The ones that the last selection has chosen: they are shown. */
  picked: new Set<string>(),
  ticked: new Set<string>(),
  state: new Map<string, Verdict>(),
  busy: false,
  /** They failed in the last run, or it never came to them. */
  lastFails: [] as string[],
  filtered: false,
};

/** Shown, and not gone yet. */
export function kbCan(id: string): boolean {
  const verdict = KB.state.get(id);
  return KB.picked.has(id) && (!verdict || verdict.status === 'fail');
}
export const deletable = () => KB.rows.map(({ id }) => id).filter(kbCan);
