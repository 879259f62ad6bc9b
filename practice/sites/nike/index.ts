/**
 * Pages with all their data beside them, lists that go on through an interface, and a public feed of what is sold. No
 * page says how many are left.
 *
 * Open: the marks of a product page, `pdp-grid-selector-item` (with `disabled` when sold out) for a size, the
 * `data-testid` words `product_title`, `currentPrice-container`, `product-description-style-color`; the captions "스타일"
 * and "현재 컬러"; `div.product-card` with `product-card__link-overlay`, `product-card__subtitle` and `product-price`.
 */
import type { Answer } from '../../exchange.ts';
import type { Listing } from '../../listings.ts';
import { type List, type Look, type Mall, mall, meta, percentOff, shelf } from '../mall.ts';
import { known } from '../shop.ts';
import { inScript, plain, type Visit } from '../site.ts';
import { nikeOrders } from './orders.ts';
import { feedObject, imageOf, kindOf, productRecord, wallRecord } from './records.ts';
import { wall } from './wall.ts';

const WEB = 'www.nike.com/kr';
const LOGOUT = 'www.nike.com/auth/logout';

const FACTS: Mall = {
  ...known('nike'),
  name: 'NIKE',
  colour: '#111',
  brands: ['나이키', '조던'],
  session: ['nike_member'],
  login: 'accounts.nike.com/lookup',
  logout: LOGOUT,
  my: `${WEB}/member/profile`,
  orders: `${WEB}/orders`,
  product: `${WEB}/t/{slug}/{model}`,
  places: ({ good, no }) => ({ model: good.model, slug: `${good.nameEnglish} ${no}`.replace(/\W+/g, '-') }),
  picture: 'static.nike.com/a/images/t_PDP_1728_v1/{no}/{model}.png',
  search: `${WEB}/w?q={word}`,
  lists: {
    '남성 신발': `${WEB}/w/men-shoes-nik1zy7ok`,
    '여성 신발': `${WEB}/w/women-shoes-5e1x6zy7ok`,
    세일: `${WEB}/w/clearance-3yaep`,
  },
  cards: { size: 24, next: 'own', key: 'page' },
  signedIn: `<a href="https://${WEB}/member/profile">연습님, 안녕하세요</a><a href="https://${LOGOUT}">로그아웃</a>`,
  storage: { 'oidc.user:https://accounts.nike.com:practice': '{"access_token":"practice"}' },
  form: {
    user: 'name="username" placeholder="이메일"',
    password: 'name="password" placeholder="비밀번호"',
    button: '<button type="submit">계속</button>',
    back: 'redirect_uri',
  },
};
const { all, addressOf } = shelf(FACTS);

const nextData = (pageProps: object) =>
  `<script id="__NEXT_DATA__" type="application/json">${inScript({ props: { pageProps }, page: '/', query: {} })}</script>`;
const price = (amount: number) => `${amount.toLocaleString('ko-KR')} 원`;

const PER_PAGE = FACTS.cards.size;
const WALL_CALL = '/discover/product_wall/v1/marketplace/KR/language/ko/consumerChannelId/{channel}';
const CHANNEL = 'd9a5bc42-4b9c-4976-858a-f159cf99c647';

/** With what the interface goes on behind the first `anchor` of these. */
const nextOf = (listings: Listing[], anchor: number) => {
  if (anchor >= listings.length) return '';
  const attributeIds = listings.map(({ no }) => no).join('.');
  const query = new URLSearchParams({ count: String(PER_PAGE), anchor: String(anchor), attributeIds });
  return `${WALL_CALL.replace('{channel}', CHANNEL)}?${query}`;
};
const grouped = (part: Listing[]) =>
  part.map(listing => ({ cardType: 'default', products: [wallRecord(listing, addressOf(listing))] }));

const wallBehind = ({ all, part, at }: List) => {
  const next = nextOf(all, at * PER_PAGE);
  const pageData = { next, totalResources: all.length, totalPages: Math.ceil(all.length / PER_PAGE) };
  const data = { initialState: { Wall: { productGroupings: grouped(part), pageData } } };
  return `${nextData(data)}<script>(${wall})(${JSON.stringify(next)})</script>`;
};

