/**
 * Product and prices come from interfaces that answer 29CM's own pages alone; members log in with their Musinsa account.
 *
 * Open: the host of `/api/v4/users/me` (any answers it); the texts `itemDetailsTitles` "품번 / 모델명" and, for members,
 * "나의 구매 가능 가격"; a coupon's `minPaymentAmount`; that the summary with the member's own coupons is the second one,
 * `bestCouponPriceSummary`.
 */
import type { Answer } from '../exchange.ts';
import { isSoldOut, type Listing, type Offer, type Option, PLENTY } from '../listings.ts';
import { https } from './address.ts';
import { cm29Orders } from './cm29-orders.ts';
import { sessionCookies } from './login.ts';
import {
  benefits,
  buyButton,
  discount,
  importNote,
  type Look,
  type Mall,
  mall,
  meta,
  optionName,
  pairs,
  productData,
  type Shown,
  shelf,
} from './mall.ts';
import { won } from './page.ts';
import { known, shopFront } from './shop.ts';
import { plain, redirect, type Visit } from './site.ts';

const WEB = 'www.29cm.co.kr';
const AUTH = 'auth.29cm.co.kr';

const FACTS: Mall = {
  ...known('cm29'),
  colour: '#19191a',
  session: ['_atk', '_rtk'],
  logout: `${AUTH}/logout`,
  my: `${WEB}/my-page`,
  orders: `${WEB}/order/my-order/list`,
  product: `${WEB}/products/{no}`,
  productToo: [`${WEB}/catalog/{no}`],
  picture: 'img.29cm.co.kr/item/202503/{no}.jpg',
  search: `${WEB}/store/search?keyword={word}&sort=RECOMMENDED&page=1`,
  lists: { 베스트: `${WEB}/best-products`, 슈즈: `${WEB}/store/category/list` },
  cards: { size: 50, next: 'pages', key: 'page', late: true },
  form: { user: 'name="username"', password: 'name="password"' },
};
/**
 * Two different functions are called show: this one makes of a listing and a visit what the
 * product page and the interfaces work with, the one below frames a page and is renamed for that
 * reason.
 */
const { all, find, show, pictureOf } = shelf(FACTS);
const { show: frame } = shopFront(FACTS);

const LOOK: Look = {
  card: ({ listing, picture, soldOut }) => {
    // Cards lead to the second form of the product's address, not to the one handed in, so both
    // forms have to be known to the mall: the first as product, this one as productToo.
    const address = `https://${WEB}/catalog/${listing.no}`;
    const name = plain(listing.name);
    return `<li><a href="${address}" title="${name}"><img src="${picture}" alt="" loading="lazy"></a><div><b>${listing.good.brand}</b><a href="${address}" title="${name}"><span>${name}</span></a><span>${discount(listing)} ${listing.price.toLocaleString('ko-KR')}</span>${soldOut ? '<small>품절</small>' : ''}</div></li>`;
  },

  product: shown => {
    const { listing, offer, picture, address, soldOut, visit } = shown;
    const title = `${listing.good.brand} ${listing.name} - 감도 깊은 취향 셀렉트샵 29CM`;
    const choices = listing.options.map(option => {
      const { left, extra } = option;
      // Three cases: 0 is sold out, a number such as 3 gives " (3개 남음)", and null, for which no
      // number is known, gives no note at all.
      const note = left === 0 ? ' [품절]' : left ? ` (${left}개 남음)` : '';
      return `<li><button type="button"${left === 0 ? ' disabled' : ''}>${optionName(option)}${extra ? ` (+${won(extra)})` : ''}${note}</button></li>`;
    });
    // Built for every visit but shown only to those signed in. The card's discount comes off the
    // best price, as it does in no other line written here.
    const mine = `<p>나의 구매 가능 가격 ${won(offer.best)}</p><p>${offer.card.name} 결제 시 ${won(offer.best - offer.card.off)}</p>`;
    return {
      title,
      head: meta({ 'og:title': title, 'og:image': picture, 'og:url': address }) + productData(shown),
      facts: `<a href="/store/brand/${listing.good.brandEnglish}">${listing.good.brand}</a><h1>${plain(listing.name)}</h1><p>${discount(listing)} <strong>${won(offer.price)}</strong></p>
${visit.signedIn ? mine : ''}${benefits('최대 할인가', offer)}${importNote(listing)}<ul>${choices.join('')}</ul>${buyButton(soldOut, ['바로 구매하기', '품절'])}${pairs([['품번 / 모델명', listing.good.model]])}`,
    };
  },

  gone: '<h1>판매 종료된 상품입니다.</h1>',
  goneStatus: 404,
};

