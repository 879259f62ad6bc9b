import assert from 'node:assert/strict';
import { after, beforeEach, test } from 'node:test';
import { PATHS } from '../../app/contract/server.ts';
import { DEMO } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { handsOn } from './hands.ts';

const app = await startApp({ login: true });
after(app.quit);
const { press, fill, valueIn, textOf, shown } = handsOn(app);
const { server, requests } = app.practice;

const open = (page: string) => app.ui(`document.querySelector('.nav[data-page=${page}]').click()`);
const choose = (id: string, value: string) =>
  app.ui(`(field => { field.value = '${value}'; field.dispatchEvent(new Event('change')); })(${id})`);
const pick = (name: string, value: string) =>
  app.ui(`document.querySelector('[name=${name}][value=${value}]').click()`);
const isToasted = (text: string) =>
  until(`the toast "${text}"`, async () => (await textOf('toast')) === text);
const saved = () =>
  requests.findLast(({ method, path }) => method === 'PUT' && path === '/v1/settings/fees')?.body;
const refusal = (message: string) => ({ status: 409, body: { error: { code: 'X', message } }, times: 1 });

beforeEach(async () => {
  await open('settings');
  await until('the fees', () => app.ui(`!feeSave.disabled`));
});

test('a grade brings its fees, and other fees belong to no grade', async () => {
  assert.deepEqual(
    [await valueIn('feeGrade'), await valueIn('feeFixed'), await valueIn('feeRate')],
    ['L1', '2,500', '6.6'],
  );
  await choose('feeGrade', 'L3');
  assert.equal(await valueIn('feeRate'), '5.5');
  await fill({ feeRate: '5.50' });
  assert.equal(await valueIn('feeGrade'), 'L3');
  await fill({ feeRate: '4' });
  assert.equal(await valueIn('feeGrade'), 'CUSTOM');
  await fill({ feeRate: '5.5' });
  assert.equal(await valueIn('feeGrade'), 'CUSTOM');
});

test('the price up to which the fixed fee counts follows what is typed', async () => {
  const CASES: [fixed: string, rate: string, limit: string][] = [
    ['15,000', '10', '150,000'],
    ['15,000', '10.5%', '142,857'],
    ['15,000', '0', ''],
    ['', '10', ''],
  ];
  for (const [pzMin, pzRate, limit] of CASES) {
    await fill({ pzMin, pzRate });
    assert.equal(await valueIn('pzLimit'), limit, `${pzMin} at ${pzRate}`);
  }
});

test('what is not saved yet is marked, also when the page is opened again', async () => {
  const isMarked = () => shown('feeUnsaved');
  const save = async () => {
    await press('feeSave');
    await until('the mark to go', async () => !(await isMarked()));
  };
  await fill({ pzMin: '15,000', pzRate: '10' });
  await save();
  const before = await valueIn('pzMax');
  await fill({ pzMax: '60,000' });
  assert.equal(await isMarked(), true);
  await open('home');
  await open('settings');
  assert.deepEqual([await valueIn('pzMax'), await isMarked()], ['60,000', true]);
  await fill({ pzMax: before });
  assert.equal(await isMarked(), false);
  await pick('vat', 'on');
  assert.equal(await isMarked(), true);
  await save();
});

test('what is saved on the phone comes into the form, around what stands there unsaved', async () => {
  const fees = { grade: 'L1', poizonMin: 15_000, poizonRate: '10', vat: false } as const;
  await fill({ pzMin: '12,345' });
  const use = { kream: true, poizon: false };
  await app.api('feesSave', { ...fees, poizonMax: 51_000, basis: 'cn', use });
  await until('the highest fee', async () => (await valueIn('pzMax')) === '51,000');
  const checked = (field: string) => app.ui(`document.querySelector('#feeForm ${field}').checked`);
  assert.deepEqual([await checked('[name=basis][value=cn]'), await checked('#usePoizon')], [true, false]);
  assert.deepEqual([await valueIn('pzMin'), await shown('feeUnsaved')], ['12,345', true]);
  await fill({ pzMin: '15,000' });
  assert.equal(await shown('feeUnsaved'), false);
  await app.api('feesSave', { ...fees, poizonMax: 45_000, basis: 'avg30', use: { ...use, poizon: true } });
});

