/** A site's login page: its form as the real one is built, accepted with the practice password. */
import type { Answer } from '../exchange.ts';
import type { Routes } from '../routes.ts';
import { DEMO } from '../server/accounts.ts';
import { https, routeOf } from './address.ts';
import { plain, redirect, type Site, type Visit } from './site.ts';
import { socialButtons, socialPages } from './social.ts';

export interface LoginForm {
  /** Attributes of the form. */
  form?: string;
  /** Where it is sent, if not to the login page itself. */
  post?: string;
  /** Attributes of its two fields, `name` among them. */
  user: string;
  password: string;
  /** The whole button, where it is more than a plain one. */
  button?: string;
  /** What else the page holds: tabs, boxes to tick, other ways in. */
  more?: string;
  /** The key under which the address to go back to comes. */
  back?: string;
  /** Where the login leads without one, if not to the home page. */
  landing?: string;
  /** What a wrong password brings: markup, or the text of an alert. */
  refused?: string;
  /** The visitor is logged in only when he has passed through an empty page, at this address. */
  through?: string;
}

interface Login extends Pick<Site, 'id' | 'domains' | 'session'> {
  home: string;
  login: string;
  logout: string;
  form: LoginForm;
  /** The login ends with the browser. */
  brief?: true;
}

const MONTH = 30 * 86_400;

/** Cookies that log a visitor in, or out with no age left. */
export const sessionCookies = (
  { session, domains, brief }: Pick<Login, 'session' | 'domains' | 'brief'>,
  age = MONTH,
) =>
  session.map(cookie => {
    const life = brief && age ? '' : `; Max-Age=${age}`;
    const pair = cookie.includes('=') ? cookie : `${cookie}=practice`;
    return `${pair}; Domain=${domains[0]}; Path=/; Secure${life}`;
  });

const HINT = `<small>연습용 로그인이에요. 아이디는 아무것이나, 비밀번호는 ${DEMO.password}이에요.</small>`;

const PASSING_MS = 300;
const passOn = (to: string): Answer => ({
  body: `<script>setTimeout(() => location.replace(${JSON.stringify(to)}), ${PASSING_MS})</script>`,
});

const nameOf = (field: string) => /\bname="([^"]+)"/.exec(field)?.[1] ?? '';

export const loginPages = (
  site: Login,
  show: (visit: Visit, title: string, main: string) => Answer,
): Routes<Visit, Answer> => {
  const { form = '', user, password, more = '', back = 'returnUrl', post = site.login } = site.form;
  const { landing = site.home } = site.form;
  const { button = '<button type="submit">로그인</button>' } = site.form;
  const { refused = '아이디 또는 비밀번호를 확인해 주세요.', through } = site.form;
  const refusal = refused.startsWith('<') ? refused : `<script>alert(${JSON.stringify(refused)})</script>`;

  const ask = (visit: Visit, said = '') =>
    show(
      visit,
      '로그인',
      `<form ${form} method="post" action="${plain(https(routeOf(post)) + visit.url.search)}"><h1>로그인</h1><input ${user} type="text"><input ${password} type="password">${said}${button}${more}${HINT}</form>${socialButtons(site, goalOf(visit))}`,
    );
  const goalOf = ({ url }: Visit) => new URL(url.searchParams.get(back) || https(landing), url).href;
  const cookies = { 'Set-Cookie': sessionCookies(site) };
  const logIn = (visit: Visit) => goOn(visit, cookies);
  const goOn = (visit: Visit, headers = {}) => redirect(goalOf(visit), headers);
  return {
    [routeOf(site.login)]: visit => (visit.signedIn ? goOn(visit) : ask(visit)),
    [`POST ${routeOf(post)}`]: visit => {
      const right = visit.form.get(nameOf(user)) && visit.form.get(nameOf(password)) === DEMO.password;
      if (!right) return ask(visit, refusal);
      return through ? passOn(https(through) + visit.url.search) : logIn(visit);
    },
    ...(through && { [through]: logIn }),
    ...socialPages(site, cookies, show),
    [routeOf(site.logout)]: () => redirect(https(site.home), { 'Set-Cookie': sessionCookies(site, 0) }),
  };
};
