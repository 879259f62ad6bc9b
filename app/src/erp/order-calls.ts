/** The maker's server is asked about order lines, so many at a time. */
import { MOST_ORDER_LINES, type OrdersBody } from '../../contract/orders.ts';
import type { OrderMall } from '../../contract/page/erp.ts';
import { authed } from '../core/server-client.ts';

/** Its answers to all parts, one after the other. */
export const askAbout = async <Answer>(
  path: string,
  shop: OrderMall,
  orders: OrdersBody['orders'],
): Promise<Answer[]> => {
  const answers: Answer[] = [];
  for (let at = 0; at < orders.length; at += MOST_ORDER_LINES) {
    const part = orders.slice(at, at + MOST_ORDER_LINES);
    answers.push(await authed<Answer>('POST', path, { shop, orders: part } satisfies OrdersBody));
  }
  return answers;
};
