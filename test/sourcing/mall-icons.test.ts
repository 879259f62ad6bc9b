/** The icons on the products of a mall's pages, seen and pressed as the user does. */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import type { SiteCardDump, SiteOverlayCard, SiteViewState } from '../../app/contract/page.ts';
import { startApp, until } from '../app.ts';
import { mouseIn } from './mall-mouse.ts';

const app = await startApp({ login: true });
after(app.quit);
await app.ui(`document.querySelector('.nav[data-page=sourcing]').click()`);

const STRANGE = 'https://shop.stranger.example';
/**
 * Before the first event this is an empty object, so the checks on url and icons are just false
 * instead of throwing.
 */
const site = () => app.events('onSite').at(-1) ?? ({} as SiteViewState);
const count = () => app.site<number>(`document.querySelectorAll('jw-compare').length`);

const visit = async (address: string) => {
  await app.api('go', address);
  await until(address, () => site().url === address && !site().loading);
  // On a slow computer the browser leaves out pictures far below, and a card without one has no icon yet.
  await app.site(`for (const image of document.images) image.loading = 'eager'`);
};
/** A mall without a recipe, whose page says this. */
const visitPage = async (body: string, path = '/sale') => {
  // The page is laid ready before the visit, which loads it at once.
  app.practice.site('stranger').serve(path, { body: `<!doctype html><title>sale</title><body>${body}` });
  await visit(STRANGE + path);
};
/**
 * Waits for the exact number, so an icon too many fails the test as surely as one too few.
 */
const scanned = (icons: number) => until(`${icons} icons`, () => site().icons === icons);

/** What the script sends to the program, which goes no further. */
const sent = () =>
  app.inside(
    async (_, requests) => {
      // This function runs in the app's process and can't use the imports above. The address is
      // worked out here and handed in, and importing it there gives the module that the app itself
      // uses.
      const { handle }: typeof import('../../app/src/core/requests.ts') = await import(requests);
      const heard = { cards: [] as SiteOverlayCard[], dump: [] as SiteCardDump[] };
      // Takes the place of the real look-up, so nothing is sent on and the list of products stays
      // as it was. Each call of sent() starts an empty record.
      handle('siteLookup', card => {
        heard.cards.push(card as SiteOverlayCard);
        return { ok: true, message: '' } as never;
      });
      handle('siteDump', dump => {
        heard.dump = dump as SiteCardDump[];
      });
      Object.assign(globalThis, { heard });
    },
    new URL('../../app/src/core/requests.ts', import.meta.url).href,
  );
const heard = () => app.inside(() => (globalThis as unknown as { heard: Heard }).heard);
interface Heard {
  cards: SiteOverlayCard[];
  dump: SiteCardDump[];
}
const tellScript = (event: string, value: unknown = null) =>
  app.inside(({ views }, event, value) => views.siteView()!.push(event, value), event, value);

const { click, middleOf } = mouseIn(app);

const IMG = '<img src="/a.jpg" style="width:200px;height:200px">';
/**
 * Without an id the length of the text serves: '다른 상품 50,000원' has 13 characters and leads to
 * /products/13. Cards with texts of equal length on one page need ids of their own.
 */
const card = (text: string, id = text.length) =>
  `<li style="width:250px"><a href="/products/${id}">${IMG}</a><div>${text}</div></li>`;

test('a press looks the product up, once, and only when the user himself presses', async () => {
  await visit('https://www.hmall.com/');
  await scanned(40);
  await sent();
  // A click made by a script is marked as untrusted by the browser, so it must not start a
  // look-up. If it did, the count at the end would be 2.
  await app.site(`document.querySelector('jw-compare').click()`);
  const [x, y] = await middleOf('jw-compare');
  // A clear layer of the mall's over its cards doesn't keep the user from the icon.
  await app.site(`document.body.insertAdjacentHTML('beforeend',
    '<div id="layer" style="position:fixed;inset:0;z-index:2147483647"></div>')`);
  await click(x, y);
  // The first press has to arrive before the second is made, or the two couldn't be told apart.
  await until('the product', async () => (await heard()).cards.length);
  // The second half of a double click.
  await click(x, y);
  // One that hides the icon does.
  await app.site(`document.getElementById('layer').style.background = 'white'`);
  await click(...(await middleOf('li:nth-child(2) jw-compare')));
  const { cards } = await heard();
  // Four presses, one product: the script's own, the repeated one and the one on a covered icon
  // count for nothing.
  assert.equal(cards.length, 1);
  assert.match(cards[0]!.url, /^https:\/\/www\.hmall\.com\/md\/pda\/itemPtc\?slitmCd=\d+$/);
  const { title, brand, price, thumb, model_no } = cards[0]!;
  assert.ok(title && brand && price && thumb && model_no, JSON.stringify(cards[0]));
  // The icon lies on a card that is a link, and the press must not open it.
  assert.equal(site().url, 'https://www.hmall.com/');
});

test('cards that come later get theirs, and none has two', async () => {
  await visit('https://www.hmall.com/md/dpa/searchSectItem');
  await scanned(40);
  // Far beyond the end of the page, which makes the mall load more cards.
  await app.site('scrollTo(0, 1e6)');
  // Compares the icons in the page with the number the script reports, so the wait ends when the
  // two agree and not halfway.
  await until('more', async () => (await count()) > 40 && site().icons === (await count()));
  const twice = `[...document.querySelectorAll('li')].filter(card => card.querySelectorAll('jw-compare').length > 1).length`;
  assert.equal(await app.site(twice), 0);
});

