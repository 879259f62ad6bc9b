/**
 * Two names of one house.
 *
 * Open at Gmarket: `IsUnlimited` beside a count of 0 where nothing is counted, and that `OptionValue2` stands before
 * `OptionValue1`; `div.item_options` around the products of a bundle alone.
 * Open at Auction: `itemOrderInfo` with `SellPrice` and `OrderList`, there `AddPrice` behind the known `OrderText`,
 * `OrderText2` and `StockQty`; `.item_tit` and `.item_price` within `a.option_info`.
 * Open at both: the captions "쿠폰적용가" and "모델명"; the addresses of categories.
 */
import type { Answer } from '../../exchange.ts';
import { loginPages } from '../login.ts';
import type { Shown } from '../mall.ts';
import { type Mall, mall, unseen, withModel } from '../mall.ts';
import { digits, won } from '../page.ts';
import { known, shopFront } from '../shop.ts';
import { plain, redirect } from '../site.ts';
import { lookOf, sellerOf } from './look.ts';
import { auctionOptions, gmarketOptions } from './options.ts';
import { auctionOrders, gmarketOrders } from './orders.ts';

/** Gmarket and Auction ask the same question of whoever comes too fast. */
const ROBOT_CHECK: Answer = {
  status: 403,
  body: '<!doctype html><meta charset="utf-8"><title>잠시만 기다려 주세요</title><h1>사람인지 확인하는 중입니다.</h1><p>봇(Bot)이란 자동으로 움직이는 프로그램입니다.</p><label><input type="checkbox"> 로봇이 아닙니다.</label>',
};

/**
 * The fields below win over those of `known`. The same object goes to `mall` and to
 * `gmarketOrders`, so both work from one set of addresses.
 */
const GMARKET_FACTS: Mall = {
  ...known('gmarket'),
  colour: '#00c400',
  session: ['user_info'],
  logout: 'signinssl.gmarket.co.kr/login/logout',
  my: 'my.gmarket.co.kr/ko/pc/main',
  orders: 'my.gmarket.co.kr/ko/pc/list/all',
  product: 'item.gmarket.co.kr/Item?goodscode={no}',
  picture: 'gdimg.gmarket.co.kr/{no}/still/600.jpg',
  search: 'www.gmarket.co.kr/n/search?keyword={word}',
  lists: { 신발: 'www.gmarket.co.kr/n/list', 베스트: 'www.gmarket.co.kr/n/best' },
  open: true,
  cards: { size: 40, next: 'pages', key: 'p' },
  form: {
    post: 'signinssl.gmarket.co.kr/login/loginProc',
    through: 'signinssl.gmarket.co.kr/login/loginDone',
    user: 'id="typeMemberInputId" name="id" placeholder="아이디"',
    password: 'id="typeMemberInputPassword" name="pwd" placeholder="비밀번호"',
    button: '<button type="submit" id="btn_memberLogin">로그인</button>',
    more: '<input id="typeMemberCaptcha" name="captcha" hidden>',
    back: 'url',
    refused: '아이디 또는 비밀번호가 일치하지 않습니다.',
  },
  blocked: ROBOT_CHECK,
};

/**
 * Its login form here has neither a button nor an address of its own. `AUCTION_SIGN_IN` below is a
 * copy in which `login` and the whole `form` are replaced; nothing of this form is merged into
 * that one.
 */
const AUCTION_FACTS: Mall = {
  ...known('auction'),
  colour: '#e73936',
  session: ['auction_member'],
  logout: 'memberssl.auction.co.kr/Authenticate/Logout.aspx',
  my: 'escrow.auction.co.kr/myauction/default.aspx',
  orders: 'escrow.auction.co.kr/Close/OrderProcessList.aspx',
  product: 'itempage3.auction.co.kr/DetailView.aspx?itemno={no}',
  picture: 'image.auction.co.kr/itemimage/{no}.jpg',
  search: 'browse.auction.co.kr/search?keyword={word}',
  lists: { 신발: 'browse.auction.co.kr/list', 베스트: 'www.auction.co.kr/n/best' },
  open: true,
  cards: { size: 40, next: 'pages', key: 'p' },
  form: {
    user: 'id="id" name="id" placeholder="아이디"',
    password: 'id="password" name="password" placeholder="비밀번호"',
    back: 'url',
  },
  blocked: ROBOT_CHECK,
};

