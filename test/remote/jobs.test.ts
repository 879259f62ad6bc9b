/** What the phone sends is outside input, and some of it comes at a bad moment. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { setTimeout as sleep } from 'node:timers/promises';
import type { AutoItem, AutoPublicState, StockAnswer } from '../../app/contract/page.ts';
import { PATHS, type SizeVerdict, type VerdictSize } from '../../app/contract/server.ts';
import { advance } from '../../app/src/core/clock.ts';
import { handle } from '../../app/src/core/requests.ts';
import * as client from '../../app/src/core/server-client.ts';
import { features } from '../../app/src/features.ts';
import { startRun } from '../../app/src/kream/phone-acts.ts';
import { autoBoard } from '../../app/src/remote/auto-board.ts';
import { runJob } from '../../app/src/remote/jobs.ts';
import { kreamTools } from '../../app/src/remote/kream-tools.ts';
import * as link from '../../app/src/remote/link.ts';
import { mallOf } from '../../app/src/remote/malls.ts';
import { DEMO } from '../../practice/world.ts';
import { until } from '../app.ts';
import { asked, world } from '../at-practice.ts';

const PRODUCT = 'https://www.musinsa.com/products/4100371';
const TOO_OLD = '이 앱 버전이 지원하지 않는 작업입니다. 앱을 최신 버전으로 업데이트해 주십시오.';
const task = { progress: () => {}, isAsker: () => true };
/**
 * Boils an answer down to 'ok' or its message, so that a table of cases can hold plain strings.
 */
const say = async (kind: string, params: unknown) => {
  const answer = await runJob(kind, params, task);
  return answer.ok ? 'ok' : answer.message;
};

test('a mall is known by any of its ids', () => {
  const CASES = [
    ['29cm', 'https://www.29cm.co.kr/'],
    ['cm29', 'https://www.29cm.co.kr/'],
    ['grandstage', 'https://grandstage.a-rt.com/'],
    ['kream', undefined],
    [7, undefined],
  ];
  // The number is there because ids come from outside and need not be strings: it has to give
  // undefined, not throw.
  for (const [id, home] of CASES) assert.equal(mallOf(id)?.url, home, String(id));
});

test('a list is read at a mall by any of its ids', async () => {
  // The last id is just the beginning of a real one, so ids must match as a whole.
  const CASES = [
    // Nobody opens windows here: it has got as far as that.
    ['29cm', '29CM: 목록을 읽지 못했어요.'],
    ['cm29', '29CM: 목록을 읽지 못했어요.'],
    ['grandstage', 'ABC-GRAND: 목록을 읽지 못했어요.'],
    ['29', '찾을 수 없는 소싱 플랫폼이에요.'],
  ];
  for (const [mall, message] of CASES) assert.equal(await say('browse', { mall, q: '덩크' }), message, mall);
});

test('what is no sound wish is refused before anything begins', async () => {
  const ADDRESS = '상품 주소(https://…)를 확인해 주십시오.';
  const LIST = '소싱 플랫폼과 검색어(2글자 이상)를 확인해 주십시오.';
  const REMOVE = '지울 목록을 다시 골라 주십시오.';
  // 'toString' and 'constructor' are names that plain objects inherit, so looking them up
  // carelessly would find a function. ' 덩 ' is long enough until it is trimmed to one letter. The
  // places to remove are too high, negative, broken, or a string instead of a number.
  const CASES: [kind: string, params: unknown, message: string][] = [
    ['toString', {}, TOO_OLD],
    ['single', null, ADDRESS],
    ['single', { url: 'http://www.musinsa.com/products/1' }, ADDRESS],
    ['stock', { url: 'https://a b.kr/1' }, ADDRESS],
    ['finder', { q: ' 덩 ' }, '검색어를 2~60글자로 넣어 주십시오.'],
    ['browse', { mall: 'musinsa', q: '덩' }, LIST],
    ['browse', { mall: '../x', q: '덩크' }, LIST],
    ['auto', { act: 'constructor' }, TOO_OLD],
    ['auto', { act: 'add', url: 'javascript:alert(1)' }, '추가할 목록을 다시 골라 주십시오.'],
    ...[100, -1, 2.5, '1'].map((i): [string, object, string] => ['auto', { act: 'remove', i }, REMOVE]),
    ['settings', { act: 'save', data: 'x' }, '설정 값이 올바르지 않습니다.'],
    ['warm', { models: ['dd1391-100', 7] }, '미리 조회할 모델번호가 없습니다.'],
    ['kream', { area: 'bids', act: 'state' }, TOO_OLD],
  ];
  for (const [kind, params, message] of CASES) {
    assert.equal(await say(kind, params), message, `${kind} ${JSON.stringify(params)}`);
  }
});

