/**
 * What the frame of the program asks of the features. Each feature puts its own answer here when it is set up; until
 * then the program behaves as if it were at rest. Ask this object each time, never a copy: answers come late.
 */
import type { Page } from '../../shell/types.ts';
import type { Result } from '../contract/page.ts';

export type Tool = 'kasks' | 'kbids' | 'kstore';

export const features = {
  // ---- auto sourcing ----
  autoRuns: () => false,
  stopAuto: (): unknown => null,
  /** The program ends in the middle of a run, perhaps. */
  endAuto: () => {},
  /** The fees have changed: so has what each product would leave. */
  renewAuto: () => {},
  /** The mall of a product's address, if auto sourcing knows it, and by what the product is matched there. */
  platformOf: (_url: string): string | null => null,
  matchKeyOf: (_platform: string, _url: string): string | null => null,
  /** Puts a list page, with the user's note on it, among those that auto sourcing reads. */
  addToAuto: (_url: string, _memo: string): Result => ({ ok: false }),

  // ---- the live scan ----
  /** The scan in the background leaves malls and markets to the user. */
  yieldToUser: async (): Promise<unknown> => null,
  /** These two as for auto sourcing. */
  endScan: () => {},
  renewScan: () => {},

  // ---- the KREAM tools ----
  /** Whether a tool is at work, and so whether its views must go on painting out of sight. */
  busy: { kasks: () => false, kbids: () => false, kstore: () => false } as Record<Tool, () => boolean>,

  // ---- markets ----
  closeMarkets: () => {},
  /** Looks in the market's own windows whether the user is logged in there, and notes it. */
  verifyMarket: async (_site: string): Promise<unknown> => null,

  // ---- malls and logins ----
  /** The user's login there is taken out, perhaps for that of another account. */
  leaveSite: (_site: string) => {},
  /** The page that the user looks at: does it show whether he is logged in? */
  observeVisible: async (_page: Page): Promise<boolean> => false,
  fixVisibleLogin: (_page: Page) => {},
  /** The page is before the user all the same: on his phone. */
  isOnPhone: (_page: Page) => false,
  /** Asks the mall view's script to look at its page again. */
  pollSite: () => {},
  /** In a page of Musinsa: whether its visitor is a member there, by what he gets to see of a product. */
  pageProbeMusinsa: (_item: string): boolean | null | Promise<boolean | null> => null,

  // ---- the user's account ----
  /** After each login. */
  startBackground: () => {},
};
