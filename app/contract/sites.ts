/**
 * The sites on which the user has accounts: what they are called, where they live, where one logs in. What their pages
 * look like, and where else they are, stands beside the readers:
 *   products, and what the mall's own pages ask for   `src/mall/sites/`
 *   searches for the lowest price                     `src/finder/malls.ts`
 *   the markets' searches and products                `src/market/addresses.ts`
 *   orders                                            `src/erp/orders/malls/`
 *   the user's own selling at KREAM                   `src/kream/marks/`
 * "Unseen" marks what nobody has looked at on the real site yet.
 */
export type SiteKind =
  '리셀 플랫폼' | '패션 플랫폼' | '백화점·종합몰' | '오픈마켓' | '신발·스포츠' | '브랜드 공식몰';

export interface Site {
  label: string;
  /** Where room is scarce. */
  short?: string;
  kind: SiteKind;
  /** Each with all names below it. */
  hosts: readonly string[];
  /** On which other hosts than that of the login page members type their password. */
  signIn?: readonly string[];
  home: string;
  /** The page with the form for id and password, or one that leads a stranger to it. */
  login: string;
  /** The page with the buttons of Kakao and others, where it is another one. */
  socialLogin?: string;
  /** What its members log in with, where not any id will do. */
  account?: '이메일' | '이메일 또는 휴대폰';
  /** The page that shows whether its visitor is logged in, where the home page does not. */
  check?: string;
}

/** The POIZON seller portal, for sellers outside and inside China. */
const POIZON_SELLERS = ['seller.poizon.com', 'stark.dewu.com'];

