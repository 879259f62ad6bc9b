/** What the malls are called. */

export const SHOP_LABEL: Record<string, string> = {
  musinsa: '무신사',
  cm29: '29CM',
  ssg: 'SSG',
  ssf: 'SSF',
  wconcept: 'W컨셉',
  yconcepts: 'Y컨셉',
  brickmansion: '브릭맨션',
  lotteon: '롯데ON',
  hmall: '현대Hmall',
  cjonstyle: 'CJ온스타일',
  lfmall: 'LF몰',
  elandmall: '이랜드몰',
  kolonmall: '코오롱몰',
  gsshop: 'GS SHOP',
  abcmart: 'ABC마트',
  shoemarker: '슈마커',
  northface: '노스페이스',
  galleria: '갤러리아',
  thehyundai: '더현대Hi',
  st11: '11번가',
  gmarket: 'G마켓',
  auction: '옥션',
  nike: '나이키',
  converse: '컨버스',
  vans: '반스',
  puma: '푸마',
  crocs: '크록스',
  stussy: '스투시',
};

const HOST_LABEL: readonly [host: string, label: string][] = [
  ['musinsa.com', '무신사'],
  ['ssg.com', 'SSG'],
  ['ssfshop.com', 'SSF'],
  ['29cm.co.kr', '29CM'],
  ['hmall.com', 'H몰'],
  ['lotteon.com', '롯데ON'],
  ['wconcept.co.kr', 'W컨셉'],
  ['lfmall.co.kr', 'LF몰'],
  ['shoemarker.co.kr', '슈마커'],
  ['elandmall.co.kr', '이랜드몰'],
  ['thenorthfacekorea.co.kr', '노스페이스'],
  ['abcmart.a-rt.com', 'ABC마트'],
  ['cjonstyle.com', 'CJ온스타일'],
  ['kolonmall.com', '코오롱몰'],
  ['gsshop.com', 'GS SHOP'],
  ['yconcepts.co.kr', 'Y컨셉'],
  ['brickmansion.co.kr', '브릭맨션'],
  ['galleria.co.kr', '갤러리아'],
  ['hi.thehyundai.com', '더현대Hi'],
  ['11st.co.kr', '11번가'],
  ['gmarket.co.kr', 'G마켓'],
  ['auction.co.kr', '옥션'],
  ['nike.com', '나이키'],
  ['converse.co.kr', '컨버스'],
  ['vans.co.kr', '반스'],
  ['kr.puma.com', '푸마'],
  ['crocs.co.kr', '크록스'],
  ['stussy.com', '스투시'],
  ['stussy.co.kr', '스투시'],
];

/** Without a leading www; empty when the address cannot be read. */
export const hostOf = (address: string) => URL.parse(address)?.hostname.replace(/^www\./, '') ?? '';

export function platformName(address: string): string {
  const host = hostOf(address);
  const row = HOST_LABEL.find(([known]) => host === known || host.endsWith(`.${known}`));
  return row?.[1] ?? (host || '소싱처');
}
