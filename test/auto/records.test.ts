import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { AutoItem } from '../../app/contract/page.ts';
import { itemUrl } from '../../app/src/auto/malls.ts';
import * as list from '../../app/src/auto/url-list.ts';
import { anEngine, LISTS } from './an-engine.ts';

const item = (no: string, more: Partial<AutoItem> = {}): AutoItem => ({
  no,
  url_i: 0,
  platform: 'musinsa',
  status: 'pass',
  at: '',
  ...more,
});

test('of the offers of a model the cheapest that can be had speaks for all', () => {
  const { engine, told } = anEngine();
  const { records } = engine;
  const dear = item('dear', { model_no: 'dd1391-100', price: 100_000 });
  const cheap = item('cheap', { model_no: 'DD1391-100', price: 120_000, buy: 90_000, buy_basis: 'benefit' });
  const other = item('other', { model_no: 'OTHER', price: 1000 });
  for (const one of [dear, cheap, other]) records.add(one);
  records.touch(dear);
  records.touch(cheap);
  const offers = () => engine.job.items.map(({ dup, offers }) => dup ?? offers?.map(({ no }) => no));
  assert.deepEqual(offers(), ['cheap', ['cheap', 'dear'], undefined]);
  cheap.stock = [{ size: '270', qty: 3, avail: true, add: 10_001 }];
  records.touch(cheap);
  assert.deepEqual(offers(), [['dear', 'cheap'], 'dear', undefined], 'what it has left is dearer');
  delete cheap.stock;
  records.touch(cheap);

  cheap.stock = [{ size: '270', qty: 0, avail: false }];
  told.length = 0;
  records.touch(cheap);
  assert.deepEqual(offers(), [['dear', 'cheap'], 'dear', undefined]);
  assert.ok(told.some(({ no }) => no === 'dear'));

  // A corrected model leaves its old group too.
  cheap.model_no = 'OTHER';
  records.touch(cheap);
  assert.deepEqual(offers(), [undefined, 'other', ['other', 'cheap']]);
  other.status = 'error';
  records.touch(other);
  assert.deepEqual(offers(), [undefined, undefined, undefined]);
});

test('a child’s shoe is no offer of the adult’s with the same number', () => {
  const { engine } = anEngine();
  const names = {
    a: '에어 조던 1',
    b: '에어 조던 1',
    c: '에어 조던 1 키즈',
    d: 'Air Jordan 1 (Kids)',
    e: '주니어 조던',
  };
  for (const [at, [no, name]] of Object.entries(names).entries()) {
    const one = item(no, { model_no: 'FD1437-100', price: 100_000 - at, card: { name } as AutoItem['card'] });
    engine.records.add(one);
    engine.records.touch(one);
  }
  const joined = engine.job.items.flatMap(({ offers }) =>
    offers ? [offers.map(({ no }) => no).join('')] : [],
  );
  assert.deepEqual(joined, ['ba', 'edc']);
});

test('a full job drops what is least wanted, but nothing that is in work', () => {
  const { engine, told } = anEngine();
  const { records, job } = engine;
  for (let no = 0; no < 1998; no++) records.add(item(String(no)));
  const rest = { queued: 'error', skipped: 'skip', failed: 'error', weak: 'fail1' } as const;
  for (const [no, status] of Object.entries(rest)) records.add(item(no, { status }));
  job.queue.push('queued');
  records.trim();
  assert.equal(job.items.length, 2000);
  assert.deepEqual(
    told.filter(one => 'gone' in one).map(({ no }) => no),
    ['failed', 'skipped'],
  );
});

test('only list pages of known malls are taken', () => {
  const cases: [typed: string, answer: string | RegExp][] = [
    [' www.musinsa.com/category/103 ', 'https://www.musinsa.com/category/103'],
    [LISTS.wconcept, LISTS.wconcept],
    ['https://www.musinsa.com/products/123', /상품 하나의 주소/],
    ['https://www.29cm.co.kr/catalog/99', /상품 하나의 주소/],
    ['https://www.lfmall.co.kr/app/product/ABC123', /상품 하나의 주소/],
    ['https://example.com/list', /무신사·29CM·.*만 읽을 수/],
    ['https://', /올바르지/],
    ['', /올바르지/],
  ];
  for (const [typed, expected] of cases) {
    const checked = list.checkUrl(typed);
    if (typeof expected === 'string') assert.deepEqual(checked, { ok: true, url: expected });
    else assert.match(checked.message ?? '', expected, typed);
  }
});

test('the list of pages can be changed while nothing runs', () => {
  const { engine } = anEngine();
  const { job, records } = engine;
  const urls = Array.from({ length: 30 }, (_, at) => `${LISTS.musinsa}?page=${at}`);
  assert.deepEqual(list.setUrls(engine, ['nothing', urls[0], ...urls]), { ok: true });
  assert.equal(job.urls.length, 27);
  assert.match(list.addUrl(engine, LISTS.cm29).message!, /최대 27개/);
  assert.match(list.addUrl(engine, ` ${urls[0]} `).message!, /최대 27개/);
  list.removeUrl(engine, 26);
  assert.match(list.addUrl(engine, ` ${urls[0]} `).message!, /이미 추가/);

  records.add(item('1', { url_i: 2 }));
  records.add(item('2', { url_i: 3 }));
  Object.assign(job, { resumable: true, cur: { u: 1 } });
  list.moveUrl(engine, 2, 1);
  assert.deepEqual([job.items.map(({ url_i }) => url_i), job.resumable], [[3, 2], true]);
  list.moveUrl(engine, 1, 1);
  assert.equal(job.resumable, false);
  list.removeUrl(engine, 1);
  assert.deepEqual(
    job.items.map(({ url_i }) => url_i),
    [2, 25],
    'the second is looked for on the page that is added next',
  );
  for (const [at, direction] of [
    [0, -1],
    [25, 1],
    [1.5, 1],
    [99, -1],
  ] as const) {
    assert.equal(list.moveUrl(engine, at, direction).ok, false);
  }
  list.setMemo(engine, 0, `<b>${'가'.repeat(80)}</b>`);
  assert.equal(job.urls[0]!.memo, `b${'가'.repeat(59)}`);
  assert.equal(list.setUrls(engine, null).ok, false);
  assert.equal(engine.job.urls.length, 0);

  engine.running = true;
  for (const refused of [
    list.addUrl(engine, LISTS.cm29),
    list.removeUrl(engine, 0),
    list.moveUrl(engine, 0, 1),
    list.setUrls(engine, urls),
    list.clearResults(engine),
    list.resetJob(engine),
  ]) {
    assert.match(refused.message!, /작업 중/);
  }
});

test('a product is found again at its mall', () => {
  const cases: [Parameters<typeof itemUrl>[0], string | null][] = [
    [{ no: '123' }, 'https://www.musinsa.com/products/123'],
    [{ no: 'x' }, null],
    [{ platform: 'cm29', no: 'c1234' }, 'https://www.29cm.co.kr/products/1234'],
    [{ platform: 'cm29', no: '1234' }, null],
    [
      { platform: 'wconcept', no: '9', href: 'https://evil.example/9' },
      'https://www.wconcept.co.kr/Product/9',
    ],
  ];
  for (const [given, url] of cases) assert.equal(itemUrl(given), url);
});
