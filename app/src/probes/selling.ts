/** Selling on KREAM without its screens: a sale at once, the history of sales, the list of bids, many asks at once. */
import { readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { uptime } from '../core/clock.ts';
import { loadSheet, start } from '../kream/asks/requests.ts';
import { sellAtOnce } from '../kream/asks/sale.ts';
import { loadList } from '../kream/bids/index.ts';
import { query, sync } from '../kream/sales/index.ts';
import type { Tools } from './tools.ts';

// ---- a sale at once -------------------------------------------------------------------------------------

const NOW = /지금 ([\d,]+)원/;

/** Up to the last press. The price of now is learnt from the refusal of another. */
export const drySale = async ({ value, say }: Tools) => {
  const [pid = '', size = ''] = value.split('|');
  const { status, reason } = await sellAtOnce({ pid, size, price: 1 }, { dry: true });
  say({ status, reason });
  const price = Number(NOW.exec(reason)?.[1]?.replaceAll(',', ''));
  if (!price) return;
  const again = await sellAtOnce({ pid, size, price }, { dry: true });
  say({ status: again.status, reason: again.reason, shape: again.shape });
};

/** In its address the page learns which of them it has to play. */
const SCENARIOS = ['sold', 'bid', 'moved'];
const SALE = { pid: '1', size: '270', price: 80_000 };

/** No view loads a file: the page comes from this computer's own address. */
const serve = async (file: string) => {
  const page = await readFile(file);
  const server = createServer((_request, response) => {
    response.setHeader('Content-Type', 'text/html; charset=utf-8').end(page);
  });
  await new Promise<void>(done => server.listen(0, '127.0.0.1', done));
  const { port } = server.address() as AddressInfo;
  return { url: `http://127.0.0.1:${port}/`, close: () => server.close() };
};

/** At a page that plays KREAM's. */
export const mockSale = async ({ value, say }: Tools) => {
  const page = await serve(value);
  for (const scenario of SCENARIOS) {
    const testUrl = `${page.url}?scenario=${scenario}`;
    const { status, reason, trail = [] } = await sellAtOnce(SALE, { testUrl });
    say(scenario, { status, reason, trail: trail.slice(-6) });
  }
  page.close();
};

// ---- the history of sales -------------------------------------------------------------------------------

const ALL = { start: '2000-01-01', end: '9999-12-31', kinds: ['normal', 'storage'] as const };

export const syncSales = async ({ value, say }: Tools) => {
  const kinds = [...ALL.kinds];
  const pacing = { page_gap_ms: 300, detail_gap_ms: 700, storage_pages: 60, details: 1500 };
  const started = uptime();
  const result = await sync({ ok: true, ...ALL, kinds, ...pacing }, value === 'full' ? 'full' : 'quick');
  const rows = query({ ...ALL, kinds });
  const sample = rows
    .slice(0, 3)
    .map(({ kind, id, size, price, fee, settle, saleAt, settleAt, status, courier, model }) => [
      ...[kind, id, size, price, fee, settle],
      ...[saleAt, settleAt, status, courier, model],
    ]);
  say({ ...result, ms: uptime() - started, sep: rows.length, sample });
};

// ---- bids and asks --------------------------------------------------------------------------------------

export const listBids = async ({ say }: Tools) => {
  const list = await loadList();
  if (!list.ok) return say(list);
  const { rows, want, ms } = list;
  const sample = rows.slice(0, 4).map(({ size, price, expire, model }) => [size, price, expire, model]);
  say({ ok: true, message: '', n: rows.length, want, ms, sample });
};

const WORKERS = 3;

/** Places real asks. */
export const placeSheet = async ({ value, say }: Tools) => {
  const [, path = '', workers] = /^(.+?)(?:@(\d))?$/.exec(value) ?? [];
  const sheet = await loadSheet(path);
  const rows = sheet.ok ? sheet.rows : [];
  const bad = rows.flatMap(({ line, error }) => (error ? [[line, error]] : []));
  say('읽기', { ok: sheet.ok, message: sheet.ok ? '' : sheet.message, n: rows.length, bad });
  if (!sheet.ok) return;
  const sound = rows.filter(({ error }) => !error).map(({ key }) => key);
  const answer = await start(sound, Number(workers) || WORKERS);
  if (!('results' in answer)) return say('끝', answer);
  const { ok, message = '', total, results, ms, stopReason } = answer;
  const fails = results.filter(({ status }) => status !== 'ok');
  say('끝', { ok, message, total, done: results.length - fails.length, fails, ms, stopReason });
};
