/** The personal asks: takes KREAM's own list into the watch, and reads the pages of what is new there. */
import { change } from '../../../contract/change.ts';
import type { BidRow } from '../../../contract/page.ts';
import { ago, now, sleep, uptime } from '../../core/clock.ts';
import * as bids from '../bids/index.ts';
import { NO_WINDOW } from '../work-window.ts';
import { joint } from './joint.ts';
import { inLookWindow } from './look.ts';
import { type Read, readDetail, readMarket } from './market.ts';
import { noteKnown } from './own-known.ts';
import { plan, planMeanwhile } from './plan.ts';
import { isBack, noteHalt } from './rest.ts';
import {
  emit,
  list,
  lookedAt,
  marketFault,
  migrateSettings,
  normSize,
  ofKind,
  type Row,
  restore,
  rowOf,
  say,
  state,
  takeBounds,
} from './rows.ts';
import { seeCentre } from './see-centre.ts';
import { noteAway, settingsOf } from './settings.ts';
import { soon } from './soon.ts';
import { others, type Turn, take, waitAtMost } from './turn.ts';
import { volumes } from './volumes.ts';

/** So many asks of the list are watched. */
export const MOST = 300;
const GAP_MS = 900;
/** So long a new ask may be missing from the list. */
const NEW_MS = 180_000;
/** So often is the page of an ask opened that tells nothing. */
const MOST_TRIES = 2;
/** The same while somebody waits for what it tells. */
const MOST_AWAITED = 3;

export const OTHERS = '다른 KREAM 작업이 끝난 뒤에 불러올게요.';
export const RUNNING = '가격 관리에서 다른 작업을 하고 있어요. 끝난 뒤에 다시 해 주세요.';
const SAYS = {
  list: 'KREAM 판매 입찰 목록을 읽는 중…',
  notRead: '목록을 읽지 못했어요.',
  detail: '입찰 상세 확인 중…',
  market: '최저가 확인 중…',
  remains: '즉시 판매했지만 이 입찰은 KREAM에 남아 있어요. 더 팔 상품이 없으면 지워 주세요.',
  nothing: '걸어 둔 판매 입찰이 없어요.',
};

// ---- the list -------------------------------------------------------------------------------------------

/**
 * What is placed here waits on the list, locked, for its number. Whatever is new at KREAM and may be that ask is kept
 * here, by id, until its own page has told of which product it is.
 */
const unsure = new Map<string, Row>();

/** Those that wait for a number, and may be this one. Its list or its page may lack some of it. */
const placedAs = ({ pid, size, price }: Row): Row[] =>
  ofKind('ask').filter(
    row =>
      row.prov &&
      (price === null || row.price === price) &&
      (!size || [row.size, row.sizeShow || row.size].map(normSize).includes(normSize(size))) &&
      (!pid || row.pid === pid),
  );

/**
 * What was placed here goes on under its number, in the same place of the list. One whose page tells no product may be
 * another's: it gets nothing that was set for it.
 */
const enter = (row: Row, { lowest }: { lowest?: number | null }) => {
  const [placed] = placedAs(row);
  if (!row.pid) row.mayBe = placed?.pid ?? '';
  else if (placed) {
    const { size, sizeShow, at, sales, vol, volAt, normal, fast, f95, bid } = placed;
    change(row, { size, sizeShow, at, sales, vol, volAt });
    // Not every page tells all of this.
    for (const name of ['name', 'model', 'brand', 'category', 'thumb'] as const) row[name] ||= placed[name];
    if (lowest === undefined) change(row, { normal, fast, f95, bid });
  }
  const rows = [...list.values()].map(one => (one === placed ? row : one));
  list.clear();
  for (const one of [...rows, row]) list.set(one.id, one);
};

const dropGone = (listed: ReadonlySet<string>) => {
  for (const { id, prov, provAt } of ofKind('ask')) {
    const isGone = prov ? !unsure.size && ago(provAt) > NEW_MS : !listed.has(id);
    if (isGone) list.delete(id);
  }
};

