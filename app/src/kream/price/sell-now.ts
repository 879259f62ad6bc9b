/**
 * The user sells a size at once. While nobody knows what became of a sale, the same size is not sold a second time: no
 * list tells that of itself, the user has to look.
 */
import { currentUser } from '../../core/account-change.ts';
import { sleep, uptime } from '../../core/clock.ts';
import { type Sale, sellAtOnce } from '../asks/sale.ts';
import { loadSoon, RUNNING } from './load.ts';
import { note } from './log.ts';
import { isReadOnly, READ_ONLY } from './read-only.ts';
import { hasLeft, noteHalt } from './rest.ts';
import { emit, list, normSize, ofKind, state } from './rows.ts';
import { endCompetition } from './settings.ts';
import { isClosed, type Turn, wait } from './turn.ts';

const WAIT_MS = 45_000;
const LOWEST = 1000;
const HIGHEST = 1_000_000_000;
const REASON = 80;
const AFTER_MS = 1500;

const SAYS = {
  input: '상품, 사이즈나 가격을 알 수 없어 판매하지 않았어요.',
  running: '이 사이즈는 지금 판매하는 중이에요.',
  doubt:
    '이 사이즈는 방금 판매 결과를 확인하지 못했어요. KREAM 판매 내역을 확인하고, [동기화]를 마친 뒤 다시 해 주세요.',
  failed: '판매하지 못했어요.',
};

/** By product and size: a sale that runs, or when one ended of which nobody knows how. */
const sales = new Map<string, 'runs' | { doubtSince: number }>();

const hindrance = (key: string): string => {
  const sale = sales.get(key);
  if (sale === 'runs') return SAYS.running;
  if (!sale) return '';
  if (state.syncedAt <= sale.doubtSince) return SAYS.doubt;
  sales.delete(key);
  return '';
};

/** The turn, if it comes soon enough; one that comes too late goes on to the next. */
const turnInTime = (): Promise<Turn | null> => {
  let isLate = false;
  const mine = wait('sell').then(turn => {
    if (!isLate) return turn;
    turn.end();
    return null;
  });
  const late = sleep(WAIT_MS).then(() => {
    isLate = true;
    return null;
  });
  return Promise.race([mine, late]);
};

const sell = async (sale: Sale) => {
  const isHere = currentUser();
  const asked = uptime();
  const turn = await turnInTime();
  if (!turn) return { status: 'fail' as const, reason: RUNNING };
  try {
    if (isClosed() || !isHere() || hasLeft('kream', asked)) {
      return { status: 'fail' as const, reason: SAYS.failed };
    }
    return await sellAtOnce(sale);
  } catch (error) {
    const reason = String(error instanceof Error ? error.message : error).slice(0, REASON);
    return { status: 'fail' as const, reason };
  } finally {
    turn.end();
  }
};

/** The pair that was sold is no longer there to be offered. */
const noteSold = (id: string, pid: string, size: string) => {
  const isIts = (row: { pid: string; size: string }) =>
    row.pid === pid && normSize(row.size) === normSize(size);
  const row = list.get(id) ?? ofKind('ask').find(isIts);
  if (!row) return;
  row.sold = true;
  // From the card, it may have been another pair.
  if (row.id !== id) return;
  endCompetition([row]);
  emit();
};

/** `id`: the ask in whose row it was chosen. */
export const sellNow = async (pid: string, size: string, price: number, id = '') => {
  const isRight = /^\d{1,12}$/.test(pid) && size && Number.isInteger(price) && price >= LOWEST;
  if (!isRight || price > HIGHEST) return { ok: false, message: SAYS.input };
  if (isReadOnly()) return { ok: false, message: READ_ONLY.sell };
  const key = `${pid}:${size}`;
  const hindered = hindrance(key);
  if (hindered) return { ok: false, message: hindered };

  sales.set(key, 'runs');
  const started = uptime();
  const { status, reason, trail } = await sell({ pid, size, price });
  const told = { pid, size, price, status, reason, trail, ms: uptime() - started };
  console.log('[kprice] sale', JSON.stringify(told));
  if (status === 'unsure') sales.set(key, { doubtSince: uptime() });
  else sales.delete(key);
  if (status === 'ok') noteSold(id, pid, size);
  if (status === 'stop') noteHalt('kream', reason);
  if (status === 'ok' || status === 'unsure') {
    note({ id: '', model: '', size, from: null, to: price, auto: false, type: 'sale', pid, price, status });
    loadSoon(AFTER_MS);
  }
  if (status === 'ok') return { ok: true, message: `${price.toLocaleString('ko-KR')}원에 판매했어요.` };
  return { ok: false, unsure: status === 'unsure', message: reason || SAYS.failed };
};
