/** What the malls' own interfaces tell beside the ordinary case, and what is made of a refusal. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { colorSizes } from '../../app/src/mall/colours.ts';
import { STOCK_API } from '../../app/src/mall/interfaces.ts';
import { readItemNav } from '../../app/src/mall/page-reader.ts';
import { readShown } from '../../app/src/mall/product-reader.ts';
import { recipeFor } from '../../app/src/mall/recipes.ts';
import { ST11_API } from '../../app/src/mall/sites/st11.ts';
import { cjStock } from '../../app/src/mall/stock/cj.ts';
import { elandStock } from '../../app/src/mall/stock/eland.ts';
import { lfInfo } from '../../app/src/mall/stock/lf.ts';
import { lotteonBundleStock, lotteonSizes } from '../../app/src/mall/stock/lotteon.ts';
import { nikeInfo } from '../../app/src/mall/stock/nike.ts';
import { PLENTY, peculiarAt } from '../../practice/listings.ts';
import { GRANDSTAGE } from '../../practice/sites/abcmart.ts';
import { CJONSTYLE } from '../../practice/sites/cjonstyle.ts';
import { LFMALL } from '../../practice/sites/lfmall.ts';
import { LOTTEON } from '../../practice/sites/lotteon.ts';
import { NIKE } from '../../practice/sites/nike/index.ts';
import { openPage, world } from './at-malls.ts';

test('the products of a Lotte ON bundle come with their sizes', async () => {
  const bundle = peculiarAt('lotteon', 'bundle')!;
  const members = await lotteonBundleStock(LOTTEON.addressOf!(bundle));
  // Order counts as well: products and their sizes must come as the practice listing has them,
  // each number with `LO` before it.
  assert.deepEqual(
    members?.map(({ spd, sizes }) => [spd, sizes.map(({ size, qty }) => [size, qty])]),
    bundle.members.map(({ no, options }) => [`LO${no}`, options.map(({ size, left }) => [size, left])]),
  );
});

test('the size stays behind the long name of a product in a CJ bundle', async () => {
  const bundle = peculiarAt('cjonstyle', 'bundle')!;
  const read = await cjStock(CJONSTYLE.addressOf!(bundle));
  assert.ok(read && 'ok' in read);
  // The label holds product name and size, so only its last word is compared. A practice option
  // without a count is expected as `PLENTY`.
  assert.deepEqual(
    read.sizes.map(({ size, qty }) => [size.split(' ').at(-1), qty]),
    bundle.members.flatMap(({ options }) => options.map(({ size, left }) => [size, left ?? PLENTY])),
  );
});

test('an option of Lotte ON is named by its values: colours stand beside the size, other choices in it', () => {
  // On sale unless `more` says otherwise; being spread last, it replaces the status or adds
  // fields.
  const item = (stkQty: number, more = {}) => ({ sitmNoSlStatCd: 'SALE', stkQty, ...more });
  const value = (code: string, label: string) => ({ value: code, label });
  const answer = (options: object[], map: object) => ({
    data: { optionInfo: { optionList: [{ options }], optionMappingInfo: map } },
  });
  // The keys of the map join the values' codes with an underscore: `C1_S2` is black in 280. Its
  // status says sold out, which outweighs the 5 pieces still given, so the count becomes 0.
  const coloured = lotteonSizes(
    answer([value('C1', '블랙'), value('S1', '270'), value('S2', '280')], {
      C1_S1: item(3),
      C1_S2: item(5, { sitmNoSlStatCd: 'SOUT' }),
    }),
  );
  assert.deepEqual(
    coloured?.optRows?.map(({ size, opt, qty }) => [size, opt, qty]),
    [
      ['270', '블랙/270', 3],
      ['280', '블랙/280', 0],
    ],
  );
  // The mall keeps no count of `A_B` (`stkMgtYn` is N), so its 0 doesn't mean sold out: the size
  // is there, its count unknown. `B` has no count and no such mark, and is left out.
  const chosen = lotteonSizes(
    answer([value('A', '긴팔'), value('B', '신발/100')], {
      A_B: item(0, { stkMgtYn: 'N' }),
      // Nobody says how many of it there are.
      B: { sitmNoSlStatCd: 'SALE' },
    }),
  );
  assert.deepEqual(
    chosen?.sizes.map(({ size, qty, avail }) => [size, qty, avail]),
    [['긴팔 100', null, true]],
  );
  assert.equal(lotteonSizes({ data: null }), null);
});

test("LF mall's name, prices and coupons", async () => {
  // What is expected comes from the same practice listing as the address, so the test holds no
  // prices of its own.
  const listing = LFMALL.listings![0]!;
  const info = await lfInfo(LFMALL.addressOf!(listing));
  assert.equal(info?.name, listing.name);
  assert.equal(info.brand, listing.good.brand);
  assert.deepEqual([info.original, info.sale], [listing.good.listPrice, listing.price]);
  assert.equal(info.coupons.length, 1);
  // An address without a product number gives null.
  assert.equal(await lfInfo('https://www.lfmall.co.kr/app/product/'), null);
});

test('at LF mall an option keeps the whole name of its first choice, where a model number may stand', async () => {
  // One first choice with a single size behind it, nested as the mall's interface answers.
  const first = (name: string) => ({
    optionValue: name,
    productDetailOptionItemDTOList: [{ optionValue: '270', stockQuantity: 3 }],
  });
  const items = [first('LF1234-001/블랙'), first('LF1234-002/화이트')];
  const body = { body: { productOptionDTO: { productOptionItemDTOList: items } } };
  // The number in this path has to match that of the product address below, from which the reader
  // takes it.
  world.site('lfmall').serve('/product/detail/v1/options/4100371', { body, times: 1 });
  const stock = await STOCK_API.lf!('https://www.lfmall.co.kr/app/product/4100371');
  assert.ok(stock && 'ok' in stock);
  // The size drops the model number and keeps the colour. `opt` keeps it all, for the number may
  // be what tells one model's options from another's.
  assert.deepEqual(
    stock.sizes.map(({ size, opt }) => [size, opt]),
    [
      ['블랙 270', 'LF1234-001/블랙'],
      ['화이트 270', 'LF1234-002/화이트'],
    ],
  );
});

test("Nike's feed: name, prices, picture and the mall's own word for what is left", async () => {
  // A listing with a sold-out size is picked on purpose; without one the check of `OOS` below
  // would see only one side.
  const listing = NIKE.listings!.find(({ options }) => options.some(({ left }) => left === 0))!;
  const url = NIKE.addressOf!(listing);
  const info = await nikeInfo(url);
  assert.deepEqual([info?.id, info?.name], [listing.good.model, listing.name]);
  assert.deepEqual([info?.original, info?.sale], [listing.good.listPrice, listing.price]);
  assert.match(info!.thumb, /^https:\/\/static\.nike\.com\//);
  const stock = await STOCK_API.nike!(url);
  assert.ok(stock && 'ok' in stock && stock.levels);
  // Holds in both directions: a size marked `OOS` must be unavailable, and an unavailable one must
  // be marked so.
  for (const { size, avail } of stock.sizes) assert.equal(stock.levels[size] === 'OOS', !avail, size);
});

test('ABC-Mart is asked under the name under which it shows the product', async () => {
  const listing = GRANDSTAGE.listings![0]!;
  // With the mall's main name failing, an answer can only have come under the name of the shop in
  // the address. The face is set back before the checks, since later tests use the same mall.
  world.site('abcmart').face = 'failing';
  const stock = await STOCK_API.artmall!(GRANDSTAGE.addressOf!(listing));
  world.site('abcmart').face = 'normal';
  assert.ok(stock && 'ok' in stock);
  assert.equal(stock.sizes.length, listing.options.length);
});

test('what an option costs on top counts, though none is left at the price of the product', async () => {
  // The only option, and it costs 9000 on top. Measured against the cheapest option it would cost
  // nothing more, so the surcharge must be taken as the mall gives it.
  const option = {
    optnName: '270',
    sellStatCode: '10001',
    orderPsbltQty: 2,
    optionPrice: { optnAddAmt: 9000 },
  };
  world.site('abcmart').serve('/product/info', { body: { productOption: [option] }, times: 1 });
  const stock = await STOCK_API.artmall!('https://abcmart.a-rt.com/product?prdtNo=4100371');
  assert.ok(stock && 'ok' in stock);
  assert.deepEqual(
    stock.sizes.map(({ size, add }) => [size, add]),
    [['270', 9000]],
  );
});

test('at 11st two colours stay apart, whether they are chosen with the size or before it', async () => {
  const path = '/products/4100371';
  /** The options with what is left of them, or of size 270 behind them. */
  const read = async (choices: number, options: [name: string, left: number][]) => {
    // The options are numbered `1:1`, `1:2` and so on; the answers served below are found by these
    // numbers.
    const items = options.map(
      ([name, left], at) =>
        `<li data-optno="1:${at + 1}" data-dtloptnm="${name}" data-stckqty="${left}">${name}</li>`,
    );
    const site = world.site('st11');
    // What the mall tells once a first choice is made: size 270 with that option's count. The
    // number goes into the path encoded, `1:2` as `1%3A2`, or the request would not meet this
    // answer.
    for (const [at, [, stckQty]] of options.entries()) {
      const behind = `${path}${ST11_API.behind}${encodeURIComponent(`1:${at + 1}`)}`;
      site.serve(behind, { body: { infoList: [{ dtlOptNm: '270', stckQty }] } });
    }
    // `selOptCnt` tells the reader whether the options listed are complete or have a size still to
    // be asked for behind them.
    site.serve(path, { body: `selOptCnt: ${choices}${items.join('')}`, times: 1 });
    const stock = await STOCK_API.st11!(`https://www.11st.co.kr${path}`);
    assert.ok(stock && 'ok' in stock);
    return colorSizes(stock).map(({ size, qty }) => [size, qty]);
  };
  // With one choice the name holds the size already; with two, 270 comes from the answer behind
  // it. The leading number is dropped, so "02.HQ6901/화이트" ends as "화이트 270". A word both names
  // share, such as 코어 or 나이키, doesn't tell them apart and goes as well.
  const cases: [choices: number, named: string[], read: string[]][] = [
    [1, ['01.블랙/270', '02.화이트/270'], ['블랙 270', '화이트 270']],
    [1, ['01.270', '02.280'], ['270', '280']],
    // What stands before the size is another size, or would hide it.
    [1, ['US 9/270', 'US 10/280'], ['270', '280']],
    [1, ['S/M', 'L/XL'], ['M', 'XL']],
    [2, ['블랙/화이트', '그레이/화이트'], ['블랙 270', '그레이 270']],
    // Sizes are known by their digits, which a model number would hide.
    [2, ['01.HQ6900/블랙 신상', '02.HQ6901/화이트'], ['블랙 270', '화이트 270']],
    [2, ['1호 블랙', '2호 블랙'], ['1호 270', '2호 270']],
    [2, ['코어 블랙/화이트', '코어 화이트/블랙'], ['블랙 270', '화이트 270']],
    [2, ['나이키/블랙', '나이키/화이트'], ['블랙 270', '화이트 270']],
  ];
  for (const [choices, [first, second], [one, other]] of cases) {
    // Different counts, one of them 0, show at once if two options are merged or their counts
    // swapped.
    const options: Parameters<typeof read>[1] = [
      [first!, 0],
      [second!, 5],
    ];
    assert.deepEqual(await read(choices, options), [
      [one, 0],
      [other, 5],
    ]);
  }
});

