/** A seller at the screens of sell bids: deletes some, places others from a sheet, holds and stops both. */
import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import path from 'node:path';
import { after, test } from 'node:test';
import { PATHS } from '../../app/contract/server.ts';
import { CATALOGUE } from '../../practice/catalogue.ts';
import { sellerAt } from '../../practice/sites/kream/selling/seller.ts';
import { DEMO } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { logInAt } from '../site-login.ts';
import { handsOn } from './hands.ts';

const app = await startApp({ login: true });
after(app.quit);
await logInAt(app, 'kream');
const seller = sellerAt(app.practice.site('kream'));
seller.fillAsks(40);

const { press, textOf: text } = handsOn(app);
const open = (page: string) => app.ui(`document.querySelector('.nav[data-page=${page}]').click()`);
const sure = async () => {
  await until('the question', () => app.ui(`!dlg.hidden`));
  await press('dlgOk');
};
const ended = (tool: 'ka' | 'kb') =>
  until('the report', () => app.ui(`${tool}Stop.hidden && !${tool}Run.hidden && !${tool}Res.hidden`));

test('ticked bids are deleted, with a pause between, and leave the list', async () => {
  const latest = seller.asks.pop()!;
  await open('kbids');
  app.practice.server.serve(PATHS.bidSelect, { status: 500, body: {}, times: 1 });
  await press('kbLoad');
  // Who has read a long list need not read it again because nobody has chosen from it.
  await until('the way to choose', () => app.ui('!kbForm.hidden && !kbLoad.disabled'));
  await press('kbApply');
  await until('the bids', () => app.ui(`kbRows.childElementCount > 0`));

  await app.ui(`kbKw.value = '없는 상품'; kbApply.click()`);
  await until('no bids', () => app.ui(`kbRows.childElementCount === 0`));
  await app.ui(`kbKw.value = ''; kbApply.click()`);
  await until('the bids again', () => app.ui(`kbRows.childElementCount > 0`));
  // The price watch reads the same list.
  seller.asks.push(latest);
  await app.api('kbidsLoad');
  await press('kbApply');
  await until('the latest list', async () => /판매 입찰 40건/.test(await text('kbSum')));
  // A reading that fails leaves the list and the choice as they are.
  app.practice.site('kream').face = 'signed-out';
  await press('kbLoad');
  await until('why there is no other list', async () => /로그인이 풀렸어요/.test(await text('kbMsg')));
  app.practice.site('kream').face = 'normal';

  const chosen = seller.asks.slice(2, 6).map(({ id }) => id);
  await app.ui(
    `for (const id of ${JSON.stringify(chosen)}) kbRows.querySelector('[data-id="' + id + '"] input').click()`,
  );
  await press('kbDelSel');
  await sure();
  await until('the first deletion', () => seller.writes.length);
  await press('kbPause');
  await until('the pause', async () => (await text('kbPause')) === '다시 시작');
  await press('kbPause');
  await ended('kb');
  assert.match(await text('kbRes'), /총 4개 중 4개 삭제했어요/);
  assert.deepEqual(seller.writes.map(({ of }) => of).toSorted(), chosen.toSorted());
  assert.match(await text('kbSum'), /판매 입찰 36건/);

  const { habits } = app.practice.site('kream');
  habits.add('keeps-all');
  await app.ui(`kbRows.querySelector('input').click()`);
  await press('kbDelSel');
  await sure();
  await until('the next run', () => app.ui('!kbStop.hidden'));
  await ended('kb');
  habits.clear();
  assert.match(await text('kbRes'), /아직 남아 있어요/);
  assert.deepEqual(
    await app.ui(`[kbRows.rows[0].cells[6].innerText, kbRows.querySelector('input').disabled]`),
    ['실패', false],
  );
});

