import assert from 'node:assert/strict';
import { test } from 'node:test';
import { clickJs, FORBIDDEN, isAllowed, isForbidden, OPENERS } from '../../app/src/links/click-guard.ts';

test('texts that no automated click may hit', () => {
  for (const [text, forbidden] of [
    ['  바로   구매 ', true],
    ['구매하기', false],
    ['', true],
    [undefined, true],
    ['가'.repeat(41), true],
    ['가'.repeat(40), false],
    ['Pay', true],
    ['Payment', false],
    ['상품 등록하기', true],
    ['등록하기 안내', false],
  ] as const) {
    assert.equal(isForbidden(text), forbidden, text);
  }
});

test('texts that an automated click may hit', () => {
  for (const text of [...OPENERS, ' 다음   페이지']) assert.ok(isAllowed(text), text);
  for (const text of ['구매 계속', '다음페이지', 'bid', '로그인']) assert.ok(!isAllowed(text), text);
});

test('the script clicks that text only, whatever else the control says of itself', () => {
  const clicked: string[] = [];
  const control = (textContent: string, ariaLabel = '', shown = true) => ({
    textContent,
    ariaLabel,
    checkVisibility: () => shown,
    click: () => clicked.push(`${textContent} ${ariaLabel}`.trim()),
  });
  const controls = [
    control('검색 조건'),
    control('검색', '', false),
    control('검색', '주문 취소'),
    control('  검색\n', '찾기'),
  ];
  const run = (script: string) =>
    new Function('document', `return ${script}`)({ querySelectorAll: () => controls });
  assert.equal(run(clickJs('검색')), true);
  assert.deepEqual(clicked, ['검색\n 찾기']);
  for (const text of ['판매', '주문하기', '");alert(1);("']) assert.equal(run(clickJs(text)), false, text);
  assert.equal(clicked.length, 1);
  assert.ok(FORBIDDEN.every(({ source }) => clickJs('검색').includes(JSON.stringify(source))));
});