/** By id: how often an ask's page has told nothing. Hundreds of such would keep the watch from everything else. */
const silent = new Map<string, number>();
const isSilent = (id: string, tries = MOST_TRIES) => (silent.get(id) ?? 0) >= tries;

/** Gives the ids of those whose own pages are to be read. */
const merge = ({ rows, partial }: { rows: BidRow[]; partial: boolean }, force: boolean): string[] => {
  const toRead: string[] = [];
  unsure.clear();
  for (const [place, bid] of rows.entries()) {
    const id = String(bid.id);
    const known = list.get(id);
    if (known && bid.price && bid.price !== known.price) {
      // Changed at KREAM: what it paid out for the earlier price is none of this one's.
      change(known, { price: bid.price, ...(known.fee && { payout: null }) });
    }
    // Whatever came of the last change, this is the price now.
    if (known?.state === 'need') change(known, { state: '', note: '' });
    if (known?.sold) change(known, { state: 'remains', note: SAYS.remains });
    // The last reading may have ended before it came to this one.
    const isRead = known && (known.pid || isSilent(id));
    if (place >= MOST || (isRead && !force)) continue;
    const { name, thumb, size, price, model } = bid;
    // Somebody may hold on to a row that is known.
    const row = known ?? rowOf({ id, kind: 'ask', model });
    const shown = { name: name || row.name, thumb: thumb || row.thumb, size: row.size || size };
    change(row, { ...shown, price: price ?? row.price });
    // Its size may be written otherwise there.
    (known || !placedAs({ ...row, size: '' }).length ? list : unsure).set(id, row);
    toRead.push(id);
  }
  const listed = new Set(rows.map(({ id }) => String(id)));
  // What a reading that was cut short lacks is there all the same.
  if (!partial) dropGone(listed);
  noteAway(/^bid:\d/, listed, !partial && rows.length < MOST);
  return toRead;
};

// ---- the pages ------------------------------------------------------------------------------------------

/** Reads one after the other, and lets others in between. Gives why it can't go on; empty when it can. */
const each = async (
  ids: string[],
  what: string,
  turn: Turn,
  read: (row: Row) => Promise<Read>,
): Promise<string> => {
  for (const [place, id] of ids.entries()) {
    if (state.isStopped) return '';
    await turn.letIn();
    const row = list.get(id) ?? unsure.get(id);
    if (!row) continue;
    say(`${what} ${place + 1}/${ids.length}`);
    const answer = await read(row);
    if ('error' in answer && answer.error) return answer.error;
    emit();
    await sleep(GAP_MS);
  }
  return '';
};

/** Each page asks for the window anew: others use it in between, and it may have gone meanwhile. */
const readPages = async (toRead: string[], turn: Turn): Promise<string> => {
  const planSoon = planMeanwhile();
  return each(toRead, SAYS.detail, turn, async row => {
    const isNew = !row.pid;
    const answer = await inLookWindow(win => readDetail(win, row));
    if ('error' in answer && !answer.error) {
      silent.set(row.id, (silent.get(row.id) ?? 0) + 1);
      row.triedAt = now();
    }
    const isOver = 'ok' in answer || isSilent(row.id, MOST_AWAITED);
    if (isOver && unsure.delete(row.id)) enter(row, answer);
    if (isNew) takeBounds(row);
    // An ask's own page mostly tells enough of its market for a first recommendation.
    if ('ok' in answer) {
      // That it told nothing the last time holds up its market no longer.
      row.triedAt = 0;
      planSoon(row);
    }
    return answer;
  });
};

