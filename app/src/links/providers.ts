/**
 * The user's accounts at Kakao, Naver and Apple, with which he logs in to many sites, and how their pages look.
 * "Unseen" marks what nobody has looked at on the real pages yet.
 */
import type { SocialProvider } from '../../contract/page/links.ts';
import { PROVIDERS, WAYS } from '../../contract/providers.ts';
import { isBelow } from '../../contract/sites.ts';
import * as store from '../core/store.ts';
import { RECORDS } from './sites.ts';

/** Under which key the account is saved, and what speaks against it. */
export const keyOf = (provider: SocialProvider) => `provider:${provider}`;
export const accountAt = (provider: SocialProvider) => store.getCred(keyOf(provider));

/** The sites that the user has chosen to log in to with this account. */
export const sitesOf = (provider: SocialProvider) =>
  RECORDS.map(({ id }) => id).filter(id => store.getSocial(id) === provider);

const addressOf = (url: string) => {
  const address = URL.parse(url);
  return address?.protocol === 'https:' ? address : null;
};

export const isProviderPage = (url: string, provider: SocialProvider) =>
  isBelow(addressOf(url)?.hostname ?? '', PROVIDERS[provider].hosts);

/** Whose members type their password there. */
export const providerAt = (url: string) =>
  WAYS.find(way => PROVIDERS[way].signIn.includes(addressOf(url)?.hostname ?? ''));

/** What a site's button for it says. */
export const BUTTONS: Readonly<Record<SocialProvider, string>> = {
  kakao: '카카오|kakao',
  naver: '네이버|naver',
  apple: '애플|apple',
};

/** What shows the buttons where a login page hides them at first; unseen. */
export const MORE_WAYS = '(간편|소셜|sns)\\s*로그인|다른\\s*방법';

/** Where Kakao lets its visitor choose among the accounts that it remembers. */
export const KAKAO_CHOICE = /^\/login\/simple/;

export const APPLE_FRAME = 'idmsa.apple.com';
/** Leads from the id to the password, and sends both. */
export const APPLE_NEXT = '#sign-in';

/** What a provider says when it wants more than the password: an approval on the phone, a code. */
export const APPROVAL = [
  '(휴대폰|휴대전화|카카오톡|네이버\\s*앱|다른\\s*기기).{0,40}(승인|알림|메시지|확인 코드)',
  '2단계\\s*인증',
  '이중\\s*인증',
  '인증\\s*(번호|코드)를?\\s*입력',
  '확인\\s*코드',
  '새로운\\s*(기기|환경)',
  'two.factor',
  'verification code',
].join('|');

/** Beside its form, when it wants to know whether a person logs in. */
export const ROBOT_TEST = '보안을 위해 추가 확인|자동\\s*입력\\s*방지';
