/*
 * Reads the portal's ranking of what sells, and of what is searched for when no brands come back,
 * and compares it with the practice board. The tests that ask the portal wait for their turn
 * before each further read, and change its answers or its face as they go. The last test needs no
 * portal: it feeds hand-made tables to the parser, so the captcha face left before it doesn't
 * matter.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { homePoizon, rankingsIn } from '../../app/src/market/poizon/board.ts';
import type { RawTable } from '../../app/src/market/poizon/table.ts';
import { boardOf } from '../../practice/sites/poizon/board.ts';
import { hurry, nextTurn, world } from './at-poizon.ts';

const CALL = '/api/v1/h5/gw/intl-merchant-platform/oversea/merchantRankBoard/query';
const answer = (brands: object[], products: object[]) => ({
  body: { code: 200, data: { brands, products } },
});

const read = async () => {
  // A failure shows the whole answer as its message, which names the error the portal ended with.
  const board = await homePoizon();
  assert.ok('ok' in board, JSON.stringify(board));
  return board;
};

test('the board of what sells, whole', async () => {
  const { period, brands, items, search } = await read();
  // The brands are held against the board as it is first asked for, the items against part 2, so
  // the reader has to get as far as that part.
  const shown = boardOf({}, Date.now());
  const all = boardOf({ part: 2 }, Date.now());
  assert.equal(period, '일주일 전');
  assert.deepEqual(brands[0], {
    rank: 1,
    text: shown.brands[0]!.brandName,
    spus: shown.brands[0]!.biddingCount,
  });
  assert.equal(brands.length, shown.brands.length);
  assert.deepEqual(
    items,
    all.products.map(({ rank, articleNumber, title, logoUrl, averagePrice, lowestPrice }) => ({
      rank,
      model: articleNumber,
      name: title,
      img: logoUrl,
      avg: averagePrice,
      min: lowestPrice,
    })),
  );
  // Nothing is reported as searched for while there are brands to show.
  assert.deepEqual(search, []);
});

test('without brands it tells what is searched for', async () => {
  await nextTurn();
  // Replaces two answers with products but no brands. These carry no search board, so what comes
  // back as search has to be from the portal's own answers.
  world.site('poizon').serve(CALL, { ...answer([], boardOf({}, Date.now()).products), times: 2 });
  const { brands, search } = await read();
  const [first] = boardOf({ board: 'SEARCH' }, Date.now()).products;
  assert.deepEqual(brands, []);
  const { rank, articleNumber, title, logoUrl, averagePrice, searchPv } = first!;
  assert.deepEqual(search[0], {
    rank,
    model: articleNumber,
    name: title,
    img: logoUrl,
    pv: searchPv,
    avg: averagePrice,
  });
});

test('a board that shows nothing, a portal that wants a login, and one that keeps us out', async () => {
  const { site } = world;
  await nextTurn();
  // With neither brands nor products the read ends in an error of its own, not in an empty board.
  site('poizon').serve(CALL, { ...answer([], []), times: 2 });
  assert.deepEqual(await hurry(homePoizon()), { error: 'empty' });
  for (const [face, error] of [
    ['signed-out', 'not_logged_in'],
    ['captcha', 'blocked'],
  ] as const) {
    // The face stays as set, so each round replaces the one before.
    site('poizon').face = face;
    await nextTurn();
    assert.deepEqual(await hurry(homePoizon()), { error });
  }
});

test('rankings are known by the heads of their columns', () => {
  const row = (...cells: string[]) => ({ key: '', cells, thumb: 'a.jpg', off: [], record: {} });
  // An empty rank cell is filled from the row's position, while a written 7 is kept. '1,000+'
  // becomes 1000. The model number is found after its caption or on a line by itself, and the
  // other line is the name.
  const tables: RawTable[] = [
    { heads: ['순위', '브랜드', '입찰 상품 수'], rows: [row('', 'NIKE', '1,000+')] },
    {
      heads: ['순위', '브랜드', '상품 정보', '평균 거래가', '최저가'],
      rows: [
        row('', 'NIKE', '에어 포스 1 07\n품번: CW2288 111', '₩129,000', '-'),
        row('7', 'NIKE', 'HQ8707\nNike Dunk Low', '$90', '₩88,000'),
      ],
    },
  ];
  const product = { img: 'a.jpg', pv: null };
  // Only amounts in won count as prices: '$90' and '-' both become null.
  assert.deepEqual(rankingsIn(tables), {
    brands: [{ rank: 1, text: 'NIKE', spus: 1000 }],
    items: [
      { ...product, rank: 1, model: 'CW2288 111', name: '에어 포스 1 07', avg: 129_000, min: null },
      { ...product, rank: 7, model: 'HQ8707', name: 'Nike Dunk Low', avg: null, min: 88_000 },
    ],
  });
  // The first cell could pass for a rank and the second for a price, but without the known column
  // heads the table is ignored.
  assert.deepEqual(rankingsIn([{ heads: ['날짜', '금액'], rows: [row('1', '₩5')] }]), {
    brands: [],
    items: [],
  });
});
