import { known, shop } from './shop.ts';

export const GALLERIA = shop({
  ...known('galleria'),
  colour: '#5b2c83',
  session: ['SESSION'],
  brief: true,
  logout: 'www.galleria.co.kr/login/logout.action',
  my: 'www.galleria.co.kr/mypage/initMypageMain.action',
  orders: 'www.galleria.co.kr/mypage/initOrderList.action',
  product: 'www.galleria.co.kr/goods/initDetailGoods.action?goods_no={no}',
  search: 'www.galleria.co.kr/search/totalSearch.action?searchTerm={word}',
  closed:
    "<script>var overpass={link(){location.href='/login/login.action'}};overpass.link('LOGINPAGE')</script>",
  form: {
    user: 'id="login_id" name="login_id" placeholder="아이디"',
    password: 'id="pwd" name="pwd" placeholder="비밀번호" hidden',
    button: `<button type="button" id="next_btn" onclick="pwd.hidden=lgn_btn.hidden=false;this.hidden=true">다음</button><button type="submit" id="lgn_btn" hidden>로그인</button>`,
  },
});