test('what is saved is what the form says, and the next visit shows it', async () => {
  await choose('feeGrade', 'L2');
  await fill({
    pzMin: '16000',
    pzRate: '9%',
    pzMax: '50000',
    kreamTrades: '1,200',
    kreamMargin: '',
  });
  await pick('recBasis', 'kr');
  assert.equal(await valueIn('poizonSales'), '');
  await fill({ poizonSales: '40' });
  await pick('vat', 'on');
  const before = saved();
  await press('feeSave');
  await until('what is sent', () => saved() !== before);
  await isToasted('설정을 저장했어요.');
  const { kream_grade, kream_rec_min_trades, kream_rec_min_margin, poizon_rate, ...rest } = saved() as Record<
    string,
    unknown
  >;
  assert.deepEqual(
    { kream_grade, kream_rec_min_trades, kream_rec_min_margin, poizon_rate },
    { kream_grade: 'L2', kream_rec_min_trades: 1200, kream_rec_min_margin: null, poizon_rate: '9' },
  );
  assert.deepEqual(
    [rest.poizon_rec_global_min, rest.poizon_rec_kr_min, rest.poizon_vat_refund],
    [300, 40, true],
  );

  await app.api('logout');
  await app.api('login', 'demo@pelvane.example', 'demo1234');
  await open('settings');
  await until('the saved fees', async () => (await valueIn('pzMin')) === '16,000');
  assert.equal(await valueIn('poizonSales'), '40');
});

test('what is wrong is said, and nothing is sent', async () => {
  const before = saved();
  const CASES: [typed: Record<string, string>, message: string][] = [
    [{ pzRate: '100.5' }, 'POIZON 수수료 칸에는 숫자만 넣어 주세요. (수수료율은 0~100)'],
    [{ pzRate: '10', pzMin: '60000' }, '고정 수수료가 최대 수수료보다 클 수 없어요.'],
    [{ pzMin: '3천' }, 'POIZON 수수료 칸에는 숫자만 넣어 주세요. (수수료율은 0~100)'],
    [{ pzMin: '15000', pzRate: '2,5' }, 'POIZON 수수료 칸에는 숫자만 넣어 주세요. (수수료율은 0~100)'],
    [{ pzRate: '10', kreamTrades: '많이' }, '통과 기준 칸에는 숫자만 넣어 주세요. (비워 두면 미설정)'],
    [{ kreamTrades: '', feeRate: 'x' }, 'KREAM 수수료 칸에는 숫자만 넣어 주세요. (수수료율은 0~100)'],
  ];
  for (const [typed, message] of CASES) {
    await fill(typed);
    await press('feeSave');
    assert.equal(await textOf('feeMsg'), message);
  }
  await fill({ feeRate: '5' });
  for (const id of ['useKream', 'usePoizon']) await press(id);
  await press('feeSave');
  assert.equal(await textOf('feeMsg'), 'KREAM·POIZON 중 하나는 시세비교를 켜 두어야 해요.');
  assert.equal(saved(), before);

  await press('useKream');
  server.serve('PUT /v1/settings/fees', refusal('지금은 저장할 수 없어요.'));
  await press('feeSave');
  await until('the words of the server', async () => (await textOf('feeMsg')) === '지금은 저장할 수 없어요.');
});

test('fees that could not be read cannot be saved over', async t => {
  t.after(() => server.serve('GET /v1/settings/fees', { times: 0 }));
  await app.api('logout');
  // The home page asks for them first.
  server.serve('GET /v1/settings/fees', { ...refusal('잠시 뒤에 열려요.'), times: 2 });
  await app.api('login', 'demo@pelvane.example', 'demo1234');
  await open('settings');
  await until('the reason', async () => (await textOf('feeMsg')) === '잠시 뒤에 열려요.');
  assert.equal(await app.ui('feeSave.disabled'), true);
});

