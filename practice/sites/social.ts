/** Buttons of Kakao, Naver and Apple on a site's login page, and the way back from there. */
import { PROVIDERS, WAYS } from '../../app/contract/providers.ts';
import { SITES, type SiteId } from '../../app/contract/sites.ts';
import type { Answer } from '../exchange.ts';
import type { Routes } from '../routes.ts';
import { https, routeOf } from './address.ts';
import { plain, redirect, type Site, type Visit } from './site.ts';

interface Taker extends Pick<Site, 'id'> {
  login: string;
}

const AUTHORIZE = {
  kakao: 'https://kauth.kakao.com/oauth/authorize',
  naver: 'https://nid.naver.com/oauth2.0/authorize',
  apple: 'https://appleid.apple.com/auth/authorize',
};

/** What the buttons say; some show only a picture. */
const WORDS = [
  (label: string) => `${label}로 시작하기`,
  (label: string) => `${label} 로그인`,
  (label: string) => `${label}로 계속하기`,
];
const CLASSES: Partial<Record<SiteId, string>> = { st11: 'c-sns__link--' };
const PICTURES_ONLY: SiteId[] = ['gsshop', 'galleria'];

const JOIN = '/practice/join';

const placeOf = (id: string) => Object.keys(SITES).indexOf(id);
const waysOf = (id: string) => WAYS.filter(way => PROVIDERS[way].sites.includes(id as SiteId));
const returnRoute = (site: Taker, way: string) => `${routeOf(site.login).replace(/\/.*/, '')}/oauth/${way}`;

/** Every other site opens a window of its own for it. */
const usesWindow = (id: string) => placeOf(id) % 2 === 0;

/** `back`: where the visitor wants to go as a member. */
export const socialButtons = (site: Taker, back: string) => {
  const buttons = waysOf(site.id).map((way, at) => {
    const returning = new URL(https(returnRoute(site, way)));
    returning.searchParams.set('back', back);
    const address = new URL(AUTHORIZE[way]);
    address.search = String(
      new URLSearchParams({ client_id: site.id, response_type: 'code', redirect_uri: returning.href }),
    );
    const go = usesWindow(site.id)
      ? `open('${address}','${way}','width=520,height=740')`
      : `location.href='${address}'`;
    const isPicture = PICTURES_ONLY.includes(site.id as SiteId);
    const text = WORDS[(placeOf(site.id) + at) % WORDS.length]!(PROVIDERS[way].label);
    const look = `${CLASSES[site.id as SiteId] ?? 'sns_'}${way}`;
    return `<button type="button" class="${look}" onclick="${plain(go)}">${isPicture ? '<i>●</i>' : text}</button>`;
  });
  return buttons.length ? `<nav>${buttons.join('')}</nav>` : '';
};

/** Habits: `joins`, the site does not know the account yet and wants its owner to join first. */
export const socialPages = (
  site: Taker,
  logIn: Record<string, string[]>,
  show: (visit: Visit, title: string, main: string) => Answer,
): Routes<Visit, Answer> => {
  const ways = waysOf(site.id);
  const join = (visit: Visit) =>
    show(visit, '회원가입', '<h1>처음 오셨네요</h1><p>약관에 동의하고 회원으로 가입해 주세요.</p>');
  const come = (visit: Visit): Answer => {
    if (visit.habits.has('joins')) return redirect(JOIN);
    const home = JSON.stringify(visit.url.searchParams.get('back'));
    const go = `if(opener){opener.location.href=${home};close()}else location.replace(${home})`;
    const answer = show(visit, '로그인 중', `<script>${go.replaceAll('<', '\\u003c')}</script>`);
    return { ...answer, headers: { ...answer.headers, ...logIn } };
  };
  return {
    ...Object.fromEntries(ways.map(way => [returnRoute(site, way), come])),
    ...(ways.length && { [JOIN]: join }),
  };
};
