/** Takes asks off sale for the user: those of both accounts, and goods in storage, which then wait there. */
import { change } from '../../../contract/change.ts';
import { refuse } from '../../../contract/page.ts';
import { isPartner } from '../../../contract/price.ts';
import { currentUser } from '../../core/account-change.ts';
import { sleep, uptime } from '../../core/clock.ts';
import * as bids from '../bids/index.ts';
import * as centre from '../partner/index.ts';
import { stockSoon } from './inventory.ts';
import type { Changed } from './joint.ts';
import { loadSoon, RUNNING } from './load.ts';
import { readPartnerSoon } from './partner-rows.ts';
import { isReadOnly, READ_ONLY } from './read-only.ts';
import { noteHalt } from './rest.ts';
import { emit, list, type Row, say } from './rows.ts';
import { endCompetition, ownKey, prune } from './settings.ts';
import { withdrawStock } from './stock-change.ts';
import { isClosed, waitAtMost } from './turn.ts';

const WAIT_MS = 18_000;
const REASON = 80;
const MOST_WINDOWS = 3;

const SAYS = {
  nothing: '지울 수 있는 입찰이 없어요.',
  removing: '지우는 중…',
  withdrawing: '보관 상품의 판매 입찰을 지우는 중…',
  atCentre: '판매자센터에서 지우는 중…',
  failed: '지우지 못했어요.',
  bidsBusy: '입찰 지우기 탭에서 작업 중이에요. 끝난 뒤에 다시 눌러 주세요.',
  notPartner: '판매자센터 일반 판매 입찰만 바꿀 수 있어요.',
  already: '이미 그렇게 되어 있어요.',
  turningOn: '보관판매 전환 신청을 켜는 중…',
  turningOff: '보관판매 전환 신청을 끄는 중…',
  on: '보관판매 전환 신청을 켰어요.',
  off: '보관판매 전환 신청을 껐어요.',
  notChanged: '바꾸지 못했어요.',
};

type Fails = { id: string; reason: string }[];
type Answer = { ok: boolean; message?: string; done?: number; fail?: number; fails?: Fails };

const failed = (error: unknown): Changed => ({
  status: 'fail',
  reason: String(error instanceof Error ? error.message : error).slice(0, REASON),
});

const canGo = ({ prov, kind, invState, wait }: Row) =>
  !prov && (kind === 'inv' ? invState === 'live' : !wait);

/** The ask is gone, and what was set for it. */
const dropRow = (id: string) => {
  list.delete(id);
  const keys = [ownKey('ask', id), ownKey('inv', id)];
  prune(key => keys.includes(key));
};

// ---- one after the other --------------------------------------------------------------------------------

interface Way {
  note: string;
  gapMs: number;
  act: (row: Row) => Promise<Changed>;
  /** What a removed one becomes. */
  done: (row: Row) => void;
}

const FROM_STORAGE: Way = {
  note: SAYS.withdrawing,
  gapMs: 1500,
  act: withdrawStock,
  done: row => {
    const lastPrice = row.price ?? row.lastPrice;
    change(row, { state: '', note: '', lastPrice, price: null, payout: null });
    change(row, { invState: 'in_storage', invLabel: '판매대기' });
    endCompetition([row]);
  },
};
const AT_CENTRE: Way = {
  note: SAYS.atCentre,
  gapMs: 800,
  act: async row => {
    const outcome = await centre.remove(row);
    if (outcome.status === 'fail') noteHalt('kreampartner', outcome.reason);
    return outcome;
  },
  done: ({ id }) => dropRow(id),
};

/** `isWanted`: whoever has ordered it is still here. Without him the others stay as they are. */
const oneByOne = async (
  rows: Row[],
  { note, gapMs, act, done }: Way,
  isWanted: () => boolean,
): Promise<Fails> => {
  const fails: Fails = [];
  for (const [place, row] of rows.entries()) {
    if (place) await sleep(gapMs);
    if (!isWanted()) break;
    change(row, { state: 'deleting', note });
    emit();
    say(`${SAYS.removing} ${place + 1}/${rows.length}`, row.kind);
    const { status, reason } = isClosed() ? failed(SAYS.failed) : await act(row).catch(failed);
    if (status === 'ok' || status === 'skip') done(row);
    else {
      // Nobody knows yet: the next list tells.
      change(row, { state: status === 'unsure' ? '' : 'delfail', note: reason || SAYS.failed });
      fails.push({ id: row.id, reason: row.note });
    }
    emit();
  }
  return fails;
};

