import { known, shop } from './shop.ts';

export const WCONCEPT = shop({
  ...known('wconcept'),
  colour: '#000',
  session: ['WMEMBER'],
  logout: 'www.wconcept.co.kr/Member/Logout',
  my: 'www.wconcept.co.kr/MyPage',
  orders: 'www.wconcept.co.kr/MyPage/MyOrderList',
  product: 'www.wconcept.co.kr/Product/{no}',
  search: 'display.wconcept.co.kr/search?keyword={word}',
  form: {
    form: 'id="frmLogin"',
    user: 'id="custId" name="custId" placeholder="아이디"',
    password: 'id="custPw" name="custPw" placeholder="비밀번호"',
    back: 'rUrl',
    refused: '<p class="incorrect">아이디 또는 비밀번호가 올바르지 않습니다.</p>',
  },
  blocked: { status: 429, body: '<!doctype html><title>Too Many Requests</title><h1>Too Many Requests</h1>' },
});
