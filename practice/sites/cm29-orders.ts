/**
 * The member's orders, twenty at a time; without a period the last three months.
 *
 * Open: the period in the page's own address, and the buttons for one; a line's own number, amount and picture; what an order's answer calls the
 * means by which it was paid.
 */
import type { Answer } from '../exchange.ts';
import { type Bought, between, charged, dayOf, goodsOf, type Order } from '../purchases.ts';
import type { Routes } from '../routes.ts';
import { https } from './address.ts';
import { type Mall, optionName } from './mall.ts';
import { daysBefore, isGone, keepsPeriod, ordersDesk, toldBy } from './orders-desk.ts';
import type { Visit } from './site.ts';

const LIST = 'commerce-api.29cm.co.kr/api/v4/orders/my-orders';
const ONE = 'apihub.29cm.co.kr/api/v2/order/orders/my-order';
/**
 * The page's program gets this same number as its step and the interface cuts its answers by it,
 * so the offsets of both sides fit together.
 */
const SIZE = 20;
/**
 * Counts only when the query has no start_date or an empty one.
 */
const USUAL_DAYS = 90;
const PERIODS = Object.entries({ '3개월': 3, '1년': 12, '3년': 36 })
  .map(([name, months]) => `<button data-months="${months}">${name}</button>`)
  .join(' ');

/** What the pages' own program does; sent along as its text. */
const listing = (api: string, size: number, keepsPeriod: boolean) => {
  // This function is sent as text, so it can use nothing from around it but its three parameters.
  // When keepsPeriod is true the address's own query is passed over and the dates start out empty.
  const own = new URLSearchParams(keepsPeriod ? '' : location.search);
  const list = document.querySelector('main ul')!;
  // The label is what tells this button from those for the periods, which have none and stand
  // before it.
  const button = document.querySelector('main button[aria-label]') as HTMLButtonElement;
  let offset = 0;
  const ask = async () => {
    // Dates that aren't set go out as empty strings, which the interface has to treat like missing
    // ones.
    const query = new URLSearchParams({
      start_date: own.get('start_date') ?? '',
      end_date: own.get('end_date') ?? '',
      limit: String(size),
      offset: String(offset),
    });
    // The interface is on another host than the page, and fetch sends cookies there only when told
    // to include them. Without them the answer would be the refusal for guests.
    const answer = await fetch(`${api}?${query}`, { credentials: 'include' });
    const { results, next } = await answer.json();
    list.replaceChildren(
      ...results.map(({ order_serial }: Record<string, string>) =>
        Object.assign(document.createElement('li'), { textContent: order_serial }),
      ),
    );
    // The list holds one page at a time, and the button rests on the last one, so it can't lead
    // past the end.
    button.disabled = !next;
  };
  for (const choice of document.querySelectorAll<HTMLElement>('main [data-months]')) {
    choice.onclick = () => {
      const start = new Date();
      start.setMonth(start.getMonth() - Number(choice.dataset.months));
      // The Swedish locale writes a date as year-month-day in the browser's own time zone. An ISO
      // string would be in UTC, and in Korea that is still the day before until nine in the
      // morning.
      own.set('start_date', start.toLocaleDateString('sv-SE'));
      // A new period begins with its first page; an offset of 40 left from the old one would skip
      // forty orders.
      offset = 0;
      ask();
    };
  }
  button.onclick = () => {
    offset += size;
    ask();
  };
  ask();
};

