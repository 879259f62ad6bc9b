/** What the seller has at the partner centre beside his asks. */
import type { MarketGood } from '../../catalogue.ts';
import { sellerAt } from '../kream/selling/seller.ts';
import { memory } from '../site.ts';

/** Goods in KREAM's storage that have no price yet. */
export interface Waiting {
  good: MarketGood;
  size: string;
  qty: number;
  isFlawed: boolean;
}

/** In a test: `centreAt(world.site('kreampartner'))`. The asks themselves are the seller's. */
export const centreAt = memory(site => {
  const { asks } = sellerAt(site);
  const third = (n: number) => n % 3 === 2;
  return {
    /** Asks whose goods lie in KREAM's storage. */
    stored: new Set(asks.filter((_, n) => third(n)).map(({ id }) => id)),
    /** Asks whose goods go there when the inspection holds them. */
    converts: new Set<string>(),
    waiting: asks
      .slice(0, 6)
      .map(({ good, size }, n): Waiting => ({ good, size, qty: 1 + (n % 3), isFlawed: n === 4 })),
    renewals: 0,
  };
}, 'centre');
