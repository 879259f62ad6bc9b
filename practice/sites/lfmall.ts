import { shop } from './shop.ts';

export const LFMALL = shop({
  id: 'lfmall',
  name: 'LF몰',
  colour: '#1d1d1d',
  domains: ['lfmall.co.kr'],
  session: ['LFMEMBER'],
  home: 'www.lfmall.co.kr/',
  login: 'www.lfmall.co.kr/app/login',
  logout: 'www.lfmall.co.kr/app/logout',
  my: 'www.lfmall.co.kr/app/mypage',
  product: 'www.lfmall.co.kr/app/product/{no}',
  search: 'www.lfmall.co.kr/app/search/result/{word}',
  form: { user: 'name="id" placeholder="아이디"', password: 'name="password" placeholder="비밀번호"' },
});
