import type { Answer } from '../exchange.ts';
import type { Routes } from '../routes.ts';
import { TOO_MANY } from './faces.ts';
import { buy } from './kream/buy.ts';
import { LINKS, STORAGE } from './kream/frame.ts';
import { home } from './kream/home.ts';
import { my } from './kream/my.ts';
import { product } from './kream/product.ts';
import { goodOf, pricedRecord, productRecord, salesOf } from './kream/records.ts';
import { search } from './kream/search.ts';
import { known, type Shop, shop, shopFront } from './shop.ts';
import type { Visit } from './site.ts';

const WEB = 'kream.co.kr';
const API = 'api.kream.co.kr/api/p/products/{no}';

const FACTS: Shop = {
  ...known('kream'),
  colour: '#222',
  domains: [WEB, 'kream-phinf.pstatic.net'],
  session: ['_token.local.p-2', '_refresh_token.local.p-2'],
  logout: `${WEB}/logout`,
  my: `${WEB}/my`,
  orders: `${WEB}/my/selling`,
  product: `${WEB}/products/{no}`,
  search: `${WEB}/search?keyword={word}`,
  ...LINKS,
  storage: STORAGE,
  form: {
    user: 'type="email" name="email" placeholder="이메일 주소"',
    password: 'name="password" placeholder="비밀번호"',
  },
  blocked: TOO_MANY,
};
const { members } = shopFront(FACTS);

const NO_PRODUCT: Answer = { status: 404, body: { message: 'Not found' } };

const sales = ({ url, now }: Visit, { no, size }: Record<string, string>): Answer => {
  const good = goodOf(no);
  if (!good) return NO_PRODUCT;
  const cursor = Number(url.searchParams.get('cursor')) || 1;
  const count = Number(url.searchParams.get('per_page')) || 50;
  const items = salesOf(good, now, {
    from: (cursor - 1) * count,
    count,
    size: size && decodeURIComponent(size),
  });
  return { body: { items, next_cursor: items.length < count ? null : cursor + 1 } };
};

const PAGES: Routes<Visit, Answer> = {
  [`${WEB}/`]: home,
  [`${WEB}/search`]: search,
  [`${WEB}/products/{no}`]: product,
  [`${WEB}/buy/{no}`]: members(buy),
  [`${WEB}/my`]: members(my),
  [API]: ({ url, now }, { no }) => {
    const good = goodOf(no);
    if (!good) return NO_PRODUCT;
    return { body: (url.searchParams.has('base_product_id') ? pricedRecord : productRecord)(good, now) };
  },
  [`${API}/sales`]: sales,
  [`${API}/{size}/sales`]: sales,
};

export const KREAM = shop(FACTS, PAGES);

export const KREAM_PARTNER = shop({
  ...known('kreampartner'),
  colour: '#222',
  session: ['partner_member'],
  membersOnly: true,
  logout: 'partner.kream.co.kr/sign-out',
  my: 'partner.kream.co.kr/profile',
  orders: 'partner.kream.co.kr/business/asks',
  product: 'partner.kream.co.kr/business/products/{no}',
  search: 'partner.kream.co.kr/business/products?page=1&perPage=10&keyword={word}',
  signedIn: `<button type="button" class="Header_logoutButton__p1" onclick="location.href='/sign-out'">로그아웃</button>`,
  storage: { authorization: '{"accessToken":"practice"}' },
  form: {
    user: 'type="email" name="email" placeholder="이메일"',
    password: 'name="password" placeholder="비밀번호"',
  },
  blocked: TOO_MANY,
});
