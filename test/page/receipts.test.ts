/** A seller has receipts for his KREAM sales prepared at the tax site, where he issues them himself. */
import assert from 'node:assert/strict';
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { PATHS } from '../../app/contract/server.ts';
import type { HometaxRecord } from '../../app/src/erp/hometax/record.ts';
import type * as site from '../../app/src/erp/hometax/site.ts';
import { officeAt } from '../../practice/sites/hometax/office.ts';
import { sellerAt } from '../../practice/sites/kream/selling/seller.ts';
import { DEMO } from '../../practice/world.ts';
import { startApp, until } from '../app.ts';
import { logInAt } from '../site-login.ts';
import { handsOn } from './hands.ts';

const app = await startApp({ login: true });
after(app.quit);
const { fill, press, textOf, shown, valueIn } = handsOn(app);
await logInAt(app, 'kream');

const seller = sellerAt(app.practice.site('kream'));
const { habits } = app.practice.site('hometax');
const office = officeAt(app.practice.site('hometax'));

const FILE = join(app.home, 'hometax-rcpt.json');
const record = (): HometaxRecord => JSON.parse(readFileSync(FILE, 'utf8'));
const keep = (change: HometaxRecord) => writeFileSync(FILE, JSON.stringify({ ...record(), ...change }));

const HOUR = 3_600_000;
const dayOf = (time: number) => new Date(time).toLocaleDateString('sv-SE');
const daysAgo = (days: number) => dayOf(Date.now() - days * 24 * HOUR);
const steps = () => app.events('onHtx').map(event => (event.phase === 'step' ? event.step : event.phase));

const settledSales = () => [...seller.sales, ...seller.storedSales].filter(({ settled }) => settled);

// ---- the user at the tax site -------------------------------------------------------------------------------

const SITE = join(import.meta.dirname, '../../app/src/erp/hometax/site.ts');
/** In its window; nothing while there is none. `agrees`: to what the page asks him. */
const there = <T>(expression: string, agrees = false) =>
  app.inside(
    async (_, module, expression, agrees) => {
      const { sitePage }: typeof site = await import(module);
      const page = sitePage();
      if (page && agrees) page.onDialog = () => ({ accept: true });
      return page?.run<T>(expression);
    },
    SITE,
    expression,
    agrees,
  );

/** Logs in where he is asked to; true once he is on the start page, from which the program leads him on. */
const logInThere = () =>
  there<boolean>(`(field => {
    if (field && !field.value) {
      field.value = 'me';
      mf_txppWframe_iptUserPw.value = '${DEMO.password}';
      mf_txppWframe_anchor25.click();
    }
    return document.body?.innerText.includes('나의 홈택스');
  })(document.getElementById('mf_txppWframe_iptUserId'))`);

/** What the dialog says once the run has come to its end. */
const register = async (from = daysAgo(90)) => {
  await fill({ htxFrom: from });
  await press('htxRun');
  const isOver = async () => {
    if (steps().at(-1) === 'login' && (await logInThere())) await app.clock.advance(5000);
    return app.ui('!htxRun.disabled');
  };
  await until('the end of the run', isOver, 150_000);
  return textOf('htxMsg');
};

/** All sales, once they were read to their end; on a busy computer KREAM's pages may take more than one try. */
const salesRead = () =>
  until(
    'the sales at KREAM',
    async () => {
      if ((await app.api('ksalesRows')).busy) return null;
      const days = { start: daysAgo(90), end: daysAgo(0) };
      const answer = await app.api('ksalesLoad', { ...days, kinds: ['normal', 'storage'] });
      return answer.ok && !answer.first ? answer.rows : null;
    },
    150_000,
  );