test('a KREAM tool gets only what its act needs, and is told how often the user has agreed', async () => {
  const heard: object[] = [];
  // Puts a recorder in the tools' place, so the test sees exactly what gets through the checks.
  kreamTools.run = async request => {
    heard.push(request);
    return { ok: true, result: {} };
  };
  const pid = '123';
  // A string in `taken` is the refusal expected; an object is what the tool must receive besides
  // area and act. Unknown fields like `evil` are dropped, and the string 'true' is no consent. For
  // `on`, 'yes' turns into false. The name loses its spare blanks, the picture address with a
  // quote in it is emptied, and of the two picks the one with a quantity of 100 falls away.
  const CASES: [area: string, act: string, params: object, taken: object | string][] = [
    ['asks', 'start', { confirm: true, expect: 3, evil: 1 }, { confirm: true, expect: 3 }],
    ['asks', 'start', { confirm: 'true', expect: 3 }, '등록할 입찰 수를 다시 확인해 주십시오.'],
    ['bids', 'delete', { confirm: true, expect: 0 }, '삭제할 입찰 수를 다시 확인해 주십시오.'],
    ['bids', 'pause', { on: 'yes' }, { on: false }],
    ['storage', 'sizes', { pid: '12;' }, '상품 번호가 올바르지 않습니다.'],
    [
      'storage',
      'add',
      {
        pid,
        name: ' 덩크  로우 ',
        thumb: 'https://a.kr/"x',
        picks: [
          { size: '270', qty: 100 },
          { size: '275', qty: 2 },
        ],
      },
      { pid, name: '덩크 로우', thumb: '', picks: [{ size: '275', qty: 2 }] },
    ],
    ['sales', '__proto__', {}, TOO_OLD],
  ];
  for (const [area, act, params, taken] of CASES) {
    const said = await say('kream', { area, act, ...params });
    // Taking the request out again leaves `heard` empty for the next case.
    if (typeof taken === 'string') assert.equal(said, taken);
    else assert.deepEqual([said, heard.pop()], ['ok', { area, act, ...taken }]);
  }
  // Every other row has an empty model, which leaves 200 of 400. The tool gets 150 of them.
  // Cutting to 150 first and dropping the empty ones afterwards would leave 75.
  const rows = Array.from({ length: 400 }, (_, at) => ({
    model: at % 2 ? 'A1' : '',
    size: '270',
    price: '1',
  }));
  assert.equal(await say('kream', { area: 'asks', act: 'load', rows }), 'ok');
  assert.equal((heard.pop() as { rows: [] }).rows.length, 150);
  // The tools are shared by the whole process, so the recorder is taken out again.
  kreamTools.run = null;
});

test('a busy look-up is asked again for a while, any other refusal ends the job', async () => {
  const answers: StockAnswer[] = [];
  handle('stockCheck', () => answers.shift()!);
  // Both messages begin with the same words, so it must be the `again` mark that decides, not the
  // text.
  const busy = { ok: false, message: '조회 중', again: true } as const;
  const failed = { ok: false, message: '조회 중이던 상품이 사라졌어요.' } as const;
  // In the second case a busy answer is left over, which shows that a plain refusal isn't asked
  // again. In the third the job gives up and passes on the last busy message.
  const CASES: [given: StockAnswer[], message: string][] = [
    [[busy, busy, failed], failed.message],
    [[failed, busy], failed.message],
    [Array(7).fill(busy), busy.message],
  ];
  for (const [given, message] of CASES) {
    // Refills the same array, because the handler above holds on to it.
    answers.splice(0, answers.length, ...given);
    const said = say('stock', { url: PRODUCT });
    // Six waits of 3.5 seconds, 21 in all, make room for the first question and six more, as many
    // as the seven busy answers. The job isn't awaited before this, or nothing would move the
    // clock it waits for.
    await advance(6 * 3500);
    assert.equal(await said, message);
  }
});

