/**
 * Kakao, Naver and Apple: with an account there, members log in to many sites. Whoever finds another button on a
 * site's login page mends its list here.
 */
import type { SocialProvider } from './page/links.ts';
import type { SiteId } from './sites.ts';

export interface Provider {
  label: string;
  /** On these its members type their password. */
  signIn: readonly string[];
  /** All hosts that a login passes through, each with all names below it. */
  hosts: readonly string[];
  /** The page that shows a member his account, and the login page that leads there. */
  account?: { page: string; login: string };
  /** The sites that take its accounts, in the order in which they are connected. Mostly unseen. */
  sites: readonly SiteId[];
}

const KAKAO_ACCOUNT = 'https://accounts.kakao.com/weblogin/account';
const NAVER_ACCOUNT = 'https://nid.naver.com/user2/help/myInfo?lang=ko_KR';

export const PROVIDERS: Readonly<Record<SocialProvider, Provider>> = {
  kakao: {
    label: '카카오',
    signIn: ['accounts.kakao.com'],
    hosts: ['accounts.kakao.com', 'kauth.kakao.com', 'logins.daum.net'],
    account: {
      page: KAKAO_ACCOUNT,
      login: `https://accounts.kakao.com/login/?continue=${encodeURIComponent(KAKAO_ACCOUNT)}`,
    },
    sites: [
      'gsshop',
      'cm29',
      'ssg',
      'brickmansion',
      'hmall',
      'abcmart',
      'shoemarker',
      'northface',
      'auction',
      'puma',
      'musinsa',
      'ssf',
      'wconcept',
      'yconcepts',
      'lotteon',
      'cjonstyle',
      'lfmall',
      'elandmall',
      'kolonmall',
      'galleria',
      'thehyundai',
      'st11',
      'gmarket',
      'converse',
      'vans',
      'crocs',
    ],
  },
  naver: {
    label: '네이버',
    signIn: ['nid.naver.com'],
    hosts: ['nid.naver.com'],
    account: {
      page: NAVER_ACCOUNT,
      login: `https://nid.naver.com/nidlogin.login?url=${encodeURIComponent(NAVER_ACCOUNT)}`,
    },
    sites: [
      'cjonstyle',
      'elandmall',
      'abcmart',
      'auction',
      'thehyundai',
      'brickmansion',
      'kream',
      'ssg',
      'ssf',
      'wconcept',
      'yconcepts',
      'lotteon',
      'hmall',
      'lfmall',
      'gsshop',
      'kolonmall',
      'shoemarker',
      'northface',
      'galleria',
      'st11',
      'gmarket',
      'converse',
    ],
  },
  apple: {
    label: '애플',
    signIn: ['idmsa.apple.com', 'appleid.apple.com', 'account.apple.com'],
    hosts: ['apple.com'],
    sites: ['kream', 'musinsa', 'st11', 'cm29', 'ssg', 'wconcept', 'lotteon', 'galleria', 'gmarket'],
  },
};

export const WAYS = Object.keys(PROVIDERS) as SocialProvider[];
export const isProvider = (name: string): name is SocialProvider => Object.hasOwn(PROVIDERS, name);