/** The tool for many bids does it, in several windows. */
const together = async (rows: Row[]): Promise<Fails> => {
  if (!rows.length) return [];
  if (bids.isBusy()) return rows.map(({ id }) => ({ id, reason: SAYS.bidsBusy }));
  for (const row of rows) change(row, { state: 'deleting', note: SAYS.removing });
  emit();
  say(`입찰 ${rows.length}건을 지우는 중…`);
  const result = await bids
    .deleteBids(
      rows.map(({ id }) => id),
      {
        workers: Math.min(MOST_WINDOWS, rows.length),
        isUnseen: true,
        onProgress: progress => {
          if (progress.phase === 'delete') say(`${SAYS.removing} ${progress.done}/${progress.total}`);
        },
      },
    )
    .catch(error => ({ ok: false as const, message: failed(error).reason }));
  const gone = new Set('gone' in result ? result.gone : []);
  const reasons = new Map('fails' in result ? result.fails.map(({ id, reason }) => [id, reason]) : []);
  const shared = ('stopReason' in result && result.stopReason) || ('message' in result && result.message);
  const fails: Fails = [];
  for (const row of rows) {
    if (gone.has(row.id)) {
      dropRow(row.id);
      continue;
    }
    const reason = reasons.get(row.id) || shared || SAYS.failed;
    change(row, { state: 'delfail', note: reason });
    fails.push({ id: row.id, reason });
  }
  return fails;
};

// ---- the whole ------------------------------------------------------------------------------------------

const sumUp = (done: number, fails: Fails, isStorage: boolean) => {
  const what = isStorage ? `입찰 ${done}건을 지워 판매대기로 돌렸어요` : `입찰 ${done}건을 지웠어요`;
  return fails.length
    ? `${what} · 실패 ${fails.length}건(${fails[0]!.reason.replace(/\.$/, '')}).`
    : `${what}.`;
};

export const remove = async (ids: readonly string[]): Promise<Answer> => {
  if (isReadOnly()) return refuse(READ_ONLY.remove);
  const isWanted = currentUser();
  const turn = await waitAtMost('delete', WAIT_MS);
  if (!turn) return refuse(RUNNING);
  const rows = [...new Set(ids.map(String))].flatMap(id => list.get(id) ?? []).filter(canGo);
  const [first] = rows;
  if (!first) {
    turn.end();
    return refuse(SAYS.nothing);
  }
  const started = uptime();
  const { kind } = first;
  const fails: Fails = [];
  try {
    const stored = rows.filter(row => row.kind === 'inv');
    fails.push(...(await oneByOne(stored, FROM_STORAGE, isWanted)));
    fails.push(...(await oneByOne(rows.filter(isPartner), AT_CENTRE, isWanted)));
    if (isWanted()) fails.push(...(await together(rows.filter(row => row.kind === 'ask'))));
  } finally {
    turn.end();
  }
  const done = rows.length - fails.length;
  console.log(
    '[kprice]',
    JSON.stringify({ total: rows.length, done, fail: fails.length, ms: uptime() - started }),
  );
  if (isWanted()) say(sumUp(done, fails, kind === 'inv'), kind);
  emit();
  if (kind === 'inv') stockSoon(3000);
  else if (rows.some(isPartner)) readPartnerSoon(2500);
  else loadSoon(3000);
  return { ok: true, done, fail: fails.length, fails };
};

// ---- conversion -----------------------------------------------------------------------------------------

export const setConversion = async (id: string, isOn: boolean): Promise<Answer> => {
  const known = list.get(String(id));
  if (known?.kind !== 'pask' || known.prov) return refuse(SAYS.notPartner);
  if (isReadOnly()) return refuse(READ_ONLY.change);
  if (known.conv === isOn) return { ok: true, message: SAYS.already };
  const turn = await waitAtMost('conv', WAIT_MS);
  if (!turn) return refuse(RUNNING);
  const started = uptime();
  const settle = (state: Row['state'], note: string) => {
    change(known, { state, note });
    emit();
  };
  let outcome: Changed;
  try {
    settle('conv', isOn ? SAYS.turningOn : SAYS.turningOff);
    outcome = await centre.setConversion(known, isOn).catch(failed);
  } finally {
    turn.end();
  }
  const { status, reason } = outcome;
  console.log('[kprice]', JSON.stringify({ id, on: isOn, status, reason, ms: uptime() - started }));
  if (status === 'ok') {
    known.conv = isOn;
    settle('done', isOn ? SAYS.on : SAYS.off);
    readPartnerSoon(2500);
    return { ok: true, message: known.note };
  }
  noteHalt('kreampartner', reason);
  settle(status === 'unsure' ? 'need' : 'fail', reason || SAYS.notChanged);
  if (status === 'unsure') readPartnerSoon(1500);
  return refuse(known.note);
};
