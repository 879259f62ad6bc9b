/** A reseller with his suppliers' price lists, none of them tidy: what they say, and what they would leave. */
import assert from 'node:assert/strict';
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { read, utils, write } from '@e965/xlsx';
import type { B2bItem } from '../../app/contract/page.ts';
import { PATHS } from '../../app/contract/server.ts';
import type * as requests from '../../app/src/core/requests.ts';
import type * as store from '../../app/src/core/store.ts';
import { PRICE_LISTS, priceList } from '../../practice/people/price-lists.ts';
import { DEMO } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { startHeld } from '../held.ts';
import { handsOn } from '../page/hands.ts';
import { storeModels } from './stored.ts';

const { practice, letGo } = await startHeld();
const app = await startApp({ practice, login: true });
after(async () => {
  await app.quit();
  await practice.close();
});
const { press, textOf } = handsOn(app);
await app.ui(`document.querySelector('.nav[data-page=b2b]').click()`);

type Rows = (string | number)[][];
const fileOf = (name: string, rows: Rows) => {
  const file = join(app.home, name);
  if (name.endsWith('.csv')) writeFileSync(file, utils.sheet_to_csv(utils.aoa_to_sheet(rows)));
  else {
    const book = utils.book_new();
    utils.book_append_sheet(book, utils.aoa_to_sheet(rows), 'list');
    writeFileSync(file, write(book, { type: 'buffer', bookType: 'xlsx' }));
  }
  return file;
};
const load = async (name: string, rows: Rows) => {
  await app.choose(fileOf(name, rows));
  const reply = await app.api('b2bPick');
  assert.ok(reply.ok, reply.message);
  return reply;
};
const state = async () => (await app.api('b2bState'))!;
/** What the system has shown beside the program. */
const noteNotices = () =>
  app.inside(
    async (_, room) => {
      const { IPC_H }: typeof requests = await import(`${room}/core/requests.ts`);
      const notices: unknown[] = [];
      Object.assign(globalThis, { notices });
      IPC_H['app:notify'] = async (_, __, text) => notices.push(text);
    },
    join(import.meta.dirname, '../../app/src'),
  );
const notices = () => app.inside(() => (globalThis as unknown as { notices: string[] }).notices);
const isOver = () => until('the end of the run', async () => !(await state()).running);

test('lists of all kinds are read line by line, and what is unclear is named', async () => {
  const lists: [name: string, rows: Rows, lines: unknown[][], bad: number[]][] = [
    [
      'english.xlsx',
      [
        ['Style', 'Size', 'Qty', 'Price'],
        ['zz-100', '270mm', '2 pcs', '₩129,000'],
        ['zz-100', 'US9', '', 98_000.0],
      ],
      [
        [2, 'ZZ-100', '270', 2, 129_000],
        [3, 'ZZ-100', 'US 9', 1, 98_000],
      ],
      [],
    ],
    // The price in the shops stands before the wholesale price, and there is no size.
    [
      'prices.csv',
      [
        ['가격', '품번', '공급가(VAT 포함)'],
        [200_000, 'ZZ-200', '12.9만'],
      ],
      [[2, 'ZZ-200', '', 1, 129_000]],
      [],
    ],
    [
      'bare.csv',
      [
        ['ZZ-300', 260, 3, 50_000],
        ['ZZ-300', 265, '많음', 50_000],
        ['', 270, 1, 50_000],
        ['ZZ-301', 270, 1, 'USD 40'],
      ],
      [[1, 'ZZ-300', '260', 3, 50_000]],
      [2, 3, 4],
    ],
  ];
  for (const [name, rows, lines, bad] of lists) {
    const view = await load(name, rows);
    const read = view.items.flatMap(({ model, lines }) =>
      lines.map(({ line, size, qty, price }) => [line, model, size, qty, price]),
    );
    assert.deepEqual([read, view.bad.map(({ line }) => line)], [lines, bad], name);
  }

  for (const name of PRICE_LISTS) {
    const file = join(app.home, name);
    writeFileSync(file, priceList(name)!.body as Buffer);
    await app.choose(file);
    const view = await app.api('b2bPick');
    assert.ok(view.ok, `${name}: ${view.message}`);
    const read = view.items.reduce((sum, { lines }) => sum + lines.length, 0);
    assert.ok(read > 9 * view.bad.length, `${name}: ${read} lines, and ${view.bad.length} unusable`);
  }

  const long = await load(
    'long.csv',
    Array.from({ length: 3001 }, (_, at) => [`ZZ-${at}`, 270, 1, 1000]),
  );
  assert.deepEqual([long.total, long.capped], [3000, true]);
  await load('bad.csv', [['', 270, 1, 50_000]]);
  await until('the bad line', async () => /1번째 줄/.test(await textOf('b2Rows')));
  assert.deepEqual(await app.ui(`[b2Start.disabled, b2Prog.hidden, b2Sum.hidden]`), [true, true, true]);
});

