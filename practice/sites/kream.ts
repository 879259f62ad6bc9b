import type { Answer } from '../exchange.ts';
import { known, shop } from './shop.ts';

const TOO_FAST: Answer = { status: 429, body: '<!doctype html><title>429 Too Many Requests</title>' };

export const KREAM = shop({
  ...known('kream'),
  colour: '#222',
  domains: ['kream.co.kr', 'kream-phinf.pstatic.net'],
  session: ['_token.local.p-2', '_refresh_token.local.p-2'],
  logout: 'kream.co.kr/logout',
  my: 'kream.co.kr/my',
  orders: 'kream.co.kr/my/selling',
  product: 'kream.co.kr/products/{no}',
  search: 'kream.co.kr/search?keyword={word}',
  signedIn: '<a class="top_link" href="/my">마이페이지</a><a class="top_link" href="/logout">로그아웃</a>',
  signedOut: '<a class="top_link" href="/login">로그인</a>',
  storage: { '_token.local.p-2': 'Bearer practice' },
  form: {
    user: 'type="email" name="email" placeholder="이메일 주소"',
    password: 'name="password" placeholder="비밀번호"',
  },
  blocked: TOO_FAST,
});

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
  blocked: TOO_FAST,
});