test('what a broken mall shows is no product', async () => {
  const url = 'https://www.ssg.com/item/itemView.ssg?itemId=4100371';
  const page = await openPage(url);
  // Set only after the page has opened, so that the view exists and the mall breaks under the
  // readings alone.
  world.site('ssg').face = 'failing';
  const recipe = recipeFor(url)!;
  const reads = [readShown(null, url, recipe, { quick: true }), readItemNav(page, recipe, '4100371')];
  for (const read of await Promise.all(reads)) {
    // Should a reading take the broken page for a product, the failed check shows the name it
    // found.
    assert.equal('error' in read ? read.error : read.name, 'fetch_failed');
  }
});

test('a mall that keeps its visitor out says so; an address without a number is nothing', async () => {
  // The keys are those of `STOCK_API`, which differ from the practice sites' names: `artmall` is
  // `abcmart` there and `tnf` is `northface`. Hence the separate list of sites below.
  const refusing = {
    lf: 'https://www.lfmall.co.kr/app/product/4100371',
    lotteon: 'https://www.lotteon.com/p/product/LO4100371',
    eland: 'https://www.elandmall.co.kr/i/item?itemNo=4100371',
    cj: 'https://display.cjonstyle.com/p/item/4100371',
    ssf: 'https://www.ssfshop.com/NIKE/GM00254100371/good',
    galleria: 'https://www.galleria.co.kr/goods/initDetailGoods.action?goods_no=4100371',
    st11: 'https://www.11st.co.kr/products/4100371',
    artmall: 'https://abcmart.a-rt.com/product?prdtNo=4100371',
    tnf: 'https://www.thenorthfacekorea.co.kr/product/NJ1DP75A',
    shoemarker: 'https://www.shoemarker.co.kr/ASP/Product/ProductDetail.asp?ProductCode=4100371',
  };
  const shops = ['st11', 'abcmart', 'northface', 'shoemarker'] as const;
  for (const id of [...shops, 'lfmall', 'lotteon', 'elandmall', 'cjonstyle', 'ssf', 'galleria'] as const) {
    world.site(id).face = 'blocked';
  }
  for (const [api, url] of Object.entries(refusing)) {
    assert.deepEqual(await STOCK_API[api]!(url), { error: 'blocked' }, api);
    // Only the origin is left, without path or query, and so without a product number. The answer
    // must then be null although the mall is still blocking.
    const home = new URL('/', url).href;
    if (api !== 'eland') assert.equal(await STOCK_API[api]!(home), null, api);
  }
  // For eland an address without a number gives an error and not null. It must not be `blocked`,
  // which would blame the mall for an address that names no product.
  const unread = await elandStock('https://www.elandmall.co.kr/');
  assert.ok('error' in unread && unread.error !== 'blocked');
});
