/** Readings that have lacked something: the next one with the same login goes on past what is known. */
import type { OrderMall } from '../../contract/page/erp.ts';
import { isOfLogin } from './gone-from-list.ts';
import { type Unfinished, unfinished } from './orders-on-disk.ts';

/** What the next reading brings to an end. It may be another login's: then that one is read to its end, too. */
export const begunAt = (shop: OrderMall): Unfinished | undefined =>
  unfinished.of(shop).find(({ isAside }) => !isAside);

interface Ended {
  /** The orders that the list has named. */
  listed: string[] | undefined;
  /** It went on past what is known. */
  readsOn: boolean;
  /** What it leaves to the next one, if anything. */
  left: Omit<Unfinished, 'order' | 'isAside'> | undefined;
}

/**
 * Notes how a reading has ended. What was begun with another login waits until that one is back: answers whether it is,
 * and another reading is due.
 */
export const noteEnd = (shop: OrderMall, { listed = [], readsOn, left }: Ended): boolean => {
  const before = unfinished.of(shop);
  const isOwn = isOfLogin(shop, listed);
  const { own = [], others = [] } = Object.groupBy(before, ({ order }) =>
    order === undefined || isOwn(order) ? 'own' : 'others',
  );
  const due = readsOn ? [] : own;
  const parts = left ? [left, ...due] : due;
  const next: Unfinished = {
    full: parts.some(({ full }) => full),
    opened: parts.flatMap(({ opened }) => opened),
    order: listed[0],
  };
  const aside = others.map(one => ({ ...one, isAside: true }));
  if (before.length || left) unfinished.set(shop, parts.length ? [next, ...aside] : aside);
  return due.length > 0;
};
