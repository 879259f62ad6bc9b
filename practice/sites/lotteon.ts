import { shop } from './shop.ts';

export const LOTTEON = shop({
  id: 'lotteon',
  name: '롯데ON',
  colour: '#f4222d',
  domains: ['lotteon.com'],
  session: ['LTON_MEMBER'],
  home: 'www.lotteon.com/',
  login: 'www.lotteon.com/p/member/login/common',
  logout: 'www.lotteon.com/p/member/logout',
  my: 'www.lotteon.com/p/order/mylotte/main',
  orders: 'www.lotteon.com/p/order/mylotte/orderDeliveryList',
  product: 'www.lotteon.com/p/product/LO{no}',
  search: 'www.lotteon.com/csearch/search/search?render=search&platform=pc&mallId=1&q={word}',
  form: {
    user: 'id="inId" name="inId" placeholder="아이디"',
    password: 'id="Password" name="Password" placeholder="비밀번호"',
    button: '<button type="submit">로그인하기</button>',
    back: 'rtnUrl',
    refused: '일치하는 회원정보가 없습니다.',
  },
  blocked: { status: 999, body: '<!doctype html><title>Request unsuccessful</title>' },
});
