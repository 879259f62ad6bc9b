/**
 * Pages made by the server, with the answers from which it made them. Every colour has a page of its own, under its
 * style code.
 *
 * Open: `window.__APOLLO_STATE__` as the place of those answers; the picture's name, `{style code}_LM6.jpg`, from which
 * the model number can be read (the address has it without hyphens); the classes beginning `ProductInfo_name` and
 * `ProductInfo_price`; the caption "최대혜택가".
 */
import { isSoldOut, type Listing, type Option, PLENTY } from '../listings.ts';
import { kolonOrders } from './kolonmall-orders.ts';
import {
  benefits,
  buyButton,
  discount,
  importNote,
  type Look,
  type Mall,
  mall,
  meta,
  pairs,
  percentOff,
  productData,
  shelf,
} from './mall.ts';
import { won } from './page.ts';
import { known } from './shop.ts';
import { inScript, plain } from './site.ts';

const WEB = 'www.kolonmall.com';

/**
 * The spread stands first, so a key written below it replaces the same key from
 * known('kolonmall'). shelf, mall and kolonOrders are all given this one object, so an address
 * pattern changed here changes for all three.
 */
const FACTS: Mall = {
  ...known('kolonmall'),
  colour: '#000',
  session: ['KOLON_MEMBER'],
  logout: `${WEB}/Logout`,
  my: `${WEB}/MyPage`,
  orders: `${WEB}/MyPage/OrderList`,
  product: `${WEB}/Product/{code}`,
  picture: 'images.kolonmall.com/Prod_Img/10010000/2025/LM6/{no}/{model}_LM6.jpg',
  search: `${WEB}/Search?keyword={word}`,
  lists: {
    베스트: `${WEB}/Best?categoryCode=133010010000`,
    슈즈: `${WEB}/Category/List/133010010500?sort=newProduct-desc`,
  },
  cards: { size: 100, next: 'scroll', key: 'page' },
  form: { user: 'name="id" placeholder="아이디"', password: 'name="password" placeholder="비밀번호"' },
};
const { addressOf, pictureOf } = shelf(FACTS);

/**
 * The product pattern ends in {code}, so the last segment of the address is the code:
 * /Product/ABC123 gives ABC123. A query or a closing slash added to that pattern would end up in
 * the code.
 */
const codeOf = (listing: Listing) => addressOf(listing).split('/').at(-1);
const state = (data: object) => `<script>window.__APOLLO_STATE__=${inScript(data)}</script>`;

/**
 * Serves both the lists and the product page, which spreads it and adds the variants. The price
 * here is listing.price, while the product page prints offer.price in its markup.
 */
const resultOf = (listing: Listing) => ({
  __typename: 'product',
  code: codeOf(listing),
  name: listing.name,
  supplierBrandName: listing.good.brand,
  soldOutYn: isSoldOut(listing) ? 'Y' : 'N',
  price: {
    __typename: 'price',
    price: listing.price,
    wishPrice: listing.good.listPrice,
    discountRate: percentOff(listing),
  },
  representationImage: pictureOf(listing),
});

/**
 * The code is the option's place in the list, counted from one and padded: index 0 gives 001,
 * index 11 gives 012. Reordering the options therefore changes their codes. An option without a
 * count is in stock at PLENTY; the ?? lets a real 0 through, where || would turn a sold out size
 * into a full one.
 */
const variantOf = ({ size, left }: Option, index: number) => ({
  __typename: 'variant',
  code: String(index + 1).padStart(3, '0'),
  options: [{ __typename: 'option', qualifier: 'size', name: '사이즈', value: size }],
  legacySize: size,
  stock: {
    __typename: 'stock',
    stockLevelStatus: left === 0 ? 'outOfStock' : 'inStock',
    stockLevel: left ?? PLENTY,
  },
});

/**
 * Compares with exactly 0, as variantOf does, so that the button and the state agree: an option
 * without a count stays open for choice.
 */
const sizes = ({ options }: Listing) =>
  options.map(
    ({ size, left }) =>
      `<li><button type="button"${left === 0 ? ' disabled' : ''}>${size}${left === 0 ? ' 품절' : ''}</button></li>`,
  );

const LOOK: Look = {
  card: ({ listing, address, picture, soldOut }) =>
    `<li><a href="${address}"><img src="${picture}" alt="" loading="lazy"><b>${listing.good.brand}</b><span>${plain(listing.name)}</span><span>${discount(listing)} ${won(listing.price)}</span>${soldOut ? '<small>품절</small>' : ''}</a></li>`,

  // The count is of all goods found and the results are of this part alone, so a reader of one
  // part can tell that there are more.
  behind: ({ all, part }) => state({ page: { totalCount: all.length }, results: part.map(resultOf) }),

  product: shown => {
    const { listing, offer, picture, address, soldOut } = shown;
    const { good } = listing;
    const title = `${listing.name} | 코오롱몰`;
    return {
      title,
      head:
        meta({ 'og:title': title, 'og:image': picture, 'og:url': address }) +
        productData(shown, { sku: good.model }) +
        state({ product: { ...resultOf(listing), variants: listing.options.map(variantOf) } }),
      facts: `<a href="/Brands/${good.brandEnglish}">${good.brand}</a><h1 class="ProductInfo_name__Zk2">${plain(listing.name)}</h1>
<p>${discount(listing)} <strong class="ProductInfo_price__a8Q">${won(offer.price)}</strong></p>${benefits('최대혜택가', offer)}<p>${offer.card.name} 결제 시 ${won(offer.card.off)} 할인</p>${importNote(listing)}
<ul>${sizes(listing).join('')}</ul>${buyButton(soldOut, ['바로구매', '품절'])}${pairs([['상품코드', codeOf(listing) ?? '']])}`,
    };
  },

  gone: '<h1>판매 종료된 상품입니다.</h1>',
};

export const KOLONMALL = mall(FACTS, LOOK, kolonOrders(FACTS));
