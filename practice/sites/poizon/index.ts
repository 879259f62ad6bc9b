/**
 * The seller portal. Its pages come almost empty and draw what their own calls bring; whoever is logged out finds
 * the login form at its front door. Products that behave in a way of their own stand in `peculiar.ts`.
 */
import type { Answer } from '../../exchange.ts';
import type { Routes } from '../../routes.ts';
import { https, routeOf } from '../address.ts';
import { loginPages } from '../login.ts';
import { known } from '../shop.ts';
import { plain, redirect, type Site, type Visit } from '../site.ts';
import { nameVisitor } from './accounts.ts';
import { calls } from './calls.ts';
import { bidPage } from './page/bid.ts';
import { boardPage } from './page/board.ts';
import { makeDrawer } from './page/drawer.ts';
import { makeKit } from './page/kit.ts';
import { searchPage } from './page/search.ts';
import { signOf } from './page/sign.ts';
import { tradesPage } from './page/trades.ts';
import { STYLE } from './style.ts';

const HOST = 'seller.poizon.com';

const FACTS = {
  ...known('poizon'),
  session: ['duToken', 'accessToken', 'sk', 'uid', 'feLoginExpire=4102444800000'],
  home: `${HOST}/main/goods/search`,
  login: `${HOST}/`,
  logout: `${HOST}/logout`,
  form: {
    user: 'id="mobile_number" name="mobile_number" placeholder="이메일 또는 휴대폰 번호"',
    password: 'id="password" name="password" placeholder="비밀번호"',
    button: '<button type="submit" class="ant-btn ant-btn-primary">로그인</button>',
  },
};

const MENU = {
  '/main/orders/management': '주문 관리',
  '/main/spot/bid': '입찰 관리',
  '/main/goods/search': '상품 검색',
  '/main/data/merchantRankBoard': '판매 랭킹',
  '/main/account': '계정 정보',
};

/** Real portals don't let others frame them. */
const HEADERS = { 'X-Frame-Options': 'SAMEORIGIN', 'Content-Security-Policy': "frame-ancestors 'self'" };

const menu = ({ pathname }: URL) => {
  const items = Object.entries(MENU).map(
    ([path, name]) =>
      `<li class="ant-menu-item"><a href="${path}"${path === pathname ? ' aria-current="page"' : ''}>${name}</a></li>`,
  );
  return `<aside class="ant-layout-sider"><ul class="ant-menu">${items.join('')}</ul></aside>`;
};

const show = ({ url, signedIn }: Visit, title: string, main: string): Answer => ({
  headers: HEADERS,
  body: `<!doctype html>
<html lang="ko"><head><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${plain(title)} | POIZON 판매자센터</title><style>${STYLE}</style></head>
<body><header class="ant-layout-header"><a href="/main/goods/search"><b>POIZON</b> 판매자센터</a><nav><span>한국어</span>${signedIn ? '<a href="/logout">로그아웃</a>' : ''}</nav></header>
${signedIn ? menu(url) : ''}<main>${main}</main><footer>연습용 페이지예요. 실제 판매자센터가 아니에요.</footer></body></html>`,
});

type Page = Routes<Visit, Answer>[string];

const members =
  (title: string, main: string): Page =>
  visit =>
    visit.signedIn
      ? show(visit, title, main)
      : redirect(https(`${FACTS.login}?returnUrl=${encodeURIComponent(visit.url.href)}`));

/** A page that a script draws, which finds `kit` ready. */
const drawn = (title: string, script: string) =>
  members(title, `<div id="root"></div><script>const kit=(${makeKit})(${signOf});${script}</script>`);

const still = (title: string, text: string) => members(title, `<h1>${title}</h1><p>${text}</p>`);

const login = loginPages(FACTS, show);
const LOGIN = `POST ${routeOf(FACTS.login)}`;

export const POIZON: Site = {
  id: 'poizon',
  domains: FACTS.domains,
  session: FACTS.session,
  pages: {
    ...login,
    [LOGIN]: nameVisitor(visit => login[LOGIN]!(visit, {}), 'mobile_number'),
    '/main/goods/search': drawn('상품 검색', `(${searchPage})(kit,(${makeDrawer})(kit))`),
    '/main/bid/{spu}': drawn('입찰하기', `(${bidPage})(kit)`),
    '/main/data/merchantRankBoard': drawn('판매 랭킹', `(${boardPage})(kit)`),
    '/main/orders/management': (visit, named) =>
      drawn('주문 관리', `(${tradesPage})(kit,'',${visit.habits.has('hasty')})`)(visit, named),
    '/main/spot/bid': drawn('입찰 관리', `(${tradesPage})(kit,'spot')`),
    '/main/consign/bid': drawn('보관 입찰 관리', `(${tradesPage})(kit,'consign')`),
    '/main/defect/bid': drawn('하자 상품 입찰 관리', `(${tradesPage})(kit,'defect')`),
    '/main/account': still('계정 정보', '연습용 판매자 계정입니다.'),
    '/': () => redirect(https(FACTS.home)),
    ...calls,
  },
};
