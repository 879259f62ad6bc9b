/** A person who plays for several days: what he has done is there again, and time has gone on. */
import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { keptWorld, worldFile } from '../../practice/kept-world.js';
import { lastingIn } from '../../practice/lasting.ts';
import { listingsAt } from '../../practice/listings.ts';
import { ordersAt } from '../../practice/purchases.ts';
import { sellerAt } from '../../practice/sites/kream/selling/seller.ts';
import { salesAt } from '../../practice/sites/poizon/seller.ts';
import { DEMO, type PracticeWorld, startPractice } from '../../practice/world.ts';
import { type RunningApp, startApp, until } from '../app.ts';
import { hasten, keepPace, LEFT_ALONE } from '../bench/pace.ts';
import { logInByHand } from '../site-login.ts';

const DAY = 86_400_000;
const folder = mkdtempSync(join(tmpdir(), 'pelvane-practice-'));
const practice = await startPractice();
let app: RunningApp;
after(async () => {
  await practice.close();
  await app?.quit();
  rmSync(folder, { recursive: true, maxRetries: 5 });
});

// ---- the world ------------------------------------------------------------------------------------------

const born = Date.now();
const open = async (now: number) => {
  const lasting = lastingIn(folder);
  const world = await startPractice({ lasting, clock: { now: () => now, sleep: async () => {} } });
  return { ...world, save: lasting.save };
};

/** What has happened some day, as a person sees it: its number, when it began and when it was over. */
const eventsOf = ({ site }: PracticeWorld, now: number): Record<string, [string, number, number][]> => {
  const atPoizon = salesAt(now, false, site('poizon').born);
  const seoul = (time: string) => Date.parse(`${time} GMT+9`);
  return {
    purchases: ordersAt(site('musinsa'), { id: 'musinsa', listings: listingsAt('musinsa') }).map(
      ({ n, at }) => [`${n}`, at, at],
    ),
    'sales at KREAM': sellerAt(site('kream')).sales.map(({ id, sold, settled }) => [
      id,
      sold,
      settled ?? sold,
    ]),
    'sales at POIZON': atPoizon.map(({ orderNo, timeInfoResp: { createTime, successTime } }) => [
      orderNo,
      seoul(createTime),
      seoul(successTime ?? createTime),
    ]),
  };
};

test('while he is away he buys and sells: nothing is there twice, changes its date or lies in the future', async () => {
  let before: ReturnType<typeof eventsOf> = {};
  for (const days of [0, 4, 40]) {
    const now = born + days * DAY;
    const world = await open(now);
    const events = eventsOf(world, now);
    for (const [what, all] of Object.entries(events)) {
      const old = before[what] ?? [];
      const begun = new Map(all.map(([no, at]) => [no, at]));
      const isRight =
        begun.size === all.length &&
        all.length > old.length &&
        all.every(([, at, over]) => at <= over && over <= now) &&
        old.every(([no, at]) => begun.get(no) === at);
      assert.ok(isRight, `${what} after ${days} days: ${all}`);
    }
    const { asks, sales } = sellerAt(world.site('kream'));
    assert.ok(asks.length > 0 && asks.every(({ placed, days }) => placed + days * DAY > now));
    assert.ok(sales.every(({ sold, settled }) => settled || now - sold < 6 * DAY));
    before = events;
    world.save();
    await world.close();
  }
});

test('what is not whole, or was left by others, is not read', () => {
  const whole = readFileSync(worldFile(folder));
  assert.ok(keptWorld(folder));
  for (const spoilt of [
    whole.subarray(0, -1),
    whole.with(40, whole[40]! ^ 1),
    whole.with(0, whole[0]! ^ 1),
    Buffer.alloc(0),
  ]) {
    writeFileSync(worldFile(folder), spoilt);
    assert.equal(keptWorld(folder), null);
  }
});

// ---- the program ----------------------------------------------------------------------------------------

const PRICE = 900_000;

/** All that a start after so many days is told by its surroundings: where it finds the folders of programs, and the time. */
const surroundings = (days: number) => {
  const time = `const Real = Date; const now = () => Real.now() + ${days * DAY};
globalThis.Date = class Date extends Real {
  constructor(...given) { super(...(given.length ? given : [now()])); }
  static now() { return now(); }
};`;
  const NODE_OPTIONS = `--import data:text/javascript,${encodeURIComponent(time)}`;
  return { JW_PRACTICE: '', JW_DEV_USERDATA: '', APPDATA: folder, XDG_CONFIG_HOME: folder, NODE_OPTIONS };
};

const start = async (days: number) => {
  app = await startApp({ practice, home: folder, env: surroundings(days) });
  assert.ok((await app.api('login', DEMO.email, DEMO.password)).ok);
};

/** The program's pauses are short while he waits. */
const soon = async <T>(answer: Promise<T>): Promise<T> => {
  let isOver = false;
  const over = answer.finally(() => {
    isOver = true;
  });
  while (!isOver) await hasten(app, 500, LEFT_ALONE);
  return over;
};

const collect = async () => {
  const answer = await soon(app.api('erpOrders', 'shoemarker', false));
  return answer.ok ? answer.rows : [];
};
const books = async () => {
  const answer = await app.api('erpItems', {});
  assert.ok(answer.ok);
  return answer.items.map(({ id, order_no }) => [id, order_no]);
};

const place = async (model: string) => {
  const found = await soon(app.api('kregLookup', model, 'personal'));
  assert.ok(found.ok, JSON.stringify(found));
  const { key } = found.rows[1]!;
  await app.api('kregPlace', [{ key, price: PRICE }], 30);
  await until(`the ask for ${model}`, async () => {
    await hasten(app, 500, LEFT_ALONE);
    return (await app.api('kregRows')).some(row => row.key === key && row.state === 'done');
  });
};
/** The numbers of his own asks, the latest first. */
const asks = async () => {
  const list = await soon(app.api('kbidsLoad'));
  assert.ok(list.ok, JSON.stringify(list));
  return list.rows.filter(({ price }) => price === PRICE).map(({ id }) => id);
};

test('books and asks outlive a program that is killed; a damaged world begins anew with all that the program knows', async () => {
  await start(0);
  const first = await books();
  for (const id of ['shoemarker', 'kream']) await logInByHand(app, id);
  await keepPace(app);
  await place('DD1391-100');
  const [ask] = await asks();
  const all = (await collect()).map(({ option_no }) => ({ option_no }));
  assert.ok((await app.api('erpOrdersSave', 'shoemarker', all)).ok);
  const known = await books();
  assert.ok(known.length > first.length);
  await app.kill();

  await start(4);
  await keepPace(app);
  assert.deepEqual(await books(), known);
  const today = new Date().toLocaleDateString('sv-SE');
  const later = await collect();
  assert.ok(later.length > 0 && later.every(({ buy_date }) => buy_date >= today), JSON.stringify(later));
  assert.deepEqual(await asks(), [ask]);
  await place('CW2288-111');
  assert.notEqual((await asks())[0], ask);

  const own = join(folder, 'Pelvane Practice');
  const memory = join(own, 'of the old world');
  for (const file of [memory, worldFile(own)]) writeFileSync(file, '');
  const second = spawn(process.execPath, ['start.js', '--headless'], {
    env: { ...process.env, ...surroundings(4) },
    timeout: 30_000,
  });
  assert.deepEqual(await once(second, 'exit'), [0, null]);
  assert.ok(existsSync(memory));
  await app.kill();

  await start(4);
  assert.ok(!existsSync(memory));
  assert.equal((await books()).length, first.length);
});
