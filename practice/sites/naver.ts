/** Naver ids, by which visitors log in to other sites. */
import { page } from './page.ts';
import { providerPages } from './provider.ts';
import type { Site } from './site.ts';

const HOST = 'nid.naver.com';

const show = (_: unknown, title: string, main: string) =>
  page({ title: `네이버 : ${title}`, colour: '#03c75a', header: '<b>NAVER</b>', main });

const FACTS = {
  id: 'naver',
  domains: [HOST],
  session: ['NID_AUT', 'NID_SES'],
  home: `${HOST}/user2/help/myInfo`,
  login: `${HOST}/nidlogin.login`,
  logout: `${HOST}/nidlogin.logout`,
  authorize: `${HOST}/oauth2.0/authorize`,
  form: {
    form: 'id="frmNIDLogin"',
    user: 'id="id" name="id" placeholder="아이디 또는 전화번호"',
    password: 'id="pw" name="pw" placeholder="비밀번호"',
    button:
      '<button type="button">패스키 로그인</button><button type="submit" id="loginBtn_row" data-nlog-area="login.loginbtn">로그인</button>',
    more: '<label for="loginStay"><input type="checkbox" id="loginStay" name="nvlong"> 로그인 상태 유지</label>',
    back: 'url',
    refused: '<p class="error_message">아이디 또는 비밀번호가 잘못 되었습니다. 다시 확인해 주세요.</p>',
  },
  locked: '<h1>회원님의 아이디를 보호하고 있습니다</h1><p>본인 확인 후 비밀번호를 변경해 주세요.</p>',
  approval: '<h1>2단계 인증</h1><p>네이버 앱으로 알림을 보냈습니다. 휴대폰에서 승인해 주세요.</p>',
  consent: '연습 사이트에 네이버 회원 정보를 제공합니다',
};

export const NAVER: Site = { ...FACTS, pages: providerPages(FACTS, show) };
