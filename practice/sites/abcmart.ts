/**
 * ABC-Mart and GRAND STAGE are one shop under two names. What is left of a size stands in the page and in an interface
 * that answers only the page's own scripts.
 *
 * Open: `optnColorName` of an option, where a product has two colours; the caption "최대혜택가"; the code `10002` of an
 * option that is not sold now; that "색상코드" repeats the end of the style code.
 */
import type { Answer } from '../exchange.ts';
import { isSoldOut, type Listing, PLENTY } from '../listings.ts';
import { abcOrders } from './abcmart-orders.ts';
import {
  benefits,
  buyButton,
  importNote,
  type Look,
  limitNote,
  type Mall,
  mall,
  meta,
  optionName,
  pairs,
  percentOff,
  shelf,
} from './mall.ts';
import { digits, won } from './page.ts';
import { plain, type Visit } from './site.ts';

const [ON_SALE, NOT_NOW] = ['10001', '10002'];

/** The end of a model number is the colour's, where it has such an end. */
const colourCode = ({ good }: Listing) => /-(\w+)$/.exec(good.model)?.[1] ?? '001';

/**
 * Options are numbered from 1 in the listing's order, as in the buttons that `sizes` draws, so
 * both must go through the options alike or a number would mean two different sizes. A `left` of
 * null stands for plenty, and only an exact 0 makes an option unsellable. The total stock is one
 * above what can be ordered, so an option with 0 left still shows a total of 1.
 */
const productRecord = (listing: Listing, picture: string) => {
  const { no, good, name, price, options } = listing;
  return {
    prdtNo: no,
    prdtName: name,
    engPrdtName: good.nameEnglish,
    brand: { brandNo: '000050', brandName: good.brand, brandEnName: good.brandEnglish },
    styleInfo: good.model,
    prdtColorInfo: colourCode(listing),
    displayProductPrice: price,
    displayDiscountRate: percentOff(listing),
    productPrice: { normalAmt: good.listPrice, sellAmt: price },
    productImage: [{ imageUrl: picture, titleYn: 'Y' }],
    productOption: options.map(({ colour, size, left, extra }, index) => ({
      prdtOptnNo: String(index + 1),
      optnName: size,
      optnColorName: colour,
      orderPsbltQty: left ?? PLENTY,
      totalStockQty: (left ?? PLENTY) + 1,
      totalOrderQty: 1,
      sellStatCode: left === 0 ? NOT_NOW : ON_SALE,
      useYn: 'Y',
      sortSeq: index + 1,
      optionPrice: { optnAddAmt: extra },
    })),
  };
};

/**
 * Sizes appear twice: PRDT_OPTION names them all, sold out or not, and SIZE_LIST pairs each with
 * its stock, as in `260:3,270:0`. Only the second tells which of them can be had.
 */
const searchRecord = (listing: Listing, picture: string) => ({
  PRDT_NO: listing.no,
  PRDT_NAME: listing.name,
  BRAND_NAME: listing.good.brand,
  PRDT_IMAGE_URL: picture,
  PRDT_DC_PRICE: listing.price,
  NRMAL_AMT: listing.good.listPrice,
  PRDT_OPTION: listing.options.map(({ size }) => size).join(','),
  SIZE_LIST: listing.options.map(({ size, left }) => `${size}:${left ?? PLENTY}`).join(','),
  COLOR_ID: colourCode(listing),
  SOLD_OUT: isSoldOut(listing) ? 'y' : 'n',
});

const sizes = ({ options }: Listing) => {
  // The place in the list gives the option its number, so options that are sold out are drawn as
  // disabled and not filtered out; leaving them out would shift the numbers after them.
  const items = options.map((option, index) => {
    const { left, extra } = option;
    const name = optionName(option);
    // The surcharge stands only in the button's text, and only when it isn't 0. The data attribute
    // keeps the bare name, so a script can compare it without cutting anything off.
    return `<li data-product-type="option" data-product-option-no="${index + 1}" data-product-option-name="${name}" data-product-option-quantity="${left ?? PLENTY}"${left === 0 ? ' class="disabled"' : ''}><button type="button"${left === 0 ? ' disabled' : ''}>${name}${extra ? ` (+${won(extra)})` : ''}</button></li>`;
  });
  return `<ul class="size-list">${items.join('')}</ul>`;
};

/** The price before, the discount, and what is left of it. */
const prices = (listing: Listing) => {
  const { good, price } = listing;
  const cost = (amount: number) => `<span class="price-cost">${digits(amount)}</span>`;
  // Without a discount there is a single price, with no crossed-out one and no percentage.
  if (!percentOff(listing)) return `<strong>${cost(price)}원</strong>`;
  // The discount is the price minus the list price and so comes out negative: 89000 against 119000
  // is shown as -30000.
  return `<del>${cost(good.listPrice)}원</del> <em class="price-sale-percent">${percentOff(listing)}%</em> <strong>${cost(price)}원</strong> <small>할인 ${cost(price - good.listPrice)}원</small>`;
};

/**
 * Both shops share this look, so it names no host: addresses and pictures come in as arguments,
 * and the one link written out here is relative.
 */
