/**
 * The market around the seller: his own asks, those at the partner centre too, stand in the lists among those of others,
 * who undercut him and leave again. Switched on in the site's `habits`: `crowded` shows them, `restless` lets them come and go by themselves.
 */
import type { MarketGood } from '../../../catalogue.ts';
import { chance, quotesOf } from '../../../quotes.ts';
import { centreAt } from '../../kream-partner/account.ts';
import type { SiteControl, Visit } from '../../site.ts';
import type { Crowd } from '../records.ts';
import { sellerAt } from './seller.ts';

const MINUTE = 60_000;
const MOVE_MS = 5 * MINUTE;

interface Own {
  id: string;
  good: MarketGood;
  size: string;
  price: number;
  kind: Crowd['kind'];
}
const ownAt = (site: SiteControl): Own[] => {
  const { asks, stored } = sellerAt(site);
  const isPartner = site.id === 'kreampartner';
  const inStorage = isPartner ? centreAt(site).stored : new Set();
  return [
    ...asks.map(({ id, good, size, price }) => {
      const kind = inStorage.has(id) ? ('fast' as const) : ('normal' as const);
      return { id, good, size, price, kind };
    }),
    ...(isPartner ? [] : stored).flatMap(({ id, good, size, price, isFlawed }) =>
      price ? [{ id, good, size, price, kind: isFlawed ? ('f95' as const) : ('fast' as const) }] : [],
    ),
  ];
};

const move = (site: SiteControl, now: number) => {
  const seller = sellerAt(site);
  const turn = Math.floor(now / MOVE_MS);
  if (seller.marketTurn === turn) return;
  seller.marketTurn = turn;
  for (const { id, good, size, price, kind } of ownAt(site)) {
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
  if (habits.has('restless')) move(site, now);
  return (['kream', 'kreampartner'] as const)
    .map(id => site.other(id))
    .flatMap(account => {
      const seller = sellerAt(account);
      seller.rivals = seller.rivals.filter(({ until }) => until > now);
      const own = ownAt(account).filter(({ good }) => good.no === no);
      return [...own, ...seller.rivals.filter(rival => rival.no === no)];
    })
    .map(({ size, price, kind }) => ({ size, price, kind }));
};