test('a sheet is placed as far as its lines are right; what a stop left over is placed later, and nothing twice', async () => {
  const good = CATALOGUE.find(({ model }) => model === 'DD1391-100')!;
  const lines = good.sizes.slice(0, 5).map((size, at) => `${good.model},${size},${900 + at}000,30`);
  lines.splice(2, 0, `${good.model},250,비쌈,30`, `${good.model},,900000,30`, `${good.model},250,900500,30`);
  const file = path.join(app.home, 'asks.csv');
  writeFileSync(file, ['모델번호,사이즈,크림 판매희망가,입찰기한', ...lines].join('\n'));

  await open('kasks');
  await app.choose(file);
  await press('kaPick');
  await until('the lines', () => app.ui(`kaRows.childElementCount === 8`));
  assert.equal(
    await text('kaMsg'),
    '8줄을 읽었어요. 3줄은 검사에서 걸렸어요(상태 칸에 이유). 가격: 크림 판매희망가.',
  );
  const again = '이미 등록했을 수 있어요';
  const warned = () =>
    app.ui<number>(`[...kaRows.rows].filter(row => row.cells[5].title.endsWith('${again}')).length`);
  assert.equal(await warned(), 0);

  app.practice.site('kream').serve('/api/o/asks/', { status: 500, times: 1 });
  const reading = app.api('kbidsLoad');
  await press('kaStart');
  await sure();
  await until('the refusal', async () => /끝난 뒤에 등록해 주세요/.test(await text('kaRes')));
  await app.clock.advance(15_000);
  await reading;
  assert.equal(await text('kaStart'), '등록 시작 (5건)');

  seller.writes.length = 0;
  await press('kaStart');
  await sure();
  await until('some asks', () => seller.writes.length >= 2);
  await press('kaStop');
  await ended('ka');
  const first = seller.writes.length;
  assert.ok(first < 5, String(first));
  assert.match(await text('kaRes'), new RegExp(`총 5개 중 ${first}개 등록했어요`));
  assert.equal(await warned(), 0);

  await press('kaStart');
  await sure();
  await until('the next run', () => app.ui('!kaStop.hidden'));
  await ended('ka');
  assert.equal(await text('kaSum'), '전체 8건 · 등록 가능 0건 · 완료 5건 · 실패 3건');
  assert.deepEqual(
    seller.writes.map(({ of }) => of).toSorted(),
    good.sizes.slice(0, 5).map(size => `${good.no} ${size}`),
  );

  // By mistake, or after a crash.
  await app.choose(file);
  await press('kaPick');
  await until('the lines again', async () => (await text('kaSum')).includes('등록 가능 5건'));
  assert.equal(await warned(), 5);
  await press('kaStart');
  await until('the question', () => app.ui(`!dlg.hidden`));
  assert.equal(await text('dlgText'), '판매 입찰 5개를 등록할까요? 이 중 5개는 이미 등록했을 수 있어요.');
  seller.writes.length = 0;
  await press('dlgOk');
  await until('the last run', () => app.ui('!kaStop.hidden'));
  await press('kaStop');
  await ended('ka');
  // Whoever starts the others once more is asked once more.
  assert.equal(await warned(), 5 - seller.writes.length);

  await app.api('kbidsLoad');
  await app.api('kbidsSelect', { keywords: '' });
  const standing = seller.asks.filter(ask => ask.good === good && ask.price >= 900_000);
  await app.api(
    'kbidsDelete',
    standing.map(({ id }) => id),
    3,
  );
  await app.choose(file);
  const anew = await app.api('kasksPick');
  assert.ok(anew.ok);
  assert.deepEqual(
    anew.rows.filter(({ reason }) => reason.endsWith(again)),
    [],
  );
});

