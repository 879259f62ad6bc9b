/**
 * The member's orders for a period that buttons choose, at first the last month; twenty at a time, and more at the press
 * of a button. In `other-words` its buttons are called "최근 1년" and the like.
 *
 * Open: the page's address; the buttons; the keys of the request; all names in its answer but `items`,
 * `consignmentEntryCode`, the code `EXCHANGE_COMPLETED` and those of a product.
 */
import type { Answer } from '../exchange.ts';
import { type Bought, between, dayOf, numberOf, type Order } from '../purchases.ts';
import type { Routes } from '../routes.ts';
import { https } from './address.ts';
import type { Mall } from './mall.ts';
import { daysBefore, offOf, ordersDesk, toldBy } from './orders-desk.ts';
import type { Visit } from './site.ts';

const API = 'www.kolonmall.com/api/kop/order/ConsignmentEntries';
const SIZE = 20;
const PERIODS = { '1개월': 30, '3개월': 91, '6개월': 182, '1년': 365 };
const STATES: Record<Bought['passage'], [code: string, name: string]> = {
  ordered: ['PAYMENT_COMPLETED', '결제완료'],
  sent: ['SHIPPING', '배송중'],
  arrived: ['DELIVERY_COMPLETED', '배송완료'],
  cancelled: ['CANCEL_COMPLETED', '취소완료'],
  returned: ['RETURN_COMPLETED', '반품완료'],
};

/** What the page's own program does; sent along as its text. */
const listing = (api: string, periods: Record<string, number>) => {
  const list = document.querySelector('main ul')!;
  const more = Object.assign(document.createElement('button'), { textContent: '더보기' });
  list.after(more);
  const ask = async (days: number, start = 0) => {
    const from = new Date(Date.now() - days * 86_400_000).toLocaleDateString('sv-SE');
    const query = new URLSearchParams({ start: String(start), orderDateFrom: from });
    const answer = await fetch(`${api}?${query}`);
    const { results, next } = (await answer.json()).data;
    if (!start) list.replaceChildren();
    list.append(
      ...results.map(({ orderCode }: Record<string, string>) =>
        Object.assign(document.createElement('li'), { textContent: orderCode }),
      ),
    );
    more.hidden = !next;
    more.onclick = () => ask(days, next);
  };
  const buttons = Object.entries(periods).map(([textContent, days]) =>
    Object.assign(document.createElement('button'), { textContent, onclick: () => ask(days) }),
  );
  document.querySelector('main nav')!.append(...buttons);
  ask(30);
};

export const kolonOrders = (facts: Mall): Routes<Visit, Answer> => {
  const { ordersOf, pictureOf, show, members } = ordersDesk(facts);

  const itemOf = (order: Order, line: Bought, at: number) => {
    const { listing: product, option, price, qty, passage } = line;
    const [status, statusName] = STATES[passage];
    return {
      entryNumber: at,
      consignmentEntryCode: `${order.n}${at}`,
      status,
      statusName,
      quantity: qty,
      totalPrice: price * qty - offOf(order, line),
      product: {
        name: product.name,
        supplierBrandName: product.good.brand,
        size: option.size,
        color: option.colour,
        representationImage: pictureOf(product),
      },
    };
  };

  const list = (visit: Visit): Answer => {
    if (!visit.signedIn) return { status: 401, body: { message: 'Unauthorized' } };
    const { searchParams: query } = visit.url;
    const found = between(ordersOf(visit), query.get('orderDateFrom') ?? dayOf(daysBefore(visit, 30)));
    const end = (Number(query.get('start')) || 0) + SIZE;
    const results = found.slice(end - SIZE, end).map(order => ({
      orderCode: numberOf(order, 8),
      orderDate: dayOf(order, '.'),
      items: order.lines.map((line, at) => itemOf(order, line, at)),
    }));
    const pagination = { totalCount: toldBy(visit, found.length) };
    return { body: { data: { pagination, results, next: end < found.length ? end : 0 } } };
  };

  return {
    [facts.orders!]: members(visit => {
      const before = visit.habits.has('other-words') ? '최근 ' : '';
      const periods = Object.entries(PERIODS).map(([name, days]) => [before + name, days]);
      return show(
        visit,
        '주문/배송조회',
        `<h1>주문/배송조회</h1><nav></nav><ul></ul><script>(${listing})(${JSON.stringify(https(API))},${JSON.stringify(Object.fromEntries(periods))})</script>`,
      );
    }),
    [API]: list,
  };
};
