/*
 * Gathers the sites into one record under short ids, from which the type of the ids is derived.
 * The order of the entries carries meaning, since the first site whose domain fits is the one that
 * answers; kreampartner therefore stands before kream. One site is made from the rest: nplus takes
 * its own pages and adds those that mallSearch builds from the other sites. That needs the others
 * to be complete first, so it is joined on at the end.
 */
import { ABCMART, GRANDSTAGE } from './abcmart.ts';
import { APPLE } from './apple.ts';
import { NORTHFACE, VANS } from './broadleaf.ts';
import { BRICKMANSION, CONVERSE, YCONCEPTS } from './cafe24.ts';
import { CJONSTYLE } from './cjonstyle.ts';
import { CM29 } from './cm29.ts';
import { CROCS } from './crocs.ts';
import { ELANDMALL } from './elandmall.ts';
import { GALLERIA } from './galleria.ts';
import { AUCTION, GMARKET } from './gmarket/index.ts';
import { GSSHOP } from './gsshop.ts';
import { HMALL } from './hmall.ts';
import { HOMETAX } from './hometax/index.ts';
import { KAKAO } from './kakao.ts';
import { KOLONMALL } from './kolonmall.ts';
import { KREAM } from './kream.ts';
import { KREAM_PARTNER } from './kream-partner/index.ts';
import { LFMALL } from './lfmall.ts';
import { LOTTEON } from './lotteon.ts';
import { mallSearch } from './mall-search.ts';
import { MUSINSA } from './musinsa/index.ts';
import { NAVER } from './naver.ts';
import { NIKE } from './nike/index.ts';
import { NPLUS } from './nplus.ts';
import { POIZON } from './poizon/index.ts';
import { PUMA } from './puma.ts';
import { SHOEMARKER } from './shoemarker.ts';
import { SSF } from './ssf.ts';
import { SSG } from './ssg.ts';
import { ST11 } from './st11.ts';
import { STRANGER } from './stranger.ts';
import { STUSSY } from './stussy.ts';
import { THEHYUNDAI } from './thehyundai.ts';
import { WCONCEPT } from './wconcept.ts';

/** Whose domain fits first answers: a site below another's domain stands before it. */
const OTHERS = {
  kreampartner: KREAM_PARTNER,
  kream: KREAM,
  poizon: POIZON,
  musinsa: MUSINSA,
  cm29: CM29,
  ssg: SSG,
  ssf: SSF,
  wconcept: WCONCEPT,
  yconcepts: YCONCEPTS,
  brickmansion: BRICKMANSION,
  lotteon: LOTTEON,
  hmall: HMALL,
  cjonstyle: CJONSTYLE,
  lfmall: LFMALL,
  elandmall: ELANDMALL,
  kolonmall: KOLONMALL,
  gsshop: GSSHOP,
  abcmart: ABCMART,
  grandstage: GRANDSTAGE,
  shoemarker: SHOEMARKER,
  northface: NORTHFACE,
  galleria: GALLERIA,
  thehyundai: THEHYUNDAI,
  st11: ST11,
  gmarket: GMARKET,
  auction: AUCTION,
  naver: NAVER,
  nike: NIKE,
  converse: CONVERSE,
  vans: VANS,
  puma: PUMA,
  crocs: CROCS,
  stussy: STUSSY,
  kakao: KAKAO,
  apple: APPLE,
  hometax: HOMETAX,
  stranger: STRANGER,
};
/** Whoever searches the window of many shops finds what the others sell. */
const nplus = { ...NPLUS, pages: { ...NPLUS.pages, ...mallSearch(OTHERS) } };
/**
 * nplus is not part of the record that it searches, so it can't find itself. Where a page from
 * mallSearch has the same key as one of its own, the one from mallSearch wins. A new site belongs
 * in OTHERS if its goods should be found there.
 */
export const SITES = { ...OTHERS, nplus };
/**
 * The ids follow from the record, so a site added above is accepted as an id at once.
 */
export type SiteId = keyof typeof SITES;
