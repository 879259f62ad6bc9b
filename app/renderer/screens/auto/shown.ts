/** The product in the panel: the one that the user has opened, or else the one that the run is at. */
import type { AutoItem } from '../../../contract/page.ts';
import { AUTO } from './job.ts';

/** What the run was at last stays when it is over. */
let latest = '';

export function shownItem(): AutoItem | null {
  latest = AUTO.job?.current ?? latest;
  return AUTO.items.get(AUTO.pinned ?? latest) ?? null;
}
