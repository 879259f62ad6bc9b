/**
 * What tells on each site's pages whether their visitor is logged in, and what its login page wants before and after
 * the form. When a site changes, its row is mended here; its addresses stand in `contract/sites.ts`.
 * "Unseen" marks what nobody has looked at on the real site yet.
 */
import type { SocialProvider } from '../../contract/page/links.ts';
import type { SiteId } from '../../contract/sites.ts';

export interface PageMarks {
  /** Selectors of what only members see, and of what only strangers see. */
  in?: readonly string[];
  out?: readonly string[];
  /** Patterns for the text that the page shows. */
  inText?: readonly string[];
  outText?: readonly string[];
  /** Patterns for the path of its address. */
  inPath?: readonly string[];
  outPath?: readonly string[];
  /** What links and buttons say misleads on this site. */
  only?: true;
  /** The page keeps the marks of both states and shows those of one. */
  vis?: true;
}

export interface LoginSteps {
  /** Controls to press until the form is there: a pattern for their text, or a selector like `#next` or `[next]`. */
  pre?: readonly string[];
  /** Where the id is asked first: the control that leads on from there to the password. */
  next?: string;
  /** Controls to press until the buttons of Kakao and others are there. */
  socialPre?: readonly string[];
  /** Selectors of those buttons, where what they say does not tell them. */
  buttons?: Partial<Record<SocialProvider, string>>;
  /** The host on which the login ends, where it leads through another site. */
  back?: string;
  /** The site always wants a code that only the user has. */
  manual?: true;
}

export interface SiteMarks extends PageMarks {
  /** Cookies that only members have, with a value where strangers have another one. */
  cookies?: readonly string[];
  /** None where the program can't log in by itself. */
  login?: LoginSteps;
}

/** On every site: its login form, and what its links and buttons say. Blanks and letter case don't matter. */
export const COMMON = {
  form: 'input[type=password]',
  inLabels: ['로그아웃', 'logout', 'sign out', '退出登录', 'ログアウト'],
  outLabels: [
    '로그인',
    '로그인하기',
    '로그인/회원가입',
    '회원가입/로그인',
    '회원가입',
    'login',
    'login/join',
    'sign in',
    '登录',
    '登录/注册',
  ],
};

/** Its pages belong to Musinsa and serve 29CM as well: who is logged out there may be logged in at either. */
export const NO_JUDGE_HOSTS = ['member.one.musinsa.com'];

/** The menu of the seller portal, in the language of the account. */
const POIZON_MENU = ['주문\\s*관리', '상품\\s*검색', 'item search', '商品搜索'];
const CAFE24: SiteMarks = {
  in: ['.xans-layout-statelogon', 'a[href*="/Member/logout"]'],
  out: ['.xans-layout-statelogoff'],
  login: {},
};

export const MARKS: Readonly<Record<SiteId, SiteMarks>> = {
  kreampartner: {
    in: ['[class*="Header_logoutButton"]'],
    inPath: ['^/(c2c|business|seller|asks)(/|$)'],
    outPath: ['^/sign-in'],
    login: { manual: true },
  },
  kream: { outPath: ['^/login'], login: {} },
  poizon: { inText: POIZON_MENU, login: {} },
  poizonp: { inText: POIZON_MENU, login: {} },

  musinsa: { cookies: ['app_atk'], out: ['a[href*="/auth/login"]'], login: {} },
  cm29: {
    outText: ['무신사 통합계정 가입 및 로그인'],
    login: {
      pre: ['무신사\\s*통합\\s*계정'],
      socialPre: ['무신사\\s*통합\\s*계정'],
      back: 'www.29cm.co.kr',
    },
  },
  ssg: { login: {} },
  ssf: { in: ['a[href*="logout" i]'], out: ['a[href*="searchKeywordLogin"]'], login: {} },
  wconcept: { login: {} },
  yconcepts: CAFE24,
  brickmansion: CAFE24,
  lotteon: { login: {} },
  hmall: { outText: ['로그인시 최대 혜택가'], login: {} },
  cjonstyle: { login: {} },
  lfmall: { login: {} },
  elandmall: { login: { pre: ['일반\\s*로그인'] } },
  kolonmall: { inPath: ['^/MyPage'], login: {} }, // unseen
  gsshop: {
    in: ['a[href*="logout" i]'],
    out: ['a[href*="/cust/login/login.gs"]'],
    login: { buttons: { kakao: '[class*="kakao" i]', naver: '[class*="naver" i]' } }, // buttons unseen
  },
  abcmart: { login: {} },
  shoemarker: { login: {} },
  northface: { in: ['a[href$="/logout"]'], login: {} }, // unseen
  galleria: {
    login: {
      next: '#next_btn',
      buttons: { kakao: '[class*="kakao" i]', naver: '[class*="naver" i]', apple: '[class*="apple" i]' }, // unseen
    },
  },
  thehyundai: { cookies: ['isLogin=true'], login: {} },
  st11: {
    in: ['.c_util_etc .login_info'],
    out: ['.c_util_etc .login_status'],
    login: { buttons: { kakao: '.c-sns__link--kakao' } },
  },
  gmarket: { login: {} },
  auction: { inPath: ['^/myauction(/|$)'], login: {} },
  nike: {
    inText: ['님,\\s*안녕하세요'],
    out: ['a[href*="accounts.nike.com/lookup"]'],
    vis: true,
    only: true,
  },
  converse: CAFE24,
  vans: { in: ['a[href$="/logout"]'], login: {} }, // unseen
  puma: { inPath: ['^/kr/ko/account(/|$)'], only: true, login: {} },
  crocs: { in: ['a[href*="Login-Logout"]'], outPath: ['/Login-Show'], only: true, login: {} }, // unseen
  stussy: { in: ['a[href*="/account/logout"]'], inPath: ['^/account/?$'], login: {} },
};
