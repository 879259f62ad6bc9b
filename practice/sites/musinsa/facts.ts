/** The mall's addresses and its login. */
import type { Mall } from '../mall.ts';
import { known } from '../shop.ts';

export const WEB = 'www.musinsa.com';
export const MEMBER = 'member.one.musinsa.com';

export const CATEGORIES = { 신발: '103', 상의: '001', 아우터: '002', 가방: '004' };
const categories = Object.entries(CATEGORIES).map(([name, code]) => [
  name,
  `${WEB}/category/${code}/goods?gf=A`,
]);

const PRACTICE_PAGES = {
  '/practice/login-popup': '로그인 팝업을 여는 페이지',
  '/practice/leave-prompt': '떠날 때 묻는 페이지',
  '/practice/no-answer': '열리지 않는 페이지',
  '/practice/no-framing': '다른 페이지 안에서 열리지 않는 페이지',
};
const practicePages = Object.entries(PRACTICE_PAGES).map(([path, name]) => `<a href="${path}">${name}</a>`);

export const FACTS: Mall = {
  ...known('musinsa'),
  colour: '#000',
  domains: ['musinsa.com', 'msscdn.net'],
  session: ['app_atk', 'app_rtk', 'mss_mac', 'one_pc'],
  login: `${MEMBER}/login`,
  logout: `${WEB}/auth/logout`,
  my: `${WEB}/mypage`,
  orders: `${WEB}/order/order-list`,
  product: `${WEB}/products/{no}`,
  // The program gives this one as an example.
  before: { 1234567: '4100371' },
  picture: 'image.msscdn.net/images/goods_img/20250310/{no}/{no}_500.jpg',
  lists: { 랭킹: `${WEB}/main/musinsa/ranking`, ...Object.fromEntries(categories) },
  footer: `<p>${practicePages.join(' · ')}</p>`,
  cards: { size: 60, next: 'scroll', key: 'page', most: 70 },
  search: `${WEB}/search/goods?keyword={word}&gf=A`,
  signedOut: `<a href="https://${WEB}/auth/login">로그인</a>`,
  form: {
    form: 'id="loginForm"',
    user: 'name="id" placeholder="통합계정 또는 이메일"',
    password: 'name="pw" placeholder="비밀번호"',
    refused: '아이디 또는 비밀번호가 일치하지 않습니다.',
    more: `<label for="login-v2-member__util__login-auto">자동 로그인</label><input type="checkbox" id="login-v2-member__util__login-auto" hidden>`,
  },
};
