/** The watched asks: what is known of each, what the page sees of it, and what outlives the program. */
import { isRecord } from '../../../contract/page/convert.ts';
import {
  type MarketSale,
  type PriceKind,
  type PricePlan,
  type PriceRow,
  rivalOf,
} from '../../../contract/price.ts';
import { after, ago, now } from '../../core/clock.ts';
import { push } from '../../core/requests.ts';
import { read, write } from '../../core/store.ts';
import { noteKnown, whyHeld } from './own-known.ts';
import {
  all,
  keep,
  keyOf,
  moveTo,
  newKeys,
  noteAway,
  ownKey,
  prune,
  settingsOf,
  sizeKey,
} from './settings.ts';
import { busy, pending } from './turn.ts';

export interface MarketAsk {
  size: string;
  price: number;
  qty: number;
  fast: boolean;
}

/** An ask as it is kept here; the settings stand apart. */
export interface Row extends Omit<PriceRow, 'key' | 'floor' | 'ceil' | 'step' | 'raise' | 'auto' | 'plan'> {
  /** What was planned last, and for which prices: the ask's own and its rival's. */
  planned: { plan: PricePlan; price: number | null; rival: number | null } | null;
  /** When a row without a number was made. */
  provAt: number;
  /** Its page tells no product, and this one was placed here when it came. */
  mayBe: string;
  category: string;
  fee: number | null;
  cost: number | null;
  /** Of the partner centre's list, where it was found. */
  page: number | null;
  seen: { price: number; payout: number } | null;
  /** The lowest price of any kind, also from abroad, where the partner centre tells it. */
  lowest: number | null;
  asks: MarketAsk[];
  volAt: number;
  /** When its market couldn't be read. */
  triedAt: number;
  changedAt: number;
  /** A piece was sold at once, and the user has set nothing for this ask since. */
  sold: boolean;
  /** The user has entered another price, and KREAM doesn't have it yet. `hasLeft`: he has logged out since. */
  ordered: { from: number | null; to: number; hasLeft: boolean } | null;
  /** How often its market was read. */
  n: number;
}

const BLANK: Omit<Row, 'id' | 'kind' | 'sales' | 'asks'> = {
  prov: false,
  provAt: 0,
  mayBe: '',
  conv: false,
  wait: false,
  q95: false,
  pid: '',
  name: '',
  model: '',
  brand: '',
  size: '',
  sizeShow: '',
  thumb: '',
  category: '',
  price: null,
  payout: null,
  fee: null,
  cost: null,
  lastPrice: null,
  normal: null,
  fast: null,
  f95: null,
  bid: null,
  rank: null,
  oid: '',
  invState: '',
  invLabel: '',
  qty: null,
  page: null,
  seen: null,
  lowest: null,
  triedAt: 0,
  vol: null,
  volAt: 0,
  planned: null,
  at: 0,
  state: '',
  note: '',
  changedAt: 0,
  sold: false,
  ordered: null,
  n: 0,
};
export const rowOf = (row: Partial<Row> & Pick<Row, 'id' | 'kind'>): Row => ({
  ...BLANK,
  sales: [],
  asks: [],
  ...row,
});

/** A plan holds for the price that it was made for, and no longer. */
export const planOf = ({ planned, price }: Row): PricePlan | null =>
  planned?.price === price ? planned.plan : null;
/** It is shown beside the market that it answers, and no other. */
export const shownPlan = (row: Row) => (row.planned?.rival === rivalOf(row) ? planOf(row) : null);

/**
 * When its market was last looked at, with or without success. A time that lies ahead was noted before the clock was
 * set back: nobody waits until then.
 */
export const lookedAt = ({ at, triedAt }: Row) =>
  Math.max(...[at, triedAt].filter(time => Number.isFinite(ago(time))), 0);

/** Nothing was ever read, or nothing for so long. */
export const isOld = (at: number, ms: number) => !at || ago(at) > ms;

/** A market that was read longer ago says nothing of the price to go to. */
export const MARKET_MS = 900_000;
export const NO_MARKET = '시세를 읽지 못해 가격을 그대로 뒀어요.';

/** By id, in the order in which the page shows them. */
export const list = new Map<string, Row>();
export const ofKind = (kind: PriceKind) => [...list.values()].filter(row => row.kind === kind);

