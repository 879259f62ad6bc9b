/** Asks on KREAM: what is pressed, what never is, and what is said when nobody knows. */
import assert from 'node:assert/strict';
import { after, afterEach, test } from 'node:test';
import type { AskProgress } from '../../app/contract/page.ts';
import { advance } from '../../app/src/core/clock.ts';
import { inPage } from '../../app/src/core/page-script.ts';
import * as asks from '../../app/src/kream/asks/index.ts';
import { forgetPlaced, notePlaced, placedBefore } from '../../app/src/kream/asks/placed.ts';
import { type AskLine, registerOne } from '../../app/src/kream/asks/register.ts';
import { candidates } from '../../app/src/kream/asks/resolve.ts';
import { linesOf, TEMPLATE } from '../../app/src/kream/asks/sheet.ts';
import { pressFinally } from '../../app/src/kream/final-press.ts';
import { runSwitch } from '../../app/src/kream/run-switch.ts';
import { load, openWork } from '../../app/src/kream/work-window.ts';
import { CATALOGUE, NOT_SOLD } from '../../practice/catalogue.ts';
import { until } from '../app.ts';
import { seller, site, world } from './at-kream.ts';

const good = CATALOGUE.find(({ model }) => model === 'DD1391-100')!;
const HIGH = 900_000;

const win = await openWork();
after(win.close);
const control = runSwitch();
control.begin();

const lineOf = (kreamSize: string, price = HIGH, days = 30): AskLine => ({
  key: '1',
  model: good.model,
  price,
  days,
  kreamSize,
});
const place = (line: AskLine) => registerOne(win, line, { pid: good.no, sizes: good.sizes }, control);

afterEach(() => {
  site.habits.clear();
  site.face = 'normal';
  seller.writes.length = 0;
});

test('an ask stands as the line says, also beside one of the same size', async () => {
  for (const [price, days] of [
    [HIGH, 60],
    [HIGH + 1000, 0],
  ] as const) {
    assert.deepEqual(await place(lineOf('265', price, days)), { status: 'ok', reason: '' });
    const [ask] = seller.asks;
    assert.deepEqual([ask!.good.no, ask!.size, ask!.price, ask!.days], [good.no, '265', price, days || 30]);
  }
  assert.equal(seller.writes.length, 2);
});

test('nothing is pressed where the page would do something else', async () => {
  const cases: [line: AskLine, reason: RegExp][] = [
    [lineOf('265', 30_000), /바로 팔려서/],
    [lineOf('999'), /이 사이즈는/],
    [lineOf('265', HIGH + 500), /거절했어요\(코드 400\)/],
    [lineOf('265', HIGH, 45), /45일을 고를 수 없어요/],
  ];
  for (const [line, reason] of cases) {
    const outcome = await place(line);
    assert.ok(outcome.status === 'fail' && outcome.pre, JSON.stringify(outcome));
    assert.match(outcome.reason, reason);
  }
  const pressing = () => {
    throw new Error('no space');
  };
  const unkept = await place({ ...lineOf('265'), pressing });
  assert.deepEqual([unkept.status, /디스크/.test(unkept.reason)], ['stop', true]);
  assert.equal(seller.writes.length, 0);
});

test('a press without an answer is neither a success nor a failure, and a stop does not change that', async () => {
  for (const habit of ['broken-writes', 'unanswered']) {
    site.habits.add(habit);
    const outcome = place(lineOf('270'));
    await until('the ask at KREAM', () => seller.writes.length);
    control.stop();
    if (habit === 'unanswered') await advance(11_000);
    assert.equal((await outcome).status, 'unsure', habit);
    assert.equal(seller.writes.splice(0).length, 1);
    site.habits.clear();
    control.end();
    control.begin();
  }
  site.habits.add('refusing');
  const refused = await place(lineOf('270'));
  assert.deepEqual([refused.status, refused.reason], ['fail', 'KREAM이 등록을 거절했어요(코드 403).']);
});

