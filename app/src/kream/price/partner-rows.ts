/** The partner centre's asks and goods in the watch: reads them, has them planned, and lets them compete. */
import { change } from '../../../contract/change.ts';
import { ago, now } from '../../core/clock.ts';
import { PER_PAGE } from '../marks/partner-centre.ts';
import * as centre from '../partner/index.ts';
import { changeIn } from './change.ts';
import type { joint } from './joint.ts';
import { noteKnown } from './own-known.ts';
import { plan } from './plan.ts';
import { isBack, noteHalt } from './rest.ts';
import {
  emit,
  list,
  migrateSettings,
  normSize,
  noteMessage,
  ofKind,
  type Row,
  restore,
  rowOf,
  say,
  state,
  takeBounds,
} from './rows.ts';
import { wantsChange } from './scheduler.ts';
import { noteAway, prune } from './settings.ts';
import { soon } from './soon.ts';
import { type Turn, waitAtMost } from './turn.ts';
import { volumes } from './volumes.ts';

/** So long a new ask may be missing from the list. */
const NEW_MS = 180_000;
const WAIT_MS = 30_000;
const REASON = 80;

const SAYS = {
  reading: '판매자센터 입찰 내역을 읽는 중…',
  notRead: '판매자센터 입찰 내역을 읽지 못했어요.',
  busy: '다른 작업이 끝난 뒤에 다시 불러올게요.',
  noAsks: '판매자센터에 걸어 둔 일반 판매 입찰이 없어요.',
  noStock: '판매자센터에 보관 중인 상품이 없어요.',
  noNumber: '아직 판매자센터 목록에 나오지 않은 입찰이에요. 잠시 뒤 다시 해 주세요.',
};

const partnerRows = () => [...ofKind('pask'), ...ofKind('pinv')];

// ---- asks -----------------------------------------------------------------------------------------------

/** A new ask, shown so far without a number, has got one. */
const adopt = ({ pid, size, price, model }: centre.PartnerAsk): Row | undefined => {
  const found = partnerRows().find(
    row =>
      row.prov &&
      row.pid === pid &&
      normSize(row.size) === normSize(size) &&
      row.price === price &&
      (!row.model || !model || row.model === model),
  );
  if (!found) return;
  list.delete(found.id);
  return { ...found, prov: false, state: '', note: '' };
};

const takeIn = (ask: centre.PartnerAsk, place: number) => {
  const id = `P${ask.id}`;
  const kind = ask.inv ? 'pinv' : 'pask';
  // Somebody may hold on to a row that is known.
  const known = list.get(id);
  const row = known ?? adopt(ask) ?? rowOf({ id, kind });
  const { oid, pid, size, sizeShow, price, payout, cost, rank, q95, conv, normal, fast, f95, bid } = ask;
  // Whatever came of the last press, this is how it stands now.
  if (row.state === 'need') change(row, { state: '', note: '' });
  change(row, {
    id,
    kind,
    oid,
    pid,
    size,
    sizeShow,
    price,
    payout,
    cost,
    rank,
    q95,
    conv,
    normal,
    fast,
    f95,
    bid,
    name: ask.name || row.name,
    model: ask.model || row.model,
    thumb: ask.thumb || row.thumb,
    brand: ask.brand || row.brand,
    category: ask.category || row.category,
    at: now(),
    lowest: ask.lowest,
    seen: price && payout !== null ? { price, payout } : row.seen,
    invLabel: ask.inv ? '보관' : '',
    page: Math.floor(place / PER_PAGE) + 1,
  });
  list.set(id, row);
  if (!known) takeBounds(row);
};

/** Limits of asks at the centre stand under these keys. */
const OWN = /^(bid|inv):P/;

/** Only for a whole list: what it lacks is gone. */
const dropGone = (listed: Set<string>, keepsWaiting: boolean) => {
  for (const row of partnerRows()) {
    const isNew = row.prov && ago(row.provAt) < NEW_MS;
    if (!listed.has(row.id) && !isNew && !(row.wait && keepsWaiting)) list.delete(row.id);
  }
  // An empty list may be a failure: nobody should lose his limits for it.
  if (listed.size) prune(key => OWN.test(key) && !listed.has(key.slice(4)));
};

// ---- goods that wait for a price ------------------------------------------------------------------------

const waitingRow = (goods: centre.WaitingStock): Row => {
  const id = `PW${goods.pid}-${goods.size}${goods.q95 ? '-95' : ''}`;
  // How often they are sold is read from time to time, not with every list.
  const { sales = [], vol = null, volAt = 0 } = list.get(id) ?? {};
  return rowOf({
    ...goods,
    id,
    kind: 'pinv',
    wait: true,
    invLabel: '판매대기',
    at: now(),
    sales,
    vol,
    volAt,
  });
};

