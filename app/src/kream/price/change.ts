/** Changes the price of a watched ask at KREAM, by hand or for the competition, and keeps a record of it. */
import { change } from '../../../contract/change.ts';
import { refuse } from '../../../contract/page.ts';
import { isPartner, MIN_PRICE, type PriceKind } from '../../../contract/price.ts';
import { currentUser } from '../../core/account-change.ts';
import { ago, now, uptime } from '../../core/clock.ts';
import { bidOne } from '../asks/single.ts';
import { readList } from '../bids/bid-list.ts';
import { changePathOf } from '../marks/ask-page.ts';
import { refreshStock, stockSoon } from './inventory.ts';
import { type Changed, joint, type Listed } from './joint.ts';
import { loadSoon, RUNNING } from './load.ts';
import * as log from './log.ts';
import { inLookWindow } from './look.ts';
import { type Read, readDetail, readMarket } from './market.ts';
import { whyHeld } from './own-known.ts';
import { isSameOffer } from './own-offers.ts';
import { plan } from './plan.ts';
import { isReadOnly, READ_ONLY } from './read-only.ts';
import { noteHalt } from './rest.ts';
import { emit, keepRows, list, MARKET_MS, NO_MARKET, normSize, ofKind, planOf, type Row } from './rows.ts';
import { seeCentre } from './see-centre.ts';
import { money, settingsOf } from './settings.ts';
import { changeStock } from './stock-change.ts';
import { isClosed, pending, queue, type Turn, take, wait } from './turn.ts';

const REASON = 80;
const NEXT_MS = 5000;
const AFTER_CHANGE_MS = 1500;

export const NOT_FOUND = '입찰을 찾지 못했어요.';
const SAYS = {
  nothing: '지금은 바꿀 가격이 없어요.',
  same: '이미 이 가격이에요.',
  noProduct: '상품 정보를 아직 읽지 못했어요. 잠시 뒤 다시 해 주세요.',
  failed: '가격을 바꾸지 못했어요.',
  gone: 'KREAM에서 이 입찰을 확인하지 못해 바꾸지 않았어요. 목록을 다시 읽을게요.',
  moved: 'KREAM의 입찰가가 그사이 달라져서 바꾸지 않았어요. 다음 확인 때 다시 볼게요.',
  overtaken: '그사이 설정이 바뀌어서 가격을 바꾸지 않았어요.',
  queued: '시세를 확인할 차례를 기다리고 있어요.',
  already: '이미 확인할 차례를 기다리고 있어요.',
  noFloor: '하한가를 먼저 정해 주세요.',
};
const won = (price: number) => price.toLocaleString('ko-KR');
/** Written when it is needed: at the start of the program the first amount costs as much as all its rooms. */
export const badPrice = () => `가격은 ${won(MIN_PRICE)}원부터 1,000원 단위로 넣어 주세요.`;

type Answer = { ok: boolean; message: string };

export interface Order {
  /** The competition wants it, not the user. */
  auto?: boolean;
  /** Only while the ask competes. */
  competes?: boolean;
  /** What the user has entered; without it the plan's price. */
  price?: number;
}

/** KREAM takes no other one for an ask. */
const isPrice = (price: number | null): price is number =>
  money(price) !== null && price! >= MIN_PRICE && price! % 1000 === 0;

/** The plan's price, where it can be set and lies within the user's limits. */
export const targetOf = (row: Row): number | null => {
  const plan = planOf(row);
  const target = plan?.change ? plan.target : null;
  const { floor, ceil } = settingsOf(row);
  return isPrice(target) && target >= (floor ?? 0) && (!ceil || target <= ceil) ? target : null;
};

/** The same, where it was made for the market of now and the user would still have it. */
const planned = (row: Row, { auto, competes = auto }: Order): number | null => {
  const settings = settingsOf(row);
  const isOver = ago(row.at) > MARKET_MS || (competes && !(settings.auto && settings.floor));
  return isOver ? null : targetOf(row);
};

// ---- the ways -------------------------------------------------------------------------------------------

const fail = (reason: string): Changed => ({ status: 'fail', reason });

/** Getting to the last press takes a while. Why it isn't to be pressed any more; empty when it is. */
export type Objection = () => string;

/** The user has just lowered other goods of the same kind at KREAM himself: their new price passes for a rival's. */
const hasLowered = (row: Row, listed: Listed[]): boolean =>
  listed.some(
    ({ id, pid, key, size, q95, price }) =>
      pid === row.pid &&
      q95 === row.q95 &&
      normSize(key || size) === normSize(row.size) &&
      price !== null &&
      price < (list.get(id)?.price ?? row.price ?? 0),
  );

