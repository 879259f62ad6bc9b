/** The orders of Crocs, all with their lines on one page, and of Puma, each on a page of its own. Open: all marks. */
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
  const orderOf = (order: Order) =>
    `<div data-order-no="${noOf(order)}"><p><span class="order-date">${dayOf(order, '.')}</span> ${noOf(order)} <b class="order-total">${won(charged(order))}</b></p><ul>${order.lines.map(itemOf).join('')}</ul></div>`;
  return { ordersOf, show, members, orderOf };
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
  const { ordersOf, show, members, orderOf } = desk(facts);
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
      return show(visit, '주문 상세', order ? orderOf(order) : NOTHING);
    }),
  };
};
