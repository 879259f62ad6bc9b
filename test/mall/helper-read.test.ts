/** Malls that the user's own browser reads, through the bridge and a browser helper. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import type { NikePage, SsfPage, SsgPage } from '../../app/contract/helper.ts';
import { advance } from '../../app/src/core/clock.ts';
import * as helper from '../../app/src/mall/helper-read.ts';
import { readShown } from '../../app/src/mall/product-reader.ts';
import { recipeFor } from '../../app/src/mall/recipes.ts';
import { listingsAt } from '../../practice/listings.ts';
import { until } from '../app.ts';
import { freePort } from '../free-port.ts';
import { startHelper } from '../remote/browser-helper.ts';
import { openPage } from './at-malls.ts';

const port = await freePort();
// This has to come before the import below, which is dynamic for that reason: a static import
// would be carried out before this line.
process.env.JW_SSG_BRIDGE_PORT = String(port);
const bridge = await import('../../app/src/remote/helper-bridge.ts');
helper.useBridge(bridge);

/**
 * Holds the awkward cases: a list price before the sale price, a size without colour or count, a
 * row with neither colour nor size, a benefit without an amount, and a prompt among the options.
 */
const SSG_PAGE: SsgPage = {
  title: '나이키 에어포스 1 - SSG.COM',
  h1: '에어포스 1',
  prices: ['정가 139,000원', '판매가 119,000원', '무료배송'],
  stock: [
    ['블랙', '270', 3],
    ['', '280', null],
    ['', '', 5],
  ],
  benefit: [
    { label: '최적가', amount: '99,000원' },
    { label: '쿠폰', amount: '없음' },
  ],
  brand: '나이키',
  options: ['선택하세요', '270'],
  seller: ['신세계'],
  texts: ['모델번호 : CW2288-111'],
};
/**
 * Brand and name share one title, parted by a bar. The second SSF case below takes the bar away,
 * and the brand must then be empty while the name stays whole.
 */
const SSF_PAGE: SsfPage = {
  ogTitle: '빈폴｜옥스포드 셔츠',
  title: '',
  sizes: [{ size: 'M', qty: 0, opt: '블루/M' }],
  benefit: ['혜택가 79,000원'],
  price: '99,000원',
  model: [],
  pays: [],
};
/**
 * The product's name is empty on purpose, so that the title has to stand in for it.
 */
const NIKE_PAGE: NikePage = {
  sizes: [
    { size: '270', soldOut: false },
    { size: '280', soldOut: true },
    { size: '2700', soldOut: false },
  ],
  style: 'CW2288-111',
  name: '',
  title: '나이키 에어포스 1',
  price: '139,000 원',
};

// A row holds size, count, a third value that is null in these cases, and the option's text. A
// count of -1 means that the mall gives no number, as for size 280 at SSG or for a Nike size that
// isn't sold out; 0 means sold out.
test("what the helper says is put in one form, whatever the mall's", () => {
  for (const [site, page, found] of [
    [
      'ssg',
      SSG_PAGE,
      {
        name: '나이키 에어포스 1',
        sale: 119_000,
        rows: [
          ['270', 3, null, '블랙 270'],
          ['280', -1, null, '280'],
        ],
        benefit: [{ label: '최적가', amount: 99_000, text: '최적가' }],
        options: ['270'],
      },
    ],
    ['ssg', { ...SSG_PAGE, title: '믿고 사는 즐거움 SSG.COM' }, { name: '에어포스 1' }],
    [
      'ssf',
      SSF_PAGE,
      { brand: '빈폴', name: '옥스포드 셔츠', sale: 99_000, rows: [['M', 0, null, '블루/M']] },
    ],
    ['ssf', { ...SSF_PAGE, ogTitle: '옥스포드 셔츠' }, { brand: '', name: '옥스포드 셔츠' }],
    [
      'nike',
      NIKE_PAGE,
      {
        name: '나이키 에어포스 1',
        texts: ['품번 : CW2288-111'],
        rows: [
          ['270', -1, null, ''],
          ['280', 0, null, ''],
        ],
      },
    ],
    ['nike', { ...NIKE_PAGE, style: 'CW2288' }, { style: '', texts: [] }],
    ['ssg', { blocked: true }, { error: 'blocked' }],
    ['ssg', 'no page', { error: 'bad_answer' }],
    ['kream', {}, { error: 'bad_answer' }],
  ] as const) {
    // Only the named fields are compared. The short cases change one thing each: a title without a
    // product gives way to the heading, half a style code counts as none, and an answer of the
    // wrong shape or for another site is a bad answer.
    assert.partialDeepStrictEqual(helper.normalize(site, page), found);
  }
});

/**
 * Three different products are needed, because one that was just read is not asked for again.
 * Bundles and products that are gone would be read differently.
 */
const [first, second, third] = listingsAt('ssg').filter(({ members, gone }) => !members.length && !gone);
const addressOf = ({ no }: { no: string }) => `https://www.ssg.com/item/itemView.ssg?itemId=${no}`;
const recipe = recipeFor(addressOf(first!));
/**
 * No page is handed over, so the reader itself has to choose between the helper and its own
 * request.
 */
const read = (url: string) => readShown(null, url, recipe, { quick: true });

