/** The frame's rules, without a page. */
import '../bridge.ts';
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { LinkRow, LiveScanState } from '../../app/contract/page.ts';

const { monthsByNow, monthSpan, rpDay, rpParse } = await import('../../app/renderer/frame/date-range.ts');
const { busyJobs, warnBusy } = await import('../../app/renderer/frame/jobs.ts');
const { resting, tbLinkState } = await import('../../app/renderer/frame/links.ts');
const { platformName } = await import('../../app/renderer/frame/malls.ts');
const { recall, remember } = await import('../../app/renderer/frame/memory.ts');
const { describeScan } = await import('../../app/renderer/frame/scan-status.ts');
const { screens } = await import('../../app/renderer/frame/screen.ts');

test('running jobs are named in their order, without the one that asks', async () => {
  const running = { busy: () => true };
  const broken = {
    busy: () => {
      throw new Error('not started yet');
    },
  };
  // `stock` is put in before `finder` but named after it, so the names do not follow the order of
  // insertion. A screen whose `busy` throws counts as not running and does not spoil the list.
  Object.assign(screens, { stock: running, finder: running, auto: { busy: () => false }, erp: broken });
  assert.deepEqual(busyJobs('sourcing'), ['최저가 찾기', '재고 조회']);
  assert.deepEqual(busyJobs('finder'), ['재고 조회']);
  // Now `finder` is the only job left, and it is the one that asks, so nothing stands in its way
  // and the answer is true.
  delete screens.stock;
  assert.equal(await warnBusy('finder', '최저가 찾기'), true);
});

const link = (change: Partial<LinkRow>) =>
  ({ id: 'nike', label: '나이키', state: 'unlinked', ...change }) as LinkRow;
/**
 * A login counts as lost, not as missing, once it has expired, was saved or cannot be told. Being
 * blocked is shown as a restriction, except for kreampartner, which reads as not linked.
 */
const logins: [row: Partial<LinkRow>, tone: string, text: string][] = [
  [{ state: 'linked' }, 'ok', '연동됨'],
  [{}, '', '연동 안 함'],
  [{ expired: true }, 'bad', '다시 로그인'],
  [{ saved: true }, 'bad', '다시 로그인'],
  [{ state: 'unknown' }, 'bad', '다시 로그인'],
  [{ state: 'blocked' }, 'bad', '사이트 제한'],
  [{ state: 'blocked', id: 'kreampartner' }, '', '연동 안 함'],
  [{ state: 'linked', id: 'ssf' }, 'ok', '연동됨'],
];
for (const [row, cls, text] of logins) {
  test(`a login ${JSON.stringify(row)}`, () => assert.deepEqual(tbLinkState(link(row)), { cls, text }));
}

test('a mall rests until its time is over', () => {
  const row = link({ id: 'ssg', state: 'linked' });
  // `resting` maps a mall's id to the time in milliseconds at which its rest ends, and outranks a
  // linked state until then.
  resting.set('ssg', Date.now() + 60_000);
  assert.equal(tbLinkState(row).cls, 'warn');
  // An end that has passed is enough; the entry need not be deleted for the mall to read as linked
  // again.
  resting.set('ssg', Date.now() - 1);
  assert.equal(tbLinkState(row).cls, 'ok');
});

const scan: LiveScanState = {
  on: true,
  chosen: true,
  mine: true,
  phase: 'run',
  note: '',
  round: null,
  urls: 0,
  started_at: null,
  ended_at: null,
  next_at: null,
  found: 0,
  checked: 0,
  pass1: 0,
  pass: 0,
  lines: [],
};
/**
 * Forty minutes ahead, with the expected clock made from the same local time, so the row holds at
 * any hour, past midnight too.
 */
const soon = new Date(Date.now() + 2_400_000);
const clock = [soon.getHours(), soon.getMinutes()].map(part => String(part).padStart(2, '0')).join(':');
/**
 * The next time shows only while resting: the waiting row has one as well, and it is left out. An
 * unknown phase falls back to 대기, and a scan that is off drops even its note.
 */
const scans: [change: Partial<LiveScanState>, text: string][] = [
  [{}, '탐지 중 · 찾은 상품 0'],
  [{ phase: 'rest', next_at: soon.toISOString(), note: '메모' }, `쉬는 중 · 다음 ${clock} · 메모`],
  [{ phase: 'wait', next_at: new Date(1).toISOString() }, '자동 소싱 중이라 대기'],
  [{ phase: 'new' as 'idle' }, '대기'],
  [{ phase: 'off', note: '메모' }, '대기 · 메모'],
  [{ on: false, note: '메모' }, '꺼짐'],
];
for (const [change, text] of scans) {
  test(`the live scan: ${text}`, () => assert.equal(describeScan({ ...scan, ...change }).join(' · '), text));
}

const addresses: [address: string, label: string][] = [
  ['https://www.musinsa.com/products/1', '무신사'],
  ['https://item.gmarket.co.kr/Item?goodscode=1', 'G마켓'],
  ['https://notnike.com/', 'notnike.com'],
  ['https://www.example.kr/a', 'example.kr'],
  ['무신사', '소싱처'],
];
for (const [address, label] of addresses) {
  test(`the mall of ${address}`, () => assert.equal(platformName(address), label));
}

test('a date field holds a whole date or none', () => {
  assert.equal(rpDay(rpParse('2026-03-02')!), '2026-03-02');
  // Unpadded parts and an added time are refused, not mended.
  for (const text of ['', '2026-3-2', '2026-03-02T00:00']) assert.equal(rpParse(text), null);
});

test('whole months, in either order, end today at the latest', () => {
  const today = new Date(2026, 10, 17);
  // Months count from zero here, so 8 is September and 10 is November.
  const [september, november] = [8, 10].map(month => ({ year: 2026, month })) as [never, never];
  // The pair is put in order first, then the end is cut to today, the 17th. In the next line the
  // last month is already over, so it runs to its 30th.
  assert.deepEqual(monthSpan(november, september, today), ['2026-09-01', '2026-11-17']);
  assert.deepEqual(monthSpan({ year: 2025, month: 11 }, september, today), ['2025-12-01', '2026-09-30']);
  // Chosen on 30 December, looked at again in the new year.
  assert.deepEqual(monthsByNow(['2026-12-01', '2026-12-30'], new Date(2027, 0, 1)), [
    '2026-12-01',
    '2026-12-31',
  ]);
});

test('what the browser refuses to keep is known until the page is closed', () => {
  // Each access now throws, before any method of the storage is reached. The property stays like
  // this for the rest of the process, so tests that need storage cannot follow.
  Object.defineProperty(globalThis, 'localStorage', {
    get: () => assert.fail('Access is denied for this document.'),
  });
  assert.equal(recall('autoSort'), null);
  // False says that the value was not stored for good; the next line shows that it is still held
  // in memory.
  assert.equal(remember('autoSort', 'seen'), false);
  assert.equal(recall('autoSort'), 'seen');
});
