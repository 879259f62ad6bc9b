/**
 * Kakao accounts, by which visitors log in to other sites. Habits beside those of every provider: `knows-one` and
 * `knows-two`, the browser remembers the accounts of so many people.
 */
import type { Answer } from '../exchange.ts';
import { sessionCookies } from './login.ts';
import { page } from './page.ts';
import { providerPages } from './provider.ts';
import { plain, redirect, type Site, type Visit } from './site.ts';

const HOST = 'accounts.kakao.com';
const SIMPLE = `${HOST}/login/simple/`;
const KNOWN = '/practice/known';

const show = (_: unknown, title: string, main: string) =>
  page({ title: `${title} | 카카오계정`, colour: '#3c1e1e', header: '<b>kakao</b>', main });

const FACTS = {
  id: 'kakao',
  domains: ['kakao.com'],
  session: ['_kawlt', '_karmt'],
  home: `${HOST}/weblogin/account`,
  login: `${HOST}/login/`,
  logout: `${HOST}/logout`,
  authorize: 'kauth.kakao.com/oauth/authorize',
  form: {
    user: 'name="loginId" id="loginId--1" placeholder="카카오메일 아이디, 이메일, 전화번호"',
    password: 'name="password" id="password--2" placeholder="비밀번호"',
    button:
      '<button type="submit" class="btn_g highlight submit">로그인</button><button type="button">QR코드 로그인</button>',
    more: '<label><input type="checkbox" name="saveSignedIn"> 간편로그인 정보 저장</label>',
    back: 'continue',
    refused: '<p class="desc_error">카카오계정 혹은 비밀번호가 일치하지 않습니다.</p>',
  },
  locked:
    '<h1>카카오계정이 잠겼습니다</h1><p>비밀번호를 여러 번 잘못 입력했습니다. 비밀번호를 재설정해 주세요.</p>',
  approval:
    '<h1>2단계 인증</h1><p>카카오톡으로 로그인 확인 메시지를 보냈습니다. 휴대폰에서 승인해 주세요.</p>',
  consent: '연습 사이트에서 카카오계정 정보를 이용합니다',
};
const pages = providerPages(FACTS, show);

const PEOPLE = [
  ['김연습', 'de***@pelvane.example'],
  ['박연습', 'pa***@pelvane.example'],
];

const knownPeople = ({ habits }: Visit) => {
  if (habits.has('knows-two')) return PEOPLE;
  return habits.has('knows-one') ? PEOPLE.slice(0, 1) : [];
};

const chooseAccount = (visit: Visit): Answer => {
  const go = plain(`${KNOWN}${visit.url.search}`);
  const entries = knownPeople(visit).map(
    ([name, mail]) =>
      `<li><a class="wrap_profile" role="button" href="${go}"><strong class="tit_profile">${name}</strong> <span class="info_profile">${mail}</span></a> <button type="button" class="btn_delete">삭제</button></li>`,
  );
  const other = `<li><a class="wrap_profile" role="button" href="https://${FACTS.login}${plain(visit.url.search)}&amp;new=1">새로운 계정으로 로그인</a></li>`;
  return show(
    visit,
    '간편로그인',
    `<h1>계정 선택</h1><ul class="list_easy">${entries.join('')}${other}</ul>`,
  );
};

export const KAKAO: Site = {
  ...FACTS,
  pages: {
    ...pages,
    [FACTS.login]: (visit, named) =>
      visit.signedIn || !knownPeople(visit).length || visit.url.searchParams.has('new')
        ? pages[FACTS.login]!(visit, named)
        : redirect(`https://${SIMPLE}${visit.url.search}`),
    [SIMPLE]: chooseAccount,
    [HOST + KNOWN]: ({ url }) =>
      redirect(url.searchParams.get('continue') ?? `https://${FACTS.home}`, {
        'Set-Cookie': sessionCookies(FACTS),
      }),
  },
};
