import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { type MarketGood, NOT_SOLD, SPECIAL } from '../../practice/catalogue.ts';
import { enterPractice } from '../../practice/network.ts';
import { startPractice } from '../../practice/world.ts';

const HOUR = 3_600_000;
let time = Date.parse('2026-03-02T14:05:10+09:00');
const world = await startPractice({ clock: { now: () => time, sleep: async () => {} } });
after(world.close);
after(enterPractice(world));

const get = (where: string, cookie = '') =>
  fetch(new URL(where, 'https://kream.co.kr'), { headers: { cookie }, redirect: 'manual' });
const text = async (where: string) => (await get(where)).text();
const call = async (where: string) => (await fetch(`https://api.kream.co.kr/api/p/products/${where}`)).json();

/** The page's data as its own program reads it: numbers stand for places in the list. */
const dataOf = (page: string) => {
  const list: unknown[] = JSON.parse(/id="__NUXT_DATA__">(.*?)<\/script>/.exec(page)![1]!);
  const at = (place: number): unknown => {
    const value = list[place];
    if (Array.isArray(value)) return typeof value[0] === 'string' ? at(value[1]) : value.map(at);
    if (typeof value !== 'object' || value === null) return value;
    return Object.fromEntries(Object.entries(value).map(([key, inner]) => [key, at(inner)]));
  };
  return (at(0) as { data: Record<string, never> }).data;
};

test('the search brings what is wanted, and what is easily taken for it', async () => {
  const { adult, kids, behindLonger, longerInFront, blankInNumber, noHyphen } = SPECIAL;
  const { prada, pradaWhite, pradaBeige, onlyAtPoizon } = SPECIAL;
  const cases: [words: string, found: MarketGood[]][] = [
    ['1203A383-100', [adult, kids]],
    ['CD6404-100', [longerInFront, behindLonger]],
    ['CJ1288-001', [blankInNumber]],
    ['FJ1912-400', [noHyphen]],
    ['1BA274', [pradaBeige, pradaWhite, prada]],
    [prada.model, []],
    [onlyAtPoizon.model, []],
  ];
  for (const [words, found] of cases) {
    const page = await text(`/search?keyword=${words}`);
    const ids = [...page.matchAll(/href="\/products\/(\d+)"/g)].map(([, id]) => id);
    assert.deepEqual(
      ids.slice(0, found.length),
      found.map(({ no }) => no),
      words,
    );
    assert.equal(page.includes('검색 결과가 없습니다'), !found.length, words);
  }
  const alike = dataOf(await text(`/search?keyword=${NOT_SOLD}`))[`search-products-${NOT_SOLD}`]!;
  const numbers = (alike as { items: string[] }).items.map(item => JSON.parse(item).product_style_code);
  assert.ok(numbers.includes('DD1391-100') && !numbers.includes(NOT_SOLD));
});

test('a product page carries its facts, and the page of its prices asks for a login', async () => {
  const { no } = SPECIAL.twoNumbers;
  const page = await text(`/products/${no}`);
  assert.match(page, /모델번호<\/dt><dd class="product_info">HQ8707\/HQ8708</);
  interface Product extends Record<'sales' | 'asks' | 'bids', { items: object[] }> {
    meta: { style_code: string };
  }
  const { meta, sales, asks, bids }: Product = dataOf(page)[`product-${no}`]!;
  assert.deepEqual(
    [meta.style_code, ...[sales, asks, bids].map(({ items }) => items.length > 5)],
    ['HQ8707/HQ8708', true, true, true],
  );

  const member = '_token.local.p-2=practice';
  const buy = `/buy/${no}`;
  assert.match((await get(buy)).headers.get('location')!, /^https:\/\/kream\.co\.kr\/login\?returnUrl=/);
  for (const query of ['', '?size=999'])
    assert.equal((await get(buy + query, member)).headers.get('location'), `/products/${no}`);
  assert.equal((await get(`${buy}?size=250`, member)).status, 200);
});

test('prices and trades stay for a minute and move with the hours', async () => {
  const { noAsks, noBids, neverTraded, rarelyTraded, adult } = SPECIAL;
  const priced = ({ no }: MarketGood) => call(`${no}?base_product_id=${no}`);
  const before = await priced(adult);
  time += 20_000;
  assert.deepEqual(await priced(adult), before);
  time += 5 * HOUR;
  assert.notDeepEqual((await priced(adult)).sales_options, before.sales_options);
  assert.ok((await priced(adult)).market.total_sales > before.market.total_sales);

  assert.equal('sales_options' in (await call(adult.no)), false);
  assert.equal('sales_options' in (await priced(neverTraded)), false);
  const prices = async (good: MarketGood, kind: string) =>
    (await priced(good)).sales_options.filter((option: Record<string, unknown>) => option[kind]).length > 0;
  assert.deepEqual([await prices(noAsks, 'lowest_ask'), await prices(noAsks, 'highest_bid')], [false, true]);
  assert.deepEqual([await prices(noBids, 'lowest_ask'), await prices(noBids, 'highest_bid')], [true, false]);

  const dates = async (good: MarketGood, cursor: number) =>
    (await call(`${good.no}/sales?cursor=${cursor}&per_page=50`)).items.map(
      ({ date_created }: { date_created: string }) => date_created,
    );
  const all = [...(await dates(adult, 1)), ...(await dates(adult, 2))];
  assert.equal(new Set(all).size, 100);
  assert.deepEqual(all, all.toSorted().reverse());
  assert.ok((await dates(rarelyTraded, 1)).length < 50);
});
