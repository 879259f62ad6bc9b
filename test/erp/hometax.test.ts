/** When receipts are due, and what the tax site's words mean. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { HometaxSchedule, SaleRow } from '../../app/contract/page.ts';
import { choose } from '../../app/src/erp/hometax/choice.ts';
import { issuedIn, takesFile } from '../../app/src/erp/hometax/said.ts';
import { checked, nextAt, USUAL } from '../../app/src/erp/hometax/schedule.ts';

const at = (day: string, time = '10:00') => new Date(`${day}T${time}:00`).getTime();
const ON = { ...USUAL, on: true };

test('the next run is the first one after now', () => {
  const cases: [change: Partial<HometaxSchedule>, from: number, next: number | null][] = [
    [{ on: false }, at('2026-03-02'), null],
    // 4 March 2026 is a Wednesday.
    [{ days: [1, 3] }, at('2026-03-04'), at('2026-03-09')],
    [{ days: [1, 3] }, at('2026-03-04', '09:59'), at('2026-03-04')],
    [{ freq: 'daily', time: '22:59' }, at('2026-12-31', '23:30'), at('2027-01-01', '22:59')],
    [{ freq: 'monthly', dom: [28] }, at('2026-01-28'), at('2026-02-28')],
  ];
  for (const [change, from, next] of cases) {
    assert.equal(nextAt({ ...ON, ...change }, from), next, JSON.stringify(change));
  }
});

test('a schedule is kept only as the tax site can be used', () => {
  const cases: [given: object, kept: Partial<HometaxSchedule>][] = [
    [{ freq: 'yearly' }, { freq: 'weekly' }],
    [{ days: [7, -1, 1.5, Number.NaN] }, { days: [1] }],
    [{ freq: 'monthly', dom: [31] }, { dom: [1] }],
    [{ freq: 'daily', days: [] }, { days: [] }],
    ...['07:30', '23:00', '9:00', '1000', ''].map(time => [{ time }, { time: '10:00' }] as [object, object]),
    [{ time: '22:59' }, { time: '22:59' }],
  ];
  for (const [given, kept] of cases) assert.partialDeepStrictEqual(checked({ ...ON, ...given }), kept);
});

test('of more sales than a file holds the oldest go first; none that has a receipt, or may have one', () => {
  const rows = Array.from({ length: 2500 }, (_, at) => {
    const settleAt = new Date(Date.UTC(2026, 5, 1) - at * 3_600_000).toISOString().slice(0, 10);
    return { key: `n:${at}`, id: `${at}`, price: at === 2499 ? null : 1000, settleAt } as SaleRow;
  });
  const given = { issued: { 'n:2498': '' }, manual: { 'n:2497': '' } };
  const { batch, ...others } = choose(rows, given);
  assert.deepEqual([batch.length, others], [1000, { held: 1, left: 1497 }]);
  const [first, last] = [batch[0]!.settleAt, batch.at(-1)!.settleAt];
  const room = rows.filter(row => !batch.includes(row) && !['2497', '2498', '2499'].includes(row.id));
  assert.ok(first < last && room.every(({ settleAt }) => settleAt >= last));
  const cfg = { ...USUAL, includeManual: true };
  assert.deepEqual(
    choose(rows.slice(-4), { ...given, cfg }).batch.map(({ id }) => id),
    ['2497', '2496'],
  );
});

test('only what the site calls issued counts as issued', () => {
  const line = (state: string, ...counts: string[]) =>
    issuedIn(['일괄발급', '현금영수증_1.xlsx', '2026-03-02 10:01', ...counts, state]);
  for (const state of ['발급완료', '발급 완료', '발급', '발급 처리완료']) {
    assert.deepEqual(line(state, '1,000', '998', '2'), { count: 998 }, state);
  }
  for (const state of [
    '검증완료',
    '발급오류',
    '발급대기',
    '발급 처리중',
    '발급가능',
    '미발급',
    '발급완료(일부 오류)',
    '',
  ]) {
    assert.equal(line(state, '3', '3'), null, state);
  }
  assert.deepEqual(line('발급완료'), { count: null });
});

test('whether the site takes a file', () => {
  const cases: [said: string, takes: boolean | null][] = [
    ['파일검증이 완료되었습니다.\n정상 7건, 오류 0건', true],
    ['파일이 첨부되었습니다.', null],
    ['파일검증이 완료되었습니다.\n정상 5건, 오류 10건', false],
    ['업로드 양식이 올바르지 않습니다.', false],
    ['사업자등록번호로 로그인한 후 이용하시기 바랍니다.', false],
  ];
  for (const [said, takes] of cases) assert.equal(takesFile(said), takes, said);
});
