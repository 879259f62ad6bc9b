/** Storage applications: tried until there is room, paid once, and unsure whenever nobody has said what became of them. */
import assert from 'node:assert/strict';
import { afterEach, test } from 'node:test';
import type {
  AccountMode,
  StorageItem,
  StorageRest,
  StorageRow,
  StorageTry,
} from '../../app/contract/page.ts';
import { PATHS } from '../../app/contract/server.ts';
import * as clock from '../../app/src/core/clock.ts';
import type { Judge } from '../../app/src/kream/storage/attempt.ts';
import { search, sizes } from '../../app/src/kream/storage/lookup.ts';
import { drop, isBusy, type RunOptions, run, stop } from '../../app/src/kream/storage/run.ts';
import { useBrowser } from '../../app/src/kream/work-window.ts';
import { kreamOffice } from '../../practice/server/kream.ts';
import { TOO_MANY } from '../../practice/sites/faces.ts';
import { sellerAt } from '../../practice/sites/kream/selling/seller.ts';
import type { Page } from '../../shell/types.ts';
import { until } from '../app.ts';
import { app } from '../links/browser.ts';
import { seller, signIn, site, world } from './at-kream.ts';

await signIn('kreampartner');
const centre = world.site('kreampartner');
const partner = sellerAt(centre);

afterEach(() => {
  for (const one of [site, centre]) {
    one.habits.clear();
    one.face = 'normal';
  }
  for (const one of [seller, partner]) {
    Object.assign(one, { roomFromTry: 1, hasCard: true });
    one.writes.length = 0;
    one.tries.clear();
  }
});

const { calls } = kreamOffice({ clock } as never);
const verdict = calls.own![`POST ${PATHS.storageVerdict}`] as (call: unknown) => ReturnType<Judge>;
const judge: Judge = async (stage, texts, status) => verdict({ body: { stage, texts, status } });

const GOODS = [
  ['12831', '250'],
  ['12831', '260'],
];
const rowOf = (at: number, more: Partial<StorageRow> = {}) => ({
  key: `k${at}`,
  pid: GOODS[at]![0]!,
  size: GOODS[at]![1]!,
  qty: 1,
  stage: 'first' as const,
  tries: 0,
  ...more,
});
const store = async (mode: AccountMode, rows: ReturnType<typeof rowOf>[], more: Partial<RunOptions> = {}) => {
  const progress: (StorageTry | StorageItem | StorageRest)[] = [];
  const result = await run(rows, {
    seller: mode,
    judge,
    policy: { gap_min: 0.001, gap_max: 0.001 },
    onProgress: step => progress.push(step),
    ...more,
  });
  assert.ok(result.ok, JSON.stringify(result));
  const last = progress.at(-1) as StorageItem;
  return { result, progress, last };
};

test('the search tells what can be stored, and its sizes', async () => {
  for (const mode of ['personal', 'partner'] as const) {
    const found = await search('DD1391-100', mode);
    assert.ok(found.ok, JSON.stringify(found));
    const [first] = found.items;
    assert.equal(first?.style, 'DD1391-100', mode);
    assert.match(first.name, /[가-힣]/);
    const about = await sizes(first.pid, mode);
    assert.ok(about.ok, JSON.stringify(about));
    assert.ok(about.sizes.includes('260'));
    assert.equal(about.deposit, mode === 'personal' ? 3000 : null);
    GOODS[0] = [first.pid, '250'];
    GOODS[1] = [first.pid, '260'];
  }
  assert.deepEqual(await search('없는 상품 이름', 'personal'), { ok: true, items: [] });
  site.face = 'captcha';
  const begun = clock.uptime();
  const refused = await search('DD1391-100', 'personal');
  assert.match(refused.ok ? '' : refused.message, /접속을 잠시 막았어요/);
  assert.ok(clock.uptime() - begun < 11_000, 'it waits for cards that won’t come');
});

for (const [mode, account] of [
  ['personal', seller],
  ['partner', partner],
] as const) {
  test(`${mode}: it is tried until there is room, and paid once`, async () => {
    account.roomFromTry = 2;
    const pressed: string[] = [];
    const row = rowOf(0, { qty: mode === 'personal' ? 3 : 21 });
    const { result, progress } = await store(mode, [row], { onPress: key => pressed.push(key) });
    assert.deepEqual([result.done, result.left, result.stopped], [1, 0, false]);
    assert.equal(result.items[0]!.tries, 2);
    assert.deepEqual(pressed, ['k0']);
    const [stored] = account.announced;
    assert.deepEqual([stored!.size, stored!.qty], ['250', row.qty]);
    assert.equal(account.writes.length, 1);
    assert.ok(progress.some(step => step.phase === 'item' && step.kind === 'passed'));
  });

  test(`${mode}: a dry run goes as far as the deposit`, async () => {
    const { result, last } = await store(mode, [rowOf(0)], { dry: true });
    assert.deepEqual([result.unsure, last.kind, account.writes.length], [1, 'unsure', 0], last.message);
  });

  for (const habit of ['broken-writes', 'overloaded-writes']) {
    test(`${mode}: paid, and no answer that tells (${habit}): nobody pays again`, async () => {
      (account === seller ? site : centre).habits.add(habit);
      const { result } = await store(mode, [rowOf(0), rowOf(1)], {
        onProgress: ({ phase }) => phase === 'rest' && stop(),
      });
      // Another one now would be as unsure.
      assert.deepEqual([result.unsure, result.left, account.writes.length], [1, 1, 1]);
    });
  }
}

