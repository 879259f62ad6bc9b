/*
 * Answers the addresses of one shop with pages and JSON made from the shared goods. The facts come
 * first: `shopFront` draws its frame and cards from them, and `shop` joins them with the routes at
 * the end. A request reaches a handler in `PAGES`, which picks goods and hands markup to `show`.
 * One record per product feeds the page's embedded state, the product call and the brand filter,
 * so these agree. The constants are built once on load, in order: the popup button must exist
 * before the facts that contain it.
 */
import type { Answer } from '../exchange.ts';
import { GOODS, type Good, priceAt, stockAt } from '../goods.ts';
import { pictureData } from '../picture.ts';
import type { Routes } from '../routes.ts';
import { https } from './address.ts';
import { sessionCookies } from './login.ts';
import { priceLine, sizeChoice } from './page.ts';
import { known, type Shop, shop, shopFront } from './shop.ts';
import { plain, redirect, type Visit } from './site.ts';

/**
 * Hosts stand without a scheme because route keys and facts are written that way; `https` is
 * called where a whole address is needed.
 */
const WEB = 'www.musinsa.com';
const MEMBER = 'member.one.musinsa.com';

/**
 * Setting `redirect_uri` through `searchParams` encodes the colon and slashes of the inner
 * address. It has to match the route that `afterKakao` answers, or the popup ends nowhere.
 */
const kakao = new URL('https://kauth.kakao.com/oauth/authorize?client_id=practice&response_type=code');
kakao.searchParams.set('redirect_uri', https(`${MEMBER}/oauth/kakao`));
const KAKAO = `<button type="button" onclick="open('${kakao}','kakao','width=520,height=740')">카카오로 시작하기</button>`;

const FACTS: Shop = {
  ...known('musinsa'),
  colour: '#000',
  domains: ['musinsa.com', 'msscdn.net'],
  session: ['app_atk', 'app_rtk', 'mss_mac', 'one_pc'],
  login: `${MEMBER}/login`,
  logout: `${WEB}/auth/logout`,
  my: `${WEB}/mypage`,
  orders: `${WEB}/order/order-list`,
  product: `${WEB}/products/{no}`,
  search: `${WEB}/search/goods?keyword={word}&gf=A`,
  signedOut: `<a href="https://${WEB}/auth/login">로그인</a>`,
  form: {
    form: 'id="loginForm"',
    user: 'name="id" placeholder="통합계정 또는 이메일"',
    password: 'name="pw" placeholder="비밀번호"',
    refused: '아이디 또는 비밀번호가 일치하지 않습니다.',
    more: `<label for="login-v2-member__util__login-auto">자동 로그인</label><input type="checkbox" id="login-v2-member__util__login-auto" hidden>${KAKAO}`,
  },
};
/**
 * These three are bound to `FACTS`, so every page below gets the same frame.
 */
const { goods, show, cards } = shopFront(FACTS);

/**
 * Codes are beginnings: a longer code such as 103004 belongs to 103. None begins with another, so
 * their order decides nothing but the menu.
 */
const CATEGORIES: [code: string, name: string, kinds: Good['kind'][]][] = [
  ['103', '신발', ['shoe', 'high', 'clog']],
  ['001', '상의', ['top']],
  ['002', '아우터', ['coat']],
  ['004', '가방', ['bag']],
];

/**
 * Each path needs a route of the same name under `WEB` in `PAGES`; the footer of the lists links
 * to them.
 */
const PRACTICE_PAGES = {
  '/practice/login-popup': '로그인 팝업을 여는 페이지',
  '/practice/leave-prompt': '떠날 때 묻는 페이지',
  '/practice/no-answer': '열리지 않는 페이지',
  '/practice/no-framing': '다른 페이지 안에서 열리지 않는 페이지',
};

/**
 * Addresses and names go in as they stand, so they must be valid HTML already.
 */
const links = (all: [address: string, name: string][]) =>
  `<p>${all.map(([address, name]) => `<a href="${address}">${name}</a>`).join(' · ')}</p>`;
const FOOTER = links(Object.entries(PRACTICE_PAGES));
const MENU = links([
  ['/main/musinsa/ranking', '랭킹'],
  ...CATEGORIES.map(([code, name]): [string, string] => [`/category/${code}/goods?gf=A`, name]),
]);

const list = (visit: Visit, title: string, shown: Good[]) =>
  show(visit, title, `${MENU}<h1>${title}</h1>${cards(shown)}`, { footer: FOOTER });

/** What the product call answers and what the page carries along. */
const recordOf = (good: Good) => {
  // Read once, so that the three prices and the rate agree: 75,000 of a list price of 100,000
  // gives 25. Sold out means that each size has exactly 0 left.
  const price = priceAt('musinsa', good);
  return {
    goodsNo: Number(good.no),
    goodsNm: good.name,
    goodsNmEng: `${good.brandEnglish} ${good.model}`,
    styleNo: good.model,
    brand: good.brandEnglish.toLowerCase().replaceAll(' ', ''),
    brandInfo: { brandName: good.brand, brandEnglishName: good.brandEnglish },
    goodsPrice: {
      normalPrice: good.listPrice,
      salePrice: price,
      finalPrice: price,
      couponPrice: price,
      discountRate: Math.round((1 - price / good.listPrice) * 100),
    },
    isOutOfStock: stockAt('musinsa', good).every(({ left }) => left === 0),
    thumbnailImageUrl: `/images/goods_img/${good.no}_500.jpg`,
  };
};

