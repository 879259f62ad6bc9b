/** A seller who wants goods stored at KREAM: from the screen, from his phone, and with a program that dies at the worst moment. */
import assert from 'node:assert/strict';
import path from 'node:path';
import { after, test } from 'node:test';
import type { StorageCard } from '../../app/contract/page.ts';
import { PATHS } from '../../app/contract/server.ts';
import { sellerAt } from '../../practice/sites/kream/selling/seller.ts';
import { ADMIN, DEMO, startPractice } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { logInAt } from '../site-login.ts';
import { handsOn } from './hands.ts';

const practice = await startPractice();
// Else the program would soon read all sales at KREAM, beside the applications.
practice.server.serve(PATHS.salesOptions, { body: { ok: false } });
const first = await startApp({ login: true, practice });
let app = first;
after(async () => {
  await app.quit();
  await practice.close();
});
await logInAt(app, 'kream');
const site = practice.site('kream');
const seller = sellerAt(site);

const open = () => app.ui(`document.querySelector('.nav[data-page=kstore]').click()`);
const { press, fill, textOf: text } = handsOn(first);
const states = () => app.ui<string[]>(`[...ksRows.rows].map(row => row.cells[9].innerText)`);

/** Only what was looked up can be queued. */
const lookUp = async () => {
  const found = await app.api('kstoreSearch', 'CW2288-111', 'personal');
  assert.ok(found.ok);
  const [{ pid, name }] = found.items as [StorageCard];
  const about = await app.api('kstoreSizes', pid, 'personal');
  assert.ok(about.ok);
  return { pid, name, sizes: about.sizes };
};

/** The other system on the same computer sets its clock so, often by hours. */
const setClockBack = () =>
  app.inside(() => {
    const { now } = Date;
    Date.now = () => now() - 86_400_000;
  });

test('what the phone queues is on the open screen at once; the phone takes an application back', async () => {
  await open();
  const phone = practice.server.phone(DEMO.email)!;
  await app.clock.advance(8000);
  const say = async (act: string, values: object = {}) => {
    const answer = await phone.ask('kream', { area: 'storage', act, ...values });
    assert.ok(answer.ok, JSON.stringify(answer));
    // biome-ignore lint/suspicious/noExplicitAny: each act has an answer of its own
    return answer.result as any;
  };
  const { items } = await say('search', { q: 'DD1391-100' });
  const [{ pid, name, thumb }] = items;
  const { sizes } = await say('sizes', { pid });
  const { rows } = await say('add', { pid, name, thumb, picks: [{ size: sizes[0], qty: 1 }] });
  await until('the row on the screen', async () => (await states())[0] === '대기중');

  seller.roomFromTry = 1;
  seller.writes.length = 0;
  site.habits.add('slow-writes');
  await say('start', { confirm: true, keys: [rows[0].key] });
  await until('the payment', () => seller.writes.length);
  await say('pause', { on: true });
  await until('the pause on the screen', async () => (await text('ksPause')) === '다시 시작');
  await say('pause', { on: false });
  await say('remove', { keys: [rows[0].key] });
  await until('an empty queue', async () => !(await states()).length);
  // What was paid comes back.
  await until('the answer', async () => (await states())[0] === '완료');
  await say('stop');
  await until('the end on the screen', () => app.ui('ksStop.disabled'));
  site.habits.clear();

  const { pending } = await say('pending');
  assert.equal(pending.length, seller.announced.length);
  const { order } = pending[0];
  const { pending: left } = await say('cancel', { order, confirm: true });
  assert.equal(left.length, pending.length - 1);
  assert.deepEqual(
    seller.writes.map(({ what }) => what),
    ['storage', 'withdraw'],
  );
  await say('remove', { keys: [rows[0].key] });
  await until('an empty queue again', async () => !(await states()).length);
});

