import { known, shop } from './shop.ts';

export const CJONSTYLE = shop({
  ...known('cjonstyle'),
  colour: '#7b2be2',
  session: ['CJ_MEMBER'],
  logout: 'base.cjonstyle.com/p/page/account/logout',
  my: 'base.cjonstyle.com/p/myzone/main',
  orders: 'base.cjonstyle.com/p/myzone/orderList?listType=ORDER&orderStatus=ALL',
  product: 'display.cjonstyle.com/p/item/{no}',
  search: 'display.cjonstyle.com/p/search/searchAllList?searchType=ALL&k={word}',
  form: {
    user: 'id="id_input" name="id" placeholder="아이디"',
    password: 'id="password_input" name="password" placeholder="비밀번호"',
    button: '<button type="submit" id="loginSubmit">로그인</button>',
    refused: '<p class="loginEtcMessageArea">아이디 또는 비밀번호를 다시 확인해 주세요.</p>',
  },
});
