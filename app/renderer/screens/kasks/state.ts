/** The lines of the sheet as the program last told them. */
import type { AskRow } from '../../../contract/page.ts';

export const KA = {
  rows: [] as AskRow[],
  by: new Map<string, AskRow>(),
  /** A run goes on, started here or elsewhere. */
  busy: false,
  /** This screen has started it and waits for its answer. */
  ui: false,
};

/** The next run takes these. */
export const kaCan = ({ error, status }: AskRow) => !error && (status === 'wait' || status === 'fail');
