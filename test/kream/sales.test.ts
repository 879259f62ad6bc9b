/** The history of sales, read from a KREAM of the practice world. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { rowOf } from '../../app/src/kream/sales/database.ts';
import { _parse, hasData, lastAt, query, sheetRows, stop, sync } from '../../app/src/kream/sales/index.ts';
import { useBrowser } from '../../app/src/kream/work-window.ts';
import { feeOf } from '../../practice/sites/kream/selling/seller.ts';
import type { Page } from '../../shell/types.ts';
import { app } from '../links/browser.ts';
import { seller, site, world } from './at-kream.ts';

const EVERYTHING = { start: '2000-01-01', end: '2100-01-01', kinds: ['normal' as const, 'storage' as const] };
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
  assert.deepEqual([cut.ok, cut.added, cut.isCut], [true, 2, true]);
  const first = await sync(GRANTED, 'quick');
  assert.deepEqual([first.error, first.isCut, first.storageMode], ['', false, 'full']);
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

test('days, amounts and the lines of a sale as KREAM writes them', () => {
  const { ymd, kstDay, parseNormal } = _parse;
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
