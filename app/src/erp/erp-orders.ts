/** The user's own orders at the malls, read with his logins: who reads which mall. */
import type { OrderMall } from '../../contract/page/erp.ts';
import { collectCafe24 } from './orders/cafe24.ts';
import type { Collector } from './orders/frame.ts';
import { collectMusinsa } from './orders/musinsa.ts';

export { busy, init } from './orders/frame.ts';

export const COLLECTORS: Partial<Record<OrderMall, Collector>> = {
  musinsa: collectMusinsa,
  ...collectCafe24,
};
