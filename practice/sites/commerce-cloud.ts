import { known, shop } from './shop.ts';

const FORM = {
  user: 'name="loginEmail" placeholder="이메일"',
  password: 'name="loginPassword" placeholder="비밀번호"',
  back: 'rurl',
};

const PUMA_ROUTES = 'kr.puma.com/on/demandware.store/Sites-KR-Site/ko_KR';
export const PUMA = shop({
  ...known('puma'),
  colour: '#181818',
  brands: ['푸마'],
  domains: ['puma.com'],
  session: ['dwcustomer'],
  logout: `${PUMA_ROUTES}/Login-Logout`,
  my: 'kr.puma.com/kr/ko/account',
  orders: 'kr.puma.com/kr/ko/account/order-history',
  product: 'kr.puma.com/kr/ko/pd/{slug}/{model}.html',
  search: 'kr.puma.com/kr/ko/search?q={word}',
  form: { ...FORM, landing: 'kr.puma.com/kr/ko/account' },
});

const CROCS_ROUTES = 'www.crocs.co.kr/on/demandware.store/Sites-crocs_kr-Site/ko_KR';
export const CROCS = shop({
  ...known('crocs'),
  colour: '#4ba82e',
  brands: ['크록스'],
  session: ['dwcustomer'],
  logout: `${CROCS_ROUTES}/Login-Logout`,
  my: `${CROCS_ROUTES}/Account-Show`,
  orders: `${CROCS_ROUTES}/Order-History`,
  product: 'www.crocs.co.kr/p/{slug}/{model}.html',
  search: 'www.crocs.co.kr/search?q={word}',
  form: { ...FORM, landing: `${CROCS_ROUTES}/Account-Show` },
});
