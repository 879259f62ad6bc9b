import { known, shop } from './shop.ts';

export const SSF = shop({
  ...known('ssf'),
  name: 'SSF SHOP',
  colour: '#111',
  session: ['SSFSESSION'],
  logout: 'www.ssfshop.com/public/member/logout',
  my: 'www.ssfshop.com/secured/mypage/main',
  orders: 'www.ssfshop.com/secured/mypage/listOrder',
  product: 'www.ssfshop.com/{slug}/{no}/good',
  search: 'www.ssfshop.com/search/result?keyword={word}',
  form: {
    form: 'id="loginForm"',
    user: 'id="userId" name="userId" placeholder="아이디"',
    password: 'id="password" name="password" placeholder="비밀번호"',
    refused: '아이디 또는 비밀번호가 일치하지 않습니다. [1회 / 총5회]',
  },
  blocked: {
    status: 403,
    body: '<!doctype html><meta charset="utf-8"><title>SSF SHOP</title><h1>접근이 제한되었습니다.</h1>',
  },
});
