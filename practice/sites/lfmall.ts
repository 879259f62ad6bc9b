import { known, shop } from './shop.ts';

export const LFMALL = shop({
  ...known('lfmall'),
  colour: '#1d1d1d',
  session: ['LFMEMBER'],
  logout: 'www.lfmall.co.kr/app/logout',
  my: 'www.lfmall.co.kr/app/mypage',
  product: 'www.lfmall.co.kr/app/product/{no}',
  search: 'www.lfmall.co.kr/app/search/result/{word}',
  form: { user: 'name="id" placeholder="아이디"', password: 'name="password" placeholder="비밀번호"' },
});
