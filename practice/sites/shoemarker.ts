import { known, shop } from './shop.ts';

export const SHOEMARKER = shop({
  ...known('shoemarker'),
  colour: '#e4002b',
  session: ['SMEMBER'],
  logout: 'www.shoemarker.co.kr/ASP/Member/Logout.asp',
  my: 'www.shoemarker.co.kr/ASP/Mypage/Main.asp',
  product: 'www.shoemarker.co.kr/ASP/Product/ProductDetail.asp?ProductCode={no}',
  search: 'www.shoemarker.co.kr/ASP/Product/Search.asp?SearchWord={word}',
  form: { user: 'name="UserID" placeholder="아이디"', password: 'name="UserPW" placeholder="비밀번호"' },
});