const readWaiting = async () => {
  const stock = await centre.waitList().catch(() => ({ ok: false as const }));
  if (!stock.ok) return;
  const rows = stock.rows.map(waitingRow);
  for (const { id, wait } of ofKind('pinv')) if (wait) list.delete(id);
  for (const row of rows) list.set(row.id, row);
};

// ---- both -----------------------------------------------------------------------------------------------

export interface Wanted {
  /** The goods that wait for a price too, whatever the user looks at. */
  wait?: boolean;
  /** Neither plans nor changes. */
  listOnly?: boolean;
}

const messageOf = (error: unknown) => String(error instanceof Error ? error.message : error).slice(0, REASON);

/** For whoever has the turn. A reading that has failed changes nothing. */
export const readPartner = async ({
  wait = false,
}: Wanted = {}): Promise<{ ok: true; n: number } | { error: string }> => {
  restore();
  const asks = await centre.list().catch(error => ({ ok: false as const, message: messageOf(error) }));
  state.pAt = state.centreAt = now();
  if (!asks.ok) return { error: noteHalt('kreampartner', asks.message || SAYS.notRead) };
  isBack('kreampartner');
  if (!asks.partial || asks.rows.length) noteKnown('pask');
  unread = Math.max(0, (asks.total ?? 0) - asks.rows.length);
  const withWaiting = wait || state.watch === 'pinv';
  for (const [place, ask] of asks.rows.entries()) takeIn(ask, place);
  const listed = new Set(asks.rows.map(({ id }) => `P${id}`));
  if (!asks.partial) dropGone(listed, withWaiting);
  noteAway(OWN, listed, !asks.partial);
  state.hasWaiting = withWaiting;
  if (withWaiting) await readWaiting();
  migrateSettings();
  return { ok: true, n: asks.rows.length };
};

/** Asks that the centre has beyond those that were read. */
let unread = 0;

const sumUp = () => {
  const asks = ofKind('pask').length;
  const watched = unread
    ? `판매 입찰 ${asks}건을 지켜보고 있어요. 입찰이 많아 ${unread}건은 아직 볼 수 없어요.`
    : `판매 입찰 ${asks}건을 지켜보고 있어요.`;
  const waiting = ofKind('pinv').filter(({ wait }) => wait).length;
  const stored = ofKind('pinv').length - waiting;
  noteMessage(asks ? watched : SAYS.noAsks, 'pask');
  const ofStock = waiting
    ? `보관 판매 ${stored}건 · 판매대기 ${waiting}건을 지켜보고 있어요.`
    : `보관 판매 ${stored}건을 지켜보고 있어요.`;
  noteMessage(stored || waiting ? ofStock : SAYS.noStock, 'pinv');
};

/** One after the other, as the competition asks for it; others may come in between. */
const compete = async (turn: Turn) => {
  for (const { id } of partnerRows()) {
    const due = () => [list.get(id)].find(row => row && wantsChange(row) && !state.isStopped);
    if (due()) await turn.letIn();
    const row = due();
    if (row) await changeIn(turn, row, { auto: true });
  }
};

/** `force`: how often each size is sold is counted anew too. */
export const loadPartner = async (
  force: boolean,
  wanted: Wanted = {},
): Promise<{ ok: boolean; message?: string; n?: number }> => {
  const turn = await waitAtMost('partner', WAIT_MS);
  if (!turn) return { ok: false, message: SAYS.busy };
  state.isStopped = false;
  try {
    if (!partnerRows().length) for (const kind of ['pask', 'pinv'] as const) say(SAYS.reading, kind);
    const read = await readPartner(wanted);
    if ('error' in read) {
      for (const kind of ['pask', 'pinv'] as const) noteMessage(read.error, kind);
      return { ok: false, message: read.error };
    }
    if (wanted.listOnly) return { ok: true, n: partnerRows().length };
    turn.become('refresh');
    // Why there is no plan stands on the screen, and no summary covers it.
    if (!(await plan(partnerRows()))) sumUp();
    emit();
    void volumes(force);
    await compete(turn);
    return { ok: true };
  } finally {
    turn.end();
    emit();
  }
};

export const readPartnerSoon = soon(1500, () => loadPartner(false), {
  gapMs: 1500,
  most: 80,
  isAwaiting: () => partnerRows().some(({ prov }) => prov),
});

export const changePartner: (typeof joint)['changePartner'] = async (row, price, objection) => {
  if (row.prov || row.wait || !row.oid) return { status: 'fail', reason: SAYS.noNumber };
  const outcome = await centre.change(row, price, asks =>
    objection(asks.map(ask => ({ ...ask, id: `P${ask.id}` }))),
  );
  if (outcome.status !== 'ok') noteHalt('kreampartner', outcome.reason);
  return outcome;
};