test('the file is at the site, verified; he issues it, and its sales are noted', async () => {
  seller.fillSales(10, 4);
  const first = daysAgo(10);
  // A day begins at midnight, whenever this runs.
  const settled = settledSales().filter(sale => sale.settled! >= new Date(`${first}T00:00`).getTime());
  const count = settled.length;
  let heldBack = 0;
  const { take } = office;
  office.take = (name, book) => {
    heldBack = record().pending!.keys.length;
    return take(name, book);
  };
  await app.ui(`document.querySelector('.nav[data-page=ksales]').click()`);
  await press('kslHtx');
  assert.match(await register(first), new RegExp(`^판매 ${count}건을 올리고 검증했어요`));
  assert.equal(heldBack, count, 'noted before the site has them');
  const [file] = office.files;
  const inOrder = (amounts: number[]) => amounts.toSorted((one, other) => one - other);
  assert.deepEqual(
    inOrder(file!.lines.map(({ total }) => total)),
    inOrder(settled.map(({ price }) => price)),
  );
  assert.deepEqual([file!.faults, file!.state, office.receipts.length], [0, '검증완료', 0]);

  assert.match(await register(), new RegExp(`기다리는 판매가 ${count}건 있어요`));
  assert.ok(await shown('htxWait'));

  await there('mf_txppWframe_trigger41.click()', true);
  await until('the issued receipts', async () => {
    await app.clock.advance(5000);
    return steps().at(-1) === 'done';
  });
  assert.equal(office.receipts.length, count);
  const { issued = {}, pending } = record();
  assert.deepEqual([Object.keys(issued).length, pending], [count, null]);
  await until('the end of waiting', async () => !(await shown('htxWait')));
});

test('no sale gets a second receipt, nor one that he was given in a file; the site may distrust addresses', async () => {
  // What was read is enough now: another tool works with the same login.
  await app.busy('kbids', true);
  const fresh = (await salesRead()).filter(({ key }) => !Object.hasOwn(record().issued!, key));
  assert.equal(fresh.length, settledSales().length - Object.keys(record().issued!).length);
  assert.ok(fresh.length > 1);
  await app.choose(join(app.home, 'own.xlsx'));
  assert.ok((await app.api('ksalesReceipt', [fresh[0]!.key])).ok);
  await app.choose(join(app.home, 'again.xlsx'));
  const again = await app.api('ksalesReceipt', Object.keys(record().issued!).slice(0, 2));
  assert.match((again.ok && again.message) || '', /그중 2건은 .*홈택스에 등록한 판매예요/);

  habits.add('distrusts-addresses');
  const count = fresh.length - 1;
  assert.match(
    await register(),
    new RegExp(`^판매 ${count}건을 올리고 검증했어요.* 최근 판매는 빠졌을 수 있어요\\.$`),
  );
  habits.clear();
  const memos = office.files[0]!.lines.map(({ memo }) => memo);
  assert.deepEqual(
    memos,
    // The oldest first.
    fresh
      .slice(1)
      .map(({ id }) => id)
      .toReversed(),
  );
  assert.ok(!office.receipts.some(({ memo }) => memos.includes(memo)));
  await press('htxDone');
  await until('the end of waiting', async () => !(await shown('htxWait')));
  // He is not to issue them again.
  assert.match(await textOf('htxMsg'), new RegExp(`판매 ${count}건을 발급 완료로 기록했어요\\.$`));

  assert.match(await register(), /^다른 KREAM 작업 중이라/);
  await app.busy('kbids', false);
  assert.match(await register(), /새로 등록할 판매가 없어요 \(다운로드로 받은 1건은 뺐어요\)\.$/);
  await app.busy('kbids', true);
});

test('the tick for sales of his own files counts at once, and saves nothing else', async () => {
  await app.ui('htxOn.click(); htxManual.click()');
  await until('the tick', () => record().cfg?.includeManual);
  assert.deepEqual([record().cfg?.on, await app.ui('htxOn.checked')], [false, true]);
  assert.match(await register(), /^판매 1건을 올리고/);
  await press('htxCancel');
  await until('the end of waiting', async () => !(await shown('htxWait')));
  assert.match(await textOf('htxMsg'), /발급 대기에서 뺐어요/);
  await app.ui('htxOn.click(); htxManual.click()');
  await until('the end of the tick', () => !record().cfg?.includeManual);
});

