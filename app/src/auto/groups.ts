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

export const isSoldOut = ({ stock }: AutoItem) => !!stock?.length && stock.every(({ qty }) => qty === 0);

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

/** Puts the items of that model in order; gives those that the page must see anew. */
export const regroup = (items: AutoItem[], model: string): AutoItem[] => {
  const group = model.toUpperCase();
  const offers: AutoOffer[] = [];
  const concerned: AutoItem[] = [];
  for (const item of items) {
    // Most differ by their length already, which is much quicker to tell.
    const isOfModel = item.model_no?.length === group.length && groupOf(item) === group;
    if (!isOfModel && item.grp !== group) continue;
    concerned.push(item);
    const price = isOfModel && item.status !== 'error' && item.status !== 'skip' ? offerPrice(item) : null;
    if (price !== null) offers.push(offerOf(item, price));
  }
  offers.sort(order);
  const [first] = offers;
  const members = new Set(offers.map(({ no }) => no));
  return concerned.filter(item => {
    const isMember = members.has(item.no);
    const before = JSON.stringify([item.dup, item.offers]);
    put(item, 'dup', isMember && item.no !== first!.no ? first!.no : undefined);
    put(item, 'offers', item.no === first?.no && offers.length > 1 ? offers : undefined);
    put(item, 'grp', isMember ? group : undefined);
    return JSON.stringify([item.dup, item.offers]) !== before;
  });
};
