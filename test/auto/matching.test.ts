/** Which model a product is: listings found by its name, and what the user says. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { AutoItem, AutoMatch } from '../../app/contract/page.ts';
import { PATHS } from '../../app/contract/server.ts';
import { kreamCands, matchNote, modelIn, ordered, poizonCands } from '../../app/src/auto/matching.ts';
import { anItem } from './a-product.ts';
import { anEngine } from './an-engine.ts';

const atKream = (id: string) => ({
  id,
  href: '',
  brand: '나이키',
  name: `덩크 ${id}`,
  thumb: '',
  price: 1000,
});
const atPoizon = (spu: string, full: string) => ({ id: full, spu, full, brand: '', name: '', thumb: '' });

test('candidates are those that can be chosen, in the order of the server', () => {
  assert.equal(modelIn(' ab-12 '), 'AB-12');
  for (const typed of ['abc', '-AB12', '모델 1234', null]) assert.equal(modelIn(typed), null);
  const ids = ['1', '2', 'x3', '4', '5', '6', '7'];
  assert.deepEqual(
    kreamCands(ids.map(atKream)).map(({ id }) => id),
    ['1', '2', '4', '5', '6'],
  );
  const found = [
    atPoizon('7', 'dd1391-100'),
    atPoizon('7', 'CW2288-111'),
    atPoizon('8', '?'),
    atPoizon('', 'AB12'),
  ];
  assert.deepEqual(
    poizonCands(found).map(({ spu, full }) => [spu, full]),
    [['7', 'DD1391-100']],
  );
  const orders: [unknown, string][] = [
    [[2, 0], 'ca'],
    [[], ''],
    [[1, 1, 9, 0.5, '0'], 'b'],
    [undefined, 'abc'],
  ];
  for (const [order, left] of orders) assert.equal(ordered(['a', 'b', 'c'], order).join(''), left);
  assert.match(
    matchNote({ cands: kreamCands([atKream('1')]), pcands: poizonCands(found) }),
    /2개\(POIZON 1개/,
  );
});

/** An engine whose markets have these listings, and a server that keeps what it is told. */
const withMarkets = (
  item: AutoItem,
  {
    kream = {},
    models = {},
  }: { kream?: Record<string, string[] | 'blocked'>; models?: Record<string, string> } = {},
) => {
  const made = anEngine();
  const { engine, services } = made;
  const did: string[] = [];
  const told: [path: string, body: object][] = [];
  Object.assign(services, {
    askMatch: () => void did.push('ask the user'),
    picks: { keepModel: () => {} },
    ask: async (method: string, path: string, body: object) => {
      if (method !== 'GET') told.push([path, body]);
      const answer = made.answers[path]?.();
      if (answer) return answer;
      if (path === PATHS.autoModelMap) return { ...body, status: 'mine' };
      return { status: 'mine', allowed: true };
    },
  });
  Object.assign(services.market, {
    cfg: { kreamSearch: (words: string) => `https://kream.co.kr/search?keyword=${words}` },
    isPseudo: (model: string) => String(model).startsWith('KREAM-'),
    searchByName: async (words: string) => {
      did.push(`kream ${words}`);
      const found = kream[words] ?? [];
      return found === 'blocked' ? { error: 'blocked' } : { ok: true, candidates: found.map(atKream) };
    },
    poizonSearchByName: async (words: string) => {
      did.push(`poizon ${words}`);
      return { ok: true, candidates: [atPoizon('70', 'DD1391-100')] };
    },
    readModel: async (url: string) => ({ ok: true, model_no: models[url.split('/').at(-1)!] ?? null }),
    rememberKreamUrl: (model: string) => void did.push(`address of ${model}`),
    rememberLocalModel: () => {},
    rememberPoizonKey: (model: string, words: string) => void did.push(`${model} is ${words}`),
  });
  Object.assign(engine.pacing, { waitTurn: async () => {} });
  engine.rechecks.again = async (one, lead, _, change) => {
    change?.();
    did.push(`again ${one.model_no}`);
    return { ok: true, message: lead };
  };
  engine.records.add(item);
  return { ...made, did, told, item };
};

test('a product is searched for with fewer and fewer words, and the user is asked once', async () => {
  const { engine, item, did } = withMarkets(anItem({ status: 'no_model' }), {
    kream: { 'a b c': ['1', '2'] },
  });
  await engine.matching.byName(item, ' a  b c d e ');
  const searched = ['kream a b c d e', 'kream a b c d', 'kream a b c', 'poizon a b c d e'];
  assert.deepEqual(did, [...searched, 'ask the user']);
  const { state, q, pq, cands, pcands } = item.match!;
  assert.deepEqual([state, q, pq, cands.length, pcands?.length], ['wait', 'a b c', 'a b c d e', 2, 1]);
  await engine.matching.byName(item, 'a b c');
  assert.equal(did.length, 5);
});

