/** What the order pages of all malls have in common. */
import { type Bought, type Order, ordersAt } from '../purchases.ts';
import { type Mall, shelf } from './mall.ts';
import { shopFront } from './shop.ts';
import type { Visit } from './site.ts';

export const isGone = ({ passage }: Bought) => passage === 'cancelled' || passage === 'returned';

/** How most malls say where a line is. */
export const STATES = {
  ordered: '결제완료',
  sent: '배송중',
  arrived: '배송완료',
  cancelled: '취소완료',
  returned: '반품완료',
};

/** What comes off an order is taken off the first line that was kept, where a mall has it so. */
export const offOf = (order: Order, line: Bought) =>
  line === order.lines.find(one => !isGone(one)) ? order.coupon + order.points : 0;

export const ordersDesk = (facts: Mall) => {
  const { all: listings, pictureOf } = shelf(facts);
  const { show, members } = shopFront(facts);
  return {
    pictureOf,
    show,
    members,
    ordersOf: ({ site }: Visit) => ordersAt(site, { id: facts.id, listings }),
  };
};

/** The orders of a page, counted from 1. */
export const pageOf = <T>(all: T[], page: number, size: number) => all.slice((page - 1) * size, page * size);

/** Of which the pages before show so many lines. */
export type OrderPart = Order & { before: number };
/** The same where a page holds so many lines, and may end inside an order. */
export const linesPage = (orders: Order[], page: number, size: number): OrderPart[] => {
  const lines = orders.flatMap(order => order.lines.map(line => ({ order, line })));
  return [...Map.groupBy(pageOf(lines, page, size), ({ order }) => order)].map(([order, part]) => ({
    ...order,
    lines: part.map(({ line }) => line),
    before: order.lines.indexOf(part[0]!.line),
  }));
};
export const linesIn = (orders: Order[]) => orders.flatMap(({ lines }) => lines).length;

const DAY = 86_400_000;
export const daysBefore = (visit: Visit, days: number) => ({ at: visit.now - days * DAY });

/**
 * What a pager shows at once: ten numbers, with an arrow to those before and one to those behind. That one stays on the
 * last page of some malls, and leads there.
 */
export const inTens = (page: number, pages: number, isNextKept = false) => {
  const first = Math.floor((page - 1) / 10) * 10 + 1;
  const last = Math.min(pages, first + 9);
  const numbers = Array.from({ length: last - first + 1 }, (_, at) => ({
    name: String(first + at),
    to: first + at,
  }));
  return [
    ...(first > 1 ? [{ name: '이전', to: first - 1 }] : []),
    ...numbers,
    ...(last < pages || isNextKept ? [{ name: '다음', to: Math.max(1, Math.min(last + 1, pages)) }] : []),
  ];
};

/** Habits of every mall: its lists don't say how much they hold, or that they hold more than they show. */
export const toldBy = ({ habits }: Visit, count: number) =>
  habits.has('untold') ? undefined : habits.has('overcounted') ? count + 3 : count;
/** Another one: its pages show the latest orders, whatever period they are asked for. */
export const keepsPeriod = (visit: Visit) => visit.habits.has('own-period');
