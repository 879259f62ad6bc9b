import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { setTimeout as sleep } from 'node:timers/promises';
import type { MatchSale } from '../../app/contract/ledger.ts';
import type { REQUESTS } from '../../app/contract/page.ts';
import { userIs } from '../../app/src/core/account-change.ts';
import { advance } from '../../app/src/core/clock.ts';
import * as ledger from '../../app/src/erp/ledger.ts';
import { match } from '../../app/src/erp/match-requests.ts';
import * as matching from '../../app/src/erp/matching.ts';
import { fillErpThumbs, picturesOf } from '../../app/src/erp/pictures.ts';
import * as tax from '../../app/src/erp/tax.ts';
import { ask, asked, jw, world } from '../at-practice.ts';

let searches = 0;
ledger.init({ fillErpThumbs: () => searches++ });
tax.init();
beforeEach(() => {
  searches = 0;
  asked();
});

const row = { model: 'DD1391-100', buy_date: '2026-03-05', total_price: 240_000, qty: 2 };
const rows = (count: number) => Array.from({ length: count }, () => row);
const answer = { model: 'M'.repeat(70), a: '270', b: '270(US 9)', ok: true };

const SENT: [keyof typeof REQUESTS, given: unknown[], request: string, body?: unknown][] = [
  ['erpItems', [], 'GET /v1/erp/items'],
  [
    'erpItems',
    [{ status: 'lost', q: '   ', start: '2026-3-01', by: 'buy', group: 'x', platform: 'ebay' }],
    'GET /v1/erp/items',
  ],
  [
    'erpItems',
    [{ platform: 'kream', by: 'sell', q: ' DD1391 & 100 ', end: '2026-03-31', status: 'sold' }],
    'GET /v1/erp/items?status=sold&q=DD1391+%26+100&end=2026-03-31&by=sell&platform=kream',
  ],
  ['erpAdd', [rows(500), 'xlsx'], 'POST /v1/erp/items', { source: 'manual', rows: rows(500) }],
  [
    'erpUpdate',
    [[0, -3, 2.5, 7], { memo: null, cost: 1, constructor: 'x' }],
    'POST /v1/erp/items/update',
    { ids: [7], set: { memo: null } },
  ],
  ['erpDelete', [[0, 7, 8]], 'POST /v1/erp/items/delete', { ids: [7, 8] }],
  [
    'erpSizeAlias',
    [[answer, { ...answer, ok: 'true' }, null]],
    'POST /v1/erp/size-alias',
    { answers: [{ ...answer, model: 'M'.repeat(60) }] },
  ],
  ['erpTaxSet', ['simple', '100'], 'PUT /v1/erp/settings', { tax_type: 'simple', simple_rate: '100' }],
  ['erpTaxSet', ['general', '15'], 'PUT /v1/erp/settings', { tax_type: 'general', simple_rate: '15' }],
];

test('the server gets what is sound of a request', async () => {
  for (const [member, given, request, body = null] of SENT) {
    const { ok } = await ask(member, ...given);
    assert.deepEqual(
      [ok, ...asked()],
      [true, [request, body]],
      `${member} ${JSON.stringify(given).slice(0, 90)}`,
    );
  }
});

const REFUSED: [keyof typeof REQUESTS, ...given: unknown[]][] = [
  ['erpAdd', rows(501)],
  ['erpAdd', []],
  ['erpAdd', [row, 'row']],
  ['erpUpdate', [0, -3, 2.5], { memo: 'x' }],
  ['erpUpdate', [7], { cost: 1 }],
  ['erpDelete', [0]],
  ['erpDelete', 7],
  ['erpSizeAlias', 'x'],
  ['erpSizeAlias', [{ ...answer, a: 270 }]],
  ['erpTaxSet', 'simple', '100.01'],
  ['erpTaxSet', 'simple', '7.125'],
  ['erpTaxSet', 'simple', ''],
  ['erpTaxSet', 'none', '15'],
];

test('what is unsound never reaches the server, and the user hears why', async () => {
  for (const [member, ...given] of REFUSED) {
    const { ok, message } = await ask(member, ...given);
    assert.deepEqual([ok, typeof message, asked()], [false, 'string', []], member);
  }
});

test('new lines without a picture start the search for one', async () => {
  const sold = { ...row, order_no: 'A-1' };
  assert.equal((await jw.erpAdd([sold])).added, 2);
  assert.equal(searches, 1);
  assert.equal((await jw.erpAdd([sold])).skipped, 1);
  assert.equal(searches, 1);
});