test('an icon stays below the bar that the mall keeps in sight', async () => {
  await visit('https://www.hmall.com/');
  await scanned(40);
  const [x, y] = await middleOf('jw-compare');
  // Tells what lies on top at that height, the icon or the mall's header, as the user's pointer
  // would meet it.
  const seenAt = (height: number) =>
    app.site<string>(`document.elementFromPoint(${x}, ${height}).closest('jw-compare, header')?.localName`);
  assert.equal(await seenAt(y), 'jw-compare');
  // Brings the middle of the icon to a height of 30, under the bar: an icon at 400 is scrolled by
  // 370. Without 'instant' a smooth scroll could still be under way at the check.
  await app.site(`scrollBy({ top: ${y} - 30, behavior: 'instant' })`);
  assert.equal(await seenAt(30), 'header');
});

test('what a card tells: its own price, and not a coupon, one struck out, or the number of likes', async () => {
  // The first card has three prices, of which 99,000 counts. The second has just a struck-out one,
  // which is then taken. The third has none, and the last box holds two products under one price,
  // so neither gets an icon.
  await visitPage(`<ul>
    ${card('덩크 로우 화이트<br><del>139,000원</del><br>99,000원<br>쿠폰 5,000원', 1)}
    ${card('에어 포스 1<br><del>129,000원</del>', 2)}
    ${card('여름 기획전', 3)}
    ${card('젤 카야노 14<br>119,000원~<br>12,045', 6)}
    </ul><ul><li style="width:450px"><a href="/products/4">${IMG}</a><a href="/products/5">${IMG}</a><p>두 상품 89,000원</p></li></ul>`);
  // Cards 1, 2 and 6.
  await scanned(3);
  await sent();
  await tellScript('site:dump');
  await until('the dump', async () => (await heard()).dump.length);
  assert.deepEqual(
    (await heard()).dump.map(({ title, url }) => [title, url]),
    [
      ['덩크 로우 화이트', `${STRANGE}/products/1`],
      ['에어 포스 1', `${STRANGE}/products/2`],
      ['젤 카야노 14', `${STRANGE}/products/6`],
    ],
  );
  await tellScript('site:click-icons', 9);
  await until('all', async () => (await heard()).cards.length === 3);
  // The 12,045 in the last card has no 원 after it and is not taken for a price.
  assert.deepEqual(
    (await heard()).cards.map(({ price }) => price),
    [99_000, 129_000, 119_000],
  );
});

test('a product page has one icon, which goes with its user to the next product', async () => {
  await visitPage(
    `<h1>덩크 로우</h1>${IMG}<table><tr><th>품번</th><td>DD1391-100</td></tr></table>
    <ul>${card('다른 상품 50,000원')}</ul>`,
    '/products/77',
  );
  // The card for another product below gets no icon here, unlike on a list page.
  await scanned(1);
  assert.equal(await count(), 1);
  await sent();
  // The icon can be there before the product's number has been read, so it is pressed until a card
  // with the number arrives.
  await until('the model', async () => {
    await tellScript('site:click-icons');
    return (await heard()).cards.some(({ model_no }) => model_no === 'DD1391-100');
  });
  // The address changes without a load, and the script has to notice by itself that the product is
  // another.
  await app.site(`history.pushState(null, '', '/products/78');
    document.querySelector('td').textContent = 'CW2288-111'`);
  await until('the next model', async () => {
    await tellScript('site:click-icons');
    // Number and address must be right in the same card: the old number under the new address
    // would mix two products.
    return (await heard()).cards.some(({ model_no, url }) => model_no === 'CW2288-111' && url.endsWith('78'));
  });
  assert.equal(await count(), 1);
});

test('of a page without products it is said that there are none', async () => {
  await visitPage('<h1>고객센터</h1>', '/help');
  const none = '상품 0개 확인 · 비교 아이콘 0개';
  await until('what was found', () => app.ui(`siteState.textContent === '${none}'`));
});

test('a page that keeps its visitor out is told and left alone', async () => {
  // The frame loads nothing; its address alone speaks of a captcha. The card beside it looks like
  // a product and must not hide that.
  await visitPage(
    `<iframe src="about:blank#captcha" width="300" height="100"></iframe>${card('신발 50,000원')}`,
  );
  await until('the captcha', () => site().state === 'blocked' && site().reason === '캡차 화면');
  await visitPage('<input type="password">');
  await until('the login', () => site().state === 'login');
  assert.equal(await count(), 0);
});

test('pictures of any host show in the program itself, fetched as by a stranger', async () => {
  const address = 'https://image.hmall.com/static/7/3/4100371_0.jpg';
  await app.site(`document.cookie = 'member=1; domain=hmall.com'`);
  // Emptied so that the request found below is the one made by the program's own page.
  app.practice.requests.length = 0;
  // Resolves on failure too, where the width is 0, so a picture that doesn't load fails the check
  // at once instead of hanging.
  const width = await app.ui<number>(`new Promise(done => {
    const image = Object.assign(new Image(), { src: '${address}' });
    image.onload = image.onerror = () => done(image.naturalWidth);
  })`);
  assert.equal(width, 400);
  const { headers } = app.practice.requests.find(({ host }) => host === 'image.hmall.com')!;
  assert.deepEqual([headers.cookie, headers.referer, headers.origin], [undefined, undefined, undefined]);
});