/** What is to be said while no price of that kind can answer its market; empty as soon as one was read again. */
export const marketFault = (kind: PriceKind): string => {
  const rows = ofKind(kind);
  const readAt = Math.max(0, ...rows.map(({ at }) => at));
  return isOld(readAt, MARKET_MS) && rows.some(({ triedAt }) => triedAt > readAt) ? NO_MARKET : '';
};

export const state = {
  /** When each list was last read or its reading failed: of the asks, the stored goods, the partner centre. */
  listAt: 0,
  invAt: 0,
  pAt: 0,
  /** The same of the partner centre, also where its prices were not looked after. */
  centreAt: 0,
  /** When the user has last asked himself for all of his asks, and they came. */
  syncedAt: 0,
  /** The last reading of the partner centre told its waiting goods too. */
  hasWaiting: false,
  /** Which of them the user looks at. */
  watch: '' as PriceKind | '',
  /** He has called off the long reading that goes on. */
  isStopped: false,
};

/** The same size is written in more than one way. */
export const normSize = (size: string) => size.toUpperCase().replace(/\s/g, '').replace(/MM$/, '');

// ---- the page -------------------------------------------------------------------------------------------

const msgs: Record<PriceKind, string> = { ask: '', inv: '', pask: '', pinv: '' };

/** The competition would have another price for it, if it didn't wait for the user's other account. */
const holdOf = (row: Row): Pick<PriceRow, 'state' | 'note'> => {
  const { auto, floor } = settingsOf(row);
  const note = auto && floor && shownPlan(row)?.change ? whyHeld(row) : '';
  return note ? { state: 'held', note } : { state: '', note: row.note };
};

/** Its order was never carried out, and the price is still the one of then. */
const dropOf = ({ ordered, price }: Row): Pick<PriceRow, 'state' | 'note'> | null => {
  if (ordered?.from !== price) return null;
  const to = ordered.to.toLocaleString('ko-KR');
  const note = ordered.hasLeft
    ? `로그아웃해서 ${to}원으로 바꾸지 못했어요.`
    : `앱이 꺼져서 ${to}원으로 바꾸지 못했어요.`;
  return { state: 'dropped', note };
};

export const pub = (row: Row): PriceRow => {
  const { id, kind, prov, sizeShow, invLabel, q95, rank, oid, conv, wait, invState, lastPrice, qty } = row;
  const { pid, name, model, brand, size, thumb, price, payout, normal, fast, f95, bid } = row;
  const plan = shownPlan(row);
  const sales: MarketSale[] = row.sales.map(({ price, when, fast }) => ({ price, when, fast }));
  return {
    id,
    kind,
    prov,
    sizeShow,
    invLabel,
    q95,
    rank,
    oid,
    conv,
    wait,
    invState,
    lastPrice,
    qty,
    key: keyOf(row),
    pid,
    name,
    model,
    brand,
    size,
    thumb,
    price,
    payout: payout ?? plan?.payout ?? null,
    normal,
    fast,
    f95,
    bid,
    sales,
    vol: row.vol,
    plan,
    at: row.at,
    ...(row.state ? { state: row.state, note: row.note } : (dropOf(row) ?? holdOf(row))),
    ...settingsOf(row),
  };
};

/** A look at the market in the background holds up nobody. */
const shownJob = () => (busy() === 'refresh' ? '' : busy());

/** All of them, as the page sees them. */
export const rows = (): PriceRow[] => {
  restore();
  return [...list.values()].map(pub);
};

export const emit = () => {
  keepSoon();
  push('onKprice', { type: 'rows', rows: rows(), busy: shownJob(), msgs: { ...msgs } });
};

export const forgetDropped = (kind: PriceKind) => {
  for (const row of ofKind(kind)) if (!pending.has(row.id)) row.ordered = null;
  emit();
};

export const say = (msg: string, kind: PriceKind = 'ask') => {
  msgs[kind] = msg;
  push('onKprice', { type: 'msg', msg, kind, busy: shownJob() });
};
export const messageOf = (kind: PriceKind) => msgs[kind];
/** Is on the screen with the next `emit`. */
export const noteMessage = (msg: string, kind: PriceKind) => {
  msgs[kind] = msg;
};

// ---- the snapshot ---------------------------------------------------------------------------------------

