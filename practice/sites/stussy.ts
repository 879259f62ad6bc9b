/**
 * A Shopify shop: every product has its data at its own address with `.js` behind it. No number says what is left.
 *
 * Open: `button.variant-button` for a size, with `is-disabled` when it is sold out; that a variant's `sku` is the style
 * number, the colour and the size (`1905000-BLAC-M`); the button "LOAD MORE" below lists.
 */
import type { Answer } from '../exchange.ts';
import type { Listing } from '../listings.ts';
import { buyButton, discount, type Look, type Mall, mall, meta, productData, shelf } from './mall.ts';
import { digits } from './page.ts';
import { known } from './shop.ts';
import { plain, type Visit } from './site.ts';
import { stussyOrders } from './stussy-orders.ts';

const WEB = 'kr.stussy.com';
const PRODUCT = `${WEB}/products/{handle}`;

const handleOf = ({ good }: Listing) =>
  `${good.model} ${good.nameEnglish}`.toLowerCase().replace(/[^a-z\d]+/g, '-');

const FACTS: Mall = {
  ...known('stussy'),
  name: 'STÜSSY',
  colour: '#000',
  brands: ['스투시'],
  session: ['_secure_account_session_id'],
  logout: `${WEB}/account/logout`,
  my: `${WEB}/account`,
  paid: 'never',
  product: PRODUCT,
  places: listing => ({ handle: handleOf(listing) }),
  picture: `${WEB}/cdn/shop/files/{model}_{no}_1.jpg`,
  search: `${WEB}/search?q={word}&type=product`,
  lists: { 신상품: `${WEB}/collections/new-arrivals`, 상의: `${WEB}/collections/tees` },
  cards: { size: 6, next: { button: 'LOAD MORE' }, key: 'page' },
  form: {
    form: 'id="customer_login"',
    user: 'name="customer[email]" placeholder="이메일"',
    password: 'name="customer[password]" placeholder="비밀번호"',
    back: 'return_to',
  },
};
const { all, addressOf, pictureOf } = shelf(FACTS);
const sold = all.filter(({ gone }) => !gone);

const skuOf = ({ good }: Listing, size: string) =>
  `${good.model}-${good.nameEnglish.split(' ').at(-1)!.slice(0, 4).toUpperCase()}-${size}`;

/** Prices are won for people, and a hundred times that for scripts. */
const record = (listing: Listing, forScripts: boolean) => {
  const { no, name, price, options, good } = listing;
  const amount = (won: number) => (forScripts ? won * 100 : `${won}.00`);
  return {
    id: Number(no),
    title: name,
    handle: handleOf(listing),
    vendor: 'Stussy',
    ...(forScripts && { price: amount(price), available: options.some(({ left }) => left !== 0) }),
    options: [{ name: 'Size', position: 1, values: options.map(({ size }) => size) }],
    images: [forScripts ? pictureOf(listing).slice('https:'.length) : { src: pictureOf(listing) }],
    variants: options.map(({ size, left }, index) => ({
      id: Number(no) * 100 + index,
      title: size,
      option1: size,
      sku: skuOf(listing, size),
      ...(forScripts && { available: left !== 0 }),
      price: amount(price),
      compare_at_price: price < good.listPrice ? amount(good.listPrice) : null,
    })),
  };
};

const LOOK: Look = {
  card: ({ listing, address, picture, soldOut }) => {
    const out = listing.options.filter(({ left }) => left === 0);
    return `<li><div class="product-card"><a href="${address}"><img src="${picture}" alt=""></a><a class="product-card__title" href="${address}">${plain(listing.name)}</a> <a class="product-card__price" href="${address}">₩${digits(listing.price)}</a>
<div>${out.map(({ size }) => `<s class="product-card__variant-overlay">${size}</s>`).join(' ')}</div>${soldOut ? '<small>SOLD OUT</small>' : ''}</div></li>`;
  },

  product: shown => {
    const { listing, address, picture, soldOut } = shown;
    const { name, price, options } = listing;
    const sizes = options.map(({ size, left }) => {
      const [mark, off] = left === 0 ? [' is-disabled', ' disabled'] : ['', ''];
      return `<li><button type="button" class="variant-button${mark}" data-value="${size}"${off}>${size}</button></li>`;
    });
    return {
      title: `${name} – STÜSSY 코리아`,
      head:
        meta({ 'og:title': name, 'og:image': picture, 'og:url': address, 'og:price:amount': price }) +
        productData(shown, { sku: skuOf(listing, options[0]?.size ?? '') }),
      facts: `<h1 class="product__title">${plain(name)}</h1><p class="product__price"><strong>₩${digits(price)}</strong> ${discount(listing)}</p><ul class="product__variants">${sizes.join('')}</ul>${buyButton(soldOut, ['장바구니에 담기', 'SOLD OUT'])}`,
    };
  },

  gone: '<h1>존재하지 않는 상품입니다.</h1><p>찾으시는 페이지가 없어요.</p>',
};

const listJson = ({ url }: Visit): Answer => {
  const size = Number(url.searchParams.get('limit')) || 30;
  const from = ((Number(url.searchParams.get('page')) || 1) - 1) * size;
  return { body: { products: sold.slice(from, from + size).map(listing => record(listing, false)) } };
};

const site = mall(FACTS, LOOK, {
  ...stussyOrders(FACTS),
  [`${WEB}/products.json`]: listJson,
  [`${WEB}/collections/{name}/products.json`]: listJson,
  [`${WEB}/search/suggest.json`]: ({ url }) => {
    const found = shelf(FACTS).search(url.searchParams.get('q') ?? '');
    const products = found.map(listing => ({
      title: listing.name,
      url: new URL(addressOf(listing)).pathname,
    }));
    return { body: { resources: { results: { products } } } };
  },
});
const page = site.pages[PRODUCT]!;

const product = (visit: Visit, named: Record<string, string>): Answer => {
  const [, handle, kind] = /^(.*)\.(js|json)$/.exec(named.handle ?? '') ?? [];
  if (!kind) return page(visit, named);
  const listing = sold.find(each => handleOf(each) === handle);
  if (!listing) return { status: 404, body: {} };
  return { body: kind === 'js' ? record(listing, true) : { product: record(listing, false) } };
};

export const STUSSY = { ...site, pages: { ...site.pages, [PRODUCT]: product } };
