/**
 * The member's orders of a period, five to a page.
 *
 * Open: the page's address and its first date's key; the number of a line; that the price of a line is what was paid for it.
 */
import type { Answer } from '../exchange.ts';
import { type Bought, between, charged, dayOf, numberOf, type Order } from '../purchases.ts';
import type { Routes } from '../routes.ts';
import { type Mall, optionName } from './mall.ts';
import { daysBefore, keepsPeriod, offOf, ordersDesk, pageOf, STATES } from './orders-desk.ts';
import { digits } from './page.ts';
import { plain, type Visit } from './site.ts';

const SIZE = 5;
const USUAL_DAYS = 30;

export const abcOrders = (facts: Mall): Routes<Visit, Answer> => {
  const { ordersOf, pictureOf, show, members } = ordersDesk(facts);

  // `at` counts from 0 within its order, while the checkbox numbers lines from 1, so these numbers
  // start again in each order.
  const lineOf = (order: Order, line: Bought, at: number) => {
    const { listing, option, price, qty, passage } = line;
    // The cell holds the amount for the whole line: two pieces at 50000 with 10000 off show 90000.
    return `<tr><td><input type="checkbox" name="orderPrdtSeq" value="${at + 1}"><span class="img-wrap"><img src="${pictureOf(listing)}?w=200" alt="" width="60"></span><span class="prod-brand">${listing.good.brand}</span> <a class="prod-name" href="/product/new?prdtNo=${listing.no}">${plain(listing.name)}</a><span class="prod-option-value">${optionName(option)} / ${qty}개</span></td><td class="prod-cost"><span class="value">${digits(price * qty - offOf(order, line))}</span>원</td><td class="prod-status">${STATES[passage]}</td></tr>`;
  };
  const box = (order: Order) =>
    `<div class="tbl-wrap tbl-prod"><p>주문번호 <a name="orderNo" value="${numberOf(order, 5)}">${numberOf(order, 5)}</a> 주문일시 ${dayOf(order, '.')} 12:00:00</p><table><tbody>${order.lines.map((line, at) => lineOf(order, line, at)).join('')}</tbody></table><p class="prod-price">총 결제금액 <span class="val">${digits(charged(order))}</span>원</p></div>`;

  return {
    [facts.orders!]: members(visit => {
      const { searchParams } = visit.url;
      // When the visit keeps its period, the dates asked for are ignored and the usual ones apply.
      // The page number is still read from the real address, so paging goes on working.
      const query = keepsPeriod(visit) ? new URLSearchParams() : searchParams;
      const from = query.get('fromDate') ?? dayOf(daysBefore(visit, USUAL_DAYS), '.');
      // The defaults are written with dots, in the same form as dates from the address, so
      // `between` and the two input fields get one kind of text.
      const to = query.get('toDate') ?? dayOf({ at: visit.now }, '.');
      const found = between(ordersOf(visit), from, to);
      // A missing, unreadable or zero page number means the first page. ordersCnt below is taken
      // from `found`, not from this slice, so it tells how many orders the period has and not how
      // many are shown.
      const orders = pageOf(found, Number(searchParams.get('page')) || 1, SIZE);
      return show(
        visit,
        '주문/배송조회',
        `<h1>주문/배송조회</h1><p><input name="fromDate" value="${from}"> ~ <input name="toDate" value="${to}"></p><input type="hidden" name="ordersCnt" value="${found.length}">${orders.map(box).join('') || '<p class="no-data-text">주문한 정보가 없습니다.</p>'}<div id="normalOrderPagingArea"></div>`,
      );
    }),
  };
};