test('what the site refuses is told in its words, and a closed window ends the run', async () => {
  keep({ manual: {} });
  habits.add('person');
  assert.match(await register(), /^사업자등록번호로 로그인한 후 이용하시기 바랍니다\./);
  habits.clear();
  assert.equal(record().pending?.keys.length, 1);
  await press('htxCancel');
  await until('the end of waiting', async () => !(await shown('htxWait')));

  habits.add('takes-no-file');
  await press('htxRun');
  await until('the question for the file', () => steps().at(-1) === 'verify');
  await until('the end of the run', async () => {
    await app.clock.advance(1000);
    return app.ui('!htxRun.disabled');
  });
  habits.clear();
  const path = record().pending!.file;
  assert.ok((await textOf('htxMsg')).includes(`[파일첨부]로 직접 올려 주세요: ${path}`));
  await press('htxCancel');
  await until('the end of waiting', async () => !(await shown('htxWait')));

  await there('mf_wfHeader_group1503.click()');
  await until('the way in', () => there(`!!document.getElementById('mf_txppWframe_iptUserId')`));
  await press('htxRun');
  await until('the login', () => steps().at(-1) === 'login');
  await app.inside(async (_, module) => (await import(module)).sitePage().close(), SITE);
  await until('the end of the run', () => app.ui('!htxRun.disabled'));
  assert.match(await textOf('htxMsg'), /^홈택스 창을 닫아서 등록을 멈췄어요/);
  assert.equal(record().pending, null);
});

test('a record that cannot be read stops everything and stays as it is', async () => {
  const whole = readFileSync(FILE, 'utf8');
  const files = office.files.length;
  for (const broken of [whole.slice(0, -20), '', 'null', '[]', '{"issued":[]}']) {
    writeFileSync(FILE, broken);
    assert.match(await register(), /hometax-rcpt\.json/);
    assert.equal((await app.api('htxSet', { on: true, time: '09:00' })).ok, false);
    assert.equal((await app.api('htxDone')).ok, false);
    await app.clock.advance(61_000);
    assert.equal(readFileSync(FILE, 'utf8'), broken);
  }
  writeFileSync(FILE, whole);
  assert.equal(office.files.length, files);
});

test('a run begins when it is due; one that was slept through is told, once', async () => {
  const now = await app.inside(
    async (_, module) => (await import(module)).now(),
    join(SITE, '../../../core/clock.ts'),
  );
  const daily = (ago: number) => {
    const time = new Date(now - ago).toTimeString().slice(0, 5);
    const cfg = { on: true, freq: 'daily' as const, days: [], dom: [], time, includeManual: false };
    keep({ cfg, lastCheck: now - ago - HOUR });
  };
  daily(2 * HOUR);
  await app.clock.advance(61_000);
  await app.clock.advance(61_000);
  assert.equal(steps().filter(step => step === 'missed').length, 1);

  keep({ pending: { keys: ['n:1'], at: now, file: '', n: 1, sent: 0 } });
  daily(60_000);
  await app.clock.advance(61_000);
  await until('the run', () => steps().at(-1) === 'pending');
});

test('the notice bot is linked by its own link alone', async () => {
  const link = { ok: true, url: 'https://t.me.example.com/pelvane_notice_bot?start=abcdefgh' };
  app.practice.server.serve(PATHS.noticeLink, { body: link, times: 1 });
  assert.equal((await app.api('tgoLink')).ok, false);
  assert.deepEqual(app.opened, []);
  await press('tgoLink');
  await until('the chat', () => app.opened.length);
  assert.match(app.opened[0]!, /^https:\/\/t\.me\/pelvane_notice_bot\?start=/);
  const bot = app.practice.server.noticeBot(DEMO.email)!;
  bot.begin();
  await until('the link', async () => (await textOf('tgoState')) === '✓ 연결됨');
  assert.ok(bot.schedules.at(-1)?.on);
});

