/** What is made of a product page, on pages as malls may have them. */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { advance } from '../../app/src/core/clock.ts';
import { colorSizes } from '../../app/src/mall/colours.ts';
import { readStockPage } from '../../app/src/mall/product-reader/stock.ts';
import { detailMedia, readShown } from '../../app/src/mall/product-reader.ts';
import type { RecipeStock, SiteRecipe } from '../../app/src/mall/recipe.ts';
import { openPage, world } from './at-malls.ts';

const ORIGIN = 'https://www.wconcept.co.kr';
const mall = world.site('wconcept');
/**
 * Gives each page a path of its own, so that no case meets what an earlier one has served.
 */
let pages = 0;
/** A page of the mall with that body. */
const serve = (body: string, path = `/test/${++pages}`) => {
  mall.serve(path, { body: `<!doctype html><meta charset="utf-8"><title>상품</title><body>${body}` });
  return ORIGIN + path;
};

/**
 * The least a recipe needs here: a label to find a benefit price by, and two places for the
 * product's price. What follows the `@` in `priceBase` names an attribute, so the price is read
 * from `data-price` and not from the text.
 */
const RECIPE: SiteRecipe = {
  id: 'mall',
  label: 'Mall',
  hosts: ['wconcept.co.kr'],
  src: 'mall',
  key: '',
  benefit: [{ label: '최적가' }],
  dpage: { price: '.sale', priceBase: '.base@data-price' },
};

test('a page tells a price, or why there is none', async () => {
  // The base price goes before the sale price if it is plausible: 95000 replaces 99,000, but 950
  // does not. A notice that the sale has ended counts where it stands for the product itself, not
  // behind a heading for other products.
  for (const [body, found] of [
    ['<p>최적가 89,000원<p class=sale>99,000원', { sale: 99_000, login_needed: false }],
    ['<p>최적가 89,000원<p class=sale>99,000원<p class=base data-price=95000>', { sale: 95_000 }],
    ['<p>최적가 89,000원<p class=sale>99,000원<p class=base data-price=950>', { sale: 99_000 }],
    ['<p>최적가 89,000원<p>로그인 시 최대 10% 할인', { login_needed: true, sale: null }],
    ['<p>비정상적인 접근입니다<p>최적가 89,000원', { error: 'blocked' }],
    ['<p>판매 종료된 상품입니다', { error: 'ended' }],
    ['<p>최적가 89,000원<p>함께 본 상품: 판매 종료된 상품입니다', { shown: [{ amount: 89_000 }] }],
  ] as const) {
    // Only the fields named in `found` are compared; the body serves as the message, to tell which
    // case failed.
    assert.partialDeepStrictEqual(await readShown(null, serve(body), RECIPE), found, body);
  }
  const path = `/test/${++pages}`;
  // Being led to the login page is an answer of its own: a login is needed, and no `sale` is
  // given, not even null.
  mall.serve(path, { status: 302, headers: { Location: `${ORIGIN}/member/login?back=1` } });
  mall.serve('/member/login', { body: '<form>로그인' });
  assert.deepEqual(await readShown(null, ORIGIN + path, RECIPE), {
    shown: [],
    texts: [],
    login_needed: true,
  });
});

test('benefits that come later than the rest of the page count, too', async () => {
  // The benefit is missing when the page loads and is added by a timer a second later. A reading
  // that stopped at the sale price would miss the 89,000, and the quick way must wait for it as
  // well.
  const late = `<p class=sale>99,000원<script>
    setTimeout(() => document.body.insertAdjacentHTML('beforeend', '<p>최적가 89,000원'), 1000)
  </script>`;
  for (const quick of [false, true]) {
    const read = await readShown(null, serve(late), RECIPE, { quick });
    assert.partialDeepStrictEqual(read, { sale: 99_000, shown: [{ amount: 89_000 }] });
  }
});