test('a stopped list goes on where it ended, failures are read again, and the result is a workbook', async () => {
  const models = Array.from({ length: 150 }, (_, at) => `ZZ-${1000 + at}`);
  await storeModels(app, models);
  const [first, second, third, ...others] = models;
  await load('stored.xlsx', [
    ['품번', '사이즈', '수량', '도매가'],
    [first!, '270', 2, 100_000],
    [first!, '280', 1, 100_000],
    [second!, '', 3, 90_000],
    [third!, '270', 1, 190_000],
    ...others.map(model => [model, '270', 1, 150_000]),
  ]);
  practice.server.serve('POST /v1/b2b/evaluate', {
    status: 500,
    body: { error: { code: 'X', message: '서버 오류' } },
    times: 1,
  });
  const late = { kream_vol: true, poizon: { sizes: [] } };
  practice.server.serve(`/v1/b2b/cache/${models[100]}`, { delay: Infinity, body: late, times: 1 });
  await noteNotices();
  await press('b2Start');
  await until('the late answer, and all verdicts before it', async () => {
    const { items } = await state();
    return items.findIndex(({ status }) => status === 'run') === 100;
  });
  await press('b2Stop');
  await until('the stop', async () => (await state()).stopping);
  await letGo();
  await isOver();
  const { items: stopped } = await state();
  const count = (wanted: string) => stopped.filter(({ status }) => status === wanted).length;
  assert.deepEqual([count('run'), count('fail'), count('done'), count('wait')], [0, 1, 99, 50]);
  await until('the note', async () => /멈췄어요/.test(await textOf('b2Msg')));
  assert.equal(await textOf('b2Start'), '이어서 조회');
  assert.equal(await textOf('b2bJob'), '분석 멈춤 99/150');

  await press('b2Start');
  await until('all of them', async () => (await textOf('b2Start')) === '조회 완료');
  assert.equal(await textOf('b2bJob'), '분석 완료');
  await until('both notices', async () => (await notices()).length > 1);
  assert.deepEqual(await notices(), ['분석 멈춤 99/150', '분석이 끝났어요. 품번 150개 완료.']);
  const { items, done, profit } = await state();
  assert.deepEqual([done, profit], [150, 149]);
  // KREAM keeps 2,500 and 6.6 %, POIZON a tenth.
  const [twoSizes, anySize] = items;
  const [sold, unsold] = twoSizes!.lines;
  assert.deepEqual([sold!.kream!.net, sold!.poizon!.net, sold!.lot_net], [28_260, 80_000, 160_000]);
  assert.deepEqual([unsold!.kream!.no_trade, unsold!.best], [true, null]);
  assert.deepEqual([anySize!.lot_net, anySize!.best_net], [null, 90_000]);

  // 160,000 + 3 × 90,000 - 10,000 + 147 × 30,000
  assert.match(await textOf('b2Sum'), /\+4,830,000원/);
  const top = await app.ui<string>(`b2Rows.rows[0].innerText`);
  assert.match(top, new RegExp(`^1\\s.*${second}.*전체 중 최고`, 's'));

  const file = join(app.home, 'result.xlsx');
  await app.choose(file);
  await press('b2Xlsx');
  await until('the workbook', async () => /결과 151줄을/.test(await textOf('b2Msg')));
  const [sheet] = Object.values(read(readFileSync(file)).Sheets);
  const rows = utils.sheet_to_json<Record<string, unknown>>(sheet!);
  assert.deepEqual([rows[0]!.품번, rows[0]!.사이즈, rows[0]!.추천], [second, '(전체 중 최고)', 'POIZON']);
  assert.equal(rows.at(-1)!.품번, third);
  assert.equal(rows.find(({ 사이즈 }) => 사이즈 === '280')!['KREAM 순수익'], '거래 없음(30일)');

  // A file that says nothing doesn't take their place, and one press doesn't take them away.
  await app.choose(fileOf('nothing.csv', [['품번', '도매가'], ...[1, 2].map(at => [`ZZ-${at}`, '문의'])]));
  await press('b2Pick');
  await until('the reason', async () => (await textOf('b2Msg')) === '도매가를 확인해 주세요.');
  await press('b2Clear');
  await until('the question', () => app.ui('!dlg.hidden'));
  await press('dlgCancel');
  assert.equal((await state()).done, 150);
  await press('b2Clear');
  await until('the question again', () => app.ui('!dlg.hidden'));
  await press('dlgOk');
  await until('an empty table', async () => !(await state()).total);
});