test('of what was sold or is offered each model gives its first sound picture', () => {
  const seen = (model: string, thumb: string) => ({ model, thumb });
  const many = Array.from({ length: 450 }, (_, at) => seen(`B-${at}`, 'https://a.kr/b.png'));
  const sent = picturesOf([
    seen(' A-1 ', 'http://a.kr/1.png'),
    seen('A-1', 'https://a.kr/2.png'),
    seen('A-1', 'https://a.kr/3.png'),
    seen('', 'https://a.kr/4.png'),
    ...many,
  ]);
  assert.deepEqual([sent[0], sent[1]!.model, sent.length], [seen('A-1', 'https://a.kr/2.png'), 'B-0', 300]);
});

test('a search for a picture that fails is repeated, after those for other models', async () => {
  const models = Array.from({ length: 40 }, (_, at) => `NO-${at}`);
  world.server.serve('/v1/erp/thumbs', { body: { ok: true, filled: 0, need: models }, times: 2 });
  const tried: string[] = [];
  jw.onErpMatch(progress => {
    if (progress.phase === 'thumbs' && !progress.done) tried.push(progress.model);
  });
  // No market is open here.
  for (let run = 0; run < 2; run++) {
    let isOver = false;
    void fillErpThumbs(() => []).then(() => (isOver = true));
    // KREAM is left in peace between two searches.
    while (!isOver) await sleep(5).then(() => advance(1000));
  }
  assert.deepEqual(tried, [...models, ...models.slice(0, 20)]);
});

test('whoever logs in during a long matching gets none of its sales', async () => {
  userIs('one');
  const sales = Array.from({ length: 5001 }, (): Partial<MatchSale> => ({ sale_at: '2026-03-05' }));
  const whole = match(true, sales as MatchSale[], []);
  userIs('two');
  assert.equal((await whole).ok, false);
  assert.equal(asked().length, 1);
});

test('an answer that tells nothing of the sales does not pass for books in order', async () => {
  for (const [body, isRead] of [
    [{}, false],
    [{ result: [] }, false],
    [{ sold: 0 }, true],
  ] as const) {
    world.server.serve('/v1/erp/match', { body, times: 1 });
    assert.equal((await match(false, [], [])).ok, isRead, JSON.stringify(body));
  }
});

test('purchases without an answer may be in the ledger: the user hears where to look', async () => {
  for (const answer of [{ status: 504 }, { body: { result: 'ok' } }]) {
    world.server.serve('POST /v1/erp/items', { ...answer, times: 1 });
    const { ok, message } = await jw.erpAdd([row]);
    assert.deepEqual([ok, message?.includes('[재고] 탭에서 먼저 확인')], [false, true]);
  }
});

test("the server's own refusal is passed on", async () => {
  world.server.serve('/v1/erp/items/delete', { body: { ok: false, message: '닫힌 달이에요.' }, times: 1 });
  assert.deepEqual(await jw.erpDelete([7]), { ok: false, message: '닫힌 달이에요.' });
  const body = { error: { code: 'X', message: '장부를 열 수 없어요.' } };
  world.server.serve('/v1/erp/items', { status: 403, body, times: 1 });
  assert.deepEqual(await jw.erpItems(), { ok: false, message: '장부를 열 수 없어요.' });
});

test('whoever sells at one market is told nothing of accounts that he never had', async () => {
  const linked = new Set<string>();
  matching.init({
    sales: () => [],
    salesAt: () => ({ normal: 0, storage: 0 }),
    renewSales: async () => 'KREAM',
    partnerSales: () => [],
    partnerGap: () => '',
    renewPartnerSales: async () => ({ ok: false }),
    listings: () => [],
    renewPartnerListings: async () => ({ ok: false }),
    isLinked: () => false,
    wasLinked: site => linked.has(site),
    fillErpThumbs: () => {},
  });
  // Here, POIZON can't be read, either.
  for (const [site, kream, poizon] of [
    ['poizon', /^$/, /POIZON/],
    ['kream', /^KREAM$/, /^$/],
    ['kreampartner', /^KREAM 판매자센터/, /^$/],
    ['poizonp', /^$/, /^POIZON 입점: .*로그인이 풀려/],
    ['', /^KREAM · KREAM 판매자센터/, /POIZON/],
  ] as const) {
    linked.clear();
    if (site) linked.add(site);
    const { kreamErr, poizonErr, isWhole } = await ask('erpMatch', false);
    assert.match(kreamErr, kream, site);
    assert.match(poizonErr, poizon, site);
    assert.equal(isWhole, false);
  }
});
