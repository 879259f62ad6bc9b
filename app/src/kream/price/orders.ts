/** What the user wants of the watch: how far each price may go, other prices, and which list he looks at. */
import { change } from '../../../contract/change.ts';
import { MIN_PRICE, type PriceKind, type PricePatch, type RowSettings } from '../../../contract/price.ts';
import { badPrice, changeLater, lookLater, NOT_FOUND } from './change.ts';
import { loadInv } from './inventory.ts';
import { joint } from './joint.ts';
import { load, loadSoon, MOST } from './load.ts';
import { plan } from './plan.ts';
import { emit, isOld, keepRows, list, lookedAt, ofKind, type Row, restore, state } from './rows.ts';
import { lookSoon, schedule } from './scheduler.ts';
import { all, isStep, keep, keyOf, money, settingsOf } from './settings.ts';
import { busy, pending } from './turn.ts';

const KEY = /^((bid|inv):P?\d{5,12}|new:\d{1,12}:.{1,40}:\d{4,9}|\d{1,12}:.{1,40})$/;
const UNDER_WAY = '이 입찰은 지금 가격을 바꾸는 중이에요. 끝난 뒤 다시 저장해 주세요.';
const NOT_KEPT =
  '이 PC에 저장하지 못해 앱을 다시 켜면 예전 값으로 돌아가요. 디스크 여유 공간을 확인한 뒤 다시 저장해 주세요.';
const lowFloor = () => `하한가는 ${MIN_PRICE.toLocaleString('ko-KR')}원부터 정할 수 있어요.`;

/** Only what the patch holds is changed. */
const settle = (patch: Partial<RowSettings>) => ({
  ...('floor' in patch && { floor: money(patch.floor) }),
  ...('ceil' in patch && { ceil: money(patch.ceil) }),
  ...(isStep(patch.step) && { step: patch.step }),
  ...('raise' in patch && { raise: patch.raise === true }),
  ...('auto' in patch && { auto: patch.auto === true }),
});

const enter = (key: string, patch: Partial<RowSettings>) => {
  all()[key] = { ...all()[key], ...settle(patch) };
};

/** These asks have other settings now. */
const planAnew = (rows: Row[]) => {
  for (const row of rows) {
    row.sold = false;
    if (!pending.has(row.id)) row.ordered = null;
    if (/need|remains/.test(row.state)) change(row, { state: '', note: '' });
  }
  void plan(rows).finally(() => {
    emit();
    lookSoon();
  });
  schedule();
};

export const set = (key: string, patch: Partial<RowSettings>): { ok: boolean } => {
  if (!KEY.test(key)) return { ok: false };
  const competed = all()[key]?.auto === true;
  enter(key, patch);
  const ok = keep();
  // The user reads that nothing was saved: no price may go down for it. What he takes out of the competition is out.
  if (!ok && !competed) enter(key, { auto: false });
  planAnew([...list.values()].filter(row => keyOf(row) === key));
  return { ok };
};

// ---- what was entered in the table ----------------------------------------------------------------------

interface Entered {
  id: string;
  patch: PricePatch;
}
interface Saved {
  ok: true;
  saved: number;
  queued: number;
  bad: { id: string; message: string }[];
}

const faultIn = (id: string, { floor, price }: PricePatch): string => {
  if (!list.has(id)) return NOT_FOUND;
  const lowest = money(floor);
  if (lowest && lowest < MIN_PRICE) return lowFloor();
  const wanted = money(price);
  return wanted !== null && (wanted < MIN_PRICE || wanted % 1000) ? badPrice() : '';
};

/** Bounds that the disk doesn't take hold until the program ends, and order nothing. */
export const save = (items: Entered[]): Saved => {
  const bad: Saved['bad'] = [];
  const sound = items.slice(0, MOST).flatMap(({ id, patch }) => {
    const message = faultIn(id, patch);
    if (message) bad.push({ id, message });
    const { price, ...bounds } = patch;
    return message ? [] : [{ row: list.get(id)!, price: money(price), bounds }];
  });
  const bounded = sound.filter(({ bounds }) => Object.keys(bounds).length);
  for (const { row, bounds } of bounded) enter(keyOf(row), bounds);
  const isKept = !bounded.length || keep();
  if (bounded.length) planAnew(bounded.map(({ row }) => row));
  if (!isKept) bad.push(...bounded.map(({ row }) => ({ id: row.id, message: NOT_KEPT })));

  let queued = 0;
  for (const entry of sound) {
    const { row, price } = entry;
    const hasBounds = bounded.includes(entry);
    if (hasBounds && !isKept) continue;
    if (price && price !== row.price) {
      if (changeLater(row, price)) queued++;
      else bad.push({ id: row.id, message: UNDER_WAY });
      continue;
    }
    const { auto, floor } = settingsOf(row);
    if (!hasBounds || !auto || !floor) continue;
    lookLater(row);
    queued++;
  }
  emit();
  // Nobody else would know at the next start what was never carried out.
  if (queued) keepRows();
  return { ok: true, saved: isKept ? bounded.length : 0, queued, bad };
};

// ---- what he looks at -----------------------------------------------------------------------------------

const LIST_MS = 60_000;
const PARTNER_MS = 15_000;
const AFTER_BUSY_MS = 1500;

/** A long job lets a list in between two of its pages; one that waits already is enough. */
const waiting = new Set<string>();
const inTurn = (name: string, read: () => Promise<unknown>) => {
  if (waiting.has(name)) return;
  waiting.add(name);
  return read().finally(() => waiting.delete(name));
};

/** A list that was read for the partner centre's sake tells nothing of markets. */
const isUnread = (kind: PriceKind) => ofKind(kind).some(row => row.pid && !lookedAt(row));

const readNow: Record<PriceKind, () => unknown> = {
  ask: () => {
    if (isOld(state.listAt, LIST_MS) || isUnread('ask'))
      return busy() ? loadSoon(AFTER_BUSY_MS) : load(false);
  },
  inv: () => {
    if (isOld(state.invAt, LIST_MS) || isUnread('inv')) return inTurn('stock', () => loadInv(false));
  },
  pask: () => readPartner(true),
  pinv: () => readPartner(state.hasWaiting),
};
const readPartner = (isWhole: boolean) => {
  if (!isWhole || isOld(state.pAt, PARTNER_MS)) return inTurn('partner', () => joint.loadPartner(false));
};

export const watch = (isOn: boolean, kind: PriceKind) => {
  state.watch = isOn ? kind : '';
  restore();
  emit();
  if (isOn) void readNow[kind]();
  schedule();
  return { ok: true as const };
};
