/**
 * What tells on each site's pages whether their visitor is logged in, and what its login page wants before and after
 * the form. When a site changes, its row is mended here; its addresses stand in `contract/sites.ts`.
 * "Unseen" marks what nobody has looked at on the real site yet.
 */
import type { SiteId } from '../../contract/sites.ts';

export interface PageMarks {
  /** Selectors of what only members see, and of what only strangers see. A password field must be shown to count. */
  in?: readonly string[];
  out?: readonly string[];
  /** Words anywhere in the text. */
  inWords?: readonly string[];
  outWords?: readonly string[];
  /** Patterns for the path of the address. */
  inPath?: string;
  outPath?: string;
  /** A greeting: the pattern that the text of these elements fits. */
  inText?: { scope: string; re: string };
  /** The common marks mislead on this site. */
  only?: true;
  /** The page keeps both states and shows one of them. */
  vis?: true;
}

export interface LoginSteps {
  /** Controls to press until the form is there, by a pattern for their text. */
  pre?: readonly string[];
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

/** On every site: its form, and what its links and buttons say. Blanks and letter case don't matter. */
export const COMMON = {
  out: ['input[type=password]'],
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

const PASSWORD = 'input[type=password]';
const POIZON_MENU = ['item search', '商品搜索'];
const CAFE24: SiteMarks = {
  in: ['.xans-layout-statelogon', 'a[href*="/Member/logout"]'],
  out: ['.xans-layout-statelogoff'],
  login: {},
};
/** Broadleaf's own addresses; unseen on these two shops. */
const BROADLEAF: SiteMarks = { in: ['a[href$="/logout"]'], out: ['a[href*="/login"]'], login: {} };

export const MARKS: Readonly<Record<SiteId, SiteMarks>> = {
  kreampartner: {
    in: ['[class*="Header_logoutButton"]'],
    inPath: '^/(c2c|business|seller|asks)(/|$)',
    outPath: '^/sign-in',
    login: { manual: true },
  },
  kream: { outPath: '^/login', login: {} },
  poizon: { inWords: ['주문 관리', '상품 검색', ...POIZON_MENU], login: {} },
  poizonp: { inWords: ['退出登录', '주문 관리', ...POIZON_MENU], login: {} },

  musinsa: { cookies: ['app_atk'], out: ['a[href*="/auth/login"]'], login: {} },
  cm29: {
    outWords: ['무신사 통합계정 가입 및 로그인'],
    login: { pre: ['무신사\\s*통합\\s*계정'], back: 'www.29cm.co.kr' },
  },
  ssg: { login: {} },
  ssf: { in: ['a[href*="logout" i]'], out: ['a[href*="searchKeywordLogin"]'], login: {} },
  wconcept: { login: {} },
  yconcepts: CAFE24,
  brickmansion: CAFE24,
  lotteon: { login: {} },
  hmall: { outWords: ['로그인시 최대 혜택가'], login: {} },
  cjonstyle: { login: {} },
  lfmall: { login: {} },
  elandmall: { login: { pre: ['일반\\s*로그인'] } },
  kolonmall: { inPath: '^/MyPage', out: [PASSWORD], login: {} }, // path unseen
  gsshop: { in: ['a[href*="logout" i]'], out: ['a[href*="/cust/login/login.gs"]'], login: {} },
  abcmart: { login: {} },
  shoemarker: { login: {} },
  northface: BROADLEAF,
  galleria: { login: {} },
  thehyundai: { cookies: ['isLogin=true'], login: {} },
  st11: { in: ['.c_util_etc .login_info'], out: ['.c_util_etc .login_status'], login: {} },
  gmarket: { login: {} },
  auction: { inPath: '^/myauction(/|$)', login: {} },
  nike: {
    inText: { scope: 'body', re: '님,\\s*안녕하세요' },
    out: ['a[href*="accounts.nike.com/lookup"]', PASSWORD],
    vis: true,
    only: true,
  },
  converse: CAFE24,
  vans: BROADLEAF,
  puma: { inPath: '^/kr/ko/account(/|$)', out: [PASSWORD], only: true, login: {} },
  crocs: {
    inText: { scope: 'header', re: '로그아웃' }, // unseen
    out: [PASSWORD],
    outPath: '/Login-Show',
    only: true,
    login: {},
  },
  stussy: { in: ['a[href*="/account/logout"]'], inPath: '^/account/?$', login: {} },
};
