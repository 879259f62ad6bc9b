/** The lines of the sheet as the program last told them. */
import type { AskRow } from '../../../contract/page.ts';
import { runPanel } from '../../frame/runs.ts';

export const KA = {
  rows: [] as AskRow[],
  by: new Map<string, AskRow>(),
  /** A run goes on, started here or elsewhere. */
  busy: false,
  /** This screen has started it and waits for its answer. */
  ui: false,
};

export const panel = runPanel('ka', '등록');