test('where nothing can be found, nothing is opened', async () => {
  const url = serve('');
  // Emptied in place, since the practice world keeps adding to this same array. What it holds
  // afterwards comes from the two readings alone.
  world.requests.length = 0;
  // Takes the benefit out of a copy and leaves `RECIPE` whole for the other tests. Without a
  // benefit to look for, or without a recipe, the answer is empty.
  const { benefit: _, ...plain } = RECIPE;
  assert.deepEqual(await readShown(null, url, plain), { shown: [], texts: [] });
  assert.deepEqual(await readShown(null, url, null, { quick: true }), { shown: [], texts: [] });
  assert.equal(world.requests.length, 0);
});

test('a page that has stood open too long is looked at anew', async () => {
  const recipe = { ...RECIPE, benefit: [{ label: '최적가', sel: '.best' }] };
  const url = serve('<p class=sale>99,000원');
  const page = await openPage(url);
  // The open page still holds the old content, with 99,000 and no `.best`. Reading 98,000 and
  // 89,000 therefore proves that the address was fetched again.
  serve('<p class=best>89,000원<p class=sale>98,000원', new URL(url).pathname);
  const read = await readShown(page, url, recipe);
  assert.partialDeepStrictEqual(read, { sale: 98_000, shown: [{ label: '최적가', amount: 89_000 }] });
  assert.equal(page.url, url);
  await page.close();
});

test('sizes from the options of a page', async () => {
  const option = (text: string, more = '') => `<option ${more}>${text}</option>`;
  const page = await openPage(serve(''));
  // The backslashes are doubled because the recipe holds the expression as text. The sold-out word
  // goes before the count: "280 5개 남음 (품절)" becomes 0, not 5.
  const NUMBERED = { qtyRe: '(\\d{1,5})개\\s*남음', soldout: '품절' };
  // Each case has the options, the recipe's stock settings and the sizes expected, written as
  // `size:count+surcharge`. Prompts such as "옵션 선택" are no sizes. A count of 12000 is cut to 9999,
  // -2 becomes 0, and an id listed twice with different or missing counts leaves the size without
  // one.
  for (const [options, stock, sizes] of [
    [option('사이즈', 'value=""') + option('270') + option('280 (인기)'), {}, ['270:-', '280:-']],
    [option('[필수] 옵션을 선택하세요', 'value="*"') + option('옵션 선택') + option('270'), {}, ['270:-']],
    [
      option('270 3개 남음') + option('280 5개 남음 (품절)'),
      { ...NUMBERED, sizeRe: '^(\\d+)' },
      ['270:3', '280:0'],
    ],
    [option('270') + option('280 (+5,000원)'), { sizeRe: '^(\\d+)' }, ['270:-', '280:-+5000']],
    [option('블랙/270') + option('화이트/270'), { sizeRe: '/(\\d+)' }, ['270:-']],
    [option('270', 'class=out') + option('280'), { soldCls: 'out' }, ['270:0', '280:-']],
    [
      option('a', 'data-size=270 data-left=12000') + option('b', 'data-size=280 data-left=0'),
      { attr: { size: 'data-size', qty: 'data-left' } },
      ['270:9999', '280:0'],
    ],
    [
      `${option('270', 'value=7')}${option('280', 'value=8')}<script>let ids = '7,8', left = [4, -2]</script>`,
      { qty: { ids: 'ids', qty: 'left' } },
      ['270:4', '280:0'],
    ],
    [
      `${option('270', 'value=7')}${option('280', 'value=8')}${option('블랙', 'value=9')}<script>let ids = '7,8,9,9', left = '4,,0'</script>`,
      { qty: { ids: 'ids', qty: 'left' } },
      ['270:4', '280:-', '블랙:-'],
    ],
    [
      '<script type="application/json">[{"s":"270","n":0,"all":true},{"s":"280","n":2,"all":false}]</script>',
      { html: { re: '"s":"(\\d+)","n":(\\d+),"all":(\\w+)', size: [1], qty: 2, unlim: [3, 'true'] } },
      ['270:999 or more', '280:2'],
    ],
    [
      '<script type="application/json">[{"s":"270","n":0},{"s":"270","n":-1},{"s":"280","n":2}]</script>',
      { html: { re: '"s":"(\\d+)","n":(-?\\d+)', size: [1], qty: 2 } },
      ['270:-', '280:2'],
    ],
  ] as [string, Partial<RecipeStock>, string[]][]) {
    // The scripts of some cases end up inside the select, too; the HTML parser keeps them there
    // and runs them.
    const url = serve(`<select>${options}</select>`);
    await page.load(url);
    const read = await readStockPage(page, url, { sel: 'option', ...stock });
    assert.ok('ok' in read, options);
    // `??` and not `||`, for a count of 0 must stay 0 and only a missing one become `-`. `cap`
    // marks a count that is a lower bound, as in "999 or more".
    const told = read.sizes.map(
      ({ size, qty, cap, add }) => `${size}:${qty ?? '-'}${cap ? ' or more' : ''}${add ? `+${add}` : ''}`,
    );
    assert.deepEqual(told, sizes, options);
  }

  // A shop's platform names colour and size together: one colour may have what the other has sold out.
  const kept = { use_stock: true, is_auto_soldout: 'T', is_selling: 'T', is_display: 'T', option_price: 1 };
  // The index sets the stock: 0 × 3 leaves none of the black one, 1 × 3 leaves three of the white
  // one.
  const items = ['블랙-270', '화이트-270'].map((option_value, at) => ({
    ...kept,
    option_value,
    stock_number: at * 3,
  }));
  // The visible option says only 270; the colours stand in the script's variable alone.
  const url = serve(`${option('270')}<script>var option_stock_data = ${JSON.stringify(items)}</script>`);
  await page.load(url);
  const read = await readStockPage(page, url, { sel: 'option', cafe24: true, sizeRe: '-(\\d+)$' });
  assert.ok('ok' in read);
  // Had the two been merged by size, the 0 of one colour or the 3 of the other would be lost.
  assert.deepEqual(
    colorSizes(read).map(({ size, qty }) => `${size}:${qty}`),
    ['블랙 270:0', '화이트 270:3'],
  );
});

