/**
 * Keeps the watch fresh: every few seconds one list or one market, the most overdue first, and whatever the competition
 * then asks for. It sleeps while no price screen is open and nothing competes.
 */

import { change } from '../../../contract/change.ts';
import { isPartner, type PriceKind } from '../../../contract/price.ts';
import { after, ago, now, sleep, uptime } from '../../core/clock.ts';
import { publicState } from '../../core/server-client.ts';
import { isBusy as isCentreBusy } from '../partner/index.ts';
import { changeIn, readAnew, targetOf } from './change.ts';
import { loadInv, summary as stockSummary } from './inventory.ts';
import { joint } from './joint.ts';
import { load, OTHERS, summary } from './load.ts';
import { inLookWindow } from './look.ts';
import { BETWEEN_MS, type Read, readDetail } from './market.ts';
import { whyHeld } from './own-known.ts';
import { plan } from './plan.ts';
import { isInAnew, isLinked, rests } from './rest.ts';
import {
  emit,
  isOld,
  list,
  lookedAt,
  marketFault,
  messageOf,
  NO_MARKET,
  ofKind,
  type Row,
  say,
  state,
} from './rows.ts';
import { isCentreSeen, seeCentre } from './see-centre.ts';
import { competes, settingsOf } from './settings.ts';
import { busy, isClosed, others, type Turn, take } from './turn.ts';

const GAP_MS = 5000;
const AT_ONCE_MS = 200;
const COMPETING_MS = 600_000;
const WATCHED_MS = 180_000;
const LIST_MS = 600_000;
const PARTNER_WATCHED_MS = 60_000;
const COOL_MS = 120_000;
/** So long a plan may be followed without another look at the market. */
const FRESH_MS = 60_000;
/** Every so many readings of its market an ask's own page is read too. */
const DETAIL_EVERY = 5;

// ---- what is due ----------------------------------------------------------------------------------------

/** The competition asks for another price that can be set, and the last attempt is over. */
export const wantsChange = (row: Row) => {
  const target = targetOf(row);
  if (!target || target === row.price || (row.changedAt && ago(row.changedAt) <= COOL_MS)) return false;
  const { auto, floor } = settingsOf(row);
  return auto && Boolean(floor) && !whyHeld(row);
};

/** An open screen may have hundreds of others: every second look goes to an ask that competes, if one is due. */
let hasCompeted = false;

export const nextRow = (): Row | undefined => {
  const rows = [...list.values()].filter(row => row.pid && !row.prov && !isPartner(row));
  // One that was tried since the last look at its market waits for the next, or it would take the turn of others.
  const waiting = rows.find(row => wantsChange(row) && row.changedAt <= row.at);
  if (waiting) return waiting;
  const due = rows.filter(row => {
    const { auto } = settingsOf(row);
    if (!auto && state.watch !== row.kind) return false;
    return isOld(lookedAt(row), auto ? COMPETING_MS : WATCHED_MS);
  });
  due.sort((one, other) => lookedAt(one) - lookedAt(other));
  const isCompeting = (row: Row) => settingsOf(row).auto;
  const next = (!hasCompeted && due.find(isCompeting)) || due[0];
  hasCompeted = next !== undefined && isCompeting(next);
  return next;
};

/** The list whose turn has come, if any. */
const dueList = (): (() => Promise<unknown>) | undefined => {
  // They may be another account's by now.
  if (isInAnew('kream')) state.listAt = state.invAt = 0;
  const { watch, listAt, invAt, pAt } = state;
  const isPartnerWatched = watch === 'pask' || watch === 'pinv';
  if (!rests('kream')) {
    // Offers that are no rivals of those at the partner centre have to be known there, and no more than that.
    const isNeeded = (key: RegExp) => isLinked('kream') && competes(key);
    if (isOld(listAt, LIST_MS)) {
      if (watch === 'ask' || competes(/^bid:\d/)) return () => load(false);
      if (isNeeded(/^bid:P/)) return () => load(false, { listOnly: true });
    }
    if (isOld(invAt, LIST_MS)) {
      if (watch === 'inv' || competes(/^inv:\d/)) return () => loadInv(false);
      if (isNeeded(/^inv:P/)) return () => loadInv(false, { listOnly: true });
    }
  }
  // Who waited for the centre would keep everybody else waiting.
  if (rests('kreampartner') || isCentreBusy()) return;
  const partnerMs = isPartnerWatched ? PARTNER_WATCHED_MS : COMPETING_MS;
  if ((isPartnerWatched || competes(/^(bid|inv):P/)) && isOld(pAt, partnerMs)) {
    return async () => {
      await joint.loadPartner(false).finally(() => {
        if (isOld(state.pAt, partnerMs)) state.pAt = now();
      });
    };
  }
  return;
};

