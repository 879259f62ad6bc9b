/**
 * What Kakao and Naver have in common. Habits: `locked`, the account is locked after wrong passwords; `approves`, a login
 * has to be approved on the phone; `asks-consent`, whoever goes to a site for the first time is asked whether it may
 * know him.
 */
import type { Answer } from '../exchange.ts';
import type { Routes } from '../routes.ts';
import { https, routeOf } from './address.ts';
import { type LoginForm, loginPages, sessionCookies } from './login.ts';
import { plain, redirect, type Site, type Visit } from './site.ts';

interface Facts extends Pick<Site, 'id' | 'domains' | 'session'> {
  home: string;
  login: string;
  logout: string;
  form: LoginForm & { back: string };
  /** Sends members on to the site that they come from. */
  authorize: string;
  locked: string;
  approval: string;
  consent: string;
}

type Show = (visit: Visit, title: string, main: string) => Answer;

const APPROVED = '/practice/approved';

/** Back to the site from which the visitor has come. */
export const sendBack = ({ url }: Visit): Answer => {
  const back = URL.parse(url.searchParams.get('redirect_uri') ?? '');
  if (!back) return { status: 400, body: { error: 'invalid_request' } };
  back.searchParams.set('code', 'practice');
  return redirect(back);
};

export const providerPages = (facts: Facts, show: Show): Routes<Visit, Answer> => {
  const { form, home, login } = facts;
  const pages = loginPages(facts, show);
  const submit = `POST ${routeOf(login)}`;

  return {
    ...pages,
    [submit]: (visit, named) => {
      if (visit.habits.has('locked')) return show(visit, '로그인', facts.locked);
      const answer = pages[submit]!(visit, named);
      if (answer.status !== 302 || !visit.habits.has('approves')) return answer;
      const go = plain(APPROVED + visit.url.search);
      return show(visit, '로그인', `${facts.approval}<p><a href="${go}">휴대폰에서 승인하기 (연습)</a></p>`);
    },
    [`${routeOf(login).replace(/\/.*/, '')}${APPROVED}`]: ({ url }) =>
      redirect(url.searchParams.get(form.back) ?? https(home), { 'Set-Cookie': sessionCookies(facts) }),
    [routeOf(home)]: visit =>
      visit.signedIn ? show(visit, '내 정보', '<h1>내 정보</h1><p>로그인되어 있습니다.</p>') : askIn(visit),
    [facts.authorize]: visit => {
      if (!visit.signedIn) return askIn(visit);
      const agreed = `agreed_${visit.url.searchParams.get('client_id')}`;
      if (!visit.habits.has('asks-consent') || visit.cookies.has(agreed)) return sendBack(visit);
      const agree = `document.cookie='${agreed}=1;path=/;secure';location.reload()`;
      return show(
        visit,
        '동의',
        `<h1>${facts.consent}</h1><p><button type="button" onclick="${plain(agree)}">동의하고 계속하기</button></p>`,
      );
    },
  };

  function askIn({ url }: Visit) {
    const address = new URL(https(login));
    address.searchParams.set(form.back, url.href);
    return redirect(address);
  }
};
