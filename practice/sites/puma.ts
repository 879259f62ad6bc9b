/**
 * A page for every style, its colour in the query. No number says what is left.
 *
 * Open: `label.size-option` for a size (`unavailable` when sold out is known); the `data-test-id` words `pdp-title`,
 * `item-price-pdp` and `item-sale-price-pdp`; the caption "스타일" before `398846_01`; `data-product-id` on a card's `li`;
 * the button "더 보기" below lists.
 */
import type { Answer } from '../exchange.ts';
import type { Listing } from '../listings.ts';
import { LOGIN_FORM, styleAndColour } from './commerce-cloud.ts';
import { buyButton, type Look, type Mall, mall, meta, percentOff, productData } from './mall.ts';
import { won } from './page.ts';
import { known } from './shop.ts';
import { inScript, plain, type Visit } from './site.ts';
import { pumaOrders } from './storefront-orders.ts';

const WEB = 'kr.puma.com/kr/ko';
const PRODUCT = `${WEB}/pd/{slug}/{style}.html`;
const COLOUR_KEY = 'dwvar_{style}_color';

const FACTS: Mall = {
  ...known('puma'),
  colour: '#181818',
  brands: ['푸마'],
  domains: ['puma.com'],
  session: ['dwcustomer'],
  logout: 'kr.puma.com/on/demandware.store/Sites-KR-Site/ko_KR/Login-Logout',
  my: `${WEB}/account`,
  orders: `${WEB}/account/order-history`,
  paid: 'with-shipping',
  product: `${PRODUCT}?${COLOUR_KEY}={colour}`,
  places: ({ good }) => ({
    ...styleAndColour(good.model),
    slug: good.nameEnglish.toLowerCase().replace(/[^a-z\d]+/g, '-'),
  }),
  picture: 'images.puma.com/image/upload/w_600,h_600/global/{style}/{colour}/sv01/fnd/KOR/{no}.png',
  search: `${WEB}/search?q={word}`,
  lists: { 신발: encodeURI(`${WEB}/남성/신발-1`), 남성: encodeURI(`${WEB}/남성`) },
  cards: { size: 8, next: { button: '더 보기' }, key: 'page' },
  form: { ...LOGIN_FORM, landing: `${WEB}/account` },
};

/** Puma itself writes an underscore where the markets have a hyphen. */
const styleNumber = ({ good }: Listing) => good.model.replace('-', '_');

/** What the page's program is started with: text within text. */
const flight = (listing: Listing) => {
  const { style } = styleAndColour(listing.good.model);
  const sizes = listing.options.map(({ size, left }) => ({
    [`dwvar_${style}_size`]: size.padStart(4, '0'),
    displayValue: size,
    orderable: left !== 0,
  }));
  const data = JSON.stringify({ styleNumber: styleNumber(listing), name: listing.name, sizes });
  return `<script>(self.__next_f=self.__next_f||[]).push([1,${inScript(data)}])</script>`;
};

const LOOK: Look = {
  card: ({ listing, address, picture, soldOut }) =>
    `<li data-product-id="${styleNumber(listing)}"><div class="product-tile"><a href="${plain(address)}"><img src="${picture}" alt=""></a><a class="pdp-link" href="${plain(address)}">${plain(listing.name)}</a><div class="price"><span class="sales"><span class="value" content="${listing.price}">${won(listing.price)}</span></span></div>${soldOut ? '<small>품절</small>' : ''}</div></li>`,
  behind: ({ all }) => `<p>제품 ${all.length}개</p>`,

  product: shown => {
    const { listing, address, picture, soldOut } = shown;
    const { good, name, price, options } = listing;
    const colour = good.nameEnglish.split(' ').slice(-2).join(' ');
    const sizes = options.map(({ size, left }) => {
      const [mark, off] = left === 0 ? [' unavailable', ' disabled'] : ['', ''];
      return `<label class="size-option${mark}"><input type="radio" name="size" value="${size}"${off}> ${size}</label>`;
    });
    const amount = percentOff(listing)
      ? `<strong data-test-id="item-sale-price-pdp">${won(price)}</strong> <del data-test-id="item-price-pdp">${won(good.listPrice)}</del>`
      : `<strong data-test-id="item-price-pdp">${won(price)}</strong>`;
    return {
      title: `${name} | PUMA`,
      head:
        meta({ 'og:title': `${name} | PUMA`, 'og:image': picture, 'og:url': address }) +
        productData(shown, { color: colour, model: styleNumber(listing), sku: `406${listing.no}123` }) +
        flight(listing),
      facts: `<h1 data-test-id="pdp-title">${plain(name)}</h1><p>${amount}</p><p>색상: ${plain(colour)}</p><p>스타일: ${styleNumber(listing)}</p><fieldset style="display:flex;flex-wrap:wrap;gap:.4rem;border:0;padding:0"><legend>사이즈</legend>${sizes.join('')}</fieldset>${buyButton(soldOut, ['장바구니 담기', '품절'])}`,
    };
  },

  gone: '<h1>판매 종료된 상품입니다.</h1><p>다른 제품을 만나 보세요.</p>',
};

const site = mall(FACTS, LOOK, pumaOrders(FACTS));
const page = site.pages[PRODUCT]!;

/** The key that holds the colour has the style in it. */
const product = (visit: Visit, named: Record<string, string>): Answer => {
  const url = new URL(visit.url);
  const colour = url.searchParams.get(COLOUR_KEY.replace('{style}', named.style!));
  url.searchParams.set(COLOUR_KEY, colour ?? '');
  return page({ ...visit, url }, named);
};

export const PUMA = { ...site, pages: { ...site.pages, [PRODUCT]: product } };
