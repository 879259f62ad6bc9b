/** A search over practice malls, from their lists to the prices on the best offers' own pages. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import type { FinderProgress, FinderRank } from '../../app/contract/page.ts';
import { advance } from '../../app/src/core/clock.ts';
import * as client from '../../app/src/core/server-client.ts';
import { groupsOf, targetsOf } from '../../app/src/finder/benefits.ts';
import { mallOf, searchUrl } from '../../app/src/finder/malls.ts';
import { spend } from '../../app/src/finder/pacing.ts';
import * as search from '../../app/src/finder/search.ts';
import { listingsAt } from '../../practice/listings.ts';
import { SITES } from '../../practice/sites/all.ts';
import { DEMO } from '../../practice/world.ts';
import { app } from '../links/browser.ts';
import { world } from '../mall/at-malls.ts';

// Both are finished before the first test is set up, as the ranking is asked of the server in this
// user's name.
client.init({ base: world.serverUrl, version: '1.0.0' });
await client.login(DEMO.email, DEMO.password, false);

/** Pages take their own time; what is only waited for passes faster. */
const hurry = setInterval(() => advance(150), 50);
// A running interval would keep the process alive after the last test.
after(() => clearInterval(hurry));

const MODEL = 'DD1391-100';
const asked: string[] = [];
/** Its mall shows another product in its place. */
let gone = '';
// Answers in place of the offers' own pages. The first offer asked for is reported as gone and its
// address noted; the others get a price that differs for each, from 70,002 upwards, so the ranking
// has something to sort.
search.init(app, async (_, { platform, price, href = '' }) => {
  asked.push(platform);
  if (asked.length === 1) {
    gone = href;
    return { error: 'gone' };
  }
  return { benefit: 70_000 + asked.length, sale: price ?? 99_000, seller: null };
});

const found = async (ids: string[], { query = MODEL, benefit = false } = {}) => {
  const told: FinderProgress[] = [];
  const ranks: FinderRank[] = [];
  const ears = {
    progress: (one: FinderProgress) => told.push(one),
    rank: (one: FinderRank) => ranks.push(one),
  };
  const reply = await search.run(query, ids, ears, { benefit });
  // A later report of a mall overwrites an earlier one, so what remains is the last state of each.
  // Reports without a mall, such as those of the price phase, are passed over.
  const states = Object.fromEntries(told.flatMap(one => ('mall' in one ? [[one.mall, one.state]] : [])));
  return { reply, states, told, last: ranks.at(-1) };
};

test('a search address has the words once, with one blank between them', () => {
  assert.equal(
    searchUrl('nike', '  덩크   로우 '),
    `https://www.nike.com/kr/w?q=${encodeURIComponent('덩크 로우')}`,
  );
  // In the replacement text of a string replace, these signs would insert parts of the match. They
  // have to arrive in the address as they were typed.
  assert.equal(searchUrl('nike', "$& $'"), `https://www.nike.com/kr/w?q=${encodeURIComponent("$& $'")}`);
  // After trimming one letter is left, which is too short to search for; an unknown mall gets no
  // address either.
  assert.equal(searchUrl('nike', ' a '), '');
  assert.equal(searchUrl('nowhere', MODEL), '');
});

test('each mall says what became of it, and the offers come ranked', async () => {
  const [own, other] = [MODEL, 'CW2288-111'].map(model => {
    return SITES.musinsa.addressOf!(listingsAt('musinsa').find(({ good }) => good.model === model)!);
  });
  // The page of one wanted offer now leads to another product, so this offer must drop out
  // although its mall still lists it.
  world.site('musinsa').serve(new URL(own!).pathname, { status: 302, headers: { Location: other! } });
  world.site('nike').face = 'failing';
  world.site('kolonmall').face = 'blocked';
  const { reply, states, told, last } = await found(['auction', 'kolonmall', 'musinsa', 'converse', 'nike'], {
    benefit: true,
  });
  world.site('nike').face = 'normal';
  world.site('kolonmall').face = 'normal';
  assert.deepEqual(states, {
    musinsa: 'done',
    kolonmall: 'blocked',
    nike: 'fail',
    converse: 'empty',
    auction: 'done',
  });

  const { items = [], sold_out, odd } = last as Extract<FinderRank, { kind: string }>;
  assert.ok(sold_out > 0 && odd > 0, 'sold out and far too cheap offers are left out');
  // These have to form the front of the list without a gap; the comparison with the slice would
  // fail if another colour stood between them.
  const same = items.filter(({ how }) => how === 'model');
  assert.deepEqual(items.slice(0, same.length), same, 'other colours come behind');
  assert.ok(same.every(({ model_no, href }) => model_no === MODEL && href.startsWith('https:')));
  const prices = same.map(({ final }) => final!);
  assert.deepEqual(
    prices,
    prices.toSorted((one, two) => one - two),
  );

  assert.ok(reply.ok && reply.ben);
  assert.equal(reply.ben.ok, reply.ben.total - 2);
  assert.ok(gone && !items.some(({ href }) => [gone, own].includes(href)), 'what is gone is no offer');
  assert.equal(asked.length, reply.ben.total - 1);
  // The count runs to the full total, so offers that turned out to be gone are counted as done
  // too.
  assert.deepEqual(told.at(-1), { phase: 'benefit', done: reply.ben.total, total: reply.ben.total });
  assert.ok(
    items.some(({ benefit }) => benefit! > 70_000),
    'the price after benefits is ranked too',
  );
});

