/**
 * The member's orders, ten to a page, at most half a year at once; a longer period is cut.
 *
 * Open: where the list tells the period; of a line all but its cart's number, its option and its state.
 */
import type { Answer } from '../exchange.ts';
import { type Bought, between, dayOf, numberOf, type Order, ordersAt } from '../purchases.ts';
import type { Routes } from '../routes.ts';
import { type Mall, optionName, shelf } from './mall.ts';
import { offOf, STATES, toldBy } from './orders-desk.ts';
import { won } from './page.ts';
import { shopFront } from './shop.ts';
import { plain, type Visit } from './site.ts';

/**
 * Sets both the slice of orders that is drawn and the number of pages that is told, so the two
 * stay in step.
 */
const SIZE = 10;
const MOST_DAYS = 185;
const USUAL_DAYS = 30;
const DAY = 86_400_000;

/** Whoever ordered the last one in vain finds this instead. */
const SOLD_OUT = '품절';

/**
 * Everything is bound to the given facts once, when the routes are built; what depends on the
 * visitor is read from the visit at each request.
 */
export const elandOrders = (facts: Mall): Routes<Visit, Answer> => {
  const { all: listings, pictureOf } = shelf(facts);
  const { show, members } = shopFront(facts);
  const noOf = (order: Order) => numberOf(order, 8);

  // `at` counts from 0 within the order, so the cart number is the order's `n` with `at + 1`
  // written behind it: the second line of an order whose `n` is 12 gets "122".
  const lineOf = (order: Order, line: Bought, at: number) => {
    const { listing, option, price, qty, passage } = line;
    const off = offOf(order, line);
    // An order of one line that was cancelled reads as sold out. Among several lines, a cancelled
    // one keeps its usual caption from `STATES`.
    const state = passage === 'cancelled' && order.lines.length === 1 ? SOLD_OUT : STATES[passage];
    const item = `/i/item?itemNo=${listing.no}`;
    return `<tr data-cart-no="${order.n}${at + 1}"><td><a href="${item}"><img src="${pictureOf(listing)}" alt="" width="60"></a><b class="brand">${listing.good.brand}</b> <a href="${item}">${plain(listing.name)}</a><p class="order_option">옵션 : ${optionName(option)}</p></td><td><span>${won(price)}</span> <span>${qty}개</span>${off ? ` <span class="discount">-${won(off)}</span>` : ''}</td><td><span>${state}</span></td></tr>`;
  };

  const list = (visit: Visit) => {
    const { searchParams: query } = visit.url;
    // Days are written without separators here, as in 20250310, and the bounds from the address
    // are expected in the same form.
    const to = query.get('searchEndDate') ?? dayOf({ at: visit.now }, '');
    const least = dayOf({ at: visit.now - USUAL_DAYS * DAY }, '');
    const asked = query.get('searchStartDate') ?? least;
    // Puts the dashes back, 20250310 to 2025-03-10, and takes midnight in Korea, so the result
    // does not hang on the time zone of the machine.
    const earliest = new Date(`${to.replace(/(\d{4})(\d{2})/, '$1-$2-')}T00:00:00+09:00`).getTime();
    // Days in this form sort as text just as they do in time, so the last of the two is the later
    // one. Asked for 20240101 where the earliest allowed is 20240906, the list starts at 20240906,
    // and the field on the page shows that cut start.
    const from = [asked, dayOf({ at: earliest - MOST_DAYS * DAY }, '')].sort().at(-1)!;
    const found = between(ordersAt(visit.site, { id: facts.id, listings }), from, to);
    // A missing page, a 0 or a text that is no number all lead to page 1.
    const page = Number(query.get('page')) || 1;
    // No orders still count as one page; 21 orders make three. Where `toldBy` gives nothing back,
    // the script with `lastPage` is left out below.
    const pages = toldBy(visit, Math.ceil(found.length / SIZE) || 1);
    const boxes = found
      .slice((page - 1) * SIZE, page * SIZE)
      .map(
        order =>
          `<div class="order-item"><table><tbody><tr><td class="order-info__list" colspan="3">주문일 : ${dayOf(order)} <a href="/m/order-dtl?ordNo=${noOf(order)}">주문상세</a></td></tr>${order.lines.map((line, at) => lineOf(order, line, at)).join('')}</tbody></table></div>`,
      );
    return show(
      visit,
      '주문/배송조회',
      `<h1>주문/배송조회</h1><p><input id="searchStartDate" value="${from}"> ~ <input id="searchEndDate" value="${to}"></p>${boxes.join('') || '<p>주문 내역이 없습니다.</p>'}${pages ? `<script>var lastPage = '${pages}';</script>` : ''}`,
    );
  };

  return { 'www.elandmall.co.kr/m/order-list': members(list) };
};
