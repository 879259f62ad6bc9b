/**
 * What the demo seller has at KREAM: bids that wait for a buyer, goods in KREAM's storage, sales with their payouts.
 * The partner centre keeps an account of the same kind for itself. A test may change all of it.
 */
import type { MarketGood } from '../../../catalogue.ts';
import type { Answer } from '../../../exchange.ts';
import { seedOf } from '../../../goods.ts';
import { chance } from '../../../quotes.ts';
import { resoldAt, type Unit } from '../../../resold.ts';
import { SLOW_MS } from '../../faces.ts';
import { memory, type SiteControl, type Visit } from '../../site.ts';
import { type Crowd, GOODS, lowestAsk } from '../records.ts';

const DAY = 86_400_000;
const HOUR = 3_600_000;

export interface Ask {
  id: string;
  good: MarketGood;
  size: string;
  price: number;
  /** How long it stands. */
  days: number;
  placed: number;
}

export interface Sale {
  id: string;
  good: MarketGood;
  size: string;
  price: number;
  sold: number;
  /** When its payout came; null while it is on its way to the buyer. */
  settled: number | null;
  courier: string;
  invoice: string;
  /** Sold from KREAM's storage. */
  stored: boolean;
}

/** Goods that were announced to KREAM's storage and not sent yet. */
export interface Announced {
  id: string;
  good: MarketGood;
  size: string;
  qty: number;
  at: number;
}

/** A piece that lies in KREAM's storage: without a price it waits, with one it is on sale. */
export interface Stored {
  id: string;
  good: MarketGood;
  size: string;
  price: number | null;
  /** The price before it was taken off sale. */
  last: number | null;
  /** Of second quality. */
  isFlawed: boolean;
}

/** A write that can't be taken back, as it arrived. */
export interface FinalWrite {
  what: 'ask' | 'sale' | 'change' | 'delete' | 'storage' | 'withdraw' | 'stock-price' | 'stock-off';
  /** What it was about: an ask's number, or a product's with its size. */
  of: string;
  at: number;
  body: unknown;
}

export const feeOf = (price: number) => 2_500 + Math.round(price * 0.066);
export const untilOf = ({ placed, days }: Pick<Ask, 'placed' | 'days'>) => placed + days * DAY;

const PRICED = GOODS.filter(({ without }) => !without);
const pick = (n: number) => {
  const good = PRICED[(n * 37) % PRICED.length]!;
  return { good, size: good.sizes[Math.floor(chance('size', n) * good.sizes.length)]! };
};

const FIRST_ASK = 31_402_118;
const makeAsk = (n: number, now: number, unit = pick(n)): Ask => {
  const { good, size } = unit;
  const price = Math.max(20_000, (lowestAsk(good, now) ?? good.kream) + (seedOf(`ask${n}`) % 40) * 1_000);
  return {
    id: String(FIRST_ASK + n * 311),
    good,
    size,
    price,
    days: [30, 60, 90][n % 3]!,
    placed: now - (n % 28) * DAY - (n % 23) * HOUR,
  };
};

const makeStored = (n: number, now: number): Stored => {
  const { good, size } = pick(n + 7_000);
  const price = Math.max(20_000, (lowestAsk(good, now) ?? good.kream) + (seedOf(`stored${n}`) % 30) * 1_000);
  const isWaiting = n % 4 === 3;
  return {
    id: String(35_100_204 + n * 29),
    good,
    size,
    price: isWaiting ? null : price,
    last: isWaiting ? price : null,
    isFlawed: n % 9 === 8,
  };
};

const COURIERS = ['CJ대한통운', '한진택배', '롯데택배', '우체국택배'];
/** The order's number, as buyer and seller see it; one from KREAM's storage counts its pieces. */
export const orderOf = (id: string, stored = false) => (stored ? `I-SW${id}-1` : `A-SN${id}`);

const parcelOf = (n: number) => ({
  courier: COURIERS[n % COURIERS.length]!,
  invoice: String(640_011_204_551 + n * 7_919),
});