test('what is chosen on the screen is tried until there is room, and kept in the history', async () => {
  seller.roomFromTry = 2;
  seller.writes.length = 0;
  await fill({ ksQ: 'CW2288-111' });
  await press('ksFind');
  await until('what was found', () => app.ui('!ksFound.hidden'));
  await app.ui('ksFound.firstElementChild.click()');
  await until('the sizes', () => app.ui('!ksPicker.hidden'));
  /** What the field makes of it. */
  const count = (at: number, qty: string) =>
    app.ui(`(field => {
      field.value = '${qty}';
      field.dispatchEvent(new Event('input', { bubbles: true }));
      return field.value;
    })(ksSizes.querySelectorAll('input')[${at}])`);
  assert.equal(await count(0, '99999'), '999');
  for (const [at, qty] of ['2', '-5', '1'].entries()) await count(at, qty);
  assert.equal(await text('ksSum'), '2개 사이즈 · 수량 3개');
  await press('ksAdd');
  await until('the queue', async () => (await states()).length === 2);
  const sizes = async () => (await app.api('kstoreList', 'personal')).rows.map(({ size }) => size);
  const [one, other] = await sizes();
  await app.ui(`{
    const [first, second] = ksRows.rows;
    const move = { bubbles: true, cancelable: true, dataTransfer: new DataTransfer() };
    first.dispatchEvent(new DragEvent('dragstart', move));
    second.dispatchEvent(new DragEvent('drop', move));
  }`);
  await until('the other order', async () => (await sizes())[0] === other);
  assert.deepEqual(await sizes(), [other, one]);

  await press('ksStart');
  await until('the run', () => app.ui('!ksPause.disabled'));
  await until('the pause', async () => {
    if ((await text('ksPause')) === '일시 중지') await press('ksPause');
    return (await text('ksPause')) === '다시 시작';
  });
  // It is still held after a look at the other account.
  await app.ui(`document.querySelector('.nav[data-page=kpstore]').click()`);
  await until('the other account', async () => (await text('ksStat')).includes('개인'));
  await open();
  await until('the run again', () => app.ui('!ksPause.disabled'));
  assert.equal(await text('ksPause'), '다시 시작');
  const shows = (sum: string) => until(sum, async () => (await text('ksHistMsg')) === sum);
  await press('ksTabHist');
  await shows('1건 · 수량 1개');
  await press('ksTabRun');
  await press('ksPause');
  await until('the first refusal', async () => (await text('ksLog')).includes('1차 실패'));
  await setClockBack();
  await until('the end', async () => {
    const newest = await app.ui<string>('ksLog.firstElementChild.textContent');
    // Only the rest between two tries: a page at work needs its time.
    if (/1차 실패|성공$/.test(newest.trim())) await app.clock.advance(2000);
    return newest.includes('성공 2건') && app.ui('ksStop.disabled');
  });
  assert.deepEqual(await states(), ['완료', '완료']);
  assert.match(await text('ksLog'), /종료 - 성공 2건/);
  assert.equal(seller.writes.length, 2);
  const history = await app.api('kstoreHistory', '2020-01-01', '2099-12-31', 'personal');
  assert.ok(history.ok && history.rows.length === 3 && history.qty === 4, JSON.stringify(history));
  await press('ksTabHist');
  await shows('3건 · 수량 4개');
  await press('ksTabRun');
  await press('ksClear');
  await until('an empty queue', async () => !(await states()).length);
});

test('a line that the server refuses says so while the others are still tried', async () => {
  const { pid, name, sizes } = await lookUp();
  const picks = sizes.slice(0, 2).map(size => ({ size, qty: 1 }));
  seller.roomFromTry = Infinity;
  await app.ui(`document.querySelector('.nav[data-page=home]').click()`);
  const added = await app.api('kstoreAdd', { pid, name, thumb: '', picks }, 'personal');
  assert.ok(added.ok);
  const [refused, other] = added.rows.map(({ key }) => ({ key }));
  practice.server.serve(`POST ${PATHS.storageCheck}`, {
    body: { rows: [{ ...refused, error: '지금은 받지 않는 상품이에요.' }, other], policy: {} },
    times: 1,
  });
  await open();
  await until('the queue', async () => (await states()).length === 2);
  await press('ksStart');
  await until('the refusal', async () => (await states())[0] === '실패');
  assert.ok(await app.ui('!ksStop.disabled'));
  await press('ksStop');
  await until('the end', () => app.ui('ksStop.disabled'));
  seller.roomFromTry = 2;
  await app.api(
    'kstoreRemove',
    added.rows.map(({ key }) => key),
    'personal',
  );
});