/** His asks as KREAM lists them now; none where there is no other one of this kind, or no list comes. */
const asksListed = async (row: Row): Promise<Listed[]> => {
  if (!ofKind('ask').some(other => other.id !== row.id && isSameOffer(row, other))) return [];
  const found = await inLookWindow(win => readList(win));
  if ('error' in found) return [];
  return found.rows.flatMap(({ id, price }) => [list.get(id)].flatMap(ask => (ask ? { ...ask, price } : [])));
};

/** Only an ask that its own page still shows: what was sold meanwhile would be offered a second time. */
const changeAsk = async (row: Row, price: number, objection: Objection, order: Order): Promise<Changed> => {
  if (!order.price && hasLowered(row, await asksListed(row))) {
    loadSoon();
    return fail(SAYS.moved);
  }
  const { price: before } = row;
  const read = await inLookWindow(win => readDetail(win, row));
  if ('error' in read) {
    if (!read.error) loadSoon();
    return fail(read.error || SAYS.gone);
  }
  if (row.price === price) return { status: 'ok', reason: '' };
  if (!order.price && row.price !== before) return fail(SAYS.moved);
  const reason = objection();
  if (reason) return fail(reason);
  const { id, pid, size, model } = row;
  const url = changePathOf(row, price);
  const outcome = await bidOne({
    key: `kprice:${id}`,
    model: model || pid,
    pid,
    size,
    price,
    url,
    isChange: true,
    objection,
  });
  if (outcome.status === 'stop') noteHalt('kream', outcome.reason);
  return outcome;
};

type Way = (row: Row, price: number, objection: Objection, order: Order) => Promise<Changed>;
/** On the way to these changes KREAM lists what the user offers. */
const asListed =
  (set: typeof joint.changePartner): Way =>
  (row, price, objection, order) =>
    set(row, price, listed => {
      const isAsKnown = listed.find(({ id }) => id === row.id)?.price === row.price;
      if (order.price || (isAsKnown && !hasLowered(row, listed))) return objection();
      readSoon(row);
      return SAYS.moved;
    });
const changePartner = asListed((...args) => joint.changePartner(...args));
const WAYS: Record<PriceKind, Way> = {
  ask: changeAsk,
  inv: asListed(changeStock),
  pask: changePartner,
  pinv: changePartner,
};
const readSoon = ({ kind }: Row) => {
  if (kind === 'ask') loadSoon();
  else if (kind === 'inv') stockSoon();
  else joint.readPartnerSoon();
};

// ---- one change -----------------------------------------------------------------------------------------

const done = async (row: Row, from: number | null, to: number, auto: boolean): Promise<string> => {
  const note = from ? `${won(from)}원 → ${won(to)}원으로 바꿨어요.` : `${won(to)}원으로 바꿨어요.`;
  change(row, { price: to, ordered: null, state: 'done', note });
  if (row.kind === 'inv' && row.invState === 'in_storage') {
    change(row, { invState: 'live', invLabel: '판매 중', lastPrice: to });
  }
  if (row.fee || isPartner(row)) row.payout = null;
  log.note({ id: row.id, model: row.model, size: row.size, from, to, auto });
  await plan(row.kind === 'inv' ? ofKind('inv').filter(({ pid }) => pid === row.pid) : [row]);
  return note;
};

/** For whoever has the turn. */
export const changeIn = async (turn: Turn, row: Row, order: Order = {}): Promise<Answer> => {
  const to = order.price ?? planned(row, order);
  if (!isPrice(to)) return refuse(order.price === undefined ? SAYS.nothing : badPrice());
  if (to === row.price) return { ok: true, message: SAYS.same };
  if (isReadOnly()) return refuse(READ_ONLY.change);
  if (!row.pid || !row.size) return refuse(SAYS.noProduct);
  if (isClosed()) return refuse(SAYS.failed);

  const started = uptime();
  const from = row.price;
  turn.become('change');
  change(row, { state: 'changing', note: `${won(to)}원으로 바꾸는 중…` });
  emit();
  const objection = () => {
    if (isClosed()) return SAYS.failed;
    return order.price || planned(row, order) === to ? '' : SAYS.overtaken;
  };
  const { status, reason } = await WAYS[row.kind](row, to, objection, order).catch(error =>
    fail(String(error instanceof Error ? error.message : error).slice(0, REASON)),
  );
  turn.become('refresh');
  console.log('[kprice]', JSON.stringify({ id: row.id, from, to, status, reason, ms: uptime() - started }));
  row.changedAt = now();
  const isDone = status === 'ok';
  const note = isDone ? await done(row, from, to, order.auto === true) : reason || SAYS.failed;
  if (!isDone) change(row, { state: status === 'unsure' ? 'need' : 'fail', note });
  emit();
  if (isDone || status === 'unsure') readSoon(row);
  return { ok: isDone, message: note };
};

