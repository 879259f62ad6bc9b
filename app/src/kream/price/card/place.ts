/** Places the chosen sizes of the registration card, one after the other, and takes them into the watch. */
import { change } from '../../../../contract/change.ts';
import { MIN_PRICE, type PriceUpdate, type RegRow } from '../../../../contract/price.ts';
import { currentUser } from '../../../core/account-change.ts';
import { now, uptime } from '../../../core/clock.ts';
import { bidOne } from '../../asks/single.ts';
import * as partner from '../../partner/index.ts';
import { LOGGED_OUT } from '../../words.ts';
import { type Changed, joint, type NewAsk } from '../joint.ts';
import { loadSoon } from '../load.ts';
import { note } from '../log.ts';
import { isReadOnly, READ_ONLY } from '../read-only.ts';
import { hasLeft, noteHalt } from '../rest.ts';
import { emit, leftBounds, list, noteMessage, ofKind, rowOf } from '../rows.ts';
import { all, isStep, keep, newKey, prune, type Saved } from '../settings.ts';
import { isClosed, pending, queue, wait } from '../turn.ts';
import { card, orderOf, tell } from './rows.ts';

const DAYS = [1, 3, 7, 30, 60, 90, 180];
const USUAL_DAYS = 180;
const MOST = 60;
const PAUSE_MS = 1500;
const REASON = 80;

const won = (price: number) => price.toLocaleString('ko-KR');
const SAYS = {
  unknown: '상품을 다시 조회해 주세요.',
  price: () => `입찰가는 ${won(MIN_PRICE)}원부터 1,000원 단위로 넣어 주세요.`,
  floor: () => `하한가는 ${won(MIN_PRICE)}원부터 정할 수 있어요.`,
  waiting: '등록할 차례를 기다리고 있어요.',
  failed: '등록하지 못했어요.',
  provisional: '등록 완료 · 입찰 번호 확인 중',
};

type Done = NonNullable<Extract<PriceUpdate, { type: 'reg' }>['batchDone']>;
interface Order {
  /** He who wants it is still here, and has not taken out his login at KREAM. */
  isWanted: () => boolean;
  key: string;
  price: number;
  days: number;
  conv: boolean;
}

/** Told also of a product that has left the card meanwhile. */
const settle = (row: RegRow, state: RegRow['state'], text: string) => {
  change(row, { state, note: text });
  tell();
};

// ---- one size -------------------------------------------------------------------------------------------

const send = (
  { pid, size, sizeShow, model, seller, key }: RegRow,
  { isWanted, price, days, conv }: Order,
) => {
  const objection = () => (isWanted() ? '' : LOGGED_OUT);
  if (seller === 'partner')
    return partner.place({ pid, size, label: sizeShow, price, converts: conv, objection });
  return bidOne({ key: `kreg:${key}`, model: model || pid, pid, size, price, days, objection });
};

/** On the list at once; the next reading finds its number. */
const watchIt = (row: RegRow, price: number, id: string) => {
  const { pid, size, sizeShow = '', name, model, brand, thumb, category, fast, f95, bid, sales, vol } = row;
  const isPartner = row.seller === 'partner';
  const known = isPartner ? undefined : ofKind('ask').find(({ fee }) => fee);
  list.set(
    id,
    rowOf({
      id,
      kind: isPartner ? 'pask' : 'ask',
      prov: true,
      provAt: now(),
      at: now(),
      pid,
      size,
      sizeShow,
      price,
      name,
      model,
      brand,
      thumb,
      category,
      fast,
      f95,
      bid,
      sales,
      normal: row.normal ?? row.ask,
      fee: known?.price ? Math.round((known.fee! / known.price) * price) : null,
      vol: vol && { ...vol, last_price: null, last_at: null, last_fast: false },
      volAt: vol ? now() : 0,
      state: 'done',
      note: SAYS.provisional,
    }),
  );
  note({ id: '', model, size, from: null, to: price, auto: false, new: true });
  if (isPartner) joint.readPartnerSoon(1200);
  else {
    noteMessage(`판매 입찰 ${ofKind('ask').length}건을 지켜보고 있어요.`, 'ask');
    loadSoon(PAUSE_MS);
  }
  emit();
};

