/** How often each watched size was sold in the last month, from KREAM's own history. */
import { soldIn30Days } from '../../../contract/judging.ts';
import { PATHS, type SizeVolumeAnswer } from '../../../contract/server.ts';
import { ago, now } from '../../core/clock.ts';
import { authed } from '../../core/server-client.ts';
import { kreamHistory } from '../../market/index.ts';
import { ORIGIN } from '../marks/every-page.ts';
import { emit, list, normSize, type Row, state, TRADES_MS } from './rows.ts';

/** So soon a first try is repeated when KREAM or the server has not told. */
const AGAIN_MS = 300_000;
const MOST_ROWS = 1000;
const MOST_SALES = 3;
const LOADS = 3;

type History = Extract<Awaited<ReturnType<typeof kreamHistory>>, { ok: true }>;

/** What the maker's server counts in these trades; null when it can't be asked. */
export const volumeOf = async ({ rows, ended }: Pick<History, 'rows' | 'ended'>) => {
  const body = { platform: 'kream', rows: rows.slice(0, MOST_ROWS), ended };
  const answer = await authed<SizeVolumeAnswer>('POST', PATHS.sizeVolume, body).catch(() => null);
  return answer && 'total_30d' in answer ? answer : answer && { ...answer, sizes: [] };
};
type Counted = Awaited<ReturnType<typeof volumeOf>>;

const take = (row: Row, { rows }: History, counted: Counted) => {
  const sizes = new Set([row.size, row.sizeShow].filter(Boolean).map(normSize));
  const isIts = ({ size }: { size: string }) => sizes.has(normSize(size));
  const sales = rows.filter(isIts).slice(0, MOST_SALES);
  if (sales.length && (row.kind === 'inv' || !row.sales.length)) {
    row.sales = sales.map(({ price, when, fast }) => ({ price, when, fast: fast === true }));
  }
  // What was counted before is better than nothing.
  if (!counted) return;
  const found = counted.sizes.find(isIts);
  row.vol = {
    n30: found ? soldIn30Days(found) : 0,
    mode: counted.mode,
    last_price: found?.last_price ?? null,
    last_at: found?.last_at ?? null,
    last_fast: found?.last_fast ?? false,
  };
};

const historyOf = (pid: string) =>
  kreamHistory(`${ORIGIN}/products/${pid}`, { urgent: false, low: true, maxLoads: LOADS }).catch(() => null);

/** The next list is often read before all are through: each product is read for one of them only. */
const reading = new Set<string>();

/** Goes on beside other jobs, one product after the other. */
export const volumes = async (force: boolean): Promise<void> => {
  const begun = now();
  const isDue = ({ volAt }: Row) => (force && volAt < begun) || ago(volAt) > TRADES_MS;
  // Asked anew each time: a list may have brought other rows meanwhile.
  const rowsOf = (pid: string) => [...list.values()].filter(row => row.pid === pid);
  const products = new Set([...list.values()].filter(row => row.pid && isDue(row)).map(({ pid }) => pid));
  for (const pid of products) {
    if (state.isStopped) return;
    if (reading.has(pid) || !rowsOf(pid).some(isDue)) continue;
    reading.add(pid);
    const history = await historyOf(pid);
    const trades = history && 'ok' in history ? history : null;
    const counted = trades && (await volumeOf(trades));
    reading.delete(pid);
    for (const row of rowsOf(pid)) {
      row.volAt = counted || row.volAt ? now() : now() - TRADES_MS + AGAIN_MS;
      if (trades) take(row, trades, counted);
    }
    if (trades) emit();
  }
};
