/**
 * A page that its program draws from interfaces: what can be bought, and how much of it is there. With two choices the
 * first answer holds the first one alone, and each of its values is asked for again.
 *
 * Open: `result.optionDepth`, the number of choices; `options.json?…&diffId1={value}` for the second one; of a unit
 * `customerPrice` beside `price`; the classes `item_title`, `price_num`, `opt_list` (its items with `opt_name` and
 * `opt_price`); the captions "최대혜택가", "쿠폰적용가" beside the known "청구할인가".
 */
import type { Answer } from '../exchange.ts';
import { isSoldOut, type Listing, type Option, PLENTY } from '../listings.ts';
import { cjOrders } from './cjonstyle-orders.ts';
import {
  buyButton,
  couponPairs,
  discount,
  importNote,
  type Look,
  type Mall,
  mall,
  meta,
  optionName,
  pairs,
  shelf,
  withModel,
} from './mall.ts';
import { won } from './page.ts';
import { known } from './shop.ts';
import { plain, type Visit } from './site.ts';

const WEB = 'display.cjonstyle.com';
const BASE = 'base.cjonstyle.com';

const FACTS: Mall = {
  ...known('cjonstyle'),
  colour: '#7b2be2',
  session: ['CJ_MEMBER'],
  logout: `${BASE}/p/page/account/logout`,
  my: `${BASE}/p/myzone/main`,
  orders: `${BASE}/p/myzone/orderList?listType=ORDER&orderStatus=ALL`,
  product: `${WEB}/p/item/{no}`,
  productToo: ['item.cjonstyle.com/item/{no}'],
  drawn: true,
  picture: 'image.cjonstyle.net/goods_images/25/{no}L.jpg',
  search: `${WEB}/p/search/searchAllList?searchType=ALL&k={word}`,
  lists: { 슈즈: `${WEB}/p/category/main` },
  cards: { size: 40, next: 'scroll', key: 'page', late: true },
  form: {
    user: 'id="id_input" name="id" placeholder="아이디"',
    password: 'id="password_input" name="password" placeholder="비밀번호"',
    button: '<button type="submit" id="loginSubmit">로그인</button>',
    refused: '<p class="loginEtcMessageArea">아이디 또는 비밀번호를 다시 확인해 주세요.</p>',
  },
};
const { find } = shelf(FACTS);

interface Unit {
  unitItemCode: string;
  name: string;
  diffId1: string;
  price: number;
  customerPrice: number;
  stock: number;
}

/**
 * The code is the listing's number and the option's place in its own list, counted from one and
 * padded to three digits: the first option of listing 1234 becomes 1234001. For a bundle the
 * caller passes each member as the listing, so the count starts anew with every member, and it is
 * the member's number that keeps the codes apart.
 */
const unitOf = (listing: Listing, first: string, option: Option, index: number): Unit => {
  const price = listing.price + option.extra;
  // An empty first choice leaves the size alone as the name, without a slash. A stock of null
  // turns into PLENTY, while 0 stays 0, because ?? replaces only null and undefined.
  return {
    unitItemCode: `${listing.no}${String(index + 1).padStart(3, '0')}`,
    name: first ? `${first}/${option.size}` : option.size,
    diffId1: first,
    price,
    customerPrice: price,
    stock: option.left ?? PLENTY,
  };
};

/** What can be chosen first, a colour or a product of a bundle, is the same for several units. */
const unitsOf = (listing: Listing) =>
  listing.members.length > 0
    ? listing.members.flatMap(member =>
        member.options.map((option, index) => unitOf(member, withModel(member), option, index)),
      )
    : listing.options.map((option, index) => unitOf(listing, option.colour, option, index));

/**
 * The name goes through plain here, but the price is put in as it comes, so callers hand over
 * finished text or an empty string.
 */
const line = (name: string, price: string, isThere: boolean) =>
  `<li${isThere ? '' : ' class="soldout"'}><span class="opt_name">${plain(name)}${isThere ? '' : ' (품절)'}</span> <span class="opt_price">${price}</span></li>`;

/**
 * A bundle lists its products, each with a full price; anything else lists its options with
 * nothing but the surcharge, left empty when it is zero. The sizes of a bundle's products don't
 * appear here, only among the units.
 */
