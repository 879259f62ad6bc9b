import { known, shop } from './shop.ts';

export const KOLONMALL = shop({
  ...known('kolonmall'),
  colour: '#000',
  session: ['KOLON_MEMBER'],
  logout: 'www.kolonmall.com/Logout',
  my: 'www.kolonmall.com/MyPage',
  product: 'www.kolonmall.com/Product/{model}',
  search: 'www.kolonmall.com/Search?keyword={word}',
  form: { user: 'name="id" placeholder="아이디"', password: 'name="password" placeholder="비밀번호"' },
});
