import { shop } from './shop.ts';

export const KOLONMALL = shop({
  id: 'kolonmall',
  name: '코오롱몰',
  colour: '#000',
  domains: ['kolonmall.com'],
  session: ['KOLON_MEMBER'],
  home: 'www.kolonmall.com/',
  login: 'www.kolonmall.com/Login',
  logout: 'www.kolonmall.com/Logout',
  my: 'www.kolonmall.com/MyPage',
  product: 'www.kolonmall.com/Product/{model}',
  search: 'www.kolonmall.com/Search?keyword={word}',
  form: { user: 'name="id" placeholder="아이디"', password: 'name="password" placeholder="비밀번호"' },
});
