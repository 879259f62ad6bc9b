/**
 * Where the demo user's purchases go: what he has bought in the malls, he sells on the markets some days later. Each
 * market's own records show it in their own form.
 */
import { CATALOGUE, type MarketGood } from './catalogue.ts';
import { listingsAt } from './listings.ts';
import { makeOrders } from './purchases.ts';

const DAY = 86_400_000;
/** The malls whose goods he resells. */
const MALLS = ['musinsa', 'cm29', 'ssg', 'abcmart', 'lotteon', 'ssf', 'wconcept', 'lfmall'];
/** His accounts there, in turn. */
const ACCOUNTS = ['kream', 'poizon', 'kreampartner', 'poizonp'] as const;
export type SellingAccount = (typeof ACCOUNTS)[number];

/** No purchase of the last days is sold yet. */
const LEAST_DAYS = 3;

export interface Unit {
  good: MarketGood;
  size: string;
}
interface Bought extends Unit {
  at: number;
}

const made = new Map<number, Bought[]>();

/** What has arrived and was kept, each piece once, the latest first. */
const boughtUntil = (now: number): Bought[] => {
  const day = Math.floor(now / DAY);
  if (!made.has(day)) {
    const orders = MALLS.flatMap(mall => makeOrders(mall, listingsAt(mall), now));
    const units = orders.flatMap(({ at, lines }) =>
      lines
        .filter(({ passage }) => passage === 'arrived')
        .flatMap(({ listing, option, qty }) => {
          const good = CATALOGUE.find(({ no }) => no === listing.good.no);
          return good?.onlyAt || !good ? [] : Array(qty).fill({ good, size: option.size, at });
        }),
    );
    made.set(
      day,
      units.sort((one, other) => other.at - one.at),
    );
  }
  return made.get(day)!;
};

/**
 * What he has sold there, by its place in a list with one sale every so many days, the latest first; and what still
 * waits for a buyer. Before the place `first` the list holds other sales.
 */
export const resoldAt = (account: SellingAccount, now: number, everyDays: number, first = 0) => {
  const sold = new Map<number, Unit>();
  const offered: Unit[] = [];
  const own = boughtUntil(now).filter((_, at) => ACCOUNTS[at % ACCOUNTS.length] === account);
  for (const { at, ...unit } of own) {
    let place = Math.floor(((now - at) / DAY - LEAST_DAYS) / everyDays);
    while (sold.has(place)) place -= 1;
    if (place >= first) sold.set(place, unit);
    else offered.push(unit);
  }
  return { sold, offered };
};
