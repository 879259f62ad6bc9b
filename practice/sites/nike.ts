import { known, shop } from './shop.ts';

const LOGIN = 'accounts.nike.com/lookup';
const LOGOUT = 'www.nike.com/auth/logout';

export const NIKE = shop({
  ...known('nike'),
  name: 'NIKE',
  colour: '#111',
  brands: ['나이키', '조던'],
  session: ['nike_member'],
  login: LOGIN,
  logout: LOGOUT,
  my: 'www.nike.com/kr/member/profile',
  orders: 'www.nike.com/kr/orders',
  product: 'www.nike.com/kr/t/{slug}/{model}',
  search: 'www.nike.com/kr/w?q={word}',
  signedIn: `<a href="https://www.nike.com/kr/member/profile">연습님, 안녕하세요</a><a href="https://${LOGOUT}">로그아웃</a>`,
  storage: { 'oidc.user:https://accounts.nike.com:practice': '{"access_token":"practice"}' },
  form: {
    user: 'name="username" placeholder="이메일"',
    password: 'name="password" placeholder="비밀번호"',
    button: '<button type="submit">계속</button>',
    back: 'redirect_uri',
  },
});
