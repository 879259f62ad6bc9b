import { known, shop } from './shop.ts';

export const THEHYUNDAI = shop({
  ...known('thehyundai'),
  colour: '#0f4c3a',
  session: ['isLogin=true', 'autoLoginYn=Y'],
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
