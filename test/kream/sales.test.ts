/** The history of sales, read from a KREAM of the practice world. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { SalesUpdate } from '../../app/contract/page.ts';
import { PATHS } from '../../app/contract/server.ts';
import { advance, now } from '../../app/src/core/clock.ts';
import { hearShell } from '../../app/src/core/requests.ts';
import * as client from '../../app/src/core/server-client.ts';
import { write } from '../../app/src/core/store.ts';
import { workbooks } from '../../app/src/erp/index.ts';
import { put, rowOf } from '../../app/src/kream/sales/database.ts';
import {
  busy,
  hasData,
  isCut,
  lastAt,
  query,
  setQuery,
  sheetRows,
  stop,
  storageSince,
  sync,
} from '../../app/src/kream/sales/index.ts';
import type { Partner } from '../../app/src/kream/sales/partner.ts';
import { kstDay, parseNormal, ymd } from '../../app/src/kream/sales/readers.ts';
import { answerSales, type Services, settledSales } from '../../app/src/kream/sales/requests.ts';
import { useBrowser } from '../../app/src/kream/work-window.ts';
import { feeOf, makeSale } from '../../practice/sites/kream/selling/seller.ts';
import { DEMO } from '../../practice/world.ts';
import type { Page } from '../../shell/types.ts';
import { until } from '../app.ts';
import { jw, win } from '../bridge.ts';
import { dir } from '../core/data-folder.ts';
import { app } from '../links/browser.ts';
import { seller, site, world } from './at-kream.ts';

client.init({ base: world.serverUrl, version: '1.0.0' });
await client.login(DEMO.email, DEMO.password, false);

// Two pages of its list.
seller.fillSales(60, 45);

const EVERYTHING = { start: '2000-01-01', end: '2100-01-01', kinds: ['normal' as const, 'storage' as const] };
const STORAGE = { ...EVERYTHING, kinds: ['storage' as const] };
const NORMAL = { ...EVERYTHING, kinds: ['normal' as const] };
const GRANTED = {
  ...EVERYTHING,
  ok: true as const,
  storage_pages: 50,
  details: 100,
  page_gap_ms: 0,
  detail_gap_ms: 0,
};
const settled = () => ({
  normal: seller.sales.filter(({ settled }) => settled),
  storage: seller.storedSales.filter(({ settled }) => settled),
});
const pagesOpened = () => world.requests.filter(({ path }) => /^\/my\/selling\/\d+/.test(path)).length;

test('a page that breaks down leaves the sales behind it to the next reading', async () => {
  let page: Page | undefined;
  useBrowser({
    openWindow: options => (page = app.openWindow(options)),
    partition: name => app.partition(name),
  });
  const broken = await sync({ ...GRANTED, kinds: ['normal'] }, 'quick', () => void page?.close());
  useBrowser(app);
  assert.deepEqual([broken.ok, broken.added, query(EVERYTHING).length], [false, 1, 1]);
});

test('a first reading knows every settled sale with its payout; the next one opens no sale again', async () => {
  const cut = await sync({ ...GRANTED, kinds: ['normal'], details: 2 });
  assert.deepEqual([cut.ok, cut.added, isCut(EVERYTHING)], [true, 2, true]);
  // More than may be read: what was read counts, and another reading would bring no more.
  const limited = await sync({ ...GRANTED, kinds: ['storage'], storage_pages: 1 }, 'quick');
  assert.deepEqual([limited.error, isCut(STORAGE), limited.storageMode], ['', false, 'full']);
  const [oldest] = query(EVERYTHING)
    .filter(({ kind }) => kind === 'storage')
    .toReversed();
  assert.deepEqual([hasData('storage'), storageSince()], [true, oldest!.settleAt]);

  const first = await sync(GRANTED, 'full');
  assert.deepEqual([first.error, isCut(EVERYTHING), storageSince()], ['', false, '']);
  const { normal, storage } = settled();
  const rows = query(EVERYTHING);
  assert.equal(rows.length, normal.length + storage.length);
  for (const { id, price, good, size, courier } of normal) {
    const row = rowOf(`n:${id}`)!;
    assert.deepEqual(
      [row.price, row.fee, row.settle, row.size, row.courier],
      [price, -feeOf(price), price - feeOf(price), size, courier],
      good.name,
    );
  }
  for (const { id, price } of storage) {
    const row = rowOf(`s:${id}`)!;
    assert.deepEqual([row.price, row.fee, row.settle], [price, -feeOf(price), price - feeOf(price)]);
  }
  assert.ok(rows.every(({ settleAt }) => /^\d{4}-\d{2}-\d{2}$/.test(settleAt)));
  assert.ok(hasData('normal') && hasData('storage'));

  const opened = pagesOpened();
  site.habits.add('endless-lists');
  const again = await sync(GRANTED);
  site.habits.clear();
  assert.deepEqual([again.ok, again.added, again.storageMode, pagesOpened()], [true, 0, 'quick', opened]);
  assert.equal(sheetRows(rows).length, rows.length + 1);
});

test('what one reading has not come to, or was not asked for, the next one brings', async () => {
  for (const sale of seller.storedSales) sale.price += 1000;
  const storage = { ...GRANTED, kinds: ['storage' as const] };
  const lastPages = () => world.requests.filter(({ path }) => /items\/finished.*cursor=3/.test(path));
  const { length } = lastPages();
  site.serve(lastPages()[0]!.path, { status: 503, times: 1 });
  const listed = world.requests.find(({ path }) => /tab=finished&cursor=2/.test(path))!;
  // However often the page asks for it.
  site.serve(listed.path, { status: 503 });
  const short = sync({ ...GRANTED, kinds: ['normal'] });
  const broken = sync(storage);
  await short;
  site.serve(listed.path, { times: 0 });
  // The latest come first: what the list lacks is older than all that it shows.
  const lately = { ...NORMAL, start: kstDay(settled().normal[10]!.settled) };
  assert.deepEqual([isCut(NORMAL), isCut(lately)], [true, false]);
  await until('the last page', () => lastPages().length > length);
  await advance(13_000);
  await broken;
  assert.deepEqual([isCut(STORAGE), isCut({ ...STORAGE, start: '2099-01-01' })], [true, false]);
  await sync(storage);
  assert.equal(isCut(STORAGE), false);
  for (const { id, price } of settled().storage) assert.equal(rowOf(`s:${id}`)!.price, price);
});

test('a sale whose page didn’t come whole makes the sums of its own days too low, and no others', async () => {
  const { id, settled: at } = settled().normal[5]!;
  const { settleAt, ...row } = rowOf(`n:${id}`)!;
  // As earlier versions kept it, which took half a page for the whole.
  put({ ...row, settleAt, settle: null });
  const address = `/my/selling/${id}`;
  const half = ['정산 완료', `주문번호 ${id}`, '즉시 판매가', '118,000원'].map(line => `<p>${line}</p>`);
  site.serve(address, { body: `<!doctype html><meta charset="utf-8">${half.join('')}`, cut: true });
  const { length } = world.requests;
  const asked = () => world.requests.slice(length).filter(({ path }) => path === address).length;
  const read = async () => {
    const reading = sync({ ...GRANTED, kinds: ['normal'] });
    await until('its page', asked);
    await until('the end', () => advance(1000).then(() => !busy()));
    return reading;
  };
  assert.equal((await read()).error, '');
  const next = { ...NORMAL, start: kstDay(at! + 86_400_000) };
  const itsDay = { ...NORMAL, start: settleAt, end: settleAt };
  assert.deepEqual(
    [rowOf(`n:${id}`)!.settle, isCut(NORMAL), isCut(itsDay), isCut(next)],
    [null, true, true, false],
  );
  site.serve(address, { times: 0 });
  await sync({ ...GRANTED, kinds: ['normal'] });
  assert.deepEqual([rowOf(`n:${id}`)!.settle, isCut(NORMAL)], [row.settle, false]);
});

test('sales whose pages tell no amounts end a reading soon, and the next ones go on with the others', async () => {
  const older = Array.from({ length: 12 }, (_, n) => makeSale(60 + n, now(), false));
  const silent = older.slice(0, 7);
  for (const { id } of silent) {
    site.serve(`/my/selling/${id}`, { body: `<!doctype html><meta charset="utf-8"><p>정산 완료 ${id}</p>` });
  }
  seller.sales.push(...older);
  const read = async () => {
    const { length } = world.requests;
    const { error } = await sync({ ...GRANTED, kinds: ['normal'] });
    const opened = new Set(world.requests.slice(length).map(({ path }) => path));
    const known = older.filter(({ id }) => rowOf(`n:${id}`)?.settle);
    return [
      error,
      isCut(NORMAL),
      older.filter(({ id }) => opened.has(`/my/selling/${id}`)).length,
      known.length,
    ];
  };
  assert.deepEqual(await read(), ['', true, 5, 0]);
  assert.deepEqual(await read(), ['', true, 12, 5]);
  // It is the last of them in the list, and the others were tried later.
  site.serve(`/my/selling/${silent[6]!.id}`, { times: 0 });
  assert.equal((await read())[3], 6);
  for (const { id } of silent) site.serve(`/my/selling/${id}`, { times: 0 });
  assert.deepEqual(await read(), ['', false, 6, 12]);
});

test('a list that comes late is no empty one, though its page invites to sell', async () => {
  const { id } = settled().normal[0]!;
  const { price, settle, ...row } = rowOf(`n:${id}`)!;
  put({ ...row, price: null, settle: null });
  const shown = `<a href="/my/selling/${id}"><i class="label_item">정산 완료</i></a>`;
  const script = `fetch('https://api.kream.co.kr/api/late').then(late => late.text()).then(() => document.body.innerHTML = '${shown}')`;
  const body = `<!doctype html><meta charset="utf-8"><p>판매해 보세요</p><script>${script}</script>`;
  site.serve('/my/selling', { body });
  site.serve('/api/late', { delay: 13_000, body: {} });
  const { length } = world.requests;
  const reading = sync({ ...GRANTED, kinds: ['normal'] });
  await until('its call', () => world.requests.slice(length).some(({ path }) => path === '/api/late'));
  // Time for a program that would take the invitation for its answer.
  for (const ms of [0, 9000, 4000]) {
    await advance(ms);
    await new Promise(done => setTimeout(done, 700));
  }
  await reading;
  for (const path of ['/my/selling', '/api/late']) site.serve(path, { times: 0 });
  assert.deepEqual([rowOf(`n:${id}`)!.price, rowOf(`n:${id}`)!.settle], [price, settle]);
});

test('a lost login and a stop lose nothing, and are no complete reading', async () => {
  const before = { at: lastAt(), rows: query(EVERYTHING).length };
  site.face = 'signed-out';
  const refused = await sync(GRANTED, 'full');
  site.face = 'normal';
  assert.equal(refused.ok, false);
  assert.match(refused.error, /로그인/);
  const stopped = sync(GRANTED, 'full');
  stop();
  await stopped;
  assert.deepEqual({ at: lastAt(), rows: query(EVERYTHING).length }, before);
});

// ---- what the page asks ------------------------------------------------------------------------------------

hearShell(win);
const updates: SalesUpdate[] = [];
jw.onKsales(update => updates.push(update));
let isTaken = false;
let soldList: NonNullable<Partner['soldList']>;
const services: Services = {
  ...workbooks,
  desktop: { saveFile: async ({ name }) => `${dir}/${name}` },
  partner: { isLinked: () => true, soldList: known => soldList(known) },
  isTaken: () => isTaken,
};
answerSales(services);

test('sales stand as complete once the partner centre is read, too', async () => {
  const load = () => jw.ksalesLoad({ start: '2020-01-01', end: '2100-01-01', kinds: ['normal'] });
  const told = () => updates.find(update => update.phase === 'synced');
  const sale = { ref: 'kp:A-SN1', kind: 'normal', status: 'sold', sale_at: null, settle_at: '2026-05-02' };
  // As an earlier version left it, which didn't note that the centre has more.
  write('kream-partner-sales.json', { at: 0, rows: [sale] });
  const centre = Promise.withResolvers<Awaited<ReturnType<typeof soldList>>>();
  soldList = () => centre.promise;
  const reply = await load();
  assert.ok(reply.ok && reply.syncing);
  await until('the own sales', () => !busy());
  assert.equal(told(), undefined);
  // Another range has its rows at once, and hears of the same end.
  const other = await jw.ksalesLoad({ start: '2020-01-01', end: '2020-02-01', kinds: ['normal'] });
  assert.deepEqual(other.ok && [other.rows, other.syncing, busy()], [[], true, false]);
  await load();

  centre.resolve({ ok: true, partial: true, total: 7, rows: [{ ...sale, price: 1000 }] });
  const synced = await until('the end', told);
  assert.equal(updates.filter(({ phase }) => phase === 'synced').length, 1);
  assert.ok(synced.ok && synced.rows.some(({ key }) => key === 'p:kp:A-SN1'));
  assert.equal(synced.gap, '입점 판매는 2026-05-02부터 읽었어요. 그 전 판매는 합계에 없어요.');

  updates.length = 0;
  await advance(61 * 60_000);
  soldList = async () => ({ ok: false, message: '판매자센터가 답하지 않아요.' });
  await load();
  assert.partialDeepStrictEqual(await until('the next end', told), {
    ok: false,
    error: '판매자센터가 답하지 않아요.',
  });
});

test('a sale is in one file of receipts, unless it is ticked', async () => {
  const days = query(EVERYTHING).map(({ settleAt }) => settleAt);
  const middle = days.toSorted()[Math.floor(days.length / 2)]!;
  setQuery({ ...EVERYTHING, end: middle });
  const first = await jw.ksalesReceipt([]);
  assert.ok(first.ok && first.n > 0 && first.leftOut === 0);
  setQuery(EVERYTHING);
  const second = await jw.ksalesReceipt([]);
  assert.ok(second.ok);
  const ofPartner = (await jw.ksalesRows()).rows.length - days.length;
  assert.ok(ofPartner > 0);
  assert.deepEqual([second.n, second.leftOut, second.ofPartner], [days.length - first.n, first.n, ofPartner]);
  const again = await jw.ksalesReceipt([]);
  assert.match((!again.ok && again.message) || '', /그 줄을 체크하고/);
  const ticked = await jw.ksalesReceipt([query(EVERYTHING)[0]!.key]);
  assert.ok(ticked.ok && ticked.n === 1);
  assert.match(ticked.message ?? '', /그중 1건은 전에/);
});

test('whoever needs the latest sales hears why KREAM could not be read', async () => {
  const known = query(EVERYTHING).length;
  const ask = async () => {
    const answer = await settledSales(services, EVERYTHING);
    assert.ok(answer.ok);
    assert.equal(answer.rows.length, known);
    return [answer.lack, answer.note];
  };
  assert.deepEqual(await ask(), ['', '']);
  const note = 'KREAM을 새로 읽지 못해 최근 판매는 빠졌을 수 있어요.';
  isTaken = true;
  assert.deepEqual(await ask(), [
    '다른 KREAM 작업 중이라 판매 내역을 읽지 못했어요. 작업이 끝난 뒤 다시 눌러 주세요.',
    note,
  ]);
  isTaken = false;
  site.face = 'signed-out';
  const loggedOut = await ask();
  site.face = 'normal';
  assert.match(loggedOut[0]!, /KREAM 로그인이 풀려 있어요/);
  assert.equal(loggedOut[1], note);
});

test('where the server does not say how hard KREAM may be asked, its sales come all the same, one after the other', async () => {
  const sold = [80, 81].map(n => makeSale(n, now(), false));
  seller.sales.push(...sold);
  const { length } = world.requests;
  world.server.serve(PATHS.salesOptions, { body: { ...EVERYTHING, ok: true, gap: 900 } });
  const answer = await settledSales(services, EVERYTHING);
  world.server.serve(PATHS.salesOptions, { times: 0 });
  assert.ok(answer.ok && sold.every(({ id }) => answer.rows.some(({ key }) => key === `n:${id}`)));
  const opened = world.requests
    .slice(length)
    .filter(({ path }) => sold.some(({ id }) => path.endsWith(`/${id}`)));
  assert.ok(opened.at(-1)!.time - opened[0]!.time >= 700);
});

test('days, amounts and the lines of a sale as KREAM writes them', () => {
  assert.deepEqual(
    ['24.05.03 14:05', '2024/5/3', '지난 주'].map(text => ymd(text)),
    ['2024-05-03', '2024-05-03', ''],
  );
  assert.deepEqual([kstDay('2024-05-03T16:00:00Z'), kstDay(null), kstDay('?')], ['2024-05-04', '', '']);
  const lines = [
    '주문번호 A-SN1',
    'DD1391-100',
    'Dunk Low',
    '상품 상세',
    '즉시 판매가',
    '118,000원',
    '수수료',
    '-9,500원',
    '정산금액',
    '-',
    'CJ대한통운 12345678',
    '발송 정보',
    '한진 123456789012',
  ];
  const { id, model, price, fee, settle, courier, invoice } = parseNormal(lines);
  assert.deepEqual(
    [id, model, price, fee, settle, courier, invoice],
    ['A-SN1', 'DD1391-100', 118000, -9500, null, '한진', '123456789012'],
  );
});
