/**
 * The member's orders, and a page for each.
 *
 * Open: everything but the addresses and the captions; that a price is that of one piece, and that the total leaves out
 * what was cancelled.
 */
import type { Answer } from '../../exchange.ts';
import { type Bought, charged, dayOf, numberOf, type Order } from '../../purchases.ts';
import type { Routes } from '../../routes.ts';
import type { Mall } from '../mall.ts';
import { ordersDesk } from '../orders-desk.ts';
import { won } from '../page.ts';
import { plain, type Visit } from '../site.ts';

const STATES = {
  ordered: '상품 준비 중',
  sent: '배송 중',
  arrived: '배송됨',
  cancelled: '주문 취소',
  returned: '반품 완료',
};

const noOf = (order: Order) => `C${numberOf(order, 5).slice(2)}`;
const written = (order: Order) => {
  const [year, month, date] = dayOf(order).split('-').map(Number);
  return `${year}년 ${month}월 ${date}일`;
};

export const nikeOrders = (facts: Mall): Routes<Visit, Answer> => {
  const { ordersOf, show, members } = ordersDesk(facts);

  const itemOf = ({ listing, option, price, qty, passage }: Bought) => {
    const { good, name } = listing;
    const before = price < good.listPrice ? ` <s>${won(good.listPrice)}</s>` : '';
    const lines = [
      STATES[passage],
      plain(name),
      won(price) + before,
      good.nameEnglish.split(' ').at(-1),
      `${option.size} 사이즈`,
      `스타일 번호 ${good.model}`,
      `수량: ${qty}`,
    ];
    return `<li>${lines.map(line => `<div>${line}</div>`).join('')}</li>`;
  };

  return {
    [facts.orders!]: members(visit => {
      const links = ordersOf(visit).map(
        order => `<p><a href="/kr/orders/sales/${noOf(order)}">${written(order)} 구매 상세 보기</a></p>`,
      );
      return show(visit, '주문', `<h1>주문</h1>${links.join('') || '<p>주문 내역이 없습니다.</p>'}`);
    }),
    [`${facts.orders}/sales/{no}`]: members((visit, { no }) => {
      const order = ordersOf(visit).find(one => noOf(one) === no);
      if (!order) return { ...show(visit, '주문', '<h1>주문을 찾을 수 없습니다.</h1>'), status: 404 };
      return show(
        visit,
        '주문 상세',
        `<h1>주문 상세</h1><p>${written(order)} 구매</p><p>주문 번호 ${no}</p><ul>${order.lines.map(itemOf).join('')}</ul><div>배송비</div><div>${order.shipping ? won(order.shipping) : '무료'}</div><div>총 결제 금액</div><div>${won(charged(order))}</div>`,
      );
    }),
  };
};