// ---- one look -------------------------------------------------------------------------------------------

/** Screens that say why nothing goes on. */
const told = new Set<PriceKind>();
const tell = (reason: string, kind: PriceKind) => {
  told.add(kind);
  say(reason, kind);
};

/** Now and then also what only the login shows. */
const read = async (row: Row): Promise<Read> => {
  row.n++;
  if (row.kind === 'ask' && row.n % DETAIL_EVERY === 0) {
    const own = await inLookWindow(win => readDetail(win, row));
    if ('error' in own && own.error) return own;
    await sleep(BETWEEN_MS);
  }
  return readAnew(row);
};

/** In a market that was read before the partner centre's list, the user's own asks there may pass for rivals. */
const isBeforeCentre = ({ at }: Row) => at < state.centreAt;

const refresh = async (row: Row): Promise<void> => {
  const turn = take('refresh');
  if (!turn) return;
  try {
    const rows = () =>
      row.kind === 'inv' ? ofKind('inv').filter(({ pid }) => pid === row.pid) : [list.get(row.id) ?? row];
    const isFresh = ago(row.at) < FRESH_MS && isCentreSeen() && !isBeforeCentre(row);
    if (!(wantsChange(row) && isFresh)) {
      const answer = await read(row);
      if ('error' in answer) {
        // It had its turn all the same: others wait. What was planned for an older market no longer holds.
        for (const one of rows()) change(one, { triedAt: now(), planned: null });
        const reason = answer.error || marketFault(row.kind);
        if (reason) tell(reason, row.kind);
        return;
      }
      if (await plan(rows())) told.add(row.kind);
      else if (told.delete(row.kind) || messageOf(row.kind) === NO_MARKET)
        say(row.kind === 'inv' ? stockSummary() : summary(), row.kind);
      emit();
    }
    for (const one of rows().filter(wantsChange)) {
      const { ok, message } = await changeIn(turn, one, { auto: true });
      one.changedAt = now();
      if (!ok && rests('kream')) {
        tell(message, one.kind);
        return;
      }
    }
  } finally {
    turn.end();
    emit();
  }
};

/**
 * In the middle of a look at hundreds of asks: one that competes doesn't wait for its end, unless another tool has begun
 * to work meanwhile.
 */
export const compete = async (turn: Turn, row: Row): Promise<void> => {
  if (!settingsOf(row).auto || others.areAtWork()) return;
  await seeCentre();
  // Whose the offers for stored goods are, the plan is told.
  if (row.kind === 'ask' && isBeforeCentre(row)) return;
  await plan([row]);
  if (!wantsChange(row)) return;
  await changeIn(turn, row, { auto: true });
  row.changedAt = now();
};

/** Since when another tool keeps the watch from its work: one that applies for storage may take hours. */
let heldSince = 0;
const PATIENCE_MS = 60_000;
/** Screens that say so. */
const held = new Set<PriceKind>();
const isHeld = (): boolean => {
  const isAtWork = others.areAtWork();
  heldSince = isAtWork ? heldSince || uptime() : 0;
  const { watch } = state;
  if (isAtWork && watch && uptime() - heldSince > PATIENCE_MS) {
    held.add(watch);
    say(OTHERS, watch);
  }
  if (isAtWork) return true;
  // The partner centre's lists are read at once, and say the rest.
  if (held.has('ask')) say(summary());
  if (held.has('inv')) say(stockSummary(), 'inv');
  held.clear();
  return false;
};

const tick = async () => {
  if (isClosed() || !publicState().loggedIn || busy() || isHeld()) return;
  const readList = dueList();
  if (readList) return void (await readList());
  const row = rests('kream') ? undefined : nextRow();
  if (row) await refresh(row);
};

// ---- the clock ------------------------------------------------------------------------------------------

let stopClock: (() => void) | null = null;

const isActive = () =>
  !isClosed() &&
  (state.watch !== '' || competes(/./) || [...list.values()].some(row => settingsOf(row).auto));

const arm = (ms: number) => {
  stopClock?.();
  stopClock = after(
    ms,
    () => {
      stopClock = null;
      tick()
        .catch(error => console.error('[kprice]', error))
        .finally(schedule);
    },
    { idle: true },
  );
};

/** Goes on by itself for as long as there is something to watch. */
export const schedule = () => {
  if (stopClock) return;
  if (isActive()) arm(GAP_MS);
};

/** Something has changed that may ask for another price. */
export const lookSoon = () => {
  if (isActive() && [...list.values()].some(wantsChange)) arm(AT_ONCE_MS);
  else schedule();
};
