import assert from 'node:assert/strict';
import { test } from 'node:test';
import { PATHS, type SizeVerdict } from '../../app/contract/server.ts';
import { call, logIn, newAccount } from './at-server.ts';

const { access_token: known } = await logIn();
const fresh = await newAccount('new@pelvane.example');

test('enough is sold where the user says so', async () => {
  const ask = async (body: object, token = known) =>
    (await call(`POST ${PATHS.autoStage1}`, { model_no: 'DD1391-100', ...body }, token)).platforms;
  const poizon = { sales_30d_global: 300, sales_30d_kr: 0 };
  assert.deepEqual(await ask({ kream: { total_sales: 99 } }), []);
  assert.deepEqual(await ask({ kream: { total_sales: 100 }, poizon }), ['kream', 'poizon']);
  assert.deepEqual(await ask({ kream: { total_sales: null } }), []);
  assert.deepEqual(await ask({ poizon }, fresh), [], 'no thresholds');
  assert.deepEqual(await ask({ poizon, loose: true }, fresh), ['poizon']);
});

test('sizes pay by their own price, and are worth telling when the mall has them', async () => {
  const judge = (more: object): Promise<SizeVerdict> =>
    call(
      `POST ${PATHS.autoSizesPoizon}`,
      {
        model_no: 'DD1391-100',
        max_benefit_price: 100_000,
        buy_stock: null,
        available_systems: [],
        sizes: [
          { label: 'KR 270 (EU 42.5)', bid: 150_000 },
          { label: 'EU 43', bid: 150_000 },
          { label: 'KR 280', bid: 110_000 },
        ],
        ...more,
      },
      known,
    );
  const stock = [
    { size: '270', qty: 0 },
    { size: '275mm', qty: null, add: 1000 },
    { size: '280', qty: 9 },
  ];
  const { pass, notify, sizes } = await judge({ buy_stock: stock });
  assert.deepEqual([pass, notify], [true, true]);
  assert.deepEqual(
    sizes.map(({ profitable, matched_mm, in_stock, buy_add }) => [profitable, matched_mm, in_stock, buy_add]),
    [
      [true, 270, false, undefined],
      [true, 275, true, 1000],
      [false, 280, true, undefined],
    ],
  );
  assert.equal((await judge({ buy_stock: stock.slice(0, 1) })).notify, false);
  const coloured = [
    { size: '블랙 270', qty: 0 },
    { size: '화이트 270', qty: 2 },
  ];
  assert.equal((await judge({ buy_stock: coloured })).notify, true);
  assert.partialDeepStrictEqual(await judge({}), { pass: true, notify: false, stock_unread: true });
  assert.equal((await judge({ card_ok: true })).notify, true);
  assert.match((await judge({ max_benefit_price: 200_000 })).note!, /최고 -65,000원/);
});

test('at KREAM a size is sold at the price of quick delivery, where there is one', async () => {
  const [fast, normal] = [{ price: 138_000 }, { price: 130_000 }];
  const { sizes }: SizeVerdict = await call(
    `POST ${PATHS.autoSizesKream}`,
    {
      model_no: 'DD1391-100',
      max_benefit_price: 100_000,
      buy_stock: null,
      sizes: [
        { size: '260', fast, normal },
        { size: '270', normal: fast },
        { size: '280', normal },
        { size: '290' },
      ],
    },
    known,
  );
  const [quick, same, cheaper] = sizes;
  assert.deepEqual([sizes.length, quick?.net_margin], [3, same?.net_margin]);
  assert.ok(quick!.net_margin > cheaper!.net_margin);
});

test("colours are told by the portal's names, and by the catalogue where those are silent", async () => {
  const candidates = [
    { spu: '1', full: 'DD1391-103', name: 'Dunk Low' },
    { spu: '2', full: 'ZZ0000-001', name: 'Dunk Low Navy' },
    { spu: '3', full: 'ZZ0000-002', name: 'Dunk Low Midnight Navy' },
  ];
  const colors = ['그레이', '네이비', '핑크'];
  const answer = await call(
    `POST ${PATHS.autoColours}`,
    { model_no: 'DD1391', brand: '', colors, candidates },
    known,
  );
  assert.deepEqual(answer, {
    partial: true,
    pairs: [{ full: 'DD1391-103', color: '그레이' }],
    unsure: [{ color: '네이비', options: candidates.slice(1) }],
    none: ['핑크'],
  });
});