test('what the page sends again with a new login counts, and a way to the login page is no yes', async () => {
  site.habits.add('old-login');
  assert.deepEqual(await place(lineOf('275')), { status: 'ok', reason: '' });
  assert.equal(seller.writes.length, 2);
  const Location = 'https://api.kream.co.kr/login';
  site.serve('/login', { body: 'KREAM' });
  site.serve('POST /api/m/asks', { status: 302, headers: { Location }, times: 1 });
  assert.equal((await place(lineOf('275'))).status, 'unsure');
  site.serve('/login', { times: 0 });
});

test('a login that was too old is no answer, until the page gives up at its login page', async () => {
  site.habits.add('old-login');
  site.habits.add('no-renewal');
  const refused = await place(lineOf('275'));
  assert.deepEqual([refused.status, refused.reason], ['fail', 'KREAM이 등록을 거절했어요(코드 401).']);
  site.habits.clear();
  site.face = 'normal';
  site.habits.add('old-login');
  const renewal = 'POST /api/auth/renew';
  site.serve(renewal, { delay: 3_600_000 });
  world.requests.length = 0;
  const unanswered = place(lineOf('275'));
  await until('the renewal', () => world.requests.some(({ path }) => renewal.endsWith(path)));
  await advance(11_000);
  assert.equal((await unanswered).status, 'unsure');
  site.serve(renewal, { times: 0 });
});

test('what a page says before it sends is no answer', async () => {
  const yes = inPage(() => true);
  const limits = { sendMs: 300, answerMs: 10_000 };
  const pressed = await pressFinally(win, { press: yes, finished: yes, carries: () => false, ...limits });
  assert.deepEqual(pressed, { outcome: 'fail', why: 'not-sent' });
  await load(win, '/my/selling');
  const sends = inPage(() => {
    const send = () =>
      fetch('https://api.kream.co.kr/api/screens/preview_ask', { method: 'POST', credentials: 'include' });
    setTimeout(send, 500);
    return true;
  });
  const meanwhile = async () => 'busy';
  const late = await pressFinally(win, { press: sends, carries: () => true, ...limits, meanwhile });
  assert.equal(late.outcome, 'done', 'it has spoken before it sends');
});

const plan: asks.AskOptions['plan'] = async (model, style, sizes, wants) =>
  style === model
    ? {
        ok: true,
        picks: wants.map(want => (sizes.includes(want) ? { size: want } : { reason: '없는 사이즈' })),
      }
    : { ok: false, reason: '다른 상품' };
const item = (key: string, size: string, model = good.model, pickSize = '') => ({
  key,
  model,
  size,
  price: HIGH,
  days: 30,
  pickSize,
});

test('a run finds products and sizes, tries again only what was not sent, and ends with the login', async () => {
  const steps: AskProgress[] = [];
  const run = (items: ReturnType<typeof item>[]) =>
    asks.registerAsks(items, { workers: 1, plan, onProgress: step => steps.push(step) });

  const result = await run([
    item('a', '250'),
    item('b', '999'),
    item('c', '999', good.model, '255'),
    item('d', '260', NOT_SOLD),
    item('', '260'),
  ]);
  assert.ok(result.ok !== false);
  assert.deepEqual([result.ok, result.fail, result.total, result.notDone], [2, 2, 4, []]);
  const b = result.results.find(({ key }) => key === 'b');
  assert.deepEqual(b, { key: 'b', status: 'fail', reason: '없는 사이즈', kind: 'size' });
  assert.deepEqual(
    seller.writes.map(({ of }) => of),
    [`${good.no} 250`, `${good.no} 255`],
  );

  site.habits.add('broken-writes');
  const unsure = await run([item('a', '250')]);
  assert.ok(unsure.ok !== false);
  assert.deepEqual([unsure.ok, unsure.unsure, seller.writes.length], [0, 1, 3]);
  assert.ok(!steps.some(({ phase }) => phase === 'retry'));

  site.habits.clear();
  site.face = 'signed-out';
  const out = await run([item('a', '250'), item('b', '255')]);
  assert.ok(out.ok !== false && out.stopReason.includes('로그인이 풀렸어요'), JSON.stringify(out));
  assert.deepEqual(out.notDone, ['a', 'b']);
});