// ---- the board ------------------------------------------------------------------------------------------

const size = (given: Partial<VerdictSize>): VerdictSize => ({
  net_margin: 10_000,
  profitable: true,
  matched_mm: null,
  stock_qty: null,
  in_stock: true,
  ...given,
});
const verdict = (given: Partial<SizeVerdict>): SizeVerdict => ({
  pass: true,
  notify: true,
  sizes: [],
  ...given,
});
const found = (no: number, given: Partial<AutoItem>): AutoItem => ({
  no: String(no),
  url_i: 0,
  at: '',
  status: 'pass',
  platform: 'musinsa',
  ...given,
});

test('the board shows what pays and can be bought, and says why the rest does not', async () => {
  // The first size is the best to be had. 275 would bring 90,000 but is sold out, 280 makes a
  // loss, and for 285 nobody knows the stock.
  const sizes = [
    size({ label: 'KR 270 (EU 42)', sell: 150_000, stock_qty: 999 }),
    size({ label: '275', net_margin: 90_000, in_stock: false }),
    size({ label: '280', net_margin: -5, profitable: false }),
    size({ label: '285', net_margin: 5000, in_stock: null }),
  ];
  // The first has sizes at one market and none worth a notice at the other, the second couldn't
  // have its stock read, the third has no verdicts by size yet, and the fourth has failed. The 200
  // after them bring margins from 0 to 199 under the numbers 10 to 209.
  const items = [
    found(1, { stage2: { poizon: verdict({ sizes }), kream: verdict({ notify: false }) } }),
    found(2, { stage2: { kream: verdict({ notify: false, stock_unread: true }) } }),
    found(3, { status: 'pass1' }),
    found(4, { status: 'fail1' }),
    ...Array.from({ length: 200 }, (_, at) =>
      found(at + 10, { stage2: { kream: verdict({ sizes: [size({ size: '270', net_margin: at })] }) } }),
    ),
  ];
  handle('autoGet', () => ({ urls: [], url_pf: [], running: true }) as unknown as AutoPublicState);
  handle('autoItems', () => items);
  const full = await autoBoard();
  // Items go by their best margin and stop at 80: the first one leads with 10,000, and 199
  // follows. Rows stop at 120 and begin with the latest find, at 199 + 10 = 209.
  assert.deepEqual(
    [full.items.length, full.items[1]!.best, full.rows.length, full.rows[0]!.no],
    [80, 199, 120, '209'],
  );

  handle('autoItems', () => items.slice(0, 4));
  const board = await autoBoard();
  const told = board.items.map(({ no, best, kream, poizon }) => [no, best, kream.why, poizon.why]);
  // The failed one is gone, and those without a known margin come after the one that has it.
  assert.deepEqual(told, [
    ['1', 10_000, '수익 사이즈 품절', ''],
    ['2', null, '재고 확인 못 함', '확인 전'],
    ['3', null, '사이즈별 수익 확인 전', '사이즈별 수익 확인 전'],
  ]);
  // Rows run from the latest find back to the first, whatever they pay.
  assert.deepEqual(
    board.rows.map(({ no, best }) => [no, best]),
    [
      ['3', null],
      ['2', null],
      ['1', 10_000],
    ],
  );
  // The label 'KR 270 (EU 42)' is cut to its size, and a missing price becomes null. An unknown
  // stock keeps its size on the board with a hint, while the sold-out size and the one at a loss
  // are left out.
  assert.deepEqual(board.items[0]!.poizon.sizes, [
    { size: '270', sell: 150_000, net: 10_000, fast: false, stock: '재고 999개 이상' },
    { size: '285', sell: null, net: 5000, fast: false, stock: '재고 확인 필요' },
  ]);
});