/**
 * The state is told twice, as a number and as a word, and both hang on left being exactly 0. A
 * left of null makes the quantity unlimited, with PLENTY as the number. The index is the place
 * within the option's group, so optionNo begins at 1 again for each colour.
 */
const optionOf = ({ size, left, extra }: Option, index: number, { price }: Listing) => ({
  optionNo: index + 1,
  title: size,
  sellPrice: price + extra,
  optionStockStatus: left === 0 ? 5 : 1,
  frontOptionStockStatus: left === 0 ? 'SOLD_OUT' : 'ON_STOCK',
  isLimitedQty: left !== null,
  limitedQty: left ?? PLENTY,
  list: [],
});

/** Two colours are two groups with sizes of their own. */
const optionTree = (listing: Listing) => {
  // Options without a colour fall under the empty key. They are not wrapped in a group but stand
  // at the top level themselves, which flatMap allows: sizes 250 and 260 without a colour give two
  // entries, while the same sizes in two colours give two groups with a list of two each.
  const colours = Object.entries(Object.groupBy(listing.options, ({ colour }) => colour));
  return colours.flatMap(([colour, options = []]) => {
    const list = options.map((option, index) => optionOf(option, index, listing));
    return colour ? [{ title: colour, list }] : list;
  });
};

/** Goods that differ in nothing but the colour. */
const familyOf = ({ good }: Listing) =>
  all.filter(other => other.good.brand === good.brand && sameModel(other.good.name, good.name));
/**
 * The last word of a name is taken for its colour and left out: "Runner Low Black" and "Runner Low
 * White" are the same model, "Runner High Black" is another. The brand is compared by the caller.
 * A listing is also in its own family, since nothing takes it out.
 */
const sameModel = (one: string, other: string) =>
  one.split(' ').slice(0, -1).join() === other.split(' ').slice(0, -1).join();

/**
 * The prices come from the offer made for this visit, not from the listing alone. The picture is
 * given as a path without its host, so whoever reads it has to add one. A missing model number is
 * replaced by a text that points to the product's page.
 */
const detailOf = ({ listing, offer, soldOut }: Shown) => ({
  itemNo: Number(listing.no),
  itemName: listing.name,
  frontBrand: { brandNameKor: listing.good.brand, brandNameEng: listing.good.brandEnglish },
  kcModelName: null,
  consumerPrice: listing.good.listPrice,
  sellPrice: offer.price,
  totalDiscountedItemPrice: offer.best,
  internalDisplayPrice: { totalDiscountedItemPrice: offer.best },
  frontItemStockStatus: soldOut ? 'SOLD_OUT' : 'ON_STOCK',
  itemStockStatus: soldOut ? 5 : 1,
  itemImages: [{ imageUrl: new URL(pictureOf(listing)).pathname }],
  optionItems: { layout: ['사이즈'], list: optionTree(listing) },
  itemDetailsList: [
    { itemDetailsTitles: '품번 / 모델명', itemDetailsValue: listing.good.model || '상세페이지 참조' },
    { itemDetailsTitles: '제조국', itemDetailsValue: '베트남' },
  ],
  itemGroup: {
    itemNavigation: {
      itemPathList: familyOf(listing).map(other => ({
        itemId: Number(other.no),
        itemName: other.name,
        sellPrice: other.price,
        isVisible: true,
        isSoldOut: isSoldOut(other),
      })),
    },
  },
});

const couponOf = ({ name, off }: Offer['coupons'][number]) => ({
  couponName: name,
  discountType: 'FIXED_PRICE',
  maxDiscountAmount: off,
  minPaymentAmount: 10_000,
  isSelected: true,
  priceSummary: { couponDiscountedAmount: off },
});

