/**
 * The market around the seller: his own asks stand in the lists among those of others, who undercut him and leave
 * again. Switched on in the site's `habits`: `crowded` shows them, `restless` lets them come and go by themselves.
 */
import type { MarketGood } from '../../../catalogue.ts';
import { chance, quotesOf } from '../../../quotes.ts';
import type { Visit } from '../../site.ts';
import type { Crowd } from '../records.ts';
import { type Seller, sellerAt } from './seller.ts';

const MINUTE = 60_000;
const MOVE_MS = 5 * MINUTE;

interface Own {
  id: string;
  good: MarketGood;
  size: string;
  price: number;
  kind: Crowd['kind'];
}
const ownOf = ({ asks, stored }: Seller): Own[] => [
  ...asks.map(({ id, good, size, price }) => ({ id, good, size, price, kind: 'normal' as const })),
  ...stored.flatMap(({ id, good, size, price, isFlawed }) =>
    price ? [{ id, good, size, price, kind: isFlawed ? ('f95' as const) : ('fast' as const) }] : [],
  ),
];

const move = (seller: Seller, now: number) => {
  const turn = Math.floor(now / MOVE_MS);
  if (seller.marketTurn === turn) return;
  seller.marketTurn = turn;
  for (const { id, good, size, price, kind } of ownOf(seller)) {
    const luck = chance('rival', id, turn);
    if (luck > 0.999 && kind === 'normal') seller.sell(id);
    if (luck > 0.1) continue;
    const cheaper = price - 1_000 * (1 + Math.floor(luck * 30));
    const { bid } = quotesOf('kream', good, now).find(quote => quote.size === size) ?? {};
    // For less he would sell at once.
    if (cheaper <= (bid ?? 0)) continue;
    const until = now + (10 + Math.floor(luck * 300)) * MINUTE;
    seller.rivals.push({ no: good.no, size, price: cheaper, kind, until });
  }
};

/** What is offered of a good beside the market's usual offers. */
export const crowdOf = ({ site, habits, now }: Visit, { no }: MarketGood): Crowd[] => {
  if (!habits.has('crowded')) return [];
  const seller = sellerAt(site);
  if (habits.has('restless')) move(seller, now);
  seller.rivals = seller.rivals.filter(({ until }) => until > now);
  const own = ownOf(seller).filter(({ good }) => good.no === no);
  return [...own, ...seller.rivals.filter(rival => rival.no === no)].map(({ size, price, kind }) => ({
    size,
    price,
    kind,
  }));
};