test('SSG is read by the helper first, unless its page is open or the helper is kept out', async () => {
  // Nobody is connected yet, so the product is read without the helper, which the missing "via"
  // shows.
  const own = await read(addressOf(first!));
  assert.ok(!('error' in own) && own.via === undefined, JSON.stringify(own));

  bridge.start();
  bridge.openPairing();
  let isKeptOut = false;
  await until('the bridge', () => bridge.status().listening);
  // The answer is made at each request, so changing isKeptOut later changes what the helper says
  // from then on.
  const user = await startHelper(port, () => ({ data: isKeptOut ? { blocked: true } : SSG_PAGE }));
  // Registered as soon as the helper is there, so that both are shut down even if an assertion
  // below fails.
  after(() => {
    user.leave();
    bridge.stop();
  });

  const found = await read(addressOf(first!));
  assert.ok(!('error' in found));
  assert.deepEqual([found.via, found.sale, found.shown[0]?.amount], ['helper', 119_000, 99_000]);
  // The row without a size is gone, and the -1 of the common form has become null again.
  assert.deepEqual(
    found.stock?.map(({ size, qty }) => [size, qty]),
    [
      ['270', 3],
      ['280', null],
    ],
  );
  // What was read a moment ago is not asked for again.
  await read(addressOf(first!));
  // One address after two readings: the second was answered from the first.
  assert.deepEqual(user.seen, [addressOf(first!)]);

  // The next page of the mall has to wait for its turn.
  let isRead = false;
  // Not awaited yet. The flag shows whether the reading has ended while the clock is moved on step
  // by step.
  const next = helper.item(addressOf(second!)).finally(() => {
    isRead = true;
  });
  // After 19 seconds the helper has still seen one request. One second more makes the 20 that have
  // to lie between two pages of this mall.
  await advance(19_000);
  assert.deepEqual([isRead, user.seen.length], [false, 1]);
  await advance(1000);
  assert.ok('ok' in (await next));

  isKeptOut = true;
  await advance(20_000);
  // The price is that of the listing and not the 119,000 of the helper's page, which proves that
  // the product was read another way after the helper was blocked.
  const instead = await read(addressOf(third!));
  assert.ok(!('error' in instead));
  assert.deepEqual([instead.via, instead.sale], [undefined, third!.price]);

  // Taken after the blocked request, so that any further one would change the count.
  const before = user.seen.length;
  await advance(20_000);
  const page = await openPage(addressOf(second!));
  await advance(200_000);
  // The wait for a turn is long over, so it can't be why the helper isn't asked: the open page is
  // used instead, and without loading it, as a loadMs of 0 shows.
  const open = await readShown(page, addressOf(second!), recipe, { quick: true });
  assert.ok(!('error' in open));
  assert.deepEqual([open.via, open.loadMs, user.seen.length], [undefined, 0, before]);
});

test("Nike's orders and its login are read there alone", async () => {
  // The read fails the test if it is ever called, so both functions have to look at the connection
  // first.
  helper.useBridge({ connected: () => false, read: async () => assert.fail('nobody is there') });
  assert.deepEqual(await helper.nikeOrders(), { ok: false, error: 'NO_HELPER' });
  assert.equal(await helper.nikeLoginState(), 'unknown');

  const asked: string[] = [];
  // Puts a bridge in place that gives the same answer to every address and notes each one in
  // "asked".
  const say = (answer: Awaited<ReturnType<helper.Bridge['read']>>) =>
    helper.useBridge({
      connected: () => true,
      read: async url => {
        asked.push(url);
        return answer;
      },
    });
  say({
    ok: true,
    data: { list: ['C01', null], details: [{ href: '/kr/orders/details/C01', lines: ['270'] }] },
  });
  // Of the three counts, 100 is cut to 40, while 0 and a word both become 12. The count is what
  // follows the last "=" of the address that was asked for.
  for (const count of [100, 0, 'many']) await helper.nikeOrders(count);
  assert.deepEqual(
    asked.map(url => url.replace(/.*=/, '')),
    ['40', '12', '12'],
  );
  // An order number of null becomes an empty string, so the list keeps its length. "blocked" is
  // filled in, though the helper didn't send it.
  assert.deepEqual(await helper.nikeOrders(), {
    ok: true,
    list: ['C01', ''],
    details: [{ href: '/kr/orders/details/C01', lines: ['270'] }],
    blocked: false,
  });
  // Only being sent to the login address counts as unlinked. A plain "not logged in" and a timeout
  // prove too little and leave the state unknown.
  for (const [answer, state] of [
    [{ ok: true, data: { loggedIn: true } }, 'linked'],
    [{ ok: true, data: { loggedIn: false } }, 'unknown'],
    [{ ok: false, error: 'https://accounts.nike.com/lookup' }, 'unlinked'],
    [{ ok: false, error: 'TIMEOUT' }, 'unknown'],
  ] as const) {
    say(answer);
    assert.equal(await helper.nikeLoginState(), state);
  }
});

test('a page of Nike that shows another product is none', async () => {
  helper.useBridge({ connected: () => true, read: async () => ({ ok: true, data: NIKE_PAGE }) });
  for (const [place, error] of [
    ['DD1391-100', 'moved'],
    ['CW2288-111', undefined],
  ] as const) {
    // The page always has the style CW2288-111, so only the address with that style may be
    // answered. The reading is started first and awaited after the clock has moved, because it may
    // have to wait for its turn.
    const read = helper.item(`https://www.nike.com/kr/t/shoe/${place}`);
    await advance(3000);
    const found = await read;
    assert.equal('error' in found ? found.error : undefined, error, place);
  }
});