export const cm29Orders = (facts: Mall): Routes<Visit, Answer> => {
  const { ordersOf, pictureOf, show, members } = ordersDesk(facts);
  // Different orders get different numbers, as each step of n adds 1,213: n = 3 gives 88,003,639.
  // The detail interface finds an order by computing this again for each one.
  const idOf = ({ n }: Order) => 88_000_000 + n * 1_213;
  const refused: Answer = { status: 401, body: { errors: { code: 'E002' } } };

  // The line's place, counted from zero, becomes the last digit of its number: the second line of
  // order 88,003,639 is 880,036,391. This keeps lines apart as long as an order has no more than
  // ten.
  const itemOf = (order: Order, line: Bought, at: number) => {
    const { listing, option, price, qty, passage } = line;
    // Lines that were cancelled or returned have no delivery state; the cancel status below tells
    // which of the two it was.
    const delivery = {
      ordered: '결제완료',
      sent: '배송중',
      arrived: '배송완료',
      cancelled: '',
      returned: '',
    };
    return {
      order_item_no_id: idOf(order) * 10 + at,
      order_item_no: {
        item_name: listing.name,
        brand_name: listing.good.brand,
        option_value: `[사이즈]${optionName(option)}`,
        front_image_url: pictureOf(listing),
      },
      order_count: qty,
      order_amount: price * qty,
      order_item_cancel_status_description: isGone(line)
        ? passage === 'returned'
          ? '반품완료'
          : '취소완료'
        : '정상',
      cs_description: delivery[passage],
    };
  };
  // Shared by the list and the single order, so both show the same numbers. The serial ends in n
  // padded to seven digits, as in 0000003, and is what the page lists; the single order is asked
  // for by order_no instead.
  const recordOf = (order: Order) => ({
    order_no: idOf(order),
    order_serial: `ORD${dayOf(order, '')}-${String(order.n).padStart(7, '0')}`,
    insert_timestamp: `${dayOf(order)}T12:00:00`,
    order_status_description: '주문완료',
    manages: order.lines.map((line, at) => itemOf(order, line, at)),
  });

  const list = (visit: Visit): Answer => {
    if (!visit.signedIn) return refused;
    const { searchParams: query } = visit.url;
    // It has to be || and not ??, because the page sends an empty start_date when no period is
    // chosen.
    const from = query.get('start_date') || dayOf(daysBefore(visit, USUAL_DAYS));
    const found = between(ordersOf(visit), from, query.get('end_date'));
    // A missing offset, or one that isn't a number, counts as zero.
    const offset = Number(query.get('offset')) || 0;
    // With 45 orders, offset 20 gives the 21st to the 40th and next is true, since 40 is below 45;
    // offset 40 gives the last five and next is false. That flag rests on the orders found, not on
    // the count that toldBy passes on.
    const results = found.slice(offset, offset + SIZE).map(recordOf);
    return { body: { count: toldBy(visit, found.length), next: offset + SIZE < found.length, results } };
  };

  const one = (visit: Visit, { id }: Record<string, string>): Answer => {
    if (!visit.signedIn) return refused;
    // The id from the path is text, so the number is turned into text before they are compared. No
    // period applies here.
    const order = ordersOf(visit).find(known => String(idOf(known)) === id);
    if (!order) return { status: 404, body: { errors: { code: 'E004' } } };
    // Adds the sums of the whole order to the record. Shipping is charged only while the order's
    // goods come to more than nothing.
    const data = {
      ...recordOf(order),
      order_amount: goodsOf(order),
      pay_amount: charged(order),
      mileage_amount: 0,
      delivery_amount: goodsOf(order) ? order.shipping : 0,
      pay_type_description: order.card,
    };
    return { body: { data } };
  };

  // The two pages go through members, while the two interfaces check the login themselves and
  // refuse with a 401 in JSON, which a program can read.
  return {
    'www.29cm.co.kr/order/my-order/list': members(visit =>
      show(
        visit,
        '주문배송조회',
        `<h1>주문배송조회</h1><p>${PERIODS}</p><ul></ul><p><button aria-label="다음 페이지">›</button></p><script>(${listing})(${JSON.stringify(https(LIST))},${SIZE},${keepsPeriod(visit)})</script>`,
      ),
    ),
    'www.29cm.co.kr/order/my-order/detail/{id}': members((visit, { id = '' }) =>
      show(
        visit,
        '주문상세',
        `<h1>주문상세</h1><script>fetch(${JSON.stringify(`${https(ONE)}/${id}/`)},{credentials:'include'}).then(answer=>answer.json())</script>`,
      ),
    ),
    [LIST]: list,
    [`${ONE}/{id}/`]: one,
  };
};
