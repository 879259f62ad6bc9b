/**
 * What the demo user has bought in a mall within two years. Each mall's own pages show it in their own form; tests compare
 * with it what was read there. A test may add orders, or take all away.
 */
import { seedOf } from './goods.ts';
import type { Listing, Option } from './listings.ts';
import { memory, type Site, type SiteControl } from './sites/site.ts';

export type Passage = 'ordered' | 'sent' | 'arrived' | 'cancelled' | 'returned';

export interface Bought {
  /** One of the products of a bundle, where that was bought. */
  listing: Listing;
  option: Option;
  /** For one piece, with what its option costs more. */
  price: number;
  qty: number;
  passage: Passage;
}

export interface Order {
  /** Counts all orders of the mall from 1, the oldest first. */
  n: number;
  at: number;
  lines: Bought[];
  /** Off the order: by a coupon, and with points. */
  coupon: number;
  points: number;
  shipping: number;
  card: string;
}

const DAY = 86_400_000;
const HOUR = 3_600_000;
const CARDS = ['현대카드', '신한카드', '네이버페이', '카카오페이'];
const COUPON = 5_000;
const POINTS = 1_700;
const SHIPPING = 3_000;
const ARRIVES_MS = 2 * DAY;
const AGAIN_DAYS = 3;

/** Days ago, the latest first, and what was special about it. */
const PLAN: [days: number, special?: keyof typeof SPECIAL][] = [
  [1, 'fresh'],
  [6, 'twoSizes'],
  [15, 'reduced'],
  [29],
  [44, 'partCancelled'],
  [61],
  [88, 'pair'],
  [117, 'cancelled'],
  [143, 'bundle'],
  [178, 'shipped'],
  [211],
  [246, 'returned'],
  [301],
  [349],
  [392, 'reduced'],
  [457],
  [533, 'twoSizes'],
  [604],
  [688],
];

type Draft = Omit<Order, 'n' | 'at'>;

const SPECIAL = {
  fresh: order => ({ ...order, lines: order.lines.map(line => ({ ...line, passage: 'ordered' })) }),
  twoSizes: order => {
    const [line] = order.lines as [Bought];
    const { options } = line.listing;
    const other = options[(options.indexOf(line.option) + 1) % options.length]!;
    return { ...order, lines: [line, { ...line, option: other, price: line.listing.price + other.extra }] };
  },
  reduced: order => ({ ...order, coupon: COUPON, points: POINTS }),
  partCancelled: (order, another) => ({
    ...order,
    lines: [...order.lines, { ...another(), passage: 'cancelled' }],
  }),
  pair: order => ({ ...order, lines: order.lines.map(line => ({ ...line, qty: 2 })) }),
  cancelled: order => ({ ...order, lines: order.lines.map(line => ({ ...line, passage: 'cancelled' })) }),
  bundle: (order, _, bundle) => (bundle ? { ...order, lines: [bundle] } : order),
  shipped: order => ({ ...order, shipping: SHIPPING }),
  returned: (order, another) => ({
    ...order,
    lines: [{ ...another(), passage: 'returned' }, ...order.lines],
  }),
} satisfies Record<string, (order: Draft, another: () => Bought, bundle: Bought | null) => Draft>;

const buy = (listing: Listing, n: number): Bought => {
  const option = listing.options[seedOf(`size${n}${listing.no}`) % listing.options.length]!;
  return { listing, option, price: listing.price + option.extra, qty: 1, passage: 'arrived' };
};

/** `born`: when the plan was made. Since then he has bought again every few days, in each mall on another one. */
export const makeOrders = (mall: string, listings: Listing[], born: number, now = born): Order[] => {
  const plain = listings.filter(({ options, gone }) => options.length > 0 && !gone);
  const offered = listings.find(({ members }) => members.length > 0)?.members[1];
  let taken = seedOf(mall) % plain.length;
  const next = () => plain[taken++ % plain.length]!;
  const orderOf = (n: number, days: number, special?: keyof typeof SPECIAL): Order => {
    const order: Draft = {
      lines: [buy(next(), n)],
      coupon: 0,
      points: 0,
      shipping: 0,
      card: CARDS[n % CARDS.length]!,
    };
    const change = special && SPECIAL[special];
    const made = change ? change(order, () => buy(next(), n), offered ? buy(offered, n) : null) : order;
    return { ...(made as Draft), n, at: born - days * DAY - (seedOf(`${mall}${n}`) % 9) * HOUR };
  };
  const orders = PLAN.map(([days, special], at) => orderOf(PLAN.length - at, days, special));
  const since = (now - born) / DAY;
  for (let days = 1 + (seedOf(mall) % AGAIN_DAYS); days <= since; days += AGAIN_DAYS) {
    orders.unshift(orderOf(orders.length + 1, -days, 'fresh'));
  }
  for (const { lines } of orders.filter(({ at }) => now - at > ARRIVES_MS)) {
    for (const line of lines) if (line.passage === 'ordered') line.passage = 'arrived';
  }
  return orders;
};

const malls = memory(() => new Map<string, Order[]>());

/** The latest first. All names of a mall share one list. */
export const ordersAt = (site: SiteControl, { id, listings = [] }: { id: string; listings?: Listing[] }) => {
  const known = malls(site);
  if (!known.has(id)) known.set(id, makeOrders(id, listings, site.born, site.now()));
  return known.get(id)!;
};

// ---- what it comes to -----------------------------------------------------------------------------------

export const isKept = ({ passage }: Bought) => passage !== 'cancelled' && passage !== 'returned';
const sumOf = (lines: Bought[]) => lines.reduce((sum, { price, qty }) => sum + price * qty, 0);

/** What the goods cost that the user has kept, before anything came off. */
export const goodsOf = ({ lines }: Order) => sumOf(lines.filter(isKept));
/** What he paid for them, without the shipping. */
export const paidForGoods = (order: Order) =>
  goodsOf(order) ? Math.max(0, goodsOf(order) - order.coupon - order.points) : 0;
/** Whether the mall's pages tell that, by its facts. */
export const tellsPaid = ({ paid }: Pick<Site, 'paid'>, { coupon, points, shipping }: Order) =>
  coupon + points === 0 || !paid || (paid === 'with-shipping' && !shipping);
/** What his card was charged. */
export const charged = (order: Order) => paidForGoods(order) + (goodsOf(order) ? order.shipping : 0);

/** In Korea. */
export const dayOf = ({ at }: Pick<Order, 'at'>, between = '-') =>
  new Date(at).toLocaleDateString('sv-SE', { timeZone: 'Asia/Seoul' }).replaceAll('-', between);
export const timeOf = ({ at }: Pick<Order, 'at'>) =>
  new Date(at).toLocaleTimeString('sv-SE', { timeZone: 'Asia/Seoul' });

/** An order's number as most malls make it: its day, and a count with so many digits. */
export const numberOf = (order: Order, digits: number) =>
  dayOf(order, '') + String(order.n * 3_017 + 11).padStart(digits, '0');

/** The orders of a period, both days included; without them, all. */
export const between = (orders: Order[], from?: string | null, to?: string | null) => {
  const plain = (text: string) => text.replace(/\D/g, '');
  return orders.filter(order => {
    const day = dayOf(order, '');
    return (!from || day >= plain(from)) && (!to || day <= plain(to));
  });
};
