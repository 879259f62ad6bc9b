/** What the lanes share. */
import type { AutoItem, Market } from '../../contract/page.ts';
import { srcOf } from './malls.ts';
import type { Engine } from './parts.ts';

export interface Lanes {
  list: string[];
  closed: boolean;
  failure: unknown;
  /** The source lane has ended. */
  isRead: boolean;
  working: Record<Market, string | null>;
  /** Malls whose last products are read without regard to the markets. */
  draining: Set<string>;
  /** Finds that were read once more, since their price had grown old. */
  renewed: Set<string>;
  tasks: Promise<void>[];
}

/** Those that can be worked on: the others' mall is still to come in this round. */
export const itemsOf = ({ records, run }: Engine, lanes: Lanes): AutoItem[] =>
  lanes.list.flatMap(no => {
    const item = records.item(no);
    return item && !run.isStillToCome(srcOf(item)) ? item : [];
  });