/** Where members' pages send a stranger. */
const AUCTION_SIGN_IN = {
  ...AUCTION_FACTS,
  login: 'signin.auction.co.kr/Authenticate/MobileLogin.aspx',
  form: {
    user: 'id="typeMemberInputId" name="id" placeholder="아이디"',
    password: 'id="typeMemberInputPassword" name="password" placeholder="비밀번호"',
    button: '<button type="submit" id="btnLogin">로그인</button>',
    back: 'url',
  },
};

/**
 * Gives an empty text while the product can be bought, so the cards can insert it without asking.
 */
const mark = ({ soldOut }: Shown) => (soldOut ? '<span class="text__soldout">품절</span>' : '');

/**
 * The caption goes through `unseen`, as do those of the name and the price in the cards, and the
 * seller's name follows in a span of its own.
 */
const seller = ({ listing }: Shown) =>
  `${unseen('판매자')}<span class="text__seller">${sellerOf(listing)}</span>`;

/**
 * The look is made by `lookOf` from what differs between the two shops: the name, the coupon line,
 * the options and the card. What is changed here stays with this shop, while a change in `lookOf`
 * reaches both.
 */
export const GMARKET = mall(
  GMARKET_FACTS,
  lookOf({
    name: 'G마켓',
    // The price comes in as finished text and is only wrapped. The caption stands outside
    // `price_real`, so that element holds nothing but the price.
    coupon: price =>
      `<div class="price_innerwrap price_innerwrap-coupon">쿠폰적용가 <strong class="price_real">${price}</strong></div>`,
    options: gmarketOptions,
    // `shown` is kept whole because `mark` and `seller` each take from it what they need. The
    // price is digits alone within `text__value`, and "원" follows outside it.
    card: shown => {
      // The address is used twice, since picture and name are separate links to the same product.
      // The name is passed through `withModel` first and through `plain` last, so what `withModel`
      // returns is covered as well.
      const { listing, address, picture } = shown;
      return `<li><div class="box__component box__component-itemcard"><div class="box__item-container"><a class="link__item" href="${address}"><img class="image__item" src="${picture}" alt=""></a>
<a class="link__item" href="${address}"><span class="text__brand">${listing.good.brand}</span>${unseen('상품명')}<span class="text__item">${plain(withModel(listing))}</span></a><div class="box__price-seller">${unseen('판매가')}<strong class="text text__value">${digits(listing.price)}</strong>원</div>${mark(shown)}${seller(shown)}</div></div></li>`;
    },
  }),
  gmarketOrders(GMARKET_FACTS),
);

/**
 * The third argument joins three sets of routes: the orders, the login pages and a redirect. A
 * later key would replace an equal one before it. The login pages follow `AUCTION_SIGN_IN` but are
 * drawn by the front made from `AUCTION_FACTS`. The redirect keeps the query, question mark
 * included: `/n/search?keyword=abc` on the www host leads to `/search?keyword=abc` on the browse
 * host.
 */
export const AUCTION = mall(
  AUCTION_FACTS,
  lookOf({
    name: '옥션',
    // Same task as at Gmarket, but the price stands in `price_coupon` and the surrounding `div`
    // has no class to go by.
    coupon: price => `<div>쿠폰적용가 <strong class="price_coupon">${price}</strong></div>`,
    options: auctionOptions,
    // Unlike Gmarket's card, this one also shows the list price, in `text__price-cost`, and does
    // so even when it equals the price. The name stands in `text__item-title` instead of
    // `text__item`, so a reader of one shop's cards does not fit the other's.
    card: shown => {
      const { listing, address, picture } = shown;
      return `<li><div class="component component--item_card"><div class="box__item-container"><a class="link__item" href="${address}"><img src="${picture}" alt=""></a>
<a class="link__item" href="${address}"><span class="text__brand">${listing.good.brand}</span>${unseen('상품명')}<span class="text__item-title">${plain(withModel(listing))}</span></a>${unseen('판매가')}<strong class="text__value">${digits(listing.price)}</strong>원 <span class="text__price-cost">${won(listing.good.listPrice)}</span>${mark(shown)}${seller(shown)}</div></div></li>`;
    },
  }),
  {
    ...auctionOrders(AUCTION_FACTS),
    ...loginPages(AUCTION_SIGN_IN, shopFront(AUCTION_FACTS).show),
    // Its front page asks under another address.
    'www.auction.co.kr/n/search': ({ url }) => redirect(`https://browse.auction.co.kr/search${url.search}`),
  },
);