test('where the user doesn’t sell, nothing is earned', async () => {
  const sellsAtPoizon = (usePoizon: boolean) =>
    app.inside(
      async (_, room, usePoizon) => {
        const { setPrefs }: typeof store = await import(`${room}/core/store.ts`);
        setPrefs({ usePoizon });
      },
      join(import.meta.dirname, '../../app/src'),
      usePoizon,
    );
  await storeModels(app, ['ZZ-8000']);
  await load('off.csv', [['ZZ-8000', 270, 2, 100_000]]);
  await sellsAtPoizon(false);
  await press('b2Start');
  await isOver();
  await sellsAtPoizon(true);
  const [{ lines, lot_net, p_err }] = (await state()).items as [B2bItem];
  assert.deepEqual([lines[0]!.poizon, lines[0]!.best, lot_net, p_err], [null, 'kream', 56_520, '']);
});

test('a model that the server says nothing of has failed, and is judged when the list goes on', async () => {
  await storeModels(app, ['ZZ-900']);
  await load('silent.csv', [['ZZ-900', 270, 1, 100_000]]);
  practice.server.serve('POST /v1/b2b/evaluate', { body: {}, times: 1 });
  const result = async () => {
    await press('b2Start');
    await isOver();
    const { note, items } = await state();
    return [note, items[0]!.status, items[0]!.error];
  };
  assert.deepEqual(await result(), ['', 'fail', '계산하지 못했어요.']);
  assert.deepEqual(await result(), ['', 'done', '']);
});

test('a price that only one market was asked about is open, not without profit', async () => {
  // The server knows what POIZON pays, and nobody is logged in at KREAM.
  await load('half.csv', [
    ['DD1391-100', 270, 1, 9_000_000],
    ['DD1391-100', 275, 1, 9_000_000],
  ]);
  await press('b2Start');
  await isOver();
  await until('the result', async () => /확인 필요/.test(await textOf('b2Rows')));
  const lines = await app.ui<string[]>(`[...b2Rows.rows].map(line => line.innerText)`);
  for (const line of lines) assert.match(line, /확인 필요\s.*KREAM 로그인 필요$/s);
});

test('who is logged out of both markets is told so, and nothing counts as read', async () => {
  // Of most other models the server knows what POIZON pays.
  await load('unread.csv', [['DZ5485-106', 270, 1, 100_000]]);
  await press('b2Start');
  await until('the note', async () => /로그인이 풀렸어요/.test(await textOf('b2Msg')));
  await isOver();
  assert.deepEqual(
    (await state()).items.map(({ status }) => status),
    ['wait'],
  );
});

test('the list outlives the session, and goes with the account that has loaded it, also while it is being read', async () => {
  await storeModels(app, ['ZZ-8900']);
  await load('left.xlsx', [
    ['품번', '도매가'],
    ['ZZ-8900', 100_000],
    ['ZZ-9000', 100_000],
  ]);
  const late = { delay: Infinity, body: {}, times: 1 };
  practice.server.serve('/v1/b2b/cache/ZZ-9000', late);
  await press('b2Start');
  await until('the first result', async () => (await state()).done);
  practice.server.expireTokens();
  practice.server.serve(PATHS.refresh, { status: 401, times: 1 });
  await app.api('feesGet').catch(() => {});
  await until('the end of the session', () => app.ui(`document.body.dataset.view === 'login'`));
  await letGo();
  await isOver();
  await app.api('login', DEMO.email, DEMO.password);
  const { file: kept, items: read } = await state();
  assert.deepEqual([kept, read.map(({ status }) => status)], ['left.xlsx', ['done', 'wait']]);

  practice.server.serve('/v1/b2b/cache/ZZ-9000', late);
  await press('b2Start');
  await until('the question', async () => (await state()).items[1]!.status === 'run');
  await app.api('logout');
  const { file, total, items, running } = await state();
  assert.deepEqual([file, total, items, running], ['', 0, [], true]);
  await letGo();
  await isOver();
  // Nobody is told of a list that he has never seen.
  await until('silence', async () => (await app.ui(`b2Msg.textContent`)) === '');
});
