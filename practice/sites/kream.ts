/*
 * Ties each address of the shop and its API to the function that answers it, and joins that table
 * with the shop's facts into one site. Pages for members go through `members` and the seller's
 * calls through `own`, while product and sales data are open to everyone. The renewal of a login
 * is behind `own` too: a signed-out visitor gets 401 there, on which the script in the browser
 * moves on to the login page.
 */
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
import { askList, askRecord, removeAsk, selling, sellingDetail } from './kream/selling/lists.ts';
import { crowdOf } from './kream/selling/rivals.ts';
import { askRequest, changeAsk, placeAsk, previewAsk, sell } from './kream/selling/sell.ts';
import { renewLogin } from './kream/selling/seller.ts';
import { reviewPrice, setPrice, stock, stockItems, takeOffSale, withdraw } from './kream/selling/stock.ts';
import { confirmStorage, reviewStorage, storage } from './kream/selling/storage.ts';
import { known, type Shop, shop, shopFront } from './shop.ts';
import type { Visit } from './site.ts';

/**
 * Addresses are written without a scheme, since they serve as the beginnings of route keys.
 */
const WEB = 'kream.co.kr';
const OWN = 'api.kream.co.kr/api';
const STOCK = `${OWN}/seller/inventory`;
const API = `${OWN}/p/products/{no}`;

/**
 * The known facts are spread first, so what is written below them takes precedence. Links and
 * storage come from the frame, which draws its pages with the same values.
 */
const FACTS: Shop = {
  ...known('kream'),
  colour: '#222',
  domains: [WEB, 'kream-phinf.pstatic.net'],
  session: ['_token.local.p-2', '_refresh_token.local.p-2'],
  logout: `${WEB}/logout`,
  my: `${WEB}/my`,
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

/** The site's own calls, for whoever is logged in. */
const own =
  (answer: Routes<Visit, Answer>[string]) =>
  (visit: Visit, named: Record<string, string>): Answer =>
    visit.signedIn ? answer(visit, named) : { status: 401, body: { message: '로그인이 필요합니다.' } };

/**
 * One object shared by the product and sales calls, so it must not be changed by whoever receives
 * it.
 */
const NO_PRODUCT: Answer = { status: 404, body: { message: 'Not found' } };

/**
 * Serves one page of trades for the whole product or, where the route names a size, for that size
 * only.
 */
const sales = ({ url, now }: Visit, { no, size }: Record<string, string>): Answer => {
  const good = goodOf(no);
  if (!good) return NO_PRODUCT;
  // Pages count from 1. A missing, zero or unreadable cursor falls back to 1, and `per_page`
  // likewise to 50.
  const cursor = Number(url.searchParams.get('cursor')) || 1;
  const count = Number(url.searchParams.get('per_page')) || 50;
  // Cursor 3 with 50 a page starts at trade 100. Without a size in the route, `size` stays
  // undefined and is not decoded.
  const items = salesOf(good, now, {
    from: (cursor - 1) * count,
    count,
    size: size && decodeURIComponent(size),
  });
  // A short page is the last one. If the trades end exactly on a full page, the next cursor leads
  // to an empty page, which then says null.
  return { body: { items, next_cursor: items.length < count ? null : cursor + 1 } };
};

/**
 * A key may start with a method, so one address can have several answers: `m/asks/{id}` gives the
 * ask, and with DELETE removes it.
 */
const PAGES: Routes<Visit, Answer> = {
  [`${WEB}/`]: home,
  [`${WEB}/search`]: search,
  [`${WEB}/products/{no}`]: product,
  [`${WEB}/buy/{no}`]: members(buy),
  [`${WEB}/my`]: members(my),
  [`${WEB}/my/selling`]: members(selling),
  [`${WEB}/my/selling/{id}`]: members(sellingDetail),
  [`${WEB}/sell/{no}`]: members(sell),
  [`${OWN}/o/asks/`]: own(askList),
  [`${OWN}/m/asks/{id}`]: own(askRecord),
  [`DELETE ${OWN}/m/asks/{id}`]: own(removeAsk),
  [`POST ${OWN}/auth/renew`]: own(renewLogin),
  [`POST ${OWN}/screens/preview_ask`]: own(previewAsk),
  [`POST ${OWN}/m/ask-requests`]: own(askRequest),
  [`POST ${OWN}/m/asks`]: own(placeAsk),
  [`PATCH ${OWN}/screens/ask-request-completes`]: own(changeAsk),
  [`${WEB}/inventory/{no}`]: members(storage),
  [`${WEB}/my/inventory`]: members(stock),
  [`${STOCK}/items/{tab}`]: own(stockItems),
  [`POST ${STOCK}/stock_request/review`]: own(reviewStorage),
  [`POST ${STOCK}/stock_request/confirm`]: own(confirmStorage),
  [`POST ${STOCK}/actions/cancel_request`]: own(withdraw),
  [`POST ${STOCK}/actions/review_live`]: own(reviewPrice),
  [`POST ${STOCK}/actions/set_live`]: own(setPrice),
  [`POST ${STOCK}/actions/set_in_storage`]: own(takeOffSale),
  [`DELETE ${STOCK}/asks/{id}`]: own(takeOffSale),
  // The mere presence of `base_product_id` picks the record with prices; its value isn't read. The
  // buying page adds it to its call for this reason.
  [API]: (visit, { no }) => {
    const good = goodOf(no);
    if (!good) return NO_PRODUCT;
    const { url, now } = visit;
    const isPriced = url.searchParams.has('base_product_id');
    const crowd = crowdOf(visit, good);
    return { body: isPriced ? pricedRecord(good, now, undefined, crowd) : productRecord(good, now) };
  },
  [`${API}/sales`]: sales,
  [`${API}/{size}/sales`]: sales,
};

export const KREAM = shop(FACTS, PAGES);
