import { known, shop } from './shop.ts';

export const ELANDMALL = shop({
  ...known('elandmall'),
  colour: '#d7000f',
  domains: ['elandmall.co.kr', 'elandrs.com'],
  session: ['EMEMBER'],
  logout: 'www.elandmall.co.kr/m/logout',
  my: 'www.elandmall.co.kr/m/mypage',
  orders: 'www.elandmall.co.kr/m/order-list',
  product: 'www.elandmall.co.kr/i/item?itemNo={no}',
  search: 'www.elandmall.co.kr/s/srch?q={word}&size=100&page=1&from=0',
  form: {
    user: 'data-login-id="userId" name="userId" placeholder="아이디" hidden',
    password: 'data-login-id="pwd" name="pwd" placeholder="비밀번호" hidden',
    button: '<button type="submit" data-login-btn hidden>로그인</button>',
    more: `<a href="#" login-page-tab onclick="for(const field of this.parentNode.querySelectorAll('[hidden]'))field.hidden=false">일반 로그인</a>`,
  },
});