test('what a server that is away did not say comes by itself once it is back', async t => {
  const fails = (path: string) => server.serve(path, { status: 500 });
  const works = () => [PATHS.health, PATHS.fees].forEach(path => void server.serve(path, { times: 0 }));
  t.after(works);
  await app.api('logout');
  fails(PATHS.fees);
  await app.api('login', DEMO.email, DEMO.password);
  fails(PATHS.health);
  await open('settings');
  await until('the reason', () => shown('feeMsg'));
  await until('the bar', () => shown('awayBar'));
  assert.equal(await app.ui('pzMin.matches(":disabled")'), true);
  works();
  await press('awayAgain');
  await until('the fees', () => app.ui('!feeSave.disabled'));
  assert.deepEqual([await shown('awayBar'), await shown('feeMsg')], [false, false]);
});

test('two pages ask for the fees, and the later answer takes nothing away that was typed since', async () => {
  await app.api('logout');
  await app.api('login', DEMO.email, DEMO.password);
  await app.ui(`(ask => {
    const late = new Promise(done => { window.letCome = done; });
    let asked = 0;
    jw.feesGet = async () => {
      const isLate = asked++ > 0;
      const reply = await ask();
      if (isLate) await late;
      return reply;
    };
    for (const page of ['auto', 'settings']) document.querySelector('.nav[data-page=' + page + ']').click();
  })(jw.feesGet)`);
  await until('the fees', () => app.ui('!feeSave.disabled'));
  await fill({ pzMin: '12,000' });
  await app.ui('letCome()');
  assert.equal(await valueIn('pzMin'), '12,000');
});

test('a newcomer is led to the fees by the first page that needs them', async () => {
  await app.api('logout');
  const email = 'new@pelvane.example';
  await app.api('signup', email, 'password1', true);
  await app.ui(`localStorage.setItem('jwSetupGuide:${email}', '1')`);
  await app.api('login', email, 'password1');
  await open('sourcing');
  await until('the settings', () => shown('feeNew'));
  await press('feeSave');
  await until('saved fees', async () => !(await shown('feeNew')));
  await open('sourcing');
  assert.equal(await shown('page-sourcing'), true);
});

test('as what the user pays tax is saved at a press', async () => {
  await app.ui(`document.querySelector('#taxType [value=simple]').click()`);
  await isToasted('간이과세자로 저장했어요.');
  assert.equal(await shown('taxRate'), true);
  await choose('taxRate', '12.555');
  assert.equal(await textOf('taxState'), '부가가치율은 숫자(0~100)만 넣어 주세요');
  await choose('taxRate', '101');
  await until('the refusal', async () => (await textOf('taxState')) === '입력한 값을 다시 확인해 주세요.');
  await choose('taxRate', '12.5');
  await until('the saved rate', async () => (await textOf('taxState')) === '');
  assert.deepEqual((await app.api('erpTaxGet')).settings, { tax_type: 'simple', simple_rate: '12.5' });
});

test('a bot is linked with what its maker gave him, and shown disconnected only when it is', async () => {
  const { ownBot, chat } = app.practice.telegram;
  const connect = async () => {
    await fill({ tgToken: ownBot.token });
    await press('tgConnect');
  };
  await connect();
  await isToasted('봇에게 보낸 메시지가 없어요. 텔레그램에서 봇을 열고 [시작]을 누른 뒤 다시 눌러 주세요.');
  chat(ownBot.token).write('/start');
  await connect();
  await isToasted('텔레그램에 연결 메시지를 보냈어요. 받는 사람: 김민수 @minsu_kicks');
  assert.deepEqual([await textOf('tgState'), await valueIn('tgToken')], ['연결됨 @minsu_find_bot', '']);
  // The second press of a double click on the button that was there.
  await app.ui(
    `tgEnable.dispatchEvent(new MouseEvent('click', { detail: 2, bubbles: true, cancelable: true }))`,
  );
  assert.equal((await app.api('tgStatus'))!.enabled, true);
  await press('tgTest');
  await isToasted('시험 메시지를 보냈어요.');

  await app.ui(`jw.tgDisconnect = async () => ({ ok: false, message: '지울 수 없어요.' })`);
  await press('tgDisconnect');
  await isToasted('지울 수 없어요.');
  assert.equal(await textOf('tgState'), '연결됨 @minsu_find_bot');

  await app.api('logout');
  await app.api('login', 'admin@pelvane.example', 'admin1234');
  await until('no chat of his own', async () => (await textOf('tbTg')) === '텔레그램 · 연결 안 됨');
});