test('a range that reached until today does so tomorrow, too', async () => {
  await fill({ htxFrom: daysAgo(90), htxTo: daysAgo(0) });
  await app.ui(`void (window.Date = class extends Date {
    constructor(...given) { super(...(given.length ? given : [Date.now() + 86_400_000])); }
  })`);
  await press('kslHtx');
  assert.deepEqual([await valueIn('htxFrom'), await valueIn('htxTo')], [daysAgo(90), daysAgo(-1)]);
  await fill({ htxTo: daysAgo(30) });
  await press('kslHtx');
  assert.equal(await valueIn('htxTo'), daysAgo(30));
});

test('this month is offered with the days since the last registration, which no later month would hold', async () => {
  const at = new Date('2027-01-24T12:00').getTime();
  const pending = { keys: ['n:1'], at, file: '', n: 1, sent: 0 as const, end: '2027-01-24' };
  const last = { at, why: 'now' as const, ok: true, n: 0, message: '' };
  const month = ['2027-02-01', '2027-02-03'];
  const cases: [known: Partial<HometaxRecord>, asked: string[], from: string][] = [
    [{ dueFrom: '2027-01-24' }, month, '2027-01-24'],
    [{ dueFrom: '2026-10-01' }, month, '2026-11-05'],
    [{ dueFrom: '2027-02-02' }, month, '2027-02-01'],
    [{ dueFrom: '2027-01-24' }, ['2027-02-01', '2027-02-02'], '2027-02-01'],
    [{ dueFrom: '2027-01-24' }, ['2027-02-02', '2027-02-03'], '2027-02-02'],
    // Noted before the program kept the day itself; by the user, days after the run.
    [{ issued: { 'n:1': '2027-01-17', 'n:2': '2027-01-10' }, last }, month, '2027-01-17'],
    [{ issued: { 'n:1': '2027-01-31' }, last }, month, '2027-01-24'],
    // The first use: nothing has gone through yet; it may have.
    [{ last }, month, '2027-02-01'],
    [{ pending }, month, '2027-01-24'],
  ];
  const known = { issued: {}, pending: null, last: null, dueFrom: undefined };
  const itIs = (day: string) =>
    app.ui(`void (window.Date = class extends Date {
      constructor(...given) { super(...(given.length ? given : ['${day}T12:00'])); }
    })`);
  let seen = 0;
  const openWith = async (more: Partial<HometaxRecord>) => {
    const manual = Object.fromEntries(Array.from({ length: ++seen }, (_, n) => [`n:${n}`, '']));
    keep({ ...known, ...more, manual });
    await press('kslHtx');
    await until('the record', async () => (await textOf('htxCounts')).includes(`받은 판매 ${seen}건`));
  };
  const offered = async ([from, to]: string[]) => {
    await fill({ kslFrom: from!, kslTo: to!, htxFrom: '' });
    await press('kslHtx');
    return [await valueIn('htxFrom'), await valueIn('htxTo')];
  };
  await itIs('2027-02-03');
  for (const [more, asked, from] of cases) {
    await openWith(more);
    assert.deepEqual(await offered(asked), [from, asked[1]], JSON.stringify(more));
  }

  // What he has issued of older days makes none due again, and says nothing of those behind them.
  for (const [dueFrom, end, next] of [
    [undefined, '2026-12-05', '2027-01-24'],
    ['2027-01-10', '2026-12-05', '2027-01-10'],
    ['2027-01-10', '2027-01-20', '2027-01-20'],
    ['2027-01-10', '2027-12-31', '2027-01-24'],
    ['2027-01-10', '', '2027-01-10'],
  ]) {
    keep({ ...known, dueFrom, pending: { ...pending, end } });
    assert.partialDeepStrictEqual(await app.api('htxDone'), { ok: true, dueFrom: next });
  }

  // A first one that found nothing counts, whatever comes after it.
  keep(known);
  for (const isBusy of [false, true]) {
    await app.busy('kbids', isBusy);
    const { ok } = await app.api('htxRun', { start: '2020-01-01', end: '2020-01-02' });
    assert.deepEqual([ok, Boolean(record().dueFrom)], [!isBusy, true]);
  }
});