const choices = ({ members, options }: Listing) => {
  const lines = members.length
    ? members.map(member => line(withModel(member), won(member.price), !isSoldOut(member)))
    : options.map(option =>
        line(optionName(option), option.extra ? `(+${won(option.extra)})` : '', option.left !== 0),
      );
  return `<ul class="opt_list">${lines.join('')}</ul>`;
};

const LOOK: Look = {
  card: ({ listing, address, picture, soldOut }) =>
    `<li class="item_card"><a href="${address}"><img src="${picture}" alt="" loading="lazy"><b class="brand">${listing.good.brand}</b><span class="name">${plain(withModel(listing))}</span><span>${discount(listing)} ${won(listing.price)}</span>${soldOut ? '<small>일시품절</small>' : ''}</a></li>`,

  product: ({ listing, offer, picture, address, soldOut }) => {
    const { price, best, card } = offer;
    const title = `${withModel(listing)} | CJ온스타일`;
    const isBundle = listing.members.length > 0;
    // The card's discount comes off the best price, not off the shown one: with a best price of
    // 80,000 and 4,000 off by card, the third line says 76,000. A bundle leaves this block out,
    // along with the model, and has a "~" after its price.
    const own = pairs([
      ['최대혜택가', won(best)],
      ['쿠폰적용가', won(best)],
      ['청구할인가', won(best - card.off)],
      ...couponPairs(offer),
      ['카드 혜택', `${card.name} 청구할인 ${won(card.off)}`],
    ]);
    return {
      title,
      head: meta({ 'og:title': title, 'og:image': picture, 'og:url': address }),
      facts: `<a class="brand_name" href="/p/brand">${listing.good.brand}</a><h1 class="item_title">${plain(withModel(listing))}</h1>
<p>${discount(listing)} <strong class="price_num">${won(price)}</strong>${isBundle ? '~' : ''}</p>${isBundle ? '' : own}${importNote(listing)}${choices(listing)}${buyButton(soldOut)}${isBundle ? '' : pairs([['모델명', listing.good.model]])}`,
    };
  },

  gone: '<h1>판매 종료된 상품입니다.</h1>',
};

/**
 * Turns a function of units into a handler for a route. A listing that isn't found and one that is
 * gone get the same NOT_FOUND with a null result. An empty array still counts as SUCCESS, since it
 * is truthy.
 */
const call =
  (answer: (units: Unit[], visit: Visit) => unknown) =>
  (visit: Visit, named: Record<string, string>): Answer => {
    const listing = find(named);
    const result = listing && !listing.gone ? answer(unitsOf(listing), visit) : null;
    return { body: { code: result ? 'SUCCESS' : 'NOT_FOUND', result } };
  };

const ITEM = `${WEB}/c/rest/item/{no}`;

export const CJONSTYLE = mall(FACTS, LOOK, {
  ...cjOrders(FACTS),
  [`${ITEM}/options.json`]: call((units, { url }) => {
    // The first unit speaks for all of them: a first choice that is empty means a single depth,
    // and so does a listing without units.
    const isDeep = Boolean(units[0]?.diffId1);
    const wanted = url.searchParams.get('diffId1');
    // One entry for each first choice, in the order in which they first appear. Units named
    // 검정/250, 검정/260 and 흰색/250 give two entries, 검정 and 흰색. Each keeps the code and the price of
    // the first unit in its group; only the name is replaced. A group has at least one unit, which
    // is why the assertion holds.
    const firsts = [...Map.groupBy(units, ({ diffId1 }) => diffId1)].map(([name, [unit]]) => ({
      ...unit!,
      name,
    }));
    // A value asked for wins; without one, or with an empty one, two choices give the firsts and a
    // single choice gives all units. An unknown value leads to an empty list, still within a
    // SUCCESS. The stock is taken out of what is sent below, so a page has to ask
    // unitItemsStock.json and match the two by unitItemCode.
    const shown = wanted ? units.filter(({ diffId1 }) => diffId1 === wanted) : isDeep ? firsts : units;
    return {
      itemOptionType: isDeep ? { diffId1Nm: '종류', diffId2Nm: '사이즈' } : { diffId1Nm: '사이즈' },
      optionDepth: isDeep ? 2 : 1,
      unitItems: shown.map(({ stock, ...unit }) => unit),
    };
  }),
  [`${ITEM}/unitItemsStock.json`]: call(units =>
    units.map(({ unitItemCode, stock }) => ({ unitItemCode, stock })),
  ),
});
