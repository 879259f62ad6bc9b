/**
 * The orders of Crocs, all with their lines on one page, and of Puma, each on a page of its own that looks as their platform
 * makes it. Open: all other marks.
 */
import type { Answer } from '../exchange.ts';
import { type Bought, charged, dayOf, numberOf, type Order } from '../purchases.ts';
import type { Routes } from '../routes.ts';
import { type Mall, optionName } from './mall.ts';
import { ordersDesk } from './orders-desk.ts';
import { won } from './page.ts';
import { plain, type Visit } from './site.ts';

const STATES = {
  ordered: '주문 접수',
  sent: '배송중',
  arrived: '배송완료',
  cancelled: '주문취소',
  returned: '반품완료',
};
const NOTHING = '<p>주문 내역이 없습니다.</p>';

const noOf = (order: Order) => `KR${numberOf(order, 4)}`;

const desk = (facts: Mall) => {
  const { ordersOf, pictureOf, show, members } = ordersDesk(facts);
  const itemOf = ({ listing, option, price, qty, passage }: Bought, at: number) =>
    `<li data-line-item="${at + 1}" data-style="${listing.good.model.replace('-', '_')}"><img src="${pictureOf(listing)}?w=200" alt="" width="60"><span class="item-name">${plain(listing.name)}</span><span class="item-size">${optionName(option)}</span><span class="item-quantity">수량 ${qty}</span><span class="item-price">${won(price)}</span><em class="order-status">${STATES[passage]}</em></li>`;
  const headOf = (order: Order) =>
    `<span class="order-date">${dayOf(order, '.')}</span> <span class="order-number">${noOf(order)}</span> <b class="order-total">${won(charged(order))}</b>`;
  /** Narrow screens have a head of their own. */
  const orderOf = (order: Order) =>
    `<div><p>${headOf(order)}</p><p hidden>${headOf(order)}</p><ul>${order.lines.map(itemOf).join('')}</ul></div>`;
  return { ordersOf, pictureOf, show, members, orderOf };
};

export const crocsOrders = (facts: Mall): Routes<Visit, Answer> => {
  const { ordersOf, show, members, orderOf } = desk(facts);
  return {
    'www.crocs.co.kr/on/demandware.store/Sites-crocs_kr-Site/ko_KR/Order-History': members(visit =>
      show(visit, '주문 내역', `<h1>주문 내역</h1>${ordersOf(visit).map(orderOf).join('') || NOTHING}`),
    ),
  };
};

export const pumaOrders = (facts: Mall): Routes<Visit, Answer> => {
  const { ordersOf, pictureOf, show, members } = desk(facts);
  const itemOf = ({ listing, option, price, qty, passage }: Bought) =>
    `<div class="product-line-item" data-style="${listing.good.model.replace('-', '_')}"><img src="${pictureOf(listing)}?w=200" alt="" width="60"><div class="line-item-name">${plain(listing.name)}</div><p class="line-item-attributes">색상: ${listing.good.model.split('-')[1]}</p><p class="line-item-attributes">사이즈: ${optionName(option)}</p><span>${won(price)}</span><span>수량</span><span>${qty}</span><span>${won(price * qty)}</span><em class="order-status">${STATES[passage]}</em></div>`;
  const orderOf = ({ habits }: Visit, order: Order) =>
    `${habits.has('unnumbered') ? '' : `<p>주문번호: <span class="order-number">${noOf(order)}</span></p>`}<p>주문일: <span class="order-date">${dayOf(order, '.')}</span></p>${order.lines.map(itemOf).join('')}<p>합계 <span class="grand-total-sum">${won(charged(order))}</span></p>`;
  const route = '/on/demandware.store/Sites-KR-Site/ko_KR/Order-Details';
  return {
    'kr.puma.com/kr/ko/account/order-history': members(visit => {
      const links = ordersOf(visit).map(
        order =>
          `<li>${dayOf(order, '.')} <a href="${route}?orderID=${noOf(order)}&orderFilter=6">주문 상세 보기</a></li>`,
      );
      return show(
        visit,
        '주문 내역',
        `<h1>주문 내역</h1>${links.length ? `<ul>${links.join('')}</ul>` : NOTHING}`,
      );
    }),
    [`kr.puma.com${route}`]: members(visit => {
      const order = ordersOf(visit).find(one => noOf(one) === visit.url.searchParams.get('orderID'));
      return show(visit, '주문 상세', order ? orderOf(visit, order) : NOTHING);
    }),
  };
};