test('for a week the disk knows which lines were placed, or perhaps were', async () => {
  asks.forget();
  const sheet = [item('a', '275'), item('b', '275'), item('c', '280')];
  const known = (lines = sheet) => [...placedBefore(lines)].map(({ key }) => key);
  const run = (...items: typeof sheet) => asks.registerAsks(items, { workers: 1, plan });
  site.habits.add('unanswered');
  const unsure = run(sheet[0]!);
  await until('the ask at KREAM', () => seller.writes.length);
  assert.deepEqual(known(), ['a'], 'before any answer');
  const [cheaper, other] = ['d', 'e'].map(key => ({ ...sheet[0]!, key, price: HIGH - 20_000 }));
  assert.deepEqual(known([cheaper!, other!]), ['d'], 'the same pair at another price');
  assert.deepEqual(known([cheaper!, ...sheet]), ['a'], 'another pair');
  await advance(11_000);
  await unsure;

  asks.forget();
  site.habits.clear();
  site.habits.add('refusing');
  await run(sheet[2]!);
  assert.equal(seller.writes.length, 2);
  assert.deepEqual(known(), ['a']);
  await advance(7 * 86_400_000);
  assert.deepEqual(known(), []);
});

test('only what was deleted is forgotten, whatever its price was by then', () => {
  const [one, other] = ['A-1', 'B-2'].map(model => ({ model, size: '270', price: HIGH }));
  const listed = { model: '', size: '270', price: HIGH };
  type Lines = Parameters<typeof forgetPlaced>[0];
  const cases: [what: string, deleted: Lines, left: Lines, known: string[]][] = [
    ['nobody knows which', [listed], [listed], ['A-1', 'B-2']],
    ['all of them', [listed, listed], [], []],
    ['the watch knows the model', [{ ...listed, model: 'B-2' }], [listed], ['A-1']],
    ['its price had changed', [{ ...listed, model: 'A-1', price: HIGH - 9000 }], [listed], ['B-2']],
  ];
  for (const [what, deleted, left, known] of cases) {
    const takeBack = [one!, other!].map(notePlaced);
    forgetPlaced(deleted, left);
    assert.deepEqual(
      [...placedBefore([one!, other!])].map(({ model }) => model),
      known,
      what,
    );
    for (const forget of takeBack) forget();
  }
});

test('a pause is for a run of lines: nobody could let a single ask go on', () => {
  assert.ok(asks.control.begin());
  assert.deepEqual(asks.pause(true), { ok: false });
  assert.equal(asks.control.paused, false);
  asks.control.end();
});

test('a product that could not be read is looked at again by the next run', async () => {
  const [adult] = CATALOGUE.filter(({ model }) => model === '1203A383-100');
  const page = `/products/${adult!.no}`;
  site.serve(page, { body: '<!doctype html>', times: 1 });
  const plan: asks.AskOptions['plan'] = async (_model, _style, sizes) =>
    sizes.includes('260') ? { ok: true, picks: [{ size: '260' }] } : { ok: false, reason: '다른 상품' };
  const line = { key: 'a', model: adult!.model, size: '260', price: HIGH, days: 30, pickSize: '' };
  const run = () => asks.registerAsks([line], { workers: 1, plan });

  const first = run();
  await until('its page', () => world.requests.some(({ path }) => path.startsWith(page)));
  await advance(10_000);
  assert.equal((await first).ok, 0);
  assert.equal((await run()).ok, 1);
});

test('every product that may be the one is looked at, and a few where none may', () => {
  const cards = Array.from({ length: 12 }, (_, at) => ({ href: `/products/${at}`, model: `DD1391-10${at}` }));
  assert.equal(candidates('DD 1391', cards).length, 12);
  assert.equal(candidates('HQ6900', cards).length, 4);
});

