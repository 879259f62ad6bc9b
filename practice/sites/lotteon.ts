import { known, shop } from './shop.ts';

export const LOTTEON = shop({
  ...known('lotteon'),
  colour: '#f4222d',
  session: ['LTON_MEMBER'],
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
