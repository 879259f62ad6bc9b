/** KREAM's partner centre: a login of its own, an account of its own, and goods for KREAM's storage. */
import type { Answer } from '../../exchange.ts';
import type { Routes } from '../../routes.ts';
import { TOO_MANY } from '../faces.ts';
import { known, type Shop, shop, shopFront } from '../shop.ts';
import type { Visit } from '../site.ts';
import { asks, changeAsk, convertAsk, deleteAsk, listAsks, renew, waiting, waitingGoods } from './asks.ts';
import { listPayouts, payouts } from './payouts.ts';
import { placeAsks, placing } from './placing.ts';
import {
  confirmRequest,
  create,
  details,
  products,
  request,
  reviewRequest,
  search,
  stock,
} from './storage.ts';

const WEB = 'partner.kream.co.kr';
const API = 'partner-api.kream.co.kr/api/v1';
/**
 * The same value goes into the pages' storage and into the check in own, so the two always match.
 * Pages parse the stored text and read accessToken from it, hence the JSON string in storage.
 */
const TOKEN = 'practice';

const FACTS: Shop = {
  ...known('kreampartner'),
  domains: [WEB, 'partner-api.kream.co.kr'],
  colour: '#222',
  session: ['partner_member'],
  membersOnly: true,
  logout: `${WEB}/sign-out`,
  my: `${WEB}/profile`,
  orders: `${WEB}/business/asks`,
  product: `${WEB}/business/products/{no}`,
  search: `${WEB}/business/products?page=1&perPage=10&keyword={word}`,
  signedIn: `<a href="/business/inventory">보관 판매</a><button type="button" class="Header_logoutButton__p1" onclick="location.href='/sign-out'">로그아웃</button>`,
  storage: { authorization: JSON.stringify({ accessToken: TOKEN }) },
  form: {
    user: 'type="email" name="email" placeholder="이메일"',
    password: 'name="password" placeholder="비밀번호"',
  },
  blocked: TOO_MANY,
};
/**
 * The makers of pages are handed show as an argument, so their modules need not import this one,
 * which imports them.
 */
const { show, members } = shopFront(FACTS);

type Page = Routes<Visit, Answer>[string];

/** Its calls carry the token that its pages keep. */
const own =
  (answer: Page): Page =>
  (visit, named) => {
    // The token has become too old: the page gets a new one, and asks again.
    const isOld = visit.habits.delete('old-token');
    // Taking the mark away in the line before makes exactly one call fail: the next one with the
    // same token passes. The mark is used up even if the call would have been refused anyway.
    const isKnown =
      !isOld && visit.headers.authorization === `Bearer ${TOKEN}` && visit.site.face !== 'signed-out';
    // Pages act on the 401. The list of asks renews and repeats its call, while the others go to
    // the sign-in. Renewing passes through own as well, so once the site is signed out it is
    // refused too, and the list also ends at the sign-in.
    return isKnown ? answer(visit, named) : { status: 401, body: { message: '로그인이 필요합니다.' } };
  };

/**
 * Pages are wrapped in members and calls in own; a call added without own would answer without a
 * token. Writes name their method in the key, which is how changing and deleting share one path.
 * The search serves two addresses.
 */
const PAGES: Routes<Visit, Answer> = {
  [`${WEB}/business/inventory`]: members(stock(show)),
  [`${WEB}/business/inventory/products`]: members(search(show)),
  [`${WEB}/business/inventory/products/{no}/create`]: members(create(show)),
  [`${WEB}/business/inventory/products/{no}/request`]: members(request(show)),
  [`${WEB}/business/asks`]: members(asks(show)),
  [`${WEB}/business/ask-sales`]: members(waiting(show)),
  [`${WEB}/business/asks/payout/order`]: members(payouts(show)),
  [`${WEB}/business/products`]: members(search(show)),
  [`${WEB}/asks/{no}/create`]: members(placing(show)),
  [`${API}/products/`]: own(products),
  [`${API}/products/{no}/details`]: own(details),
  [`${API}/market/asks`]: own(listAsks),
  [`POST ${API}/market/asks/bulk`]: own(placeAsks),
  [`PATCH ${API}/market/asks/{id}`]: own(changeAsk),
  [`DELETE ${API}/market/asks/{id}`]: own(deleteAsk),
  [`PATCH ${API}/market/asks/{id}/inventory-conversion`]: own(convertAsk),
  [`${API}/inventory/asks/products`]: own(waitingGoods),
  [`${API}/business/payouts/orders`]: own(listPayouts),
  [`POST ${API}/auth/renew`]: own(renew),
  [`POST ${API}/inventory/requests/review`]: own(reviewRequest),
  [`POST ${API}/inventory/requests/confirm`]: own(confirmRequest),
};

export const KREAM_PARTNER = shop(FACTS, PAGES);