test('the pictures that show a product in detail', async () => {
  const picture = (name: string, width: number, height: number) =>
    `<img src="https://image.wconcept.co.kr/${name}.svg" width=${width} height=${height}>`;
  const description = 'https://image.wconcept.co.kr/description.svg';
  // Single quotes here, because the whole is put into a double-quoted `srcdoc` below. The picture
  // thus lies two frames deep, and its address is in `data-src`, not in `src`.
  const within = `<iframe srcdoc='<img data-src=${description}>'></iframe>`;
  const url = serve(
    `${picture('detail_logo', 800, 100)}<iframe src="${ORIGIN}/detail/1"></iframe><iframe src="${ORIGIN}/chat"></iframe><iframe srcdoc="${within}"></iframe>`,
  );
  // The reading waits on the app's clock, which stands still unless it is moved, so it can't
  // simply be awaited. `finally` sets the flag after a failure as well, which ends the loop either
  // way.
  let isOver = false;
  const read = detailMedia(url).finally(() => {
    isOver = true;
  });
  while (!isOver) {
    await advance(100);
    // Real time has to pass besides the app's, so that the browser can get on with loading between
    // two steps.
    await new Promise(done => setTimeout(done, 20));
  }
  // The wide logo and the chat frame are left out. The detail frame is told by its address, while
  // the frames written into the page are searched for pictures.
  assert.deepEqual(await read, { imgs: [description], frames: [`${ORIGIN}/detail/1`] });
  assert.equal(await detailMedia('http://www.wconcept.co.kr/'), null);
});