const FILE = 'kprice-rows.json';
const KEEP_MS = 3000;
const MOST_KEPT = 600;
const OLD_MS = 3 * 86_400_000;
const NUMBERED = /^P?\d{5,12}$/;
/** After this time the trades of each size are read again. */
export const TRADES_MS = 1_800_000;
const DATE = /\d\D\d/;

let isRestored = false;

/** What the last run knew, once: called before a list is read, and before anything is written over it. */
export const restore = () => {
  if (isRestored) return;
  isRestored = true;
  if (list.size) return;
  const { at, rows } = read<{ at?: unknown; rows?: unknown }>(FILE, {});
  if (!Array.isArray(rows) || !(ago(Number(at)) < OLD_MS)) return;
  const isLater = ago(Number(at)) > TRADES_MS;
  for (const row of rows) {
    if (!isRecord(row) || !NUMBERED.test(String(row.id))) continue;
    const { id, kind = 'ask', sales = [], ...known } = row as Partial<Row>;
    // KREAM dates some trades by words, as `2분 전`. Where there are none, they are read again.
    const isOver = isLater && sales.some(({ when }) => !DATE.test(when));
    list.set(
      String(id),
      rowOf({ ...known, sales: isOver ? [] : sales, id: String(id), kind, at: 0, triedAt: 0 }),
    );
    noteKnown(kind);
  }
};

export const keepRows = () => {
  // Whoever has set another price at KREAM since wants nothing more of his order.
  for (const row of list.values()) {
    if (!pending.has(row.id) && row.ordered?.from !== row.price) row.ordered = null;
  }
  const rows = [...list.values()].filter(({ prov }) => !prov).slice(0, MOST_KEPT);
  write(FILE, { at: now(), rows: rows.map(row => ({ ...row, state: '', note: '', n: 0 })) });
};

let stopKeeping = () => {};
const keepSoon = () => {
  stopKeeping();
  stopKeeping = after(KEEP_MS, keepRows, { idle: true });
};

// ---- rows that come and go ------------------------------------------------------------------------------

/** What was set for new asks like this one, but for those that still wait for their number. */
export const leftBounds = (offer: Pick<Row, 'pid' | 'size' | 'price'>): string[] => {
  const waiting = new Set([...list.values()].filter(({ prov }) => prov).map(keyOf));
  return newKeys(offer).filter(key => !waiting.has(key));
};
/** Only for an ask that is new: an older one has what the user has set for it, or nothing. */
export const takeBounds = (row: Row) => {
  const [from] = leftBounds(row);
  if (from) moveTo(keyOf(row), from);
};

/** Settings of older versions go to the ask itself. */
export const migrateSettings = () => {
  const saved = all();
  const old = new Set<string>();
  let hasChanged = false;
  for (const row of list.values()) {
    // Without its number an ask can't keep them yet.
    if (!row.id || !row.pid || row.prov) continue;
    const key = keyOf(row);
    const size = sizeKey(row.pid, row.size);
    old.add(size);
    if (saved[key] || !saved[size]) continue;
    saved[key] = { ...saved[size] };
    hasChanged = true;
  }
  const gone = prune(key => /^\d{1,12}:/.test(key) && old.has(key));
  if (hasChanged && !gone) keep();
};

/** These asks are gone for certain: rows and settings of them go too. Tells how many of both. */
export const forget = (ids: readonly string[]): number => {
  restore();
  const gone = new Set(ids.map(String));
  let count = 0;
  for (const id of gone) if (list.delete(id)) count++;
  const keys = new Set([...gone].map(id => ownKey('ask', id)));
  count += prune(key => keys.has(key));
  if (count) emit();
  return count;
};

/** What a whole list of the personal asks says: an ask that it lacks is gone, and one that is new is soon read. */
export const syncList = (bids: readonly { id: string }[]): number => {
  restore();
  if (!list.size) return 0;
  const listed = new Set(bids.map(({ id }) => String(id)));
  if ([...listed].some(id => !list.has(id))) state.listAt = 0;
  const gone = ofKind('ask').filter(({ id, prov }) => !prov && !listed.has(id));
  for (const { id } of gone) list.delete(id);
  const count = gone.length + noteAway(/^bid:\d/, listed);
  if (count) emit();
  return count;
};