test('a sheet is understood with and without headings', () => {
  const row = ['DD1391-100', '260', '150,000', '30'];
  const cases: [rows: string[][], first: unknown][] = [
    [[row], { line: 1, model: row[0], size: row[1], price: row[2], days: row[3] }],
    [
      [
        ['희망가', '모델번호', 'Size'],
        [row[2]!, row[0]!, row[1]!],
      ],
      { line: 2, model: row[0], size: row[1], price: row[2], days: '' },
    ],
    [
      [TEMPLATE.trim().split(','), row],
      { line: 2, model: row[0], size: row[1], price: row[2], days: row[3] },
    ],
    [
      [row, ['STYLE-1', 'ONE SIZE', '90,000원']],
      { line: 1, model: row[0], size: row[1], price: row[2], days: row[3] },
    ],
    [[['Model', 'Price'], row], 'columns'],
    [[['모델번호', '사이즈', '가격']], 'lines'],
  ];
  for (const [rows, first] of cases) {
    const read = linesOf(rows);
    assert.deepEqual('missing' in read ? read.missing : read.lines[0], first);
  }
  const many = linesOf(Array(10_001).fill(row));
  assert.ok('lines' in many && many.next === 10_001 && many.lines.length === 10_000);
});

test('what the price is called is told, but for the headings of the form', () => {
  for (const [headings, source] of [
    [['모델번호,사이즈,크림 판매희망가'], '크림 판매희망가'],
    [['모델번호,사이즈,판매희망가(포이즌)'], '판매희망가(포이즌)'],
    [['품번,사이즈,가격,', ',,매입,판매'], '판매'],
    [['3월,,', '모델번호,사이즈,판매희망가,입찰기한'], ''],
    [[], ''],
  ] as const) {
    const read = linesOf([...headings, 'DD1391-100,260,150000,170000'].map(row => row.split(',')));
    assert.equal('lines' in read && read.source, source);
  }
});

test('of several prices the one for KREAM is asked, or the file is refused by their names', () => {
  const cases: [prices: string[], found: string | string[]][] = [
    [['판매가(최저)', '판매가'], '2'],
    [['판매가 (포이즌)', '판매가 [KREAM]'], '2'],
    [['가격(크림)', '가격(포이즌)', '가격'], '1'],
    [['가격(매입)', '가격(판매)'], '2'],
    [['판매가(USD)', '판매가(원)'], '2'],
    [['판매가(포이즌)', '희망가(최저)', '희망가'], '3'],
    [['판매가(최저)', '판매가 [단위: 원]'], '2'],
    [['판매가', '판매가(희망)'], '2'],
    [['판매가(크림 최저)', '판매가'], '2'],
    [['포이즌 판매희망가', '크림 판매희망가'], '2'],
    [['최저 희망가', '판매희망가(원)'], '2'],
    [['(포이즌) 희망가', '희망가'], '2'],
    [['[포이즌] 판매희망가', '판매희망가'], '2'],
    [['희망가', '판매희망가', '최저 희망가'], '1'],
    [
      ['1차 희망가', '2차 희망가'],
      ['1차 희망가', '2차 희망가'],
    ],
    [
      ['판매가(POIZON)', '판매가 (최저)'],
      ['판매가(POIZON)', '판매가 (최저)'],
    ],
    [
      ['판매가', '판매가(크림 일반)', '판매가(크림 빠른배송)'],
      ['판매가', '판매가(크림 일반)', '판매가(크림 빠른배송)'],
    ],
  ];
  for (const [prices, found] of cases) {
    const line = prices.map((_, at) => `${at + 1}`);
    const read = linesOf([
      ['모델번호', '사이즈', ...prices],
      ['DD1391-100', '260', ...line],
    ]);
    assert.deepEqual('lines' in read ? read.lines[0]!.price : 'prices' in read && read.prices, found);
  }
});