const SALE_DAYS = 2.5;
const SETTLED_MS = 6 * DAY;
/** The latest sales are of goods that his ledger has from elsewhere. */
const FIRST_RESOLD = 8;

/** Sold one after the other, the latest first. The last few are not settled yet. */
export const makeSale = (n: number, now: number, stored: boolean, unit?: Unit): Sale => {
  const { good, size } = unit ?? pick(n + (stored ? 5_000 : 1_000));
  const sold = now - n * SALE_DAYS * DAY - 5 * HOUR;
  return {
    id: String((stored ? 22_700_551 : 28_900_333) - n * 53),
    good,
    size,
    price: good.kream + (seedOf(`sale${n}${stored}`) % 30) * 1_000,
    sold,
    settled: n < 3 ? null : sold + SETTLED_MS,
    ...(stored ? { courier: '', invoice: '' } : parcelOf(n)),
    stored,
  };
};

const many = <T>(count: number, make: (n: number) => T) => Array.from({ length: count }, (_, n) => make(n));

const PARTNER_IDS = 412_306;

/** From which try on the storage has room for a product; before that it says that it is full. */
const TRIES_UNTIL_ROOM = 3;

const openAccount = ({ id, now, born: start }: SiteControl) => {
  const isPartner = id === 'kreampartner';
  const { sold, offered } = resoldAt(
    isPartner ? id : 'kream',
    start,
    SALE_DAYS,
    isPartner ? 0 : FIRST_RESOLD,
  );
  /** The two accounts have sold different goods, under numbers of their own. */
  const saleOf = (n: number, stored: boolean): Sale => {
    const other = isPartner ? pick(n + (stored ? 6_000 : 3_000)) : undefined;
    const sale = makeSale(n, start, stored, (!stored && sold.get(n)) || other);
    return isPartner ? { ...sale, id: String(Number(sale.id) + PARTNER_IDS) } : sale;
  };
  const seller = {
    asks: many(200, n => makeAsk(n, start, offered[n])),
    sales: many(90, n => saleOf(n, false)),
    storedSales: many(45, n => saleOf(n, true)),
    stored: many(12, n => makeStored(n, start)),
    announced: many(4, (n): Announced => {
      const { good, size } = pick(n + 9_000);
      return {
        id: String(33_000_100 + n * 17),
        good,
        size,
        qty: 1,
        at: start - n * DAY,
      };
    }),
    /** Every final write that came, also one that was refused or never answered. */
    writes: [] as FinalWrite[],
    /** By product and size: how often its storage was asked for. */
    tries: new Map<string, number>(),
    roomFromTry: TRIES_UNTIL_ROOM,
    /** A card for the storage's deposit. */
    hasCard: true,
    /** Others who offer the same as the seller, each until then. */
    rivals: [] as (Crowd & { no: string; until: number })[],
    marketTurn: 0,
    /** When the last buyer came of those that come while he is away. */
    soldUntil: start,
    /** Products that the partner centre knows too little about. */
    unregistered: new Set<string>(),
  };
  return Object.assign(seller, {
    /** So many bids, as a large seller has them. */
    fillAsks: (count: number) => {
      seller.asks = many(count, n => makeAsk(n, start));
    },
    fillSales: (count: number, storedCount = 0) => {
      seller.sales = many(count, n => makeSale(n, start, false));
      seller.storedSales = many(storedCount, n => makeSale(n, start, true));
    },
    fillStored: (count: number) => {
      seller.stored = many(count, n => makeStored(n, start));
    },
    /** A buyer takes a bid. */
    sell: (id: string, at = now()) => {
      const ask = seller.asks.find(ask => ask.id === id);
      if (!ask) return;
      seller.asks = seller.asks.filter(other => other !== ask);
      const { good, size, price } = ask;
      const unsent = { sold: at, settled: null, courier: '', invoice: '', stored: false };
      seller.sales.unshift({ id, good, size, price, ...unsent });
    },
  });
};
export type Seller = ReturnType<typeof openAccount>;
const accountAt = memory(openAccount, 'seller');

