import { known, shop } from './shop.ts';

export const GSSHOP = shop({
  ...known('gsshop'),
  colour: '#6d3df5',
  session: ['GSMEMBER'],
  logout: 'www.gsshop.com/cust/login/logout.gs',
  my: 'www.gsshop.com/mygsshop/myshopInfo.gs',
  orders: 'www.gsshop.com/ord/dlvcursta/ordList.gs?pageIdx=1',
  product: 'www.gsshop.com/prd/prd.gs?prdid={no}',
  search: 'www.gsshop.com/shop/search/main.gs?tq={word}',
  form: {
    user: 'id="id" name="id" placeholder="아이디"',
    password: 'id="passwd" name="passwd" placeholder="비밀번호"',
    button: '<button type="submit" id="btnLogin">로그인</button>',
    more: `<script>passwd.onkeyup=()=>passwd.typed=true;passwd.form.onsubmit=()=>passwd.typed||!!alert('비밀번호를 입력해주세요.')</script>`,
    back: 'returnurl',
  },
});