/** At once, or not at all while another job runs. */
export const changeNow = async (id: string, order: Order = {}): Promise<Answer> => {
  const row = list.get(id);
  if (!row) return refuse(NOT_FOUND);
  const turn = take('change');
  if (!turn) return refuse(RUNNING);
  return changeIn(turn, row, order).finally(turn.end);
};

// ---- orders that wait for their turn --------------------------------------------------------------------

const settle = (row: Row, state: Row['state'], note: string) => {
  change(row, { state, note });
  emit();
};

/** Whatever came of the order stands on the row in the end, which a reading may have made anew meanwhile. */
const carryOut = (id: string, pauseMs: number, order: (turn: Turn, row: Row) => Promise<Answer>) => {
  const isWanted = currentUser();
  queue(
    id,
    async () => {
      const turn = await wait('refresh');
      const finish = (state: Row['state'], note: string) => {
        const row = list.get(id);
        if (row?.state === 'changing') settle(row, state, note);
      };
      try {
        const row = list.get(id);
        if (!row) return;
        // Whoever has ordered it has logged out since.
        if (!isWanted()) {
          if (row.ordered) row.ordered.hasLeft = true;
          return finish('', '');
        }
        const { ok, message } = await order(turn, row);
        finish(ok ? '' : 'fail', message);
      } catch (error) {
        finish('fail', SAYS.failed);
        throw error;
      } finally {
        turn.end();
      }
    },
    pauseMs,
  );
};

/** The user has entered another price. False while an order for the ask waits already. */
export const changeLater = (row: Row, price: number): boolean => {
  if (pending.has(row.id)) return false;
  const ordered = { from: row.price, to: price, hasLeft: false };
  change(row, { sold: false, ordered, state: 'changing', note: `${won(price)}원으로 바꿀게요.` });
  carryOut(row.id, AFTER_CHANGE_MS, (turn, row) =>
    changeIn(turn, row, { price }).finally(() => {
      // What the end of the program has cut short is told at the next start.
      if (!isClosed()) row.ordered = null;
      keepRows();
    }),
  );
  return true;
};

/** The row and its market as they are now. */
export const readAnew = async (row: Row): Promise<Read> => {
  if (isPartner(row)) return joint.readPartner();
  await seeCentre();
  const read = await inLookWindow(win =>
    row.kind === 'inv' ? refreshStock(win, row.pid) : readMarket(win, row),
  );
  if ('ok' in read) row.at = now();
  return read;
};

/**
 * Looks at the market and changes the price if the plan says so, whether the ask competes or not. Who takes it out of the
 * competition meanwhile has thought better of it.
 */
export const lookLater = (row: Row): { ok: boolean; message?: string } => {
  const { id } = row;
  if (pending.has(id)) return refuse(SAYS.already);
  const { floor, auto: competes } = settingsOf(row);
  if (!floor) return refuse(SAYS.noFloor);
  change(row, { state: 'changing', note: SAYS.queued });
  carryOut(id, NEXT_MS, async (turn, row) => {
    const read = await readAnew(row);
    const fresh = list.get(id) ?? row;
    if ('error' in read) return refuse(read.error || NO_MARKET);
    const failed = await plan([fresh]);
    if (failed) return refuse(failed);
    const isWanted = !competes || settingsOf(fresh).auto;
    const { change: isDue, reason = '' } = planOf(fresh) ?? {};
    if (!isDue || !isWanted) return { ok: true, message: reason };
    const held = whyHeld(fresh);
    return held ? { ok: true, message: held } : changeIn(turn, fresh, { competes });
  });
  return { ok: true };
};

export const runNow = (id: string): { ok: boolean; message?: string } => {
  const row = list.get(id);
  const answer = row ? lookLater(row) : refuse(NOT_FOUND);
  if (answer.ok) emit();
  return answer;
};