/** What has happened since the last start: buyers came for his oldest asks, others ran out, payouts came. */
const catchUp = (seller: Seller, now: number) => {
  for (let at = seller.soldUntil + SALE_DAYS * DAY; at <= now; at += SALE_DAYS * DAY) {
    seller.soldUntil = at;
    const standing = seller.asks.filter(ask => ask.placed < at && at < untilOf(ask));
    seller.sell(String(Math.min(...standing.map(({ id }) => Number(id)))), at);
  }
  // What he had when this world began he places again.
  for (const ask of seller.asks.filter(({ id }) => Number(id) < FIRST_ASK * 2)) {
    while (untilOf(ask) <= now) ask.placed = untilOf(ask);
  }
  seller.asks = seller.asks.filter(ask => untilOf(ask) > now);
  for (const sale of [...seller.sales, ...seller.storedSales]) {
    if (sale.settled || sale.sold + SETTLED_MS > now) continue;
    const parcel = sale.stored || sale.courier ? {} : parcelOf(Math.floor(sale.sold / HOUR));
    Object.assign(sale, { settled: sale.sold + SETTLED_MS, ...parcel });
  }
  // Only a test asks for them.
  seller.writes = [];
  return seller;
};
/** In a test: `sellerAt(world.site('kream'))`. */
export const sellerAt = memory(site => catchUp(accountAt(site), site.now()));

let lastId = 0;
/** By the time, since the program may remember a number longer than this world does: none is given twice. */
export const newId = () => String((lastId = Math.max(lastId + 1, Math.floor(Date.now() / 10))));

// ---- how KREAM takes a final write ----------------------------------------------------------------------

const NEVER_MS = 24 * HOUR;
const REFUSAL: Answer = {
  status: 403,
  body: { code: 4030, message: '요청을 처리할 수 없습니다. 고객센터로 문의해주세요.' },
};

/**
 * Switched on in the site's `habits`: it takes its time; does what was asked and never says so; does it while the
 * connection breaks; does it and says that it has failed; refuses; says yes and changes nothing.
 */
const HABITS: Record<string, (take: () => Answer) => Answer> = {
  'slow-writes': take => ({ ...take(), delay: SLOW_MS }),
  unanswered: take => ({ ...take(), delay: NEVER_MS }),
  'broken-writes': take => {
    take();
    return { torn: true };
  },
  'overloaded-writes': take => {
    take();
    return { status: 503, body: { message: '일시적인 오류가 발생했습니다.' } };
  },
  refusing: () => REFUSAL,
  'keeps-all': () => ({ body: { result: 'ok' } }),
};

const OLD_LOGIN: Answer = { status: 401, body: { message: '로그인이 필요합니다.' } };

/** Once its login is too old a page asks for a new one: with the habit `slow-renewal` it waits long, with `no-renewal` in vain. */
export const renewLogin = ({ habits, site }: Visit): Answer => {
  if (!habits.has('no-renewal')) {
    return { body: { result: 'ok' }, delay: habits.has('slow-renewal') ? SLOW_MS : 0 };
  }
  site.face = 'signed-out';
  return OLD_LOGIN;
};

/** Keeps the write, and answers it as the site is used to at the moment. */
export const takeWrite = (
  { site, body, now }: Visit,
  what: FinalWrite['what'],
  of: string,
  take: (seller: Seller) => Answer,
): Answer => {
  const seller = sellerAt(site);
  seller.writes.push({ what, of, at: now, body });
  // The page renews its login, and sends the same again.
  if (site.habits.delete('old-login')) return OLD_LOGIN;
  const habit = Object.keys(HABITS).find(name => site.habits.has(name));
  const usual = () => take(seller);
  return habit ? HABITS[habit]!(usual) : usual();
};

/** `26/03/02`, as KREAM's lists date things. */
export const dayOf = (time: number, sign = '/') =>
  new Date(time).toLocaleDateString('sv-SE', { timeZone: 'Asia/Seoul' }).slice(2).replaceAll('-', sign);
