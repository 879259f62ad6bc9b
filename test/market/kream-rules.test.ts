import assert from 'node:assert/strict';
import { test } from 'node:test';
import {
  bySize,
  codeIn,
  count,
  modelFromLines,
  pageShows,
  parseBar,
  parseCandidate,
  pradaParts,
  won,
} from '../../app/src/market/kream/rules.ts';

test('amounts and counts are read, and a missing one is no zero', () => {
  const amounts: [text: string, price: number | null][] = [
    ['즉시 구매가 1,234,000원', 1_234_000],
    ['98000 원', 98_000],
    ['-', null],
    [',,, 원', null],
    ['15%', null],
  ];
  for (const [text, price] of amounts) assert.equal(won(text), price, text);

  const counts: [text: string | null, number: number | null][] = [
    ['거래 1.2만', 12_000],
    ['5천', 5_000],
    ['1.15만', 11_500],
    ['거래 1,204', 1_204],
    ['관심, 31', 31],
    ['0', 0],
    ['거래', null],
    ['1.2.3', null],
    [null, null],
  ];
  for (const [text, number] of counts) assert.equal(count(text), number, String(text));
});

test('a text names a model, not one that only begins or ends like it', () => {
  const cases: [text: string, model: string, named: boolean][] = [
    ['모델번호 DD1391-100 출시일', 'dd1391-100', true],
    ['나이키 덩크 (DD1391-100)', 'DD1391-100', true],
    ['DD1391-1001', 'DD1391-100', false],
    ['DD1391-100-A', 'DD1391-100', false],
    ['DD1391-100', 'DD1391', false],
    ['MR993GL2', 'MR993GL', false],
    ['XMR993GL', 'MR993GL', false],
    ['CJ1288 001 Silver', 'CJ1288-001', true],
    ['CJ1288 001', 'CJ1288 001', true],
    ['CJ1288_001', 'CJ1288-001', true],
    ['FJ1912400', 'FJ1912-400', true],
    ['FJ1912-400', 'FJ1912400', true],
    ['FJ19124001', 'FJ1912-400', false],
    ['HQ8707/HQ8708', 'HQ8708', true],
    ['AB123', 'AB-123', false],
    ['A+B12', 'A+B12', true],
    ['anything', '', false],
    ['1BA274_2DKV_F0002', '1BA274-2DKV-F0002', true],
    ['1BA274-F0002', '1BA274-2DKV-F0002', true],
    ['1BA274_2DKV_F0009', '1BA274-2DKV-F0002', false],
    ['1BA274', '1BA274-F0002', false],
    ['1BA2745 F0002', '1BA274-F0002', false],
  ];
  for (const [text, model, named] of cases) assert.equal(codeIn(text, model), named, `${model} in ${text}`);

  assert.deepEqual(pradaParts('1ba274_2dkv/f0f24'), { style: '1BA274', color: 'F0F24' });
  assert.equal(pradaParts('DD1391-100'), null);
});

test('the model number of a product page', () => {
  const cases: [lines: string[], model: string | null][] = [
    [['모델번호', 'DD1391-100', '출시일'], 'DD1391-100'],
    [['모델 번호 : hq8707/HQ8708'], 'HQ8707'],
    [['모델번호 CJ1288  001'], 'CJ1288-001'],
    [['모델번호', '-', '모델번호', 'AB1', '모델번호 .AB12', '모델번호 MR530KA'], 'MR530KA'],
    [['모델번호'], null],
    [['출시일', 'DD1391-100'], null],
  ];
  for (const [lines, model] of cases) assert.equal(modelFromLines(lines), model, lines.join());
});

test('another product that the page names does not make it the page of that product', () => {
  const page = ['모델번호', 'HQ8707/HQ8708', '함께 본 상품', '덩크 로우 DD1391-100'];
  assert.equal(pageShows(page, 'HQ8708'), true);
  assert.equal(pageShows(page, 'DD1391-100'), false);
  const nameless = ['나이키 덩크 로우 DD1391-100', '모델번호', '-', '함께 본 상품', '덩크 로우 DD1391-103'];
  assert.equal(pageShows(nameless, 'DD1391-100'), true);
  assert.equal(pageShows(nameless, 'DD1391-103'), false);
});

test('a search card gives brand, name and price', () => {
  const card = { href: 'https://kream.co.kr/products/4100371?from=search', thumb: 'https://a/b.png' };
  const cases: [text: string, brand: string, name: string, price: number | null][] = [
    ['나이키 | NIKE | 덩크 로우 | 118,000원 | 관심 3.1만 | 거래 4.8만', 'NIKE', '덩크 로우', 118_000],
    ['NIKE | 덩크 로우 레트로 | 빠른배송 | 15% | 98,000 원', 'NIKE', '덩크 로우 레트로', 98_000],
    ['스티커 세트', '스티커 세트', '스티커 세트', null],
    ['', '', '', null],
  ];
  for (const [text, brand, name, price] of cases)
    assert.deepEqual(parseCandidate({ ...card, text }), { ...card, id: '4100371', brand, name, price }, text);
});

test('the bar at the foot of a product page gives both prices', () => {
  const cases: [bars: string[][], sell: number | null, buy: number | null][] = [
    [[['구매', '118,000원', '판매 105,000원']], 105_000, 118_000],
    [[['구매', '즉시 구매가', '빠른배송', '118,000원']], null, 118_000],
    [[['구매', 'a', 'b', 'c', '118,000원']], null, null],
    [[['구매', '판매', '105,000원']], 105_000, null],
    [[['구매 118,000원'], ['구매 99,000원', '판매', '105,000원부터']], null, 118_000],
    [[['구매하기', '118,000원']], null, null],
    [[], null, null],
  ];
  for (const [bars, sell, buy] of cases)
    assert.deepEqual(parseBar(bars), { sell, buy }, JSON.stringify(bars));
});

test('sizes: the best price of each', () => {
  const list = [
    { size: '250', price: 3 },
    { size: '230', price: 2 },
    { size: '250', price: 5 },
  ];
  assert.deepEqual(bySize(list, true), [{ size: '250', price: 5 }, list[1]]);
  assert.deepEqual(bySize(list, false), [list[0], list[1]]);
});
