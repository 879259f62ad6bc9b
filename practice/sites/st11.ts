import { known, shop } from './shop.ts';

const LOGIN = 'login.11st.co.kr/auth/v2/login';
const LOGOUT = 'login.11st.co.kr/auth/logout.tmall';

export const ST11 = shop({
  ...known('st11'),
  colour: '#ff0038',
  domains: ['11st.co.kr', '011st.com'],
  session: ['TMALL_AUTH'],
  logout: LOGOUT,
  my: 'buy.11st.co.kr/my11st/order/myTmall.tmall?method=getMyTmallMain',
  orders: 'buy.11st.co.kr/my11st/order/OrderList.tmall',
  product: 'www.11st.co.kr/products/{no}',
  search: 'search.11st.co.kr/pc/total-search?kwd={word}',
  signedIn: `<div class="c_util_etc"><div class="login_info">연습님 <a href="https://${LOGOUT}">로그아웃</a></div></div>`,
  signedOut: `<div class="c_util_etc"><div class="login_status"><a href="https://${LOGIN}">로그인</a> <a href="https://${LOGIN}">회원가입</a></div></div>`,
  form: {
    user: 'id="memId" name="loginName" placeholder="아이디"',
    password: 'id="memPwd" name="passWord" placeholder="비밀번호"',
    button: '<button type="submit" id="loginButton">로그인</button>',
  },
});