/**
 * Takes all the given coupons off the price together, and sorts them by whom they are for: those
 * for everybody into the item list, those for members into the cart list. A price of 100,000 with
 * 5,000 for everybody and 3,000 for members comes to 92,000.
 */
const summaryOf = (price: number, coupons: Offer['coupons']) => {
  const own = (isMine: boolean) => coupons.filter(({ membersOnly }) => membersOnly === isMine).map(couponOf);
  const off = coupons.reduce((sum, coupon) => sum + coupon.off, 0);
  return {
    priceSummary: { sellPrice: price, totalDiscountedItemPrice: price - off },
    couponSummary: { itemCouponSummaryList: own(false), cartCouponSummaryList: own(true) },
  };
};

/**
 * The summary at the top level is the same for guests and members, as the members' coupons are
 * filtered out first and its cart list stays empty. The second one counts all coupons and is null
 * for guests. With the coupons of the example above, a member finds 95,000 in the first and 92,000
 * in the second.
 */
const bestDiscount = ({ listing, offer: { price, coupons }, visit }: Shown) => {
  const forAll = coupons.filter(({ membersOnly }) => !membersOnly);
  return {
    product: { itemNo: Number(listing.no), sellPrice: price },
    ...summaryOf(price, forAll),
    bestCouponPriceSummary: visit.signedIn ? summaryOf(price, coupons) : null,
  };
};

const REFUSED: Answer = { status: 403, body: { message: 'Forbidden' } };
const isOwnPage = (address = '') => /^https:\/\/([\w-]+\.)*29cm\.co\.kr(\/|$)/.test(address);

/** Whoever does not come from a page of 29CM is refused. */
const call =
  (answer: (shown: Shown) => object) =>
  (visit: Visit, named: Record<string, string>): Answer => {
    const { origin, referer } = visit.headers;
    // Both headers are needed. Browsers send no Origin with a plain GET to the page's own host,
    // but they do with a fetch to another one, which is how the product pages reach these hosts.
    if (!isOwnPage(origin) || !isOwnPage(referer)) return REFUSED;
    const listing = find(named);
    if (!listing || listing.gone) return { status: 404, body: { result: 'FAIL', data: null } };
    // The shown data is made anew for each visit, which is how the answer can differ between
    // guests and members.
    return { body: { result: 'SUCCESS', data: answer(show(visit, listing)) } };
  };

const logIn = (visit: Visit) => {
  if (visit.signedIn) return redirect(https(WEB));
  // The query of the login page goes along unchanged, so a returnUrl given there comes back to the
  // callback.
  const back = `${https(AUTH)}/oauth-callback${visit.url.search}`;
  // The whole address is encoded, or an & in its query would end returnUrl early and the rest
  // would become parameters of the other login page.
  const musinsa = `https://member.one.musinsa.com/login?returnUrl=${encodeURIComponent(back)}`;
  const go = `location.href='${musinsa}'`;
  return frame(
    visit,
    '로그인',
    `<form><h1>로그인</h1><button type="button" onclick="${go}">무신사 통합계정 가입 및 로그인</button></form>`,
  );
};

export const CM29 = mall(FACTS, LOOK, {
  ...cm29Orders(FACTS),
  [FACTS.login]: logIn,
  // The session begins here, on the way back: the login page above sets no cookies, it only leads
  // away. Without a returnUrl the visitor lands on the front page.
  [`${AUTH}/oauth-callback`]: ({ url }) =>
    redirect(url.searchParams.get('returnUrl') ?? https(WEB), { 'Set-Cookie': sessionCookies(FACTS) }),

  'bff-api.29cm.co.kr/api/v5/product-detail/{no}': call(detailOf),
  'bff-api.29cm.co.kr/api/v6/product-detail/{no}/options': call(({ listing }) => ({
    list: optionTree(listing),
  })),
  '/api/v4/users/me': ({ signedIn }) =>
    signedIn
      ? { body: { result: 'SUCCESS', data: { userId: 'demo' } } }
      : { status: 401, body: { result: 'FAIL', data: null } },
  '/api/v5/best-discount/{no}': call(bestDiscount),
});