const readMarkets = async (force: boolean, turn: Turn): Promise<string> => {
  const unread = ofKind('ask').filter(row => !row.prov && row.pid && (force || !lookedAt(row)));
  // Those that compete can't wait for the others.
  unread.sort((one, other) => Number(settingsOf(other).auto) - Number(settingsOf(one).auto));
  const ids = unread.map(({ id }) => id);
  const planSoon = planMeanwhile();
  return each(ids, SAYS.market, turn, async row => {
    if (settingsOf(row).auto) await seeCentre();
    const answer = await inLookWindow(win => readMarket(win, row));
    if ('ok' in answer) {
      row.at = now();
      await joint.compete(turn, row);
      turn.become('load');
      planSoon(row);
    } else if (!answer.error) row.triedAt = now();
    return answer;
  });
};

// ---- the whole ------------------------------------------------------------------------------------------

/** So many asks does KREAM list. */
let listed = 0;

export const summary = () => {
  const fault = marketFault('ask');
  if (fault) return fault;
  const count = ofKind('ask').length;
  if (count && listed > MOST) return `판매 입찰 ${listed}건 중 ${count}건만 지켜보고 있어요.`;
  return count ? `판매 입찰 ${count}건을 지켜보고 있어요.` : SAYS.nothing;
};

const readList = async () => {
  const answer = await bids
    .loadList(({ phase, ...progress }) => {
      if (phase === 'load' && 'count' in progress) say(`판매 입찰 목록을 읽는 중… ${progress.count}건`);
    })
    .catch(() => ({ ok: false as const, message: SAYS.notRead }));
  return answer;
};

/**
 * `force`: what is known already is read again too. `listOnly`: what there is, and not what it should cost. `pages`: those
 * of new asks, too. `patienceMs`: it waits so long for its turn, and a long look lets it in between two of its pages.
 */
export const load = async (
  force: boolean,
  { listOnly = false, pages = true, patienceMs = 0 } = {},
): Promise<{ ok: boolean; message: string }> => {
  if (others.areAtWork()) {
    // The watch keeps this promise as soon as it can.
    state.listAt = 0;
    say(OTHERS);
    return { ok: false, message: OTHERS };
  }
  const turn = patienceMs ? await waitAtMost('load', patienceMs) : take('load');
  if (!turn) return { ok: false, message: RUNNING };
  restore();
  state.isStopped = false;
  let error = '';
  let unplanned = '';
  try {
    say(SAYS.list);
    const asked = uptime();
    const found = await readList();
    // A reading that failed waits for its time as any other.
    state.listAt = now();
    if (!found.ok) {
      error = noteHalt('kream', found.message || SAYS.notRead);
    } else {
      isBack('kream');
      if (force) state.syncedAt = asked;
      listed = Math.max(found.rows.length, found.want ?? 0);
      const toRead = merge(found, force);
      emit();
      // Somebody waits for the number of what was placed here.
      const read = pages ? toRead : toRead.filter(id => unsure.has(id));
      const isLeft = read.length < toRead.length;
      // They are read as soon as somebody looks at the list.
      if (isLeft) state.listAt = 0;
      error = await readPages(read, turn);
      // Without its own page nobody knows what an ask offers.
      if (!error && !isLeft && !state.isStopped && !found.partial) noteKnown('ask');
      if (!error && !listOnly) error = await readMarkets(force, turn);
      migrateSettings();
      if (!listOnly) unplanned = await plan(ofKind('ask'));
    }
  } catch (failure) {
    console.error('[kprice]', failure);
    error = NO_WINDOW;
  } finally {
    turn.end();
  }
  say(error || unplanned || summary());
  emit();
  if (!error && !listOnly) void volumes(force);
  return { ok: !error, message: error };
};

const PATIENCE_MS = 30_000;
const IN_BETWEEN = { listOnly: true, pages: false, patienceMs: PATIENCE_MS };

/** After a change of a personal ask. */
export const loadSoon = soon(2000, isLetIn => load(false, isLetIn ? IN_BETWEEN : {}), {
  gapMs: 1500,
  most: 80,
  isAwaiting: () => ofKind('ask').some(({ prov }) => prov),
});
