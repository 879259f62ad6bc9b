/**
 * The member's orders of a period, which the page's own function `getOrderList` brings.
 *
 * Open: all addresses; the field `EDate`; that the function takes the number of the page; all marks within `#OrderList`.
 */
import type { Answer } from '../exchange.ts';
import { type Bought, between, dayOf, numberOf, type Order } from '../purchases.ts';
import type { Routes } from '../routes.ts';
import { https } from './address.ts';
import type { Mall } from './mall.ts';
import { daysBefore, ordersDesk, pageOf, STATES } from './orders-desk.ts';
import { won } from './page.ts';
import { plain, type Visit } from './site.ts';

const PIECE = 'www.shoemarker.co.kr/ASP/Mypage/Ajax/OrderList.asp';
const SIZE = 5;
const USUAL_DAYS = 90;

/** What the page's own script does; sent along as its text. */
const listing = (piece: string) => {
  const field = (id: string) => (document.getElementById(id) as HTMLInputElement).value;
  const getOrderList = async (page: number) => {
    const body = new URLSearchParams({ SDate: field('SDate'), EDate: field('EDate'), Page: String(page) });
    const answer = await fetch(piece, { method: 'POST', body });
    document.getElementById('OrderList')!.innerHTML = await answer.text();
  };
  Object.assign(window, { getOrderList });
  getOrderList(1);
};

export const shoemarkerOrders = (facts: Mall): Routes<Visit, Answer> => {
  const { ordersOf, pictureOf, show, members } = ordersDesk(facts);

  const lineOf = ({ listing, option, price, qty, passage }: Bought, at: number) => {
    const { brand } = listing.good;
    const picture = new URL(pictureOf(listing)).pathname;
    return `<li data-seq="${at + 1}"><img src="${picture}" alt="" width="60"><b class="brand">${brand}</b><span class="name">${brand} ${plain(listing.name)}</span><span class="option">컬러 : ${option.colour || '기본'} | 사이즈 : ${option.size}</span><span class="info">수량 : ${qty}개</span><span class="price">${won(price * qty)}</span><em class="state">${STATES[passage]}</em></li>`;
  };
  const box = (order: Order) =>
    `<div class="order-box"><p class="order-num">${dayOf(order)} 주문번호 ${numberOf(order, 5)}</p><ul>${order.lines.map(lineOf).join('')}</ul></div>`;

  return {
    [facts.orders!]: members(visit => {
      const field = (id: string, days: number) =>
        `<input id="${id}" name="${id}" value="${dayOf(daysBefore(visit, days))}">`;
      return show(
        visit,
        '주문/배송조회',
        `<h1>주문/배송조회</h1>${field('SDate', USUAL_DAYS)} ~ ${field('EDate', 0)}<button onclick="getOrderList(1)">조회</button><div id="OrderList"></div><script>(${listing})(${JSON.stringify(https(PIECE))})</script>`,
      );
    }),
    [`POST ${PIECE}`]: (visit): Answer => {
      if (!visit.signedIn) return { body: '<script>location.href="/ASP/Member/Login.asp"</script>' };
      const { form } = visit;
      const found = between(ordersOf(visit), form.get('SDate'), form.get('EDate'));
      const orders = pageOf(found, Number(form.get('Page')) || 1, SIZE);
      return { body: orders.map(box).join('') || '<p>주문 내역이 없습니다.</p>' };
    },
  };
};
