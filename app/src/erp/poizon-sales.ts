/** What the user has sold and offers on POIZON, in both his accounts: read anew, or as the latest reading had it. */
import type { MatchProgress } from '../../contract/page.ts';
import { currentUser } from '../core/account-change.ts';
import { keepAwake } from '../core/awake.ts';
import { ago, now } from '../core/clock.ts';
import type { PoizonAsk, PoizonSale } from './poizon-answers.ts';
import { isClosedOrder, placeOf, readOrders, type SellerAccount, writeOrders } from './poizon-orders.ts';
import { collectAsks, collectSales, words } from './poizon-portal.ts';

const LABELS: Record<SellerAccount, string> = { main: 'POIZON', partner: 'POIZON 입점' };
/** That account is read only while its login lasts. */
export const PARTNER_LOST = `${LABELS.partner}: ${words.login}`;
const NOT_READ = 'POIZON 주문 목록을 읽지 못했어요. 잠시 뒤 다시 눌러 주세요.';
/** So long a reading will do for changes that the user has agreed to. */
const FRESH_MS = 10 * 60_000;
/** So often all orders are read, not only the new ones. */
const FULL_MS = 7 * 86_400_000;

interface Reading {
  /** 0: something is missing, and the next time all is read again. */
  at: number;
  orders: PoizonSale[];
  listings: PoizonAsk[];
  /** How many of the orders were read just then. */
  read: number;
  /** Of some account only the new ones. */
  quick: boolean;
  /** Whoever it was read for has not left. */
  isHere: () => boolean;
}
const begin = (at = 0): Reading => ({
  at,
  orders: [],
  listings: [],
  read: 0,
  quick: false,
  isHere: currentUser(),
});

let last = begin();
export const latest = () => (last.isHere() ? last : begin());

type Tell = (progress: MatchProgress) => void;

/** True once all that was open has been seen again, and a page has nothing but what was over before. */
const untilKnown = (stored: Map<string, PoizonSale>) => {
  const open = new Set([...stored.values()].filter(order => !isClosedOrder(order)).map(({ ref }) => ref));
  return (page: PoizonSale[]) => {
    for (const { ref } of page) open.delete(ref);
    const isKnown = (order: PoizonSale) =>
      isClosedOrder(order) && stored.get(order.ref)?.status_code === order.status_code;
    return open.size === 0 && page.every(isKnown);
  };
};

const failed = (error: Error) => {
  console.error('[poizon]', error);
  return { ok: false as const, message: NOT_READ };
};

/** Adds to the reading what the account has. The note says what is missing. */
const readAccount = async (account: SellerAccount, place: string, reading: Reading, tell: Tell) => {
  const kept = readOrders(place);
  const quick = kept.orders.length > 0 && kept.complete && ago(kept.fullAt) <= FULL_MS;
  const orders = new Map(kept.orders.map(order => [order.ref, order as PoizonSale]));
  const onProgress = (page: string) => tell({ phase: 'poizon-bids', page });
  const [sales, asks] = await Promise.all([
    keepAwake(() =>
      collectSales(account, {
        onProgress: progress => tell({ phase: 'poizon', ...progress, quick }),
        ...(quick && { onBatch: untilKnown(orders) }),
      }),
    ).catch(failed),
    keepAwake(() => collectAsks(account, onProgress)).catch(failed),
  ]);
  if (!sales.ok) return { isRead: false, isPartial: false, note: `${LABELS[account]}: ${sales.message}` };

  for (const order of sales.orders) orders.set(order.ref, order);
  const { length } = sales.orders;
  const isPartial = !sales.stopped && sales.total !== null && length < sales.total;
  const all = [...orders.values()];
  writeOrders(place, {
    orders: all,
    fullAt: quick || isPartial ? kept.fullAt : now(),
    // After a page that didn't come, the newest may all be known and older ones not: the next reading looks at all.
    complete: !isPartial,
  });
  const counted = new Set(reading.orders.map(({ ref }) => ref));
  reading.orders = reading.orders.concat(all.filter(({ ref }) => !counted.has(ref)));
  reading.quick ||= quick;
  // Whoever has one account may have logged in with it at both places.
  if (!sales.orders.some(({ ref }) => counted.has(ref))) {
    reading.read += length;
    if (asks.ok) reading.listings = reading.listings.concat(asks.listings);
  }
  const note = isPartial ? `${LABELS[account]} 주문 ${sales.total}건 중 ${length}건만 읽었어요` : '';
  return { isRead: true, isPartial, note };
};

/** Answers what is missing of each account, if anything is. Without any account the latest reading stays. */
export const renewPoizon = async (accounts: SellerAccount[], tell: Tell) => {
  const reading = begin(now());
  const tellUser: Tell = progress => {
    if (reading.isHere()) tell(progress);
  };
  const notes: Partial<Record<SellerAccount, string>> = {};
  let [isRead, isPartial] = [false, false];
  // One after the other: the portal is read once at a time.
  for (const [account, place] of accounts.map(account => [account, placeOf(account)] as const)) {
    if (!reading.isHere()) break;
    const answer = await readAccount(account, place, reading, tellUser);
    notes[account] = answer.note;
    isRead ||= answer.isRead;
    isPartial ||= answer.isPartial;
  }
  if (isRead && reading.isHere()) last = { ...reading, at: isPartial ? 0 : reading.at };
  return notes;
};

export const isFresh = () => latest().at > 0 && ago(latest().at) <= FRESH_MS;
