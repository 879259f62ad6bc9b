import { known, shop } from './shop.ts';

export const HMALL = shop({
  ...known('hmall'),
  colour: '#e5006d',
  session: ['accessToken', 'uh2oxid'],
  logout: 'www.hmall.com/mo/cob/logout',
  my: 'www.hmall.com/mo/mpf/selectMyPageMain',
  orders: 'www.hmall.com/mo/mpa/selectOrdDlvCrst',
  product: 'www.hmall.com/md/pda/itemPtc?slitmCd={no}',
  search:
    'www.hmall.com/md/pde/search?gnbSearchYn=Y&requestPath=w&tab=all&searchType=normal&searchTerm={word}',
  signedOut: '<a href="https://www.hmall.com/mo/cob/loginForm">로그인</a><span>로그인시 최대 혜택가</span>',
  form: {
    form: 'name="login"',
    user: 'id="userid" name="userid" placeholder="아이디"',
    password: 'id="password" name="password" placeholder="비밀번호"',
    refused: '로그인에 실패하였습니다. 다른 로그인 수단을 이용바랍니다.',
  },
});