test('by brand and name all malls are found, however they write the brand', async () => {
  const malls = ['musinsa', 'nike', 'st11'];
  for (const query of ['나이키 덩크 로우', 'Nike Dunk Low']) {
    const { items = [] } = (await found(malls, { query })).last as Extract<FinderRank, { kind: string }>;
    // The expected names are already in alphabetical order, which is why sorting the found ones is
    // enough.
    assert.deepEqual([...new Set(items.map(({ pf }) => pf))].toSorted(), malls, query);
  }
});

test('a search page that its mall no longer has was not read; one that says so has found nothing', async () => {
  // Both pages come with the status 404, so the text alone makes the difference between a page
  // that is missing and a search without a result.
  const gone = (mall: 'puma' | 'crocs', body: string) =>
    world.site(mall).serve(new URL(searchUrl(mall, MODEL)).pathname, { status: 404, body });
  gone('puma', '<body>페이지를 찾을 수 없습니다.');
  gone('crocs', '<body>검색 결과가 없습니다.');
  assert.deepEqual((await found(['puma', 'crocs'])).states, { puma: 'fail', crocs: 'empty' });
});

test('offers that the server has not ranked are not said to be none', async () => {
  // The rank request succeeds but has no ranking in it. The mall itself was read and stays done,
  // while the search as a whole is not ok.
  world.server.serve('POST /v1/finder/rank', { body: {} });
  const { reply, states } = await found(['musinsa']);
  world.server.serve('POST /v1/finder/rank', { times: 0 });
  assert.deepEqual([states.musinsa, reply.ok], ['done', false]);
  assert.match(reply.message!, /응답을 읽을 수 없어요/);
});

test('a second search waits, a short one is refused, and a stopped one keeps what it has', async () => {
  assert.equal((await found([], { query: 'a' })).reply.ok, false);
  assert.equal((await found(['nowhere'])).reply.ok, false);
  // Not awaited, so that the search is still running when the next one is asked for.
  const first = found(['gmarket', 'auction']);
  // The list of malls is empty here, yet the running search is the reason that is given.
  assert.match((await found([])).reply.message!, /이미 찾는 중/);
  search.stop();
  const { reply, states } = await first;
  assert.ok(reply.stopped);
  // Stopped before either mall was read, so both are still waiting and neither is called a
  // failure.
  assert.deepEqual(states, { gmarket: 'wait', auction: 'wait' });
});

test('a mall is left alone after six loads in ten minutes', async () => {
  assert.deepEqual(
    Array.from({ length: 7 }, () => spend('vans')),
    [true, true, true, true, true, true, false],
  );
  // Opening a mall by hand draws on the same allowance, so it is refused as well, with a message
  // in place of a page.
  assert.equal((await search.browse('vans', MODEL)).message, '반스: 여러 번 열어서 잠시 쉬고 있어요.');
  // 600,000 ms are the ten minutes after which loads are allowed again.
  await advance(600_000);
  assert.ok(spend('vans'));
});

test('pages are read of the best offers alone, few of each mall and none that look wrong', () => {
  // All offers cost the same and differ in mall, number and trust, so nothing else can explain the
  // choice below.
  const offer = (pf: string, id: string, level: 'ok' | 'warn' = 'ok') => ({
    pf,
    id,
    brand: '',
    name: '',
    thumb: '',
    href: `https://${pf}/${id}`,
    price: 1,
    lines: [],
    trust: { level },
  });
  const items = [
    offer('musinsa', '1', 'warn'),
    offer('abcmart', '2'),
    offer('abcmart', '3'),
    offer('abcmart', '4'),
    offer('nike', '5'),
    offer('nplus', '6'),
    offer('grandstage', '7'),
    offer('ssg', '8'),
  ];
  const targets = targetsOf(items, items);
  // Offer 1 is left out for its warning and 4 because its mall already has two. Offer 7 counts for
  // a mall of its own but shares a group with 2 and 3, since both malls have the same rec, as the
  // last line checks. Offers 5 and 6 get no page read.
  assert.deepEqual(
    groupsOf(targets).map(group => group.map(({ card }) => card.id)),
    [['2', '3', '7'], ['8']],
  );
  assert.equal(mallOf('grandstage')!.rec, mallOf('abcmart')!.rec);
});