test('a size that KREAM lacks is picked during a pause, and its line is placed once', async () => {
  const good = CATALOGUE.find(({ model }) => model === 'DD1391-100')!;
  const [picked, ...others] = good.sizes.slice(5, 9);
  const file = path.join(app.home, 'sizes.csv');
  const lines = ['XXL', ...others].map((size, at) => `${good.model},${size},${910 + at}000,30`);
  writeFileSync(file, lines.join('\n'));
  await app.choose(file);
  await press('kaPick');
  await until('the lines', () => app.ui(`kaRows.childElementCount === 4`));

  seller.writes.length = 0;
  await press('kaStart');
  await sure();
  await until('the sizes to pick from', () => app.ui(`kaRows.querySelector('select')`));
  await press('kaPause');
  await until('the pause', async () => (await text('kaPause')) === '다시 시작');
  await app.ui(`{
    const select = kaRows.querySelector('select');
    select.value = ${JSON.stringify(picked)};
    select.dispatchEvent(new Event('change'));
  }`);
  await until('its turn', () => app.ui(`!kaRows.querySelector('select')`));
  await press('kaPause');
  await ended('ka');
  assert.equal(await text('kaSum'), '전체 4건 · 등록 가능 0건 · 완료 4건 · 실패 0건');
  assert.deepEqual(
    seller.writes.map(({ of }) => of).toSorted(),
    [picked, ...others].map(size => `${good.no} ${size}`).toSorted(),
  );
});

test('a run that has placed nothing names every reason, and a picked size stays in sight', async () => {
  const good = CATALOGUE.find(({ model }) => model === 'DD1391-100')!;
  const file = path.join(app.home, 'refused.csv');
  writeFileSync(file, [`${good.model},XXL,20000,30`, 'NOPE-123,270,900000,30'].join('\n'));
  await app.choose(file);
  await press('kaPick');
  await until('the lines', () => app.ui(`kaRows.childElementCount === 2`));
  await press('kaStart');
  await sure();
  await ended('ka');
  assert.match(
    await text('kaRes'),
    /등록하지 못했어요[\s\S]*XXL 사이즈가 없어요[\s\S]*NOPE-123 상품이 없어요/,
  );

  // So cheap it would be sold at once.
  const size = good.sizes[8]!;
  await app.ui(`{
    const select = kaRows.querySelector('select');
    select.value = ${JSON.stringify(size)};
    select.dispatchEvent(new Event('change'));
  }`);
  await press('kaStart');
  await sure();
  await until('the next run', () => app.ui('!kaStop.hidden'));
  await ended('ka');
  assert.equal(await app.ui('kaRows.rows[0].cells[2].innerText'), `XXL → ${size}`);
});

test('the phone deletes and places too, and the open screen shows its lines', async () => {
  const phone = app.practice.server.phone(DEMO.email)!;
  await app.clock.advance(8000);
  const say = async (area: 'bids' | 'asks', act: string, values: object = {}) => {
    const answer = await phone.ask('kream', { area, act, ...values });
    assert.ok(answer.ok, JSON.stringify(answer));
    return answer.result as { picked: number; busy: boolean; rows: { status: string; model: string }[] };
  };
  const free = (area: 'bids' | 'asks') => until('its end', async () => !(await say(area, 'state')).busy);

  await say('bids', 'load');
  const { model, size, price } = { ...seller.asks[0]!, model: seller.asks[0]!.good.model };
  const own = seller.asks.filter(ask => ask.good.model === model && ask.size === size && ask.price === price);
  const { picked } = await say('bids', 'select', {
    keywords: '',
    sizes: [size],
    price_min: price,
    price_max: price,
  });
  assert.ok(picked >= own.length && picked < seller.asks.length);
  seller.writes.length = 0;
  const wrong = await phone.ask('kream', { area: 'bids', act: 'delete', confirm: true, expect: picked + 1 });
  assert.match(wrong.ok ? '' : wrong.message, /고른 입찰 수가 달라졌어요/);
  await say('bids', 'delete', { confirm: true, expect: picked });
  await free('bids');
  assert.equal(seller.writes.length, picked);

  const line = { model: 'CW2288-111', size: '260', price: '900000', days: '' };
  await say('asks', 'load', { rows: [line, { ...line, price: '1' }] });
  const loaded = '전체 2건 · 등록 가능 1건 · 완료 0건 · 실패 1건';
  await until('the lines on the screen', async () => (await text('kaSum')) === loaded);
  await say('asks', 'start', { confirm: true, expect: 1 });
  await free('asks');
  assert.deepEqual(
    (await say('asks', 'state')).rows.map(({ status }) => status),
    ['ok', 'bad'],
  );
  await until('the end on the screen', async () => (await text('kaSum')).includes('완료 1건'));
});