test('a stop counts from the start on, though the server still looks at the rows, and not for the next start', async () => {
  const { pid, sizes } = await lookUp();
  const picks = sizes.slice(0, 1).map(size => ({ size, qty: 1 }));
  const added = await app.api('kstoreAdd', { pid, name: '', thumb: '', picks }, 'personal');
  assert.ok(added.ok);
  seller.roomFromTry = 1;
  seller.writes.length = 0;
  const late = { body: { rows: [], policy: {} }, delay: 1000, times: 1 };
  practice.server.serve(`POST ${PATHS.storageCheck}`, late);
  await app.ui(`document.querySelector('.nav[data-page=home]').click()`);
  await open();
  await until('the queue', async () => (await states()).length === 1);
  await press('ksStart');
  await until('the way to stop it', () => app.ui('!ksStop.disabled'));
  await press('ksStop');
  await until('the end', () => app.ui('ksStop.disabled'));
  assert.match(await text('ksLog'), /멈춤 - 성공 0건 \/ 남은 1건/);
  assert.deepEqual([await states(), seller.writes.length], [['대기중'], 0]);
  await press('ksStart');
  await until('the payment', async () => (await states())[0] === '완료');
  await press('ksStop');
  await until('the end', () => app.ui('ksStop.disabled'));
  await press('ksClear');
  await until('an empty queue', async () => !(await states()).length);
});

test('the queue takes no more rows than it keeps, draws those in sight, and a dragged one stays until it is dropped', async () => {
  const { pid, name, sizes } = await lookUp();
  const picks = Array(200).fill({ size: sizes[0]!, qty: 1 });
  const add = (count: number) =>
    app.api('kstoreAdd', { pid, name, thumb: '', picks: picks.slice(0, count) }, 'personal');
  for (let rows = 0; rows < 1800; rows += 200) assert.ok((await add(200)).ok);
  assert.ok((await add(199)).ok);
  const refused = await add(2);
  assert.match((!refused.ok && refused.message) || '', /2,000건까지/);
  assert.ok((await add(1)).ok);

  await app.ui(`document.querySelector('.nav[data-page=home]').click()`);
  await open();
  await until('the queue', async () => (await text('ksCount')) === '2,000건');
  const keys = async () => (await app.api('kstoreList', 'personal')).rows.map(({ key }) => key);
  const before = await keys();
  assert.ok((await states()).length < 100);
  await app.ui(`{
    const move = { bubbles: true, cancelable: true, dataTransfer: new DataTransfer() };
    globalThis.drag = (row, type) => row.dispatchEvent(new DragEvent(type, move));
    globalThis.taken = ksRows.rows[0];
    drag(taken, 'dragstart');
    ksRows.closest('.scroll').scrollTop = 1e6;
  }`);
  const last = `[...ksRows.rows].at(-1)`;
  await until('the last row', () => app.ui(`${last}.dataset.key === ${JSON.stringify(before.at(-1))}`));
  // The phone has changed something.
  await app.inside(
    async (_, room) => {
      const { view } = await import(`${room}/kream/storage/requests.ts`);
      const { push } = await import(`${room}/core/requests.ts`);
      push('onKstore', { phase: 'rows', ...view('personal') });
    },
    path.join(import.meta.dirname, '../../app/src'),
  );
  await app.ui('new Promise(requestAnimationFrame)');
  assert.ok(await app.ui('taken.isConnected'));
  await app.ui(`drag(${last}, 'drop')`);
  await until('the other order', async () => (await keys()).at(-1) === before[0]);

  await press('ksAll');
  await press('ksDel');
  await until('the question', () => app.ui('!dlg.hidden'));
  assert.match(await text('dlgText'), /2,000건을/);
  await press('dlgOk');
  await until('an empty queue', async () => !(await states()).length);
});

test('a payment that nobody answers has its end, though the clock is set back meanwhile', async () => {
  const { pid, sizes } = await lookUp();
  const picks = sizes.slice(6, 7).map(size => ({ size, qty: 1 }));
  const added = await app.api('kstoreAdd', { pid, name: '', thumb: '', picks }, 'personal');
  assert.ok(added.ok);
  const keys = added.rows.map(({ key }) => key);
  site.habits.add('unanswered');
  seller.writes.length = 0;
  const run = app.api('kstoreStart', keys, 1, 'personal');
  await until('the payment', () => seller.writes.length);
  await setClockBack();
  await until('the end of the waiting', async () => {
    await app.clock.advance(10_000);
    const { rows } = await app.api('kstoreList', 'personal');
    return rows.find(({ key }) => key === keys[0])!.status === 'unsure';
  });
  await run;
  site.habits.clear();
  await app.api('kstoreRemove', keys, 'personal');
});

