/** The user's own orders at the malls, read with his logins: who reads which mall. */
import type { OrderMall } from '../../contract/page/erp.ts';
import type { Collector } from './orders/frame.ts';
import { collectAbc } from './orders/malls/abcmart.ts';
import { collectAuction } from './orders/malls/auction.ts';
import { collectNorthface, collectVans } from './orders/malls/broadleaf.ts';
import { collectCafe24 } from './orders/malls/cafe24.ts';
import { collectCj } from './orders/malls/cjonstyle.ts';
import { collect29cm } from './orders/malls/cm29.ts';
import { collectEland } from './orders/malls/elandmall.ts';
import { collectGalleria } from './orders/malls/galleria.ts';
import { collectGmarket } from './orders/malls/gmarket.ts';
import { collectGs } from './orders/malls/gsshop.ts';
import { collectHmall } from './orders/malls/hmall.ts';
import { collectKolon } from './orders/malls/kolonmall.ts';
import { collectLf } from './orders/malls/lfmall.ts';
import { collectLotteon } from './orders/malls/lotteon.ts';
import { collectMusinsa } from './orders/malls/musinsa.ts';
import { collectNike } from './orders/malls/nike.ts';
import { collectShoemarker } from './orders/malls/shoemarker.ts';
import { collectSsf } from './orders/malls/ssf.ts';
import { collectSsg } from './orders/malls/ssg.ts';
import { collect11st } from './orders/malls/st11.ts';
import { collectSfcc } from './orders/malls/storefronts.ts';
import { collectStussy } from './orders/malls/stussy.ts';
import { collectThehyundai } from './orders/malls/thehyundai.ts';
import { collectWconcept } from './orders/malls/wconcept.ts';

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
