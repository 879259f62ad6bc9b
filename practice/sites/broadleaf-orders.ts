/** All orders of a period on one page. Open: all marks at The North Face; at Vans where an order's state and total stand in it; that items may have a state. */
import type { Answer } from '../exchange.ts';
import { type Bought, between, charged, dayOf, numberOf, type Order } from '../purchases.ts';
import type { Routes } from '../routes.ts';
import { routeOf } from './address.ts';
import { type Mall, optionName, shelf } from './mall.ts';
import { ordersDesk, STATES } from './orders-desk.ts';
import { won } from './page.ts';
import { plain, type Visit } from './site.ts';

/**
 * Makes the single order route that both brand shops add to their mall. The desk hands over the
 * member's orders and the members wrapper, and orderOf and itemOf turn what is found into nested
 * markup. facts.orders must be set: the exclamation mark only quiets the type checker.
 */
export const broadleafOrders = (facts: Mall): Routes<Visit, Answer> => {
  const { ordersOf, pictureOf, show, members } = ordersDesk(facts);
  const { addressOf } = shelf(facts);
  const itemOf = (order: Order, { listing, option, price, qty, passage }: Bought, at: number) => {
    // Keeps the path alone, so the link stays on the host being visited. addressOf has to give an
    // absolute address, or new URL throws.
    const address = new URL(addressOf(listing)).pathname;
    // The item's id is the order's n, then 00, then the line's place from one: the second line of
    // order 12 gets 12002.
    return `<li data-order-item><input type="hidden" name="orderItemId" value="${order.n}00${at + 1}"><input type="hidden" name="quantity" value="${qty}"><a href="${address}"><img src="${pictureOf(listing)}?w=200" alt="" width="60"></a><p class="product-name"><a href="${address}">${plain(listing.name)}</a></p><p class="product-options"><span class="opt">${listing.good.brandEnglish}</span> <span class="opt">${optionName(option)}</span></p><p class="product-price"><span class="sale">${won(price)}</span></p><p><span>${STATES[passage]}</span></p></li>`;
  };
  const orderOf = (order: Order) =>
    `<div class="customer-order"><p>주문번호 : ${numberOf(order, 8)}</p><p>${dayOf(order, '.')} 총 ${won(charged(order))}</p><ul>${order.lines.map((line, at) => itemOf(order, line, at)).join('')}</ul></div>`;
  return {
    [routeOf(facts.orders!)]: members(visit => {
      const { searchParams: query } = visit.url;
      const found = between(ordersOf(visit), query.get('stdDate'), query.get('endDate'));
      // Joining nothing gives an empty string, which is falsy, so the sentence about no orders
      // takes its place.
      const list = found.map(orderOf).join('') || '<p>주문내역이 없습니다.</p>';
      return show(visit, '주문조회', `<h1>주문조회</h1>${list}`);
    }),
  };
};
