/** Offers of the same model stand together: the cheapest that can be had speaks for all. */
import type { AutoItem, AutoOffer } from '../../contract/page.ts';
import { minAddFor } from '../mall/index.ts';
import { srcOf } from './malls.ts';

export const groupOf = ({ model_no }: AutoItem) => model_no?.toUpperCase() ?? '';

/** What is left may cost more than the product does. */
const offerPrice = ({ benefit, buy_basis, buy, price, card, stock, model_no }: AutoItem): number | null => {
  const own = Number.isFinite(benefit?.total) ? benefit!.total : buy_basis === 'benefit' ? buy : null;
  const cost = own ?? price ?? card?.price ?? null;
  return cost === null ? null : cost + minAddFor(stock, model_no ?? '');
};

const isSoldOut = ({ stock }: AutoItem) => !!stock?.length && stock.every(({ qty }) => qty === 0);

const offerOf = (item: AutoItem, price: number): AutoOffer => ({
  no: item.no,
  pf: srcOf(item),
  price,
  sale: item.price ?? item.card?.price ?? null,
  basis: item.buy_basis ?? 'sale',
  sold_out: isSoldOut(item),
  stock: Array.isArray(item.stock),
});

const order = (a: AutoOffer, b: AutoOffer) =>
  Number(a.sold_out) - Number(b.sold_out) ||
  a.price - b.price ||
  Number(b.basis === 'benefit') - Number(a.basis === 'benefit');

const put = <K extends 'dup' | 'offers' | 'grp'>(item: AutoItem, name: K, value: AutoItem[K]) => {
  if (value === undefined) delete item[name];
  else item[name] = value;
};

/** A child's shoe may have the number of an adult's, and is another one. */
const FOR_CHILDREN = /키즈|주니어|유아|아동|kids|junior/i;
const isForChildren = ({ name, card }: AutoItem) => FOR_CHILDREN.test(name || card?.name || '');

/** Puts the items of that model in order; gives those that the page must see anew. */
export const regroup = (items: AutoItem[], model: string): AutoItem[] => {
  const group = model.toUpperCase();
  const forAdults: AutoOffer[] = [];
  const forChildren: AutoOffer[] = [];
  const concerned: AutoItem[] = [];
  for (const item of items) {
    // Most differ by their length already, which is much quicker to tell.
    const isOfModel = item.model_no?.length === group.length && groupOf(item) === group;
    if (!isOfModel && item.grp !== group) continue;
    concerned.push(item);
    const price = isOfModel && item.status !== 'error' && item.status !== 'skip' ? offerPrice(item) : null;
    if (price !== null) (isForChildren(item) ? forChildren : forAdults).push(offerOf(item, price));
  }
  const joined = new Map<string, AutoOffer[]>();
  for (const offers of [forAdults, forChildren]) {
    offers.sort(order);
    for (const { no } of offers) joined.set(no, offers);
  }
  return concerned.filter(item => {
    const offers = joined.get(item.no) ?? [];
    const first = offers[0]?.no;
    const before = JSON.stringify([item.dup, item.offers]);
    put(item, 'dup', first === item.no ? undefined : first);
    put(item, 'offers', first === item.no && offers.length > 1 ? offers : undefined);
    put(item, 'grp', first ? group : undefined);
    return JSON.stringify([item.dup, item.offers]) !== before;
  });
};