/**
 * Compares text exactly, and an undefined number finds nothing.
 */
const goodOf = (no: string | undefined) => GOODS.find(good => good.no === no);
const NO_GOODS: Answer = { status: 404, body: { meta: { result: 'FAIL' }, data: null } };

const product: Routes<Visit, Answer>[string] = (visit, { no }) => {
  const good = goodOf(no);
  if (!good) return { ...show(visit, '상품 없음', '<h1>판매가 종료된 상품입니다.</h1>'), status: 404 };
  const record = recordOf(good);
  const state = JSON.stringify(record).replaceAll('<', '\\u003c');
  return show(
    visit,
    `${good.name} - ${good.brand}`,
    `<article><img src="${pictureData(good)}" alt=""><div>
<a class="Brand__BrandName-sc-1k" data-brand-id="${record.brand}" href="/brand/${record.brand}/products">${good.brand}</a>
<h1 class="GoodsName__Title-sc-7m">${plain(good.name)}</h1>
<p class="Price__CalculatedPrice-sc-3q">${priceLine('musinsa', good)}</p>
<dl><dt>품번</dt><dd>${good.model}</dd></dl>${sizeChoice('musinsa', good)}
<p><button type="button">${record.isOutOfStock ? '재입고 알림' : '구매하기'}</button></p></div></article>`,
    { head: `<script>window.__MSS__={product:{state:${state}}}</script>` },
  );
};

/** The end of a login in a popup: the page that opened it goes on as a member. */
const afterKakao = (visit: Visit): Answer => {
  // The cookies come with this answer, before its script runs, so the home page is already asked
  // for as a member. Without an opener the window itself goes there.
  const home = https(`${WEB}/`);
  const done = `<script>if(opener){opener.location.href='${home}';close()}else location.href='${home}'</script>`;
  const answer = show(visit, '로그인 중', done);
  return { ...answer, headers: { ...answer.headers, 'Set-Cookie': sessionCookies(FACTS) } };
};

const PAGES: Routes<Visit, Answer> = {
  [`${WEB}/`]: visit => list(visit, '추천 상품', goods),
  // `toSorted` leaves `goods` as it is; sorting in place would reorder the home page too.
  [`${WEB}/main/musinsa/ranking`]: visit =>
    list(
      visit,
      '랭킹',
      goods.toSorted((one, other) => other.trades - one.trades),
    ),
  [`${WEB}/category/{code}/goods`]: (visit, { code = '' }) => {
    // 103004 begins with 103 and gives shoes; 999 or an empty code fits none and gives all goods
    // under the general title.
    const [, name, kinds] = CATEGORIES.find(([start]) => code.startsWith(start)) ?? [code, '전체', null];
    return list(visit, name, kinds ? goods.filter(({ kind }) => kinds.includes(kind)) : goods);
  },
  [`${WEB}/brand/{brand}/products`]: (visit, { brand }) => {
    // The address holds the brand in lower case without spaces, so it is compared with the
    // record's form and not with the name shown.
    const own = goods.filter(good => recordOf(good).brand === brand);
    return list(visit, own[0]?.brand ?? '브랜드', own);
  },
  [`${WEB}/products/{no}`]: product,
  [`${WEB}/app/goods/{no}`]: (_, { no }) => redirect(`/products/${no}`),
  // The return address is encoded because it is itself an address within a query.
  [`${WEB}/auth/login`]: () => redirect(https(`${MEMBER}/login?returnUrl=${encodeURIComponent(https(WEB))}`)),
  [`${MEMBER}/oauth/kakao`]: afterKakao,

  'goods-detail.musinsa.com/api2/goods/{no}': (_, { no }) => {
    const good = goodOf(no);
    return good ? { body: { meta: { result: 'SUCCESS' }, data: recordOf(good) } } : NO_GOODS;
  },
  'my.musinsa.com/api/member/v1/login-status': ({ signedIn }) => ({
    body: { data: { loggedIn: signedIn, memberInfo: signedIn ? { memberId: 'demo' } : null } },
  }),

  [`${WEB}/practice/login-popup`]: visit => show(visit, '간편 로그인', `<h1>간편 로그인</h1>${KAKAO}`),
  // Browsers ask before leaving only once the visitor has touched the page, for which the field
  // gives occasion.
  [`${WEB}/practice/leave-prompt`]: visit =>
    show(visit, '주문서 작성', '<h1>주문서 작성</h1><input placeholder="배송 메모">', {
      head: `<script>addEventListener('beforeunload',event=>event.preventDefault())</script>`,
    }),
  // 0 is no HTTP status: this is the page that does not open.
  [`${WEB}/practice/no-answer`]: () => ({ status: 0 }),
  [`${WEB}/practice/no-framing`]: visit => {
    const answer = show(visit, '결제', '<h1>결제</h1><p>이 페이지는 다른 페이지 안에서 열리지 않아요.</p>');
    // Browsers that know `frame-ancestors` go by it, older ones by `X-Frame-Options`.
    const closed = { 'X-Frame-Options': 'DENY', 'Content-Security-Policy': "frame-ancestors 'none'" };
    return { ...answer, headers: closed };
  },
};

export const MUSINSA = shop(FACTS, PAGES);
