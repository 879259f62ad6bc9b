/*
 * Checks how the single texts of the trade drawer are read: the seller's place, the name of a
 * size, and what each text of a trade is. Plain strings go in, so the cases need no page.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { skuLabel } from '../../app/src/market/poizon/size-sales.ts';
import { routeOf, tradeOf } from '../../app/src/market/poizon/trade-rows.ts';

test('a seller tells from where he sells, a region alone does not', () => {
  // A place counts only directly before the words for a seller. Of `미국 한국 일반 판매자` the nearer one
  // is taken, which gives KR, and a comma in between gives no route.
  for (const [text, route] of [
    ['한국 일반 판매자, KR 270', 'KR'],
    ['중국 총판', 'CN'],
    ['KR 270, HONG KONG Seller', 'HK'],
    ['블랙 유럽 현지판매', 'EU'],
    ['한국', ''],
    ['한국, 일반 판매자', ''],
    ['한국에서 보내는 아주 긴 이름의 일반 판매자', ''],
    ['미국 한국 일반 판매자', 'KR'],
    ['', ''],
  ])
    assert.equal(routeOf(text!), route, text);
});

test('a size of the list is called by its Korean number, else by its last word', () => {
  // A bracket behind the Korean number is kept but tidied: `KR 270 ( EU  42 ⅔ )` becomes `270(EU
  // 42 ⅔)`.
  for (const [item, label] of [
    ['KR 250', '250'],
    ['블랙 KR 270 (EU 42.5)', '270(EU 42.5)'],
    ['KR 270 ( EU  42 ⅔ )', '270(EU 42 ⅔)'],
    ['US 9.5', '9.5'],
    ['ALL', 'ALL'],
    ['화이트 XL ', 'XL'],
    ['', ''],
  ])
    assert.equal(skuLabel(item!), label, item);
});

test('a trade is known by what its texts are, wherever they stand', () => {
  const trade = { price: 125_000, time: '3시간 전', market: '중국', detail: '한국 일반 판매자, KR 270' };
  assert.deepEqual(tradeOf(['₩125,000', '3시간 전', '중국', '한국 일반 판매자, KR 270']), trade);
  assert.deepEqual(tradeOf(['KR 270', '중국', '￦ 125,000', '2026-01-02 13:00']), {
    price: 125_000,
    time: '2026-01-02 13:00',
    market: '중국',
    detail: 'KR 270',
  });
  // What is neither price, time nor market becomes the detail, joined in the order in which it
  // stood.
  assert.equal(
    tradeOf(['US 9.5', '한국 일반 판매자', '₩99,000', '방금 전']).detail,
    'US 9.5, 한국 일반 판매자',
  );
});
