/** The user's own orders at the malls, read with his logins: who reads which mall. */
import type { OrderMall } from '../../contract/page/erp.ts';
import { collectAbc } from './orders/abcmart.ts';
import { collectAuction } from './orders/auction.ts';
import { collectNorthface, collectVans } from './orders/broadleaf.ts';
import { collectCafe24 } from './orders/cafe24.ts';
import { collectCj } from './orders/cjonstyle.ts';
import { collect29cm } from './orders/cm29.ts';
import { collectEland } from './orders/elandmall.ts';
import type { Collector } from './orders/frame.ts';
import { collectGalleria } from './orders/galleria.ts';
import { collectGmarket } from './orders/gmarket.ts';
import { collectGs } from './orders/gsshop.ts';
import { collectHmall } from './orders/hmall.ts';
import { collectKolon } from './orders/kolonmall.ts';
import { collectLf } from './orders/lfmall.ts';
import { collectLotteon } from './orders/lotteon.ts';
import { collectMusinsa } from './orders/musinsa.ts';
import { collectNike } from './orders/nike.ts';
import { collectShoemarker } from './orders/shoemarker.ts';
import { collectSsf } from './orders/ssf.ts';
import { collectSsg } from './orders/ssg.ts';
import { collect11st } from './orders/st11.ts';
import { collectSfcc } from './orders/storefronts.ts';
import { collectStussy } from './orders/stussy.ts';
import { collectThehyundai } from './orders/thehyundai.ts';
import { collectWconcept } from './orders/wconcept.ts';

export { busy, init } from './orders/frame.ts';
export { nikeParse } from './orders/nike.ts';

export const COLLECTORS: Record<OrderMall, Collector> = {
  musinsa: collectMusinsa,
  ssg: collectSsg,
  lotteon: collectLotteon,
  elandmall: collectEland,
  '29cm': collect29cm,
  wconcept: collectWconcept,
  ssf: collectSsf,
  cjonstyle: collectCj,
  kolonmall: collectKolon,
  abcmart: collectAbc,
  gmarket: collectGmarket,
  auction: collectAuction,
  lfmall: collectLf,
  hmall: collectHmall,
  st11: collect11st,
  gsshop: collectGs,
  shoemarker: collectShoemarker,
  thehyundai: collectThehyundai,
  northface: collectNorthface,
  galleria: collectGalleria,
  stussy: collectStussy,
  nike: collectNike,
  ...collectCafe24,
  ...collectSfcc,
  vans: collectVans,
};
