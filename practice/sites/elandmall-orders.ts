/**
 * The member's orders, ten to a page, at most half a year at once; a longer period is cut.
 *
 * Open: everything in the list, and how it tells the period and the number of orders.
 */
import type { Answer } from '../exchange.ts';
import { type Bought, between, dayOf, numberOf, type Order, ordersAt } from '../purchases.ts';
import type { Routes } from '../routes.ts';
import { type Mall, optionName, shelf } from './mall.ts';
import { won } from './page.ts';
import { shopFront } from './shop.ts';
import { plain, type Visit } from './site.ts';

const SIZE = 10;
const MOST_DAYS = 185;
const USUAL_DAYS = 30;
const DAY = 86_400_000;
const STATES = {
  ordered: '결제완료',
  sent: '배송중',
  arrived: '배송완료',
  cancelled: '취소완료',
  returned: '반품완료',
};

export const elandOrders = (facts: Mall): Routes<Visit, Answer> => {
  const { all: listings, pictureOf } = shelf(facts);
  const { show, members } = shopFront(facts);
  const noOf = (order: Order) => numberOf(order, 8);

  /** The coupon of an order comes off its first line; points are the buyer's own money. */
  const lineOf = (order: Order, { listing, option, price, qty, passage }: Bought, at: number) => {
    const off = at === 0 ? order.coupon + order.points : 0;
    return `<li data-item-seq="${at + 1}" data-ord-dtl-no="${at === 0 ? `${noOf(order)}01` : ''}"><img src="${pictureOf(listing)}" alt="" width="60"><b class="brand">${listing.good.brand}</b> <span class="name">${plain(listing.name)}</span><span class="option">${optionName(option)}</span><span class="qty">${qty}개</span><span class="price">${won(price)}</span>${off ? `<span class="discount">-${won(off)}</span>` : ''}<em class="state">${STATES[passage]}</em></li>`;
  };

  const list = (visit: Visit) => {
    const { searchParams: query } = visit.url;
    const to = query.get('searchEndDate') ?? dayOf({ at: visit.now }, '');
    const least = dayOf({ at: visit.now - USUAL_DAYS * DAY }, '');
    const asked = query.get('searchStartDate') ?? least;
    const earliest = new Date(`${to.replace(/(\d{4})(\d{2})/, '$1-$2-')}T00:00:00+09:00`).getTime();
    const from = [asked, dayOf({ at: earliest - MOST_DAYS * DAY }, '')].sort().at(-1)!;
    const found = between(ordersAt(visit.site, { id: facts.id, listings }), from, to);
    const page = Number(query.get('page')) || 1;
    const boxes = found
      .slice((page - 1) * SIZE, page * SIZE)
      .map(
        order =>
          `<div class="order_item"><p class="order_info">${dayOf(order)} 주문번호 : ${noOf(order)}</p><ul>${order.lines.map((line, at) => lineOf(order, line, at)).join('')}</ul></div>`,
      );
    return show(
      visit,
      '주문/배송조회',
      `<h1>주문/배송조회</h1><p><input id="searchStartDate" value="${from}"> ~ <input id="searchEndDate" value="${to}"> 총 <b id="totalCount">${found.length}</b>건</p><div id="orderList">${boxes.join('') || '<p>주문 내역이 없습니다.</p>'}</div>`,
    );
  };

  return { 'www.elandmall.co.kr/m/order-list': members(list) };
};
