/**
 * The member's orders of a period, five to a page (the real one has twenty), at first the last month; the page carries them as data.
 *
 * Open: the fields of the period and what they are sent as; in the data `totCnt` and a line's `ordQty`, `ordAmt` and `imgUrl`.
 */
import type { Answer } from '../exchange.ts';
import { type Bought, between, dayOf, numberOf, type Order } from '../purchases.ts';
import type { Routes } from '../routes.ts';
import { embedded, type Mall, optionName, withModel } from './mall.ts';
import { daysBefore, inTens, offOf, ordersDesk, pageOf, STATES, toldBy } from './orders-desk.ts';
import { plain, type Visit } from './site.ts';

/**
 * Serves one page with the member's orders of a period, both as a visible list and as embedded
 * data. The query sets the period and page; the orders found are cut to one page, then shaped by
 * itemOf, and that one result feeds both forms. Paging goes by orders, while the visible list and
 * the total count go by lines.
 */
const SIZE = 5;
const USUAL_DAYS = 30;

export const gsOrders = (facts: Mall): Routes<Visit, Answer> => {
  const { ordersOf, pictureOf, show, members } = ordersDesk(facts);

  // The id joins order and position: the second line of order 12 is 12 * 100 + 1, so 1201, which
  // stays unique below a hundred lines per order. ordAmt is net of the discount: 2 at 15,000 with
  // 3,000 off gives 27,000.
  const itemOf = (order: Order, line: Bought, at: number) => {
    const { listing, option, price, qty, passage } = line;
    return {
      ordItemId: String(order.n * 100 + at),
      exposPrdNm: `[TAG가 ${listing.good.listPrice}] ${withModel(listing)}`,
      exposAttrPrdNm: `[옵션 : ${optionName(option)}] 변경`,
      ordItemStExposNm: STATES[passage],
      ordDt: dayOf(order, '.'),
      ordQty: String(qty),
      ordAmt: price * qty - offOf(order, line),
      imgUrl: pictureOf(listing),
    };
  };

  // The query is cut from the address to make the key; the handler reads the page number from the
  // visit instead.
  return {
    [facts.orders!.replace(/\?.*/, '')]: members(visit => {
      const { searchParams: query } = visit.url;
      // The period stays as text because it also goes back into the form's fields and the page
      // links.
      const from = query.get('fromDt') ?? dayOf(daysBefore(visit, USUAL_DAYS), '/');
      const to = query.get('toDt') ?? dayOf({ at: visit.now }, '/');
      const found = between(ordersOf(visit), from, to);
      const at = Number(query.get('pageIdx')) || 1;
      // Inside the inner map, at is the line's index and hides the page number of the same name.
      const ordList = pageOf(found, at, SIZE).map(order => ({
        ordNo: numberOf(order, 4),
        ecOrdTypCd: 'S',
        ordItemList: order.lines.map((line, at) => itemOf(order, line, at)),
      }));
      // A last page that is not full still counts: 11 orders make 3 pages.
      const pages = inTens(at, Math.ceil(found.length / SIZE), true).map(({ name, to: page }) => {
        if (page === at) return `<a href="#none">${name}</a>`;
        // Each link repeats the period along with its page, so turning pages does not fall back to
        // the last month.
        const next = new URLSearchParams({ fromDt: from, toDt: to, pageIdx: String(page) });
        return `<a href="?${plain(next.toString())}">${name}</a>`;
      });
      const lines = ordList.flatMap(({ ordItemList }) => ordItemList);
      return show(
        visit,
        '주문/배송조회',
        `<h1>주문/배송조회</h1><form><input type="hidden" name="pageIdx" value="1"><input id="fromDt" name="fromDt" value="${from}"><input id="toDt" name="toDt" value="${to}"><button>조회</button></form><ul>${lines.map(({ exposPrdNm }) => `<li>${plain(exposPrdNm)}</li>`).join('')}</ul><nav class="paging">${pages.join('')}</nav>${embedded('entry-data', { totCnt: toldBy(visit, found.flatMap(order => order.lines).length), ordList })}`,
      );
    }),
  };
};
