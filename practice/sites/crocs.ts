/**
 * A page for every style with all its colours, grouped by what they cost; lists that scripts draw. No number says what
 * is left.
 *
 * Open: `li.sf-product_size` for a size, with `sf-product_size--disabled` and "품절" when it is sold out; the list's own
 * index, in place of which the cards come from the page itself a little later.
 */
import type { Listing } from '../listings.ts';
import { LOGIN_FORM, styleAndColour } from './commerce-cloud.ts';
import { buyButton, type Look, type Mall, mall, meta, pairs, productData, shelf } from './mall.ts';
import { won } from './page.ts';
import { known } from './shop.ts';
import { inScript, plain, redirect } from './site.ts';
import { crocsOrders } from './storefront-orders.ts';

const WEB = 'www.crocs.co.kr';
const ROUTES = `${WEB}/on/demandware.store/Sites-crocs_kr-Site/ko_KR`;

const FACTS: Mall = {
  ...known('crocs'),
  colour: '#4ba82e',
  brands: ['크록스'],
  session: ['dwcustomer'],
  logout: `${ROUTES}/Login-Logout`,
  my: `${ROUTES}/Account-Show`,
  orders: `${ROUTES}/Order-History`,
  paid: 'with-shipping',
  product: `${WEB}/p/{slug}/{style}.html?cid={colour}`,
  // Fills the places in the addresses of the product and its picture. The model is split at its
  // hyphen, so 10001-001 gives style 10001 and colour 001. The slug leaves out the last word of
  // the English name, the colour: "Classic Clog Black" becomes classic-clog.
  places: ({ good }) => ({
    ...styleAndColour(good.model),
    slug: good.nameEnglish.split(' ').slice(0, -1).join('-').toLowerCase(),
  }),
  picture: 'media.crocs.com/images/t_pdphero/f_auto/products/{style}_{colour}_ALT100/{no}.png',
  search: `${WEB}/search?q={word}`,
  lists: { 신발: `${WEB}/c/all/footwear` },
  cards: { size: 24, next: 'scroll', key: 'page', late: true },
  form: { ...LOGIN_FORM, landing: `${ROUTES}/Account-Show` },
};
const { all, addressOf } = shelf(FACTS);

/**
 * The list price is struck through only when the price is really lower; equal prices show one
 * number.
 */
const costOf = ({ price, good }: Listing) =>
  price < good.listPrice
    ? `<span class="sf-product_price"><s>${won(good.listPrice)}</s> <strong class="sf-u-color-sale">${won(price)}</strong></span>`
    : `<span class="sf-product_price"><strong>${won(price)}</strong></span>`;

/** The colours of the style, those of one price together. */
const swatches = (listing: Listing) => {
  const { style } = styleAndColour(listing.good.model);
  // The listing itself is part of its family, so its own colour is among the swatches; colours
  // that are gone are left out.
  const family = all.filter(({ good, gone }) => !gone && styleAndColour(good.model).style === style);
  // Both prices make up the key, because costOf shows both: two colours at 49,900 with list prices
  // of 59,900 and 69,900 need a group each. For the same reason the first of a group can stand for
  // all when its cost is written.
  const groups = Map.groupBy(family, ({ price, good }) => `${price} ${good.listPrice}`);
  const shown = [...groups.values()].map(group => {
    const colours = group.map(each => {
      // This compares objects, not numbers, so the listing has to be the very one that the shelf
      // holds; a copy would leave no colour marked.
      const active = each === listing ? ' sf-product_color-swatch--active' : '';
      const name = each.good.nameEnglish.split(' ').at(-1)!;
      return `<li><a class="sf-product_color-swatch${active}" href="${addressOf(each)}" title="${name}">${active ? `<b>${name}</b>` : name}</a></li>`;
    });
    return `<div class="sf-product-swatch-group-wrapper">${costOf(group[0]!)}<ul>${colours.join('')}</ul></div>`;
  });
  return shown.join('');
};

const LOOK: Look = {
  card: ({ listing, address, picture, soldOut }) =>
    `<li><div class="sf-product-card"><a href="${address}"><img src="${picture}" alt=""><span class="sf-product-card_name">${plain(listing.name)}</span></a><span>${won(listing.price)}</span>${soldOut ? '<small>품절</small>' : ''}</div></li>`,

  product: shown => {
    const { listing, address, picture, soldOut } = shown;
    const { good, name, options } = listing;
    // Only a left of exactly 0 marks a size as sold out. A known number that is low is treated
    // like an unknown one, and the page tells neither.
    const sizes = options.map(({ size, left }) =>
      left === 0
        ? `<li class="sf-product_size sf-product_size--disabled disabled">${size} 품절</li>`
        : `<li class="sf-product_size">${size}</li>`,
    );
    // These pairs are not in the page as it is sent, only as a string within its script, which
    // puts them into the empty element after 300 ms. Whoever reads the model number from the
    // document has to wait for that.
    const notices = pairs([
      ['제품번호', good.model],
      ['색상', good.nameEnglish.split(' ').at(-1)!],
      ['제조국', '베트남'],
    ]);
    return {
      title: `크록스 코리아 공식 온라인 스토어`,
      head:
        meta({ 'og:title': '크록스 코리아', 'og:image': picture, 'og:url': address }) + productData(shown),
      facts: `<h1>${plain(name)}</h1>${swatches(listing)}<p>사이즈</p><ul>${sizes.join('')}</ul>${buyButton(soldOut, ['장바구니 담기', '품절'])}`,
      more: `<h2>상품정보제공고시</h2><div id="react-content"></div><script>setTimeout(()=>{document.getElementById('react-content')?.insertAdjacentHTML('beforeend',${inScript(notices)})},300)</script>`,
    };
  },

  gone: '<h1>존재하지 않는 상품입니다.</h1><p>다른 크록스를 만나 보세요.</p>',
};

export const CROCS = mall(FACTS, LOOK, {
  ...crocsOrders(FACTS),
  // The search form's older route passes its whole query on, question mark included, so the word
  // arrives at the search page unchanged.
  [`${ROUTES}/Search-Show`]: ({ url }) => redirect(`https://${WEB}/search${url.search}`),
});