test('what the centre says while the quantity is set is no answer to the application', async () => {
  centre.habits.add('chatty');
  const strict: Judge = async (...asked) =>
    asked[1].some(text => text.includes('초과')) ? { kind: 'stop', message: '제한' } : judge(...asked);
  const { result } = await store('partner', [rowOf(0, { qty: 2 })], { judge: strict });
  assert.deepEqual([result.done, result.stopReason], [1, '']);
});

test('a login that is renewed slowly is no refusal: the deposit is paid once', async () => {
  for (const habit of ['old-login', 'slow-renewal']) site.habits.add(habit);
  const before = seller.announced.length;
  const whole = store('personal', [rowOf(0)], { policy: {} });
  const isRenewing = () => world.requests.some(({ path }) => path === '/api/auth/renew');
  await until('the renewal', isRenewing);
  await clock.advance(4000);
  // Time enough for a program that would take it for a refusal.
  await new Promise(done => setTimeout(done, 1500));
  await clock.advance(1500);
  await until('the payment with the new login', () => seller.writes.length > 1);
  await clock.advance(12_000);
  const { result } = await whole;
  assert.deepEqual([result.done, seller.announced.length - before, seller.writes.length], [1, 1, 2]);
});

test('the completion screen counts though the server cannot be asked; a refusal of KREAM is tried again', async () => {
  site.habits.add('keeps-all');
  const silent: Judge = async () => {
    throw new Error('no server');
  };
  const odd: Judge = async () => ({ result: 'done' }) as never;
  // The completion screen is all that counts then.
  for (const judge of [silent, odd]) {
    assert.equal((await store('personal', [rowOf(0)], { judge })).result.done, 1);
  }

  site.habits.clear();
  site.habits.add('refusing');
  seller.writes.length = 0;
  const { result } = await store('personal', [rowOf(1)], {
    onProgress: step => step.phase === 'item' && step.kind === 'none' && stop(),
  });
  assert.deepEqual([result.left, result.unsure, result.stopped, seller.writes.length], [1, 0, true, 1]);
});

test('KREAM’s word that it was asked too often counts, though the server cannot be asked', async () => {
  const headers = { 'Access-Control-Allow-Origin': 'https://kream.co.kr' };
  const path = '/api/seller/inventory/stock_request/review';
  site.serve(`POST ${path}`, { status: 429, headers, body: {} });
  const kinds: string[] = [];
  await store('personal', [rowOf(0)], {
    judge: async () => Promise.reject(new Error('no server')),
    onProgress: step => {
      if (step.phase !== 'item') return;
      kinds.push(step.kind);
      stop();
    },
  });
  site.serve(`POST ${path}`, { times: 0 });
  assert.deepEqual(kinds, ['rate']);
});

test('what ends the whole run, and why', async () => {
  seller.hasCard = false;
  const noCard = await store('personal', [rowOf(0), rowOf(1)], {
    // The page has ten seconds to let the deposit be paid.
    onProgress: step => step.phase === 'item' && step.kind === 'passed' && clock.advance(10_000),
  });
  assert.deepEqual([noCard.result.fail, noCard.result.left], [1, 1]);
  assert.match(noCard.result.stopReason, /결제 카드/);

  site.face = 'signed-out';
  const out = await store('personal', [rowOf(0)]);
  assert.match(out.result.stopReason, /로그인이 풀렸어요/);
  site.face = 'captcha';
  const keptOut = await store('personal', [rowOf(0)]);
  assert.match(keptOut.result.stopReason, /접속을 잠시 막았어요/);
  site.face = 'normal';
  const shut = '보안 정책에 따라 차단된 접속입니다. 잠시 후 다시 시도해 주세요.';
  site.serve('/my/inventory', { body: `<!doctype html><meta charset="utf-8"><p>${shut}`, times: 1 });
  const alsoOut = await store('personal', [rowOf(0)], {
    onProgress: ({ phase }) => phase === 'rest' && stop(),
  });
  assert.match(alsoOut.result.stopReason, /접속을 잠시 막았어요/);
  assert.equal(seller.writes.length, 0);
});

