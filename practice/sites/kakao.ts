/** Kakao accounts, by which visitors log in to other sites. */
import { loginPages } from './login.ts';
import { page } from './page.ts';
import { redirect, type Site } from './site.ts';

const LOGIN = 'accounts.kakao.com/login/';
const IDENTITY = { domains: ['kakao.com'], session: ['_kawlt', '_karmt'] };

const show = (_: unknown, title: string, main: string) =>
  page({ title: `${title} | 카카오계정`, colour: '#3c1e1e', header: '<b>kakao</b>', main });

export const KAKAO: Site = {
  id: 'kakao',
  ...IDENTITY,
  pages: {
    ...loginPages(
      {
        ...IDENTITY,
        home: 'accounts.kakao.com/weblogin/account',
        login: LOGIN,
        logout: 'accounts.kakao.com/logout',
        form: {
          user: 'name="loginId" id="loginId--1" placeholder="카카오메일 아이디, 이메일, 전화번호"',
          password: 'name="password" id="password--2" placeholder="비밀번호"',
          button: '<button type="submit" class="btn_g highlight submit">로그인</button>',
          more: '<label><input type="checkbox" name="saveSignedIn"> 간편로그인 정보 저장</label>',
          back: 'continue',
          refused: '<p class="desc_error">카카오계정 혹은 비밀번호가 일치하지 않습니다.</p>',
        },
      },
      show,
    ),
    'accounts.kakao.com/weblogin/account': visit =>
      visit.signedIn ? show(visit, '내 정보', '<h1>카카오계정</h1>') : redirect(`https://${LOGIN}`),
    'kauth.kakao.com/oauth/authorize': ({ url, signedIn }) => {
      const back = url.searchParams.get('redirect_uri');
      if (!back) return { status: 400, body: { error: 'invalid_request' } };
      if (signedIn) return redirect(`${back}?code=practice`);
      return redirect(`https://${LOGIN}?continue=${encodeURIComponent(url.href)}`);
    },
  },
};