const LOOK: Look = {
  card: ({ listing, address, picture, soldOut }) => {
    const { no, good, price, name } = listing;
    // A percentage of 0 is falsy, which leaves the old price and the percentage out of the card.
    const off = percentOff(listing);
    return `<li class="prod-item" data-product-no="${no}"><a class="prod-link" href="${address}" data-style-info="${good.model}" data-prdt-color-info="${colourCode(listing)}"><div class="img-wrap"><img src="${picture}" alt=""></div>
<span class="prod-brand">${good.brand}</span><span class="prod-name">${plain(name)}</span><span class="price-cost">${digits(price)}</span>${off ? `<del class="price-normal-cost">${digits(good.listPrice)}</del> <em class="price-sale-percent">${off}%</em>` : ''}${soldOut ? '<small>품절</small>' : ''}</a></li>`;
  },

  product: ({ listing, address, picture, offer, soldOut }) => {
    const { good, name } = listing;
    return {
      title: `${name} | ${good.brand}`,
      head: meta({ 'og:title': name, 'og:image': picture, 'og:url': address }),
      facts: `<a class="btn-brand" href="/product/brand/page?brandNo=000050">${good.brand}</a><h1 class="prod-name">${plain(name)}</h1>
<p class="prod-price">${prices(listing)}</p>${benefits('최대혜택가', offer)}<p>${offer.card.name} 결제 시 ${won(offer.card.off)} 즉시할인</p>${importNote(listing)}${limitNote(listing)}<p>사이즈 선택</p>${sizes(listing)}${buyButton(soldOut, ['바로구매', '품절'])}`,
      more: `<h2>상품정보 고시</h2>${pairs([
        ['스타일코드', good.model],
        ['색상코드', colourCode(listing)],
        ['제조국', '베트남'],
      ])}`,
    };
  },

  gone: '<h1>판매 종료된 상품입니다.</h1><p>다른 상품을 찾아보세요.</p>',
};

/**
 * The id is also the subdomain, so it fixes the shop's addresses as well as its name in the
 * program.
 */
const shoeShop = (id: string, name: string, colour: string) => {
  const host = `${id}.a-rt.com`;
  // The same facts go to the shelf, the orders and the mall. An address changed here therefore
  // moves the page and whatever is built from it together.
  const facts: Mall = {
    id,
    name,
    colour,
    domains: [host],
    session: ['UID'],
    home: `${host}/`,
    login: `${host}/login`,
    logout: `${host}/logout`,
    my: `${host}/mypage`,
    orders: `${host}/mypage/order`,
    product: `${host}/product?prdtNo={no}`,
    productToo: [`${host}/product/new?prdtNo={no}`],
    picture: 'image.a-rt.com/art/product/{no}_L.jpg',
    search: `${host}/display/search-word/result?searchWord={word}`,
    lists: { 신발: `${host}/display/category/main`, 브랜드: `${host}/product/brand/page` },
    cards: { size: 30, next: 'pages', key: 'page' },
    form: {
      post: `${host}/login/login-processing`,
      user: 'name="username" placeholder="아이디"',
      password: 'name="password" placeholder="비밀번호"',
      more: '<input type="hidden" name="loginType" value="member">',
    },
  };
  const { find, search, pictureOf } = shelf(facts);

  // Wraps an answer so that it is given only to requests with the header that scripts send; others
  // get an error page with status 400 and the inner function is never run.
  const forPage =
    (answer: (visit: Visit) => object | null) =>
    (visit: Visit): Answer => {
      if (visit.headers['x-requested-with'] !== 'XMLHttpRequest') {
        return { status: 400, body: '<!doctype html><title>오류</title><p>잘못된 접근입니다.</p>' };
      }
      // Null becomes an empty object, so a number that isn't known still gets a readable record,
      // just without fields.
      return { body: answer(visit) ?? {} };
    };

  return mall(facts, LOOK, {
    ...abcOrders(facts),
    [`${host}/product/info`]: forPage(({ url }) => {
      // A missing number is looked up as an empty string. A listing that is gone is then treated
      // like one that was not found.
      const listing = find({ no: url.searchParams.get('prdtNo') ?? '' });
      return listing && !listing.gone ? productRecord(listing, pictureOf(listing)) : null;
    }),
    [`${host}/display/search-word/result-total/list`]: forPage(({ url: { searchParams: asked } }) => {
      const found = search(asked.get('searchWord') ?? '');
      // A missing, zero or unreadable perPage falls back to the 30 cards of the search page, so
      // the interface and the page divide the results alike.
      const size = Number(asked.get('perPage')) || facts.cards.size;
      // Pages count from 1: page 3 with 30 to a page starts at index 60. A page past the end gives
      // an empty list but the same count.
      const from = ((Number(asked.get('page')) || 1) - 1) * size;
      // The count and the last page come from all that was found, not from the slice: 61 finds at
      // 30 to a page make 3 pages, and none make 0.
      return {
        SEARCH: found.slice(from, from + size).map(listing => searchRecord(listing, pictureOf(listing))),
        SEARCH_COUNT: found.length,
        PAGE: { finalPageNo: Math.ceil(found.length / size) },
      };
    }),
  });
};

/**
 * Each call builds its own facts and routes, so the two shops differ in id, name and colour and
 * share only the look.
 */
export const ABCMART = shoeShop('abcmart', 'ABC마트', '#e60012');
export const GRANDSTAGE = shoeShop('grandstage', 'GRAND STAGE', '#111');