test('a request that was one too many gives all of them a short rest, further ones longer rests and an end', async () => {
  seller.roomFromTry = 9;
  const steps: string[] = [];
  const times = (phase: string) => steps.filter(step => step === phase).length;
  const whole = store('personal', [rowOf(0), rowOf(1)], {
    judge: async () => ({ kind: 'rate', message: '', wait: 60 }),
    policy: { gap_min: 0.001, gap_max: 0.001, rate_stop: 2 },
    onProgress: ({ phase }) => steps.push(phase),
  });
  for (const [before, seconds] of [60, 600].entries()) {
    await until('the refusal', () => times('item') === before + 1);
    await clock.advance((seconds - 5) * 1000);
    assert.deepEqual([times('try'), times('rest')], [before + 1, before]);
    await clock.advance(6000);
  }
  const { items, stopReason } = (await whole).result;
  assert.deepEqual(
    items.map(({ tries }) => tries),
    [2, 1],
  );
  assert.match(stopReason, /3번 연달아/);
});

test('an error page behind the last press says nothing of the deposit: nobody pays again', async () => {
  let page: Page | undefined;
  useBrowser({
    openWindow: options => (page = app.openWindow(options)),
    partition: name => app.partition(name),
  });
  site.serve('/error', { status: 503, body: '<!doctype html>' });
  const leadAway = `addEventListener('click', event => {
    event.stopPropagation();
    location.assign('/error');
  }, { capture: true, once: true })`;
  const whole = store('personal', [rowOf(0)], { onPress: () => void page!.run(leadAway, { private: true }) });
  await until('the error page', () => world.requests.some(({ path }) => path === '/error'));
  await until('the end', () => clock.advance(1000).then(() => !isBusy()));
  useBrowser(app);
  const { result } = await whole;
  assert.deepEqual([result.unsure, result.left], [1, 0]);
});

for (const [what, busy, times] of [
  ['twice: it waits and goes on', { status: 503, body: '<!doctype html>' }, 2],
  ['three times in a row: it ends', TOO_MANY, 3],
] as const) {
  test(`a try that meets a KREAM with too much to do, ${what}`, async () => {
    const address = `/inventory/${GOODS[0]![0]}`;
    const first = world.requests.length;
    const asked = () => world.requests.slice(first).filter(({ path }) => path === address).length;
    site.serve(address, { ...busy, times });
    let rests = 0;
    const whole = store('personal', [rowOf(0)], {
      onProgress: ({ phase }) => {
        if (phase === 'rest') rests++;
      },
    });
    for (let time = 1; time <= times; time++) {
      await until('the page', () => asked() === time);
      await clock.advance(12_000);
      if (time === 3) break;
      await until('the rest', () => rests === time);
      await clock.advance(590_000);
      assert.equal(asked(), time);
      await clock.advance(11_000);
    }
    const { done, stopReason } = (await whole).result;
    if (times === 2) assert.deepEqual([done, stopReason], [1, '']);
    else assert.match(stopReason, /응답하지 않아요/);
  });
}

test('a policy that says nothing leaves the pause between two tries', async () => {
  seller.roomFromTry = 2;
  const steps: string[] = [];
  const nothing = { gap_min: null, gap_max: 0, error_wait: '1', rate_stop: null, max_hours: null };
  const whole = store('personal', [rowOf(0)], {
    policy: nothing as never,
    onProgress: step => steps.push(step.phase),
  });
  await until('the first refusal', () => steps.includes('item'));
  await clock.advance(8000);
  assert.deepEqual(steps, ['try', 'item']);
  await clock.advance(3000);
  await until('the payment', () => seller.writes.length && steps.length > 4);
  await clock.advance(11_000);
  assert.equal((await whole).result.done, 1);
});

test('a page that doesn’t show its sizes yet is tried again; a size that it lacks is not', async () => {
  const [pid] = GOODS[0]!;
  const row = '<p>250</p><input class="counter_quantity_input"><button>+</button>';
  site.serve(`/inventory/${pid}`, {
    body: `<!doctype html><meta charset="utf-8"><div class="inventory_size_item" hidden>${row}</div>`,
    times: 1,
  });
  const { result } = await store('personal', [rowOf(0), rowOf(1, { size: '999' })]);
  assert.deepEqual(
    result.items.map(({ final, tries }) => [final, tries]),
    [
      ['done', 2],
      ['fail', 1],
    ],
  );
});

test('a row that is taken off the list before its deposit is paid is not paid', async () => {
  const { result } = await store('personal', [rowOf(0)], {
    onProgress: step => step.phase === 'item' && step.kind === 'passed' && drop('k0'),
  });
  assert.deepEqual([result.items[0]!.final, seller.writes.length], ['dropped', 0]);
});

test('a stop after the press waits for the answer', async () => {
  site.habits.add('slow-writes');
  const whole = store('personal', [rowOf(0), rowOf(1)]);
  await until('the payment', () => seller.writes.length);
  stop();
  const { result } = await whole;
  assert.deepEqual([result.done, result.left, seller.writes.length, isBusy()], [1, 1, 1, false]);
});
