import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ORDER_MALLS } from '../../app/contract/page.ts';
import { SITES, siteIdOf } from '../../app/contract/sites.ts';
import { MALLS } from '../../app/src/finder/malls.ts';
import { RECIPES } from '../../app/src/mall/recipes.ts';
import { PLATFORMS, pickList, resolveInput } from '../../app/src/sourcing/platforms.ts';

test('what is typed into the address field opens a mall, a page or a search, or is refused', () => {
  const CASES: [input: string, label: string | null, wanted?: string][] = [
    ['크림', 'KREAM', 'https://kream.co.kr/'],
    [' ABC 마트 ', 'ABC마트', 'https://abcmart.a-rt.com/'],
    ['abc-grand', 'ABC-GRAND', 'https://grandstage.a-rt.com/'],
    ['29CM', '29CM', 'https://www.29cm.co.kr/'],
    ['나이키 덩크', '검색', '나이키 덩크'],
    ['www.x.kr/a b', '검색', 'www.x.kr/a b'],
    ['DD1391-100', '검색', 'DD1391-100'],
    ['localhost', '검색', 'localhost'],
    ['http://', '검색', 'http://'],
    ['Musinsa.com/products/1', 'musinsa.com', 'https://musinsa.com/products/1'],
    ['HTTP://x.kr:8080', 'x.kr:8080', 'http://x.kr:8080/'],
    ['file:///etc/passwd', null],
    ['javascript:alert(1)', null],
    ['  ', null],
    ['가'.repeat(2000), '검색', '가'.repeat(200)],
    ['가'.repeat(2001), null],
    [`${'가'.repeat(199)}👟 신발`, '검색', `${'가'.repeat(199)}\uFFFD`],
  ];
  for (const [input, label, wanted] of CASES) {
    const answer = resolveInput(input);
    assert.equal(answer.ok ? answer.label : null, label, input);
    if (!answer.ok) assert.ok(answer.message);
    else if (label === '검색') assert.equal(URL.parse(answer.url)!.searchParams.get('query'), wanted);
    else assert.equal(answer.url, wanted);
  }
});

test('every name opens one mall, and only malls can be picked', () => {
  for (const { names, label } of PLATFORMS) {
    for (const name of names) assert.equal(resolveInput(name).label, label, name);
  }
  const malls = pickList();
  assert.deepEqual(
    malls.filter(({ auto }) => !auto).map(({ label }) => label),
    ['N+스토어'],
  );
});

test('every mall stands in each list that must have it', () => {
  const malls = Object.entries(SITES).filter(([, { kind }]) => kind !== '리셀 플랫폼');
  const lists = {
    recipes: [...RECIPES.map(({ id }) => id), 'musinsa', 'cm29'],
    orders: ORDER_MALLS,
    finder: MALLS.map(({ id }) => id),
    platforms: pickList().map(({ id }) => id),
  };
  for (const [name, ids] of Object.entries(lists)) {
    const there = new Set(ids.map(siteIdOf));
    const missing = malls
      .filter(([id]) => !there.has(id as keyof typeof SITES))
      .map(([, { label }]) => label);
    assert.deepEqual(missing, [], name);
  }
});