const placeOne = async (row: RegRow, order: Order, item: NewAsk): Promise<void> => {
  if (isReadOnly()) return settle(row, 'fail', READ_ONLY.place);
  const turn = await wait('register');
  const { price } = order;
  const id = `p${now()}`;
  const started = uptime();
  let outcome: Changed;
  try {
    if (isClosed()) return;
    if (!order.isWanted()) return settle(row, 'fail', LOGGED_OUT);
    settle(row, 'changing', `${won(price)}원으로 등록하는 중…`);
    keepSettings(row, item, id);
    outcome = await send(row, order);
  } catch (error) {
    outcome = {
      status: 'fail',
      reason: String(error instanceof Error ? error.message : error).slice(0, REASON),
    };
  } finally {
    turn.end();
  }
  const { status, reason } = outcome;
  const { pid, size } = row;
  console.log('[kreg]', JSON.stringify({ pid, size, ...order, status, reason, ms: uptime() - started }));
  if (status !== 'ok') noteHalt(row.seller === 'partner' ? 'kreampartner' : 'kream', reason);
  if (status === 'ok') {
    watchIt(row, price, id);
    settle(row, 'done', `${won(price)}원으로 등록했어요.`);
    return;
  }
  // It may stand there all the same.
  if (status === 'unsure') (row.seller === 'partner' ? joint.readPartnerSoon : loadSoon)(PAUSE_MS);
  else prune(key => key === newKey({ pid, size, price }, id));
  settle(row, status === 'unsure' ? 'need' : 'fail', reason || SAYS.failed);
};

// ---- all that were chosen -------------------------------------------------------------------------------

const faultIn = ({ price = 0, floor }: NewAsk): string => {
  if (price < MIN_PRICE || price % 1000) return SAYS.price();
  return floor && floor < MIN_PRICE ? SAYS.floor() : '';
};

/** The ask takes them over as soon as it has its number. `id`: of its row until then. */
const keepSettings = ({ pid, size }: RegRow, { price = 0, floor, ceil, step }: NewAsk, id: string) => {
  const own: Saved = {
    ...(floor && { floor }),
    ...(ceil && { ceil }),
    ...(isStep(step) && step > 1000 && { step }),
  };
  const offer = { pid, size, price };
  // What an earlier attempt has left doesn't count any more.
  for (const key of leftBounds(offer)) delete all()[key];
  if (Object.keys(own).length) all()[newKey(offer, id)] = own;
  keep();
};

const sumOf = (batch: Done) => {
  const done = batch.filter(({ ok }) => ok).length;
  const failed = batch.length - done;
  const parts = [done && `${done}건 등록했어요`, failed && `${failed}건은 확인이 필요해요`];
  return parts.filter(Boolean).join(' · ');
};

export const placeNew = async (items: NewAsk[], wanted: number) => {
  const days = DAYS.includes(wanted) ? wanted : USUAL_DAYS;
  const isHere = currentUser();
  const asked = uptime();
  const bad: { key: string; message: string }[] = [];
  const orders: { row: RegRow; order: Order; item: NewAsk }[] = [];
  for (const item of items.slice(0, MOST)) {
    const row = card.rows.get(item.key);
    const message = row ? faultIn(item) : SAYS.unknown;
    if (!row || message) {
      bad.push({ key: item.key, message });
      continue;
    }
    if (pending.has(orderOf(row.key))) continue;
    pending.add(orderOf(row.key));
    change(row, { state: 'changing', note: SAYS.waiting });
    const account = row.seller === 'partner' ? 'kreampartner' : 'kream';
    const isWanted = () => isHere() && !hasLeft(account, asked);
    orders.push({
      row,
      item,
      order: { isWanted, key: row.key, price: item.price!, days, conv: item.conv === true },
    });
  }

  const batch: Done = [];
  for (const { row, order, item } of orders) {
    const place = async () => {
      await placeOne(row, order, item).finally(() => pending.delete(orderOf(row.key)));
      const { key, size, sizeShow, model, name, state } = row;
      batch.push({
        key,
        size: sizeShow || size,
        price: order.price,
        model,
        name,
        ok: state === 'done',
        note: row.note,
      });
      if (batch.length === orders.length && isHere()) tell({ batchDone: batch, msg: `${sumOf(batch)}.` });
    };
    queue(orderOf(row.key), place, PAUSE_MS);
  }
  tell();
  return { ok: true as const, queued: orders.length, bad };
};
