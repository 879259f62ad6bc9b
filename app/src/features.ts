/**
 * What the frame of the program asks of the features. Each feature puts its own answer here when it is set up; until
 * then the program behaves as if it were at rest.
 */
import type { Page } from '../../shell/types.ts';

export type Tool = 'kasks' | 'kbids' | 'kstore';

export const features = {
  autoRuns: () => false,
  /** Whether a tool is at work, and so whether its views must go on painting out of sight. */
  busy: { kasks: () => false, kbids: () => false, kstore: () => false } as Record<Tool, () => boolean>,
  stopAuto: () => {},
  reloadAuto: () => {},
  closeMarkets: () => {},
  forgetAlerts: () => {},
  /** The page that the user looks at: does it show whether he is logged in? */
  observeVisible: async (_page: Page): Promise<boolean> => false,
  fixVisibleLogin: (_page: Page) => {},
  /** Asks the mall view's script to look at its page again. */
  pollSite: () => {},
  /** Looks in the market's own windows whether the user is logged in there, and notes it. */
  verifyMarket: async (_site: string): Promise<unknown> => null,
  /** In a page of Musinsa: whether its visitor is a member there, by what he gets to see of a product. */
  pageProbeMusinsa: (_item: string): boolean | null | Promise<boolean | null> => null,
  startBackground: () => {},
  /** The mall of a product's address, if auto sourcing knows it, and by what the product is matched there. */
  platformOf: (_url: string): string | null => null,
  matchKeyOf: (_platform: string, _url: string): string | null => null,
  /** Looks for pictures of ledger lines that have none. */
  fillErpThumbs: () => {},
};