test('what a search by name can come to', async () => {
  const cases: [
    what: string,
    words: string,
    more: Partial<AutoItem>,
    odd: boolean,
    state: string,
    searches: number,
  ][] = [
    ['no words', 'a', {}, false, 'none', 0],
    ['a brand that KREAM does not have', 'a b', { kskip: true }, false, 'none', 0],
    ['KREAM lets nobody in', 'no entry', {}, false, 'fail', 1],
    ['prices of something else', 'one two', { price: 10 }, true, 'odd', 1],
    [
      'cut off by the end of the program',
      'one two',
      { match: { q: 'one two', state: 'search', cands: [] } },
      false,
      'wait',
      2,
    ],
    [
      'none of them, said the user',
      'one two',
      { match: { q: '', state: 'nomatch', cands: [] } },
      false,
      'wait',
      2,
    ],
  ];
  for (const [what, words, more, odd, state, searches] of cases) {
    const kream = { 'no entry': 'blocked' as const, 'one two': ['1'] };
    const { engine, item, answers, did } = withMarkets(anItem({ status: 'no_model', ...more }), { kream });
    answers[PATHS.autoCandidates] = () => ({ odd, why: '너무 비싸요.' });
    await engine.matching.byName(item, words);
    assert.equal(item.match?.state, state, what);
    assert.equal(did.filter(step => /^(kream|poizon) /.test(step)).length, searches, what);
  }
});

const OPEN: AutoMatch = {
  q: '덩크 로우',
  state: 'wait',
  cands: kreamCands(['1', '2', '3'].map(atKream)),
  at: 1,
  pcands: poizonCands([atPoizon('70', 'DD1391-100'), atPoizon('71', 'DD1391-103')]),
};
const asked = (more: Partial<AutoItem> = {}) =>
  anItem({ status: 'no_model', match: structuredClone(OPEN), ...more });

test('the number that the user sees leads to the listing behind it', async () => {
  const cases: [choice: number, model: string | undefined, pick: object | undefined, said: RegExp][] = [
    [0, undefined, undefined, /없다고/],
    [2, 'CW2288-111', { kream: { v: '2', s: 'mine' } }, /^2번\(CW2288-111\)/],
    [3, 'KREAM-3', { kream: { v: '3', s: 'mine' }, q: { v: '덩크 로우', s: 'mine' } }, /KREAM-3/],
    [5, 'DD1391-103', { poizon: { v: '71', s: 'mine' } }, /^5번/],
    [6, undefined, undefined, /1~5/],
  ];
  for (const [choice, model, picks, said] of cases) {
    const { engine, item } = withMarkets(asked(), { models: { 2: 'cw2288-111' } });
    const answer = await engine.matching.pick('1', choice, 'app');
    assert.match(answer.message!, said);
    assert.deepEqual([item.model_no, item.picks], [model, picks]);
    if (model) assert.match((await engine.matching.pick('1', 1, 'telegram')).message!, /이미 \d번/);
  }
  const { engine } = withMarkets(anItem({}));
  assert.match((await engine.matching.pick('gone', 1, 'telegram')).message!, /리스트에서 지워졌/);
});

test('what was not stored or can not be checked changes nothing', async () => {
  const { engine, answers, item } = withMarkets(asked({ model_no: 'OLD-1', picks: {} }));
  const before = structuredClone(item);
  answers[`${PATHS.sourcePicks}musinsa/1`] = () => {
    throw new Error('offline');
  };
  assert.equal((await engine.matching.pick('1', 4, 'app')).ok, false);
  delete answers[`${PATHS.sourcePicks}musinsa/1`];
  engine.rechecks.again = async () => ({ ok: false, message: '화면' });
  assert.equal((await engine.matching.pick('1', 4, 'app')).message, '화면');
  assert.equal((await engine.matching.setModel('1', 'NEW-1')).message, '화면');
  assert.match((await engine.matching.setModel('1', 'ab')).message!, /4~29자/);
  assert.deepEqual(item, before);
});

test('the user on the screen goes before an answer from elsewhere, and that one hears of it', async () => {
  const { engine, services, item } = withMarkets(asked());
  let go = () => {};
  services.market.readModel = () =>
    new Promise(done => {
      go = () => done({ ok: true, model_no: 'LATE-1' });
    });
  const elsewhere = engine.matching.pick('1', 1, 'telegram');
  assert.ok((await engine.matching.pick('1', 4, 'app')).ok);
  go();
  assert.match((await elsewhere).message!, /이미/);
  assert.equal(item.model_no, 'DD1391-100');

  const typed = withMarkets(asked({ picks: { kream: { v: '9', s: 'mine' } } }));
  const kept: string[][] = [];
  typed.services.picks.keepModel = (...given) => void kept.push(given);
  assert.ok((await typed.engine.matching.setModel('1', 'ab-12')).ok);
  assert.deepEqual(kept, [['https://www.musinsa.com/products/1', 'AB-12']]);
  assert.deepEqual(typed.told[0], [PATHS.autoModelMap, { platform: 'musinsa', key: '1', model_no: 'AB-12' }]);
  assert.deepEqual([typed.item.model_no, typed.item.picks, typed.item.match], ['AB-12', {}, undefined]);
  assert.match((await typed.engine.matching.pick('1', 1, 'telegram')).message!, /이미 AB-12/);
});