// ---- the road to the phone ------------------------------------------------------------------------------

test('jobs are done one after the other, and what another account asked for is not answered', async () => {
  const phone = world.server.phone(DEMO.email)!;
  // Echoes the address, so that each answer shows which job it belongs to.
  handle('stockCheck', async url => ({ ok: false, message: url ?? '' }));
  link.start({ openWindow: () => assert.fail('nobody browses') });
  const both = [phone.ask('stock', { url: PRODUCT }), phone.ask('stock', { url: `${PRODUCT}1` })];
  await advance(8000);
  assert.deepEqual(await Promise.all(both), [
    { ok: false, message: PRODUCT },
    { ok: false, message: `${PRODUCT}1` },
  ]);

  // Its answer got lost, and the server hands it out again.
  let done = 0;
  // The message counts the runs: doing the job a second time would give '2' and be seen in the
  // answer.
  handle('stockCheck', async () => ({ ok: false, message: `${++done}` }));
  const job = { id: 987_654, kind: 'stock', params: { url: PRODUCT } };
  world.server.serve(`POST ${PATHS.phonePoll}`, { body: { job }, times: 2 });
  // Drops the calls noted so far, so that those below are of this job.
  asked();
  const results = () => asked().filter(([call]) => call.includes(`${job.id}/result`));
  const told: unknown[] = [];
  await until('both answers', async () => {
    await advance(1000);
    told.push(...results().map(([, body]) => body));
    return told.length === 2;
  });
  // The second time the kept answer is sent again, without another look-up.
  assert.equal(done, 1);
  assert.deepEqual(told[0], told[1]);

  // The session ends in the middle of the job, so its result would go out when its asker is no
  // longer logged in.
  handle('stockCheck', async () => {
    await client.logout();
    return { ok: false, message: '' };
  });
  asked();
  // Not awaited, since no answer is expected to come.
  void phone.ask('stock', { url: PRODUCT });
  await until('the end of the session', () => !client.publicState().loggedIn);
  // Leaves a minute in which a late result would show up among the calls.
  await advance(60_000);
  const seen = asked().map(([call]) => call);
  assert.ok(!seen.some(call => call!.includes('/result')), seen.join());
});

test('a job that the server hands out again and again, taking no answer, causes no rush', async () => {
  // The test before ended the session.
  await client.login(DEMO.email, DEMO.password, false);
  const job = { id: 987_655, kind: 'stock', params: { url: PRODUCT } };
  handle('stockCheck', async () => ({ ok: false, message: '' }));
  world.server.serve(`POST ${PATHS.phonePoll}`, { body: { job } });
  world.server.serve(`${PATHS.phoneJob}${job.id}/result`, { status: 404 });
  asked();
  // Goes in steps of a second with a short real pause in each, so that requests can come back in
  // between. One jump of a minute would give them no time for it.
  for (let second = 0; second < 60; second++) {
    await advance(1000);
    await sleep(5);
  }
  const count = asked().length;
  // Takes the standing answer away, or the next test would be handed this job too.
  world.server.serve(`POST ${PATHS.phonePoll}`, { times: 0 });
  // The lower bound proves that polling went on at all, the upper one that the refused answers
  // slow it down.
  assert.ok(count > 0 && count < 10, `${count} requests in a minute`);
});

test('what a phone has asked for does not begin once its user is gone', async t => {
  await client.login(DEMO.email, DEMO.password, false);
  const { yieldToUser } = features;
  t.after(() => {
    features.yieldToUser = yieldToUser;
  });
  // The user logs out in the very moment between the wish and its start, so a check made before
  // yielding would come too early.
  features.yieldToUser = () => client.logout();
  const answer = await startRun(async () => assert.fail('it has begun'), 'not begun');
  assert.deepEqual(answer, { ok: false, message: 'not begun' });
});
