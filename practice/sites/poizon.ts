import { known, shop } from './shop.ts';

const HOST = 'seller.poizon.com';

/** The seller portal: whoever is logged out finds the login form at its front door. */
export const POIZON = shop({
  ...known('poizon'),
  name: 'POIZON 판매자센터',
  colour: '#00a6a6',
  session: ['duToken', 'accessToken', 'sk', 'uid', 'feLoginExpire=4102444800000'],
  membersOnly: true,
  home: `${HOST}/main/goods/search`,
  login: `${HOST}/`,
  logout: `${HOST}/logout`,
  my: `${HOST}/main/account`,
  orders: `${HOST}/main/orders/management`,
  product: `${HOST}/main/bid/{no}`,
  search: `${HOST}/main/goods/search?keyword={word}`,
  signedIn: `<a href="/main/goods/search">상품 검색</a><a href="/main/orders/management">주문 관리</a><a href="/logout">로그아웃</a>`,
  form: {
    user: 'id="mobile_number" name="mobile_number" placeholder="이메일 또는 휴대폰 번호"',
    password: 'id="password" name="password" placeholder="비밀번호"',
    button: '<button type="submit" class="ant-btn ant-btn-primary">로그인</button>',
  },
});
