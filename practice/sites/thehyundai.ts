import { shop } from './shop.ts';

export const THEHYUNDAI = shop({
  id: 'thehyundai',
  name: '더현대Hi',
  colour: '#0f4c3a',
  domains: ['thehyundai.com'],
  session: ['isLogin=true', 'autoLoginYn=Y'],
  home: 'hi.thehyundai.com/',
  login: 'hi.thehyundai.com/login',
  logout: 'hi.thehyundai.com/logout',
  my: 'hi.thehyundai.com/mypage',
  product: 'hi.thehyundai.com/product/{no}',
  search: 'hi.thehyundai.com/search?q={word}&tab=product',
  form: {
    user: 'name="loginId" placeholder="아이디"',
    password: 'name="password" placeholder="비밀번호"',
    back: 'forwardUrl',
  },
});
