/** The maker's server is asked about order lines, so many at a time. */
import {
  MOST_ORDER_LINES,
  ORDER_PATHS,
  type OrdersBody,
  type OrdersCheckAnswer,
} from '../../contract/orders.ts';
import type { OrderMall } from '../../contract/page/erp.ts';
import { authed, badAnswer } from '../core/server-client.ts';

/** Every line counts as something, and a check names the new ones: else they would pass for done with. */
const isTold = (path: string, answer: unknown) => {
  if (path !== ORDER_PATHS.check && path !== ORDER_PATHS.take) return true;
  const told = (answer ?? {}) as Partial<OrdersCheckAnswer>;
  if (told.added) return path === ORDER_PATHS.take || Boolean(told.rows?.length);
  const { dup, arrived, repriced, remodel, cancel, free, bad } = told;
  return Boolean(dup || arrived || repriced || remodel || cancel || free || bad);
};

/** Its answers to all parts, one after the other. */
export const askAbout = async <Answer>(
  path: string,
  shop: OrderMall,
  orders: OrdersBody['orders'],
): Promise<Answer[]> => {
  const answers: Answer[] = [];
  for (let at = 0; at < orders.length; at += MOST_ORDER_LINES) {
    const part = orders.slice(at, at + MOST_ORDER_LINES);
    const answer = await authed<Answer>('POST', path, { shop, orders: part } satisfies OrdersBody);
    if (!isTold(path, answer)) throw badAnswer();
    answers.push(answer);
  }
  return answers;
};