test('a run ends when its login is taken out, and does not go on with that of another account', async () => {
  const { pid, sizes } = await lookUp();
  const picks = sizes.slice(0, 1).map(size => ({ size, qty: 1 }));
  const added = await app.api('kstoreAdd', { pid, name: '', thumb: '', picks }, 'personal');
  assert.ok(added.ok);
  const keys = added.rows.map(({ key }) => key);
  seller.roomFromTry = Infinity;
  const run = app.api('kstoreStart', keys, 1, 'personal');
  const row = async () => (await app.api('kstoreList', 'personal')).rows[0]!;
  await until('the first refusal', async () => (await row()).msg);
  await app.api('linkUnlink', 'kream');
  await logInAt(app, 'kream');
  await until('the end', async () => !(await app.api('kstoreList', 'personal')).busy);
  await run;
  assert.deepEqual([(await row()).status, (await row()).tries], ['wait', 1]);
  await app.api('kstoreRemove', keys, 'personal');
});

test('a run outlives the session and ends with the logout; the queue is its owner’s alone', async () => {
  const { pid, sizes } = await lookUp();
  const picks = sizes.slice(0, 2).map(size => ({ size, qty: 1 }));
  assert.ok((await app.api('kstoreAdd', { pid, name: '', thumb: '', picks }, 'personal')).ok);
  seller.roomFromTry = Infinity;
  await app.ui(`document.querySelector('.nav[data-page=home]').click()`);
  await open();
  await until('the queue', async () => (await states()).length === 2);
  await press('ksStart');
  await until('the run', () => app.ui('!ksPause.disabled'));

  practice.server.expireTokens();
  practice.server.serve(PATHS.refresh, { status: 401, times: 1 });
  await app.api('kstoreHistory', '2020-01-01', '2099-12-31', 'personal');
  await until('the end of the session', () => app.ui(`document.body.dataset.view === 'login'`));
  await app.api('login', DEMO.email, DEMO.password);
  await open();
  await until('the same queue', async () => (await states()).length === 2);
  assert.ok(await app.ui('!ksStop.disabled'), 'the run goes on');

  await app.api('logout');
  await app.api('login', ADMIN.email, ADMIN.password);
  await open();
  const { rows, busy, other } = await app.api('kstoreList', 'personal');
  assert.deepEqual([rows, busy, other, await states()], [[], false, '', []]);
  assert.match(await text('ksLog'), /^대기 중이에요/);
  const isOver = async () =>
    !/진행 중|이미/.test((await app.api('kstoreStart', ['k'], 1, 'personal')).message!);
  await until('the end of the run', isOver);
  seller.roomFromTry = 1;

  await app.api('logout');
  await app.api('login', DEMO.email, DEMO.password);
  const own = (await app.api('kstoreList', 'personal')).rows;
  assert.deepEqual(
    own.map(({ status }) => status),
    ['wait', 'wait'],
  );
  await app.api(
    'kstoreRemove',
    own.map(({ key }) => key),
    'personal',
  );
});

test('the program dies right after the last press: the row is unsure, and nobody pays again', async () => {
  const { pid, sizes } = await lookUp();
  const picks = sizes.slice(4, 6).map(size => ({ size, qty: 1 }));
  const added = await app.api('kstoreAdd', { pid, name: '', thumb: '', picks }, 'personal');
  assert.ok(added.ok);
  const keys = added.rows.map(({ key }) => key);

  site.habits.add('unanswered');
  seller.writes.length = 0;
  app.api('kstoreStart', keys, 1, 'personal').catch(() => {});
  await until('the payment', () => seller.writes.length);
  await app.kill();

  app = await startApp({ home: app.home, practice });
  await app.api('login', DEMO.email, DEMO.password);
  const { rows } = await app.api('kstoreList', 'personal');
  assert.deepEqual(
    rows.map(({ status }) => status),
    ['unsure', 'wait'],
  );
  const again = await app.api('kstoreStart', keys.slice(0, 1), 1, 'personal');
  assert.deepEqual([again.ok, again.message], [false, '신청할 항목이 없어요.']);
  assert.equal(seller.writes.length, 1);
});
