/**
 * The customer's orders, eight to a page of his account, and a page for each.
 *
 * Open: the list's table; that prices are those of one piece and that no count stands beside them; the words of the states;
 * that what was taken out of an order is no longer shown in it.
 */
import type { Answer } from '../exchange.ts';
import { type Bought, dayOf, goodsOf, numberOf, type Order } from '../purchases.ts';
import type { Routes } from '../routes.ts';
import type { Mall } from './mall.ts';
import { inTens, isGone, ordersDesk, pageOf } from './orders-desk.ts';
import { digits } from './page.ts';
import { plain, type Visit } from './site.ts';

const WEB = 'kr.stussy.com';
const SIZE = 8;

const noOf = (order: Order) => numberOf(order, 5).slice(4);
/** Long and meaningless, as Shopify's are. */
const tokenOf = (order: Order) => `5${numberOf(order, 9)}`.padStart(32, 'c0ffee');

const statesOf = ({ lines }: Order) => {
  const [{ passage }] = lines as [Bought];
  if (lines.every(isGone)) return ['환불됨', passage === 'returned' ? '반품됨' : '미배송'];
  return ['결제됨', passage === 'ordered' ? '미배송' : '배송됨'];
};

export const stussyOrders = (facts: Mall): Routes<Visit, Answer> => {
  const { ordersOf, pictureOf, show, members } = ordersDesk(facts);

  const itemOf = ({ listing, option, price }: Bought) =>
    `<div class="order-item__info"><img src="${pictureOf(listing).replace('https:', '')}?v=17&width=200" alt="" width="60"><p class="order-item__title">${plain(listing.name)} - ${option.size}</p><p class="order-item__variant-title">${option.colour || 'BLACK'} / ${option.size}</p><p class="order-item__price">₩${digits(price)}</p></div>`;
  const fact = (mark: string, caption: string, value: string) =>
    `<p class="${mark}"><span>${caption}</span> <span>${value}</span></p>`;

  return {
    [`${WEB}/account`]: members(visit => {
      const orders = ordersOf(visit);
      const page = Number(visit.url.searchParams.get('page')) || 1;
      const rows = pageOf(orders, page, SIZE).map(
        order =>
          `<tr><td><a href="/account/orders/${tokenOf(order)}">#${noOf(order)}</a></td><td>${dayOf(order, '/')}</td><td>${statesOf(order).join('</td><td>')}</td></tr>`,
      );
      const pages = inTens(page, Math.ceil(orders.length / SIZE)).map(({ name, to }) =>
        to === page ? `<b>${page}</b>` : `<a href="/account?page=${to}">${name}</a>`,
      );
      const list = rows.length
        ? `<table class="account-orders"><tbody>${rows.join('')}</tbody></table><p>${pages.join(' ')}</p>`
        : '<p>아직 주문하신 내역이 없습니다.</p>';
      return show(visit, '내 계정', `<h1>내 계정</h1>${list}`);
    }),
    [`${WEB}/account/orders/{token}`]: members((visit, { token }) => {
      const order = ordersOf(visit).find(one => tokenOf(one) === token);
      if (!order) return { ...show(visit, '404', '<h1>페이지를 찾을 수 없습니다</h1>'), status: 404 };
      const kept = order.lines.filter(line => !isGone(line));
      const lines = kept.length ? kept : order.lines;
      const subtotal = goodsOf(order) || lines.reduce((sum, { price, qty }) => sum + price * qty, 0);
      const [paid = '', sent = ''] = statesOf(order);
      const off = order.coupon + order.points;
      return show(
        visit,
        '주문',
        `<h1 class="order-number">주문 #${noOf(order)}</h1>${fact('order__date-placed', '주문일', dayOf(order, '/'))}${fact('order__payment-status', '결제 상태', paid)}${fact('order__fulfillment-status', '배송 상태', sent)}<div class="account-order__items">${lines.map(itemOf).join('')}</div>${fact('order__subtotal', '소계', `₩${digits(subtotal)}`)}${off ? `<p>할인 -₩${digits(off)}</p>` : ''}`,
      );
    }),
  };
};
