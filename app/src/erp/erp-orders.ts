/** The user's own orders at the malls, read with his logins: who reads which mall. */
import type { OrderMall } from '../../contract/page/erp.ts';
import { collectCafe24 } from './orders/cafe24.ts';
import { collectEland } from './orders/elandmall.ts';
import type { Collector } from './orders/frame.ts';
import { collectLotteon } from './orders/lotteon.ts';
import { collectMusinsa } from './orders/musinsa.ts';
import { collectSsg } from './orders/ssg.ts';

export { busy, init } from './orders/frame.ts';

export const COLLECTORS: Partial<Record<OrderMall, Collector>> = {
  musinsa: collectMusinsa,
  ssg: collectSsg,
  lotteon: collectLotteon,
  elandmall: collectEland,
  ...collectCafe24,
};
