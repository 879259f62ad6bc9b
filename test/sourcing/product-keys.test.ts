import assert from 'node:assert/strict';
import { test } from 'node:test';
import {
  isMallsOwn,
  matchKeyOf,
  srcKeyOf,
  unprefixed,
  unwrapAd,
} from '../../app/src/sourcing/product-keys.ts';

const SSF = 'https://www.ssfshop.com/Nike/GM0024010112345/good';

test('a product is named by its mall and its number there, from its address alone', () => {
  for (const [url, key] of [
    ['https://www.musinsa.com/products/4100371?color=1#size', 'musinsa:4100371'],
    ['https://m.musinsa.com/products/4100371', 'musinsa:4100371'],
    ['https://www.29cm.co.kr/products/2200123', 'cm29:c2200123'],
    [SSF, 'ssf:GM0024010112345'],
    ['https://kr.stussy.com/products/a-name-of-20-letters', 'stussy:a-name-of-20-letters'],
    ['https://kr.stussy.com/products/abcdefghijklmnopqrstu', 'stussy:abcdefghijkl-axzfxn'],
    ['https://www.ssfshop.com/Nike/list', undefined],
    ['https://shop.example/products/1', undefined],
    ['javascript:alert(1)', undefined],
    ['', undefined],
  ] as const) {
    assert.equal(srcKeyOf(url)?.join(':'), key, url);
  }
  assert.equal(matchKeyOf('musinsa', 'https://any.example/x/products/12a/products/1234567890123'), '12');
  assert.equal(matchKeyOf('cm29', 'https://www.29cm.co.kr/products/2200123'), 'c2200123');
  assert.equal(matchKeyOf('nowhere', SSF), null);
});

test('an advertising link leads to a product of the same mall, never to another one', () => {
  const ad = (target: string) => `https://ad.ssfshop.com/click?url=${encodeURIComponent(target)}`;
  assert.equal(unwrapAd(ad(SSF)), SSF);
  for (const target of [
    'https://www.musinsa.com/products/1',
    'https://www.ssfshop.com/event',
    'javascript:x',
  ])
    assert.equal(unwrapAd(ad(target)), ad(target));
});

test("the server's number counts where the other has only something before it", () => {
  for (const [current, server, wanted] of [
    ['NIKEDD1391-100', 'DD1391-100', 'DD1391-100'],
    ['DD1391-100', '1-100', 'DD1391-100'],
    ['DD1391100', 'DD1391-100', 'DD1391100'],
    ['DD1391-100', null, 'DD1391-100'],
    ['', 'DD1391-100', ''],
  ] as const) {
    assert.equal(unprefixed(current, server), wanted);
  }
  assert.equal(isMallsOwn('gm-0024010112345', srcKeyOf(SSF)), true);
  assert.equal(isMallsOwn('2200123', ['cm29', 'c2200123']), false);
});
