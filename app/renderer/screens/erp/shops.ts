/** The malls whose orders can be collected, as this screen calls them. */
import { ORDER_MALLS, type OrderMall } from '../../../contract/page.ts';

const LABELS: Record<OrderMall | 'grandstage', string> = {
  musinsa: '무신사',
  ssg: 'SSG',
  lotteon: '롯데ON',
  elandmall: '이랜드몰',
  '29cm': '29CM',
  wconcept: 'W컨셉',
  kolonmall: '코오롱몰',
  gsshop: 'GS SHOP',
  abcmart: 'ABC마트',
  ssf: 'SSF',
  lfmall: 'LF몰',
  gmarket: 'G마켓',
  auction: '옥션',
  st11: '11번가',
  hmall: '현대Hmall',
  cjonstyle: 'CJ온스타일',
  yconcepts: 'Y컨셉',
  brickmansion: '브릭맨션',
  converse: '컨버스',
  shoemarker: '슈마커',
  thehyundai: '더현대Hi',
  northface: '노스페이스',
  galleria: '갤러리아몰',
  stussy: '스투시',
  vans: '반스',
  crocs: '크록스',
  puma: '푸마',
  nike: '나이키',
  grandstage: 'ABC-GRAND',
};

export const labelOf = (shop: string) => LABELS[shop as OrderMall] ?? shop;
export const isShop = (shop: string): shop is OrderMall | 'grandstage' => Object.hasOwn(LABELS, shop);
export const EB_ORD_SHOPS = Object.keys(LABELS);

/** The orders of GRAND STAGE stand in ABC-Mart's list. */
export const collectedAs = (shop: string) => (shop === 'grandstage' ? 'abcmart' : (shop as OrderMall));
export const isOrderMall = (shop: string) => (ORDER_MALLS as readonly string[]).includes(shop);