const sizes = ({ options, good }: Listing) => {
  const items = options.map(({ size, left }) => {
    const id = `grid-selector-input-${good.model}-${size}`;
    const [mark, off] = left === 0 ? [' disabled', ' disabled'] : ['', ''];
    return `<li class="pdp-grid-selector-item${mark}"><input type="radio" name="grid-selector-input" id="${id}" value="${good.model}:${size}"${off}><label for="${id}">${size}</label></li>`;
  });
  return `<ul data-testid="pdp-grid-selector-grid">${items.join('')}</ul>`;
};

const LOOK: Look = {
  card: ({ listing, address, soldOut }) =>
    `<li><div class="product-card product-grid__card" data-testid="product-card"><a class="product-card__img-link-overlay" href="${address}" aria-label="${plain(listing.name)}"><img class="product-card__hero-image" src="${imageOf(listing, 'c_limit,w_592')}" alt=""></a>
<a class="product-card__link-overlay" href="${address}">${plain(listing.name)}</a><div class="product-card__subtitle">${kindOf(listing)}</div><div class="product-price is--current-price" data-testid="product-price">${price(listing.price)}</div><div class="product-card__messaging">${soldOut ? '품절' : ''}</div></div></li>`,
  behind: wallBehind,

  product: ({ listing, address, picture, soldOut }) => {
    const { good, name } = listing;
    const title = `${name} ${kindOf(listing)}. 나이키 코리아`;
    const off = percentOff(listing);
    const before = off
      ? ` <del data-testid="initialPrice-container">${price(good.listPrice)}</del> <em data-testid="OfferPercentage">${off}% 할인</em>`
      : '';
    return {
      title,
      head:
        meta({ 'og:title': title, 'og:image': picture, 'og:url': address }) +
        nextData({ selectedProduct: productRecord(listing, address) }),
      facts: `<h1 id="pdp_product_title" data-testid="product_title">${plain(name)}</h1><p data-testid="product_subtitle">${kindOf(listing)}</p>
<p id="price-container"><strong data-testid="currentPrice-container">${price(listing.price)}</strong>${before}</p><p>사이즈 선택</p>${sizes(listing)}
<p><button type="button"${soldOut ? ' disabled' : ''}>${soldOut ? '품절' : '장바구니'}</button></p>
<p data-testid="product-description-color-description">현재 컬러: ${plain(good.nameEnglish)}</p><p data-testid="product-description-style-color">스타일: ${good.model}</p>`,
    };
  },

  gone: '<h1>찾으시는 상품은 판매 종료된 상품입니다.</h1><p>비슷한 다른 상품을 찾아보세요.</p>',
};

/** Filters come one by one: `marketplace(KR)`. */
const filtersOf = ({ searchParams }: URL) =>
  Object.fromEntries(
    searchParams.getAll('filter').map(filter => {
      const [, name = '', value = ''] = /^([^(]+)\((.*)\)$/.exec(filter) ?? [];
      return [name, value];
    }),
  );

const feed = ({ url }: Visit): Answer => {
  const { marketplace, language, channelId, ...more } = filtersOf(url);
  if (!marketplace || !language || !channelId) {
    return {
      status: 400,
      body: { errors: [{ message: 'marketplace, language and channelId are required' }] },
    };
  }
  const styles = (more['productInfo.merchProduct.styleColor'] ?? '').split(',');
  const found = all.filter(({ good, gone }) => !gone && styles.includes(good.model));
  return { body: { pages: { totalResources: found.length, next: '' }, objects: found.map(feedObject) } };
};

const wallCall = ({ url, headers }: Visit): Answer => {
  if (!headers['nike-api-caller-id']) return { status: 403, body: { message: 'Forbidden' } };
  const wanted = url.searchParams.get('attributeIds')?.split('.') ?? [];
  const found = all.filter(({ no }) => wanted.includes(no));
  const from = Number(url.searchParams.get('anchor'));
  const part = found.slice(from, from + PER_PAGE);
  return { body: { productGroupings: grouped(part), pages: { next: nextOf(found, from + PER_PAGE) } } };
};

export const NIKE = mall(FACTS, LOOK, {
  ...nikeOrders(FACTS),
  'api.nike.com/product_feed/threads/v2': feed,
  'api.nike.com/product_feed/threads/v2/': feed,
  'api.nike.com/product_feed/threads/v3/': feed,
  [`api.nike.com${WALL_CALL}`]: wallCall,
});