/** An address belongs to the first site that it fits. */
const TABLE = {
  kreampartner: {
    label: 'KREAM 판매자센터',
    kind: '리셀 플랫폼',
    hosts: ['partner.kream.co.kr'],
    home: 'https://partner.kream.co.kr/c2c',
    login: 'https://partner.kream.co.kr/sign-in',
    account: '이메일',
  },
  kream: {
    label: 'KREAM',
    kind: '리셀 플랫폼',
    hosts: ['kream.co.kr'],
    home: 'https://kream.co.kr/',
    login: 'https://kream.co.kr/login',
    account: '이메일',
  },
  poizon: {
    label: 'POIZON',
    kind: '리셀 플랫폼',
    hosts: ['poizon.com', ...POIZON_SELLERS],
    home: 'https://seller.poizon.com/',
    login: 'https://seller.poizon.com/',
    account: '이메일 또는 휴대폰',
    signIn: POIZON_SELLERS,
  },
  /** A second account on the same portal, from which orders are collected. */
  poizonp: {
    label: 'POIZON 판매자센터',
    kind: '리셀 플랫폼',
    hosts: ['open.poizon.com', ...POIZON_SELLERS],
    home: 'https://seller.poizon.com/',
    login: 'https://seller.poizon.com/',
    account: '이메일 또는 휴대폰',
    signIn: POIZON_SELLERS,
    check: 'https://seller.poizon.com/main/orders/management',
  },

  musinsa: {
    label: '무신사',
    kind: '패션 플랫폼',
    hosts: ['musinsa.com'],
    home: 'https://www.musinsa.com/',
    login: 'https://www.musinsa.com/auth/login',
    signIn: ['member.one.musinsa.com'],
  },
  cm29: {
    label: '29CM',
    kind: '패션 플랫폼',
    hosts: ['29cm.co.kr'],
    signIn: ['member.one.musinsa.com'],
    home: 'https://www.29cm.co.kr/',
    login: 'https://auth.29cm.co.kr/login',
  },
  ssg: {
    label: 'SSG',
    kind: '백화점·종합몰',
    hosts: ['ssg.com'],
    home: 'https://www.ssg.com/',
    login: 'https://member.ssg.com/member/login.ssg',
  },
  ssf: {
    label: 'SSF',
    kind: '패션 플랫폼',
    hosts: ['ssfshop.com'],
    home: 'https://www.ssfshop.com/',
    login: 'https://www.ssfshop.com/public/member/login',
  },
  wconcept: {
    label: 'W컨셉',
    kind: '패션 플랫폼',
    hosts: ['wconcept.co.kr'],
    home: 'https://www.wconcept.co.kr/',
    login: 'https://www.wconcept.co.kr/Member/Login',
  },
  /** Unseen: the shop's real host is not known. */
  yconcepts: {
    label: 'Y컨셉',
    kind: '패션 플랫폼',
    hosts: ['yconcepts.example'],
    home: 'https://yconcepts.example/',
    login: 'https://yconcepts.example/member/login.html',
  },
  brickmansion: {
    label: '브릭맨션',
    kind: '패션 플랫폼',
    hosts: ['brickmansion.co.kr'],
    home: 'https://brickmansion.co.kr/',
    login: 'https://brickmansion.co.kr/member/login.html',
  },
  lotteon: {
    label: '롯데ON',
    kind: '백화점·종합몰',
    hosts: ['lotteon.com'],
    home: 'https://www.lotteon.com/',
    login: 'https://www.lotteon.com/p/member/login/common',
  },
  hmall: {
    label: '현대Hmall',
    short: 'H몰',
    kind: '백화점·종합몰',
    hosts: ['hmall.com'],
    home: 'https://www.hmall.com/',
    login: 'https://www.hmall.com/mo/cob/loginForm',
  },
  cjonstyle: {
    label: 'CJ온스타일',
    short: 'CJ',
    kind: '백화점·종합몰',
    hosts: ['cjonstyle.com'],
    home: 'https://display.cjonstyle.com/',
    login: 'https://base.cjonstyle.com/p/page/account/login',
  },
  lfmall: {
    label: 'LF몰',
    kind: '백화점·종합몰',
    hosts: ['lfmall.co.kr'],
    home: 'https://www.lfmall.co.kr/',
    login: 'https://www.lfmall.co.kr/app/login',
  },
  elandmall: {
    label: '이랜드몰',
    short: '이랜드',
    kind: '백화점·종합몰',
    hosts: ['elandmall.co.kr'],
    home: 'https://www.elandmall.co.kr/',
    login: 'https://www.elandmall.co.kr/m/login',
  },
  kolonmall: {
    label: '코오롱몰',
    short: '코오롱',
    kind: '백화점·종합몰',
    hosts: ['kolonmall.com'],
    home: 'https://www.kolonmall.com/',
    login: 'https://www.kolonmall.com/Login',
    check: 'https://www.kolonmall.com/MyPage', // unseen
  },
  gsshop: {
    label: 'GS SHOP',
    kind: '백화점·종합몰',
    hosts: ['gsshop.com'],
    home: 'https://www.gsshop.com/',
    login: 'https://www.gsshop.com/cust/login/login.gs',
  },
  abcmart: {
    label: 'ABC마트',
    kind: '신발·스포츠',
    hosts: ['a-rt.com'],
    home: 'https://abcmart.a-rt.com/',
    login: 'https://abcmart.a-rt.com/login', // unseen
    signIn: ['grandstage.a-rt.com'],
  },
  shoemarker: {
    label: '슈마커',
    kind: '신발·스포츠',
    hosts: ['shoemarker.co.kr'],
    home: 'https://www.shoemarker.co.kr/',
    login: 'https://www.shoemarker.co.kr/ASP/Member/Login.asp',
  },
  northface: {
    label: '노스페이스',
    kind: '신발·스포츠',
    hosts: ['thenorthfacekorea.co.kr'],
    home: 'https://www.thenorthfacekorea.co.kr/',
    login: 'https://www.thenorthfacekorea.co.kr/login', // unseen
  },
  galleria: {
    label: '갤러리아몰',
    short: '갤러리아',
    kind: '백화점·종합몰',
    hosts: ['galleria.co.kr'],
    home: 'https://www.galleria.co.kr/',
    login: 'https://www.galleria.co.kr/login/login.action',
  },
  thehyundai: {
    label: '더현대Hi',
    kind: '백화점·종합몰',
    hosts: ['thehyundai.com'],
    home: 'https://hi.thehyundai.com/',
    login: 'https://hi.thehyundai.com/login',
  },
  st11: {
    label: '11번가',
    kind: '오픈마켓',
    hosts: ['11st.co.kr'],
    home: 'https://www.11st.co.kr/',
    login: 'https://login.11st.co.kr/auth/v2/login',
  },
  gmarket: {
    label: 'G마켓',
    kind: '오픈마켓',
    hosts: ['gmarket.co.kr'],
    home: 'https://www.gmarket.co.kr/',
    login: 'https://signinssl.gmarket.co.kr/login/login',
    signIn: ['signin.gmarket.co.kr', 'mobile.gmarket.co.kr'],
  },
  auction: {
    label: '옥션',
    kind: '오픈마켓',
    hosts: ['auction.co.kr'],
    home: 'https://www.auction.co.kr/',
    login: 'https://memberssl.auction.co.kr/Authenticate/',
    socialLogin: 'https://signin.auction.co.kr/Authenticate/MobileLogin.aspx', // unseen
    signIn: ['signin.auction.co.kr'],
    check: 'https://escrow.auction.co.kr/myauction/default.aspx',
  },
  nike: {
    label: '나이키',
    kind: '브랜드 공식몰',
    hosts: ['nike.com'],
    home: 'https://www.nike.com/kr',
    login: 'https://www.nike.com/kr/member/profile',
    signIn: ['accounts.nike.com'],
  },
  converse: {
    label: '컨버스',
    kind: '브랜드 공식몰',
    hosts: ['converse.co.kr'],
    home: 'https://www.converse.co.kr/',
    login: 'https://www.converse.co.kr/member/login.html',
  },
  vans: {
    label: '반스',
    kind: '브랜드 공식몰',
    hosts: ['vans.co.kr'],
    home: 'https://www.vans.co.kr/',
    login: 'https://www.vans.co.kr/login?successUrl=/',
  },
  puma: {
    label: '푸마',
    kind: '브랜드 공식몰',
    hosts: ['kr.puma.com'],
    home: 'https://kr.puma.com/kr/ko/home',
    login: 'https://kr.puma.com/kr/ko/login', // unseen
    check: 'https://kr.puma.com/kr/ko/account/order-history',
  },
  crocs: {
    label: '크록스',
    kind: '브랜드 공식몰',
    hosts: ['crocs.co.kr'],
    home: 'https://www.crocs.co.kr/',
    login: 'https://www.crocs.co.kr/on/demandware.store/Sites-crocs_kr-Site/ko_KR/Login-Show', // unseen
    check: 'https://www.crocs.co.kr/on/demandware.store/Sites-crocs_kr-Site/ko_KR/Account-Show', // unseen
    account: '이메일',
  },
  stussy: {
    label: '스투시',
    kind: '브랜드 공식몰',
    hosts: ['stussy.com', 'stussy.co.kr'],
    home: 'https://kr.stussy.com/',
    login: 'https://kr.stussy.com/account/login',
    account: '이메일',
    check: 'https://kr.stussy.com/account',
  },
} satisfies Record<string, Site>;

export type SiteId = keyof typeof TABLE;
export const SITES: Readonly<Record<SiteId, Site>> = TABLE;

/**
 * Ids under which a site goes elsewhere: the mall picker and order collection say `29cm`, auto sourcing and the
 * readers `artmall`; `grandstage` is a second shop with the same members.
 */
const OTHER_IDS = new Map<string, SiteId>([
  ['29cm', 'cm29'],
  ['artmall', 'abcmart'],
  ['grandstage', 'abcmart'],
]);

/** The site's id here, from any of its ids. */
export const siteIdOf = (id: string): SiteId | null =>
  Object.hasOwn(SITES, id) ? (id as SiteId) : (OTHER_IDS.get(id) ?? null);

/** The one that is meant by any of its site's ids: its own comes first, for two can belong to one site. */
export const withId = <T extends { id: string }>(all: readonly T[], id: string): T | undefined => {
  const site = siteIdOf(id);
  return all.find(one => one.id === id) ?? all.find(one => site && siteIdOf(one.id) === site);
};

/** Whether the host is one of these or lies below one. */
export const isBelow = (host: string, hosts: readonly string[]) =>
  hosts.some(known => host === known || host.endsWith(`.${known}`));
