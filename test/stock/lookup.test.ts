/** The stock look-up at the malls of the practice world: what is read, what is remembered, and who is refused. */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { advance } from '../../app/src/core/clock.ts';
import * as cache from '../../app/src/core/local-cache.ts';
import { hearShell } from '../../app/src/core/requests.ts';
import * as client from '../../app/src/core/server-client.ts';
import { write } from '../../app/src/core/store.ts';
import { useBrowser } from '../../app/src/mall/page-access.ts';
import * as stock from '../../app/src/stock/index.ts';
import type { Listing } from '../../practice/listings.ts';
import { SITES } from '../../practice/sites/all.ts';
import { DEMO } from '../../practice/world.ts';
import { jw, win } from '../bridge.ts';
import { app, world } from '../links/browser.ts';

client.init({ base: world.serverUrl, version: '1.0.0' });
useBrowser(app);
hearShell(win);
stock.init();

type Mall = 'abcmart' | 'musinsa' | 'wconcept' | 'stussy';
const addressAt = (mall: Mall, fits: (listing: Listing) => boolean = ({ gone }) => !gone) =>
  SITES[mall].addressOf!(SITES[mall].listings!.find(fits)!);

const lookUp = async (url: string) => {
  const reply = await jw.stockCheck(url);
  assert.ok(reply.ok, reply.message);
  return reply;
};
const refused = async (url: string) => {
  const reply = await jw.stockCheck(url);
  assert.equal(reply.ok, false);
  return reply;
};

beforeEach(() => advance(3000));

test('nobody is told anything before the login', async () => {
  assert.match((await refused(addressAt('abcmart'))).message!, /로그인/);
  await client.login(DEMO.email, DEMO.password, false);
});

test('a product is read once, and comes to the top of the table when it is asked for again', async t => {
  const url = addressAt('abcmart');
  const startedAt = performance.now();
  const first = await lookUp(url);
  assert.equal(first.from, 'site');
  const { row } = first;
  assert.deepEqual([row.shop, row.model_no], ['ABC마트', 'DD1391-100']);
  assert.ok(row.title.includes('덩크 로우') && row.thumb.startsWith('https://'));
  assert.equal(row.sizes.find(({ size }) => size === '230')?.qty, 0);

  // However long the mall took.
  const clock = t.mock.method(performance, 'now', () => startedAt + 2000);
  const soon = await refused(url);
  clock.mock.restore();
  assert.match(soon.message!, /조회 사이 3초/);
  assert.equal(soon.again, true);

  await advance(3000);
  await lookUp(addressAt('musinsa'));
  await advance(3000);
  const again = await lookUp(url);
  assert.deepEqual([again.from, again.row.at], ['local', row.at]);
  assert.deepEqual(
    again.rows.map(({ shop }) => shop),
    ['ABC마트', '무신사'],
  );

  cache.clear('stock');
  const shared = await lookUp(url);
  assert.equal(shared.from, 'shared');
  assert.deepEqual([shared.row.sizes, shared.row.title], [row.sizes, row.title]);
  assert.equal((await jw.stockRemove(row.id))?.length, 1);
});

test('a second question does not disturb the first', async () => {
  const first = jw.stockCheck(addressAt('stussy'));
  const second = await refused(addressAt('musinsa'));
  assert.match(second.message!, /조회 중이에요/);
  assert.equal(second.again, true);
  assert.equal((await first).ok, true);
});

test('what can’t be told is refused with its reason, and the table stays as it is', async () => {
  const before = await jw.stockRows();
  const CASES: [string, RegExp][] = [
    ['abc', /상품 주소/],
    ['ftp://www.musinsa.com/products/1', /http나 https/],
    ['https://www.musinsa.com/', /상품 상세 주소가 아니에요/],
    [addressAt('wconcept', ({ gone }) => gone), /판매가 끝난/],
  ];
  for (const [url, reason] of CASES) {
    const reply = await refused(url);
    assert.match(reply.message!, reason);
    assert.equal(reply.again, false);
  }
  await advance(3000);
  world.site('wconcept').face = 'blocked';
  const blocked = await refused(addressAt('wconcept'));
  world.site('wconcept').face = 'normal';
  assert.match(blocked.message!, /접근을 제한했어요/);
  assert.equal(blocked.again, false);
  assert.deepEqual(await jw.stockRows(), before);
});

test('the table keeps a hundred products', async () => {
  const { row } = await lookUp(addressAt('abcmart'));
  write(
    'stock-table.json',
    Array.from({ length: 100 }, (_, no) => ({ ...row, id: `ssg:${no}` })),
  );
  const reply = await lookUp(addressAt('abcmart'));
  assert.deepEqual([reply.rows.length, reply.dropped], [100, 1]);
  assert.deepEqual(await jw.stockClear(), []);
});