test('a run ends with the logout, and whoever logs in next hears nothing of it', async () => {
  const good = CATALOGUE.find(({ model }) => model === 'DD1391-100')!;
  const file = path.join(app.home, 'mine.csv');
  writeFileSync(
    file,
    good.sizes
      .slice(0, 6)
      .map(size => `${good.model},${size},950000,30`)
      .join('\n'),
  );
  await open('kasks');
  await app.choose(file);
  await press('kaPick');
  await until('the lines', () => app.ui(`kaRows.childElementCount === 6`));
  seller.writes.length = 0;
  await press('kaStart');
  await sure();
  await until('the first ask', () => seller.writes.length);
  await app.api('logout');
  const placed = seller.writes.length;
  await app.api('login', DEMO.email, DEMO.password);
  assert.deepEqual(await app.api('kasksRows'), { file: '', rows: [] });
  await until('the end of the run', async () => (await app.api('kasksClear')).ok);
  // The one in hand may still have been pressed.
  assert.ok(seller.writes.length <= placed + 1, `${placed}, then ${seller.writes.length}`);
  assert.deepEqual(await app.ui('[kaRun.hidden, kaRows.childElementCount, kaFile.innerText]'), [true, 0, '']);
  const phone = app.practice.server.phone(DEMO.email)!;
  await app.clock.advance(8000);
  const board = await phone.ask('kream', { area: 'asks', act: 'state' });
  assert.ok(board.ok, JSON.stringify(board));
  const { progress, result, rows } = board.result as Record<string, unknown>;
  assert.deepEqual([progress, result, rows], [null, null, []]);

  const bids = await phone.ask('kream', { area: 'bids', act: 'state' });
  assert.ok(bids.ok, JSON.stringify(bids));
  const { area, act, ...kept } = bids.result as Record<string, unknown>;
  const nothing = {
    loaded: 0,
    picked: 0,
    busy: false,
    paused: false,
    progress: null,
    result: null,
    rows: [],
  };
  assert.deepEqual(kept, nothing);
  assert.deepEqual(await app.ui('[kbRun.hidden, kbCard.hidden, kbRows.childElementCount]'), [true, true, 0]);
});

test('sales that the phone has asked for stand under their own range', async () => {
  await open('ksales');
  const phone = app.practice.server.phone(DEMO.email)!;
  const range = { start: '2026-01-01', end: '2026-01-31', kinds: ['storage'] };
  const answer = await phone.ask('kream', { area: 'sales', act: 'load', ...range });
  assert.ok(answer.ok, JSON.stringify(answer));
  await until('the range', async () => /^2026-01-01\s+→\s+2026-01-31$/.test(await text('kslRangeTxt')));
  assert.equal(await app.ui('kslStorage.checked && !kslNormal.checked'), true);

  // Other days than those of the list are marked until they are looked up.
  const isDue = () => app.ui<boolean>(`kslRange.classList.contains('due')`);
  assert.equal(await isDue(), false);
  await app.ui(`kslRange.click()`);
  for (const day of ['2026-01-09', '2026-01-03']) {
    await app.ui(`kslCal.querySelector('[aria-label="${day}"]').click()`);
  }
  assert.equal(await isDue(), true);
  await until('the button', () => app.ui('!kslLoad.disabled'));
  await press('kslLoad');
  assert.equal(await isDue(), false);
});

test('whoever logs in next finds nobody’s sheet', async () => {
  const file = path.join(app.home, 'left.csv');
  writeFileSync(file, `${seller.asks[0]!.good.model},270,150000,30`);
  await open('kasks');
  await app.choose(file);
  await press('kaPick');
  await until('the line', () => app.ui('kaRows.childElementCount > 0'));
  await app.api('logout');
  await until('an empty sheet', () => app.ui('kaRows.childElementCount === 0'));
  assert.deepEqual((await app.api('kasksRows')).rows, []);
});
